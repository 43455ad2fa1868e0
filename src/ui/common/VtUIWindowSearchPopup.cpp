/*
 * Lets the player enter a search word and hands it to the callback given to ShowSearchPopup. Each
 * call replaces the previous callback. The text field may be missing from the layout, so each
 * access checks it first.
 */
#include "ui/common/VtUIWindowSearchPopup.h"

#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/UIInput.h"
#include "generated/data/DBC_MessageBox.h"
#include "generated/enums/Ref_MessageBox.h"

DESCRIBE(VtUIWindowSearchPopup, VtUIWindow, FIELD(UIInput_SearchKeyword))
HANDLERS(VtUIWindowSearchPopup, HANDLER(OnButtonClose), HANDLER(OnButtonSearch))

void VtUIWindowSearchPopup::ShowSearchPopup(Callback<const std::string&> callbackOnSearch) {
    _callbackOnSearch = std::move(callbackOnSearch);
    ShowWindow();
}

// Clears the text field, because the last search may have been in another list.
void VtUIWindowSearchPopup::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetSearchKeyword({});
}

// Selects the text field, so that the player can type at once.
void VtUIWindowSearchPopup::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    if (UIInput_SearchKeyword) UIInput_SearchKeyword->Select(true);
}

// Returns the text as typed. OnButtonSearch trims it, so a word of only spaces counts as empty.
std::string VtUIWindowSearchPopup::SearchKeyword() const {
    return UIInput_SearchKeyword ? UIInput_SearchKeyword->GetValue() : std::string();
}
void VtUIWindowSearchPopup::SetSearchKeyword(const std::string& keyword) {
    if (UIInput_SearchKeyword) UIInput_SearchKeyword->SetValue(keyword);
}

void VtUIWindowSearchPopup::OnButtonClose() { CloseWindow(); }

void VtUIWindowSearchPopup::OnButtonSearch() {
    if (UIInput_SearchKeyword) {
        const std::string keyword = VtUtil::Trim(SearchKeyword());
        if (keyword.empty()) {
            // Without an entry for this message in the message box table, a toast with a fixed
            // text appears instead.
            if (DBC_MessageBox::GetData(Ref_MessageBox::Search_Keyword_Empty, false))
                VtString::MsgBox(Ref_MessageBox::Search_Keyword_Empty);
            else
                VtString::Notice("검색할 키워드를 입력해주세요!");
            return;
        }
        // The callback runs while the popup is still open. Without a text field, the popup closes
        // and the callback isn't called.
        _callbackOnSearch(keyword);
    }
    CloseWindow();
}
