/*
 * Fills in the texts and the optional price of a window for entering a name. Init gives the
 * variant without a price, and InitViewPrice builds on it.
 */
#include "game/edit/rooms/CDRoomNameEdit.h"

DESCRIBE(CDRoomNameEdit, Context, OBSERVED(NameChangeTitle), OBSERVED(NameChangeDesc), OBSERVED(NameChangeBtnText),
         OBSERVED(IsViewChangePrice), OBSERVED(ChangePriceIcon), OBSERVED(ChangePriceString), OBSERVED(EnoughPrice))

void CDRoomNameEdit::Init(const Text& nameChangeTitle, const Text& nameChangeDesc, const Text& nameChangeBtnText) {
    SetNameChangeTitle(nameChangeTitle);
    SetNameChangeDesc(nameChangeDesc);
    SetNameChangeBtnText(nameChangeBtnText);
    // Hides a price from an earlier use. ChangePriceIcon and EnoughPrice keep their values.
    SetIsViewChangePrice(false);
    SetChangePriceString("");
}

void CDRoomNameEdit::InitViewPrice(const Text& nameChangeTitle, const Text& nameChangeDesc,
                                   const Text& nameChangeBtnText, const Text& changePriceIcon,
                                   const Text& changePriceString) {
    // Has to come first, because Init hides the price and clears its text.
    Init(nameChangeTitle, nameChangeDesc, nameChangeBtnText);
    SetIsViewChangePrice(true);
    SetChangePriceIcon(changePriceIcon);
    SetChangePriceString(changePriceString);
}
