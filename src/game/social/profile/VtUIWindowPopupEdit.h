// Edits the player's gender and birthday, and whether others see the birthday. The date is chosen on three wheels.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;

enum class eGender : int32_t { None = 0, Male = 1, FeMale = 2 };
ENUM_TYPE(eGender)

class VtUIWindowPopupEdit final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupEdit)

public:
    static constexpr int32_t YEAR_DEPTH = 150;          // the list of birth years goes back this many years
    static constexpr int32_t DEFAULT_BEFORE_YEAR = 25;  // how many years ago the preselected birth year is

    // Set by the layout.
    Ref<VtUILayoutScrollView> YearLayout, MonthLayout, DayLayout;
    Ref<Node> m_ShowBirthDayWidget;                                               // seen while the birthday is hidden
    List<Ref<Node>> m_SelectBgWidget;                                             // seen while the birthday is public
    Ref<Node> m_maleToggledObject, m_femaleToggledObject, m_genderToggledObject;  // the last one is for eGender::None

    void ShowProfileEditWindow();
    void UpdateGenderTabByType(eGender GenderType);

    void OnShowAfter() override;
    void OnHideAfter() override;

    void OnButton_ChangeShowBirthday();
    void OnButton_Edit();
    void OnButton_Close();

private:
    void UpdateGenderObjects();
    void UpdateBirthdayWidgets();
    void FillWheels();

    eGender m_CurrentGender = eGender::None;
    bool OrignShowBirthday = false;  // whether others could see the birthday before the edit
};

// A component on each of the tabs with which the player chooses a gender.
class VtUIEditGenderHandler final : public Component {
    CLASS_TYPE(VtUIEditGenderHandler)

public:
    eGender m_TabType = eGender::None;
    void UpdateTabByType();
};
