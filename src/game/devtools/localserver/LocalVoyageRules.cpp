// The local server's answers about voyages. Seasons of four weeks follow one another, and the player has no rivals.
#include "core/collections/VtKeyGenerator.h"
#include "core/time/VtTimeSystem.h"
#include "data/rules/ExpeditionPoints.h"
#include "data/rules/SeasonRewards.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_VoySeasonInfo.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/expedition.h"
#include "generated/net/items.h"
#include "generated/net/localprogress.h"
#include "generated/net/player.h"
#include "net/ModifiedInfo.h"
#include "net/RewardColumns.h"
#include "net/VtNetRandom.h"

using namespace LocalDB;

namespace {

using enum Ref_CmdResult;

// In milliseconds.
constexpr int64_t Hour = 3'600'000, Day = 24 * Hour;
// Seasons start every 28 days without a gap, so at each moment exactly one season is present,
// though its last two days are only for rewards.
constexpr int64_t SeasonPeriod = 28 * Day;
// Counted from a start at midnight, this is the last second of the 26th day.
constexpr int64_t SeasonLength = 26 * Day - 1000;  // a season ends at 23:59:59, so the game shows the right date
// Season 0 starts at midnight in Korea on 1 January 1970, which is nine hours before Unix time 0.
constexpr int64_t FirstStart = -9 * Hour;          // midnight in Korea (UTC+9), when each season starts

// Reads the clock at each call, so two calls within one request can differ slightly.
int64_t Now() { return VtTimeSystem::UtcNow().ToUnixMilliseconds(); }

// The present season; null if the tables have none.
Box<GmVoySeasonRecord> FindSeason(const VtDBUser& user) {
    const auto& seasons = DBC_VoySeasonInfo::GetAll();
    if (seasons.empty()) return nullptr;
    // Whole periods since the first start. At 60 days of Unix time, 60 days and 9 hours divided by
    // 28 days gives 2, so the season began at 56 days minus 9 hours.
    const int64_t number = (Now() - FirstStart) / SeasonPeriod;
    Box<GmVoySeasonRecord> season;
    // The table's rows are reused in turn: with 5 rows, season 7 uses row 2. An id can therefore
    // come back, which is why records are matched to seasons by time and not by id.
    season.Make().seasonId = seasons[size_t(number) % seasons.size()]->SeasonId;
    season->startTime = season->regTime = FirstStart + number * SeasonPeriod;
    season->endTime = season->startTime + SeasonLength;
    // Rewards can be taken until the next season starts.
    season->rewardEndTime = season->startTime + SeasonPeriod;
    season->modTime = Now();
    const Box<UserVoySeasonRecord>& record = user.VoySeasonRecord;
    // A record made before this season's start belongs to an earlier one, and its points are left
    // out.
    if (record && record->regTime >= season->startTime) season->developPoint = record->epoint;
    return season;
}

// The player's record of this season; made if there is none yet.
UserVoySeasonRecord& Renew(VtDBUser& user, const GmVoySeasonRecord& season) {
    // A reference to the player's own Box, so a new record is stored in the player at once.
    Box<UserVoySeasonRecord>& record = user.VoySeasonRecord;
    if (!record || record->regTime < season.startTime) {
        // The old record is dropped first, so that no counts, points or marks of taken rewards
        // carry over into the new season.
        record = nullptr;
        record.Make().seasonId = season.seasonId;
        record->playerId = user.Profile->UserID;
        // This time decides later whether the record still belongs to the present season.
        record->regTime = Now();
    }
    // Updated on each call, even if the caller, like ShowRanking, then only reads the record.
    record->modTime = Now();
    return *record;
}

// Designated initializers must follow the order in which UserMoney declares its fields. Keep that
// order when adding a balance.
UserMoney MoneyOf(const VtDBProfile& profile) {
    return {.gold = profile.Gold,
            .heart = profile.Heart,
            .starJewel = profile.StarJewel,
            .cashFree = profile.Cash_Free,
            .cashPay = profile.Cash_Pay,
            .mPoint = profile.MPoint,
            .dBadge = profile.BadgePoint};
}

// Gives the player the rewards of a voyage or a season, and writes the new items and balances into the reply.
template <class RES>
void HandOver(VtDBUser& user, RES& res, const std::vector<SeasonReward::Item>& items) {
    List<Reward> rewards;
    for (const auto& [itemId, count] : items) rewards.push_back(MakeItemReward(itemId, count));
    // Has to run first: the inventory changes and the balances read below are its results.
    GiveRewards(user, rewards, res.LevelUpInfo.Make());
    const VtPacketInventoryModifiedInfo& changes = *user.Inventory->ModifiedInfo;
    const auto stackOf = [](int32_t itemId, int32_t count) {
        UserStackItem stack;
        stack.itemId = itemId;
        stack.count = count;
        return stack;
    };
    auto& stacks = res.stackItemInventory.Make();
    for (const VtDBItem& stack : changes.AddItemList)
        stacks.added.Set(stack.Item_ID, stackOf(stack.Item_ID, stack.ItemStackCount));
    // For a stack the player already had, the count sent is NewStack, not the amount just given.
    for (const auto& [itemId, change] : changes.UpdateStackList)
        stacks.updated.Set(itemId, stackOf(itemId, change.NewStack));
    for (const VtDBUniqItem& cloth : changes.AddUniqItemList) {
        // Make is called inside the loop, so this part of the reply stays unset when there are no
        // new clothes, and later rounds add to the same object.
        UserDressroomItem& item = res.dressroomItemInventory.Make().added[cloth.Item_UniqueKey];
        item.id = cloth.Item_UniqueKey;
        item.itemId = cloth.Item_ID;
        item.skinColorIdA = cloth.SkinColorIdA;
        item.skinColorIdB = cloth.SkinColorIdB;
    }
    res.money = MoneyOf(*user.Profile);
}

// The reward must have at least one item. SetSail checks this before it draws.
SeasonReward::Item Draw(const SeasonReward& reward) {
    const auto drawn = size_t(VtNetRandom::SelectChance(reward.chances));
    // An index outside the list falls back to the first item. A negative one does too, since the
    // cast to size_t makes it very large.
    return reward.items[drawn < reward.items.size() ? drawn : 0];
}

// For each crew member, adds up the points of the clothes. Returns nullopt if a member is unknown, is listed twice, or
// is the avatar in use.
std::optional<std::vector<int32_t>> RateMembers(const VtDBUser& user, const List<int32_t>& members, int32_t seasonId) {
    // Keeps the order of `members`, because SetSail uses the captain's index from these points on
    // the request's member list.
    std::vector<int32_t> points;
    for (const int32_t avatarId : members) {
        // A crew of 7 and 7 fails on the count, since each id must occur exactly once. An empty
        // crew passes and gives an empty list, which SetSail refuses.
        if (!user.AvatarStorage->AvatarDic.Contains(avatarId) || avatarId == user.AvatarStorage->CurAvatarId ||
            std::ranges::count(members, avatarId) != 1)
            return {};
        int32_t& worth = points.emplace_back();
        // Clothes are matched to a member by the avatar that wears them. Items without a table row
        // add nothing.
        for (const auto& [key, cloth] : user.Inventory->m_InventoryBuffItemDict)
            if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(cloth.Item_ID, false);
                item && cloth.AvatarId == avatarId)
                worth += ExpeditionPoints::OfCloth(*item, seasonId);
    }
    return points;
}

VtCmdResult ShowSeason(const REQ_GET_GM_VOY_SEASON_RECORD& req) {
    return AnswerPlayer<RES_GET_GM_VOY_SEASON_RECORD>(req, [](VtDBUser& user, RES_GET_GM_VOY_SEASON_RECORD& res) {
        // Set before the check, so a null season is both the sign of failure and what the reply
        // holds.
        res.gmVoySeasonRecord = FindSeason(user);
        return res.gmVoySeasonRecord ? SUCCESS : HAB_NOT_ON_SEASON;
    });
}

// Sends the ship out. What it will find is picked at random now, but shown only when the ship is back.
VtCmdResult SetSail(const REQ_GO_VOY_EXPEDITION& req) {
    return AnswerPlayer<RES_GO_VOY_EXPEDITION>(req, [&](VtDBUser& user, RES_GO_VOY_EXPEDITION& res) {
        const Box<GmVoySeasonRecord> season = FindSeason(user);
        // In the last two days of a period the season is still found, but no ship can leave.
        if (!season || Now() >= season->endTime) return HAB_NOT_ON_SEASON;
        // A voyage whose time is up still blocks a new one until ComeBack has cleared it.
        if (user.VoyExpedition) return HAB_ALREADY_ON_EXPLORING;
        const auto points = RateMembers(user, req.members, season->seasonId);
        // Besides limiting the crew's size, this keeps an empty list away from RateCrew.
        if (!points || points->empty() || points->size() > ExpeditionPoints::PetMaxCount) return INVALID_PARAM;
        const ExpeditionPoints::Crew crew = ExpeditionPoints::RateCrew(*points);
        // The crew's points are adjusted to the time left in the season. The adjusted value picks
        // the reward and is what the voyage will earn.
        const int64_t worth =
            ExpeditionPoints::ShortenBySeason(crew.total, ExpeditionKind::Voyage, season->endTime - Now());
        const std::optional<SeasonReward> find = GetSeasonRewardByPoint(ExpeditionKind::Voyage, worth);
        // The captain is an index into the members, and the leader in the request must be that
        // member. This comes before the payment, so a refused crew costs nothing.
        if (crew.total < 1 || req.members[crew.captain] != req.leader || !find || find->items.empty())
            return INVALID_PARAM;
        UserVoySeasonRecord& record = Renew(user, *season);
        // Payment is tried only once the free voyages are used up. With a limit of 3, the voyages
        // at counts 0, 1 and 2 are free, and the next one costs cash.
        if (record.todayECount >= ExpeditionPoints::TodayLimitCount &&
            !PayIfNotFree(*user.Profile, Ref_PriceType::CASH, ExpeditionPoints::ExpeditionCashPrice))
            return NOT_ENOUGH_PRICE;
        ++record.todayECount;

        UserVoyExpedition& voyage = user.VoyExpedition.Make();
        voyage.id = VtKeyGenerator::Instance().NewKey();
        voyage.seasonId = season->seasonId;
        voyage.playerId = user.Profile->UserID;
        voyage.expectEPoint = int32_t(worth);
        voyage.memberList = req.members;
        voyage.leader = req.leader;
        voyage.startTime = Now();
        // A voyage never outlasts its season: one sent an hour before the end comes back within
        // that hour.
        voyage.endTime = std::min(Now() + ExpeditionPoints::GetLength(ExpeditionKind::Voyage), season->endTime);
        voyage.seasonRewardId = find->id;
        // Stored with the voyage, so ComeBack hands over exactly this item and doesn't draw again.
        const SeasonReward::Item found = Draw(*find);
        voyage.rewardItemIdList = {found.itemId};
        voyage.rewardItemCountList = {found.count};
        res.expedition = voyage;
        res.money = MoneyOf(*user.Profile);
        NoteDeed(user, res, Ref_StepType::SEND_VOYAGE_PIONEER);
        return SUCCESS;
    });
}

VtCmdResult ComeBack(const REQ_COMPLETE_VOY_EXPEDITION& req) {
    return AnswerPlayer<RES_COMPLETE_VOY_EXPEDITION>(req, [&](VtDBUser& user, RES_COMPLETE_VOY_EXPEDITION& res) {
        const Box<GmVoySeasonRecord> season = FindSeason(user);
        if (!season || !user.VoyExpedition) return HAB_NOT_ON_EXPLORING;
        // A copy, because the player's voyage is cleared below while its items, members and points
        // are still needed.
        const UserVoyExpedition voyage = *user.VoyExpedition;
        // True only if the ship is called back early. A request with `forced` set after the end
        // counts as a normal return and costs nothing.
        res.forced = Now() < voyage.endTime;
        if (res.forced && !req.forced) return HAB_NOT_YET_COMPLETE_EXPEDITION;
        if (res.forced && !PayIfNotFree(*user.Profile, Ref_PriceType::CASH, ExpeditionPoints::InstantExploreCashPrice))
            return NOT_ENOUGH_PRICE;
        // Cleared only after the payment, so a player who can't pay keeps the voyage. From here
        // on, SetSail accepts a new one.
        user.VoyExpedition = nullptr;
        // If a new season has begun since the ship left, this starts a fresh record. The voyage
        // then adds no points to it, but its item is still handed over.
        UserVoySeasonRecord& record = Renew(user, *season);
        if (voyage.startTime >= season->startTime) {  // a voyage from last season no longer counts
            record.epoint += voyage.expectEPoint;
            ++record.ecount;
            // Adding a bool counts 1 for an early return and 0 otherwise.
            record.forcedCompleteEcount += res.forced;
        }
        HandOver(user, res, {{voyage.rewardItemIdList[0], voyage.rewardItemCountList[0]}});
        res.developPoint = record.epoint;
        res.userVoySeasonRecord = record;
        res.members = voyage.memberList;
        NoteDeed(user, res, Ref_StepType::PUSH_VOYAGE_FINISH);
        NoteDeed(user, res, Ref_StepType::VOYPOINT_SAVE, 0, voyage.expectEPoint);
        return SUCCESS;
    });
}

// The reward for the first place. A local player has no rivals, and so is always first.
std::optional<SeasonReward> FindRankReward(const GmVoySeasonRecord& season) {
    // The reward's range must include place 1: from 1 to 1 fits, as does 1 to 10, but 2 to 10
    // doesn't.
    for (const SeasonReward& reward : GetRankingRewardList(ExpeditionKind::Voyage, season.seasonId))
        if (reward.type == SeasonRewardType::Ranking_Rank_Reward && reward.from <= 1 && reward.to >= 1) return reward;
    return {};
}

VtCmdResult ShowRanking(const REQ_GET_VOY_EPOINTRANK& req) {
    return AnswerPlayer<RES_GET_VOY_EPOINTRANK>(req, [&](VtDBUser& user, RES_GET_VOY_EPOINTRANK& res) {
        const Box<GmVoySeasonRecord> season = FindSeason(user);
        if (!season) return HAB_NOT_ON_SEASON;
        const UserVoySeasonRecord& record = Renew(user, *season);
        res.useRank = req.useRank;
        // An empty list instead of none, so that a player without points also gets a list in the
        // reply.
        res.rankers = List<RankedUserInfo>::Empty();
        // Without points the player is not ranked, and rank and total keep their default values.
        if (record.epoint == 0) return SUCCESS;
        res.myRank = res.total = 1;
        if (const std::optional<SeasonReward> reward = FindRankReward(*season)) res.voySeasonRewardId = reward->id;
        RankedUserInfo& me = res.rankers.emplace_back();
        me.playerId = user.Profile->UserID;
        me.nickname = user.Profile->NickName;
        me.profileUrl = user.Profile->ProfileUrl;
        me.level = user.LevelInfo->UserLevel;
        me.ecount = record.ecount;
        me.epoint = record.epoint;
        me.rank = 1;
        return SUCCESS;
    });
}

// If the season's reward of this type is due, marks it as taken and returns it.
std::optional<SeasonReward> TakeDue(UserVoySeasonRecord& record, const GmVoySeasonRecord& season,
                                    SeasonRewardType type) {
    constexpr ExpeditionKind kind = ExpeditionKind::Voyage;
    if (type == SeasonRewardType::Expedition_Count_Reward) {
        // Each request gives at most one reward. With a next reward from 5 voyages, 4 voyages give
        // nothing; at 5 it is due, and countRewardPoint moves to 5, from where the next search
        // starts.
        const std::vector<SeasonReward> rewards = GetSeasonRewardListByType(kind, season.seasonId, type);
        const SeasonReward* next = FindNextCountReward(rewards, record.countRewardPoint);
        if (!next || record.ecount < next->from) return {};
        record.countRewardPoint = int32_t(next->from);
        return *next;
    }
    if (type == SeasonRewardType::Develop_Reward) {
        const std::optional<SeasonReward> reward = FindDevelopReward(kind, season.seasonId);
        // Given once per season: developRewardPoint is 0 until the reward is taken, and then holds
        // the points the player had.
        if (!reward || record.epoint < reward->from || record.developRewardPoint != 0) return {};
        record.developRewardPoint = record.epoint;
        return reward;
    }
    // Due only between the season's end and the start of the next. After that, FindSeason and
    // Renew give a new season and a new record, so a reward not taken is lost.
    const bool isDue = type == SeasonRewardType::Ranking_Rank_Reward && Now() >= season.endTime && record.epoint > 0;
    // The mark is set only if the reward is due, so asking too early doesn't use it up. The
    // exchange returns the old mark: false the first time, which gives the reward, and true from
    // then on.
    return isDue && !std::exchange(record.isTakeRankReward, true) ? FindRankReward(season) : std::nullopt;
}

VtCmdResult TakeReward(const REQ_GIVE_VOY_SEASON_REWARD& req) {
    return AnswerPlayer<RES_GIVE_VOY_SEASON_REWARD>(req, [&](VtDBUser& user, RES_GIVE_VOY_SEASON_REWARD& res) {
        const Box<GmVoySeasonRecord> season = FindSeason(user);
        if (!season) return HAB_NOT_ON_SEASON;
        UserVoySeasonRecord& record = Renew(user, *season);
        // The number from the request is cast unchecked, but a type that TakeDue doesn't handle
        // gives nullopt, and so the same refusal as a reward that isn't due.
        const std::optional<SeasonReward> reward = TakeDue(record, *season, SeasonRewardType(req.criteriaType));
        if (!reward) return HAB_NOT_REWARD_PERIOD;
        // Gives all items of the reward, unlike a voyage, for which SetSail draws a single one.
        HandOver(user, res, reward->items);
        res.voySeasonRewardId = reward->id;
        // The record already has the mark that TakeDue set, so the game can see that the reward is
        // taken.
        res.userVoySeasonRecord = record;
        return SUCCESS;
    });
}

// As these functions are local to the file, a new handler can be reached only if it is added to
// this list.
const LocalRules rules{ShowSeason, SetSail, ComeBack, ShowRanking, TakeReward};

}  // namespace
