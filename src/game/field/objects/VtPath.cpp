/*
 * Joins folder, ResId and extension into a template path. Only a PLACEITEM has one, and its place
 * type, PRODUCETYPE or FUNITURETYPE, picks the folder.
 */
#include "game/field/objects/VtPath.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemPlaceType.h"

std::string VtPath::GetFieldObjectTemplateAssetPath(const DBC_ItemData& item) {
    const bool produces = item.PlaceType == Type_ItemPlaceType::PRODUCETYPE;
    if (item.ItemType != Ref_ItemType::PLACEITEM || (!produces && item.PlaceType != Type_ItemPlaceType::FUNITURETYPE))
        return {};
    return (produces ? FarmingObjectFolder : FurnitureFolder) + std::string(item.ResId) + ".template";
}
