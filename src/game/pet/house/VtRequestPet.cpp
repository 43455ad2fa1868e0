// The requests about one or more pets that the player has: care, evolution, names and locks.
#include "game/pet/house/VtRequestPet.h"

#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/edit/rooms/VtUIWindowRoomNameEdit.h"
#include "game/items/CDInventory.h"
#include "game/pet/care/CDPetData.h"
#include "game/pet/care/VtUIWindowPetCare.h"
#include "game/pet/care/VtUIWindowPetEvolutionResult.h"
#include "game/pet/care/VtUIWindowPetPopupInfo.h"
#include "game/pet/catching/VtUIWindowPetCatchSuccess.h"
#include "game/pet/expedition/VtUIWindowAirBalloonMain.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/pet/house/PetRequests.h"
#include "game/pet/house/VtUIWindowPetHouse.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDProfile.h"
#include "game/shop/VtUtilPrice.h"
#include "game/startup/VtRequestAccount.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/enums/eActionLog.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/localprogress.h"
#include "generated/net/pet.h"
#include "ui/window/VtUIMode.h"

using Pet = std::shared_ptr<CDPet>;

namespace {

// The care window is told first, so it leaves its waiting state even if the pet can't be found or
// no pet is on the field. Only the animation and the sound need both.
void OnResDoDefaultAction(CDUser& me, const auto& res, int64_t petUid) {
    me.PetHouse->ChangePet(res.changedUserPetInfo);
    if (VtUIWindowPetCare* care = VtUIMode::WindowPetCare().IfShown()) care->OnEndDefaultAction();
    const Pet pet = me.PetHouse->GetPet(petUid);
    if (!pet || !VtPetManager::MyPetAICtrl) return;
    VtPetManager::MyPetAICtrl->PlayPetAnimation(Ref_AnimationLists::Pet_love01, false);
    VtPetManager::PlayPetSound(ePetSoundType::Stroke, pet->PetId);
}

// Stores a fed pet's new record. Returns whether the pet has reached a new level.
bool TakeFedPet(CDUser& me, CDPet& pet, const auto& record) {
    // The level has to be read before ChangePet, because afterwards `pet` is expected to hold the
    // new record. Going from level 4 to 5 returns true, and staying at 4 returns false.
    const int32_t levelBefore = pet.PetLv;
    me.PetHouse->ChangePet(record);
    if (pet.PetLv <= levelBefore) return false;
    if (pet.PetData())
        VtPlatformMgr::Write_ActionLog(eActionLog::petLevelUp, std::to_string(pet.PetGrade()),
                                       std::to_string(pet.PetLv), std::to_string(pet.PetId));
    // A pet without a data row isn't logged, but its new level still counts for the caller.
    return true;
}

// A pet at its highest level with no evolution left doesn't count, so the player isn't told to
// evolve it.
bool CanEvolve(const CDPet& pet) { return pet.IsMaxLv() && !pet.IsMaxEvolution(); }

// Updates one window at most: while the air balloon window is shown, the pet house is left as it
// is, even if it is shown too.
void UpdateLists(const Pet& pet) {
    if (VtUIWindowAirBalloonMain* crew = VtUIMode::WindowAirBalloonMain().IfShown())
        crew->UpdatePetInfo(pet);
    else if (VtUIWindowPetHouse* house = VtUIMode::WindowPetHouse().IfShown())
        house->UpdatePetInfo(pet);
}

void ShowCareOf(const Pet& pet) {
    if (VtUIWindowPetCare* care = VtUIMode::WindowPetCare().IfShown()) care->ShowPetCareList(pet);
}

// Handles the replies of both services. The food count is stored before the pet is looked up, so
// the bag is right even if the pet is gone or the reply has no pet record.
void OnResGiveFood(CDUser& me, const auto& res, int64_t petUid, int32_t foodItemId) {
    if constexpr (IsLiveReply<decltype(res)>)
        if (res.changedUserPetInfo)
            TallyPlayManager::Instance().TPStashPet_GiveFood(foodItemId, *res.changedUserPetInfo);
    me.Inventory->SetByModifiedInfo(res.stackItemInventory.Get());
    const Pet pet = me.PetHouse->GetPet(petUid);
    if (!pet || !res.changedUserPetInfo) return me.LateUpdateInfo();
    const bool hasGrown = TakeFedPet(me, *pet, *res.changedUserPetInfo);
    me.LateUpdateInfo();

    // MyPetAICtrl controls the pet on the field, so it is used only if the fed pet is the equipped
    // one. A pet that eats inside the house plays no animation and no sound.
    if (VtPetAICtrl* onField = pet->IsEquip() ? VtPetManager::MyPetAICtrl.Get() : nullptr) {
        if (hasGrown)
            onField->LevelUpAnimation();
        else
            onField->PlayPetAnimation(Ref_AnimationLists::Pet_happy01, false);
        VtPetManager::PlayPetSound(ePetSoundType::Feeding, pet->PetId);
    }
    // Asking for hasGrown as well shows this message when the pet reaches the highest level, and
    // not again each time it eats at that level.
    if (hasGrown && CanEvolve(*pet)) VtString::MsgBox(Ref_MessageBox::Pet_Levelup_Max);
    UpdateLists(pet);
    ShowCareOf(pet);
    // This template also runs for the developer mode, whose feeding must not be tracked.
    if (IsLive()) VtTrackingMgr::FeedPetFood();
}

// Shows nothing if the food has no data row, because the message needs its name.
void TellFed(int32_t foodItemId, size_t count) {
    if (const Row<DBC_ItemData> food = DBC_ItemData::GetData(foodItemId, true))
        VtString::MsgBox(Ref_MessageBox::Pet_Multi_Feeding_Success, {}, food->GetName(), int32_t(count));
}

// The common part of both replies. The caller passes the list of fed pets separately, because the
// two reply types name it differently, and PetUidOf evens out the names inside the records.
void FeedSeveral(CDUser& me, const auto& res, const auto& fedPets, int32_t foodItemId) {
    // Leaves the feeding mode and clears the selection before the rows are updated.
    if (VtUIWindowPetHouse* house = VtUIMode::WindowPetHouse().IfShown()) house->OnButton_Cancel();
    me.Inventory->SetByModifiedInfo(res.stackItemInventory.Get());
    int32_t evolvable = 0;
    for (const auto& record : fedPets) {
        const Pet pet = me.PetHouse->GetPet(PetUidOf(record));
        if (!pet) continue;
        // TakeFedPet must stay on the left of &&: it stores the record, which has to happen for
        // each pet, and CanEvolve has to see the new level. The result adds 0 or 1.
        evolvable += TakeFedPet(me, *pet, record) && CanEvolve(*pet);
        UpdateLists(pet);
    }
    me.LateUpdateInfo();
    const size_t count = fedPets.size();
    if (evolvable == 0) return TellFed(foodItemId, count);
    // The two messages follow each other. If three pets have eaten and two of them can now evolve,
    // the first box says 2, and closing it opens the one that says 3. The lambda copies its
    // values, because it runs after this function has returned.
    VtString::MsgBox(
        Ref_MessageBox::Pet_Multi_Levelup_Max,
        [=](VtUIMessageBox*, Type_MessageBoxResult) { TellFed(foodItemId, count); }, evolvable);
}

// Tallies the live reply and then leaves the work to FeedSeveral. The list is passed on under the
// name that this reply type gives it.
void OnResGiveFoods_Nimbo(CDUser& me, const GiveFoodsRes& res, int32_t foodItemId) {
    TallyPlayManager::Instance().TPStashPet_GiveFoods(foodItemId, res.changedUserPetInfo);
    FeedSeveral(me, res, res.changedUserPetInfo, foodItemId);
    VtTrackingMgr::FeedPetFood();
}

// The developer mode's reply calls its list changedUserPetInfoList, and nothing is tallied or
// tracked for it.
void OnResGiveFoods_Client(CDUser& me, const RES_GIVE_FOODS& res, int32_t foodItemId) {
    FeedSeveral(me, res, res.changedUserPetInfoList, foodItemId);
}

// The balances are taken first, because the tally needs the amount by which they have changed, and
// that can be worked out only while the old balances are still stored.
void OnResPassPetFoodCoolTime(CDUser& me, const auto& res, int64_t petUid) {
    const UserMoney change = TakeBalances(me, res);
    me.PetHouse->ChangePet(res.changedUserPetInfo);
    me.LateUpdateInfo();
    if constexpr (IsLiveReply<decltype(res)>) TallyPlayManager::Instance().TPStashPet_PassFoodCoolTime(res, change);
    if (const Pet pet = me.PetHouse->GetPet(petUid)) {
        UpdateLists(pet);
        ShowCareOf(pet);
    }
}

// Opens the result window before storing the pet's new record, because the window first shows the pet's old look.
void OnResEvolvePet(CDUser& me, const auto& res, int64_t petUid) {
    const Pet pet = me.PetHouse->GetPet(petUid);
    // The mode begins even if the pet is no longer found. Then only the window's details are left
    // out, and the reply is still stored below.
    VtUIMode::Begin(eVtUIMode::Pet_Evolution_Result, VtUIMode::useWindowTask);
    if (VtUIWindowPetEvolutionResult* result = pet ? VtUIMode::WindowPetEvolutionResult().Get() : nullptr)
        result->SetInfo(pet->PetId, pet->PetEvolutionStep());
    const UserMoney change = TakeBalances(me, res);
    if constexpr (IsLiveReply<decltype(res)>) TallyPlayManager::Instance().TPStashPet_EvolvePet(res, change);
    me.PetHouse->ChangePet(res.changedUserPetInfo);
    me.Inventory->SetByModifiedInfo(res.stackItemInventory.Get());
    me.LateUpdateInfo();
    // Has to come after ChangePet, so that the pet is spawned again from its new record. A pet
    // that isn't equipped isn't on the field and needs no respawn.
    if (pet && pet->IsEquip()) RespawnMyPet();
    CDPetData::Get()->Reflash();
}

// Picks the message for a refused name. A banned word gets a box with the word from the reply, too
// little money gets the box for CASH, and other codes show their own text.
void ShowRefusedName(const auto& res) {
    const auto code = Ref_CmdResult(res.errorCode);
    if (code == Ref_CmdResult::NICKNAME_BANNED_WORD_PARTIAL || code == Ref_CmdResult::NICKNAME_BANNED_WORD_WHOLE)
        VtRequest::ShowBannedWordBox(code, res.bannedWord);
    else if (code == Ref_CmdResult::NOT_ENOUGH_PRICE)
        VtUtil::ShowNotEnoughValueMsgBox(Ref_PriceType::CASH);
    else  // here, the code of a network failure means that the name has invalid letters
        VtString::MsgBox(code == Ref_CmdResult::NIMBO_NETWORKFAILURE ? Ref_CmdResult::INVALID_NICKNAME : code);
}

// A reply can arrive properly and still refuse the name. Any errorCode other than 0 ends here:
// nothing is stored, and the naming window stays open, so the player can try another name.
void OnResChangePetName(CDUser& me, const auto& res, int64_t petUid) {
    if (res.errorCode != 0) return ShowRefusedName(res);
    TakeBalances(me, res);
    me.PetHouse->ChangePet(res.changedUserPetInfo);
    me.LateUpdateInfo();
    if (const Pet pet = me.PetHouse->GetPet(petUid)) {
        if (VtUIWindowPetPopupInfo* info = VtUIMode::WindowPetPopupInfo().IfShown())
            info->OnEndRenamePet(pet->PetName());
        // Unlike the windows in UpdateLists, these two are checked independently, so both are
        // updated if both are shown.
        if (VtUIWindowPetCatchSuccess* caught = VtUIMode::WindowPetCatchSuccess().IfShown()) caught->UpdatePetInfo(pet);
        UpdateLists(pet);
    }
    VtUIWindow::CloseWindow(VtUIMode::WindowRoomNameEdit().IfShown());
}

// Serves locking and unlocking. isLocked comes from the request that was sent, not from the reply,
// and only chooses the message.
void OnResLockPet(CDUser& me, const auto& res, bool isLocked) {
    me.PetHouse->ChangePet(res.changedUserPetInfo);
    // The whole list is rebuilt instead of one row, because locked pets are sorted before unlocked
    // ones and the pet may have to move.
    if (VtUIWindowPetHouse* house = VtUIMode::WindowPetHouse().IfShown()) house->UpdateInfo();
    if (VtUIWindowPetCatchSuccess* caught = VtUIMode::WindowPetCatchSuccess().IfShown();
        caught && res.changedUserPetInfo)
        caught->UpdatePetInfo(me.PetHouse->GetPet(PetUidOf(*res.changedUserPetInfo)));
    VtString::MsgBox(isLocked ? Ref_MessageBox::Pet_House_LockOn : Ref_MessageBox::Pet_House_LockOff);
}

}  // namespace

// Each handler is built twice, once per reply type, and Send uses the one that fits the service.
// petUid travels with the handler, which uses it to find the pet when the reply arrives.
Routine VtRequest::_DoDefaultAction(int64_t petUid, int32_t foodPresetId) {
    DoDefaultActionReq req;
    req.petUid = petUid;
    req.foodPresetId = foodPresetId;
    co_await _AskInAMoment<REQ_DO_DEFAULT_ACTION>(req, OnSuccess(OnResDoDefaultAction<DoDefaultActionRes>, petUid),
                                                  OnSuccess(OnResDoDefaultAction<RES_DO_DEFAULT_ACTION>, petUid));
}

// itemCount isn't the number of pieces to feed. It goes into foodItemCliCnt, the count that the
// client believes the player has.
Routine VtRequest::_GiveFood(int64_t petUid, int32_t foodItemId, int32_t itemCount) {
    GiveFoodReq req;
    req.petUid = petUid;
    req.foodItemId = foodItemId;
    req.foodItemCliCnt = itemCount;
    co_await _AskInAMoment<REQ_GIVE_FOOD>(req, OnSuccess(OnResGiveFood<GiveFoodRes>, petUid, foodItemId),
                                          OnSuccess(OnResGiveFood<RES_GIVE_FOOD>, petUid, foodItemId));
    // The window has already subtracted the food. If the request has failed, this shows the correct count again.
    if (VtUIWindowPetCare* care = VtUIMode::WindowPetCare().IfShown()) care->OnEndGiveFood();
}

// The pets must not be null, because their PetUid is read without a check. The list is taken by
// value, so the routine has its own copy and doesn't depend on the caller's list.
Routine VtRequest::_GiveFoods(std::vector<std::shared_ptr<CDPet>> cdPetList, int32_t foodItemId, int32_t itemCount) {
    GiveFoodsReq req;
    req.petUids = List<int64_t>::Empty();
    for (const Pet& pet : cdPetList) req.petUids.push_back(pet->PetUid);
    req.foodItemId = foodItemId;
    req.foodItemCliCnt = itemCount;
    // The handlers aren't templates here, because the two replies differ in more than their type.
    co_await _AskInAMoment<REQ_GIVE_FOODS>(req, OnSuccess(OnResGiveFoods_Nimbo, foodItemId),
                                           OnSuccess(OnResGiveFoods_Client, foodItemId));
}

Routine VtRequest::_PassPetFoodCoolTime(int64_t petUid) {
    PassPetFoodCoolTimeReq req;
    req.petUid = petUid;
    co_await _AskInAMoment<REQ_PASS_PET_FOOD_COOL_TIME>(
        req, OnSuccess(OnResPassPetFoodCoolTime<PassPetFoodCoolTimeRes>, petUid),
        OnSuccess(OnResPassPetFoodCoolTime<RES_PASS_PET_FOOD_COOL_TIME>, petUid));
}

Routine VtRequest::_EvolvePet(int64_t petUid, int32_t nextEvId) {
    EvolvePetReq req;
    req.petUid = petUid;
    req.nextEvId = nextEvId;
    co_await _AskInAMoment<REQ_EVOLVE_PET>(req, OnSuccess(OnResEvolvePet<EvolvePetRes>, petUid),
                                           OnSuccess(OnResEvolvePet<RES_EVOLVE_PET>, petUid));
}

Routine VtRequest::_ChangePetName(int64_t petUid, bool isFree, std::string petName) {
    ChangePetNameReq req;
    req.petUid = petUid;
    req.isFree = isFree;
    req.petName = petName;
    co_await _AskInAMoment<REQ_CHANGE_PET_NAME>(req, OnSuccess(OnResChangePetName<ChangePetNameRes>, petUid),
                                                OnSuccess(OnResChangePetName<RES_CHANGE_PET_NAME>, petUid));
}

// The `true` makes the shared handler show the message for a locked pet. _UnLockPet passes `false`
// to the same handler.
Routine VtRequest::_LockPet(int64_t petUid) {
    LockPetReq req;
    req.petUid = petUid;
    co_await _AskInAMoment<REQ_LOCK_PET>(req, OnSuccess(OnResLockPet<LockPetRes>, true),
                                         OnSuccess(OnResLockPet<RES_LOCK_PET>, true));
}

Routine VtRequest::_UnLockPet(int64_t petUid) {
    UnLockPetReq req;
    req.petUid = petUid;
    co_await _AskInAMoment<REQ_UN_LOCK_PET>(req, OnSuccess(OnResLockPet<UnLockPetRes>, false),
                                            OnSuccess(OnResLockPet<RES_UN_LOCK_PET>, false));
}
