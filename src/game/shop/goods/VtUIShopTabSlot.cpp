/*
 * Fills the tabs of the shop windows and passes taps on to the window. ShowTabs visits the
 * handlers below a node and uses each one's TabType both as the key of the tab's row and to set
 * the toggle. The slot beside the handler takes the row and reduces the tags of the tab's goods to
 * one. A tap runs UpdateTabByType, which reports the same TabType to the shop window above.
 */
#include "game/shop/goods/VtUIShopTabSlot.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "game/shop/CDShop.h"
#include "game/shop/guild/VtUIWindowGuildShop.h"
#include "game/shop/VtUIWindowShop.h"
#include "game/shop/VtUIWindowShopCash.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_ShopInfo.h"
#include "generated/enums/Ref_IconTagType.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIShopTabSlot, VtUIListViewItem, FIELD(m_TabName), FIELD(m_TabIconSprite), FIELD(m_OffTabName),
         FIELD(m_OffTabIconSprite), FIELD(m_TagSprite), FIELD(m_TagNameLabel), FIELD(m_OffTagSprite),
         FIELD(m_OffTagNameLabel))
DESCRIBE(VtUIShopTabHandler, Component, FIELD(TabType))
HANDLERS(VtUIShopTabHandler, HANDLER(UpdateTabByType))

void VtUIShopTabSlot::SetShopTabSlot(Row<DBC_ShopInfo> tab) {
    if (!tab) return;
    m_ShopInfo = tab;
    for (const Ref<Label>& name : {m_TabName, m_OffTabName}) VtUtil::SetLabelText(name.Get(), tab->GetTabName());
    for (const Ref<Sprite>& icon : {m_TabIconSprite, m_OffTabIconSprite})
        VtUtil::SetSpriteName(icon.Get(), tab->TabIcon);
    ShowTag();
}

void VtUIShopTabSlot::ShowTag() {
    using enum Ref_IconTagType;
    CDShop& shop = *CDShop::Get();
    // Folds the goods in list order, so the order matters. A discount counts as SALE whatever the
    // item's own tag is. HOT goods, then NEW ones, then discounted ones end in SALE; with the last
    // two swapped, the tab ends in NEW.
    Ref_IconTagType tag = NONE;
    if (const CDShop::Goods* listed = shop.GetShopItemDictByTab(TabID()))
        for (const Row<DBC_ShopGoods> goods : *listed)
            if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(goods->ItemId, true))
                tag = SetTagType(tag, shop.GetDisCountByItemId(item->ItemId) > 0 ? SALE : item->IconTag, item->ItemId);
    // SetShopTagInfo shows the SALE tag only if the rate is above 0. The tab doesn't show the rate.
    const int32_t saleRate = tag == SALE ? 1 : 0;
    VtUtil::SetShopTagInfo(tag, m_TagSprite.Get(), m_TagNameLabel.Get(), saleRate, nullptr, nullptr);
    VtUtil::SetShopTagInfo(tag, m_OffTagSprite.Get(), m_OffTagNameLabel.Get(), saleRate, nullptr, nullptr);
}

int32_t VtUIShopTabSlot::TabID() const { return m_ShopInfo ? m_ShopInfo->TabID : 0; }

Ref_IconTagType VtUIShopTabSlot::SetTagType(Ref_IconTagType current, Ref_IconTagType goodsTag, int32_t itemId) {
    using enum Ref_IconTagType;
    switch (goodsTag) {
        case NEW:
            return NEW;
        case SALE:
            // SALE counts only while the item has a discount; otherwise the current tag stays. An
            // item id of 0 skips that check.
            return itemId == 0 || CDShop::Get()->GetDisCountByItemId(itemId) > 0 ? SALE : current;
        case HOT:
        case PREMIUM:
            // HOT replaces neither NEW nor PREMIUM, and PREMIUM doesn't replace NEW.
            return current == NEW || current == PREMIUM ? current : goodsTag;
        default:
            return current;
    }
}

void VtUIShopTabHandler::UpdateTabByType() {
    // A refused tap ends here, so it reaches neither the windows nor CDShop.
    if (!VtTutorialState::IsClickAllowed(GetNode().name)) return;
    // The lambda is generic because the windows have different types. Those that aren't found
    // above the tab are null and skipped.
    const auto select = [this](auto* window) {
        if (window) window->OnItemShopTabSlotClick(TabType);
    };
    select(GetAbove<VtUIWindowShop>());
    select(GetAbove<VtUIWindowGuildShop>());
    select(GetAbove<VtUIWindowShopCash>());
    CDShop::Get()->ChangeShopNewTagTab(int32_t(TabType), false);
}

void VtUIShopTabHandler::ShowTabs(Node& tabs, Type_ShopTapType selected) {
    for (VtUIShopTabHandler* tab : tabs.GetAllBelow<VtUIShopTabHandler>(true)) {
        if (VtUIShopTabSlot* slot = tab->Get<VtUIShopTabSlot>())
            slot->SetShopTabSlot(DBC_ShopInfo::GetData(int32_t(tab->TabType), true));
        // Updates all toggles, because a toggle doesn't switch off the others of its group while the window is hidden.
        if (Toggle* toggle = tab->Get<Toggle>()) toggle->SetValue(tab->TabType == selected);
    }
}

bool VtUIShopTabHandler::IsActiveTab(const Node* tabs, Type_ShopTapType tab) {
    // Without a tab node the answer is false. A matching tab must also be active itself.
    return tabs && std::ranges::any_of(tabs->GetAllBelow<VtUIShopTabHandler>(true), [tab](const auto* handler) {
               return handler->TabType == tab && handler->GetNode().IsActive();
           });
}
