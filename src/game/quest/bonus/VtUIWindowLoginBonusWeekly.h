// The weekly login bonus, which a villager hands to the player.
#pragma once

#include "game/quest/bonus/VtUIWindowLoginBonus.h"

class VtObjectHandler;

class VtUIWindowLoginBonusWeekly final : public VtUIWindowLoginBonus {
    CLASS_TYPE(VtUIWindowLoginBonusWeekly)

public:
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Set by the layout.
    Ref<VtObjectHandler> m_ObjectHandlerPlayer, m_ObjectHandlerNpc;

private:
    void OnResultClosed() override;  // the avatar and the villager cheer
};
