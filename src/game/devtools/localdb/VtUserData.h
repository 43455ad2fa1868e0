// A local player's record. Init copies it from another record.
#pragma once

#include "generated/net/dbhome.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"

struct VtUserData : VtDBUser {
    void Init(const VtDBUser& userInfo) { static_cast<VtDBUser&>(*this) = userInfo; }
};
