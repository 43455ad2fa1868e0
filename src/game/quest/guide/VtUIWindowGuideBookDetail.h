// Shows a page of the guide book: a villager, or a collection with its items. Each page also has rewards for
// achievements, and buttons to the previous and the next page.
#pragma once

#include "game/quest/guide/CDGuideBookData.h"
#include "ui/window/VtUIWindow.h"

class Label;
class ProgressBar;
class VtObjectHandler;
class VtUIBookPeriod;
class VtUIItemIcon;
class VtUILayoutScrollView;

class VtUIWindowGuideBookDetail final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuideBookDetail)

public:
    // Shows a page, and opens the window if it is closed.
    void SetData(int32_t bookId);
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Called when the player's collected items have been loaded.
    void RefreshCollection();
    // Called when the reward of one of the page's achievements has been claimed.
    void RefreshRewardView(int32_t achieveId);

    void OnClick_Prev() { Turn(-1); }
    void OnClick_Next() { Turn(1); }
    void OnClick_VisitNPC();

    // Set by the layout.
    Ref<Node> NpcPage, CollectionPage;
    Ref<Label> NameLabel, DescLabel, PageLabel;
    Ref<VtUIBookPeriod> Period;
    Ref<Node> RewardGroup;
    Ref<VtUILayoutScrollView> RewardScrollView;
    Ref<VtObjectHandler> m_NPCHandler;
    Ref<Node> LikeGroup, VisitButton;
    Ref<Label> LevelLabel, TitleLabel, LikeLabel;
    Ref<ProgressBar> LikeBar;
    Ref<VtUIItemIcon> ItemIcon;
    Ref<Node> CompleteIcon;
    Ref<ProgressBar> CollectionGauge;
    Ref<Label> CollectionLabel;
    Ref<VtUILayoutScrollView> ItemScrollView;

private:
    void ShowNpc(const CDGuideBookData& page);
    void ShowCollection(const CDGuideBookData& page, bool keepPosition);
    void UpdateRewards();
    void Turn(int step);
    // All pages of the same kind as the open one.
    const GuideBookPages& ListPages() const;

    std::shared_ptr<CDGuideBookData> current;
    int32_t lastBookId = 0;
};
