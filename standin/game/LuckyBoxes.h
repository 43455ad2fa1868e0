// The lucky boxes on sale, as the login and the list tell them.
#pragma once

#include "standin/game/Records.h"

List<LuckyBox> GetLuckyBoxes();
