// The market between players: the player's own stand and what others offer.
#pragma once

#include "data/Row.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class VtPlacementObject;
struct UserMarketSale;
struct VtDBMarket;
struct DBC_MarketExpandData;

class CDMarket final : public Context, public SharedContext<CDMarket> {
    CLASS_TYPE(CDMarket)

public:
    void SetByDB(const VtDBMarket& dbMarket);
    // Refreshes the animation and the balloons of one market stand, or of all for null.
    void CheckChangeAnimObject(VtPlacementObject* placementObject);

    void SetNimboMySales(const List<UserMarketSale>& sales);
    // Whether one of the player's sales has been bought.
    bool IsExistAlreadySellSale() const;
    void SetTodayMarketPurchaseCount(int32_t RemainPurchaseCnt, bool IsSetUpdateTime);
    void SetMyMarketSlotInfo(int32_t CurrentMarketExpandId);
    List<Text> MarketKeywordList;  // recent search words, newest first

    int32_t CurrentMarketExpandId = 0;  // the row of MarketExpandData that gives the number of slots
    bool IsPossibleAddSlot = false;
    Row<DBC_MarketExpandData> NextMarketExpandData = nullptr;
};
