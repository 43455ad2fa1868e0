// The NPC's shop, whose goods change with the day.
#pragma once

#include "data/Row.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct DBC_ShopGoods;
struct VtDBShopNpc;

class VtPlacementObject;

class CDShopNpc final : public Context, public SharedContext<CDShopNpc> {
    CLASS_TYPE(CDShopNpc)

public:
    void SetByDB(const VtDBShopNpc& record);

    // Takes the shop's state from the server's store; null when there is none.
    void SetShopNpcByEtcData(const Dict<std::string, std::string>* ShopItemsDic);
    void SetShopNpcObject(bool dailyReset);
    // The seconds until each of the goods that are sold out is back.
    std::vector<float> GetWaitStockSeconds() const;
    bool LoginResDailyReset = false;  // the login was the first of its day
    // Shows on the cart whether new goods wait. Null stands for the cart that was given last.
    void SetShopNpcAnimObject(VtPlacementObject* object);

    // The goods through which the player can get an item, or null.
    Row<DBC_ShopGoods> IsContainItem(int32_t itemId) const;
};
