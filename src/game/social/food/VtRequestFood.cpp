// Meals in a friend's home.
#include "game/social/food/VtRequestFood.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementAnimInfo.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/CDInventory.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/Wallets.h"
#include "game/quest/achievements/VtRequestAchievement.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/server/VtDisplayResultInfo.h"
#include "game/social/food/CDFoodPassword.h"
#include "game/social/food/VtUIWindowFoodPasswordKeypad.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_GoogleAchieveSteptype.h"
#include "generated/net/farming.h"
#include "generated/net/localhome.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

using enum Ref_BalloonIconType;

namespace {

// The plate that the player eats from, and the rewards.
struct Meal {
    // uniqueKey identifies the plate in requests and in the home's data, clientKey in the balloon
    // panel.
    int64_t uniqueKey, clientKey;
    Ref_BalloonIconType kind;
    // Shared, because the meal is passed on by value: what a reply handler writes into its copy
    // must reach _Eat_Food, which plays the rewards from its own.
    std::shared_ptr<VtDisplayResultInfo> rewards = std::make_shared<VtDisplayResultInfo>();
    // Set only when a reply confirms the meal. It stays false after every refusal or failure.
    std::shared_ptr<bool> isEaten = std::make_shared<bool>(false);
};

void CloseBalloonOf(const Meal& meal) {
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->CloseBalloon(meal.kind, meal.clientKey);
}

// Ends both ways to ask for this plate: the balloon above it and the keypad.
void StopOffering(const Meal& meal) {
    CloseBalloonOf(meal);
    VtUIWindow::CloseWindow(VtUIMode::WindowFoodPasswordKeypad().IfShown());
}

// Returns null if no friend's home is loaded or the plate is not in it, so callers must check.
std::shared_ptr<CDFieldObject> FindPlate(const Meal& meal) {
    const CDFriendHome* visited = VtGlobalUserMgr::Get()->FriendData();
    return visited ? visited->Home->GetFieldObjectByFieldObjectUniqueKey(meal.uniqueKey) : nullptr;
}

void SettingFoodRemainCount(const Meal& meal, int32_t remainCount) {
    const std::shared_ptr<CDFieldObject> plate = FindPlate(meal);
    if (!plate) return;
    plate->RemainCount = remainCount;
    // The placed object is updated only once the plate is empty. A change from 3 to 2 touches just
    // the data; a change to 0 also reaches the object.
    if (ObjectManager* objects = remainCount < 1 ? ObjectManager::instance.Get() : nullptr)
        objects->ApplyContextDataByFieldObjectUniqueKey(meal.uniqueKey, plate);
}

// Marks the dish as locked, because its owner has just set a password. A tap on the balloon above it now opens the
// keypad.
void ShowLock(const Meal& meal) {
    const std::shared_ptr<CDFieldObject> plate = FindPlate(meal);
    // A dish already known to be locked keeps its colour. Otherwise the colour is not known here,
    // and Yellow is used as for a new lock.
    if (!plate || plate->IsHavePassword) return;
    plate->IsHavePassword = true;
    plate->FoodPasswordColor = int32_t(CDFoodPassword::PasswordColor::Yellow);
}

void CloseKeypad(const Meal& meal) {
    // If the keypad is not shown, no password was being typed. Do_Eat_Food has then closed the
    // balloon already, and no message is due.
    if (!VtUIMode::WindowFoodPasswordKeypad().IsShown()) return;
    VtString::MsgBox(Ref_MessageBox::FoodPassword_Correct);
    StopOffering(meal);
}

void Eat(CDUser& me, const EatFoodRes& reply, const Meal& meal) {
    *meal.isEaten = true;
    meal.rewards->SetReward(reply);
    if (reply.foodCountOnToday > 0) {  // an empty reply must not reset the counts
        me.Profile->SetTodayFoodCount(reply.foodCountOnToday);
        SettingFoodRemainCount(meal, reply.remainCount);
    }
    // The returned change in money goes into the analytics call below, so the wallet must be set
    // first.
    const UserMoney change = SetWallet(me, reply.money);
    TallyPlayManager::Instance().TPStashFriend_DoEatFood(change, reply);
    me.Inventory->SetByModifiedInfo(reply.modifiedInventoryStackItems.Get());
    // Noted before _Eat_Food goes on to CloseSpentOffers, which compares the count of meals with
    // the daily maximum.
    CDVisitInfo::Get()->AddEatFoodObject(meal.uniqueKey);
    CDFriend::Get()->AddUserEatFood(CDVisitInfo::Get()->UserID());
    if (VtUIWindowFriendRoomTop* hud = VtUIMode::WindowFriendRoomTop().IfShown()) hud->UpdateEatFood();
    VtRequest::AddGoogleAchievement(Type_GoogleAchieveSteptype::FOOD, 1);
    CloseKeypad(meal);
}

void RefusePassword() {
    VtString::MsgBox(Ref_MessageBox::FoodPassword_Wrong);
    // Empties the typed entries but leaves the keypad open for another try.
    CDFoodPassword::Get()->ClearPassword();
}

// Handles the live server's reply. Results dealt with here return PassThrough, and so do
// connection failures; all others return NextExecute.
eCommonResponse Res_EatFood_Nimbo(Ref_CmdResult cmdResult, EatFoodRes& reply, const Meal& meal) {
    CDUser* me = CDUser::Mine();
    switch (cmdResult) {
        case Ref_CmdResult::SUCCESS:
            if (me) Eat(*me, reply, meal);
            return eCommonResponse::PassThrough;
        case Ref_CmdResult::INVALID_FOOD_PASSWORD:
            // The dish was not known to be locked when the player asked. With the flag set, the
            // balloon that _Eat_Food restores leads to the keypad.
            ShowLock(meal);
            return eCommonResponse::PassThrough;
        case Ref_CmdResult::UNCORRECT_FOOD_PASSWORD:
            RefusePassword();
            return eCommonResponse::PassThrough;
        case Ref_CmdResult::LEAVED_PLAYER:
            // The reply may come after the player has left, and then there is no visit to end.
            if (ObjectManager::GetCurFieldType() == FieldType::FriendHome)
                VtUIWindowFriendRoomTop::LeaveBlocked(Ref_MessageBox::Blocked_User_Visit_Failed);
            return eCommonResponse::PassThrough;
        case Ref_CmdResult::MAX_COUNT_OVER:
            VtString::MsgBox(Ref_MessageBox::No_More_Eat_Food);
            return eCommonResponse::PassThrough;
        case Ref_CmdResult::NOT_REMAINED_COUNT:
        case Ref_CmdResult::NOT_FOUND_FOOD:
        case Ref_CmdResult::ALREADY_EAT_FOOD:
        case Ref_CmdResult::NO_REMAINED_FOOD:
            // For this player the plate has nothing more to give, so it is treated as empty, even
            // if the reason was ALREADY_EAT_FOOD.
            SettingFoodRemainCount(meal, 0);
            VtString::MsgBox(Ref_MessageBox::Food_Eat_Failed);
            return eCommonResponse::PassThrough;
        default:
            return VtRequest::IsConnectionFailure(cmdResult) ? eCommonResponse::PassThrough
                                                             : eCommonResponse::NextExecute;
    }
}

// The developer mode's counterpart of Eat. It takes the remaining count from the reply without a
// condition, and does no achievement or analytics calls.
void Res_EatFood_Client(CDUser& me, const RES_EATFOOD& reply, Meal meal) {
    *meal.isEaten = true;
    meal.rewards->SetReward(reply);
    me.Profile->SetByDB(reply.Profile);
    me.Inventory->SetByModifiedInfo(reply.InventoryModifiedInfo.Get(), me.PostBox.get());
    CDVisitInfo::Get()->AddEatFoodObject(meal.uniqueKey);
    SettingFoodRemainCount(meal, reply.RemainCount);
    CloseKeypad(meal);
}

// Whether the password is right. Used only in developer mode; otherwise, the server checks it.
bool HasRightPassword(const Meal& meal, const List<int32_t>& password) {
    const std::shared_ptr<CDFieldObject> plate = FindPlate(meal);
    // A plate that cannot be found passes, which leaves the decision to the request.
    return !plate || !plate->IsHavePassword || plate->FoodPassword == password;
}

// After a wrong password, or if no reply has arrived, the player may ask for the same meal again.
bool MayTryAgain(Ref_CmdResult result) {
    return result == Ref_CmdResult::UNCORRECT_FOOD_PASSWORD || result == Ref_CmdResult::INVALID_FOOD_PASSWORD ||
           VtRequest::IsConnectionFailure(result) || VtRequest::IsOutcomeUnknown(result);
}

Routine AskToEat(Meal meal, bool ignorePassword, List<int32_t> password) {
    // Lives in the routine's frame, so it lasts through the waits below and ends on every way out.
    const PacketWait wait(eVtLock::_Eat_Food);
    if (!IsLive()) {
        if (!ignorePassword && !HasRightPassword(meal, password)) {
            RefusePassword();
            // No request was sent, so the key that Do_Eat_Food noted must go, or the next try
            // would be refused.
            co_return VtRequest::ClearRequestUniqueKey(meal.uniqueKey);
        }
        REQ_EATFOOD req;
        req.OwnerId = CDVisitInfo::Get()->UserID();
        req.FieldObject_UniqueKey = meal.uniqueKey;
        co_return co_await VtNetwork::Request(req, VtRequest::OnSuccessOrOffline(Res_EatFood_Client, meal));
    }
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::visitAction_eatFood);
    EatFoodReq req;
    req.ownerId = CDVisitInfo::Get()->UserID();
    req.fieldObjectId = meal.uniqueKey;
    req.password = password;
    req.ignorePassword = ignorePassword;
    const auto request = VtNetwork::RequestNimbo(req, {Res_EatFood_Nimbo, meal});
    // The code below relies on the reply handler having run by now, since that is what sets
    // isEaten.
    co_await request;
    if (MayTryAgain(request.GetResult()))
        VtRequest::ClearRequestUniqueKey(meal.uniqueKey);
    else if (!*meal.isEaten)
        StopOffering(meal);  // Do_Eat_Food would refuse another try
}

// Removes the balloons above all dishes if the player may eat nothing more in this home today. Returns whether dishes
// other than `meal` had balloons.
bool CloseSpentOffers(const Meal& meal) {
    VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get();
    // With a maximum of 3, a count of 2 leaves all balloons alone; at 3, both kinds are removed.
    if (!balloons || CDVisitInfo::Get()->EatFoodCount() < VtServerConstants::Get().DAILY_FOOD_BALLOON_MAX_PER_FRIEND())
        return false;
    bool hadOthers = false;
    for (const Ref_BalloonIconType kind : {FRIENDFOOD, FRIENDCASHFOOD}) {
        // Must look at the keys before CloseBalloonAll removes the balloons. This meal's own
        // balloon does not count, as it may still be open when a password was typed.
        hadOthers |= std::ranges::any_of(balloons->GetKeys(kind), [&](int64_t key) { return key != meal.clientKey; });
        balloons->CloseBalloonAll(kind);
    }
    return hadOthers;
}

Routine _Eat_Food(Ref<VtPlacementObject> plate, Meal meal, bool ignorePassword, List<int32_t> password) {
    // The routine may start after the plate has gone, so the checks of Do_Eat_Food are repeated
    // here.
    if (!plate || !plate->contextData) co_return;
    const VtRequest::HeartOrFoodCount count;  // makes the next visit wait until this routine ends
    if (VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get()) me->MoveToFieldObject(plate.Get(), true);
    // Must be read before the password is moved into AskToEat.
    const bool isLocked = !password.empty();  // if true, eating shows FoodPassword_Correct, and no other message
    co_await AskToEat(meal, ignorePassword, std::move(password));
    // Comes before the check of the plate, because the other dishes' balloons must go even if this
    // plate vanished during the wait.
    const bool hadOthers = CloseSpentOffers(meal);
    if (!plate) co_return;
    if (*meal.isEaten) {
        // Tells the player why the other balloons have disappeared. Without others, nothing
        // visible needs explaining.
        if (hadOthers && !isLocked) VtString::MsgBox(Ref_MessageBox::No_More_Eat_Food);
        meal.rewards->Play(true, plate->GridCenterPosition());
        plate->SetAniState(eVtPlacementAnimState::Char_Eat_Food, true, ePlayType::AutoSetting);
    } else if (!VtRequest::IsHaveRequestUniqueKey(meal.uniqueKey) && VtUIPanelFieldBalloon::instance) {
        VtUIPanelFieldBalloon::instance->AddFoodBalloon(*plate, true);  // restores the balloon that Do_Eat_Food closed
    }
    // Keeps the count above alive for one more frame after the rewards have begun to play.
    co_await NextFrame();
}

}  // namespace

// Returns true once the meal is under way, not once it is eaten. Each refusal comes before the key
// is noted, so a false result does not block a later try.
bool VtRequest::Do_Eat_Food(VtPlacementObject& plate, Ref_BalloonIconType kind, bool ignorePassword,
                            const List<int32_t>& password) {
    const ObjectManager* objects = ObjectManager::instance.Get();
    if (User_Visit_Lock || !objects || !objects->isFriendHome() || !plate.contextData) return false;
    if (!objects->CheckPositionCorrect(&plate, VtObjectType::MAX)) return false;
    const Meal meal{plate.FieldObject_UniqueKey(), plate.FieldObject_ClientKey(), kind};
    // The second check stops a double tap from sending two requests for one plate.
    if (!CDVisitInfo::Get()->IsCanEatFoodObject(meal.uniqueKey) || IsHaveRequestUniqueKey(meal.uniqueKey)) return false;
    // With a typed password, the balloon stays until the reply, so that it is still there after a
    // wrong one. CloseKeypad closes it on success.
    VtUIPanelFieldBalloon* balloons = password.empty() ? VtUIPanelFieldBalloon::instance.Get() : nullptr;
    if (balloons && !balloons->CloseBalloon(kind, meal.clientKey)) return false;
    // Must come before the routine starts, since AskToEat may clear the key again.
    AddRequestUniqueKey(meal.uniqueKey);
    // A lock that is already known overrides ignorePassword: true becomes false if IsHavePassword
    // is set.
    VtTask::Request(_Eat_Food(&plate, meal, ignorePassword && !plate.contextData->IsHavePassword, password));
    return true;
}
