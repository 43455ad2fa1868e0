#pragma once

#include <string_view>

// Reads a text as a skeleton and plays every animation of it in every skin. False when the reader refuses it.
bool PlaySkeleton(std::string_view text);
