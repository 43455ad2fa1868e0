/*
 * Directs what the player sees and reads: the camera, fades, windows and speech. Skipped steps
 * leave all this alone and only wait for the end of the frame. Much of what a step sets outlives
 * it: the camera follows its target until a later step detaches it, and a comment or balloon needs
 * a step with isStop to close it from here. The texts come from VtTutorialManager, which also
 * holds the search word for the market.
 */
#include "game/tutorial/steps/StageSteps.h"

#include "core/tasks/VtTask.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "engine/scene/Engine.h"
#include "engine/ui/UIInput.h"
#include "game/characters/VtNPCAICtrl.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtUIWindowNPCTalk.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/shop/market/VtUIWindowMarket.h"
#include "game/tutorial/CDTutorial.h"
#include "game/tutorial/steps/CharacterSteps.h"
#include "game/tutorial/VtTutorialManager.h"
#include "game/tutorial/VtUIWindowTutorialComment.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtTask_TutorialStep_Camera, VtTask_TutorialStep, FIELD(IsAttatchCamera), FIELD(AttachCameraTargetType),
         FIELD(TargetNPCId), FIELD(TargetObjectId), FIELD(TargetName), FIELD(CameraOffset_X), FIELD(CameraOffset_Y),
         FIELD(ZoomFactor))
DESCRIBE(TutorialColor, void, FIELD(r), FIELD(g), FIELD(b), FIELD(a))
DESCRIBE(VtTask_TutorialStep_FadeInOut, VtTask_TutorialStep, FIELD(FadeType), FIELD(duration), FIELD(color))
DESCRIBE(VtTask_TutorialStep_OpenUI, VtTask_TutorialStep, FIELD(CloseWindow), FIELD(IsFullScreenGuide),
         FIELD(Target_UI_Type), FIELD(Target_UI_Mode_Str), FIELD(Target_UI_Substate_Str), FIELD(Target_UI_Window_Str))
DESCRIBE(VtTask_TutorialStep_Talk, VtTask_TutorialStep, FIELD(isStop), FIELD(NPCId), FIELD(TalkType), FIELD(NPCName),
         FIELD(Message), FIELD(DisplayTime), FIELD(offset_Y), FIELD(SelectIndex))
VT_TASK_TITLE(VtTask_TutorialStep_Camera, "카메라 팔로잉")
VT_TASK_TITLE(VtTask_TutorialStep_FadeInOut, "Fade In Out")
VT_TASK_TITLE(VtTask_TutorialStep_OpenUI, "UI 열기 닫기")
VT_TASK_TITLE(VtTask_TutorialStep_Talk, "말풍선 출력")

Node* VtTask_TutorialStep_Camera::FindTarget() const {
    // Returns null if the target doesn't exist, and the step then leaves the camera as it is.
    switch (AttachCameraTargetType) {
        case TFollowTargetType::AVARTAR:
        case TFollowTargetType::NPC: {
            const bool isNpc = AttachCameraTargetType == TFollowTargetType::NPC;
            VtObjectHandler* actor = FindTutorialActor(isNpc ? TTargetType::NPC : TTargetType::MY_CHAR, TargetNPCId);
            return actor ? &actor->GetNode() : nullptr;
        }
        case TFollowTargetType::FIELD_OBJECT: {
            const auto objects = ObjectManager::instance
                                     ? ObjectManager::instance->GetFurnituresByItemId(TargetObjectId)
                                     : std::vector<VtPlacementObject*>();
            // If several objects have this item id, the camera takes the first one.
            return objects.empty() ? nullptr : &objects[0]->GetNode();
        }
        case TFollowTargetType::OBEJCT_NAME:
            return Engine::FindNode(TargetName);
        default:
            return nullptr;
    }
}

Routine VtTask_TutorialStep_Camera::_DoTask(VtProgress) {
    // The zoom limit that detaching restores. Attaching with a ZoomFactor of 0 keeps the current
    // limit: after a step with 1.2, a step with 0 still uses 1.2, until a detaching step returns
    // to 0.77.
    constexpr float usualFollowZoom = 0.77f;
    CameraCtrl* camera = CameraCtrl::instance.Get();
    if (IsSkipped() || !camera) {
        co_await EndOfFrame();
        co_return;
    }
    if (!IsAttatchCamera) {
        camera->followTarget = nullptr;
        camera->startFollowTarget = false;
        camera->mOffset = glm::vec3(0);
        camera->followTargetZoomfactorMax = usualFollowZoom;
        // OnCameraMoving stays set for another half second after the camera is released, and is
        // cleared only then.
        co_await Seconds(0.5);
        VtTutorialState::OnCameraMoving = false;
    } else if (Node* target = FindTarget()) {
        // Set only when there is a target. Otherwise the flag would stay on for a camera that
        // follows nothing, until a later step detaches it.
        VtTutorialState::OnCameraMoving = true;
        camera->followTarget = *target;
        camera->startFollowTarget = true;
        camera->mOffset = {CameraOffset_X, CameraOffset_Y, 0};
        if (ZoomFactor != 0) camera->followTargetZoomfactorMax = ZoomFactor;
    }
    co_await EndOfFrame();
}

VtTask_TutorialStep_FadeInOut::VtTask_TutorialStep_FadeInOut() {
    const VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    // Only a default, as duration is also one of the step's described fields. The 0.3 seconds
    // apply when VtUIGlobalCommon doesn't exist yet.
    duration = common ? common->FadeInOut_DefaultDuration : 0.3f;
}

Routine VtTask_TutorialStep_FadeInOut::_DoTask(VtProgress) {
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    if (IsSkipped() || !common) {
        co_await EndOfFrame();
        co_return;
    }
    // Only the fade-out needs the colour; the fade-in takes just the duration.
    co_await (FadeType == TFadeType::FADE_OUT
                  ? common->_FadeOutCoroutine(duration, {color.r, color.g, color.b, color.a})
                  : common->_FadeInCoroutine(duration));
    // Waits for the same time once more after the fade. With a duration of 0.3, the next step
    // starts at least 0.3 seconds after the fade coroutine has ended.
    co_await Seconds(duration);
}

// Waits until the player has closed the tutorial's last page, and then shows the player's own stall.
static Routine _ReturnToStall() {
    // The routine is started before the step opens the page. Without this pause, the loop would
    // find no page and end at once.
    co_await Seconds(1);  // until the page has opened
    // This routine runs on its own beside the tutorial's steps, so it checks in each round that
    // the window manager still exists.
    while (VtUIGlobalWindowMgr::IsInstancing() &&
           VtUIGlobalWindowMgr::Get()->IsShowWindow(eVtWindowType::Market_Main_Tutorial_02))
        co_await NextFrame();
    // Does nothing if the player has closed the market in the meantime.
    if (VtUIWindowMarket* market = VtUIMode::WindowMarketMain().IfShown())
        market->UpdateRequestSelectTabByType(eMarketTabType::ProductSell);
}

// If the tutorial's next page explains a tab of the market, opens the market at this tab.
void VtTask_TutorialStep_OpenUI::PrepareMarket() const {
    // The first page belongs to the tab for selling, the second to the tab for buying. Any other
    // window name leaves the market untouched.
    const bool sells = Target_UI_Window_Str == "Market_Main_Tutorial_01";
    VtTutorialManager* manager = VtTutorialManager::GET();
    if (!manager || (!sells && Target_UI_Window_Str != "Market_Main_Tutorial_02")) return;
    VtUIWindowMarket* market = VtUIMode::WindowMarketMain();
    if (!market) return;
    if (sells) {
        market->SetMarketToggleButton(eMarketTabType::ProductSell, true);
        market->ShowWindow();
        return;
    }
    // Without a search word, the player is taken back to the stall after the page; with one, the
    // search results stay open. This test must come before the word is cleared at the end.
    if (manager->Market_SearchKeyword.empty()) VtTask::StartRoutine(_ReturnToStall());
    market->SetMarketToggleButton(eMarketTabType::ProductPurchase, true);
    market->UpdateRequestSelectTabByType(eMarketTabType::ProductPurchase);  // this call also clears the search field
    // The word goes in after the tab has changed, and the search comes last because it needs the
    // filled field.
    if (market->m_SearchInput) market->m_SearchInput->SetValue(manager->Market_SearchKeyword);
    market->OnButton_SearchProduct();
    // The word is used once. The next time this page is shown without a new word, the branch for
    // the stall applies.
    manager->Market_SearchKeyword.clear();
}

Routine VtTask_TutorialStep_OpenUI::_DoTask(VtProgress) {
    if (IsSkipped()) {
        co_await EndOfFrame();
        co_return;
    }
    // Comes before the page is opened, so that the market is already at the right tab when the
    // page explains it.
    PrepareMarket();
    if (IsFullScreenGuide) {
        // Lifts a block on clicks that an earlier step may have left, before the guide appears.
        VtTutorialState::IsStopClick = false;
        if (VtTutorialManager* manager = VtTutorialManager::GET()) manager->ResetButtons();
    }
    if (Target_UI_Type == TUIType::UIMODE) {
        // Begin returns a value and End doesn't. The cast to void gives both branches of the
        // conditional the same type, which the language requires here.
        CloseWindow ? VtUIMode::End(Target_UI_Mode_Str, VtUIMode::useWindowTask)
                    : void(VtUIMode::Begin(Target_UI_Mode_Str, VtUIMode::useWindowTask));
    } else if (Target_UI_Type == TUIType::UIWINDOW && VtUIGlobalWindowMgr::IsInstancing()) {
        // The step's data names the window as text. A name that isn't in eVtWindowType gives an
        // empty optional, and window is then null.
        const std::optional<int64_t> type = TypeOf<eVtWindowType>().ValueOf(Target_UI_Window_Str);
        VtUIWindow* window = type ? VtUIGlobalWindowMgr::Get()->GetWindow(eVtWindowType(*type)) : nullptr;
        CloseWindow ? VtUIWindow::CloseWindow(window) : VtUIWindow::ShowWindow(window);
    }
    // Gives the window or mode a second to open or close before the next step. This wait applies
    // even if nothing was found to open.
    co_await Seconds(1);
}

Routine VtTask_TutorialStep_Talk::_DoTask(VtProgress) {
    VtTutorialManager* manager = VtTutorialManager::GET();
    if (IsSkipped() || !manager) {
        co_await EndOfFrame();
        co_return;
    }
    // A stopping step closes both the balloon and the comment, whatever its TalkType is, and shows
    // no new text.
    if (isStop) {
        VtUIWindow::CloseWindow(VtUIMode::WindowPopupNPCTalk().IfShown());
        if (VtUIWindowTutorialComment* comment = VtUIMode::WindowTutorialComment().IfShown()) comment->Close();
        co_await Seconds(0.5);
        co_await NextFrame();
        co_return;
    }
    const auto& keys = manager->stringKeyList;
    // The sign is tested before the cast, as a negative index would become a huge size_t. With
    // three keys, 0 to 2 are valid. An index outside the range, or a key without a text, shows
    // nothing.
    const std::string* text = SelectIndex >= 0 && size_t(SelectIndex) < keys.size()
                                  ? manager->TutorialStrings.Find(keys[size_t(SelectIndex)])
                                  : nullptr;
    if (text) {
        // Replaces whatever the step's data had in Message. Both methods for showing the text read
        // it from there, so this must come first.
        Message = *text;
        TalkType == TTalkType::UI_Ballon ? ShowComment() : ShowBalloon();
    }
    // The step ends while the text is still on the screen; it doesn't wait for the player to read
    // it.
    co_await EndOfFrame();
}

void VtTask_TutorialStep_Talk::ShowComment() const {
    VtUIWindowTutorialComment* window = VtUIMode::WindowTutorialComment();
    if (!window) return;
    window->SetOffsetY(offset_Y);
    // The text reaches the window through CDTutorial, so set it before the window is shown.
    CDTutorial::Get()->SetComment(Message);
    window->GetNode().SetActive(false);
    window->ShowWindow();
    window->GetNode().SetActive(true);  // restarts the components if the window was already open
    window->SetNPCObject(NPCId);
}

void VtTask_TutorialStep_Talk::ShowBalloon() {
    // Only an NPC that the tutorial has spawned can speak in a balloon. Without a spawn step for
    // this id, nothing appears.
    const VtObjectHandler* speaker = FindTutorialActor(TTargetType::NPC, NPCId);
    VtNPCAICtrl* npc = speaker ? speaker->Get<VtNPCAICtrl>() : nullptr;
    if (!npc) return;
    NPCName = npc->NPCName();
    VtUIWindowNPCTalk* window = VtUIMode::WindowPopupNPCTalk();
    // An empty text opens no balloon. The place is worked out from the NPC's TalkBtnPos, converted
    // from the world to the UI.
    if (window && !Message.empty())
        window->TalkArrive(NPCName, Message, VtUtil::CalcWorldToWidget(npc->TalkBtnPos.Get()));
}
