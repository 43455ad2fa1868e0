// Carries out what a character does at an action spot.
#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "engine/asset/Template.h"
#include "game/channel/VtSquareMgr.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/craft/reform/CDReformDetailSlot.h"
#include "game/craft/reform/VtUIWindowGuildReformSelect.h"
#include "game/craft/reform/VtUIWindowReformMake.h"
#include "game/craft/upgrade/VtUIWindowItemUpgradeResult.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/craft/VtUIWindowCraftingMake.h"
#include "game/craft/Workbench.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/hud/CDUIOpenConditionRoot.h"
#include "game/hud/VtUIWindowOpenCondition.h"
#include "game/pet/catching/VtUIWindowPetCatchSuccess.h"
#include "game/pet/catching/VtUIWindowPetReady.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/ContextUtills.h"
#include "game/server/IsLive.h"
#include "game/shop/exchange/CDExchangeItem.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/sound/CDMusicBox.h"
#include "game/sound/VtBGMPlay.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FieldGroup.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_OpenTooltipType.h"
#include "ui/window/VtUIMode.h"

namespace {

using eActionType = VtFieldActionCtrl::eActionType;

// Runs the action that a spot is set to. DoAction picks the branch by ActionType: seats and doors
// attach the character, while crafting, windows, music and travel have their own methods, helped
// by the free functions here. Several branches depend on the field on screen, so a visit to a
// friend's home can lead to another window, another home or nothing. Crafting hands its bench to
// the windows through SetCraftingTool and ends by calling the stored m_ResultFunc. Buying the
// villa and fetching an unknown guild level happen in routines that wait for the reply.
bool IsIn(FieldType type) { return ObjectManager::GetCurFieldType() == type; }

void Stand(VtObjectHandler* handler) {
    if (!handler || !handler->mCharObject) return;
    handler->mCharObject->SetCurrentStatus(VtFieldDepthTrigger::eStatus::Stand);
    handler->SettingStartAnimInfo(Ref_AnimationLists::stand01);
}

// With a temporary pet, only the success window is tried; without one, or without a user, the
// ready window is. m_onActionArrivedTargetCoord is called in either case, even if no window could
// be opened.
void StartPetTaming(VtObjectHandler* handler) {
    if (handler) handler->SettingStartAnimInfo(Ref_AnimationLists::search_down, {}, ePlayType::AutoSetting, true);
    if (const CDUser* me = CDUser::Mine(); me && me->PetHouse->IsHaveTempPet()) {
        if (VtUIWindowPetCatchSuccess* window = VtUIMode::WindowPetCatchSuccess()) window->ShowPetCatch();
    } else if (VtUIWindowPetReady* window = VtUIMode::WindowPetReady()) {
        window->ShowPetReady();
    }
    if (handler) handler->m_onActionArrivedTargetCoord();
}

// Leaves a covered window as it is. The old details are cleared before the new ones are set, so
// that nothing of the previous bench stays. `publicObject` is null for the player's own bench, and
// `record` may be null for a public one.
void OpenCraftingList(Ref_CraftType type, int32_t itemId, std::shared_ptr<CDFieldObject> record, Node* publicObject) {
    VtUIWindowCraftingDetail* window = VtUIMode::WindowCraftingDetail();
    if (!window || window->IsCovered()) return;
    window->ClearCraftDetail();
    if (publicObject) window->SetPublicObject(publicObject);
    window->SetCraftingDetail(type, itemId, std::move(record));
}

// Opens the list of a reform bench. The list depends on the guild's level, so the level is requested first if it isn't
// known yet.
Routine _OpenReforms(std::shared_ptr<CDFieldObject> bench) {
    const CDUser* me = CDUser::Mine();
    if (me && me->Profile->isJoinedGuild() && CDReformDetailSlot::GetGuildLevel() < 1)
        co_await VtRequest::_RequestGuildProfile(me->Profile->GuildID());
    // The bench may have gone during the wait, so it is looked up again. `bench` is held by value,
    // which keeps the record alive until then.
    if (Workbench::GetObject(bench)) OpenCraftingList(Ref_CraftType::REFORM, bench->Item_ID(), bench, nullptr);
}

void SetCraftingTool(Ref_CraftType type, const std::shared_ptr<CDFieldObject>& tool) {
    if (type == Ref_CraftType::REFORM) {
        if (VtUIWindowReformMake* window = VtUIMode::WindowReformMake()) window->CraftingObject = tool;
    } else if (VtUIWindowCraftingMake* window = VtUIMode::WindowCraftingMake()) {
        window->CraftingObject = tool;
    }
}

void ShowVillaConditions(const std::shared_ptr<CDUIOpenConditionRoot>& conditions) {
    if (VtUIWindowOpenCondition* popup = VtUIMode::WindowOpenCondition())
        popup->SetOpenCondition(popup->GetNode().GetPosition(), conditions, Ref_OpenTooltipType::OPENCONDITION,
                                OpenConditionPosition::Center);
}

// The user and the parked car are looked up after the wait, since either may have changed. Without
// a car, no drive is asked for.
Routine _BuyVilla(Row<DBC_ShopGoods> goods, Row<DBC_FieldList> villa) {
    co_await VtRequest::_MainField_Buy(goods, villa);
    const CDUser* me = CDUser::Mine();
    if (me && CDParkingObject::Get()->ParkingObjectContext) VtRequest::AskToDrive(*me->Home, Ref_FieldGroup::Villa);
}

// Buys the villa if the player meets its conditions. Otherwise shows the conditions.
void BuyVilla() {
    const Row<DBC_FieldGroup> group = DBC_FieldGroup::GetData(int32_t(Ref_FieldGroup::Villa), true);
    const Row<DBC_FieldList> villa = group ? DBC_FieldList::GetData(group->FieldId, true) : nullptr;
    if (!villa) return;
    const auto conditions = std::make_shared<CDUIOpenConditionRoot>();
    if (!ContextUtills::IsCheckOpenCondition(villa->OpenTypeArray, villa->OpenValueArray, conditions.get())) {
        // Shows the conditions only if a car is parked. Otherwise, CheckVisitFieldProcess opens the garage.
        if (CDParkingObject::Get()->ParkingObjectContext) ShowVillaConditions(conditions);
        return;
    }
    // Goods and fields are matched by id: for a villa with FieldId 40, say, the first goods with
    // ItemId 40 are requested and the search ends. Without a match, nothing happens.
    for (const Row<DBC_ShopGoods> goods : *VtNetGameData::Get().GetRoomShopGoodsData())
        if (goods->ItemId == villa->FieldId) {
            VtTask::Request(_BuyVilla(goods, villa));
            return;
        }
}

// Returns whether to call AskToDrive next. If `target` is the villa and the player has none, tries to buy it. If no car
// is parked, opens the garage. During a visit, does neither of these.
bool CheckVisitFieldProcess(const CDHome& home, Ref_FieldGroup target, bool isVisitFriend) {
    const std::shared_ptr<CDField>& current = home.CurrentField();
    if (!current || current->FieldType() != Type_FieldType::Field) return false;
    if (target != Ref_FieldGroup::Villa && target != Ref_FieldGroup::Home) return true;
    const bool isToVilla = target == Ref_FieldGroup::Villa;
    if (isToVilla && !isVisitFriend && !home.GetFieldByFieldGroupType(target)) BuyVilla();
    // A car is needed only between home and villa. From Home to Villa, the groups match and the
    // car is tested next; from any other field to Villa, this returns true.
    if (current->FieldGroup() != (isToVilla ? Ref_FieldGroup::Home : Ref_FieldGroup::Villa)) return true;
    if (CDParkingObject::Get()->ParkingObjectContext) return true;
    if (!isVisitFriend) VtUIMode::Begin(eVtUIMode::Garage_Main, VtUIMode::useWindowTask);
    return false;
}

}  // namespace

void VtFieldActionCtrl::DoAction(VtObjectHandler* handler) {
    // Ends a walk that is still going, so that it can't move the character away after the action.
    if (handler && handler->mCharObject) handler->mCharObject->StopMoveRoutine();
    if (Constants::IsStartTutorial && UIMode == "Post_main") return;
    switch (ActionType) {
        case eActionType::TargetToAttach:
        case eActionType::RoomOut_Host:
        case eActionType::RoomOut_Guest:
        case eActionType::RoomOut_Npc:
            return DoAttach(handler, ePlayType::AutoSetting);
        case eActionType::Only_Animation:
            return DoAnimation(handler);
        case eActionType::Play_Crafting:
            return DoCrafting(handler);
        case eActionType::UI_BeginMode:
        case eActionType::UI_EndMode:
        case eActionType::UI_ShowWindow:
        case eActionType::UI_HideWindow:
            return DoUIAction(handler);
        case eActionType::GoHome:
            if (VtChannelMgr* channel = VtChannelMgr::Current())
                channel->_ChannelLeave("", ActionType, Ref_FieldGroup::Max);
            return;
        case eActionType::GoAssociation:
            return VtSquareMgr::GoToGuildHall();
        case eActionType::ShowLuckyBox:
            VtLuckyBoxMgr::ShowLuckyBoxGroup = LuckyBoxGroupId;
            VtUIMode::Begin(eVtUIMode::LuckyBox_Main, VtUIMode::useWindowTask);
            return;
        case eActionType::PetTaming:
            return StartPetTaming(handler);
        // DoAttach doesn't report whether it succeeded, so the music box works even if another
        // character holds the spot. The same goes for Visit_MainField.
        case eActionType::PlayBGM:
            DoAttach(handler, ePlayType::AutoSetting);
            return DoMusicBox();
        case eActionType::Visit_MainField:
            DoAttach(handler, ePlayType::AutoSetting);
            return DoVisitMainField();
    }
}

// Begins or ends a mode, or shows or hides a window, and then plays the spot's animation. The
// early returns skip the animation, too.
void VtFieldActionCtrl::DoUIAction(VtObjectHandler* handler) {
    if (ActionType == eActionType::UI_BeginMode) {
        if (UIMode == "ExchangeMachine") CDExchangeItem::Get()->SetEmpty();
        if (UIMode == "HotAirBalloon_Main") {
            CDAirBalloon::Get()->PlayAirBalloonTouch();
            if (!RequireServer()) return;
        }
        if (UIMode == "Voyage_Main") CDVoyage::Get()->PlayVoyageTouch();
        if (VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get(); me && IsIn(FieldType::Square))
            me->SettingStartAnimInfo(Ref_AnimationLists::stand01);
        const bool isVisit = IsIn(FieldType::FriendHome);
        // On a visit, these three modes stay closed. Market does open, but under another name: it
        // begins Market_Friend at a friend's home and Market elsewhere.
        if (isVisit && (UIMode == "Inventory" || UIMode == "RoomEdit" || UIMode == "Voyage_Main")) return;
        VtUIMode::Begin(isVisit && UIMode == "Market" ? "Market_Friend" : UIMode, VtUIMode::useWindowTask);
    } else if (ActionType == eActionType::UI_EndMode) {
        VtUIMode::End(UIMode, VtUIMode::useWindowTask);
    } else if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get()) {
        windows->ShowWindow(UIWindowType, ActionType == eActionType::UI_ShowWindow);
    }
    if (handler) handler->SettingStartAnimInfo(animStateName, {}, ePlayType::AutoSetting, true);
}

// A nonzero CraftObjItemId takes precedence over the record, so a public bench is never treated as
// the player's own. With neither, this returns before m_ResultFunc is used, and the callback stays
// stored.
void VtFieldActionCtrl::DoCrafting(VtObjectHandler* handler) {
    if (CraftingType == Ref_CraftType::Max) return;
    // Clears the bench that an earlier action left in the window. DoOwnCrafting sets the new one
    // only if no upgrade is running or waiting to be collected; otherwise the tool stays null.
    SetCraftingTool(CraftingType, nullptr);
    const std::shared_ptr<CDFieldObject> record =
        mParentPlacementObject ? mParentPlacementObject->contextData : nullptr;
    if (CraftObjItemId != 0) {
        StepUpToBench(handler);
        OpenCraftingList(CraftingType, CraftObjItemId, record, &GetNode());
    } else if (record) {
        DoOwnCrafting(handler, record);
    } else {
        return;
    }
    // The callback is taken out before it is called, so it runs once, and a new one stored during
    // the call isn't lost. It is also called if DoOwnCrafting stopped at an upgrade.
    std::exchange(m_ResultFunc, nullptr)(record);
}

// The upgrade state decides first: a running upgrade shows its progress balloon, and a finished
// one requests its result. In both cases the character is left standing. Only in other states does
// it step up to the bench and get a list.
void VtFieldActionCtrl::DoOwnCrafting(VtObjectHandler* handler, const std::shared_ptr<CDFieldObject>& record) {
    Stand(handler);
    if (record->UpgradeState() == eFieldObjectState::UpgradeProgress) {
        if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
            balloons->SettingUpgradeProgressBalloon(record, false, false);
        return;
    }
    if (record->UpgradeState() == eFieldObjectState::UpgradeFinish) {
        if (VtUIWindowItemUpgradeResult* window = VtUIMode::WindowItemUpgradeResult())
            window->Request_ItemUpgradeResult(mParentPlacementObject.Get(), CraftingType, false);
        return;
    }
    StepUpToBench(handler);
    SetCraftingTool(CraftingType, record);
    // Reform lists may have to wait for the guild's level, so they open in a routine. In the
    // Association, a selection window is shown instead.
    if (CraftingType != Ref_CraftType::REFORM)
        OpenCraftingList(CraftingType, record->Item_ID(), record, nullptr);
    else if (!IsIn(FieldType::Association))
        Routines::Free().Start(_OpenReforms(record));
    else if (VtUIWindowGuildReformSelect* window = VtUIMode::WindowGuildReformSelect())
        window->ShowReformSelectWindow(record->Item_ID(), record);
}

void VtFieldActionCtrl::StepUpToBench(VtObjectHandler* handler) const {
    if (!handler) return;
    TurnToFront(*handler);
    handler->SettingStartAnimInfo(animStateName, {}, ePlayType::CompleteNext, true);
}

// Starts the tune of this music box. If the tune is already playing, starts the field's music again instead.
void VtFieldActionCtrl::DoMusicBox() {
    if (IsIn(FieldType::Room)) {
        VtString::MsgBox(Ref_MessageBox::MusicBox_Failed_NotField01);
        return;
    }
    if (!CDMusicBox::IsMusicSwitchedOn()) {
        VtString::MsgBox(Ref_MessageBox::MusicBox_Failed_BGM_Option_Off);
        return;
    }
    CDMusicBox& music = *CDMusicBox::Get();
    if (!PlayTargetBGM || !mParentPlacementObject || music.IsWaitMusicBoxDelay()) return;
    const int64_t clientKey = mParentPlacementObject->FieldObject_ClientKey();
    const bool isPlaying = music.GetCurrentMusicboxClientKey() == clientKey;
    if (isPlaying)
        music.PlayCurrentFieldBGM();
    else if (VtBGMPlay* tune = LoadTargetBGM())
        tune->PlayByMusicBox(clientKey);
    // In Velmora, the change is also sent as a request, with the unique key instead of the client
    // key. If the tune was just stopped, 0 is sent.
    if (IsIn(FieldType::Velmora))
        music.RequestMusicChange(isPlaying ? 0 : mParentPlacementObject->FieldObject_UniqueKey());
    // The delay starts after stopping a tune as well, so quick touches in a row are ignored.
    music.StartMusicBoxDelay();
}

// Without a tune, this returns before touching the current music. Otherwise the current music
// stops first, even if the copy then turns out to have no VtBGMPlay. Working on a copy leaves the
// template's BgmType as it is.
VtBGMPlay* VtFieldActionCtrl::LoadTargetBGM() const {
    if (!PlayTargetBGM) return nullptr;
    if (VtBGMPlay* playing = VtBGMPlay::GetCurrentPlayBGM()) playing->StopBGM();
    VtBGMPlay* music = PlayTargetBGM->CopyAs(PlayTargetBGM->name).Get<VtBGMPlay>();
    using enum VtBGMPlay::eBGMType;
    if (music) music->BgmType = IsIn(FieldType::FriendHome) ? FriendObjectBGM : MyObjectBGM;
    return music;
}

// On a visit, the trip goes to a field of the host, not of the player, so the host's data must be
// loaded. CheckVisitFieldProcess decides whether to ask for the drive, and may itself open the
// garage or start buying the villa.
void VtFieldActionCtrl::DoVisitMainField() {
    const bool isVisit = IsIn(FieldType::FriendHome);
    const VtGlobalUserMgr* users = VtGlobalUserMgr::Get();
    if (!users || !users->MyData() || (isVisit && !users->FriendData())) return;
    const std::shared_ptr<CDHome> home = isVisit ? users->FriendData()->Home : users->MyData()->Home;
    if (!home || !CheckVisitFieldProcess(*home, MoveToFieldGroupType, isVisit)) return;
    VtRequest::AskToDrive(*home, MoveToFieldGroupType);
}
