// The local server's answers about quests and achievements.
#include "data/indexes/VtNetGameData.h"
#include "data/rules/RequestTerms.h"
#include "game/devtools/localdb/LocalAchievements.h"
#include "game/devtools/localdb/LocalAvatars.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalPackets.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestRewardExtraTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/localprogress.h"
#include "net/RewardColumns.h"

using namespace LocalDB;

namespace {

using enum Ref_CmdResult;

// A quest in the state ExtraRewardOpen is still in the progress list, but it waits for
// TakeExtraReward and must not be worked on or completed again. The result points into the
// player's data, so changes made through it reach the player.
VtDBQuestInfo* FindOpenQuest(const VtDBUser& user, int32_t questId) {
    VtDBQuestInfo* quest = user.Quest->QuestInfoProgressDict.Find(questId);
    return quest && quest->m_State != ExtraRewardOpen ? quest : nullptr;
}

VtCmdResult CheckQuestRead(const REQ_QUEST_CHECK& req) {
    return AnswerPlayer<RES_QUEST_INFO>(req, [&](VtDBUser& user, RES_QUEST_INFO&) {
        // This looks in the progress list directly and not through FindOpenQuest, so a quest that
        // waits for its extra reward can be marked as read too.
        VtDBQuestInfo* quest = user.Quest->QuestInfoProgressDict.Find(req.QuestID);
        if (!quest) return NOT_FOUND_QUEST;
        quest->IsNew = false;
        return SUCCESS;
    });
}

// Completes a quest step that the player pays to skip. Also completes a step when the game reports that the player has
// opened a link or seen a cutscene. Refuses all other steps.
VtCmdResult CompleteStep(const REQ_QUEST_STEP_COMPLETE& req) {
    return AnswerPlayer<RES_QUEST_STEP_COMPLETE>(req, [&](VtDBUser& user, RES_QUEST_STEP_COMPLETE& res) {
        VtDBQuestInfo* quest = FindOpenQuest(user, req.QuestID);
        const VtDBQuestStepInfo* step = quest ? quest->StepInfoDict.Find(req.StepID) : nullptr;
        const Row<DBC_QuestStepTable> row = DBC_QuestStepTable::GetData(req.StepID, false);
        // One answer covers a quest that isn't open, a step the quest doesn't have, a step without
        // a table row and a step already done. Refusing a finished step here also keeps the player
        // from paying for it twice.
        if (!step || !row || step->IsComplete) return NOT_FOUND_QUESTSTEP;
        const bool isReported =
            row->StepType == Ref_StepType::OPEN_LINK || row->StepType == Ref_StepType::SHOW_CUTSCENE;
        // A paid skip depends on the row's IsPass alone, and a free report on the step's type
        // alone. So an OPEN_LINK step whose row forbids skipping is refused with IsPass set, but
        // accepted as a report.
        if (req.IsPass ? !row->IsPass : !isReported) return CANNOT_PASS_QUESTSTEP;
        if (req.IsPass) {
            res.PriceType = row->PassPriceType;
            res.PriceValue = GetStepPassPrice(*quest, req.StepID);
            // Payment comes before StepComplete, so the step stays open if the player can't pay.
            if (!VtNetFunction::Payment(user, res.PriceType, res.PriceValue)) return NOT_ENOUGH_PRICE;
        }
        StepComplete(*quest, req.StepID);
        // Set after StepComplete, so that the reply shows the step as done.
        res.ChangeQuestDict.Set(req.QuestID, *quest);
        return SUCCESS;
    });
}

// Opens a zone that is a reward. The reply lists the zone's objects.
void OpenZone(VtDBUser& user, int32_t zoneId, RES_QUEST_COMPLETE& res) {
    // The reward names a zone but not its field, so each field of the home is tried. A field whose
    // zone list lacks the id is passed over, as is one where CreateZone gives nothing.
    for (auto& [fieldKey, field] : user.Home->FieldDic) {
        const auto zones = VtNetGameData::Get().GetZoneList(field.Field_ID);
        const VtDBZone* zone = zones && zones->Contains(zoneId) ? CreateZone(user, field, zoneId) : nullptr;
        if (!zone) continue;
        // The list is made only after a zone was created. Without one, the reply's
        // UnLockedFieldObjects stays as it was.
        res.UnLockedFieldObjects = List<VtDBFieldObject>::Empty();
        // Objects are matched by the key of the zone just created and not by zoneId, so objects in
        // the field's other zones are left out.
        for (const auto& [key, object] : field.FieldObjectDic)
            if (object.Zone_UniqueKey == zone->Zone_UniqueKey) res.UnLockedFieldObjects.push_back(object);
    }
}

// Raises a reward of gold or experience by the player's buffs.
void Raise(const VtDBUser& user, Reward& reward, VtPacketQuestRewardInfo& summary) {
    using enum Ref_BuffDesc;
    const bool isGold = reward.rewardType == Reward::REWARD_TYPE_GOLD;
    if (!isGold && reward.rewardType != Reward::REWARD_TYPE_EXP) return;
    // The reward is changed in place, because CompleteQuest later passes the same list to
    // GiveRewards. A raised copy would appear in the summary but never reach the player.
    reward.statusValue = RequestTerms::GetReward(
        reward.statusValue, {.flat = GetBuffValue(user, isGold ? BN_QUESTGOLD : BN_QUESTEXP),
                             .percent = GetBuffValue(user, isGold ? BN_QUESTGOLD_PERCENTAGE : BN_QUESTEXP_PERCENTAGE)});
    AddReward(summary, reward);
}

VtCmdResult CompleteQuest(const REQ_QUEST_COMPLETE& req) {
    return AnswerPlayer<RES_QUEST_COMPLETE>(req, [&](VtDBUser& user, RES_QUEST_COMPLETE& res) {
        const Row<DBC_QuestInfoTable> row = DBC_QuestInfoTable::GetData(req.QuestID, false);
        if (!row || !FindOpenQuest(user, req.QuestID)) return NOT_FOUND_QUEST;
        // The order matters: QuestComplete must run only for a quest that is ready, and the ||
        // stops before it if IsReadyToHandIn says no.
        if (!IsReadyToHandIn(*FindOpenQuest(user, req.QuestID)) || !QuestComplete(user, req.QuestID))
            return NOT_FOUND_QUEST_COMPLETE;
        // The summary and the payment both use this value, so the player is shown the same choice
        // of rewards that is given.
        const bool isGirl = IsGirl(*user.Char);
        res.CompleteID = req.QuestID;
        res.RewardInfo = SummariseRewards(*row, isGirl);
        List<Reward> rewards = GetRewards(*row, isGirl);
        // Has to come before GiveRewards, or the buffs would have no effect on what is paid.
        for (Reward& reward : rewards) Raise(user, reward, *res.RewardInfo);
        GiveRewards(user, rewards, res.LevelUpInfo.Make());
        CloseOthersOfGroup(*user.Quest, req.QuestID);
        // A ZoneID of 0 means that the quest's reward has no zone.
        if (res.RewardInfo->ZoneID != 0) OpenZone(user, res.RewardInfo->ZoneID, res);
        NoteDeed(user, res, Ref_StepType::QUEST_FINISH, req.QuestID);
        // The finished quest is reported through CompleteID, so it leaves the list of changed
        // quests. This comes after NoteDeed, which is handed the reply, and before
        // FindEnableQuest, so that the quests added there stay in.
        res.ChangeQuestDict.Remove(req.QuestID);
        FindEnableQuest(user, &res.ChangeQuestDict);
        return SUCCESS;
    });
}

VtCmdResult TakeExtraReward(const REQ_COMPLETE_QUEST_REWARD_EXTRA& req) {
    using RES = RES_COMPLETE_QUEST_REWARD_EXTRA;
    return AnswerPlayer<RES>(req, [&](VtDBUser& user, RES& res) {
        const Row<DBC_QuestRewardExtraTable> group = DBC_QuestRewardExtraTable::GetData(req.rewExtraGroupId, false);
        List<int32_t> questIds;
        // Each quest of the group must wait in ExtraRewardOpen. If two of three do, the third ends
        // the request here, before anything is changed or given.
        for (const Row<DBC_QuestInfoTable> row : DBC_QuestInfoTable::GetAll()) {
            if (!row->IsRewExtra || row->RewExtraGroupId != req.rewExtraGroupId) continue;
            const VtDBQuestInfo* quest = user.Quest->QuestInfoProgressDict.Find(row->QuestId);
            if (!quest || quest->m_State != ExtraRewardOpen) return NOT_FOUND_QUEST_COMPLETE;
            questIds.push_back(row->QuestId);
        }
        // An unknown group id matches no quest and gets through the loop with an empty list, so it
        // is caught here. The check on group must also come before the row is read below.
        if (!group || questIds.empty()) return NOT_FOUND_QUEST;
        QuestRewardExtraComplete(user, questIds);
        const List<Reward> rewards = GetRewards(*group, IsGirl(*user.Char));
        GiveRewards(user, rewards, res.LevelUpInfo.Make());
        for (const Reward& reward : rewards) res.givenRewards.emplace_back().reward = reward;
        // Level and experience are read after GiveRewards, so the reply shows them with the reward
        // counted in. Unlike in CompleteQuest, buffs don't raise these rewards.
        res.userLevel = user.LevelInfo->UserLevel;
        res.userExp = user.LevelInfo->UserExp;
        FindEnableQuest(user, &res.ChangeQuestDict);
        return SUCCESS;
    });
}

VtCmdResult CheckAchievementSeen(const REQ_ACHIEVEMENT_CHECK& req) {
    return AnswerPlayer<RES_ACHIEVEMENT_CHECK>(req, [&](VtDBUser& user, RES_ACHIEVEMENT_CHECK&) {
        // Only achievements in progress are searched. An id found only in AchieveInfoCompleteDict
        // is answered with NOT_FOUND_ACHIEVE.
        VtDBAchievementInfo* achievement = user.Achievement->AchieveInfoProgressDict.Find(req.Achive_ID);
        if (!achievement) return NOT_FOUND_ACHIEVE;
        achievement->alreadyShowObtainUI = true;
        return SUCCESS;
    });
}

VtCmdResult CompleteAchievement(const REQ_ACHIEVEMENT_COMPLETE& req) {
    return AnswerPlayer<RES_ACHIEVEMENT_COMPLETE>(req, [&](VtDBUser& user, RES_ACHIEVEMENT_COMPLETE& res) {
        const VtDBAchievementInfo* open = user.Achievement->AchieveInfoProgressDict.Find(req.Achive_ID);
        const Row<DBC_AchieveInfoTable> row = DBC_AchieveInfoTable::GetData(req.Achive_ID, false);
        // Being in progress isn't enough: IsEnableComplete must already be set, since this rule
        // doesn't measure the progress itself.
        if (!open || !row || !open->IsEnableComplete) return NOT_FOUND_ACHIEVE;
        // The pointer open leads into the list that this call works on, so the lines below use
        // only the id and the table row.
        AchievementComplete(*user.Achievement, req.Achive_ID);
        res.CompleteID = req.Achive_ID;
        res.RewardInfo = SummariseRewards(*row);
        GiveRewards(user, GetRewards(*row), res.LevelUpInfo.Make());
        FindEnableAchievement(user, &res.ChangeAchievementDict);
        return SUCCESS;
    });
}

VtCmdResult WearTitle(const REQ_ACHIEVEMENT_USETITLE& req) {
    return AnswerPlayer<RES_ACHIEVEMENT_USETITLE>(req, [&](VtDBUser& user, RES_ACHIEVEMENT_USETITLE& res) {
        // An id of 0 needs no completed achievement and is stored as it is, which leaves the
        // player without a title id. Other ids must be among the completed achievements.
        if (req.Achive_ID != 0 && !user.Achievement->AchieveInfoCompleteDict.Contains(req.Achive_ID))
            return NOT_FOUND_ACHIEVE;
        user.Achievement->CurrentAchiveTitieID = res.Achive_ID = req.Achive_ID;
        user.Profile->Title = res.Text_Title = req.Text_Title;
        return SUCCESS;
    });
}

const LocalRules rules{CheckQuestRead,       CompleteStep,        CompleteQuest, TakeExtraReward,
                       CheckAchievementSeen, CompleteAchievement, WearTitle};

}  // namespace
