// The player's pets, and the equipped one that follows the player and lends its buff.
#pragma once

#include "engine/bind/Context.h"

class CDPet;
struct UserGameData;
struct UserInfo;
struct UserPetInfo;
struct VtDBPetHouse;

class CDPetHouse final : public Context {
    CLASS_TYPE(CDPetHouse)

public:
    void SetByDB(const UserInfo& userInfo, const UserGameData& gameData);
    void SetByDB(const VtDBPetHouse& record);
    bool AddPet(const UserPetInfo& pet);
    bool IsEquipPet() const { return GetEquipPet() != nullptr; }
    // Null when none is equipped.
    std::shared_ptr<CDPet> GetEquipPet() const;
    // Appends the equipped pet if it shows an effect.
    void GetEffectBuffPresetDataIDList(List<int32_t>& ids) const;

    OBSERVABLE(bool, IsHaveTempPet, false)  // a caught pet waits to be kept
    int32_t mPetHouseId = 0;                // its size: a row of PetHouseExpend
};
