/*
 * Lists the content that a new level or a newly opened zone has just unlocked. FindOpenContents
 * describes the event as an Opening and tests the rows of four tables against it. AddOpenContest
 * collects the matches and leaves out repeats, and the list is sorted at the end. The order of the
 * tables matters, because an earlier entry keeps out later ones for the same product, and zones
 * replace items that are already listed.
 */
#include "game/player/VtUtilOpenContents.h"

#include "core/time/VtUtilTime.h"
#include "data/indexes/VtUtilTestData.h"
#include "game/hud/CDLevelInfo.h"
#include "game/player/CDUser.h"
#include "game/player/ContextUtills.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_OpenContentType.h"
#include "generated/enums/Ref_OpenType.h"

namespace VtUtil {

namespace {

// A level that the player has just reached, or a zone that has just been opened. `value` is the level or the zone's id.
struct Opening {
    Ref_OpenType type;
    int32_t value;

    // Whether reaching this level or opening this zone unlocks `row`. The level or zone must be one of the row's
    // conditions, and the player must now meet all of them.
    template <class T>
    bool Opens(const T& row, bool ignoreGrade) const {
        const List<int32_t>&ids = row.OpenDataIdArray, &values = row.OpenValueArray;
        for (size_t i = 0; i < std::min(ids.size(), values.size()); ++i) {
            // Only an exact match counts as news. At level 10, a row that asks for level 8 isn't
            // listed, because that condition was met earlier. The value is compared first, which
            // saves most of the row lookups.
            if (values[i] != value) continue;
            const Row<DBC_OpenData> condition = DBC_OpenData::GetData(ids[i], false);
            if (!condition || condition->OpenType != type) continue;
            // The first match settles it, because this call tests all of the row's conditions,
            // including those not yet visited.
            return ContextUtills::IsCheckOpenCondition(ids, values, nullptr, ignoreGrade);
        }
        return false;
    }
};

// Gives the first item that the farm row lists. If the row is missing or lists nothing, the farm's
// own id stands in.
int32_t ProductOf(int32_t farmId) {
    const Row<DBC_FarmData> farm = DBC_FarmData::GetData(farmId, false);
    const int32_t* product = farm ? farm->GetItemIdArray.At(0) : nullptr;
    return product ? *product : farmId;
}

int32_t SortIndexOf(const ContentInfo& content) {
    if (content.Type == Ref_OpenContentType::ZONEOPEN) {
        const Row<DBC_ZoneList> zone = DBC_ZoneList::GetData(content.ID, false);
        // Content without a row gets 0, which puts it before everything with a positive index.
        return zone ? zone->SortIndex : 0;
    }
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(content.ID, false);
    return item ? item->SortIndex : 0;
}

}  // namespace

// Keeps the first entry for each product. If item 501 is listed, a farm 7 whose first product is
// 501 is left out.
void AddOpenContest(Ref_OpenContentType kind, int32_t id, std::vector<ContentInfo>& contents) {
    const int32_t product = kind == Ref_OpenContentType::FARM ? ProductOf(id) : id;
    for (const ContentInfo& content : contents) {
        if (content.ID == id || content.ID == product) return;
        // Farm entries store the farm's id, so it has to be turned into a product before two
        // farms, or a farm and an item, can be compared.
        if (content.Type == Ref_OpenContentType::FARM && ProductOf(content.ID) == product) return;
    }
    contents.push_back({id, kind});
}

void FindOpenContents(Ref_OpenType openType, std::vector<ContentInfo>& contents, int32_t userLevel, int32_t zoneId,
                      bool ignoreGrade) {
    contents.clear();
    const CDUser* me = CDUser::Mine();
    // The list stays empty unless the player is at exactly this level now, so a call with an
    // outdated level announces nothing.
    if (openType == Ref_OpenType::USERLEVEL && (!me || me->LevelInfo->UserLevel() != userLevel)) return;
    // Types other than these two search for the value -1.
    const Opening opening{openType, openType == Ref_OpenType::USERLEVEL  ? userLevel
                                    : openType == Ref_OpenType::ZONEOPEN ? zoneId
                                                                         : -1};

    // Items come first, so a product that is unlocked both as an item and through a farm or recipe
    // is listed as an item.
    for (Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (IsDBCShow(item->IsShow, item->IsTestData) && opening.Opens(*item, ignoreGrade))
            AddOpenContest(Ref_OpenContentType::ITEM, item->ItemId, contents);
    for (Row<DBC_FarmData> farm : DBC_FarmData::GetAll())
        if (IsDBCShow(farm->IsShow, farm->IsTestData) && opening.Opens(*farm, ignoreGrade))
            AddOpenContest(Ref_OpenContentType::FARM, farm->FarmId, contents);
    for (Row<DBC_CraftingData> recipe : DBC_CraftingData::GetAll()) {
        if (!IsDBCShow(recipe->IsShow, recipe->IsTestData) || !opening.Opens(*recipe, ignoreGrade)) continue;
        // A recipe outside its dates isn't announced, even if the player meets its conditions.
        if (!IsAvailableByDateTime(recipe->StartDate, recipe->EndDate)) continue;
        // Recipes are listed by what they make, so one recipe can add several entries, and two
        // recipes for the same product add one.
        for (int32_t product : recipe->GetItemIdArray) AddOpenContest(Ref_OpenContentType::CRAFTING, product, contents);
    }
    for (Row<DBC_ZoneList> zone : DBC_ZoneList::GetAll()) {
        // Zones are always tested with their grade conditions, whatever ignoreGrade says.
        if (!opening.Opens(*zone, false)) continue;
        AddOpenContest(Ref_OpenContentType::ZONEOPEN, zone->ZoneId, contents);
        // The list now has the zone, so remove the item that stands for the zone.
        const auto replaced = std::find_if(contents.begin(), contents.end(),
                                           [&](const ContentInfo& content) { return content.ID == zone->ItemId; });
        // An ItemId of 0 or less means that no item stands for the zone, so nothing is removed.
        if (zone->ItemId > 0 && replaced != contents.end()) contents.erase(replaced);
    }
    // The sort is stable, so entries with the same index stay in the order in which they were
    // found: items, farms, recipes, zones.
    std::stable_sort(contents.begin(), contents.end(),
                     [](const ContentInfo& a, const ContentInfo& b) { return SortIndexOf(a) < SortIndexOf(b); });
}

}  // namespace VtUtil
