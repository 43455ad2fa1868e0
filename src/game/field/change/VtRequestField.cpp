/*
 * Carries out moves between fields, between a field and its rooms, and back home from a shared
 * field, plus field purchases and the choice of parked car. A move takes a VtFieldChange from
 * Begin and stops if it gets none. Where the server has a say, the routine waits for a reply whose
 * handler updates the home and profile of CDUser::Mine(), then builds a Destination from the
 * home's current field and passes it to Load. The user can be gone after a wait, so CDUser::Mine()
 * is tested again before the home is read. IsLive() chooses between two sets of packets with the
 * same purpose.
 */
#include "game/field/change/VtRequestField.h"

#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "game/channel/VtGuildMgr.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/rooms/VtUIWindowRoomMenu.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtRoomBgCameraCtrl.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/grid/VtRoomGridMaker.h"
#include "game/field/model/CDField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/pet/field/VtPetManager.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/board/CDRequest.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/VtUtilPrice.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/startup/screens/CDLoading.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_FieldPreset.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/field.h"
#include "generated/net/localhome.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "net/PacketWait.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

using Change = std::shared_ptr<VtFieldChange>;
using Field = std::shared_ptr<CDField>;

constexpr eVtLoadingOption DriveLoading = eVtLoadingOption::MinSeconds | eVtLoadingOption::Tip_Random |
                                          eVtLoadingOption::FieldLoadingWindow |
                                          eVtLoadingOption::FadeInOutOnShowWindow;
// Used both for entering a room and for leaving it.
constexpr eVtLoadingOption RoomLoading = eVtLoadingOption::MainLoadingWindow | eVtLoadingOption::Tip_Priority;

bool IsEditing() { return CDEditMode::Get()->IsEditMode(); }
// Dereferences the user without a test, so callers must check CDUser::Mine() first, and again
// after each co_await.
CDHome& MyHome() { return *CDUser::Mine()->Home; }

// Max stands for "no field", as it does in the default argument of _GoToVelmora.
Ref_FieldGroup GroupOf(const Field& field) { return field ? field->FieldGroup() : Ref_FieldGroup::Max; }

// The options for arriving at a given spawn point. Drives within the player's own home use them as
// they are, and drives at a friend's home add the visit flags.
eVtSettingFieldOption ArriveAtPrevCoord() {
    using enum eVtSettingFieldOption;
    return CharIsShow | UsePrevCoord | DynamicIsFirstSet | CallGC | DestroyAllCommonMesh | DestoryAllDespawned;
}

// The loading screen is told both field groups before Load starts. This also has to come before
// the move, because `destination` must not be read afterwards.
void Drive(VtFieldChange& change, const Field& from, VtFieldChange::Destination destination) {
    CDLoading::Get()->SetVisitFieldGroups(GroupOf(from), GroupOf(destination.field));
    change.Load(DriveLoading, std::move(destination));
}

// Expects that the reply handler has already switched the home's current field: `from` is the
// field being left, and CurrentField() is the one to load.
void _Loading_FieldVisit(VtFieldChange& change, const Field& from) {
    VtFieldChange::Destination destination = VtFieldChange::ToOwnField(MyHome().CurrentField());
    if (destination.field) destination.arrival = VtFieldChange::GetFieldSpawn(from.get(), *destination.field);
    // Replaces the options from ToOwnField instead of adding to them, but only if a spawn point
    // between the two fields was found. Otherwise those options stay.
    if (destination.arrival) destination.option = ArriveAtPrevCoord();
    destination.onArrive = VtRequest::FieldCameraInit;
    Drive(change, from, std::move(destination));
}

// Drives between two fields of the host's home. Both fields come from the home data already held
// for the host, so no request is sent. If either field is missing, or they are the same, nothing
// is loaded.
void _Loading_UserOtherFieldVisit(VtFieldChange& change, const CDFriendHome& host, int32_t fieldUniqueKey) {
    using enum eVtSettingFieldOption;
    const Field from = host.Home->CurrentField(), to = host.Home->GetFieldByUniqueKey(fieldUniqueKey);
    if (!from || !to || from == to) return;
    const bool isNPC = CDVisitInfo::Get()->IsNpc();
    VtFieldChange::Destination destination{
        .home = host.Home,
        .field = to,
        .type = FieldType::FriendHome,
        .mode = eVtUIMode::None,
        .option = ArriveAtPrevCoord() | FriendVisit | (isNPC ? IsNpcFriendVisit : None),
        .arrival = VtFieldChange::GetFieldSpawn(from.get(), *to)};
    destination.onLeave = [] {
        if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
            balloons->RemoveBalloon(Ref_BalloonIconType::FRIENDHEART);
    };
    destination.onArrive = [] {
        VtRequest::FieldCameraInit();
        CDRequest::Get()->ChangeAnimObject();
    };
    // Two tasks are fixed. The pet task is added below only if a pet manager exists.
    destination.tasks = {std::make_shared<VtTask_SettingFriendSummonNPC>(to),
                         std::make_shared<VtTask_SetLastViewmode>()};
    if (VtPetManager* pets = VtPetManager::Get()) destination.tasks.push_back(AsTask(pets->initFriendHome()));
    Drive(change, from, std::move(destination));
}

// Stores the new main field. ALREADY_EXIST_EQUIPPED_ITEM means that the server has already stored this field.
eCommonResponse OnRes_FieldVisit_Nimbo(Ref_CmdResult cmdResult, ChangeMainFieldIdRes& data, int32_t askedKey) {
    // The asked key is written into the reply, so that this case runs through the same update as a
    // success. Other failures return before the profile or home is touched.
    if (cmdResult == Ref_CmdResult::ALREADY_EXIST_EQUIPPED_ITEM)
        data.mainFieldId = askedKey;
    else if (cmdResult != Ref_CmdResult::SUCCESS)
        return eCommonResponse::NextExecute;
    if (const CDUser* me = CDUser::Mine()) {
        // The key goes into the profile as well as the home, so that the two agree on the main
        // field.
        me->Profile->SetMainHomeFieldUniqueKey(data.mainFieldId);
        me->Home->SettingMainField(data);
    }
    return eCommonResponse::PassThrough;
}

// Here the whole profile comes with the reply. If the request is refused, the home keeps its
// current field, and _Field_Visit recognizes this by comparing the field before and after.
eCommonResponse OnRes_FieldVisit_Client(Ref_CmdResult cmdResult, RES_FIELD_VISIT& data) {
    if (const CDUser* me = CDUser::Mine(); me && cmdResult == Ref_CmdResult::SUCCESS) {
        me->Profile->SetByDB(data.m_dbProfile);
        me->Home->SettingMainField(data);
    }
    return eCommonResponse::PassThrough;
}

// Selects a field as the player's main field and current field. Logins start on the main field.
Routine _ChangeMainField(int32_t fieldUniqueKey) {
    const PacketWait wait(eVtLock::CheckOnce);  // locks the input during the request
    if (IsLive()) {
        ChangeMainFieldIdReq req;
        req.mainFieldId = fieldUniqueKey;
        // The key travels with the handler and arrives there as askedKey.
        co_await VtNetwork::RequestNimbo(req, {OnRes_FieldVisit_Nimbo, fieldUniqueKey});
    } else {
        REQ_FIELD_VISIT req;
        req.m_fieldUniqueKey = fieldUniqueKey;
        co_await VtNetwork::Request(req, OnRes_FieldVisit_Client);
    }
}

// Shows no message if the server refuses a list of objects. After a session failure, the game logs in again.
eCommonResponse OnObjectListRefused(Ref_CmdResult cmdResult) {
    return VtRequest::IsSessionFailure(cmdResult) ? eCommonResponse::NextExecute : eCommonResponse::PassThrough;
}

// One body for both reply types, which works because SettingRoomField accepts either. After a
// refusal the home isn't changed, and _Room_Visit relies on that.
template <class RES>
eCommonResponse OnRes_RoomVisit(Ref_CmdResult cmdResult, RES& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return OnObjectListRefused(cmdResult);
    if (const CDUser* me = CDUser::Mine()) me->Home->SettingRoomField(data);
    return eCommonResponse::PassThrough;
}

Routine _GetRoomObjects(int32_t roomUniqueKey) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        GetFieldObjectListReq req;
        req.fieldSeq = roomUniqueKey;
        co_await VtNetwork::RequestNimbo(req, OnRes_RoomVisit<GetFieldObjectListRes>);
    } else {
        REQ_ROOM_VISIT req;
        req.m_RoomFieldUniqueKey = roomUniqueKey;
        co_await VtNetwork::Request(req, OnRes_RoomVisit<RES_ROOM_VISIT>);
    }
}

// Runs after the reply has made the room the home's current field. ToOwnField supplies the
// defaults, and type and mode are then overwritten to make the destination a room.
void _Loading_RoomVisit(VtFieldChange& change) {
    if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get()) users->DespawnEveryNPCs();
    VtFieldChange::Destination destination = VtFieldChange::ToOwnField(MyHome().CurrentField());
    destination.type = FieldType::Room;
    destination.mode = eVtUIMode::SubRoom_Edit_Menu;
    destination.onLeave = [] {
        if (VtUIWindowRoomMenu* menu = VtUIMode::WindowRoomMenu()) menu->SetRoominfo();
    };
    change.Load(RoomLoading, std::move(destination));
}

// Does nothing while the player's character or the camera doesn't exist.
void FollowPlayer() {
    const VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get();
    if (me && CameraCtrl::instance) CameraCtrl::instance->FocusTarget(me->GetNode(), 0);
}

// The camera is initialized first. An existing grid maker is then initialized directly, and only
// without one does the camera's initGridMaker run.
void InitCameraAndGrid(CameraCtrl& camera) {
    camera.init();
    if (VtRoomGridMaker* grid = VtRoomGridMaker::Get())
        grid->init();
    else
        camera.initGridMaker();
}

// Wraps the member call in a plain function of the form that OnSuccess takes, for the replies of
// both services.
template <class RES>
void OnRes_FieldBuy(CDUser& me, const RES& data) {
    me.UpdateFieldBuy(data);
}

eCommonResponse OnRes_BoughtFieldObjects(Ref_CmdResult cmdResult, GetFieldObjectListRes& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return OnObjectListRefused(cmdResult);
    CDUser* me = CDUser::Mine();
    // The field is looked up by the key in the reply, not by the one that was asked for. If the
    // user is gone or the home lacks this field, the reply is dropped.
    if (const Field field = me ? me->Home->GetFieldByUniqueKey(data.fieldSeq) : nullptr) {
        field->SetByModifiedInfo(data.fieldObjects, {}, {}, eModifiedOption::None);
        me->LateUpdateInfo();
        // Both calculations write into the same `points`, so the profile is set only after the
        // second one.
        DecoInfo points;
        me->GetCalculateDecoPoint(0, &points);
        me->GetCalculateDecoPenalty(0, &points);
        me->Profile->SetDecoPoint(points);
    }
    return eCommonResponse::PassThrough;
}

// Gets the objects that stand on a newly bought field, because the reply to the purchase doesn't contain them. If this
// request fails, the first visit to the field repeats it.
Routine _GetBoughtFieldObjects(int32_t fieldId) {
    // After a refused purchase of a first copy, the home has no such field and no request is sent.
    // The same holds for a field without presets.
    const Field field = CDUser::Mine() ? MyHome().GetFieldByFieldID(fieldId) : nullptr;
    if (!field || DBC_FieldPreset::GetAll(fieldId).empty()) co_return;
    GetFieldObjectListReq req;
    req.fieldSeq = field->Field_UniqueKey;
    co_await VtNetwork::RequestNimbo(req, OnRes_BoughtFieldObjects);
}

// Closes the garage window only if it is the current mode, because the car can also be changed
// while another mode is shown.
void ShowParkedCar() {
    CDParkingObject::Get()->UpdateParkingObjectContext(MyHome().CurrentFieldID());
    if (VtUIMode::Current() == eVtUIMode::Garage_Main) VtUIMode::End(eVtUIMode::Garage_Main, VtUIMode::useWindowTask);
}

// This reply carries only the key of the car. The profile stores it in any case, but the parking
// spot is updated only if the home has an object with that key.
void OnRes_ParkingObjectChange_Nimbo(CDUser& me, const ChangeGarageObjectRes& data) {
    me.Profile->SetParkingObjectUniqueKey(data.garageObjectId);
    if (me.Home->GetFieldObjectByFieldObjectUniqueKey(data.garageObjectId)) ShowParkedCar();
}

void OnRes_ParkingObjectChange_Client(CDUser& me, const RES_PARKING_CHANGE& data) {
    me.Profile->SetByDB(data.dbProfile);
    ShowParkedCar();
}

}  // namespace

Routine VtRequest::_GoToVelmora(Ref_FieldGroup group) {
    using enum eVtSettingFieldOption;
    if (!CDUser::Mine() || ObjectManager::GetCurFieldType() == FieldType::Velmora) co_return;
    const Change change = VtFieldChange::Begin("VtRequest._GoToVelmora");
    if (!change) co_return;
    // Read before the player leaves, because afterwards it could no longer tell where the trip
    // began.
    const bool wasInSharedField = VtChannelMgr::Current();
    // Kept because _ChangeMainField can switch the home's current field before it is known whether
    // the player may leave.
    const Field from = MyHome().CurrentField();
    const Field wanted = group == Ref_FieldGroup::Max ? nullptr : MyHome().GetFieldByFieldGroupType(group);
    // No request is needed if the wanted field is already the main one.
    if (wanted && wanted->Field_UniqueKey != MyHome().MainFieldUniqueKey())
        co_await _ChangeMainField(wanted->Field_UniqueKey);
    co_await VtChannelMgr::_LeaveSharedField();
    if (!CDUser::Mine()) co_return;
    if (VtChannelMgr::InChannel() && !VtGuildMgr::IsSentAway()) {  // the server has refused, so the player stays
        // Undoes the switch that _ChangeMainField may have made, so that the home again names the
        // field on which the player still stands.
        MyHome().SetCurrentField(from);
        co_return;
    }
    // Has to come before ToOwnField, which is given the home's current field.
    MyHome().SettingCurrentField(Type_FieldType::Field, false);
    VtFieldChange::Destination home = VtFieldChange::ToOwnField(MyHome().CurrentField());
    // Adds to the options from ToOwnField, unlike _Loading_FieldVisit, which replaces them.
    home.option = home.option | CharSetStandAni | DestroyAllDespawnedBalloon;
    home.tasks.push_back(std::make_shared<VtTask_SetLastViewmode>());
    // Room_CameraInit doesn't aim the camera when outdoors, so FollowPlayer does it afterwards. In
    // the other case, the onArrive from ToOwnField stays.
    if (wasInSharedField)
        home.onArrive = [] {
            Room_CameraInit();
            FollowPlayer();
        };
    change->Load(eVtLoadingOption::MainLoadingWindow | eVtLoadingOption::Tip_Random, std::move(home));
}

Routine VtRequest::_Field_Visit(int32_t fieldUniqueKey) {
    const Change change = VtFieldChange::Begin("VtRequest._Field_Visit");
    if (!change || !CDUser::Mine() || IsEditing()) co_return;
    // At a friend's home, the key names a field of the host. The player's own main field isn't
    // changed, so the server isn't asked.
    if (ObjectManager::GetCurFieldType() == FieldType::FriendHome) {
        const CDFriendHome* host = VtGlobalUserMgr::Get()->FriendData();
        if (host && host->Home) _Loading_UserOtherFieldVisit(*change, *host, fieldUniqueKey);
        co_return;
    }
    const Field from = MyHome().CurrentField();
    if (ObjectManager::GetCurFieldType() != FieldType::Velmora || !from || from->Field_UniqueKey == fieldUniqueKey)
        co_return;
    co_await _ChangeMainField(fieldUniqueKey);
    // The current field is read again, because the reply may have changed it. If it is still
    // `from`, the server didn't accept the move and nothing is loaded.
    const Field to = CDUser::Mine() ? MyHome().CurrentField() : nullptr;
    if (!to || to == from) co_return;
    // When the player bought this field, the request for the field's objects may have failed. In that case, send the
    // request again.
    if (IsLive() && to->FieldObjectDic().empty()) co_await _GetBoughtFieldObjects(to->Field_ID);
    // Tested once more, because the request for the objects may have been a second wait.
    if (CDUser::Mine()) _Loading_FieldVisit(*change, from);
}

// The answer to the message box may come much later, so the callback holds only the key.
// _Field_Visit then checks the situation anew.
void VtRequest::AskToDrive(const CDHome& home, Ref_FieldGroup target) {
    const std::shared_ptr<CDField> field = home.GetFieldByFieldGroupType(target);
    if (home.CurrentField()->FieldGroup() == target || !field || !field->FieldData()) return;
    VtString::MsgBox(Ref_MessageBox::MainField_Visit_Ask,
                     OnOkYes([key = field->Field_UniqueKey] { VtTask::Request(_Field_Visit(key)); }), "",
                     field->FieldData()->GetName());
}

Routine VtRequest::_Room_Visit(int32_t roomUniqueKey) {
    const Change change = VtFieldChange::Begin("VtRequest._Room_Visit", VtFieldChange::eKind::Room);
    if (!change || !CDUser::Mine() || IsEditing()) co_return;
    const Field from = MyHome().CurrentField();
    if (ObjectManager::GetCurFieldType() == FieldType::Velmora && MyHome().CurrentFieldUniqueKey() == roomUniqueKey)
        co_return;
    co_await _GetRoomObjects(roomUniqueKey);
    // An unchanged current field means that no room was stored, for example after a refusal, and
    // the player stays where they are.
    if (CDUser::Mine() && MyHome().CurrentField() != from) _Loading_RoomVisit(*change);
}

// Sends no request. The ID of the room gives the ID of its main field, and the home finds its own
// copy of that field. Does nothing outdoors, where there is no room to leave.
Routine VtRequest::_Room_Leave(int64_t errorClientKey) {
    const Change change = VtFieldChange::Begin("VtRequest._Room_Leave");
    if (!change || !CDUser::Mine() || ObjectManager::GetCurFieldType() == FieldType::Velmora) co_return;
    VtFieldChange::Destination destination = VtFieldChange::ToOwnField(
        MyHome().GetFieldByFieldID(VtNetGameData::Get().GetMainFieldID(MyHome().CurrentFieldID())));
    // The key is captured by value, because this runs on arrival, when the routine may have ended.
    // The object is searched only then, among the objects of the field that was loaded.
    destination.onArrive = [errorClientKey] {
        Room_CameraInit();
        if (errorClientKey == 0 || !ObjectManager::instance) return;
        if (VtPlacementObject* object = ObjectManager::instance->GetFurnitureByClientKey(errorClientKey))
            object->EditModeOn();
    };
    change->Load(RoomLoading, std::move(destination));
}

// The camera is reset before it is aimed at the player, so that the reset can't undo the aim.
void VtRequest::FieldCameraInit() {
    if (CameraCtrl* camera = CameraCtrl::instance.Get()) InitCameraAndGrid(*camera);
    FollowPlayer();
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject);
}

void VtRequest::Room_CameraInit() {
    const bool isOutdoors = ObjectManager::GetCurFieldType() == FieldType::Velmora;
    if (CameraCtrl* camera = CameraCtrl::instance.Get()) {
        InitCameraAndGrid(*camera);
        const VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get();
        // Indoors the camera is aimed at the room by way of the player's node. Outdoors the caller
        // has to aim it, as _GoToVelmora does.
        if (me && !isOutdoors) camera->FocusRoom(me->GetNode());
    }
    if (VtRoomBgCameraCtrl* backdrop = VtRoomBgCameraCtrl::Get())
        isOutdoors ? backdrop->SetVelmoraField() : backdrop->SetRoomField();
    if (CDUser* me = CDUser::Mine()) me->UpdateRoomDeconInfo();
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject);
}

// The price depends on how many copies the player owns: that number is the index into both price
// lists.
Routine VtRequest::_MainField_Buy(Row<DBC_ShopGoods> goods, Row<DBC_FieldList> field) {
    const CDUser* me = CDUser::Mine();
    if (!me || IsEditing() || !goods || !field) co_return;
    // GetFieldHavCount leaves out a field that was bought since the login.
    const int32_t loaded = me->Home->GetFieldByFieldID(field->FieldId) ? 1 : 0;
    // Takes the larger count. With a count of 0 and the field already in the home, `owned` is 1,
    // so the second price applies. If the lists have just one entry, 1 >= 1 ends the purchase
    // here.
    const size_t owned = size_t(std::max(me->Home->GetFieldHavCount(field->FieldId), loaded));
    if (owned >= field->BuyPriceTypeListArray.size() || owned >= field->BuyPriceValueListArray.size()) co_return;
    const Ref_PriceType priceType = field->BuyPriceTypeListArray[owned];
    const int32_t price = field->BuyPriceValueListArray[owned];
    // An entry of type DEFAULT isn't offered for sale, so the routine ends before the balance is
    // checked.
    if (priceType == Ref_PriceType::DEFAULT) co_return;
    if (!VtUtil::CheckBalance(priceType, price)) co_return;
    // Held until the routine ends, so in live mode it also covers the request for the field's
    // objects.
    const VtUIInputLock lock(eVtLock::_RoomBuy);
    if (IsLive()) {
        BuyFieldReq req;
        req.shopId = goods->ShopID;
        req.fieldId = field->FieldId;
        // Only this packet names the price. The other one sends just the field's ID.
        req.totalFieldPrice = price;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_FieldBuy<BuyFieldRes>));
        co_await _GetBoughtFieldObjects(field->FieldId);
    } else {
        REQ_FIELD_ADD req;
        req.m_fieldID = field->FieldId;
        co_await VtNetwork::Request(req, OnSuccess(OnRes_FieldBuy<RES_FIELD_ADD>));
    }
}

// The wait object lives as long as the routine and so covers the whole request. The profile and
// the parking spot change only in the success handlers.
Routine VtRequest::_ParkingObjectChange(int64_t objectUniqueKey) {
    const VtUIPlatformWait wait(eVtLock::_ParkingObjectChange);
    if (IsLive()) {
        ChangeGarageObjectReq req;
        req.garageObjectId = objectUniqueKey;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_ParkingObjectChange_Nimbo));
    } else {
        REQ_PARKING_CHANGE req;
        req.FieldObject_UniqueKey = objectUniqueKey;
        co_await VtNetwork::Request(req, OnSuccess(OnRes_ParkingObjectChange_Client));
    }
}
