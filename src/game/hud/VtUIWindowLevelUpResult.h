// Shows the new level, the cash reward, and the things that the level unlocks. The player gets the cash at once, but
// the HUD counts the cash after the window has closed. CDLevelUpResult opens the window.
#pragma once

#include "generated/net/feeds.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Sprite;
class UIWidget;
class VtObjectHandler;
class VtUILayoutScrollView;
struct LevelUpInfo;
struct ResLevelUpInfo;

class VtUIWindowLevelUpResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowLevelUpResult)

public:
    // Prepares the window. The function for the game server's LevelUpInfo also gives the player the new level.
    void SetLevelUpResultWindow(const LevelUpInfo& info);
    void SetLevelUpResultWindow(const ResLevelUpInfo& info);
    // Shows the prepared window, and updates the shops and the guild's button for the new level.
    void ShowLevelUpResultWindow();
    static Routine Task_ShowLevelUpResultWindow();

    void OnShowAfter() override;
    void OnHideActionStart() override;
    void OnHideAfter() override;

    void OnButton_CloseLevelUpResultWindow();
    void OnButton_Share();
    void OnButton_ShareOrrinFeed();

    // Set by the layout.
    Ref<VtObjectHandler> m_ObjectHandler;  // the player's avatar
    Ref<VtUILayoutScrollView> OpenContentsLayout;
    Ref<Sprite> RewardIcon, TitleSprite;
    List<Ref<UIWidget>> ContentsWidgets;  // shown when the new level unlocks something
    Ref<UIWidget> NoContentsWidget;       // shown when the new level unlocks nothing
    Ref<Label> m_txtLevel, m_txtReward;

private:
    void SetOpenContents();
    void UpdateOpenContentsLayout();
    void SetAnimation();
    void UpdateLabels();

    std::vector<ContentInfo> OpenContents;
    bool hasBeenSeen = false;  // true if the player has closed the window, false if the game has
    bool isHiddenByCraft = false;
};
