#include "game/guild/office/CDGuildOffince.h"

DESCRIBE(CDGuildOffince, Context, OBSERVED(EditTime), OBSERVED_AS(GuildMarkURL, GuildMarkProperty))
