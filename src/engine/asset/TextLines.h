// One line of an indented text. Its children are the lines below it that are indented two more spaces.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct TextLine {
    int number = 0;
    std::string word;  // the first word, unquoted
    std::string rest;  // the rest of the line as written, without its comment
    std::vector<TextLine> below;
};

namespace TextLines {

using Report = std::function<void(int line, const std::string& problem)>;

// Parses an indented text. Unreadable lines are reported and skipped, along with their children.
std::vector<TextLine> Parse(std::string_view text, const Report& report);
// Takes the first word off a text: "a b" gives "a" and leaves "b". False for an unterminated quote.
bool TakeWord(std::string_view& text, std::string& word);
// Splits the text at each separator outside quotes.
std::vector<std::string_view> Split(std::string_view text, char separator = ',');
// Removes the quotes and resolves the escapes \n \t \" and \\. Unquoted text is kept as it is. False if a quoted
// text doesn't end with its closing quote.
bool Unquote(std::string_view text, std::string& plain);

}  // namespace TextLines
