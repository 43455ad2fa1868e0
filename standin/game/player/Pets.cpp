/*
 * Creates pets, lets the feeling of an equipped pet sink with time, and keeps track of what pets
 * find while exploring. Feelings and finds are not updated by a timer: they are worked out from
 * saved start times whenever they are needed. LookAfterPets writes the sunken feeling back and
 * ends the exploring of angry pets. StartExploring and StopExploring carry finished finds over
 * from one trip to the next.
 */
#include "standin/game/player/Pets.h"

#include "core/collections/VtKeyGenerator.h"
#include "data/rules/PetMath.h"
#include "generated/data/DBC_PetBuffInfo.h"
#include "generated/data/DBC_PetBuffPresetData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_PetHouseExpend.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"
#include "standin/game/Draw.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/PlayerState.h"

static void BuildPetHouse(RequestContext& context) {
    const Rows<DBC_PetHouseExpend> sizes = DBC_PetHouseExpend::GetAll();
    // If the table is empty, the id stays as it is; while it is 0, LookAfterPets tries again.
    if (!sizes.empty()) context.player.info->gameData->petHouseId = sizes[0]->PetHouseId;
}

static const StartsWith house(Account::New, BuildPetHouse);

int32_t DrawTalent(int32_t grade) {
    std::vector<int32_t> ids, weights;
    for (const Row<DBC_PetBuffInfo> talent : DBC_PetBuffInfo::GetAll()) {
        ids.push_back(talent->PetBuffId);
        // The weight is 1 for a suitable talent and 0 for others, so suitable ones are equally
        // likely. Others are still listed, because the drawn index must fit both vectors.
        weights.push_back(talent->PetBuffGrade == grade && !talent->PetRandomBuff);
    }
    return ids[Draw(weights)];
}

UserPetInfo MakePet(const RequestContext& context, int32_t petId, int32_t buffId) {
    UserPetInfo pet;
    pet.petUid = VtKeyGenerator::Instance().NewKey();
    pet.petId = petId;
    pet.evolutionStep = 1;
    pet.buffId = buffId;
    pet.gfPointCheckTime = pet.keepTime = context.now.ToUnixMilliseconds();
    return pet;
}

const UserPetInfo& GivePet(RequestContext& context, int32_t petId) {
    const Row<DBC_PetData> kind = DBC_PetData::GetData(petId, false);
    RefuseUnless(kind, Ref_CmdResult::NIMBO_NOTEXISTDATA);
    UserInfo& info = *context.player.info;
    // Both refusals come before the pet is made and stored, so a refused request adds no pet.
    RefuseUnless(HasRoomForPet(info), Ref_CmdResult::NOT_ENOUGH_USER_PET_SLOT);
    const UserPetInfo pet = MakePet(context, petId, DrawTalent(kind->PetGrade));
    return info.userPetInfo.Set(pet.petUid, pet);
}

bool HasRoomForPet(const UserInfo& info) {
    const Row<DBC_PetHouseExpend> house = DBC_PetHouseExpend::GetData(info.gameData->petHouseId, false);
    // An equipped or temporary pet takes no place in the house.
    const auto inside = std::ranges::count_if(
        info.userPetInfo, [](const auto& entry) { return !entry.second.isEquip && !entry.second.isTemp; });
    return house && inside < house->PetHouseSlotNum;
}

const UserPetInfo* FindEquippedPet(const UserInfo& info) {
    for (const auto& [petUid, pet] : info.userPetInfo)
        if (pet.isEquip) return &pet;
    return nullptr;
}

static int64_t CountNeglected(const UserPetInfo& pet, Date now) {
    if (!pet.isEquip) return 0;
    // Counts whole periods only, and gives 0 if the clock is behind the saved time.
    return std::max<int64_t>(0, (now.ToUnixMilliseconds() - pet.gfPointCheckTime) / 1000 / petNeglectSeconds);
}

int32_t FeelingOf(const UserPetInfo& pet, Date now) {
    // An update of the tables can raise the minimum above a pet's saved points.
    const int32_t points = std::max(pet.petGFPoint, GetPetFeelings().PetGFMinPoint);
    return NeglectPet(points, CountNeglected(pet, now), petNeglectPoints);
}

void LookAfterPets(RequestContext& context) {
    if (context.player.info->gameData->petHouseId == 0)
        BuildPetHouse(context);  // the account was made before the game had pets
    for (auto& [petUid, pet] : context.player.info->userPetInfo) {
        // Rounds up to the number of periods after which the pet is angry. With 25 points, a limit
        // of 10 and a loss of 4 per period, (25 - 10 + 3) / 4 = 4 periods, which leave 9 points.
        // This must be worked out before the points and the time below are overwritten.
        const int64_t untilAngry = (pet.petGFPoint - AngryPetPoints + petNeglectPoints - 1) / petNeglectPoints;
        const int64_t angryAt = pet.gfPointCheckTime + untilAngry * petNeglectSeconds * 1000;
        pet.petGFPoint = FeelingOf(pet, context.now);
        // Moves the time on by whole periods, so the begun period isn't lost: with periods of 600
        // seconds, 1500 seconds move it by 1200. FeelingOf has to run first, since it would find
        // no neglect after this step.
        pet.gfPointCheckTime += CountNeglected(pet, context.now) * petNeglectSeconds * 1000;
        if (pet.petGFPoint > AngryPetPoints) continue;
        // Finds count up to the moment when the pet became angry, not up to this request.
        StopExploring(pet, std::min(context.now, Date::FromUnixMilliseconds(angryAt)));
    }
}

void StartExploring(UserPetInfo& pet, Date now) {
    const Row<DBC_PetBuffPresetData> talent = GetPetBuff(pet.buffId, pet.evolutionStep);
    // The saved points are used here, not FeelingOf, so they have to be up to date when this is
    // called.
    const bool explores = talent && pet.isEquip && pet.petGFPoint > AngryPetPoints && !GetPetFinds(*talent).empty();
    pet.exploreStartTime = explores ? now.ToUnixMilliseconds() : 0;
    pet.exploreTermSec = explores ? talent->PBPBuffType1TermTime : 0;
    pet.originStackCount = explores ? talent->PBPBuffType1TermStack : 0;
    pet.evStepAtExplore = pet.evolutionStep;
    // Turns kept finds into time already spent. With 3 finds and a term of 600 seconds, the start
    // moves back by 1800 seconds, and CountFinds gives 3 at once. The kept count is set to 0 so
    // that it isn't used twice.
    if (explores) pet.exploreStartTime -= int64_t(std::exchange(pet.exploreStackCount, 0)) * pet.exploreTermSec * 1000;
}

void StopExploring(UserPetInfo& pet, Date time) {
    // Must come before the start time is cleared, as CountFinds gives 0 without one. The maximum
    // keeps the saved finds if the pet wasn't exploring.
    pet.exploreStackCount = std::max(pet.exploreStackCount, CountFinds(pet, time));
    pet.exploreStartTime = 0;
}

int32_t CountFinds(const UserPetInfo& pet, Date now) {
    if (pet.exploreStartTime == 0 || pet.exploreTermSec == 0) return 0;
    const int64_t rounds = (now.ToUnixMilliseconds() - pet.exploreStartTime) / 1000 / pet.exploreTermSec;
    // The limit is at least 1, even if the saved stack size is 0. With terms of 600 seconds and a
    // limit of 2, 2000 seconds make 3 rounds but only 2 finds.
    return int32_t(std::clamp<int64_t>(rounds, 0, std::max(1, pet.originStackCount)));
}
