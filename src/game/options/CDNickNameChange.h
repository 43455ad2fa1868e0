// Holds the price that the nickname window shows.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Type_AtlasType.h"

struct DBC_CharChangeData;

class CDNickNameChange final : public Context, public SharedContext<CDNickNameChange> {
    CLASS_TYPE(CDNickNameChange)

public:
    void SetPrice(const DBC_CharChangeData& row);

    OBSERVABLE(Text, PriceIconName, "")
    OBSERVABLE(Type_AtlasType, PriceIconAtlas, Type_AtlasType())
    OBSERVABLE(int32_t, PriceValue, 0)      // to pay
    OBSERVABLE(int32_t, PrevPriceValue, 0)  // the price before the discount; only valid if IsSale
    OBSERVABLE(int32_t, SaleValue, 0)       // percent
    OBSERVABLE(bool, IsSale, false)
};
