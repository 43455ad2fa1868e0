// The text of scripts. Each line consists of words separated by blanks. Blanks in quotes don't end a word. A { begins
// JSON that goes to the end of the line. A # that stands alone begins a comment. For invalid text, the functions throw
// a ScriptFailure.
#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "data/text/VtLanguage.h"

// Thrown when a step of a script fails or can't be read.
struct ScriptFailure : std::runtime_error {
    using std::runtime_error::runtime_error;
};

namespace ScriptWords {

std::vector<std::string> Read(std::string_view line);
// Adds the quotes and escapes that a word needs in a script.
std::string Quote(const std::string& word);

std::vector<std::string_view> Split(std::string_view text, char separator);
int32_t ToInt(std::string_view word);
// Reads a number that is not negative.
double ToAmount(std::string_view word);
// Reads a size in pixels, such as "1080x2400".
glm::ivec2 ToScreenSize(std::string_view word);
VtLanguage::eDefine ToLanguage(const std::string& word);

}  // namespace ScriptWords
