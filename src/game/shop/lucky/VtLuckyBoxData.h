// A lucky box: its row of DBC_LuckyBoxInfo, the dates and the discount from the server, and the player's free draws.
// If the table has no row for a box, the box has no texts or prices and is never shown.
#pragma once

#include <memory>

#include "data/store/Row.h"
#include "engine/base/Date.h"
#include "generated/enums/Type_LBBuyPriceType.h"

enum class eVtUISubState : int32_t;
enum class Ref_IconTagType : int32_t;
enum class Ref_LBCapsuleType : int32_t;
enum class Type_AtlasType : int32_t;
struct DBC_LuckyBoxInfo;
struct DBC_PriceType;
struct LuckyBox;
struct UserLuckyBoxInfo;

class VtLuckyBoxData {
public:
    static constexpr int32_t TenDraws = 10;

    explicit VtLuckyBoxData(int32_t id);
    // Replaces the table's terms (discount, dates and so on) by the server's.
    void SetByNimbo(const LuckyBox& terms);
    void SetFreeData(int32_t freeBuyCountOnToday, int64_t releaseCoolTime, int32_t adBuyCountOnToday);
    void SetFreeData(const UserLuckyBoxInfo& info);
    // Makes the day's free draws available again.
    void StartDay() { m_FreeBuyCountOnToday = m_AdBuyCountOnToday = 0; }

    int32_t LBId() const;
    std::string title() const;
    std::string desc() const;
    std::string LBIcon() const;
    Type_AtlasType LBIconAtlasType() const;
    int32_t sortNum() const { return m_sort; }
    Ref_IconTagType iconTagType() const { return m_IconTagType; }
    eVtUISubState substate() const;
    int32_t mustItemCnt() const;
    bool useExchangeTip() const;

    // Whether the box is on sale now. In the developer mode, isShow ignores the dates of the sale.
    bool isShow() const;
    bool isExpired() const;
    bool useDate() const { return m_useDate; }
    std::string endDateString() const;

    Type_LBBuyPriceType priceType() const;
    bool IsFree() const { return priceType() == Type_LBBuyPriceType::FREE; }
    bool IsMoneyBox() const;  // whether a draw costs gold, cash or hearts
    // The prices of one draw and of ten draws, before any discount.
    int32_t priceValue_1() const;
    int32_t priceValue_10() const;
    bool hasDiscount() const { return m_DiscountRate > 0; }
    float discountRate() const { return float(m_DiscountRate); }
    // What the player pays for one draw and for ten.
    int32_t discountValue_1() const { return SalePrice(priceValue_1()); }
    int32_t discountValue_10() const { return SalePrice(priceValue_10()); }
    Type_AtlasType priceIconAtlas() const;
    std::string priceIconName() const;
    // Whether the player has the money for one draw or ten. False for a box that isn't paid with money.
    bool IsAffordable(bool useTen) const;

    int32_t ticketId() const;
    int32_t ticketAmount() const;  // for one draw
    Type_AtlasType ticketIconAtlas() const;
    std::string ticketIconName() const;
    std::string TicketName() const;
    int32_t HeldTickets() const;
    // The number of draws for which the player has enough tickets.
    int32_t TicketDraws() const;

    int32_t freeMaxCount() const;
    int32_t freeCount() const;  // free draws that are left today
    int32_t freeCoolTime() const;
    Date freeRemainDate() const { return m_FreeRemainDate; }
    std::string freeRemainDateString() const;
    std::string FreeCountString() const;  // such as 1/3
    bool IsShowRemainTime() const;
    bool IsAvailableFree() const { return freeCount() > 0 && !IsShowRemainTime(); }
    // The whole seconds until the next free draw. Returns nullopt if a free draw is possible now or if none is left.
    std::optional<int64_t> CountdownSeconds() const;
    int32_t AdBuyCountOnToday() const { return m_AdBuyCountOnToday; }
    int32_t AdBuyRemainCount() const;
    bool isAbleAdBuy() const { return AdBuyRemainCount() > 0; }

    // Mileage points: what one draw earns, what ten draws earn, and what a prize costs.
    bool isUseMPoint() const;
    int32_t MPointValue_1() const;
    int32_t MPointValue_10() const;
    int32_t GetItemMPointValueByGrade(Ref_LBCapsuleType grade) const;

private:
    const DBC_LuckyBoxInfo& Info() const;
    int32_t SalePrice(int32_t listPrice) const;

    Row<DBC_LuckyBoxInfo> m_dbcData = nullptr;
    Row<DBC_PriceType> m_dbcPrice = nullptr;
    int32_t m_DiscountRate = 0, m_sort = 0;
    Ref_IconTagType m_IconTagType{};
    bool m_useDate = true, m_show = true;
    Date m_begin, m_end, m_FreeRemainDate;  // UTC
    int32_t m_FreeBuyCountOnToday = 0, m_AdBuyCountOnToday = 0;
};

// A shared pointer, because windows and requests may still use a box after it has left the catalogue.
using LuckyBoxPtr = std::shared_ptr<VtLuckyBoxData>;
