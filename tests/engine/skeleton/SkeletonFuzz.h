#pragma once

#include <string_view>

// Reads a skeleton from the text and plays all its animations in every skin. Returns false if the text is invalid.
bool PlaySkeleton(std::string_view text);
