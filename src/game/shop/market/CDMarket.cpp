/*
 * Keeps the state of a market stall from two sources: NimboMySales for the live service and
 * m_MyMarketProducts for the developer mode. GetSales turns either into MarketSale values, and the
 * checks for sold goods and free slots build on it. The daily allowance runs on a single timer: at
 * the reset OnNewDay waits briefly, then _DailyReset_MarketPurchaseCount sends the request and
 * sets a retry. CheckChangeAnimObject carries the sold state over to the stands on the field.
 */
#include "game/shop/market/CDMarket.h"

#include "core/settings/VtServerConstants.h"
#include "core/state/VtNetworkState.h"
#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/indexes/VtNetGameData.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/server/IsLive.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/shop/market/VtUIWindowMarketSearchDetail.h"
#include "generated/data/DBC_MarketExpandData.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/net/dbitems.h"
#include "generated/net/player.h"

DESCRIBE(CDMarket, CDProductSearch, OBSERVED(TodayRemainPurchaseCount), OBSERVED(IsPossiblePurchase))

namespace {

constexpr std::chrono::seconds NewDayDelay{3}, AllowanceRetryDelay{300};

}  // namespace

// Shows the full daily limit until a real count arrives. IsPossiblePurchase starts as false and is
// worked out in SetTodayMarketPurchaseCount.
CDMarket::CDMarket() { SetTodayRemainPurchaseCount(VtServerConstants::Get().MARKET_USE_LIMIT()); }

// Builds a new list on each call, so changes to the returned sales don't reach the stall. Use
// FindNimboMarketSale or PurchaseMarketItem to change a sale.
std::vector<MarketSale> CDMarket::GetSales() const {
    if (IsLive()) return {NimboMySales.begin(), NimboMySales.end()};
    std::vector<MarketSale> sales;
    for (const auto& [key, item] : m_MyMarketProducts) sales.emplace_back(item);
    return sales;
}

// In live mode, an empty stall asks for loading only until SetNimboMySales has run once, even if
// that brought an empty list. In the developer mode, an empty stall never asks.
bool CDMarket::IsUpdateList() const { return !GetSales().empty() || (IsLive() && !hasSalesArrived); }

bool CDMarket::HasSale(eMarketSlotState state) const {
    return std::ranges::count(GetSales(), state, &MarketSale::MarketSlotState) > 0;
}

void CDMarket::SetNimboMySales(const List<UserMarketSale>& sales) {
    NimboMySales = sales;
    hasSalesArrived = true;
}

// The result points into NimboMySales, so don't keep it after sales are added, removed or
// replaced. It is null for an unknown id.
UserMarketSale* CDMarket::FindNimboMarketSale(const std::string& saleId) {
    const auto sale = std::ranges::find_if(NimboMySales, [&](const auto& own) { return own.saleId == saleId; });
    return sale == NimboMySales.end() ? nullptr : &*sale;
}

bool CDMarket::RemoveNimboMarketSale(const std::string& saleId) {
    const UserMarketSale* sale = FindNimboMarketSale(saleId);
    // The distance from the start of the list is the sale's index; for the third sale it is 2. The
    // return below only tells whether a sale was found and doesn't read the erased element.
    if (sale) NimboMySales.erase(NimboMySales.begin() + (sale - NimboMySales.data()));
    return sale != nullptr;
}

// Replaces all buyers known so far, whereas AddSellerInfo adds to them. Entries with an empty id
// are dropped there.
void CDMarket::SetMarketBuyerProfileInfo(const Dict<Text, UserBriefProfile>& profiles) {
    salesProfileInfo.clear();
    for (const auto& [playerId, profile] : profiles) AddSellerInfo(playerId, profile.nickname, profile.profileUrl);
}

void CDMarket::AddSellerInfo(const Text& buyerId, const Text& NickName, const Text& ProfileUrl) {
    if (!buyerId.empty()) salesProfileInfo.Set(buyerId, {NickName, ProfileUrl});
}

Text CDMarket::GetSellerNickName(const Text& buyerId) const {
    const Buyer* buyer = salesProfileInfo.Find(buyerId);
    return buyer ? buyer->nickname : "";
}

Text CDMarket::GetSellerProfileUrl(const Text& buyerId) const {
    const Buyer* buyer = salesProfileInfo.Find(buyerId);
    return buyer ? buyer->profileUrl : "";
}

void CDMarket::SetByDB(const VtDBMarket& dbMarket) {
    SetMyMarketInfo(dbMarket);
    SetMyMarketSlotInfo(dbMarket.MarketExpandId);
    // The developer mode doesn't count purchases, so the whole daily limit is always left.
    SetTodayMarketPurchaseCount(VtServerConstants::Get().MARKET_USE_LIMIT(), false);
}

void CDMarket::SetMyMarketInfo(const VtDBMarket& dbMarket) {
    m_MyMarketProducts.clear();
    for (const auto& [key, record] : dbMarket.m_MyMarketProducts) AddMarketItem(record);
}

const CDMarketItem& CDMarket::AddMarketItem(const VtDBMarketItem& dbMarketItem) {
    return m_MyMarketProducts.Set(dbMarketItem.UniqueKey, CDMarketItem(dbMarketItem));
}

bool CDMarket::PurchaseMarketItem(int64_t Uniquekey) {
    CDMarketItem* item = m_MyMarketProducts.Find(Uniquekey);
    // The sold item stays in the stall, where HasSale finds it, and it goes on taking up a slot
    // until RemoveMarketItem is called.
    if (item) item->MarketSlotState = eMarketSlotState::IsAlreadySell;
    return item != nullptr;
}

void CDMarket::SetMyMarketSlotInfo(int32_t MarketExpandId) {
    SetMarketInfo(MarketExpandId);
    NextMarketExpandId = MarketExpandId + 1;
    // With a highest id of 5, a stall at 4 can still grow to 5. At 5 the next id would be 6, so no
    // row is looked up and NextMarketExpandData is null.
    IsPossibleAddSlot = VtNetGameData::Get().MarketExpandMaxId > MarketExpandId;
    NextMarketExpandData = IsPossibleAddSlot ? DBC_MarketExpandData::GetData(NextMarketExpandId, false) : nullptr;
}

void CDMarket::SetMarketInfo(int32_t MarketExpandId) {
    CurrentMarketExpandId = MarketExpandId;
    CurrentMarketExpandData = DBC_MarketExpandData::GetData(MarketExpandId, false);
    // An id without a row keeps the previous number of slots, although the current id and row have
    // already changed.
    if (CurrentMarketExpandData) SignUpMaxSlotCount = CurrentMarketExpandData->MaxCnt;
}

// Sold goods count as well. The result stops at 0 if there are more sales than slots: 10 slots
// with 12 sales give 0, not -2.
int32_t CDMarket::GetEmptyMyMarketSlot() const { return std::max(0, SignUpMaxSlotCount - int32_t(GetSales().size())); }

void CDMarket::SetTodayMarketPurchaseCount(int32_t RemainPurchaseCnt, bool IsSetUpdateTime) {
    // Never shows more than the daily limit: with a limit of 20, a count of 25 becomes 20. A count
    // of 0 or less blocks purchases.
    SetTodayRemainPurchaseCount(std::min(RemainPurchaseCnt, VtServerConstants::Get().MARKET_USE_LIMIT()));
    SetIsPossiblePurchase(TodayRemainPurchaseCount() > 0);
    CDMarketSearchDetail::Get()->SetPurchaseInfo();
    if (!IsSetUpdateTime) return;
    // Converts the reset time from the server's clock to the device's clock, which the timer uses.
    SetUpdateTime(VtUtil::GetNextDailyResetTime(eStandardTime::Kst) - VtNetworkState::PacketRecvTimeGap,
                  &CDMarket::OnNewDay);
}

// Clears WaitEndTime first. Otherwise, SetUpdateTimer would do nothing if the new time equals the previous one.
void CDMarket::SetUpdateTime(Date koreanTime, void (CDMarket::*then)()) {
    UpdateTimer.WaitEndTime = {};
    UpdateTimer.SetUpdateTimer(koreanTime, [this, then] { (this->*then)(); }, eStandardTime::Kst);
}

// Waits a moment, because another request must load the new day's data first.
void CDMarket::OnNewDay() {
    SetUpdateTime(VtTimeSystem::KstNow() + NewDayDelay, &CDMarket::_DailyReset_MarketPurchaseCount);
}

// Asks the server how many purchases are left today. If VtTask is busy or no reply comes, a timer calls this again.
void CDMarket::_DailyReset_MarketPurchaseCount() {
    const bool isBusy = VtTask::CanAddTask();
    // Sets the retry before the request goes out. All stages share one timer, so a later
    // SetTodayMarketPurchaseCount with IsSetUpdateTime puts the next daily reset in place of this
    // retry. Set after the request, the retry could overwrite that reset.
    SetUpdateTime(VtTimeSystem::KstNow() + (isBusy ? NewDayDelay : AllowanceRetryDelay),
                  &CDMarket::_DailyReset_MarketPurchaseCount);
    if (!isBusy) VtTask::Request(VtRequest::_DailyReset_MarketPurchaseCount());
}

// Recognises a stand by what it does, namely open the UI mode "Market", and not by its item. An
// object without a VtFieldActionCtrl is no stand.
bool CDMarket::IsMarketStand(const VtPlacementObject& object) {
    const VtFieldActionCtrl* spot = object.GetBelow<VtFieldActionCtrl>(true);
    return spot && spot->ActionType == VtFieldActionCtrl::eActionType::UI_BeginMode && spot->UIMode == "Market";
}

void CDMarket::CheckChangeAnimObject(VtPlacementObject* placementObject) {
    const ObjectManager* objects = ObjectManager::instance.Get();
    if (!objects || (placementObject && !IsMarketStand(*placementObject))) return;
    // AddMarketBalloon first removes the balloons of all stands, so this list must contain all stands.
    std::vector<VtPlacementObject*> MarketObjectList;
    for (VtPlacementObject* object : objects->furnitures())
        if (object != placementObject && IsMarketStand(*object)) MarketObjectList.push_back(object);
    if (placementObject) MarketObjectList.push_back(placementObject);

    // Asks the shared stall through Get() and not this instance, so the stands reflect the same
    // sales even if the call comes from a friend's stall. In other field types they keep the look
    // without sold goods.
    const bool hasSold = ObjectManager::GetCurFieldType() == FieldType::Velmora && Get()->IsExistAlreadySellSale();
    for (VtPlacementObject* stand : MarketObjectList)
        stand->SetAniState(hasSold ? Ref_AnimationLists::so_state02_stand01 : Ref_AnimationLists::so_state01_stand01);

    // Without the balloon panel, the stands still change their animation.
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->AddMarketBalloon(MarketObjectList, objects->isFriendHome());
}
