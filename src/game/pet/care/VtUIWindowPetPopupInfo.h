// A pet's details: its figure, its level and mood, and what its buff does. Here the player can take the pet along,
// send it home, rename it or let it evolve. The popup can also preview the evolved pet.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDPet;
class VtObjectHandler;
class VtUIChildWidgetAlign;
class VtUILayoutScrollView;

class VtUIWindowPetPopupInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetPopupInfo)

public:
    using Pet = std::shared_ptr<CDPet>;

    void SetInfo(const Pet& cdPet);
    // Shows what the pet will be like after `addEvolutionStep` more evolution steps.
    void SetInfoByEvolution(const Pet& cdPet, int32_t addEvolutionStep);
    void OnEndRenamePet(const std::string& changedPetName);
    void UpdateInfo();

    void OnShowAfter() override;
    void OnHideAfter() override;

    void OnEvolution();
    void OnEquip();
    void OnStorage();
    void OnRenamePet();

    // Set by the layout.
    Ref<VtObjectHandler> PetObjectHandler;
    Ref<VtUILayoutScrollView> BuffItemListLayout;
    Ref<VtUIChildWidgetAlign> TalentAlign, ActionsAlign;
    Ref<ContextHolder> PetHolder;  // binds its widgets to the shown pet

private:
    void Open();

    int32_t mAddEvolutionStep = 0;  // how many evolution steps the window looks ahead; 0 shows the pet as it is now
};
