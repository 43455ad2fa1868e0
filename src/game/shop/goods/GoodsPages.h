// What the windows of the main shop and of the guild's shop have in common.
#pragma once

#include "generated/enums/Type_ShopTapType.h"

class VtUILayoutScrollView;

// Lists the goods of a tab. In blocks, each takes as many cells as its item's icon asks for.
void FillGoods(VtUILayoutScrollView& list, Type_ShopTapType tab, bool inBlocks, bool keepScroll);
// While a shop is open, nobody wanders about the field.
void LockWandering(bool isLocked);
