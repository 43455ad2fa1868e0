// The lucky boxes on sale, as the login and the list tell them.
#pragma once
#include "generated/net/shop.h"

List<LuckyBox> GetLuckyBoxes();
