// The texts that describe an item in slots, in panels and in the item information window.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Geometry.h"

enum class Type_AtlasType : int32_t;
struct DBC_ItemData;
struct DBC_ReformItemData;

namespace ItemTexts {

// Returns an item's reform level, or 0 if the item isn't reformed. The id of a reformed item is the id of the plain
// item + 100,000,000 * reform level.
int32_t GetReformLevel(int32_t itemId);
// The reform data that belong to an item's id; null if the item is not reformed.
Row<DBC_ReformItemData> FindReformData(int32_t itemId);
// The text for a reformed item's level, such as "+3". Empty if reformData is null.
std::string GetReformMark(Row<DBC_ReformItemData> reformData);

std::string GetName(const DBC_ItemData& item, Row<DBC_ReformItemData> reformData);
std::string GetDescription(const DBC_ItemData& item);
// Returns `name`, or the stand-in icon's name if the atlas has no such sprite.
std::string GetIconName(Type_AtlasType atlasType, const std::string& name);
// "2X3".
std::string GetSize(int32_t width, int32_t height);
// "+7", "0", "-5".
std::string GetSigned(int64_t value);
// The count as text. Anything above 999 becomes "999+".
std::string GetShortCount(int32_t count);

int32_t GetDecoPoint(const DBC_ItemData& item, Row<DBC_ReformItemData> reformData);
// Red for items that give decoration points, blue for items that reduce them. Gray if the item would overcrowd the
// home. With checkPoints, also gray if the item would lower the home's points below 0.
Color GetDecoColor(const DBC_ItemData& item, bool checkPoints);

}  // namespace ItemTexts
