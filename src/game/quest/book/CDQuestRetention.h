// The contexts of a returning player's quests: one for the window, and one for each quest in its list.
#pragma once

#include "game/player/CDCompleteCallbackTimer.h"
#include "game/quest/book/CDQuestMain.h"

class CDQuestInfo;

// The context of the window that lists a returning player's quests and the time left for them.
class CDQuestRetentionMain final : public CDCompleteCallbackTimer, public SharedContext<CDQuestRetentionMain> {
    CLASS_TYPE(CDQuestRetentionMain)

public:
    OBSERVABLE(Text, NpcName, "")
    OBSERVABLE(Text, DialogText, "")
    OBSERVABLE(bool, IsEnableComplete, false)  // the extra reward can be taken
    OBSERVABLE(bool, IsRewardComplete, false)  // no quest is left
    OBSERVABLE(bool, IsLimitTime, false)
};

class CDQuestRetention final : public CDQuestMain {
    CLASS_TYPE(CDQuestRetention)

public:
    CDQuestRetention() = default;
    explicit CDQuestRetention(std::shared_ptr<CDQuestInfo> quest);

    std::shared_ptr<CDQuestInfo> QuestInfo;
    OBSERVABLE(bool, IsRewardComplete, false)
};
