/*
 * Lets the player edit gender and birthday, and sends both in one request from OnButton_Edit.
 * ShowProfileEditWindow copies the current gender and visibility, OnShowAfter fills the wheels,
 * and the gender tabs report through UpdateGenderTabByType. The chosen gender waits in
 * m_CurrentGender, but the visibility is switched directly in the local profile, so OnButton_Close
 * has to put the old value back.
 */
#include "game/social/profile/VtUIWindowPopupEdit.h"

#include "core/tasks/VtTask.h"
#include "core/text/ReadNumber.h"
#include "core/time/VtTimeSystem.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/profile/VtRequestProfile.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/layout/ListRows.h"
#include "ui/layout/VtUILayoutSlots.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

ENUM_VALUES(eGender, {"None", 0}, {"Male", 1}, {"FeMale", 2})
DESCRIBE(VtUIWindowPopupEdit, VtUIWindow, FIELD(YearLayout), FIELD(MonthLayout), FIELD(DayLayout),
         FIELD(m_ShowBirthDayWidget), FIELD(m_SelectBgWidget), FIELD(m_maleToggledObject), FIELD(m_femaleToggledObject),
         FIELD(m_genderToggledObject))
HANDLERS(VtUIWindowPopupEdit, HANDLER(OnButton_ChangeShowBirthday), HANDLER(OnButton_Edit), HANDLER(OnButton_Close))
DESCRIBE(VtUIEditGenderHandler, Component, FIELD(m_TabType))
HANDLERS(VtUIEditGenderHandler, HANDLER(UpdateTabByType))

namespace {

using Wheel = VtUILayoutScrollView;
using Row = VtUILayoutTextSlot::TextData;

// Fills a wheel. Two empty rows at either end let the first and the last number come to the middle.
void Fill(Wheel* wheel, int32_t from, int32_t to, int32_t chosen) {
    // The months, for example, become two empty texts, 1 to 12 and two more empty texts, 16 rows
    // in all.
    std::vector<std::string> texts(2);
    for (int32_t number = from; number <= to; ++number) texts.push_back(std::to_string(number));
    texts.resize(texts.size() + 2);
    FillList<Row>(wheel, false, texts);
    // The number is compared as text, so an empty row at the ends can't match.
    ScrollToFirst<Row>(wheel, [wanted = std::to_string(chosen)](const Row& row) { return row.Text == wanted; });
}

// The number in the middle of a wheel, or 0.
int32_t ReadWheel(Wheel* wheel) {
    // A missing wheel, an empty middle and a text that gives no number all end as 0, which
    // MakeDate turns down.
    const VtUILayoutTextSlot* slot = wheel ? wheel->GetCenterLayoutItem<VtUILayoutTextSlot>() : nullptr;
    const Row* row = slot ? slot->GetDrawData<Row>() : nullptr;
    return row ? ReadNumber<int32_t>(row->Text).value_or(0) : 0;
}

std::optional<Date> MakeDate(int32_t year, int32_t month, int32_t day) {
    // The day wheel runs to 31 in every month, so impossible dates do arrive here: 30 February
    // fails ok(), and 29 February passes only in a leap year. The calendar accepts year 0, so that
    // one needs its own test.
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(uint32_t(month)),
                                           std::chrono::day(uint32_t(day))};
    return year > 0 && date.ok() ? std::optional(Date(year, month, day)) : std::nullopt;
}

}  // namespace

void VtUIWindowPopupEdit::ShowProfileEditWindow() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    m_CurrentGender = eGender(me->Profile->Gender());
    OrignShowBirthday = me->Profile->ShowBirthday();
    UpdateGenderObjects();
    ShowWindow();
}

// Fills the birthday's wheels here, because they can't scroll until the window is shown.
void VtUIWindowPopupEdit::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    UpdateBirthdayWidgets();
    FillWheels();
}

void VtUIWindowPopupEdit::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // FillWheels builds the rows again at the next showing.
    for (const auto& wheel : {YearLayout, MonthLayout, DayLayout})
        if (wheel) wheel->ClearLayout();
}

void VtUIWindowPopupEdit::UpdateGenderTabByType(eGender GenderType) {
    m_CurrentGender = GenderType;
    UpdateGenderObjects();
}

void VtUIWindowPopupEdit::UpdateGenderObjects() {
    // One of the three is on for each named gender. Another number from the profile would leave
    // all of them off.
    VtUtil::SetActive(m_maleToggledObject.Get(), m_CurrentGender == eGender::Male);
    VtUtil::SetActive(m_femaleToggledObject.Get(), m_CurrentGender == eGender::FeMale);
    VtUtil::SetActive(m_genderToggledObject.Get(), m_CurrentGender == eGender::None);
}

void VtUIWindowPopupEdit::UpdateBirthdayWidgets() {
    // Without a user the birthday counts as hidden.
    const CDUser* me = CDUser::Mine();
    const bool isShown = me && me->Profile->ShowBirthday();
    VtUtil::SetActive(m_ShowBirthDayWidget.Get(), !isShown);
    for (const Ref<Node>& widget : m_SelectBgWidget) VtUtil::SetActive(widget.Get(), isShown);
}

// If the birthday is hidden and is 1 January 1970, the player never entered it. The wheels then show a default date.
void VtUIWindowPopupEdit::FillWheels() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    const int32_t thisYear = VtTimeSystem::UtcNow().Year();
    const Date entered = me->Profile->Birthday;
    // Both conditions must hold. If this year is 2025, the year wheel starts at 1875, so a
    // birthday in 1860 would have no row to scroll to and the wheels show 1 January 2000 instead.
    // A public birthday of 1 January 1970 counts as entered.
    const bool isEntered =
        (me->Profile->ShowBirthday() || entered.ToUnixMilliseconds() != 0) && entered.Year() >= thisYear - YEAR_DEPTH;
    const Date birthday = isEntered ? entered : Date(thisYear - DEFAULT_BEFORE_YEAR, 1, 1);
    Fill(YearLayout.Get(), thisYear - YEAR_DEPTH, thisYear, birthday.Year());
    Fill(MonthLayout.Get(), 1, 12, birthday.Month());
    Fill(DayLayout.Get(), 1, 31, birthday.Day());
}

void VtUIWindowPopupEdit::OnButton_ChangeShowBirthday() {
    CDUser* me = CDUser::Mine();
    if (!me) return;
    // Changes only the local profile. The new value goes out with OnButton_Edit.
    me->Profile->SetShowBirthday(!me->Profile->ShowBirthday());
    UpdateBirthdayWidgets();
}

// Sends what the player has changed. A hidden birthday stays as it is.
void VtUIWindowPopupEdit::OnButton_Edit() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    const bool isShown = me->Profile->ShowBirthday();
    // The hidden branch always holds a date, so only a public birthday read from the wheels can
    // lead to the error message.
    const std::optional<Date> date =
        isShown ? MakeDate(ReadWheel(YearLayout.Get()), ReadWheel(MonthLayout.Get()), ReadWheel(DayLayout.Get()))
                : std::optional(me->Profile->Birthday);
    if (date)
        VtTask::Request(VtRequest::_Edit_Info(int32_t(m_CurrentGender), *date, isShown));
    else
        VtString::MsgBox(Ref_MessageBox::Profile_Birthday_Error);
}

void VtUIWindowPopupEdit::OnButton_Close() {
    // Without this, a switch that the player then abandoned would stay in the local profile.
    if (CDUser* me = CDUser::Mine()) me->Profile->SetShowBirthday(OrignShowBirthday);
    CloseWindow();
}

void VtUIEditGenderHandler::UpdateTabByType() {
    // The tab has no link to the window, so it looks it up. Nothing happens if the editor isn't
    // shown.
    if (VtUIWindowPopupEdit* editor = VtUIMode::WindowProfileEdit().IfShown()) editor->UpdateGenderTabByType(m_TabType);
}
