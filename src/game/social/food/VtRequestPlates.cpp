// Shows which guests have eaten from the player's own dishes, sets the dishes' passwords, and clears the plates away.
#include "core/diagnostics/VtUtilCrash.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/setting/QueueSettingField.h"
#include "game/items/CDInventory.h"
#include "game/items/CDItemInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/Wallets.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/server/VtDisplayResultInfo.h"
#include "game/social/food/VtRequestFood.h"
#include "game/social/food/VtUIWindowFoodEmptyList.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbhome.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/localhome.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

using VtRequest::OnSuccess;
using VtRequest::OnSuccessOrOffline;

namespace {

using Plate = std::shared_ptr<CDFieldObject>;
using Rewards = std::shared_ptr<VtDisplayResultInfo>;

bool IsVisiting() { return ObjectManager::GetCurFieldType() == FieldType::FriendHome; }

// Hands changed data to the dish's object on the screen. Does nothing on a visit, because the
// objects then belong to the friend's field and the plates to the player's.
void Rebind(const Plate& plate) {
    if (ObjectManager* objects = IsVisiting() ? nullptr : ObjectManager::instance.Get())
        objects->ApplyContextDataByFieldObjectUniqueKey(plate->FieldObject_UniqueKey(), plate);
}

// Showing who has eaten

void ShowEaters(CDUser& me, const List<UserFoodTableEx>& meals, bool isAll) {
    ObjectManager* objects = ObjectManager::instance.Get();
    // SetFoodInfo runs before the condition is tested, so the player's data is updated even if
    // there is no field or it is being edited. Only the rebinding of the changed dishes is left
    // out then.
    if (const auto changed = me.Home->SetFoodInfo(meals, isAll); objects && !objects->isEditMode)
        for (const Plate& plate : changed) Rebind(plate);
    VtUIPanelFieldBalloon* balloons = objects ? VtUIPanelFieldBalloon::instance.Get() : nullptr;
    if (!balloons) return;
    // The balloons belong to the field on the screen, so on a visit they are built from the
    // friend's home, although the reply was about the player's dishes.
    const CDHome& home = IsVisiting() ? *VtGlobalUserMgr::Get()->FriendData()->Home : *me.Home;
    balloons->SettingFieldObjectBalloon(home.CurrentField(), IsVisiting(), objects->isEditMode);
}

// Passes false for isAll, because this reply covers a single dish and says nothing about the
// others.
void Res_GetFoodInfoOne(CDUser& me, const GetFoodInfoRes& res) { ShowEaters(me, res.foodInfos, false); }

void Res_GetFoodInfos(CDUser& me, const GetFoodInfosRes& res) { ShowEaters(me, res.foodInfos, true); }

// Opens the list of empty plates if the dish is eaten up. Otherwise opens the dish's window, which lists the guests who
// have eaten from it. The window marks messenger friends, so the friends are fetched first.
Routine ShowPlate(int64_t uniqueKey) {
    // Looks the dish up afresh on each call. It gives null for the key 0, for an unknown key and
    // when there is no user.
    const auto find = [uniqueKey]() -> Plate {
        const CDUser* me = CDUser::Mine();
        return me && uniqueKey != 0 ? me->Home->GetFieldObjectByFieldObjectUniqueKey(uniqueKey) : nullptr;
    };
    // Saves the wait for the friends if there is no dish to show.
    if (!find()) co_return;
    if (IsLive()) co_await VtOrrinFriendInfo::WaitForResponse();
    // The home may have changed during the wait, so the dish is looked up again instead of being
    // kept from before.
    const Plate plate = find();
    if (!plate) co_return;
    // A dish with 1 serving left opens its own window; one with 0 opens the list of empty plates,
    // with its key passed along.
    if (plate->RemainCount < 1) {
        if (VtUIWindowFoodEmptyList* window = VtUIMode::WindowFoodEmptyList()) window->ShowFoodEmptyList(uniqueKey);
    } else if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo()) {
        window->ShowFoodInfo(plate, true);
    }
}

// Outside the live service nothing is fetched, and the window opens with the data already held.
// ShowPlate also runs after a failed request.
Routine _GetFoodInfoOne(int64_t uniqueKey) {
    const PacketWait wait(eVtLock::_GetFoodInfos);
    GetFoodInfoReq req;
    req.fieldObjectId = uniqueKey;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, OnSuccessOrOffline(Res_GetFoodInfoOne));
    co_await ShowPlate(uniqueKey);
}

Routine _GetFoodInfos(int64_t uniqueKey, bool checkServerTimeGap, double secondsBefore) {
    // Stays false if the request fails or none is sent, which then rules out the check of the
    // clock at the end.
    bool isAnswered = false;
    {
        // The inner block releases this lock before CheckServerTimeGap, which may ask for a new
        // login.
        const PacketWait wait(eVtLock::_GetFoodInfos);
        if (IsLive()) {
            // The request is kept in a variable because its outcome is read after the wait.
            const auto request = VtNetwork::RequestNimbo(GetFoodInfosReq(), OnSuccessOrOffline(Res_GetFoodInfos));
            co_await request;
            isAnswered = request.IsSuccess();
        }
        co_await ShowPlate(uniqueKey);
    }
    // Without an answer, PacketRecvTimeGap may still be the value from before the pause, and
    // comparing it would prove nothing.
    if (checkServerTimeGap && isAnswered) VtRequest::CheckServerTimeGap(secondsBefore);
}

// Clearing plates away

// Removes cleared plates from the home, and from the screen if their field is shown.
void TakeAway(CDUser& me, const List<int64_t>& keys) {
    ModifiedInfo<int64_t, UserFieldObject> changes;
    for (const int64_t key : keys) {
        // A plate may stand on a field other than the current one, so its field is found by the
        // key. Keys without a field, or whose removal fails, are skipped.
        const std::shared_ptr<CDField> field = me.Home->GetFieldByFieldObjectUniqueKey(key);
        if (!field || !field->RemoveFieldObjectByFieldObjectUniqueKey(key)) continue;
        // Only plates on the current field need a change on the screen. With three keys, two of
        // them on this field, all three leave the home, but two are queued, in one call.
        if (field == me.Home->CurrentField()) changes.removed.push_back(key);
    }
    if (!changes.removed.empty()) QueueSettingField(me.Home->CurrentField(), nullptr, &changes);
}

// Handles the reply for a plate that still has food. It gets the raw result, because one of the
// refusals has to lead to the second request in AskToPutAway.
eCommonResponse Res_PutAway_RemainedFood_Nimbo(Ref_CmdResult cmdResult, PutAwayRemainedFoodRes& res, int64_t key,
                                               const Rewards& rewards) {
    CDUser* me = CDUser::Mine();
    // The first result is passed over in silence because AskToPutAway reads it and goes on to the
    // request for empty plates. Failures of the connection end here as well.
    if (cmdResult == Ref_CmdResult::NO_REMAINED_FOOD_ON_PLATE || VtRequest::IsConnectionFailure(cmdResult))
        return eCommonResponse::PassThrough;
    if (cmdResult != Ref_CmdResult::SUCCESS || !me) return eCommonResponse::NextExecute;
    rewards->SetReward(res);
    // The tally takes the request as an argument, so it is built again from the key.
    PutAwayRemainedFoodReq req;
    req.fieldObjectId = key;
    // SetWallet is called inside the argument list, and this is the only place where the new money
    // is stored. Removing the tally call would lose the update.
    TallyPlayManager::Instance().TPStashWarehouse_PutAwayPlate(req, res, SetWallet(*me, res.money));
    TakeAway(*me, List<int64_t>{key});
    return eCommonResponse::PassThrough;
}

// The rewards object is shared with the routine that sent the request, which plays it once the
// wait is over. As above, the money is stored within the tally call.
void Res_PutAway_EmptyPlate_Nimbo(CDUser& me, const PutAwayEmptyPlateRes& res, int64_t key, Rewards rewards) {
    rewards->SetReward(res);
    PutAwayEmptyPlateReq req;
    req.fieldObjectId = key;
    TallyPlayManager::Instance().TPStashWarehouse_RemoveEmptyPlate(req, res, SetWallet(me, res.money));
    me.Inventory->SetByModifiedInfo(res.stackItemInventory.Get());
    TakeAway(me, List<int64_t>{key});
}

void Res_PutAway_Plate_Client(CDUser& me, const RES_PUTAWAYPLATE& res, Rewards rewards) {
    rewards->SetReward(res);
    me.Profile->SetByDB(res.Profile);
    me.Inventory->SetByModifiedInfo(res.InventoryModifiedInfo.Get(), me.PostBox.get());
    const std::shared_ptr<CDField> field = me.Home->GetFieldByUniqueKey(res.FieldUniqueKey);
    // The profile and the items are stored before this test, so they are kept even if the field is
    // unknown.
    if (!field) return;
    // This reply brings the field's changes ready-made, so TakeAway is not needed. They go into
    // the data first and are then queued for the screen.
    field->SetByModifiedInfo(res.FieldModifiedInfo.Get());
    QueueSettingField(field, res.FieldModifiedInfo.Get(), nullptr);
}

// Clears a plate away. The live service has one request for plates with food and another for empty plates. If the food
// has been eaten up meanwhile, the server refuses the first request, and the game sends the second.
Routine AskToPutAway(int64_t key, bool isEmpty, Rewards rewards) {
    // Held over both requests, so that the plate stays locked between the refusal of the first and
    // the sending of the second.
    const PacketWait wait(eVtLock::_PutAway_Plate);
    if (!IsLive()) {
        REQ_PUTAWAYPLATE req;
        req.FieldObject_UniqueKey = key;
        co_return co_await VtNetwork::Request(req, OnSuccessOrOffline(Res_PutAway_Plate_Client, rewards));
    }
    if (!isEmpty) {
        PutAwayRemainedFoodReq req;
        req.fieldObjectId = key;
        const auto request = VtNetwork::RequestNimbo(req, {Res_PutAway_RemainedFood_Nimbo, key, rewards});
        co_await request;
        // For key 7 with isEmpty false, SUCCESS ends the routine here, while
        // NO_REMAINED_FOOD_ON_PLATE goes on to ask for plate 7 as an empty one. With isEmpty true,
        // only the second request is sent.
        if (request.GetResult() != Ref_CmdResult::NO_REMAINED_FOOD_ON_PLATE) co_return;
    }
    PutAwayEmptyPlateReq req;
    req.fieldObjectId = key;
    co_await VtNetwork::RequestNimbo(req, OnSuccessOrOffline(Res_PutAway_EmptyPlate_Nimbo, key, rewards));
}

// The place is passed as a copy, because the plate's object may be gone from the field when the
// rewards are played.
Routine _PutAway_Plate(int64_t key, bool isEmpty, glm::vec3 place) {
    const auto rewards = std::make_shared<VtDisplayResultInfo>();
    co_await AskToPutAway(key, isEmpty, rewards);
    rewards->Play(true, place);
}

void OnResPutAwayEmptyPlateList_Nimbo(CDUser& me, const PutAwayEmptyPlateListRes& res, List<int64_t> keys) {
    // Null if the player has closed the list during the wait. The rewards are still stored then,
    // just not shown.
    VtUIWindowFoodEmptyList* window = VtUIMode::WindowFoodEmptyList().IfShown();
    VtDisplayResultInfo rewards;
    rewards.SetReward(res);
    SetWallet(me, res.money);
    TallyPlayManager::Instance().TPStashWarehouse_RemoveEmptyPlateList(keys);
    me.Inventory->SetByModifiedInfo(res.stackItemInventory.Get());
    // Played before TakeAway, while the plates are still in the home. The list is refreshed after
    // it, so that it is built from the plates that are left.
    if (window) window->PlayRewardAction(rewards, keys);
    TakeAway(me, keys);
    if (window) window->UpdateScrollView(0, true);
}

// Clears several plates at once or, in the developer mode, one after the other.
Routine PutAwayEmptyPlateList(List<int64_t> keys) {
    const PacketWait wait(eVtLock::_PutAwayEmptyPlateList);
    if (IsLive()) {
        PutAwayEmptyPlateListReq req;
        req.fieldObjectIds = keys;
        co_return co_await VtNetwork::RequestNimbo(req, OnSuccessOrOffline(OnResPutAwayEmptyPlateList_Nimbo, keys));
    }
    // Each request is awaited before the next is sent, and each gets its own rewards object, so
    // the rewards of one plate do not mix with those of another.
    for (const int64_t key : keys) {
        const auto rewards = std::make_shared<VtDisplayResultInfo>();
        co_await AskToPutAway(key, true, rewards);
        if (VtUIWindowFoodEmptyList* window = VtUIMode::WindowFoodEmptyList().IfShown())
            window->PlayRewardAction(*rewards, keys);
    }
    // The window is looked up again after the waits, since it may have been closed meanwhile. One
    // refresh at the end serves for all plates.
    if (VtUIWindowFoodEmptyList* window = VtUIMode::WindowFoodEmptyList().IfShown()) window->UpdateScrollView(0, true);
}

// Passwords

template <class Record>
void ApplyPasswords(CDUser& me, const Dict<int64_t, Record>& dishes, bool isLocked) {
    // Shared by locking and unlocking, for both kinds of server. Record is whichever type the
    // reply uses for a dish. Dishes that are no longer in the home are skipped.
    for (const auto& [key, record] : dishes) {
        const Plate plate = me.Home->GetFieldObjectByFieldObjectUniqueKey(key);
        if (!plate) continue;
        // A UserFieldObject also carries a count of servings. It is ignored here, so that a change
        // of password does not alter how much food is left.
        if constexpr (std::is_same_v<Record, UserFieldObject>)
            plate->SetByDB(record, false, eModifiedOption::IgnoreFoodRemainCount);
        else
            plate->SetByDB(record);
        Rebind(plate);
    }
    // The two flags are kept opposite to each other, and are touched only while the dish's window
    // is open.
    if (VtUIMode::WindowItemInfo().IsShown()) {
        CDItemInfo::Get()->SetIsLockFood(isLocked);
        CDItemInfo::Get()->SetIsUnlockFood(!isLocked);
    }
    // Shown once for each reply, however many dishes it covers.
    VtString::MsgBox(isLocked ? Ref_MessageBox::FoodPassword_Confirm : Ref_MessageBox::FoodPassword_Clear);
}

void OnResSetFoodPassword_Nimbo(CDUser& me, const SetFoodPasswordRes& res) {
    ApplyPasswords(me, res.fieldObjects, true);
}

void OnResSetFoodPassword_Client(CDUser& me, const RES_SETFOODPASSWORD& res) {
    ApplyPasswords(me, res.m_foodObjects, true);
}

void OnResReleaseFoodPassword_Nimbo(CDUser& me, const ReleaseFoodPasswordRes& res) {
    ApplyPasswords(me, res.fieldObjects, false);
}

void OnResReleaseFoodPassword_Client(CDUser& me, const RES_RELEASEFOODPASSWORD& res) {
    ApplyPasswords(me, res.m_foodObjects, false);
}

}  // namespace

// The gap between the device's clock and the server's may change a little. If it changes a lot, somebody has set the
// device's clock meanwhile, and all countdowns are wrong.
void VtRequest::CheckServerTimeGap(double secondsBefore) {
    // Both values are gaps in seconds, so their difference is how far the device's clock has moved
    // against the server's.
    const double change = std::chrono::duration<double>(VtNetwork::PacketRecvTimeGap).count() - secondsBefore;
    // Goes from the largest limit down, so that a jump is reported once, under the highest limit
    // it passes. If the gap was 2 and is now 702, the change of 700 is reported as over 600 and
    // leads to a new login. A change of 90 is only reported, and one of exactly 60 is accepted.
    for (const int limit : {3600, 600, 60}) {
        // Clocks set forward and clocks set back count alike, hence the absolute value.
        if (std::abs(change) <= limit) continue;
        VtUtil::Crash_Exception("VtRequest._GetFoodInfos", "checkServerTimeGap over " + std::to_string(limit), 2);
        if (limit >= 600) VtGameStatus::Set(eVtGameStatus::ReLogin);
        return;
    }
}

void VtRequest::Do_GetFoodInfos(int64_t fieldObject_UniqueKey, bool checkServerTimeGap,
                                double backupPacketRecvTimeGap) {
    VtTask::Request(_GetFoodInfos(fieldObject_UniqueKey, checkServerTimeGap, backupPacketRecvTimeGap),
                    VtTask::ALLOW_SAME_NAME);
}

Routine VtRequest::_Get_Food_News() {
    // Uses the same handler as _GetFoodInfos, so the dishes and balloons are renewed, but it takes
    // no lock, opens no window and does not check the clock.
    co_await VtNetwork::RequestNimbo(GetFoodInfosReq(), OnSuccessOrOffline(Res_GetFoodInfos));
}

void VtRequest::Do_GetFoodInfoOne(int64_t fieldObject_UniqueKey) {
    VtTask::Request(_GetFoodInfoOne(fieldObject_UniqueKey));
}

void VtRequest::Do_PutAwayPlate(std::shared_ptr<CDFieldObject> plate, bool isEmpty) {
    // A null plate leaves both pointers null, so the call ends without a request.
    const ObjectManager* objects = plate ? ObjectManager::instance.Get() : nullptr;
    VtPlacementObject* placed = objects ? objects->GetFurnitureByClientKey(plate->FieldObject_ClientKey) : nullptr;
    // The key and the centre of the plate are read now, while its object is sure to be there.
    if (placed && objects->CheckPositionCorrect(placed, VtObjectType::FOOD))
        VtTask::Request(_PutAway_Plate(plate->FieldObject_UniqueKey(), isEmpty, placed->GridCenterPosition()));
}

void VtRequest::_PutAwayEmptyPlate(int64_t fieldObjectUniqueKey) {
    // A single plate takes the same path as several, so it also uses the list request and updates
    // the window with the list.
    _PutAwayEmptyPlateList(List<int64_t>{fieldObjectUniqueKey});
}

void VtRequest::_PutAwayEmptyPlateList(List<int64_t> fieldObjectUniqueKeys) {
    // The keys are moved into the routine, which outlives this call.
    VtTask::Request(PutAwayEmptyPlateList(std::move(fieldObjectUniqueKeys)));
}

Routine VtRequest::SetFoodPassword(List<SetPasswordFoodObject> foodObjects) {
    const PacketWait wait(eVtLock::_SetFoodPassword);
    if (IsLive()) {
        SetFoodPasswordReq req;
        // The list is moved, not copied, so it is empty afterwards. That is fine because just one
        // of the two branches runs.
        req.foodObjects = std::move(foodObjects);
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResSetFoodPassword_Nimbo));
    } else {
        REQ_SETFOODPASSWORD req;
        req.m_foodObjects = std::move(foodObjects);
        co_await VtNetwork::Request(req, OnSuccessOrOffline(OnResSetFoodPassword_Client));
    }
}

// Works like SetFoodPassword, but unlocking needs only the keys of the dishes and no password.
Routine VtRequest::ReleaseFoodPassword(List<int64_t> fieldObjectUniqueKeys) {
    const PacketWait wait(eVtLock::_ReleaseFoodPassword);
    if (IsLive()) {
        ReleaseFoodPasswordReq req;
        req.fieldObjectIds = std::move(fieldObjectUniqueKeys);
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResReleaseFoodPassword_Nimbo));
    } else {
        REQ_RELEASEFOODPASSWORD req;
        req.m_foodUniqueKeys = std::move(fieldObjectUniqueKeys);
        co_await VtNetwork::Request(req, OnSuccessOrOffline(OnResReleaseFoodPassword_Client));
    }
}
