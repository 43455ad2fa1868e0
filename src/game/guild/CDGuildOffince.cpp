/*
 * Describes the context with two observed values; GuildMarkURL is paired with the differing name
 * GuildMarkProperty.
 */
#include "game/guild/CDGuildOffince.h"

DESCRIBE(CDGuildOffince, Context, OBSERVED(EditTime), OBSERVED_AS(GuildMarkURL, GuildMarkProperty))
