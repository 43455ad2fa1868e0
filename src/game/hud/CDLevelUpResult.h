// The context of the level-up window: the new level, its reward, and what it opens.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct LevelUpInfo;
struct ResLevelUpInfo;

class CDLevelUpResult final : public Context, public SharedContext<CDLevelUpResult> {
    CLASS_TYPE(CDLevelUpResult)

public:
    // Shows the window for the levels of a reply; the second form is the developer mode's.
    void ShowLevelUpInfo(const List<LevelUpInfo>& infos);
    void ShowLevelUpInfo(const ResLevelUpInfo& info);

    // Called when the player is filled. There is nothing to prepare.
    void InitLevelUpResult() {}

    // The button that shares the new level, and its reward.
    OBSERVABLE(bool, IsShowOrrinShare, false)
    void SetOrrinShareRewardInfo(int32_t itemId, int32_t amount);
};
