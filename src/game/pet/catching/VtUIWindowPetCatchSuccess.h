// Shows the newly caught pet and the pet house. The pet can move in, walk with the player at once, or leave for the pet
// centre. Until the player decides, the pet waits, and a tap on any bush opens this window again.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDPet;
class VtObjectHandler;
class VtUIChildWidgetAlign;
class VtUILayoutDrawItem;
class VtUILayoutItem;
class VtUILayoutScrollView;
enum class eVtLayoutEvent : int32_t;

class VtUIWindowPetCatchSuccess final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetCatchSuccess)

public:
    // Opens the window for the caught pet. If no pet is caught, reports an error to the crash service.
    void ShowPetCatch();
    // Rebuild the list of the pets in the pet house, or refresh one pet in it.
    void UpdateScrollView();
    void UpdatePetInfo(const std::shared_ptr<CDPet>& pet);

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnHideAfter() override;

    void OnButton_ExpandPetInven();
    void OnButton_Together();
    void OnButton_SendCenter();
    void OnButton_TempPetInfo();

    // Set by the layout.
    Ref<VtUILayoutScrollView> m_petLayoutScroll;
    Ref<VtObjectHandler> m_petObjHandler;
    Ref<VtUIChildWidgetAlign> m_buttonsAlign;

private:
    void UpdateSlotExpend();
    void UpdateButtons();
    void OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem* item, VtUILayoutDrawItem* drawItem);
};
