// Lists guilds to join: the server's recommendations, or the results of a search by name. The button in a guild's row
// (VtUILayoutGuildJoinSlot) sends an application. From a certain level on, the player can also create a guild.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;
class ProgressBar;
class UIInput;
class VtObjectHandler;
class VtUILayoutScrollView;
class VtUIMessageBox;

class VtUIWindowGuildJoin final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildJoin)

public:
    // Opens the window in the UI mode Guild_Unentered.
    void OnShowWindow();

    // Shows the previous list of guilds. If it is empty or lacks the guild that the player applied to, requests a new
    // list.
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Lists the guilds of CDGuildJoin anew.
    void UpdateLayoutScrollView();
    // Updates the buttons in a guild's row. If guildId is empty, updates the buttons in all rows.
    void UpdateSlotState(const Text& guildId);
    void SetMaxMemberGuild(const Text& guildId);
    // Shows the player's level, name, contribution and looks.
    void UpdateMyBaseInfo();

    void RequestJoinGuild(const Text& guildId);
    // Asks the player to confirm, and then withdraws the application.
    void CancelJoinGuild();

    void OnButton_BuildGuild();
    void OnButton_SearchGuild();
    void OnButton_RefreshGuildList();

    // Set by the layout.
    Ref<Label> m_LevelLabel, m_NickNameLabel, m_ContributionLabel;
    Ref<UIInput> m_SearchInput;
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<ProgressBar> m_StockProgressbar;
    Ref<VtUISubState> StockSubState;
    Ref<VtUILayoutScrollView> GuildLayoutScrollView;
    Ref<Node> m_EmptyWidget;  // shown while the list is empty

private:
    // Shows a progress bar for half a minute, and then requests new recommendations from the server.
    Routine _UpdateStockProcess();
    void SetStockSubState(bool active);

    Ref<VtUIMessageBox> m_msgBox;
};
