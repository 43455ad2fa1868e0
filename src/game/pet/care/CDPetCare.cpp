/*
 * Turns the timers of one pet into the values that the window observes. InitPetData stores the pet
 * and the values that stay fixed, and UpdateTimeText then derives the changing ones at each call.
 * Without a pet, the updates do nothing and the questions answer false.
 */
#include "game/pet/care/CDPetCare.h"

#include "game/pet/house/CDPet.h"
#include "generated/data/DBC_PetDefaultAction.h"
#include "generated/data/DBC_PetFoodType.h"

DESCRIBE(CDPetCare, Context, OBSERVED(IsMultiPetCare), OBSERVED(IsEmptyFood), OBSERVED(IsShowGFPoint),
         OBSERVED(IsCoolTimeDefaultAct), OBSERVED(DefaultActCoolTimeText), OBSERVED(DefaultActCoolTimeCur),
         OBSERVED(DefaultActCoolTimeMax), OBSERVED(DefaultActGFPoint), OBSERVED(FoodCoolTimeText),
         OBSERVED(ResetFoodCoolTimePrice), OBSERVED(IsShowPetCareIcon), OBSERVED(IsShowPetActionIcon))

void CDPetCare::InitPetData(std::shared_ptr<CDPet> pet, int32_t petDefaultActionId) {
    mPet = std::move(pet);
    PetDefaultActionId = petDefaultActionId;
    const Row<DBC_PetDefaultAction> action = PetDefaultAction();
    // Stroking is rated like a meal: the action names a food, and that food's row gives the
    // waiting time and the affection. If either row is missing, the earlier values stay.
    if (const Row<DBC_PetFoodType> worth = action ? DBC_PetFoodType::GetData(action->PDAFoodId, true) : nullptr) {
        SetDefaultActCoolTimeMax(worth->PetEatCoolTime);
        SetDefaultActGFPoint(worth->PetEatAddGFPoint);
    }
    UpdateTimeText();
}

void CDPetCare::UpdateTimeText() {
    if (!mPet) return;
    SetIsCoolTimeDefaultAct(mPet->IsCoolTimeDefaultAct());
    // Reads the flag set just above, so the order matters. An action worth 5 points shows them
    // only once its waiting time is over.
    SetIsShowGFPoint(!IsCoolTimeDefaultAct() && DefaultActGFPoint() > 0);
    SetDefaultActCoolTimeCur(IsCoolTimeDefaultAct() ? int32_t(mPet->PetDefaultActTimer->RemainSeconds()) : 0);
    if (IsCoolTimeDefaultAct()) SetDefaultActCoolTimeText(mPet->PetDefaultActTimer->RemainTimeText());
    // From here on the food timer is needed. When it is not running, the text and the price keep
    // their last values.
    if (!mPet->IsCoolTimeFood()) return;
    SetFoodCoolTimeText(mPet->PetFoodTimer->RemainTimeText());
    SetResetFoodCoolTimePrice(PetAppetitePrice(mPet->PetFoodTimer->RealRemainSeconds()));
}

void CDPetCare::UpdateGFPoint() {
    if (mPet) mPet->UpdateGFPoint();
}

bool CDPetCare::IsFor(int64_t petUid) const { return mPet && mPet->PetUid == petUid; }

bool CDPetCare::IsCoolTimeFood() const { return mPet && mPet->IsCoolTimeFood(); }

Row<DBC_PetDefaultAction> CDPetCare::PetDefaultAction() const {
    return DBC_PetDefaultAction::GetData(PetDefaultActionId, true);
}
