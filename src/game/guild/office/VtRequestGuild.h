// The requests about guilds. The developer mode has no guilds, so nothing is sent there.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"

enum class Ref_PriceType : int32_t;

namespace VtRequest {

// Finding and founding a guild. The founding fee is paid in `currency`.
Routine _RecommendGuild();
Routine _GetSearchGuilds(std::string searchString);
Routine _CreateGuild(std::string guildName, Ref_PriceType currency);

// Joining a guild
Routine _RequestGuildJoin(Text guildId);
Routine _CancelGuildJoin();
// Confirms that the player has seen the guild's refusal.
Routine _ConfirmRejectJoinGuild();
// Finds out whether the guild has accepted or refused the player while there was no connection.
Routine _GetGuildAnswer();

// Loading the guild's data
Routine _RequestGuildProfile(Text guildId);
Routine _RequestGuildGameData(bool reload);
Routine _RequestGuildItemList();
// Calls `decorate` if the player may change the hall. Otherwise, a notice tells who is allowed to change it.
void DecorateHall(Callback<> decorate);
// Buys the greenhouses that are selected in the shop, if the guild owns none of them.
Routine _CheckExistingGreenHouse();

// The requests that the guild's master sends from the office
Routine _Request_GuildMember(bool isAsked = true);  // loads the applicants; if isAsked, also opens their tab
Routine _RequestGuildMemberAccept(Text playerId);
Routine _RequestGuildMemberReject(Text playerId);
Routine _RequestKickoutGuildMember(Text playerId);
Routine _SetEditor(bool isSet, Text playerId);
Routine _RequestTransGuildMaster(Text playerId);
Routine _ChangeRecruitmentInfo(bool isOn);
Routine _Edit_GuildMessage(std::string message);
// Tells the server that the new master has seen the news of the appointment.
Routine _RequestConfirmChangeMaster();

// Leaving or disbanding the guild
Routine _RequestLeaveoutGuild();
Routine _RequestDisbandGuildMember();
// Buys back the player's contribution to the former guild, or gives it up if isRecover is false.
Routine _RequestRecoverContribution(bool isRecover);
// Closes the office and sends the player home.
void LeaveGuildHall();

}  // namespace VtRequest
