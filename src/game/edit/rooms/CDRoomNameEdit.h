// The texts and the price in VtUIWindowRoomNameEdit, where the player enters a name.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDRoomNameEdit final : public Context, public SharedContext<CDRoomNameEdit> {
    CLASS_TYPE(CDRoomNameEdit)

public:
    void Init(const Text& nameChangeTitle, const Text& nameChangeDesc, const Text& nameChangeBtnText);
    void InitViewPrice(const Text& nameChangeTitle, const Text& nameChangeDesc, const Text& nameChangeBtnText,
                       const Text& changePriceIcon, const Text& changePriceString);

    OBSERVABLE(Text, NameChangeTitle, "")
    OBSERVABLE(Text, NameChangeDesc, "")
    OBSERVABLE(Text, NameChangeBtnText, "")
    OBSERVABLE(bool, IsViewChangePrice, false)
    OBSERVABLE(Text, ChangePriceIcon, "")
    OBSERVABLE(Text, ChangePriceString, "")
    OBSERVABLE(bool, EnoughPrice, true)  // the player can pay the price
};
