// Offers to enlarge the dress room by its next step when something doesn't fit into it any more.
#pragma once

#include "game/player/SharedContext.h"
#include "generated/enums/Ref_PriceType.h"
#include "ui/window/VtUIWindow.h"

class CDDressRoomInventoryExtend final : public Context, public SharedContext<CDDressRoomInventoryExtend> {
    CLASS_TYPE(CDDressRoomInventoryExtend)

public:
    // Fills the offer for a step. Without a notice, it asks the usual question. False if the step has no row.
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
    OBSERVABLE(bool, IsSetExtend, false)  // the offer has been filled
};

class VtUIWindowDressRoomInventoryExtend final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowDressRoomInventoryExtend)

public:
    // Fills the context for the next step.
    void SetInventoryExtendWindow();

    void OnShowBefore() override;
    // Closes again if the context was never filled.
    void OnShowActionFinish() override;

    void OnButton_DressRoomInventoryExtend();
};
