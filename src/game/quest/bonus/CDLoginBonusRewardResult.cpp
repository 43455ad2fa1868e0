/*
 * Builds the result that the windows show for a granted reward.
 */
#include "game/quest/bonus/CDLoginBonusRewardResult.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_UIString.h"
#include "net/RewardColumns.h"

CDLoginBonusRewardResult::CDLoginBonusRewardResult(int32_t day, int32_t itemId, int32_t amount, const Text& description)
    : CDLoginBonusRewardResult(itemId, amount, description, Ref_UIString::Dsc_LoginBonus_Postbox) {
    rewardDay = day;
    // Only an item that is missing from the table keeps the description passed in, such as the
    // promotion's title.
    if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false)) desc = item->GetName();
}

CDLoginBonusRewardResult::CDLoginBonusRewardResult(int32_t itemId, int32_t amount, const Text& description,
                                                   Ref_UIString message)
    : reward(MakeItemReward(itemId, amount)), desc(description), message(message) {}
