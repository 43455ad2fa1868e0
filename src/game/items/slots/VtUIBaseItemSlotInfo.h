// Shows an item in a window: its icon, count and marks. Furniture has no icon, so ShowObject draws it in a
// VtObjectHandler. The templates of windows use the part Item/Slot for this (content/KIT.md).
//
//     m_Slot->SetItemSlot(item, count);
//     m_Slot->ShowObject(m_ObjectHandler.Get(), item, GetListRect(*this));
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"
#include "engine/scene/Component.h"
#include "generated/enums/eWidgetRectKind.h"
#include "ui/widgets/VtUtilItemDisplay.h"

class CDInventoryUniqItem;
class Label;
class VtObjectHandler;
class VtUIChildWidgetAlign;
class VtUIItemIcon;
class VtUILayoutDrawItem;
enum class eVtIndicatorOption : int32_t;
struct DBC_ReformItemData;

// The list's rectangle, which clips the furniture in the cells. Null if the cell is not in a list.
UIRect* GetListRect(const VtUILayoutDrawItem& cell);

class VtUIBaseItemSlotInfo : public Component, public VtItemSlot {
    CLASS_TYPE(VtUIBaseItemSlotInfo)

public:
    // Optional values for SetItemSlot, besides the item and its count.
    struct Details {
        int32_t SkinColorIdA = 0, SkinColorIdB = 0;  // 0 is the item's own colour
        bool IsForceHideFree = false;                // hides the mark "needs no inventory slot"
        UIRect* parentRect = nullptr;                // clips the icons of a dish's bonus items
        bool isNewItemMark = false;
        Row<DBC_ReformItemData> reformData = nullptr;  // a reformed item's row
        int32_t Item_Id = 0;                           // a reformed item's id, as an alternative to reformData
    };

    // These functions change nothing if the item is null or unknown.
    void SetItemSlot(Row<DBC_ItemData> item, int32_t Item_Count, const Details& details);
    void SetItemSlot(Row<DBC_ItemData> item, int32_t Item_Count) override;
    void SetItemSlot(int32_t itemId, int32_t Item_Count, UIRect* parentRect = nullptr,
                     Row<DBC_ReformItemData> reformData = nullptr);
    void SetItemSlot(const CDInventoryUniqItem& item, UIRect* parentRect = nullptr, bool isNewItemMark = false);
    // Shows furniture in `display`, drawn in front of this slot's frame. Empties `display` if the item is null or isn't
    // shown as an object.
    void ShowObject(VtObjectHandler* display, Row<DBC_ItemData> item, UIRect* clippingRect,
                    eWidgetRectKind size = eWidgetRectKind::Small) const;

    // Shows the servings of a dish, or the decoration points of furniture.
    void SetGetItemInfo(Row<DBC_ItemData> item, UIRect* parentRect, Row<DBC_ReformItemData> reformData);
    // Shows the size of the item, instead of its servings or decoration points.
    void SetItemSize(int32_t width, int32_t height);
    // Updates the locks on a slot of the dye screen. `item` is the slot's content. `dye` and `target` are the dye and
    // the clothes that the player has chosen. A lock appears if `item` can't be dyed at all, or doesn't fit the chosen
    // dye or clothes.
    void UpdateDyeInfo(Row<DBC_ItemData> dye, Row<DBC_ItemData> target, Row<DBC_ItemData> item);
    void SetFavorite(bool isFavorite);
    // Scales the background to wCount x hCount times its original size.
    void SetSpriteSize(int32_t wCount, int32_t hCount);
    void UpdateAnchors();

    void EmptySlot();
    // Shows the icon, and hides the frame, the grade and the count.
    void OnlyIconShow();
    // Hides the frame, the grade and the dye layers. If the icon is hidden, it stays hidden.
    void ShowIconOnly();

    void SpawnIndicator(eVtIndicatorOption option);
    void DespawnIndicator();

    Sprite* GetItemIconSprite() const override { return m_ItemIconSprite.Get(); }

    // Set by the layout; each may be missing.
    Ref<Sprite> m_ItemBGSprite, m_ItemIconSprite;
    Ref<Label> m_ItemCountLabel, m_ItemGradeLabel;
    Ref<Sprite> m_ItemCountBGSprite, m_ItemGradeBGSprite, m_ItemOutlineBGSprite;
    Ref<Sprite> m_SkinColorBGLayerA, m_SkinColorBGLayerB;
    Ref<Node> m_Itemalarm;  // only in clothes slots; shown if the player's avatar can't wear the item
    Ref<Node> m_ItemEmptyBG;
    Ref<Node> m_BadgeEquip;  // shown by the list's cell, not by this class
    Ref<Label> m_ItemNameLabel, m_ItemDescLabel;
    Ref<Node> m_FoodInfoWidget;
    Ref<VtUIChildWidgetAlign> m_DecoAlignWidget;
    Ref<Label> m_FoodCountLabel, m_DecoLabel;
    Ref<VtUIChildWidgetAlign> m_SizeAlignWidget;
    Ref<Label> m_SizeLabel, m_BuildUpLabel;
    Ref<Node> m_FoodRewardInfoWidget;
    List<Ref<VtUIItemIcon>> m_FoodGetItemIcons;
    List<Ref<Node>> m_FoodGetItemTableWidgets;  // shown if the dish has a single bonus item
    Ref<Node> m_ItemDyeLock, m_ItemDyeApplyLock, m_DyeUseLock;
    Ref<Node> m_FreeInvenWidget, m_FreeDressRoomWidget, m_FavoriteWidget, m_newMarkWidget;

private:
    void ShowFoodInfo(const DBC_ItemData& item, UIRect* parentRect);
    void HideGetItemInfo();

    glm::ivec2 m_OrignSize{0};
};
