// Where the templates of placed objects lie among the content's sources, for tools.
#pragma once

#include <string>

struct DBC_ItemData;

class VtPath {
public:
    static constexpr char FurnitureFolder[] = "furnitures/", FarmingObjectFolder[] = "FarmingObjs/";

    // Empty for an item that has no such template.
    static std::string GetFieldObjectTemplateAssetPath(const DBC_ItemData& item);
};
