/*
 * Keeps the state of the guild hall and moves the player in and out of it. The reply to the enter
 * request fills GuildInfo and GuildMemInfo. After that, OnArrived either sends an expelled player
 * home or prepares the message for a new guild master. An expulsion can become known before or
 * after the arrival, so OnExpelled and OnArrived share the test IsSentAway. A reload waits until
 * the player has stopped furnishing, and its reply brings the zones in through SetZones and
 * Reloading_Guild.
 */
#include "game/channel/VtGuildMgr.h"

#include "core/tasks/VtTask.h"
#include "data/rules/GuildTerms.h"
#include "data/text/VtString.h"
#include "game/channel/chat/CDSquareChat.h"
#include "game/channel/chat/VtUIWindowGuildChat.h"
#include "game/channel/VtRequestGuildLounge.h"
#include "game/channel/VtSquareMgr.h"
#include "game/edit/CDEditMode.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/setting/QueueSettingField.h"
#include "game/guild/office/GuildContext.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/eSummaryLog.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/net/guild.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtGuildMgr, VtChannelMgr)

FieldType VtGuildMgr::GetFieldType() const { return FieldType::Association; }
VtUIWindowChannelChat* VtGuildMgr::ChatWindow() const { return VtUIMode::WindowGuildChat(); }
std::shared_ptr<CDChannelChat> VtGuildMgr::Chat() const { return CDGuildChat::Get(); }

VtChannelMgr::FieldPolicy VtGuildMgr::GetFieldPolicy() const {
    return {.fieldType = Type_FieldType::Association,
            .mode = eVtUIMode::Guild_Joined,
            .option = eVtSettingFieldOption::GuildVisit,
            .entered = eSummaryLog::guild_enter};
}

// Returns 0 while no guild profile is loaded. In a join request, 0 lets the server choose the
// channel, so SetGuildInfo has to run before the hall's channel is joined.
int64_t VtGuildMgr::DefaultChannel() const { return GuildInfo ? GuildInfo->ccId : 0; }

void VtGuildMgr::GetGuildInfo(bool reload) {
    const CDUser* me = CDUser::Mine();
    if (!me || me->Profile->GuildID().empty()) return;
    // The wait for the end of furnishing can take many frames, so it runs as a routine of its own,
    // which queues the request afterwards. Entering the hall needs no such wait.
    if (reload)
        VtTask::StartRoutine(_ReloadAfterEdit());
    else
        VtTask::Request(VtRequest::_RequestEnterGuildLounge(false));
}

// Reloads the hall as soon as the player has finished furnishing it.
Routine VtGuildMgr::_ReloadAfterEdit() {
    while (CDEditMode::Get()->IsEditMode() || VtFieldChange::IsChanging()) co_await NextFrame();
    if (VtChannelMgr::Current() == VtGuildMgr::Get()) VtTask::Request(VtRequest::_RequestEnterGuildLounge(true));
}

// Puts a new object in place of the old one, so code that still holds the old pointer keeps the
// old profile.
void VtGuildMgr::SetGuildInfo(const GuildProfile& guildInfo) { GuildInfo = std::make_shared<GuildProfile>(guildInfo); }

void VtGuildMgr::SetGuildMember(const GuildMember& guildmemInfo) {
    GuildMemInfo = std::make_shared<GuildMember>(guildmemInfo);
}

bool VtGuildMgr::IsSentAway() {
    const CDUser* me = CDUser::Mine();
    // IsInstancing comes before Get(), so Get() is reached only if the manager exists. OnExpelled
    // relies on this when it calls Get() without a null check.
    return me && me->Profile->GuildState() == int32_t(GuildMember::UserGuildState::kickout) && IsInstancing() &&
           Current() == Get();
}

void VtGuildMgr::OnExpelled() {
    OnExpelledFromGuild();
    if (IsSentAway()) Get()->SendAway();
}

void VtGuildMgr::SendAway() {
    constexpr Ref_MessageBox message = Ref_MessageBox::Banned_From_Guild;
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    const bool isTold = common && common->IsHaveMsgBox(message);  // a reply has opened the message already
    if (!isTold) VtString::Notice(VtString::Get(message));
    _ChannelLeave("", VtFieldActionCtrl::eActionType::GoHome, Ref_FieldGroup::Max);
}

// If the guild has expelled the player while the hall was loading, the player is sent home at once.
void VtGuildMgr::OnArrived() {
    // The return also keeps an expelled player from getting the message for a new master.
    if (IsSentAway()) return SendAway();
    if (IsChatServerConnecting && IsNewMaster()) TransDelegate = {this, &VtGuildMgr::TransGuildMaster};
}

bool VtGuildMgr::IsNewMaster() const {
    return GuildMemInfo && GuildMemInfo->changedMaster && GuildMemInfo->type == GuildTerms::Master;
}

void VtGuildMgr::TransGuildMaster() {
    // Cleared first, so that the delegate can't run twice. The condition is tested again because
    // SetGuildMember may have replaced GuildMemInfo since OnArrived.
    TransDelegate = nullptr;
    if (!IsNewMaster()) return;
    GuildMemInfo->changedMaster = false;  // so that the message appears only once, even if the hall is reloaded
    VtString::MsgBox(Ref_MessageBox::Transfer_GuildMaster_Success,
                     OnOkYes(this, [] { VtTask::Request(VtRequest::_RequestConfirmChangeMaster()); }));
}

void VtGuildMgr::SetZones(const List<GuildZone>& zones) {
    const CDUser* me = CDUser::Mine();
    if (!me || !me->Home->isInAssociation()) return;
    // The field needs the new zones before the tiles update their visibility and before
    // Reloading_Guild queues this field again.
    me->Home->CurrentField()->SetZoneList(zones);
    UpdateZoneVisible();
}

void VtGuildMgr::UpdateZoneVisible() {
    if (VtFieldTileMgr* tiles = VtFieldTileMgr::Get()) tiles->UpdateZoneVisible();
}

void VtGuildMgr::Reloading_Guild() {
    const CDUser* me = CDUser::Mine();
    if (me && me->Home->isInAssociation()) QueueSettingField(me->Home->CurrentField(), nullptr, nullptr);
}

void VtGuildMgr::ChannelLeaveGoSquare() {
    // In a channel, the square's join is called directly, without a separate leave here.
    if (IsChatServerConnecting)
        VtSquareMgr::Get()->_ChannelJoin(0, true);
    else
        _ChannelLeave("", VtFieldActionCtrl::eActionType::GoHome, Ref_FieldGroup::Max);
}
