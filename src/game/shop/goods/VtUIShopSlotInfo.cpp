/*
 * Fills a slot's widgets from an item's row and decides whether the player may buy it. SetShopSlot
 * first stores the item, count, purchase method and discount, because the steps after it read
 * these fields: ShowItem picks the tag by the discount, and TakeTerms works out the price with it.
 * TakeTerms also stores the unlock conditions, from which IsOpen and IsPossileBuying follow, so
 * the limits can be drawn only after it. ShowConditions later explains a refusal from the same
 * state, and so speaks for the goods that were set last.
 */
#include "game/shop/goods/VtUIShopSlotInfo.h"

#include "data/indexes/VtNetGameData.h"
#include "data/rules/ItemTerms.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/base/HexColor.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDUIOpenConditionRoot.h"
#include "game/hud/VtUIWindowOpenCondition.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/ContextUtills.h"
#include "game/shop/CDShop.h"
#include "game/shop/sets/VtUIWindowShopSetBuyInfo.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LimitShareGroup.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Ref_IconTagType.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_OpenTooltipType.h"
#include "generated/enums/Ref_OpenType.h"
#include "net/VtNetConstants.h"
#include "ui/layout/RowIndicator.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIShopSlotInfo, Component, FIELD(m_ParentWidget), FIELD(m_ItemBGSprite), FIELD(m_ItemIconSprite),
         FIELD(m_ItemLockedWidgets), FIELD(m_ItemCountOverWidgets), FIELD(m_SaleIconSprite), FIELD(m_SaleValueLabel),
         FIELD(m_TagIconSprite), FIELD(m_TagIconNameLabel), FIELD(m_PriceTypeIconSprite), FIELD(m_PriceValueLabel),
         FIELD(m_SaleLineSprite), FIELD(m_SalePriceValueLabel), FIELD(m_HaveCountBGSprite), FIELD(m_HaveCountLabel),
         FIELD(m_CountLabel), FIELD(m_NameLabel), FIELD(m_DescLabel), FIELD(m_RequireLevelLabel),
         FIELD(m_RequireLevelWidget), FIELD(m_DecoLabel), FIELD(m_DecoWidget), FIELD(m_R_LimitLabel),
         FIELD(m_L_LimitLabel), FIELD(m_PriceAlign), FIELD(m_BaseItemInfo), FIELD(m_GenderBoyWidget),
         FIELD(m_GenderGirlWidget), FIELD(m_DyeUnableWidget), FIELD(m_LimitShareGroupInfoWidget),
         FIELD(m_LimitShareGroupGetItemSprite), FIELD(m_LimitShareGroupGetItemCountLabel), FIELD(m_UpdateAnchorList))

using namespace VtUtil;

namespace {

using namespace VtNetConstants;

// Cuts off the one character that precedes the hex digits. The parsed value is dereferenced
// without a check, so the text must be readable as a color.
Color ToColor(std::string_view text) { return *ReadHexColor(text.substr(1)); }

void SetAllActive(const List<Ref<Node>>& nodes, bool isActive) {
    for (const Ref<Node>& node : nodes) SetActive(node.Get(), isActive);
}

}  // namespace

// Null goods leave the slot as it was, with the previous item still shown. So do goods whose item
// has no row, because the other overload then returns before it changes a field.
void VtUIShopSlotInfo::SetShopSlot(Row<DBC_ShopGoods> goods) {
    if (goods) SetShopSlot(DBC_ItemData::GetData(goods->ItemId, true), goods->ItemValue, false, goods->BuyMethodType);
}

void VtUIShopSlotInfo::SetShopSlot(Row<DBC_ItemData> item, int32_t itemCount, bool isForceBuy,
                                   Type_BuyMethodType buyMethod) {
    const CDUser* me = CDUser::Mine();
    if (!item || !me) return;
    m_ItemData = item;
    ItemValue = itemCount;
    BuyMethodType = buyMethod;
    SaleRateValue = CDShop::Get()->GetDisCountByItemId(item->ItemId);
    IsSale = SaleRateValue > 0;
    ShowItem(*item);

    // Fills the arrays that the next line checks, so it must run first. Goods without a valid
    // price stay locked even with isForceBuy.
    const bool hasPrice = TakeTerms(*item);
    IsOpen = hasPrice && (isForceBuy || ContextUtills::IsCheckOpenCondition(OpenDataIdArray, OpenValueArray));
    // isForceBuy waives the ownership limit but not the group rule: an item with a group id other
    // than 0 is refused while IsHaveGroupItem is true for it.
    IsPossileBuying =
        IsOpen && (isForceBuy || CanOwnMore(*me, *item)) && !(item->ItemGroupId != 0 && IsHaveGroupItem(item->ItemId));
    SetAllActive(m_ItemLockedWidgets, !IsOpen);
    SetAllActive(m_ItemCountOverWidgets, IsOpen && !IsPossileBuying);
    SetActive(m_CountLabel.Get(), itemCount >= 2 && IsOpen);
    SetLabelText(m_CountLabel.Get(), Format("x {0}", itemCount));
    ShowLimits(*me, *item);
    ShowDecoPoint(*me, *item);
    ShowLimitShareGroup(*item);

    if (m_BaseItemInfo) m_BaseItemInfo->SetItemSlot(item, 1);
    // Comes last, so that the anchors follow the texts, pictures and visibility set above.
    for (const Ref<UIWidget>& widget : m_UpdateAnchorList)
        if (widget) widget->UpdateAnchors();
}

void VtUIShopSlotInfo::ShowItem(const DBC_ItemData& item) {
    SetLabelText(m_NameLabel.Get(), item.GetName());
    if (m_DescLabel) SetLabelText(m_DescLabel.Get(), VtString::GetWithFormat(item.GetDesc()));

    // Ignores a SALE tag in the item table. Only the server's discounts decide whether this tag is shown.
    const Ref_IconTagType ownTag = item.IconTag == Ref_IconTagType::SALE ? Ref_IconTagType::NONE : item.IconTag;
    SetShopTagInfo(IsSale ? Ref_IconTagType::SALE : ownTag, m_TagIconSprite.Get(), m_TagIconNameLabel.Get(),
                   SaleRateValue, m_SaleIconSprite.Get(), m_SaleValueLabel.Get());
    SetActive(m_ItemIconSprite.Get(), !IsShownAsObject(&item));
    if (!IsShownAsObject(&item)) SetAtlasSprite(m_ItemIconSprite.Get(), item.AtlasType, item.IconId);

    // A gender mark means that the item fits only one of the two body types. An item that lists
    // both, or neither, gets no mark.
    const bool fitsBoys = std::ranges::count(item.ReqBodyTypeArray, Ref_CharData::BOY01) > 0;
    const bool fitsGirls = std::ranges::count(item.ReqBodyTypeArray, Ref_CharData::GIRL01) > 0;
    SetActive(m_GenderBoyWidget.Get(), fitsBoys && !fitsGirls);
    SetActive(m_GenderGirlWidget.Get(), fitsGirls && !fitsBoys);
    SetActive(m_DyeUnableWidget.Get(),
              item.ItemType == Ref_ItemType::CLOTHITEM && !item.IsSkinColorA && !item.IsSkinColorB);
}

// Stores the item's price and unlock conditions, and shows the price. Returns false if there is no valid price.
bool VtUIShopSlotInfo::TakeTerms(const DBC_ItemData& item) {
    // Without terms, or if no total can be worked out, `total` is empty. The fields below are then
    // reset together, so that a reused slot doesn't keep the price or unlock conditions of its
    // previous item.
    const std::optional<ItemTerms> terms = ItemTerms::Of(item);
    const std::optional<int32_t> total =
        terms ? VtUtil::GetTotalPrice(ItemValue, terms->BuyPriceValue, SaleRateValue) : std::nullopt;
    // The product is taken in double, as int32_t would overflow: 3 copies at 1,000,000,000 make
    // 3,000,000,000, above its maximum of 2,147,483,647.
    PriceValue = total ? double(ItemValue) * terms->BuyPriceValue : 0;
    ResultPrice = total.value_or(0);
    PriceType = total ? terms->BuyPriceType : Ref_PriceType::Max;
    OpenDataIdArray = total ? terms->OpenDataIdArray : List<int32_t>();
    OpenValueArray = total ? terms->OpenValueArray : List<int32_t>();
    if (!total) {
        HidePriceInfo();
        return false;
    }
    // Switches the label back on, because HidePriceInfo may have hidden it for an earlier item.
    SetActive(m_PriceValueLabel.Get(), true);
    SetShopPriceInfo(PriceType, SaleRateValue, m_PriceValueLabel.Get(), m_PriceTypeIconSprite.Get(), m_PriceAlign.Get(),
                     m_SalePriceValueLabel.Get(), m_SaleLineSprite.Get(), PriceValue);
    return true;
}

// Asks for room for the whole bundle, so 5 copies are refused if the player may own only 2 more.
// The decoration points matter only for purchases with BUYEDITMODE.
bool VtUIShopSlotInfo::CanOwnMore(const CDUser& me, const DBC_ItemData& item) const {
    return me.IsEnoughLimitCount(item.ItemId, ItemValue) &&
           (BuyMethodType != Type_BuyMethodType::BUYEDITMODE || me.Profile->IsRangeDecoPoint(item.DecoPoint));
}

void VtUIShopSlotInfo::ShowLimits(const CDUser& me, const DBC_ItemData& item) {
    if (m_RequireLevelLabel) {
        const int32_t level = GetRequireLevel(item);
        SetLabelText(m_RequireLevelLabel.Get(), std::to_string(level));
        const bool isTooHigh = me.LevelInfo->UserLevel() < level;
        SetLabelColor(m_RequireLevelLabel.Get(),
                      ToColor(isTooHigh ? SHOP_COLOR_BUY_IMPOSSIBLE : SHOP_LEVEL_COLOR_BUY_POSSIBLE));
        SetActive(m_RequireLevelWidget.Get(), isTooHigh);
    }
    if (m_R_LimitLabel && m_L_LimitLabel) {
        // Both labels get the same text, but only one is visible: the L label during a discount,
        // the R label otherwise.
        const bool isLimited = !item.LimitCntLevelArray.empty();
        SetActive(m_R_LimitLabel.Get(), isLimited && !IsSale);
        SetActive(m_L_LimitLabel.Get(), isLimited && IsSale);
        if (isLimited)
            for (const Ref<Label>& label : {m_R_LimitLabel, m_L_LimitLabel})
                SetLabelText(label.Get(), Format("{0}/6", me.GetItemCurrentCount(item.ItemId)));
    }
    SetActive(m_HaveCountBGSprite.Get(), IsOpen);
    if (!IsOpen || !m_HaveCountBGSprite) return;
    SetLabelText(m_HaveCountLabel.Get(), me.GetItemCountText(&item, 0));
    // Tests room for one copy and not for the bundle. With room for 2 and a bundle of 5, the
    // background keeps the color for possible purchases although CanOwnMore refuses the goods.
    const bool hasRoom = me.IsEnoughLimitCount(item.ItemId, 1);
    SetWidgetColor(m_HaveCountBGSprite.Get(),
                   ToColor(hasRoom ? SHOP_COUNT_BG_COLOR_BUY_POSSIBLE : SHOP_COUNT_BG_COLOR_BUY_IMPOSSIBLE));
}

void VtUIShopSlotInfo::ShowDecoPoint(const CDUser& me, const DBC_ItemData& item) {
    const bool isPlaced = item.ItemType == Ref_ItemType::PLACEITEM;
    SetActive(m_DecoWidget.Get(), isPlaced);
    // In a layout without m_DecoWidget nothing here hides the label, so it is filled for items
    // that can't be placed too.
    if (!m_DecoLabel || (m_DecoWidget && !isPlaced)) return;
    SetLabelText(m_DecoLabel.Get(), ItemTexts::GetSigned(item.DecoPoint));
    // Negative points alone don't refuse an item. With -5 points, it gets the minus color if
    // GetCalculateDecoPoint returns 3, and the refusal color if that returns -2.
    // IsCheckDecoPenalty refuses it whatever its points are.
    const bool isRefused =
        me.IsCheckDecoPenalty(item.ItemId) || (item.DecoPoint < 0 && me.GetCalculateDecoPoint(item.ItemId) < 0);
    SetLabelColor(m_DecoLabel.Get(), ToColor(isRefused            ? SHOP_COLOR_BUY_IMPOSSIBLE
                                             : item.DecoPoint < 0 ? SHOP_DECO_COLOR_BUY_POSSIBLE_MINUS
                                                                  : SHOP_DECO_COLOR_BUY_POSSIBLE_PLUS));
}

// Shows "x3" if one copy counts three times towards the limit of the item's group.
void VtUIShopSlotInfo::ShowLimitShareGroup(const DBC_ItemData& item) {
    const VtNetGameData& data = VtNetGameData::Get();
    const Row<DBC_LimitShareGroup> member =
        item.LimitShareGroupId != 0 ? data.GetLimitShareGroupData(item.LimitShareGroupId, item.ItemId) : nullptr;
    const bool countsAsSeveral = member && member->LsgLimitCnt > 1;
    SetActive(m_LimitShareGroupInfoWidget.Get(), countsAsSeveral);
    if (!countsAsSeveral) return;
    SetLabelText(m_LimitShareGroupGetItemCountLabel.Get(), Format("x{0}", member->LsgLimitCnt));
    const RowList<DBC_FarmData> farms = data.GetFarmDatasByItemID(item.ItemId);
    // The picture is that of the first item in the first farm row. If there is none, the sprite
    // keeps its current picture.
    const int32_t* yieldId = farms && !farms->empty() ? farms->front()->GetItemIdArray.At(0) : nullptr;
    if (const Row<DBC_ItemData> yield = yieldId ? DBC_ItemData::GetData(*yieldId, true) : nullptr)
        SetAtlasSprite(m_LimitShareGroupGetItemSprite.Get(), yield->AtlasType, yield->IconId);
}

int32_t VtUIShopSlotInfo::GetRequireLevel(const DBC_ItemData& item) const {
    // Uses the conditions stored in the slot and not those of `item`, so `item` must be the one
    // that SetShopSlot took last. The loop runs backwards and overwrites opensAt, which leaves the
    // first level condition of the list, or 0 if there is none. The smaller array size bounds it,
    // so an id without a value is ignored.
    int32_t opensAt = 0;
    for (size_t i = std::min(OpenDataIdArray.size(), OpenValueArray.size()); i-- > 0;)
        if (const Row<DBC_OpenData> condition = DBC_OpenData::GetData(OpenDataIdArray[i], true);
            condition && condition->OpenType == Ref_OpenType::USERLEVEL)
            opensAt = OpenValueArray[i];
    const List<int32_t>& thresholds = item.LimitCntLevelArray;
    const CDUser* me = CDUser::Mine();
    // With at most one threshold, a higher level can't raise the limit, so only the unlock level
    // counts. It also takes precedence while the player is still below it.
    if (thresholds.size() <= 1 || !me || me->LevelInfo->UserLevel() < opensAt) return opensAt;
    // Relies on ascending thresholds. With 1, 10 and 20 and a player at level 12, `next` is 20. If
    // there is room for one more copy, the answer is 10, which is already reached; if not, it is
    // 20, where the next step of the limit begins. From level 20 on, the answer is 20 in both
    // cases.
    const auto next =
        std::ranges::find_if(thresholds, [me](int32_t level) { return level > me->LevelInfo->UserLevel(); });
    if (next == thresholds.end()) return thresholds.back();
    return next != thresholds.begin() && me->IsEnoughLimitCount(item.ItemId, 1) ? *(next - 1) : *next;
}

// Changes only the shown text. With a ResultPrice of 450, a count of 3 shows the price 1350, and a
// count of 0 still shows 450.
void VtUIShopSlotInfo::UpdatePriceValue(int32_t count) { ShowPriceText(Format("{0:#,0}", GetTotalPrice(count))); }

// Leaves PriceType and ResultPrice alone, so GetPriceType and GetTotalPrice still answer for the
// goods. A currency without a row changes nothing.
void VtUIShopSlotInfo::SetPricePassGoodsStockTime(Ref_PriceType priceType, int32_t price) {
    const Row<DBC_PriceType> currency = DBC_PriceType::GetData(priceType, true);
    if (!currency) return;
    SetAtlasSprite(m_PriceTypeIconSprite.Get(), currency->AtlasType, currency->SmallIcon);
    SetActive(m_SalePriceValueLabel.Get(), false);
    ShowPriceText(Format("{0:#,0}", price));
}

void VtUIShopSlotInfo::ShowPriceText(const std::string& text) {
    SetLabelText(m_PriceValueLabel.Get(), text);
    // Must follow the new text, whose width may differ.
    if (m_PriceAlign) m_PriceAlign->ReAlign();
}

void VtUIShopSlotInfo::HidePriceInfo() {
    SetActive(m_PriceTypeIconSprite.Get(), false);
    SetActive(m_PriceValueLabel.Get(), false);
    SetActive(m_SalePriceValueLabel.Get(), false);
}

void VtUIShopSlotInfo::SetParentWidgetSize(int32_t wCount, int32_t hCount) {
    if (!m_ParentWidget) return;
    // Keeps the size from the first call, so that repeated calls don't multiply up. A frame of 100
    // x 80 becomes 200 x 80 with the counts 2 and 1, and returns to 100 x 80 with 1 and 1.
    if (m_OrignSize == glm::ivec2(0)) m_OrignSize = m_ParentWidget->GetSize();
    m_ParentWidget->SetSize(m_OrignSize * glm::ivec2(wCount, hCount));
    if (m_ItemIconSprite) m_ItemIconSprite->UpdateAnchors();
}

void VtUIShopSlotInfo::SpawnIndicator(eVtIndicatorOption option, const TIndicatorOption* settings) {
    ShowIndicator(m_ItemBGSprite.Get(), option, settings);
}

void VtUIShopSlotInfo::DespawnIndicator() { ShowIndicator(m_ItemBGSprite.Get(), eVtIndicatorOption::None); }

void VtUIShopSlotInfo::UpdateLimitedBuy(bool isShown) {
    if (VtUIWindowShopSetBuyInfo* window = VtUIMode::WindowShopSetBuyInfo()) window->ShowBuyAllButton(isShown);
}

void VtUIShopSlotInfo::ShowConditions(int32_t weight) const {
    const CDUser* me = CDUser::Mine();
    VtUIWindowOpenCondition* popup = VtUIMode::WindowOpenCondition();
    if (!me || !popup || !m_ItemData) return;
    const DBC_ItemData& item = *m_ItemData;
    const auto conditions = std::make_shared<CDUIOpenConditionRoot>();
    // Locked goods list their unlock conditions, others their purchase conditions. The checks fill
    // `conditions` through the raw pointer, and their return values aren't needed. The amount is
    // weighted: 2 copies with a weight of 3 count as 6.
    if (IsOpen) {
        ContextUtills::IsCheckBuyCondition(&item, me->GetItemCurrentCount(item.ItemId, false, false, true),
                                           weight * ItemValue,
                                           me->GetItemLimitCount(item.LimitCntLevelArray, item.LimitCntArray),
                                           item.DecoPoint, int32_t(BuyMethodType), conditions.get());
    } else {
        ContextUtills::IsCheckOpenCondition(OpenDataIdArray, OpenValueArray, conditions.get());
    }
    // The popup appears above the middle of `place`. Above the middle of the whole slot, it would cover the picture.
    const Node& place = m_BaseItemInfo ? m_BaseItemInfo->GetNode() : GetNode();
    popup->SetOpenCondition(place.GetPosition(), conditions,
                            IsOpen ? Ref_OpenTooltipType::BUYCONDITION : Ref_OpenTooltipType::OPENCONDITION);
}
