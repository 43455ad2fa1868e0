/*
 * Draws the shop's banners for ordinary sets, season-off sets and guild sets. On spawn, a slot
 * reads its draw data and fills its name, tag and picture. An ordinary set also gets its price and
 * a VtUIShopSetBannerInfo, which shows decoration points for furniture, or buffs, dye and a
 * dressed character for clothes. These details come from the set's pieces in CDShop, and
 * GetPaidItems leaves the bonuses out of the sums and the preview. A click hands the same draw
 * data, or the set's id, to the matching info window.
 */
#include "game/shop/sets/SetBanners.h"

#include "data/indexes/VtNetGameData.h"
#include "data/rules/VtUtilBuff.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDPreviewChar.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/slots/VtUIBuffInfo.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/shop/CDShop.h"
#include "game/shop/goods/ShopRows.h"
#include "game/shop/sets/VtUIWindowSetPieces.h"
#include "game/shop/sets/VtUIWindowShopSetBuyInfo.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopSetInfo.h"
#include "generated/data/DBC_ShopSetItem.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Type_CharPartType.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIShopSetPriceInfo, Component, FIELD(m_SaleIconSprite), FIELD(m_TagIconSprite), FIELD(m_PriceTypeIconSprite),
         FIELD(m_SaleLineSprite), FIELD(m_SaleValueLabel), FIELD(m_TagIconNameLabel), FIELD(m_PriceValueLabel),
         FIELD(m_SalePriceValueLabel), FIELD(m_PriceAlign))
DESCRIBE(VtUIShopSetBannerInfo, Component, FIELD(m_BuffWidget), FIELD(m_DecoWidget), FIELD(m_SalesDayWidget),
         FIELD(m_HairAccDyeWidget), FIELD(m_NullWidget), FIELD(m_BuffSlots), FIELD(m_ObjectHandler), FIELD(m_DecoLabel),
         FIELD(m_DateUpperLabel), FIELD(m_DateUnderLabel))
DESCRIBE(VtUILayoutShopSetMainSlot, VtUILayoutDrawItem, FIELD(m_NameLabel), FIELD(m_PriceInfo), FIELD(m_UrlLoader),
         FIELD(m_BannerInfo), FIELD(m_RewardWidget), FIELD(m_RewardIcon))
HANDLERS(VtUILayoutShopSetMainSlot, HANDLER(OnDrawItemClick))
DESCRIBE(VtUILayoutShopOfferSlot, VtUILayoutDrawItem, FIELD(m_NameLabel), FIELD(m_PriceInfo), FIELD(m_IconSprite),
         FIELD(m_FurnitureWidget), FIELD(m_AvatarWidget))
DESCRIBE_EMPTY(VtUILayoutShopSeasonOffMainSlot, VtUILayoutShopOfferSlot)
HANDLERS(VtUILayoutShopSeasonOffMainSlot, HANDLER(OnDrawItemClick))
DESCRIBE(VtUILayoutShopGuildSetMainSlot, VtUILayoutShopOfferSlot, FIELD(m_PriceLabel), FIELD(m_LockWidget))
HANDLERS(VtUILayoutShopGuildSetMainSlot, HANDLER(OnDrawItemClick))

// The set's items with their counts, but without the free bonuses.
static std::vector<std::pair<Row<DBC_ItemData>, int32_t>> GetPaidItems(int32_t setId) {
    std::vector<std::pair<Row<DBC_ItemData>, int32_t>> items;
    for (const UserShopSetItem& piece : GetSetPieces(setId)) {
        const Row<DBC_ShopSetItem> row = DBC_ShopSetItem::GetData(piece.shopSetItemIndex, false);
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(piece.itemId, false);
        // A piece counts when both of its rows exist. Without the shop row it can't be told
        // whether the piece is a bonus, so it is left out.
        if (row && !row->IsBonusItem && item) items.emplace_back(item, piece.itemValue);
    }
    return items;
}

const List<UserShopSetItem>& GetSetPieces(int32_t setId) {
    // Gives the returned reference something to refer to when the set is unknown. Callers can loop
    // over the result without a null check, and a known set's list isn't copied.
    static const List<UserShopSetItem> none;
    const List<UserShopSetItem>* pieces = CDShop::Get()->GetSetGoodsByShopSetId(setId);
    return pieces ? *pieces : none;
}

bool IsBonusPiece(const UserShopSetItem& piece) {
    const Row<DBC_ShopSetItem> row = DBC_ShopSetItem::GetData(piece.shopSetItemIndex, false);
    // A piece without a shop row isn't a bonus here, whereas GetPaidItems skips such a piece
    // altogether.
    return row && row->IsBonusItem;
}

void VtUIShopSetPriceInfo::Show(const UserShopSetInfo& set) {
    ShowTag(Ref_IconTagType(set.iconTag), set.saleRate);
    VtUtil::SetShopPriceInfo(Ref_PriceType(set.buyPriceType), set.saleRate, m_PriceValueLabel.Get(),
                             m_PriceTypeIconSprite.Get(), m_PriceAlign.Get(), m_SalePriceValueLabel.Get(),
                             m_SaleLineSprite.Get(), set.buyPriceValue);
}

// Separate from Show because season-off and guild slots need the tag and the sale rate without a
// price.
void VtUIShopSetPriceInfo::ShowTag(Ref_IconTagType tag, int32_t saleRate) {
    VtUtil::SetShopTagInfo(tag, m_TagIconSprite.Get(), m_TagIconNameLabel.Get(), saleRate, m_SaleIconSprite.Get(),
                           m_SaleValueLabel.Get());
}

void VtUIShopSetBannerInfo::SettingSetBannerInfo(const UserShopSetInfo& set, UIRect* panelRect) {
    // Either the sales day or its replacement is visible, never both.
    VtUtil::SetActive(m_NullWidget.Get(), !set.showSalesDay);
    VtUtil::SetActive(m_SalesDayWidget.Get(), set.showSalesDay);
    VtUtil::SetLabelText(m_DateUpperLabel.Get(), set.salesDayUpperRow);
    VtUtil::SetLabelText(m_DateUnderLabel.Get(), set.salesDayUnderRow);

    const Row<DBC_ShopSetInfo> row = DBC_ShopSetInfo::GetData(set.shopSetId, false);
    // Without a row both flags are false, and all parts that depend on the type are switched off.
    // Each widget is set either way, so that nothing remains from a set that the slot showed
    // before.
    const bool isFurniture = row && row->SetItemType == Type_SetItemType::FUNITURE;
    const bool isClothes = row && row->SetItemType == Type_SetItemType::AVATAR;
    VtUtil::SetActive(m_DecoWidget.Get(), isFurniture);
    if (isFurniture) {
        const int32_t points = GetTotalDecoPoint(set.shopSetId);
        // A negative number brings its own sign, so just the others need a plus: 12 gives "+12", 0
        // gives "+0" and -3 gives "-3".
        VtUtil::SetLabelText(m_DecoLabel.Get(), Format(points >= 0 ? "+{0}" : "{0}", points));
    }
    // SettingBuff fills the slots and also returns whether there is any buff. For other types of
    // sets it isn't called at all.
    VtUtil::SetActive(m_BuffWidget.Get(), isClothes && SettingBuff(set.shopSetId));
    VtUtil::SetActive(m_HairAccDyeWidget.Get(), isClothes && IsAbleHairAccDye(set.shopSetId));
    VtUtil::SetActive(m_ObjectHandler.Get(), isClothes && row->ShowAvatar);
    // isClothes is true only if row exists, so the row can be used here without another check.
    if (isClothes && row->ShowAvatar) SettingCharacter(*row, panelRect);
}

int32_t VtUIShopSetBannerInfo::GetTotalDecoPoint(int32_t setId) {
    int32_t points = 0;
    // Each item counts as often as the set contains it. Two chairs with 5 points and a lamp with 3
    // make 2 * 5 + 3 = 13.
    for (const auto& [item, count] : GetPaidItems(setId)) points += item->DecoPoint * count;
    return points;
}

bool VtUIShopSetBannerInfo::IsAbleHairAccDye(int32_t setId) {
    constexpr int32_t hairAccessory = 1;
    // Goes through all pieces, the free bonuses included, unlike the points and the buffs. One
    // suitable piece is enough.
    return std::ranges::any_of(GetSetPieces(setId), [](const UserShopSetItem& piece) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(piece.itemId, false);
        return item && int32_t(item->SkinType) == hairAccessory && item->IsSkinColorB;
    });
}

bool VtUIShopSetBannerInfo::SettingBuff(int32_t setId) {
    std::vector<BuffValueInfo> buffs;
    // The item's count isn't passed on: a piece that the set contains twice is added once.
    for (const auto& [item, count] : GetPaidItems(setId)) VtUtil::AddBuffValueInfo(buffs, item);
    for (size_t i = 0; i < m_BuffSlots.size(); ++i) {
        if (!m_BuffSlots[i]) continue;
        // With two buffs and four slots, the first two are filled and the others hidden. If there
        // are more buffs than slots, the rest isn't shown.
        VtUtil::SetActive(m_BuffSlots[i].Get(), i < buffs.size());
        if (i < buffs.size()) m_BuffSlots[i]->SettingBuffInfo(buffs[i]);
    }
    // Tells the caller to hide the whole buff area when the set has no buffs.
    return !buffs.empty();
}

void VtUIShopSetBannerInfo::SettingCharacter(const DBC_ShopSetInfo& set, UIRect* panelRect) {
    const Row<DBC_CharData> body = DBC_CharData::GetData(Ref_CharData(set.AvatarBodyType), true);
    // Without a body there is nothing to dress, so the handler is left as it is.
    if (!m_ObjectHandler || !body) return;
    const auto model = std::make_shared<CDPreviewChar>();
    model->SetChar_ID(body->CharId);
    // The model is built up in layers. The body's default parts come first, then the set's own
    // face and skin colour, which the defaults would otherwise replace, and last the clothes.
    model->SetDefaultParts(*body);
    model->SetCharPartID(Type_CharPartType::FACESKIN, set.AvatarFaceType);
    model->SetCharPartID(Type_CharPartType::BODYCOLOR, set.AvatarSkinColor);
    // The character wears what is paid for, each item in its two default colours. Bonus items
    // aren't put on.
    for (const auto& [item, count] : GetPaidItems(set.ShopSetId))
        model->PreivewItemEquip(item->ItemId, item->SkinColorAId, item->SkinColorBId);
    // Keeps the character from being drawn outside the rectangle that the slot got from
    // GetListRect.
    m_ObjectHandler->SetClippingRect(panelRect);
    m_ObjectHandler->InitCustomObject(model);
    m_ObjectHandler->SettingStartAnimInfo("stand01");
}

eVtLayoutSpawnResult VtUILayoutShopSetMainSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ShopSetMainSlotData* data = GetDrawData<ShopSetMainSlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    const UserShopSetInfo& set = data->m_ShopSetInfo;
    VtUtil::SetLabelText(m_NameLabel.Get(), VtRequest::GetName(set));
    if (m_PriceInfo) m_PriceInfo->Show(set);
    VtUtil::SetProfileImage(set.bannerResName, m_UrlLoader.Get(), nullptr, false);
    if (m_BannerInfo) m_BannerInfo->SettingSetBannerInfo(set, GetListRect(*this));
    // The reward area depends on the bonus item in the draw data. If that is null, the area is
    // hidden and the icon isn't touched.
    VtUtil::SetActive(m_RewardWidget.Get(), data->m_BonusItemData);
    if (m_RewardIcon && data->m_BonusItemData) m_RewardIcon->SetItem(data->m_BonusItemData, 0, 0, GetListRect(*this));
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutShopSetMainSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // The row object can be used again after despawning, so it gives up its banner and the icon's
    // object now instead of holding them while out of view.
    if (m_UrlLoader) m_UrlLoader->ReleaseLoadedTexture();
    if (m_RewardIcon) m_RewardIcon->DespawnObject();
}

void VtUILayoutShopSetMainSlot::OnDrawItemClick() {
    const ShopSetMainSlotData* data = GetDrawData<ShopSetMainSlotData>();
    // The window is looked up only if the row has data, so the id can be read from data without a
    // further check.
    if (VtUIWindowShopSetBuyInfo* window = data ? VtUIMode::WindowShopSetBuyInfo().Get() : nullptr)
        window->OpenSetBuyInfo(data->m_ShopSetInfo.shopSetId);
}

// Reads the flag on the set's own row and doesn't search the pieces. An unknown set has no bonus.
bool VtUILayoutShopSetMainSlot::hasBonusItem(int32_t setId) {
    const Row<DBC_ShopSetInfo> set = DBC_ShopSetInfo::GetData(setId, false);
    return set && set->HasBonusItem;
}

// Both kinds of offers share these fields and differ in the type of their row. The template is
// defined in this source file, which works because the season-off and guild slots that call it are
// here too. A caller elsewhere wouldn't link without an explicit instantiation.
template <class SetRow>
void VtUILayoutShopOfferSlot::ShowOffer(const SetOffer<SetRow>& set) {
    VtUtil::SetLabelText(m_NameLabel.Get(), set.Name());
    // Shows the tag alone. A guild set writes its price into a label of its own.
    if (m_PriceInfo) m_PriceInfo->ShowTag(set.IconTag, set.SaleRate);
    VtUtil::SetActive(m_FurnitureWidget.Get(), set.SetItemType == Type_SetItemType::FUNITURE);
    VtUtil::SetActive(m_AvatarWidget.Get(), set.SetItemType == Type_SetItemType::AVATAR);
    ShowSetBanner(m_IconSprite.Get(), set.SetItemType, set.BannerResName());
    EventExecuteUpdateInfo();
}

eVtLayoutSpawnResult VtUILayoutShopSeasonOffMainSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const ShopSeasonOffMainSlotData* data = GetDrawData<ShopSeasonOffMainSlotData>())
        ShowOffer(data->m_SeasonShopSetInfo);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutShopSeasonOffMainSlot::OnDrawItemClick() {
    const ShopSeasonOffMainSlotData* data = GetDrawData<ShopSeasonOffMainSlotData>();
    if (VtUIWindowShopSeasonOffInfo* window = data ? VtUIMode::WindowShopSeasonOffInfo().Get() : nullptr)
        window->ShowSeasonOffInfo(data->m_SeasonShopSetInfo);
}

eVtLayoutSpawnResult VtUILayoutShopGuildSetMainSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ShopGuildSetMainSlotData* data = GetDrawData<ShopGuildSetMainSlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    // The price isn't part of the offer but is looked up by the set's id. It is shown with
    // separators, such as 12,500 for 12500.
    VtUtil::SetLabelText(m_PriceLabel.Get(),
                         Format("{0:#,###}", VtNetGameData::Get()._Get_GuildSetPrice(data->m_GuildSetInfo.SetId)));
    VtUtil::SetActive(m_LockWidget.Get(), data->m_IsLocked);
    // Called after the price and the lock are set, because it ends with EventExecuteUpdateInfo.
    ShowOffer(data->m_GuildSetInfo);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutShopGuildSetMainSlot::OnDrawItemClick() {
    const ShopGuildSetMainSlotData* data = GetDrawData<ShopGuildSetMainSlotData>();
    // A locked set is still listed, with its lock, but window stays null and the click does
    // nothing.
    VtUIWindowShopGuildSetInfo* window = data && !data->m_IsLocked ? VtUIMode::WindowGuildShopSetInfo().Get() : nullptr;
    if (window) window->ShowGuildSetInfo(data->m_GuildSetInfo);
}
