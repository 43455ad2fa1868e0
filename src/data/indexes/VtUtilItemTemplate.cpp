/*
 * Chooses the bundle and the template name for an item by its PlaceType. The name lookup asks the
 * bundle lookup first, so both agree on which items have a template.
 */
#include "data/indexes/VtUtilItemTemplate.h"

#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_ItemPlaceType.h"

namespace VtUtil {

eBundleNameType GetFieldObjectTemplateBundleNameType(Row<DBC_ItemData> item) {
    if (item && item->PlaceType == Type_ItemPlaceType::FUNITURETYPE) return eBundleNameType::furnitures;
    if (item && item->PlaceType == Type_ItemPlaceType::PRODUCETYPE) return eBundleNameType::FarmingObjs;
    return eBundleNameType::None;
}

std::string GetFieldObjectTemplateName(Row<DBC_ItemData> item, Row<DBC_FarmData> farm) {
    // A null item also gives None, so the lines below can read `item` without another check.
    if (GetFieldObjectTemplateBundleNameType(item) == eBundleNameType::None) return "";
    // Only these two farm types take the crop's template. Other items keep their own ResId even if
    // the caller passes a farm row.
    bool isShownByFarm =
        item->PlaceType == Type_ItemPlaceType::PRODUCETYPE &&
        (item->FarmType == Type_FarmType::USEITEMTYPE || item->FarmType == Type_FarmType::ONETOMULTITYPE);
    return farm && isShownByFarm ? farm->ResId : item->ResId;
}

}  // namespace VtUtil
