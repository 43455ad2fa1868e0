// Handles the requests about quests, such as paying to skip a step or taking the rewards.
#include "data/rules/RequestTerms.h"
#include "data/rules/StepProgress.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestRewardExtraTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "net/RewardColumns.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Claims.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/player/Belongings.h"
#include "standin/game/player/Buffs.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

using enum Ref_CmdResult;

UserQuest& RequireQuest(RequestContext& context, int32_t questId) {
    UserQuest* quest = InfoOf(context).quests.Find(questId);
    RefuseUnless(quest && quest->state != UserQuest::STATE_REWARDED && !IsExpired(context, *quest), NOT_FOUND_QUEST);
    return *quest;
}

// Returns the row of a step. Refuses the request unless the step is still open.
const DBC_QuestStepTable& RequireStep(const UserQuest& quest, int32_t stepId) {
    const auto step = std::ranges::find(quest.userQuestSteps, stepId, &UserQuestStep::stepId);
    const Row<DBC_QuestStepTable> row = DBC_QuestStepTable::GetData(stepId, false);
    RefuseUnless(row && step != quest.userQuestSteps.end() && step->state == UserQuestStep::STATE_PROGRESSING,
                 NOT_FOUND_QUESTSTEP);
    return *row;
}

// Completes a step that asks the player to open a link or to watch the quest's scenes.
DoQuestRes DoQuest(RequestContext& context, const DoQuestReq& req) {
    UserQuest& quest = RequireQuest(context, req.stepId / 100);
    const bool isLink = req.type == DoQuestReq::Type::openLink;
    Require(RequireStep(quest, req.stepId).StepType ==
            (isLink ? Ref_StepType::OPEN_LINK : Ref_StepType::SHOW_CUTSCENE));
    CompleteStep(context, quest, req.stepId);
    DoQuestRes res;
    res.stepId = req.stepId;
    return res;
}

// Completes a step that the player pays for. Takes the wanted items that the player already has. They reduce the price.
CompleteQuestStepUsingMoneyRes PassStep(RequestContext& context, const CompleteQuestStepUsingMoneyReq& req) {
    UserQuest& quest = RequireQuest(context, req.questId);
    const DBC_QuestStepTable& row = RequireStep(quest, req.questStepId);
    RefuseUnless(row.IsPass, CANNOT_PASS_QUESTSTEP);
    const UserQuestStep& step = *std::ranges::find(quest.userQuestSteps, req.questStepId, &UserQuestStep::stepId);
    Claim claim(context);
    int64_t progress = step.val;
    if (row.StepType == Ref_StepType::GIVE_ITEM) {
        const int32_t itemId = GoalOf(context, step)->subject;
        progress = std::min<int64_t>(GetBelongings(context)(row.StepType, itemId), row.Value2);
        claim.Take(itemId, progress);
    }
    CompleteQuestStepUsingMoneyRes res;
    res.priceType = int32_t(row.PassPriceType);
    res.feeAmount = StepPassPrice(row, progress);
    Charge(*context.player.info->gameData, row.PassPriceType, res.feeAmount);
    claim.Finish(res);
    CompleteStep(context, quest, req.questStepId);
    res.userQuest = quest;
    return res;
}

// Takes the items that the open steps ask for. A step that the player has paid to skip is no longer open.
void TakeItems(const RequestContext& context, const UserQuest& quest, Claim& claim) {
    for (const UserQuestStep& step : quest.userQuestSteps)
        if (step.state != UserQuestStep::STATE_COMPLETED) {
            const StepGoal goal = *GoalOf(context, step);
            claim.Take(goal.subject, goal.count);
        }
}

// Closes the other quests of a group: they are alternatives that the player has not chosen.
void CloseAlternatives(RequestContext& context, const DBC_QuestInfoTable& chosen, FinishQuestRes& res) {
    res.questGroupId = chosen.QuestGroupId;
    res.finishedQuestIdByQuestGroupId = List<int32_t>::Empty();
    if (chosen.QuestGroupId == 0) return;
    for (const Row<DBC_QuestInfoTable> other : DBC_QuestInfoTable::GetAll()) {
        if (other->QuestGroupId != chosen.QuestGroupId || other->QuestId == chosen.QuestId) continue;
        context.player.Own<GoalRecord>().pastQuests.Set(other->QuestId, UserQuest::STATE_GROUP_QUEST_REWARDED);
        if (context.player.info->quests.Remove(other->QuestId))
            res.finishedQuestIdByQuestGroupId.push_back(other->QuestId);
    }
}

// Returns a quest's rewards. The player's buffs, for example from clothes, add gold and experience.
List<Reward> GetBuffedRewards(const RequestContext& context, const DBC_QuestInfoTable& quest) {
    using enum Ref_BuffDesc;
    const std::vector<Buff> buffs = GetBuffs(context);
    List<Reward> rewards = GetRewards(quest, IsGirl(*context.player.info));
    for (Reward& reward : rewards) {
        const auto raise = [&](Ref_BuffDesc flat, Ref_BuffDesc percent) {
            const RequestTerms::Bonus bonus{SumOf(buffs, flat), SumOf(buffs, percent)};
            reward.buffedValue = RequestTerms::GetReward(reward.statusValue, bonus) - reward.statusValue;
        };
        const auto type = Ref_RewardType(reward.rewardType);
        if (type == Ref_RewardType::GOLD) raise(BN_QUESTGOLD, BN_QUESTGOLD_PERCENTAGE);
        if (type == Ref_RewardType::EXP) raise(BN_QUESTEXP, BN_QUESTEXP_PERCENTAGE);
    }
    return rewards;
}

// Gives a quest's rewards and ends the quest. If the quest belongs to a group with an extra reward, the quest's record
// stays until the extra reward is claimed.
FinishQuestRes FinishQuest(RequestContext& context, const FinishQuestReq& req) {
    UserQuest& quest = RequireQuest(context, req.questId);
    const Row<DBC_QuestInfoTable> row = DBC_QuestInfoTable::GetData(req.questId, false);
    RefuseUnless(row, NOT_FOUND_QUEST);
    RefuseUnless(IsReady(context, quest), NOT_FOUND_QUEST_COMPLETE);
    Claim claim(context);
    TakeItems(context, quest, claim);
    FinishQuestRes res;
    res.finishedQuestId = req.questId;
    claim.Finish(res, GetBuffedRewards(context, *row));
    CloseAlternatives(context, *row, res);
    if (row->IsRewExtra) {
        quest.state = UserQuest::STATE_REWARDED;
    } else {
        context.player.Own<GoalRecord>().pastQuests.Set(req.questId, UserQuest::STATE_END);
        context.player.info->quests.Remove(req.questId);
    }
    return res;
}

CompleteQuestRewardExtraRes TakeExtraReward(RequestContext& context, const CompleteQuestRewardextraReq& req) {
    UserInfo& info = InfoOf(context);
    const Row<DBC_QuestRewardExtraTable> group = DBC_QuestRewardExtraTable::GetData(req.rewExtraGroupId, false);
    RefuseUnless(group, NOT_FOUND_QUEST);
    List<int32_t> questIds;
    for (const Row<DBC_QuestInfoTable> row : DBC_QuestInfoTable::GetAll()) {
        if (!row->IsRewExtra || row->RewExtraGroupId != req.rewExtraGroupId) continue;
        const UserQuest* quest = info.quests.Find(row->QuestId);
        RefuseUnless(quest && quest->state == UserQuest::STATE_REWARDED, NOT_FOUND_QUEST_COMPLETE);
        questIds.push_back(row->QuestId);
    }
    RefuseUnless(!questIds.empty(), NOT_FOUND_QUEST);
    CompleteQuestRewardExtraRes res;
    Claim(context).Finish(res, GetRewards(*group));
    for (const int32_t questId : questIds) {
        context.player.Own<GoalRecord>().pastQuests.Set(questId, UserQuest::STATE_END);
        info.quests.Remove(questId);
    }
    return res;
}

ReadQuestRes ReadQuest(RequestContext& context, const ReadQuestReq& req) {
    UserQuest* quest = InfoOf(context).quests.Find(req.questId);
    RefuseUnless(quest, NOT_FOUND_QUEST);
    quest->readState = UserQuest::READ_STATE;
    ReadQuestRes res;
    res.questId = req.questId;
    return res;
}

ResetQuestRes ResetQuest(RequestContext& context, const ResetQuestReq& req) {
    UserQuest& quest = RequireQuest(context, req.questId);
    quest = MakeQuest(context, req.questId);
    context.changes.changeQuest.Set(req.questId, quest);
    ResetQuestRes res;
    res.questId = req.questId;
    return res;
}

const Rules rules{DoQuest, PassStep, FinishQuest, TakeExtraReward, ReadQuest, ResetQuest};

}  // namespace
