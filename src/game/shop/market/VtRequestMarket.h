// The market's requests. Queue them with VtTask::Request. The windows check prices, limits and space first.
#pragma once

#include "engine/scene/Routine.h"
#include "generated/net/market.h"

class ListPage;

namespace VtRequest {

// The player's own stall (VtRequestMarketStall.cpp). Requests with a marketUniqueKey are for the developer mode.

Routine _Get_Market_MyList();
// Loads the player's sales in the background. If something was sold, a balloon appears over the stall.
Routine _Get_Market_News();
// Puts an item up for sale. The last three parameters are for clothes, and are 0 for other items.
Routine _Market_SignUp(int32_t itemId, int32_t count, int32_t unitPrice, int64_t uniqueKey, int32_t skinColorIdA,
                       int32_t skinColorIdB);
Routine _Get_RecentMarketSaleSummary(int32_t itemId);
Routine _Nimbo_Market_Cancel(std::string saleId);
Routine _Market_Cancel(int64_t marketUniqueKey);
// Collects the gold for a sold item.
Routine _Nimbo_Market_Receive_Reward(std::string saleId);
Routine _Market_Receive_Reward(int64_t marketUniqueKey);
// Buys the stall's next slots.
Routine _Market_Open_Slot();

// Other players' sales (VtRequestMarketBuying.cpp)

// Loads the number of offers for each of these items, and adds the keyword to the player's recent search words.
Routine _Market_Product_List(List<int32_t> itemIds, std::string keyword);
// Lists the offers of one item. isRefresh leaves out offers with fewer units than the player wants.
Routine _Market_Product_Detail(int32_t itemId, bool isRefresh);
Routine _Market_Product_NextPage(int32_t itemId, ListPage page, bool isRefresh);
// Shows the offers in place of VtUIWindowMarketReady. That window returns when the player closes the list.
Routine _Market_Product_Detail_Direct(int32_t itemId);
// Loads the seller's profile and opens the purchase popup.
Routine _Nimbo_Market_ProductDetail(UserMarketSale sale);
Routine _Nimbo_Market_Purchase(std::string saleId);
Routine _Market_Purchase(std::string sellerId, int64_t marketUniqueKey);
Routine _DailyReset_MarketPurchaseCount();

}  // namespace VtRequest
