// Feeds and strokes pets. On the field, the window is a bottom sheet from which the player drags food onto the equipped
// pet. Over another window it is a popup, in which a tap on the food feeds one pet or several.
#pragma once

#include "game/pet/slots/VtUILayoutPetFoodListSlot.h"
#include "ui/window/VtUIWindow.h"

class CDPet;
class DragItem;
class VtFieldDepthChecker;
class VtUILayoutScrollView;
enum class eVtInputEvent : int32_t;

class VtUIWindowPetCare final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetCare)

public:
    using Pet = std::shared_ptr<CDPet>;

    // Opens the window as a bottom sheet over the field, for the equipped pet.
    void BeginMode();
    // Open the popup, for one pet or for several.
    void ShowPopupFromAirBalloon(const Pet& cdPet);
    void ShowWindowFromPetHouse(std::vector<Pet> cdPetList);

    // Shows what one pet needs, and the food that the player has.
    void ShowPetCareList(const Pet& cdPet);
    // Refresh the window. Called after the pet was stroked or fed, and when the pet can be stroked or fed again.
    void OnEndDefaultAction();
    void OnEndGiveFood();

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

    void OnButton_PetInfo();
    void OnButton_DoDefaultAction();
    void OnButton_PassPetFoodCoolTime();
    void OnButton_Shop() { ShowPetFoodsInShop(ePetFoodUse::OnlyFood); }  // the button is shown if there is no food
    void OnButton_CloseUI();

    int32_t mFocusItemId = 0;  // the food to highlight when the list is filled next

    // Set by the layout.
    Ref<VtUILayoutScrollView> LayoutScroll;
    Ref<VtUISubState> m_SubState;  // Window_Show while the pet can eat, else Window_Hide
    Ref<ContextHolder> PetHolder;  // shows the pet that is cared for
    Ref<Node> m_shadowBG;          // dims what is behind the popup

private:
    using Slot = VtUILayoutPetFoodListSlot;
    using ItemSlotData = Slot::ItemSlotData;

    void OnEnabled() override;
    void OnDisabled() override;
    // Closes the window if the player touches the field anywhere but on the pet.
    void OnInputEvent(eVtInputEvent event, VtFieldDepthChecker* touched);
    void EndMode();

    void Fill(const Pet& cdPet);
    void UpdateSubState();
    void UpdateLayoutScrollView(bool bShowPosSave);
    void SettingIndicator();
    std::vector<Slot*> DrawnSlots() const;

    void OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem* item, VtUILayoutDrawItem* drawItem);
    void OnSlotClicked(const Slot& slot, const DBC_ItemData& food);
    void AskToFeed(const Pet& pet, const DBC_ItemData& food);
    void AskToFeedAll(const DBC_ItemData& food);
    // When the dragged food touches the pet, the pet eats. GiveDraggedFood sends the request when the drag ends.
    void OnSlotDragging(VtUILayoutDrawItem& drawItem, const ItemSlotData& row);
    void GiveDraggedFood();

    std::vector<std::shared_ptr<ItemSlotData>> mPetCareSlotDatas;
    std::vector<std::shared_ptr<VtUILayoutItem>> LayoutItemList;
    std::vector<Pet> m_FeedingPetList;  // the pets to feed, if the popup was opened for several
    bool m_isShowPopupWindow = false;
    Ref<DragItem> CurrentDragDropItem;
    int32_t mGiveFoodItemId = 0;     // the food that the pet got during the drag
    float SelectElapsedSeconds = 0;  // seconds since the pet got the food
};
