/*
 * Holds one popup promotion and answers whether it is still on offer, what it sells and where it
 * leads. Records from the server and from the local login reply both pass through the same
 * constructor, so the rules for limits and end dates exist once.
 */
#include "game/shop/promotion/VtCashPromotionData.h"

#include "core/state/VtNetworkState.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/platform/VtDeepLinkUrl.h"
#include "game/platform/VtPlatformMgr.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/net/dbplayer.h"
#include "generated/net/shop.h"

// linkUrl isn't set here and keeps its default. The record's ShowRate isn't carried over either;
// SetLogin_Client reads it directly.
static UserPopupPromotion AsServerRecord(const VtDBCashPromotionInfo& local) {
    UserPopupPromotion record;
    record.viewPoint = local.ShowType;
    record.purchaseType = local.PurchaseType;
    record.id = local.PromotionId;
    record.productItemId = local.ItemId;
    record.imageUrl = local.ImageUrl;
    record.bannerUrl = local.BannerUrl;
    record.buyCount = local.BuyCount;
    record.maxBuyCount = local.BuyCountMax;
    record.orderNum = local.SortNum;
    record.endTime = local.EndDate;
    return record;
}

// A maximum or an end time of 0 or less means that there is no limit. With maxBuyCount 0,
// IsSoldOut stays false however much was bought; with endTime 0, m_ExpireDate holds a date without
// meaning, so check m_UseExpireDate before reading it.
VtCashPromotionData::VtCashPromotionData(const UserPopupPromotion& record)
    : m_type(eCashPromotionShowType(record.viewPoint)),
      m_PurchaseType(eCashPromotionPurchaseType(record.purchaseType)),
      m_PromotionId(record.id),
      m_Itemid(record.productItemId),
      m_ImageUrl(record.imageUrl),
      m_BannerUrl(record.bannerUrl),
      m_LinkUrl(record.linkUrl),
      m_BuyCount(record.buyCount),
      m_BuyMaxCount(record.maxBuyCount),
      m_UseBuyCount(record.maxBuyCount > 0),
      m_SortNum(record.orderNum),
      m_ExpireDate(VtUtil::UnixTimeStampToDateTime(record.endTime)),
      m_UseExpireDate(record.endTime > 0) {}

VtCashPromotionData::VtCashPromotionData(const VtDBCashPromotionInfo& record)
    : VtCashPromotionData(AsServerRecord(record)) {}

bool VtCashPromotionData::IsGoods() const {
    using enum eCashPromotionPurchaseType;
    // Links and plain banners sell nothing, so GetItem doesn't look up m_Itemid for them.
    return m_PurchaseType == Sale || m_PurchaseType == FirstBuy || m_PurchaseType == Period;
}

bool VtCashPromotionData::IsExpired() const {
    // Compares with the server's clock, so a wrong time on the device doesn't matter. The
    // promotion is already over at the exact end time.
    return m_UseExpireDate && m_ExpireDate <= VtNetworkState::CalculateServerUtcNow();
}

Row<DBC_ItemData> VtCashPromotionData::GetItem() const {
    return IsGoods() ? DBC_ItemData::GetData(m_Itemid, false) : nullptr;
}

// One purchase out of three gives "1/3".
std::string VtCashPromotionData::GetBuyCountText() const { return Format("{0}/{1}", m_BuyCount, m_BuyMaxCount); }

std::string VtCashPromotionData::GetRemainTimeText() const {
    return IsExpired() ? std::string(VtString::Get(Ref_GameString::Time_Expired)) : VtUtil::GetRemainTime(m_ExpireDate);
}

void VtCashPromotionData::OpenLink() const {
    // Without a platform manager, a web address is dropped; it isn't tried as a deep link.
    if (!VtUtil::IsWebAddress(m_LinkUrl))
        VtDeepLinkUrl::VelmoraDeppLinkUrl(m_LinkUrl);
    else if (VtPlatformMgr* platform = VtPlatformMgr::Get())
        platform->ShowWebPage(m_LinkUrl);
}
