// A pet that the player owns or has just caught. CDPet holds the values of the server's record, the texts and numbers
// that windows show, and four countdowns. CDPetHouse updates the pet when a reply has a new record.
#pragma once

#include "data/rules/PetMath.h"
#include "engine/base/Date.h"
#include "game/player/CDTimer.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/enums/Type_PetBuffType.h"
#include "generated/enums/Type_PetStatus.h"

struct DBC_PetBuffInfo;
struct DBC_PetData;
struct UserPetInfo;
struct VtDBPet;

// A countdown that calls back when it runs out. If isPause is true, InitTimer only pauses the countdown.
class CDPetTimer final : public CDTimer {
    CLASS_TYPE(CDPetTimer)

public:
    using _OnCompleteCallBack = Callback<>;

    void InitTimer(Date completeTime, _OnCompleteCallBack callback, bool isPause);
    bool HasTimeLeft() const { return RealRemainSeconds() > 0; }

protected:
    void OnCompleteTimer() override;

private:
    _OnCompleteCallBack OnCompleteCallBack;
};

class CDPet final : public Context {
    CLASS_TYPE(CDPet)

public:
    static constexpr int32_t PET_EVOLUTION_STEP_MAX = LastPetEvolutionStep;
    static constexpr int32_t PET_GF_POINT_GOOD_MIN = AngryPetPoints;

    void SetByDB(const UserPetInfo& record);
    void SetByDB(const VtDBPet& record);
    // Call this when the player no longer has the pet.
    void StopTimers();

    // An angry pet lends no buff and brings no items.
    bool IsAngry() const { return PetGFPoint() <= PET_GF_POINT_GOOD_MIN; }
    Type_PetBuffType GetPetBuffType() const;
    // The id of the buff preset that the pet has after `addEvolutionStep` more evolutions. 0 if there is none.
    int32_t GetPetBuffPresetId(int32_t addEvolutionStep) const;
    // The buff that the pet lends its owner while the pet is equipped. Null if the pet has no buff or is angry.
    Row<DBC_PetBuffPresetData> GetActiveBuff() const;
    int32_t PetGrade() const;  // 1 if PetData is null
    Row<DBC_PetData> PetData() const;
    Row<DBC_PetBuffInfo> PetBuffInfo() const;
    int32_t PetExp() const { return mPetExp; }

    // Each of these functions tells whether one countdown still has time left.
    bool IsCoolTimeExploreCheck() const { return PetExploreTimer->HasTimeLeft(); }
    bool IsCoolTimeDefaultAct() const { return PetDefaultActTimer->HasTimeLeft(); }
    bool IsCoolTimeFood() const { return PetFoodTimer->HasTimeLeft(); }
    bool IsCoolTimeGFPointCheck() const { return PetGFPointCheckTimer->HasTimeLeft(); }
    bool IsRemainExpireTimeFood() const;

    // Updates the texts and numbers that windows show about the pet's affection.
    void UpdateGFPoint();

    int64_t PetUid = 0;
    int32_t PetId = 0;               // a row of PetData
    int32_t PetBuffId = 0;           // a row of PetBuffInfo; 0 or less for none
    int64_t FreeChangeNameTime = 0;  // 0 while the next name change is free
    Date DefaultActExpireTime;
    int32_t FoodItemId = 0;
    Date FoodExpireTime;
    int32_t EvolutionStepAtExplore = 0;
    Date ExploreStartTime;  // the year 2000 or earlier if the pet isn't exploring
    int32_t ExploreTermSec = 0;
    int32_t OriginStackCount = 0, ExploreStackCount = 0;
    Date GFPointCheckTime;  // when the pet's affection next drops
    bool IsTemp = false;
    bool IsTakePareHE = false;       // the pet is away in the hot-air balloon
    bool isCompleteExplore = false;  // the pet has brought something
    int32_t PetLv = 1, PetRealLv = 1;

    // The pet's countdowns, whose remaining times appear in windows. The pointers are never null.
    std::shared_ptr<CDPetTimer> PetExploreTimer, PetDefaultActTimer, PetFoodTimer, PetGFPointCheckTimer;

    OBSERVABLE(Text, PetName, "")
    OBSERVABLE(int32_t, PetEvolutionStep, 1)
    OBSERVABLE(int32_t, PetGFPoint, 0)
    OBSERVABLE(bool, IsEquip, false)
    OBSERVABLE(bool, IsLocked, false)
    OBSERVABLE(bool, IsMaxLv, false)
    OBSERVABLE(bool, IsMaxEvolution, false)
    OBSERVABLE(Text, PetLvText, "")   // such as 15, or MAX
    OBSERVABLE(Text, LevelLabel, "")  // the level as players read it: Lv15 or MAX
    OBSERVABLE(int32_t, PetExpCur, 0)
    OBSERVABLE(int32_t, PetExpMax, 0)
    OBSERVABLE(int32_t, PetGFPointCur, 0)
    OBSERVABLE(int32_t, PetGFPointMax, 0)
    OBSERVABLE(Text, PetGFName, "")
    OBSERVABLE(Text, PetGFDesc, "")
    OBSERVABLE(Type_PetStatus, PetStatusType, Type_PetStatus::Good)
    OBSERVABLE(Text, PetGFSpriteName, "")
    OBSERVABLE(Type_AtlasType, PetGFAtlasType, Type_AtlasType::UIATLAS)
    OBSERVABLE(Text, PetGradeSpriteName, "")
    OBSERVABLE(Type_AtlasType, PetGradeAtlasType, Type_AtlasType::UIATLAS)

    CDPet();

private:
    // Called when a record from the server has been stored: updates all values that are derived from it.
    void Refresh();
    void UpdatePetLv();
    // Passes the pet's mood on to its figure on the field. A pet that has just become angry also stops exploring.
    void UpdateAngry();

    void OnExploreCompleteTimer();
    void OnDefaultActCompleteTimer();
    void OnFoodCompleteTimer();
    void OnGFPointCheckCompleteTimer();

    int32_t mPetExp = 0;
    bool wasAngry = false;
};
