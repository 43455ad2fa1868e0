/*
 * Fits the shared channel chat to the guild hall. The overrides hand the base class the guild's
 * channel manager and the hall's windows, and the chat window and the emoji window each name the
 * other as partner. The edit button is the one addition, and its visibility is decided anew each
 * time the window has been shown.
 */
#include "game/channel/chat/VtUIWindowGuildChat.h"

#include "data/rules/GuildTerms.h"
#include "engine/asset/Fields.h"
#include "game/channel/chat/VtUIWindowChannelInfo.h"
#include "game/channel/VtGuildMgr.h"
#include "game/guild/hall/VtUIWindowGuildMainMenu.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/hud/VtUIWindowViewmode.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowGuildChat, VtUIWindowChannelChat, FIELD(btnEdit))
HANDLERS(VtUIWindowGuildChat, HANDLER(OnButton_Edit))
DESCRIBE_EMPTY(VtUIWindowGuildChatEmoji, VtUIWindowChannelChatEmoji)

void VtUIWindowGuildChat::OnShowAfter() {
    VtUIWindowChannelChat::OnShowAfter();
    // If there is no user record, the button is hidden as well, because the guild type can't be
    // checked.
    const CDUser* me = CDUser::Mine();
    // The guild's master doesn't need this button, because the hall's HUD has the same button for the master.
    VtUtil::SetActive(btnEdit.Get(), me && me->Profile->GuildType() != GuildTerms::Master);
}

void VtUIWindowGuildChat::OnButton_Edit() {
    // The mode changes in the callback, so the tap alone doesn't open the editor: DecorateHall has
    // to call back first.
    VtRequest::DecorateHall([] { VtUIMode::Begin(eVtUIMode::RoomEdit, VtUIMode::useWindowTask); });
}

VtChannelMgr* VtUIWindowGuildChat::Channel() const { return VtGuildMgr::Get(); }
VtUIWindowChannelChatEmoji* VtUIWindowGuildChat::EmojiWindow() const { return VtUIMode::WindowGuildChatEmoji(); }
VtUIWindow* VtUIWindowGuildChat::InfoWindow() const { return VtUIMode::WindowGuildChannelInfo(); }
std::vector<VtUIWindow*> VtUIWindowGuildChat::HudWindows() const {
    return {VtUIMode::WindowRoomTop(), VtUIMode::WindowLoungeMainMenu(), VtUIMode::WindowGuildhudGroupRT(),
            VtUIWindowViewmode::Get()};
}

VtUIWindowChannelChat* VtUIWindowGuildChatEmoji::ChatWindow() const { return VtUIMode::WindowGuildChat(); }
