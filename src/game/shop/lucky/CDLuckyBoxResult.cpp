/*
 * Derives the number of opened items and the earned mileage points from the draw and from how it
 * was paid.
 */
#include "game/shop/lucky/CDLuckyBoxResult.h"

#include "core/text/VtUtilText.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"

DESCRIBE(CDLuckyBoxResult, Context, OBSERVED(TitleName), OBSERVED(OpenItemCount), OBSERVED(LBButtonEnable),
         OBSERVED(IsBtnShare), OBSERVED(IsGetMPoint), OBSERVED(IsChangeMPoint), OBSERVED(MPointValue))

void CDLuckyBoxResult::UpdateLuckyBoxResult(const VtLuckyBoxData& box, bool useTen) {
    const VtLuckyBoxMgr& boxes = *VtLuckyBoxMgr::Get();
    const int32_t earned = useTen ? box.MPointValue_10() : box.MPointValue_1();
    SetOpenItemCount(useTen ? VtLuckyBoxData::TenDraws : 1);
    // Draws paid with tickets or mileage points count as earning none. MPointValue then keeps its
    // earlier text, so check this flag before using it.
    SetIsGetMPoint(earned >= 1 && !boxes.IsUseTicket() && !boxes.IsUseMPoint());
    if (IsGetMPoint()) SetMPointValue(VtUtil::GetComma(earned));
}
