/*
 * Spawns the pet's model in a window and runs one routine that replays the angry animation until
 * the pet calms down or either object is gone.
 */
#include "game/pet/house/PetFigure.h"

#include "game/characters/VtObjectHandler.h"
#include "game/pet/house/CDPet.h"
#include "generated/enums/Ref_AnimationLists.h"

namespace {

constexpr float SecondsBetweenSulks = 8;

Routine _SulkInWindow(Ref<VtObjectHandler> figure, std::weak_ptr<CDPet> angry) {
    while (figure && !angry.expired() && angry.lock()->IsAngry()) {
        co_await Seconds(SecondsBetweenSulks);
        // The figure may have been destroyed during the wait.
        if (figure) figure->SettingStartAnimInfo(Ref_AnimationLists::Pet_angry01);
    }
}

}  // namespace

void ShowPetFigure(VtObjectHandler* figure, const std::shared_ptr<CDPet>& pet, int32_t addEvolutionStep) {
    if (!figure) return;
    // Matches the routine by its name. Otherwise a second call would leave two loops running.
    figure->StopAll("_SulkInWindow");
    if (!pet) return figure->DespawnObject();
    figure->SpawnPetObjectInUI(pet->PetId, pet->PetEvolutionStep() + addEvolutionStep, eWidgetRectKind::Large);
    figure->Start(_SulkInWindow(figure, pet));
}
