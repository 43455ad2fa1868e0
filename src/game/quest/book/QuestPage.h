// Shows a quest in the quest book, or in a row of a returning player's quest list. The functions for the buttons are in
// QuestActions.h.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Node.h"

class CDQuestInfo;
class CDQuestMain;
class CDQuestStep;
class CDQuestStepInfo;
class UIRect;
class VtObjectHandler;
class VtUIRewardInfoSetter;

struct QuestPage {
    static constexpr int32_t MaxSteps = 3;  // more are not shown

    CDQuestMain& page;
    const List<Ref<VtObjectHandler>>& stepIcons;  // for furniture, which is shown as an object, not as an icon
    const List<Ref<VtUIRewardInfoSetter>>& rewards;
    UIRect* clippingRect = nullptr;

    // Shows the texts, the rewards and the steps. For an unknown quest, the old texts stay.
    void Show(const CDQuestInfo& quest) const;

private:
    void ShowStep(const CDQuestStepInfo& info, CDQuestStep& step, VtObjectHandler* icon) const;
};
