// The square. Its chat service takes nobody in yet, so each player is alone there.
#include "generated/net/chat.h"
#include "standin/game/Rules.h"

namespace {

GetChatStatusRes GetChatStatus(Visit&, const GetChatStatusReq&) { return {}; }

const Rules rules{GetChatStatus};

}  // namespace
