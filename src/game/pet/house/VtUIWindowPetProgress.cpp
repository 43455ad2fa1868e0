/*
 * Keeps a marker over the player's pet and shows either its anger or the time left to explore. On
 * showing, the window hands the equipped pet to the shared CDPetProgress; on each update it
 * follows the pet, refreshes the countdown and lets UpdatePetInfo look for a change; on hiding, it
 * clears the pet.
 */
#include "game/pet/house/VtUIWindowPetProgress.h"

#include "engine/scene/Node.h"
#include "game/characters/VtObjectHandler.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDUser.h"

DESCRIBE(CDPetProgress, Context, OBSERVED(IsShowCoolTime), OBSERVED(IsShowBad), OBSERVED(CoolTimeText),
         OBSERVED(CoolTimeCur), OBSERVED(CoolTimeMax))
DESCRIBE(VtUIWindowPetProgress, VtUIWindowFieldPos, FIELD(Trip))

void CDPetProgress::InitPetData(std::shared_ptr<CDPet> pet) {
    mPet = std::move(pet);
    // Hides both marks first, because UpdatePetInfo returns early for a null pet and sets
    // IsShowCoolTime for only two buff types.
    SetIsShowBad(false);
    SetIsShowCoolTime(false);
    UpdatePetInfo(true);
    UpdateTimeText();
}

void CDPetProgress::UpdatePetInfo(bool isForced) {
    if (!mPet) return;
    const bool isExploring = mPet->IsCoolTimeExploreCheck();
    // Goes on when the countdown is visible but the exploring has ended, even at an unchanged
    // PetGFPoint; that pass hides the countdown, and later calls return here again.
    if (!isForced && mPet->PetGFPoint() == lastGFPoint && (!IsShowCoolTime() || isExploring)) return;
    SetIsShowBad(mPet->IsAngry());
    const Type_PetBuffType buff = mPet->GetPetBuffType();
    if (buff == Type_PetBuffType::GETITEMEACHTIME || buff == Type_PetBuffType::GETITEMANDCRAFT) {
        SetIsShowCoolTime(!IsShowBad() && isExploring);
        SetCoolTimeMax(mPet->ExploreTermSec);
        SetCoolTimeCur(int32_t(mPet->PetExploreTimer->RealRemainSeconds()));
    }
    lastGFPoint = mPet->PetGFPoint();
}

void CDPetProgress::UpdateTimeText() {
    if (!IsShowCoolTime() || !mPet) return;
    SetCoolTimeText(mPet->PetExploreTimer->RemainTimeText());
    SetCoolTimeCur(int32_t(mPet->PetExploreTimer->RealRemainSeconds()));
}

void VtUIWindowPetProgress::OnShowAfter() {
    VtUIWindowFieldPos::OnShowAfter();
    CDPetProgress::Get()->InitPetData(CDUser::Mine() ? CDUser::Mine()->PetHouse->GetEquipPet() : nullptr);
    SetContext(CDPetProgress::Get());
    FollowPet();
}

void VtUIWindowPetProgress::OnUpdateUI() {
    FollowPet();
    VtUIWindowFieldPos::OnUpdateUI();
    CDPetProgress::Get()->UpdateTimeText();
    CDPetProgress::Get()->UpdatePetInfo(false);
}

void VtUIWindowPetProgress::OnHideAfter() {
    VtUIWindowFieldPos::OnHideAfter();
    CDPetProgress::Get()->InitPetData(nullptr);
}

void VtUIWindowPetProgress::FollowPet() {
    const VtPetAICtrl* pet = VtPetManager::MyPetAICtrl.Get();
    if (!pet || !pet->TalkBtnPos) return;
    const glm::vec3 place = pet->TalkBtnPos->GetPosition();
    SetPosByFieldTrans(place, glm::vec3(0));
    if (!Trip || !pet->OwnerHandler) return;
    // A player at x = 3 and a pet at x = 5 give 1, so Trip goes to the positive side; equal
    // positions give -1.
    const float side = pet->OwnerHandler->GetNode().GetPosition().x < place.x ? 1 : -1;
    Trip->SetLocalPosition({side * std::abs(Trip->GetLocalPosition().x), Trip->GetLocalPosition().y, 0});
}
