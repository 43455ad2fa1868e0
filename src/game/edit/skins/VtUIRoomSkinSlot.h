// A slot that floats over an open zone while skins are edited. It shows the skins of the zone's wall and floor.
// VtFieldSkinManager makes and destroys these slots.
#pragma once

#include "engine/scene/Component.h"
#include "game/items/slots/VtUILayoutInventorySlot.h"

class CDSkinItem;
class Sprite;
class VtFieldArea;
enum class eVtFieldAreaKind : int32_t;
enum class Type_AtlasType : int32_t;
enum class Type_ItemPlaceSkinType : int32_t;

class VtUIRoomSkinSlot final : public Component {
    CLASS_TYPE(VtUIRoomSkinSlot)

public:
    // Assigns a zone's wall or floor to the slot. A slot can have one of each.
    void SetArea(int32_t zoneId, VtFieldArea& area);
    VtFieldArea* GetArea(eVtFieldAreaKind kind) const;
    // Shows the slot. Call this after SetArea.
    void init();

    // A copy of the skin on the zone's wall or floor, as edited so far. Its item id is 0 if there is no skin.
    std::shared_ptr<CDSkinItem> GetSkinItem(eVtFieldAreaKind kind) const;
    // Shows a skin's icon on the button for the wall or the floor. If the name is empty, hides the button.
    void SetSlotIcon(eVtFieldAreaKind kind, Type_AtlasType atlasType, const std::string& name);
    // Highlights the slot's part for the wall or the floor, depending on the skin's type. The player can put the skin
    // only on this part.
    void ShowIndicator(Type_ItemPlaceSkinType type);
    void SetDeActive_Indicators();

    void OnClickWall_Empty();
    void OnClickFloor_Empty();
    void OnClickWall_Enquip();
    void OnClickFloor_Enquip();
    // Called when the player drops a skin on the slot. Puts a wall skin on the wall, a floor skin on the floor.
    void SetSkinByDrag(const VtUILayoutInventorySlot::ItemSlotData& slotData);

    // Set by Slot.template.
    Ref<Node> WidgetGroupWall, WidgetGroupFloor;
    Ref<Node> ItemSlot_Wall, ItemSlot_Floor;  // each is hidden while the wall or floor has no skin
    Ref<Sprite> Icon_Wall, Icon_Floor;
    Ref<Node> Indicator_Wall, Indicator_Floor;

    int32_t MyZoneId = -1, MyZoneUniqueKey = -1;
    bool Show_Indicator_Wall = false, Show_Indicator_Floor = false;

private:
    void OnLateFrame() override { FollowCamera(); }
    void FollowCamera();
    void SetSlotIconByZone();

    bool IsLit(eVtFieldAreaKind kind) const;
    void OnClickEmpty(eVtFieldAreaKind kind);
    static void OfferShop(Type_ItemPlaceSkinType type);
    void OnClickSkin(eVtFieldAreaKind kind);
    void PutOnHeldSkin(eVtFieldAreaKind kind);

    Ref<VtFieldArea> mArea_Wall, mArea_Floor;
    glm::vec3 m_slotPos{0}, floorMiddle{0};  // positions in the field
};
