// The item that the player is about to donate to the guild, and the number of units.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "game/shop/exchange/VtExchangeData.h"

class CDDonationItem final : public Context, public SharedContext<CDDonationItem> {
    CLASS_TYPE(CDDonationItem)

public:
    using Candidate = std::shared_ptr<VtDonationData>;
    enum class eMaxBadgeType : int32_t { MAX_BADGE = 0, OVER_MAX_BADGE = 1, NOT_MAX_BADGE = 2 };

    // The player's items that the guild accepts, in the order of their SortIndex.
    static std::vector<Candidate> GetInventoryDonationItemList();

    // Chooses one unit of an item. Null, or an item that the player no longer has, clears the choice.
    void SetDonateItem(Candidate candidate);
    // Called after a donation. If some units of a countable item are left, the item stays chosen.
    void SetDonateSameItem();
    void SetDonateEmpty() { SetDonateItem(nullptr); }
    void SetItemCount(int32_t count);
    // Returns whether this donation would give the player more badges than a player can own.
    eMaxBadgeType IsMaxBadge() const;

    Candidate m_data;  // null while nothing is chosen

    OBSERVABLE(bool, IsSelectedDonateItem, false)
    OBSERVABLE(Text, SelectedItemName, "")
    OBSERVABLE(int32_t, MinItemCount, 0)
    OBSERVABLE(int32_t, MaxItemCount, 0)
    OBSERVABLE(int32_t, SelectedItemCount, 0)
    OBSERVABLE(bool, IsMinCount, true)
    OBSERVABLE(bool, IsMaxCount, true)
    OBSERVABLE_AS(int32_t, BadgeReward, BadgeProperty, 0)  // for one unit
    OBSERVABLE(int32_t, TotalBadge, 0)

    // The price in the item's DBC_ExchangeItemData. Unused, because donations are free.
    OBSERVABLE(std::string, PriceIconName, "")
    OBSERVABLE(int32_t, TotalPriceValue, 0)
    OBSERVABLE(bool, IsEnoughPrice, false)

private:
    void UpdateFee();
};
