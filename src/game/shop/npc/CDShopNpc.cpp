/*
 * Keeps the goods of the NPC shop up to date and tells the main menu and the shop's cart when
 * something new is in stock. Goods come from the server or from a local record and end up in
 * ShopNpcGoods, whose entries have timers that must be removed before an entry is dropped. Another
 * timer requests new goods at the daily reset: m_UpdateTime is the time it waits for, and
 * lastUpdateTime the one it fired for last. Marks() remembers what is new, in one store for the
 * live server and in another for the developer mode.
 */
#include "game/shop/npc/CDShopNpc.h"

#include "core/diagnostics/VtDebug.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/indexes/VtUtilTestData.h"
#include "data/rules/LevelLimits.h"
#include "engine/base/Format.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/shop/npc/CDShopNpcItem.h"
#include "game/shop/npc/VtRequestShopNpc.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_ShopInfo.h"
#include "generated/data/DBC_ShopScriptData.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Type_ShopType.h"
#include "generated/net/dbitems.h"
#include "generated/net/shop.h"
#include "net/VtNetRandom.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDShopNpc, Context, OBSERVED(NpcName), OBSERVED(NpcScript), OBSERVED(ForceUpdateGoodsIcon),
         OBSERVED(ForceUpdateGoodsValue))

namespace {

int32_t FindNpcShopTab() {
    for (const Row<DBC_ShopInfo> shop : DBC_ShopInfo::GetAll())
        if (shop->ShopType == Type_ShopType::NPCSHOP) return shop->TabID;
    return 0;
}

// The cart is the first furniture object whose action begins the UI mode Shop_NPC. The result is
// null if there is none.
VtPlacementObject* FindCart() {
    for (VtPlacementObject* object : ObjectManager::instance->furnitures()) {
        const VtFieldActionCtrl* spot = object->GetBelow<VtFieldActionCtrl>(true);
        if (spot && spot->ActionType == VtFieldActionCtrl::eActionType::UI_BeginMode && spot->UIMode == "Shop_NPC")
            return object;
    }
    return nullptr;
}

}  // namespace

bool VtNetFunction::IsRangeNpcGF(int32_t npcId, int32_t minLevel, int32_t maxLevel) {
    const CDUser* me = CDUser::Mine();
    const int32_t level = me && me->GFInfo ? me->GFInfo->GetGFLevelByNPCId(npcId) : 0;
    return IsWithinLimits(level, minLevel, maxLevel);
}

CDShopNpc::~CDShopNpc() { Clear(); }

void CDShopNpc::SetShopNpcObject(bool dailyReset) {
    // In the developer mode, the login doesn't report a new day. A new day has begun if the shop's refresh is overdue.
    if (!IsLive() && m_UpdateTime != Date() && m_UpdateTime <= VtNetwork::CalculateServerKstNow()) dailyReset = true;
    // A login may have stopped the timer. SetUpdateTime restarts it only if the stored times are cleared.
    m_UpdateTime = UpdateTimer.WaitEndTime = {};
    SetUpdateTime(VtUtil::GetNextDailyResetTime(eStandardTime::Kst));
    if (dailyReset) {
        if (!IsLive()) localMarks.ClearShopNpcLocal(true);
        Marks().AddNewRefresh();
    }
    const Date now = VtNetwork::CalculateServerUtcNow();
    const bool isNew = Marks().IsNewShopNpc(now);
    // If no goods are new, the shop still offers the goods that were recorded last.
    if (const List<UserNpcShopItem> seen = Marks().GetRecordedGoods(); !isNew && (IsLive() || !seen.empty()))
        SetShopNpcGoods(seen, now);
    SetNewGoodsStocked(isNew);
}

void CDShopNpc::SetUpdateTime(Date time) {
    // Ignores a time that is already set or that isn't later than the one the timer last fired
    // for. So a late answer that still carries the old time can't set off another refresh.
    if (time == m_UpdateTime || time <= lastUpdateTime) return;
    m_UpdateTime = time;
    // `time` is on the server's clock, but the timer uses the device's clock.
    UpdateTimer.SetUpdateTimer(time - VtNetwork::PacketRecvTimeGap, {this, [this] { _GetShopNpc_GoodsList(); }},
                               eStandardTime::Kst);
}

// First sets the timer for the next day, so that the timer runs even if the request fails. Then requests the new day's
// goods.
void CDShopNpc::_GetShopNpc_GoodsList() {
    lastUpdateTime = m_UpdateTime;
    isRefreshDue = true;
    const Date next = VtUtil::GetNextDailyResetTime(eStandardTime::Kst);
    // The timer may fire a little early. If it fires a second before Tuesday's reset, the next
    // reset is still Tuesday's, which SetUpdateTime would ignore as already handled. So a day is
    // added, and the timer waits for Wednesday's.
    SetUpdateTime(next > lastUpdateTime ? next : next + std::chrono::days(1));
    if (!VtUIMode::WindowShopNpc().IsShown()) {
        Marks().AddNewRefresh();
        SetNewGoodsStocked(true);
    }
    VtTask::Request(VtRequest::_GetShopNpc_GoodsList(false, false, true), VtTask::ALLOW_SAME_NAME);
}

bool CDShopNpc::CheckIsUpdateNow() const {
    return isRefreshDue || std::ssize(ShopNpcGoods) < VtServerConstants::Get().SHOPNPC_MAX_GOODS_COUNT();
}

void CDShopNpc::SetShopNpcGoods(const List<UserNpcShopItem>& goods, Date serverTime) {
    if (goods.IsNone()) return;
    // lastUpdateTime is in Korean time, so the server's time is converted first. An answer from
    // before that time may still hold the old day's goods, so the refresh stays due.
    if (serverTime.UtcToKorean() >= lastUpdateTime)
        isRefreshDue = false;
    else
        lastUpdateTime = {};  // the timer fired too early, so allow SetUpdateTime to set it to the same time again
    Clear();
    for (const UserNpcShopItem& entry : goods)
        if (!Find(entry.shopId)) Add(std::make_shared<CDShopNpcItem>(entry, serverTime));
    // false sorts before true, so appointed goods come first even with a higher index: an
    // appointed entry with index 9 stands before an ordinary one with index 2. Entries with equal
    // keys keep the order in which they arrived.
    std::ranges::stable_sort(
        ShopNpcGoods, {}, [](const Entry& entry) { return std::pair(!entry->IsAppointedGoods(), entry->SortIndex()); });
}

void CDShopNpc::SetShopNpcGoods(const VtDBShopNpc& record) {
    isRefreshDue = false;
    Clear();
    for (const auto& [slot, entry] : record.m_ShopNpcItems) Add(std::make_shared<CDShopNpcItem>(entry));
    SetUpdateTime(record.UpdateTime);
}

void CDShopNpc::SetByDB(const VtDBShopNpc& record) {
    // An empty record updates the timer but leaves the goods and isRefreshDue as they are.
    if (record.m_ShopNpcItems.empty()) return SetUpdateTime(record.UpdateTime);
    SetShopNpcGoods(record);
}

Row<DBC_ShopGoods> CDShopNpc::IsContainItem(int32_t itemId) const {
    const auto found = std::ranges::find(ShopNpcGoods, itemId, &CDShopNpcItem::Item_ID);
    return found != ShopNpcGoods.end() ? (*found)->GetShopGoodsData() : nullptr;
}

bool CDShopNpc::IsChangePossibleNpcItem() const {
    return std::ranges::count(ShopNpcGoods, eShopNpcItemState::AvailablePurchase, &CDShopNpcItem::ShopNpcItemState) > 0;
}

std::vector<float> CDShopNpc::GetWaitStockSeconds() const {
    std::vector<float> waits;
    for (const Entry& entry : ShopNpcGoods)
        if (entry->IsWaiting()) waits.push_back(entry->RemainSeconds());
    return waits;
}

bool CDShopNpc::ChangeShopGoodsbyBuying(int32_t boughtId, const UserNpcShopItem* successor, Date serverTime) {
    if (!successor) return false;
    // If goods 5 are bought and the successor is 8, which isn't on sale yet, 8 takes their place.
    // If the successor is 7 and 7 is already on sale, 5 is removed without a replacement and the
    // result is false, so that 7 isn't listed twice. If the successor is 5 again, its entry is
    // renewed.
    if (successor->shopId == boughtId || !Find(successor->shopId))
        return Replace(boughtId, std::make_shared<CDShopNpcItem>(*successor, serverTime));
    Replace(boughtId, nullptr);
    return false;
}

bool CDShopNpc::ChangeShopGoodsbyBuying(int32_t boughtId, const VtDBShopNpcItem* successor) {
    if (!successor) return false;
    localMarks.SetShopNpcBuyTime(boughtId, *successor);
    return Replace(boughtId, std::make_shared<CDShopNpcItem>(*successor));
}

bool CDShopNpc::SetGoodsByInvalidStockTime(int32_t goodsId, const UserNpcShopItem* entry, Date serverTime) {
    if (entry && Replace(goodsId, std::make_shared<CDShopNpcItem>(*entry, serverTime))) return true;
    WriteLog(Format("After SetGoodsByInvalidStockTime NotContain ShopGoodsId {0}", goodsId));
    return false;
}

bool CDShopNpc::SetGoodsPassStockTime(int32_t goodsId, std::optional<Date> endTime) {
    for (const Entry& entry : ShopNpcGoods) {
        // Entries that aren't waiting are passed over, so a result of false can also mean that the
        // goods are listed but have no wait to end.
        if (entry->ShopGoodsID() != goodsId || !entry->IsWaiting()) continue;
        entry->EndWait();
        if (endTime) entry->StockEndTime = *endTime;
        return true;
    }
    return false;
}

void CDShopNpc::OnRestocked(int32_t goodsId) {
    // On the live server, the end of the wait is recorded even while the shop's window is open.
    // The goods are marked as new only if it is closed.
    if (IsLive()) ShopNpcEtcData.StockEndGoods(goodsId);
    if (VtUIMode::WindowShopNpc().IsShown()) return;
    Marks().AddNewShopNpc(goodsId);
    SetNewGoodsStocked(true);
}

// The list keeps ownership of the entry, so use the pointer only until the list changes.
CDShopNpcItem* CDShopNpc::Find(int32_t goodsId) const {
    const auto found = std::ranges::find(ShopNpcGoods, goodsId, &CDShopNpcItem::ShopGoodsID);
    return found != ShopNpcGoods.end() ? found->get() : nullptr;
}

void CDShopNpc::Add(Entry entry) {
    if (entry->GetShopGoodsData()) ShopNpcGoods.push_back(std::move(entry));
}

bool CDShopNpc::Replace(int32_t goodsId, Entry successor) {
    const auto place = std::ranges::find(ShopNpcGoods, goodsId, &CDShopNpcItem::ShopGoodsID);
    if (place == ShopNpcGoods.end()) return false;
    (*place)->RemoveTimer();  // otherwise, the timer keeps running while the shop's window holds the entry
    // A null successor, or one without goods data, removes the entry. The result is still true,
    // because goodsId was found.
    if (successor && successor->GetShopGoodsData())
        *place = std::move(successor);
    else
        ShopNpcGoods.erase(place);
    return true;
}

void CDShopNpc::Clear() {
    // The list is already empty while the timers are removed, so code that runs during the removal
    // finds no old entries in it.
    for (const Entry& entry : std::exchange(ShopNpcGoods, {})) entry->RemoveTimer();
}

void CDShopNpc::SetNewGoodsStocked(bool isNew) {
    isNewGoodsStocked = isNew;
    CDMainMenu::Get()->SetIsNewShopNpc(isNew);
    SetShopNpcAnimObject(nullptr);
}

void CDShopNpc::SetShopNpcAnimObject(VtPlacementObject* object) {
    // Without an ObjectManager, there is no cart to animate. isNewGoodsStocked keeps its value, so
    // a later call can still show the news.
    if (!ObjectManager::instance) return;
    if (object) ShopNpcObject = object;
    const bool showsNews = isNewGoodsStocked && ObjectManager::GetCurFieldType() != FieldType::FriendHome;
    ChangeAnimObject(showsNews ? Ref_AnimationLists::so_state02_stand01 : Ref_AnimationLists::so_state01_stand01);
}

void CDShopNpc::ChangeAnimObject(Ref_AnimationLists animation) {
    if (!ShopNpcObject && ObjectManager::instance) ShopNpcObject = FindCart();
    if (ShopNpcObject) ShopNpcObject->SetAniState(animation);
}

ShopNpcMarks& CDShopNpc::Marks() {
    if (IsLive()) return ShopNpcEtcData;
    return localMarks;
}

void CDShopNpc::SetShopNpc() {
    const int32_t tab = FindNpcShopTab();
    if (tab == 0) return;
    std::vector<Row<DBC_ShopScriptData>> lines;
    // A line with ItemId 0 fits whatever is on sale, while the others depend on IsContainItemId.
    // The player's level with the NPC must also be within the line's limits.
    for (const Row<DBC_ShopScriptData> line : DBC_ShopScriptData::GetAll())
        if (VtUtil::IsDBCShow(line->IsShow, line->IsTestData) && line->TabID == tab &&
            VtNetFunction::IsRangeNpcGF(line->NpcId, line->NpcGFMinLv, line->NpcGFMaxLv) &&
            (line->ItemId == 0 || IsContainItemId(line->ItemId)))
            lines.push_back(line);
    // If no line fits, the previous script and name stay.
    if (lines.empty()) return;
    ShopScriptData = lines[VtNetRandom::CreateRandomNumber(0, int32_t(lines.size()))];
    SetNpcScript(ShopScriptData->GetNpcScript());
    if (const Row<DBC_NpcData> npc = DBC_NpcData::GetData(ShopScriptData->NpcId, true)) {
        NpcData = npc;
        SetNpcName(npc->GetNpcName());
    }
}

void CDShopNpc::SetForceUpdateGoodsInfo() {
    SetForceUpdateGoodsIcon(VtUtil::GetPriceIconName(ForceUpdateGoodsPriceType, true));
    SetForceUpdateGoodsValue(std::to_string(VtServerConstants::Get().SHOPNPC_GOODSLIST_IMMEDIATELY_UPDATE_PRICE()));
}

// All bits of ByDevA must be set. A mask with just some of them doesn't switch the log on.
bool CDShopNpc::IsLogging() { return (VtDebug::ForceDrawMask & eVtDebug::ByDevA) == eVtDebug::ByDevA; }

void CDShopNpc::WriteLog(const std::string& line) {
    if (VtGlobalLocalDBMgr* files = IsLogging() ? VtGlobalLocalDBMgr::Get() : nullptr) files->WriteXmlLog(line);
}
