// The voyages of the ship and the trips of the hot-air balloon. A season lasts twelve days. For two more days, players
// can take its rewards. Then the next season begins. Made-up neighbours compete with the players in the ranking.
#include "core/collections/VtKeyGenerator.h"
#include "data/rules/ExpeditionPoints.h"
#include "data/rules/PetMath.h"
#include "data/rules/SeasonRewards.h"
#include "engine/base/Members.h"
#include "generated/data/DBC_HabSeasonInfo.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_VoySeasonInfo.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/expedition.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/Draw.h"
#include "standin/game/goals/Expeditions.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/goals/Prizes.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/DressRoom.h"
#include "standin/game/player/Pets.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"

namespace {

using enum Ref_CmdResult;

// All times are in milliseconds, to match ToUnixMilliseconds.
constexpr int64_t second = 1000, minute = 60 * second, hour = 60 * minute, day = 24 * hour;
constexpr int64_t seasonLength = 12 * day - second;  // ends a second before midnight, still on the 12th day
constexpr int64_t seasonPeriod = 14 * day;
constexpr int64_t countingTime = hour;   // from a season's end until the ranking is known
constexpr int32_t neighbourPoints = 20;  // points for each expedition, multiplied by the neighbour's level

// The templates below take Voyage or Balloon as their `Kind`. Both have the same members, with different values.
struct Voyage {
    static constexpr ExpeditionKind kind = ExpeditionKind::Voyage;
    static constexpr int64_t firstStart = 1'780'066'800'000;  // midnight in Korea, when every season starts
    // These pointers to members let a template reach the right field. For example,
    // info.*Kind::record is userVoySeasonRecord here and userHabSeasonRecord for Balloon.
    static constexpr auto record = &UserInfo::userVoySeasonRecord;
    static constexpr auto expedition = &UserInfo::userVoyExpedition;
    static constexpr auto rewardId = &UserVoyExpedition::seasonRewardId;
    static constexpr Ref_StepType sent = Ref_StepType::SEND_VOYAGE_PIONEER, finished = Ref_StepType::PUSH_VOYAGE_FINISH,
                                  points = Ref_StepType::VOYPOINT_SAVE;
    using SeasonRow = DBC_VoySeasonInfo;
    using Season = GmVoySeasonRecord;
};

struct Balloon {
    static constexpr ExpeditionKind kind = ExpeditionKind::Balloon;
    // The balloon runs three days ahead of the ship. Counted from the start of a voyage season,
    // the balloon's reward days are about days 9 to 11 and the ship's are days 12 to 14, so they
    // don't overlap.
    static constexpr int64_t firstStart = Voyage::firstStart - 3 * day;
    static constexpr auto record = &UserInfo::userHabSeasonRecord;
    static constexpr auto expedition = &UserInfo::userHabExpedition;
    static constexpr auto rewardId = &UserHabExpedition::habSeasonRewardId;
    static constexpr Ref_StepType sent = Ref_StepType::SEND_BALLOON_PIONEER,
                                  finished = Ref_StepType::Push_EXPLORATION_FINISH,
                                  points = Ref_StepType::HABPOINT_SAVE;
    using SeasonRow = DBC_HabSeasonInfo;
    using Season = GmHabSeasonRecord;
};

// Returns the present season's id and times, but not its points.
template <class Kind>
typename Kind::Season SeasonAt(Date now) {
    const int64_t since = now.ToUnixMilliseconds() - Kind::firstStart;
    // Division in C++ rounds toward zero, so 1 is subtracted for a time before firstStart. One day
    // before it, the quotient is 0 and the number becomes -1. Thirty days after it, the number is
    // 2, and that season started on day 28.
    const int64_t number = since / seasonPeriod - (since % seasonPeriod < 0);
    const int64_t seasons = int64_t(Kind::SeasonRow::GetAll().size());
    // Without rows there is no season, and the remainder below would divide by zero.
    if (seasons == 0) throw Refusal{HAB_NOT_ON_SEASON};
    typename Kind::Season season;
    // The table's rows repeat in a cycle. With 5 rows, number 7 takes row 2. Number -1 takes row
    // 4, because 5 is added to make the remainder positive.
    season.seasonId = Kind::SeasonRow::GetAll()[size_t((number % seasons + seasons) % seasons)]->SeasonId;
    season.startTime = season.regTime = Kind::firstStart + number * seasonPeriod;
    season.endTime = season.startTime + seasonLength;
    // This is also the moment when the next season starts. From then on SeasonAt returns the next
    // season, so the old one's rewards can't be taken any more.
    season.rewardEndTime = season.startTime + seasonPeriod;
    season.modTime = now.ToUnixMilliseconds();
    return season;
}

// Returns the player's record of this season. Makes a new record in a new season, and resets todayECount on a new day.
template <class Kind>
UserSeasonRecord& Renew(const RequestContext& context, UserInfo& info) {
    const auto season = SeasonAt<Kind>(context.now);
    auto& kept = info.*Kind::record;
    // The id alone isn't enough, because ids come back when the table's rows repeat. With a single
    // row, every season has the same id, and only regTime shows that the record is old. In a
    // player's record, regTime is when the record was made, not when the season started.
    if (!kept || kept->regTime < season.startTime || kept->seasonId != season.seasonId) {
        // The old record is dropped first, so that no points, counts or marks for taken rewards
        // pass into the new season.
        auto& fresh = (kept = nullptr, kept.Make());
        fresh.seasonId = season.seasonId;
        fresh.playerId = info.profile->playerId;
        fresh.regTime = context.now.ToUnixMilliseconds();
    }
    // This must come before modTime is overwritten. Any call can do the reset, even one that only
    // shows the ranking: later calls on the same day find today's modTime and keep the count.
    if (kept->modTime < StartOfDay(context.now)) kept->todayECount = 0;
    kept->modTime = context.now.ToUnixMilliseconds();
    return *kept;
}

// Works out a neighbour's points. Neighbours make a trip every few hours, and more often at higher levels.
template <class Kind>
RankedUserInfo RankNeighbour(const RequestContext& context, const Text& playerId, const GmSeasonRecord& season) {
    RankedUserInfo ranked;
    if (const std::optional<UserProfile> profile = FindProfile(context, playerId)) CopyTo(ranked, *profile);
    // The time stops at the season's end, so that neighbours gain no more points during the reward
    // days.
    const int64_t elapsed = std::min(context.now.ToUnixMilliseconds(), season.endTime) - season.startTime;
    // A trip takes 12 hours, less 10 minutes for each level. At level 30 that is 7 hours, so after
    // 72 hours the neighbour has made 10 trips and has 10 * 30 * 20 = 6000 points. Nothing is
    // stored, because the result depends only on the time and the level.
    ranked.ecount = int32_t(elapsed / (12 * hour - ranked.level * 10 * minute));
    ranked.epoint = int64_t(ranked.ecount) * ranked.level * neighbourPoints;
    return ranked;
}

// Everybody who has points this season, the best first.
template <class Kind>
List<RankedUserInfo> RankAll(const RequestContext& context) {
    const auto season = SeasonAt<Kind>(context.now);
    List<RankedUserInfo> all = List<RankedUserInfo>::Empty();
    for (const Text& playerId : GetNeighbours()) all.push_back(RankNeighbour<Kind>(context, playerId, season));
    for (const auto& [id, player] : context.players.All()) {
        // Made-up players are left out here, because the loop above has already ranked the
        // neighbours.
        if (!player.info || IsMadeUp(player.playerId)) continue;
        const auto& record = *player.info.*Kind::record;
        // A player who hasn't been back since an earlier season still has the old record, since
        // Renew runs only for the player who makes a request. This is the same test as in Renew,
        // and the two must stay alike.
        if (!record || record->regTime < season.startTime || record->seasonId != season.seasonId) continue;
        RankedUserInfo& ranked = all.emplace_back();
        CopyTo(ranked, *player.info->profile);
        ranked.ecount = record->ecount;
        ranked.epoint = record->epoint;
    }
    // Players without points are removed before the ranks are given, so the size of this list is
    // the total that StandingOf uses.
    std::erase_if(all, [](const RankedUserInfo& ranked) { return ranked.epoint == 0; });
    std::ranges::stable_sort(all, std::greater(), &RankedUserInfo::epoint);
    // Equal points still give different ranks: 500, 500 and 300 become 1, 2 and 3. The stable sort
    // keeps equals in the order in which they were added, so neighbours come before players.
    for (size_t i = 0; i < all.size(); ++i) all[i].rank = int64_t(i) + 1;
    return all;
}

// Like SeasonAt, but with the points of all players.
template <class Kind>
typename Kind::Season CurrentSeason(const RequestContext& context) {
    auto season = SeasonAt<Kind>(context.now);
    // The neighbours' points count too, so the season's total also grows while no player is
    // active.
    for (const RankedUserInfo& ranked : RankAll<Kind>(context)) season.developPoint += ranked.epoint;
    return season;
}

struct Standing {
    int64_t rank = 0, total = 0;              // the rank is 0 for a player without points
    std::optional<SeasonReward> reward = {};  // the first reward that covers this rank; nobody gets several
};

template <class Kind>
Standing StandingOf(const RequestContext& context, const List<RankedUserInfo>& rankers, int32_t seasonId) {
    const auto mine = std::ranges::find(rankers, context.player.playerId, &RankedUserInfo::playerId);
    Standing standing{.total = int64_t(rankers.size())};
    // Leaving here also keeps the division below from meeting a total of 0.
    if (mine == rankers.end()) return standing;
    standing.rank = mine->rank;
    for (const SeasonReward& reward : GetRankingRewardList(Kind::kind, seasonId)) {
        const bool isPlace = reward.type == SeasonRewardType::Ranking_Rank_Reward;
        // The division rounds down. Rank 3 of 40 is 7 percent, rank 1 of 200 is 0 percent, and the
        // last rank is always 100 percent.
        const int64_t percent = standing.rank * 100 / standing.total;
        // The limits from and to are places for one type of reward and percentages for the other.
        // Both ends are included, and the order of the list decides if several rewards fit.
        if (isPlace ? reward.from <= standing.rank && standing.rank <= reward.to
                    : reward.from <= percent && percent <= reward.to) {
            standing.reward = reward;
            break;
        }
    }
    return standing;
}

// Sends out a crew, and picks the random items that it will bring back. The reply already contains these items.
template <class Kind, class RES, class Member>
void SetOut(RequestContext& context, RES& res, const List<Member>& members, int64_t points) {
    UserInfo& info = InfoOf(context);
    const auto season = SeasonAt<Kind>(context.now);
    const int64_t now = context.now.ToUnixMilliseconds();
    // During the reward days no crew can leave, though one that is still away can come back.
    RefuseUnless(now < season.endTime, HAB_NOT_ON_SEASON);
    auto& running = info.*Kind::expedition;
    // A finished trip also counts as running until ComeBack clears it, so its finds must be
    // collected before the next departure.
    RefuseUnless(!running, HAB_ALREADY_ON_EXPLORING);
    points = ExpeditionPoints::ShortenBySeason(points, Kind::kind, season.endTime - now);
    // The points are already shortened to the time that is left, so a late departure may find a
    // lesser reward.
    const std::optional<SeasonReward> find = GetSeasonRewardByPoint(Kind::kind, points);
    // Draw picks an index from the chances, and the same index then selects the item. The two
    // lists must therefore be equally long.
    Require(find && !find->items.empty() && find->items.size() == find->chances.size());
    // Renew must run before todayECount is read, or yesterday's trips would count against today's
    // limit.
    UserSeasonRecord& record = Renew<Kind>(context, info);
    const size_t found = Draw(find->chances);
    // The count is that of the trips before this one. With a limit of 3, the first three trips of
    // a day are free, and the fourth finds a count of 3 and costs cash. The charge comes before
    // any change to the count or the expedition, so a refusal leaves both as they were.
    if (record.todayECount >= ExpeditionPoints::TodayLimitCount)
        Charge(*info.gameData, Ref_PriceType::CASH, ExpeditionPoints::ExpeditionCashPrice);

    ++record.todayECount;
    auto& expedition = running.Make();
    expedition.id = VtKeyGenerator::Instance().NewKey();
    expedition.seasonId = season.seasonId;
    expedition.playerId = info.profile->playerId;
    // The points are fixed at departure. ComeBack adds this number and doesn't rate the crew
    // again.
    expedition.expectEPoint = int32_t(points);
    expedition.memberList = members;
    expedition.startTime = now;
    // The crew is back by the season's end, so that the trip's points can still count in the ranking.
    expedition.endTime = std::min(now + ExpeditionPoints::GetLength(Kind::kind), season.endTime);
    expedition.*Kind::rewardId = find->id;
    expedition.rewardItemIdList = {find->items[found].itemId};
    expedition.rewardItemCountList = {find->items[found].count};
    res.expedition = expedition;
    res.money = GetMoney(*info.gameData);
    Note(context, Kind::sent);
}

// Gives the player items, and puts the changed inventory into the reply.
template <class RES>
void HandOver(RequestContext& context, RES& res, const std::vector<SeasonReward::Item>& items) {
    UserInfo& info = InfoOf(context);
    std::vector<Reward> rewards;
    for (const auto& [itemId, count] : items) rewards.push_back(ToReward(itemId, count));
    // All items go through one bag and one set of clothes changes, so a single Commit at the end
    // covers them together.
    Bag bag(info);
    ClothesChanges clothes;
    for (const Reward& reward : rewards) GivePrize(context, reward, bag, clothes);
    res.stackItemInventory = bag.Commit();
    res.dressroomItemInventory = clothes;
    res.money = GetMoney(*info.gameData);
}

template <class Kind, class RES>
void ComeBack(RequestContext& context, RES& res, bool isForced) {
    UserInfo& info = InfoOf(context);
    auto& running = info.*Kind::expedition;
    RefuseUnless(bool(running), HAB_NOT_ON_EXPLORING);
    const int64_t now = context.now.ToUnixMilliseconds();
    // Only a return before endTime costs cash, and it must be asked for with isForced. When the
    // trip is over, isForced changes nothing. The charge comes before the expedition is cleared,
    // so a refused charge leaves the crew on its way.
    const bool isEarly = now < running->endTime;
    RefuseUnless(!isEarly || isForced, HAB_NOT_YET_COMPLETE_EXPEDITION);
    if (isEarly) Charge(*info.gameData, Ref_PriceType::CASH, ExpeditionPoints::InstantExploreCashPrice);

    // A copy is needed, because the next line discards the original, and the points and finds are
    // still to be handed out.
    const auto expedition = *running;
    running = nullptr;
    UserSeasonRecord& record = Renew<Kind>(context, info);
    const auto season = SeasonAt<Kind>(context.now);
    // If the trip began in an earlier season, Renew has just made a new record. The player still
    // gets the finds, but the trip adds nothing to the new season.
    if (expedition.startTime >= season.startTime) {  // the record includes only this season's expeditions
        // A season ends at 23:59:59 and the ranking is final an hour later. A crew that is
        // welcomed at 00:30 still gets its points. At 01:30 only the number of trips goes up,
        // which can still earn a reward for the count.
        const bool isCounted = now >= season.endTime + countingTime;
        if (!isCounted) record.epoint += expedition.expectEPoint;  // the season's ranking isn't final yet
        ++record.ecount;
        record.forcedCompleteEcount += isEarly;
    }
    std::vector<SeasonReward::Item> finds;
    for (size_t i = 0; i < expedition.rewardItemIdList.size(); ++i)
        finds.push_back({expedition.rewardItemIdList[i], expedition.rewardItemCountList[i]});
    HandOver(context, res, finds);
    // Tells whether the return was really early and paid for, not what the request asked for.
    res.forced = isEarly;
    // Worked out after the record has changed, so the total includes the points of this trip.
    res.developPoint = CurrentSeason<Kind>(context).developPoint;
    Note(context, Kind::finished);
    Note(context, Kind::points, 0, expedition.expectEPoint);
}

// Gives a reward of the season. Returns the reward's id.
template <class Kind, class RES>
int32_t TakeReward(RequestContext& context, RES& res, int32_t criteriaType) {
    UserInfo& info = InfoOf(context);
    const auto season = CurrentSeason<Kind>(context);
    UserSeasonRecord& record = Renew<Kind>(context, info);
    // The number comes straight from the request. The last branch refuses values that are none of
    // the known types.
    const auto type = SeasonRewardType(criteriaType);
    std::optional<SeasonReward> reward;
    if (type == SeasonRewardType::Expedition_Count_Reward) {
        const std::vector<SeasonReward> rewards = GetSeasonRewardListByType(Kind::kind, season.seasonId, type);
        // The record's countRewardPoint holds the threshold of the last reward taken, so these
        // rewards are taken one by one. With thresholds of 5 and 10, a player who has taken the
        // first needs 10 trips for the second.
        const SeasonReward* next = FindNextCountReward(rewards, record.countRewardPoint);
        RefuseUnless(next && record.ecount >= next->from, HAB_NOT_REWARD_PERIOD);
        reward = *next;
    } else if (type == SeasonRewardType::Develop_Reward) {
        reward = FindDevelopReward(Kind::kind, season.seasonId);
        // All players share this goal, but a player must have finished at least one trip this
        // season to take the reward. A developRewardPoint of 0 means that it isn't taken yet.
        RefuseUnless(
            reward && season.developPoint >= reward->from && record.ecount > 0 && record.developRewardPoint == 0,
            HAB_NOT_REWARD_PERIOD);
    } else {
        Require(type == SeasonRewardType::Ranking_Rank_Reward || type == SeasonRewardType::Ranking_Percent_reward);
        // From this moment ComeBack adds no more points to the season, so the rank can't change
        // after its reward is taken. The one mark isTakeRankReward covers both ranking types, so a
        // player gets only one of them.
        RefuseUnless(context.now.ToUnixMilliseconds() >= season.endTime + countingTime && !record.isTakeRankReward,
                     HAB_NOT_REWARD_PERIOD);
        reward = StandingOf<Kind>(context, RankAll<Kind>(context), season.seasonId).reward;
        // The player's rank decides which reward it is. The request must name the same type, or it
        // is refused.
        RefuseUnless(reward && reward->type == type, HAB_NOT_REWARD_PERIOD);
    }
    HandOver(context, res, reward->items);
    // The reward is marked as taken only after HandOver. If HandOver refuses, the player can still take the reward
    // later.
    if (type == SeasonRewardType::Expedition_Count_Reward)
        record.countRewardPoint = int32_t(reward->from);
    else if (type == SeasonRewardType::Develop_Reward)
        record.developRewardPoint = season.developPoint;
    else
        record.isTakeRankReward = true;
    return reward->id;
}

// Fills in the fields that both ranking replies share. The reward's id is returned, because the
// two replies store it under different names, and 0 means that the rank earns nothing.
template <class Kind, class RES>
int32_t Rank(RequestContext& context, RES& res) {
    Renew<Kind>(context, InfoOf(context));
    res.rankers = RankAll<Kind>(context);
    const Standing standing = StandingOf<Kind>(context, res.rankers, SeasonAt<Kind>(context.now).seasonId);
    res.myRank = standing.rank;
    res.total = standing.total;
    return standing.reward ? standing.reward->id : 0;
}

template <class Member>
void RequireCrew(const List<Member>& members, size_t least) {
    Require(members.size() >= least && members.size() <= ExpeditionPoints::PetMaxCount);
    // A set drops duplicates, so members 7 and 7 give a size of 1 instead of 2 and fail. Otherwise
    // one member's points could count twice.
    Require(std::set(members.begin(), members.end()).size() == members.size());
}

// The voyage

GoVoyExpeditionRes SetSail(RequestContext& context, const GoVoyExpeditionReq& req) {
    const UserInfo& info = InfoOf(context);
    const int32_t seasonId = SeasonAt<Voyage>(context.now).seasonId;
    RequireCrew(req.members, 1);
    std::vector<int32_t> points;
    for (const int32_t avatarId : req.members) {
        Require(ListRestingAvatars(context.player).Contains(avatarId));
        // Each member gets an entry, even one who wears nothing and is worth 0. The points thus
        // stay in the order of req.members, which crew.captain relies on below.
        int32_t& worth = points.emplace_back();
        for (const auto& [key, cloth] : info.dressroomItems)
            if (cloth.avatarId == avatarId) worth += ExpeditionPoints::OfCloth(RequireItem(cloth.itemId), seasonId);
    }
    const ExpeditionPoints::Crew crew = ExpeditionPoints::RateCrew(points);
    // The server works out the captain itself, and the request must name the same one.
    Require(crew.total > 0 && req.members[crew.captain] == req.leaderAvata);
    GoVoyExpeditionRes res;
    SetOut<Voyage>(context, res, req.members, crew.total);
    // Only voyages have a leader, so the shared SetOut doesn't set it. It must be set both in the
    // reply and in the player's own expedition.
    res.expedition->leader = InfoOf(context).userVoyExpedition->leader = req.leaderAvata;
    return res;
}

CompleteVoyExpeditionRes WelcomeShip(RequestContext& context, const CompleteVoyExpeditionReq& req) {
    CompleteVoyExpeditionRes res;
    // The crew must be read before ComeBack, which clears the expedition. Without an expedition
    // the list stays unset, and ComeBack refuses the request.
    if (const auto& expedition = InfoOf(context).userVoyExpedition) res.members = expedition->memberList;
    ComeBack<Voyage>(context, res, req.forced);
    res.userVoySeasonRecord = InfoOf(context).userVoySeasonRecord;
    return res;
}

GetVoyEPointRankRes GetVoyageRanking(RequestContext& context, const GetVoyEPointRankReq& req) {
    GetVoyEPointRankRes res;
    res.voySeasonRewardId = Rank<Voyage>(context, res);
    res.useRank = req.useRank;
    return res;
}

GiveVoySeasonRewardRes TakeVoyageReward(RequestContext& context, const GiveVoySeasonRewardReq& req) {
    GiveVoySeasonRewardRes res;
    res.voySeasonRewardId = TakeReward<Voyage>(context, res, req.criteriaType);
    res.userVoySeasonRecord = InfoOf(context).userVoySeasonRecord;
    return res;
}

GetGmVoySeasonRecordRes GetVoyageSeason(RequestContext& context, const GetGmVoySeasonRecordReq&) {
    GetGmVoySeasonRecordRes res;
    res.gmVoySeasonRecord = CurrentSeason<Voyage>(context);
    return res;
}

// The balloon

GoHabExpeditionRes TakeOff(RequestContext& context, const GoHabExpeditionReq& req) {
    UserInfo& info = InfoOf(context);
    // This comes first, so that the checks below see the pets as it leaves them.
    LookAfterPets(context);
    const int32_t seasonId = SeasonAt<Balloon>(context.now).seasonId;
    // RequireCrew would stop an empty crew too, but this check gives the reply its own result
    // code.
    RefuseUnless(!req.members.empty(), HAB_MEMBER_NOT_EXIST_PETS);
    RequireCrew(req.members, ExpeditionPoints::PetMinCount);
    int64_t points = 0;
    for (const int64_t petUid : req.members) {
        const UserPetInfo* pet = info.userPetInfo.Find(petUid);
        RefuseUnless(pet && !pet->isTemp, HAB_MEMBER_NOT_OWNED_PETS);
        RefuseUnless(!pet->isEquip, HAB_MEMBER_PET_IS_EQUIPED);
        RefuseUnless(!pet->isTakePartHE, HAB_MEMBER_PET_ON_EXPLORING);
        RefuseUnless(pet->petGFPoint > AngryPetPoints, HAB_MEMBER_PET_NOT_ENOUGH_GF);
        const Row<DBC_PetData> kind = DBC_PetData::GetData(pet->petId, false);
        Require(kind);
        const int32_t level = GetPetLevel(pet->petExp, kind->PetGrade, pet->evolutionStep).level;
        points +=
            ExpeditionPoints::OfPet({pet->petId, kind->PetGrade, pet->evolutionStep, level, pet->petGFPoint}, seasonId);
    }
    GoHabExpeditionRes res;
    SetOut<Balloon>(context, res, req.members, points);
    // The pets are marked only after SetOut, which can still refuse the trip. Marked earlier, they
    // would count as travelling without an expedition. Find can't return null here, because the
    // loop above has checked each pet.
    for (const int64_t petUid : req.members) info.userPetInfo.Find(petUid)->isTakePartHE = true;
    return res;
}

CompleteHabExpeditionRes WelcomeBalloon(RequestContext& context, const CompleteHabExpeditionReq& req) {
    UserInfo& info = InfoOf(context);
    // Copied before ComeBack discards the expedition, because the pets must be released
    // afterwards.
    const List<int64_t> members = info.userHabExpedition ? info.userHabExpedition->memberList : List<int64_t>();
    CompleteHabExpeditionRes res;
    ComeBack<Balloon>(context, res, req.forced);
    res.userHabSeasonRecord = info.userHabSeasonRecord;
    res.members = List<UserPetInfo>::Empty();
    for (const int64_t petUid : members)
        if (UserPetInfo* pet = info.userPetInfo.Find(petUid)) {
            // The mark is cleared before the pet is copied into the reply, so the reply shows it
            // as free again. A pet that the player no longer has is skipped.
            pet->isTakePartHE = false;
            res.members.push_back(*pet);
        }
    return res;
}

GetHabEPointRankRes GetBalloonRanking(RequestContext& context, const GetHabEPointRankReq&) {
    GetHabEPointRankRes res;
    res.habSeasonRewardId = Rank<Balloon>(context, res);
    return res;
}

GiveHabSeasonRewardRes TakeBalloonReward(RequestContext& context, const GiveHabSeasonRewardReq& req) {
    GiveHabSeasonRewardRes res;
    res.habSeasonRewardId = TakeReward<Balloon>(context, res, req.criteriaType);
    res.userHabSeasonRecord = InfoOf(context).userHabSeasonRecord;
    return res;
}

GetGmHabSeasonRecordRes GetBalloonSeason(RequestContext& context, const GetGmHabSeasonRecordReq&) {
    GetGmHabSeasonRecordRes res;
    res.gmHabSeasonRecord = CurrentSeason<Balloon>(context);
    return res;
}

const Rules rules{SetSail, WelcomeShip,    GetVoyageRanking,  TakeVoyageReward,  GetVoyageSeason,
                  TakeOff, WelcomeBalloon, GetBalloonRanking, TakeBalloonReward, GetBalloonSeason};

}  // namespace

// SeasonAt throws a refusal if its table is empty. Each table is therefore checked first, and a
// missing one leaves only its own season out of the login reply.
void AddSeasons(RequestContext& context, Login2Res& res) {
    if (!DBC_VoySeasonInfo::GetAll().empty()) {
        Renew<Voyage>(context, InfoOf(context));
        res.gmVoySeasonRecord = CurrentSeason<Voyage>(context);
    }
    if (!DBC_HabSeasonInfo::GetAll().empty()) {
        Renew<Balloon>(context, InfoOf(context));
        res.gmHabSeasonRecord = CurrentSeason<Balloon>(context);
    }
}
