// The cells of the market's five lists. A tap on a cell calls its function OnDrawItemClick.
#pragma once

#include "game/shop/market/MarketSale.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class CDInventoryItem;
class Label;
class Sprite;
class VtUIFace;

// The base of all cells that show an item.
class VtUILayoutMarketItemCell : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutMarketItemCell)

public:
    void OnDespawnedDrawItem() override;

    // Set by the layout.
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<Label> m_CountLabel, m_PriceLabel;

protected:
    // Shows the item, the count and the total price of the sale.
    void SetMarketSlotItemInfo(const MarketSale& sale);
};

// A slot of the player's stall.
class VtUILayoutMarketSlot final : public VtUILayoutMarketItemCell {
    CLASS_TYPE(VtUILayoutMarketSlot)

public:
    struct MarketSlotData : VtUILayoutItem::DrawData, MarketSale {
        explicit MarketSlotData(const MarketSale& sale) : MarketSale(sale) {}
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDrawItemClick();

    // Set by the layout. m_CommonWidget is the parent of m_ProductWidget and m_RewardWidget.
    Ref<Node> m_SignUpWidget, m_AddSlotWidget, m_CommonWidget, m_ProductWidget, m_RewardWidget;
    Ref<Label> m_NickNameLabel, m_AddSlotPriceLabel;
    Ref<VtUIFace> m_Face;  // of the buyer
    Ref<Sprite> m_NpcProfileSprite, m_AddSlotPriceSprite;

private:
    void ShowBuyer(const MarketSale& sale);
    void SetMarketAddSlotInfo();
    void Collect(const MarketSale& sale);
};

// A slot of a visited friend's stall.
class VtUILayoutMarketFriendSlot final : public VtUILayoutMarketItemCell {
    CLASS_TYPE(VtUILayoutMarketFriendSlot)

public:
    using MarketSlotData = VtUILayoutMarketSlot::MarketSlotData;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDrawItemClick();

    // Set by the layout. m_CommonWidget is the parent of m_NormalWidget and m_SoldOutWidget.
    Ref<Node> m_EmptyWidget, m_CommonWidget, m_NormalWidget, m_SoldOutWidget;
};

// The cell of an item that a search has found. Shows how many offers there are.
class VtUILayoutMarketProductSlot final : public VtUILayoutMarketItemCell {
    CLASS_TYPE(VtUILayoutMarketProductSlot)

public:
    struct ProductSlotData : VtUILayoutItem::DrawData {
        ProductSlotData(int32_t itemId, int32_t searchCount) : ItemId(itemId), SearchCount(searchCount) {}
        int32_t ItemId, SearchCount;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void UpdateSearchCount(int32_t SearchCount);
    void OnDrawItemClick();
};

// The cell of another player's offer, in the list of all offers of one item.
class VtUILayoutMarketSearchSlot final : public VtUILayoutMarketItemCell {
    CLASS_TYPE(VtUILayoutMarketSearchSlot)

public:
    struct MarketSlotData : VtUILayoutItem::DrawData, MarketSale {
        MarketSlotData(const MarketSale& sale, Text nickName, Text profileUrl)
            : MarketSale(sale), userNickName(std::move(nickName)), userProfileUrl(std::move(profileUrl)) {}
        Text userNickName, userProfileUrl;  // the seller's
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDrawItemClick();

    // Set by the layout.
    Ref<Label> m_NickNameLabel, m_UnitPriceLabel;
    Ref<VtUIFace> m_Face;  // of the seller
};

// The cell of an item that the player can put up for sale.
class VtUILayoutMarketSelectSlot final : public VtUILayoutMarketItemCell {
    CLASS_TYPE(VtUILayoutMarketSelectSlot)

public:
    struct MarketSelectSlotData : VtUILayoutItem::DrawData {
        explicit MarketSelectSlotData(std::shared_ptr<CDInventoryItem> item) : cdInventoryItem(std::move(item)) {}
        std::shared_ptr<CDInventoryItem> cdInventoryItem;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDrawItemClick();
};
