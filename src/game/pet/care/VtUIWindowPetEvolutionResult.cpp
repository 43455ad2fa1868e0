/*
 * Plays the change of a pet that has evolved. SetInfo shows the pet at its old step, and once the
 * show animation is over, a routine waits and then shows the next step. SetInfo must come first,
 * because the routine works from the pet and step stored there.
 */
#include "game/pet/care/VtUIWindowPetEvolutionResult.h"

#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "ui/common/VtUIBackButtonHandler.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPetEvolutionResult, VtUIWindow, FIELD(PetObjectHandler), FIELD(Changing), FIELD(Done),
         FIELD(PetChangeDuration))
HANDLERS(VtUIWindowPetEvolutionResult, HANDLER(OnButton_Confirm))

void VtUIWindowPetEvolutionResult::SetInfo(int32_t petId, int32_t petEvolutionStep) {
    mPetId = petId;
    mPetEvolutionStep = petEvolutionStep;
    Show(mPetEvolutionStep, Ref_AnimationLists::Pet_stand01);
}

void VtUIWindowPetEvolutionResult::Show(int32_t evolutionStep, Ref_AnimationLists animation) {
    // The stored step is the old one. With 2 stored, Show(2) displays the changing state and
    // Show(3) the finished one.
    const bool isDone = evolutionStep != mPetEvolutionStep;
    VtUtil::SetActive(Changing.Get(), !isDone);
    VtUtil::SetActive(Done.Get(), isDone);
    if (!PetObjectHandler) return;
    // Removes the old figure first, as the same handler shows the pet before and after the change.
    PetObjectHandler->DespawnObject();
    PetObjectHandler->SpawnPetObjectInUI(mPetId, evolutionStep, eWidgetRectKind::Large);
    PetObjectHandler->SettingStartAnimInfo(animation, "", ePlayType::AutoSetting, true);
}

// Starts the routine after the show animation, because this animation stops all earlier routines of the window.
void VtUIWindowPetEvolutionResult::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    Start(_CompleteEvolution());
}

Routine VtUIWindowPetEvolutionResult::_CompleteEvolution() {
    // Blocks the back key for as long as the routine lives, so the player can't leave before the
    // new figure appears.
    const VtUIBackButtonHandler::BlockExecuteBackButtonHandler noBackKey;
    co_await Seconds(PetChangeDuration);
    Show(mPetEvolutionStep + 1, Ref_AnimationLists::Pet_happy01);
}

void VtUIWindowPetEvolutionResult::OnHideActionStart() {
    VtUIWindow::OnHideActionStart();
    if (PetObjectHandler) PetObjectHandler->DespawnObject();
    mPetId = mPetEvolutionStep = 0;
}

void VtUIWindowPetEvolutionResult::OnButton_Confirm() {
    // Also ends the window that offered the evolution, which would otherwise come back with the
    // old step.
    VtUIMode::EndList(VtUIMode::useWindowTask, {eVtUIMode::Pet_Evolution_Result, eVtUIMode::Pet_Evolution_Ready});
}
