#include "engine/asset/TemplateText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>
#include <span>
#include <utility>

namespace {

using Values = std::map<std::string, std::string, std::less<>>;

// An argument "name=value" of a "from" line.
struct Argument {
    std::string name, value;
    std::string part;  // the included template, as the "from" line names it
    const TemplateText* writtenIn;
    int line;
};

std::string Quote(std::string_view text) { return "\"" + std::string(text) + "\""; }
bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool IsNamePart(char c) { return IsLetter(c) || (c >= '0' && c <= '9') || c == '_' || c == '.'; }
bool HoldsArguments(const TextLine& line) { return line.word.find('=') != std::string::npos; }

std::optional<double> ToNumber(std::string_view text) {
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

std::string ToText(double number) {
    char digits[400];
    number = std::round(number * 1e6) / 1e6 + 0.0;  // no "-0"
    return {digits, std::to_chars(digits, std::end(digits), number, std::chars_format::fixed).ptr};
}

// Returns one value of a list. In "10,20", the field "x" is "10", and "y" is "20".
std::optional<std::string> FindListed(std::string_view values, std::string_view field) {
    static const std::map<std::string_view, size_t> places{{"x", 0},     {"y", 1},      {"z", 2},  {"left", 0},
                                                           {"right", 1}, {"bottom", 2}, {"top", 3}};
    const auto place = places.find(field);
    const std::vector<std::string_view> parts = TextLines::Split(values, ',');
    if (place == places.end() || place->second >= parts.size()) return std::nullopt;
    return std::string(parts[place->second]);
}

}  // namespace

// Expands a template file with the arguments of one "from" line.
class TemplateExpander {
public:
    TemplateExpander(TemplateText& text, std::vector<Argument> arguments)
        : text(text), arguments(std::move(arguments)) {}

    // Expands the file. Adds the values of its "share" lines to `shared`. False when a parameter has no usable value.
    bool Expand(Values& shared) {
        std::span<const TextLine> lines = text.file->lines;
        for (; !lines.empty() && lines.front().word == "param"; lines = lines.subspan(1))
            if (!Declare(lines.front(), shared)) return false;
        ExpandObject(lines, shared, true, text.lines);
        for (const Argument& left : arguments)
            left.writtenIn->Report(left.line, Quote(left.part) + " has no parameter " + Quote(left.name));
        return true;
    }

private:
    // Sets a parameter to its argument. Without an argument, uses the value of a "share" line, or else the default.
    bool Declare(const TextLine& line, const Values& shared) {
        std::string_view fallback = line.rest;
        std::string name;
        TextLines::TakeWord(fallback, name);
        Argument given{name, {}, {}, &text, line.number};
        const auto isMeant = [&](const Argument& argument) { return argument.name == name; };
        if (const auto last = std::find_if(arguments.rbegin(), arguments.rend(), isMeant); last != arguments.rend()) {
            given = *last;
            std::erase_if(arguments, isMeant);
        } else if (const auto found = shared.find(name); found != shared.end()) {
            given.value = found->second;
        } else if (fallback.empty()) {
            text.Report(line.number, "the parameter " + Quote(name) + " needs a value");
            return false;
        } else if (!Fill(line, given.value = fallback)) {
            return false;
        }
        values[name] = given.value;
        return line.below.empty() || Choose(line, given);
    }

    // Each line below `parameter` holds an allowed value and its fields. Choose() stores the fields of the given value.
    // For example, the line "honey line=#a9611a" below "tone" sets "tone.line" to "#a9611a" if the tone is "honey".
    bool Choose(const TextLine& parameter, const Argument& given) {
        std::string choices;
        for (const TextLine& choice : parameter.below) {
            choices += (choices.empty() ? "" : ", ") + choice.word;
            if (choice.word != given.value) continue;
            std::vector<Argument> fields;
            if (!ReadArguments(choice, choice.rest, {}, fields)) return false;
            for (const Argument& field : fields) values[given.name + "." + field.name] = field.value;
            return true;
        }
        given.writtenIn->Report(given.line,
                                Quote(given.name) + ": expected one of " + choices + ", found " + Quote(given.value));
        return false;
    }

    // Calls `visit` for each line. Below an "if" and its "else", visits only the lines of the branch that applies.
    template <class Visit>
    void ForEachChosen(std::span<const TextLine> lines, const Visit& visit) {
        bool takesElse = false;
        for (size_t i = 0; i < lines.size(); ++i) {
            const TextLine& line = lines[i];
            if (line.word == "if") {
                takesElse = !Holds(line);
                if (!takesElse) ForEachChosen(line.below, visit);
            } else if (line.word != "else") {
                visit(line);
            } else if (i == 0 || lines[i - 1].word != "if" || !line.rest.empty()) {
                text.Report(line.number, "\"else\" stands alone in the line after an \"if\"");
            } else if (takesElse) {
                ForEachChosen(line.below, visit);
            }
        }
    }

    // Whether a condition holds: "if a", "if not a", "if a or b", "if a = value". A value "none" counts as false.
    bool Holds(const TextLine& line) {
        const std::vector<std::string_view> words = TextLines::Split(line.rest, ' ');
        const auto isSet = [&](std::string_view name) {
            const std::optional<std::string> value = Find(line, name);
            return value && *value != "none" && *value != "false";
        };
        if (words.size() == 2 && words[0] == "not") return !isSet(words[1]);
        if (words.size() == 3 && words[1] == "=") return Find(line, words[0]) == words[2];
        bool any = false;
        for (size_t i = 0; i < words.size(); i += 2) {
            if (i + 1 < words.size() && (words[i + 1] != "or" || i + 2 == words.size())) {
                text.Report(line.number, "expected NAME, not NAME, NAME or NAME, or NAME = VALUE after \"if\"");
                return false;
            }
            any |= isSet(words[i]);
        }
        return any;
    }

    void ExpandObject(std::span<const TextLine> lines, Values& shared, bool isTop, std::vector<TextLine>& to) {
        ForEachChosen(lines, [&](const TextLine& line) {
            TextLine made{line.number, line.word, line.rest};
            if (line.word == "from") {
                Include(line, line.rest, line.below, shared, isTop, to);
            } else if (line.word == "object") {
                ExpandChild(line, shared, to);
            } else if (line.word == "param") {
                text.Report(line.number, "parameters stand at the top of the file");
            } else if (!Fill(line, made.word) || !Fill(line, made.rest)) {
                return;
            } else if (line.word == "share") {
                std::string_view value = made.rest;
                std::string name;
                TextLines::TakeWord(value, name);
                shared[name] = value;
            } else {
                ExpandMembers(line.below, made.below);
                to.push_back(std::move(made));
            }
        });
    }

    // Expands "object Name" or "object Name from Path a=1". In the second form, the next lines may add arguments.
    void ExpandChild(const TextLine& line, Values shared, std::vector<TextLine>& to) {
        constexpr std::string_view from = " from ";
        const size_t end = std::min(line.rest.find(from), line.rest.size());
        TextLine made{line.number, line.word, line.rest.substr(0, end)};
        if (!Fill(line, made.rest)) return;
        std::span<const TextLine> below = line.below;
        if (end < line.rest.size()) {
            const auto count = size_t(std::find_if_not(below.begin(), below.end(), HoldsArguments) - below.begin());
            Include(line, std::string_view(line.rest).substr(end + from.size()), below.first(count), shared, false,
                    made.below);
            below = below.subspan(count);
        }
        ExpandObject(below, shared, false, made.below);
        to.push_back(std::move(made));
    }

    void ExpandMembers(std::span<const TextLine> lines, std::vector<TextLine>& to) {
        ForEachChosen(lines, [&](const TextLine& line) {
            TextLine made{line.number, line.word, line.rest};
            if (!Fill(line, made.word) || !Fill(line, made.rest)) return;
            ExpandMembers(line.below, made.below);
            to.push_back(std::move(made));
        });
    }

    // Expands the template named in a "from" line. If isTop is true, the template also gets the leftover `arguments`,
    // which no "param" line has used.
    void Include(const TextLine& line, std::string_view call, std::span<const TextLine> more, Values& shared,
                 bool isTop, std::vector<TextLine>& to) {
        std::vector<Argument> handedOn = isTop ? std::exchange(arguments, {}) : std::vector<Argument>(), given;
        std::string path;
        if (!TextLines::TakeWord(call, path)) return text.Report(line.number, "expected a closing quote");
        if (!Fill(line, path)) return;
        ReadArguments(line, call, path, given);
        for (const TextLine& next : more) ReadArguments(next, next.word + " " + next.rest, path, given);
        given.insert(given.end(), handedOn.begin(), handedOn.end());

        auto included = std::make_unique<TemplateText>();
        included->file = text.file->find(path);
        included->includer = &text;
        included->includedAt = line.number;
        if (!included->file) return text.Report(line.number, "there is no template " + Quote(path));
        for (const TemplateText* outer = &text; outer; outer = outer->includer)
            if (outer->file == included->file) return text.Report(line.number, Quote(path) + " includes itself");
        if (!TemplateExpander(*included, std::move(given)).Expand(shared)) return;
        text.included[line.number] = std::move(included);
        to.push_back({line.number, "from", path});
    }

    bool ReadArguments(const TextLine& line, std::string_view written, const std::string& part,
                       std::vector<Argument>& to) {
        bool allRead = true;
        for (const std::string_view word : TextLines::Split(written, ' ')) {
            if (word.empty()) continue;
            const size_t equals = word.find('=');
            if (equals == std::string_view::npos || equals == 0) {
                text.Report(line.number, "expected name=value, found " + Quote(word));
                allRead = false;
            } else if (std::string value(word.substr(equals + 1)); Fill(line, value)) {
                to.push_back({std::string(word.substr(0, equals)), std::move(value), part, &text, line.number});
            } else {
                allRead = false;
            }
        }
        return allRead;
    }

    // Replaces each "{name}" and each calculation, such as "{-width/2}". Keeps "{0}" and "{{" for format strings.
    bool Fill(const TextLine& line, std::string& written) {
        for (size_t open = 0; (open = written.find('{', open)) != std::string::npos;) {
            const size_t close = written.find('}', open), first = open + 1 + (written[open + 1] == '-');
            if (close == std::string::npos || !IsLetter(written[first])) {
                open += written[open + 1] == '{' ? 2 : 1;
                continue;
            }
            const std::string inside = written.substr(open + 1, close - open - 1);
            const std::optional<std::string> value =
                std::all_of(inside.begin(), inside.end(), IsNamePart) ? Find(line, inside) : Calculate(line, inside);
            if (!value) return false;
            written.replace(open, close + 1 - open, *value);
            open += value->size();
        }
        return true;
    }

    // Finds a value by name. "tone" is a parameter, and "tone.line" is a field that Choose has set. If the parameter
    // "size" is "10,20", then "size.x" is 10.
    std::optional<std::string> Find(const TextLine& line, std::string_view name) {
        if (const auto found = values.find(name); found != values.end()) return found->second;
        const size_t dot = name.rfind('.');
        const auto whole = dot == std::string_view::npos ? values.end() : values.find(name.substr(0, dot));
        if (whole == values.end()) {
            text.Report(line.number, "there is no parameter " + Quote(name));
            return std::nullopt;
        }
        std::optional<std::string> value = FindListed(whole->second, name.substr(dot + 1));
        if (!value) text.Report(line.number, "there is no " + Quote(name) + " in " + Quote(whole->second));
        return value;
    }

    // Calculates a formula of numbers and parameters, such as "-width/2+10"; "//" divides and rounds down.
    std::optional<std::string> Calculate(const TextLine& line, std::string_view sum) {
        double total = 0, term = 0;  // the last term isn't in the total yet, since it may be multiplied
        std::string_view left = sum, sign = "+";
        if (left.starts_with('-')) sign = "-", left.remove_prefix(1);
        while (true) {
            const std::string_view word = left.substr(0, left.find_first_of("+-*/"));
            const std::optional<std::string> value =
                !word.empty() && IsLetter(word[0]) ? Find(line, word) : std::string(word);
            if (!value) return std::nullopt;
            const std::optional<double> number = ToNumber(*value);
            if (!number || (sign[0] == '/' && *number == 0)) {
                text.Report(line.number, "can't calculate " + Quote(sum) + " with " + Quote(*value));
                return std::nullopt;
            }
            if (sign == "+" || sign == "-")
                total += std::exchange(term, sign == "+" ? *number : -*number);
            else
                term = sign == "*" ? term * *number : sign == "/" ? term / *number : std::floor(term / *number);
            left.remove_prefix(word.size());
            if (left.empty()) return ToText(total + term);
            sign = left.substr(0, left.starts_with("//") ? 2 : 1);
            left.remove_prefix(sign.size());
        }
    }

    TemplateText& text;
    std::vector<Argument> arguments;  // the arguments that no parameter has taken yet
    Values values;
};

std::unique_ptr<TemplateText> TemplateText::Expand(std::shared_ptr<const TemplateFile> file, Reporter reporter) {
    auto text = std::make_unique<TemplateText>();
    text->file = std::move(file);
    text->reporter = std::move(reporter);
    Values shared;
    TemplateExpander(*text, {}).Expand(shared);
    return text;
}

const TemplateText* TemplateText::GetIncluded(const TextLine& line) const {
    const auto found = line.word == "from" ? included.find(line.number) : included.end();
    return found == included.end() ? nullptr : found->second.get();
}

void TemplateText::Report(int line, const std::string& problem) const {
    const std::string located = file->path + ":" + std::to_string(line) + ": " + problem;
    if (includer)
        includer->Report(includedAt, located);
    else
        reporter(located);
}
