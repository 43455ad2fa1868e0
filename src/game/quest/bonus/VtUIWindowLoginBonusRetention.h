// The login bonus of returning players. The player can also open it from the HUD, to see the coming rewards.
#pragma once

#include "game/quest/bonus/VtUIWindowLoginBonus.h"

class VtObjectHandler;

class VtUIWindowLoginBonusRetention final : public VtUIWindowLoginBonus {
    CLASS_TYPE(VtUIWindowLoginBonusRetention)

public:
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    // Set by the layout. m_ObjectHandlerNpc shows the villager who greets the player.
    Ref<VtObjectHandler> m_ObjectHandlerNpc;
    Ref<Label> m_RemainTime;
};
