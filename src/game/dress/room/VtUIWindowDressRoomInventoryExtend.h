// In the developer mode, sells more slots for the dress room. The window opens when the player claims clothes from a
// mail and the dress room is full. Outside the developer mode, VtUIWindowPopupExtend sells these slots.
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
