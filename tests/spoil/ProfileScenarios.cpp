/*
 * Gives the player a guild id and then sets the guild's picture and thumbnail, as one short
 * scenario.
 */
#include "core/tasks/VtTask.h"
#include "game/social/profile/VtRequestProfile.h"
#include "spoil/ShortScenario.h"
#include "spoil/Spoiler.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

void GuildMark(Spoiler& spoiler) {
    // Comes first, so that the player has a guild when the picture is set.
    spoiler.ChangePlayer([](RequestContext& context) { context.player.Own<GuildHall>().guildId = "guild"; });
    spoiler.Do([] { VtTask::Request(VtRequest::_SetGuildProfileUrl("photo_fox.png", "photo_fox_thumb.png")); });
}

const ShortScenario scenarios[] = {{"guild_mark", {"SetMarkImage"}, GuildMark}};

}  // namespace
