// A slider in a list's row. Only a tap or a drag along the bar moves it; any other drag scrolls the list.
#pragma once

#include "engine/ui/Slider.h"

class ListSlider final : public Slider {
    CLASS_TYPE(ListSlider)

public:
    void OnPress(bool pressed) override;
    void OnClick() override;
    void OnDragStart() override;
    void OnDrag(glm::vec2 delta) override;
    void OnScroll(float amount) override;

protected:
    void OnCreated() override;

private:
    // Returns the list's row that contains this slider.
    Node* FindRow() const;

    bool isDragged = false;
};
