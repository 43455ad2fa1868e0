/*
 * Gives the common channel code the guild hall's field type, chat window and chat data through its
 * virtual methods. VtChannelMgr calls GetGuildInfo with false when the player leaves for the hall.
 */
#include "game/guild/channel/VtGuildMgr.h"

#include "data/text/VtString.h"
#include "game/guild/chat/CDSquareChat.h"
#include "game/guild/chat/VtUIWindowGuildChat.h"
#include "game/NotBuilt.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtGuildMgr, VtChannelMgr)

FieldType VtGuildMgr::GetFieldType() const { return FieldType::Association; }
VtUIWindowChannelChat* VtGuildMgr::ChatWindow() const { return VtUIMode::WindowGuildChat(); }
std::shared_ptr<CDChannelChat> VtGuildMgr::Chat() const { return CDGuildChat::Get(); }

void VtGuildMgr::GetGuildInfo(bool reload) {
    NotBuilt();
    // A reload stays silent.
    if (!reload) VtString::Notice(VtString::Get(Ref_UIString::Title_Coming_Soon));
}
