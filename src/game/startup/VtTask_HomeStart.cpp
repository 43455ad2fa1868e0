/*
 * Runs the steps after the player reaches the home as separate tasks: preparing the characters,
 * giving login bonuses, and showing promotions, lucky boxes and offers. The bonus tasks form a
 * chain, in which a task first waits until the previous bonus window has closed, so that the
 * windows don't cover each other. Reply handlers store their results in the player's data, and a
 * later step reads them there; the monthly task, for example, shows what the first bonus task
 * fetched. The order of the tasks therefore matters.
 */
#include "game/startup/VtTask_HomeStart.h"

#include "engine/scene/Clock.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/characters/VtNPCManager.h"
#include "game/devtools/VtRequestDeveloper.h"
#include "game/mail/CDPostBox.h"
#include "game/player/CDUser.h"
#include "game/quest/bonus/CDLoginBonus.h"
#include "game/quest/bonus/CDLoginBonusMonthly.h"
#include "game/quest/bonus/CDLoginBonusRetention.h"
#include "game/server/IsLive.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/lucky/VtRequestLuckyBox.h"
#include "game/shop/lucky/VtUIWindowLuckyBox.h"
#include "game/shop/promotion/CDWelcomeEventPromotion.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "game/tutorial/CDTutorial.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/net/reward.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtTask_NPCManagerInit, VtTask_Base)
DESCRIBE_EMPTY(VtTask_LoginBonus, VtTask_Base)
DESCRIBE_EMPTY(VtTask_LoginBonusMonthly, VtTask_Base)
DESCRIBE_EMPTY(VtTask_LoginBonusRetention, VtTask_Base)
DESCRIBE_EMPTY(VtTask_WelcomeEventPromotion, VtTask_Base)
DESCRIBE_EMPTY(VtTask_CashPromotionLogin, VtTask_Base)
DESCRIBE_EMPTY(VtTask_CashPromotionLvUp, VtTask_Base)
DESCRIBE_EMPTY(VtTask_LuckyBoxList, VtTask_Base)
DESCRIBE_EMPTY(VtTask_TallyGetOffer, VtTask_Base)
DESCRIBE_EMPTY(VtTask_TallyShowAllOffer, VtTask_Base)
DESCRIBE_EMPTY(VtTask_TallyShowLatestOffer, VtTask_Base)
DESCRIBE_EMPTY(VtTask_TallyShowOfferById, VtTask_Base)

namespace {

// The age, in seconds, from which the list of lucky boxes counts as old: at 29 seconds it is
// reused, at 30 it is fetched again.
constexpr double LuckyBoxSeconds = 30;
// The longest time, in seconds, that the game waits for the player to close an offer's window. Without this limit, the
// game would wait forever if the service that shows the offers never reported the closing.
constexpr double LongestOffer = 60;

// The player. Never null, because these tasks run only after a login.
CDUser& Me() { return *CDUser::Mine(); }
bool IsFirstTutorialOver() { return Me().Tutorial->isTutorialComplete_MainRoom(); }

Routine ShowCashPromotions() {
    if (VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get()) co_await promotions->_ShowCashPromotion();
}

Routine UntilClosed(eVtWindowType type) {
    // Ends at once if the window was never opened or there is no window manager, so a skipped
    // bonus doesn't hold up the next task.
    const VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    while (windows && windows->IsShowWindowWithBatchProcessing(type)) co_await NextFrame();
}

// Stores the login bonuses. Their rewards come by mail, so the mailbox gets a mark. Failures are ignored.
eCommonResponse Res_CheckInGamePromotion(Ref_CmdResult cmdResult, CheckInGamePromotionRes& data) {
    if (cmdResult == Ref_CmdResult::SUCCESS) {
        // A reply without rewards leaves the mailbox's mark as it is.
        if (!data.rewards.empty()) CDPostBox::Mine()->SetNewPostState(true);
        // One reply carries the data of all three bonuses. The windows of the later ones are
        // opened by their own tasks.
        Me().LoginBonus->SetByNimbo(data);
        Me().LoginBonusMonthly->SetByNimbo(data);
        Me().LoginBonusRetention->SetByNimbo(data);
    }
    return eCommonResponse::PassThrough;
}
eCommonResponse Res_GetTodayInGamePromotion(Ref_CmdResult cmdResult, GetTodayInGamePromotionsRes& data) {
    if (cmdResult == Ref_CmdResult::SUCCESS) Me().LoginBonusRetention->SetByNimbo(data);
    return eCommonResponse::PassThrough;
}
eCommonResponse Res_GetkInGamePromotion(Ref_CmdResult cmdResult, GetWelcomeEventPromotionRes& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::PassThrough;
    CDWelcomeEventPromotion& event = *Me().WelComeEventPromotion;
    event.SetByNimbo(data);
    // HasAbleReward reads what SetByNimbo has just stored. The event opens only if there is a
    // reward to collect.
    if (event.HasAbleReward()) VtUIMode::Begin(eVtUIMode::Quest_Event, VtUIMode::useWindowTask);
    return eCommonResponse::PassThrough;
}

// Waits until the player closes an offer's window, but no longer than LongestOffer.
Routine WaitForOffer(std::shared_ptr<bool> isClosed) {
    // The limit is fixed once, at the start: a wait that begins at second 100 ends at second 160
    // at the latest, even if the flag is still false.
    for (const double until = Clock::RealTime() + LongestOffer; !*isClosed && Clock::RealTime() < until;)
        co_await NextFrame();
}

}  // namespace

Routine VtTask_NPCManagerInit::_DoTask(VtProgress) {
    // Waits for Init to finish, so that tasks after this one find the characters ready.
    if (VtNPCManager* npcs = VtNPCManager::Get()) co_await npcs->Init();
    co_await EndOfFrame();
}

Routine VtTask_LoginBonus::_DoTask(VtProgress) {
    {
        // The inner block ends this wait before the callback is set. The check-in below has its
        // own.
        PacketWait wait(eVtLock::_LoginBonus);
        if (VtLuckyBoxMgr* boxes = VtLuckyBoxMgr::Get()) co_await boxes->_Request_EtcData();
    }
    // Set before the check-in, so that the callback is in place when the reply stores the bonus.
    Me().LoginBonus->SetEventCallback();
    if (IsFirstTutorialOver()) {
        PacketWait wait(eVtLock::_LoginBonus);
        if (IsLive()) co_await VtNetwork::RequestNimbo(CheckInGamePromotionReq(), Res_CheckInGamePromotion);
        if (IsDeveloperMode()) co_await VtRequest::_LoginBonus_Client();
    } else {
        // During the first tutorial no bonus is requested. The flag is set instead, just as
        // BeginDay does for a new day.
        Me().LoginBonus->dailyReset = true;
    }
    co_await EndOfFrame();
}

Routine VtTask_LoginBonusMonthly::_DoTask(VtProgress) {
    co_await UntilClosed(eVtWindowType::LoginBonus_Weekly);
    if (IsFirstTutorialOver()) {
        // Res_CheckInGamePromotion has filled rewardResult during VtTask_LoginBonus, so that task
        // must have run before. Without a result there is nothing to show.
        if (IsLive() && Me().LoginBonusMonthly->rewardResult)
            VtUIWindow::ShowWindow(VtUIMode::WindowLoginBonusMonthly().GetWindow());
        if (IsDeveloperMode()) co_await VtRequest::_LoginBonusMonthly_Client();
    }
    co_await EndOfFrame();
}

Routine VtTask_LoginBonusRetention::_DoTask(VtProgress) {
    co_await UntilClosed(eVtWindowType::LoginBonus_Monthly);
    if (IsFirstTutorialOver() && IsLive()) {
        PacketWait wait(eVtLock::_LoginBonus);
        GetTodayInGamePromotionsReq req;
        req.types.push_back("monthlyExtra");
        co_await VtNetwork::RequestNimbo(req, Res_GetTodayInGamePromotion);
        // The handler only stores the reply, so the window is opened here, once the awaited
        // request is complete.
        if (Me().LoginBonusRetention->rewardResult)
            VtUIMode::Begin(eVtUIMode::LoginBonus_Retention, VtUIMode::useWindowTask);
    }
    co_await EndOfFrame();
}

Routine VtTask_WelcomeEventPromotion::_DoTask(VtProgress) {
    co_await UntilClosed(eVtWindowType::LoginBonus_Retention);
    // Created only after the bonus window has closed, so that the wait indicator isn't active
    // while the player still has to close that window.
    PacketWait wait(eVtLock::_WelcomeEventPromotion);
    if (IsLive()) co_await VtNetwork::RequestNimbo(GetWelcomeEventPromotionReq(), Res_GetkInGamePromotion);
}

Routine VtTask_CashPromotionLogin::_DoTask(VtProgress) {
    // The promotions wait for the last bonus window, too. The task for a new level has no such
    // wait, because it doesn't belong to the login's chain.
    co_await UntilClosed(eVtWindowType::LoginBonus_Retention);
    if (IsDeveloperMode()) {
        PacketWait wait(eVtLock::_CashPromotion);
        co_await VtRequest::_CashPromotionLogin_Client();
    }
    co_await ShowCashPromotions();
}

Routine VtTask_CashPromotionLvUp::_DoTask(VtProgress) {
    if (IsDeveloperMode()) {
        PacketWait wait(eVtLock::_CashPromotion);
        co_await VtRequest::_CashPromotionLvUp_Client();
    }
    co_await ShowCashPromotions();
}

Routine VtTask_LuckyBoxList::_DoTask(VtProgress) {
    const VtLuckyBoxMgr* boxes = VtLuckyBoxMgr::Get();
    // Without a manager the list doesn't count as old, so only m_bError can cause a request.
    const bool isOld = boxes && Clock::RealTime() - boxes->LastRefreshTime() >= LuckyBoxSeconds;
    if (isOld || m_bError) co_await VtRequest::_LuckyBox_GetLuckyBox();
    // The layout is updated even if nothing was fetched.
    if (VtUIWindowLuckyBox* window = VtUIMode::WindowLuckyBoxMain()) window->UpdateLayoutScroll();
    co_await NextFrame();
}

Routine VtTask_TallyGetOffer::_DoTask(VtProgress) {
    // No callback is passed and nothing is awaited, so the task ends while the offers may still be
    // loading.
    TallyPlayManager::Instance().GetOfferAsync(nullptr);
    co_await EndOfFrame();
}

// LongestOffer doesn't apply here; the task lasts as long as the manager's routine.
Routine VtTask_TallyShowAllOffer::_DoTask(VtProgress) { co_await TallyPlayManager::Instance().ShowAllOfferRoutine(); }

Routine VtTask_TallyShowLatestOffer::_DoTask(VtProgress) {
    // The flag is shared with the callback, which may come after the time limit, when this routine
    // has ended. A local variable would be gone by then.
    auto isClosed = std::make_shared<bool>(false);
    TallyPlayManager::Instance().ShowLatestOffer([isClosed] { *isClosed = true; });
    co_await WaitForOffer(isClosed);
}

Routine VtTask_TallyShowOfferById::_DoTask(VtProgress) {
    auto isClosed = std::make_shared<bool>(false);
    // Shows one particular offer, but waits under the same limit as the latest one.
    TallyPlayManager::Instance().ShowOfferById(offerId, [isClosed] { *isClosed = true; });
    co_await WaitForOffer(isClosed);
}
