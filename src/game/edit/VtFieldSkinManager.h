// Runs the editing of wall and floor skins: puts a slot over each open zone and moves skins to and from the inventory.
#pragma once

#include "engine/scene/Component.h"
#include "game/edit/SkinChangeRecords.h"

class kit2dSpriteCollectionData;
class VtFieldArea;
class VtUIRoomSkinSlot;

class VtFieldSkinManager final : public Component, public SkinChangeRecords {
    CLASS_TYPE(VtFieldSkinManager)

public:
    static inline Ref<VtFieldSkinManager> instance;         // null outside the field's scene
    static constexpr float MATERIAL_LOAD_WAIT_SECONDS = 3;  // how long a field waits for the pictures of its skins

    // The collection that has a skin's sprite, or else the first. Null when there are none.
    kit2dSpriteCollectionData* GetSpriteCollectionDataBySpriteName(std::string_view spriteName) const;
    // The slot of the zone that a floor or wall area belongs to, or null.
    VtUIRoomSkinSlot* GetSkinSlot(const VtFieldArea& area) const;

    // Begin skin editing: with the zones' slots alone, or with a skin of the working inventory in hand.
    bool CheckZoneCountAndShowSlots();
    bool OnEdit_InvenToSkinSlot(int64_t itemClientKey);
    void ClearTempInvenItem();
    void HideAllSlots();
    // Takes back every pending change of skins.
    void CancelSkinEdit();
    // Destroys the slots.
    void RollBack();
    // Forgets the records and the held skin. CDEditMode calls it whenever it takes or drops its copies.
    void ClearSkinEdit();

    bool isShowSkinEdit = false;                                         // the slots are shown
    List<Ref<kit2dSpriteCollectionData>> _roomSkinSpriteCollectionList;  // set by the template

private:
    void OnCreated() override { instance = this; }
};
