// Applies the rewards that come when a tutorial saves its progress. Also sends the requests of the developer mode.
#include "game/dress/CDChar.h"
#include "game/hud/RewardFlight.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/OnSuccess.h"
#include "game/tutorial/CDTutorial.h"
#include "game/tutorial/VtTutorialManager.h"
#include "game/tutorial/VtUIWindowTutorialReward.h"
#include "generated/net/dbplayer.h"
#include "generated/net/items.h"
#include "generated/net/localprogress.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "generated/net/tutorial.h"
#include "net/ModifiedInfo.h"
#include "ui/window/VtUIMode.h"

namespace {

// Sends the tutorial's requests and copies the answers into the player's data. Each of the three
// coroutines passes a handler to VtNetwork::Request, and the handler updates CDUser and, where
// needed, the manager. Handlers fetch the manager again, because it may be gone when the answer
// arrives. Onres_RewaraItem_Nimbo sends nothing and applies a finished result directly. Both
// reward paths show the window before they change the inventory and the profile.
void ShowReward(const SaveTutorialRes& reward) {
    if (VtUIWindowTutorialReward* window = VtUIMode::WindowTutorialReward()) window->ShowTutorialRewardWindow(reward);
}

// Starts the tutorial that the answer names, which CheckStartOnDevice asked about.
void OnResCheckTutorial(CDUser&, const RES_TutorialStartCheck& res) {
    if (VtTutorialManager* tutorials = VtTutorialManager::GET()) tutorials->StartBase(res.TutorialBaseID);
}

void OnResSaveTutorial(CDUser& me, const RES_TutorialInfo& res) {
    if (res.Tutorial) me.Tutorial->SetByDB(*res.Tutorial);
    VtTutorialManager* tutorials = VtTutorialManager::GET();
    // The saved progress is applied in any case. The steps below are only for an answer that ends
    // the tutorial.
    if (!res.isTutorialFinish || !tutorials) return;
    tutorials->FinishTutorial();
    me.Tutorial->AddTutorialBaseComplete(res.Tutorial_Base_Id);
    // Comes last, so that the base is already recorded as complete when the main room is checked.
    tutorials->CheckMainRoomComplete(res.Tutorial_Base_Id);
}

void OnResRewardItem(CDUser& me, const RES_Tutorial_RequestItem& res) {
    const VtTutorialManager* tutorials = VtTutorialManager::GET();
    if (tutorials && tutorials->ShowResultPopup) {
        // Rebuilds the answer in the form that the reward window takes. This copy is only for
        // display, and the real inventory comes from the answer below.
        SaveTutorialRes reward;
        UserMoney& money = reward.money.Make();
        money.gold = res.Reward_Gold;
        money.heart = res.Reward_Heart;
        money.cashFree = res.Reward_Cash;
        auto& added = reward.stackItemInventory.Make().added;
        for (const auto& [itemId, count] : res.Reward_Items) {
            added[itemId].itemId = itemId;
            added[itemId].count = count;
        }
        ShowReward(reward);
    }
    me.Inventory->SetByDB(res.Inventory.Get());
    if (res.Profile) me.Profile->SetByDB(*res.Profile);
}

}  // namespace

// Calls GetAdjustValue before SetByDB, because GetAdjustValue computes the gain from the old balances.
void VtTutorialManager::Onres_RewaraItem_Nimbo(const SaveTutorialRes& res) {
    CDUser* me = CDUser::Mine();
    if (!me) return;
    if (res.popUp) {
        SaveTutorialRes reward = res;
        // Changes only the copy for the window. With 100 gold before and 150 in the answer, the
        // window gets 50, while the profile below gets 150.
        reward.money.Make() = me->Profile->GetAdjustValue(res.money);
        ShowReward(reward);
    }
    me->Profile->SetByDB(res.money);
    me->Inventory->SetByModifiedInfo(res.stackItemInventory.Get());
    if (!res.dressroom.empty()) me->Inventory->SetByModifiedInfo(res.dressroom, {}, {});
    // Set only after the rewards have been applied, so code that waits for this flag finds the new
    // values. Without a user it stays unchanged.
    IsSaveComplete = true;
    me->LateUpdateInfo();
}

Routine VtTutorialManager::CheckStartOnDevice(int32_t baseId) {
    REQ_TutorialStartCheck req;
    req.TutorialBaseID = baseId;
    co_await VtNetwork::Request(req, VtRequest::OnSuccess(OnResCheckTutorial));
}

// The request lives in the coroutine's frame, so it exists until the answer arrives. Whether the
// tutorial ends depends on the answer, not on isFinish here.
Routine VtTutorialManager::SaveTutorial(int32_t baseId, int32_t savePointId, bool isFinish) {
    REQ_TutorialInfo req;
    req.Tutorial_Base_Id = baseId;
    req.LastPlay_SavePointID = savePointId;
    req.isTutorialFinish = isFinish;
    co_await VtNetwork::Request(req, VtRequest::OnSuccess(OnResSaveTutorial));
    co_await NextFrame();
}

Routine VtTutorialManager::RequestRewardItem(int32_t rewardId) {
    REQ_Tutorial_RequestItem req;
    req.Reward_Id = rewardId;
    co_await VtNetwork::Request(req, VtRequest::OnSuccess(OnResRewardItem));
    // Gives the game one more frame after the request before the caller continues.
    co_await NextFrame();
}
