#include "game/startup/VtTask_HomeStart.h"

#include "engine/scene/Clock.h"
#include "game/startup/GameRooms.h"
#include "generated/enums/eVtLock.h"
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

constexpr double LuckyBoxSeconds = 30;
// An offer that the player looks at may take a while; a service that never answers must not take the game with it.
constexpr double LongestOffer = 60;

bool IsLive() { return VtNetwork::Kind == eVtNetworkKind::Nimbo; }
bool IsDeveloper() { return VtNetwork::Kind == eVtNetworkKind::Client; }
bool Asks(const std::function<bool()>& question) { return question && question(); }
bool IsFirstTutorialOver() {
    return !StoryRoom::isTutorialComplete_MainRoom || StoryRoom::isTutorialComplete_MainRoom();
}

// Runs what a room has installed, if it has.
Routine Do(std::function<Routine()> step) {
    if (step) co_await step();
}

// A failure changes nothing; nobody needs to hear of it.
eCommonResponse TakeLoginBonus(Ref_CmdResult cmdResult, CheckInGamePromotionRes& data) {
    if (cmdResult == Ref_CmdResult::SUCCESS) {
        BonusRoom::setLoginBonus(data);
        BonusRoom::setLoginBonusMonthly(data);
        BonusRoom::setLoginBonusRetention(data);
    }
    return eCommonResponse::PassThrough;
}
eCommonResponse TakeRetention(Ref_CmdResult cmdResult, GetTodayInGamePromotionsRes& data) {
    if (cmdResult == Ref_CmdResult::SUCCESS) BonusRoom::setRetentionRewards(data);
    return eCommonResponse::PassThrough;
}
eCommonResponse TakeWelcomeEvent(Ref_CmdResult cmdResult, GetWelcomeEventPromotionRes& data) {
    if (cmdResult == Ref_CmdResult::SUCCESS && BonusRoom::setWelcomeEvent && BonusRoom::setWelcomeEvent(data))
        VtUIMode::Begin(eVtUIMode::Quest_Event, VtUIMode::useWindowTask);
    return eCommonResponse::PassThrough;
}

// Until an offer is closed, or nobody can expect it any more.
Routine WaitForOffer(std::shared_ptr<bool> isClosed) {
    for (const double until = Clock::RealTime() + LongestOffer; !*isClosed && Clock::RealTime() < until;)
        co_await NextFrame();
}

}  // namespace

Routine VtTask_NPCManagerInit::_DoTask(VtProgress) {
    co_await Do(FieldRoom::startNPCs);
    co_await EndOfFrame();
}

// ---- Bonuses

Routine VtTask_LoginBonus::_DoTask(VtProgress) {
    {
        PacketWait wait(eVtLock::_LoginBonus);
        co_await Do(BonusRoom::loadLuckyBoxTags);
    }
    if (IsFirstTutorialOver()) {
        PacketWait wait(eVtLock::_LoginBonus);
        if (IsLive()) co_await VtNetwork::RequestNimbo(CheckInGamePromotionReq(), TakeLoginBonus);
        if (IsDeveloper()) co_await Do(BonusRoom::developerLoginBonus);
    } else {
        BonusRoom::putOffLoginBonus();
    }
    co_await EndOfFrame();
}

Routine VtTask_LoginBonusMonthly::_DoTask(VtProgress) {
    while (Asks(BonusRoom::isShowLoginBonus)) co_await NextFrame();
    if (IsFirstTutorialOver()) {
        PacketWait wait(eVtLock::_LoginBonus);
        if (IsLive()) BonusRoom::showLoginBonusMonthly();
        if (IsDeveloper()) co_await Do(BonusRoom::developerLoginBonusMonthly);
    }
    co_await EndOfFrame();
}

Routine VtTask_LoginBonusRetention::_DoTask(VtProgress) {
    while (Asks(BonusRoom::isShowLoginBonusMonthly)) co_await NextFrame();
    if (IsFirstTutorialOver() && IsLive()) {
        PacketWait wait(eVtLock::_LoginBonus);
        GetTodayInGamePromotionsReq req;
        req.types.push_back("monthlyExtra");
        co_await VtNetwork::RequestNimbo(req, TakeRetention);
        if (Asks(BonusRoom::hasRetentionReward))
            VtUIMode::Begin(eVtUIMode::LoginBonus_Retention, VtUIMode::useWindowTask);
    }
    co_await EndOfFrame();
}

Routine VtTask_WelcomeEventPromotion::_DoTask(VtProgress) {
    PacketWait wait(eVtLock::_WelcomeEventPromotion);
    if (IsLive()) co_await VtNetwork::RequestNimbo(GetWelcomeEventPromotionReq(), TakeWelcomeEvent);
}

// ---- Offers

Routine VtTask_CashPromotionLogin::_DoTask(VtProgress) {
    while (Asks(BonusRoom::isShowLoginBonusRetention)) co_await NextFrame();
    if (IsDeveloper()) {
        PacketWait wait(eVtLock::_CashPromotion);
        co_await Do(BonusRoom::developerCashPromotionLogin);
    }
    co_await Do(BonusRoom::showCashPromotions);
}

Routine VtTask_CashPromotionLvUp::_DoTask(VtProgress) {
    if (IsDeveloper()) {
        PacketWait wait(eVtLock::_CashPromotion);
        co_await Do(BonusRoom::developerCashPromotionLvUp);
    }
    co_await Do(BonusRoom::showCashPromotions);
}

Routine VtTask_LuckyBoxList::_DoTask(VtProgress) {
    const bool isOld =
        !BonusRoom::getLuckyBoxTime || Clock::RealTime() - BonusRoom::getLuckyBoxTime() >= LuckyBoxSeconds;
    if (isOld || m_bError) co_await Do(BonusRoom::getLuckyBoxes);
    BonusRoom::updateLuckyBoxWindow();
    co_await NextFrame();
}

Routine VtTask_TallyGetOffer::_DoTask(VtProgress) {
    TrackingRoom::queryOffers();
    co_await EndOfFrame();
}

Routine VtTask_TallyShowAllOffer::_DoTask(VtProgress) { co_await Do(TrackingRoom::showAllOffers); }

Routine VtTask_TallyShowLatestOffer::_DoTask(VtProgress) {
    if (!TrackingRoom::showLatestOffer) co_return;
    auto isClosed = std::make_shared<bool>(false);
    TrackingRoom::showLatestOffer([isClosed] { *isClosed = true; });
    co_await WaitForOffer(isClosed);
}

Routine VtTask_TallyShowOfferById::_DoTask(VtProgress) {
    if (!TrackingRoom::showOfferById) co_return;
    auto isClosed = std::make_shared<bool>(false);
    TrackingRoom::showOfferById(offerId, [isClosed] { *isClosed = true; });
    co_await WaitForOffer(isClosed);
}
