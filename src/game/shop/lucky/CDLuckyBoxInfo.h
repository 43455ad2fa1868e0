// A lucky box's values, shown in three windows: information, rates and tickets. Check the flags first, because values
// that don't apply to this box are left over from an earlier box.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Type_AtlasType.h"

class VtLuckyBoxData;

class CDLuckyBoxInfo final : public Context, public SharedContext<CDLuckyBoxInfo> {
    CLASS_TYPE(CDLuckyBoxInfo)

public:
    void UpdateLuckyBoxInfo(const VtLuckyBoxData& box);

    OBSERVABLE(std::string, TitleName, "")
    OBSERVABLE(std::string, ProductSpriteName, "")
    OBSERVABLE(Type_AtlasType, ProductAtlasType, Type_AtlasType())
    OBSERVABLE(bool, UseLBRateInfo, false)

    // Each of these flags makes one offer visible in the information window.
    OBSERVABLE(bool, Goods_1Time, false)
    OBSERVABLE(bool, Goods_10Time, false)
    OBSERVABLE(bool, HasTicket, false)
    OBSERVABLE(bool, FreeLuckybox, false)
    OBSERVABLE(bool, Material_1Time, false)
    OBSERVABLE(bool, Material_10Time, false)

    OBSERVABLE(bool, HasDiscount, false)
    OBSERVABLE(float, DiscountRate, 0)
    OBSERVABLE(bool, EnoughPrice_1, false)
    OBSERVABLE(bool, EnoughPrice_10, false)
    OBSERVABLE(bool, HasGoodsDiscount_1, false)  // the box has a discount, and the player can pay for one draw
    OBSERVABLE(bool, HasGoodsDiscount_10, false)
    OBSERVABLE(int32_t, PriceNum_1, 0)  // list prices
    OBSERVABLE(int32_t, PriceNum_10, 0)
    OBSERVABLE(int32_t, PriceDiscountNum_1, 0)  // prices to pay for one draw and for ten, after any discount
    OBSERVABLE(int32_t, PriceDiscountNum_10, 0)
    OBSERVABLE(Type_AtlasType, PriceIconAtlas, Type_AtlasType())
    OBSERVABLE(std::string, PriceIconName, "")

    OBSERVABLE(bool, FreeLBAvailable, false)  // this and the next two are set by the information window
    OBSERVABLE(bool, ShowFreeLBRemainTime, false)
    OBSERVABLE(std::string, FreeLBRemainTime, "")
    OBSERVABLE(int32_t, FreeLBRemainCount, 0)
    OBSERVABLE(std::string, FreeLBRemainString, "")

    OBSERVABLE(int32_t, TicketHavCount, 0)
    OBSERVABLE(int32_t, TicketLBMaxCount, 0)  // the player's tickets pay for this many draws, at most ten
    OBSERVABLE(int32_t, TicketNum, 0)         // how many tickets one draw costs
    OBSERVABLE(int32_t, TicketNum_10, 0)      // the price of TicketLBMaxCount draws, in tickets
    OBSERVABLE(Type_AtlasType, TicketIconAtlas, Type_AtlasType())
    OBSERVABLE(std::string, TicketIconName, "")
    OBSERVABLE(std::string, TicketLBBuyDesc, "")

    OBSERVABLE(bool, UseBaseTip, false)
    OBSERVABLE(bool, UseFreeLBTip, false)
    OBSERVABLE(bool, UseFreeLBDisableTip, false)
    OBSERVABLE(bool, UseExchangeTip, false)
    OBSERVABLE(std::string, BaseTipString, "")
    OBSERVABLE(std::string, FreeLBTipString, "")

    OBSERVABLE(bool, UseMPoint, false)
    OBSERVABLE(int64_t, UserMPoint, 0)
    OBSERVABLE(std::string, PresentMPointValueDesc, "")

private:
    void UpdatePrices(const VtLuckyBoxData& box);
    void UpdateTips(const VtLuckyBoxData& box);
};
