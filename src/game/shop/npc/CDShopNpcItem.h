// One entry of the NPC shop's list. It can be bought once, and then counts down until it is back in stock.
#pragma once

#include "data/store/Row.h"
#include "game/player/CDTimer.h"
#include "generated/enums/eShopNpcItemState.h"

struct DBC_ShopGoods;
struct UserNpcShopItem;
struct VtDBShopNpcItem;

class CDShopNpcItem final : public CDTimer {
    CLASS_TYPE(CDShopNpcItem)

public:
    CDShopNpcItem() = default;
    // If the shop's table has no row for the goods, ShopGoodsID returns 0 and GetShopGoodsData returns null.
    CDShopNpcItem(const UserNpcShopItem& entry, Date serverTime);
    explicit CDShopNpcItem(const VtDBShopNpcItem& entry);

    int32_t ShopGoodsID() const;
    Row<DBC_ShopGoods> GetShopGoodsData() const { return m_dbcShopGoodsData; }
    int32_t Item_ID() const;
    int32_t SortIndex() const;
    // Whether the shop always sells these goods on the current day of the week.
    bool IsAppointedGoods() const;

    bool IsWaiting() const { return ShopNpcItemState == eShopNpcItemState::WaitStock; }
    // The share of the wait that has passed, from 0 to 1.
    float StockEndTimeProgressValue() const;
    // The price of restocking at once. It falls as the wait goes on, down to 1.
    int32_t CurrentPassPrice() const;
    // Brings the state in line with the countdown.
    void CheckGoodsState();
    // Makes the goods available, but doesn't call CDShopNpc::OnRestocked.
    void EndWait();
    // Stops the countdown without calling OnCompleteTimer.
    void RemoveTimer() { SetRealRemainTime(0); }
    // Adds a line about the entry to the device's log of restocking, if that log is enabled.
    void WriteLog(std::string_view event) const;

    eShopNpcItemState ShopNpcItemState = eShopNpcItemState::None;
    Date StockEndTime;        // UTC
    int64_t prevBuyTime = 0;  // Unix milliseconds; 0 for none

private:
    void Init(Date stockEndTime, Date serverTime);
    void OnCompleteTimer() override { FuncStockEndTime(); }
    void FuncStockEndTime();

    Row<DBC_ShopGoods> m_dbcShopGoodsData = nullptr;
};
