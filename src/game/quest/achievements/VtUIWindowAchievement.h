// The achievements and the titles that they have brought, on a tab each, with filters for their kinds. Rewards are
// claimed here, and titles put on. Both lists are rebuilt from CDAchievement whenever that changes.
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
    // Shows only achievements of this type. For Max, shows the collections.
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

    // Selects the tab of titles if the player has any: now if the window is open, otherwise when it opens.
    void ShowTitleNamesTab();
    // Opens the window and highlights an achievement.
    void SetAchieveShortCut(int32_t id, bool isRewarded);

    void UpdateAchieveList();  // if the window is shown
    // Shows which title is worn.
    void EventExecuteTitleButtonChange();
    void SetAchieveComplete(int32_t id);
    void SetUseAchieveTitle(int32_t id);  // 0 takes it off
    // Whether the achievement that this one requires has been claimed. True if it requires none.
    static bool CheckPrecedeAchieve(const CDAchievementInfo& info);

    void Refresh();  // called by the filters
    void OnClickGoogleAchievementList();

    // Set by the layout.
    Ref<VtUILayoutScrollView> AchieveScrollView, AchieveTitleScrollView;
    Ref<Label> Label_Cnt_Gold, Label_Cnt_Silver, Label_Cnt_Bronze;
    Ref<Toggle> Toggle_Achievement, Toggle_TitleNames;
    Ref<Node> NoneLeft, Sprite_NoAchieve;  // NoneLeft: no achievements to show. Sprite_NoAchieve: no titles.
    Ref<Node> Btn_Google;
    VtAchievementFilter Filter_Achievement, Filter_Title;

private:
    bool HidesReward() const;

    bool showTitleTabFirst = false;
    int32_t focusAchieveId = 0;                       // the achievement to highlight; 0 for none
    bool isFilteredForFocus = false;                  // SetAchieveShortCut has set the filters, not the player
    std::array<std::array<bool, 4>, 2> shownKinds{};  // the filters' ShownKinds() when the lists were last filled
};
