/*
 * Splits source files into lines of words and holds small helpers for numbers, options, text and
 * folders. ReadLines gives each line its place, and the checks in SourceLine use that place when
 * they throw, so a mistake found much later still points to its line. The checks rely on each line
 * having at least one word, which ReadLines ensures.
 */
#include "figurebaker/Lines.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>
#include <sstream>

const std::string& SourceLine::Word(size_t index) const {
    if (index >= words.size()) Fail("something is missing after '" + words.back() + "'");
    return words[index];
}

double SourceLine::Number(const std::string& word) const {
    char* end = nullptr;
    const double value = std::strtod(word.c_str(), &end);
    // strtod stops at the first character that it can't use, so "12px" leaves a rest and fails.
    // The last test refuses "inf", "nan" and numbers that are too large, such as "1e999".
    if (word.empty() || *end || !std::isfinite(value)) Fail("'" + word + "' is no number");
    return value;
}

std::string SourceLine::Option(const std::string& name, const std::string& fallback) const {
    // The first match wins. The "=" keeps a longer name with the same beginning from matching.
    for (const std::string& word : words)
        if (word.starts_with(name + "=")) return word.substr(name.size() + 1);
    return fallback;
}

void SourceLine::AllowOptions(size_t first, const std::vector<std::string>& names) const {
    for (size_t i = first; i < words.size(); i++)
        if (std::ranges::none_of(names, [&](const std::string& name) { return words[i].starts_with(name + "="); }))
            Fail("unknown option '" + words[i] + "'");
}

std::vector<SourceLine> ReadLines(const std::filesystem::path& path) {
    std::ifstream file(path);
    if (!file) throw std::runtime_error("cannot read " + path.string());
    std::vector<SourceLine> lines;
    int number = 0;
    for (std::string text; std::getline(file, text);) {
        // Counts blank lines and comments too, so the number agrees with the file. Only a space
        // counts as indentation, not a tab.
        SourceLine line{path.string() + ":" + std::to_string(++number), text.starts_with(' '), {}};
        std::istringstream stream(text.substr(0, text.find('#')));
        for (std::string word; stream >> word;) line.words.push_back(word);
        if (!line.words.empty()) lines.push_back(std::move(line));
    }
    return lines;
}

std::string Rounded(double value, int places) {
    const double steps = std::pow(10, places);
    std::ostringstream text;
    // With two places, 2.346 becomes 235 steps and then "2.35", and -0.001 becomes "0".
    text << std::round(value * steps) / steps + 0.0;  // adding 0 turns -0 into 0
    return text.str();
}

std::vector<std::string> WordsOf(const std::string& text) {
    std::istringstream stream(text);
    return {std::istream_iterator<std::string>(stream), {}};
}

std::vector<std::filesystem::path> SortedEntries(const std::filesystem::path& folder) {
    // A directory_iterator has no fixed order, so the entries must be sorted to give the same
    // result everywhere.
    std::vector<std::filesystem::path> entries(std::filesystem::directory_iterator(folder), {});
    std::ranges::sort(entries);
    return entries;
}
