// Data for the window VtUIWindowPetCare: the pet, and the times until the pet can be stroked and fed again. Pet() is
// null while the window feeds several pets at once.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDPet;
struct DBC_PetDefaultAction;

class CDPetCare final : public Context, public SharedContext<CDPetCare> {
    CLASS_TYPE(CDPetCare)

public:
    void InitPetData(std::shared_ptr<CDPet> pet, int32_t petDefaultActionId);
    // Called in every frame in which the window is shown.
    void UpdateTimeText();
    void UpdateGFPoint();

    const std::shared_ptr<CDPet>& Pet() const { return mPet; }
    bool IsFor(int64_t petUid) const;
    bool IsCoolTimeFood() const;
    // The table row for stroking a pet, or null if there is none.
    Row<DBC_PetDefaultAction> PetDefaultAction() const;

    OBSERVABLE(bool, IsMultiPetCare, false)
    OBSERVABLE(bool, IsEmptyFood, false)
    OBSERVABLE(bool, IsShowGFPoint, false)  // stroking the pet now would raise its affection
    OBSERVABLE(bool, IsCoolTimeDefaultAct, false)
    OBSERVABLE(Text, DefaultActCoolTimeText, "")
    OBSERVABLE(int32_t, DefaultActCoolTimeCur, 0)
    OBSERVABLE(int32_t, DefaultActCoolTimeMax, 0)
    OBSERVABLE(int32_t, DefaultActGFPoint, 0)
    OBSERVABLE(Text, FoodCoolTimeText, "")
    OBSERVABLE(int32_t, ResetFoodCoolTimePrice, 0)
    OBSERVABLE(bool, IsShowPetCareIcon, false)
    OBSERVABLE(bool, IsShowPetActionIcon, false)

private:
    std::shared_ptr<CDPet> mPet;
    int32_t PetDefaultActionId = 0;
};
