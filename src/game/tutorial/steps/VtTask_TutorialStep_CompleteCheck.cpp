/*
 * Lets the player do one action and holds the tutorial until it is done. _DoTask unlocks the
 * needed input, then checks once per frame whether the action is done, waits for the server's
 * reply if the step asks for it, saves the progress and locks the input again. The tutorial
 * manager carries the shared state: the step writes its target and the locks there, and IsDone
 * reads there what the player has touched, bought, planted or dropped. Unlock has to run before
 * WaitForAction, because it chooses the target of a clothing step.
 */
#include "game/tutorial/steps/VtTask_TutorialStep_CompleteCheck.h"

#include "core/settings/Constants.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Slider.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/craft/VtUIWindowCraftingMake.h"
#include "game/edit/CDEditMode.h"
#include "game/farm/VtRequestFarm.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/grid/VtFieldTileInfo.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/items/VtUIWindowPopupItemSell.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/net/field.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "generated/net/tutorial.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtTask_TutorialStep_CompleteCheck, VtTask_TutorialStep, FIELD(completeType), FIELD(Target_ObjectId),
         FIELD(Target_TileCoord_X), FIELD(Target_TileCoord_Y), FIELD(Target_TileCoordEnd_X),
         FIELD(Target_TileCoordEnd_Y), FIELD(Target_Amount), FIELD(Target_UI_Type), FIELD(Target_UI_Mode_Str),
         FIELD(Target_UI_Window_Str), FIELD(TargetButtonName), FIELD(TargetSubStateName), FIELD(Target_ClothId_Male),
         FIELD(Target_ClothId_Female), FIELD(NeedCheck_Network_Sucess), FIELD(CheckResType), FIELD(HideClickMask_Delay))
VT_TASK_TITLE(VtTask_TutorialStep_CompleteCheck, "스텝 완료 조건 확인")

namespace {

constexpr int32_t male = 1, female = 2;  // the values of CDProfile::Gender

// Null while the player has no character in the room, so callers have to test the result.
VtObjectChar* Avatar() {
    const VtObjectHandler* me = VtObjectHandler::GetUniqueRoomChar(VtObjectHandler::eDisplay::MyChar);
    return me ? me->mCharObject.Get() : nullptr;
}

template <class Window>
bool IsSliderFull(VtUIWindowOf<Window> handle) {
    // A window that isn't shown, or has no slider, counts as not full, so the step goes on
    // waiting. A value of 0.99 isn't enough.
    const Window* window = handle.IfShown();
    return window && window->m_CountSlider && window->m_CountSlider->GetValue() >= 1;
}

// Copies the balances from EditProfile to the player's profile. While the player plants seeds, the seeds' price is
// deducted only from EditProfile.
void TakePaidWallet() {
    const CDUser* me = CDUser::Mine();
    // In any other state, EditProfile isn't used and the player's balances stay as they are.
    if (!me || VtRequest::FarmingSelectState() != VtRequest::eBatchState::Start) return;
    const CDEditModeProfile& paid = *CDEditMode::Get()->EditProfile;
    me->Profile->SetGold(paid.Gold());
    me->Profile->SetHeart(paid.Heart());
    me->Profile->SetCash_Free(paid.Cash_Free());
    me->Profile->SetCash_Pay(paid.Cash_Pay());
}

// Gives the type of the reply that confirms an action, or null if no reply is needed. IsConfirmed
// compares the address with the one in the manager, so both have to come from TypeOf.
const Type* ReplyOf(TChechResType type) {
    switch (type) {
        case TChechResType::BUY_ITEM:
            return &TypeOf<ContinuousBuyGoodsRes>();
        case TChechResType::EDIT_COMPLETE:
            return &TypeOf<FieldEditRes>();
        case TChechResType::REWARD_ITEM:
            return &TypeOf<RewardTutorialRes>();
        case TChechResType::CRAFT_COMPLETE:
            return &TypeOf<CraftItemRes>();
        case TChechResType::SELL_ITEM:
            return &TypeOf<SellItemRes>();
        case TChechResType::None:
            break;
    }
    return nullptr;
}

}  // namespace

Routine VtTask_TutorialStep_CompleteCheck::_DoTask(VtProgress) {
    // The manager may be destroyed during any wait, so this reference is tested again after the
    // waits before it is used.
    const Ref<VtTutorialManager> manager = VtTutorialManager::GET();
    if (!manager) co_return;
    if (IsSkipped()) {
        co_await EndOfFrame();
    } else {
        // The input is unlocked while the click mask is still up. The player can act only once the
        // delay is over and the mask is hidden.
        Unlock(*manager);
        co_await Seconds(HideClickMask_Delay);
        if (!manager) co_return;
        manager->HideClickMask();
        co_await WaitForAction();
        // One round for each refused action. For example, a step with BUY_ITEM expects
        // ContinuousBuyGoodsRes. If the wait ends without that reply, the progress is reset and
        // the player has to buy again.
        while (manager && NeedCheck_Network_Sucess && !IsConfirmed(*manager)) {
            co_await WaitForReply();
            // Leaves before the reset, which would otherwise discard an action that the server has
            // just confirmed.
            if (!manager || IsConfirmed(*manager)) break;
            manager->ResetProgress();  // the server has refused the action, so the player has to repeat it
            Unlock(*manager);
            // Only a repeated round sets the name here. The first round uses what was set before,
            // for example by a step that shows an arrow.
            Constants::TUTO_Target_ButtonName = TargetButtonName;
            co_await WaitForAction();
        }
        co_await SaveProgress();
        if (!manager) co_return;
    }
    // Skipped steps come here, too, so the next step starts with the mask up and both locks set,
    // whatever this step has unlocked.
    manager->ShowClickMask();
    manager->ResetProgress();
    manager->LockItemDrag = manager->Lock_UI_Open = true;
    co_await PhysicsStep();
}

// Unlocks only the input that the player needs for this step.
void VtTask_TutorialStep_CompleteCheck::Unlock(VtTutorialManager& manager) {
    manager.SetCompleteType(completeType);
    switch (completeType) {
        case TCompleteType::PLANT_CROPS:
            if (ObjectManager::instance) ObjectManager::instance->IgnoreTimer = true;
            manager.LockItemDrag = false;
            break;
        case TCompleteType::MOVE_OBJECT:
        case TCompleteType::HARVEST:
        case TCompleteType::BUY_FARM:
        case TCompleteType::DROP_ITEM:
            manager.LockItemDrag = false;
            break;
        case TCompleteType::BUTTON_CLICK:
            VtTutorialState::Click_Target_Button_Name = TargetButtonName;
            manager.Lock_UI_Open = false;
            break;
        case TCompleteType::DROP_CLOTH:
            manager.LockItemDrag = false;
            // The choice overwrites Target_ObjectId in the step itself, and is made again each
            // time the step is unlocked. Without a user, or with another gender value, the old
            // target stays.
            if (const CDUser* me = CDUser::Mine()) {
                if (me->Profile->Gender() == female) Target_ObjectId = Target_ClothId_Female;
                if (me->Profile->Gender() == male) Target_ObjectId = Target_ClothId_Male;
            }
            break;
        // The other types change neither lock.
        default:
            break;
    }
}

Routine VtTask_TutorialStep_CompleteCheck::WaitForAction() {
    const Ref<VtTutorialManager> manager = VtTutorialManager::GET();
    if (!manager) co_return;
    // Written again in each round, after the reset that precedes a repeated one.
    manager->TargetItemId = Target_ObjectId;
    manager->TargetTileCoord = {Target_TileCoord_X, Target_TileCoord_Y};
    // The test comes before the first wait, so a condition that already holds ends the step at
    // once, for example if the character already stands in the target area of MOVE_CHAR.
    while (manager && !IsDone(*manager)) {
        WatchDrag();
        co_await EndOfFrame();
    }
    if (manager) OnDone(*manager);
}

// Whether the server's last reply confirms the player's action. In developer mode, actions need no confirmation.
bool VtTask_TutorialStep_CompleteCheck::IsConfirmed(const VtTutorialManager& manager) const {
    // A null type means that there is nothing to wait for, which is the case outside live mode and
    // for TChechResType::None.
    const Type* reply = IsLive() ? ReplyOf(CheckResType) : nullptr;
    return !reply || manager.CheckResType == reply;
}

// Waits for the server's reply. Gives up when the game has been idle for a while.
Routine VtTask_TutorialStep_CompleteCheck::WaitForReply() {
    constexpr double LongestPause = 0.3, LongestIdle = 3;
    const Ref<VtTutorialManager> manager = VtTutorialManager::GET();
    double end = Clock::GameTime() + LongestIdle;
    while (manager && !IsConfirmed(*manager) && Clock::GameTime() < end) {
        co_await EndOfFrame();
        // Each busy frame sets the end to 0.3 seconds from now, which can also shorten the first 3
        // seconds. If the game is busy only at second 1, the wait ends at about 1.3. If it stays
        // busy until second 5, the wait ends at about 5.3. If it is never busy, the wait ends at
        // 3.
        if (manager && manager->IsGameBusy()) end = Clock::GameTime() + LongestPause;
    }
}

// Both corners belong to the area: from (3, 5) to (4, 6) there are four tiles. If an end is
// smaller than its start, no tile matches.
bool VtTask_TutorialStep_CompleteCheck::CheckTileCoord(TileCoord coord) const {
    return Target_TileCoord_X <= coord.x && coord.x <= Target_TileCoordEnd_X && Target_TileCoord_Y <= coord.y &&
           coord.y <= Target_TileCoordEnd_Y;
}

// Whether the player has done what the step asks for.
bool VtTask_TutorialStep_CompleteCheck::IsDone(VtTutorialManager& manager) const {
    // Types that name an item and an amount need both to match. With a Target_Amount of 3, three
    // or more planted crops are enough, but only if Farm_ItemId is the wanted item.
    switch (completeType) {
        case TCompleteType::TOUCH_OBJECT:
            return manager.TouchedItemId == Target_ObjectId;
        case TCompleteType::LONG_TOUCH:
            return manager.LongTouchedItemId == Target_ObjectId;
        case TCompleteType::MOVE_CHAR:
            return Avatar() && CheckTileCoord(Avatar()->MyCoord());
        case TCompleteType::MOVE_OBJECT:
            return IsHeldInPlace(manager.TargetTileCoord);
        case TCompleteType::BUY_ITEM:
            return manager.BuyItemId == Target_ObjectId;
        case TCompleteType::SELL_ITEM:
            return manager.SellItemId == Target_ObjectId;
        case TCompleteType::PLANT_CROPS:
            return manager.Farm_ItemId == Target_ObjectId && manager.Crops_Plants_Count >= Target_Amount;
        case TCompleteType::HARVEST:
            return manager.HarvestOne_ItemId == Target_ObjectId && manager.Harvest_Item_Count >= Target_Amount;
        case TCompleteType::HARVEST_NOW:
            return manager.Harvest_Now_ItemId == Target_ObjectId;
        case TCompleteType::CRAFTING_SLIDER_AMOUNT:
            return IsSliderFull(VtUIMode::WindowCraftingMake());
        case TCompleteType::UI_OPEN:
        case TCompleteType::UI_CLOSE:
            return IsScreenAsAsked();
        case TCompleteType::BUY_FARM:
            return manager.BuyFarmCount >= Target_Amount;
        case TCompleteType::CHAR_SEAT:
            return Avatar() && Avatar()->SkelAnimControl() && Avatar()->SkelAnimControl()->hasSeat;
        case TCompleteType::BUTTON_CLICK:
            return manager.Click_Button_Name == TargetButtonName;
        case TCompleteType::TOUCH_FIELD_COORD: {
            const VtInputManager* input = VtInputManager::instance.Get();
            const VtFieldTileInfo* tile = input ? input->GetSelectTileInfo() : nullptr;
            return tile && CheckTileCoord(tile->coordinate);
        }
        case TCompleteType::DROP_ITEM:
            // Without the test for 0, a step without a target would be done at once while
            // Drop_TargetId is 0.
            return Target_ObjectId != 0 && Target_ObjectId == manager.Drop_TargetId;
        case TCompleteType::DROP_CLOTH:
            // Accepts the clothes for either gender, not just the one that Unlock has chosen. The
            // test for 0 keeps an unset clothing id from matching when nothing has been dropped.
            return manager.Drop_TargetId != 0 &&
                   (manager.Drop_TargetId == Target_ClothId_Male || manager.Drop_TargetId == Target_ClothId_Female);
        case TCompleteType::INVEN_SELL_SLIDER_AMOUNT:
            return IsSliderFull(VtUIMode::WindowItemSell());
        case TCompleteType::None:
            break;
    }
    return false;
}

// Runs once per frame while the step waits, and records for IsHeldInPlace where a drag began.
// Until the first drag, draggedFrom follows the held object's tile. Once wasDragged is set, it no
// longer changes, so it keeps the last tile seen before the drag.
void VtTask_TutorialStep_CompleteCheck::WatchDrag() {
    const ObjectManager* objects = ObjectManager::instance.Get();
    const VtPlacementObject* held = objects ? objects->attachObject() : nullptr;
    if (!held) return;
    if (objects->IsDragging())
        wasDragged = true;
    else if (!wasDragged)
        draggedFrom = held->MyCoord();
}

// Whether the held object is on the wanted tile. After a drag, a neighbouring tile counts, too, because the object may
// end up a little away from the finger. The tile where the drag began doesn't count.
bool VtTask_TutorialStep_CompleteCheck::IsHeldInPlace(TileCoord wanted) const {
    const ObjectManager* objects = ObjectManager::instance.Get();
    VtPlacementObject* held = objects ? objects->attachObject() : nullptr;
    if (!held) return false;
    // The exact tile counts even without a drag, or while the finger still drags the object.
    if (held->MyCoord() == wanted) return true;
    // If (5, 5) is wanted, (6, 6) has the squared distance 1 + 1 = 2 and is near enough, while (7,
    // 5) has 4 and is too far.
    constexpr int32_t beside = 2;  // the squared distance of diagonal neighbours
    // A neighbouring tile counts only after the drag has ended. Otherwise the step would be done
    // while the object merely passes by.
    return wasDragged && !objects->IsDragging() && held->MyCoord() != draggedFrom &&
           held->MyCoord().SqrMagnitude(wanted) <= beside && VtFieldTileMgr::Get()->CheckFieldObjectMove(*held, false);
}

bool VtTask_TutorialStep_CompleteCheck::IsScreenAsAsked() const {
    const bool opens = completeType == TCompleteType::UI_OPEN;
    if (Target_UI_Type == TUIType::UIMODE) {
        // Opening is judged by the mode that is current now, closing by EndMode.
        const eVtUIMode mode = opens ? VtUIMode::Current() : VtUIMode::EndMode;
        const char* name = TypeOf<eVtUIMode>().NameOf(int64_t(mode));
        // The name is null if the value has no name in the enum. That counts as not done.
        return name && name == Target_UI_Mode_Str;
    }
    if (Target_UI_Type != TUIType::UIWINDOW) return false;
    // A window name that the enum doesn't know gives no type, so the step isn't done, neither for
    // opening nor for closing.
    const std::optional<int64_t> type = TypeOf<eVtWindowType>().ValueOf(Target_UI_Window_Str);
    // One comparison serves both directions: UI_OPEN needs a shown window, UI_CLOSE one that isn't
    // shown. A closing step is therefore done at once if the window wasn't open.
    return type && VtUIGlobalWindowMgr::Get() &&
           VtUIGlobalWindowMgr::Get()->IsShowWindow(eVtWindowType(*type)) == opens;
}

// Runs at the end of each round, before the server's reply is checked. The lock on opening windows
// returns right after the click, while dragging stays unlocked until _DoTask locks it at the end
// of the step.
void VtTask_TutorialStep_CompleteCheck::OnDone(VtTutorialManager& manager) const {
    if (completeType == TCompleteType::PLANT_CROPS) TakePaidWallet();
    if (completeType == TCompleteType::BUTTON_CLICK) manager.Lock_UI_Open = true;
    if (completeType == TCompleteType::BUTTON_CLICK || completeType == TCompleteType::DROP_ITEM ||
        completeType == TCompleteType::DROP_CLOTH)
        manager.LockItemDrag = false;
}

// Enables all buttons that the engine finds, whether or not the tutorial has disabled them. The
// manager's disabledButtons list is neither read nor emptied here.
void VtTask_TutorialStep_CompleteCheck::SetButtonsEnable() {
    for (VtUIButton* button : Engine::FindAll<VtUIButton>()) button->SetUsable(true);
}
