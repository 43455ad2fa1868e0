/*
 * Fills the cells of the market's lists from their draw data and handles taps on them. A spawning
 * cell runs the base class first, then reads its data, sets widgets and labels, and finally fires
 * EventExecuteUpdateInfo. A tap reads the data again, then opens a window or sends a request.
 * Several cells let SetMarketSlotItemInfo write standard texts and then overwrite one of them, so
 * the order of those calls matters.
 */
#include "game/shop/market/VtUILayoutMarketSlots.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/player/CDProfile.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/shop/market/VtUIWindowMarket.h"
#include "game/shop/market/VtUIWindowMarketFriend.h"
#include "game/shop/market/VtUIWindowMarketProductDetail.h"
#include "game/shop/market/VtUIWindowMarketReady.h"
#include "game/shop/market/VtUIWindowMarketSearch.h"
#include "game/shop/market/VtUIWindowMarketSearchDetail.h"
#include "game/shop/market/VtUIWindowMarketSelect.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/profile/VtUIFace.h"
#include "game/social/visit/CDFriendHome.h"
#include "generated/data/DBC_MarketExpandData.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/enums/Ref_GameString.h"
#include "net/VtNetConstants.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutMarketItemCell, VtUILayoutDrawItem, FIELD(m_BaseItemInfo), FIELD(m_ObjectHandler),
         FIELD(m_CountLabel), FIELD(m_PriceLabel))
DESCRIBE(VtUILayoutMarketSlot, VtUILayoutMarketItemCell, FIELD(m_SignUpWidget), FIELD(m_AddSlotWidget),
         FIELD(m_CommonWidget), FIELD(m_ProductWidget), FIELD(m_RewardWidget), FIELD(m_NickNameLabel),
         FIELD(m_AddSlotPriceLabel), FIELD(m_Face), FIELD(m_NpcProfileSprite), FIELD(m_AddSlotPriceSprite))
HANDLERS(VtUILayoutMarketSlot, HANDLER(OnDrawItemClick))
DESCRIBE(VtUILayoutMarketFriendSlot, VtUILayoutMarketItemCell, FIELD(m_EmptyWidget), FIELD(m_CommonWidget),
         FIELD(m_NormalWidget), FIELD(m_SoldOutWidget))
HANDLERS(VtUILayoutMarketFriendSlot, HANDLER(OnDrawItemClick))
DESCRIBE_EMPTY(VtUILayoutMarketProductSlot, VtUILayoutMarketItemCell)
HANDLERS(VtUILayoutMarketProductSlot, HANDLER(OnDrawItemClick))
DESCRIBE(VtUILayoutMarketSearchSlot, VtUILayoutMarketItemCell, FIELD(m_NickNameLabel), FIELD(m_UnitPriceLabel),
         FIELD(m_Face))
HANDLERS(VtUILayoutMarketSearchSlot, HANDLER(OnDrawItemClick))
DESCRIBE_EMPTY(VtUILayoutMarketSelectSlot, VtUILayoutMarketItemCell)
HANDLERS(VtUILayoutMarketSelectSlot, HANDLER(OnDrawItemClick))

using State = eMarketSlotState;

// The handler is the one that SetMarketSlotItemInfo passes to ShowItem, so the displayed object
// goes away together with its cell.
void VtUILayoutMarketItemCell::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
}

void VtUILayoutMarketItemCell::SetMarketSlotItemInfo(const MarketSale& sale) {
    sale.ShowItem(m_BaseItemInfo.Get(), m_ObjectHandler.Get(), GetListRect(*this));
    // Ten items give "x10". A cell that needs another text in one of these two labels must set it
    // after this call.
    VtUtil::SetLabelText(m_CountLabel.Get(), Format("x{0}", sale.ItemCount));
    VtUtil::SetLabelText(m_PriceLabel.Get(), sale.GetTotalText());
}

eVtLayoutSpawnResult VtUILayoutMarketSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const MarketSlotData* data = GetDrawData<MarketSlotData>();
    // Without data the widgets keep their last state, and the update event at the end is skipped.
    if (!data) return eVtLayoutSpawnResult::None;
    const State state = data->MarketSlotState;
    VtUtil::SetActive(m_SignUpWidget.Get(), state == State::SignUp);
    VtUtil::SetActive(m_AddSlotWidget.Get(), state == State::AddSlot);
    // The parent has to be on for both states that show an item, because a child can't appear
    // below a hidden parent. In State::None all five widgets are off.
    VtUtil::SetActive(m_CommonWidget.Get(), state == State::Normal || state == State::IsAlreadySell);
    VtUtil::SetActive(m_ProductWidget.Get(), state == State::Normal);
    VtUtil::SetActive(m_RewardWidget.Get(), state == State::IsAlreadySell);
    // Runs in every state, so ShowItem also receives sales that were built from a state alone, as
    // for a free slot.
    SetMarketSlotItemInfo(*data);
    if (state == State::AddSlot) SetMarketAddSlotInfo();
    if (state == State::IsAlreadySell) {
        // Has to come after SetMarketSlotItemInfo, which writes the plain price into the same
        // label. The "[-]" ends the color that the constant starts.
        VtUtil::SetLabelText(m_PriceLabel.Get(),
                             VtNetConstants::MARKET_PRICE_COLOR_PRODUCT_ALREADY_SELL + data->GetTotalText() + "[-]");
        ShowBuyer(*data);
    }
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

// Shows who has bought the item. A blocked or unknown buyer appears as a villager.
void VtUILayoutMarketSlot::ShowBuyer(const MarketSale& sale) {
    // Both texts stay empty unless a buyer is found. A cdMarketItem carries the buyer's name and
    // picture itself, while a userMarketSale has just an id to look up in CDMarket. The lookups
    // named after sellers serve buyers as well: VtUIWindowMarket::UpdateByMarketPush registers a
    // buyer with AddSellerInfo.
    Text nickName, profileUrl;
    if (sale.cdMarketItem) {
        nickName = sale.cdMarketItem->PurchaseUserNickName;
        profileUrl = sale.cdMarketItem->PurchaseUserProfileUrl;
    } else if (sale.userMarketSale && !CDFriend::Get()->IsBlockNimboFriend(sale.userMarketSale->buyerId)) {
        nickName = CDMarket::Get()->GetSellerNickName(sale.userMarketSale->buyerId);
        profileUrl = CDMarket::Get()->GetSellerProfileUrl(sale.userMarketSale->buyerId);
    }
    // The empty name is the one sign of a villager, so a buyer whose name is missing is shown like
    // a blocked one, even if there is a picture.
    const bool isNpc = nickName.empty();
    VtUtil::SetLabelText(m_NickNameLabel.Get(),
                         isNpc ? VtString::Get(Ref_GameString::Default_Npc_Name) : Text(nickName));
    VtUtil::SetActive(m_NpcProfileSprite.Get(), isNpc);
    VtUtil::SetActive(m_Face.Get(), !isNpc);
    if (m_Face) m_Face->Show({.photo = profileUrl});
}

void VtUILayoutMarketSlot::SetMarketAddSlotInfo() {
    const Row<DBC_MarketExpandData> next = CDMarket::Get()->NextMarketExpandData;
    // With no next expansion there is no price to show, and the label and sprite stay unchanged.
    if (!next) return;
    // N0 writes a whole number with group separators, so 12000 becomes "12,000".
    VtUtil::SetLabelText(m_AddSlotPriceLabel.Get(), Format("{0:N0}", next->BuyPriceValue));
    if (const Row<DBC_PriceType> currency = DBC_PriceType::GetData(next->BuyPriceType, true))
        VtUtil::SetAtlasSprite(m_AddSlotPriceSprite.Get(), currency->AtlasType, currency->SmallIcon);
}

void VtUILayoutMarketSlot::OnDrawItemClick() {
    const MarketSlotData* data = GetDrawData<MarketSlotData>();
    // A cell without data counts as State::None, which is why the other cases can use data without
    // a check.
    switch (data ? data->MarketSlotState : State::None) {
        case State::Normal:
            if (VtUIWindowMarketProductDetail* popup = VtUIMode::WindowMarketProductDetail())
                popup->ShowMarketProductDetailWindow(*data);
            return;
        case State::IsAlreadySell:
            return Collect(*data);
        case State::SignUp:
            // If the player double-taps a sold item, the first tap collects the gold and empties the slot. The second
            // tap must not open the next window.
            if (Touch::Current().isSecond) return;
            if (VtUIWindowMarketSelect* window = VtUIMode::WindowMarketSelect()) window->ShowMarketSelectWindow();
            return;
        case State::AddSlot:
            if (VtUIWindowPopupExtend* popup = VtUIMode::WindowPopupExtend()) popup->ShowMarketExtendWindow();
            return;
        case State::None:
            return;
    }
}

void VtUILayoutMarketSlot::Collect(const MarketSale& sale) {
    // Set before the request goes out, so that the position is already there when the reward
    // arrives.
    if (VtUIWindowMarket* window = VtUIMode::WindowMarketMain()) window->RewardGoldPosition = GetNode().GetPosition();
    // The two kinds of sale have separate requests and keys: saleId for a userMarketSale,
    // UniqueKey for a cdMarketItem. A sale with neither sends nothing.
    if (sale.userMarketSale)
        VtTask::Request(VtRequest::_Nimbo_Market_Receive_Reward(sale.userMarketSale->saleId));
    else if (sale.cdMarketItem)
        VtTask::Request(VtRequest::_Market_Receive_Reward(sale.cdMarketItem->UniqueKey));
}

eVtLayoutSpawnResult VtUILayoutMarketFriendSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const MarketSlotData* data = GetDrawData<MarketSlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    const State state = data->MarketSlotState;
    // Here State::None means a visible empty slot, unlike in the player's own stall, where it
    // hides everything. SignUp or AddSlot would turn on the common widget with neither of its
    // children.
    VtUtil::SetActive(m_EmptyWidget.Get(), state == State::None);
    VtUtil::SetActive(m_CommonWidget.Get(), state != State::None);
    VtUtil::SetActive(m_NormalWidget.Get(), state == State::Normal);
    VtUtil::SetActive(m_SoldOutWidget.Get(), state == State::IsAlreadySell);
    SetMarketSlotItemInfo(*data);
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutMarketFriendSlot::OnDrawItemClick() {
    const MarketSlotData* data = GetDrawData<MarketSlotData>();
    const CDFriendHome* host = VtUIWindowMarketFriend::GetHost();
    // Only an offer that is still for sale reacts. The host's profile is needed too, because the
    // popup shows the owner's name and picture.
    if (!data || data->MarketSlotState != State::Normal || !host || !host->Profile) return;
    const CDProfile& owner = *host->Profile;
    // The kind of offer selects the picture: the owner's main one for a userMarketSale, the one at
    // index 1 for the rest.
    if (VtUIWindowMarketSearchDetail* popup = VtUIMode::WindowMarketSearchDetail())
        popup->ShowMarketSearchDetailWindow(
            owner.NickName(), data->userMarketSale ? owner.GetMainProfileUrl() : owner.GetProfileUrlByIdx(1), *data);
}

eVtLayoutSpawnResult VtUILayoutMarketProductSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const ProductSlotData* data = GetDrawData<ProductSlotData>()) {
        // The sale is made from the item id alone, so the count it writes means nothing here.
        // UpdateSearchCount replaces it with the number of offers and must therefore come second.
        SetMarketSlotItemInfo(MarketSale::Of(data->ItemId));
        UpdateSearchCount(data->SearchCount);
    }
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

// Changes just the label. VtUIWindowMarket::SetCountSearchSlotByItemId calls it for existing cells
// after it has updated their draw data; without that update, the next spawn would bring the old
// number back.
void VtUILayoutMarketProductSlot::UpdateSearchCount(int32_t SearchCount) {
    VtUtil::SetLabelText(m_CountLabel.Get(), std::to_string(SearchCount));
}

void VtUILayoutMarketProductSlot::OnDrawItemClick() {
    const ProductSlotData* data = GetDrawData<ProductSlotData>();
    if (!data) return;
    // With no offers there is nothing to list, so the player gets a message and no request is
    // sent.
    if (data->SearchCount == 0) {
        VtString::MsgBoxOk(VtString::Get(Ref_GameString::Market_BuyList_NotInMarket));
        return;
    }
    // The search state and the count in the list window are prepared before the request, so that
    // its reply finds both in place.
    CDMarketSearch::Get()->InitMinSearchCount(1);
    if (VtUIWindowMarketSearch* list = VtUIMode::WindowMarketSearch()) list->CurrentSearchCount = data->SearchCount;
    VtTask::Request(VtRequest::_Market_Product_Detail(data->ItemId, false));
}

eVtLayoutSpawnResult VtUILayoutMarketSearchSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const MarketSlotData* data = GetDrawData<MarketSlotData>()) {
        // Doesn't use SetMarketSlotItemInfo: all cells of this list offer the same item, so they
        // show prices and sellers and no item picture. The format groups digits but keeps a zero:
        // 1234567 becomes "1,234,567" and 0 becomes "0".
        VtUtil::SetLabelText(m_UnitPriceLabel.Get(), Format("{0:#,0}", data->UnitPrice));
        VtUtil::SetLabelText(m_CountLabel.Get(), Format("X {0}", data->ItemCount));
        VtUtil::SetLabelText(m_PriceLabel.Get(), data->GetTotalText());
        VtUtil::SetLabelText(m_NickNameLabel.Get(), data->userNickName);
        // Only a userMarketSale has a seller id; for other offers the face gets an empty one.
        if (m_Face)
            m_Face->Show({.playerId = data->userMarketSale ? data->userMarketSale->sellerId : Text(""),
                          .nickname = data->userNickName,
                          .photo = data->userProfileUrl});
    }
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutMarketSearchSlot::OnDrawItemClick() {
    const MarketSlotData* data = GetDrawData<MarketSlotData>();
    if (!data) return;
    // For a userMarketSale the details are requested and no popup is opened here. Other offers
    // already have all that the popup takes, so it opens at once.
    if (data->userMarketSale)
        VtTask::Request(VtRequest::_Nimbo_Market_ProductDetail(*data->userMarketSale));
    else if (VtUIWindowMarketSearchDetail* popup = VtUIMode::WindowMarketSearchDetail())
        popup->ShowMarketSearchDetailWindow(data->userNickName, data->userProfileUrl, *data);
}

eVtLayoutSpawnResult VtUILayoutMarketSelectSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const MarketSelectSlotData* data = GetDrawData<MarketSelectSlotData>()) {
        // The data must hold an item, since it is used without a check. The second call replaces
        // the "x" style count with the bare number of items owned, such as "25".
        SetMarketSlotItemInfo(MarketSale::Of(*data->cdInventoryItem));
        VtUtil::SetLabelText(m_CountLabel.Get(), std::to_string(data->cdInventoryItem->Item_Count()));
    }
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutMarketSelectSlot::OnDrawItemClick() {
    const MarketSelectSlotData* data = GetDrawData<MarketSelectSlotData>();
    // The window is looked up only if there is data, so a window that isn't null also proves that
    // data can be used below.
    VtUIWindowMarketReady* window = data ? VtUIMode::WindowMarketReady().Get() : nullptr;
    if (window) window->ShowMarketReadyWindow(data->cdInventoryItem);
}
