// The requests for the pet house, for catching and releasing pets, and for taking what a pet has found.
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/items/CDInventory.h"
#include "game/items/VtUIWindowInvenExpandResult.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/mail/CDPostBox.h"
#include "game/pet/care/CDPetData.h"
#include "game/pet/care/VtUIWindowPetPopupInfo.h"
#include "game/pet/catching/VtUIWindowPetAction.h"
#include "game/pet/catching/VtUIWindowPetCatchSuccess.h"
#include "game/pet/catching/VtUIWindowPetReady.h"
#include "game/pet/catching/VtUIWindowPetTamBg.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/pet/house/PetRequests.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/pet/house/VtUIWindowPetHouse.h"
#include "game/tutorial/VtUIWindowTutorialReward.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/localprogress.h"
#include "generated/net/pet.h"
#include "ui/window/VtUIMode.h"

namespace {

// Updates one window at most, with the pet house first. Unlike the function of the same name for a
// single pet, it refreshes the whole list, as pets may have been added, removed or moved.
void UpdateLists() {
    if (VtUIWindowPetHouse* house = VtUIMode::WindowPetHouse().IfShown())
        house->UpdateInfo();
    else if (VtUIWindowPetCatchSuccess* caught = VtUIMode::WindowPetCatchSuccess().IfShown())
        caught->UpdateScrollView();
}

void OnResEquipPet(CDUser& me, const auto& res) {
    if constexpr (IsLiveReply<decltype(res)>)
        TallyPlayManager::Instance().TPStashPet_EquipPet(res.changedUserPetInfoMap);
    // The records have to be stored before the calls below, which read from them which pet is
    // equipped. The window's UpdateInfo, for example, asks the house for its equipped pet.
    me.PetHouse->ChangePetByList(res.changedUserPetInfoMap);
    UpdateLists();
    RespawnMyPet();
    me.LateUpdateEffectBuff();
    CDPetData::Get()->Reflash();
    if (VtUIWindowPetPopupInfo* info = VtUIMode::WindowPetPopupInfo().IfShown()) info->UpdateInfo();
    // The care mode is ended only if it is the current one, because pets can be equipped from
    // other windows too.
    if (VtUIMode::Current() == eVtUIMode::Pet_Care) VtUIMode::End(eVtUIMode::Pet_Care, VtUIMode::useWindowTask);
}

void OnResExpendPetHouse(CDUser& me, const auto& res) {
    TakeBalances(me, res);
    // An id of 0 or less isn't stored, so the house keeps its present size.
    if (res.afterPetHouseId > 0) me.PetHouse->SetmPetHouseId(res.afterPetHouseId);
    me.LateUpdateInfo();
    if constexpr (IsLiveReply<decltype(res)>) TallyPlayManager::Instance().TPStashPet_ExpandPetHouse(res);
    VtUIWindow::CloseWindow(VtUIMode::WindowPopupExtend().IfShown());
    // Must follow SetmPetHouseId: the pet house window fills its list up to the number of places,
    // so it would otherwise still show the old size.
    UpdateLists();
    if (VtUIWindowInvenExpandResult* result = VtUIMode::WindowInventoryExpandResult())
        result->OpenPetHouse(res.beforePetHouseId, res.afterPetHouseId);
}

void OnResConfirmExplorePet(CDUser& me, const auto& res, int64_t petUid) {
    if constexpr (IsLiveReply<decltype(res)>) TallyPlayManager::Instance().TPStashPet_ExplorePet(res);
    // The window gets its contents from the reply itself, so it doesn't matter that the pet and
    // the bag are updated only below.
    if (VtUIWindowTutorialReward* result = VtUIMode::WindowTutorialReward()) result->ShowPetExploreResult(res);
    if (const std::shared_ptr<CDPet> pet = me.PetHouse->GetPet(petUid)) pet->isCompleteExplore = false;
    me.PetHouse->ChangePet(res.changedUserPetInfo);
    me.Inventory->SetByModifiedInfo(res.stackItemInventory.Get());
    me.LateUpdateInfo();
}

// If the player's bag has no space for the items that the pet has found, offers a larger bag.
eCommonResponse OnRes_ConfirmExplorePet(Ref_CmdResult cmdResult, ConfirmExplorePetRes& res, int64_t petUid) {
    // Other codes, success included, take the usual way through OnSuccess. With
    // OVER_MAX_SLOT_SIZE, OnResConfirmExplorePet doesn't run, so the pet and the bag stay
    // unchanged. Only live replies pass through here, as the developer mode's handler goes
    // straight to OnSuccess.
    if (cmdResult != Ref_CmdResult::OVER_MAX_SLOT_SIZE)
        return VtRequest::OnSuccess(OnResConfirmExplorePet<ConfirmExplorePetRes>, petUid)
            .call(cmdResult, &res, nullptr);
    VtUIWindowPopupExtend::OfferLargerBag(Ref_MessageBox::MailBox_Failed_No_Space);
    return eCommonResponse::PassThrough;
}

// Takes the whole request along, because the tally and the catching game need the food's id from
// it.
void OnResPutPetFood(CDUser& me, const auto& res, const PutFoodReq& req) {
    me.Inventory->SetByModifiedInfo(res.stackItemInventory.Get());
    if constexpr (IsLiveReply<decltype(res)>) TallyPlayManager::Instance().TPStashSquare_PutPetFood(req);
    if (VtUIWindowPetTamBg* ground = VtUIMode::WindowPetTamBg().IfShown()) ground->SpawnPetObject(res.petId);
    // The catching game follows only from the food choice. If the player has closed that window
    // before the reply arrives, the bag is still updated, but no game opens.
    if (VtUIWindowPetReady* choice = VtUIMode::WindowPetReady().IfShown()) {
        choice->CloseWindow();
        if (VtUIWindowPetAction* game = VtUIMode::WindowPetAction())
            game->ShowPetAction(req.foodItemId, res.isSuccess, res.petId, res.buffId);
    }
}

void OnResCatchPet(CDUser& me, const auto& res) {
    // A reply can succeed without a pet. Then the windows stay as they are, and CatchPet lets the
    // player try again.
    if (res.tempUserPetInfo) {
        const auto pet = std::make_shared<CDPet>();
        pet->SetByDB(*res.tempUserPetInfo);
        // The caught pet is kept apart from the pets of the house until the player keeps or
        // releases it. It is set before the success window opens, and CatchPet also reads it to
        // see whether the catch has worked.
        me.PetHouse->SetTempPet(pet);
        VtUIWindow::CloseWindow(VtUIMode::WindowPetTamBg().IfShown());
        VtUIWindow::CloseWindow(VtUIMode::WindowPetAction().IfShown());
        if (VtUIWindowPetCatchSuccess* success = VtUIMode::WindowPetCatchSuccess()) success->ShowPetCatch();
    }
    if constexpr (IsLiveReply<decltype(res)>) VtTrackingMgr::CatchPet();
}

void OnResSendToPetInventory(CDUser& me, const auto& res, bool isEquip) {
    constexpr bool isLive = IsLiveReply<decltype(res)>;
    if constexpr (isLive)
        if (isEquip) TallyPlayManager::Instance().TPStashPet_EquipPet(res.changedUserPetInfoMap);
    // From here on the caught pet belongs to the house's own list, so it must not remain as the
    // temporary pet too.
    me.PetHouse->SetTempPet(nullptr);
    for (const auto& [petUid, pet] : res.changedUserPetInfoMap) {
        // ChangePet returns true for a pet that the house already has, and only otherwise is
        // AddPet tried. If the map holds a known pet and the caught one, the first is just
        // updated, and the second is added and tallied as a catch.
        if (me.PetHouse->ChangePet(pet) || !me.PetHouse->AddPet(pet)) continue;
        if constexpr (isLive) TallyPlayManager::Instance().TPStashSquare_CatchPet(pet);
    }
    // If the pet goes straight into the house, the player's companion stays the same, so nothing
    // has to be spawned again.
    if (isEquip) {
        RespawnMyPet();
        me.LateUpdateEffectBuff();
    }
    UpdateLists();
    if (VtUIMode::Current() == eVtUIMode::Pet_Taming) VtUIMode::End(eVtUIMode::Pet_Taming, VtUIMode::useWindowTask);
}

void OnResSendToStarPetCenter(CDUser& me, const auto& res) {
    if constexpr (IsLiveReply<decltype(res)>)
        TallyPlayManager::Instance().TPStashPet_DismissPet(res);
    else
        me.PostBox->SetNewPostState(true);  // the local server mails a gift to the player, but doesn't announce it
    CDPetHouse& house = *me.PetHouse;
    // The released pet is either the one just caught, which isn't in the house's list and only has
    // to be forgotten, or a pet of the house, which may be walking with the player.
    if (house.TempPet() && house.TempPet()->PetUid == res.removedPetUid) {
        house.SetTempPet(nullptr);
    } else if (const std::shared_ptr<CDPet> pet = house.GetPet(res.removedPetUid)) {
        // Read before DelPet, while the pet still belongs to the house. The respawn comes after
        // DelPet, so that the released pet isn't spawned again.
        const bool wasEquipped = pet->IsEquip();
        house.DelPet(res.removedPetUid);
        if (wasEquipped) RespawnMyPet();
        me.LateUpdateEffectBuff();
    }
    UpdateLists();
    VtString::Notice(VtString::Get(Ref_MessageBox::Pet_Mail_Noti));
}

// The lock lasts until the routine ends, so it also covers the wait for the reply. Unlike the
// requests that use _AskInAMoment, this one is sent without the pause of half a second.
Routine PutPetFood(int32_t foodItemId, int32_t itemCount) {
    const PacketWait wait(eVtLock::_PutPetFood);
    PutFoodReq req;
    req.foodItemId = foodItemId;
    req.foodItemCliCnt = itemCount;
    const auto request = Send<REQ_PUT_FOOD>(req, VtRequest::OnSuccess(OnResPutPetFood<PutFoodRes>, req),
                                            VtRequest::OnSuccess(OnResPutPetFood<RES_PUT_FOOD>, req));
    co_await request;
    if (request.IsSuccess()) co_return;
    // The food wasn't used, so both windows go back to what the player has: the ground loses the
    // food that was put down, and the choice shows its slots afresh.
    if (VtUIWindowPetTamBg* ground = VtUIMode::WindowPetTamBg().IfShown()) ground->ResetFoodSprite();
    if (VtUIWindowPetReady* foods = VtUIMode::WindowPetReady().IfShown()) foods->UpdateSlotInfo();
}

Routine CatchPet(int32_t petId, int32_t buffId, int64_t channelNumber) {
    const PacketWait wait(eVtLock::_CatchPet);
    CatchPetReq req;
    req.petId = petId;
    req.buffId = buffId;
    req.channelNumber = channelNumber;
    const auto request =
        Send<REQ_CATCH_PET>(req, VtRequest::KeepIfUnsent(VtRequest::OnSuccess(OnResCatchPet<CatchPetRes>)),
                            VtRequest::OnSuccess(OnResCatchPet<RES_CATCH_PET>));
    co_await request;
    // Asks for the temporary pet instead of the request's success, because a successful reply may
    // bring no pet. The player is looked up again after the wait and may be null, which counts as
    // no pet.
    const bool hasPet = CDUser::Mine() && CDUser::Mine()->PetHouse->TempPet();
    VtUIWindowPetAction* game = hasPet ? nullptr : VtUIMode::WindowPetAction().IfShown();
    if (game) game->AllowAnotherTry();
}

Routine SendToPetInventory(int64_t petUid, bool isEquip) {
    const PacketWait wait(eVtLock::_SendToPetInventory);
    KeepPetReq req;
    req.petUid = petUid;
    req.isEquip = isEquip;
    co_await Send<REQ_KEEP_PET>(req, VtRequest::OnSuccess(OnResSendToPetInventory<KeepPetRes>, isEquip),
                                VtRequest::OnSuccess(OnResSendToPetInventory<RES_KEEP_PET>, isEquip));
}

Routine SendToStarPetCenter(int64_t petUid) {
    const PacketWait wait(eVtLock::_SendToStarPetCenter);
    ReleasePetReq req;
    req.petUid = petUid;
    co_await Send<REQ_RELEASE_PET>(req, VtRequest::OnSuccess(OnResSendToStarPetCenter<ReleasePetRes>),
                                   VtRequest::OnSuccess(OnResSendToStarPetCenter<RES_RELEASE_PET>));
}

}  // namespace

// The handlers aren't told isEquip, because the records in the reply say which pets are equipped
// now.
Routine VtRequest::_EquipPet(int64_t petUid, bool isEquip) {
    EquipPetReq req;
    req.petUid = petUid;
    req.isEquip = isEquip;
    co_await _AskInAMoment<REQ_EQUIP_PET>(req, OnSuccess(OnResEquipPet<EquipPetRes>),
                                          OnSuccess(OnResEquipPet<RES_EQUIP_PET>));
}

bool VtRequest::CheckPetHouseRoom() {
    const CDUser* me = CDUser::Mine();
    if (!me) return false;
    if (me->PetHouse->EnoughtInventoryType() == Type_EnoughInventory::EnoughInventory) return true;
    VtUIWindowPopupExtend* popup = VtUIMode::WindowPopupExtend();
    // The plain message box is the fallback for when the window is missing or
    // ShowPetHouseExtendWindow returns false, so the player learns in either case that the house
    // is full.
    if (!popup || !popup->ShowPetHouseExtendWindow(VtString::Get(Ref_MessageBox::Pet_HouseFull_Max)))
        VtString::MsgBox(Ref_MessageBox::Pet_HouseFull_Max);
    return false;
}

// Needs no message of its own, because CheckPetHouseRoom has already told the player if the house
// is full.
void VtRequest::StorePet(int64_t petUid) {
    if (CheckPetHouseRoom()) VtTask::Request(_EquipPet(petUid, false));
}

Routine VtRequest::_ExpendPetHouse() {
    const CDUser* me = CDUser::Mine();
    ExpendPetHouseReq req;
    // Sizes have consecutive ids: a player with house 3 asks for 4. Without a player the id is 0.
    // `me` is used only before the wait, so it can't become stale.
    req.nextPetHouseId = me ? me->PetHouse->mPetHouseId() + 1 : 0;
    co_await _AskInAMoment<REQ_EXPEND_PET_HOUSE>(req, OnSuccess(OnResExpendPetHouse<ExpendPetHouseRes>),
                                                 OnSuccess(OnResExpendPetHouse<RES_EXPEND_PET_HOUSE>));
}

Routine VtRequest::_ConfirmExplorePet(int64_t petUid) {
    ConfirmExplorePetReq req;
    req.petUid = petUid;
    co_await _AskInAMoment<REQ_CONFIRM_EXPLORE_PET>(req, {OnRes_ConfirmExplorePet, petUid},
                                                    OnSuccess(OnResConfirmExplorePet<RES_CONFIRM_EXPLORE_PET>, petUid));
}

// This function and the three below start their routines themselves, so callers don't pass
// anything to VtTask::Request.
void VtRequest::_PutPetFood(int32_t foodItemId, int32_t itemCount) {
    VtTask::Request(PutPetFood(foodItemId, itemCount));
}

void VtRequest::_CatchPet(int32_t petId, int32_t buffId, int64_t channelNumber) {
    VtTask::Request(CatchPet(petId, buffId, channelNumber));
}

void VtRequest::_SendToPetInventory(int64_t petUId, bool isEquip) {
    VtTask::Request(SendToPetInventory(petUId, isEquip));
}

void VtRequest::_SendToStarPetCenter(int64_t petUId) { VtTask::Request(SendToStarPetCenter(petUId)); }
