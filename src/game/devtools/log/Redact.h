// Masks the secrets in a log line: tokens, passwords, mail addresses, ids of people, and texts that players write. Also
// cuts off the end of a very long line.
#pragma once

#include <string>
#include <string_view>

std::string Redact(std::string_view line);
