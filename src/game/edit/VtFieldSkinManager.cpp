#include "game/edit/VtFieldSkinManager.h"

#include "game/field/render/kit2dSpriteCollectionData.h"
#include "game/NotBuilt.h"

DESCRIBE(VtFieldSkinManager, Component, FIELD(_roomSkinSpriteCollectionList))

VtUIRoomSkinSlot* VtFieldSkinManager::GetSkinSlot(const VtFieldArea&) const { return NotBuilt(nullptr); }

kit2dSpriteCollectionData* VtFieldSkinManager::GetSpriteCollectionDataBySpriteName(std::string_view spriteName) const {
    for (const Ref<kit2dSpriteCollectionData>& skins : _roomSkinSpriteCollectionList)
        if (skins && skins->Find(spriteName)) return skins.Get();
    return _roomSkinSpriteCollectionList.empty() ? nullptr : _roomSkinSpriteCollectionList.front().Get();
}
