/*
 * Fills two tabs from different sources: the shop table gives the rooms for sale, and the user's
 * home gives the owned rooms. Showing the window or switching the tab leads to UpdateLayoutScroll,
 * which shows the right root, builds the slot data and hands it to that tab's scroll view. Later
 * changes redraw the existing slots through ForEachSlot, which picks its list by m_CurrentTabType,
 * so the tab must be set first. The marks of new rooms and the map switch are static and are
 * shared by the window, its slots and the code that adds rooms.
 */
#include "game/edit/rooms/VtUIWindowRoomList.h"

#include "core/state/VtGameReset.h"
#include "data/indexes/VtNetGameData.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/edit/CDRoomInfo.h"
#include "game/edit/rooms/VtUILayoutRoomSlots.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/Type_ShopTapType.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUISwipeToggle.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

ENUM_VALUES(eRoomListTabType, {"None", 0}, {"Buy", 1}, {"Manage", 2})
DESCRIBE(VtUIWindowRoomList, VtUIWindow, FIELD(BuyRoomRoot), FIELD(HavRoomRoot), FIELD(HavRoomNone), FIELD(NewTagRoot),
         FIELD(BuyRoomLayout), FIELD(HavRoomLayout), FIELD(ToggleViewLocation))
HANDLERS(VtUIWindowRoomList, HANDLER(OnValueChange_LocationToggle))
DESCRIBE(VtUIRoomListTabHandler, Component, FIELD(m_TabType))
HANDLERS(VtUIRoomListTabHandler, HANDLER(UpdateTabByType))

namespace {

// Both values outlive the window because they are static, so they are registered for a reset: the
// marks with Player, the map switch with Application.
const VtGameReset reset(VtGameReset::Player, VtUIWindowRoomList::ClearNewTags);
const VtGameReset end(VtGameReset::Application, [] { VtUIWindowRoomList::ON_LocationView = true; });

// Whether a field belongs to the current field's group. Returns true if the current field has no group.
bool IsInCurrentGroup(const CDHome& home, int32_t fieldId) {
    const VtNetGameData& index = VtNetGameData::Get();
    // If the current field has a group and fieldId has none, the comparison fails and the field is
    // left out.
    const Row<DBC_FieldGroup> current = index.GetFieldGroupByFieldID(home.CurrentFieldID());
    return !current || index.GetFieldGroupByFieldID(fieldId) == current;
}

auto ListRoomsForSale(const CDHome& home) {
    const VtNetGameData& index = VtNetGameData::Get();
    std::vector<std::shared_ptr<VtUILayoutRoomBuy::ItemSlotData>> slots;
    if (!index.GetRoomShopGoodsData()) return slots;
    // A row must belong to the room tab and to the current group, and must not be its own main
    // field. If GetMainFieldID(7) gives 7, the row for 7 is skipped; if it gives 3, the row is
    // listed.
    for (const Row<DBC_ShopGoods> goods : *index.GetRoomShopGoodsData())
        if (goods->TabID == int32_t(Type_ShopTapType::ROOM) && IsInCurrentGroup(home, goods->ItemId) &&
            goods->ItemId != index.GetMainFieldID(goods->ItemId))
            slots.push_back(std::make_shared<VtUILayoutRoomBuy::ItemSlotData>(goods));
    return slots;
}

auto ListOwnedRooms(const CDHome& home) {
    std::vector<std::shared_ptr<VtUILayoutRoomHav::ItemSlotData>> slots;
    for (const auto& [key, room] : home.RoomDic)
        if (room->FieldType() == Type_FieldType::Room && IsInCurrentGroup(home, room->Field_ID))
            slots.push_back(std::make_shared<VtUILayoutRoomHav::ItemSlotData>(room));
    // Orders by field id and then by unique key, so several rooms of the same field keep a stable
    // order: (5, 2) comes before (5, 9), and both come before (6, 1).
    std::ranges::sort(slots, {}, [](const auto& slot) {
        return std::pair(slot->m_roominfo->Field_ID, slot->m_roominfo->Field_UniqueKey);
    });
    return slots;
}

}  // namespace

void VtUIWindowRoomList::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    for (const Ref<VtUILayoutScrollView>& list : {BuyRoomLayout, HavRoomLayout}) {
        if (!list) continue;
        list->onDragStarted.Add({this, &VtUIWindowRoomList::OnLayoutScrollView_DragStart});
        list->onDragFinished.Add({this, &VtUIWindowRoomList::OnLayoutScrollView_DragFinish});
    }
}

void VtUIWindowRoomList::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // A tab is picked just while none is chosen, so showing the same window again keeps the last
    // tab. Without a user the tab stays None, which the code below handles like Manage.
    if (const CDUser* me = CDUser::Mine(); me && m_CurrentTabType == eRoomListTabType::None)
        m_CurrentTabType = me->Home->HasRoom() ? eRoomListTabType::Manage : eRoomListTabType::Buy;
    if (ToggleViewLocation) ToggleViewLocation->Set(ON_LocationView, true);
    SetToggleButtons();
    UpdateLayoutScroll();
}

void VtUIWindowRoomList::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    ClearLayoutScrollView(true);
    ForgetShownTags();
}

void VtUIWindowRoomList::ClearLayoutScrollView(bool withDrawData) {
    for (const Ref<VtUILayoutScrollView>& list : {BuyRoomLayout, HavRoomLayout})
        if (list) list->ClearLayout(withDrawData);
}

void VtUIWindowRoomList::UpdateRequestSelectTabByType(eRoomListTabType tabType) {
    // The new tab is stored and compared with the old one in one step. Pressing the selected tab
    // again therefore neither rebuilds the list nor drops the marks that it shows.
    if (std::exchange(m_CurrentTabType, tabType) == tabType) return;
    SetToggleButtons();
    UpdateLayoutScroll();
}

void VtUIWindowRoomList::SetToggleButtons() {
    for (const VtUIRoomListTabHandler* tab : GetNode().GetAllBelow<VtUIRoomListTabHandler>())
        VtUtil::SetToggle(tab->Get<Toggle>(), tab->m_TabType == m_CurrentTabType);
}

void VtUIWindowRoomList::UpdateLayoutScroll() {
    const CDUser* me = CDUser::Mine();
    const bool isForSale = m_CurrentTabType == eRoomListTabType::Buy;
    VtUtil::SetActive(BuyRoomRoot.Get(), isForSale);
    VtUtil::SetActive(HavRoomRoot.Get(), !isForSale);
    // This must come before the flag is set below. Here it removes the marks that the previous tab
    // has shown; after the flag is set, it would wipe the marks that are about to be seen.
    ForgetShownTags();
    if (!me || !BuyRoomLayout || !HavRoomLayout) return;
    if (isForSale) {
        const auto slots = ListRoomsForSale(*me->Home);
        BuyRoomLayout->AutoSettingLayout(false, int(slots.size()), slots);
    } else {
        const auto slots = ListOwnedRooms(*me->Home);
        HavRoomLayout->AutoSettingLayout(false, int(slots.size()), slots);
        VtUtil::SetActive(HavRoomNone.Get(), slots.empty());
        // The marks are not erased yet, because HasNewTag must still find them while this tab is
        // open. The tab for sale doesn't set the flag, so a mark added there survives until the
        // owned rooms have been shown and left.
        m_bClearNewTags = !m_NewTagList.empty();
    }
    ForEachSlot(&VtUILayoutRoomSlot::ResetTweenerToBeginning);
}

void VtUIWindowRoomList::ForgetShownTags() {
    // The exchange resets the flag, so marks added later are not erased by a second call.
    if (std::exchange(m_bClearNewTags, false)) ClearNewTags();
    UpdateTagInfo();
}

void VtUIWindowRoomList::UpdateTagInfo() { VtUtil::SetActive(NewTagRoot.Get(), !m_NewTagList.empty()); }

void VtUIWindowRoomList::OnValueChange_LocationToggle() {
    if (ToggleViewLocation) ON_LocationView = ToggleViewLocation->GetValue();
    ForEachSlot(&VtUILayoutRoomSlot::Redraw);
}

void VtUIWindowRoomList::RefreshBuyInfos() {
    if (m_CurrentTabType != eRoomListTabType::Buy) return;
    UpdateTagInfo();
    ForEachSlot(&VtUILayoutRoomSlot::Redraw);
}

void VtUIWindowRoomList::RefreshHavInfos() {
    if (m_CurrentTabType == eRoomListTabType::Manage) ForEachSlot(&VtUILayoutRoomSlot::Redraw);
}

void VtUIWindowRoomList::ForEachSlot(void (VtUILayoutRoomSlot::*operation)()) {
    // None falls to the owned rooms, matching the root that UpdateLayoutScroll activates.
    const Ref<VtUILayoutScrollView> list = m_CurrentTabType == eRoomListTabType::Buy ? BuyRoomLayout : HavRoomLayout;
    if (!list) return;
    for (VtUILayoutRoomSlot* slot : list->FindDrawItems<VtUILayoutRoomSlot>(true, true)) (slot->*operation)();
}

void VtUIWindowRoomList::OnLayoutScrollView_DragStart() { ForEachSlot(&VtUILayoutRoomSlot::StopTweener); }

void VtUIWindowRoomList::OnLayoutScrollView_DragFinish() { ForEachSlot(&VtUILayoutRoomSlot::ResetTweenerToBeginning); }

void VtUIRoomListTabHandler::UpdateTabByType() {
    if (VtUIWindowRoomList* window = VtUIMode::WindowRoomList()) window->UpdateRequestSelectTabByType(m_TabType);
}
