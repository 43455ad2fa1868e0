// The coupons that the platform gives out. Each player may use a coupon once; what it is worth comes by mail.
#pragma once

#include <string>

class StandInGameServer;

// Redeems a coupon's code for a player, whether it is written in capitals or not. Returns PzResultCode::Success, or the
// number of the text that says why the coupon can't be used (Ref_FreeBundleString).
int32_t RedeemCoupon(StandInGameServer& server, const std::string& playerId, const std::string& code);
