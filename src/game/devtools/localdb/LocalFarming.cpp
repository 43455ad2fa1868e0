/*
 * Runs a crop from sowing to harvest, with its state kept in a VtDBFarm. InitFarming sets the
 * times and draws the extra yield and the experience at sowing, a potion can then change them, and
 * the harvest hands out what is stored. A crop goes from Producing to Complete when UpdateFarm
 * sees that its time is up, or when DoFarmingComplete takes a payment. There is no timer here, so
 * functions that depend on the state call UpdateFarm first. Collecting spots on the field share
 * the same update and reward steps as placed objects.
 */
#include "game/devtools/localdb/LocalFarming.h"

#include "core/time/VtTimeSystem.h"
#include "data/indexes/VtNetGameData.h"
#include "data/rules/FarmMath.h"
#include "data/rules/VtUtilBuff.h"
#include "game/devtools/localdb/LocalFieldObjects.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/eVtFarmState.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Type_BuffType.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/packets.h"
#include "net/VtNetConstants.h"
#include "net/VtNetFunction.h"
#include "net/VtNetRandom.h"

namespace LocalDB {

namespace {

// The draw gives 0 to 99, so 30 succeeds for 0 to 29. A value of 0 or less never succeeds, and 100
// or more always does.
bool Happens(int32_t percent) { return VtNetRandom::CreateRandomNumber(0, 100) < percent; }

float RemainSeconds(const VtDBFarm& farm) {
    return std::max(0.0f, std::chrono::duration<float>(farm.CompleteTime - VtTimeSystem::UtcNow()).count());
}

void AddYield(VtDBFarm& farm, int32_t itemId, int32_t count) {
    // Ignores counts below 1 and items without a table row, so callers can pass drawn or
    // configured values unchecked. Repeated yields of one item add up: 2 and then 1 make 3.
    if (count < 1 || !DBC_ItemData::GetData(itemId, false)) return;
    int32_t& sum = farm.RareItemDic[itemId];
    sum = SaturatingAdd(sum, count);
}

void AddOneOfEach(VtDBFarm& farm, const List<int32_t>& itemIds) {
    for (const int32_t itemId : itemIds) AddYield(farm, itemId, 1);
}

// Adds the quest items that certain crops yield while the player has a quest for them.
void DrawQuestItems(const VtDBUser& user, VtDBFarm& farm) {
    const Dict<int32_t, int32_t>* steps = GetStepTypeDict(*user.Quest, Ref_StepType::GET_ITEM_FROM_LIST);
    if (!steps) return;
    for (const auto& [stepId, questId] : *steps) {
        const Row<DBC_QuestStepTable> row = DBC_QuestStepTable::GetData(stepId, false);
        // Value5Array lists the crops that count for this step, Value1 is the item, and the ends
        // of Value4Array limit the random count. The check for an empty array must come before
        // front() and back() are used.
        if (row && !row->Value4Array.empty() && row->Value5Array.Contains(farm.Farm_ID) && row->Value3 > 0)
            AddYield(farm, row->Value1,
                     VtNetRandom::CreateRandomNumber(row->Value4Array.front(), row->Value4Array.back()));
    }
}

// Picks at random what a crop gives besides its usual yield, and works out the experience for its harvest.
void CalculateProduceItem(const VtDBUser& user, VtDBFarm& farm, const DBC_FarmData& row) {
    using enum Ref_BuffDesc;
    // Starts from an empty dictionary, so that the extras of the previous crop aren't paid again.
    farm.RareItemDic = Dict<int32_t, int32_t>::Empty();
    // Rolled once for the whole crop. It is 0 or 1, and is added to the count of each rare draw
    // below.
    const int32_t more = Happens(GetBuffValue(user, BN_RAREOUTPUT));
    // With a buff of 20 and a decoration bonus of 5, this is 125. A rate of 40 then becomes 50,
    // and a rate of 30 becomes 37, because the division drops the fraction. The 64-bit type keeps
    // the product from overflowing before it is saturated.
    const int64_t percent = 100 + int64_t(GetBuffValue(user, BN_RARERATE)) + user.Profile->DecoBonusRate;
    List<int32_t> rates = row.RareItemRateArray;
    for (int32_t& rate : rates) rate = SaturateToInt32(rate * percent / 100);
    // Each draw uses the same rates, so an item can be drawn more than once, and its counts add
    // up. A draw whose index has no item or no count yields nothing.
    for (int32_t draw = 0; draw < row.RareItemCnt && !rates.empty() && !row.RareItemIdArray.empty(); ++draw) {
        const int32_t index = VtNetFunction::SelectChance(rates, row.RareItemRateMax, true);
        const int32_t* itemId = row.RareItemIdArray.At(index);
        const int32_t* count = row.RareItemValueArray.At(index);
        if (itemId && count) AddYield(farm, *itemId, *count + more);
    }
    if (Happens(GetBuffValue(user, BN_FARMOUTPUT))) AddOneOfEach(farm, row.GetItemIdArray);
    DrawQuestItems(user, farm);
    // Stores the base experience plus the buff's share. Potions add to this sum later.
    farm.RewardUserExp = row.UserExp + BuffedFarmExp(row.UserExp, GetBuffValue(user, BN_FARMEXP));
}

// The DBC_FarmData row of the crop that the player has chosen for an object; null if the object can't grow that crop.
Row<DBC_FarmData> FindChoice(int32_t itemId, int32_t farmId) {
    // Looks only among the crops of this object's item, so an id that belongs to another kind of
    // object isn't found.
    const RowList<DBC_FarmData> rows = VtNetGameData::Get().GetFarmDatasByItemID(itemId);
    if (!rows) return nullptr;
    const auto found = std::ranges::find(*rows, farmId, &DBC_FarmData::FarmId);
    return found == rows->end() ? nullptr : *found;
}

// The seconds from the player's choice of a crop or potion to the end of `batch`. If `choice` isn't between the start
// and the end of `batch`, returns nullopt.
std::optional<int64_t> SecondsBeforeEnd(Date choice, const BatchTime& batch) {
    // Both ends of the batch are allowed. For a batch that ends at 12:01:00, a choice at 12:00:20
    // gives 40. Fractions are dropped, so 39.8 seconds give 39.
    if (choice < batch.start || choice > batch.end) return {};
    return std::chrono::floor<std::chrono::seconds>(batch.end - choice).count();
}

// Everything that can be refused is checked before the payment, and the payment comes before
// sowing. A refused choice therefore costs nothing and leaves the object as it was.
RES_FARMING_SELECT_eResult PayAndSow(VtDBUser& user, VtDBFieldObject& object, int32_t farmId, int64_t elapsedSeconds) {
    using enum RES_FARMING_SELECT_eResult;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.Item_ID, false);
    if (!IsProducing(item)) return NotFarmingObject;
    // USEITEMTYPE is sown with an item from the inventory, and ONETOMULTITYPE is bought for a
    // price. Other types don't let the player choose a crop.
    const bool takesItem = item->FarmType == Type_FarmType::USEITEMTYPE;
    if (!takesItem && item->FarmType != Type_FarmType::ONETOMULTITYPE) return NotFarmingSelect;
    const Row<DBC_FarmData> row = FindChoice(object.Item_ID, farmId);
    if (!row) return MissmathFarmingObject;
    if (!VtNetFunction::IsCheckOpenCondition(user, row->OpenDataIdArray, row->OpenValueArray))
        return OpenConditionFailed;
    if (takesItem && !SubtractItem(*user.Inventory, row->UseItemId)) return NotEnoughUseItem;
    if (!takesItem && !PayIfNotFree(*user.Profile, row->BuyPriceType, row->BuyPriceValue)) return NotEnoughPrice;
    InitFarming(user, object.FarmInfo.Make(), *row, elapsedSeconds);
    return Success;
}

// Applies the buffs of a growth potion to a crop. Adds up the values of each buff, except for FARMGETITEM, whose
// values are item ids.
void ApplyPotion(const VtDBUser& user, VtDBFarm& farm, const DBC_FarmData& row, const DBC_ItemData& potion) {
    for (const auto& [buffId, values] : VtUtil::GetItemBuffValues(&potion)) {
        const Row<DBC_BuffDesc> buff = DBC_BuffDesc::GetData(buffId, false);
        if (!buff) continue;
        // Added up in 64 bits and then saturated, so that large values can't overflow.
        int64_t sum = 0;
        for (const int32_t value : values) sum += value;
        const int32_t value = SaturateToInt32(sum);
        switch (buff->BuffType) {
            case Type_BuffType::FARMEXP:
                // Worked out from the row's base experience, not from the sum stored so far, so
                // bonuses don't build on each other.
                farm.RewardUserExp += BuffedFarmExp(row.UserExp, value);
                break;
            case Type_BuffType::FARMEXPLIMIT:
                // The limit applies to the bonus, not to the total. With a limit of 50, a bonus of
                // 80 adds 50.
                farm.RewardUserExp += std::min(buff->BuffFarmExpLimitMax, BuffedFarmExp(row.UserExp, value));
                break;
            case Type_BuffType::FARMTIME:
                // Only the end moves, and it may land in the past. The state stays Producing until
                // UpdateFarm next looks at the crop.
                farm.CompleteTime -= std::chrono::seconds(value);
                break;
            case Type_BuffType::FARMOUTPUT:
                // Takes back the extra from sowing and rolls again with both chances added. A
                // potion of 20 and a player's buff of 30 give one roll at 50 percent, not a second
                // extra on top of the first.
                for (const int32_t itemId : row.GetItemIdArray) farm.RareItemDic.Remove(itemId);
                if (Happens(SaturatingAdd(value, GetBuffValue(user, Ref_BuffDesc::BN_FARMOUTPUT))))
                    AddOneOfEach(farm, row.GetItemIdArray);
                break;
            case Type_BuffType::RAREOUTPUT:
                // Other buffs of this type do nothing here. The draw uses the row's plain rates,
                // without the player's bonuses, and adds a single item.
                if (buffId == int32_t(Ref_BuffDesc::BN_RAREOUTPUT_FORFISH) && Happens(value) &&
                    !row.RareItemRateArray.empty())
                    if (const int32_t* itemId = row.RareItemIdArray.At(
                            VtNetFunction::SelectChance(row.RareItemRateArray, row.RareItemRateMax, true)))
                        AddYield(farm, *itemId, 1);
                break;
            case Type_BuffType::FARMGETITEM:
                // Each id has its own roll, so one potion can yield several items or none. The 1
                // added to the maximum is needed because the draw excludes its upper bound: a
                // range of 1 to 3 can then give 3.
                for (const int32_t itemId : values)
                    if (VtNetRandom::CreateRandomNumber(0, VtNetConstants::BUFF_FARMGETITEM_RATE_MAX) <
                        buff->BuffFarmAddItemRate)
                        AddYield(farm, itemId,
                                 VtNetRandom::CreateRandomNumber(buff->BuffFarmAddItemMinCnt,
                                                                 buff->BuffFarmAddItemMaxCnt + 1));
                break;
            default:
                break;
        }
    }
}

using HarvestResult = RES_FARMING_HARVEST_eResult;

HarvestResult DoHarvestReward(VtDBUser& user, VtDBFarm& farm, ResLevelUpInfo* levelUpInfo) {
    const Row<DBC_FarmData> row = DBC_FarmData::GetData(farm.Farm_ID, false);
    if (!row) return HarvestResult::NotFarmingObject;
    // The stored state decides, not the clock, so the caller must run UpdateFarm first.
    if (farm.FarmState != eVtFarmState::Complete) return HarvestResult::NotFarmingComplete;
    // Ids and counts are paired by position. If one list is longer, its surplus is ignored.
    for (size_t i = 0; i < std::min(row->GetItemIdArray.size(), row->GetItemValueArray.size()); ++i)
        AddItemToInventory(user, row->GetItemIdArray[i], row->GetItemValueArray[i], false, levelUpInfo);
    for (const auto& [itemId, count] : farm.RareItemDic) AddItemToInventory(user, itemId, count, false, levelUpInfo);
    AddUserExp(user, farm.RewardUserExp, levelUpInfo);
    // The state, the extras and the experience stay in the farm. After a success, the caller must
    // sow again, clear the farm or remove it, or the next harvest would pay the same reward again.
    farm.AmpouleItem_ID = 0;
    return HarvestResult::Success;
}

HarvestResult HarvestObject(VtDBUser& user, VtDBField& field, const VtPacketHarvestInfo& harvest,
                            ResLevelUpInfo* levelUpInfo) {
    using enum Type_FarmType;
    VtDBFieldObject* object = field.FieldObjectDic.Find(harvest.FieldObject_UniqueKey);
    if (!object) return HarvestResult::Unknown_FieldObject;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(object->Item_ID, false);
    if (!IsProducing(item) || !object->FarmInfo) return HarvestResult::NotFarmingObject;
    const Type_FarmType type = item->FarmType;
    if (type != ONETOONETYPE && type != CONSUMETYPE && type != ONETOMULTITYPE && type != COLLECTTYPE &&
        type != USEITEMTYPE)
        return HarvestResult::NotFarmingObject;

    VtDBFarm& farm = *object->FarmInfo;
    UpdateFarm(farm);
    if (const HarvestResult result = DoHarvestReward(user, farm, levelUpInfo); result != HarvestResult::Success)
        return result;
    // The place and direction are taken over only after the harvest has succeeded.
    object->isFlip = harvest.isFlip;
    object->baseTileCoord_X = harvest.baseTileCoord_X;
    object->baseTileCoord_Y = harvest.baseTileCoord_Y;

    // The count goes down only for CONSUMETYPE, because the left side of && is tested first. An
    // object with a RemainCount of 3 can be harvested three times, and the third harvest removes
    // it.
    if (type == COLLECTTYPE || (type == CONSUMETYPE && --object->RemainCount < 1)) {
        RemoveFieldObject(field, harvest.FieldObject_UniqueKey);
        // Must return here, since `object` and `farm` refer to the entry that was just removed.
        return HarvestResult::Success;
    }
    const RowList<DBC_FarmData> rows = VtNetGameData::Get().GetFarmDatasByItemID(object->Item_ID);
    // CONSUMETYPE grows the same crop again, and ONETOONETYPE starts the first crop of its item.
    // The other types get null, which clears the farm until the player chooses a crop.
    const Row<DBC_FarmData> next = type == CONSUMETYPE ? DBC_FarmData::GetData(farm.Farm_ID, false)
                                   : type == ONETOONETYPE && rows && !rows->empty() ? rows->front()
                                                                                    : nullptr;
    if (next && next->FarmType == type)
        InitFarming(user, farm, *next);
    else
        object->FarmInfo = nullptr;
    UpdateFieldObject(field, *object);
    return HarvestResult::Success;
}

}  // namespace

void InitFarming(VtDBUser& user, VtDBFarm& farm, const DBC_FarmData& row, int64_t elapsedSeconds) {
    farm.Farm_ID = row.FarmId;
    farm.FarmState = eVtFarmState::Producing;
    farm.AmpouleItem_ID = 0;
    // Moves the start back by the time that passed since the choice. If the growth time is 100
    // seconds and 40 have passed, the crop is ready 60 seconds from now.
    farm.StartTime = VtTimeSystem::UtcNow() - std::chrono::seconds(elapsedSeconds);
    // The buffs are applied once, at sowing. A buff that starts or ends later doesn't change the
    // time of a growing crop.
    const int32_t lessSeconds = GetBuffValue(user, Ref_BuffDesc::BN_FARMTIME);
    const int32_t lessPercent = GetBuffValue(user, Ref_BuffDesc::BN_FARMTIME_PERCENTAGE);
    farm.CompleteTime =
        farm.StartTime + std::chrono::seconds(BuffedGrowthTime(row.GrowthTime, lessSeconds, lessPercent));
    CalculateProduceItem(user, farm, row);
}

bool UpdateFarm(VtDBFarm& farm) {
    // Returns true only for the call that completes the crop. A crop that was completed by payment
    // stays Complete even if its time isn't up.
    if (farm.FarmState != eVtFarmState::Producing || RemainSeconds(farm) > 0) return false;
    farm.FarmState = eVtFarmState::Complete;
    return true;
}

RES_FARMING_SELECT_eResult DoFarmingSelect(VtDBUser& user, VtDBField& field, const VtRequestFarmingSelectEntity& choice,
                                           const BatchTime& batch) {
    using enum RES_FARMING_SELECT_eResult;
    VtDBFieldObject* object = field.FieldObjectDic.Find(choice.FieldObject_UniqueKey);
    if (!object) return Unknown_FieldObject;
    const std::optional<int64_t> elapsed = SecondsBeforeEnd(choice.ClientSelectTime, batch);
    // A choice outside the batch is refused before PayAndSow runs, so nothing is paid or sown.
    const auto result = elapsed ? PayAndSow(user, *object, choice.Select_FarmID, *elapsed) : WrongSelectTime;
    if (result == Success || result == WrongSelectTime) UpdateFieldObject(field, *object);
    return result;
}

RES_FARMING_COMPLETE_eResult DoFarmingComplete(VtDBUser& user, VtDBField& field, int64_t objectKey,
                                               Ref_PriceType passPriceType, int32_t passPriceValue) {
    using enum RES_FARMING_COMPLETE_eResult;
    VtDBFieldObject* object = field.FieldObjectDic.Find(objectKey);
    if (!object) return Unknown_FieldObject;
    const Row<DBC_FarmData> row = object->FarmInfo ? DBC_FarmData::GetData(object->FarmInfo->Farm_ID, false) : nullptr;
    if (!row || !IsProducing(DBC_ItemData::GetData(object->Item_ID, false))) return NotFarmingObject;
    VtDBFarm& farm = *object->FarmInfo;
    UpdateFarm(farm);
    const float remain = RemainSeconds(farm);
    // Payment sets the state but leaves CompleteTime alone, so a complete crop with time left must
    // have been paid for.
    if (farm.FarmState == eVtFarmState::Complete && remain > 0) return AlreadyFarmingComplete;  // paid for already
    const int32_t required = row->PassPriceValue == 0 || remain <= 0
                                 ? 0
                                 : FarmPassPrice(remain, row->PassPriceValue, float(row->GrowthTime));
    // The price falls as the crop grows, so the player may offer more than is needed now. If 8 is
    // required, an offer of 9 is accepted and charged in full, and 7 is refused. The price type
    // must match even if nothing is required.
    if (passPriceType != row->PassPriceType || passPriceValue < required) return MissmathPassPrice;
    if (!PayIfNotFree(*user.Profile, passPriceType, passPriceValue)) return NotEnoughPassPrice;
    farm.FarmState = eVtFarmState::Complete;
    UpdateFieldObject(field, *object);
    return Success;
}

RES_USE_AMPOULE_eResult DoUseAmpoule(VtDBUser& user, VtDBField& field, const VtRequestUseAmpouleEntity& choice,
                                     const BatchTime& batch, int32_t ampouleItemId) {
    using enum RES_USE_AMPOULE_eResult;
    VtDBFieldObject* object = field.FieldObjectDic.Find(choice.FieldObject_UniqueKey);
    if (!object) return Unknown_FieldObject;
    const auto pour = [&] {
        // Only checks that the choice lies in the batch. The seconds aren't used, because a potion
        // doesn't move the start.
        if (!SecondsBeforeEnd(choice.ClientSelectTime, batch)) return WrongSelectTime;
        if (!object->FarmInfo || !IsProducing(DBC_ItemData::GetData(object->Item_ID, false))) return NotFarmingObject;
        VtDBFarm& farm = *object->FarmInfo;
        // Cleared before the remaining checks, so a refused potion leaves 0 here and not the id of
        // an earlier one.
        farm.AmpouleItem_ID = 0;
        const Row<DBC_FarmData> row = DBC_FarmData::GetData(farm.Farm_ID, false);
        if (!row) return NotFarmingObject;
        if (!row->AmpouleItemIdArray.Contains(ampouleItemId)) return NotFarmingAmpoule;
        const Row<DBC_ItemData> potion = DBC_ItemData::GetData(ampouleItemId, false);
        if (!potion) return NotAmpouleItem;
        // Only tests the inventory. Neither this function nor ApplyPotion takes the potion out.
        if (!IsEnoughItemCount(*user.Inventory, ampouleItemId)) return NotEnoughItemCount;
        farm.AmpouleItem_ID = ampouleItemId;
        ApplyPotion(user, farm, *row, *potion);
        return Success;
    };
    const RES_USE_AMPOULE_eResult result = pour();
    // Runs after a refusal too, unlike most refusals in DoFarmingSelect.
    UpdateFieldObject(field, *object);
    return result;
}

RES_FARMING_HARVEST_eResult DoHarvest(VtDBUser& user, VtDBField& field, const VtPacketHarvestInfo& harvest,
                                      ResLevelUpInfo* levelUpInfo) {
    // An object's key takes precedence, and the spot's key is then ignored. If neither key is
    // positive, there is nothing to harvest, and that counts as success.
    if (harvest.FieldObject_UniqueKey > 0) return HarvestObject(user, field, harvest, levelUpInfo);
    if (harvest.CollectFarm_UniqueKey < 1) return HarvestResult::Success;
    VtDBCollectFarm* spot = field.CollectFarmDic.Find(harvest.CollectFarm_UniqueKey);
    if (!spot) return HarvestResult::Unknown_CollectFarm;
    UpdateFarm(*spot);
    if (const HarvestResult result = DoHarvestReward(user, *spot, levelUpInfo); result != HarvestResult::Success)
        return result;
    // The spot still holds its reward, so it must be removed after it has been paid out. A failed
    // harvest returns earlier and keeps the spot.
    RemoveCollectFarm(field, harvest.CollectFarm_UniqueKey);
    UpdateCollectFarms(user, field);
    return HarvestResult::Success;
}

}  // namespace LocalDB
