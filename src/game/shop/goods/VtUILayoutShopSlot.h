// The cells of the shops' lists of single goods. Each draws a GoodsSlotData with a VtUIShopSlotInfo, and starts the
// purchase on a tap.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/widgets/VtTutorialState.h"

class Label;
class VtObjectHandler;
class VtUIBuffInfo;
class VtUILayoutScrollView;
class VtUIShopSlotInfo;
enum class eVtIndicatorOption : int32_t;
enum class Goods_BuyPlaceType : int32_t;
struct DBC_ShopGoods;
struct GoodsSlotData;
struct TIndicatorOption;

// The base class for the cells of single goods in all shops.
class VtUILayoutGoodsSlot : public VtUILayoutDrawItem, public VtTutorialTarget {
    CLASS_TYPE(VtUILayoutGoodsSlot)

public:
    using ItemSlotData = GoodsSlotData;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // Shows the highlight that the data asks for. A highlight that disappears on a touch is shown only once.
    void UpdateIndicator(const TIndicatorOption* settings = nullptr);
    // Highlights a list's matching rows, and scrolls to the first of them.
    static void FocusRows(VtUILayoutScrollView& list, const std::function<bool(const ItemSlotData&)>& matches,
                          eVtIndicatorOption option, const TIndicatorOption* settings = nullptr);
    ItemSlotData* MyItemSlotData() const;
    // Tutorials refer to the cell by its item's id.
    int GetTutorialTargetId() const override;

    Ref<VtUIShopSlotInfo> m_ShopSlotInfo;
    bool isShowIndicator = false;
};

// Goods of the main shop and of the guild's shop.
class VtUILayoutShopSlot : public VtUILayoutGoodsSlot {
    CLASS_TYPE(VtUILayoutShopSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // In a tutorial, only the highlighted goods react to taps.
    void OnDrawItemClick();
    // If the goods can't be bought, tells the player why. Otherwise opens their information or starts to place them.
    void DrawItemClick();
    // Opens the item information window for these goods. The player can buy them there.
    static void OfferForBag(const DBC_ShopGoods& goods, Goods_BuyPlaceType place);

    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<Node> HomeOnlyWidget;  // shown on goods that can't be bought while the player is in a room
};

class VtUILayoutShopDyeSlot final : public VtUILayoutShopSlot {
    CLASS_TYPE(VtUILayoutShopDyeSlot)
};

// Potions and perfumes, with their first buff.
class VtUILayoutShopAmpouleSlot final : public VtUILayoutShopSlot {
    CLASS_TYPE(VtUILayoutShopAmpouleSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;

    Ref<Node> m_AmpouleBg, m_PerfumeBg;
    Ref<VtUIBuffInfo> m_BuffInfo;
};

// Goods of the currency shop. A tap asks for confirmation, and then buys them.
class VtUILayoutShopCashSlot final : public VtUILayoutGoodsSlot {
    CLASS_TYPE(VtUILayoutShopCashSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDrawItemClick();

    Ref<Label> m_AmountLabel;  // the amount of currency in the bundle
};
