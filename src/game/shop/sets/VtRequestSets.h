// Loads and buys three kinds of sets: sets that are sold as a whole, sets of past seasons, and guild sets. Before a
// purchase, the caller checks that the player can pay, and asks for confirmation.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"
#include "game/analytics/TPRecords.h"

class CDUser;
class RewardFlight;
struct UserDressroomItem;
struct UserShopSetInfo;
struct UserStackItem;

// Prepares the icons of bought items, which fly to the bag and the wardrobe. Call this function before the inventory is
// updated, because it compares the old and the new counts.
RewardFlight GetArrivals(const CDUser& me, const List<UserStackItem>& stacks, const List<UserDressroomItem>& clothes);

// The ticked pieces of a season's or a guild's set.
struct SetSelection {
    List<int32_t> setItemIndexes;  // in the order in which they were ticked
    int32_t totalPrice = 0;
    int32_t setId = 0;
    bool isSelectAll = false;
};

namespace VtRequest {

// A set's texts in the player's language.
Text GetName(const UserShopSetInfo& set);
Text GetDesc(const UserShopSetInfo& set);

// Called after a set's sale has ended. Loads the sets again, closes the set's windows, and refills the shop's tab.
Routine _Update_Get_SetGoods();
// Buys a whole set, and then sends the report to analytics.
Routine _Set_Item_Buying(int32_t shopSetId, std::optional<TPShopBuyInfo> report = {});

Routine _Get_SeasonOffInfoGoods();
// Called if a purchase fails because the discount has changed. Loads the sets again, and tells the player.
Routine _Get_Refresh_SeasonOffInfoGoods();
Routine _BuySeasonShopItems(SetSelection selection);

Routine _Get_GuildSetInfoGoods();
Routine _Get_Refresh_GuildSetInfoGoods();
Routine _BuyGuildSetItems(SetSelection selection);

}  // namespace VtRequest
