// Pets: their care and evolution, the pet house, what they find, and how they are caught.
#include <set>

#include "data/rules/PetMath.h"
#include "engine/base/Utf16.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetBuffPresetData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_PetDefaultAction.h"
#include "generated/data/DBC_PetFoodType.h"
#include "generated/data/DBC_PetHouseExpend.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/net/items.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "net/VtNetFunction.h"
#include "standin/game/BannedWords.h"
#include "standin/game/Checks.h"
#include "standin/game/Draw.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/Mails.h"
#include "standin/game/player/Pets.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"

// The wild pet that has come to the player's food.
struct LureRecord {
    // CatchPet accepts only a request that names this same pet and talent.
    int32_t petId = 0, buffId = 0;
    // True while the pet can still be caught. CatchPet clears it.
    bool isSuccess = false;
    // When food was last put out, in Unix milliseconds. 0 means never, which makes the next
    // attempt succeed.
    int64_t time = 0;
    RECORD_TYPE(LureRecord)
};
DESCRIBE(LureRecord, void, FIELD(petId), FIELD(buffId), FIELD(isSuccess), FIELD(time))

namespace {

using enum Ref_CmdResult;

// Values of PetFoodUseType. RequireFood is given the one to reject, so a food with neither value
// can be used both for feeding and for catching.
constexpr int32_t onlyForCatching = 1, onlyForFeeding = 2;
constexpr size_t longestName = 12;

// Finds the pet after LookAfterPets has run, so callers work with its up-to-date state. The result
// refers to the stored pet: what a caller writes to it is kept.
UserPetInfo& RequirePet(RequestContext& context, int64_t petUid) {
    UserInfo& info = InfoOf(context);
    LookAfterPets(context);
    UserPetInfo* pet = info.userPetInfo.Find(petUid);
    RefuseUnless(pet, INVALID_USER_PET_DATA);
    return *pet;
}

// A pet that the player keeps, and that isn't away with the hot-air balloon.
UserPetInfo& RequirePetAtHome(RequestContext& context, int64_t petUid) {
    UserPetInfo& pet = RequirePet(context, petUid);
    RefuseUnless(!pet.isTemp, INVALID_USER_PET_DATA);
    RefuseUnless(!pet.isTakePartHE, HAB_MEMBER_PET_ON_EXPLORING);
    return pet;
}

// Reads nothing but petId, so a pet with only that field set is enough, as in GivePets.
const DBC_PetData& KindOf(const UserPetInfo& pet) {
    const Row<DBC_PetData> kind = DBC_PetData::GetData(pet.petId, false);
    RefuseUnless(kind, INVALID_USER_PET_DATA);
    return *kind;
}

// Follows the item's UseAloneValue to its food row. `otherUse` is the use that the caller does not
// allow: feeding passes onlyForCatching, and catching passes onlyForFeeding.
const DBC_PetFoodType& RequireFood(int32_t itemId, int32_t otherUse) {
    const DBC_ItemData& item = RequireItem(itemId);
    const Row<DBC_PetFoodType> food = DBC_PetFoodType::GetData(item.UseAloneValue, false);
    RefuseUnless(item.UseAloneType == Type_ItemUseAloneType::PETFOOD && food && food->PetFoodUseType != otherUse,
                 INVALID_USER_PET_DATA);
    return *food;
}

// Writes into the profile which pet walks with the player, so that other players see it.
void ShowEquippedPet(UserInfo& info) {
    // Call this after a change of the equipped pet or of its evolution step, because the profile
    // holds copies. Without an equipped pet, all three fields become 0.
    const UserPetInfo* pet = FindEquippedPet(info);
    info.equippedPetUid = pet ? pet->petUid : 0;
    UserProfile& profile = info.profile.Make();
    profile.equippedPetId = pet ? pet->petId : 0;
    profile.equippedPetEvolutionStep = pet ? pet->evolutionStep : 0;
}

// Adds a treat's points to a pet's good feeling and experience. Experience stops at the evolution step's top level.
void Please(UserPetInfo& pet, const DBC_PetFoodType& treat, Date now) {
    // Must be read before the points rise, or the change from angry to not angry would go
    // unnoticed. A pet with exactly AngryPetPoints is still angry.
    const bool wasAngry = pet.petGFPoint <= AngryPetPoints;
    pet.petGFPoint = std::min(GetPetFeelings().PetGFMaxPoint, pet.petGFPoint + treat.PetEatAddGFPoint);
    const int32_t grade = KindOf(pet).PetGrade;
    // The level is checked before the addition, so a treat counts in full even if the pet needed
    // only part of it to reach the top.
    if (!GetPetLevel(pet.petExp, grade, pet.evolutionStep).isTop) pet.petExp += treat.PetEatAddExp;
    // Only a pet that has just stopped being angry starts exploring here. For other pets, a treat
    // doesn't restart it.
    if (wasAngry && pet.petGFPoint > AngryPetPoints) StartExploring(pet, now);
}

// Returns the time that lies `seconds` after now, in Unix milliseconds. A negative number gives a
// time in the past, which CatchPet uses.
int64_t In(int32_t seconds, Date now) { return now.ToUnixMilliseconds() + int64_t(seconds) * 1000; }

DoDefaultActionRes DoDefaultAction(RequestContext& context, const DoDefaultActionReq& req) {
    // The action borrows a food row for its points and its waiting time. No item is taken from the
    // bag.
    const Row<DBC_PetDefaultAction> action = DBC_PetDefaultAction::GetData(1, false);
    const Row<DBC_PetFoodType> worth = action ? DBC_PetFoodType::GetData(action->PDAFoodId, false) : nullptr;
    Require(worth && req.foodPresetId == action->PDAFoodId);
    UserPetInfo& pet = RequirePetAtHome(context, req.petUid);
    // This waiting time is separate from foodExpireTime, so feeding a pet doesn't delay the
    // default action, nor the other way round.
    RefuseUnless(pet.defaultActExpireTime <= context.now.ToUnixMilliseconds(), INVALID_USER_PET_DEFAULT_ACTION_TIME);
    Please(pet, *worth, context.now);
    pet.defaultActExpireTime = In(worth->PetEatCoolTime, context.now);
    DoDefaultActionRes res;
    res.changedUserPetInfo = pet;
    return res;
}

// Feeds each pet one item and returns copies of the fed pets. The items are taken from the
// caller's `bag`, and the caller must commit it afterwards.
List<UserPetInfo> Feed(RequestContext& context, const List<int64_t>& petUids, int32_t foodItemId, Bag& bag) {
    const DBC_PetFoodType& food = RequireFood(foodItemId, onlyForCatching);
    const int64_t now = context.now.ToUnixMilliseconds();
    // A pet listed twice would pass the time check below both times, since no pet has been fed
    // yet, and would then be pleased twice. The set is smaller than the list if there is a
    // duplicate.
    Require(!petUids.empty() && std::set(petUids.begin(), petUids.end()).size() == petUids.size());
    bag.Take(foodItemId, int32_t(petUids.size()));
    // Checks all the pets before the first is fed, so that one hungry pet isn't fed in a request
    // that another pet causes to be refused.
    for (const int64_t petUid : petUids)
        RefuseUnless(RequirePetAtHome(context, petUid).foodExpireTime <= now, INVALID_USER_PET_FOOD_TIME);

    auto fed = List<UserPetInfo>::Empty();
    for (const int64_t petUid : petUids) {
        UserPetInfo& pet = RequirePetAtHome(context, petUid);
        Please(pet, food, context.now);
        pet.foodItemId = foodItemId;
        pet.foodExpireTime = In(food.PetEatCoolTime, context.now);
        fed.push_back(pet);
    }
    Note(context, Ref_StepType::PET_FOOD_COUNT, foodItemId, std::ssize(petUids));
    return fed;
}

GiveFoodRes GiveFood(RequestContext& context, const GiveFoodReq& req) {
    Bag bag(InfoOf(context));
    GiveFoodRes res;
    res.foodItemId = req.foodItemId;
    // The list has one pet, and Feed either returns one result for it or throws, so front() has an
    // element.
    res.changedUserPetInfo = Feed(context, {req.petUid}, req.foodItemId, bag).front();
    res.stackItemInventory = bag.Commit();
    return res;
}

GiveFoodsRes GiveFoods(RequestContext& context, const GiveFoodsReq& req) {
    Bag bag(InfoOf(context));
    GiveFoodsRes res;
    res.foodItemId = req.foodItemId;
    res.changedUserPetInfo = Feed(context, req.petUids, req.foodItemId, bag);
    // Reached only if Feed has accepted every pet. A refusal leaves the bag uncommitted.
    res.stackItemInventory = bag.Commit();
    return res;
}

// Makes a pet hungry at once, for a price. Charges nothing if the pet is already hungry.
PassPetFoodCoolTimeRes PassPetFoodCoolTime(RequestContext& context, const PassPetFoodCoolTimeReq& req) {
    UserPetInfo& pet = RequirePetAtHome(context, req.petUid);
    const int64_t left = pet.foodExpireTime - context.now.ToUnixMilliseconds();
    UserGameData& wallet = *context.player.info->gameData;
    // The price depends on the seconds left. Dividing as double keeps fractions: 1500 milliseconds
    // count as 1.5 seconds, not 1.
    if (left > 0) Charge(wallet, Ref_PriceType::CASH, PetAppetitePrice(double(left) / 1000));
    // 0 lies before any current time, so the check in Feed passes at once.
    pet.foodExpireTime = 0;
    PassPetFoodCoolTimeRes res;
    res.changedUserPetInfo = pet;
    res.userMoney = GetMoney(wallet);
    return res;
}

EvolvePetRes EvolvePet(RequestContext& context, const EvolvePetReq& req) {
    UserPetInfo& pet = RequirePetAtHome(context, req.petUid);
    const int32_t grade = KindOf(pet).PetGrade;
    RefuseUnless(pet.evolutionStep < LastPetEvolutionStep, ALREADY_MAX_EVOLUTION_STEP);
    // The request names the step it expects. If a request for step 3 is repeated after the pet has
    // reached step 3, it is refused, so the pet can't evolve twice by mistake.
    Require(req.nextEvId == pet.evolutionStep + 1);
    RefuseUnless(GetPetLevel(pet.petExp, grade, pet.evolutionStep).isTop, NOT_ENOUGH_USER_PET_EXP);
    // The cost depends on the step that the pet leaves, so it is read before the step is raised.
    const PetEvolutionCost cost = GetPetEvolutionCost(grade, pet.evolutionStep);
    UserInfo& info = *context.player.info;
    Bag bag(info);
    // itemIds and counts belong together by index. Items and money are both taken before the pet
    // changes, so a player who lacks either keeps the pet as it was.
    for (size_t i = 0; i < cost.itemIds.size(); ++i) bag.Take(cost.itemIds[i], cost.counts[i]);
    if (cost.price > 0) Charge(*info.gameData, cost.priceType, cost.price);

    ++pet.evolutionStep;
    // Experience is counted anew in each evolution step.
    pet.petExp = 0;
    // A pet that is already exploring keeps its start time.
    if (pet.exploreStartTime == 0) StartExploring(pet, context.now);
    // The profile shows the evolution step, so it must follow the change if this pet walks with
    // the player.
    ShowEquippedPet(info);
    EvolvePetRes res;
    res.stackItemInventory = bag.Commit();
    res.changedUserPetInfo = pet;
    res.userMoney = GetMoney(*info.gameData);
    return res;
}

ChangePetNameRes ChangePetName(RequestContext& context, const ChangePetNameReq& req) {
    // The limit counts UTF-16 units, not bytes, so a name in Korean letters may be as long as one
    // in Latin letters.
    Require(!req.petName.empty() && Utf16Length(req.petName) <= longestName);
    UserPetInfo& pet = RequirePet(context, req.petUid);
    UserGameData& wallet = *context.player.info->gameData;
    ChangePetNameRes res;
    // A banned word is reported in a normal answer rather than by a refusal. Nothing has been
    // charged or changed yet.
    if (HasBannedWord(req.petName, res)) return res;
    RefuseUnless(!req.isFree || pet.freeChangeNameTime == 0, ALREADY_USED_FREE_CHANGE_PET_NAME);
    if (!req.isFree) Charge(wallet, Ref_PriceType::CASH, petNamePrice);
    pet.petName = req.petName;
    // A paid change sets this time too, so the free change is available only until the name is
    // first changed.
    pet.freeChangeNameTime = context.now.ToUnixMilliseconds();
    res.changedUserPetInfo = pet;
    res.userMoney = GetMoney(wallet);
    return res;
}

LockPetRes LockPet(RequestContext& context, const LockPetReq& req) {
    UserPetInfo& pet = RequirePet(context, req.petUid);
    // ReleasePet refuses a locked pet. Locking also works for a pet that is away or not yet kept,
    // since only RequirePet is asked.
    pet.isLocked = true;
    LockPetRes res;
    res.changedUserPetInfo = pet;
    return res;
}

UnLockPetRes UnLockPet(RequestContext& context, const UnLockPetReq& req) {
    UserPetInfo& pet = RequirePet(context, req.petUid);
    pet.isLocked = false;
    UnLockPetRes res;
    res.changedUserPetInfo = pet;
    return res;
}

void SetEquipped(UserPetInfo& pet, bool isEquip, Date now) {
    // StopExploring sees the pet while it is still marked as equipped, and StartExploring sees the
    // new mark. Keep this order.
    if (!isEquip) StopExploring(pet, now);
    pet.isEquip = isEquip;
    pet.gfPointCheckTime = now.ToUnixMilliseconds();
    StartExploring(pet, now);
}

// Sends home the pet that walks with the player, and lets `next` walk along if it isn't null. Returns the changed pets.
Dict<int64_t, UserPetInfo> ChangeCompanion(RequestContext& context, UserPetInfo* next) {
    auto changed = Dict<int64_t, UserPetInfo>::Empty();
    UserInfo& info = *context.player.info;
    for (auto& [petUid, pet] : info.userPetInfo) {
        // Compares addresses, so `next` must point to the pet inside userPetInfo, not to a copy. A
        // copy would let the same pet be sent home first.
        if (!pet.isEquip || &pet == next) continue;
        SetEquipped(pet, false, context.now);
        // Stores a copy, so it has to follow SetEquipped for the game to receive the new state.
        changed.Set(petUid, pet);
    }
    if (next) {
        SetEquipped(*next, true, context.now);
        changed.Set(next->petUid, *next);
    }
    // Comes after both changes. In between, no pet may be equipped, and the profile would show
    // none.
    ShowEquippedPet(info);
    return changed;
}

EquipPetRes EquipPet(RequestContext& context, const EquipPetReq& req) {
    UserPetInfo& pet = RequirePetAtHome(context, req.petUid);
    RefuseUnless(pet.isEquip != req.isEquip, INVALID_USER_PET_DATA);
    // Only a pet that is sent home needs a free place. When a pet is equipped, the former
    // companion takes the place that it leaves.
    RefuseUnless(req.isEquip || HasRoomForPet(*context.player.info), NOT_ENOUGH_USER_PET_SLOT);
    EquipPetRes res;
    res.changedUserPetInfoMap = ChangeCompanion(context, req.isEquip ? &pet : nullptr);
    return res;
}

ExpendPetHouseRes ExpendPetHouse(RequestContext& context, const ExpendPetHouseReq& req) {
    UserGameData& data = *InfoOf(context).gameData;
    const Row<DBC_PetHouseExpend> next = DBC_PetHouseExpend::GetData(req.nextPetHouseId, false);
    // Houses are bought one at a time and in order: with house 3, only 4 is accepted. This also
    // refuses a repeated request.
    RefuseUnless(next && req.nextPetHouseId == data.petHouseId + 1, INVALID_USER_PET_EXPEND_HOUSE);
    Charge(data, next->PetHouseBuyPriceType, next->PetHouseBuyPriceValue);
    ExpendPetHouseRes res;
    // Runs after Charge, so a player who can't pay keeps the old house. std::exchange returns the
    // old id while it stores the new one.
    res.beforePetHouseId = std::exchange(data.petHouseId, req.nextPetHouseId);
    res.afterPetHouseId = data.petHouseId;
    res.userMoney = GetMoney(data);
    return res;
}

// Returns the items that a pet brings after it has found something `rounds` times.
Dict<int32_t, int32_t> ListFinds(const UserPetInfo& pet, int32_t rounds) {
    auto items = Dict<int32_t, int32_t>::Empty();
    // Returns before the talent is looked up, so a pet that has found nothing isn't refused for
    // lacking a talent row.
    if (rounds == 0) return items;
    // Uses the step noted for the exploring, not the current one, because EvolvePet can raise the
    // pet's step while it explores.
    const Row<DBC_PetBuffPresetData> talent = GetPetBuff(pet.buffId, pet.evStepAtExplore);
    RefuseUnless(talent, INVALID_USER_PET_DATA);
    // For example, a talent that brings 2 of an item gives 6 after three rounds.
    for (const auto& [itemId, count] : GetPetFinds(*talent)) items.Set(itemId, count * rounds);
    return items;
}

ConfirmExplorePetRes ConfirmExplorePet(RequestContext& context, const ConfirmExplorePetReq& req) {
    UserPetInfo& pet = RequirePetAtHome(context, req.petUid);
    const int32_t rounds = CountFinds(pet, context.now);
    // A pet at home and a pet that has found nothing yet get the same refusal.
    RefuseUnless(pet.isEquip && rounds > 0, ALREADY_USER_PET_EXPLORE_STARTED);

    Bag bag(*context.player.info);
    ConfirmExplorePetRes res;
    res.rewardItemInfo = ListFinds(pet, rounds);
    for (const auto& [itemId, count] : res.rewardItemInfo) bag.Add(itemId, count);
    // Checks the space after all the finds are added, but before exploring starts again. If the
    // bag is full, the pet keeps its rounds and the player can ask again.
    bag.RequireSpace();
    StartExploring(pet, context.now);
    res.changedUserPetInfo = pet;
    res.stackItemInventory = bag.Commit();
    return res;
}

// Whether a food attracts pets of this kind. Some foods have a list of the pets that they attract.
bool ComesTo(const DBC_PetData& kind, const DBC_PetFoodType& food, int32_t grade) {
    // Hidden kinds never come, even if a food lists them. For a food without a list, the kind's
    // own PetSpawnUseFood decides.
    if (!kind.IsShow || kind.PetGrade != grade) return false;
    return food.PetSpawnUsePetID ? food.PetSpawnPetIdListArray.Contains(kind.PetId) : kind.PetSpawnUseFood;
}

PutFoodRes PutFood(RequestContext& context, const PutFoodReq& req) {
    UserInfo& info = InfoOf(context);
    const DBC_PetFoodType& food = RequireFood(req.foodItemId, onlyForFeeding);
    // A caught pet must first be kept or released.
    RefuseUnless(info.tempPetUid == 0, INVALID_CATCH_PET_REQUEST);
    Bag bag(info);
    bag.Take(req.foodItemId, 1);

    PutFoodRes res;
    res.foodItemId = req.foodItemId;
    // Index 0 stands for grade 1, in this array and in `stays`. That is why 1 is added for
    // res.grade, while `stays` is read with the plain index.
    const int32_t comes[] = {food.PetSpawnRateGrade1, food.PetSpawnRateGrade2, food.PetSpawnRateGrade3,
                             food.PetSpawnRateGrade4, food.PetSpawnRateGrade5};
    const int32_t stays[] = {food.PetCatchRateGrade1, food.PetCatchRateGrade2, food.PetCatchRateGrade3,
                             food.PetCatchRateGrade4, food.PetCatchRateGrade5};
    const size_t grade = Draw(comes);
    res.grade = int32_t(grade) + 1;
    std::vector<int32_t> ids, weights;
    for (const Row<DBC_PetData> kind : DBC_PetData::GetAll()) {
        // Each kind goes into both vectors, so that a drawn index fits both. Kinds that don't come
        // get weight 0, and the others weight 1, so their chances are equal.
        ids.push_back(kind->PetId);
        weights.push_back(ComesTo(*kind, food, res.grade));
    }
    res.petId = ids[Draw(weights)];
    res.buffId = DrawTalent(res.grade);
    LureRecord& lure = context.player.Own<LureRecord>();
    const bool isFirst = lure.time == 0;  // a player's first attempt always succeeds
    // The rate is a percentage. With 30, the weights are 70 and 30, and index 1 means that the pet
    // stays.
    res.isSuccess = isFirst || Draw(std::to_array({100 - stays[grade], stays[grade]})) == 1;
    // Replaces the last attempt. The time is stored after a failure too, so the next attempt no
    // longer counts as the first.
    lure = {
        .petId = res.petId, .buffId = res.buffId, .isSuccess = res.isSuccess, .time = context.now.ToUnixMilliseconds()};
    // The food is used up whether or not the pet stays.
    res.stackItemInventory = bag.Commit();
    return res;
}

CatchPetRes CatchPet(RequestContext& context, const CatchPetReq& req) {
    UserInfo& info = InfoOf(context);
    LureRecord& lure = context.player.Own<LureRecord>();
    constexpr int32_t slowLine = 60;  // seconds by which the request may be late
    // The pet and talent must be those that PutFood drew. The request is accepted up to
    // petCatchSeconds plus 60 seconds after the food was put out.
    RefuseUnless(lure.isSuccess && lure.petId == req.petId && lure.buffId == req.buffId && info.tempPetUid == 0 &&
                     In(-petCatchSeconds - slowLine, context.now) <= lure.time,
                 INVALID_CATCH_PET_REQUEST);
    lure.isSuccess = false;  // so that the pet can't be caught twice
    UserPetInfo pet = MakePet(context, req.petId, req.buffId);
    // The pet is stored among the others but stays temporary until KeepPet or ReleasePet.
    // Meanwhile, tempPetUid blocks further food and catches.
    pet.isTemp = true;
    info.tempPetUid = pet.petUid;
    info.userPetInfo.Set(pet.petUid, pet);
    Note(context, Ref_StepType::PET_CATCH, pet.petId);
    Note(context, Ref_StepType::PET_CATCH_BY_GRADE, KindOf(pet).PetGrade);
    CatchPetRes res;
    res.tempUserPetInfo = pet;
    return res;
}

// Keeps a caught pet. With isEquip, it also becomes the pet that walks with the player.
KeepPetRes KeepPet(RequestContext& context, const KeepPetReq& req) {
    UserPetInfo& pet = RequirePet(context, req.petUid);
    UserInfo& info = *context.player.info;
    RefuseUnless(pet.isTemp, INVALID_USER_PET_DATA);
    // A pet that is to walk along needs no place if nobody walks with the player yet. Otherwise
    // the former companion goes home and needs one.
    RefuseUnless((req.isEquip && !FindEquippedPet(info)) || HasRoomForPet(info), NOT_ENOUGH_USER_PET_SLOT);
    // Updates the pet before the answer is filled, because the answer gets a copy of it.
    pet.isTemp = false;
    pet.keepTime = context.now.ToUnixMilliseconds();
    info.tempPetUid = 0;
    KeepPetRes res;
    if (req.isEquip)
        res.changedUserPetInfoMap = ChangeCompanion(context, &pet);
    else
        res.changedUserPetInfoMap = {{pet.petUid, pet}};
    return res;
}

// Lets a pet go. Mails the player the pet's farewell presents, and the items that the pet has found.
ReleasePetRes ReleasePet(RequestContext& context, const ReleasePetReq& req) {
    // A copy, because the stored pet is removed below while its ids are still needed for the
    // answer.
    UserPetInfo pet = RequirePet(context, req.petUid);
    RefuseUnless(!pet.isLocked, USER_PET_LOCKED);
    RefuseUnless(!pet.isTakePartHE, HAB_MEMBER_PET_ON_EXPLORING);
    const DBC_PetData& kind = KindOf(pet);
    // Must come before ListFinds, so that exploreStackCount is read after exploring has ended.
    // ListFinds can refuse, so both run before the pet is removed.
    StopExploring(pet, context.now);
    const Dict<int32_t, int32_t> finds = ListFinds(pet, pet.exploreStackCount);
    UserInfo& info = *context.player.info;
    info.userPetInfo.Remove(pet.petUid);
    // Frees the player to put out food again.
    if (pet.isTemp) info.tempPetUid = 0;
    ShowEquippedPet(info);

    ReleasePetRes res;
    res.removedPetUid = pet.petUid;
    res.removedPetId = pet.petId;
    res.defaultRewardItemMap = res.rewardRareItemMap = Dict<int32_t, int32_t>::Empty();
    // Stops at the end of the shorter list. An item that is listed twice is added up: 2 and 3 give
    // 5.
    for (size_t i = 0; i < std::min(kind.PetRewItemIdListArray.size(), kind.PetRewItemValueListArray.size()); ++i)
        res.defaultRewardItemMap[kind.PetRewItemIdListArray[i]] += kind.PetRewItemValueListArray[i];
    // Each round draws an index into the two lists. If either list has no entry there, the round
    // brings nothing.
    for (int32_t draw = 0; draw < kind.PetRewRareItemLoopCnt; ++draw) {
        const int32_t hit =
            VtNetFunction::SelectChance(kind.PetRewRareItemRateListArray, kind.PetRewRareItemRateMax, true);
        const int32_t *itemId = kind.PetRewRareItemIdListArray.At(hit),
                      *count = kind.PetRewRareItemValueListArray.At(hit);
        if (itemId && count) res.rewardRareItemMap[*itemId] += *count;
    }
    // Sends one mail for each item id in a dictionary. The three dictionaries aren't merged, so an
    // item in two of them arrives in two mails.
    const auto mail = [&](const Dict<int32_t, int32_t>& presents, Ref_MailBox box) {
        for (const auto& [itemId, count] : presents)
            SendMail(context, {.itemId = itemId, .quantity = count, .about = AboutKind(box)});
    };
    mail(res.defaultRewardItemMap, Ref_MailBox::PetReward_DefaultItem);
    mail(res.rewardRareItemMap, Ref_MailBox::PetReward_RareItem);
    mail(finds, Ref_MailBox::PetReward_DefaultItem);
    return res;
}

// Gives four pets: one that walks with the player and is almost ready to evolve, one that is ready, one at the fourth
// evolution step, and an angry one.
void GivePets(RequestContext& context) {
    UserInfo& info = *context.player.info;
    info.gameData->petHouseId = 3;
    // Returns the stored pet, not the local one, because ChangeCompanion needs a pointer into
    // userPetInfo.
    const auto give = [&](int32_t petId, int32_t step, int32_t exp, int32_t feeling) -> UserPetInfo& {
        // The talent is drawn for the grade of the pet's kind, so the grade is looked up before
        // the pet is made.
        UserPetInfo pet = MakePet(context, petId, DrawTalent(KindOf({.petId = petId}).PetGrade));
        pet.evolutionStep = step;
        pet.petExp = exp;
        pet.petGFPoint = feeling;
        return info.userPetInfo.Set(pet.petUid, pet);
    };
    give(5, 1, 3120, 1200);
    give(8, 4, 5000, 3400);
    give(1, 2, 300, -1000);
    ChangeCompanion(context, &give(3, 1, 3110, 500));
}

const StartsWith pets(Account::Rich, GivePets);

const Rules rules{DoDefaultAction, GiveFood,  GiveFoods, PassPetFoodCoolTime, EvolvePet,         ChangePetName,
                  LockPet,         UnLockPet, EquipPet,  ExpendPetHouse,      ConfirmExplorePet, PutFood,
                  CatchPet,        KeepPet,   ReleasePet};

}  // namespace
