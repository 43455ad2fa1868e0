// The home that is being visited, and its owner.
#pragma once

#include "engine/bind/Context.h"
#include "generated/net/market.h"

class CDChar;
class CDHome;
class CDMarket;
class CDProfile;

class CDFriendHome final : public Context {
    CLASS_TYPE(CDFriendHome)

public:
    bool IsInit = false;  // filled by a visit

    // The owner and the home. Null before the first visit.
    std::shared_ptr<CDProfile> Profile;
    std::shared_ptr<CDChar> Char;
    std::shared_ptr<CDHome> Home;
    // Whether the player follows the owner.
    bool IsFriend() const;

    // Whether the owner's market stand has something on offer.
    bool IsExistSale() const;
    int32_t GetEmptyMyMarketSlot() const;
    // A sale has been bought: by the player, which moves it to the end, or by somebody else.
    void UpdateBuySale(const UserMarketSale& sale);
    void UpdateBuySaleById(const std::string& saleId);

    // The stand in the live mode, and in the developer mode.
    List<UserMarketSale> NimboFriendSales;
    int32_t SignUpMaxSlotCount = 0;
    std::shared_ptr<CDMarket> Market;
};
