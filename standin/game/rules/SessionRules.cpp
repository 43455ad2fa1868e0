// The login, what follows it, and the new day.
#include "core/settings/VtServerConstants.h"
#include "engine/base/Members.h"
#include "generated/data/DBC_DataVersion.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/push.h"
#include "generated/net/requestboard.h"
#include "generated/net/session.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/goals/Expeditions.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/goals/RequestBoard.h"
#include "standin/game/homes/Crops.h"
#include "standin/game/homes/Decoration.h"
#include "standin/game/homes/Dishes.h"
#include "standin/game/people/Chatter.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/people/MadeUpGuilds.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Notices.h"
#include "standin/game/people/UnreadPosts.h"
#include "standin/game/player/Levels.h"
#include "standin/game/player/Pets.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"
#include "standin/game/trade/Goods.h"
#include "standin/game/trade/LuckyBoxes.h"
#include "standin/game/trade/Market.h"
#include "standin/game/trade/NpcShop.h"
#include "standin/game/trade/Promotions.h"

namespace {

// Starts the player's day if it is a new one, and tells whether it is.
bool BeginDay(Visit& visit) {
    UserGameData& data = visit.player.info->gameData.Make();
    int64_t next = NextDay(visit.now);
    if (data.dailyResetTime >= next) return false;
    data.dailyResetTime = next;
    data.foodCount = data.heartCount = 0;
    if (GuildMember* member = visit.player.info->guildMember.Get()) {
        member->isTodayAttend = false;
        member->todayGuildContribution = 0;
    }
    RenewHearts(visit);
    ReceiveNeighbours(visit);
    PlanPosts(visit);
    PlanGuildDay(visit);
    RenewMarketAllowance(visit);
    visit.player.info->todayEatenFoods = nullptr;
    AwaitGuests(visit);
    for (auto& [boxId, box] : visit.player.info->userLuckyBoxInfos) box.freeBuyCountOnToday = box.adBuyCountOnToday = 0;
    return true;
}

// The constants that the server sends to the game: the game's own defaults, except where this server differs.
GmAdminCode MakeConstants() {
    GmAdminCode code;
    CopyTo(code, VtServerConstants());
    code.PRESENT_OPTION_ISSHOW_AOS = code.PRESENT_OPTION_ISSHOW_IOS = true;  // this server keeps the gift choice
    code.SHOPNPC_MAX_GOODS_COUNT = npcShopSize;
    code.REQUEST_MIN_PRICE_RATE = lowestRequestRate;
    code.PET_GF_POINT_DECREASE_TIME = petNeglectSeconds;
    code.PET_GF_POINT_DECREASE_POINT = petNeglectPoints;
    code.CRAFTING_TOUCH_BONUS_TIME = 0.2f;  // seconds that a tap saves: enough to be seen
    code.PET_CHANGE_NAME_CASH_PRICE = petNamePrice;
    code.PET_HIT_COUNTDOWN = petCatchSeconds;
    code.PET_START_RANDOM_EAT_FOOD_ANI_TIME = 5;
    code.PET_END_RANDOM_EAT_FOOD_ANI_TIME = 15;
    code.FOOD_PUTAWAY_EMPTY_PLATE_ALL_RATE = 10;
    return code;
}

Login2Res Login(Visit& visit, const Login2Req& req) {
    Require(!req.gameVer.empty() && !req.os.empty() && !req.deviceId.empty());
    PlayerState& player = visit.player;
    if (!player.info) throw Refusal{Ref_CmdResult::UNKNOWN_USER};
    KeepLevel(player.info->gameData.Make());

    Login2Res res;
    res.gmAdminCode = MakeConstants();
    // Villagers are curious about newcomers: the first one comes within a minute.
    res.gmAdminCode->NPC_VISIT_WAIT_TIME_SECOND = player.info->gameData->level <= 2 ? 50 : 300;
    if (const Row<DBC_DataVersion> tables = DBC_DataVersion::GetData(1, false)) res.dataVersion = tables->Version;
    res.dailyReset = BeginDay(visit);
    visit.server.CatchUp(player.playerId);
    visit.server.channels.LeaveAll(player.playerId);  // the game begins at home
    res.intervalNextDailyReset = player.info->gameData->dailyResetTime - visit.now.ToUnixMilliseconds();
    AddPromotions(visit, res);
    res.existRequestJoin = !player.Own<GuildHall>().applicantIds.empty();
    OpenStall(visit);
    LookAfterPets(visit);
    AddSeasons(visit, res);
    UpdateGoals(visit);
    if (player.fields) StartProducing(visit);  // a higher level has more wild spots
    res.userInfo = player.info;
    res.userFieldData = player.fields;
    res.luckyBoxes = GetLuckyBoxes();
    res.currentHotTime = GetHotTime(visit.now);
    if (player.fields) res.userInfo->decoInfo = CalculateDecoInfo(*player.info, *player.fields);
    res.userDailyMissionInfo = player.dailyMission;
    res.periodicAchievements = ListLimitedAchievements();
    player.info->profile.Make().lastLoginTime = visit.now.ToUnixMilliseconds();  // the reply has the previous one
    return res;
}

// Sends what isn't part of the login's reply, as pushes.
LoginExtraRes LoginExtra(Visit& visit, const LoginExtraReq&) {
    const PlayerState& player = visit.player;
    GoodsDiscountRateInfoGsm discounts;
    discounts.goodsDiscountRateInfo = GetDiscounts();
    visit.Push("login", discounts);
    FriendInfosGsm friends;
    friends.npcs = ListNpcFriends(visit);
    friends.friendInfos = ListFollowed(visit);
    visit.Push("login", friends);
    BlockingIdsGsm blocking;
    blocking.blockingIds = ListBlocked(visit);
    visit.Push("login", blocking);
    TellBlockers(visit);
    UserRequestResultGsm requests;
    requests.userRequestResult = LookAtBoard(visit);
    visit.Push("login", requests);
    UserMarketSalesGsm sales;
    sales.sales = player.sales;
    visit.Push("login", sales);
    FoodInfosGsm foods;
    foods.foodInfos = ListMeals(visit);
    visit.Push("login", foods);
    UserAchievementInfoGsm achievements;
    achievements.userAchievementInfo = player.achievements;
    visit.Push("login", achievements);
    UserTutorialsGsm tutorials;
    tutorials.userTutorials = player.tutorials;
    visit.Push("login", tutorials);
    TimelineInfoGsm timeline;
    LoginInfo& news = timeline.loginInfo.Make();
    news.playerNoticeCount = CountNewNotices(visit, NoticeGroup::TIMELINE);
    news.timelineUnreadCount = CountNewArticles(visit);
    news.guestBookNoticeCount = CountNewNotices(visit, NoticeGroup::GUEST_BOOK);
    news.guestBookUnreadCount = CountNewEntries(visit);
    news.guildBoardUnreadCount = CountNewBoards(visit);
    visit.Push("login", timeline);
    GuestBookInfoGsm guestBook;
    guestBook.recentGuestBooks = ListRecentEntries(visit);
    visit.Push("login", guestBook);
    GuildMemberInfosGsm guild;
    guild.guildMembers = List<GuildMember>::Empty();
    if (const PlayerState* master = FindGuildMaster(visit)) guild.guildMembers = DescribeGuildMembers(visit, *master);
    visit.Push("login", guild);
    return {};
}

GoBackgroundRes GoBackground(Visit&, const GoBackgroundReq&) { return {}; }

// Tells players only about themselves.
GetLastLoginInfoRes GetLastLoginInfo(Visit& visit, const GetLastLoginInfoReq& req) {
    Require(req.playerId.empty() || req.playerId == visit.player.playerId);
    GetLastLoginInfoRes res;
    res.lastLoginTime = InfoOf(visit).profile->lastLoginTime;
    res.deviceId = visit.player.deviceId;
    return res;
}

ResetDailyUserGameDataRes ResetDailyUserGameData(Visit& visit, const ResetDailyUserGameDataReq&) {
    if (!visit.player.info) throw Refusal{Ref_CmdResult::UNKNOWN_USER};
    const int64_t now = visit.now.ToUnixMilliseconds(), due = visit.player.info->gameData.Make().dailyResetTime;
    // A game may stay open for weeks, so a new day counts as a login. It doesn't after a longer sleep of the computer:
    // the player was away, and the next login may bring the gifts for a long absence.
    if (BeginDay(visit) && now - due < 24 * 3600 * 1000 && !IsWelcomeDue(visit))
        visit.player.info->profile.Make().lastLoginTime = now;
    ResetDailyUserGameDataRes res;
    res.intervalNextDailyReset = visit.player.info->gameData->dailyResetTime - visit.now.ToUnixMilliseconds();
    const UserRequestResult& board = LookAtBoard(visit);
    res.friendRequests = board.friendRequests;
    res.npcRequests = board.npcRequests;
    return res;
}

const Rules rules{Login, LoginExtra, GoBackground, GetLastLoginInfo, ResetDailyUserGameData};

}  // namespace
