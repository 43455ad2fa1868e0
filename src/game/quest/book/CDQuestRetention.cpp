/*
 * Registers the observed properties of both contexts, and sets a quest's rewarded flag once, when
 * its context is built from the quest.
 */
#include "game/quest/book/CDQuestRetention.h"

#include "game/quest/book/CDQuestInfo.h"

DESCRIBE(CDQuestRetentionMain, CDCompleteCallbackTimer, OBSERVED(NpcName), OBSERVED(DialogText),
         OBSERVED(IsEnableComplete), OBSERVED(IsRewardComplete), OBSERVED(IsLimitTime))
DESCRIBE(CDQuestRetention, CDQuestMain, OBSERVED(IsRewardComplete))

CDQuestRetention::CDQuestRetention(std::shared_ptr<CDQuestInfo> quest) : QuestInfo(std::move(quest)) {
    // Reads the member, since the parameter has been moved from; a null quest leaves the flag
    // false.
    SetIsRewardComplete(QuestInfo && QuestInfo->IsRewarded());
}
