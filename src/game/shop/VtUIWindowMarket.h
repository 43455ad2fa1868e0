// The players' market, and the player's own sales.
#pragma once

#include "data/Row.h"
#include "ui/window/VtUIWindow.h"

struct DBC_ItemData;

class VtUIWindowMarket final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMarket)

public:
    // Marks one of the player's sales as sold.
    void UpdateByMarketPush(const Text& saleId, const Text& buyerId, const Text& buyerNickname,
                            const Text& buyerProfileUrl);

    // Opens the purchases and searches for the item.
    void ShowMarketWindowByGetItem(Row<DBC_ItemData> item);
};
