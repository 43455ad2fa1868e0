// Handles the login and the requests that follow it, and begins each new game day.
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

// If a new day has begun, starts it for the player and returns true.
bool BeginDay(RequestContext& context) {
    UserGameData& data = context.player.info->gameData.Make();
    int64_t next = NextDay(context.now);
    if (data.dailyResetTime >= next) return false;
    data.dailyResetTime = next;
    data.foodCount = data.heartCount = 0;
    if (GuildMember* member = context.player.info->guildMember.Get()) {
        member->isTodayAttend = false;
        member->todayGuildContribution = 0;
    }
    RenewHearts(context);
    ReceiveNeighbours(context);
    PlanPosts(context);
    PlanGuildDay(context);
    RenewMarketAllowance(context);
    context.player.info->todayEatenFoods = nullptr;
    AwaitGuests(context);
    for (auto& [boxId, box] : context.player.info->userLuckyBoxInfos)
        box.freeBuyCountOnToday = box.adBuyCountOnToday = 0;
    return true;
}

// The constants that the server sends to the game: the game's own defaults, except where this server differs.
GmAdminCode MakeConstants() {
    GmAdminCode code;
    CopyTo(code, VtServerConstants());
    code.PRESENT_OPTION_ISSHOW_AOS = code.PRESENT_OPTION_ISSHOW_IOS = true;  // players choose who may send gifts
    code.SHOPNPC_MAX_GOODS_COUNT = npcShopSize;
    code.REQUEST_MIN_PRICE_RATE = lowestRequestRate;
    code.PET_GF_POINT_DECREASE_TIME = petNeglectSeconds;
    code.PET_GF_POINT_DECREASE_POINT = petNeglectPoints;
    code.CRAFTING_TOUCH_BONUS_TIME = 0.2f;  // each tap shortens crafting by this many seconds
    code.PET_CHANGE_NAME_CASH_PRICE = petNamePrice;
    code.PET_HIT_COUNTDOWN = petCatchSeconds;
    code.PET_START_RANDOM_EAT_FOOD_ANI_TIME = 5;
    code.PET_END_RANDOM_EAT_FOOD_ANI_TIME = 15;
    code.FOOD_PUTAWAY_EMPTY_PLATE_ALL_RATE = 10;
    return code;
}

Login2Res Login(RequestContext& context, const Login2Req& req) {
    Require(!req.gameVer.empty() && !req.os.empty() && !req.deviceId.empty());
    PlayerState& player = context.player;
    if (!player.info) throw Refusal{Ref_CmdResult::UNKNOWN_USER};
    KeepLevel(player.info->gameData.Make());

    Login2Res res;
    res.gmAdminCode = MakeConstants();
    // Villagers are curious about newcomers: the first villager comes within a minute.
    res.gmAdminCode->NPC_VISIT_WAIT_TIME_SECOND = player.info->gameData->level <= 2 ? 50 : 300;
    if (const Row<DBC_DataVersion> tables = DBC_DataVersion::GetData(1, false)) res.dataVersion = tables->Version;
    res.dailyReset = BeginDay(context);
    context.server.CatchUp(player.playerId);
    context.server.channels.LeaveAll(player.playerId);  // after a login, the player is always at home
    res.intervalNextDailyReset = player.info->gameData->dailyResetTime - context.now.ToUnixMilliseconds();
    AddPromotions(context, res);
    res.existRequestJoin = !player.Own<GuildHall>().applicantIds.empty();
    OpenStall(context);
    LookAfterPets(context);
    AddSeasons(context, res);
    UpdateGoals(context);
    if (player.fields) StartProducing(context);  // adds flowers and shells if the level has risen
    res.userInfo = player.info;
    res.userFieldData = player.fields;
    res.luckyBoxes = GetLuckyBoxes();
    res.currentHotTime = GetHotTime(context.now);
    if (player.fields) res.userInfo->decoInfo = CalculateDecoInfo(*player.info, *player.fields);
    res.userDailyMissionInfo = player.dailyMission;
    res.periodicAchievements = ListLimitedAchievements();
    // Set the new login time only after filling the reply, which must contain the time of the previous login.
    player.info->profile.Make().lastLoginTime = context.now.ToUnixMilliseconds();
    return res;
}

// Pushes the data that the login's reply doesn't contain.
LoginExtraRes LoginExtra(RequestContext& context, const LoginExtraReq&) {
    const PlayerState& player = context.player;
    GoodsDiscountRateInfoGsm discounts;
    discounts.goodsDiscountRateInfo = GetDiscounts();
    context.Push("login", discounts);
    FriendInfosGsm friends;
    friends.npcs = ListNpcFriends(context);
    friends.friendInfos = ListFollowed(context);
    context.Push("login", friends);
    BlockingIdsGsm blocking;
    blocking.blockingIds = ListBlocked(context);
    context.Push("login", blocking);
    TellBlockers(context);
    UserRequestResultGsm requests;
    requests.userRequestResult = LookAtBoard(context);
    context.Push("login", requests);
    UserMarketSalesGsm sales;
    sales.sales = player.sales;
    context.Push("login", sales);
    FoodInfosGsm foods;
    foods.foodInfos = ListMeals(context);
    context.Push("login", foods);
    UserAchievementInfoGsm achievements;
    achievements.userAchievementInfo = player.achievements;
    context.Push("login", achievements);
    UserTutorialsGsm tutorials;
    tutorials.userTutorials = player.tutorials;
    context.Push("login", tutorials);
    TimelineInfoGsm timeline;
    LoginInfo& news = timeline.loginInfo.Make();
    news.playerNoticeCount = CountNewNotices(context, NoticeGroup::TIMELINE);
    news.timelineUnreadCount = CountNewArticles(context);
    news.guestBookNoticeCount = CountNewNotices(context, NoticeGroup::GUEST_BOOK);
    news.guestBookUnreadCount = CountNewEntries(context);
    news.guildBoardUnreadCount = CountNewBoards(context);
    context.Push("login", timeline);
    GuestBookInfoGsm guestBook;
    guestBook.recentGuestBooks = ListRecentEntries(context);
    context.Push("login", guestBook);
    GuildMemberInfosGsm guild;
    guild.guildMembers = List<GuildMember>::Empty();
    if (const PlayerState* master = FindGuildMaster(context))
        guild.guildMembers = DescribeGuildMembers(context, *master);
    context.Push("login", guild);
    return {};
}

GoBackgroundRes GoBackground(RequestContext&, const GoBackgroundReq&) { return {}; }

// Players may only ask about their own last login.
GetLastLoginInfoRes GetLastLoginInfo(RequestContext& context, const GetLastLoginInfoReq& req) {
    Require(req.playerId.empty() || req.playerId == context.player.playerId);
    GetLastLoginInfoRes res;
    res.lastLoginTime = InfoOf(context).profile->lastLoginTime;
    res.deviceId = context.player.deviceId;
    return res;
}

ResetDailyUserGameDataRes ResetDailyUserGameData(RequestContext& context, const ResetDailyUserGameDataReq&) {
    if (!context.player.info) throw Refusal{Ref_CmdResult::UNKNOWN_USER};
    const int64_t now = context.now.ToUnixMilliseconds(), due = context.player.info->gameData.Make().dailyResetTime;
    // If the game stays open overnight, the new day counts as a login and changes lastLoginTime. After the computer has
    // slept for more than a day, lastLoginTime stays the same, to show how long the player has been away.
    if (BeginDay(context) && now - due < 24 * 3600 * 1000 && !IsWelcomeDue(context))
        context.player.info->profile.Make().lastLoginTime = now;
    ResetDailyUserGameDataRes res;
    res.intervalNextDailyReset = context.player.info->gameData->dailyResetTime - context.now.ToUnixMilliseconds();
    const UserRequestResult& board = LookAtBoard(context);
    res.friendRequests = board.friendRequests;
    res.npcRequests = board.npcRequests;
    return res;
}

const Rules rules{Login, LoginExtra, GoBackground, GetLastLoginInfo, ResetDailyUserGameData};

}  // namespace
