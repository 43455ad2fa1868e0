// Which items can be sold. The item information and the stand-in server both go by this.
#pragma once

struct DBC_ItemData;

// Whether an item can be sold. For tickets and items that can be placed, the column IsSell decides; all others can be.
bool IsSellable(const DBC_ItemData& item);
