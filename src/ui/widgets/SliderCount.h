// A slider that chooses a whole number, such as a count or a price. It has one step for each number of the range.
#pragma once

#include <algorithm>
#include <cmath>

#include "engine/ui/Slider.h"

// Returns the chosen number, or `minimum` if the slider is null.
inline int32_t ReadSlider(const Slider* slider, int32_t minimum = 1) {
    if (!slider || slider->numberOfSteps < 2) return minimum;
    return minimum + int32_t(std::lround(double(slider->GetValue()) * (slider->numberOfSteps - 1)));
}

// Sets the range and moves the thumb to a number, without calling the listeners. If there is only one number, the
// thumb stands at the end.
inline void MoveSlider(Slider* slider, int32_t number, int32_t minimum, int32_t maximum) {
    if (!slider) return;
    slider->numberOfSteps = maximum - minimum + 1;
    slider->Set(maximum > minimum ? float(number - minimum) / float(maximum - minimum) : minimum == maximum, false);
}
