/*
 * Opens the level-up window, at once or after other things on the screen have finished. Take cuts
 * the level-ups out of a reply, and the Show methods hand a record to the window. ShowNow queues
 * the window while the HUD's experience is still frozen or counting, and ShowAfterCrafting starts
 * a routine that waits for the crafting result to close. The other methods hold back the HUD's
 * gems or fill the values that the window shows.
 */
#include "game/hud/CDLevelUpResult.h"

#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/VtUIWindowLevelUpResult.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/developer.h"
#include "generated/net/reward.h"
#include "ui/window/VtTask_Windows.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDLevelUpResult, Context, OBSERVED(LevelValue), OBSERVED(RewardValue), OBSERVED(IsBtnShare),
         OBSERVED(IsShowOrrinShare), OBSERVED(FeedOrrinShareRewardAmount), OBSERVED(FeedOrrinShareIconAtlas),
         OBSERVED(FeedOrrinShareIconId))

namespace {

template <class Record>
void ShowNow(const Record& info) {
    VtUIWindowLevelUpResult* window = VtUIMode::WindowLevelUpResult();
    if (!window) return;
    window->SetLevelUpResultWindow(info);
    // The window would cover the reward icons that still fly to the HUD, so it waits until they have landed.
    const CDHudValue* exp = CDHudDisplay::FindValue(Ref_RewardType::EXP);
    // If the HUD has no number for experience, there is nothing to wait for, and the window opens
    // at once.
    if (exp && exp->Status() != eVtHudStatus::ForceUpdate)
        VtTask::AddTaskAtNext(AsTask(VtUIWindowLevelUpResult::Task_ShowLevelUpResultWindow()));
    else
        window->ShowLevelUpResultWindow();
}

// Shows the level-up window after the player has closed the crafting result. Waits outside the task queue, so that the
// player's other requests don't have to wait.
Routine ShowAfterResult() {
    co_await VtTask_Base::Run(std::make_shared<VtTask_WaitEndMode>(eVtUIMode::Craft_Result), nullptr);
    VtTask::AddTaskAtNext(AsTask(VtUIWindowLevelUpResult::Task_ShowLevelUpResultWindow()));
}

template <class Record>
void ShowAfterCrafting(const Record& info) {
    VtUIWindowLevelUpResult* window = VtUIMode::WindowLevelUpResult();
    if (!window) return;
    // The routine gets no record, and `info` is only a reference that may be gone when the routine
    // continues. So the window is filled before the routine starts.
    window->SetLevelUpResultWindow(info);
    VtTask::StartRoutine(ShowAfterResult());
}

}  // namespace

void CDLevelUpResult::HoldReward() { reward.Hold(Ref_RewardType::CASH); }

// These functions change the const reply. They remove its level-ups, so that ReplyChanges doesn't show them again.
List<LevelUpInfo> CDLevelUpResult::Take(const Res_NimboSubInfo* subInfo) {
    if (!subInfo) return {};
    // Leaves an empty list behind, so a second Take returns nothing. The reply must not be an
    // object declared const, because writing to such an object is undefined behaviour.
    return std::exchange(const_cast<Res_NimboSubInfo*>(subInfo)->levelUpInfos, {});
}

Box<ResLevelUpInfo> CDLevelUpResult::Take(const Res_Base& res) {
    // A record without IsLevelUp stays in the reply.
    if (!res.LevelUpInfo || !res.LevelUpInfo->IsLevelUp) return nullptr;
    return std::exchange(const_cast<Res_Base&>(res).LevelUpInfo, nullptr);
}

void CDLevelUpResult::ShowLevelUpInfo(const List<LevelUpInfo>& infos) {
    // With entries for the levels 5, 6 and 7 in this order, only the entry for 7 reaches the
    // window.
    if (!infos.empty()) ShowNow(infos.back());
}

void CDLevelUpResult::ShowLevelUpInfo(const ResLevelUpInfo& info) {
    if (info.IsLevelUp) ShowNow(info);
}

// Doesn't check IsLevelUp, unlike ShowLevelUpInfo. A record from Take has it set, but the caller
// must test the box for null before passing its content.
void CDLevelUpResult::ShowWindowByRequestAccept_Client(const ResLevelUpInfo& info) { ShowNow(info); }

void CDLevelUpResult::ShowWindowByCraftingResult_Nimbo(const List<LevelUpInfo>& infos) {
    if (!infos.empty()) ShowAfterCrafting(infos.back());
}

// Doesn't check IsLevelUp either, so pass only a record of a real level-up.
void CDLevelUpResult::ShowWindowByCraftingResult_Client(const ResLevelUpInfo& info) { ShowAfterCrafting(info); }

void CDLevelUpResult::SetLevelUpResultRewardValue(const Reward* reward) {
    // A null reward also gives 0, so the amount from an earlier level-up doesn't remain.
    SetRewardValue(reward && reward->rewardType == Reward::REWARD_TYPE_CASH ? reward->statusValue : 0);
}

void CDLevelUpResult::SetOrrinShareRewardInfo(int32_t itemId, int32_t amount) {
    SetFeedOrrinShareRewardAmount(amount);
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    // For an unknown item the earlier icon stays, while the amount has already changed.
    if (!item) return;
    SetFeedOrrinShareIconAtlas(item->AtlasType);
    SetFeedOrrinShareIconId(item->IconId);
}

void CDLevelUpResult::SetCurrentLevel() {
    if (const CDUser* me = CDUser::Mine()) SetLevelValue(me->LevelInfo->UserLevel());
}
