/*
 * Adds a reform grade to the bag's filter and keeps the slider within the grade that the caller
 * allows. Opening the popup stores the callback and the limit, then runs the slider's handler,
 * which corrects the position and colors the labels.
 */
#include "game/craft/reform/VtUIWindowGuildReformFilterPopup.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "ui/widgets/SliderCount.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowGuildReformFilterPopup, VtUIWindowInventoryFilterPopup, FIELD(reformGradeSlider), FIELD(gradeLabels),
         FIELD(ValidColor), FIELD(InvalidColor), FIELD(SelectedColor))
HANDLERS(VtUIWindowGuildReformFilterPopup, HANDLER(OnSliderValueChange))
DESCRIBE_EMPTY(VtUIGuildReformFilterHandler, VtUIInventoryFilterHandler)

void VtUIWindowGuildReformFilterPopup::ShowGuildReformFilterPopup(Callback<const VtReformFlagFilterInfo&> callback,
                                                                  int32_t maxGrade) {
    onFilter = std::move(callback);
    maxReformGrade = std::max(maxGrade, 0);
    // The slider may still stand where it was left under a higher limit, so it is checked before
    // the window shows.
    OnSliderValueChange();
    ShowWindow();
}

int32_t VtUIWindowGuildReformFilterPopup::SelectedReformGrade() const { return ReadSlider(reformGradeSlider.Get(), 0); }

void VtUIWindowGuildReformFilterPopup::ResetFilter() {
    VtUIWindowInventoryFilterPopup::ResetFilter();
    if (reformGradeSlider) reformGradeSlider->SetValue(0);
}

void VtUIWindowGuildReformFilterPopup::OnSliderValueChange() {
    if (SelectedReformGrade() > maxReformGrade)
        MoveSlider(reformGradeSlider.Get(), maxReformGrade, 0, reformGradeSlider->numberOfSteps - 1);
    // Read again, because the slider may just have been moved back. With a limit of 3 and grade 2
    // selected, label 2 gets SelectedColor, labels 0, 1 and 3 ValidColor, and label 4
    // InvalidColor.
    const int32_t selected = SelectedReformGrade();
    for (int32_t grade = 0; grade < int32_t(gradeLabels.size()); ++grade)
        VtUtil::SetLabelColor(gradeLabels[size_t(grade)].Get(), grade == selected         ? SelectedColor
                                                                : grade <= maxReformGrade ? ValidColor
                                                                                          : InvalidColor);
}
