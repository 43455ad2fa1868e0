/*
 * Holds the donation choice that the donation windows share: an item, a count and the values
 * derived from them. SetDonateItem sets the item, its badges per unit and the limits of the count,
 * then hands over to SetItemCount, which derives the totals and flags. Later changes of the count
 * go through SetItemCount too, which keeps the totals in step with it.
 */
#include "game/shop/donation/CDDonationItem.h"

#include "core/settings/VtServerConstants.h"
#include "data/rules/ExchangeTerms.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ExchangeItemData.h"
#include "generated/data/DBC_ItemData.h"

DESCRIBE(CDDonationItem, Context, OBSERVED(IsSelectedDonateItem), OBSERVED(SelectedItemName), OBSERVED(MinItemCount),
         OBSERVED(MaxItemCount), OBSERVED(SelectedItemCount), OBSERVED(IsMinCount), OBSERVED(IsMaxCount),
         OBSERVED_AS(BadgeReward, BadgeProperty), OBSERVED(TotalBadge), OBSERVED(PriceIconName),
         OBSERVED(TotalPriceValue), OBSERVED(IsEnoughPrice))

std::vector<CDDonationItem::Candidate> CDDonationItem::GetInventoryDonationItemList() {
    std::vector<Candidate> owned = VtDonationData::ListOwned(ExchangeTerms::FindForGuild);
    // The sort is stable, so items with the same SortIndex keep the order of ListOwned.
    std::ranges::stable_sort(owned, {}, [](const Candidate& candidate) { return candidate->ItemData()->SortIndex; });
    return owned;
}

void CDDonationItem::SetDonateItem(Candidate candidate) {
    const CDUser* me = CDUser::Mine();
    // An item with key 0 is counted again in the inventory, since its stored count may date from
    // before a donation. An item with its own key keeps the count it came with.
    if (candidate && candidate->m_UniqueKey == 0)
        candidate->m_count = me ? me->Inventory->GetMyItemCount(candidate->m_itemId) : 0;
    const Row<DBC_ItemData> item = candidate && candidate->m_count > 0 ? candidate->ItemData() : nullptr;
    m_data = item ? std::move(candidate) : nullptr;
    SetIsSelectedDonateItem(m_data != nullptr);
    SetSelectedItemName(item ? item->GetName() : Text(""));
    SetBadgeReward(item ? ExchangeTerms::GetBadges(*item) : 0);
    SetMinItemCount(m_data ? 1 : 0);
    SetMaxItemCount(m_data ? std::min(m_data->m_count, ExchangeTerms::MostOfAStack) : 0);
    // Must follow the two limits, because SetItemCount clamps to them. With 5 units owned and a
    // limit of 3, the range is 1 to 3 and the count starts at 1. With no item, all three are 0.
    SetItemCount(MinItemCount());
}

void CDDonationItem::SetDonateSameItem() { SetDonateItem(m_data && m_data->m_UniqueKey == 0 ? m_data : nullptr); }

void CDDonationItem::SetItemCount(int32_t count) {
    SetSelectedItemCount(std::clamp(count, MinItemCount(), MaxItemCount()));
    SetIsMinCount(SelectedItemCount() == MinItemCount());
    SetIsMaxCount(SelectedItemCount() == MaxItemCount());
    SetTotalBadge(BadgeReward() * SelectedItemCount());
    UpdateFee();
}

void CDDonationItem::UpdateFee() {
    const CDUser* me = CDUser::Mine();
    const Row<DBC_ExchangeItemData> row = m_data ? ExchangeTerms::FindForGuild(m_data->m_itemId) : nullptr;
    if (!row || !me) return;
    SetPriceIconName(VtUtil::GetPriceIconName(row->ExchangePriceType, true));
    SetTotalPriceValue(row->ExchangePriceValue * SelectedItemCount());
    SetIsEnoughPrice(me->Profile->PaymentPrice(row->ExchangePriceType, TotalPriceValue(), true));
}

CDDonationItem::eMaxBadgeType CDDonationItem::IsMaxBadge() const {
    const CDUser* me = CDUser::Mine();
    const int64_t held = me ? me->Profile->BadgePoint() : 0, most = VtServerConstants::Get().GUILD_DONATE_BADGE_MAX();
    if (held >= most) return eMaxBadgeType::MAX_BADGE;
    // With a maximum of 100 and 95 held, a total of 5 just fits and gives NOT_MAX_BADGE, while 6
    // gives OVER_MAX_BADGE.
    return held + TotalBadge() <= most ? eMaxBadgeType::NOT_MAX_BADGE : eMaxBadgeType::OVER_MAX_BADGE;
}
