// Celebrates a new level: shows its number, the cash reward and what it unlocks. The player gets the cash at once; the
// HUD shows it when the window has closed and the icon has landed. CDLevelUpResult has the ways to show the window.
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
    // Prepares the window. A LevelUpInfo comes from the game server and is also applied to the player.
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
    bool hasBeenSeen = false;  // set when the player closes the window, not when the game does
    bool isHiddenByCraft = false;
};
