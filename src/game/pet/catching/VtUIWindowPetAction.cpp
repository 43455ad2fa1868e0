/*
 * Runs one round of the catching game. ShowPetAction stores the round's data, OnShowBefore picks
 * the moment when the pet looks up and starts the shared CDPetTamingAction timer, and OnUpdateUI
 * compares the time left with that moment. A tap or a missed moment ends in TryCatch, which lets
 * only one attempt through. A failed attempt closes the game's windows and opens the one for
 * failure; a good one sends a request, and AllowAnotherTry can reopen the round afterwards.
 */
#include "game/pet/catching/VtUIWindowPetAction.h"

#include "core/settings/VtServerConstants.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Random.h"
#include "game/channel/VtSquareMgr.h"
#include "game/field/skeletons/ePlayType.h"
#include "game/pet/catching/CDPetTaming.h"
#include "game/pet/catching/VtUIWindowPetCatchFail.h"
#include "game/pet/catching/VtUIWindowPetReady.h"
#include "game/pet/catching/VtUIWindowPetTamBg.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_PetFoodType.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPetAction, VtUIWindow, FIELD(m_subState), FIELD(m_remainCircle), FIELD(m_SlotLayout))
HANDLERS(VtUIWindowPetAction, HANDLER(OnButton_Hit), HANDLER(OnButton_Normal), HANDLER(OnButton_Close))

namespace {

struct GameTimes {
    int32_t countdown, leastMeal, mostMeal;  // seconds
};

GameTimes GetGameTimes() {
    if (!IsLive()) return {60, 5, 15};
    const VtServerConstants& constants = VtServerConstants::Get();
    return {constants.PET_HIT_COUNTDOWN(), constants.PET_START_RANDOM_EAT_FOOD_ANI_TIME(),
            constants.PET_END_RANDOM_EAT_FOOD_ANI_TIME()};
}

// PetCatchTime is in hundredths of a second, so 150 gives 1.5 seconds. An unknown item or food
// type gives 1 second.
float GetCatchTime(int32_t foodItemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(foodItemId, true);
    const Row<DBC_PetFoodType> food = item ? DBC_PetFoodType::GetData(item->UseAloneValue, true) : nullptr;
    return food ? float(food->PetCatchTime) / 100 : 1;
}

void PlayPet(Ref_AnimationLists state) {
    if (VtUIWindowPetTamBg* scene = VtUIMode::WindowPetTamBg().IfShown())
        scene->PlayPetAnimation(state, ePlayType::AutoSetting);
}

}  // namespace

void VtUIWindowPetAction::ShowPetAction(int32_t foodItemId, bool isSuccess, int32_t petId, int32_t petBuffId) {
    m_foodItemId = foodItemId;
    m_isSuccess = isSuccess;
    m_tempPetId = petId;
    m_tempPetBuffId = petBuffId;
    m_petCatchTime = GetCatchTime(foodItemId);
    ShowWindow();
}

void VtUIWindowPetAction::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    const GameTimes times = GetGameTimes();
    // The upper bound is kept at least one above the lower one, so equal or swapped settings still
    // give a valid range.
    const int32_t meal = Random::Range(times.leastMeal, std::max(times.mostMeal, times.leastMeal + 1));
    // Moments are kept as seconds left, not seconds passed. With a countdown of 60 and a meal of
    // 10, the pet looks up at 50 seconds left; with a catch time of 1.5, the chance is gone below
    // 48.5.
    m_randomTime = float(times.countdown - meal);
    CDPetTamingAction::Get()->InitTimer(times.countdown);
    m_isOnceTryCatch = m_mayTryAgain = false;
    WindowShowState();
    PlayPet(Ref_AnimationLists::Pet_tamingSpawn01);
    if (!m_remainCircle) return;
    m_remainCircle->SetSelfEnableDataDuration(float(meal));
    m_remainCircle->SetActiveWithTween(true, false, false);
}

void VtUIWindowPetAction::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    CloseWindow(VtUIMode::WindowPetReady().IfShown());
}

void VtUIWindowPetAction::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (!IsShowState()) return;
    // Waits until no message box is open, so that the pet doesn't look up behind one. This must
    // come before the check of m_isOnceTryCatch, which stays set until LookUpAgain clears it.
    if (m_mayTryAgain && VtUIGlobalCommon::Get()->GetMsgBox().empty()) LookUpAgain();
    if (m_isOnceTryCatch) return;
    const double left = CDPetTamingAction::Get()->RealRemainSeconds();
    if (left <= 0 || left < m_randomTime - m_petCatchTime) return TryCatch(false);
    if (left <= m_randomTime && !m_isHitMode) HitAbleState();
}

void VtUIWindowPetAction::HitAbleState() {
    m_isHitMode = true;
    if (m_subState) m_subState->SetState(eVtUISubState::Toggle_On);
    PlayPet(Ref_AnimationLists::Pet_tamingPoint01);
}

void VtUIWindowPetAction::WindowShowState() {
    m_isHitMode = false;
    if (m_subState) m_subState->SetState(eVtUISubState::Window_Show, true);
}

void VtUIWindowPetAction::OnButton_Hit() {
    if (m_isOnceTryCatch) return;
    if (VtUIWindowPetTamBg* scene = VtUIMode::WindowPetTamBg().IfShown()) scene->PlaySpark();
    TryCatch(m_isSuccess);
}

void VtUIWindowPetAction::OnButton_Normal() { TryCatch(false); }

void VtUIWindowPetAction::TryCatch(bool isSuccess) {
    // Sets the flag and returns if it was already set, so a tap and a timeout in the same round
    // can't both count.
    if (std::exchange(m_isOnceTryCatch, true)) return;
    if (isSuccess) return VtRequest::_CatchPet(m_tempPetId, m_tempPetBuffId, VtSquareMgr::Get()->m_CurChannelID);
    CloseWindow(VtUIMode::WindowPetTamBg().IfShown());
    CloseWindow();
    if (VtUIWindowPetCatchFail* window = VtUIMode::WindowPetFail()) window->ShowPetCatchFail(m_foodItemId);
    const Row<DBC_PetData> pet = DBC_PetData::GetData(m_tempPetId, false);
    if (pet)
        VtPlatformMgr::Write_ActionLog(eActionLog::petFail, std::to_string(pet->PetGrade), {},
                                       std::to_string(m_tempPetId));
}

// Has no effect unless an attempt was made, so a round that is still running isn't restarted.
void VtUIWindowPetAction::AllowAnotherTry() { m_mayTryAgain = m_isOnceTryCatch; }

void VtUIWindowPetAction::LookUpAgain() {
    m_mayTryAgain = m_isOnceTryCatch = false;
    // With a catch time of 1.5 the timer starts at 2.5: the pet looks up when 1.5 seconds are
    // left, one second from now, and the attempt fails at 0.
    m_randomTime = m_petCatchTime;
    CDPetTamingAction::Get()->InitTimer(m_petCatchTime + 1);
    WindowShowState();
}

void VtUIWindowPetAction::OnButton_Close() {
    // After an attempt the question isn't asked. The countdown goes on behind the box, so the box
    // is remembered for OnHideAfter to close if the round ends first.
    if (!m_isOnceTryCatch)
        m_captureFailMsgBox =
            VtString::MsgBox(Ref_MessageBox::PetCapture_Fail,
                             OnOkYes(this, [] { VtUIMode::End(eVtUIMode::Pet_Taming, VtUIMode::useWindowTask); }));
}

void VtUIWindowPetAction::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (m_captureFailMsgBox) m_captureFailMsgBox->CloseWindow();
    CDPetTamingAction::Get()->SetRealRemainTime(0);
    chat.Clear();
}
