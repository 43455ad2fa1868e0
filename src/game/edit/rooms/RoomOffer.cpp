/*
 * Works out the offer for the next room of a type from the number already owned, and checks a
 * purchase against it.
 */
#include "game/edit/rooms/RoomOffer.h"

#include "data/text/VtString.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/enums/Ref_MessageBox.h"

RoomOffer::RoomOffer(const DBC_FieldList& field) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    owned = me->Home->GetFieldHavCount(field.FieldId);
    isOpen = VtUtil::IsOpenRoomFieldZone(field.FieldId);
    // The lists hold one price for each further room: with 2 owned, index 2 prices the third. A
    // missing entry ends the sale even below LimitCnt.
    const Ref_PriceType* type = field.BuyPriceTypeListArray.At(owned);
    const int32_t* value = field.BuyPriceValueListArray.At(owned);
    isSoldOut = owned >= field.LimitCnt || !type || !value;
    if (isSoldOut) return;
    priceType = *type;
    price = *value;
}

// Without a user, the defaults stand and the room counts as sold out.
bool RoomOffer::CheckPurchase() const {
    if (isSoldOut)
        VtString::MsgBox(Ref_MessageBox::BuyRoom_NomoreBuyError);
    else if (!isOpen)
        VtString::MsgBox(Ref_MessageBox::BuyRoom_DontBuyError);
    else
        return VtUtil::CheckBalance(priceType, price);
    return false;
}
