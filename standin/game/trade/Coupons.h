// The coupons that the platform gives out. A player can use each coupon once, and gets the coupon's present by mail.
#pragma once

#include <string>

class StandInGameServer;

// Redeems a coupon for a player. `code` may be in capitals or small letters. Returns PzResultCode::Success, or the
// Ref_FreeBundleString of the text that says why the coupon can't be used.
int32_t RedeemCoupon(StandInGameServer& server, const std::string& playerId, const std::string& code);
