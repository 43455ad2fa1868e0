// The requests of guilds. The device itself has none, so in the developer mode nothing is sent.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

enum class Ref_PriceType : int32_t;

namespace VtRequest {

// Finding and founding one. The currency is what the window has asked the player for.
Routine _RecommendGuild();
Routine _GetSearchGuilds(std::string searchString);
Routine _CreateGuild(std::string guildName, Ref_PriceType currency);

// Joining one
Routine _RequestGuildJoin(Text guildId);
Routine _CancelGuildJoin();
// The player has seen that they were refused.
Routine _ConfirmRejectJoinGuild();

// After the end of a membership: buys the former contribution back, or gives it up.
Routine _RequestRecoverContribution(bool isRecover);

// What members know
Routine _RequestGuildProfile(Text guildId);
Routine _RequestGuildGameData(bool reload);
Routine _RequestGuildItemList();
// Loads the guild's stock, and lets the set window buy its greenhouses unless the guild has one of them.
Routine _CheckExistingGreenHouse();

// What the master does in the office
Routine _ChangeRecruitmentInfo(bool isOn);
Routine _SetEditor(bool isSet, Text playerId);

}  // namespace VtRequest
