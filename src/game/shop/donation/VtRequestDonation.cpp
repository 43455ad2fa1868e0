/*
 * Sends the requests for a donation and for the member list as coroutines, and applies the answers
 * first to the shared game data, then to the windows. The handlers store the data whether or not a
 * window is open, and redraw only a window that is shown. After a donation, the inventory and
 * badges are updated first, then the choice in CDDonationItem, and then the donation machine,
 * which reads that choice.
 */
#include "game/shop/donation/VtRequestDonation.h"

#include "core/settings/VtServerConstants.h"
#include "data/text/VtString.h"
#include "game/channel/VtGuildMgr.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/VtUIWindowGuildOffice.h"
#include "game/items/CDInventory.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/donation/CDDonationItem.h"
#include "game/shop/donation/CDGuildDonationPopup.h"
#include "game/shop/donation/VtUIWindowDonationItem.h"
#include "game/shop/donation/VtUIWindowGuildDonationPopup.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/guild.h"
#include "ui/window/VtUIMode.h"

namespace {

// Adds the badges, but only up to the player's maximum. Returns false if some of the badges are lost.
bool TakeBadges(CDProfile& me, int32_t badges) {
    // The sum is made in 64 bits, so it can't overflow. With 95 held, 10 new and a maximum of 100,
    // the player ends up with 100 and the result is false.
    const int64_t total = int64_t(me.BadgePoint()) + badges, most = VtServerConstants::Get().GUILD_DONATE_BADGE_MAX();
    me.SetBadgePoint(int32_t(std::min(total, most)));
    return total <= most;
}

// Announces the guild's new level. If the player is in the guild's hall, the hall's new zones appear.
void ShowGrownHall(CDUser& me, const DonateItemRes& res) {
    VtString::MsgBox(Ref_MessageBox::Guild_LevelUp);
    VtGuildMgr* hall = VtGuildMgr::Get();
    // CDGuildOffince must already have the new guild data, which Res_DonateItem stores before it
    // calls this function.
    if (hall && hall->GuildInfo) hall->GuildInfo->level = int32_t(CDGuildOffince::Get()->GuildLevel());
    // The level is set wherever the player is, but the zones change only if the answer brings some
    // and the hall is the current channel.
    if (res.guildZoneList.IsNone() || !hall || VtChannelMgr::Current() != hall) return;
    me.Home->SetByGuildDB(res);
    hall->SetZones(res.guildZoneList);
    hall->Reloading_Guild();
}

void Res_DonateItem(CDUser& me, const DonateItemRes& res) {
    me.Inventory->SetByDonateModifiedInfo(res.stackItemInfo.Get());
    me.Inventory->SetByModifiedInfo(res.dressroomItemInfo.Get());
    me.LateUpdateInfo();
    me.Inventory->UpdateUniqueSlotCountInfo();
    const bool hasTakenAll = TakeBadges(*me.Profile, res.dBadges);
    me.Profile->SetByDB(res.userGuildMember, true);
    if (res.guildGameData) CDGuildOffince::Get()->SetGuildGameData(*res.guildGameData);
    // Needs the updated inventory, because SetDonateItem counts the remaining units there.
    CDDonationItem::Get()->SetDonateSameItem();
    if (VtUIWindowGuildOffice* office = VtUIMode::WindowGuildOffice().IfShown()) {
        office->UpdateGuildOfficeUI();
        if (VtUIWindowDonationItem* machine = office->m_GuildDonation_Machine.Get()) {
            machine->UpdateExchangeItem();
            // If the maximum cut off some badges, there is no receipt, since dBadges would be more
            // than the player really got.
            if (hasTakenAll && res.dBadges > 0) machine->ShowReceipt(res.dBadges);
        }
    }
    if (res.levelUp) ShowGrownHall(me, res);
}

void OnRes_GetGuildDonationList_Nimbo(CDUser&, const GetGuildMembersRes& res) {
    CDGuildDonationPopup::Get()->SetGuildDonationData(res.guildMemberList);
    // The player may have closed the list while the request was under way.
    if (VtUIWindowGuildDonationPopup* popup = VtUIMode::WindowGuildDanationPopup().IfShown())
        popup->ShowGuildDonationList();
}

}  // namespace

// The item is taken by value, so the coroutine keeps its own copy even if the choice in
// CDDonationItem changes during the wait.
Routine VtRequest::_DonateItem(VtDonationData item, int32_t count) {
    // Lives until the coroutine ends, so it spans the whole wait for the answer.
    const PacketWait wait(eVtLock::_Exchange_Req);
    DonateItemReq req;
    req.itemId = item.m_itemId;
    req.dressroomItemId = item.m_UniqueKey;
    req.count = count;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_DonateItem));
}

// The list opens at once, and is filled when the answer comes.
Routine VtRequest::_GetGuildDonationData(Text guildId) {
    VtUIWindow::ShowWindow(VtUIMode::WindowGuildDanationPopup());
    GetGuildMembersReq req;
    req.targetGuildId = guildId;
    if (IsLive()) co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_GetGuildDonationList_Nimbo));
}
