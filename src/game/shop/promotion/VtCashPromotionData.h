// A popup promotion: an item on offer, a link, or a plain banner.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"
#include "engine/base/Date.h"

struct DBC_ItemData;
struct UserPopupPromotion;
struct VtDBCashPromotionInfo;

enum class eCashPromotionShowType : int32_t { None, Login, LvUp, UserType };
enum class eCashPromotionPurchaseType : int32_t { None, Sale, FirstBuy, Period, LinkUrl, DisplayBanner };

struct VtCashPromotionData {
    explicit VtCashPromotionData(const UserPopupPromotion& record);
    explicit VtCashPromotionData(const VtDBCashPromotionInfo& record);

    bool IsGoods() const;
    bool IsLink() const { return m_PurchaseType == eCashPromotionPurchaseType::LinkUrl; }
    bool IsExpired() const;
    bool IsSoldOut() const { return m_UseBuyCount && m_BuyCount >= m_BuyMaxCount; }
    bool IsOver() const { return IsExpired() || IsSoldOut(); }

    // The item on offer. Null if there is none, or if the item is unknown.
    Row<DBC_ItemData> GetItem() const;
    std::string GetBuyCountText() const;
    std::string GetRemainTimeText() const;
    // Opens a web address in the web view. Anything else is tried as a deep link.
    void OpenLink() const;

    eCashPromotionShowType m_type;
    eCashPromotionPurchaseType m_PurchaseType;
    int32_t m_PromotionId, m_Itemid;
    std::string m_ImageUrl, m_BannerUrl, m_LinkUrl;
    int32_t m_BuyCount, m_BuyMaxCount;
    bool m_UseBuyCount;
    int32_t m_SortNum;
    Date m_ExpireDate;  // UTC
    bool m_UseExpireDate;
};

using CashPromotionPtr = std::shared_ptr<VtCashPromotionData>;
