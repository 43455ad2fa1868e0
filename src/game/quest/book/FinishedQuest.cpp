/*
 * Turns the rewards of a finished quest into changes to the player, icons for the HUD and
 * follow-up windows. Take or SetRewards runs first and fills the given rewards, the gains and the
 * opened zone. ShowRewardsIn then ties the gains to the icons of a visible row, and QueueFollowUps
 * reads the zone and the new levels to decide which windows come next.
 */
#include "game/quest/book/FinishedQuest.h"

#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "game/characters/VtNPCManager.h"
#include "game/edit/zones/VtUIWindowZoneOpenResult.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/hud/VtUIWindowLevelUpResult.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Wallets.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"
#include "ui/window/VtTask_Windows.h"
#include "ui/window/VtUIMode.h"

namespace {

Routine Task_ShowZoneOpenWindow() {
    if (VtUIWindowZoneOpenResult* window = VtUIMode::WindowZoneOpenResult()) {
        window->bCameraMove = true;
        window->ShowZoneOpenResult();
    }
    // The task ends a frame after the window was told to open, so the queued wait for its closing
    // can't start before that.
    co_await NextFrame();
}

// An item counts as mailed if its result exists but reports 0 added items, and no pet was added
// instead. Without a result, the item doesn't count as mailed.
bool CameByMail(const GivenReward& given) {
    const AddingUserItemResult* added = given.addingUserItemResult.Get();
    return given.reward && given.reward->rewardType == Reward::REWARD_TYPE_ITEM && added && added->itemCnt == 0 &&
           !given.addedUserPetInfo;
}

}  // namespace

void FinishedQuest::Take(CDUser& me, const List<GivenReward>& rewards, int32_t level, int64_t exp) {
    givenRewards = rewards;
    // Must be read before the loop applies the rewards, because UpdateEditWallet needs the old
    // amounts.
    const UserMoney before = me.Profile->GetCurrentMoney();
    for (const GivenReward& given : rewards) {
        if (!given.reward) continue;
        gains.Add(ToFlight(*given.reward));
        if (given.reward->rewardType == Reward::REWARD_TYPE_OPENFIELD) zoneId = given.reward->zoneId;
        me.SetByReward_Nimbo(given);
    }
    UpdateEditWallet(me, before);
    me.SetLevelByReply(level, exp);
    me.LateUpdateInfo();
}

void FinishedQuest::SetRewards(const VtPacketQuestRewardInfo& summary) {
    const auto add = [this](const Reward& reward) {
        givenRewards.emplace_back().reward.Make() = reward;
        gains.Add(ToFlight(reward));
    };
    // With Gold 50 and BuffGold 10, this adds one gold reward with statusValue 50 and buffedValue
    // 10. With Gold 0 it adds none, even if there is a buff.
    const auto addAmount = [&add](int32_t type, int32_t amount, int32_t buff = 0) {
        if (amount > 0) add({.rewardType = type, .statusValue = amount, .buffedValue = buff});
    };
    addAmount(Reward::REWARD_TYPE_EXP, summary.Exp, summary.BuffExp);
    addAmount(Reward::REWARD_TYPE_GOLD, summary.Gold, summary.BuffGold);
    addAmount(Reward::REWARD_TYPE_HEART, summary.Heart);
    addAmount(Reward::REWARD_TYPE_CASH, summary.Cash);
    for (const auto& [itemId, count] : summary.ItemList)
        add({.rewardType = Reward::REWARD_TYPE_ITEM, .itemId = itemId, .itemCnt = count});
    for (const auto& [npcId, points] : summary.NpcGfList) {
        add({.rewardType = Reward::REWARD_TYPE_GF, .gfNpcId = npcId, .gfValue = points});
        if (VtNPCManager* npcs = VtNPCManager::Get()) npcs->AddGFExp(npcId, points);
    }
    zoneId = summary.ZoneID;
}

List<Reward> FinishedQuest::Rewards() const {
    List<Reward> rewards;
    for (const GivenReward& given : givenRewards)
        if (given.reward) rewards.push_back(*given.reward);
    return rewards;
}

void FinishedQuest::ShowRewardsIn(const List<Ref<VtUIRewardInfoSetter>>& row, UIRect* clippingRect) {
    // The assignment replaces the rewards that gains held before, so the icons of this row are the
    // ones that fly. The erase below must follow it.
    gains.rewards = ShowRewards(row, Rewards(), clippingRect);
    for (const GivenReward& given : givenRewards)
        if (CameByMail(given))
            std::erase_if(gains.rewards, [itemId = ToFlight(*given.reward).itemid](const auto& icon) {
                return icon.itemid == itemId;
            });
}

void FinishedQuest::QueueFollowUps(VtUIWindow* previous) const {
    std::vector<VtTaskPtr> tasks;
    if (previous) tasks.push_back(std::make_shared<VtTask_WaitCloseWindow>(previous));
    tasks.push_back(AsTask(VtUIPanelResultObjMgr::_WaitForAll()));
    if (zoneId != 0) {
        tasks.push_back(AsTask(Task_ShowZoneOpenWindow()));
        // Keeps the level window, which is queued after this, from opening over the zone window.
        tasks.push_back(std::make_shared<VtTask_WaitCloseWindow>(VtUIMode::WindowZoneOpenResult().GetWindow()));
    }
    // HasLevelUp ensures that levelUps isn't empty when developerLevelUp is missing, so back() is
    // valid. The window gets its data now, but the queued task shows it later.
    if (HasLevelUp()) {
        // If the player has reached several levels at once, the window shows only the last level.
        if (VtUIWindowLevelUpResult* window = VtUIMode::WindowLevelUpResult())
            developerLevelUp ? window->SetLevelUpResultWindow(*developerLevelUp)
                             : window->SetLevelUpResultWindow(levelUps.back());
        tasks.push_back(AsTask(VtUIWindowLevelUpResult::Task_ShowLevelUpResultWindow()));
    }
    // The list holds the wait for the icons in any case, so this condition, and not the list's
    // size, decides whether something is queued.
    if (zoneId != 0 || HasLevelUp()) VtTask::AddTaskAtNextList(tasks);
}
