/*
 * Carries a local player's pets from taming through feeding, evolving and exploring to release. A
 * wild pet takes three calls: PutFood draws an offer, CatchPet turns exactly this offer into a
 * temporary pet, and KeepPet makes the pet permanent. The equipped pet is noted both in its own
 * IsEquip and in the EquipPet fields of the house, so a change of companion has to write both.
 * Waiting times are stored as UTC moments and compared with the present when a function is called.
 * Functions that can fail do their checks and payments before they change the pet.
 */
#include "game/devtools/localdb/LocalPets.h"

#include "core/time/VtTimeSystem.h"
#include "data/rules/PetMath.h"
#include "engine/base/Flags.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetBuffInfo.h"
#include "generated/data/DBC_PetBuffPresetData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_PetFoodType.h"
#include "generated/data/DBC_PetHouseExpend.h"
#include "generated/data/DBC_PetLvTable.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "net/VtNetRandom.h"

namespace LocalDB {

namespace {

constexpr int32_t MostGoodFeeling = 5000;  // the lowest is -5000
constexpr int32_t RenamePrice = 10;        // cash
constexpr std::chrono::hours GoodFeelingPeriod{1};
constexpr int32_t NeglectLoss = 10;  // affection points that the equipped pet loses in each period

double Seconds(TimeSpan span) { return std::chrono::duration<double>(span).count(); }

// Draws one element, or returns null if there are none. The index stays in range only if
// CreateRandomNumber leaves out its upper bound. The result points into `all`, so it is valid only
// as long as that vector.
template <class T>
const T* DrawOne(const std::vector<T>& all) {
    return all.empty() ? nullptr : &all[size_t(VtNetRandom::CreateRandomNumber(0, int32_t(all.size())))];
}

// A pet that isn't in the table counts as grade 1, so callers always have a grade to work with.
int32_t GradeOf(int32_t petId) {
    const Row<DBC_PetData> row = DBC_PetData::GetData(petId, true);
    return row ? row->PetGrade : 1;
}

// Collects the talents of this grade whose PetRandomBuff isn't set, and draws one. The result is
// null if the grade has no such talent, and each caller decides what that means.
Row<DBC_PetBuffInfo> DrawBuff(int32_t grade) {
    std::vector<Row<DBC_PetBuffInfo>> buffs;
    for (const Row<DBC_PetBuffInfo> buff : DBC_PetBuffInfo::GetAll())
        if (buff->PetBuffGrade == grade && !buff->PetRandomBuff) buffs.push_back(buff);
    const Row<DBC_PetBuffInfo>* drawn = DrawOne(buffs);
    return drawn ? *drawn : nullptr;
}

// The new pet's key is the present time, in ticks.
VtDBPet& CreatePet(VtDBPetHouse& house, int32_t petId, int32_t buffId, bool isTemp) {
    const Date now = VtTimeSystem::UtcNow();
    VtDBPet pet;
    // Pets created in the same tick would get the same key, and Set would replace the first one.
    // If 500 and 501 are taken, the new pet gets 502.
    for (pet.PetUid = now.Ticks(); house.PetDic.Contains(pet.PetUid);) ++pet.PetUid;
    pet.PetId = petId;
    pet.PetBuffId = buffId;
    pet.IsTemp = isTemp;
    pet.PetEvolutionStep = pet.EvolutionStepAtExplore = 1;
    const Row<DBC_PetData> row = DBC_PetData::GetData(petId, true);
    pet.PetName = row ? row->GetPetName() : Text("");
    // Both waits end now, so the pet can be fed and petted at once. Neglect is also counted from
    // this moment.
    pet.DefaultActExpireTime = pet.FoodExpireTime = pet.GFPointCheckTime = now;
    // A start so far in the past makes UpdatePets treat a new pet as already back from its first
    // trip.
    pet.ExploreStartTime = VtTimeSystem::MinValue;
    // The length of a trip and the most finds come from the talent at evolution step 1. Without a
    // table row, the pet makes one find after 60 seconds.
    const Row<DBC_PetBuffPresetData> buff = GetPetBuff(buffId, 1);
    pet.ExploreTermSec = buff ? buff->PBPBuffType1TermTime : 60;
    pet.OriginStackCount = buff ? buff->PBPBuffType1TermStack : 1;
    return house.PetDic.Set(pet.PetUid, pet);
}

// The sum saturates before it is clamped, so large values can't wrap around. For example, 4990 +
// 25 gives 5000, and -4995 - 10 gives -5000.
void AddGFPoint(VtDBPet& pet, int32_t points) {
    pet.PetGFPoint = std::clamp(SaturatingAdd(pet.PetGFPoint, points), -MostGoodFeeling, MostGoodFeeling);
}

// Adds experience, up to what the next evolution needs.
void AddExp(VtDBPet& pet, int32_t exp) {
    // The last row of the table sets the limit, which also depends on the pet's grade and
    // evolution step. With a limit of 300, a pet with 280 that gains 50 ends at 300. An empty
    // table makes the limit 0.
    const Rows<DBC_PetLvTable> levels = DBC_PetLvTable::GetAll();
    const int32_t most =
        levels.empty() ? 0 : GetPetExpByLvTable(*levels[levels.size() - 1], GradeOf(pet.PetId), pet.PetEvolutionStep);
    pet.PetExp = std::min(SaturatingAdd(pet.PetExp, exp), most);
}

// Null clears the companion. This writes only the fields of the house, so the caller has to change
// the pet's own IsEquip.
void SetCompanion(VtDBPetHouse& house, const VtDBPet* pet) {
    house.EquipPetUid = pet ? pet->PetUid : 0;
    house.EquipPetId = pet ? pet->PetId : 0;
    house.EquipPetEvolutionStep = pet ? pet->PetEvolutionStep : 0;
}

// Makes `pet` the player's companion, and sends the former companion home.
void ChangeCompanion(VtDBPetHouse& house, VtDBPet& pet, PetChanges& changed) {
    // The former companion is found through EquipPetUid, so this must come before SetCompanion
    // overwrites it. Only the former pet is put into `changed` here. The callers add the new
    // companion themselves.
    if (VtDBPet* former = house.PetDic.Find(house.EquipPetUid); former && former != &pet) {
        former->IsEquip = false;
        changed.Set(former->PetUid, *former);
    }
    pet.IsEquip = true;
    pet.GFPointCheckTime = VtTimeSystem::UtcNow();  // the time that the pet was at home doesn't count as neglect
    SetCompanion(house, &pet);
}

// All checks come before the first change, so a refused meal leaves the pet as it was.
// UseAloneValue of the food item is the key of its row in DBC_PetFoodType.
RES_GIVE_FOOD_eResult Feed(VtDBPet& pet, int32_t foodItemId) {
    using enum RES_GIVE_FOOD_eResult;
    if (pet.FoodExpireTime > VtTimeSystem::UtcNow()) return RemainTimeError;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(foodItemId, true);
    if (!item || item->UseAloneType != Type_ItemUseAloneType::PETFOOD) return InvalidFoodItemId;
    const Row<DBC_PetFoodType> food = DBC_PetFoodType::GetData(item->UseAloneValue, true);
    if (!food) return NotFoundPetFoodData;
    pet.FoodItemId = foodItemId;
    pet.FoodExpireTime = VtTimeSystem::UtcNow() + std::chrono::seconds(food->PetEatCoolTime);
    AddExp(pet, food->PetEatAddExp);
    AddGFPoint(pet, food->PetEatAddGFPoint);
    return Success;
}

// Counts how often the pet has found something since it was sent out.
void UpdateExploreStackCount(VtDBPet& pet) {
    // Counts the full terms since the start, up to OriginStackCount. With a term of 60 seconds,
    // 150 seconds away give 2 finds, or 1 if OriginStackCount is 1. A start in the future counts
    // as 0 seconds, and a term of 0 gives no finds instead of a division by zero.
    const double away = Seconds(VtTimeSystem::UtcNow() - pet.ExploreStartTime);
    const double times = pet.ExploreTermSec > 0 ? std::floor(std::max(0.0, away) / pet.ExploreTermSec) : 0;
    // The limit is applied while the number is still a double, since the terms of a very long
    // absence might not fit into an int32_t.
    pet.ExploreStackCount = int32_t(std::min<double>(pet.OriginStackCount, times));
}

}  // namespace

// The companion and a pet that is only caught take up no slot. With 5 slots and 7 pets, one of
// them equipped and one temporary, 5 are inside and there is no room. A house id without a table
// row has no room either.
bool HasRoom(const VtDBPetHouse& house) {
    const Row<DBC_PetHouseExpend> size = DBC_PetHouseExpend::GetData(house.PetHouseId, false);
    const auto inside = std::ranges::count_if(
        house.PetDic, [](const auto& entry) { return !entry.second.IsEquip && !entry.second.IsTemp; });
    return size && inside < size->PetHouseSlotNum;
}

// If the grade has no talent to draw, the pet is still given, with talent id 0. PutFood refuses in
// the same case.
const VtDBPet& GivePet(VtDBPetHouse& house, int32_t petId) {
    const Row<DBC_PetBuffInfo> buff = DrawBuff(GradeOf(petId));
    return CreatePet(house, petId, buff ? buff->PetBuffId : 0, false);
}

static Row<DBC_PetData> DrawGuest(const DBC_PetFoodType& food) {
    std::vector<Row<DBC_PetData>> guests;
    if (food.PetSpawnUsePetID) {
        const int32_t* petId =
            DrawOne(std::vector<int32_t>(food.PetSpawnPetIdListArray.begin(), food.PetSpawnPetIdListArray.end()));
        return petId ? DBC_PetData::GetData(*petId, true) : nullptr;
    }
    const int32_t weights[] = {food.PetSpawnRateGrade1, food.PetSpawnRateGrade2, food.PetSpawnRateGrade3,
                               food.PetSpawnRateGrade4, food.PetSpawnRateGrade5};
    // SelectChance gives an index into the weights, counted from 0, while grades start at 1: index
    // 2 means grade 3. If no pet of the drawn grade comes for food, the result is null. There is
    // no second draw.
    const int32_t grade = VtNetRandom::SelectChance(weights) + 1;
    for (const Row<DBC_PetData> pet : DBC_PetData::GetAll())
        if (pet->PetGrade == grade && pet->PetSpawnUseFood) guests.push_back(pet);
    const Row<DBC_PetData>* drawn = DrawOne(guests);
    return drawn ? *drawn : nullptr;
}

RES_PUT_FOOD_eResult PutFood(VtDBPetHouse& house, int32_t foodItemId) {
    using enum RES_PUT_FOOD_eResult;
    VtDBTammingPet& taming = house.TammingPetInfo.Make();
    // The former offer is dropped before anything can fail, so after an error CatchPet can't
    // accept the guest of an earlier meal.
    taming = {};
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(foodItemId, true);
    if (!item) return NotFoundPetFoodItemData;
    const Row<DBC_PetFoodType> food = DBC_PetFoodType::GetData(item->UseAloneValue, true);
    if (!food) return NotFoundPetFoodData;
    if (food->PetSpawnUsePetID && food->PetSpawnPetIdListArray.empty()) return NotFoundPetIdArray;
    const Row<DBC_PetData> guest = DrawGuest(*food);
    if (!guest) return NotFoundPetData;
    const Row<DBC_PetBuffInfo> buff = DrawBuff(guest->PetGrade);
    if (!buff) return NotFoundPetBuffData;
    taming.PetId = guest->PetId;
    taming.PetGrade = guest->PetGrade;
    taming.PetBuffId = buff->PetBuffId;
    taming.isSucces = true;
    return Success;
}

RES_CATCH_PET_eResult CatchPet(VtDBPetHouse& house, int32_t petId, int32_t buffId) {
    VtDBTammingPet& taming = house.TammingPetInfo.Make();
    // The caller must name the pet and the talent of the present offer. While an earlier catch is
    // still temporary, no other pet can be caught. KeepPet or ReleasePet ends that state.
    if (!taming.isSucces || taming.PetId != petId || taming.PetBuffId != buffId || house.PetDic.Find(house.TempPetUid))
        return RES_CATCH_PET_eResult::UnDefinedError;
    // The offer is used up, so the same guest can't be caught twice.
    taming = {};
    house.TempPetUid = CreatePet(house, petId, buffId, true).PetUid;
    return RES_CATCH_PET_eResult::Success;
}

RES_KEEP_PET_eResult KeepPet(VtDBPetHouse& house, int64_t petUid, bool isEquip, PetChanges& changed) {
    changed.clear();
    // Only the temporary pet can be kept. Any other key is refused, even if it belongs to a pet in
    // the house.
    VtDBPet* pet = petUid == house.TempPetUid ? house.PetDic.Find(petUid) : nullptr;
    if (!pet) return RES_KEEP_PET_eResult::UnDefinedError;
    pet->IsTemp = false;
    house.TempPetUid = 0;
    if (isEquip) ChangeCompanion(house, *pet, changed);
    // `changed` holds copies, so the pet is added last, when IsTemp and IsEquip have their final
    // values.
    changed.Set(petUid, *pet);
    return RES_KEEP_PET_eResult::Success;
}

RES_RELEASE_PET_eResult ReleasePet(VtDBPetHouse& house, int64_t petUid, int32_t& petId, ItemCounts& rewards,
                                   ItemCounts& rareRewards) {
    using enum RES_RELEASE_PET_eResult;
    const VtDBPet* pet = house.PetDic.Find(petUid);
    if (!pet) return NotFoundPetInfo;
    if (pet->IsLocked) return UnDefinedError;
    // The id is copied now because `pet` is no longer valid after the removal below.
    petId = pet->PetId;
    const Row<DBC_PetData> row = DBC_PetData::GetData(petId, true);
    if (!row) return NotFoundPetData;
    const List<int32_t>&items = row->PetRewItemIdListArray, &counts = row->PetRewItemValueListArray,
          &rareItems = row->PetRewRareItemIdListArray, &rareCounts = row->PetRewRareItemValueListArray,
          &rates = row->PetRewRareItemRateListArray;
    if (items.IsNone() || counts.IsNone() || rareItems.IsNone() || rareCounts.IsNone() || rates.IsNone())
        return PetDataArrayNullCheckError;
    // The lists belong together by position: counts[i] goes with items[i], and rates[i] with
    // rareItems[i]. Different lengths would make the loops below read past the end of the shorter
    // list.
    if (items.size() != counts.size() || rareItems.size() != rareCounts.size() || rareItems.size() != rates.size())
        return PetDataArrayLengthCheckError;
    // The counts are added, not assigned, since an item may stand in the list more than once.
    for (size_t i = 0; i < items.size(); ++i) rewards[items[i]] += counts[i];
    // Each rare item gets PetRewRareItemLoopCnt draws of its own. With a rate of 20, a drawn 19
    // wins and a drawn 20 doesn't. Two wins with a count of 5 give 10 of the item.
    for (size_t i = 0; i < rareItems.size(); ++i)
        for (int32_t time = 0; time < row->PetRewRareItemLoopCnt; ++time)
            if (VtNetRandom::CreateRandomNumber(0, row->PetRewRareItemRateMax) < rates[i])
                rareRewards[rareItems[i]] += rareCounts[i];
    house.PetDic.Remove(petUid);
    // The companion and the temporary pet can be released too, so the house must not keep the key
    // of a pet that is gone.
    if (house.EquipPetUid == petUid) SetCompanion(house, nullptr);
    if (house.TempPetUid == petUid) house.TempPetUid = 0;
    return Success;
}

// The row of DBC_PetFoodType only supplies a waiting time and affection points here. This wait is
// separate from the one for food, and the pet gains no experience.
RES_DO_DEFAULT_ACTION_eResult DoDefaultAction(VtDBPetHouse& house, int64_t petUid, int32_t foodPresetId) {
    using enum RES_DO_DEFAULT_ACTION_eResult;
    VtDBPet* pet = house.PetDic.Find(petUid);
    if (!pet) return NotFoundPetInfo;
    if (pet->DefaultActExpireTime > VtTimeSystem::UtcNow()) return RemainTimeError;
    const Row<DBC_PetFoodType> worth = DBC_PetFoodType::GetData(foodPresetId, true);
    if (!worth) return NotFoundPetFoodData;
    pet->DefaultActExpireTime = VtTimeSystem::UtcNow() + std::chrono::seconds(worth->PetEatCoolTime);
    AddGFPoint(*pet, worth->PetEatAddGFPoint);
    return Success;
}

RES_GIVE_FOOD_eResult GiveFood(VtDBPetHouse& house, int64_t petUid, int32_t foodItemId) {
    VtDBPet* pet = house.PetDic.Find(petUid);
    return pet ? Feed(*pet, foodItemId) : RES_GIVE_FOOD_eResult::NotFoundPetInfo;
}

RES_GIVE_FOODS_eResult GiveFoods(VtDBPetHouse& house, const List<int64_t>& petUids, int32_t foodItemId) {
    // The pets are fed in a copy, which replaces the house only after every meal has succeeded. If
    // a pet is listed twice, its first meal starts the wait, so the second one fails and no pet is
    // fed.
    VtDBPetHouse fed = house;
    for (const int64_t petUid : petUids)
        if (const auto result = GiveFood(fed, petUid, foodItemId); result != RES_GIVE_FOOD_eResult::Success)
            return RES_GIVE_FOODS_eResult(result);  // both enumerations have the same numbers
    house = std::move(fed);
    return RES_GIVE_FOODS_eResult::Success;
}

RES_PASS_PET_FOOD_COOL_TIME_eResult PassPetFoodCoolTime(VtDBUser& user, int64_t petUid) {
    using enum RES_PASS_PET_FOOD_COOL_TIME_eResult;
    VtDBPet* pet = user.PetHouse->PetDic.Find(petUid);
    if (!pet) return NotFoundPetInfo;
    const Date now = VtTimeSystem::UtcNow();
    // The price depends on the seconds that are left. They are zero or negative if the pet can
    // already eat.
    const int32_t price = PetAppetitePrice(Seconds(pet->FoodExpireTime - now));
    if (!PaymentPrice(*user.Profile, Ref_PriceType::CASH, price)) return NotEnoughPayment;
    pet->FoodItemId = 0;
    pet->FoodExpireTime = now;
    return Success;
}

RES_EVOLVE_PET_eResult EvolvePet(VtDBUser& user, int64_t petUid, int32_t nextEvolutionStep) {
    using enum RES_EVOLVE_PET_eResult;
    VtDBPet* pet = user.PetHouse->PetDic.Find(petUid);
    if (!pet) return NotFoundPetInfo;
    // The caller names the step it expects. If a request for step 2 is repeated after the pet has
    // reached step 2, it fails here and isn't charged again.
    if (nextEvolutionStep != pet->PetEvolutionStep + 1) return InvalidNextStep;
    if (pet->PetEvolutionStep >= LastPetEvolutionStep) return AlreadyMaxEvolutionStep;
    if (!HasPetEvolutions(GradeOf(pet->PetId))) return NotFoundEvolutionData;
    const PetEvolutionCost cost = GetPetEvolutionCost(GradeOf(pet->PetId), pet->PetEvolutionStep);
    // Adds up the counts for each item before the check. If the cost lists an item with 3 and
    // again with 2, the bag must hold 5. Two separate checks would already pass with 3.
    ItemCounts materials;
    for (size_t i = 0; i < cost.itemIds.size(); ++i) materials[cost.itemIds[i]] += cost.counts[i];
    for (const auto& [itemId, count] : materials)
        if (!IsEnoughItemCount(*user.Inventory, itemId, count)) return NotEnoughPayment;
    // The payment is the last step that can refuse, so no materials are lost if the player lacks
    // the money.
    if (!PayIfNotFree(*user.Profile, cost.priceType, cost.price)) return NotEnoughPayment;
    for (const auto& [itemId, count] : materials) SubtractItem(*user.Inventory, itemId, count);
    // Experience is counted anew for each step, because the limit in AddExp depends on the step.
    pet->PetExp = 0;
    ++pet->PetEvolutionStep;
    return Success;
}

RES_CHANGE_PET_NAME_eResult ChangePetName(VtDBUser& user, int64_t petUid, bool isFree, const Text& petName) {
    using enum RES_CHANGE_PET_NAME_eResult;
    VtDBPet* pet = user.PetHouse->PetDic.Find(petUid);
    if (!pet) return NotFoundPet;
    // A pet can be renamed for free once. FreeChangeNameTime is 0 until then, and afterwards holds
    // the time of the free change.
    if (isFree && pet->FreeChangeNameTime != 0) return NotFreeChangeNameTime;
    if (!isFree && !PaymentPrice(*user.Profile, Ref_PriceType::CASH, RenamePrice)) return NotEnoughPayment;
    if (isFree) pet->FreeChangeNameTime = VtTimeSystem::UtcNow().Ticks();
    pet->PetName = petName;
    return Success;
}

RES_EXPEND_PET_HOUSE_eResult ExpendPetHouse(VtDBUser& user, int32_t nextPetHouseId) {
    using enum RES_EXPEND_PET_HOUSE_eResult;
    // The house grows by one id at a time. After the largest house, the next id has no row, which
    // gives NotFoundExpendData.
    if (nextPetHouseId != user.PetHouse->PetHouseId + 1) return InvalidNextId;
    const Row<DBC_PetHouseExpend> row = DBC_PetHouseExpend::GetData(nextPetHouseId, false);
    if (!row) return NotFoundExpendData;
    if (!PayIfNotFree(*user.Profile, row->PetHouseBuyPriceType, row->PetHouseBuyPriceValue)) return NotEnoughPayment;
    user.PetHouse->PetHouseId = nextPetHouseId;
    return Success;
}

RES_EQUIP_PET_eResult EquipPet(VtDBPetHouse& house, int64_t petUid, bool isEquip, PetChanges& changed) {
    using enum RES_EQUIP_PET_eResult;
    changed.clear();
    VtDBPet* pet = house.PetDic.Find(petUid);
    // The key is compared with the companion's before the missing pet is reported, so unequipping
    // some other pet gives NotEquipPet whether or not that pet exists.
    if (isEquip && petUid == house.EquipPetUid) return AlreadyEquipPet;
    if (!isEquip && petUid != house.EquipPetUid) return NotEquipPet;
    if (!pet) return isEquip ? NotFoundPet : NotFoundEquipPet;
    if (isEquip) {
        ChangeCompanion(house, *pet, changed);
    } else {
        pet->IsEquip = false;
        SetCompanion(house, nullptr);
    }
    changed.Set(petUid, *pet);
    return Success;
}

// exchange sets the flag and returns its former value, which tells whether the pet was already
// locked. ReleasePet refuses locked pets.
RES_LOCK_PET_eResult LockPet(VtDBPetHouse& house, int64_t petUid) {
    using enum RES_LOCK_PET_eResult;
    VtDBPet* pet = house.PetDic.Find(petUid);
    if (!pet) return NotFoundPet;
    return std::exchange(pet->IsLocked, true) ? AlreayLocked : Success;
}

RES_UN_LOCK_PET_eResult UnLockPet(VtDBPetHouse& house, int64_t petUid) {
    using enum RES_UN_LOCK_PET_eResult;
    VtDBPet* pet = house.PetDic.Find(petUid);
    if (!pet) return NotFoundPet;
    return std::exchange(pet->IsLocked, false) ? Success : AlreayUnLocked;
}

RES_CONFIRM_EXPLORE_PET_eResult ConfirmExplorePet(VtDBPetHouse& house, int64_t petUid, ItemCounts& rewards) {
    using enum RES_CONFIRM_EXPLORE_PET_eResult;
    VtDBPet* pet = house.PetDic.Find(petUid);
    if (!pet) return NotFoundPetInfo;
    // The stored count may be old, since UpdatePets refreshes it only for PetTime.
    UpdateExploreStackCount(*pet);
    if (pet->ExploreStackCount < 1) return StackCountZeroError;
    // The finds depend on the evolution step at which the trip began. A pet that evolves on the
    // way gets the better finds only from its next trip, for which the step is set below.
    if (const Row<DBC_PetBuffPresetData> buff = GetPetBuff(pet->PetBuffId, pet->EvolutionStepAtExplore)) {
        const std::vector<PetFind> finds = GetPetFinds(*buff, true);
        // Each find is a separate draw, so the same item can come up several times and its counts
        // add up.
        for (int32_t i = 0; i < pet->ExploreStackCount; ++i)
            if (const PetFind* find = DrawOne(finds)) rewards[find->itemId] += find->count;
    }
    pet->EvolutionStepAtExplore = pet->PetEvolutionStep;
    // The new trip starts now, and an unfinished term is lost. After 150 seconds with a term of
    // 60, the last 30 seconds don't count.
    pet->ExploreStartTime = VtTimeSystem::UtcNow();
    pet->ExploreStackCount = 0;
    return Success;
}

void LookAfterCompanion(VtDBPetHouse& house) {
    VtDBPet* pet = house.PetDic.Find(house.EquipPetUid);
    const int64_t periods = pet ? (VtTimeSystem::UtcNow() - pet->GFPointCheckTime) / GoodFeelingPeriod : 0;
    // This also covers a missing companion, for which periods is 0, so `pet` isn't null below.
    if (periods < 1) return;
    pet->PetGFPoint = NeglectPet(pet->PetGFPoint, periods, NeglectLoss);
    // Moves on by whole periods and not to the present, so that the rest still counts. After 2
    // hours and 40 minutes, the pet loses points for 2 periods, and 40 minutes remain for the next
    // one.
    pet->GFPointCheckTime += periods * GoodFeelingPeriod;
}

// Reads the pet itself and not the copied fields of the house. Without a companion, both values
// become 0.
void ShowCompanion(VtDBProfile& profile, const VtDBPetHouse& house) {
    const VtDBPet* pet = house.PetDic.Find(house.EquipPetUid);
    profile.EquippedPetId = pet ? pet->PetId : 0;
    profile.EquippedPetEvolutionStep = pet ? pet->PetEvolutionStep : 0;
}

bool UpdatePets(VtDBPetHouse& house, eVtDBUpdate updateKind) {
    if (!HasFlag(updateKind, eVtDBUpdate::PetTime)) return false;
    const Date now = VtTimeSystem::UtcNow();
    bool isChanged = false;
    for (auto& [petUid, pet] : house.PetDic) {
        // This stays true until ConfirmExplorePet starts a new trip, so a pet that waits at home
        // reports a change on each such call.
        const bool isBack = pet.ExploreStartTime + std::chrono::seconds(pet.ExploreTermSec) <= now;
        if (isBack) UpdateExploreStackCount(pet);
        isChanged |= isBack || pet.GFPointCheckTime + GoodFeelingPeriod <= now;
    }
    return isChanged;
}

}  // namespace LocalDB
