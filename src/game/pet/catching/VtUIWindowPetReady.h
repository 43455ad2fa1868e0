// Lets the player lure a wild pet: a food is dragged from the list onto the ground, and the server picks the pet.
#pragma once

#include "game/pet/slots/VtUILayoutPetFoodListSlot.h"
#include "ui/window/VtUIWindow.h"

class Button;
class DragItem;
class Label;
class VtUILayoutScrollView;
enum class eVtLayoutEvent : int32_t;

class VtUIWindowPetReady final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetReady)

public:
    // Begins the catching game.
    void ShowPetReady();
    // Lists the player's food that can lure wild pets.
    void UpdateSlotInfo();

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    // Opens the shop and shows the food that can lure pets. The button is shown if the player has no such food.
    void OnButton_Shop() { ShowPetFoodsInShop(ePetFoodUse::OnlyCatch); }

    // Set by the layout.
    Ref<VtUILayoutScrollView> m_petFeedLayoutScroll;
    Ref<Node> m_feedScrollViewWidget, m_feednoneWidget;  // the first is shown if there is food, else the second
    Ref<Button> m_shopButton;
    Ref<Label> m_shopLabel;

private:
    using ItemSlotData = VtUILayoutPetFoodListSlot::ItemSlotData;

    void UpdateShopButton();
    void OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem* item, VtUILayoutDrawItem* drawItem);
    void OnSlotDragging(VtUILayoutDrawItem& drawItem, const ItemSlotData& itemSlotData);
    void SetLayoutItemCount(int32_t itemId, int32_t count);
    void PutFood();

    Ref<DragItem> m_currentDragDropItem;
    float m_selectElapsedSeconds = 0;  // since the food touched the ground; the drag ends after five seconds
    int32_t m_selectFoodItemId = 0;    // the food that the player has dragged onto the ground, or 0
};
