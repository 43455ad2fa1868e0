/*
 * Keeps the player's pets in step with the server's records and derives from them what windows
 * show about the house and the equipped pet. A full record empties the house and refills it, while
 * single records add, change or delete one pet. Each of these paths ends in UpdateEquipPet, which
 * finds the equipped pet again and updates its buff and the slot counts. TempPet is held outside
 * PetList, so searches and counts pass over it.
 */
#include "game/pet/house/CDPetHouse.h"

#include "game/pet/house/CDPet.h"
#include "generated/data/DBC_PetBuffPresetData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_PetHouseExpend.h"
#include "generated/net/dbprogress.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"

DESCRIBE(CDPetHouse, Context, OBSERVED(mPetHouseId), OBSERVED(IsPetHouseSlotExpend), OBSERVED(CurPetHouseSlotCount),
         OBSERVED(PetHouseSlotCount), OBSERVED(EnoughtInventoryType), OBSERVED(IsEquipPet), OBSERVED(IsHaveTempPet),
         OBSERVED(EnableEvolution), OBSERVED(IsShowBuffType1), OBSERVED(IsShowBuffType2), OBSERVED(EquipPetBuffText),
         OBSERVED(EquipPetCraftingCount), OBSERVED(PetCraftingBuffText), OBSERVED(IsShowCraftingBuffOnlyText))

CDPetHouse::CDPetHouse() = default;
CDPetHouse::~CDPetHouse() = default;

void CDPetHouse::SetByDB(const UserInfo& userInfo, const UserGameData& gameData) {
    // Without clearing first, Add would refuse every pet that is already in the list and so keep
    // its old values.
    Clear();
    SetmPetHouseId(gameData.petHouseId);
    for (const auto& [petUid, pet] : userInfo.userPetInfo) AddPet(pet);
    // Add does this for each new pet, but a record without pets would otherwise leave the former
    // mEquipPetUid in place.
    UpdateEquipPet();
}

void CDPetHouse::SetByDB(const VtDBPetHouse& record) {
    Clear();
    SetmPetHouseId(record.PetHouseId);
    for (const auto& [petUid, pet] : record.PetDic) AddPet(pet);
    UpdateEquipPet();
}

// Removes all pets, including TempPet.
void CDPetHouse::Clear() {
    // The list is emptied before the loop, so anything that StopTimers sets off no longer finds
    // these pets. mEquipPetUid isn't reset here, which is why callers finish with UpdateEquipPet.
    for (const std::shared_ptr<CDPet>& pet : std::exchange(PetList, {})) pet->StopTimers();
    SetTempPet(nullptr);
}

template <class Record>
bool CDPetHouse::Add(const Record& record) {
    // The two record types spell their fields differently, so the record is loaded into a CDPet
    // before its id is checked. That has already started countdowns, and a duplicate must stop
    // them.
    auto pet = std::make_shared<CDPet>();
    pet->SetByDB(record);
    if (GetPet(pet->PetUid)) {
        pet->StopTimers();
        return false;
    }
    if (pet->IsTemp)
        SetTempPet(std::move(pet));
    else
        PetList.push_back(std::move(pet));
    UpdateEquipPet();
    return true;
}

template <class Record>
bool CDPetHouse::Change(const Record& record) {
    int64_t petUid = 0;
    // The choice is made at compile time, so the branch that names a field missing from this
    // record type is never compiled.
    if constexpr (requires { record.petUid; })
        petUid = record.petUid;
    else
        petUid = record.PetUid;
    const std::shared_ptr<CDPet> pet = GetPet(petUid);
    if (!pet) return false;
    // The existing object is updated, so pointers to this pet held elsewhere stay valid and see
    // the new values.
    pet->SetByDB(record);
    UpdateEquipPet();
    return true;
}

// The templates are defined here but called from inline methods in the header. Without these lines
// other source files wouldn't link, and a further record type needs its own pair.
template bool CDPetHouse::Add(const UserPetInfo&);
template bool CDPetHouse::Add(const VtDBPet&);
template bool CDPetHouse::Change(const UserPetInfo&);
template bool CDPetHouse::Change(const VtDBPet&);

bool CDPetHouse::DelPet(int64_t petUid) {
    // This copy of the pointer keeps the pet alive until the method ends, even after it has left
    // the list.
    const std::shared_ptr<CDPet> pet = GetPet(petUid);
    if (!pet) return false;
    pet->StopTimers();
    std::erase(PetList, pet);
    UpdateEquipPet();
    return true;
}

std::shared_ptr<CDPet> CDPetHouse::GetPet(int64_t petUid) const {
    const auto pet = std::ranges::find(PetList, petUid, &CDPet::PetUid);
    return pet == PetList.end() ? nullptr : *pet;
}

// The pet is looked up by id on each call, and an id of 0 means that no pet is equipped.
std::shared_ptr<CDPet> CDPetHouse::GetEquipPet() const { return mEquipPetUid == 0 ? nullptr : GetPet(mEquipPetUid); }

std::vector<std::shared_ptr<CDPet>> CDPetHouse::GetPetList() const {
    std::vector<std::shared_ptr<CDPet>> pets;
    // UpdatePetHouseSlotCount counts by the same condition, so both must change together.
    std::ranges::copy_if(PetList, std::back_inserter(pets), [](const auto& pet) { return !pet->IsEquip(); });
    return pets;
}

void CDPetHouse::GetEffectBuffPresetDataIDList(List<int32_t>& ids) const {
    const std::shared_ptr<CDPet> pet = GetEquipPet();
    if (pet && pet->PetData() && !pet->PetData()->PBPBuffTypeEffName.empty()) ids.push_back(pet->PetId);
}

void CDPetHouse::UpdatePetTakePareHEState(const List<int64_t>& petUids, bool isTaking) {
    for (const int64_t petUid : petUids)
        if (const std::shared_ptr<CDPet> pet = GetPet(petUid)) pet->IsTakePareHE = isTaking;
}

void CDPetHouse::SetTempPet(std::shared_ptr<CDPet> pet) {
    // Setting the same pet again must not stop its countdowns, hence the comparison.
    if (mTempPet && mTempPet != pet) mTempPet->StopTimers();
    mTempPet = std::move(pet);
    SetIsHaveTempPet(mTempPet != nullptr);
}

void CDPetHouse::SetmPetHouseId(const int32_t& id) {
    mPetHouseIdProperty.Set(id);
    // The house can grow if the next id has a row: house 3 can if there is a row 4. The id is
    // stored first because UpdatePetHouseSlotCount reads it.
    SetIsPetHouseSlotExpend(DBC_PetHouseExpend::GetData(id + 1, false) != nullptr);
    UpdatePetHouseSlotCount();
}

// Finds the first pet whose IsEquip is true, and updates all values that depend on the equipped pet.
void CDPetHouse::UpdateEquipPet() {
    const auto equipped = std::ranges::find_if(PetList, [](const auto& pet) { return pet->IsEquip(); });
    mEquipPetUid = equipped == PetList.end() ? 0 : (*equipped)->PetUid;
    SetIsEquipPet(mEquipPetUid > 0);
    if (IsEquipPet()) {
        UpdateEquipPetBuff(**equipped);
    } else {
        SetIsShowBuffType1(false);
        SetIsShowBuffType2(false);
    }
    // Equipping a pet frees its slot and unequipping it takes one, so the counts follow each
    // change.
    UpdatePetHouseSlotCount();
}

void CDPetHouse::UpdateEquipPetBuff(const CDPet& pet) {
    using enum Type_PetBuffType;
    const Type_PetBuffType kind = pet.GetPetBuffType();
    SetIsShowBuffType1(kind == GETITEMEACHTIME || kind == GETITEMANDCRAFT);
    SetIsShowBuffType2(kind == CRAFTCOUNTMAX || kind == GETITEMANDCRAFT || kind == PET_FARMTIME_PERCENTAGE);
    // The preset is shown whatever the pet's mood. CDPet::GetActiveBuff is what withholds the buff
    // of an angry pet.
    UpdatePetBuffInfo(pet.GetPetBuffPresetId(0));
}

void CDPetHouse::UpdatePetBuffInfo(int32_t presetId) {
    using enum Type_PetBuffType;
    const Row<DBC_PetBuffPresetData> preset = GetPetBuff(presetId);
    // A missing preset becomes Max, which fails the comparisons below. The unchecked uses of
    // preset therefore run only when it isn't null.
    const auto kind = preset ? Type_PetBuffType(preset->PBPBuffType) : Max;
    PetBuffItemList.clear();
    if (kind == GETITEMEACHTIME || kind == GETITEMANDCRAFT)
        for (const auto& [itemId, count] : GetPetFinds(*preset))
            PetBuffItemList.push_back({.ItemId = itemId, .ItemCnt = count});
    SetEquipPetCraftingCount(kind == CRAFTCOUNTMAX || kind == GETITEMANDCRAFT ? preset->AddCraftCount : 0);
    SetPetCraftingBuffText(kind == PET_FARMTIME_PERCENTAGE ? preset->GetPBPName() : Text(""));
    SetEquipPetBuffText(preset ? preset->GetPBPName() : Text(""));
    // Reads the count that was set just above, so it has to come after it.
    SetIsShowCraftingBuffOnlyText(EquipPetCraftingCount() < 1);
}

void CDPetHouse::UpdatePetHouseSlotCount() {
    // Neither the equipped pet nor TempPet takes a slot. In a house of 10 slots, 10 pets with one
    // equipped fill 9 and leave room, while an eleventh fills the last slot and gives
    // LackInventory.
    SetCurPetHouseSlotCount(int32_t(std::ranges::count_if(PetList, [](const auto& pet) { return !pet->IsEquip(); })));
    // If the house has no row, the earlier number of slots stays.
    if (const Row<DBC_PetHouseExpend> size = DBC_PetHouseExpend::GetData(mPetHouseId(), mPetHouseId() > 0))
        SetPetHouseSlotCount(size->PetHouseSlotNum);
    SetEnoughtInventoryType(PetHouseSlotCount() - CurPetHouseSlotCount() < 1 ? Type_EnoughInventory::LackInventory
                                                                             : Type_EnoughInventory::EnoughInventory);
}
