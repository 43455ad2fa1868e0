/*
 * Runs a crop from sowing to harvest. Sow settles nearly everything in advance: it fixes the
 * times, applies the buffs, and draws the rare and quest items into the crop's own data. Until the
 * harvest, only PourPotion and PayToFinish change that data, and Reap hands it out without looking
 * at buffs or quests again. For a crop that the player pays for, PayForSeed comes before Sow. Reap
 * adds to a CropYield, which can cover several crops and which NoteYield then reports to the quest
 * steps.
 */
#include "standin/game/homes/Crops.h"

#include "core/collections/VtKeyGenerator.h"
#include "data/rules/FarmMath.h"
#include "engine/base/Random.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FieldCollectData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/data/DBC_ZoneAreaInfo.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Type_BuffType.h"
#include "generated/enums/Type_GatherFarmType.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Conditions.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/homes/Decoration.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/Buffs.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

// Crop times are in milliseconds, while the growth times in the table are in seconds.
constexpr int64_t second = 1000;
constexpr int64_t clockTolerance = second;        // a crop may be harvested this much too early
constexpr int32_t beachArea = 11, woodArea = 16;  // values of ZoneAreaInfo.AreaKind

// The caller chooses the refusal, because a missing row can mean an unknown crop or simply an
// empty spot, whose farmingDataId is 0.
const DBC_FarmData& RequireRow(int32_t farmId, Ref_CmdResult refusal) {
    const Row<DBC_FarmData> row = DBC_FarmData::GetData(farmId, false);
    if (!row) throw Refusal{refusal};
    return *row;
}

// The two lists belong together by index, and Reap reads them that way, so always add to both.
// Unknown items and counts below 1 are left out.
void AddFind(UserFarmData& crop, int32_t itemId, int32_t count) {
    if (count < 1 || !DBC_ItemData::GetData(itemId, false)) return;
    crop.gachaRareItemIdList.push_back(itemId);
    crop.gachaRareItemAmountList.push_back(count);
}

// Picks a crop's rare items at random, at most one in each draw. decoBonus scales the chances, and morePercent is added
// to them.
void DrawRareFinds(UserFarmData& crop, const DBC_FarmData& row, int32_t decoBonus, int32_t morePercent,
                   int32_t moreEach) {
    // The three table columns belong together by index, so the shortest one sets the limit.
    const size_t kinds =
        std::min({row.RareItemIdArray.size(), row.RareItemValueArray.size(), row.RareItemRateArray.size()});
    for (int32_t draw = 0; draw < row.RareItemCnt && row.RareItemRateMax > 0; ++draw) {
        // Each kind takes up a part of the range from 0 to RareItemRateMax, and the roll is
        // lowered by one part after another until it falls below 0. Take a maximum of 1000, rates
        // of 100 and 50, a decoBonus of 20 and a morePercent of 5. The parts are 170 and 110, so a
        // roll of 200 becomes 30, then -80, and picks the second kind. A roll of 300 ends at 20
        // and finds nothing.
        float roll = Random::Range(0.0f, float(row.RareItemRateMax));
        for (size_t i = 0; i < kinds && roll >= 0; ++i) {
            roll -= (float(row.RareItemRateArray[i]) * float(100 + decoBonus) +
                     float(row.RareItemRateMax) * float(morePercent)) /
                    100;
            if (roll < 0) AddFind(crop, row.RareItemIdArray[i], row.RareItemValueArray[i] + moreEach);
        }
    }
}

// The extra experience from a buff that adds experience up to a maximum; 0 for other buffs.
int32_t LimitedExp(const DBC_FarmData& row, const Buff& buff) {
    const Row<DBC_BuffDesc> rule = DBC_BuffDesc::GetData(int32_t(buff.kind), false);
    if (!rule || rule->BuffType != Type_BuffType::FARMEXPLIMIT) return 0;
    // If the buff would add 80 experience and the maximum is 50, the result is 50.
    return std::min(rule->BuffFarmExpLimitMax, BuffedFarmExp(row.UserExp, buff.value));
}

// Decides at random whether the crop brings the extra item that some buffs promise.
void DrawGift(UserFarmData& crop, const Buff& buff) {
    const Row<DBC_BuffDesc> rule = DBC_BuffDesc::GetData(int32_t(buff.kind), false);
    // The rate is out of 10,000, so 2500 means a chance of one in four. For this type of buff,
    // buff.value is the id of the item, not an amount.
    if (rule && rule->BuffType == Type_BuffType::FARMGETITEM && Random::Range(0, 10000) < rule->BuffFarmAddItemRate)
        AddFind(crop, buff.value, Random::Range(rule->BuffFarmAddItemMinCnt, rule->BuffFarmAddItemMaxCnt + 1));
}

// Adds the quest items that the player will find when harvesting the crop.
void DrawQuestItems(const RequestContext& context, UserFarmData& crop) {
    for (const auto& [questId, quest] : context.player.info->quests)
        for (const UserQuestStep& step : quest.userQuestSteps) {
            const Row<DBC_QuestStepTable> row = DBC_QuestStepTable::GetData(step.stepId, false);
            // Only unfinished steps that list this crop count, so farmingDataId must be set
            // before. As the items are settled at sowing, a quest that the player accepts later
            // finds nothing in crops that are already growing.
            if (!row || row->StepType != Ref_StepType::GET_ITEM_FROM_LIST || step.state != 0 ||
                row->Value4Array.empty() || !row->Value5Array.Contains(crop.farmingDataId) || row->Value3 < 1)
                continue;
            crop.questItemIdList.push_back(row->Value1);
            crop.questItemAmountList.push_back(Random::Range(row->Value4Array.front(), row->Value4Array.back()));
        }
}

// Clears only the farming data. If the crop is part of a UserFieldObject, the object keeps its own
// fields, such as its id and its zone. A farmingDataId of 0 then marks the spot as free.
void Empty(UserFarmData& crop) {
    const int64_t regTime = crop.regTime;
    crop = UserFarmData();
    crop.regTime = regTime;
}

// How many wild gathering spots of this kind the zone's field has at the player's level.
int32_t CountWildSpots(const RequestContext& context, const UserZone& zone, Type_GatherFarmType kind) {
    const Row<DBC_ZoneList> place = DBC_ZoneList::GetData(zone.zoneId, false);
    if (!place) return 0;
    int32_t count = 0;
    for (const Row<DBC_FieldCollectData> row : DBC_FieldCollectData::GetAll(place->FieldId)) {
        if (row->GatherFarmType != kind) continue;
        // The last level that the player has reached decides, so the levels must be in ascending
        // order. With levels 1, 10 and 20 and counts 2, 4 and 6, a player at level 12 gets 4
        // spots. Below the first level the count isn't changed.
        for (size_t i = 0; i < std::min(row->LimitCntLevelArray.size(), row->LimitCntArray.size()); ++i)
            if (context.player.info->gameData->level >= row->LimitCntLevelArray[i]) count = row->LimitCntArray[i];
    }
    return count;
}

}  // namespace

void Sow(const RequestContext& context, UserFarmData& crop, const DBC_FarmData& row, int64_t startTime) {
    using enum Ref_BuffDesc;
    const std::vector<Buff> buffs = GetBuffs(context);
    // Must come first, so that no finds, quest items or potion of an earlier crop are left over.
    Empty(crop);
    crop.farmingDataId = row.FarmId;
    crop.seedTime = startTime;
    crop.harvestTime = startTime + second * BuffedGrowthTime(row.GrowthTime, SumOf(buffs, BN_FARMTIME),
                                                             SumOf(buffs, BN_FARMTIME_PERCENTAGE));
    crop.buffedFarmExp = BuffedFarmExp(row.UserExp, SumOf(buffs, BN_FARMEXP));
    // Reap adds this to every kind of item that the crop normally yields, but not to rare or quest
    // items.
    crop.buffedFarmAmount = SumOf(buffs, BN_FARMOUTPUT);
    const int32_t decoBonus =
        context.player.fields ? CalculateDecoInfo(*context.player.info, *context.player.fields).decoBonusRate : 0;
    DrawRareFinds(crop, row, decoBonus, SumOf(buffs, BN_RARERATE), SumOf(buffs, BN_RAREOUTPUT));
    // Each buff gets its own draw, as each may promise a different item. That's why they aren't
    // summed up like the others.
    for (const Buff& buff : buffs) DrawGift(crop, buff);
    DrawQuestItems(context, crop);
}

void StartProducing(const RequestContext& context, UserFieldObject& object) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.itemId, false);
    // Only these two types start without the player's choice. Other objects stay empty until
    // something is sown there.
    if (!item || (item->FarmType != Type_FarmType::ONETOONETYPE && item->FarmType != Type_FarmType::CONSUMETYPE))
        return;
    const Row<DBC_FarmData> row = DBC_FarmData::GetData(item->FarmId, false);
    if (!row) return;
    Sow(context, object, *row, context.now.ToUnixMilliseconds());
    if (item->FarmType == Type_FarmType::CONSUMETYPE) object.remainedCount = row->LifeCnt;
}

void StartProducing(RequestContext& context) {
    // Skips objects on which something is growing, so repeated calls don't restart a crop.
    for (UserFieldObject& object : context.player.fields->velmoraFieldObjects)
        if (object.farmingDataId == 0) StartProducing(context, object);
    using enum Type_GatherFarmType;
    for (const UserZone& zone : context.player.fields->zones)
        for (const Row<DBC_ZoneAreaInfo> area : DBC_ZoneAreaInfo::GetAll(zone.zoneId)) {
            if (area->AreaKind == beachArea)
                AddWildSpots(context, zone, BEACHCOLLECT, CountWildSpots(context, zone, BEACHCOLLECT));
            // AddWildSpots fills up to a total, so listing an area twice adds nothing more. If
            // wildSpotsInYard is larger than the count, the total is negative and no spot is
            // added.
            if (area->AreaKind == woodArea)
                AddWildSpots(context, zone, FORESTCOLLECT,
                             CountWildSpots(context, zone, FORESTCOLLECT) - wildSpotsInYard);
        }
}

void AddWildSpots(RequestContext& context, const UserZone& zone, Type_GatherFarmType kind, int32_t count) {
    List<UserFieldObject>& objects = context.player.fields->velmoraFieldObjects;
    std::vector<Row<DBC_FarmData>> rows;
    for (const Row<DBC_FarmData> row : DBC_FarmData::GetAll())
        if (row->GatherFarmType == kind && row->IsShow) rows.push_back(row);
    const auto isOneOfThem = [&](const UserFieldObject& object) {
        return object.zoneSeq == zone.zoneSeq &&
               std::ranges::any_of(rows, [&](Row<DBC_FarmData> row) { return row->ItemId == object.itemId; });
    };
    // Adds only the spots that are missing, and takes the rows in turn so that the kinds are
    // mixed. With 3 rows, 4 spots present and 6 wanted, the new ones use rows 1 and 2, counted
    // from 0. Without rows the loop must not run, because the remainder would divide by 0.
    for (auto have = std::ranges::count_if(objects, isOneOfThem); have < count && !rows.empty(); ++have) {
        const DBC_FarmData& row = *rows[size_t(have) % rows.size()];
        UserFieldObject& spot = objects.emplace_back();
        spot.id = VtKeyGenerator::Instance().NewKey();
        spot.zoneSeq = zone.zoneSeq;
        spot.itemId = row.ItemId;
        Sow(context, spot, row, context.now.ToUnixMilliseconds());
    }
}

UserFieldObject& RequireFarmObject(RequestContext& context, int64_t objectId) {
    return RequireHomeObject(context, objectId, Ref_CmdResult::INVALID_FIELD_OBJECT);
}

const DBC_FarmData& PayForSeed(const RequestContext& context, int32_t objectItemId, int32_t farmId,
                               UserGameData& wallet, Bag& bag) {
    using enum Type_FarmType;
    // All checks of the crop come before the payment, so a crop that is refused costs nothing.
    const DBC_FarmData& row = RequireRow(farmId, Ref_CmdResult::UNKNOWN_FARMING_RULE);
    if (row.ItemId != objectItemId) throw Refusal{Ref_CmdResult::UNUSABLE_FOR_SELECTED_FARMING_OBJECT};
    if (!IsOpen(context.player, row.OpenDataIdArray, row.OpenValueArray))
        throw Refusal{Ref_CmdResult::CANNOT_FARMING_SELECT};
    // Some crops use up one item from the bag, others cost currency. The remaining types can't be
    // chosen by the player.
    if (row.FarmType == USEITEMTYPE || row.FarmType == RESERVEUSEITEMTYPE)
        bag.Take(row.UseItemId, 1);
    else if (row.FarmType != ONETOMULTITYPE && row.FarmType != RESERVETYPE)
        throw Refusal{Ref_CmdResult::CANNOT_FARMING_SELECT};
    else
        Charge(wallet, row.BuyPriceType, row.BuyPriceValue);
    return row;
}

void PourPotion(UserFarmData& crop, int32_t potionId, int64_t time, Bag& bag) {
    // An empty spot has no table row and is refused here.
    const DBC_FarmData& row = RequireRow(crop.farmingDataId, Ref_CmdResult::NOT_EXIST_FARMING_FOR_USE_AMPOULE);
    const Row<DBC_ItemData> potion = DBC_ItemData::GetData(potionId, false);
    if (!potion || !row.AmpouleItemIdArray.Contains(potionId)) throw Refusal{Ref_CmdResult::INVALID_AMPOULE_ITEMID};
    // A crop takes one potion. Empty clears ampouleItemId, so the next crop can have another.
    if (crop.ampouleItemId != 0) throw Refusal{Ref_CmdResult::ALREADY_USED_AMPOULE};
    if (crop.harvestTime <= time) throw Refusal{Ref_CmdResult::ALREADY_FULL_GROWN};
    // The potion is only taken after every check has passed.
    bag.Take(potionId, 1);
    crop.ampouleItemId = potionId;
    crop.ampouleCount = 1;

    for (size_t i = 0; i < std::min(potion->BuffIDArray.size(), potion->BuffValueArray.size()); ++i) {
        const Buff buff{Ref_BuffDesc(potion->BuffIDArray[i]), potion->BuffValueArray[i]};
        // Calculated anew for each buff, so a later one works on what an earlier one has left.
        // With 100 seconds to go, a buff of 30 seconds leaves 70, and one of 50 percent then
        // leaves 35. For a crop that starts in the future, only the time after seedTime counts.
        // The limits below keep a buff from removing more than the rest.
        const int64_t rest = crop.harvestTime - std::max(time, crop.seedTime);
        switch (buff.kind) {
            case Ref_BuffDesc::BN_FARMTIME:
                crop.harvestTime -= std::clamp<int64_t>(buff.value * second, 0, rest);
                break;
            case Ref_BuffDesc::BN_FARMTIME_PERCENTAGE:
                crop.harvestTime -= rest * std::clamp(buff.value, 0, 100) / 100;
                break;
            case Ref_BuffDesc::BN_FARMEXP:
                crop.ampouleEffectExp += BuffedFarmExp(row.UserExp, buff.value);
                break;
            case Ref_BuffDesc::BN_FARMOUTPUT:
                crop.buffedFarmAmount += buff.value;
                break;
            case Ref_BuffDesc::BN_RARERATE:
                // A further round of draws. Its finds are added to those from Sow, and the
                // decoration bonus isn't applied here.
                DrawRareFinds(crop, row, 0, buff.value, 0);
                break;
            default:
                // Both functions check the buff's type themselves, so at most one of them has an
                // effect, and other buffs do nothing.
                crop.ampouleEffectExp += LimitedExp(row, buff);
                DrawGift(crop, buff);
        }
    }
}

void PayToFinish(RequestContext& context, UserFarmData& crop) {
    const DBC_FarmData& row = RequireRow(crop.farmingDataId, Ref_CmdResult::UNKNOWN_FARMING_RULE);
    const int64_t now = context.now.ToUnixMilliseconds();
    if (crop.harvestTime <= now) throw Refusal{Ref_CmdResult::ALREADY_FULL_GROWN};
    // The price depends on the seconds that are left, including fractions, compared with the
    // normal growth time.
    const int32_t price =
        FarmPassPrice(float(crop.harvestTime - now) / second, row.PassPriceValue, float(row.GrowthTime));
    // Charged before the crop changes, so if the payment is refused, the crop keeps growing as
    // before.
    Charge(*context.player.info->gameData, row.PassPriceType, price);
    // A crop that was to start later would otherwise have a start after its harvest.
    crop.seedTime = std::min(crop.seedTime, now);
    crop.harvestTime = now;
}

void Reap(const RequestContext& context, UserFarmData& crop, Bag& bag, CropYield& yield) {
    // An empty spot gets the same refusal as an unripe crop.
    const DBC_FarmData& row = RequireRow(crop.farmingDataId, Ref_CmdResult::NOT_YET_HARVEST_TIME);
    // A crop with a harvestTime of 60,000 can be harvested from 59,000 on.
    if (crop.harvestTime > context.now.ToUnixMilliseconds() + clockTolerance)
        throw Refusal{Ref_CmdResult::NOT_YET_HARVEST_TIME};
    const auto add = [&](const List<int32_t>& itemIds, const List<int32_t>& counts, int32_t bonus,
                         Dict<int32_t, int32_t>* kind) {
        for (size_t i = 0; i < std::min(itemIds.size(), counts.size()); ++i) {
            // The bonus goes to each kind of item: counts of 2 and 1 with a bonus of 1 give 3 and
            // 2.
            bag.Add(itemIds[i], counts[i] + bonus);
            yield.items[itemIds[i]] += counts[i] + bonus;
            // Rare and quest items are counted a second time in their own list, because different
            // steps ask for them.
            if (kind) (*kind)[itemIds[i]] += counts[i];
        }
    };
    add(row.GetItemIdArray, row.GetItemValueArray, crop.buffedFarmAmount, nullptr);
    add(crop.gachaRareItemIdList, crop.gachaRareItemAmountList, 0, &yield.finds);
    add(crop.questItemIdList, crop.questItemAmountList, 0, &yield.questItems);
    yield.exp += row.UserExp + crop.buffedFarmExp + crop.ampouleEffectExp;
    ++yield.kinds[int32_t(row.FarmType)];
    // Must come last, because the lines above still read the crop's lists and bonuses.
    Empty(crop);
}

// Call this once, after the last Reap that adds to this yield, because a second call would count
// everything again. A rare item advances the steps for farmed items as well as those for rare
// items. For FARMINGTYPE_COUNT the subject is the crop's FarmType, not an item.
void NoteYield(RequestContext& context, const CropYield& yield) {
    using enum Ref_StepType;
    const auto note = [&context](Ref_StepType kind, const Dict<int32_t, int32_t>& counts) {
        for (const auto& [subject, count] : counts) Note(context, kind, subject, count);
    };
    note(GET_ITEM_FROM_FARMING, yield.items);
    note(GET_RAREITEM_FROM_FARMING, yield.finds);
    note(GET_ITEM_FROM_LIST, yield.questItems);
    note(FARMINGTYPE_COUNT, yield.kinds);
}

void NoteSown(RequestContext& context, int32_t farmId) {
    Note(context, Ref_StepType::START_FARMING, farmId);
    const Row<DBC_FarmData> row = DBC_FarmData::GetData(farmId, false);
    // A seed from the bag also counts as a used item. Crops without one must be skipped, because a
    // subject of 0 would usually advance all USE_ITEM steps.
    if (row && row->UseItemId != 0) Note(context, Ref_StepType::USE_ITEM, row->UseItemId);
}
