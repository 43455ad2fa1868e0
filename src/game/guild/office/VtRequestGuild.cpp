/*
 * Loads the guild's data from the server and hands the replies to CDGuildOffince, CDGuild or the
 * shop window. Each request is a coroutine that holds a PacketWait while it runs, sends its packet
 * if IsLive is true and names a handler from the unnamed namespace for the reply. DecorateHall
 * builds on the profile request: if the player seems to lack the authority, it loads the profile
 * and tests once more before it gives up.
 */
#include "game/guild/office/VtRequestGuild.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/guild/office/CDGuild.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/GuildRecords.h"
#include "game/guild/office/VtUIWindowGuildOffice.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/sets/VtUIWindowSetPieces.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

namespace {

void Res_RequestGuildProfileNimbo(CDUser&, const GetGuildInfoRes& res) {
    CDGuildOffince& office = *CDGuildOffince::Get();
    TakeMyPosition(res.guildMembers);
    if (res.guildProfile) office.SetGuildOfficeInfo(*res.guildProfile);
    if (!res.guildMembers.IsNone()) office.SetGuildMemberList(res.guildMembers);
    if (res.guildGameData) office.SetGuildGameData(*res.guildGameData);
    // Comes last, so that the window is updated after the new data is stored. A part that the
    // reply lacks isn't set, and the office keeps what it had.
    if (VtUIWindowGuildOffice* window = VtUIMode::WindowGuildOffice().IfShown()) window->UpdateGuildOfficeUI();
}

void Res_GuildGameData(CDUser&, const GetGuildGameDataRes& res) {
    if (res.guildGameData) CDGuildOffince::Get()->SetGuildGameData(*res.guildGameData);
}

void OnRes_RequestGuildItemList(CDUser&, const StackItemGetRes& res) { CDGuild::Get()->ResponseItemList(res.data); }

void Res_CheckExistingGreenHouse(CDUser&, const StackItemGetRes& res) {
    VtUIWindowShopGuildSetInfo* window = VtUIMode::WindowGuildShopSetInfo().IfShown();
    // Without a list, nothing is known about the guild's greenhouses, so nothing is bought. An
    // empty list does go on, because it is an answer: the guild has no items in stock.
    if (!window || res.data.IsNone()) return;
    List<int32_t> itemIds;
    for (const GuildStackItem& item : res.data) itemIds.push_back(item.itemId);
    // Objects on the map count as owned too. With items 5 and 7 in stock and 9 on the map, the
    // window checks 5, 7 and 9.
    for (const GuildFieldObject& object : res.mapdata) itemIds.push_back(object.itemId);
    if (window->CheckExistingGreenHouse(itemIds))
        VtString::MsgBox(Ref_MessageBox::Already_Have_Greenhouse);
    else
        window->ResponseBuySelectedGreenHouse();
}

bool MayDecorate() { return CDUser::Mine() && CDUser::Mine()->HaveEditAuthority(); }

// Asks the server whether the player can decorate now, because the guild's master may have just allowed it.
Routine _AskAndDecorate(Callback<> decorate) {
    // The wait matters: the test below has to see the authority as it is after the reply. Without
    // a user nothing is sent, MayDecorate is false and the notice appears.
    if (const CDUser* me = CDUser::Mine()) co_await VtRequest::_RequestGuildProfile(me->Profile->GuildID());
    if (MayDecorate())
        decorate();
    else
        VtString::Notice(VtString::Get(Ref_UIString::Dsc_Authority_Edit));
}

}  // namespace

// Calls `decorate` before returning if the authority is already there. Otherwise the callback
// moves into a task and may run later, so whatever it refers to has to live until then.
void VtRequest::DecorateHall(Callback<> decorate) {
    if (MayDecorate())
        decorate();
    else
        VtTask::Request(_AskAndDecorate(std::move(decorate)));
}

Routine VtRequest::_RequestGuildProfile(Text guildId) {
    // As a local of the coroutine, the wait lasts across the co_await and ends with the routine.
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

// Sends the same packet as _RequestGuildItemList, but the reply goes to the shop's window and
// isn't stored in CDGuild.
Routine VtRequest::_CheckExistingGreenHouse() {
    const PacketWait wait(eVtLock::_CheckExistingGreenHouse);
    if (IsLive()) co_await VtNetwork::RequestNimbo(StackItemGetReq(), OnSuccess(Res_CheckExistingGreenHouse));
}
