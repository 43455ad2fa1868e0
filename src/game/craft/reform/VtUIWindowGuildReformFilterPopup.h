// The filter of VtUIWindowGuildReformSelect: the options of the bag's filter, and a slider for the grade.
#pragma once

#include "game/items/VtUIWindowInventoryFilterPopup.h"

class Label;
class Slider;

class VtReformFlagFilterInfo final : public VtInventoryFlagFilterInfo {
public:
    VtReformFlagFilterInfo(eInventoryFilterFlag flags, int32_t grade)
        : VtInventoryFlagFilterInfo(flags), ReformGrade(grade) {}
    int32_t ReformGrade;  // the grade after the reform; 0 for any
};

class VtUIWindowGuildReformFilterPopup final : public VtUIWindowInventoryFilterPopup {
    CLASS_TYPE(VtUIWindowGuildReformFilterPopup)

public:
    // The slider stops at maxGrade.
    void ShowGuildReformFilterPopup(Callback<const VtReformFlagFilterInfo&> callback, int32_t maxGrade);
    int32_t SelectedReformGrade() const;
    void ResetFilter() override;

    void OnSliderValueChange();

    // Set by the layout. The slider has one step and one label for each grade, starting with grade 0.
    Ref<Slider> reformGradeSlider;
    List<Ref<Label>> gradeLabels;
    Color ValidColor{1}, InvalidColor{1}, SelectedColor{1};

private:
    void ApplyFilter() const override { onFilter({InventoryFilterOption(), SelectedReformGrade()}); }

    Callback<const VtReformFlagFilterInfo&> onFilter;
    int32_t maxReformGrade = 5;
};

// A button for one option of the popup. It works like a button of the bag's filter.
class VtUIGuildReformFilterHandler final : public VtUIInventoryFilterHandler {
    CLASS_TYPE(VtUIGuildReformFilterHandler)
};
