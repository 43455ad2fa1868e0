// A small window below the perfume slots of the top bar. It shows the buffs and the remaining time of a perfume. A
// button removes the perfume. A tap or a drag outside the window closes it.
#pragma once

#include "ui/window/VtUIWindow.h"

class Toggle;
class VtUILayoutScrollView;
class VtUIMessageBox;

class VtUIWindowPerfumeRemove final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPerfumeRemove)

public:
    // Opens the window for a slot. Does nothing if the slot is empty.
    void SetInfo(int32_t slotIndex);

    void OnAwakeUI() override;
    void OnShowActionFinish() override;
    void OnUpdateUI() override;
    void OnHideActionStart() override;

    void OnRemoveBtn();
    void OnCloseEvent();

    // Set by the layout.
    List<Ref<Toggle>> SlotToggles;
    Ref<VtUILayoutScrollView> LayoutScroll;

private:
    void SetBuffListInfo(int32_t slotIndex);
    void OnClickEvent(Node& touched);
    void OnDragEvent(Node& touched, glm::vec2) { OnClickEvent(touched); }

    Ref<VtUIMessageBox> question;  // asks whether to take the perfume off
};
