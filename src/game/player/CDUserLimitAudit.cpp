// Checks after a login whether the player has more of an item than the item's limit allows.
#include "core/diagnostics/VtUtilCrash.h"
#include "data/indexes/VtNetGameData.h"
#include "data/rules/ItemLimit.h"
#include "engine/base/Format.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/CDInventory.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_FieldType.h"

namespace {

// Collects everything first and judges it afterwards, because a group's limit applies to the sum
// of its items. Call Tally for all holdings, then Report.
class LimitAudit {
public:
    explicit LimitAudit(int32_t level) : level(level) {}

    // Each item goes into exactly one of the three tables, and the order of the tests decides
    // which. An upgradeable item with a group is counted there, even if it also has a share group.
    // In a share group a unit counts by its weight: 3 units of weight 2 add 6.
    void Tally(Row<DBC_ItemData> item, int64_t count) {
        if (!item) return;
        if (item->Upgradeable && item->ItemGroupId != 0)
            Add(groups[item->ItemGroupId], *item, count);
        else if (const int32_t shareId = item->LimitShareGroupId; shareId != 0)
            Add(shares[shareId], *item, count * VtNetGameData::Get().GetLimitShareGroupCount(shareId, item->ItemId));
        else if (item->IsLimit)
            Add(singles, *item, count);
    }

    // One line for each item that breaks a limit; empty if there is none.
    std::string Report() const {
        std::string text;
        for (const auto& [id, items] : groups)
            text += ReportGroup(id, items,
                                "[ Level = {0}, ItemGroupID = {1}, Item = {2}, HaveCount = {3}, LimitCount = {4}, "
                                "TotalHaveCount = {5} ]\n");
        for (const auto& [id, items] : shares)
            text += ReportGroup(id, items,
                                "[ Level = {0}, LimitShareGroupID = {1}, Item = {2}, HaveShareCount = {3}, "
                                "LimitCount = {4}, TotalHaveShareCount = {5} ]\n");
        // Having exactly as many as the limit is allowed; only a higher count gives a line.
        for (const auto& [id, held] : singles)
            if (held.count > Limit(held))
                text += Format("[ Level = {0}, Item = {1}, LimitCount = {2}, CurrntCount = {3} ]\n", level,
                               held.item->GetName(), Limit(held), held.count);
        return text;
    }

private:
    // One item's row and its running count. In shares the count is already weighted, so it can be
    // higher than the number of units.
    struct Held {
        Row<DBC_ItemData> item = nullptr;
        int64_t count = 0;
    };
    using Items = Dict<int32_t, Held>;  // by item id

    static void Add(Items& items, const DBC_ItemData& item, int64_t count) {
        // The first access creates an entry with a count of 0, so stacks, cloths and placed
        // objects of the same item add up in one entry.
        Held& held = items[item.ItemId];
        // Keeps a pointer to the row, not a copy, so the table must stay loaded until the report
        // is made.
        held.item = &item;
        held.count += count;
    }

    int32_t Limit(const Held& held) const {
        return VtUtil::GetItemLimitCount(level, held.item->LimitCntLevelArray, held.item->LimitCntArray);
    }

    // If the group exceeds its limit, lists the group's items. Also lists them if they have different limits, because
    // this is a mistake in the tables.
    std::string ReportGroup(int32_t groupId, const Items& items, std::string_view line) const {
        // Reading the first item needs a group that is not empty. This holds because Tally adds an
        // item whenever it creates a group.
        const int32_t limit = Limit(items.begin()->second);
        int64_t total = 0;
        bool limitsDiffer = false;
        for (const auto& [id, held] : items) {
            total += held.count;
            limitsDiffer = limitsDiffer || Limit(held) != limit;
        }
        std::string text;
        // Every line shows the total of the whole group. With a limit of 5 and two items held 3
        // and 4 times, both lines appear with a total of 7, though neither item is over the limit
        // alone.
        if (limitsDiffer || total > limit)
            for (const auto& [id, held] : items)
                text += Format(line, level, groupId, held.item->GetName(), held.count, Limit(held), total);
        return text;
    }

    int32_t level;
    Dict<int32_t, Items> groups, shares;
    Items singles;
};

}  // namespace

// Only reports and takes nothing away from the player.
void CDUser::CheckItemLimitCount() const {
    // Keeps a standard exception from the check away from the caller. It is reported with its own
    // text instead.
    try {
        LimitAudit audit(LevelInfo->UserLevel());
        for (const auto& stack : Inventory->StackItemList) audit.Tally(stack->ItemData(), stack->Item_Count());
        for (const auto& cloth : Inventory->UniqueItemList) audit.Tally(cloth->ItemData(), cloth->Item_Count());
        // Only fields of the type Field are searched, and each object on them counts as one unit.
        // Its row can be null, which Tally ignores.
        for (const auto& [fieldKey, field] : Home->FieldDic())
            if (field->FieldType() == Type_FieldType::Field)
                for (const auto& [key, object] : field->FieldObjectDic()) audit.Tally(object->ItemData(), 1);
        const std::string report = audit.Report();
        if (report.empty()) return;
        // The details are logged before the error is raised, in the same order as in
        // ReportMismatch, because the error text itself names no item.
        VtUtil::Crash_Log(report);
        VtUtil::Crash_Exception("CDUser.CheckItemLimitCount");
    } catch (const std::exception& error) {
        VtUtil::Crash_Exception("CDUser.CheckItemLimitCount[ Exception ]", error.what(), 0);
    }
}
