// Names the template file of a placeable object, such as "furnitures/furniture_clock.template". For tools; the game has
// no code that uses this class.
#pragma once

#include <string>

struct DBC_ItemData;

class VtPath {
public:
    static constexpr char FurnitureFolder[] = "furnitures/", FarmingObjectFolder[] = "FarmingObjs/";

    // The path of an item's template; empty for an item that has none.
    static std::string GetFieldObjectTemplateAssetPath(const DBC_ItemData& item);
};
