// Shows how long a page of the guide book is still available, or that its time is over. On the last day, an alarm sign
// appears. The layout is Book/Period.
#pragma once

#include "engine/base/Date.h"
#include "engine/scene/Component.h"

class Label;

class VtUIBookPeriod final : public Component {
    CLASS_TYPE(VtUIBookPeriod)

public:
    // Sets the time at which the page stops being available. Without such a time, nothing is shown.
    void SetEnd(std::optional<Date> end);

    // Set by the layout.
    Ref<Node> Counting, Alarm, Closed;
    Ref<Label> Time;

private:
    void OnFrame() override { Update(); }
    void Update();

    std::optional<Date> endDate;
};
