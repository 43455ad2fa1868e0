// Asks for a word to search for and hands it to whoever opened the popup.
#pragma once

#include "ui/window/VtUIWindow.h"

class UIInput;

class VtUIWindowSearchPopup : public VtUIWindow {
    CLASS_TYPE(VtUIWindowSearchPopup)

public:
    virtual void ShowSearchPopup(Callback<const std::string&> callbackOnSearch);
    // Closes without searching.
    virtual void OnButtonClose();
    // Without a word the player is told so, and the popup stays.
    virtual void OnButtonSearch();

    std::string SearchKeyword() const;
    void SetSearchKeyword(const std::string& keyword);

    Ref<UIInput> UIInput_SearchKeyword;

protected:
    Callback<const std::string&> _callbackOnSearch;
};
