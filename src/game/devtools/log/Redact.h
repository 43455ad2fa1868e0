// Masks what a log line must not show: tokens, passwords, mail addresses, ids of people and what players write. Of a
// very long line only the beginning is kept.
#pragma once

#include <string>
#include <string_view>

std::string Redact(std::string_view line);
