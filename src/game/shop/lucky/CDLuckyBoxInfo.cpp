/*
 * Copies the state of one lucky box into observable values that windows can bind to.
 * UpdateLuckyBoxInfo sets the texts and prices, then the flags for offers and discounts, and
 * finally the tips. Several values are computed by reading back others that were set just before,
 * so the order of the setters matters.
 */
#include "game/shop/lucky/CDLuckyBoxInfo.h"

#include "data/text/VtString.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/lucky/VtLuckyBoxData.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"

DESCRIBE(CDLuckyBoxInfo, Context, OBSERVED(TitleName), OBSERVED(ProductSpriteName), OBSERVED(ProductAtlasType),
         OBSERVED(UseLBRateInfo), OBSERVED(Goods_1Time), OBSERVED(Goods_10Time), OBSERVED(HasTicket),
         OBSERVED(FreeLuckybox), OBSERVED(Material_1Time), OBSERVED(Material_10Time), OBSERVED(HasDiscount),
         OBSERVED(DiscountRate), OBSERVED(EnoughPrice_1), OBSERVED(EnoughPrice_10), OBSERVED(HasGoodsDiscount_1),
         OBSERVED(HasGoodsDiscount_10), OBSERVED(PriceNum_1), OBSERVED(PriceNum_10), OBSERVED(PriceDiscountNum_1),
         OBSERVED(PriceDiscountNum_10), OBSERVED(PriceIconAtlas), OBSERVED(PriceIconName), OBSERVED(FreeLBAvailable),
         OBSERVED(ShowFreeLBRemainTime), OBSERVED(FreeLBRemainTime), OBSERVED(FreeLBRemainCount),
         OBSERVED(FreeLBRemainString), OBSERVED(TicketHavCount), OBSERVED(TicketLBMaxCount), OBSERVED(TicketNum),
         OBSERVED(TicketNum_10), OBSERVED(TicketIconAtlas), OBSERVED(TicketIconName), OBSERVED(TicketLBBuyDesc),
         OBSERVED(UseBaseTip), OBSERVED(UseFreeLBTip), OBSERVED(UseFreeLBDisableTip), OBSERVED(UseExchangeTip),
         OBSERVED(BaseTipString), OBSERVED(FreeLBTipString), OBSERVED(UseMPoint), OBSERVED(UserMPoint),
         OBSERVED(PresentMPointValueDesc))

void CDLuckyBoxInfo::UpdateLuckyBoxInfo(const VtLuckyBoxData& box) {
    SetTitleName(box.title());
    SetProductAtlasType(box.LBIconAtlasType());
    SetProductSpriteName(box.LBIcon());
    if (box.IsMoneyBox()) UpdatePrices(box);
    if (box.IsFree()) {
        SetFreeLBRemainCount(box.freeCount());
        SetFreeLBRemainString(box.FreeCountString());
    }

    // Must be set before Goods_1Time, which reads it. Tickets for at least one draw replace the
    // offer of a single draw for money, while the offer of ten draws stays. TicketDraws is 0
    // unless the box costs money, so other boxes never get this flag.
    SetHasTicket(box.TicketDraws() >= 1);
    SetGoods_1Time(box.IsMoneyBox() && !HasTicket());
    SetGoods_10Time(box.IsMoneyBox());
    SetFreeLuckybox(box.IsFree());
    SetMaterial_1Time(box.priceType() == Type_LBBuyPriceType::MATERIAL);
    SetMaterial_10Time(Material_1Time());
    SetUseLBRateInfo(box.IsMoneyBox());

    SetEnoughPrice_1(box.IsAffordable(false));
    SetEnoughPrice_10(box.IsAffordable(true));
    // A free box shows no discount, even if its terms contain a rate.
    SetHasDiscount(!box.IsFree() && box.hasDiscount());
    SetDiscountRate(box.IsFree() ? 0 : box.discountRate());
    // Reads back the flags set above. EnoughPrice_1 already refers to the reduced price: with a
    // reduced price of 800 and a balance of 900, this is true even if the list price is 1000.
    SetHasGoodsDiscount_1(HasDiscount() && EnoughPrice_1());
    SetHasGoodsDiscount_10(HasDiscount() && EnoughPrice_10());
    UpdateTips(box);
}

void CDLuckyBoxInfo::UpdatePrices(const VtLuckyBoxData& box) {
    SetPriceIconAtlas(box.priceIconAtlas());
    SetPriceIconName(box.priceIconName());
    SetPriceNum_1(box.priceValue_1());
    SetPriceNum_10(box.priceValue_10());
    SetPriceDiscountNum_1(box.discountValue_1());
    SetPriceDiscountNum_10(box.discountValue_10());

    SetTicketHavCount(box.HeldTickets());
    // With too few tickets for one draw, only the held count is updated. If a draw costs 3 tickets
    // and the player has 2, TicketDraws is 0 and the rest is skipped.
    if (box.TicketDraws() < 1) return;
    // Must precede TicketNum_10, which multiplies by it. At 2 tickets a draw, 25 tickets allow 12
    // draws, which are capped to 10 and cost 20 tickets; 7 tickets allow 3 draws, which cost 6.
    SetTicketLBMaxCount(std::min(VtLuckyBoxData::TenDraws, box.TicketDraws()));
    SetTicketNum(box.ticketAmount());
    SetTicketNum_10(box.ticketAmount() * TicketLBMaxCount());
    SetTicketIconAtlas(box.ticketIconAtlas());
    SetTicketIconName(box.ticketIconName());
    SetTicketLBBuyDesc(VtString::Get(Ref_MessageBox::LuckyBox_UseTicket, box.TicketName()));
}

void CDLuckyBoxInfo::UpdateTips(const VtLuckyBoxData& box) {
    SetUseBaseTip(!box.IsFree() && box.mustItemCnt() > 0);
    // For a free box, exactly one of this tip and the next is on, depending on whether a draw is
    // left today. For other boxes both are off.
    SetUseFreeLBTip(box.IsFree() && box.freeCount() > 0);
    SetUseFreeLBDisableTip(box.IsFree() && box.freeCount() < 1);
    SetUseExchangeTip(box.useExchangeTip());
    SetBaseTipString(VtString::Get(Ref_GameString::Luckybox_Fix_Value, box.mustItemCnt()));
    // The division drops fractions: 5400 gives 1, and 1800 gives 0.
    SetFreeLBTipString(VtString::Get(Ref_GameString::Luckybox_Cooltime, box.freeCoolTime() / 3600));

    SetUseMPoint(box.isUseMPoint());
    // The flag is set before this return, so that it is also switched off for a box without
    // mileage points.
    if (!UseMPoint()) return;
    if (const CDUser* me = CDUser::Mine()) SetUserMPoint(me->Profile->MPoint());
    SetPresentMPointValueDesc(
        VtString::Get(Ref_GameString::LuckyBox_MPoint_Desc, box.MPointValue_10(), box.MPointValue_1()));
}
