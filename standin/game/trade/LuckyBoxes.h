// All lucky boxes, also those that aren't on sale. For the login's reply and the list of lucky boxes.
#pragma once
#include "generated/net/shop.h"

List<LuckyBox> GetLuckyBoxes();
