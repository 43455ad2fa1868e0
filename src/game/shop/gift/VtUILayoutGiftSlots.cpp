/*
 * Draws the rows for presents on sale and for presents already sent. When a list spawns a row,
 * OnSpawnedDrawItem fetches the row's record and SetSlotInfo copies it into the labels, sprites
 * and icon. Both kinds of row remember the present's table row in `present`, because later taps
 * get no record and work from that field alone. A tap on either row ends in ShowDetail, while the
 * gift button of a shop row hands `present` to the popup for writing a message.
 */
#include "game/shop/gift/VtUILayoutGiftSlots.h"

#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/shop/gift/VtUIWindowPopupGiftWrite.h"
#include "game/shop/goods/ShopRows.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PresentShopInfo.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_IconTagType.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutGiftShopSlot, VtUILayoutDrawItem, FIELD(m_ItemIcon), FIELD(m_Name), FIELD(m_Desc), FIELD(m_Count),
         FIELD(m_DecoPoint), FIELD(m_EndDate), FIELD(m_TagName), FIELD(m_SaleRate), FIELD(m_Price),
         FIELD(m_OriginalPrice), FIELD(m_Tag), FIELD(m_PriceIcon), FIELD(m_DecoBadge), FIELD(m_SaleMark),
         FIELD(m_TagColorNew), FIELD(m_TagColorHot), FIELD(m_TagColorEvent), FIELD(m_TagColorPremium))
HANDLERS(VtUILayoutGiftShopSlot, HANDLER(OnDrawGiftClick))
DESCRIBE(VtUILayoutGiftHistorySlot, VtUILayoutDrawItem, FIELD(m_ItemIcon), FIELD(m_Name), FIELD(m_Desc), FIELD(m_Time),
         FIELD(m_Face))

using namespace VtUtil;

// Serves both kinds of row. A history row can have a null present when its id isn't in the table,
// so null is accepted here and the tap has no effect. ShowDetailPopUp lets the table switch the
// information window off for single presents.
static void ShowDetail(Row<DBC_PresentShopInfo> present) {
    if (!present || !present->ShowDetailPopUp) return;
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo())
        info->SetShowItemInfo({.Item_ID = present->PresentItemId});
}

eVtLayoutSpawnResult VtUILayoutGiftShopSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    // A missing record, or a record without a present, leaves the widgets and `present` as they
    // were. SetSlotInfo reads the present without a null check, so this test has to come first.
    const GiftShopSlotData* data = GetDrawData<GiftShopSlotData>();
    if (data && data->m_PresentData) SetSlotInfo(data->m_PresentData, data->Rect.Get());
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutGiftShopSlot::SetSlotInfo(Row<DBC_PresentShopInfo> Data, UIRect* ClippingRect) {
    present = Data;
    // Only the widgets inside this block depend on the item. If the item isn't found, they keep
    // their content, but the end date, the tag and the prices below are still set from the
    // present's own row.
    if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(present->PresentItemId, true)) {
        if (m_ItemIcon) m_ItemIcon->SetItem(item, 0, 0, ClippingRect);
        SetLabelText(m_Name.Get(), present->GetName());
        SetLabelText(m_Desc.Get(), present->GetDesc());
        // The amount is shown only for several pieces: with PresentItemValue 5 the label shows
        // "5", and with 1 it is hidden.
        SetActive(m_Count.Get(), present->PresentItemValue > 1);
        SetLabelText(m_Count.Get(), std::to_string(present->PresentItemValue));
        SetActive(m_DecoBadge.Get(), item->DecoPoint != 0);
        SetLabelText(m_DecoPoint.Get(), ItemTexts::GetSigned(item->DecoPoint));
    }

    // An EndDate that can't be read as a date gives an empty optional. The label is then hidden,
    // and its text isn't touched.
    const std::optional<Date> end = Date::Parse(present->EndDate);
    SetActive(m_EndDate.Get(), end.has_value());
    if (end) SetLabelText(m_EndDate.Get(), GetMonthAndDay(*end, " "));
    ShowTag(*present);

    // The table row holds the prices with and without the discount, so nothing is calculated.
    SetShopPriceInfo(Ref_PriceType(present->BuyPriceType), 0, m_Price.Get(), m_PriceIcon.Get(), nullptr, nullptr,
                     nullptr, present->BuyPriceValue);
    // The undiscounted price appears only beside a real discount: a SaleRate of 0 hides it, and a
    // SaleRate of 1 or more shows it.
    SetActive(m_OriginalPrice.Get(), present->SaleRate >= 1);
    SetLabelText(m_OriginalPrice.Get(), Format("{0:#,0}", present->OriginalValue));
}

// Shows at most one of two marks. SALE uses m_SaleMark with the rate, so a SaleRate of 30 reads
// "30%". NONE hides both marks, and other tags use m_Tag with a word and a colour from the table
// below.
void VtUILayoutGiftShopSlot::ShowTag(const DBC_PresentShopInfo& row) {
    const Ref_IconTagType tag = Ref_IconTagType(row.IconTag);
    SetActive(m_Tag.Get(), tag != Ref_IconTagType::NONE && tag != Ref_IconTagType::SALE);
    SetActive(m_SaleMark.Get(), tag == Ref_IconTagType::SALE);
    SetLabelText(m_SaleRate.Get(), Format("{0}%", row.SaleRate));
    // A new kind of tag needs an entry here. m_Tag is shown for anything except NONE and SALE, so
    // a kind without an entry would appear with whatever text and colour the widget already had.
    const std::tuple<Ref_IconTagType, const char*, Color> badges[] = {
        {Ref_IconTagType::NEW, "NEW", m_TagColorNew},
        {Ref_IconTagType::HOT, "HOT", m_TagColorHot},
        {Ref_IconTagType::EVENT, "EVENT", m_TagColorEvent},
        {Ref_IconTagType::PREMIUM, "PREMIUM", m_TagColorPremium}};
    for (const auto& [kind, text, color] : badges) {
        if (kind != tag) continue;
        SetLabelText(m_TagName.Get(), text);
        SetWidgetColor(m_Tag.Get(), color);
    }
}

void VtUILayoutGiftShopSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    OnDrawItemClick();
}

void VtUILayoutGiftShopSlot::OnDrawItemClick() { ShowDetail(present); }

void VtUILayoutGiftShopSlot::OnDrawGiftClick() {
    // A null `present` also yields a null popup, so one test covers both cases. SetGiftItem shows
    // the window itself and needs no separate call for that.
    if (VtUIWindowPopupGiftWrite* popup = present ? VtUIMode::WindowPopupGiftWrite().Get() : nullptr)
        popup->SetGiftItem(present);
}

eVtLayoutSpawnResult VtUILayoutGiftHistorySlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    // The profile is optional in the record. It is passed on as a plain pointer, where null means
    // that there is no profile for the receiver.
    if (const GiftHistorySlotData* data = GetDrawData<GiftHistorySlotData>())
        SetSlotInfo(data->m_history, data->m_receiverProfileInfo ? &*data->m_receiverProfileInfo : nullptr,
                    data->Rect.Get());
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutGiftHistorySlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // Clears the face as soon as the row leaves the list, instead of waiting for the next
    // SetSlotInfo.
    if (m_Face) m_Face->Clear();
}

void VtUILayoutGiftHistorySlot::SetSlotInfo(const UserPresentHistory& history,
                                            const UserBriefProfile* receiverProfileInfo, UIRect* ClippingRect) {
    const UserBriefProfile* receiver = receiverProfileInfo;
    // The present and the receiver can be missing independently of each other, so the code below
    // handles each of them separately.
    present = DBC_PresentShopInfo::GetData(history.presentShopId, false);
    if (m_ItemIcon && present) m_ItemIcon->SetItem(present->PresentItemId, ClippingRect);
    // Empties the icon explicitly, so that an entry with an unknown present doesn't show the icon
    // of an earlier entry.
    if (m_ItemIcon && !present) m_ItemIcon->EmptySlot();

    const Text name = receiver ? receiver->nickname : VtString::Get(Ref_GameString::Present_SendList_TempName);
    SetLabelText(m_Name.Get(), name);
    // The sentence names both the receiver and the present, so it is hidden if either is missing.
    // The substitute name then appears only in m_Name.
    SetActive(m_Desc.Get(), present && receiver);
    if (present && receiver)
        SetLabelText(m_Desc.Get(), VtString::GetWithFormat(VtString::Get(Ref_GameString::Present_SendList_Success),
                                                           name, present->GetName()));
    SetLabelText(m_Time.Get(), GetTimeToString(UnixTimeStampToDateTime(history.regTime)));

    if (!m_Face) return;
    // This test must stay first, because both other branches read the receiver. In the blocked
    // case only the id and the nickname are passed on, not the whole profile.
    if (!receiver)
        m_Face->Clear();
    else if (VtUtil::IsBlockOrBlocker(receiver->playerId))  // hides the photo if one player has blocked the other
        m_Face->Show(VtUIFace::Person{.playerId = receiver->playerId, .nickname = receiver->nickname});
    else
        m_Face->Show(*receiver);
}

void VtUILayoutGiftHistorySlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    OnDrawItemClick();
}

void VtUILayoutGiftHistorySlot::OnDrawItemClick() { ShowDetail(present); }
