// Reads text files, such as rig.txt, as lines of words. Each line knows its file and line number, for error messages.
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
    // Word() fails if the line has too few words. Number() fails if the word isn't a number.
    const std::string& Word(size_t index) const;
    double Number(const std::string& word) const;
    // Returns the text after "name=", or the fallback.
    std::string Option(const std::string& name, const std::string& fallback) const;
    // Fails if a word isn't one of the options in `names`. Skips the words before index `first`.
    void AllowOptions(size_t first, const std::vector<std::string>& names) const;
};

// Leaves out blank lines and what follows a "#".
std::vector<SourceLine> ReadLines(const std::filesystem::path& path);

// Rounds a number to `places` decimal places, and returns it as text without zeros at the end.
std::string Rounded(double value, int places);

std::vector<std::string> WordsOf(const std::string& text);

// The files and folders in a folder, sorted by name.
std::vector<std::filesystem::path> SortedEntries(const std::filesystem::path& folder);
