// Asks for a search word and passes it to the caller.
#pragma once

#include "ui/window/VtUIWindow.h"

class UIInput;

class VtUIWindowSearchPopup : public VtUIWindow {
    CLASS_TYPE(VtUIWindowSearchPopup)

public:
    virtual void ShowSearchPopup(Callback<const std::string&> callbackOnSearch);
    // Closes without searching.
    virtual void OnButtonClose();
    // Passes the search word to the caller and closes the popup. If no word has been entered, shows a message, and the
    // popup stays open.
    virtual void OnButtonSearch();

    void OnShowBefore() override;
    void OnShowActionFinish() override;

    std::string SearchKeyword() const;
    void SetSearchKeyword(const std::string& keyword);

    Ref<UIInput> UIInput_SearchKeyword;

protected:
    Callback<const std::string&> _callbackOnSearch;
};
