/*
 * Turns a server record into the state of one pet and keeps that state current while its
 * countdowns run. Both SetByDB overloads copy a record and end in Refresh, which derives the
 * level, mood and texts and restarts the countdowns. When a countdown runs out, its callback
 * informs the pet care window, shows a balloon or lowers the pet's affection. Affection decides
 * whether the pet is angry, and UpdateAngry carries a change of mood over to the exploring and to
 * the figure on the field.
 */
#include "game/pet/house/CDPet.h"

#include "core/settings/VtServerConstants.h"
#include "core/state/VtNetworkState.h"
#include "engine/base/Format.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/pet/care/CDPetCare.h"
#include "game/pet/care/VtUIWindowPetCare.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_PetBuffInfo.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_PetGoodFeelingTable.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/net/dbprogress.h"
#include "generated/net/pet.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(CDPetTimer, CDTimer)
DESCRIBE(CDPet, Context, OBSERVED(PetName), OBSERVED(PetEvolutionStep), OBSERVED(PetGFPoint), OBSERVED(IsEquip),
         OBSERVED(IsLocked), OBSERVED(IsMaxLv), OBSERVED(IsMaxEvolution), OBSERVED(PetLvText), OBSERVED(LevelLabel),
         OBSERVED(PetExpCur), OBSERVED(PetExpMax), OBSERVED(PetGFPointCur), OBSERVED(PetGFPointMax),
         OBSERVED(PetGFName), OBSERVED(PetGFDesc), OBSERVED(PetStatusType), OBSERVED(PetGFSpriteName),
         OBSERVED(PetGFAtlasType), OBSERVED(PetGradeSpriteName), OBSERVED(PetGradeAtlasType), FIELD(PetExploreTimer),
         FIELD(PetDefaultActTimer), FIELD(PetFoodTimer), FIELD(PetGFPointCheckTimer))

namespace {

using std::chrono::seconds;

// While a pet follows the player, it loses NeglectLoss points of affection every NeglectPeriod seconds.
int32_t NeglectPeriod() { return IsLive() ? VtServerConstants::Get().PET_GF_POINT_DECREASE_TIME() : 3600; }
// Where IsLive() is false, a pet loses 10 points an hour, whatever the server's constants say. A
// period or loss of zero or less turns neglect off: Refresh then pauses the countdown, and its
// callback returns at once.
int32_t NeglectLoss() { return IsLive() ? VtServerConstants::Get().PET_GF_POINT_DECREASE_POINT() : 10; }

}  // namespace

void CDPetTimer::InitTimer(Date completeTime, _OnCompleteCallBack callback, bool isPause) {
    IsPause = isPause;
    // A paused countdown keeps its earlier callback and end time, because the new ones are dropped
    // here.
    if (isPause) return;
    // The callback is stored before the countdown starts, so that OnCompleteTimer can't run an
    // outdated one.
    OnCompleteCallBack = std::move(callback);
    CDTimer::InitTimer(VtNetworkState::CalculateServerUtcNow(), completeTime);
}

void CDPetTimer::OnCompleteTimer() { OnCompleteCallBack(); }

// Refresh restarts these same four objects and doesn't replace them, so whoever holds one of the
// pointers sees the new times.
CDPet::CDPet()
    : PetExploreTimer(std::make_shared<CDPetTimer>()),
      PetDefaultActTimer(std::make_shared<CDPetTimer>()),
      PetFoodTimer(std::make_shared<CDPetTimer>()),
      PetGFPointCheckTimer(std::make_shared<CDPetTimer>()) {}

void CDPet::SetByDB(const UserPetInfo& record) {
    PetUid = record.petUid;
    PetId = record.petId;
    PetBuffId = record.buffId;
    mPetExp = record.petExp;
    FreeChangeNameTime = record.freeChangeNameTime;
    DefaultActExpireTime = Date::FromUnixMilliseconds(record.defaultActExpireTime);
    FoodItemId = record.foodItemId;
    FoodExpireTime = Date::FromUnixMilliseconds(record.foodExpireTime);
    EvolutionStepAtExplore = record.evStepAtExplore;
    ExploreStartTime = Date::FromUnixMilliseconds(record.exploreStartTime);
    ExploreTermSec = record.exploreTermSec;
    OriginStackCount = record.originStackCount;
    ExploreStackCount = record.exploreStackCount;
    // The record holds the time of the last check, and the field holds the next one. With a period
    // of 3600 seconds, a check at 12:00 makes the next one due at 13:00.
    GFPointCheckTime = Date::FromUnixMilliseconds(record.gfPointCheckTime) + seconds(NeglectPeriod());
    IsTemp = record.isTemp;
    IsTakePareHE = record.isTakePartHE;
    SetPetName(record.petName);
    SetPetEvolutionStep(record.evolutionStep);
    SetPetGFPoint(record.petGFPoint);
    SetIsEquip(record.isEquip);
    SetIsLocked(record.isLocked);
    // Refresh must come last, since it reads the experience, evolution step, affection, IsEquip
    // and times stored above.
    Refresh();
}

// Unlike the other overload, this one leaves IsTakePareHE as it was, and its times are already
// Dates.
void CDPet::SetByDB(const VtDBPet& record) {
    PetUid = record.PetUid;
    PetId = record.PetId;
    PetBuffId = record.PetBuffId;
    mPetExp = record.PetExp;
    FreeChangeNameTime = record.FreeChangeNameTime;
    DefaultActExpireTime = record.DefaultActExpireTime;
    FoodItemId = record.FoodItemId;
    FoodExpireTime = record.FoodExpireTime;
    EvolutionStepAtExplore = record.EvolutionStepAtExplore;
    ExploreStartTime = record.ExploreStartTime;
    ExploreTermSec = record.ExploreTermSec;
    OriginStackCount = record.OriginStackCount;
    ExploreStackCount = record.ExploreStackCount;
    GFPointCheckTime = record.GFPointCheckTime + seconds(NeglectPeriod());
    IsTemp = record.IsTemp;
    SetPetName(record.PetName);
    SetPetEvolutionStep(record.PetEvolutionStep);
    SetPetGFPoint(record.PetGFPoint);
    SetIsEquip(record.IsEquip);
    SetIsLocked(record.IsLocked);
    Refresh();
}

void CDPet::Refresh() {
    // A pet without a name of its own gets the name in its PetData row. SetByDB stores the
    // record's name first, so this is decided anew for each record.
    if (PetName().empty() && PetData()) SetPetName(PetData()->GetPetName());
    SetIsMaxEvolution(PetEvolutionStep() == PET_EVOLUTION_STEP_MAX);
    // The grade is padded to two digits: grade 3 gives icon_pet_grade_03.
    SetPetGradeSpriteName(Format("icon_pet_grade_{0:00}", PetGrade()));
    UpdatePetLv();

    const bool explores = IsEquip() && ExploreStartTime.Year() > 2000;
    if (!explores) {
        isCompleteExplore = false;
        PetExploreTimer->IsPause = true;
    }
    // An angry pet's exploring isn't started below, so it stays paused. Once a record shows the
    // pet in a better mood, the countdown starts with the end time from that record: a start at
    // 10:00 and a term of 1800 seconds end at 10:30.
    UpdateAngry();
    if (explores && !IsAngry())
        PetExploreTimer->InitTimer(ExploreStartTime + seconds(ExploreTermSec), {this, &CDPet::OnExploreCompleteTimer},
                                   false);
    PetDefaultActTimer->InitTimer(DefaultActExpireTime, {this, &CDPet::OnDefaultActCompleteTimer}, !IsEquip());
    // Food runs out whether or not the pet is equipped, while the other three countdowns need an
    // equipped pet.
    PetFoodTimer->InitTimer(FoodExpireTime, {this, &CDPet::OnFoodCompleteTimer}, false);
    const bool isNeglected = NeglectPeriod() > 0 && NeglectLoss() > 0;
    PetGFPointCheckTimer->InitTimer(GFPointCheckTime, {this, &CDPet::OnGFPointCheckCompleteTimer},
                                    !IsEquip() || !isNeglected);
    UpdateGFPoint();
}

// CDPetHouse calls this before it lets go of a pet: when it deletes, clears or replaces one, or
// refuses a duplicate.
void CDPet::StopTimers() {
    for (const auto& timer : {PetExploreTimer, PetDefaultActTimer, PetFoodTimer, PetGFPointCheckTimer})
        timer->SetRealRemainTime(0);
}

// The result can be null, even for a positive PetId, so callers have to check it, as PetGrade and
// Refresh do.
Row<DBC_PetData> CDPet::PetData() const { return PetId > 0 ? DBC_PetData::GetData(PetId, false) : nullptr; }

Row<DBC_PetBuffInfo> CDPet::PetBuffInfo() const {
    return PetBuffId > 0 ? DBC_PetBuffInfo::GetData(PetBuffId, false) : nullptr;
}

int32_t CDPet::PetGrade() const { return PetData() ? PetData()->PetGrade : 1; }

Type_PetBuffType CDPet::GetPetBuffType() const {
    // Max stands for "no buff" here, and CDPetHouse relies on it matching none of the real kinds.
    return PetBuffInfo() ? PetBuffInfo()->PetBuffType : Type_PetBuffType::Max;
}

int32_t CDPet::GetPetBuffPresetId(int32_t addEvolutionStep) const {
    // The leading :: is needed to reach the free function, which this method's name hides. For a
    // pet at step 2, an argument of 1 asks for the preset of step 3.
    return ::GetPetBuffPresetId(PetBuffId, PetEvolutionStep() + addEvolutionStep);
}

Row<DBC_PetBuffPresetData> CDPet::GetActiveBuff() const {
    return IsAngry() ? nullptr : GetPetBuff(GetPetBuffPresetId(0));
}

bool CDPet::IsRemainExpireTimeFood() const {
    // Compares with the server's clock directly, without PetFoodTimer. Food with half a second
    // left already counts as used up.
    return FoodExpireTime - VtNetworkState::CalculateServerUtcNow() >= seconds(1);
}

void CDPet::UpdatePetLv() {
    // The level depends on the grade and evolution step as well as on experience, so it has to be
    // worked out again when any of them changes.
    const PetLevel level = GetPetLevel(mPetExp, PetGrade(), PetEvolutionStep());
    PetLv = PetRealLv = level.level;
    SetPetExpCur(level.gained);
    SetPetExpMax(level.needed);
    SetIsMaxLv(level.isTop);
    SetPetLvText(level.isTop ? "MAX" : std::to_string(PetLv));
    SetLevelLabel(level.isTop ? PetLvText() : Text("Lv" + PetLvText()));
}

void CDPet::UpdateGFPoint() {
    const int32_t points = PetGFPoint();
    for (const Row<DBC_PetGoodFeelingTable> row : DBC_PetGoodFeelingTable::GetAll()) {
        // Both ends of a row's range are inclusive, and the first match wins. If no row matches,
        // the earlier name and description stay.
        if (points < row->PetGFMinValue || points > row->PetGFMaxValue) continue;
        SetPetGFName(row->GetPetGFName());
        SetPetGFDesc(row->GetPetGFDesc());
        break;
    }
    const PetFeelings range = GetPetFeelings();
    // The progress is counted from the lowest possible affection, not from the start of the
    // matching row. If the whole range were 100 to 300, 150 points would show as 50 of 200.
    SetPetGFPointCur(points - range.PetGFMinPoint);
    SetPetGFPointMax(range.PetGFMaxPoint - range.PetGFMinPoint);
    SetPetStatusType(IsAngry() ? Type_PetStatus::Bad : Type_PetStatus::Good);
    SetPetGFSpriteName(IsAngry() ? "icon_property_NPClike_01" : "icon_property_NPClike");
}

void CDPet::UpdateAngry() {
    // True only on the step from calm to angry, because exchange stores the new mood and returns
    // the old one. A new CDPet starts as calm, so a first record with an angry pet counts as such
    // a step.
    const bool becomesAngry = !std::exchange(wasAngry, IsAngry()) && IsAngry();
    if (becomesAngry) {
        PetExploreTimer->IsPause = true;
        isCompleteExplore = false;
    }
    // Only the equipped pet has a figure and a balloon on the field, so the mood of another pet
    // must not reach them.
    if (!IsEquip()) return;
    if (becomesAngry)
        if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
            balloons->RemoveBalloon(Ref_BalloonIconType::PETBUFFGETITEM);
    if (VtPetAICtrl* onField = VtPetManager::MyPetAICtrl.Get()) onField->SetIsPetAngry(IsAngry());
}

void CDPet::OnExploreCompleteTimer() {
    // The flag is set even if the pet isn't equipped. While it is still set, further calls end
    // here and show no second balloon.
    if (std::exchange(isCompleteExplore, true) || !IsEquip()) return;
    if (VtPetManager* pets = VtPetManager::Get()) pets->ShowExploreBallon(PetUid);
}

void CDPet::OnDefaultActCompleteTimer() {
    // The window may be closed or show another pet, and then nobody needs to be told.
    VtUIWindowPetCare* care = CDPetCare::Get()->IsFor(PetUid) ? VtUIMode::WindowPetCare().IfShown() : nullptr;
    if (care) care->OnEndDefaultAction();
}

void CDPet::OnFoodCompleteTimer() {
    VtUIWindowPetCare* care = CDPetCare::Get()->IsFor(PetUid) ? VtUIMode::WindowPetCare().IfShown() : nullptr;
    if (care) care->OnEndGiveFood();
}

// Lowers the pet's affection once for each period that has passed. If the player was away, there may be many periods.
void CDPet::OnGFPointCheckCompleteTimer() {
    const int32_t period = NeglectPeriod(), loss = NeglectLoss();
    if (period <= 0 || loss <= 0) return;
    // Our estimate of the server's time may lie slightly before the due time. The lower limit of
    // zero then still yields exactly one period.
    const TimeSpan late = std::max(TimeSpan(0), VtNetworkState::CalculateServerUtcNow() - GFPointCheckTime);
    const int64_t periods = 1 + late / seconds(period);
    // Moving on by whole periods keeps the rhythm and puts the next check in the future. With
    // hourly checks, one due at 13:00 but handled at 15:30 counts 1 + 2 = 3 periods, and the next
    // is due at 16:00.
    GFPointCheckTime += periods * seconds(period);
    // This changes only the local value, which the next record overwrites.
    SetPetGFPoint(NeglectPet(PetGFPoint(), periods, loss));
    UpdateAngry();
    UpdateGFPoint();
    // At the lowest affection there is nothing left to lose, so the countdown rests until Refresh
    // starts it again.
    if (PetGFPoint() > GetPetFeelings().PetGFMinPoint)
        PetGFPointCheckTimer->InitTimer(GFPointCheckTime, {this, &CDPet::OnGFPointCheckCompleteTimer}, false);
}
