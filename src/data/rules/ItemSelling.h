// Which items can be sold. The item information and the stand-in server both go by this.
#pragma once

struct DBC_ItemData;

// The column IsSell counts for what can be placed and for tickets. Everything else can always be sold.
bool IsSellable(const DBC_ItemData& item);
