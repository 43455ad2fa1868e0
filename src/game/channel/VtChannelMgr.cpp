/*
 * Takes the player into and out of the square and the guild hall, and keeps the joined channel in
 * step with the place that is loaded. A join runs through _Join and _Enter, which leave the other
 * shared place, check the chat service, join a channel, and then either stay or pass the result to
 * Load. _ReJoin restores a channel around the running game, and _StayAlone drops it when the chat
 * service is unavailable. OnJoined and OnChannelLeft set and clear m_CurChannelID and
 * IsChatServerConnecting together. The manager may be destroyed while a routine waits for the
 * server, so routines test `self` again before they use it.
 */
#include "game/channel/VtChannelMgr.h"

#include "core/state/VtGameReset.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "core/text/ReadNumber.h"
#include "data/text/VtString.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/Log.h"
#include "game/channel/ChannelPlayerInfo.h"
#include "game/channel/chat/CDSquareChat.h"
#include "game/channel/chat/VtUIWindowChannelChat.h"
#include "game/channel/VtGuildMgr.h"
#include "game/channel/VtRequestChannel.h"
#include "game/channel/VtRequestGuildLounge.h"
#include "game/channel/VtSquareMgr.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDPerfume.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtRoomBgCameraCtrl.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/CDLevelInfo.h"
#include "game/pet/field/VtPetManager.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/SendActionType.h"
#include "generated/net/player.h"
#include "net/PacketWait.h"
#include "net/VtGameServer.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtChannelMgr, Component)

namespace {

// Removes a VtChannelMgr before the next login. Otherwise, the next player would see this player's guild and chat.
template <class Manager>
void Remove() {
    if (Manager::IsInstancing()) Manager::Get()->GetNode().DestroyNow();
}
const VtGameReset reset(VtGameReset::Player, [] {
    Remove<VtSquareMgr>();
    Remove<VtGuildMgr>();
});

// Whether the home contains this item, or another item that opens the same window.
bool HasPlaced(const CDHome& home, int32_t itemId) {
    // An unknown item id gives a null row. Nothing can match it, so the item counts as not placed
    // and IsEnterCheck refuses entry.
    const Row<DBC_ItemData> wanted = DBC_ItemData::GetData(itemId, true);
    for (const auto& [key, field] : home.FieldDic()) {
        // Objects that stand in the square don't count as the player's own.
        if (field->FieldType() == Type_FieldType::Square) continue;
        for (const auto& [clientKey, object] : field->FieldObjectDic())
            if (wanted && object->ItemData() && object->ItemData()->UiLinkType == wanted->UiLinkType) return true;
    }
    return false;
}

// Builds the JSON text for either look type, Guild_PlayerData or Square_PlayerData. Both must have
// the fields that are filled in without a condition here.
template <class Look>
Text Describe(const CDUser& me) {
    Look look;
    look.avatar = me.Char->GetGameFeedAvatar();
    look.level = me.LevelInfo->UserLevel();
    look.title = me.Profile->Title();
    look.ProfileUrl = me.Profile->MainProfileUrl();
    look.PerfumeItems = me.Perfume->GetItemIDList();
    UserSimplePetInfo& pet = look.petInfo.Make();
    // Without an equipped pet, the pet info stays as Make() created it.
    if (const std::shared_ptr<CDPet> equipped = me.PetHouse->GetEquipPet())
        pet = {.isEquip = true, .PetId = equipped->PetId, .EvolutionLv = equipped->PetEvolutionStep()};
    // Decided at compile time: a look type without a GuildMaster field skips this assignment and
    // still compiles.
    if constexpr (requires { look.GuildMaster; }) look.GuildMaster = me.Profile->GuildType();
    return JsonMapper::ToJson(look);
}

// Shows the square or the guild hall at its own starting zoom, with the player in the middle.
void ShowArrival() {
    if (CameraCtrl* camera = CameraCtrl::instance.Get()) {
        camera->init();
        if (const VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get())
            camera->FocusArrival(me->GetNode());
    }
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject);
}

}  // namespace

VtChannelMgr* VtChannelMgr::Current() { return Of(ObjectManager::GetCurFieldType()); }

VtChannelMgr* VtChannelMgr::Of(FieldType fieldType) {
    if (fieldType == FieldType::Square) return VtSquareMgr::Get();
    if (fieldType == FieldType::Association) return VtGuildMgr::Get();
    return nullptr;
}

// Goes by the joined flag and not by the loaded field, so the result can differ from Current().
// For example, during a first entry the channel is joined before the place is loaded. IsInstancing
// is tested first, so that a mere question doesn't call Get() on a manager that doesn't exist.
VtChannelMgr* VtChannelMgr::InChannel() {
    if (VtSquareMgr::IsInstancing() && VtSquareMgr::Get()->IsChatServerConnecting) return VtSquareMgr::Get();
    if (VtGuildMgr::IsInstancing() && VtGuildMgr::Get()->IsChatServerConnecting) return VtGuildMgr::Get();
    return nullptr;
}

VtChannelMgr* VtChannelMgr::InChannel(int64_t channelId) {
    VtChannelMgr* manager = InChannel();
    return manager && manager->m_CurChannelID == channelId ? manager : nullptr;
}

bool VtChannelMgr::IsEnterCheck() const {
    const CDUser* me = CDUser::Mine();
    const Row<DBC_FieldList> row = FieldRow();
    // Without user data or a field row there is nothing to check, so this passes. Load stops later
    // if either is still missing.
    if (!me || !row) return true;
    const auto refuse = [](Ref_MessageBox reason) {
        VtString::MsgBox(reason);
        return false;
    };
    if (row->ReqUserLv != 0 && row->ReqUserLv >= me->LevelInfo->UserLevel())
        return refuse(Ref_MessageBox::Suqare01_Not_Enough_Level);
    // Only the square asks for placed objects. The first one that is missing ends the check with a
    // message.
    if (GetFieldType() == FieldType::Square)
        for (const int32_t itemId : row->ReqVelmoraObjectIdListArray)
            if (!HasPlaced(*me->Home, itemId)) return refuse(Ref_MessageBox::Suqare01_Not_Enough_Objects);
    if (const VtPlatformMgr* platform = VtPlatformMgr::Get(); platform && platform->IsIdpDevice())
        return refuse(Ref_MessageBox::Suqare01_Not_Enter_GuestUser);
    return true;
}

void VtChannelMgr::_ChannelJoin(int64_t nChannel, bool isChecked) {
    if (!isChecked || IsEnterCheck()) VtTask::Request(_Join(this, nChannel));
}

// Several calls may queue several routines. The first one to run takes the flag and the others end
// at once, so the requests aren't repeated. A call during a running _ReJoin sets the flag again
// and so gets its own run.
void VtChannelMgr::_ChannelReJoin() {
    isReturnDue = true;
    VtTask::Request(_ReJoin(this), VtTask::ALLOW_SAME_NAME);
}

// Joins the channel again after a lost connection. Meanwhile the player can go on playing.
Routine VtChannelMgr::_ReJoin(Ref<VtChannelMgr> self) {
    // The order of the tests matters: std::exchange comes last, so the flag is used up only if the
    // manager still exists and its place is the current one.
    if (!self || Current() != self.Get() || !std::exchange(self->isReturnDue, false)) co_return;
    const CDUser* me = CDUser::Mine();
    // A player who has just left the guild may still be in its hall, but only members can join the hall's channel.
    if (self->GetFieldType() == FieldType::Association && me && !me->Profile->isJoinedGuild()) co_return;
    // Without a channel there is nothing to restore, so this takes the full path with the default
    // channel, including the loading.
    if (!self->IsChatServerConnecting) co_return co_await _Join(self, 0);
    co_await VtRequest::_GetChatStatusReq(self->GetFieldType());
    if (self && !self->IsChatServerLive) co_return co_await _StayAlone(self);

    if (!self) co_return;
    const int64_t before = self->m_CurChannelID;
    // The request and this routine share this box. It stays empty until a join succeeds, so an
    // empty box below means that no attempt worked.
    const auto joined = std::make_shared<Box<ChannelJoin2Res>>();
    VtRequest::JoinTry join{
        .tile = self->GetArrival(), .fieldType = self->GetFieldType(), .joined = joined, .isReturn = true};
    VtRequestHandle request = VtRequest::_ChannelReJoinReq_New(before, join);
    co_await request;
    // Tries to join the same channel. If that fails, tries the channel that DefaultChannel() returns. If
    // DefaultChannel() returns 0, the server chooses a channel.
    for (const bool isLast : {false, true}) {
        // Judges the result of the previous request, so up to three requests are sent in all. If
        // the player was in channel 7, they are: rejoin 7, join 7, join DefaultChannel(). A
        // success or a final refusal ends the loop early.
        if (!self || !join.CanJoinAgain(request.GetResult())) break;
        join.isLast = isLast;
        request = VtRequest::_ChannelJoinReq_New(isLast ? self->DefaultChannel() : before, join);
        co_await request;
    }
    if (!self) co_return;
    if (*joined) {
        // The old chat lines must go before Stay runs, because they belong to the previous
        // channel.
        if ((*joined)->channelId != before) self->OnOtherChannel((*joined)->channelId);
        // If there is neither a joined channel nor NOT_JOINED_PLAYER, both branches are skipped
        // and the channel state stays as it was.
        self->Stay(**joined);
    } else if (request.GetResult() == Ref_CmdResult::NOT_JOINED_PLAYER) {
        self->OnChannelLeft();
        VtTask::Request(VtRequest::_GoToVelmora());
    }
}

void VtChannelMgr::OnOtherChannel(int64_t channelId) {
    ShowChannel();
    // Must change together with the chat list. Load compares it with the next channel to decide
    // whether the lines can be kept.
    listedChannel = channelId;
    if (VtUIWindowChannelChat* chat = ChatWindow()) chat->ClearChatList();
}

void VtChannelMgr::Stay(const ChannelJoin2Res& joined) {
    CountEntry();
    Players.CatchUp(joined);
    // The player may have sat down or got up while offline, or the channel may have given the seat to somebody else. If
    // so, ask for the seat again, or report the tile on which the player stands.
    int32_t grantedSeat = -1;
    for (const auto& [index, playerId] : joined.channelObject)
        if (IsMe(playerId)) grantedSeat = ReadNumber<int32_t>(index).value_or(-1);
    // Example: the player uses object 12, but the channel doesn't list the player at any object.
    // Then -1 differs from 12, and a check-in for 12 is sent. If the channel still lists the
    // player at 12 but the local index is -1, the tile is sent instead. If both are equal,
    // including both -1, nothing needs to be sent.
    if (grantedSeat == FieldActionCtrlIndex) return;
    if (FieldActionCtrlIndex >= 0)
        _SendActionCheck(TileCoord::zero, FieldActionCtrlIndex, SendActionType::CheckIn);
    else
        OnPlaced();
}

// The caller must make sure that `self` is valid, because the first line uses it before any wait.
Routine VtChannelMgr::_StayAlone(Ref<VtChannelMgr> self) {
    // Read before the leave request and OnChannelLeft, which clears the flag. The chat notices
    // appear only if a channel was really lost, so a second call while alone doesn't add them
    // again.
    const bool wasInChannel = self->IsChatServerConnecting;
    if (wasInChannel) co_await VtRequest::_ChannelLeaveReq_New(self->m_CurChannelID);
    if (!self) co_return;
    self->OnChannelLeft();
    self->StayAlone();
    if (VtUIWindowChannelChat* chat = wasInChannel ? self->ChatWindow() : nullptr) chat->AddServiceNotices();
}

Routine VtChannelMgr::_Join(Ref<VtChannelMgr> self, int64_t nChannel) {
    const auto change = VtFieldChange::Begin("VtChannelMgr.Change_New", VtFieldChange::eKind::Square);
    if (!change) co_return;
    // Must be worked out before _LeaveSharedField, which changes the answer. It is true if the
    // player is coming from the other shared place and the server still counts the player there.
    const bool isInOther = Current() != self.Get() && IsCountedIn();
    if (Current() != self.Get()) co_await _LeaveSharedField();
    // Still being in a channel after leaving the other place means that the server refused, so the
    // player stays there.
    if (!self || (isInOther && InChannel())) co_return;
    co_await _Enter(self, change, nChannel);
    // The other place has already been left on the server. If no loading has begun, the player
    // can't remain in it, so go home.
    if (isInOther && !change->IsLoading()) VtTask::Request(VtRequest::_GoToVelmora());
}

Routine VtChannelMgr::_Enter(Ref<VtChannelMgr> self, std::shared_ptr<VtFieldChange> change, int64_t nChannel) {
    // Lives as long as this routine, so it covers all requests below and is released on every
    // return path.
    const PacketWait wait(eVtLock::_ChannelJoinReq);
    const FieldType type = self->GetFieldType();
    const bool isThere = Current() == self.Get();
    co_await VtRequest::_GetChatStatusReq(type);
    if (!self) co_return;
    if (!self->IsChatServerLive) {
        if (isThere) co_return co_await _StayAlone(self);
        // The player comes from elsewhere and can't join, so the place is loaded without a
        // channel. Clearing the state first keeps an old channel id from being shown there.
        self->OnChannelLeft();
        co_return self->Load(*change, nullptr);
    }

    // 0 means that there is no old channel to compare with or to leave.
    const int64_t before = self->IsChatServerConnecting ? self->m_CurChannelID : 0;
    const auto joined = std::make_shared<Box<ChannelJoin2Res>>();
    VtRequest::JoinTry join{.tile = self->GetArrival(), .fieldType = type, .joined = joined};
    // DefaultChannel() may return 0 as well; then the server chooses.
    if (nChannel == 0) nChannel = self->DefaultChannel();
    VtRequestHandle request = VtRequest::_ChannelJoinReq_New(nChannel, join);
    co_await request;
    if (self && join.CanJoinAgain(request.GetResult())) {
        // The second and last attempt repeats the same channel, except after NOT_JOINED_PLAYER,
        // when it uses the default one.
        if (request.GetResult() == Ref_CmdResult::NOT_JOINED_PLAYER) nChannel = self->DefaultChannel();
        join.isLast = true;
        request = VtRequest::_ChannelJoinReq_New(nChannel, join);
        co_await request;
    }
    if (!self) co_return;
    if (!*joined) {
        // A failed join leaves a player who is already here in place, unless the server no longer
        // knows the player as joined. A player from elsewhere is handled by the caller, which sees
        // that `change` isn't loading.
        if (request.GetResult() != Ref_CmdResult::NOT_JOINED_PLAYER || !isThere) co_return;
        self->OnChannelLeft();
        VtTask::Request(VtRequest::_GoToVelmora());
        co_return;
    }
    // Nothing is reloaded if the server returned the channel that the player was already in. With
    // `before` 3, a join to 3 ends in Stay, while a join to 5 leaves 3 and loads the place again.
    if (isThere && (*joined)->channelId == before) co_return self->Stay(**joined);
    // The old channel is left only after the new join has succeeded, so a failed change doesn't
    // cost the player the old one. The routine doesn't wait for the answer.
    if (before != 0) VtTask::StartRoutine(VtRequest::_ChannelLeaveReq_New(before));
    self->Load(*change, *joined);
}

Row<DBC_FieldList> VtChannelMgr::FieldRow() const {
    const Type_FieldType type = GetFieldPolicy().fieldType;
    for (const Row<DBC_FieldList> row : DBC_FieldList::GetAll())
        if (row->FieldType == type && row->isFirstSquare) return row;
    return nullptr;
}

std::shared_ptr<CDField> VtChannelMgr::GetField() const {
    const CDUser* me = CDUser::Mine();
    const Row<DBC_FieldList> row = FieldRow();
    return me && row ? me->Home->GetFieldByFieldID(row->FieldId) : nullptr;
}

TileCoord VtChannelMgr::GetArrival() const {
    const VtObjectHandler* avatar = VtObjectHandler::UniqueRoomCharHandler.Get();
    // In the place itself, the goal of the walk counts, so the others see the player where the
    // walk ends. Elsewhere the spawn tile for the way from the current field is used, or a default
    // tile if there is none.
    if (Current() == this && avatar && avatar->mCharObject) return GoalOf(*avatar);
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDField> field = GetField();
    return me && field ? VtFieldChange::GetFieldSpawn(me->Home->CurrentField().get(), *field).value_or(TileCoord())
                       : TileCoord();
}

void VtChannelMgr::Load(VtFieldChange& change, const Box<ChannelJoin2Res>& joined) {
    using enum eVtSettingFieldOption;
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDField> field = GetField();
    if (!me || !field) {
        LogError("The shared field is unknown.");
        // The channel was joined before loading, so it must be given back when the place can't be
        // shown.
        if (joined) VtTask::StartRoutine(VtRequest::_ChannelLeaveReq_New(joined->channelId));
        return;
    }
    CountEntry();
    // A seat index belongs to the place that is being unloaded. If it were kept, a later Stay
    // would ask for that seat again.
    FieldActionCtrlIndex = -1;

    // The chat window keeps its lines when the player returns to the same guild channel.
    const int64_t channel = joined ? joined->channelId : DefaultChannel();
    // With channel 0, listedChannel is left alone. Example: the hall's chat holds channel 40, and
    // the player enters alone with no default channel. 40 is kept, so a later join to 40 finds the
    // same number and keeps the lines. In the square, any channel other than 0 starts a new list.
    const int64_t listed = channel != 0 ? std::exchange(listedChannel, channel) : 0;
    const bool isNewChat = channel != 0 && (GetFieldType() == FieldType::Square || listed != channel);

    const FieldPolicy policy = GetFieldPolicy();
    VtFieldChange::Destination destination{
        .home = me->Home,
        .field = field,
        .type = GetFieldType(),
        .mode = policy.mode,
        .option = policy.option | CharIsShow | CharIsFirstSet | CallGC | DestroyAllCommonMesh | DestoryAllDespawned};
    // Holds a Ref instead of `this`, because the manager may be gone when the callback runs.
    destination.onLeave = [self = Ref<VtChannelMgr>(this), isNewChat, isAlone = !joined] {
        if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get()) users->DespawnEveryNPCs();
        if (VtNPCManager* villagers = VtNPCManager::Get()) villagers->DespawnSummonNPC_Friend_All();
        if (VtRoomBgCameraCtrl* backdrop = VtRoomBgCameraCtrl::Get()) backdrop->SetVelmoraField();
        VtUIWindowChannelChat* chat = self ? self->ChatWindow() : nullptr;
        if (chat) chat->UncoverField();
        if (chat && isNewChat)
            chat->ClearChatList();
        else if (chat && isAlone)
            chat->AddServiceNotices();
    };
    if (VtPetManager* pets = VtPetManager::Get()) destination.tasks.push_back(AsTask(pets->initSquare()));
    // Without a joined channel there are no other players to create, so this task is left out.
    if (joined) destination.tasks.push_back(AsTask(Players.Make(*joined)));
    if (VtPetManager* pets = VtPetManager::Get()) destination.tasks.push_back(AsTask(pets->InitPosition_Pet()));
    destination.onArrive = [self = Ref<VtChannelMgr>(this)] {
        ShowArrival();
        if (self) self->OnArrived();
    };
    change.Load(eVtLoadingOption::MainLoadingWindow | eVtLoadingOption::Tip_Random, std::move(destination));
}

// Runs for a load and also for Stay, so a rejoin counts as an entry and the next chat line is
// logged as a first one again.
void VtChannelMgr::CountEntry() {
    VtPlatformMgr::Write_SummaryLog(GetFieldPolicy().entered);
    bSummaryLogChat = true;
}

void VtChannelMgr::OnJoined(const ChannelJoin2Res& res) {
    m_CurChannelID = res.channelId;
    IsChatServerConnecting = true;
    Chat()->SetChannelMaxCount(res.maxChannelMemberSize);
    Players.Begin(res.channelId);
}

// The joined flag alone isn't enough: it can still be set after the connection has closed, until a
// rejoin or a leave settles it.
bool VtChannelMgr::IsHeard() const { return IsChatServerConnecting && VtGameServer::IsOpen(); }

void VtChannelMgr::OnFieldEntered() {
    if (CDHudDisplay* hud = CDHudDisplay::Get()) {
        // Both flags are written, so that going straight from the square to the hall, or back,
        // also clears the other one.
        hud->SetIsSquare(GetFieldType() == FieldType::Square);
        hud->SetIsGuild(GetFieldType() == FieldType::Association);
        if (const Row<DBC_FieldList> row = FieldRow()) hud->SetSquareFieldName(row->GetName());
    }
    ShowChannel();
}

void VtChannelMgr::ShowChannel() const {
    const Text channel = IsChatServerConnecting ? Text(std::to_string(m_CurChannelID)) : Text("---");
    Chat()->SetChannelID(channel);
    if (CDHudDisplay* hud = CDHudDisplay::Get()) hud->SetChannelID(channel);
}

void VtChannelMgr::_ChannelLeave(const Text& VisitPlayerID, VtFieldActionCtrl::eActionType ActionType,
                                 Ref_FieldGroup targetFieldGroup) {
    // A player id takes priority over `ActionType`. Without an id, action types other than the two
    // below do nothing.
    if (!VisitPlayerID.empty()) return VtRequest::UserVisit(VisitPlayerID, false);
    if (ActionType == VtFieldActionCtrl::eActionType::GoHome)
        VtTask::Request(VtRequest::_GoToVelmora(targetFieldGroup));
    if (ActionType == VtFieldActionCtrl::eActionType::GoAssociation)
        if (VtGuildMgr* hall = VtGuildMgr::Get()) hall->GetGuildInfo(false);
}

bool VtChannelMgr::IsCountedIn() { return InChannel() || ObjectManager::GetCurFieldType() == FieldType::Association; }

Routine VtChannelMgr::_LeaveSharedField() {
    if (const VtChannelMgr* manager = InChannel()) co_await VtRequest::_ChannelLeaveReq_New(manager->m_CurChannelID);
    // Asks InChannel() again after the wait. If the server refused to let the player out of the
    // channel, the hall isn't left either. In the hall, a successful exit from a channel therefore
    // takes two requests.
    if (!InChannel() && ObjectManager::GetCurFieldType() == FieldType::Association)
        co_await VtRequest::_GuildLoungeLeaveReq();
}

void VtChannelMgr::OnChannelLeft() {
    m_CurChannelID = 0;
    IsChatServerConnecting = false;
    Players.Begin(0);
}

void VtChannelMgr::StayAlone() {
    Players.DestroyAllPlayer();
    // Call OnChannelLeft first, so that the display shows "---". If another place is loaded, its
    // channel display is left untouched.
    if (Current() == this) ShowChannel();
}

void VtChannelMgr::OnFieldLeft(FieldType next) {
    Players.DestroyAllPlayer();
    // When the same place is loaded again for another channel, the new channel has already been
    // joined. Going on would leave it at once.
    if (next == GetFieldType()) return;
    // If the field has failed to load, the player is still in the channel, and must leave it now.
    if (IsChatServerConnecting) VtTask::StartRoutine(VtRequest::_ChannelLeaveReq_New(m_CurChannelID));
    OnChannelLeft();
    if (CDHudDisplay* hud = CDHudDisplay::Get()) {
        hud->SetIsSquare(false);
        hud->SetIsGuild(false);
    }
}

Text VtChannelMgr::GetMyLook() const {
    const CDUser* me = CDUser::Mine();
    if (!me) return "";
    return GetFieldType() == FieldType::Association ? Describe<Guild_PlayerData>(*me)
                                                    : Describe<Square_PlayerData>(*me);
}

Text VtChannelMgr::GetPlayerID(const VtObjectHandler& avatar) const {
    // Compares avatars by address, so only the very object that the player entry holds will match.
    for (const auto& [playerId, player] : Players.ChannelPlayerInfos())
        if (player->ObjectHandler == &avatar) return playerId;
    return "";
}

List<Text> VtChannelMgr::GetChannelPlayerIds() const {
    List<Text> ids;
    for (const auto& [playerId, player] : Players.ChannelPlayerInfos()) ids.push_back(playerId);
    return ids;
}
