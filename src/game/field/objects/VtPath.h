// Tells tools where the template of a placeable object is in the content's sources, for example at
// "furnitures/furniture_clock.template". The game itself doesn't use this class.
#pragma once

#include <string>

struct DBC_ItemData;

class VtPath {
public:
    static constexpr char FurnitureFolder[] = "furnitures/", FarmingObjectFolder[] = "FarmingObjs/";

    // The path of an item's template; empty for an item that has none.
    static std::string GetFieldObjectTemplateAssetPath(const DBC_ItemData& item);
};
