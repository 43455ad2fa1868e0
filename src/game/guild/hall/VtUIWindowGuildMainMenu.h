// The buttons over the guild hall: one leads out, and each of the others opens a feature of the guild.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowGuildMainMenu final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildMainMenu)

public:
    void OnShowBefore() override;

    void OnButton_GuildOffice();
    void OnButton_GuildAssociationMember();
    void OnButton_GuildPostionBoard();
    void OnButton_GuildTimeLine();
    void OnButton_GuildInventory();
    void OnButton_GuildShop();
    void OnButton_GuildRanking();
    // Asks whether to go home or to the villa. If the player has no villa or no parked car, calls GoHome_OR_Square.
    void GoHome();
    void GoHome_OR_Square();
};

// The buttons at the top right of the screen in the guild hall. The window's template says which UI mode each button
// starts.
class VtUIWindowGuildhudGroupRT final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildhudGroupRT)
};
