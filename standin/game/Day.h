// The server's day, which begins at the daily reset. Times are Unix milliseconds.
#pragma once

#include <cstdint>

class Date;

int64_t StartOfDay(Date now);
int64_t NextDay(Date now);
