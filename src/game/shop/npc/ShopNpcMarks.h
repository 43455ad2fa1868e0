// What is kept between sessions to tell whether the NPC shop has news: when each of its goods was last bought, which
// have come back, and whether the list is new. CDShopNpc picks the store: the server's in the live mode, the device's
// in the developer mode.
#pragma once

#include "net/EtcDataFormat.h"

struct UserNpcShopItem;
struct VtDBShopNpc;
struct VtDBShopNpcItem;

class ShopNpcMarks {
public:
    using BuyTimes = Dict<int32_t, int64_t>;  // by goods; Unix milliseconds, or 0 while they are available

    virtual ~ShopNpcMarks() = default;

    // Whether the list is new, or goods have come back by this time.
    bool IsNewShopNpc(Date serverTime);
    // The list as it was last seen.
    List<UserNpcShopItem> GetRecordedGoods();
    virtual void AddNewRefresh() = 0;
    void AddNewShopNpc(int32_t goodsId) { NewShopNpcGoods().Set(goodsId, false); }
    // Called when the player has looked at the shop.
    virtual void ClearNews() = 0;

protected:
    virtual bool IsRefreshInfo() = 0;
    virtual BuyTimes& PrevShopNpcGoods() = 0;
    virtual Dict<int32_t, bool>& NewShopNpcGoods() = 0;  // only the keys count
};

// The live mode's marks. Changes are stored on the server, from where a login loads the marks.
class ShopNpcEtcInfo final : public ShopNpcMarks {
public:
    // Takes over what the server has stored; null if it has stored nothing.
    void SetShopNpcByEtcData(const EtcDataFormat::Values* values) { EtcDataFormat::ReadShopNpcItems(values, stored); }
    // Records the server's list. True if it has other goods or times than the last; it is then stored as new.
    bool SetShopNpc(const List<UserNpcShopItem>& goods);
    void AddNewRefresh() override { StoreRefresh(true); }
    void ClearNews() override { ClearShopNpcEtc(); }
    void ClearShopNpcEtc();

    // These changes are stored by the next CheckShopNpcSetEtcData.
    void SetShopNpcBuyTime(int32_t boughtId, int32_t newId, int64_t buyTime);
    void StockEndGoods(int32_t goodsId);
    void SetShopNpcForce(int32_t goodsId) { StockEndGoods(goodsId); }
    void CheckShopNpcSetEtcData();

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

// The developer mode's marks, kept in the player's part of the device's ShopNpcLocalInfo.
class LocalShopNpcMarks final : public ShopNpcMarks {
public:
    void AddNewRefresh() override;
    // Clears the news, and saves the file.
    void ClearNews() override;
    void ClearShopNpcLocal(bool withBuyTimes);

    // Records the list.
    void SetShopNpc(const VtDBShopNpc& record);
    // These change a recorded list, and save the file so that the next login finds the goods that have come back.
    void SetShopNpcBuyTime(int32_t boughtId, const VtDBShopNpcItem& successor);
    void SetShopNpcForce(int32_t goodsId);

private:
    bool IsRefreshInfo() override;
    BuyTimes& PrevShopNpcGoods() override;
    Dict<int32_t, bool>& NewShopNpcGoods() override;
};
