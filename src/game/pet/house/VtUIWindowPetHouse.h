// The window of the pet house. It shows the pet that walks with the player, and a list of the other pets. A tap on a
// pet opens a menu. In feeding mode, the player taps several pets to select them, and then feeds them together.
#pragma once

#include <set>

#include "ui/window/VtUIWindow.h"

class Button;
class CDPet;
class Label;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
class VtUILayoutDrawItem;
class VtUILayoutItem;
class VtUILayoutScrollView;
enum class eVtLayoutEvent : int32_t;

class VtUIWindowPetHouse final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetHouse)

public:
    enum class SortType : int32_t { Buff = 0, LoveUp = 1, Love = 2, Level = 3, Date = 4, Count = 5 };
    using Pet = std::shared_ptr<CDPet>;
    using SortDelegate = bool (*)(const Pet& left, const Pet& right);

    // Rebuild the list of pets, or refresh one of them.
    void UpdateInfo();
    void UpdatePetInfo(const Pet& pet);
    void SetExtendButtonEnable();
    bool IsFeedingMode() const;
    // If no pet in the list can eat, opens the feeding window for the equipped pet.
    static void OfferFoodToCompanion();

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;

    // The buttons for the pet that walks with the player.
    void OnButton_EquipPetTooltip();
    void OnButton_RenamePet();
    void OnButton_Evolution();
    // The buttons for the list of pets.
    void OnButton_ShowExtendWindow();
    void OnButton_ChangeSortType();
    void OnButton_SearchPet();
    void OnButton_EndSearch();
    // The buttons for feeding several pets at once.
    void OnButton_Feeding();
    void OnButton_SelectAll();
    void OnButton_DeselectAll();
    void OnButton_OK();
    void OnButton_Cancel();  // also called when the pets have been fed

    // Sort orders for the list of pets. All of them put locked pets first, and empty slots (null) last.
    static bool ComparePetBuffType(const Pet& left, const Pet& right);
    static bool ComparePetLoveUp(const Pet& left, const Pet& right);
    static bool ComparePetLove(const Pet& left, const Pet& right);
    static bool ComparePetLevel(const Pet& left, const Pet& right);
    static bool ComparePetUID(const Pet& left, const Pet& right);

    // The search finds a pet by its name or species, by its buff's name, or by the items that the pet brings.
    static bool IsPetContainPetName(const CDPet& pet, const std::string& keyword);
    static bool IsPetContainBuffName(const CDPet& pet, const std::string& keyword);
    static bool IsPetBuffContainItemName(const CDPet& pet, const std::string& keyword);

    // Set by the layout.
    Ref<Button> ExtendButton, FeedButton;
    Ref<VtUILayoutScrollView> LayoutScroll;
    Ref<VtObjectHandler> PetObjectHandler;
    Ref<Label> NobodyNote;  // shown when no pet accompanies the player
    List<Ref<VtUIBaseItemSlotInfo>> PetBuffItems;
    Ref<VtUISubState> uiSubState;
    List<Ref<Node>> uiSortTypeButtons;  // in the order of SortType; only the current type's button is shown
    Ref<Node> SearchNote;               // shown while the list is a search's result
    Ref<Node> NothingNote;              // shown when a search finds no pet

private:
    SortDelegate GetPetListSortDelegate() const;
    void ShowEquipPet(const Pet& pet);
    void OnSearchPetList(const std::string& searchKeyward);
    void UpdateLayoutScrollView(const std::vector<Pet>& pets);
    void OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem* item, VtUILayoutDrawItem* drawItem);
    void SelectRows(bool isSelect);
    // Tells the player why no pet in the list can eat. Returns false if a pet can eat or if the list is empty.
    bool SaysWhyNobodyEats() const;

    std::vector<Pet> _petList;  // with a null for each empty place
    std::vector<std::shared_ptr<VtUILayoutItem>> LayoutItemList;
    std::set<int64_t> _selectedPetHashset;  // the PetUid of the pets to feed
    SortType currentSortType = SortType::Buff;
};
