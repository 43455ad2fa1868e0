// Shows how much longer a page of the guide book stays open, with an alarm on the last day, or that it has closed. Its
// layout is Book/Period.
#pragma once

#include "engine/base/Date.h"
#include "engine/scene/Component.h"

class Label;

class VtUIBookPeriod final : public Component {
    CLASS_TYPE(VtUIBookPeriod)

public:
    // Sets when the page closes. Without an end, nothing is shown.
    void SetEnd(std::optional<Date> end);

    // Set by the layout.
    Ref<Node> Counting, Alarm, Closed;
    Ref<Label> Time;

private:
    void OnFrame() override { Update(); }
    void Update();

    std::optional<Date> endDate;
};
