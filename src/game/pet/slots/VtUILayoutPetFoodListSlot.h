// A pet food that the player owns, in the lists of the care window and of the catching game. The player drags it onto
// the pet or the ground, or taps it to see what it does.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Sprite;
class VtUIBaseItemSlotInfo;
enum class eVtIndicatorOption : int32_t;
enum class eVtUITooltipOption : int32_t;
struct DBC_ItemData;

// The use of a pet food, from the table PetFoodType. Default foods can be used for both catching and feeding.
enum class ePetFoodUse : int32_t { Default = 0, OnlyCatch = 1, OnlyFood = 2 };
bool IsPetFood(const DBC_ItemData& item, ePetFoodUse use);
// The foods in the player's bag that can be used for catching or for feeding, in the bag's order.
std::vector<Row<DBC_ItemData>> GetPetFoods(ePetFoodUse use);
// Opens the shop and shows the first food for this use.
void ShowPetFoodsInShop(ePetFoodUse use);
// The lowest player level at which the shop sells a food for this use.
int32_t GetPetFoodsLevel(ePetFoodUse use);

class VtUILayoutPetFoodListSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutPetFoodListSlot)

public:
    struct ItemSlotData final : VtUILayoutItem::DrawData {
        using OnDragging = Callback<VtUILayoutDrawItem&, const ItemSlotData&>;

        // A slot without a callback can't be dragged.
        ItemSlotData(Row<DBC_ItemData> item, OnDragging onDragging, eVtIndicatorOption option)
            : itemData(item), OnSlotDragging(std::move(onDragging)), IndicatorOption(option) {}
        bool isCanDragDrop() const { return bool(OnSlotDragging); }

        Row<DBC_ItemData> itemData;
        OnDragging OnSlotDragging;
        eVtIndicatorOption IndicatorOption;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // Shows the count if it is greater than 1.
    void SetItemCount(int32_t count);
    // Shows or hides the slot's highlight, as the slot's data says.
    void UpdateIndicator();

    void OnClick() override;
    bool IsCanDragDrop() override;
    void OnDragDropClone(Node& source) override;
    void OnDragDropMove(glm::vec2 delta) override;
    void OnDragDropRelease(Node* surface, bool cloneOnDrag) override;
    void OnDragDropEvent(eDragDropEvent evt) override;

    int32_t FoodItemId() const;  // 0 while the slot shows no food

    // Set by the layout.
    Ref<Sprite> m_foodSprite;
    Ref<Label> m_countLabel;
    List<Ref<Node>> DragDropInvisibleList;  // hidden on the dragged copy
    Ref<VtUIBaseItemSlotInfo> m_ItemSlotInfo;

private:
    ItemSlotData* Data() const { return GetDrawData<ItemSlotData>(); }
    void ShowInfo(eVtUITooltipOption option);
};
