// How an item of the tables is shown in a window: as its icon, with up to two coloured layers over it, or as the very
// piece of furniture.
#pragma once

#include "data/Row.h"
#include "engine/base/Geometry.h"

class Sprite;
class UIRect;
struct DBC_ColorListData;
struct DBC_ItemData;

// A place in a window where things of the field can stand. VtObjectHandler is one.
class VtFieldPreview {
public:
    virtual ~VtFieldPreview() = default;
    // The object of an item, fitted into the place.
    virtual void SpawnFieldObjectInUI(int32_t itemId) = 0;
    // Removes what stands there and forgets what it was.
    virtual void DespawnObject() = 0;
    // Whether something stands there: not every item could be shown.
    virtual bool IsShowingObject() const { return true; }
    // Cuts it off at a list's edges.
    virtual void SetClippingRect(UIRect* rect) {}
};

// The slot of an item, with its icon, count and frame. VtUIBaseItemSlotInfo is one.
class VtItemSlot {
public:
    virtual ~VtItemSlot() = default;
    virtual void SetItemSlot(Row<DBC_ItemData> item, int32_t count) = 0;
    virtual Sprite* GetItemIconSprite() const = 0;
};

// Shows the parts of a colour that has several. VtUICustomColorInfo is one.
class VtCustomColorDisplay {
public:
    virtual ~VtCustomColorDisplay() = default;
    virtual void SetCustomColor(Row<DBC_ColorListData> color) = 0;  // none: nothing
};

namespace VtUtil {

// Fills a slot with one of an item, and shows it there or in the preview.
void SetItemInfo(VtFieldPreview* preview, VtItemSlot* slot, Row<DBC_ItemData> item);
// Shows furniture and what grows as objects of the field, anything else as its icon. Whether it is the icon.
bool SetKit2dSprite(VtFieldPreview* preview, Row<DBC_ItemData> item, Sprite* icon);

// The coloured layers of an icon.
struct SkinColorLayers {
    bool showA = false, showB = false;
    Color colorA{1}, colorB{1};
};
// In the given colours; those of the item itself stand for 0, and for all but clothes.
SkinColorLayers SetIconSkinColorBGLayer(Row<DBC_ItemData> item, int32_t colorIdA, int32_t colorIdB);
// Shows the layers on two sprites. Here any item takes the given colours.
void SetIconSkinColorBGLayer(Row<DBC_ItemData> item, Sprite* layerA, Sprite* layerB, int32_t colorIdA = 0,
                             int32_t colorIdB = 0);
// Shows the first of two colours that has several parts, or nothing.
void SetCustomColor(VtCustomColorDisplay* display, int32_t colorIdA, int32_t colorIdB);

}  // namespace VtUtil
