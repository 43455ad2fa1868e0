// Which items can be sold. The item information and the stand-in server both go by this.
#pragma once

struct DBC_ItemData;

// For tickets and items that can be placed, the column IsSell decides. Everything else can always be sold.
bool IsSellable(const DBC_ItemData& item);
