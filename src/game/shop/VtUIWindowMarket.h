// The players' market, and the player's own sales.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowMarket final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMarket)

public:
    // Marks one of the player's sales as sold.
    void UpdateByMarketPush(const Text& saleId, const Text& buyerId, const Text& buyerNickname,
                            const Text& buyerProfileUrl);
};
