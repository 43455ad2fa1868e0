/*
 * Looks up the sprite collection that contains a named sprite, and records in isShowSkinEdit
 * whether the slots were last asked to be shown or hidden.
 */
#include "game/edit/VtFieldSkinManager.h"

#include "game/field/render/kit2dSpriteCollectionData.h"
#include "game/NotBuilt.h"

DESCRIBE(VtFieldSkinManager, Component, FIELD(_roomSkinSpriteCollectionList))

VtUIRoomSkinSlot* VtFieldSkinManager::GetSkinSlot(const VtFieldArea&) const { return NotBuilt(nullptr); }

kit2dSpriteCollectionData* VtFieldSkinManager::GetSpriteCollectionDataBySpriteName(std::string_view spriteName) const {
    for (const Ref<kit2dSpriteCollectionData>& skins : _roomSkinSpriteCollectionList)
        if (skins && skins->Find(spriteName)) return skins.Get();
    // If no collection has the sprite, the caller gets the first one, whatever it contains. The
    // result is null only if the list is empty or its first entry is null, so callers still have
    // to check it.
    return _roomSkinSpriteCollectionList.empty() ? nullptr : _roomSkinSpriteCollectionList.front().Get();
}

bool VtFieldSkinManager::CheckZoneCountAndShowSlots() {
    isShowSkinEdit = true;
    return NotBuilt(true);
}

bool VtFieldSkinManager::OnEdit_InvenToSkinSlot(int64_t itemClientKey) { return NotBuilt(false); }

void VtFieldSkinManager::ClearTempInvenItem() { NotBuilt(); }

void VtFieldSkinManager::HideAllSlots() {
    isShowSkinEdit = false;
    NotBuilt();
}

void VtFieldSkinManager::CancelSkinEdit() { NotBuilt(); }

void VtFieldSkinManager::RollBack() { NotBuilt(); }

void VtFieldSkinManager::ClearSkinEdit() {
    ClearSkinRecords();
    ClearTempInvenItem();
}
