// The reports of pets.
#include "game/analytics/TallyPlayManager.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_PetHouseExpend.h"
#include "generated/enums/TPEntity.h"
#include "generated/net/pet.h"

namespace {

constexpr const char* feeding_category_slug = "먹이주기";
constexpr const char* pethouse_category_slug = "스타펫 하우스";
constexpr const char* expansion_slug = "스타펫 하우스 확장";
constexpr const char* evolution_slug = "진화";
constexpr const char* petcenter_category_slug = "센터 보내기";
constexpr const char* explore_category_slug = "물어오기";
constexpr const char* bait_slug = "먹이 놓기";
constexpr const char* keep_category_slug = "보관하기";

// None for a missing pet or one of an unknown kind.
std::optional<std::string> NameOf(int32_t petId) {
    const Row<DBC_PetData> row = DBC_PetData::GetData(petId, true);
    return row ? std::optional<std::string>(row->GetPetName()) : std::nullopt;
}

std::optional<std::string> NameOf(const Box<UserPetInfo>& pet) { return pet ? NameOf(pet->petId) : std::nullopt; }

}  // namespace

void TallyPlayManager::TPStashPet_ExplorePet(const ConfirmExplorePetRes& res) {
    const auto pet = NameOf(res.changedUserPetInfo);
    if (!pet) return;
    TPStash_GetItem(res.rewardItemInfo, {TPEntity::GetMaterial, explore_category_slug, *pet});
    UploadData();
}

void TallyPlayManager::TPStashPet_PassFoodCoolTime(const PassPetFoodCoolTimeRes& res, const UserMoney& adjustMoney) {
    const auto pet = NameOf(res.changedUserPetInfo);
    if (!pet) return;
    TPStash_UseCurrency(adjustMoney, {TPEntity::ChangeCustomAbility, feeding_category_slug, *pet});
    UploadData();
}

void TallyPlayManager::TPStashPet_ExpandPetHouse(const ExpendPetHouseRes& res) {
    const Row<DBC_PetHouseExpend> size = DBC_PetHouseExpend::GetData(res.afterPetHouseId, false);
    if (!size) return;
    TPStash_UseCurrencyByPriceType(size->PetHouseBuyPriceType, float(size->PetHouseBuyPriceValue),
                                   {TPEntity::ChangeCustomAbility, pethouse_category_slug, expansion_slug});
    TPStash_ChangeCustomAbility(expansion_slug, pethouse_category_slug, res.afterPetHouseId, res.beforePetHouseId);
    UploadData();
}

void TallyPlayManager::TPStashPet_GiveFood(int32_t foodItemId, const List<UserPetInfo>& fedPets) {
    for (const UserPetInfo& fed : fedPets) {
        const auto pet = NameOf(fed.petId);
        if (!pet) continue;
        TPStash_UseItem(foodItemId, 1, {TPEntity::ChangeCustomAbility, feeding_category_slug, *pet});
    }
    UploadData();
}

void TallyPlayManager::TPStashPet_EquipPet(const Dict<int64_t, UserPetInfo>& changedUserPetInfoMap) {
    for (const auto& [petUid, pet] : changedUserPetInfoMap) TPStash_EquipPet(pet);
    UploadData();
}

void TallyPlayManager::TPStashPet_EvolvePet(const EvolvePetRes& res, const UserMoney& adjustMoney) {
    const auto pet = NameOf(res.changedUserPetInfo);
    if (!pet) return;
    const int32_t step = res.changedUserPetInfo->evolutionStep;
    TPStash_ChangeCustomAbility(evolution_slug, *pet, step, step - 1);
    TPStash_DissItemModified(res.stackItemInventory);
    TPStash_UseCurrency(adjustMoney, {TPEntity::ChangeCustomAbility, evolution_slug, *pet});
    UploadData();
}

// Letting a caught pet go again is no farewell.
void TallyPlayManager::TPStashPet_DismissPet(const ReleasePetRes& res) {
    const auto pet = NameOf(res.removedPetId);
    if (!pet) return;
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDPet> caught = me ? me->PetHouse->TempPet() : nullptr;
    if (!caught || caught->PetUid != res.removedPetUid) TPStash_DismissPet(*pet, 1);
    const TPSource source{TPEntity::DismissPet, petcenter_category_slug, *pet};
    TPStash_GetItem(res.defaultRewardItemMap, source);
    TPStash_GetItem(res.rewardRareItemMap, source);
    UploadData();
}

void TallyPlayManager::TPStashSquare_PutPetFood(const PutFoodReq& req) {
    TPStash_UseItem(req.foodItemId, float(req.foodItemCliCnt), {TPEntity::GetPet, bait_slug, bait_slug});
    UploadData();
}

void TallyPlayManager::TPStashSquare_CatchPet(const UserPetInfo& petInfo) {
    const auto pet = NameOf(petInfo.petId);
    if (!pet) return;
    TPStash_GetPet(petInfo.petId, 1, {TPEntity::GetPet, keep_category_slug, *pet});
    UploadData();
}
