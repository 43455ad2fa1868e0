// A window with two tabs. On the first tab, the player claims rewards for achievements. On the second tab, the player
// chooses a title to wear. UpdateAchieveList fills both tabs when CDAchievement changes.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;
class Toggle;
class VtUILayoutScrollView;
enum class Type_AchieveFilterType : int32_t;
struct CDAchievementInfo;

// Which kinds of achievements a tab shows.
struct VtAchievementFilter {
    std::array<bool, 4> ShownKinds() const;  // in the order of Type_AchieveFilterType
    bool CheckFilter(Type_AchieveFilterType type) const;
    // Shows only achievements of this type. If `type` is Max, shows the collections.
    void SetShortCut(Type_AchieveFilterType type);
    void ShowAll();

    Ref<Toggle> Btn_Toggle_Quest, Btn_Toggle_NPC, Btn_Toggle_Collection, Btn_Toggle_Mission;
    RECORD_TYPE(VtAchievementFilter)
};

class VtUIWindowAchievement final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowAchievement)

public:
    void OnShowAfter() override;
    void OnHideBefore() override;

    // If the player has titles, selects the titles' tab. If the window is closed, this happens when the window opens.
    void ShowTitleNamesTab();
    // Opens the window and highlights an achievement.
    void SetAchieveShortCut(int32_t id, bool isRewarded);

    void UpdateAchieveList();  // does nothing while the window is hidden
    // Shows which title is worn.
    void EventExecuteTitleButtonChange();
    void SetAchieveComplete(int32_t id);
    void SetUseAchieveTitle(int32_t id);  // 0 to wear no title
    // Some achievements require an earlier one. Returns false if the player hasn't claimed the earlier one yet.
    static bool CheckPrecedeAchieve(const CDAchievementInfo& info);

    void Refresh();  // called by the filters
    void OnClickGoogleAchievementList();

    // Set by the layout.
    Ref<VtUILayoutScrollView> AchieveScrollView, AchieveTitleScrollView;
    Ref<Label> Label_Cnt_Gold, Label_Cnt_Silver, Label_Cnt_Bronze;
    Ref<Toggle> Toggle_Achievement, Toggle_TitleNames;
    Ref<Node> NoneLeft, Sprite_NoAchieve;  // shown if there are no achievements or no titles, respectively
    Ref<Node> Btn_Google;
    VtAchievementFilter Filter_Achievement, Filter_Title;

private:
    bool HidesReward() const;

    bool showTitleTabFirst = false;
    int32_t focusAchieveId = 0;                       // the achievement to highlight; 0 for none
    bool isFilteredForFocus = false;                  // the filters come from SetAchieveShortCut, not from the player
    std::array<std::array<bool, 4>, 2> shownKinds{};  // the filters' ShownKinds() when the lists were last filled
};
