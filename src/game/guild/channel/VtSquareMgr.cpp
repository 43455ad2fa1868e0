#include "game/guild/channel/VtSquareMgr.h"

#include "core/tasks/VtTask.h"
#include "game/characters/VtNPCManager.h"
#include "game/field/camera/VtRoomBgCameraCtrl.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtTask_SettingField.h"
#include "game/guild/chat/CDSquareChat.h"
#include "game/guild/chat/VtUIWindowSquareChat.h"
#include "game/guild/join/VtUIWindowGuildJoin.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDMainMenu.h"
#include "game/NotBuilt.h"
#include "game/pet/field/VtPetManager.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/net/chat.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtSquareMgr, VtChannelMgr)

namespace {

// Objects count by what they open, so that a better one of the same use will do.
bool HasPlaced(const CDHome& home, int32_t itemId) {
    const Row<DBC_ItemData> wanted = DBC_ItemData::GetData(itemId, true);
    for (const auto& [key, field] : home.FieldDic()) {
        if (field->FieldType() == Type_FieldType::Square) continue;
        for (const auto& [clientKey, object] : field->FieldObjectDic())
            if (wanted && object->ItemData() && object->ItemData()->UiLinkType == wanted->UiLinkType) return true;
    }
    return false;
}

// The player is alone there.
VtFieldChange::Destination ToSquareAlone(const CDUser& me, std::shared_ptr<CDField> square) {
    using enum eVtSettingFieldOption;
    VtFieldChange::Destination destination{
        .home = me.Home,
        .field = std::move(square),
        .type = FieldType::Square,
        .mode = eVtUIMode::Square,
        .option = CharIsShow | CharIsFirstSet | CallGC | SquareVisit | DestroyAllCommonMesh | DestoryAllDespawned};
    destination.onLeave = [name = destination.field->FieldData()->GetName()] {
        if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get()) users->DespawnEveryNPCs();
        if (VtNPCManager* villagers = VtNPCManager::Get()) villagers->DespawnSummonNPC_Friend_All();
        if (VtRoomBgCameraCtrl* backdrop = VtRoomBgCameraCtrl::Get()) backdrop->SetVelmoraField();
        CDSquareChat::Get()->SetChannelID("---");
        if (CDHudDisplay* hud = CDHudDisplay::Get()) {
            hud->SetIsSquare(true);
            hud->SetChannelID("---");
            hud->SetSquareFieldName(name);
        }
    };
    if (VtPetManager* pets = VtPetManager::Get())
        destination.tasks.push_back(std::make_shared<VtTask_Enumerator>(pets->initSquare(), VtTask::SMALL_TASK_AMOUNT));
    destination.onArrive = VtRequest::FieldCameraInit;
    return destination;
}

void OnRes_GetChatStatusRes(CDUser&, const GetChatStatusRes& res) {
    VtSquareMgr::Get()->IsChatServerLive = res.isJoinable;
}

}  // namespace

FieldType VtSquareMgr::GetFieldType() const { return FieldType::Square; }
VtUIWindowChannelChat* VtSquareMgr::ChatWindow() const { return VtUIMode::WindowSquareChatlist(); }
std::shared_ptr<CDChannelChat> VtSquareMgr::Chat() const { return CDSquareChat::Get(); }

std::shared_ptr<CDField> VtSquareMgr::GetField() {
    const CDUser* me = CDUser::Mine();
    if (!me) return nullptr;
    for (const Row<DBC_FieldList> row : DBC_FieldList::GetAll())
        if (row->FieldType == Type_FieldType::Square && row->isFirstSquare)
            return me->Home->GetFieldByFieldID(row->FieldId);
    return nullptr;
}

bool VtSquareMgr::IsSquareEnterCheck() {
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDField> square = GetField();
    const Row<DBC_FieldList> row = square ? square->FieldData() : nullptr;
    if (!me || !row) return true;
    const auto refuse = [](Ref_MessageBox reason) {
        VtString::MsgBox(reason);
        return false;
    };
    if (row->ReqUserLv != 0 && row->ReqUserLv >= me->LevelInfo->UserLevel())
        return refuse(Ref_MessageBox::Suqare01_Not_Enough_Level);
    for (const int32_t itemId : row->ReqVelmoraObjectIdListArray)
        if (!HasPlaced(*me->Home, itemId)) return refuse(Ref_MessageBox::Suqare01_Not_Enough_Objects);
    if (const VtPlatformMgr* platform = VtPlatformMgr::Get(); platform && platform->IsIdpDevice())
        return refuse(Ref_MessageBox::Suqare01_Not_Enter_GuestUser);
    return true;
}

void VtSquareMgr::GoToGuildHall() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    if (me->LevelInfo->UserLevel() < CDMainMenu::GuildOpenLevel) {
        VtString::MsgBox(Ref_MessageBox::Guild_Permission_Denied);
    } else if (me->Profile->isJoinedGuild()) {
        Get()->_ChannelLeave("", VtFieldActionCtrl::eActionType::GoAssociation, Ref_FieldGroup::Max);
    } else {
        VtString::MsgBox(Ref_MessageBox::Dont_Have_Guild, [](VtUIMessageBox*, Type_MessageBoxResult answer) {
            if (answer != Type_MessageBoxResult::OkYes) return;
            if (VtUIWindowGuildJoin* window = VtUIMode::WindowGuildJoin()) window->OnShowWindow();
        });
    }
}

void VtSquareMgr::_ChannelJoin(int64_t nChannel, bool IsEnterCheck) {
    if (!IsEnterCheck || IsSquareEnterCheck()) VtTask::Request(_Join(nChannel));
}

Routine VtSquareMgr::_Join(int64_t nChannel) {
    const auto change = VtFieldChange::Begin("VtSquareMgr.Square_Change_New", VtFieldChange::eKind::Square);
    if (!change) co_return;
    const PacketWait wait(eVtLock::_ChannelJoinReq);
    Get()->IsChatServerLive = false;
    if (IsLive()) co_await VtNetwork::RequestNimbo(GetChatStatusReq(), VtRequest::OnSuccess(OnRes_GetChatStatusRes));
    if (ObjectManager::GetCurFieldType() == FieldType::Square && !Get()->IsChatServerLive) co_return;  // still alone
    if (Get()->IsChatServerLive) NotBuilt();  // joins the channel; until then the player is alone there
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDField> square = GetField();
    if (!me || !square) co_return;
    if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->Write_SummaryLog(eSummaryLog::square_enter);
    change->Load(eVtLoadingOption::MainLoadingWindow | eVtLoadingOption::Tip_Random, ToSquareAlone(*me, square));
}
