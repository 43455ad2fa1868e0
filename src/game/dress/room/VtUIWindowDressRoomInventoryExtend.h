// Sells more slots for the dress room. This window only opens in the developer mode, when the player claims a mail with
// clothes and the dress room is full. Everywhere else, VtUIWindowPopupExtend sells these slots.
// CDDressRoomInventoryExtend is the context of the window in this file.
#pragma once

#include "game/player/SharedContext.h"
#include "generated/enums/Ref_PriceType.h"
#include "ui/window/VtUIWindow.h"

class CDDressRoomInventoryExtend final : public Context, public SharedContext<CDDressRoomInventoryExtend> {
    CLASS_TYPE(CDDressRoomInventoryExtend)

public:
    // Shows the values of a row of DBC_DressroomExpandData. Returns false if there is no such row. The default notice
    // asks whether to add slots.
    bool SetDressRoomExtendContext(int32_t ExpandDataID, const Text& noticeMessage = {});
    void SetBuyPriceIconName(Ref_PriceType BuyPriceType);

    OBSERVABLE(Text, TitleName, "")
    OBSERVABLE(Text, NoticeMessage, "")
    OBSERVABLE(int32_t, ExtendCount, 0)
    OBSERVABLE(int32_t, ExtendPrice, 0)
    Ref_PriceType CurrPriceType{};
    OBSERVABLE(Text, LargeIconName, "")
    OBSERVABLE(Text, MediumIconName, "")
    OBSERVABLE(Text, SmallIconName, "")
    OBSERVABLE(bool, IsSetExtend, false)  // SetDressRoomExtendContext has succeeded
};

class VtUIWindowDressRoomInventoryExtend final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowDressRoomInventoryExtend)

public:
    // Fills the window's context with the dress room's next enlargement and its price.
    void SetInventoryExtendWindow();

    void OnShowBefore() override;
    // Closes the window if its context was never filled.
    void OnShowActionFinish() override;

    void OnButton_DressRoomInventoryExtend();
};
