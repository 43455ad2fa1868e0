// The analytics reports about pets.
#include "game/analytics/TallyPlayManager.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_PetHouseExpend.h"
#include "generated/enums/TPEntity.h"
#include "generated/net/pet.h"

namespace {

constexpr const char* where_to_category_slug_givefood = "먹이주기";
constexpr const char* where_to_category_slug_expendpet = "스타펫 하우스";
constexpr const char* where_to_slug_expendpet = "스타펫 하우스 확장";
constexpr const char* custom_ability_slug_evolve = "진화";
constexpr const char* where_to_category_slug_sendcenter = "센터 보내기";
constexpr const char* from_category_slug_explorepet = "물어오기";
constexpr const char* where_to_category_slug_petfood = "먹이 놓기";
constexpr const char* where_to_slug_petfood = "먹이 놓기";
constexpr const char* where_to_slug_getpet = "보관하기";

// The name of a pet, or none if DBC_PetData has no row for the pet.
std::optional<std::string> NameOf(int32_t petId) {
    const Row<DBC_PetData> row = DBC_PetData::GetData(petId, true);
    return row ? std::optional<std::string>(row->GetPetName()) : std::nullopt;
}

// An empty box gives no name, and neither does a pet without a row. A caller that got a name
// therefore knows that the box holds a pet.
std::optional<std::string> NameOf(const Box<UserPetInfo>& pet) { return pet ? NameOf(pet->petId) : std::nullopt; }

}  // namespace

void TallyPlayManager::TPStashPet_ExplorePet(const ConfirmExplorePetRes& res) {
    const auto pet = NameOf(res.changedUserPetInfo);
    if (!pet) return;
    TPStash_GetItem(res.rewardItemInfo, {TPEntity::GetMaterial, from_category_slug_explorepet, *pet});
    UploadData();
}

void TallyPlayManager::TPStashPet_PassFoodCoolTime(const PassPetFoodCoolTimeRes& res, const UserMoney& adjustMoney) {
    const auto pet = NameOf(res.changedUserPetInfo);
    if (!pet) return;
    TPStash_UseCurrency(adjustMoney, {TPEntity::ChangeCustomAbility, where_to_category_slug_givefood, *pet});
    UploadData();
}

// The response gives the two house ids, and the price is read from the row of the new size. The
// ids themselves serve as the new and the old value of the ability.
void TallyPlayManager::TPStashPet_ExpandPetHouse(const ExpendPetHouseRes& res) {
    const Row<DBC_PetHouseExpend> size = DBC_PetHouseExpend::GetData(res.afterPetHouseId, false);
    if (!size) return;
    TPStash_UseCurrencyByPriceType(
        size->PetHouseBuyPriceType, float(size->PetHouseBuyPriceValue),
        {TPEntity::ChangeCustomAbility, where_to_category_slug_expendpet, where_to_slug_expendpet});
    TPStash_ChangeCustomAbility(where_to_slug_expendpet, where_to_category_slug_expendpet, res.afterPetHouseId,
                                res.beforePetHouseId);
    UploadData();
}

// Wraps the pet in a list of one, so that both methods report a feeding in the same way.
void TallyPlayManager::TPStashPet_GiveFood(int32_t foodItemId, const UserPetInfo& fedPet) {
    TPStashPet_GiveFoods(foodItemId, {fedPet});
}

void TallyPlayManager::TPStashPet_GiveFoods(int32_t foodItemId, const List<UserPetInfo>& fedPets) {
    for (const UserPetInfo& fed : fedPets) {
        const auto pet = NameOf(fed.petId);
        if (!pet) return;
        // One unit of food per pet, with the pet as the slug: feeding three pets stashes three
        // entries of 1, not one entry of 3.
        TPStash_UseItem(foodItemId, 1, {TPEntity::ChangeCustomAbility, where_to_category_slug_givefood, *pet});
    }
    UploadData();
}

void TallyPlayManager::TPStashPet_EquipPet(const Dict<int64_t, UserPetInfo>& changedUserPetInfoMap) {
    // The key is unused, since the pet itself is passed on. One upload follows the whole map, even
    // an empty one.
    for (const auto& [petUid, pet] : changedUserPetInfoMap) TPStash_EquipPet(pet);
    UploadData();
}

void TallyPlayManager::TPStashPet_EvolvePet(const EvolvePetRes& res, const UserMoney& adjustMoney) {
    const auto pet = NameOf(res.changedUserPetInfo);
    if (!pet) return;
    // The box can be dereferenced because a name was found. The response holds the step after
    // evolving, so a pet that went from 2 to 3 is reported with 3 as the new value and 2 as the
    // old one.
    const int32_t step = res.changedUserPetInfo->evolutionStep;
    TPStash_ChangeCustomAbility(custom_ability_slug_evolve, *pet, step, step - 1);
    TPStash_DissItemModified(res.stackItemInventory);
    TPStash_UseCurrency(adjustMoney, {TPEntity::ChangeCustomAbility, custom_ability_slug_evolve, *pet});
    UploadData();
}

// Releasing a pet that has only just been caught is not reported as a dismissal.
void TallyPlayManager::TPStashPet_DismissPet(const ReleasePetRes& res) {
    const auto pet = NameOf(res.removedPetId);
    if (!pet) return;
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDPet> caught = me ? me->PetHouse->TempPet() : nullptr;
    // The uids are compared because a pet id can't tell two pets of the same kind apart. TempPet
    // must still hold the caught pet at this point, so it must not be cleared before this call.
    // Without a user or such a pet, the dismissal is reported. The rewards below are reported in
    // both cases.
    if (!caught || caught->PetUid != res.removedPetUid) TPStash_DismissPet(*pet, 1);
    const TPSource source{TPEntity::DismissPet, where_to_category_slug_sendcenter, *pet};
    TPStash_GetItem(res.defaultRewardItemMap, source);
    TPStash_GetItem(res.rewardRareItemMap, source);
    UploadData();
}

void TallyPlayManager::TPStashSquare_PutPetFood(const PutFoodReq& req) {
    // This report names no pet, so the slug is a fixed text, unlike in the feeding reports.
    TPStash_UseItem(req.foodItemId, float(req.foodItemCliCnt),
                    {TPEntity::GetPet, where_to_category_slug_petfood, where_to_slug_petfood});
    UploadData();
}

void TallyPlayManager::TPStashSquare_CatchPet(const UserPetInfo& petInfo) {
    const auto pet = NameOf(petInfo.petId);
    if (!pet) return;
    // The entity is the same as for putting out food, so the food spent and the pets gained both
    // fall under GetPet.
    TPStash_GetPet(petInfo.petId, 1, {TPEntity::GetPet, where_to_slug_getpet, *pet});
    UploadData();
}
