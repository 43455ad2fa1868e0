// For tools: the paths of placed objects' templates in the content's sources.
#pragma once

#include <string>

struct DBC_ItemData;

class VtPath {
public:
    static constexpr char FurnitureFolder[] = "furnitures/", FarmingObjectFolder[] = "FarmingObjs/";

    // The path of an item's template; empty for an item that has none.
    static std::string GetFieldObjectTemplateAssetPath(const DBC_ItemData& item);
};
