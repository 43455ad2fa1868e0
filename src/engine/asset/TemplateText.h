// The first step in reading a template: fills in the parameters and evaluates the "if" lines, also in included
// templates. This step needs no component classes, so Packer uses it, too. content/README.md describes the syntax.
#pragma once

#include <map>
#include <memory>

#include "engine/asset/TextLines.h"

// A template file, before its includes are expanded.
struct TemplateFile {
    std::string path;  // for messages
    std::vector<TextLine> lines;
    // Finds the file for the path in a "from" line. Returns null if there is no such file.
    std::function<std::shared_ptr<const TemplateFile>(std::string_view path)> find;

    // A file with parameters is a part: other templates include it, and it is never copied by itself.
    bool IsPart() const { return !lines.empty() && lines.front().word == "param"; }
};

// The text of a template after its parameters are filled in and its "if" lines are decided. The "from" lines stay.
// GetIncluded returns the text that such a line includes.
class TemplateText {
public:
    using Reporter = std::function<void(const std::string& problem)>;

    // Expands a file, without passing any arguments to it. Lines with mistakes are reported and left out.
    static std::unique_ptr<TemplateText> Expand(std::shared_ptr<const TemplateFile> file, Reporter reporter);

    const TemplateFile& GetFile() const { return *file; }
    const std::vector<TextLine>& GetLines() const { return lines; }
    // The text that includes this one, or null.
    const TemplateText* GetIncluder() const { return includer; }
    // The text that a "from" line includes; null for any other line.
    const TemplateText* GetIncluded(const TextLine& line) const;
    // Reports a problem in a line of this text. The report begins with the files and lines that lead there: "Shop:7:
    // Kit/Button:12: problem".
    void Report(int line, const std::string& problem) const;

private:
    friend class TemplateExpander;

    std::shared_ptr<const TemplateFile> file;
    std::vector<TextLine> lines;
    std::map<int, std::unique_ptr<TemplateText>> included;  // by line
    const TemplateText* includer = nullptr;
    int includedAt = 0;
    Reporter reporter;  // null if there is an includer, which then reports the problems
};
