// The base class of the cells that are dragged from a farming list onto the field. A cell shows its tooltip while it is
// dragged, and passes each move on to the list.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"

class Label;
class Sprite;
class VtUIBaseItemSlotInfo;
enum class eVtUITooltipOption : int32_t;
struct DBC_FarmData;
struct DBC_ItemData;

// A row of a farming list: a seed that has a price, a seed that uses up an item, or a growth potion.
struct FarmingSlotData final : VtUILayoutItem::DrawData {
    static std::shared_ptr<FarmingSlotData> OfSeed(const DBC_FarmData& seed);
    static std::shared_ptr<FarmingSlotData> OfPotion(const DBC_ItemData& potion);

    bool IsFarmingItem() const { return FarmData != nullptr; }
    // The id of the potion, or of the item that the seed uses up. 0 if the seed has a price instead.
    int32_t UseItemId() const;
    // Updates ItemCount from the bag, and IsLock from the conditions that unlock the seed.
    void Recount();

    Row<DBC_FarmData> FarmData = nullptr;  // null for a potion
    Row<DBC_ItemData> ItemData = nullptr;  // the row of UseItemId
    bool IsLock = false;
    int32_t ItemCount = 0;  // how many of this item are left in the bag, without those that the current drag has used
    eVtIndicatorOption IndicatorOption = eVtIndicatorOption::None;
    Callback<VtUILayoutDrawItem&, const FarmingSlotData&> OnFarmingSlotDragging;
};

class VtUILayoutFarmingDragSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutFarmingDragSlot)

public:
    using SlotData = FarmingSlotData;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // Shows the ItemCount from the cell's data.
    virtual void UpdateCount();
    // Highlights the cell if the IndicatorOption in its data asks for that. Otherwise, removes the highlight.
    virtual void UpdateIndicator(const TIndicatorOption* tutorialOption = nullptr);
    // Handles a tap: shows a tooltip and, for a seed, how to drag the cell. If the cell can't be dragged, shows why.
    void ItemClick();
    // Shows the tooltip, which then follows the cell.
    void ShowInfo();

    bool IsCanDragDrop() override;
    void OnDragDropClone(Node& source) override;
    void OnDragDropMove(glm::vec2 delta) override;
    void OnDragDropEvent(eDragDropEvent evt) override;
    void OnDragDropRelease(Node* surface, bool cloneOnDrag) override;

    // Set by the layout; each may be missing.
    Ref<VtUIBaseItemSlotInfo> m_ItemSlotInfo;
    Ref<Sprite> m_ImageLock;
    Color IconColor_LockOn{1, 1, 1, 0.5f}, IconColor_LockOff{1};
    // The badge of a potion's effect.
    Ref<Node> m_Tooltip;
    Ref<Sprite> m_ImageBuff;
    Ref<Label> m_TextBuffValue;
    List<Ref<Node>> DragDropInvisibleList;  // hidden on the dragged copy
    glm::vec3 m_DragDropCloneLocalScale{1};

protected:
    SlotData* Data() const { return GetDrawData<SlotData>(); }
    // Fills the widgets for a new row.
    virtual void Fill(const SlotData& row);
    void ShowLock(const SlotData& row, Sprite* lock, Sprite* icon) const;

private:
    void ShowEffectBadge(const DBC_ItemData& potion);
    void ShowTooltip(eVtUITooltipOption option);
};

// The cells of VtUIWindowAmpouleBottomList and VtUIWindowItemFarmingBottomList. The lists handle taps on the cells.
class VtUILayoutAmpouleSlot final : public VtUILayoutFarmingDragSlot {
    CLASS_TYPE(VtUILayoutAmpouleSlot)
};
class VtUILayoutItemFarmingSlot final : public VtUILayoutFarmingDragSlot {
    CLASS_TYPE(VtUILayoutItemFarmingSlot)
};

// The cell of the seed list: a seed with a price, a seed that uses up an item, or a growth potion.
class VtUILayoutFarmingSlot final : public VtUILayoutFarmingDragSlot {
    CLASS_TYPE(VtUILayoutFarmingSlot)

public:
    void OnDespawnedDrawItem() override;
    void UpdateCount() override;
    void UpdateIndicator(const TIndicatorOption* tutorialOption) override;
    // In the tutorial, only the highlighted cell reacts.
    void OnClick() override;
    bool IsCanDragDrop() override;

    // Set by the layout. Only one of the first three nodes is shown at a time.
    Ref<Node> m_FarmingItem, m_ReservUseItem, m_AmpouleItem;
    Ref<Sprite> m_ImageIcon, m_ImageCost;
    Ref<Label> m_TextCost, m_HaveItemCount;
    Ref<Sprite> m_ReservItemImageIcon, m_ReservItemImageLock;
    Ref<Label> m_ReservItemHaveItemCount;

    bool isShowIndicator = false;

private:
    void Fill(const SlotData& row) override;
    void FillSeed(const SlotData& row);
    void DespawnIndicator();
};
