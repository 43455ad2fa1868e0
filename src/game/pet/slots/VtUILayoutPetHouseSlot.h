// A cell in the pet lists of the pet house and of the window that appears after a catch. It shows a pet, an empty
// place, or a button that puts the caught pet into the house.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class CDPet;
class Label;
class ProgressBar;
class Sprite;
class VtObjectHandler;
class VtUIChildWidgetAlign;
class VtUILayoutScrollView;

// Tells the player that pets are away in the hot-air balloon or have come back. Offers to open the balloon's window.
void OfferWayToBalloon();

class VtUILayoutPetHouseSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutPetHouseSlot)

public:
    class SlotData final : public VtUILayoutItem::DrawData {
    public:
        // `pet` is null for an empty place.
        explicit SlotData(std::shared_ptr<CDPet> pet) : m_pet(std::move(pet)) {}
        SlotData(std::shared_ptr<CDPet> pet, bool isSelect) : SlotData(std::move(pet)) { SetIsSelect(isSelect); }

        const std::shared_ptr<CDPet>& pet() const { return m_pet; }
        void SetPet(std::shared_ptr<CDPet> pet) { m_pet = std::move(pet); }
        // Only pets that can eat now can be selected.
        bool IsSelect() const { return m_isSelect; }
        void SetIsSelect(bool isSelect);
        bool ToggleSelection();

    private:
        std::shared_ptr<CDPet> m_pet;
        bool m_isSelect = false;
    };

    void OnCreateDrawItem() override;
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Shows the pet's details, but doesn't draw the pet.
    virtual void SetPetInfo(const std::shared_ptr<CDPet>& pet);

    // Whether the player is selecting the pets to feed.
    bool IsSelectMode() const { return m_isSelectMode; }
    void SetIsSelectMode(bool isSelectMode);
    bool ToggleSelection();
    void SetSelection(bool isSelect);
    void UpdateCheckIcon();

    // Puts the caught pet into the pet house.
    void OnButton_Storage();
    // Tells the player that the tapped pet is on a trip, and so can't be chosen.
    void OnButton_Trip() { OfferWayToBalloon(); }

    // Set by the layout; each may be missing. Those with "together" in their names are for the equipped pet.
    Ref<Node> m_togetherWidget;
    Ref<Label> m_togetherNameLabel, m_togetherEvolutionLabel;
    Ref<Sprite> m_togetherGradeIcon, m_togetherCheckIcon, m_togetherLockIcon, m_togetherCoolTimeFoodIcon;
    Ref<VtUIChildWidgetAlign> m_togetherAlign;
    Ref<VtObjectHandler> m_togetherPetObjHandler;
    Ref<Node> m_invenWidget;
    Ref<Label> m_invenNameLabel, m_invenEvolutionLabel;
    Ref<Sprite> m_invenGradeIcon, m_invenLockIcon, m_invenCoolTimeFoodIcon;
    Ref<VtUIChildWidgetAlign> m_invenAlign;
    Ref<VtObjectHandler> m_invenPetObjHandler;
    Ref<Node> m_storageWidget, m_emptySlotWidget;
    Ref<Node> m_completeExplore, m_exploring;  // icons for a returned pet, and for a pet still on a balloon trip
    Ref<Node> m_invenCheckBox, m_invenCheckIcon;

protected:
    void OnFrame() override;

private:
    SlotData* Data() const { return GetDrawData<SlotData>(); }
    void UpdateTripIcons();
    void UpdateFoodIcon();

    Ref<class VtUIWindowPetHouse> m_windowPetHouse;
    bool m_isSelectMode = false;
};

// Refreshes a pet's cell in a list of such cells.
void UpdatePetRows(VtUILayoutScrollView* list, const std::shared_ptr<CDPet>& pet);

// A pet's cell that also shows the pet's level and affection.
class VtUILayoutPetHouseMainSlot final : public VtUILayoutPetHouseSlot {
    CLASS_TYPE(VtUILayoutPetHouseMainSlot)

public:
    void SetPetInfo(const std::shared_ptr<CDPet>& pet) override;

    // Set by the layout.
    Ref<ProgressBar> m_progressBarGFGage;
    Ref<Sprite> m_spriteLikeState;
    Ref<Label> m_labelLikeState_Bad, m_labelLikeState_Good, m_labelLikeValue, m_labelLevel;
};
