/*
 * Shows the day's reward with a sound and a character that plays a happy animation. The gains are
 * taken from the finished quest and kept in this window, and the animation is started again under
 * the name Cheer until the window is hidden.
 */
#include "game/quest/missions/VtUIWindowDailyMissionResult.h"

#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/quest/book/FinishedQuest.h"
#include "game/sound/VtUISoundManager.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISound.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowDailyMissionResult, RewardWindow, FIELD(m_ObjectHandler), FIELD(RewardInfos))
HANDLERS(VtUIWindowDailyMissionResult, HANDLER(OnButton_MissionResultWindow))

static constexpr std::string_view Cheer = "Cheer";

void VtUIWindowDailyMissionResult::ShowMissionResultWindow(FinishedQuest& done) {
    ShowWindow();
    done.ShowRewardsIn(RewardInfos);
    // Moved and not copied, so the caller's object no longer holds the gains afterwards.
    gains = std::move(done.gains);
    // Ends the calls left from an earlier showing, so that two series don't overlap.
    CancelCalls(Cheer);
    CallRepeatedly(
        0, 5,
        [this] {
            if (m_ObjectHandler) m_ObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::happy01);
        },
        Cheer);
    if (VtUISoundManager* sounds = VtUISoundManager::Get()) sounds->PlaySound(eVtUISound::Show_Quest_Result);
    EventExecuteUpdateInfo();
}

void VtUIWindowDailyMissionResult::OnButton_MissionResultWindow() {
    CloseWindow();
    // Also closes the window of the daily missions if it is still open. After a slow reply, the player may be somewhere
    // else, such as in a shop.
    if (VtUIMode::Current() == eVtUIMode::Daily_Mission_Main)
        VtUIMode::Begin(VtUIMode::Default(), VtUIMode::useWindowTask);
}

void VtUIWindowDailyMissionResult::OnHideAfter() {
    RewardWindow::OnHideAfter();
    // The repeated call uses this window, so it must not go on after the window is hidden.
    CancelCalls(Cheer);
}
