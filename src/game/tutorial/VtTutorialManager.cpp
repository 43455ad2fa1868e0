/*
 * Controls when a tutorial takes over the game and when it gives it back. StartTutorial locks the
 * input. FinishTutorial unlocks it, resets the recorded actions and brings back the panorama, mail
 * and visitors. Constants::IsStartTutorial is set together with the input lock, and the methods
 * here that record the player's actions do so only while it is true. OnFrame finishes a tutorial
 * whose steps have all ended. The manager is made on demand by GET and stays across scenes, so a
 * new login or a reconnection has to end its tutorial explicitly.
 */
#include "game/tutorial/VtTutorialManager.h"

#include "core/scene/VtUtilTemplate.h"
#include "core/settings/Constants.h"
#include "core/state/VtGameReset.h"
#include "core/state/VtGameStatus.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Engine.h"
#include "game/characters/VtNPCManager.h"
#include "game/craft/VtUIWindowCraftingMake.h"
#include "game/farm/VtLocalFarming.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/camera/VtPanoramaManager.h"
#include "game/field/objects/ObjectManager.h"
#include "game/mail/CDPostBox.h"
#include "game/player/CDUser.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/tutorial/CDTutorial.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Ref_CmdResult.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtTutorialManager, Component, FIELD(TutorialConditions_Data), FIELD(IsAutoStart), FIELD(SetComplete_MainRoom),
         FIELD(Indicator_Arrow_Prefab), FIELD(Indicator_Drag), FIELD(Indicator_Touch), FIELD(Indicator_Hold),
         FIELD(Prefab_ClickMask))

namespace {

void LockCraftingSlider(bool isLocked) {
    if (VtUIWindowCraftingMake* window = VtUIMode::WindowCraftingMake().IfShown()) window->SetSliderTouch(!isLocked);
}

// Locks or unlocks the buttons, the camera, and the objects in the game's world.
void SetInputLock(bool isLocked) {
    // IsStartTutorial changes together with the lock. Unlocking the input therefore also makes
    // Running() return null and stops the recording of actions.
    Constants::IsStartTutorial = Constants::TUTO_LOCK_CAMERADRAG = isLocked;
    VtTutorialState::IsStopClick = isLocked;
    if (VtInputManager::instance) VtInputManager::instance->SetStopTouch(isLocked);
}

// Shows a balloon over the home's mailbox if there is new mail. During a tutorial, this balloon doesn't appear.
void ShowNewMail() {
    const ObjectManager* objects = ObjectManager::instance.Get();
    CDPostBox& mail = *CDPostBox::Mine();
    if (mail.IsNewPost() && objects && objects->IsVelmora() && !objects->isEditMode) mail.NewPostState(true);
}

void ForgetTargets() {
    Constants::TUTO_TargetItemId = Constants::TUTO_LongTouch_TargetItemId = 0;
    Constants::TUTO_Target_ButtonName.clear();
    VtTutorialState::Click_Target_Button_Name.clear();
    VtTutorialState::KeepsTargetNames = VtTutorialState::OnCameraMoving = false;
}

// Before a login, ends the previous player's tutorial and unlocks the input.
const VtGameReset reset(VtGameReset::Player, [] {
    // IsInstancing is asked first, because GET could create a manager just to destroy it. The
    // calls below repeat part of OnDestroyed, so that the locks are also released when there is no
    // manager.
    if (VtTutorialManager::IsInstancing()) VtTutorialManager::GET()->GetNode().DestroyNow();
    SetInputLock(false);
    ForgetTargets();
    // Neither SetInputLock nor ForgetTargets touches these two locks, so they are released here.
    Constants::TUTO_LOCK_LONGTOUCH = Constants::TUTO_LOCK_UISCROLL = false;
});

}  // namespace

VtTutorialManager* VtTutorialManager::GET() {
    if (Engine::IsQuitting()) return nullptr;
    // The result of the call isn't needed, because OnCreated stores the new manager in m_instance.
    // If no manager was made, m_instance is still empty and GET returns null.
    if (!m_instance && VtGlobalGameStatusMgr::CurrentStatusIsAssetBundleAfter())
        VtUtil::InstantiateTemplate("Prefabs/TutorialManager", eBundleNameType::Singleton_TutorialManager);
    return m_instance.Get();
}

// The flag is tested first, so that a caller outside a tutorial doesn't cause the manager to be
// created.
VtTutorialManager* VtTutorialManager::Running() { return Constants::IsStartTutorial ? GET() : nullptr; }

void VtTutorialManager::OnCreated() {
    // Set before Init, so that a call of GET during loading finds this manager instead of making
    // another.
    m_instance = this;
    GetNode().KeepAcrossScenes();
    VtUIWindow::OnWindowStateChanged.Add({this, &VtTutorialManager::OnWindowStateChanged});
    Init();
}

void VtTutorialManager::OnDestroyed() {
    VtUIWindow::OnWindowStateChanged.Remove({this, &VtTutorialManager::OnWindowStateChanged});
    ClearAllArrows();
    ClearDragGuide();
    RemoveClickMask();
    // If another manager has become the current one, the destruction of this one must not unlock
    // the input or clear the other's pointer.
    if (!(m_instance == this)) return;
    SetInputLock(false);
    ForgetTargets();
    m_instance = nullptr;
}

void VtTutorialManager::OnFrame() {
    // Checked anew in each frame, so the result turns false again if a plot leaves
    // Field_FarmCoords. With two wanted tiles and a plot on only one, it is false. The test for an
    // empty list is needed because all_of is true for an empty range.
    if (CheckFarms)
        SetFarmsComplete = !farmsCoords.empty() && std::ranges::all_of(farmsCoords, [this](TileCoord tile) {
            return std::ranges::count(Field_FarmCoords, tile) > 0;
        });
    if (isStarted) WatchGuide();
    // If all steps have ended, but none has finished the tutorial, finish the tutorial here.
    if (isStarted && !IsRunGoingOn() && VtGameStatus::IsPlaying()) FinishTutorial();
}

void VtTutorialManager::StartTutorial() {
    isStarted = true;
    SetInputLock(true);
    LockItemDrag = Lock_UI_Open = true;
    LockCraftingSlider(true);
}

// Undoes StartTutorial and clears the state that steps have set. It doesn't call StopRuns: OnFrame
// comes here only when no step is running, and ResetByReconnect stops the steps first. The input
// is unlocked before ShowNewMail, since the mail balloon doesn't appear during a tutorial.
void VtTutorialManager::FinishTutorial() {
    isStarted = false;
    SetInputLock(false);
    ForgetTargets();
    ResetProgress();
    LockItemDrag = Lock_UI_Open = CharSeat_Complete = CheckFarms = false;
    TargetItemId = 0;
    TargetTileCoord = {};
    LockCraftingSlider(false);
    if (VtPanoramaManager::instance) VtPanoramaManager::instance->SetStartPanorama();
    RemoveClickMask();
    ResetButtons();
    VtLocalFarming::Uproot();
    ClearStage();
    ShowNewMail();
    if (VtFriendAvatarManager* visitors = VtFriendAvatarManager::Get()) visitors->LetIn();
}

// Stops the running steps, and removes their arrows and other guides.
void VtTutorialManager::StopRuns() {
    // The list is emptied before the first Clear, so the loop walks its own copy even if ending a
    // group changes `runs`.
    for (const Ref<VtTaskGroup>& run : std::exchange(runs, {}))
        if (IsGoingOn(run.Get())) run->Clear();
    ClearAllArrows();
    ClearDragGuide();
    HideFlatTile();
    if (VtUIPanelIndicatorMgr* indicators = VtUIPanelIndicatorMgr::Get()) indicators->DespawnAll();
}

void VtTutorialManager::ResetByReconnect() {
    StopRuns();
    RemoveClickMask();
    // Skipped when no tutorial has started, because FinishTutorial would also restart the
    // panorama, show the mail balloon and let visitors in.
    if (isStarted) FinishTutorial();
    ignoreUntilNextSavePoint = InitTutorial_Completed = false;
    lastWindowType.clear();
}

void VtTutorialManager::CheckMainRoomComplete(int32_t baseId) {
    const CDUser* me = CDUser::Mine();
    const TutorialOpenCondition* condition = TutorialConditions.Find(baseId);
    // Only a base tutorial whose condition names the home scene counts. The last test makes the
    // rest run just once per player, even if this is called again.
    if (!me || !condition || condition->SceneName != HomeScene || me->Tutorial->isTutorialComplete_MainRoom()) return;
    me->Tutorial->CompleteMainRoom();
    // Characters who have stayed away during the tutorial come now.
    if (VtNPCManager* npcs = VtNPCManager::Get()) npcs->initNpcDatas();
    if (VtFriendAvatarManager* visitors = VtFriendAvatarManager::Get()) visitors->init();
    if (VtPanoramaManager::instance) VtPanoramaManager::instance->SetStartPanorama();
}

void VtTutorialManager::SetCompleteType(TCompleteType type) {
    CurrentCompleteType = type;
    // In tutorial steps of these types, the player may click the target button more than once.
    VtTutorialState::KeepsTargetNames = type == TCompleteType::None || type == TCompleteType::CRAFTING_SLIDER_AMOUNT ||
                                        type == TCompleteType::INVEN_SELL_SLIDER_AMOUNT ||
                                        type == TCompleteType::BUY_FARM;
}

void VtTutorialManager::ResetProgress() {
    // This also sets KeepsTargetNames to true, since None is one of the types listed in
    // SetCompleteType.
    SetCompleteType(TCompleteType::None);
    TouchedItemId = LongTouchedItemId = BuyItemId = SellItemId = Drop_TargetId = 0;
    Farm_ItemId = Crops_Plants_Count = BuyFarmCount = 0;
    HarvestOne_ItemId = Harvest_Item_Count = Harvest_Now_ItemId = 0;
    Click_Button_Name.clear();
    VtTutorialState::Click_Target_Button_Name.clear();
    if (ObjectManager::instance) ObjectManager::instance->IgnoreTimer = false;
}

// A new click replaces the last one, so a step that waits for a click needs ResetProgress
// beforehand to forget older ones.
void VtTutorialManager::CheckTutorial_ButtonClick(const std::string& name) {
    if (Constants::IsStartTutorial) Click_Button_Name = name;
}
void VtTutorialManager::CheckTutorialItemBuy(int32_t itemId) {
    if (Constants::IsStartTutorial) BuyItemId = itemId;
}
void VtTutorialManager::CheckTutorialItemSell(int32_t itemId) {
    if (Constants::IsStartTutorial) SellItemId = itemId;
}
// The count doesn't distinguish crops: planting crop 5 and then crop 7 leaves Farm_ItemId at 7 and
// the count at 2.
void VtTutorialManager::CheckTutorialItemFarming(int32_t farmId) {
    if (!Constants::IsStartTutorial) return;
    Farm_ItemId = farmId;
    ++Crops_Plants_Count;
}
void VtTutorialManager::CheckTutorialItemHarvestOne(int32_t farmId) {
    if (!Constants::IsStartTutorial) return;
    HarvestOne_ItemId = farmId;
    ++Harvest_Item_Count;
}
void VtTutorialManager::CheckTutorialItemHarvestNow(int32_t itemId) {
    if (Constants::IsStartTutorial) Harvest_Now_ItemId = itemId;
}
// Works without a running tutorial too. A failed reply clears the type, so an earlier success
// can't stand for it. Only the address of resType is kept, so the Type object must outlive its use
// here.
void VtTutorialManager::SetResStatus(const Type& resType, Ref_CmdResult result) {
    CheckResType = result == Ref_CmdResult::SUCCESS ? &resType : nullptr;
}
