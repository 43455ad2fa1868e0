/*
 * Moves quests, achievements and daily missions forward, and offers or withdraws them as level,
 * date and earlier goals allow. Note and NoteRepeated report a single deed, while UpdateGoals
 * compares the player's whole state with the goals. They pass an Advance function down through
 * AdvanceAll or AdvanceQuests to AdvanceRecord, which writes the new count and state into the
 * record. Changed records are also collected in context.changes. UpdateGoals first drops and
 * offers goals and measures last, so that a goal offered in a call is also measured in it.
 */
#include "standin/game/goals/Goals.h"

#include <random>

#include "core/settings/VtServerConstants.h"
#include "data/rules/CraftMath.h"
#include "data/rules/LevelLimits.h"
#include "data/rules/StepProgress.h"
#include "data/store/VtGameDataMgr.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_DailyMissionBoard.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/data/DBC_DailyMissionRewardTable.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Type_QuestType.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "generated/net/requestboard.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/Belongings.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"
#include "standin/game/trade/Promotions.h"

DESCRIBE(GoalRecord, void, FIELD(pastQuests), FIELD(comingAchievements), FIELD(lastGold), FIELD(returnEndTime))

namespace {

constexpr int32_t mostSteps = 3;  // the highest number of steps in a quest

// A function that updates the progress of one step. Returns false if the progress hasn't changed.
using Advance = std::function<bool(StepProgress& step, const StepGoal& goal)>;

// Returns the count to show for a step. A complete step shows the goal's count, even if the player has done more.
int64_t ShownValue(const StepProgress& step, const StepGoal& goal) {
    // With a goal of 5, a complete step with a value of 7 shows 5, and an incomplete one with 4
    // shows 4. A goal's count of 0 shows as 1 when complete.
    return step.isComplete ? std::max<int64_t>(goal.count, 1) : step.value;
}

// Advances the record of a step, an achievement or a mission. `value` is the record's count.
template <class Record>
bool AdvanceRecord(Record& record, int64_t& value, const std::optional<StepGoal>& goal, const Advance& advance) {
    // A record in any state other than STATE_PROGRESSING enters as complete, so the function can
    // tell that it was finished earlier.
    StepProgress progress{value, record.state != Record::STATE_PROGRESSING};
    if (!goal || !advance(progress, *goal)) return false;
    // Stores the shown count, not the raw one, so anything done beyond the goal is dropped here.
    value = ShownValue(progress, *goal);
    if (progress.isComplete) record.state = Record::STATE_COMPLETED;
    return true;
}

// Turns a missing row into an empty goal, which makes AdvanceRecord leave the record alone.
template <class Table>
std::optional<StepGoal> GoalOf(Row<Table> row) {
    return row ? std::optional(GoalOf(*row)) : std::nullopt;
}

bool AdvanceStep(const RequestContext& context, UserQuestStep& step, const Advance& advance) {
    if (!AdvanceRecord(step, step.val, GoalOf(context, step), advance)) return false;
    // Only a real change renews the time, since AdvanceRecord has returned false otherwise.
    step.modTime = context.now.ToUnixMilliseconds();
    return true;
}

// Derives the quest's state from its steps alone. all_of is true for an empty list, so a quest
// without steps would come out as completed. AdvanceQuest never calls this for such a quest,
// because no step of it can change.
void UpdateState(UserQuest& quest) {
    const bool isComplete = std::ranges::all_of(
        quest.userQuestSteps, [](const UserQuestStep& step) { return step.state == UserQuestStep::STATE_COMPLETED; });
    quest.state = isComplete ? UserQuest::STATE_COMPLETED : UserQuest::STATE_PROGRESSING;
}

bool AdvanceQuest(const RequestContext& context, UserQuest& quest, const Advance& advance) {
    // UpdateState knows only two states and would turn a rewarded quest back into a completed one,
    // so rewarded quests must stop here.
    if (quest.state == UserQuest::STATE_REWARDED) return false;
    bool hasChanged = false;
    // The |= doesn't stop at the first success: one deed may advance several steps of the same
    // quest.
    for (UserQuestStep& step : quest.userQuestSteps) hasChanged |= AdvanceStep(context, step, advance);
    if (hasChanged) UpdateState(quest);
    return hasChanged;
}

bool AdvanceAchievement(UserAchievement& achievement, const Advance& advance) {
    const Row<DBC_AchieveInfoTable> row = DBC_AchieveInfoTable::GetData(achievement.achieveId, false);
    return AdvanceRecord(achievement, achievement.progressValue, GoalOf(row), advance);
}

bool AdvanceMission(UserDailyMissionStep& mission, const Advance& advance) {
    const Row<DBC_DailyMissionInfoTable> row = DBC_DailyMissionInfoTable::GetData(mission.missionId, false);
    return AdvanceRecord(mission, mission.val, GoalOf(row), advance);
}

void AdvanceQuests(RequestContext& context, const Advance& advance) {
    for (auto& [questId, quest] : context.player.info->quests)
        if (AdvanceQuest(context, quest, advance)) context.changes.changeQuest.Set(questId, quest);
}

void AdvanceAll(RequestContext& context, const Advance& advance) {
    AdvanceQuests(context, advance);
    UserAchievementInfo& achievements = context.player.achievements.Make();
    // Achievements that aren't offered yet gather progress too, so earlier deeds count once they
    // are offered. They don't go into context.changes until OfferAchievements moves them.
    for (auto& [id, achievement] : context.player.Own<GoalRecord>().comingAchievements)
        AdvanceAchievement(achievement, advance);
    // Collects the ids and removes them after the loop, so that the map doesn't change while the
    // loop walks through it.
    List<int32_t> completed;
    for (auto& [id, achievement] : achievements.processingUserAchievementMap) {
        if (!AdvanceAchievement(achievement, advance)) continue;
        context.changes.changeAchieve.Set(id, achievement);
        if (achievement.state != UserAchievement::STATE_COMPLETED) continue;
        // From here on, the achievement is in the completed map, which this function doesn't
        // advance. Its count stays as it is now.
        achievements.completedUserAchievementMap.Set(id, achievement);
        completed.push_back(id);
    }
    for (const int32_t id : completed) achievements.processingUserAchievementMap.Remove(id);

    // The missions come last, so this early return skips nothing else.
    if (!context.player.dailyMission) return;
    for (auto& [id, mission] : context.player.dailyMission->userDailyMissionSteps) {
        if (!AdvanceMission(mission, advance)) continue;
        UserDailyMissionInfo& changes = context.changes.changeDailyMissionInfo.Make();
        // The day's own record goes along with each changed step, so the changes say which day the
        // steps belong to.
        changes.userDailyMission = context.player.dailyMission->userDailyMission;
        changes.userDailyMissionSteps.Set(id, mission);
    }
}

// Whether a time lies between two limits, which are texts from the tables, in UTC. An empty text sets no limit.
bool IsWithin(const Text& start, const Text& end, Date now) {
    const std::optional<Date> from = Date::Parse(start), until = Date::Parse(end);
    // Both limits are inclusive: a time equal to the start or the end still lies within.
    return (!from || *from <= now) && (!until || now <= *until);
}

bool CanBegin(const RequestContext& context, const DBC_QuestInfoTable& row) {
    const UserInfo& info = *context.player.info;
    const Dict<int32_t, int32_t>& past = context.player.Own<GoalRecord>().pastQuests;
    // A quest is offered only once: neither one that the player has now nor one in the record of
    // past quests can begin again, unless its entry is removed, as DropQuestsOfLastReturn does.
    if (info.quests.Contains(row.QuestId) || past.Contains(row.QuestId)) return false;
    // pastQuests maps a quest's id to a state. Being listed isn't enough for the earlier quest:
    // its state must be STATE_END. A ReqQuestId of 0 means that no earlier quest is needed.
    const int32_t* before = past.Find(row.ReqQuestId);
    if (row.ReqQuestId != 0 && (!before || *before != UserQuest::STATE_END)) return false;
    if (row.QuestType == Type_QuestType::RETENTIONQUEST && info.gameData->retentionType == 0) return false;
    return IsWithinLimits(info.gameData->level, row.ReqMinLv, row.ReqMaxLv) &&
           IsWithin(row.LimitTimeStart, row.LimitTimeEnd, context.now) &&
           IsWithinLimits(GetAffectionLevel(info, row.ReqNpcId), row.ReqNpcGFMinLv, row.ReqNpcGFMaxLv);
}

// Removes the quests that can no longer be finished. The game removes them, too.
void DropExpiredQuests(RequestContext& context) {
    Dict<int32_t, UserQuest>& quests = context.player.info->quests;
    List<int32_t> expired;
    for (const auto& [questId, quest] : quests)
        if (IsExpired(context, quest)) expired.push_back(questId);
    // OfferQuests doesn't bring these back, because CanBegin checks the same end time.
    for (const int32_t questId : expired) quests.Remove(questId);
}

// Removes a returning player's quests when the welcome event ends or begins again.
void DropQuestsOfLastReturn(RequestContext& context) {
    GoalRecord& record = context.player.Own<GoalRecord>();
    const int64_t endTime = context.player.Own<PromotionRecord>().welcomeEndTime;
    // Stores the new end time and compares it with the old one in a single step, so only the first
    // call after a change sees a new return.
    const bool isNewReturn = std::exchange(record.returnEndTime, endTime) != endTime;
    // Goes on in two cases: a new return, or a retentionType of 0. In the second case the quests
    // go but their past entries stay. That case runs on each call, and finds nothing to remove
    // once the quests are gone.
    if (!isNewReturn && context.player.info->gameData->retentionType != 0) return;
    for (const Row<DBC_QuestInfoTable> row : DBC_QuestInfoTable::GetAll()) {
        if (row->QuestType != Type_QuestType::RETENTIONQUEST) continue;
        context.player.info->quests.Remove(row->QuestId);
        if (isNewReturn) record.pastQuests.Remove(row->QuestId);  // offers the quest again
    }
}

void OfferQuests(RequestContext& context) {
    Dict<int32_t, UserQuest>& quests = context.player.info->quests;
    for (const Row<DBC_QuestInfoTable> row : DBC_QuestInfoTable::GetAll())
        if (CanBegin(context, *row))
            context.changes.changeQuest.Set(row->QuestId, quests.Set(row->QuestId, MakeQuest(context, row->QuestId)));
}

// Offers quests to players who have played before. Marks the quests as read, so that no villager visits because of
// them.
void OfferReadQuests(RequestContext& context) {
    OfferQuests(context);
    // This covers all the quests that the player has, not just those offered a line earlier.
    for (auto& [questId, quest] : context.player.info->quests) quest.readState = UserQuest::READ_STATE;
}
// Nothing here uses these two objects by name. Constructing them ties the function to the Known
// and Rich accounts.
const StartsWith first(Account::Known, OfferReadQuests), more(Account::Rich, OfferReadQuests);

UserAchievement MakeAchievement(const DBC_AchieveInfoTable& row) {
    UserAchievement achievement;
    achievement.achieveId = achievement.progressId = row.AchieveId;
    achievement.stepType = int32_t(row.StepType);
    achievement.targetValue = row.Value2;
    return achievement;
}

// Gives each achievement that is in none of the player's four maps a record among the coming ones,
// and moves it on once its conditions hold. An achievement thus goes from coming to processing or
// completed, and is skipped here afterwards.
void OfferAchievements(RequestContext& context) {
    UserAchievementInfo& all = context.player.achievements.Make();
    Dict<int32_t, UserAchievement>& coming = context.player.Own<GoalRecord>().comingAchievements;
    for (const Row<DBC_AchieveInfoTable> row : DBC_AchieveInfoTable::GetAll()) {
        const int32_t id = row->AchieveId;
        if (all.processingUserAchievementMap.Contains(id) || all.completedUserAchievementMap.Contains(id) ||
            all.rewardedUserAchievementMap.Contains(id) || all.endedUserAchievementMap.Contains(id))
            continue;
        UserAchievement* achievement = coming.Find(id);
        // An existing record is kept, since it may hold progress that AdvanceAll has counted while
        // the achievement was waiting.
        if (!achievement) achievement = &coming.Set(id, MakeAchievement(*row));
        // The earlier achievement must be rewarded, not merely completed. Until then, this one
        // stays among the coming ones and is tried again on the next call.
        if ((row->ReqAchieveId != 0 && !all.rewardedUserAchievementMap.Contains(row->ReqAchieveId)) ||
            !IsWithin(row->LimitTimeStart, row->LimitTimeEnd, context.now))
            continue;
        // The goal may have been reached while waiting. Such an achievement goes straight to the
        // completed map, because AdvanceAll would find nothing left to advance in it.
        const bool isComplete = achievement->state == UserAchievement::STATE_COMPLETED;
        (isComplete ? all.completedUserAchievementMap : all.processingUserAchievementMap).Set(id, *achievement);
        context.changes.changeAchieve.Set(id, *achievement);
        // This must stay last, because `achievement` points into the map from which the entry is
        // removed.
        coming.Remove(id);
    }
}

void EndAchievements(RequestContext& context) {
    // Relies on OfferAchievements, which runs earlier in UpdateGoals and makes this object.
    UserAchievementInfo& all = *context.player.achievements;
    List<int32_t> ended;
    for (auto& [id, achievement] : all.processingUserAchievementMap) {
        const Row<DBC_AchieveInfoTable> row = DBC_AchieveInfoTable::GetData(id, false);
        // The empty start leaves only the end to check. An achievement whose row is missing from
        // the table ends too. Completed ones aren't in this map, so they outlast the time limit.
        if (row && IsWithin(Text(), row->LimitTimeEnd, context.now)) continue;
        achievement.state = UserAchievement::STATE_END;
        all.endedUserAchievementMap.Set(id, achievement);
        ended.push_back(id);
    }
    for (const int32_t id : ended) all.processingUserAchievementMap.Remove(id);
}

// Whether the player has outgrown a mission: there are enough missions of the same type for higher levels.
bool IsOutgrown(const DBC_DailyMissionInfoTable& mission, const std::vector<Row<DBC_DailyMissionInfoTable>>& open) {
    // At most the six highest missions of a type remain. With one mission for each level from 1 to
    // 8, the one for level 2 has six above it and is outgrown, while the one for level 3 has five
    // and stays. Where levels are equal, the MissionId decides, so ties can't keep more than six.
    constexpr ptrdiff_t choice = 6;
    return std::ranges::count_if(open, [&](Row<DBC_DailyMissionInfoTable> other) {
               return other->MissionType == mission.MissionType &&
                      std::pair(other->ReqLevel, other->MissionId) > std::pair(mission.ReqLevel, mission.MissionId);
           }) >= choice;
}

// Lists the missions that suit the player's level, in the order in which DealMissions tries them. The order changes
// each day, but essential missions always come first.
std::vector<Row<DBC_DailyMissionInfoTable>> ShuffleMissions(int32_t level, int64_t day) {
    std::vector<Row<DBC_DailyMissionInfoTable>> open, missions;
    for (const Row<DBC_DailyMissionInfoTable> row : DBC_DailyMissionInfoTable::GetAll())
        if (row->IsShow && !row->IsTestData && row->ReqLevel <= level) open.push_back(row);
    // Compares only with missions that are open at this level. Otherwise, missions that the player
    // can't get yet would push out those that fit.
    std::ranges::copy_if(open, std::back_inserter(missions),
                         [&](Row<DBC_DailyMissionInfoTable> row) { return !IsOutgrown(*row, open); });
    // The day is the seed, so the same day and the same missions give the same order.
    std::ranges::shuffle(missions, std::mt19937(uint32_t(day)));
    // Must follow the shuffle, which would scatter the essential missions again. The partition is
    // stable, so both groups keep their shuffled order.
    std::ranges::stable_partition(missions, [](Row<DBC_DailyMissionInfoTable> row) { return row->IsEssential; });
    return missions;
}

// In the table of daily rewards, finds the highest RewardLv that isn't above the player's level.
int32_t RewardLevelOf(int32_t level) {
    // With reward levels 1, 10 and 20, a player of level 15 gets 10. The result is 0 if even the
    // lowest is too high. The rows needn't be sorted, since all are read.
    int32_t reached = 0;
    for (const Row<DBC_DailyMissionRewardTable> row : DBC_DailyMissionRewardTable::GetAll())
        if (row->RewardLv <= level) reached = std::max(reached, row->RewardLv);
    return reached;
}

// Returns today's missions, or null if DealMissions hasn't chosen them yet.
const UserDailyMission* FindToday(const RequestContext& context) {
    const Box<UserDailyMissionInfo>& board = context.player.dailyMission;
    const UserDailyMission* day = board ? board->userDailyMission.Get() : nullptr;
    // A board from an earlier day has another missionTime, so it counts as none, and DealMissions
    // then replaces it.
    return day && day->missionTime == context.player.info->gameData->dailyResetTime ? day : nullptr;
}

void DealMissions(RequestContext& context) {
    const UserGameData& data = *context.player.info->gameData;
    // Does nothing if today's missions exist, so calling this on each update doesn't deal twice.
    // It also waits until there is a reset time and the player has reached the level for the first
    // board.
    if (FindToday(context) || data.dailyResetTime == 0 ||
        data.level < VtServerConstants::Get().MISSIONBOARD_FIRST_CREATE_LEVEL())
        return;

    UserDailyMissionInfo today;
    today.userDailyMission.Make().missionTime = data.dailyResetTime;
    today.userDailyMission->openLevel = RewardLevelOf(data.level);
    // Turns milliseconds into a number of days: a reset time of 172,800,000 gives day 2. All calls
    // with the same reset time thus see the same order.
    auto missions = ShuffleMissions(data.level, data.dailyResetTime / 86'400'000);
    for (const Row<DBC_DailyMissionBoard> place : DBC_DailyMissionBoard::GetAll()) {
        // Takes the first mission in the list that has the type of this place, so an essential one
        // wins over the others.
        const auto row = std::ranges::find(missions, place->MissionType, &DBC_DailyMissionInfoTable::MissionType);
        // A place stays empty if its level is too high for the player or no mission of its type is
        // left.
        if (place->OpenLevel > data.level || row == missions.end()) continue;
        UserDailyMissionStep& step = today.userDailyMissionSteps[(*row)->MissionId];
        step.missionTime = data.dailyResetTime;
        step.boardId = place->BoardId;
        step.missionId = (*row)->MissionId;
        step.missionType = (*row)->MissionType;
        step.stepType = int32_t((*row)->StepType);
        // Keeps a mission from filling two places. It must be the last use of `row`, which is
        // invalid after the erase.
        missions.erase(row);
    }
    // Replaces the whole board, including the steps of the day before.
    context.player.dailyMission = today;
}

// Whether the player already fulfils a step, for example by wearing the item.
bool IsStanding(const RequestContext& context, const StepGoal& goal) {
    const UserInfo& info = *context.player.info;
    // A goal with subject 0 accepts any item.
    const auto isWanted = [&](int32_t itemId) { return goal.subject == 0 || itemId == goal.subject; };
    switch (goal.kind) {
        case Ref_StepType::WARE_ITEM:
            return std::ranges::any_of(info.equipedDressroomItems,
                                       [&](const auto& worn) { return isWanted(worn.second.itemId); });
        case Ref_StepType::STORE_ITEM:
            return std::ranges::any_of(info.stackItemInventory, [&](const auto& stack) {
                // An entry with a count of 0 doesn't count as having the item.
                return stack.second.count > 0 && isWanted(BaseItemId(stack.first));
            });
        case Ref_StepType::ADD_FRIEND:
            // Every neighbour must be followed or blocked; a blocked one doesn't hold the step up.
            // With no neighbours at all, the step counts as fulfilled.
            return std::ranges::all_of(GetNeighbours(), [&](const Text& playerId) {
                return Follows(context, context.player.playerId, playerId) || IsBlocked(context, playerId);
            });
        case Ref_StepType::GET_HEART:
            return !context.player.Own<FollowRecord>().heartsToday.empty();
        case Ref_StepType::ATTEND_GUILD:
            return info.guildMember && info.guildMember->isTodayAttend;
        case Ref_StepType::SEND_BALLOON_PIONEER:
            return bool(info.userHabExpedition);
        case Ref_StepType::SEND_VOYAGE_PIONEER:
            return bool(info.userVoyExpedition);
        case Ref_StepType::PET_CATCH:
            return goal.subject == 0 && info.tempPetUid != 0;  // the player has caught a pet, but not kept it yet
        case Ref_StepType::REQUEST_ASK:
            return context.player.requests && !context.player.requests->myRequests.empty();
        case Ref_StepType::MARKET_SELL:
            return !context.player.sales.empty();
        case Ref_StepType::MISSIONBOARD_COMP_COUNT: {
            // FindToday ignores older boards, so yesterday's reward doesn't fulfil the step today.
            const UserDailyMission* today = FindToday(context);
            return today && today->state == UserDailyMission::STATE_REWARDED;
        }
        default:
            return false;
    }
}

// Advances a step from 0 to 1 if the player already fulfils it (see IsStanding).
Advance CountStanding(const RequestContext& context) {
    // The function keeps a reference to the context, so it must not outlive it.
    return [&context](StepProgress& step, const StepGoal& goal) {
        // The check for 0 comes first, so that a lasting state, such as a worn item, counts once
        // and not again on each update. A goal with a count of 3 gets 1 this way and needs the
        // other 2 from elsewhere.
        return step.value == 0 && IsStanding(context, goal) && CountDeed(step, goal, 0, 1);
    };
}

}  // namespace

// A player without an avatar counts as a girl, as does any character other than BOY01.
bool IsGirl(const UserInfo& info) {
    return !info.userAvatar || info.userAvatar->characterId != int32_t(Ref_CharData::BOY01);
}

// The goal depends on the player's character and level, so it is worked out anew each time and
// isn't kept in the step. Returns nothing if the table lacks the step.
std::optional<StepGoal> GoalOf(const RequestContext& context, const UserQuestStep& step) {
    const Row<DBC_QuestStepTable> row = DBC_QuestStepTable::GetData(step.stepId, false);
    if (!row) return std::nullopt;
    return GoalOf(*row, !IsGirl(*context.player.info), context.player.info->gameData->level);
}

UserQuest MakeQuest(const RequestContext& context, int32_t questId) {
    UserQuest quest;
    quest.questId = questId;
    quest.userQuestSteps = List<UserQuestStep>::Empty();
    // Step ids follow from the quest's id: quest 12 has the steps 1201 to 1203. Ids without a row
    // are skipped, so a quest may have fewer steps.
    for (int32_t stepId = questId * 100 + 1; stepId <= questId * 100 + mostSteps; ++stepId) {
        const Row<DBC_QuestStepTable> row = DBC_QuestStepTable::GetData(stepId, false);
        if (!row) continue;
        UserQuestStep& step = quest.userQuestSteps.emplace_back();
        step.questId = questId;
        step.stepId = stepId;
        step.stepType = int32_t(row->StepType);
        step.modTime = context.now.ToUnixMilliseconds();
    }
    // Counts what the player already fulfils, so a quest can begin with finished steps or even be
    // complete. The steps must be in the list by now.
    AdvanceQuest(context, quest, CountStanding(context));
    const Row<DBC_QuestInfoTable> row = DBC_QuestInfoTable::GetData(questId, false);
    if (row && row->IsRewExtra) {
        UserQuestRewardExtra& extra = quest.userQuestRewardExtras.emplace_back();
        extra.playerId = context.player.playerId;
        extra.questId = questId;
        extra.rewExtraGroupId = row->RewExtraGroupId;
        extra.regTime = extra.modTime = context.now.ToUnixMilliseconds();
    }
    return quest;
}

bool IsReady(const RequestContext& context, const UserQuest& quest) {
    return std::ranges::all_of(quest.userQuestSteps, [&](const UserQuestStep& step) {
        const std::optional<StepGoal> goal = GoalOf(context, step);
        // UpdateGoals doesn't measure GIVE_ITEM steps, so their state can still be progressing
        // when the player has enough items. That is why the belongings are checked here.
        return step.state == UserQuestStep::STATE_COMPLETED ||
               (goal && goal->kind == Ref_StepType::GIVE_ITEM &&
                GetBelongings(context)(goal->kind, goal->subject) >= goal->count);
    });
}

bool IsExpired(const RequestContext& context, const UserQuest& quest) {
    const Row<DBC_QuestInfoTable> row = DBC_QuestInfoTable::GetData(quest.questId, false);
    const bool isOver = !row || !IsWithin(Text(), row->LimitTimeEnd, context.now);
    // A quest that is completed, rewarded or ready to hand in outlasts its time limit. Only one
    // that is still progressing and lacks something expires.
    return isOver && quest.state == UserQuest::STATE_PROGRESSING && !IsReady(context, quest);
}

// Completes a step whatever its count, and AdvanceRecord then stores the goal's count. A step
// whose row is missing stays as it is, since there is no goal. The quest goes into the changes in
// any case.
void CompleteStep(RequestContext& context, UserQuest& quest, int32_t stepId) {
    for (UserQuestStep& step : quest.userQuestSteps)
        if (step.stepId == stepId)
            AdvanceStep(context, step, [](StepProgress& progress, const StepGoal&) {
                // Returns true only the first time, so a repeated call doesn't renew the step's
                // time.
                return !std::exchange(progress.isComplete, true);
            });
    UpdateState(quest);
    context.changes.changeQuest.Set(quest.questId, quest);
}

void Note(RequestContext& context, Ref_StepType kind, int32_t subject, int64_t amount) {
    if (!context.player.info) return;
    AdvanceAll(context, [&](StepProgress& step, const StepGoal& goal) {
        // The kind is compared first, so CountDeed sees only goals of this kind.
        return goal.kind == kind && CountDeed(step, goal, subject, amount);
    });
}

// Advances quests only, and leaves achievements and missions alone. Unlike Note, it needs the
// player's info to be there already.
void NoteRepeated(RequestContext& context, Ref_StepType kind, int32_t subject) {
    AdvanceQuests(context, [&](StepProgress& step, const StepGoal& goal) {
        return goal.kind == kind && CountDeed(step, goal, subject, 1);
    });
}

void UpdateGoals(RequestContext& context) {
    if (!context.player.info || !context.player.fields) return;
    if (!VtGameDataMgr::IsUsable()) return;  // at startup, the game sends requests before its tables are loaded
    const int64_t gold = context.player.info->gameData->gold;
    // Compares the gold with that of the last update. From 100 to 150, 50 are earned. If the gold
    // then falls to 120, nothing is noted, and the next earnings count from 120. Only the net gain
    // between two updates is seen.
    const int64_t earned = gold - std::exchange(context.player.Own<GoalRecord>().lastGold, gold);
    if (earned > 0) Note(context, Ref_StepType::GOLD_SAVE, 0, earned);
    NoteCollectedItems(context);
    DropExpiredQuests(context);
    // Must come before OfferQuests, which can then offer a new return's quests in the same call.
    DropQuestsOfLastReturn(context);
    OfferQuests(context);
    MeetVillagers(context);
    OfferAchievements(context);
    EndAchievements(context);
    DealMissions(context);
    // Quests offered in this call have been through this in MakeQuest. This pass is for older
    // ones, whose steps the player may have come to fulfil since.
    AdvanceQuests(context, CountStanding(context));
    // Leaves out GIVE_ITEM steps, because the game itself counts the items that the player can hand over.
    const Belongings belongings = GetBelongings(context);
    // Runs last, so that it also reaches the quests, achievements and missions that were added
    // above.
    AdvanceAll(context, [&](StepProgress& step, const StepGoal& goal) {
        return goal.kind != Ref_StepType::GIVE_ITEM && Measure(step, goal, belongings);
    });
}

List<PeriodicEvent> ListLimitedAchievements() {
    List<PeriodicEvent> events;
    // Achievements without an end time are left out. One with an end but no start gets the
    // beginning of 1970, so it counts as having begun long ago.
    for (const Row<DBC_AchieveInfoTable> row : DBC_AchieveInfoTable::GetAll())
        if (const std::optional<Date> end = Date::Parse(row->LimitTimeEnd))
            events.push_back(
                {.id = row->AchieveId,
                 .startTime = Date::Parse(row->LimitTimeStart).value_or(Date(1970, 1, 1)).ToUnixMilliseconds(),
                 .endTime = end->ToUnixMilliseconds()});
    return events;
}
