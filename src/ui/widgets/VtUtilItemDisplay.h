// Shows an item in a window: as an icon with up to two coloured layers, or as an object from the game world.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Geometry.h"

class Sprite;
class UIRect;
struct DBC_ColorListData;
struct DBC_ItemData;

// A place in a window that can show an object from the game world. VtObjectHandler implements it.
class VtFieldPreview {
public:
    virtual ~VtFieldPreview() = default;
    // Spawns the item's object, and fits it into this preview.
    virtual void SpawnFieldObjectInUI(int32_t itemId) = 0;
    // Removes the object and forgets its item.
    virtual void DespawnObject() = 0;
    // Whether an object is shown. Some items have no object in the game world.
    virtual bool IsShowingObject() const { return true; }
    // Clips the object to a list's edges.
    virtual void SetClippingRect(UIRect* rect) {}
};

// The slot of an item, with its icon, count and frame. VtUIBaseItemSlotInfo implements it.
class VtItemSlot {
public:
    virtual ~VtItemSlot() = default;
    virtual void SetItemSlot(Row<DBC_ItemData> item, int32_t count) = 0;
    virtual Sprite* GetItemIconSprite() const = 0;
};

// Shows the layers of a multi-layer colour. VtUICustomColorInfo implements it.
class VtCustomColorDisplay {
public:
    virtual ~VtCustomColorDisplay() = default;
    virtual void SetCustomColor(Row<DBC_ColorListData> color) = 0;  // null shows nothing
};

namespace VtUtil {

// Whether windows show the item as an object from the game world, not as an icon: true for furniture and crops.
bool IsShownAsObject(Row<DBC_ItemData> item);
// Shows one item in a slot. If the item is furniture or a crop, the optional preview replaces the slot's icon.
void SetItemInfo(VtFieldPreview* preview, VtItemSlot* slot, Row<DBC_ItemData> item);
// Shows furniture and crops as objects from the game world, and anything else as its icon. Returns whether the icon is
// used. Without a preview, changes nothing.
bool SetKit2dSprite(VtFieldPreview* preview, Row<DBC_ItemData> item, Sprite* icon);

// The coloured layers of an icon.
struct SkinColorLayers {
    bool showA = false, showB = false;
    Color colorA{1}, colorB{1};
};
// Returns the coloured layers of the icon. An id of 0 means the item's own colour. The ids are used only for clothes.
SkinColorLayers SetIconSkinColorBGLayer(Row<DBC_ItemData> item, int32_t colorIdA, int32_t colorIdB);
// Shows the coloured layers of the item's icon on two sprites. An id of 0 means the item's own colour.
void SetIconSkinColorBGLayer(Row<DBC_ItemData> item, Sprite* layerA, Sprite* layerB, int32_t colorIdA = 0,
                             int32_t colorIdB = 0);
// Shows colour A if it has layers. Otherwise, shows colour B if it has layers, or else nothing.
void SetCustomColor(VtCustomColorDisplay* display, int32_t colorIdA, int32_t colorIdB);

}  // namespace VtUtil
