// Donates items to the guild, and loads the list of donations. In the developer mode, nothing is sent.
#pragma once

#include "engine/scene/Routine.h"
#include "game/shop/exchange/VtExchangeData.h"

namespace VtRequest {

Routine _DonateItem(VtDonationData item, int32_t count);
// Opens the list of what the guild's members have contributed.
Routine _GetGuildDonationData(Text guildId);

}  // namespace VtRequest
