// The icon of an item, a zone or a crop. Two more layers show an item's dyes. If the layout sets an ObjectHandler,
// furniture and pets appear as objects instead of icons.
#pragma once

#include "data/store/Row.h"
#include "engine/scene/Component.h"

class Sprite;
class UIRect;
class VtObjectHandler;
enum class Ref_IconDataType : int32_t;
enum class Ref_OpenContentType : int32_t;
enum class Type_AtlasType : int32_t;
struct DBC_FarmData;
struct DBC_ItemData;
struct DBC_ZoneList;

class VtUIItemIcon : public Component {
    CLASS_TYPE(VtUIItemIcon)

public:
    // Colour id 0 is the item's own colour. Only furniture and pets are clipped to clippingRect.
    void SetItem(Row<DBC_ItemData> item, int32_t colorIdA, int32_t colorIdB, UIRect* clippingRect);
    void SetItem(int32_t itemId, int32_t colorIdA, int32_t colorIdB, UIRect* clippingRect);
    void SetItem(int32_t itemId, UIRect* clippingRect) { SetItem(itemId, 0, 0, clippingRect); }
    void SetItem(int32_t id, Ref_IconDataType kind, UIRect* clippingRect);
    void SetItem(int32_t id, Ref_OpenContentType kind, UIRect* clippingRect);
    void SetItem(Row<DBC_ZoneList> zone);
    void SetItem(Row<DBC_FarmData> farm);
    void SetSprite(Type_AtlasType atlasType, const std::string& name);
    void SetAlpha(float alpha);
    void EmptySlot() { Reset(false); }
    void DespawnObject();
    bool IsShowingObject() const;

    // Set by the layout; each may be missing.
    Ref<VtObjectHandler> ObjectHandler;
    Ref<Sprite> Icon, IconA, IconB, shadow;

protected:
    void Reset(bool isShown);
    void ShowSprite(Type_AtlasType atlasType, const std::string& name);

private:
    bool ShowAsObject(const DBC_ItemData& item, UIRect* clippingRect);
};
