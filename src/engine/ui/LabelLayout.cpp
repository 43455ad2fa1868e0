// Lays out a label's text: reads the markup, breaks the text into lines, and finds the font size at which it fits.
#include "engine/base/HexColor.h"
#include "engine/ui/Label.h"
#include "engine/ui/LineBreaks.h"

namespace {

constexpr float Endless = 1e9f;

// Splits a text: calls `plain` with each piece of plain text, and `mark` with each mark, without its brackets.
template <class Plain, class Mark>
void WalkMarks(std::string_view text, Plain&& plain, Mark&& mark) {
    while (!text.empty()) {
        const size_t open = std::min(text.find('['), text.size());
        plain(text.substr(0, open));
        text.remove_prefix(open);
        if (text.empty()) return;
        const size_t close = text.substr(0, 12).find(']');
        const std::string_view inside = close == text.npos ? std::string_view() : text.substr(1, close - 1);
        const bool isMark =
            inside == "-" || inside == "c" || inside == "/c" || inside == "b" || inside == "/b" || ReadHexColor(inside);
        if (isMark)
            mark(inside);
        else
            plain(text.substr(0, 1));
        text.remove_prefix(isMark ? close + 1 : 1);
    }
}

// A line may end before `glyph`. `shown` is then the line's width at font size 1, without trailing spaces.
struct LineEnd {
    size_t glyph;
    float shown;
};
struct LineEnds {
    LineEnd last, word, phrase;  // where the line can end: after the last glyph, word or phrase that fits
};

LineEnds FindLineEnds(const auto& signs, size_t first, size_t end, float room, float gap) {
    const std::vector<TextGlyph>& glyphs = signs.glyphs;
    const auto characterOf = [&](size_t glyph) { return CharacterAt(signs.plain, size_t(glyphs[glyph].start)); };
    const auto endsPhrase = [&](size_t next) {
        return EndsPhrase(next > 1 ? characterOf(next - 2) : 0, characterOf(next - 1), characterOf(next));
    };
    LineEnd last{first, 0}, word = last, phrase = last;
    for (float reached = 0; last.glyph < end; ++last.glyph) {
        if (last.glyph > first && signs.mayBreak[last.glyph]) {
            word = last;
            const bool leavesOne = last.glyph + 1 == end;
            if (endsPhrase(last.glyph) && (!leavesOne || phrase.glyph == first)) phrase = last;
        }
        reached += glyphs[last.glyph].advance + (last.glyph > first ? gap : 0);
        if (signs.plain[size_t(glyphs[last.glyph].start)] == ' ') continue;
        if (reached > room + 0.001f && last.glyph > first) break;
        last.shown = reached;
    }
    return {last, word, phrase};
}

// Called if a line ends inside a word. Moves the end back, so that the next line doesn't begin with punctuation.
LineEnd KeepMarks(const auto& signs, size_t first, LineEnd end, float gap) {
    LineEnd kept = end;
    while (kept.glyph > first && BeginsNoLine(CharacterAt(signs.plain, size_t(signs.glyphs[kept.glyph].start))))
        kept.shown -= signs.glyphs[--kept.glyph].advance + gap;
    return kept.glyph > first ? kept : end;
}

int MostParagraphs(const Label& label) {
    const bool isLimited = label.GetOverflow() == LabelOverflow::ShrinkContent && label.GetMaxLines() > 0;
    return isLimited ? label.GetMaxLines() : std::numeric_limits<int>::max();
}

}  // namespace

std::string Label::StripMarks(std::string_view text) {
    std::string plain;
    WalkMarks(text, [&](std::string_view piece) { plain += piece; }, [](std::string_view) {});
    return plain;
}

void Label::Parse() {
    signs = {};
    std::vector<Color32> colors;
    bool exact = false, bold = false;
    auto note = [&] {
        signs.styles.push_back(
            {int32_t(signs.plain.size()), colors.empty() ? std::nullopt : std::optional(colors.back()), exact, bold});
    };
    note();
    if (marks) {
        WalkMarks(
            text, [&](std::string_view piece) { signs.plain += piece; },
            [&](std::string_view mark) {
                if (mark == "-") {
                    if (!colors.empty()) colors.pop_back();
                } else if (mark == "c" || mark == "/c")
                    exact = mark == "c";
                else if (mark == "b" || mark == "/b")
                    bold = mark == "b";
                else
                    colors.push_back(*ReadHexColor(mark));
                note();
            });
    } else {
        signs.plain = text;
    }

    // If the paragraphs outnumber the allowed lines, joins the last paragraphs.
    int paragraphs = 1;
    for (char& letter : signs.plain)
        if (letter == '\n' && ++paragraphs > MostParagraphs(*this)) letter = ' ';
    // If paragraphs were joined, the next layout parses the text again, because more lines may be allowed by then.
    parsed = paragraphs <= MostParagraphs(*this);

    if (const Ref<Font> shapes = GetFont()) signs.glyphs = shapes->Shape(signs.plain);
    const std::vector<TextGlyph>& glyphs = signs.glyphs;
    signs.mayBreak.resize(glyphs.size());
    char32_t before = 0;
    for (size_t i = 0; i < glyphs.size(); ++i) {
        const char32_t after = CharacterAt(signs.plain, size_t(glyphs[i].start));
        signs.mayBreak[i] = i > 0 && glyphs[i].start != glyphs[i - 1].start && MayBreakBetween(before, after);
        before = after;
    }
    for (size_t from = 0, glyph = 0; from <= signs.plain.size();) {
        const size_t to = std::min(signs.plain.find('\n', from), signs.plain.size()), first = glyph;
        while (glyph < glyphs.size() && size_t(glyphs[glyph].start) < to) ++glyph;
        signs.paragraphs.push_back({first, glyph, int32_t(from), int32_t(to), 0});
        from = to + 1;
    }
}

// Breaks the text into lines. Japanese phrases stay whole if this needs no extra lines, or if the extra lines fit.
bool Label::Wrap(float size, float width, bool onlyOneLine) {
    const float room = width / size, gap = spacing.x / size;
    bool cutsWords = false, cutsPhrases = false;

    const auto breakLines = [&](bool keepsPhrases) {
        lines.clear();
        for (const Line& paragraph : signs.paragraphs) {
            size_t first = paragraph.first;
            int32_t from = paragraph.from;
            do {
                auto [last, word, phrase] = FindLineEnds(signs, first, paragraph.last, room, gap);
                if (last.glyph < paragraph.last) {
                    cutsPhrases |= phrase.glyph != word.glyph;
                    if (keepsPhrases && phrase.glyph > first) word = phrase;
                    const bool cutsWord = word.glyph == first || onlyOneLine;
                    cutsWords |= cutsWord;
                    if (!onlyOneLine) last = cutsWord ? KeepMarks(signs, first, last, gap) : word;
                }
                const int32_t to = last.glyph < paragraph.last ? signs.glyphs[last.glyph].start : paragraph.to;
                lines.push_back({first, last.glyph, from, to, last.shown});
                first = last.glyph, from = to;
            } while (first < paragraph.last && !onlyOneLine);
            if (onlyOneLine) break;
        }
    };
    breakLines(false);
    const bool whole = !cutsWords;
    if (!cutsPhrases || onlyOneLine) return whole;
    std::vector<Line> fewest = lines;
    breakLines(true);
    const bool hasRoom = overflow == LabelOverflow::ShrinkContent && Fits(size, GetSize());
    if (lines.size() > fewest.size() && !hasRoom) lines = std::move(fewest);
    return whole;
}

float Label::LineStep(float size) const {
    const Ref<Font> shapes = GetFont();
    return (shapes ? shapes->GetLineHeight(size) : size) + spacing.y;
}

bool Label::Fits(float size, glm::vec2 room) const {
    const float step = LineStep(size), height = step * float(lines.size()) - spacing.y;
    if (lines.size() > 1 && height > room.y + 0.5f) return false;
    if (maxLines > 0 && int(lines.size()) > maxLines) return false;
    return std::all_of(lines.begin(), lines.end(),
                       [&](const Line& line) { return line.width * size <= room.x + 0.5f; });
}

// Finds the largest font size at which the text fits. Splits words across lines if this makes the letters much larger.
void Label::Shrink(glm::vec2 room) {
    auto findLargest = [&](bool cutsWords) {
        int low = 1, high = fontSize;
        while (low < high) {
            const int middle = (low + high + 1) / 2;
            const bool whole = Wrap(float(middle), room.x);
            if ((whole || cutsWords) && Fits(float(middle), room))
                low = middle;
            else
                high = middle - 1;
        }
        return low;
    };
    // If a text without Latin letters or digits would need a smaller font than this, its words may be split across
    // lines to keep the font larger.
    constexpr int legible = 16;
    const bool isLatin = std::ranges::any_of(signs.plain, [](char sign) { return std::isalnum(uint8_t(sign)) != 0; });
    const int whole = findLargest(false);
    const auto isSmallBeside = [&](int size) {
        return whole < size * 3 / 4 || (!isLatin && whole < std::min(size, legible));
    };
    const int cut = isSmallBeside(fontSize) ? findLargest(true) : whole;
    shownSize = float(isSmallBeside(cut) ? cut : whole);
    Wrap(shownSize, room.x);
    if (maxLines > 0 && lines.size() > size_t(maxLines)) lines.resize(size_t(maxLines));
}

// Returns the horizontal alignment of the lines: 0 for left, 0.5 for centred, 1 for right.
static float ColumnOf(const Label& label) {
    const LabelAlignment alignment = label.GetAlignment();
    return alignment == LabelAlignment::Automatic ? label.GetPivotOffset().x : float(int(alignment) - 1) * 0.5f;
}

void Label::LayOutNow() {
    laidOut = true;
    if (!parsed || int(signs.paragraphs.size()) > MostParagraphs(*this)) Parse();
    const glm::vec2 room(GetSize());
    shownSize = float(fontSize);
    const float step = LineStep(shownSize);
    // Wraps the text as narrowly as possible without exceeding `count` lines.
    const auto narrow = [this](size_t count) {
        float longest = 0;
        for (const Line& line : lines) longest = std::max(longest, line.width * shownSize);
        int low = 1, high = int(std::ceil(longest));
        while (low < high) {
            const int middle = (low + high) / 2;
            if (Wrap(shownSize, float(middle)) && lines.size() <= count)
                high = middle;
            else
                low = middle + 1;
        }
        Wrap(shownSize, float(high));
    };
    // Tries to end lines only at the ends of sentences. Changes nothing and returns false if this takes more lines or
    // makes a line much shorter than its neighbour.
    const auto breakAtSentences = [&](float width) {
        std::vector<Line> before = lines;
        std::vector<bool> words = signs.mayBreak;
        for (size_t i = 0; i < words.size(); ++i)
            signs.mayBreak[i] = words[i] && EndsSentence(signs.plain, size_t(signs.glyphs[i].start));
        const bool fits = Wrap(shownSize, width) && lines.size() <= before.size();
        if (fits) narrow(before.size());
        signs.mayBreak = std::move(words);
        const auto isUneven = [](const Line& line, const Line& next) {
            const auto [shorter, longer] = std::minmax(line.width, next.width);
            return next.from == line.to && shorter * 3 < longer;
        };
        const bool isBetter = fits && std::ranges::adjacent_find(lines, isUneven) == lines.end();
        if (!isBetter) lines = std::move(before);
        return isBetter;
    };
    // Tries to end lines only at the ends of sentences. If this fails, makes the lines equally long.
    const auto balance = [&](float width) {
        const size_t count = lines.size();
        if (count == signs.paragraphs.size() || lines.back().last < signs.glyphs.size()) return;
        const auto leavesWord = [&] {
            const bool beginsParagraph = lines.back().first == signs.paragraphs.back().first;
            return !beginsParagraph && signs.plain.find(' ', size_t(lines.back().from)) == signs.plain.npos;
        };
        const bool staysInPlace = overflow == LabelOverflow::ShrinkContent && GetPivotOffset().y == 0.5f;
        const bool isCentred = ColumnOf(*this) == 0.5f;
        if (!isCentred && !staysInPlace) return;
        // In left- or right-aligned text, the lines are made equally long only if the last line is a single word.
        if (breakAtSentences(width) || (!isCentred && !leavesWord())) return;
        const auto endsAtSpace = [&](const Line& line) {
            const size_t to = size_t(line.to);
            return to == signs.plain.size() || signs.plain[to] == '\n' || (to > 0 && signs.plain[to - 1] == ' ');
        };
        if (std::all_of(lines.begin(), lines.end(), endsAtSpace)) narrow(count);
    };
    switch (overflow) {
        case LabelOverflow::ShrinkContent:
            Shrink(room);
            balance(room.x);
            break;
        case LabelOverflow::ClampContent: {
            const int rows = std::max(1, int((room.y + spacing.y + step * 0.25f) / step));
            const int most = maxLines > 0 ? std::min(maxLines, rows) : rows;
            Wrap(shownSize, room.x, most == 1);
            if (lines.size() > size_t(most)) lines.resize(size_t(most));
            break;
        }
        case LabelOverflow::ResizeFreely:
        case LabelOverflow::ResizeHeight: {
            const bool wraps = overflow == LabelOverflow::ResizeHeight;
            const float width = wraps ? room.x : maxWidth > 0 ? float(maxWidth) : Endless;
            Wrap(shownSize, width);
            if (maxLines > 0 && lines.size() > size_t(maxLines)) lines.resize(size_t(maxLines));
            balance(width);
            const glm::vec2 text = GetTextSize();
            ApplySize({wraps ? int(room.x) : int(std::ceil(text.x - 0.01f)), int(std::ceil(text.y - 0.01f))});
            break;
        }
    }
}

glm::vec2 Label::GetTextSize() const {
    LayOut();
    if (signs.plain.empty()) return glm::vec2(0);
    float width = 0;
    for (const Line& line : lines) width = std::max(width, line.width * shownSize);
    return {width, LineStep(shownSize) * float(lines.size()) - spacing.y};
}

int Label::GetShownFontSize() const { return LayOut(), int(shownSize); }
int Label::GetLineCount() const { return LayOut(), int(lines.size()); }

std::vector<std::string> Label::GetLines() const {
    LayOut();
    std::vector<std::string> texts;
    for (const Line& line : lines) {
        std::string shown = signs.plain.substr(size_t(line.from), size_t(line.to - line.from));
        shown.erase(shown.find_last_not_of(' ') + 1);
        texts.push_back(std::move(shown));
    }
    return texts;
}

void Label::MakePixelPerfect() {
    if (overflow == LabelOverflow::ResizeFreely) return;
    LayOut();
    Wrap(float(fontSize), Endless);
    shownSize = float(fontSize);
    SetSize(glm::ivec2(glm::ceil(GetTextSize())));
}

// The pen's position at the beginning of a line, on the baseline.
glm::vec2 Label::LineStart(size_t line) const {
    const Rect area = GetLocalRect();
    const float width = line < lines.size() ? lines[line].width * shownSize : 0;
    const float step = LineStep(shownSize), height = step * float(std::max<size_t>(lines.size(), 1)) - spacing.y;
    const float top = area.Top() - (area.height - height) * (1 - GetPivotOffset().y);
    const Ref<Font> shapes = GetFont();
    return {area.x + (area.width - width) * ColumnOf(*this),
            top - step * float(line) - (shapes ? shapes->GetAscent(shownSize) : 0)};
}
