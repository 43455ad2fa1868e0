#include "game/guild/office/VtRequestGuild.h"

#include "data/text/VtString.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/guild/channel/VtGuildMgr.h"
#include "game/guild/join/VtUIWindowGuildJoin.h"
#include "game/guild/office/CDGuild.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/VtUIWindowGuildOffice.h"
#include "game/NotBuilt.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/sets/VtUIWindowSetPieces.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

namespace {

void Res_RequestGuildProfileNimbo(CDUser&, const GetGuildInfoRes& res) {
    CDGuildOffince& office = *CDGuildOffince::Get();
    if (res.guildProfile) office.SetGuildOfficeInfo(*res.guildProfile);
    if (!res.guildMembers.IsNone()) office.SetGuildMemberList(res.guildMembers);
    if (res.guildGameData) office.SetGuildGameData(*res.guildGameData);
    if (VtUIWindowGuildOffice* window = VtUIMode::WindowGuildOffice().IfShown()) window->UpdateGuildOfficeUI();
}

void Res_GuildGameData(CDUser&, const GetGuildGameDataRes& res) {
    if (res.guildGameData) CDGuildOffince::Get()->SetGuildGameData(*res.guildGameData);
}

void OnRes_RequestGuildItemList(CDUser&, const StackItemGetRes& res) { CDGuild::Get()->ResponseItemList(res.data); }

void Res_CheckExistingGreenHouse(CDUser&, const StackItemGetRes& res) {
    VtUIWindowShopGuildSetInfo* window = VtUIMode::WindowGuildShopSetInfo().IfShown();
    if (!window) return;
    List<int32_t> itemIds;
    for (const GuildStackItem& item : res.data) itemIds.push_back(item.itemId);
    if (window->CheckExistingGreenHouse(itemIds))
        VtString::MsgBox(Ref_MessageBox::Already_Have_Greenhouse);
    else
        window->ResponseBuySelectedGreenHouse();
}

void OnRes_ChangeRecruitmentInfo(CDUser&, const ChangeRecuritmentRes& res) {
    CDGuildOffince::Get()->ResponseSetMemberAcceptOption(res.result);
}

eCommonResponse Res_RequestRecoverContribution(Ref_CmdResult cmdResult, RecoverContributionRes& res) {
    if (cmdResult == Ref_CmdResult::GUILD_MEMBER_CONTRIBUTION_ZERO) {
        VtString::MsgBoxOk(VtString::Get(Ref_UIString::Dsc_Guild_Nothing_To_Recover));
        return eCommonResponse::PassThrough;
    }
    const CDUser* me = CDUser::Mine();
    if (cmdResult != Ref_CmdResult::SUCCESS || !me) return eCommonResponse::NextExecute;
    me->Profile->SetByDB(res.userGuildMember, true);
    me->Profile->SetByDB(res.userMoney);
    if (VtGuildMgr* hall = VtGuildMgr::IsInstancing() ? VtGuildMgr::Get() : nullptr;
        hall && hall->IsChatServerConnecting)
        hall->_ChannelLeave("", VtFieldActionCtrl::eActionType::GoHome, Ref_FieldGroup::Max);
    if (VtUIWindowGuildJoin* window = VtUIMode::WindowGuildJoin().IfShown()) window->UpdateMyBaseInfo();
    return eCommonResponse::PassThrough;
}

}  // namespace

Routine VtRequest::_RequestGuildProfile(Text guildId) {
    const PacketWait wait(eVtLock::_RequestGuildJoin);
    GetGuildInfoReq req;
    req.guildId = guildId;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_RequestGuildProfileNimbo));
}

Routine VtRequest::_RequestGuildGameData(bool reload) {
    const PacketWait wait(eVtLock::_GetGuildGameData);
    if (IsLive()) co_await VtNetwork::RequestNimbo(GetGuildGameDataReq(), OnSuccess(Res_GuildGameData));
}

Routine VtRequest::_RequestGuildItemList() {
    const PacketWait wait(eVtLock::_GetGuildItemList);
    if (IsLive()) co_await VtNetwork::RequestNimbo(StackItemGetReq(), OnSuccess(OnRes_RequestGuildItemList));
}

Routine VtRequest::_CheckExistingGreenHouse() {
    const PacketWait wait(eVtLock::_CheckExistingGreenHouse);
    if (IsLive()) co_await VtNetwork::RequestNimbo(StackItemGetReq(), OnSuccess(Res_CheckExistingGreenHouse));
}

Routine VtRequest::_RequestRecoverContribution(bool isRecover) {
    const PacketWait wait(eVtLock::_RequestGuildJoin);
    RecoverContributionReq req;
    req.yesOrNo = isRecover;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, Res_RequestRecoverContribution);
}

Routine VtRequest::_ChangeRecruitmentInfo(bool isOn) {
    const PacketWait wait(eVtLock::_ChangeRecruitInfo);
    ChangeRecuritmentReq req;
    req.recuritment = isOn;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_ChangeRecruitmentInfo));
}

Routine VtRequest::_SetEditor(bool isSet, Text playerId) {
    NotBuilt();
    co_return;
}
