/*
 * Receives the server's pushes and hands each one to the function that applies it. RecvBody finds
 * the GSMDelegate by the type name in the key, and the delegate parses the JSON into a temporary
 * record for its handler. Around a login, the order of calls matters: HoldLoginPushes makes the
 * delegates keep their JSON, MissingLoginPushes tells which pushes are still awaited, and
 * ApplyLoginPushes applies the kept ones in a fixed order. After that, pushes are applied on
 * arrival again.
 */
#include "game/server/VtGameServerMessage.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/settings/Constants.h"
#include "core/state/VtGameStatus.h"
#include "data/text/VtString.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/Members.h"
#include "engine/device/Services.h"
#include "engine/scene/Engine.h"
#include "game/channel/VtChannelMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/guild/office/CDGuild.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/quest/board/VtUIWindowRequestInfo.h"
#include "game/quest/book/CDQuest.h"
#include "game/server/IsLive.h"
#include "game/shop/CDShop.h"
#include "game/shop/market/CDMarket.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/timeline/feed/CDTimeline.h"
#include "game/tutorial/CDTutorial.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/net/push.h"
#include "generated/net/requestboard.h"
#include "net/VtGameServer.h"
#include "net/VtNetwork.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/window/VtUIMode.h"

namespace {

// The pushes that the server sends after each login, in the order in which they are applied. Before play begins, the
// game waits for these pushes for a limited time. It doesn't wait for the guest book.
constexpr std::string_view guestBook = "GuestBookInfoGsm";
// Each name must belong to a type that InitClassGSM registers, because the functions that go
// through this list use the result of Find without checking it for null.
constexpr std::string_view loginPushes[] = {
    "GoodsDiscountRateInfoGsm", "FriendInfosGsm",     "BlockingIdsGsm", "BlockerIdsGsm",
    "UserRequestResultGsm",     "UserMarketSalesGsm", "FoodInfosGsm",   "UserAchievementInfoGsm",
    "UserTutorialsGsm",         "TimelineInfoGsm",    guestBook,        "GuildMemberInfosGsm"};

// Each function below handles one kind of push. Missing data changes nothing. An empty list replaces the old list.

void OnGoodsDiscountRateInfo(GoodsDiscountRateInfoGsm& push) {
    if (!push.goodsDiscountRateInfo.IsNone()) CDShop::Get()->SetDisCountInfos(push.goodsDiscountRateInfo);
}

void OnFriendInfos(FriendInfosGsm& push) {
    if (!push.npcs.IsNone()) CDFriend::Get()->SetNpcFriends(push.npcs);
    if (!push.friendInfos.IsNone()) CDFriend::Get()->SetNimboFriend(push.friendInfos);
}

void OnBlockingIds(BlockingIdsGsm& push) {
    if (!push.blockingIds.IsNone()) CDFriend::Get()->SetBlockNimboPlayerIds(push.blockingIds);
}

void OnBlockerIds(BlockerIdsGsm& push) {
    if (!push.blockerIds.IsNone()) CDFriend::Get()->SetBlockerNimboPlayerIds(push.blockerIds);
}

void OnUserRequestResult(UserRequestResultGsm& push) {
    if (!push.userRequestResult) return;
    const UserRequestResult& requests = *push.userRequestResult;
    CDRequest& board = *CDRequest::Get();
    VtUIWindowRequestInfo* details = VtUIMode::WindowRequestInfo().IfShown();
    // Noted before the lists are replaced. Only a request that was among the player's own can be
    // missed there afterwards. Without this, a window with a friend's request would close at each
    // update.
    const bool isMineShown = details && board.NimboMyRequests.Contains(details->RequestId_Nimbo());
    board.UpdateNimboRequests(requests.myRequests, requests.friendRequests, requests.npcRequests);
    board.RequestBoardObject = nullptr;
    board.ChangeAnimObject();
    if (VtUIWindowRequest* window = VtUIMode::WindowRequestMain().IfShown()) window->SetByUpdateList(true);
    // Somebody has just fulfilled the request that is shown.
    if (isMineShown && !board.NimboMyRequests.Contains(details->RequestId_Nimbo())) details->CloseWindow();
}

void OnUserMarketSales(UserMarketSalesGsm& push) {
    if (!push.sales.IsNone()) CDMarket::Get()->SetNimboMySales(push.sales);
}

void OnFoodInfos(FoodInfosGsm& push) {
    CDUser* me = CDUser::Mine();
    if (me && !push.foodInfos.IsNone()) me->Home->SetFoodInfo(push.foodInfos, true);
}

void OnUserAchievementInfo(UserAchievementInfoGsm& push) {
    // Set before the checks below, so the arrival is noted even if there is no player or the push
    // has no data.
    Constants::hasAchieveGSM = true;
    CDUser* me = CDUser::Mine();
    if (!me) return;
    if (push.userAchievementInfo) me->Achievement->SetByNimbo(*push.userAchievementInfo);
    // Comes after SetByNimbo, so that the check works with the achievements the server has just
    // sent.
    if (!Constants::Success_Update_Collection_Achieve) me->CheckCollectionAchievement(false, false);
}

void OnUserTutorials(UserTutorialsGsm& push) {
    CDUser* me = CDUser::Mine();
    if (me && !push.userTutorials.IsNone()) me->Tutorial->SetByNimbo(push.userTutorials);
}

void OnTimelineInfo(TimelineInfoGsm& push) {
    if (!push.loginInfo) return;
    const auto& counts = *push.loginInfo;
    CDTimeline::Get()->SetNoticeCount(counts.playerNoticeCount);
    CDTimeline::Get()->SetNewArticleCount(counts.timelineUnreadCount);
    // The main menu shows one sum: 3 notices and 5 unread articles give 8. The unread counts of
    // the guild and the guest book are kept apart from it.
    CDMainMenu::Get()->SetTimelineAlarmCount(counts.playerNoticeCount + counts.timelineUnreadCount);
    CDGuestBook::Get()->SetGuildUnreadCount(counts.guildBoardUnreadCount);
    CDGuestBook::Get()->SetUnreadCounts(counts.guestBookUnreadCount, counts.guestBookNoticeCount);
}

void OnGuestBookInfo(GuestBookInfoGsm& push) {
    // The list can be moved out, because the record is a temporary of Execute and nothing reads it
    // after the handler.
    if (!push.recentGuestBooks.IsNone()) CDGuestBook::Get()->recentGuestBooks = std::move(push.recentGuestBooks);
}

// The server has disconnected the player. A message tells why. When the player closes the message, the game ends.
void OnKickUser(KickUserGsm& push) {
    if (push.reason == KickUserGsm::KickReason::leaving) return;
    bool isElsewhere = push.reason == KickUserGsm::KickReason::duplicatedConnection;
    // Only a login elsewhere and onCsProcessing go further. Any other reason is ignored.
    if (!isElsewhere && push.reason != KickUserGsm::KickReason::onCsProcessing) return;
    // An empty id never counts as this device, even if the device's own id were empty too.
    bool isThisDevice = !push.deviceId.empty() && push.deviceId == Services::Get().application->GetDeviceId();
    // With the game server, a second connection from this same device doesn't end the game.
    // Without the game server, it does.
    if (isElsewhere && isThisDevice && IsLive()) return;
    // Right after a pause, a login elsewhere doesn't end the game. The game's next request logs in again.
    if (isElsewhere && VtGlobalGameStatusMgr::IsInstancing() && VtGlobalGameStatusMgr::Get()->IsBack()) return;

    VtGameStatus::IsAllowSimpleNotice = false;
    VtGameServer::DisconnectByKickUserGsm();
    VtString::MsgBox(isElsewhere ? Ref_FreeBundleString::Login_Conflict : Ref_FreeBundleString::Login_Cut_CS,
                     OnOkYes(VtUtil::ApplicationQuit));
}

void OnAddedUserQuest(AddedUserQuestGsm& push) {
    CDUser* me = CDUser::Mine();
    if (me && !push.addedUserQuests.IsNone()) me->Quest->SetQuestInfo(push.addedUserQuests);
}

// Chat messages also arrive before the field is loaded, so don't use the field here.
void OnChat(ChatCsm& push) {
    VtChannelMgr* channel = VtChannelMgr::InChannel();
    // Messages that arrive while the player is in no channel are dropped.
    if (channel && !push.messages.IsNone()) channel->Players.Recv_ChatCsm(push.messages);
}

void OnGuildMemberInfos(GuildMemberInfosGsm& push) {
    if (!push.guildMembers.IsNone()) CDGuild::Get()->SetNimboGuild(push.guildMembers);
}

}  // namespace

// Applies a push at once, or keeps its JSON for ExecuteLater. There is room for one push per type:
// if a second one arrives while the first is kept, it replaces the first, and only the newer one
// is applied.
void GSMDelegate::RecvMessage(const std::string& json) {
    VtNetwork::ClearPacketDebug(type.name);
    VtNetwork::AddResPacketDebug(type.name, json);
    if (m_ExecuteKind == eGSMExecuteKind::SaveValue) {
        m_JsonValue = json;
        return;
    }
    VtUtil::Crash_Log(Format("{0} [ {1} bytes ]", type.name, json.size()));  // without the content, which is private
    Execute(json);
}

// Applies a push. If the push is invalid or its handler throws, the game goes on with the next push.
void GSMDelegate::Execute(const std::string& json) {
    // The record has the type that the delegate was registered with, which the function in
    // m_Function relies on when it casts the pointer back.
    Temporary record(type);
    try {
        // If the JSON can't be turned into a record, ToObject returns false and the handler isn't
        // called.
        if (JsonMapper::ToObject(type, record.Get(), json)) m_Function(record.Get());
    } catch (const std::exception& error) {
        // The error may quote what a player has written, so only development builds log it.
        std::string reason = Engine::IsDevelopmentBuild() ? Format("{0}: {1}", type.name, error.what()) : type.name;
        VtUtil::Crash_Exception("VtGameServerMessage Error", reason, 2);
    }
}

void GSMDelegate::ExecuteLater(bool clear, bool kindChange, eGSMExecuteKind nextKind) {
    // Does nothing if no push is kept. The delegate then also keeps its kind, even if kindChange
    // is set.
    if (m_ExecuteKind != eGSMExecuteKind::SaveValue || m_JsonValue.IsNone()) return;
    // Copied, because clearing the member would take the JSON away before Execute reads it. The
    // member and the kind change before the handler runs, so nothing that happens during the
    // handler is overwritten afterwards.
    std::string json = m_JsonValue;
    if (clear) m_JsonValue = nullptr;
    if (kindChange) m_ExecuteKind = nextKind;
    Execute(json);
}

std::unique_ptr<VtGameServerMessage> VtGameServerMessage::m_Instance;

// The first call creates the object and registers the handlers, so Find knows all types from the
// start.
VtGameServerMessage& VtGameServerMessage::Get() {
    if (!m_Instance) {
        m_Instance = std::make_unique<VtGameServerMessage>();
        m_Instance->InitClassGSM();
    }
    return *m_Instance;
}

// The parameter type of each handler gives the name under which its pushes are found. A new kind
// of push needs a handler above and a line here. The order of these lines has no effect on the
// order in which pushes are applied.
void VtGameServerMessage::InitClassGSM() {
    RegisterFunc(OnGoodsDiscountRateInfo);
    RegisterFunc(OnFriendInfos);
    RegisterFunc(OnBlockingIds);
    RegisterFunc(OnBlockerIds);
    RegisterFunc(OnUserRequestResult);
    RegisterFunc(OnUserMarketSales);
    RegisterFunc(OnFoodInfos);
    RegisterFunc(OnUserAchievementInfo);
    RegisterFunc(OnUserTutorials);
    RegisterFunc(OnTimelineInfo);
    RegisterFunc(OnGuestBookInfo);
    RegisterFunc(OnKickUser);
    RegisterFunc(OnAddedUserQuest);
    RegisterFunc(OnChat);
    RegisterFunc(OnGuildMemberInfos);
}

// Wraps a typed handler in a function that takes void*, so that delegates for different types fit
// into one map. The cast is valid because Execute creates the record from the same TypeOf<GSM>()
// that is stored here. If a type is registered twice, try_emplace keeps the first handler.
template <class GSM>
void VtGameServerMessage::RegisterFunc(void (*handler)(GSM&)) {
    m_funcMap.try_emplace(TypeOf<GSM>().name, TypeOf<GSM>(),
                          [handler](void* record) { handler(*static_cast<GSM*>(record)); });
}

// Returns null if no handler is registered under the name.
GSMDelegate* VtGameServerMessage::Find(std::string_view name) {
    auto found = m_funcMap.find(name);
    return found == m_funcMap.end() ? nullptr : &found->second;
}

void VtGameServerMessage::RecvBody(const std::string& key, const std::string& body) {
    if (key.empty() || body.empty()) return;
    // The name is what follows the last '.', '/' or ':', so "a.b/OnePush" gives "OnePush". If the
    // key has no separator, find_last_of returns npos, adding 1 wraps around to 0, and the whole
    // key is the name.
    std::string_view name = std::string_view(key).substr(key.find_last_of("./:") + 1);
    // A push without a registered handler is ignored.
    if (GSMDelegate* found = Get().Find(name)) found->RecvMessage(body);
}

// Call this before the login pushes can arrive. A push that comes earlier is applied at once and
// leaves no JSON behind, so it would later be reported as missing.
void VtGameServerMessage::HoldLoginPushes() {
    for (std::string_view name : loginPushes) Get().Find(name)->SetExecuteKind(eGSMExecuteKind::SaveValue);
}

// Looks only at the JSON that is kept, so ask between HoldLoginPushes and ApplyLoginPushes. Once
// the pushes are applied, their JSON is cleared.
std::vector<std::string> VtGameServerMessage::MissingLoginPushes() {
    std::vector<std::string> missing;
    for (std::string_view name : loginPushes)
        if (name != guestBook && !Get().Find(name)->IsHaveValue()) missing.emplace_back(name);
    return missing;
}

void VtGameServerMessage::ApplyLoginPushes() {
    // Follows the order of the list, not of arrival: if BlockingIdsGsm came before FriendInfosGsm,
    // the friends are still applied first. ExecuteLater skips a delegate that has kept nothing and
    // leaves it at SaveValue, so the second loop is needed to switch that one too.
    for (std::string_view name : loginPushes) Get().Find(name)->ExecuteLater(true, true, eGSMExecuteKind::Immediate);
    // Login pushes that arrive from now on are applied at once.
    for (std::string_view name : loginPushes) Get().Find(name)->SetExecuteKind(eGSMExecuteKind::Immediate);
}
