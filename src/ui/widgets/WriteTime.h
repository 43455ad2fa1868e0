// Shows how long ago something was written, and keeps the label up to date. Otherwise, rows of a list that were drawn
// at different times would seem out of order.
#pragma once

#include <cstdint>

class Label;

// Takes Unix milliseconds. The label is kept up to date until it is given another time.
void ShowWriteTime(Label* label, int64_t writtenAt);
