/*
 * Turns a slot's order into what the player sees, and decides what a tap on the slot does.
 * SetMineSlot has to come first, because the other setters ask whether the slot is open. The panel
 * then derives one display state from the order's status and the server's clock, while CDMineSlot
 * holds the icons and flags bound to the layout. A product that was just dropped is kept in
 * m_dbcFarmData as a preview until SetMineSlotFarmData replaces it.
 */
#include "game/farm/mine/VtUIPanelMineSlot.h"

#include "core/scene/VtCamera.h"
#include "core/state/VtNetworkState.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/UIWidget.h"
#include "game/farm/lists/VtUIWindowFarmingBottomList.h"
#include "game/farm/mine/VtUIWindowMineMultiSlot.h"
#include "game/farm/mine/VtUIWindowReserveFarmingProgress.h"
#include "game/farm/VtRequestFarm.h"
#include "game/field/effects/VtUIEffectHandler.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/CDPopupExtend.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FarmSlotData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/net/farming.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDMineSlot, Context, OBSERVED(IsUsingAmpoule), OBSERVED(AmpouleIconName), OBSERVED(IsOpenedSlot),
         OBSERVED(IsEnableButton), OBSERVED(SlotIconName), OBSERVED(SlotIconAtalsType))
DESCRIBE(VtUIPanelMineSlot, ContextHolder, FIELD(m_subState), FIELD(m_progressPos), FIELD(m_widgetSlotInfo),
         FIELD(m_completeEffect), FIELD(m_slotOpenEffect))
HANDLERS(VtUIPanelMineSlot, HANDLER(OnButton_Slot), HANDLER(OnButton_OpenSlot))

using enum eVtUISubState;
using Status = CDFarm::eStatus;

static int64_t SecondsUntil(Date time) {
    // Positive while the time is still ahead, negative once it has passed. The cast cuts towards
    // zero, so a difference of less than a second in either direction gives 0.
    return std::chrono::duration_cast<std::chrono::seconds>(time - VtNetworkState::CalculateServerUtcNow()).count();
}

void CDMineSlot::SetIcon(Type_AtlasType atlas, const Text& name) {
    SetSlotIconAtalsType(atlas);
    SetSlotIconName(name);
}

bool CDMineSlot::SetMineSlotData(Row<DBC_FarmData> dbcFarmData) {
    // The old icon stays in place here. The result false makes the panel choose its empty state.
    if (!dbcFarmData) return false;
    if (dbcFarmData->FarmType != Type_FarmType::RESERVEUSEITEMTYPE)
        SetIcon(dbcFarmData->AtlasType, dbcFarmData->IconId);
    else if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(dbcFarmData->UseItemId, true))
        SetIcon(item->AtlasType, item->IconId);
    // True means that there is an order, even if its item wasn't found and the icon didn't change.
    return true;
}

bool CDMineSlot::SetMinSlotFarmData(const CDFarm* cdFarm) {
    const Row<DBC_FarmData> order = cdFarm ? cdFarm->FarmData() : nullptr;
    const bool isDone = order && cdFarm->CurrentStatus() == Status::Complete;
    // The potion mark goes out when the order is finished, although the order still counts as one
    // with a potion.
    SetIsUsingAmpoule(order && cdFarm->IsAmpouleItem() && !isDone);
    if (const Row<DBC_ItemData> potion = cdFarm ? cdFarm->dbcAmpouleItemData() : nullptr)
        SetAmpouleIconName(potion->IconId);
    if (!isDone) return SetMineSlotData(order);
    // The first regular product stands for the whole output, and the rare ones are used only if
    // there are no regular ones. If neither gives an item, the placeholder below replaces the icon
    // of the running order.
    const List<int32_t>& outputs = order->GetItemIdArray.empty() ? order->RareItemIdArray : order->GetItemIdArray;
    if (const Row<DBC_ItemData> item = outputs.empty() ? nullptr : DBC_ItemData::GetData(outputs[0], true))
        SetIcon(item->AtlasType, item->IconId);
    else
        SetIcon(Type_AtlasType::ICONATLAS, "dummy_item_icon");
    return true;
}

void VtUIPanelMineSlot::SetMineSlot(bool isOpened, bool isEnable, Row<DBC_FarmSlotData> dbcFarmSlotData) {
    SetContext(m_cdMineSlot);
    m_cdMineSlot->SetIsOpenedSlot(isOpened);
    m_cdMineSlot->SetIsEnableButton(isEnable);
    m_dbcFarmSlotData = dbcFarmSlotData;
    VtUtil::SetActive(m_widgetSlotInfo.Get(), isOpened);
    // An open slot gets its state later, from its order. A locked one has no order to wait for.
    if (!isOpened) SetState(MineSlot_Open);
}

void VtUIPanelMineSlot::SetMineSlotFarmData(std::shared_ptr<CDFarm> cdFarm, VtPlacementObject* placementObj) {
    // The preview ends here. From now on the slot counts as taken only if cdFarm isn't null.
    m_dbcFarmData = nullptr;
    m_farm = std::move(cdFarm);
    m_placementObj = placementObj;
    if (!m_cdMineSlot->IsOpenedSlot()) return SetState(MineSlot_Open);
    // This must come before the icon is chosen. It can set a finished order back to Produce1, and
    // SetMinSlotFarmData reads that status to decide between the product and the order's own icon.
    UpdateSlotState();
    m_cdMineSlot->SetMinSlotFarmData(m_farm.get());
}

void VtUIPanelMineSlot::SetMineSlotData(Row<DBC_FarmData> dbcFarmData) {
    // The preview alone makes IsTaken true, so the next slot can be filled before the server has
    // answered. Null removes the preview.
    m_dbcFarmData = dbcFarmData;
    if (m_cdMineSlot->IsOpenedSlot())
        SetState(m_cdMineSlot->SetMineSlotData(dbcFarmData) ? MineSlot_Ready : MineSlot_Empty);
}

void VtUIPanelMineSlot::UpdateSlotState() {
    if (!m_farm) return SetState(MineSlot_Empty);
    // By the server's clock, the countdown may have ended too early. If so, restart it.
    if (m_farm->CurrentStatus() == Status::Complete && SecondsUntil(m_farm->CompleteTime) > 0) {
        // With 3 seconds left on the server, the timer runs from now to 3 seconds from now. The
        // new status then leads to the unfinished branch below.
        m_farm->InitTimer(VtNetworkState::CalculateServerUtcNow(), m_farm->CompleteTime);
        m_farm->SetCurrentStatus(Status::Produce1);
    }
    // An unfinished order whose start time is still ahead is shown as waiting.
    if (m_farm->CurrentStatus() != Status::Complete)
        return SetState(IsInProduction() ? MineSlot_Production : MineSlot_Ready);
    SetState(MineSlot_Complete);
    // The progress window is closed only if it shows this very order. It may belong to another
    // slot.
    VtUIWindowReserveFarmingProgress* progress = VtUIMode::WindowReserveFarmingProgress().IfShown();
    if (progress && progress->currFarm() == m_farm) progress->CloseWindow();
}

bool VtUIPanelMineSlot::IsInProduction() const {
    // Needs a non-null m_farm, which both callers check first. Both ends count as running, so an
    // order is still in production in the second in which it is due.
    return m_farm->IsGrowing() && SecondsUntil(m_farm->StartTime) <= 0 && SecondsUntil(m_farm->CompleteTime) >= 0;
}

void VtUIPanelMineSlot::SetState(eVtUISubState state) {
    // The effect needs the step from running to finished. An order that was already finished when
    // the window opened comes from an empty slot or from no state at all, so it plays nothing.
    const bool hasJustFinished = std::exchange(shownState, state) == MineSlot_Production && state == MineSlot_Complete;
    if (m_subState) m_subState->SetState(state);
    if (hasJustFinished && m_completeEffect) m_completeEffect->Effect_Spawn();
}

void VtUIPanelMineSlot::PlaySlotOpenEffect() {
    if (m_slotOpenEffect) m_slotOpenEffect->Effect_Spawn();
}

void VtUIPanelMineSlot::OnButton_Slot() {
    VtUIWindowMineMultiSlot* window = GetAbove<VtUIWindowMineMultiSlot>();
    // The copy keeps the order alive through the calls below, even if they give this slot another
    // order.
    const std::shared_ptr<CDFarm> order = m_farm;
    if (!window || !m_placementObj) return;
    if (order && order->CurrentStatus() == Status::Complete)
        return window->HarvestFarmData(*order, VtCamera::UIPos_To_FieldPos(GetNode().GetPosition(), true));
    // A free slot leads to the products. So does an order that is neither finished nor growing.
    if (!order || !order->IsGrowing()) return window->OfferSeeds();

    // A growing order gets the potion list in any case, but the progress window only once its
    // start time has come.
    if (auto* list = VtUIMode::WindowFarmingBottomList().Get()) list->ShowAmpouleSelect(*m_placementObj, *order);
    if (auto* progress = IsInProduction() ? VtUIMode::WindowReserveFarmingProgress().Get() : nullptr)
        progress->ShoWFarmingInfo(*m_placementObj, *this, (m_progressPos ? *m_progressPos : GetNode()).GetPosition());
}

void VtUIPanelMineSlot::OnButton_OpenSlot() {
    const VtUIWindowMineMultiSlot* window = GetAbove<VtUIWindowMineMultiSlot>();
    // A slot that can't be bought yet names the value it requires instead of opening the purchase
    // popup.
    if (!m_cdMineSlot->IsEnableButton()) {
        if (m_dbcFarmSlotData)
            VtString::Notice(VtString::Get(Ref_MessageBox::Farm_Slot_Open_Failed, m_dbcFarmSlotData->SlotOpenValue));
    } else if (VtUIWindowPopupExtend* popup = window ? VtUIMode::WindowPopupExtend().Get() : nullptr) {
        // The key is copied now because closing the window sets fieldObject_uniqueKey to 0, and
        // the player may confirm later.
        popup->ShowMineSlotExtendWindow([key = window->fieldObject_uniqueKey] { return _ExpandMineslot(key); });
    }
}

// Static, with the key passed by value, so the routine doesn't depend on the panel while it waits
// for the answer.
Routine VtUIPanelMineSlot::_ExpandMineslot(int64_t objectKey) {
    const auto slots = CDUser::Mine() ? CDUser::Mine()->Home->GetUserFarmSlotDataById(objectKey) : nullptr;
    const Row<DBC_FarmSlotData> next = slots ? DBC_FarmSlotData::GetData(slots->farmSlotIndex + 1, false) : nullptr;
    // Upgrades of different kinds share one table, so the next index may belong to another kind.
    // After upgrade 4, row 5 gives 5 if its FarmSlotId is the same, and 0 otherwise or if there is
    // no row 5.
    const int32_t stepIndex = next && next->FarmSlotId == slots->farmSlotId ? next->FarmSlotIndex : 0;
    co_await VtRequest::_ExpandFarmSlotSize(objectKey, stepIndex, int32_t(CDPopupExtend::Get()->CurrPriceType));
}
