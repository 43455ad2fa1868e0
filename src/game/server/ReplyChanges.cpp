/*
 * Wraps the handler of a reply. BeforeHandler holds the change events and stores the new progress,
 * the handler then changes the player's data, and AfterHandler releases the events. Windows that
 * listen are therefore refreshed after the whole reply is applied, not in between. Each Hold needs
 * its Release, so call the two functions in pairs.
 */
#include "game/server/ReplyChanges.h"

#include "game/analytics/VtTrackingMgr.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/missions/CDDailyMissionMain.h"
#include "generated/net/base.h"
#include "generated/net/developer.h"
#include "generated/net/reward.h"

// Runs on both sides of the handler, so the reply's mission data is set again after whatever the
// handler has done.
static void UpdateDailyMissions(const Res_Base* resBase, const Res_NimboSubInfo* subInfo) {
    CDDailyMissionMain& missions = *CDDailyMissionMain::Get();
    if (resBase && resBase->changeDailyMissionInfo) missions.DataInit(*resBase->changeDailyMissionInfo, false);
    if (subInfo && subInfo->changeDailyMissionInfo) missions.DataInit(*subInfo->changeDailyMissionInfo, false);
}

void ReplyChanges::BeforeHandler(const Res_Base* resBase, const Res_NimboSubInfo* subInfo) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    me->Quest->OnChanged.Hold();
    me->Achievement->OnChanged.Hold();
    CDDailyMissionMain::Get()->OnNewBoard.Hold();
    if (subInfo && !subInfo->changeQuest.IsNone()) me->Quest->SetQuestInfo(subInfo->changeQuest);
    if (resBase && !resBase->ChangeQuestDict.empty()) me->Quest->SetQuestInfo(resBase->ChangeQuestDict);
    if (resBase && !resBase->ChangeAchievementDict.empty())
        me->Achievement->SetAchievementInfo(resBase->ChangeAchievementDict, true);
    if (subInfo && !subInfo->changeAchieve.empty()) me->Achievement->SetAchievementInfo(subInfo->changeAchieve, true);
    if (resBase && resBase->LevelUpInfo && resBase->LevelUpInfo->IsLevelUp) {
        CDLevelUpResult::Get()->HoldReward();
        // The handler hasn't applied the new level yet, so MyLevel is still the old one. Going
        // from level 4 to 6 reports 5 and 6.
        for (int32_t level = MyLevel() + 1; level <= resBase->LevelUpInfo->Level; ++level)
            VtTrackingMgr::LevelUp(level);
    }
    if (subInfo && !subInfo->levelUpInfos.empty()) {
        for (const LevelUpInfo& reached : subInfo->levelUpInfos) VtTrackingMgr::LevelUp(reached.level);
        CDLevelUpResult::Get()->HoldReward();
    }
    UpdateDailyMissions(resBase, subInfo);
}

void ReplyChanges::AfterHandler(const Res_Base* resBase, const Res_NimboSubInfo* subInfo) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // Must come before the release, so that listeners of OnChanged find the items already counted.
    me->Quest->UpdateStepTypeGiveItem();
    me->Quest->OnChanged.Release();
    me->Achievement->OnChanged.Release();
    if (resBase && resBase->LevelUpInfo) CDLevelUpResult::Get()->ShowLevelUpInfo(*resBase->LevelUpInfo);
    if (subInfo && !subInfo->levelUpInfos.IsNone()) CDLevelUpResult::Get()->ShowLevelUpInfo(subInfo->levelUpInfos);
    UpdateDailyMissions(resBase, subInfo);
    // Released last, after the final update of the missions.
    CDDailyMissionMain::Get()->OnNewBoard.Release();
}
