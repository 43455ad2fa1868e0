/*
 * Answers questions about a lucky box from its table row, its sale terms and the player's counts
 * of free draws. The constructor takes the terms from the row, and SetByNimbo may later overwrite
 * them; SetFreeData stores the counts. Prices after discount, remaining draws and sale status are
 * computed on each call from these fields, the clock and the player's belongings, so there is no
 * cached result to refresh.
 */
#include "game/shop/lucky/VtLuckyBoxData.h"

#include "core/settings/VtServerConstants.h"
#include "core/state/VtNetworkState.h"
#include "core/time/VtUtilTime.h"
#include "data/indexes/VtUtilTestData.h"
#include "engine/base/Format.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/server/IsLive.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LuckyBoxInfo.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/net/shop.h"

namespace {

using enum Type_LBBuyPriceType;

Date ServerNow() { return VtNetworkState::CalculateServerUtcNow(); }

}  // namespace

VtLuckyBoxData::VtLuckyBoxData(int32_t id) : m_dbcData(DBC_LuckyBoxInfo::GetData(id, true)) {
    if (!m_dbcData) return;
    // Boxes that don't cost money keep a null price row, and the getters for the price icon then
    // return empty values.
    if (IsMoneyBox()) m_dbcPrice = DBC_PriceType::GetData(int32_t(priceType()), true);
    m_DiscountRate = m_dbcData->SaleRate;
    m_sort = m_dbcData->SortIndex;
    m_IconTagType = m_dbcData->IconTag;
    m_useDate = m_dbcData->UseDate;
    // A release time of 0 is the start of 1970, which is long past, so no waiting time applies
    // until real data is set.
    if (IsFree()) SetFreeData(0, 0, 0);
    // The dates in this table are in UTC, unlike the dates in other tables.
    const std::optional<Date> begin = Date::Parse(m_dbcData->StartDate);
    // Without a readable start date, both dates keep their defaults. If only the end date is
    // unreadable, the start is still used.
    if (!begin) return;
    m_begin = *begin;
    m_end = Date::Parse(m_dbcData->EndDate).value_or(m_end);
}

// Overwrites the terms even with zeros, so a saleRate of 0 ends a discount from the table. Prices,
// texts and tickets still come from the row. Both times are in Unix milliseconds.
void VtLuckyBoxData::SetByNimbo(const LuckyBox& terms) {
    m_sort = terms.sortIndex;
    m_show = terms.show;
    m_IconTagType = Ref_IconTagType(terms.iconTag);
    m_DiscountRate = terms.saleRate;
    m_useDate = terms.useDate;
    m_begin = Date::FromUnixMilliseconds(terms.startTime);
    m_end = Date::FromUnixMilliseconds(terms.endTime);
}

void VtLuckyBoxData::SetFreeData(int32_t freeBuyCountOnToday, int64_t releaseCoolTime, int32_t adBuyCountOnToday) {
    m_FreeBuyCountOnToday = freeBuyCountOnToday;
    m_FreeRemainDate = Date::FromUnixMilliseconds(releaseCoolTime);
    m_AdBuyCountOnToday = adBuyCountOnToday;
}

void VtLuckyBoxData::SetFreeData(const UserLuckyBoxInfo& info) {
    SetFreeData(info.freeBuyCountOnToday, info.releaseCoolTime, info.adBuyCountOnToday);
}

// An empty row stands in for a missing one, so the getters need no null checks. It is static, so
// the returned reference stays valid.
const DBC_LuckyBoxInfo& VtLuckyBoxData::Info() const {
    static const DBC_LuckyBoxInfo none{};
    return m_dbcData ? *m_dbcData : none;
}

int32_t VtLuckyBoxData::LBId() const { return Info().LBId; }
std::string VtLuckyBoxData::title() const { return Info().GetLBName(); }
std::string VtLuckyBoxData::desc() const { return Info().GetLBDesc(); }
std::string VtLuckyBoxData::LBIcon() const { return Info().LBIcon; }
Type_AtlasType VtLuckyBoxData::LBIconAtlasType() const { return Info().LBIconAtlasType; }
int32_t VtLuckyBoxData::mustItemCnt() const { return Info().LBMustItemCnt; }
bool VtLuckyBoxData::useExchangeTip() const { return Info().ShowExchangeHelp; }

eVtUISubState VtLuckyBoxData::substate() const {
    // Needed because priceType returns DEFAULT without a row, which would end up as the gold state
    // below.
    if (!m_dbcData) return {};
    switch (priceType()) {
        case CASH:
            return eVtUISubState::LuckyBox_Goods_Cash;
        case HEART:
            return eVtUISubState::LuckyBox_Goods_Heart;
        case FREE:
            return eVtUISubState::LuckyBox_Goods_Free;
        case MATERIAL:
            return eVtUISubState::LuckyBox_Goods_Item;
        default:
            return eVtUISubState::LuckyBox_Goods_Gold;
    }
}

bool VtLuckyBoxData::isShow() const {
    // These switches come before the developer mode, which therefore skips only the dates and
    // can't reveal a box that is switched off.
    if (!m_show || !VtUtil::IsDBCShow(Info().IsShow, Info().IsTestData)) return false;
    return IsDeveloperMode() || (m_begin <= ServerNow() && !isExpired());
}

// The end itself no longer belongs to the sale: a box that ends at 12:00:00 has expired at exactly
// 12:00:00.
bool VtLuckyBoxData::isExpired() const { return m_end <= (IsDeveloperMode() ? VtTimeSystem::UtcNow() : ServerNow()); }

std::string VtLuckyBoxData::endDateString() const {
    // The local day can differ from the UTC day. An end at 20:00 UTC on 5 May is shown as 6 May in
    // a zone nine hours ahead.
    return VtUtil::GetMonthAndDay(VtTimeSystem::UtcToLocal(m_end), "");
}

Type_LBBuyPriceType VtLuckyBoxData::priceType() const { return m_dbcData ? m_dbcData->LBBuyPriceType : DEFAULT; }
bool VtLuckyBoxData::IsMoneyBox() const { return priceType() == GOLD || priceType() == CASH || priceType() == HEART; }
int32_t VtLuckyBoxData::priceValue_1() const { return Info().LBBuyPriceValue_1; }
int32_t VtLuckyBoxData::priceValue_10() const { return Info().LBBuyPriceValue_10; }
Type_AtlasType VtLuckyBoxData::priceIconAtlas() const { return m_dbcPrice ? m_dbcPrice->AtlasType : Type_AtlasType(); }
std::string VtLuckyBoxData::priceIconName() const { return m_dbcPrice ? m_dbcPrice->SmallIcon : Text(); }

// Reduces the prices of one draw and of ten separately, each from its own list price. A rate of 0
// or less leaves the price unchanged.
int32_t VtLuckyBoxData::SalePrice(int32_t listPrice) const {
    return hasDiscount() ? VtUtil::GetPriceValue(listPrice, m_DiscountRate) : listPrice;
}

bool VtLuckyBoxData::IsAffordable(bool useTen) const {
    if (!IsMoneyBox() || !CDUser::Mine()) return false;
    const CDProfile& wallet = *CDUser::Mine()->Profile;
    // IsMoneyBox has left only three price types, so the last branch means hearts.
    const int64_t balance = priceType() == GOLD ? wallet.Gold() : priceType() == CASH ? wallet.Cash() : wallet.Heart();
    return balance >= (useTen ? discountValue_10() : discountValue_1());
}

int32_t VtLuckyBoxData::ticketId() const { return Info().LBTicketItemId; }
int32_t VtLuckyBoxData::ticketAmount() const { return Info().LBTicketItemCnt; }
Type_AtlasType VtLuckyBoxData::ticketIconAtlas() const { return Info().LBTicketAtlasType; }
std::string VtLuckyBoxData::ticketIconName() const { return Info().LBTicketSmallIcon; }

std::string VtLuckyBoxData::TicketName() const {
    const Row<DBC_ItemData> ticket = DBC_ItemData::GetData(ticketId(), false);
    return ticket ? ticket->GetName() : Text();
}

int32_t VtLuckyBoxData::HeldTickets() const { return ticketId() > 0 ? CountMine(ticketId()) : 0; }

// Counts whole draws: at 3 tickets a draw, 8 tickets give 2 draws and 2 tickets remain. The check
// for at least 1 also prevents a division by zero.
int32_t VtLuckyBoxData::TicketDraws() const {
    return IsMoneyBox() && ticketAmount() >= 1 ? HeldTickets() / ticketAmount() : 0;
}

int32_t VtLuckyBoxData::freeMaxCount() const { return Info().LBFreeCnt; }
// With 3 draws a day and 1 used, 2 are left. The result stays at 0 if more draws were used than
// the row allows.
int32_t VtLuckyBoxData::freeCount() const { return std::max(freeMaxCount() - m_FreeBuyCountOnToday, 0); }
int32_t VtLuckyBoxData::freeCoolTime() const { return Info().LBFreeCoolTime; }
std::string VtLuckyBoxData::freeRemainDateString() const { return VtUtil::GetRemainTime(m_FreeRemainDate); }
std::string VtLuckyBoxData::FreeCountString() const { return Format("{0}/{1}", freeCount(), freeMaxCount()); }
bool VtLuckyBoxData::IsShowRemainTime() const { return ServerNow() < m_FreeRemainDate; }

std::optional<int64_t> VtLuckyBoxData::CountdownSeconds() const {
    if (!IsFree() || freeCount() < 1 || !IsShowRemainTime()) return std::nullopt;
    // Cuts off fractions, so the last second before the draw yields 0 rather than nullopt. Callers
    // must not take 0 for the absence of a countdown.
    return (m_FreeRemainDate - ServerNow()) / std::chrono::seconds(1);
}

int32_t VtLuckyBoxData::AdBuyRemainCount() const {
    // The limit is one constant shared by all boxes, while the used count belongs to this box.
    return std::max(VtServerConstants::Get().LUCKYBOX_AD_LIMIT_COUNT() - m_AdBuyCountOnToday, 0);
}

bool VtLuckyBoxData::isUseMPoint() const { return Info().MPointUse; }
int32_t VtLuckyBoxData::MPointValue_1() const { return Info().GetMPointValue_1; }
// The column without a number in its name holds the points for ten draws.
int32_t VtLuckyBoxData::MPointValue_10() const { return Info().GetMPointValue; }

int32_t VtLuckyBoxData::GetItemMPointValueByGrade(Ref_LBCapsuleType grade) const {
    const auto& prices = Info().MPointGradeValueArray;
    // The grade is used as an index. With 4 prices, grade 3 reads the last one and grade 4 gives
    // 0. A negative grade becomes a huge size_t and gives 0 too.
    return size_t(grade) < prices.size() ? prices[size_t(grade)] : 0;
}
