// How long a page of the guide book stays open: the time left, with an alarm in the last day, or that it is over.
// Layouts take it from Book/Period.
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
