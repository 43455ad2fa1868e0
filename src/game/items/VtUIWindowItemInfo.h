// The popup that describes an item and has buttons to use or sell it. Item slots throughout the game open this popup.
// It shows the data in CDItemInfo. The buttons act on `subject`: a stack, a piece of clothing or a placed object.
//
//     if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo())
//         window->SetShowItemInfo({.Item_ID = itemId, .Item_State = eItemState::IsGetItem});
//
// For an unknown item, the popup doesn't open. The buttons' handlers are in VtUIWindowItemInfoActions.cpp.
#pragma once

#include "data/store/Row.h"
#include "game/items/ItemInfoOptions.h"
#include "ui/window/VtUIWindow.h"

class CDFieldObject;
class CDInventoryStackItem;
class CDInventoryUniqItem;
class CDItemInfoBuffSlot;
class Label;
class ScrollBar;
class Sprite;
class VtObjectHandler;
class VtUICustomColorInfo;
class VtUIFoodEmptyBonusSlot;
class VtUIItemBuffSlot;
class VtUILayoutScrollView;
class VtUIToggledObjects;
enum class Ref_UIString : int32_t;
struct DBC_ItemData;

class VtUIWindowItemInfo final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowItemInfo)

public:
    using Stack = std::shared_ptr<CDInventoryStackItem>;
    using Unique = std::shared_ptr<CDInventoryUniqItem>;
    using FieldObject = std::shared_ptr<CDFieldObject>;
    // Callbacks that replace the window's own actions for selling and using an item. They get the client key of a stack
    // or a placed object, or the unique key of a piece of clothing.
    using _OnButtonSell = Callback<int64_t>;
    using _OnButtonUse = Callback<int64_t>;

    // Opens the window for something that the player has. Null does nothing. `buttonText` is the caption of the button
    // that uses the item.
    void ShowItemInfo(Stack item, _OnButtonSell onSell = {}, _OnButtonUse onUse = {}, bool IsShowFavorite = false,
                      bool isInGuild = false, bool haveAuthorityEditing = true);
    void ShowItemInfo(Stack item, Ref_UIString buttonText, _OnButtonSell onSell, _OnButtonUse onUse);
    void ShowItemInfo(Unique item, _OnButtonSell onSell, _OnButtonUse onUse);
    void ShowItemInfo(Unique item, Ref_UIString buttonText, _OnButtonSell onSell, _OnButtonUse onUse);
    void ShowItemInfo(Unique item, bool IsMine);
    void ShowItemInfo(FieldObject object, _OnButtonSell onSell, _OnButtonUse onUse, bool showSellButton = true,
                      bool showUseButton = true, bool showFoodButton = false);
    void ShowItemInfo(FieldObject object, Ref_UIString buttonText, _OnButtonSell onSell, _OnButtonUse onUse);
    // Opens the window for an object that is being bought, without the buttons to sell or use the object.
    void ShowItemInfo(FieldObject object, bool IsShopEdit);
    // Opens the window for a dish on the field, and lists who has eaten from it.
    void ShowFoodInfo(FieldObject object, bool IsMine);
    // Opens the window for an item that is attached to a mail.
    void ShowItemInfo(int32_t itemId, Ref_UIString buttonText, _OnButtonSell onSell = {});

    // Open the window for an item in a list, such as goods, a material or a reward.
    void SetShowItemInfo(ItemInfoOptions options);
    void SetShowReformItemInfo(int32_t Item_ID, eItemState Item_State, Row<DBC_ReformItemData> reformData);
    // For a reformed item, Item_ID is the id of the plain item, and newItemID also contains the reform level.
    void SetShowCommonItemInfo(int32_t Item_ID, eItemState Item_State, int32_t newItemID);

    void CloseItemInfoWindow();
    // Updates the number beside each recipe in the window. This number tells how many times the player can make the
    // recipe.
    void UpdateRecipeCounts();
    // Sets the stack that the sell popup sells, without opening this window.
    void SetCurrentStackItem(Stack item);
    const Unique& CurrentUniqItem() const { return subject.m_CurrentUniqItem; }
    const FieldObject& CurrentFieldObject() const { return subject.m_CurrentFieldObject; }
    // Shows or hides the villagers who can be invited to the dish.
    void SetSubState();
    // Called when the player blocks another player or is blocked. Refreshes the dish if the other player ate from it.
    void RefreshFoodEaterInfo(const std::string& blockPlayerID);
    // Called when a guest has eaten from the player's own dish. Updates the window, or closes it if the dish is empty.
    void RefreshFood(const FieldObject& food);

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideBefore() override;
    void ClearLayoutScrollView(bool withDrawData) override;

    void OnButton_ItemBuying();
    void OnButton_ItemSell();
    void OnButton_ItemUse();
    void OnButton_Use_Guild();
    void OnButton_SetFavorite();
    void OnButton_ItemColorPopup();
    void OnButton_DyePreview();
    void OnButton_ShowPreviewWindow();
    void OnButton_FoodEmpty();
    void OnButton_FoodRemove();
    void OnButton_FoodFeed();
    void OnButton_SetPassword();
    void OnButton_ReleasePassword();
    void OnButton_ResetReleaseCoolTime();
    void InviteNpcFood(int32_t npcId);
    // Queues the sale of `subject`: a piece of clothing, or ItemSellCount units of a stack.
    void SellSubject(int32_t ItemSellCount) const;

    // Set by the layout; each may be missing.
    Ref<VtUISubState> m_SubState;
    List<Ref<VtUIItemBuffSlot>> m_BuffSlots;
    Ref<VtUILayoutScrollView> ColorListLayout, CraftingSelectLayout, FoodEatFriendsLayout, NpcInviteLayout;
    Ref<VtUICustomColorInfo> m_DyeCustomColor, m_ClothCustomColor;
    Ref<Node> m_ShowColorPopupTransform;
    Ref<Label> m_InviteNPCReleaseTimeLabel, m_InviteResetPriceLabel;
    Ref<Sprite> m_ItemIconSprite;
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<ScrollBar> m_ShortCutScrollBar;
    Ref<VtUIToggledObjects> FavoriteToggle;

private:
    // The item that the buttons act on, and callbacks for the buttons. All members are replaced when the window opens.
    struct Subject {
        Stack m_CurrentStackItem;
        Unique m_CurrentUniqItem;
        FieldObject m_CurrentFieldObject;
        _OnButtonSell onButtonSell;
        _OnButtonUse onButtonUse;
        eItemState ItemState = eItemState::None;

        std::optional<int64_t> GetKey() const;
    };

    void Open(Subject wanted, ItemInfoOptions options);
    void FillLists();
    void InviteReleaseCoolTime();
    void UseStack(Stack stack);
    void UseAloneItem(const Stack& stack, const DBC_ItemData& item);
    void StartPlacing();
    static Routine _SetFavorite(Ref<VtUIWindowItemInfo> window, int32_t itemId, bool isFavorite);
    void OnResSetFavorite(int32_t itemId, bool isFavorite);

    Subject subject;
    std::vector<std::shared_ptr<CDItemInfoBuffSlot>> m_CDBuffSlots;
    std::vector<Ref<VtUIFoodEmptyBonusSlot>> m_FoodEmtpyBonusSlots;
    int32_t m_InviteNpcResetPrice = 0;  // the price that m_InviteResetPriceLabel shows
};
