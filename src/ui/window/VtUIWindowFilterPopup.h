// The base of popups in which the player chooses what a list shows. T is the enumeration of the choices, as flags:
//
//     class VtUIWindowInventoryFilterPopup final : public VtUIWindowFilterPopup<eInventoryFilterFlag> { ... };
//     DESCRIBE(VtUIWindowInventoryFilterPopup, VtUIWindowFilterPopupBase, ...)
#pragma once

#include "core/state/VtFlagFilterInfo.h"
#include "ui/window/VtUIWindow.h"

class VtUIFilterHandler;

class VtUIWindowFilterPopupBase : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFilterPopupBase)

public:
    bool isResetOnShow = false;  // if false, the popup keeps the last choice

    virtual void SelectFilter(int filter) = 0;
    virtual void ResetFilter() = 0;
    // The flags that stay chosen when the player chooses `filter`. All other flags are cleared.
    virtual int GetResetMaskOption(int filter) = 0;
    virtual void OnChangedFilter() = 0;
    void OnButtonCommit();
    // Resets the filter and applies it. The popup stays open.
    void OnButtonReset();
    void OnButtonClose() { CloseWindow(); }

    void OnAwakeUI() override;
    void OnShowBefore() override;

protected:
    // Passes the chosen filter to whoever has opened the popup.
    virtual void ApplyFilter() const = 0;

    std::vector<Ref<VtUIFilterHandler>> _filterHandlers;  // the buttons
    int _selectedFilterValue = 0;
};

template <class T>
class VtUIWindowFilterPopup : public VtUIWindowFilterPopupBase {
public:
    using CallbackOnFilter = std::function<void(const VtFlagFilterInfo<T>&)>;
    // Shows the popup; the callback gets what the player has chosen.
    void ShowFilterPopup(CallbackOnFilter callback) {
        _callbackOnFilter = std::move(callback);
        ShowWindow();
    }

protected:
    CallbackOnFilter _callbackOnFilter;
};
