/*
 * Redeems coupon codes against a fixed table and mails the present to the player. RedeemCoupon
 * finds the code, checks that the player hasn't used it and that it hasn't expired, records the
 * use, sends the mail and saves the player. The used codes live in a CouponRecord that belongs to
 * the player, so each player uses up a coupon separately.
 */
#include "standin/game/trade/Coupons.h"

#include "core/text/VtUtilText.h"
#include "data/rules/KnownItems.h"
#include "data/text/VtString.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_UIString.h"
#include "standin/game/NotStored.h"
#include "standin/game/player/Mails.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

struct CouponRecord {
    List<Text> used;  // the codes of the used coupons
    RECORD_TYPE(CouponRecord)
};
DESCRIBE(CouponRecord, void, FIELD(used))

namespace {

struct Coupon {
    std::string_view code;  // in lower case
    int32_t itemId;
    int64_t quantity;
    std::string_view lastDay;  // in Korean time; empty if the coupon never expires
};
constexpr int32_t gold = VtNetConstants::GoldItem, gems = VtNetConstants::CashItem, starLamp = 4010;
constexpr Coupon coupons[] = {
    {"velmora", gems, 50, ""},
    {"startree", starLamp, 1, ""},
    {"spring2026", gold, 5000, "2026-05-31"},
};

// The last day counts in full: 24 hours are added to its start, so a coupon whose last day is the
// 31st ends when the next day begins in Korea. A lastDay that yields no date never ends.
bool IsOver(const Coupon& coupon, Date now) {
    const std::optional<Date> lastDay = Date::Parse(coupon.lastDay);
    return lastDay && now.UtcToKorean() >= *lastDay + std::chrono::hours(24);
}

// Mails a coupon's present. When the game deletes old mails to make room for newer ones, it keeps this kind.
void SendPresent(RequestContext& context, const Coupon& coupon) {
    SendMail(context, {.body = VtString::Get(Ref_UIString::Dsc_Coupon_Letter),
                       .itemId = coupon.itemId,
                       .quantity = coupon.quantity,
                       .about = AboutKind(Ref_MailBox::Mailbox_LaunchingPromotion)});
}

}  // namespace

int32_t RedeemCoupon(StandInGameServer& server, const std::string& playerId, const std::string& code) {
    using enum Ref_FreeBundleString;
    RequestContext context{server, server.players, server.players.Get(playerId), server.Now()};
    if (!context.player.info) return int32_t(Nimbo_Error_CouponTemporaryError);
    // Only the player's input is put into lower case, so a table code with a capital letter could
    // never be found.
    const auto coupon = std::ranges::find(coupons, VtUtil::ToLower(code), &Coupon::code);
    if (coupon == std::end(coupons)) return int32_t(Nimbo_Error_Coupon_Invalid);
    List<Text>& used = context.player.Own<CouponRecord>().used;
    // Checked before the expiry, so a coupon that is both used and expired is reported as used.
    if (used.Contains(std::string(coupon->code))) return int32_t(Nimbo_Error_Coupon_Used);
    if (IsOver(*coupon, context.now)) return int32_t(Nimbo_Error_CouponExpired);
    // The use and the mail are both in place before the one Save below, which stores the player
    // with the two together.
    used.push_back(std::string(coupon->code));
    SendPresent(context, *coupon);
    try {
        context.players.Save(context.player);
    } catch (const NotStored&) {
        return int32_t(Nimbo_Error_CouponServerError);
    }
    return PzResultCode::Success;
}
