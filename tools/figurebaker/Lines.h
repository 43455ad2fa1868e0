// The text files of a figure, as lines of words, each with its file and line number for errors.
#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <vector>

// A mistake in a source: "content/figures/people/rig.txt:12: no bone 'neck'".
struct SourceError : std::runtime_error {
    SourceError(const std::string& place, const std::string& problem) : std::runtime_error(place + ": " + problem) {}
};

struct SourceLine {
    std::string place;  // file and line number
    bool isIndented = false;
    std::vector<std::string> words;  // never empty

    [[noreturn]] void Fail(const std::string& problem) const { throw SourceError(place, problem); }
    // Word fails if there is no such word, and Number if the word is no number.
    const std::string& Word(size_t index) const;
    double Number(const std::string& word) const;
    // What follows "name=", or the fallback.
    std::string Option(const std::string& name, const std::string& fallback) const;
    // Fails unless all words from `first` on are options of these names.
    void AllowOptions(size_t first, const std::vector<std::string>& names) const;
};

// Leaves out blank lines and what follows a "#".
std::vector<SourceLine> ReadLines(const std::filesystem::path& path);

// The shortest text of a number that is rounded to some decimal places.
std::string Rounded(double value, int places);

std::vector<std::string> WordsOf(const std::string& text);

// What a folder holds, in the order of the names.
std::vector<std::filesystem::path> SortedEntries(const std::filesystem::path& folder);
