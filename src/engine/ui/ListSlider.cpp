/*
 * Shares touches between a slider and the list row around it: OnDragStart decides whether a drag
 * follows the bar, and isDragged keeps that decision for OnDrag until OnPress clears it.
 */
#include "engine/ui/ListSlider.h"

#include "engine/asset/Fields.h"

DESCRIBE_EMPTY(ListSlider, Slider)

void ListSlider::OnCreated() {
    Slider::OnCreated();
    if (!thumb || thumb == &GetNode()) return;
    TouchListener& listener = thumb->GetOrAdd<TouchListener>();
    listener.onDragStart.AddOnce({this, &ListSlider::OnDragStart});
    listener.onScroll.AddOnce({this, &ListSlider::OnScroll});
}

// Lifting the finger ends a drag. Putting it down does nothing, since the player may want to scroll the list.
void ListSlider::OnPress(bool pressed) {
    if (!pressed && std::exchange(isDragged, false)) Slider::OnPress(false);
}

void ListSlider::OnClick() {
    if (Touch::Current().dragging) return;
    // OnPress held back the press, so a tap delivers press and release together.
    Slider::OnPress(true);
    Slider::OnPress(false);
}

void ListSlider::OnDragStart() {
    TouchPoint& touch = Touch::Current();
    const glm::vec2 way = glm::abs(touch.totalDelta);
    // An exact diagonal counts as a drag of the list.
    isDragged = IsUpright() ? way.y > way.x : way.x > way.y;
    if (isDragged && touch.pressed == &GetNode()) return Slider::OnPress(true);
    // A drag along the bar that began on the thumb sets isDragged, but needs no row.
    Node* row = isDragged ? nullptr : FindRow();
    if (!row) return;
    touch.click = TouchPoint::Click::BasedOnDelta;
    touch.pressed = touch.dragged = row;
    Touch::Tell(*row, &TouchReceiver::OnPress, true);
}

void ListSlider::OnDrag(glm::vec2 delta) {
    if (isDragged) Slider::OnDrag(delta);
}

void ListSlider::OnScroll(float amount) {
    if (Node* row = FindRow()) Touch::Tell(*row, &TouchReceiver::OnScroll, amount);
}

Node* ListSlider::FindRow() const {
    // Starts at the parent, so the slider's own node isn't found; null if no ancestor has
    // receivers.
    Node* row = GetNode().GetParent();
    while (row && Touch::FindReceivers(*row).empty()) row = row->GetParent();
    return row;
}
