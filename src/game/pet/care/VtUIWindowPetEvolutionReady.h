// Offers to evolve a pet. Shows the pet before and after the evolution, its better buff, the materials and the price.
#pragma once

#include "game/craft/CDItemMaterialSlot.h"
#include "ui/window/VtUIWindow.h"

class Button;
class CDPet;
class VtObjectHandler;
class VtUIChildWidgetAlign;
class VtUILayoutScrollView;

class VtUIWindowPetEvolutionReady final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetEvolutionReady)

public:
    // Shows the pet of CDPetData.
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Evolves the pet. If the evolution has a price, asks first.
    void OnBtn_PetEvolution();
    void OnBtn_PrevPetInfo() { ShowInfo(0); }
    void OnBtn_NextPetInfo() { ShowInfo(1); }

    // Set by the layout.
    Ref<VtObjectHandler> PrevPetObjectHandler, NextPetObjectHandler;
    Ref<VtUILayoutScrollView> BuffItemListLayout;
    Ref<VtUIChildWidgetAlign> TalentAlign;
    CDItemMaterialSlot::Widgets MaterialItemSlotList;
    List<Ref<Node>> OddPosition, EvenPosition;  // see VtUIItemMaterialSlot::SetMaterialPosition
    Ref<Button> m_PetEvolutionButton;

private:
    void ShowMaterials();
    void ShowInfo(int32_t addEvolutionStep);

    std::shared_ptr<CDPet> mPet;
    CDItemMaterialSlot::Slots materials;
};
