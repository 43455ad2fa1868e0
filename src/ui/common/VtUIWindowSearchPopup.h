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
    // Searches for the word. If it is empty, this tells the player so, and the popup stays open.
    virtual void OnButtonSearch();

    void OnShowBefore() override;
    void OnShowActionFinish() override;

    std::string SearchKeyword() const;
    void SetSearchKeyword(const std::string& keyword);

    Ref<UIInput> UIInput_SearchKeyword;

protected:
    Callback<const std::string&> _callbackOnSearch;
};
