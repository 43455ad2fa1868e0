// Includes the full definitions of the records that a player's state and most replies are made of.
#pragma once

#include "generated/net/expedition.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "generated/net/market.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "generated/net/push.h"
#include "generated/net/quest.h"
#include "generated/net/requestboard.h"
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "generated/net/shop.h"
#include "generated/net/social.h"
#include "generated/net/timeline.h"
