// Shows how long ago something was written, and keeps the label up to date: rows of a list are drawn at different
// times, and a later entry must not seem older than the one before it.
#pragma once

#include <cstdint>

class Label;

// Takes Unix milliseconds. The label is kept up to date until it is given another time.
void ShowWriteTime(Label* label, int64_t writtenAt);
