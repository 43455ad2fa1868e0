// The old place of this header, for tools outside this repository.
#pragma once

#include "standin/game/player/Accounts.h"
