// An item becomes an object when it is placed, for example at home. These functions find the object's node template.
#pragma once

#include <string>

#include "data/store/Row.h"

struct DBC_FarmData;
struct DBC_ItemData;
enum class eBundleNameType : int32_t;

namespace VtUtil {

// The bundle that holds an item's template; None for items that can't be placed.
eBundleNameType GetFieldObjectTemplateBundleNameType(Row<DBC_ItemData> item);
// The name of an item's template, or an empty text. A garden bed with a crop uses the template of the crop (`farm`).
std::string GetFieldObjectTemplateName(Row<DBC_ItemData> item, Row<DBC_FarmData> farm = nullptr);

}  // namespace VtUtil
