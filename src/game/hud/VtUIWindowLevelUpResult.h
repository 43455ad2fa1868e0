// Shows the new level, its cash reward and what it unlocks. CDLevelUpResult opens this window. The HUD adds the cash
// only after the window has closed.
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
    // Prepare the window.
    void SetLevelUpResultWindow(const LevelUpInfo& info);  // also gives the player the new level
    void SetLevelUpResultWindow(const ResLevelUpInfo& info);
    // Shows the prepared window. Updates the shops and the guild's button, because they depend on the player's level.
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
    bool hasBeenSeen = false;  // true if the player closed the window, false if the game closed it
    bool isHiddenByCraft = false;
};
