// The analytics reports about daily missions, quests, achievements, and what the player gets on visits to friends.
#include "game/analytics/TallyPlayManager.h"
#include "game/dress/CDChar.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/TPEntity.h"
#include "generated/enums/TPQuestStatus.h"
#include "generated/enums/Type_QuestType.h"
#include "generated/net/farming.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "generated/net/reward.h"
#include "generated/net/social.h"

namespace {

constexpr const char* quest_category_slug_dailymission = "일일미션";
constexpr const char* bonus_slug_dailymission = "전체 완료 보상";
constexpr const char* from_slug_dailymission = "전체완료";
constexpr const char* from_category_slug_achieve = "업적";
constexpr const char* bonus_slug_eatfood = "음식 먹기";
constexpr const char* bonus_slug_heart = "하트 클릭";
constexpr const char* bonus_category_slug_visit = "방문하기";

// Chooses between the two texts of a step. It is false only if the step checks the gender and the
// current avatar is BOY01. Without such a check, or without a user, the result is true and the
// general text is used.
bool IsGenderGirl(const DBC_QuestStepTable& step) {
    return !step.IsGenderCheck || !CDUser::Mine() || CDUser::Mine()->Char->Char_ID() != int32_t(Ref_CharData::BOY01);
}

// A template, so that it accepts any reply with these two fields. The clothes are passed by unique
// key and have to be found in the inventory, so it must run before they are removed there.
template <class Reply>
void StashHandedIn(TallyPlayManager& tally, const Reply& data) {
    tally.TPStash_DismissItem(data.subratedUserStackItems);
    tally.TPStash_DismissUniqItem(data.deletedDressroomItems);
}

// Queues the cleared quest and then its rewards, with the same category and name in both so that
// they can be matched. The type of `rewards` selects the overload of TPStash_GetItem, which lets
// callers pass one reward or a list.
template <class Rewards>
void StashCleared(TallyPlayManager& tally, const std::string& category, const std::string& name,
                  const Rewards& rewards) {
    tally.TPStash_PlayQuest(name, TPQuestStatus::Clear, category);
    tally.TPStash_GetItem(rewards, {TPEntity::PlayQuest, category, name});
}

}  // namespace

void TallyPlayManager::TPStashDaily_GetDailyMissionEachReward(const ReceiveEachMissionRewardRes& data) {
    const Row<DBC_DailyMissionInfoTable> mission = DBC_DailyMissionInfoTable::GetData(data.missionId, false);
    if (!mission) return;
    // Missions have no separate title here, so the step's description serves as the name.
    StashCleared(*this, quest_category_slug_dailymission, mission->GetStepDesc(), data.givenRewards);
    StashHandedIn(*this, data);
    UploadData();
}

// Needs no table row, so it can't be skipped. The bonus and its items share the category but use
// different slugs.
void TallyPlayManager::TPStashDaily_GetDailyMissionTotalReward(const ReceiveCompleteMissionRewardRes& data) {
    TPStash_GetBonus(bonus_slug_dailymission, quest_category_slug_dailymission);
    TPStash_GetItem(data.givenRewards, {TPEntity::PlayQuest, quest_category_slug_dailymission, from_slug_dailymission});
    UploadData();
}

void TallyPlayManager::TPStashQuest_CompleteQuestStepsUsingMoney(const CompleteQuestStepUsingMoneyReq& req,
                                                                 const CompleteQuestStepUsingMoneyRes& data) {
    const Row<DBC_QuestInfoTable> quest = DBC_QuestInfoTable::GetData(req.questId, true);
    const Row<DBC_QuestStepTable> step = DBC_QuestStepTable::GetData(req.questStepId, false);
    if (!quest || !step) return;
    // The slug is the task's text, so the same step can be reported under two slugs, depending on
    // the avatar.
    const Text& task = IsGenderGirl(*step) ? step->GetStepDesc() : step->GetStepDescMale();
    // The amount and the currency come from the reply and not from a change of the wallet. The
    // quest's title is the category here, whereas a finished quest uses its title as the name and
    // its type as the category.
    TPStash_UseCurrencyByPriceType(Ref_PriceType(data.priceType), float(data.feeAmount),
                                   {TPEntity::PlayQuest, quest->GetQuestTitle(), task});
    StashHandedIn(*this, data);
    UploadData();
}

void TallyPlayManager::TPStashQuest_CompleteQuest(const FinishQuestRes& data) {
    const Row<DBC_QuestInfoTable> quest = DBC_QuestInfoTable::GetData(data.finishedQuestId, true);
    if (!quest) return;
    // The quest's type is turned into text, because the category has to be a string.
    StashCleared(*this, Value::Of(quest->QuestType).ToString(), quest->GetQuestTitle(), data.givenRewards);
    StashHandedIn(*this, data);
    UploadData();
}

void TallyPlayManager::TPStashAchive_Complete(int32_t completeId, const FinishAchievementRes& res) {
    const Row<DBC_AchieveInfoTable> achievement = DBC_AchieveInfoTable::GetData(completeId, true);
    if (!achievement) return;
    // The reward may be null. An empty GivenReward then takes its place, so the achievement is
    // still reported as cleared.
    StashCleared(*this, from_category_slug_achieve, achievement->GetTitleName(),
                 res.givenReward ? *res.givenReward : GivenReward());
    UploadData();
}

// The friend isn't part of the reply, so the ID comes from the home that is being visited. Call
// this while that home's data is still loaded; without it nothing is reported.
void TallyPlayManager::TPStashFriend_DoEatFood(const UserMoney& money, const EatFoodRes& eatFoodRes) {
    const CDFriendHome* host = VtGlobalUserMgr::Get() ? VtGlobalUserMgr::Get()->FriendData() : nullptr;
    if (!host || !host->Profile) return;
    const TPSource visit{TPEntity::GetBonus, bonus_category_slug_visit, host->Profile->UserID()};
    TPStash_GetBonus(bonus_slug_eatfood, bonus_category_slug_visit);
    TPStash_GetItemModified(eatFoodRes.modifiedInventoryStackItems, visit);
    // Only hearts are reported from `money`; other amounts in it are ignored. With 0 hearts there
    // is no currency event, but the bonus and the items are still queued.
    if (money.heart > 0) TPStash_GetCurrencyByPriceType(Ref_PriceType::HEART, float(money.heart), visit);
    UploadData();
}

// Unlike TPStashFriend_DoEatFood, this takes the friend's ID from the record itself, so it doesn't
// depend on the visited home.
void TallyPlayManager::TPStashFriend_DoVisitingHeart(const UserHarvestFriendHeart& userHarvestFriendHeart) {
    const UserHarvestFriendHeart& harvest = userHarvestFriendHeart;
    const TPSource visit{TPEntity::GetBonus, bonus_category_slug_visit, harvest.friendId};
    TPStash_GetBonus(bonus_slug_heart, bonus_category_slug_visit);
    // The two lists belong together by position: IDs 7 and 9 with counts 1 and 2 mean one of item
    // 7 and two of item 9.
    TPStash_GetItem(harvest.itemIdList, harvest.itemCountList, visit);
    if (harvest.heartCnt > 0) TPStash_GetCurrencyByPriceType(Ref_PriceType::HEART, float(harvest.heartCnt), visit);
    UploadData();
}
