/*
 * Turns indented text into a tree of lines, with cutting that respects quotes. Parse strips the
 * comment from a line, checks its indentation and has TakeWord split off the first word before the
 * line joins its parent. Comments and separators are found by one shared scan that passes over
 * quoted stretches, so a "#" or comma in quotes stays text. What follows the first word keeps its
 * quotes, as do the parts from Split.
 */
#include "engine/asset/TextLines.h"

namespace {

std::string_view Trim(std::string_view text) {
    const size_t first = text.find_first_not_of(" \t\r");
    return first == std::string_view::npos ? std::string_view()
                                           : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

// Calls `visit` for each character outside quotes, until `visit` returns false. A quotation mark opens a quote only at
// the start of a word or value. In `5" wide`, it is a plain character.
template <class F>
void ForEachPlain(std::string_view text, F&& visit) {
    bool quoted = false;
    for (size_t i = 0; i < text.size(); ++i) {
        // The backslash takes the next character with it, so \" doesn't end the quote. An unclosed
        // quote hides the remainder of the text from `visit`.
        if (quoted) {
            if (text[i] == '\\')
                ++i;
            else if (text[i] == '"')
                quoted = false;
        } else if (text[i] == '"' && (i == 0 || text[i - 1] == ' ' || text[i - 1] == ',' || text[i - 1] == '=')) {
            quoted = true;
        } else if (!visit(i)) {
            return;
        }
    }
}

// Cuts off a line's comment. A comment begins with a "#" that stands alone, unlike the colour "#ff8800".
std::string_view WithoutComment(std::string_view line) {
    size_t end = line.size();
    ForEachPlain(line, [&](size_t i) {
        if (line[i] != '#' || (i > 0 && line[i - 1] != ' ') || (i + 1 < line.size() && line[i + 1] != ' ')) return true;
        end = i;
        return false;
    });
    return line.substr(0, end);
}

// Expects the opening quote at text[0] and returns the index of the closing one, or npos.
size_t QuoteEnd(std::string_view text) {
    for (size_t i = 1; i < text.size(); ++i) {
        if (text[i] == '\\')
            ++i;
        else if (text[i] == '"')
            return i;
    }
    return std::string_view::npos;
}

}  // namespace

bool TextLines::Unquote(std::string_view text, std::string& plain) {
    if (!text.starts_with('"')) {
        plain = text;
        return true;
    }
    // In `"a"b` the quote closes at 2 but the last index is 3, so this fails.
    if (QuoteEnd(text) != text.size() - 1) return false;
    plain.clear();
    for (size_t i = 1; i + 1 < text.size(); ++i) {
        if (text[i] != '\\') {
            plain += text[i];
            continue;
        }
        // Stays inside the quotes: a backslash just before the last quote would have escaped it,
        // and the check above would have failed.
        const char escaped = text[++i];
        plain += escaped == 'n' ? '\n' : escaped == 't' ? '\t' : escaped;
    }
    return true;
}

bool TextLines::TakeWord(std::string_view& text, std::string& word) {
    text = Trim(text);
    size_t end = std::min(text.find(' '), text.size());
    if (text.starts_with('"')) {
        end = QuoteEnd(text);
        // Here `word` is still unchanged and `text` is only trimmed.
        if (end == std::string_view::npos) return false;
        ++end;
    }
    const bool read = Unquote(text.substr(0, end), word);
    text = Trim(text.substr(end));
    return read;
}

std::vector<std::string_view> TextLines::Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    size_t start = 0;
    ForEachPlain(text, [&](size_t i) {
        if (text[i] != separator) return true;
        parts.push_back(Trim(text.substr(start, i - start)));
        start = i + 1;
        return true;
    });
    // The last part has no separator after it. So "a,,b" gives three parts, the middle one empty,
    // and an empty text gives one empty part.
    parts.push_back(Trim(text.substr(start)));
    return parts;
}

std::vector<TextLine> TextLines::Parse(std::string_view text, const Report& report) {
    constexpr size_t deepest = 64;
    std::vector<TextLine> lines;
    std::vector<std::vector<TextLine>*> open{&lines};  // open[n] takes the next line of depth n
    size_t skipBelow = std::string_view::npos;         // skips lines indented more than this
    for (int number = 1; !text.empty(); ++number) {
        const size_t end = std::min(text.find('\n'), text.size());
        const std::string_view raw = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        const std::string_view content = Trim(WithoutComment(raw));
        if (content.empty() || content.starts_with('#')) continue;

        const size_t indent = raw.find_first_not_of(' ');
        if (indent > skipBelow) continue;
        // Stays set if this line is rejected below, so its children are skipped; an accepted line
        // resets it.
        skipBelow = indent;
        const size_t depth = indent / 2;
        if (raw[indent] == '\t' || indent % 2 || depth >= open.size() || depth > deepest) {
            report(number, "expected an indentation of two spaces more than the line it belongs to");
            continue;
        }
        TextLine line{.number = number};
        std::string_view rest = content;
        if (!TakeWord(rest, line.word)) {
            report(number, "expected a closing quote");
            continue;
        }
        skipBelow = std::string_view::npos;
        line.rest = rest;
        // Drops the deeper pointers before the push_back, which may move the lines they point
        // into. After a line of depth 1, `open` has three entries, so the next depth is at most 2.
        open.resize(depth + 1);
        open[depth]->push_back(std::move(line));
        open.push_back(&open[depth]->back().below);
    }
    return lines;
}
