// One sale on the market. The live service sends a UserMarketSale, and the developer mode keeps a CDMarketItem. Both
// can be turned into a MarketSale, from which the windows read the item, the count and the price.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Date.h"
#include "generated/net/market.h"

class CDInventoryItem;
class UIRect;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
struct DBC_ItemData;
struct GameFeed_Market;
struct VtDBMarketItem;

enum class eMarketSlotState : int32_t {
    None,           // a free slot of another player's stand
    Normal,         // on offer
    IsAlreadySell,  // sold, and the gold not yet collected
    SignUp,         // a free slot of the player's own stand
    AddSlot         // offers more slots
};

// The values of UserMarketSale::state.
inline constexpr int32_t SaleOnOffer = 1, SaleSold = 2;

struct CDMarketItem {
    explicit CDMarketItem(const VtDBMarketItem& record);
    int64_t RewardAllValue() const { return int64_t(ItemCount) * RewardUnitValue; }

    Text UserID;  // the seller
    int64_t UniqueKey;
    eMarketSlotState MarketSlotState = eMarketSlotState::None;
    int32_t ItemId, ItemCount, RewardUnitValue;
    Date SignUpTime;
    Text PurchaseUserProfileUrl, PurchaseUserNickName;
    int32_t SkinColorIdA, SkinColorIdB;
};

struct MarketSale {
    // A slot without a sale.
    explicit MarketSale(eMarketSlotState state = eMarketSlotState::None) : MarketSlotState(state) {}
    MarketSale(const UserMarketSale& sale);
    MarketSale(const CDMarketItem& item);
    // Lets an item be shown like a sale, although it isn't for sale.
    static MarketSale Of(int32_t itemId);
    static MarketSale Of(const CDInventoryItem& entry);

    bool IsEmpty() const { return !userMarketSale && !cdMarketItem; }
    Row<DBC_ItemData> ItemData() const;
    // The price of all units, or nullopt if the count or the unit price is invalid. Such a sale can't be bought.
    std::optional<int64_t> GetTotal() const;
    std::string GetTotalText() const;
    // The data for a timeline post about the sale.
    GameFeed_Market ToFeed() const;
    // Shows the item in the slot. Furniture appears in the display instead. The count isn't shown.
    void ShowItem(VtUIBaseItemSlotInfo* slot, VtObjectHandler* display, UIRect* clippingRect = nullptr) const;

    eMarketSlotState MarketSlotState;
    int32_t ItemId = 0, ItemCount = 0;
    int64_t UnitPrice = 0;
    int32_t SkinColorIdA = 0, SkinColorIdB = 0;
    // The record from which this MarketSale was created. At most one of the two members is set.
    std::optional<UserMarketSale> userMarketSale;
    std::optional<CDMarketItem> cdMarketItem;
};
