/*
 * Keeps the buy time of each recorded item, and works out from it which goods have come back
 * since. IsNewShopNpc and GetRecordedGoods work on whatever storage the subclass returns.
 * ShopNpcEtcInfo holds its record in memory and sends it to the server, either at once or when
 * CheckShopNpcSetEtcData finds a pending change. LocalShopNpcMarks looks up the record of the
 * current user in the device's data at each call, and some of its methods leave the saving to a
 * later Save.
 */
#include "game/shop/npc/ShopNpcMarks.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "data/rules/NpcShopTerms.h"
#include "generated/enums/eShopNpcItemState.h"
#include "generated/net/dbitems.h"
#include "generated/net/shop.h"
#include "net/VtNetwork.h"
#include "net/VtNetworkEtcData.h"

bool ShopNpcMarks::IsNewShopNpc(Date serverTime) {
    // A new list is news enough, so the restocked goods aren't collected in this case.
    if (IsRefreshInfo()) return true;
    for (const auto& [goodsId, buyTime] : PrevShopNpcGoods()) {
        // Goods with a buy time of 0 were in stock all along, so they aren't news.
        const Row<DBC_ShopGoods> goods = buyTime != 0 ? DBC_ShopGoods::GetData(goodsId, false) : nullptr;
        // Adds the goods to the same set that the last line tests. Their buy time stays, so a
        // later call finds them again until it is set to 0 or replaced.
        if (goods && NpcShopTerms::StockEndTime(*goods, buyTime) <= serverTime) AddNewShopNpc(goodsId);
    }
    return !NewShopNpcGoods().empty();
}

List<UserNpcShopItem> ShopNpcMarks::GetRecordedGoods() {
    List<UserNpcShopItem> goods = List<UserNpcShopItem>::Empty();
    for (const auto& [goodsId, buyTime] : PrevShopNpcGoods()) {
        goods.emplace_back().shopId = goodsId;
        goods.back().prevBuyTime = buyTime;
    }
    return goods;
}

bool ShopNpcEtcInfo::SetShopNpc(const List<UserNpcShopItem>& goods) {
    if (goods.IsNone()) return false;
    BuyTimes times;
    for (const UserNpcShopItem& entry : goods) times.Add(entry.shopId, entry.prevBuyTime);
    bool isNew = false;
    for (const auto& [goodsId, buyTime] : times) {
        const int64_t* seen = stored.prevBuyTimes.Find(goodsId);
        // Goods count as new if their id wasn't recorded or their buy time differs. If 7 was
        // stored with 0 and now comes with 5000, the list is new.
        isNew |= !seen || *seen != buyTime;
    }
    // Must follow the loop, which compares with the old times. The new times are kept even if
    // nothing is new, but then they aren't sent.
    stored.prevBuyTimes = std::move(times);
    if (!isNew) return false;
    // Mark the list as new, and send the mark and the purchase times to the server.
    stored.isRefresh = true;
    SetNpcGoodsInfos();
    return true;
}

void ShopNpcEtcInfo::ClearShopNpcEtc() {
    restocked.clear();
    StoreRefresh(false);
}

void ShopNpcEtcInfo::SetShopNpcBuyTime(int32_t boughtId, int32_t newId, int64_t buyTime) {
    // Remove must come before Set. If goods 12 are followed by goods 12, the other order would
    // delete the time just stored.
    stored.prevBuyTimes.Remove(boughtId);
    stored.prevBuyTimes.Set(newId, buyTime);
    // Nothing is sent yet. The flag lets CheckShopNpcSetEtcData send several changes in one
    // request.
    IsSetEtcData = true;
}

void ShopNpcEtcInfo::StockEndGoods(int32_t goodsId) {
    // Goods that aren't recorded are not added.
    if (int64_t* buyTime = stored.prevBuyTimes.Find(goodsId)) *buyTime = 0;
    IsSetEtcData = true;
}

void ShopNpcEtcInfo::CheckShopNpcSetEtcData() {
    // The flag is cleared as it is read, so a second call without new changes sends nothing.
    if (std::exchange(IsSetEtcData, false)) SetNpcGoodsInfos();
}

void ShopNpcEtcInfo::SetNpcGoodsInfos() {
    VtNetworkEtcData::RequestReplaceEtcDatas(eEtcDataType::ShopNpcItems, EtcDataFormat::WriteShopNpcItems(stored));
}

void ShopNpcEtcInfo::StoreRefresh(bool isRefresh) {
    stored.isRefresh = isRefresh;
    // Writes only the mark, without the buy times. SetNpcGoodsInfos is the one that sends the
    // whole record.
    VtNetworkEtcData::RequestSetEtcDatas(eEtcDataType::ShopNpcItems,
                                         EtcDataFormat::WriteShopNpcItems({.isRefresh = isRefresh}));
}

// The data stored on the device. While the application quits, VtGlobalLocalDBMgr is gone, and changes are discarded.
static ShopNpcLocalInfo& Stored() {
    // Static, because callers keep references into the returned object after this function ends.
    static ShopNpcLocalInfo discarded;
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    return files ? files->ShopNpcLocal() : discarded;
}

static void Save() {
    if (VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get()) files->SaveShopNpcLocalInfo();
}

// Computes the time at which goods were bought. In the developer mode, an entry contains only the time when the goods
// are back in stock.
static int64_t BuyTimeOf(const VtDBShopNpcItem& entry) {
    const bool isWaiting = entry.ShopNpcItemState == eShopNpcItemState::WaitStock;
    const Row<DBC_ShopGoods> goods = isWaiting ? DBC_ShopGoods::GetData(entry.ShopGoodsID, true) : nullptr;
    // If goods are back at 12:00:00 and their StockTime is 3600, they were bought at 11:00:00.
    // Goods that aren't waiting, or have no row, give 0, which means in stock.
    return goods ? (entry.StockEndTime - std::chrono::seconds(goods->StockTime)).ToUnixMilliseconds() : 0;
}

void LocalShopNpcMarks::SetShopNpc(const VtDBShopNpc& record) {
    BuyTimes& times = PrevShopNpcGoods();
    times.clear();
    for (const auto& [slot, entry] : record.m_ShopNpcItems) times.Add(entry.ShopGoodsID, BuyTimeOf(entry));
}

void LocalShopNpcMarks::SetShopNpcBuyTime(int32_t boughtId, const VtDBShopNpcItem& successor) {
    // A player without a recorded list is skipped, and nothing is saved.
    BuyTimes* times = Stored().PrevShopNpcGoods.Find(VtNetwork::m_userID);
    if (!times) return;
    // Removed first, because the successor can have the same id as the goods that were bought.
    times->Remove(boughtId);
    times->Set(successor.ShopGoodsID, BuyTimeOf(successor));
    Save();
}

void LocalShopNpcMarks::SetShopNpcForce(int32_t goodsId) {
    if (int64_t* buyTime = PrevShopNpcGoods().Find(goodsId)) *buyTime = 0;
    Save();
}

void LocalShopNpcMarks::AddNewRefresh() { Stored().IsRefreshInfo.Set(VtNetwork::m_userID, true); }

void LocalShopNpcMarks::ClearNews() {
    ClearShopNpcLocal(false);
    Save();
}

void LocalShopNpcMarks::ClearShopNpcLocal(bool withBuyTimes) {
    // ClearNews keeps the buy times, since IsNewShopNpc needs them to notice the next restocking.
    if (withBuyTimes) Stored().PrevShopNpcGoods.Remove(VtNetwork::m_userID);
    Stored().IsRefreshInfo.Remove(VtNetwork::m_userID);
    Stored().NewShopNpcGoods.Remove(VtNetwork::m_userID);
}

// Only the presence of the key counts, not its value. That is why ClearShopNpcLocal removes the
// key instead of storing false.
bool LocalShopNpcMarks::IsRefreshInfo() { return Stored().IsRefreshInfo.Contains(VtNetwork::m_userID); }

ShopNpcMarks::BuyTimes& LocalShopNpcMarks::PrevShopNpcGoods() { return Stored().PrevShopNpcGoods[VtNetwork::m_userID]; }

Dict<int32_t, bool>& LocalShopNpcMarks::NewShopNpcGoods() { return Stored().NewShopNpcGoods[VtNetwork::m_userID]; }
