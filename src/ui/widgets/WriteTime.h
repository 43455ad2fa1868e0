// Shows on a label how long ago something was written, and updates the label every second. Without the updates, the
// times in a list could seem out of order.
#pragma once

#include <cstdint>

class Label;

// `writtenAt` is in Unix milliseconds. If the label already shows another time, the new time replaces it.
void ShowWriteTime(Label* label, int64_t writtenAt);
