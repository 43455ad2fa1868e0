/*
 * Loads the player's stored values at login, hands them to the contexts of friends, market, quests
 * and shops, and later stores or removes some of them. The helpers read what VtNetworkEtcData has
 * loaded, so the login's request must finish before they run. Several types are requested only
 * when IsLive() is true, and the steps that need them mostly check IsLive() too. The records about
 * friends serve two rules: CountToday counts them against a daily limit, and HasRunOut decides
 * when a friend can be asked again and which records can go.
 */
#include "game/server/VtRequestEtcData.h"

#include "core/files/LocalRecords.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/files/VtUtilInvite.h"
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/indexes/VtNetGameData.h"
#include "game/hud/CDMainMenu.h"
#include "game/quest/board/CDRequestSelect.h"
#include "game/server/IsLive.h"
#include "game/shop/CDShop.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/shop/npc/VtRequestShopNpc.h"
#include "game/shop/sets/VtRequestSets.h"
#include "game/social/friends/CDFriendAdd.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Type_ShopTapType.h"
#include "generated/net/session.h"
#include "net/EtcDataFormat.h"
#include "net/PacketWait.h"
#include "net/VtNetFunction.h"
#include "net/VtNetwork.h"
#include "net/VtNetworkEtcData.h"

using Values = VtNetworkEtcData::Values;

namespace {

// Counts today's invitations or reminders, and adds them to `count`. Stops at the daily limit of invitations.
int32_t CountToday(eEtcDataType etcType, int32_t count) {
    // Without loaded values, the count so far is returned unchanged, so a missing second type
    // doesn't lose the total of the first.
    const Values* values = VtNetworkEtcData::GetLoadedEtcDataByType(etcType);
    if (!values) return count;
    Date today = VtNetwork::CalculateServerUtcNow().StartOfDay();
    for (const auto& [uuid, value] : *values) {
        // The check comes before each value and includes the starting count. With a limit of 20,
        // 15 invitations and 10 reminders from today give 20, not 25.
        if (count >= VtServerConstants::Get().ORRIN_INVITE_DAY_MAX()) break;
        // A value without a readable date isn't counted.
        std::optional<Date> date = EtcDataFormat::ReadDate(value);
        if (date && date->StartOfDay() == today) ++count;
    }
    return count;
}

// The number of invitations is the starting count for the reminders, so both share one daily
// limit.
void SetEtcData_FriendInfo() {
    if (!IsLive()) return;
    int32_t invited = CountToday(eEtcDataType::FriendInvite, 0);
    CDFriendAdd::Get()->BeginTodayInvites(CountToday(eEtcDataType::FriendWakeUp, invited));
}

// If nothing is loaded for this user, the list keeps its present words.
void SetEtcData_Keyword(eEtcDataType etcType, List<Text>& keywords) {
    if (auto words = VtNetworkEtcData::TryGetLoadedEtcData(etcType, VtNetwork::m_userID))
        keywords = EtcDataFormat::ReadWords(*words);
    // The list runs from newest to oldest, so resize drops the oldest words.
    if (keywords.size() > KeywordLocalInfo::MAX_KEYWORD_COUNT) keywords.resize(KeywordLocalInfo::MAX_KEYWORD_COUNT);
}

void SetEtcData_ShopNewTag() {
    if (IsLive()) {
        Dict<int32_t, std::set<int32_t>> items = Dict<int32_t, std::set<int32_t>>::Empty();
        // The three types are read into the same dictionary, which is why it is created outside
        // the loop.
        for (eEtcDataType type :
             {eEtcDataType::ShopNormalNewTagItems, eEtcDataType::ShopCashNewTagItems, eEtcDataType::ShopSetNewTagItems})
            EtcDataFormat::ReadShopItems(VtNetworkEtcData::GetLoadedEtcDataByType(type), items);
        const Values* tags = VtNetworkEtcData::GetLoadedEtcDataByType(eEtcDataType::ShopNewTag);
        // The stored tags must be set before the goods are listed below. SetItemListByTab compares
        // the goods with them, and SetTagsByEtcData would overwrite tags that were set earlier.
        CDShop::Get()->SetTagsByEtcData(EtcDataFormat::ReadShopNewTags(tags), items);
        for (Type_ShopTapType tab : {Type_ShopTapType::GOLD, Type_ShopTapType::HEART, Type_ShopTapType::CASH})
            if (const RowList<DBC_ShopGoods> goods = VtNetGameData::Get().GetCashShopGoodsDataByTabID(int32_t(tab)))
                CDShop::Get()->SetItemListByTab(int32_t(tab), *goods);
    }
    // The handles of these three routines are dropped, so the login doesn't wait for them.
    VtTask::StartRoutine(VtRequest::_TagUpdate_Get_SetGoods());
    VtTask::StartRoutine(VtRequest::_Get_SeasonOffInfoGoods());
    VtTask::StartRoutine(VtRequest::_Get_GuildSetInfoGoods());
}

// Returns the handle of the goods request, so that the login can wait for it after its PacketWait
// has ended.
RoutineHandle SetEtcData_ShopNpcNewTag() {
    if (IsLive()) {
        CDShopNpc& shop = *CDShopNpc::Get();
        shop.ShopNpcEtcData.SetShopNpcByEtcData(VtNetworkEtcData::GetLoadedEtcDataByType(eEtcDataType::ShopNpcItems));
        shop.SetShopNpcObject(shop.LoginResDailyReset);
    }
    return VtTask::StartRoutine(VtRequest::_GetShopNpc_GoodsList(false, false, false));
}

// Returns an empty handle if there is no VtGlobalLocalDBMgr to read the options from.
RoutineHandle SaveGameOption() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    if (!files) return {};
    return VtNetworkEtcData::RequestSetEtcData(eEtcDataType::GameOption, "Json",
                                               VtNetFunction::ToJson(files->GameOption()));
}

// A friend got an invitation or a reminder at `time`. Returns whether the friend may get another one now.
bool HasRunOut(const std::string& time) {
    // The wait runs from the exact time, not from the start of the day. With a wait of 3 days, a
    // friend asked on the 1st at 10:00 can be asked again just after 10:00 on the 4th. A time that
    // can't be read counts as not run out.
    const std::optional<Date> last = EtcDataFormat::ReadDate(time);
    const auto wait = std::chrono::days(VtServerConstants::Get().ORRIN_INVITE_WAIT_TIME_DAY());
    return last && *last + wait < VtNetwork::PacketRecvServerTime;
}

// A friend without a record has not been asked yet, so the answer is true. An empty id is refused
// before the lookup.
bool IsPossibleFriend(eEtcDataType etcType, const std::string& uuid) {
    if (uuid.empty()) return false;
    const std::optional<std::string> time = VtNetworkEtcData::TryGetLoadedEtcData(etcType, uuid);
    return !time || HasRunOut(*time);
}

// The keys of the loaded values for which `fits` returns true.
std::vector<std::string> ListKeys(eEtcDataType etcType, bool (*fits)(const std::string& value)) {
    // The keys are copied, so the list stays valid even if the loaded values change during a
    // removal.
    std::vector<std::string> keys;
    if (const Values* values = VtNetworkEtcData::GetLoadedEtcDataByType(etcType))
        for (const auto& [key, value] : *values)
            if (fits(value)) keys.push_back(key);
    return keys;
}

}  // namespace

Routine VtRequestEtcData::_RequestEtcData_Login() {
    // Declared outside the block because it is awaited after the block has ended.
    RoutineHandle goods;
    {
        // Lives until the end of the block. It covers the request and the filling of the contexts,
        // but not the loading of the villagers' goods.
        PacketWait wait(eVtLock::_Etc_All);
        std::vector<eEtcDataType> types;
        if (IsLive())
            types = {eEtcDataType::FriendInvite,        eEtcDataType::FriendWakeUp,
                     eEtcDataType::MarketKeyword,       eEtcDataType::RequestKeyword,
                     eEtcDataType::ShopNewTag,          eEtcDataType::ShopNormalNewTagItems,
                     eEtcDataType::ShopCashNewTagItems, eEtcDataType::ShopSetNewTagItems};
        // These four types are requested in both modes.
        types.insert(types.end(), {eEtcDataType::ShopNpcItems, eEtcDataType::NPCBookTagInfo, eEtcDataType::FavoriteItem,
                                   eEtcDataType::FavoriteCraft});
        // The steps below read the loaded values, so they must not move above this line.
        co_await VtNetworkEtcData::RequestGetEtcData(types);

        SetEtcData_FriendInfo();
        SetEtcData_Keyword(eEtcDataType::MarketKeyword, CDMarket::Get()->MarketKeywordList);
        SetEtcData_Keyword(eEtcDataType::RequestKeyword, CDRequestSelect::Get()->RequestKeywordList);
        SetEtcData_ShopNewTag();
        goods = SetEtcData_ShopNpcNewTag();
        CDMainMenu::Get()->SetGuideBook_ShowNewBadge(false);
    }
    // The login doesn't wait until the options are stored, in contrast to _SetEtcData_GameOption.
    SaveGameOption();
    co_await goods;
}

Routine VtRequest::_RemoveEtcData_FriendInfo() {
    PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) co_return;
    // The types are handled one after the other, and the expired keys of the second are listed
    // only after the first request is done.
    for (const eEtcDataType type : {eEtcDataType::FriendInvite, eEtcDataType::FriendWakeUp})
        co_await VtNetworkEtcData::RequestRemoveEtcDataList(type, ListKeys(type, HasRunOut));
    co_await NextFrame();
}

Routine VtRequest::_RemoveEtcData_NPCBookTag() {
    PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) co_return;
    // The test accepts any value, so the marks are removed whatever they contain.
    const auto npcIds = ListKeys(eEtcDataType::NPCBookTagInfo, [](const std::string&) { return true; });
    co_await VtNetworkEtcData::RequestRemoveEtcDataList(eEtcDataType::NPCBookTagInfo, npcIds);
    co_await NextFrame();
}

Routine VtRequest::_SetEtcData_GameOption() {
    PacketWait wait(eVtLock::_Etc_GameOption);
    co_await SaveGameOption();
}

// When IsLive() is false, the device's own records decide about invitations. Reminders use the
// loaded values in both modes.
bool VtUtil::IsPossibleInviteFriend(const std::string& uuid) {
    return IsLive() ? IsPossibleFriend(eEtcDataType::FriendInvite, uuid) : IsPossibleLocalInvite(uuid);
}

bool VtUtil::IsPossibleWakeUpFriend(const std::string& uuid) {
    return IsPossibleFriend(eEtcDataType::FriendWakeUp, uuid);
}
