/*
 * Ties an entry's state to the countdown that it inherits from CDTimer. Init derives the state
 * from the end of the wait and starts the countdown if that end lies ahead. From then on the wait
 * ends in one of two ways. The countdown completes and FuncStockEndTime tells CDShopNpc, or a
 * caller such as CheckGoodsState finds no time left and EndWait changes only the entry.
 */
#include "game/shop/npc/CDShopNpcItem.h"

#include "core/state/VtNetworkState.h"
#include "data/rules/NpcShopTerms.h"
#include "engine/base/Format.h"
#include "game/shop/npc/CDShopNpc.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/dbitems.h"
#include "generated/net/shop.h"

DESCRIBE(CDShopNpcItem, CDTimer, FIELD(ShopNpcItemState), FIELD(StockEndTime), FIELD(prevBuyTime))

CDShopNpcItem::CDShopNpcItem(const UserNpcShopItem& entry, Date serverTime)
    : m_dbcShopGoodsData(DBC_ShopGoods::GetData(entry.shopId, false)) {
    // Without a row the stock time is unknown, so the entry keeps the state None, no buy time and
    // no countdown.
    if (!m_dbcShopGoodsData) return;
    prevBuyTime = entry.prevBuyTime;
    Init(NpcShopTerms::StockEndTime(*m_dbcShopGoodsData, prevBuyTime), serverTime);
}

CDShopNpcItem::CDShopNpcItem(const VtDBShopNpcItem& entry)
    : ShopNpcItemState(entry.ShopNpcItemState),
      StockEndTime(entry.StockEndTime),
      m_dbcShopGoodsData(entry.ShopGoodsID != 0 ? DBC_ShopGoods::GetData(entry.ShopGoodsID, true) : nullptr) {
    // The record brings its own state, so only a waiting entry needs Init. If its wait has ended
    // by now, Init makes it available.
    if (IsWaiting()) Init(StockEndTime, VtNetworkState::CalculateServerUtcNow());
}

void CDShopNpcItem::Init(Date stockEndTime, Date serverTime) {
    IsLineAlignment = true;
    StockEndTime = stockEndTime;
    // An end time equal to the server time already counts as available.
    ShopNpcItemState = stockEndTime > serverTime ? eShopNpcItemState::WaitStock : eShopNpcItemState::AvailablePurchase;
    if (IsWaiting()) InitTimer(serverTime, stockEndTime);
}

int32_t CDShopNpcItem::ShopGoodsID() const { return m_dbcShopGoodsData ? m_dbcShopGoodsData->ShopID : 0; }

int32_t CDShopNpcItem::Item_ID() const { return m_dbcShopGoodsData ? m_dbcShopGoodsData->ItemId : 0; }

int32_t CDShopNpcItem::SortIndex() const {
    const Row<DBC_ItemData> item = m_dbcShopGoodsData ? DBC_ItemData::GetData(Item_ID(), true) : nullptr;
    return item ? item->SortIndex : 0;
}

bool CDShopNpcItem::IsAppointedGoods() const {
    return m_dbcShopGoodsData &&
           NpcShopTerms::IsAppointed(*m_dbcShopGoodsData, VtNetworkState::CalculateServerKstNow().DayOfWeek());
}

float CDShopNpcItem::StockEndTimeProgressValue() const {
    // This also avoids a division by zero: goods without a stock time count as fully restocked.
    if (!m_dbcShopGoodsData || m_dbcShopGoodsData->StockTime <= 0) return 1;
    // With a StockTime of 600 and 150 seconds left, this is 1 - 0.25 = 0.75. The clamp keeps the
    // value in range when more than StockTime remains.
    return float(std::clamp(1 - RealRemainSeconds() / m_dbcShopGoodsData->StockTime, 0.0, 1.0));
}

int32_t CDShopNpcItem::CurrentPassPrice() const {
    return m_dbcShopGoodsData ? NpcShopTerms::PassPrice(*m_dbcShopGoodsData, RealRemainSeconds()) : 1;
}

void CDShopNpcItem::CheckGoodsState() {
    UpdateTimer();
    if (IsWaiting() && RealRemainSeconds() <= 0) return EndWait();
    // An entry in the state None stays as it is. An available one that still has time left goes
    // back to waiting.
    if (ShopNpcItemState != eShopNpcItemState::AvailablePurchase || RealRemainSeconds() <= 0) return;
    ShopNpcItemState = eShopNpcItemState::WaitStock;
    WriteLog("ChangedState AvailablePurchase -> WaitStock");
}

void CDShopNpcItem::EndWait() {
    // Logged first, while the buy time and the old countdown can still be read.
    WriteLog("Update ChangedState WaitStock -> AvailablePurchase");
    // The remaining time must become 0 here, or the next CheckGoodsState would set the entry back
    // to WaitStock.
    RemoveTimer();
    prevBuyTime = 0;
    ShopNpcItemState = eShopNpcItemState::AvailablePurchase;
}

void CDShopNpcItem::FuncStockEndTime() {
    // The state changes before the call, so CDShopNpc finds the entry available when it is told.
    EndWait();
    CDShopNpc::Get()->OnRestocked(ShopGoodsID());
}

void CDShopNpcItem::WriteLog(std::string_view event) const {
    if (!CDShopNpc::IsLogging()) return;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(Item_ID(), false);
    CDShopNpc::WriteLog(Format("{0} {1}{2} RemainSeconds:{3} PrevBuyTime:{4} ShopGoodsId:{5}", std::string(event),
                               item ? item->GetName() : Text(""), Item_ID(), RemainSeconds(),
                               Date::FromUnixMilliseconds(prevBuyTime).ToString(), ShopGoodsID()));
}
