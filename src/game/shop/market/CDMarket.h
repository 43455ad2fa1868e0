// The player's market stall: its sales and slots, today's purchase allowance, the recent search words, and the look of
// the stands on the field. In the developer mode a second instance holds a visited friend's stall.
#pragma once

#include "game/player/CDUpdateTimer.h"
#include "game/player/SharedContext.h"
#include "game/shop/market/CDProductSearch.h"
#include "game/shop/market/MarketSale.h"

class VtPlacementObject;
struct DBC_MarketExpandData;
struct VtDBMarket;

class CDMarket final : public CDProductSearch, public SharedContext<CDMarket> {
    CLASS_TYPE(CDMarket)

public:
    CDMarket();

    // The stall's sales, from the live service or, in the developer mode, from the device.
    std::vector<MarketSale> GetSales() const;
    // Whether to load the sales again. Somebody may have bought an item, or the sales may never have been loaded.
    bool IsUpdateList() const;
    bool HasSale(eMarketSlotState state) const;

    // The player's sales on the live service.
    void SetNimboMySales(const List<UserMarketSale>& sales);
    const List<UserMarketSale>& GetNimboMySales() const { return NimboMySales; }
    void AddNimboMarketSale(const UserMarketSale& sale) { NimboMySales.push_back(sale); }
    UserMarketSale* FindNimboMarketSale(const std::string& saleId);
    bool RemoveNimboMarketSale(const std::string& saleId);
    bool IsExistAlreadySellSale() const { return HasSale(eMarketSlotState::IsAlreadySell); }

    // The names and photo addresses of players who have bought from the stall. In the functions' names, "Seller" means
    // such a buyer. For an unknown buyer, both texts are empty.
    void SetMarketBuyerProfileInfo(const Dict<Text, UserBriefProfile>& profiles);
    void AddSellerInfo(const Text& buyerId, const Text& NickName, const Text& ProfileUrl);
    Text GetSellerNickName(const Text& buyerId) const;
    Text GetSellerProfileUrl(const Text& buyerId) const;

    // The stall's goods in the developer mode. RemoveMarketItem and PurchaseMarketItem return false for an unknown key.
    void SetByDB(const VtDBMarket& dbMarket);
    void SetMyMarketInfo(const VtDBMarket& dbMarket);
    const Dict<int64_t, CDMarketItem>& GetMyMarketProducts() const { return m_MyMarketProducts; }
    const CDMarketItem& AddMarketItem(const VtDBMarketItem& dbMarketItem);
    bool RemoveMarketItem(int64_t Uniquekey) { return m_MyMarketProducts.Remove(Uniquekey); }
    bool PurchaseMarketItem(int64_t Uniquekey);

    // Set the number of slots.
    void SetMyMarketSlotInfo(int32_t MarketExpandId);  // also looks up the slots that can be bought next
    void SetMarketInfo(int32_t MarketExpandId);
    int32_t GetEmptyMyMarketSlot() const;

    // Sets how many purchases are left today. With IsSetUpdateTime, the count is fetched again at the next daily reset.
    void SetTodayMarketPurchaseCount(int32_t RemainPurchaseCnt, bool IsSetUpdateTime);

    bool AddKeyword(std::string Keyword) { return CDProductSearch::AddKeyword(MarketKeywordList, std::move(Keyword)); }

    // Updates the animation and the balloon of all market stands. If a new object has just appeared on the field, pass
    // that object. The function then does nothing unless the object is a market stand.
    void CheckChangeAnimObject(VtPlacementObject* placementObject);
    static bool IsMarketStand(const VtPlacementObject& object);

    int32_t CurrentMarketExpandId = 0, NextMarketExpandId = 0;  // ids in the table MarketExpandData
    Row<DBC_MarketExpandData> CurrentMarketExpandData = nullptr, NextMarketExpandData = nullptr;
    bool IsPossibleAddSlot = false;
    int32_t SignUpMaxSlotCount = 0;

    OBSERVABLE(int32_t, TodayRemainPurchaseCount, 0)
    OBSERVABLE(bool, IsPossiblePurchase, false)

    List<Text> MarketKeywordList;  // newest first

private:
    struct Buyer {
        Text nickname, profileUrl;
    };

    void SetUpdateTime(Date koreanTime, void (CDMarket::*then)());
    void OnNewDay();
    void _DailyReset_MarketPurchaseCount();

    List<UserMarketSale> NimboMySales;
    bool hasSalesArrived = false;
    Dict<Text, Buyer> salesProfileInfo;
    Dict<int64_t, CDMarketItem> m_MyMarketProducts;
    CDUpdateTimer UpdateTimer;
};
