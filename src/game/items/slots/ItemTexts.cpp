/*
 * Turns item rows and reform rows into the names, marks, numbers and colours that slots and panels
 * display. The reform level is read from the item id itself, and it decides whether a reform row
 * is looked up at all. Where a reform row is optional, null leads to the plain item's value or an
 * empty text. Nothing is stored here, but GetDecoColor also reads the player's current home.
 */
#include "game/items/slots/ItemTexts.h"

#include "core/math/VtUtilColor.h"
#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "game/player/CDUser.h"
#include "game/player/DecoSums.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/render/VtUIAtlasManager.h"

namespace ItemTexts {

// Integer division drops the plain id: 300,001,234 / 100,000,000 gives level 3.
int32_t GetReformLevel(int32_t itemId) { return itemId > ReformGradeStep ? itemId / ReformGradeStep : 0; }

Row<DBC_ReformItemData> FindReformData(int32_t itemId) {
    return GetReformLevel(itemId) > 0 ? DBC_ReformItemData::GetData(itemId, true) : nullptr;
}

std::string GetReformMark(Row<DBC_ReformItemData> reformData) {
    return reformData ? Format("+{0}", GetReformLevel(reformData->ItemId)) : std::string();
}

std::string GetName(const DBC_ItemData& item, Row<DBC_ReformItemData> reformData) {
    if (reformData && !reformData->ItemName.empty()) return reformData->ItemName;
    return item.GetName();
}

std::string GetDescription(const DBC_ItemData& item) { return VtString::GetWithFormat(item.GetDesc()); }

std::string GetIconName(Type_AtlasType atlasType, const std::string& name) {
    const VtUIAtlasManager* atlases = VtUIAtlasManager::Get();
    return atlases ? atlases->GetSpriteName(atlasType, name, "dummy_item_icon") : name;
}

std::string GetSize(int32_t width, int32_t height) { return Format("{0}X{1}", width, height); }

std::string GetSigned(int64_t value) { return Format(value >= 1 ? "+{0}" : "{0}", value); }

std::string GetShortCount(int32_t count) { return count < 1000 ? std::to_string(count) : "999+"; }

int32_t GetDecoPoint(const DBC_ItemData& item, Row<DBC_ReformItemData> reformData) {
    // The row's points replace the item's points; they are not added to them.
    return reformData ? reformData->DecoPoint : item.DecoPoint;
}

Color GetDecoColor(const DBC_ItemData& item, bool checkPoints) {
    const Color red = VtColor::IntToColor(0xE6, 0x67, 0x67), blue = VtColor::IntToColor(0x35, 0x80, 0xAC),
                gray = VtColor::IntToColor(0xB2, 0xA6, 0xA5);
    const CDUser* player = CDUser::Mine();
    const DecoSums* home = player ? &DecoSums::Get(*player) : nullptr;
    // Crowding is tested first, so it outranks the sign of the points. Without a player there is
    // no home and only the sign decides: 0 or more is red, less is blue.
    if (home && home->IsCrowdedWith(item)) return gray;
    if (item.DecoPoint >= 0) return red;
    return checkPoints && home && home->GetPointsWith(item) < 0 ? gray : blue;
}

}  // namespace ItemTexts
