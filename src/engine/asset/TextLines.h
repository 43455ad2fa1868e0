// A text of one thing a line, in which what belongs to a line stands below it, two spaces further in.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

struct TextLine {
    int number = 0;
    std::string word;  // the first word; quotes around it are gone
    std::string rest;  // what follows it, as written, without a comment
    std::vector<TextLine> below;
};

namespace TextLines {

using Report = std::function<void(int line, const std::string& problem)>;

// Lines that can't be read are reported and passed over, with what belongs to them.
std::vector<TextLine> Parse(std::string_view text, const Report& report);
// Takes the first word off a text: "a b" gives "a" and leaves "b". None where a quoted word doesn't end.
bool TakeWord(std::string_view& text, std::string& word);
// Splits at a separator outside quotes.
std::vector<std::string_view> Split(std::string_view text, char separator = ',');
// A text without its quotes, its escapes \n \t \" and \\ replaced; one without quotes as it is. False for a quoted
// one that doesn't end where it should.
bool Unquote(std::string_view text, std::string& plain);

}  // namespace TextLines
