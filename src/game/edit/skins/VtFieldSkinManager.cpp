/*
 * Lays slots over the open zones that have a floor or a wall, and keeps the skin that the player
 * holds. Picking up a skin first begins skin editing if the slots aren't shown, then lights the
 * fitting slots a moment later in a coroutine. The slots are kept by zone ID in m_dicZoneIDtoSlot,
 * and tempInvenItem is what a slot puts on when it is clicked. Hiding keeps the slots for later
 * use, while CheckZoneCountAndShowSlots destroys and rebuilds them.
 */
#include "game/edit/skins/VtFieldSkinManager.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Template.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/edit/skins/VtUIRoomSkinSlot.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/sprites/kit2dSpriteCollectionData.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtFieldSkinManager, Component, FIELD(slotTemplate), FIELD(_roomSkinSpriteCollectionList))

namespace {

constexpr float IndicatorDelay = 0.1f;

bool TakesSkin(const VtFieldArea& area) {
    return area.Info.AreaKind == eVtFieldAreaKind::Floor || area.Info.AreaKind == eVtFieldAreaKind::Wall;
}

}  // namespace

kit2dSpriteCollectionData* VtFieldSkinManager::GetSpriteCollectionDataBySpriteName(std::string_view spriteName) const {
    for (const Ref<kit2dSpriteCollectionData>& skins : _roomSkinSpriteCollectionList)
        if (skins && skins->Find(spriteName)) return skins.Get();
    // The fallback can be null too, if the first entry of the list is null.
    return _roomSkinSpriteCollectionList.empty() ? nullptr : _roomSkinSpriteCollectionList.front().Get();
}

bool VtFieldSkinManager::CheckZoneCountAndShowSlots() {
    RemoveAllSlots();
    if (const VtFieldTileMgr* tiles = VtFieldTileMgr::Get()) CreateSlots(tiles->GetOpenZoneIdList());
    // True even if no slot was made, so a caller may go on with an empty dictionary.
    return ShowAllSlots();
}

void VtFieldSkinManager::CreateSlots(const std::vector<int32_t>& zones) {
    const CDUser* me = CDUser::Mine();
    if (!me || !slotTemplate) return;
    for (const int32_t zoneId : zones) {
        std::vector<VtFieldArea*> areas = VtFieldTileMgr::Get()->GetZoneAreaList(zoneId);
        std::erase_if(areas, [](const VtFieldArea* area) { return !TakesSkin(*area); });
        if (areas.empty() || !me->Home->GetZone(zoneId)) continue;
        VtUIRoomSkinSlot* slot = slotTemplate->Copy(&GetNode()).Get<VtUIRoomSkinSlot>();
        if (!slot) return;
        m_dicZoneIDtoSlot.Set(zoneId, slot);
        // The first area of a kind wins: a zone with two walls and a floor gets one slot, for the
        // first wall and the floor.
        for (VtFieldArea* area : areas)
            if (!slot->GetArea(area->Info.AreaKind)) slot->SetArea(zoneId, *area);
        // init shows or hides the wall and floor parts by the areas, so it must come after
        // SetArea.
        slot->init();
    }
}

bool VtFieldSkinManager::ShowAllSlots() {
    isShowSkinEdit = true;
    for (const auto& [zoneId, slot] : m_dicZoneIDtoSlot)
        if (slot) slot->GetNode().SetActive(true);
    return true;
}

void VtFieldSkinManager::HideAllSlots() {
    isShowSkinEdit = false;
    ClearTempInvenItem();
    for (const auto& [zoneId, slot] : m_dicZoneIDtoSlot)
        if (slot) slot->GetNode().SetActive(false);
}

void VtFieldSkinManager::RemoveAllSlots() {
    // The dictionary is emptied before the nodes go, so code that runs during their destruction
    // finds no dying slot in it.
    for (const auto& [zoneId, slot] : std::exchange(m_dicZoneIDtoSlot, {}))
        if (slot) slot->GetNode().DestroyNow();
}

VtUIRoomSkinSlot* VtFieldSkinManager::GetSkinSlot(eVtFieldAreaKind areaKind, int32_t zoneId) const {
    const Ref<VtUIRoomSkinSlot>* slot = m_dicZoneIDtoSlot.Find(zoneId);
    return slot && *slot && (*slot)->GetArea(areaKind) ? slot->Get() : nullptr;
}

VtUIRoomSkinSlot* VtFieldSkinManager::GetSkinSlot(const VtFieldArea& area) const {
    return GetSkinSlot(area.Info.AreaKind, area.MyControlZoneID());
}

bool VtFieldSkinManager::OnEdit_InvenToSkinSlot(int64_t itemClientKey) {
    if (!isShowSkinEdit) {
        if (!CheckZoneCountAndShowSlots()) return false;
        if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit())
            window->SetSubState(eVtUISubState::SkinEdit);
    }
    tempInvenItem = CDEditMode::Get()->EditInventory->GetItem(itemClientKey);
    CloseAllIndicator();
    const Row<DBC_ItemData> item = tempInvenItem ? tempInvenItem->ItemData() : nullptr;
    // If the item isn't found, the hand is left empty, but slots that were opened above stay
    // shown.
    if (!item) return false;
    // Tells the player if the skin fits nowhere. For example, the hall of a new guild has no walls.
    const eVtFieldAreaKind kind =
        item->PlaceSkinType == Type_ItemPlaceSkinType::FLOORSKIN ? eVtFieldAreaKind::Floor : eVtFieldAreaKind::Wall;
    // A misfit is only reported: the skin stays in the hand and the function still returns true.
    if (std::ranges::none_of(m_dicZoneIDtoSlot, [&](const auto& each) { return GetSkinSlot(kind, each.first); }))
        VtString::Notice(VtString::Get(Ref_UIString::Dsc_Why_Misfit));
    Start(ShowSlotIndicatorHandler(item->PlaceSkinType));
    return true;
}

Routine VtFieldSkinManager::ShowSlotIndicatorHandler(Type_ItemPlaceSkinType type) {
    // Remembers which skin this call is for. If the player picks up a floor skin and 0.05 seconds
    // later a wall skin, the first routine wakes, finds another skin in the hand and stops.
    // Without this check it would light the floors for a wall skin.
    const std::shared_ptr<CDInventoryItem> held = tempInvenItem;
    co_await Seconds(IndicatorDelay);
    if (tempInvenItem != held) co_return;
    for (const auto& [zoneId, slot] : m_dicZoneIDtoSlot)
        if (slot) slot->ShowIndicator(type);
}

void VtFieldSkinManager::ClearTempInvenItem() {
    tempInvenItem = nullptr;
    CloseAllIndicator();
}

void VtFieldSkinManager::CloseAllIndicator() {
    for (const auto& [zoneId, slot] : m_dicZoneIDtoSlot)
        if (slot) slot->SetDeActive_Indicators();
}

void VtFieldSkinManager::ClearSkinEdit() {
    // Drops pending and confirmed records alike. It doesn't touch isShowSkinEdit, so slots that
    // are shown stay shown.
    ClearSkinRecords();
    ClearTempInvenItem();
}
