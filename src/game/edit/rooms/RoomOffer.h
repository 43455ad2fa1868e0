// Tells whether the player can buy another room of the same type, and at what price.
#pragma once

#include <cstdint>

struct DBC_FieldList;
enum class Ref_PriceType : int32_t;

struct RoomOffer {
    explicit RoomOffer(const DBC_FieldList& field);

    // Whether the player may buy the room and can afford it. If not, a message says why.
    bool CheckPurchase() const;

    int32_t owned = 0;
    bool isSoldOut = true;  // the player owns as many of these rooms as can be bought
    bool isOpen = false;    // all of the room's zones are open in the home
    Ref_PriceType priceType{};
    int32_t price = 0;
};
