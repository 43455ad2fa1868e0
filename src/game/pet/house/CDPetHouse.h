// All pets of the player (CDUser::PetHouse). The equipped pet follows the player and lends its buff. The other pets
// stay in the pet house. TempPet is a newly caught pet, until the player decides whether to keep it.
#pragma once

#include "engine/bind/Context.h"
#include "game/pet/house/PetBuffItem.h"
#include "game/player/ObservableWithSetter.h"
#include "generated/enums/Type_EnoughInventory.h"

class CDPet;
struct UserGameData;
struct UserInfo;
struct UserPetInfo;
struct VtDBPet;
struct VtDBPetHouse;

class CDPetHouse final : public Context {
    CLASS_TYPE(CDPetHouse)

public:
    CDPetHouse();
    ~CDPetHouse() override;

    void SetByDB(const UserInfo& userInfo, const UserGameData& gameData);
    void SetByDB(const VtDBPetHouse& record);

    // AddPet only adds new pets, and ChangePet only updates existing pets. Otherwise, they do nothing and return false.
    bool AddPet(const UserPetInfo& pet) { return Add(pet); }
    bool AddPet(const VtDBPet& pet) { return Add(pet); }
    bool ChangePet(const UserPetInfo& pet) { return Change(pet); }
    bool ChangePet(const VtDBPet& pet) { return Change(pet); }
    // These update pets with the records in a server's reply. If the reply has no record, nothing changes.
    template <class Record>
    bool ChangePet(const Box<Record>& pet) {
        return pet && ChangePet(*pet);
    }
    template <class Record>
    void ChangePetByList(const Dict<int64_t, Record>& pets) {
        for (const auto& [petUid, pet] : pets) ChangePet(pet);
    }
    template <class Record>
    void ChangePetInfoFromList(const List<Record>& pets) {
        for (const Record& pet : pets) ChangePet(pet);
    }
    bool DelPet(int64_t petUid);

    // These return null if there is no such pet. GetPet also finds the equipped pet, but not TempPet.
    std::shared_ptr<CDPet> GetPet(int64_t petUid) const;
    std::shared_ptr<CDPet> GetEquipPet() const;
    // All of the player's pets except for the equipped pet, in the order in which they came.
    std::vector<std::shared_ptr<CDPet>> GetPetList() const;
    // Appends the PetId of the equipped pet if this pet gives its owner a visible effect.
    void GetEffectBuffPresetDataIDList(List<int32_t>& ids) const;
    // Stores whether these pets are away on a trip in the hot-air balloon.
    void UpdatePetTakePareHEState(const List<int64_t>& petUids, bool isTaking);

    const std::shared_ptr<CDPet>& TempPet() const { return mTempPet; }
    void SetTempPet(std::shared_ptr<CDPet> pet);

    std::vector<std::shared_ptr<CDPet>> PetList;  // all that the player keeps, in the order in which they came
    std::vector<PetBuffItem> PetBuffItemList;     // what the equipped pet hands out
    int64_t mEquipPetUid = 0;

    OBSERVABLE_WITH_SETTER(int32_t, mPetHouseId, 0)  // a row of PetHouseExpend, which gives the house's size
    OBSERVABLE(bool, IsPetHouseSlotExpend, false)    // the house can still grow
    OBSERVABLE(int32_t, CurPetHouseSlotCount, 0)
    OBSERVABLE(int32_t, PetHouseSlotCount, 0)
    OBSERVABLE(Type_EnoughInventory, EnoughtInventoryType, Type_EnoughInventory::EnoughInventory)
    OBSERVABLE(bool, IsEquipPet, false)
    OBSERVABLE(bool, IsHaveTempPet, false)    // a caught pet waits until the player keeps or releases it
    OBSERVABLE(bool, EnableEvolution, false)  // set by the pet house's window
    // All values below describe the equipped pet's buff.
    OBSERVABLE(bool, IsShowBuffType1, false)  // the buff hands out items
    OBSERVABLE(bool, IsShowBuffType2, false)  // the buff helps with crafting or farming
    OBSERVABLE(Text, EquipPetBuffText, "")
    OBSERVABLE(int32_t, EquipPetCraftingCount, 0)
    OBSERVABLE(Text, PetCraftingBuffText, "")
    OBSERVABLE(bool, IsShowCraftingBuffOnlyText, false)

private:
    template <class Record>
    bool Add(const Record& pet);
    template <class Record>
    bool Change(const Record& pet);
    void Clear();
    void UpdateEquipPet();
    void UpdateEquipPetBuff(const CDPet& pet);
    void UpdatePetBuffInfo(int32_t presetId);
    void UpdatePetHouseSlotCount();

    std::shared_ptr<CDPet> mTempPet;
};
