// Shows goods in any shop: their item, price, discount and tags, and whether the player may buy them. The slot or
// window around it handles the taps. Layouts leave out the widgets that they don't need.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"
#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_BuyMethodType.h"

class CDUser;
class Label;
class Sprite;
class UIWidget;
class VtUIBaseItemSlotInfo;
class VtUIChildWidgetAlign;
enum class eVtIndicatorOption : int32_t;
struct DBC_ItemData;
struct DBC_ShopGoods;
struct TIndicatorOption;

class VtUIShopSlotInfo final : public Component {
    CLASS_TYPE(VtUIShopSlotInfo)

public:
    // Show something that is for sale. With isForceBuy, the item needn't be unlocked, and the limit on how many copies
    // the player may own doesn't apply.
    void SetShopSlot(Row<DBC_ShopGoods> goods);
    void SetShopSlot(Row<DBC_ItemData> item, int32_t itemCount, bool isForceBuy, Type_BuyMethodType buyMethod);
    // The player level that is needed to buy one more copy of the item.
    int32_t GetRequireLevel(const DBC_ItemData& item) const;

    // The total price of `count` copies, but at least the price of one copy.
    int64_t GetTotalPrice(int32_t count) const { return int64_t(ResultPrice) * std::max(count, 1); }
    void UpdatePriceValue(int32_t count);
    Ref_PriceType GetPriceType() const { return PriceType; }
    // Shows the price for skipping the wait for new stock, instead of the price of the goods.
    void SetPricePassGoodsStockTime(Ref_PriceType priceType, int32_t price);
    void HidePriceInfo();

    // Scales the frame to wCount x hCount times its original size.
    void SetParentWidgetSize(int32_t wCount, int32_t hCount);
    void SpawnIndicator(eVtIndicatorOption option, const TIndicatorOption* settings = nullptr);
    void DespawnIndicator();
    // Shows or hides the button that buys the whole set.
    void UpdateLimitedBuy(bool isShown);

    // Shows the conditions that keep the player from buying. `weight` is how much one item counts towards its limit.
    void ShowConditions(int32_t weight) const;

    Row<DBC_ItemData> ItemData() const { return m_ItemData; }

    // The price of the goods in this slot, and the conditions for buying them.
    int32_t SaleRateValue = 0;  // percent
    double PriceValue = 0;      // before the discount
    int32_t ResultPrice = 0;
    Ref_PriceType PriceType = Ref_PriceType::Max;
    bool IsOpen = false, IsSale = false, IsPossileBuying = false;
    List<int32_t> OpenDataIdArray, OpenValueArray;
    int32_t ItemValue = 0;
    Type_BuyMethodType BuyMethodType{};

    // Set by the layout.
    Ref<UIWidget> m_ParentWidget;
    Ref<Sprite> m_ItemBGSprite, m_ItemIconSprite;
    List<Ref<Node>> m_ItemLockedWidgets, m_ItemCountOverWidgets;
    Ref<Sprite> m_SaleIconSprite, m_TagIconSprite, m_PriceTypeIconSprite, m_SaleLineSprite, m_HaveCountBGSprite;
    Ref<Label> m_SaleValueLabel, m_TagIconNameLabel, m_PriceValueLabel, m_SalePriceValueLabel, m_HaveCountLabel;
    Ref<Label> m_CountLabel, m_NameLabel, m_DescLabel, m_RequireLevelLabel, m_R_LimitLabel, m_L_LimitLabel;
    Ref<Label> m_DecoLabel;
    Ref<Node> m_DecoWidget;          // holds m_DecoLabel; hidden for items that can't be placed
    Ref<Node> m_RequireLevelWidget;  // holds m_RequireLevelLabel; hidden once the player has that level
    Ref<VtUIChildWidgetAlign> m_PriceAlign;
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
    Ref<Node> m_GenderBoyWidget, m_GenderGirlWidget, m_DyeUnableWidget, m_LimitShareGroupInfoWidget;
    Ref<Sprite> m_LimitShareGroupGetItemSprite;
    Ref<Label> m_LimitShareGroupGetItemCountLabel;
    List<Ref<UIWidget>> m_UpdateAnchorList;

private:
    void ShowItem(const DBC_ItemData& item);
    bool TakeTerms(const DBC_ItemData& item);
    bool CanOwnMore(const CDUser& me, const DBC_ItemData& item) const;
    void ShowLimits(const CDUser& me, const DBC_ItemData& item);
    void ShowDecoPoint(const CDUser& me, const DBC_ItemData& item);
    void ShowLimitShareGroup(const DBC_ItemData& item);
    void ShowPriceText(const std::string& text);

    Row<DBC_ItemData> m_ItemData = nullptr;
    glm::ivec2 m_OrignSize{0};
};
