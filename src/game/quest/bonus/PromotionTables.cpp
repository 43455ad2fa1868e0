/*
 * Finds the player's claim in a reply and reads its day and the reward's title.
 */
#include "game/quest/bonus/PromotionTables.h"

#include "data/text/VtLanguage.h"
#include "engine/base/Json.h"
#include "engine/base/Type.h"

const UserPromotionHistory* FindClaim(const List<UserPromotionHistory>& claims,
                                      PromotionMaster::PromotionType promotionType) {
    // Claims carry their type as text, so the enum value is turned into its name first.
    const std::string name = TypeOf<PromotionMaster::PromotionType>().NameOf(int64_t(promotionType));
    const UserPromotionHistory* found = nullptr;
    // The loop doesn't stop at a match, so the last claim wins.
    for (const UserPromotionHistory& claim : claims)
        if (claim.promotionType == name) found = &claim;
    return found;
}

std::optional<int32_t> ReadLoopDay(const UserPromotionHistory& claim) try {
    // The day is inside a JSON text. Broken JSON gives no value instead of an exception.
    return ReadNumber<int32_t>(ParseJson(claim.resultText)["dailyLoopCount"].ToString());
} catch (const JsonException&) {
    return std::nullopt;
}

Text GetTitle(const PromotionReward& reward) {
    switch (VtLanguage::CurrentLanguage) {
        case VtLanguage::_Kor:
            return reward.title_kor;
        case VtLanguage::_Jpn:
            return reward.title_jpn;
        default:
            return reward.title_eng;
    }
}
