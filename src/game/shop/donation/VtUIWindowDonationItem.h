// The donation machine, which is part of the guild office's window. The player puts in items and gets badges for them.
#pragma once

#include "engine/ui/Binding.h"

class Slider;
class VtUIItemIcon;
class VtUIMessageBox;

class VtUIWindowDonationItem final : public ContextHolder {
    CLASS_TYPE(VtUIWindowDonationItem)

public:
    // Shows the chosen item and count.
    void UpdateExchangeItem();

    void OnButton_SelectItem();
    void OnSlider_Increase() { AddCount(1); }
    void OnSlider_Decrease() { AddCount(-1); }
    void OnSlider_ValueChanged();
    void OnButton_DonateItem();
    // Tells the player how many badges the guild has given for the donation.
    void ShowReceipt(int32_t badges);

    // Set by the layout.
    Ref<VtUIItemIcon> m_ExchangeItem;
    Ref<Slider> m_CountSlider;

protected:
    // These clear the chosen item, so the donation machine is always empty when it appears.
    void OnEnabled() override;
    void OnDisabled() override;
    // When the game pauses, closes the message boxes that were opened from here.
    void OnPause(bool paused) override;

private:
    void AddCount(int32_t pieces);
    void UpdateSlider();

    Ref<VtUIMessageBox> m_msgbox, m_msgconfirmdonatebox;
};
