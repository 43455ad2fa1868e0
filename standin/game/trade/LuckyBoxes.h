// The lucky boxes on sale, for the login's reply and the list of lucky boxes.
#pragma once
#include "generated/net/shop.h"

List<LuckyBox> GetLuckyBoxes();
