/*
 * Picks the character's mood and line from the edited profile's penalty rate, and hides the speech
 * balloon after a while. ShowTalk shows the window, sets the animation and text, and restarts the
 * timer. OnUpdateUI then adds up the frame times and closes the balloon at AutoHideSeconds, while
 * the window itself stays open.
 */
#include "game/edit/VtUIWindowRoomEditDecoPenalty.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Label.h"
#include "game/characters/VtObjectHandler.h"
#include "game/edit/CDEditMode.h"
#include "game/field/objects/ObjectManager.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_GameString.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowRoomEditDecoPenalty, VtUIWindow, FIELD(Corner), FIELD(ObjectHandler), FIELD(TalkTweenGroup),
         FIELD(TalkText), FIELD(DecoPenaltyRate_WarningValue), FIELD(AutoHideSeconds))

namespace {

// Pairs an animation with its line, so that the two can't get out of step.
struct Mood {
    Ref_AnimationLists animation;
    Ref_GameString line;
};
constexpr Mood Content{Ref_AnimationLists::talk01, Ref_GameString::Dsc_Deco_Wolf_01};
constexpr Mood Worried{Ref_AnimationLists::sad01, Ref_GameString::Dsc_Deco_Wolf_02};
constexpr Mood Angry{Ref_AnimationLists::angry01, Ref_GameString::Dsc_Deco_Wolf_03};

}  // namespace

void VtUIWindowRoomEditDecoPenalty::ShowTalk(bool isLimit) {
    const CDUser* me = CDUser::Mine();
    if (!me || ObjectManager::GetCurFieldType() != FieldType::Velmora) return;
    ShowWindow();
    if (!isLimit && VtTutorialManager::Running()) return;  // the tutorial's own guide is speaking
    // OnShowBefore hides the corner while a tutorial runs, so a limit warning has to turn it on
    // again.
    if (Corner) Corner->SetActive(true);
    const float rate = CDEditMode::Get()->EditProfile->DecoPenaltyRate();
    // Example with a warning value of 90 and a maximum of 100: 89 gives Content, 90 and 100 give
    // Worried, 101 gives Angry. With isLimit, the rate doesn't matter.
    const Mood mood = isLimit                                     ? Angry
                      : rate < DecoPenaltyRate_WarningValue       ? Content
                      : rate <= me->Profile->DecoPenaltyRateMax() ? Worried
                                                                  : Angry;
    if (ObjectHandler) ObjectHandler->SettingStartAnimInfo(mood.animation, {}, ePlayType::AutoSetting, true);
    VtUtil::SetLabelText(TalkText.Get(), VtString::Get(mood.line));
    // Gives each new line its full time, even if the previous balloon has already closed.
    mElapedSeconds = 0;
    if (!TalkTweenGroup) return;
    TalkTweenGroup->SetActiveWithTween(false, true, false);
    TalkTweenGroup->SelfEnable();
}

void VtUIWindowRoomEditDecoPenalty::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    if (Corner) Corner->SetActive(!VtTutorialManager::Running());  // the tutorial's own guide speaks instead
    if (TalkTweenGroup) TalkTweenGroup->SetActiveWithTween(false, true, false);
}

void VtUIWindowRoomEditDecoPenalty::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDEditMode::Get());
}

void VtUIWindowRoomEditDecoPenalty::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    // Once the time is up, this returns early, so the balloon is closed only once per countdown.
    if (CurUIState() != UIState::Show || mElapedSeconds >= AutoHideSeconds) return;
    mElapedSeconds += Clock::FrameTime();
    if (mElapedSeconds >= AutoHideSeconds && TalkTweenGroup) TalkTweenGroup->SelfDisable();
}
