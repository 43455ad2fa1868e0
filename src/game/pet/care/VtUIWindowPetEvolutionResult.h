// Shows a pet before its evolution, and some seconds later the evolved pet. The back key is blocked in between.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtObjectHandler;
enum class Ref_AnimationLists : int32_t;

class VtUIWindowPetEvolutionResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetEvolutionResult)

public:
    // petEvolutionStep is the pet's step before the evolution.
    void SetInfo(int32_t petId, int32_t petEvolutionStep);

    void OnShowActionFinish() override;
    void OnHideActionStart() override;

    void OnButton_Confirm();

    // Set by the layout.
    Ref<VtObjectHandler> PetObjectHandler;
    Ref<Node> Changing, Done;     // the first is shown until the pet changes, then the second
    float PetChangeDuration = 5;  // seconds

private:
    void Show(int32_t evolutionStep, Ref_AnimationLists animation);
    Routine _CompleteEvolution();

    int32_t mPetId = 0, mPetEvolutionStep = 0;
};
