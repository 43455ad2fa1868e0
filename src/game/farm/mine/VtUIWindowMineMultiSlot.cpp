/*
 * Spreads an object's production orders over its slots, keeps them current and takes in what the
 * player drags there. UpdateMineSlot works out which slots are bought or for sale, then calls
 * UpdateSlot, which assigns the orders from the left and starts listening to them. CheckCollider
 * turns a drag into a preview in a slot, and OnFarmStatusChanged refreshes the slots when an order
 * finishes. StopListening has to run before m_placementObj changes, since it gives the listener
 * back to that object.
 */
#include "game/farm/mine/VtUIWindowMineMultiSlot.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/asset/Template.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIWidget.h"
#include "game/characters/VtObjectHandler.h"
#include "game/farm/lists/VtUIWindowFarmingBottomList.h"
#include "game/farm/mine/VtUIPanelMineSlot.h"
#include "game/farm/mine/VtUIWindowReserveFarmingProgress.h"
#include "game/farm/VtRequestFarm.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/sound/VtSoundMgr.h"
#include "generated/data/DBC_FarmSlotData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/net/farming.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowMineMultiSlot, VtUIWindow, FIELD(m_subState), FIELD(m_mineSlots), FIELD(m_slotCollider2D),
         FIELD(m_objectHandler), FIELD(m_mineProductionSound), FIELD(m_seaShellProductionSound))
HANDLERS(VtUIWindowMineMultiSlot, HANDLER(OnButton_Close))

namespace {

using Status = CDFarm::eStatus;

constexpr int32_t FewestShown = 2, MostShown = 5;

// The first upgrade that gives an object the slot with this index.
Row<DBC_FarmSlotData> FindStep(int32_t farmSlotId, size_t slot) {
    // Relies on the rows of one FarmSlotId coming in rising order of FarmSlotCnt. With counts 2, 3
    // and 4, slot index 2 gets the row with 3, the first count above the index.
    for (const Row<DBC_FarmSlotData> step : DBC_FarmSlotData::GetAll())
        if (step->FarmSlotId == farmSlotId && step->FarmSlotCnt > int32_t(slot)) return step;
    return nullptr;
}

}  // namespace

void VtUIWindowMineMultiSlot::ShowMineMultSlot(VtPlacementObject& placementObject, bool isPass) {
    // A window that is still hiding must be closed before the new object is stored, because
    // OnHideBefore clears m_placementObj and the key.
    if (CurUIState() == UIState::HideAction) ForceCloseWindow();
    // This needs the previous m_placementObj. With the new one already stored, the old object's
    // current order would be left without a listener.
    StopListening();
    m_placementObj = &placementObject;
    fieldObject_uniqueKey = placementObject.FieldObject_UniqueKey();
    // Reads the key set above, and fills the slots before the window appears.
    UpdateMineSlot(isPass);
    ShowWindow();
}

void VtUIWindowMineMultiSlot::UpdateMineSlot(bool isPass) {
    const CDUser* me = CDUser::Mine();
    const auto bought = me ? me->Home->GetUserFarmSlotDataById(fieldObject_uniqueKey) : nullptr;
    m_currFarmSlotData = bought ? DBC_FarmSlotData::GetData(bought->farmSlotIndex, true) : nullptr;
    // Stays 0 if the player has no slot data for the object. Then no slot is filled and
    // CheckCollider finds none.
    m_slotSize = 0;
    if (const Row<DBC_FarmSlotData> step = m_currFarmSlotData) {
        const Row<DBC_FarmSlotData> next = DBC_FarmSlotData::GetData(step->FarmSlotIndex + 1, false);
        // The following row may belong to another kind of object, so its FarmSlotId is compared
        // too.
        const bool canGrow = next && next->FarmSlotId == step->FarmSlotId;
        // One further upgrade is shown if there is one. With 3 slots bought and 4 in the next
        // upgrade, 4 are shown and the last is locked. With 5 bought and no further upgrade, all 5
        // are open.
        const int32_t shown = std::clamp((canGrow ? next : step)->FarmSlotCnt, FewestShown, MostShown);
        // Limits the count to what the layout provides, so that indexes below m_slotSize are valid
        // in both lists.
        m_slotSize = std::min({size_t(shown), m_mineSlots.size(), m_slotCollider2D.size()});
        if (m_subState)
            m_subState->SetState(eVtUISubState(int32_t(eVtUISubState::MineSlot_List_Show_2) + shown - FewestShown));
        for (size_t slot = 0; slot < m_slotSize; ++slot) {
            // Null if no upgrade gives this slot, which leaves its button disabled. The pointer me
            // can't be null here, because m_currFarmSlotData comes from the player's data.
            const Row<DBC_FarmSlotData> adds = FindStep(step->FarmSlotId, slot);
            m_mineSlots[slot]->SetMineSlot(int32_t(slot) < step->FarmSlotCnt,
                                           adds && me->IsOpenCondition(adds->SlotOpenId, adds->SlotOpenValue), adds);
        }
    }
    UpdateSlot(isPass);
}

void VtUIWindowMineMultiSlot::UpdateSlot(bool isPass) {
    if (!m_placementObj || !m_placementObj->contextData) return;
    Orders orders = m_placementObj->contextData->GetAllFarmingData();
    // The oldest order takes the leftmost slot. The sort is stable, so orders with equal times
    // don't change places between updates.
    std::ranges::stable_sort(orders, {}, &CDFarm::RegTime);
    // Lets go of orders that are no longer in the list. Those that remain get their listener again
    // in the loop.
    StopListening();
    for (size_t slot = 0; slot < m_slotSize; ++slot) {
        // Slots beyond the last order get null, which also removes a preview that the server
        // hasn't turned into an order.
        const std::shared_ptr<CDFarm> order = slot < orders.size() ? orders[slot] : nullptr;
        if (order) ListenTo(order);
        m_mineSlots[slot]->SetMineSlotFarmData(order, m_placementObj.Get());
    }
    // UpdateBottomList reads m_currFarmSlotData without checking it, so it is checked here.
    if (m_currFarmSlotData && !isPass) UpdateBottomList(orders);
}

// Closes the list below the slots when the slots accept no more products or potions.
void VtUIWindowMineMultiSlot::UpdateBottomList(const Orders& orders) {
    VtUIWindowFarmingBottomList* list = VtUIMode::WindowFarmingBottomList();
    if (!list) return;
    // For products the bought slots count, not the shown ones: 3 orders in 3 bought slots close
    // the list even if a fourth slot is for sale. For potions the list is done when all orders
    // have one. The check for an empty list is needed because all_of is true for no orders.
    const bool isDone = list->IsShowFarmingData
                            ? int32_t(orders.size()) >= m_currFarmSlotData->FarmSlotCnt
                            : !orders.empty() && std::ranges::all_of(orders, &CDFarm::IsAmpouleItem);
    if (isDone)
        list->CloseWindow();
    else if (list->IsShowFarmingData || orders.empty())
        OfferSeeds();
}

void VtUIWindowMineMultiSlot::OfferSeeds() {
    VtUIWindowFarmingBottomList* list = VtUIMode::WindowFarmingBottomList();
    // The flag IsShowFarmingData isn't enough by itself, since a closed list must be opened
    // whatever it says.
    if (list && m_placementObj && !(list->IsShowWindow() && list->IsShowFarmingData))
        list->ShowReservedFarmSelect(*m_placementObj);
}

bool VtUIWindowMineMultiSlot::CheckCollider(const std::vector<Ref<Collider>>& touched,
                                            const FarmingSlotData& slotData) {
    // If the finger touches several colliders, the leftmost slot wins.
    size_t slot = 0;
    while (slot < m_slotSize && std::ranges::count(touched, m_slotCollider2D[slot]) == 0) ++slot;
    const Ref<Collider> over = slot < m_slotSize ? m_slotCollider2D[slot] : nullptr;
    // Stored even when no slot is touched, so that leaving a slot and coming back counts as
    // entering it again.
    const bool hasJustEntered = std::exchange(m_currObject, over) != over;
    if (!over) return false;
    if (slotData.IsFarmingItem()) return DropSeed(slot, slotData, hasJustEntered);
    const std::shared_ptr<CDFarm>& order = m_mineSlots[slot]->farm();
    // A potion needs an order that doesn't have one yet.
    if (!order || order->IsAmpouleItem()) return false;
    m_useAmpouleFarm = order;
    // Only the icon changes here, as a preview. UpdateAmpouleState switches the potion mark
    // itself.
    if (!order->IsAmpouleReady) m_mineSlots[slot]->Slot().SetAmpouleIconName(slotData.ItemData->IconId);
    return true;
}

// Drops a seed into a slot if the slot is free. Slots fill from the left, so the previous slot must already be taken.
bool VtUIWindowMineMultiSlot::DropSeed(size_t slot, const FarmingSlotData& seed, bool hasJustEntered) {
    VtUIPanelMineSlot& panel = *m_mineSlots[slot];
    if (!panel.Slot().IsOpenedSlot() || !m_placementObj) return false;
    // IsTaken also counts previews, so a single drag can fill slot 0, then 1, then 2. Slot 0 has
    // no neighbour to wait for.
    if (panel.IsTaken() || (slot > 0 && !m_mineSlots[slot - 1]->IsTaken())) {
        // The notice appears once per entry. Otherwise it would come again with further movements
        // over the same slot.
        if (hasJustEntered)
            VtString::Notice(
                VtString::Get(panel.IsTaken() ? Ref_MessageBox::Farm_Slot_Fail : Ref_MessageBox::Farm_Slot_Drag));
        return false;
    }
    // Takes the slot at once, so the next movement over it can't drop a second seed.
    panel.SetMineSlotData(seed.FarmData);
    // The object's own type chooses the sound, not the seed's: RESERVETYPE gets the mine sound,
    // and other types get the seashell sound.
    const bool isMining = m_placementObj->dbcItemData()->FarmType == Type_FarmType::RESERVETYPE;
    const Ref<Template> sound = isMining ? m_mineProductionSound : m_seaShellProductionSound;
    if (VtSoundMgr* sounds = sound ? VtSoundMgr::Get() : nullptr) sounds->Play(sound);
    return true;
}

void VtUIWindowMineMultiSlot::UpdateAmpouleState(const CDFarm& farm) {
    // Compares addresses, so panels without an order never match.
    for (const Ref<VtUIPanelMineSlot>& panel : m_mineSlots)
        if (panel->farm().get() == &farm) panel->Slot().SetIsUsingAmpoule(farm.IsAmpouleReady);
}

void VtUIWindowMineMultiSlot::HarvestFarmData(CDFarm& harvestFarm, const glm::vec3& worldPos) {
    // Does nothing once the window has been hidden, because m_placementObj is null by then.
    if (m_placementObj) VtRequest::Do_ReservedFarming_Harvest_One(*m_placementObj, harvestFarm, worldPos);
}

void VtUIWindowMineMultiSlot::OnPlayNewSlotOpenEffect(int32_t slotIndex) {
    // An index that is negative or beyond the shown slots is ignored.
    if (slotIndex >= 0 && size_t(slotIndex) < m_slotSize) m_mineSlots[size_t(slotIndex)]->PlaySlotOpenEffect();
}

// A farm has only one listener, usually m_placementObj. While this window is open, the window listens instead, and
// passes the changes on to m_placementObj.
void VtUIWindowMineMultiSlot::ListenTo(const std::shared_ptr<CDFarm>& order) {
    // The callback is stored in the order itself, so it holds a plain pointer. A shared_ptr would
    // make the order own itself and never be freed. The entry in listenedTo keeps the order alive
    // meanwhile.
    order->OnStatusChanged = {
        this, [this, farm = order.get()](Status prev, Status curr) { OnFarmStatusChanged(farm, prev, curr); }};
    listenedTo.push_back(order);
}

void VtUIWindowMineMultiSlot::StopListening() {
    // The list is emptied before the loop, so a second call in a row does nothing.
    for (const std::shared_ptr<CDFarm>& order : std::exchange(listenedTo, {})) {
        order->OnStatusChanged = nullptr;
        // Only the object's current order gets its listener back. The others are left with none.
        if (m_placementObj && m_placementObj->CurrentFarm() == order.get())
            order->OnStatusChanged = {m_placementObj.Get(), &VtPlacementObject::OnFarmStatusChanged};
    }
}

void VtUIWindowMineMultiSlot::OnFarmStatusChanged(const CDFarm* order, Status prev, Status curr) {
    const CDFarm* current = m_placementObj ? m_placementObj->CurrentFarm() : nullptr;
    if (!current) return;
    // The object hears only about its current order, as it would without this window.
    if (order == current) m_placementObj->OnFarmStatusChanged(prev, curr);
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get()) {
        // The balloon depends on the current order, even if another order has changed. It is shown
        // only while that order is growing with a potion.
        if (current->IsGrowing() && current->IsAmpouleItem())
            balloons->AddAmpouleBalloon(*m_placementObj, false, false);
        else
            balloons->RemoveAmpouleBalloon(*m_placementObj);
        VtFieldDepthChecker::SettingBalloonDepth("VtUIWindowMineMultiSlot");
    }
    if (curr != Status::Complete || !IsShowWindow()) return;
    // All filled slots are refreshed, not just the finished one, because their states depend on
    // the clock too: a waiting order may have started by now.
    for (const Ref<VtUIPanelMineSlot>& panel : m_mineSlots)
        if (panel->farm()) panel->SetMineSlotFarmData(panel->farm(), m_placementObj.Get());
}

void VtUIWindowMineMultiSlot::OnEnabled() {
    VtUIWindow::OnEnabled();
    // Registered only while the window is enabled. OnDisabled removes both handlers with the same
    // pairs of object and method.
    VtInputManager::OnInputEvent.AddOnce({this, &VtUIWindowMineMultiSlot::OnInputEvent});
    CameraCtrl::OnZoomEvent.AddOnce({this, &VtUIWindowMineMultiSlot::OnButton_Close});
}

void VtUIWindowMineMultiSlot::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    // The flag is set only when the focus succeeds, so a failed attempt can be made again after
    // the next show action.
    if (!isCameraFocused) FocusCamera();
}

// Moves and zooms the camera so that the object fills the area of m_objectHandler.
void VtUIWindowMineMultiSlot::FocusCamera() {
    const UIWidget* area = m_objectHandler ? m_objectHandler->Get<UIWidget>() : nullptr;
    if (!area || !m_placementObj || !basePanel() || !CameraCtrl::instance) return;
    const eWidgetRectKind kind = m_objectHandler->TargetWidgetRectKind;
    if (!m_placementObj->GetWidgetDrawRectInfo(kind, false)) return;
    const std::array<glm::vec3, 5> object = m_placementObj->GetWidgetDrawRectWorldCorners(kind);
    const std::array<glm::vec3, 4> frame = area->GetWorldCorners();
    // Corners 0 and 2 are opposite, so this compares widths and heights. For an object of 6 by 2
    // and a frame of 3 by 2, the ratios are 2 and 1. The larger one is used below, which makes the
    // frame cover 6 by 4 and hold the whole object.
    const glm::vec2 ratio = glm::abs(glm::vec2(object[2] - object[0])) / glm::vec2(frame[2] - frame[0]);
    const glm::vec2 frameCentre = glm::vec2(frame[0] + frame[2]) / 2.0f;
    std::array<glm::vec3, 4> corners = basePanel()->GetWorldCorners();
    // Scales the panel around the frame's centre and puts that centre on object[4]. The object
    // therefore appears inside the frame even if the frame isn't in the middle of the panel.
    for (glm::vec3& corner : corners)
        corner = object[4] + glm::vec3((glm::vec2(corner) - frameCentre) * std::max(ratio.x, ratio.y), 0);
    CameraCtrl::instance->FocusMoveByCorners(&m_placementObj->GetNode(), corners);
    isCameraFocused = true;
}

void VtUIWindowMineMultiSlot::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // Must come before m_placementObj is cleared, or the object wouldn't get its listener back.
    StopListening();
    // Covers all panels, including those not shown, so that none keeps an order or the object. It
    // also resets their states, so a finished order plays no effect on reopening.
    for (const Ref<VtUIPanelMineSlot>& panel : m_mineSlots) panel->SetMineSlotFarmData(nullptr, nullptr);
    m_placementObj = nullptr;
    m_useAmpouleFarm = nullptr;
    fieldObject_uniqueKey = 0;
    CloseWindow(VtUIMode::WindowReserveFarmingProgress().IfShown());
    // Ends the camera's close-up. If the player has opened a workbench, the close-up stays and shows the workbench.
    if (std::exchange(isCameraFocused, false) && CameraCtrl::instance &&
        !VtUtil::IsExistModeNow({eVtUIMode::Craft_Select}))
        CameraCtrl::instance->RollBackCamera_Carft();
}

void VtUIWindowMineMultiSlot::OnDisabled() {
    VtInputManager::OnInputEvent.Remove({this, &VtUIWindowMineMultiSlot::OnInputEvent});
    CameraCtrl::OnZoomEvent.Remove({this, &VtUIWindowMineMultiSlot::OnButton_Close});
    VtUIWindow::OnDisabled();
}

// Closes the window when the player touches the field, except on a plot. After a tap on a plot,
// VtPlacementObject::ClickFarm closes the window.
void VtUIWindowMineMultiSlot::OnInputEvent(eVtInputEvent event, VtFieldDepthChecker* touched) {
    if (event != eVtInputEvent::OnDown_FieldDepthChecker && event != eVtInputEvent::OnDown_Ground) return;
    // The cast gives null for no object and for objects of other types, so both close the window.
    const auto* object = dynamic_cast<const VtPlacementObject*>(touched);
    if (!object || !object->CurrentFarm() || object->dbcItemData()->FarmType != Type_FarmType::ONETOMULTITYPE)
        OnButton_Close();
}

void VtUIWindowMineMultiSlot::OnButton_Close() {
    // Closes nothing itself but ends the farming mode. A zoom or touch in another mode leaves that
    // mode alone.
    if (VtUIMode::Current() == eVtUIMode::Farming) VtUIMode::End(eVtUIMode::Farming, VtUIMode::useWindowTask);
}
