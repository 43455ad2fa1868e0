// Popup promotions and the welcome event. New players get promotions from the second day on. Players who return after
// six weeks get promotions and the welcome event.
#pragma once

#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "generated/net/shop.h"
#include "standin/game/Rules.h"

struct DBC_ItemData;

struct PromotionRecord {
    int64_t offeredFrom = 0;        // when the player's promotions begin; 0 for never. All times are Unix milliseconds.
    Dict<int32_t, int32_t> bought;  // how many purchases, by promotion
    int64_t weekEnd = 0;            // when the counts of weekly promotions in `bought` expire
    List<int32_t> popped;           // the promotions that have been shown after a level-up
    int64_t shownDay = 0;           // the last day on which promotions popped up at a login
    int64_t welcomeEndTime = 0;
    List<UserPromotionHistory> welcomeClaims;
    RECORD_TYPE(PromotionRecord)
};

// Whether the player's last login was at least six weeks ago.
bool IsWelcomeDue(const RequestContext& context);
// Called at a login. Begins or ends the welcome event. Adds the event and the promotions to the reply.
void AddPromotions(RequestContext& context, Login2Res& res);
// Returns the promotions to show after a level-up. Each promotion is returned only once.
List<UserPopupPromotion> TakeLevelUpPromotions(RequestContext& context);
// The item that the request buys. Refuses the request if the promotion isn't running or is sold out.
const DBC_ItemData& RequirePromotedItem(const RequestContext& context, const BuyGoodsReq& req);
