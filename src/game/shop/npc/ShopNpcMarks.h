// These classes store whether the NPC shop has goods that the player hasn't seen yet. They also store when goods were
// bought, because sold-out goods come back after some time. CDShopNpc uses ShopNpcEtcInfo in the live mode, and
// LocalShopNpcMarks in the developer mode.
#pragma once

#include "net/EtcDataFormat.h"

struct UserNpcShopItem;
struct VtDBShopNpc;
struct VtDBShopNpcItem;

class ShopNpcMarks {
public:
    using BuyTimes = Dict<int32_t, int64_t>;  // by goods id, in Unix milliseconds; 0 for goods in stock

    virtual ~ShopNpcMarks() = default;

    // Whether the shop has a new list of goods, or any goods are back in stock at this time.
    bool IsNewShopNpc(Date serverTime);
    // Returns all goods that this object has recorded, and when each was bought (0 if in stock).
    List<UserNpcShopItem> GetRecordedGoods();
    virtual void AddNewRefresh() = 0;
    void AddNewShopNpc(int32_t goodsId) { NewShopNpcGoods().Set(goodsId, false); }
    // Called when the player opens the shop. Removes all marks of new goods.
    virtual void ClearNews() = 0;

protected:
    virtual bool IsRefreshInfo() = 0;
    virtual BuyTimes& PrevShopNpcGoods() = 0;
    virtual Dict<int32_t, bool>& NewShopNpcGoods() = 0;  // used as a set; the values are ignored
};

// Used in the live mode. The server stores the marks of new goods, and the client loads them at login.
class ShopNpcEtcInfo final : public ShopNpcMarks {
public:
    // Reads the marks that the server has stored. `values` is null if the server has none.
    void SetShopNpcByEtcData(const EtcDataFormat::Values* values) { EtcDataFormat::ReadShopNpcItems(values, stored); }
    // Records the server's list. If its goods or buy times have changed, marks the list as new and returns true.
    bool SetShopNpc(const List<UserNpcShopItem>& goods);
    void AddNewRefresh() override { StoreRefresh(true); }
    void ClearNews() override { ClearShopNpcEtc(); }
    void ClearShopNpcEtc();

    // Called after a purchase. In the list of goods, `newId` replaces `boughtId`. The two can be equal.
    void SetShopNpcBuyTime(int32_t boughtId, int32_t newId, int64_t buyTime);
    // The next two functions record that the goods are back in stock.
    void StockEndGoods(int32_t goodsId);
    void SetShopNpcForce(int32_t goodsId) { StockEndGoods(goodsId); }
    void CheckShopNpcSetEtcData();  // sends the purchase times to the server if any have changed

private:
    bool IsRefreshInfo() override { return stored.isRefresh; }
    BuyTimes& PrevShopNpcGoods() override { return stored.prevBuyTimes; }
    Dict<int32_t, bool>& NewShopNpcGoods() override { return restocked; }
    void SetNpcGoodsInfos();
    void StoreRefresh(bool isRefresh);

    EtcDataFormat::ShopNpcItems stored;
    Dict<int32_t, bool> restocked;
    bool IsSetEtcData = false;
};

// The marks of new goods in the developer mode. The device stores them for each player, in ShopNpcLocalInfo.
class LocalShopNpcMarks final : public ShopNpcMarks {
public:
    void AddNewRefresh() override;
    // Removes all marks of new goods, and saves ShopNpcLocalInfo.
    void ClearNews() override;
    void ClearShopNpcLocal(bool withBuyTimes);

    // Remembers the shop's goods, but doesn't save them yet.
    void SetShopNpc(const VtDBShopNpc& record);
    // Change the buy times, and save them on the device.
    void SetShopNpcBuyTime(int32_t boughtId, const VtDBShopNpcItem& successor);
    void SetShopNpcForce(int32_t goodsId);

private:
    bool IsRefreshInfo() override;
    BuyTimes& PrevShopNpcGoods() override;
    Dict<int32_t, bool>& NewShopNpcGoods() override;
};
