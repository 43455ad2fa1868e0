// Lists all lucky boxes, also those that aren't on sale. Login2Res and GetLuckyBoxRes contain this list.
#pragma once
#include "generated/net/shop.h"

List<LuckyBox> GetLuckyBoxes();
