/*
 * Lists the other players of a channel and lets the player move to another channel of the square.
 * The base window holds the whole flow and asks its subclass for the channel manager, the record
 * that the layout shows, and the filter for the list. When shown, it first draws what the manager
 * already knows and then requests fresh data, whose answer runs through the same list building.
 * The window for changing channel checks the typed number in ReadChannel, on which both the
 * button's state and the join depend.
 */
#include "game/channel/chat/VtUIWindowChannelInfo.h"

#include "core/tasks/VtTask.h"
#include "core/text/ReadNumber.h"
#include "data/rules/GuildTerms.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIInput.h"
#include "game/channel/ChannelPlayerInfo.h"
#include "game/channel/chat/CDChannelInfo.h"
#include "game/channel/chat/CDSquareChat.h"
#include "game/channel/VtGuildMgr.h"
#include "game/channel/VtRequestChannel.h"
#include "game/channel/VtSquareMgr.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/profile/VtUIWindowPopupFriendProfile.h"
#include "game/social/visit/VtUILayoutFriendVisitSlot.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowChannelMembers, VtUIWindow, FIELD(m_SlotLayout))
HANDLERS(VtUIWindowChannelMembers, HANDLER(OnButton_Timeline))
DESCRIBE_EMPTY(VtUIWindowChannelInfo, VtUIWindowChannelMembers)
DESCRIBE_EMPTY(VtUIGuildChannelInfo, VtUIWindowChannelMembers)
DESCRIBE(VtUIWindowChannelChange, VtUIWindow, FIELD(ChannelInput), FIELD(GoButton))
HANDLERS(VtUIWindowChannelChange, HANDLER(OnChange_Input), HANDLER(OnClick_ChannelChange))

void VtUIWindowChannelMembers::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(Info());
}

void VtUIWindowChannelMembers::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    const VtChannelMgr* channel = Channel();
    // Must come first: the lines below use the manager without another check, and the request is
    // pointless while the chat server's flag is unset.
    if (!channel || !channel->IsChatServerConnecting) return CloseWindow();
    // Until the answer comes, shows what is already known.
    Info()->SetChannelID(channel->m_CurChannelID);
    // Counts all entries of the manager, including the player's own, which the list leaves out.
    // With 5 entries, one of them the player's, the count is 5 and the list has at most 4 rows.
    Info()->SetPlayerCount(int32_t(channel->Players.ChannelPlayerInfos().size()));
    Info()->SetPlayerMaxCount(channel->Chat()->ChannelMaxCount());
    UpdateLayoutScroll();
    VtTask::Request(VtRequest::_GetChannelInfoReq_New(channel->m_CurChannelID,
                                                      {this, &VtUIWindowChannelMembers::SetChannelInfo_New}));
}

void VtUIWindowChannelMembers::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (m_SlotLayout) m_SlotLayout->ClearLayout();
}

void VtUIWindowChannelMembers::SetChannelInfo_New(const GetChannelInfo2Res& res) {
    Info()->SetChannelID(res.channelId);
    Info()->SetPlayerCount(int32_t(res.playerInfos.size()));
    Info()->SetPlayerMaxCount(res.maxChannelMemberSize);
    // The manager must take in the answer before the list is rebuilt, because UpdateLayoutScroll
    // reads the players from the manager and not from `res`.
    Channel()->Players.UpdateChannelPlayers_New(res.playerInfos, res.channelObject);
    // The answer may arrive after the window was hidden. OnHideAfter has then cleared the rows,
    // and they must not be filled again.
    if (IsShowState()) UpdateLayoutScroll();
}

void VtUIWindowChannelMembers::UpdateLayoutScroll() {
    std::vector<ChannelPlayer> others;
    for (const auto& [playerId, player] : Channel()->Players.ChannelPlayerInfos()) {
        if (player->bMyChar || !IsListed(*player)) continue;
        ChannelPlayer other{.playerId = playerId, .nickname = player->PlayerInfo_.nickname};
        // A player whose data is null still gets a row, with the id and nickname but default
        // values for the rest.
        if (const Box<Guild_PlayerData>& look = player->PlayerData) {
            other.profileUrl = look->ProfileUrl;
            other.level = look->level;
            other.isGuildMaster = look->GuildMaster == GuildTerms::Master;
        }
        others.push_back(std::move(other));
    }
    // Follows the filtered list, not the player count. If the filter drops both other players in a
    // channel of three, this is true while the count still says 3.
    Info()->SetIsAlone(others.empty());
    FillList<VtUILayoutFriendVisitSlot::FriendSlotData>(m_SlotLayout.Get(), false, others);
}

void VtUIWindowChannelMembers::OnButton_Timeline() {
    if (VtUIWindowTimelineWrite* post = VtUIMode::WindowTimelineWrite())
        post->SetGameFeedWrite_Square_Nimbo(Ref_GameFeed::CHATCHANNEL, Info()->ChannelID());
}

// The square

VtChannelMgr* VtUIWindowChannelInfo::Channel() const { return VtSquareMgr::Get(); }
std::shared_ptr<CDChannelMembers> VtUIWindowChannelInfo::Info() const { return CDChannelInfo::Get(); }

void VtUIWindowChannelInfo::OnShowBefore() {
    VtUIWindowChannelMembers::OnShowBefore();
    CloseWindow(VtUIMode::WindowFriendProfile().IfShown());
}

bool VtUIWindowChannelInfo::IsListed(const ChannelPlayerInfo& player) const {
    return !CDFriend::Get()->IsBlockNimboFriend(player.PlayerInfo_.playerId);
}

void VtUIWindowChannelChange::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    if (ChannelInput) ChannelInput->SetValue(std::to_string(VtSquareMgr::Get()->m_CurChannelID));
    OnChange_Input();
}

void VtUIWindowChannelChange::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (!ChannelInput) return;
    ChannelInput->Select(true);
    ChannelInput->SetSelection(0,
                               ChannelInput->GetValue().size());  // typing replaces the old number
}

// A missing input field, or text that ReadNumber can't read, counts as 0 and so fails the range
// check. Valid numbers run from 1 to LastChannel, both included.
std::optional<int32_t> VtUIWindowChannelChange::ReadChannel() const {
    const int32_t number = ChannelInput ? ReadNumber<int32_t>(ChannelInput->GetValue()).value_or(0) : 0;
    return number >= 1 && number <= VtSquareMgr::LastChannel ? std::optional(number) : std::nullopt;
}

void VtUIWindowChannelChange::OnChange_Input() { VtUtil::SetEnable(GoButton.Get(), ReadChannel().has_value()); }

void VtUIWindowChannelChange::OnClick_ChannelChange() {
    const std::optional<int32_t> number = ReadChannel();
    if (!number) return;
    VtSquareMgr* square = VtSquareMgr::Get();
    // Leaves the window open after the message, so that the player can type another number.
    if (*number == square->m_CurChannelID) return void(VtString::MsgBox(Ref_MessageBox::Square01_SameChannelNum));
    square->_ChannelJoin(*number, false);
    CloseWindow();
    // The member window describes the channel that the player is leaving, so it is closed too.
    CloseWindow(VtUIMode::WindowChannelInfo().IfShown());
}

// The guild hall

VtChannelMgr* VtUIGuildChannelInfo::Channel() const { return VtGuildMgr::Get(); }
std::shared_ptr<CDChannelMembers> VtUIGuildChannelInfo::Info() const { return CDGuildChannelInfo::Get(); }
