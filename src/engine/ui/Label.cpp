#include "engine/ui/Label.h"

#include "engine/asset/Fields.h"
#include "engine/base/Utf16.h"
#include "engine/scene/Clock.h"
#include "engine/ui/UIRoot.h"

ENUM_VALUES(LabelOverflow, {"ShrinkContent", 0}, {"ClampContent", 1}, {"ResizeFreely", 2}, {"ResizeHeight", 3})
ENUM_VALUES(LabelEffect, {"None", 0}, {"Shadow", 1}, {"Outline", 2})
ENUM_VALUES(LabelAlignment, {"Automatic", 0}, {"Left", 1}, {"Center", 2}, {"Right", 3})
DESCRIBE(Label, UIWidget, PROPERTY(Font), PROPERTY(FontSize), PROPERTY(Marks), PROPERTY(Overflow), PROPERTY(Alignment),
         PROPERTY(MaxLines), PROPERTY(MaxWidth), PROPERTY(Spacing), PROPERTY(Effect), PROPERTY(EffectColor),
         PROPERTY(EffectDistance), PROPERTY(Gradient), PROPERTY(TopColor), PROPERTY(BottomColor), PROPERTY(Text))
DESCRIBE(Typewriter, Component, FIELD(charactersPerSecond))

namespace {

constexpr float Endless = 1e9f;

char32_t CharacterAt(std::string_view text, size_t at) {
    if (at >= text.size()) return 0;
    const auto byte = [&](size_t i) { return char32_t(i < text.size() ? uint8_t(text[i]) & 0x3F : 0); };
    const uint8_t first = uint8_t(text[at]);
    if (first < 0x80) return first;
    if (first < 0xE0) return char32_t(first & 0x1F) << 6 | byte(at + 1);
    if (first < 0xF0) return char32_t(first & 0x0F) << 12 | byte(at + 1) << 6 | byte(at + 2);
    return char32_t(first & 7) << 18 | byte(at + 1) << 12 | byte(at + 2) << 6 | byte(at + 3);
}

bool IsIdeograph(char32_t character) { return character >= 0x3400 && character <= 0x9FFF; }

// By how much letters of this size are thickened in an outline: they look hollow unless their strokes are thicker than
// it, and thin strokes fade between pixels. The many strokes of an ideograph would run together.
float FindWeight(float size, float pixel, bool hasIdeographs) {
    const float wanted = size * 0.02f, blur = pixel * 0.4f;
    return hasIdeographs ? std::max(wanted - blur, 0.0f) : std::max(wanted, blur);
}

// Kana and Chinese characters stand without spaces; Korean words are kept whole like Latin ones.
bool BreaksAnywhere(char32_t character) {
    return (character >= 0x3000 && character <= 0x30FF) || IsIdeograph(character) ||
           (character >= 0xFF00 && character <= 0xFF60);
}

bool IsHiragana(char32_t character) { return character >= 0x3041 && character <= 0x309F; }
bool IsKatakana(char32_t character) { return character >= 0x30A1 && character <= 0x30FF; }

// Closing punctuation doesn't begin a line, and opening punctuation doesn't end one. Katakana in a row are one word.
bool MayBreakBetween(char32_t before, char32_t after) {
    if (after == ' ') return false;
    if (before == ' ') return true;
    if (IsKatakana(before) && IsKatakana(after)) return false;
    constexpr std::u32string_view closing = U"、。，．！？）」』】〕〉》ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ!?,.)]",
                                  opening = U"（「『【〔〈《([";
    if (closing.find(after) != closing.npos || opening.find(before) != opening.npos) return false;
    return BreaksAnywhere(before) || BreaksAnywhere(after);
}

// Whether a Japanese phrase ends where a line may break: at a punctuation mark, where hiragana give way to other
// characters, and behind the particle of a noun. A polite prefix belongs to what follows it.
bool EndsPhrase(char32_t earlier, char32_t before, char32_t after) {
    constexpr std::u32string_view marks = U" 、。，．！？）」』!?,.)", particles = U"はのにへをで", prefixes = U"おご";
    if (!IsHiragana(before)) return marks.find(before) != marks.npos;
    if (!IsHiragana(after)) return prefixes.find(before) == prefixes.npos;
    const auto isSecond = [](char32_t character) { return character == U'は' || character == U'も'; };
    if ((earlier == U'に' || earlier == U'で') && isSecond(before)) return true;  // these two are one particle
    const bool followsNoun = earlier && !IsHiragana(earlier) && marks.find(earlier) == marks.npos;
    return before == U'を' || (followsNoun && particles.find(before) != particles.npos && !isSecond(after));
}

std::optional<Color32> ReadColor(std::string_view digits) {
    if (digits.size() != 6 && digits.size() != 8) return std::nullopt;
    uint32_t value = 0;
    for (const char digit : digits) {
        const int number = digit >= '0' && digit <= '9'                 ? digit - '0'
                           : (digit | 32) >= 'a' && (digit | 32) <= 'f' ? (digit | 32) - 'a' + 10
                                                                        : -1;
        if (number < 0) return std::nullopt;
        value = value << 4 | uint32_t(number);
    }
    if (digits.size() == 6) value = value << 8 | 0xFF;
    return Color32(uint8_t(value >> 24), uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value));
}

// Takes a text apart: calls with each piece of plain text, and with each mark between its brackets.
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
            inside == "-" || inside == "c" || inside == "/c" || inside == "b" || inside == "/b" || ReadColor(inside);
        if (isMark)
            mark(inside);
        else
            plain(text.substr(0, 1));
        text.remove_prefix(isMark ? close + 1 : 1);
    }
}

// Where the font draws before the pieces go to the widget.
Mesh& Scratch() {
    static Ref<Mesh> mesh;
    if (!mesh) {
        mesh = Mesh::Make();
        mesh->kept = true;
    }
    return *mesh;
}

}  // namespace

std::string Label::StripMarks(std::string_view text) {
    std::string plain;
    WalkMarks(text, [&](std::string_view piece) { plain += piece; }, [](std::string_view) {});
    return plain;
}

std::string Label::GetPlainText() const { return marks ? StripMarks(text) : text; }

void Label::SetText(std::string wanted) {
    constexpr size_t mostUnits = 10'000;  // several screens full: only a broken or hostile text is longer
    if (wanted.size() > mostUnits) wanted.resize(Utf16Prefix(wanted, mostUnits).size());
    if (text == wanted) return;
    text = std::move(wanted);
    parsed = laidOut = false;
    SizeMayChange();
}

void Label::SetMarks(bool understood) {
    parsed = parsed && marks == understood;
    Set(marks, understood);
}

Ref<Font> Label::GetFont() const { return font ? font : Font::Default(); }

void Label::SetFont(Ref<Font> wanted) {
    if (font == wanted) return;
    font = std::move(wanted);
    parsed = laidOut = false;
    SizeMayChange();
}

void Label::SetEffectColor(const Color& wanted) {
    if (effectColor == wanted) return;
    effectColor = wanted;
    MarkChanged();
}

void Label::SetShownCharacters(std::optional<int> count) {
    if (shownCharacters == count) return;
    shownCharacters = count;
    MarkChanged();
}

int Label::GetCharacterCount() const { return LayOut(), int(signs.glyphs.size()); }

void Label::SetSize(glm::ivec2 wanted) {
    const glm::ivec2 before = GetSize();
    if (overflow == LabelOverflow::ResizeFreely) return;
    if (overflow == LabelOverflow::ResizeHeight) wanted.y = before.y;
    if (wanted == before) return;
    ApplySize(wanted);
    laidOut = false;
    SizeMayChange();
}

void Label::Parse() {
    parsed = true;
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
                    colors.push_back(*ReadColor(mark));
                note();
            });
    } else {
        signs.plain = text;
    }

    if (const Ref<Font> shapes = GetFont()) signs.glyphs = shapes->Shape(signs.plain);
    const std::vector<TextGlyph>& glyphs = signs.glyphs;
    signs.mayBreak.resize(glyphs.size());
    for (size_t i = 1; i < glyphs.size(); ++i)
        signs.mayBreak[i] = glyphs[i].start != glyphs[i - 1].start &&
                            MayBreakBetween(CharacterAt(signs.plain, size_t(glyphs[i - 1].start)),
                                            CharacterAt(signs.plain, size_t(glyphs[i].start)));
    for (size_t from = 0, glyph = 0; from <= signs.plain.size();) {
        const size_t to = std::min(signs.plain.find('\n', from), signs.plain.size()), first = glyph;
        while (glyph < glyphs.size() && size_t(glyphs[glyph].start) < to) ++glyph;
        signs.paragraphs.push_back({first, glyph, int32_t(from), int32_t(to), 0});
        from = to + 1;
    }
}

// Japanese phrases stay whole where that takes no further line, and no last sign stands alone.
bool Label::Wrap(float size, float width, bool onlyOneLine) {
    const std::vector<TextGlyph>& glyphs = signs.glyphs;
    const float room = width / size, gap = spacing.x / size;
    const auto characterOf = [&](size_t glyph) { return CharacterAt(signs.plain, size_t(glyphs[glyph].start)); };
    const auto endsPhrase = [&](size_t next) {
        return EndsPhrase(next > 1 ? characterOf(next - 2) : 0, characterOf(next - 1), characterOf(next));
    };
    bool cutsWords = false, cutsPhrases = false;

    const auto breakLines = [&](bool keepsPhrases) {
        lines.clear();
        for (const Line& paragraph : signs.paragraphs) {
            size_t first = paragraph.first;
            int32_t from = paragraph.from;
            while (true) {
                // As many signs as fit, the spaces at the end not counted; back to the last place where a line may end.
                struct End {
                    size_t glyph;
                    float shown;
                } last{first, 0}, word{first, 0}, phrase{first, 0};
                for (float reached = 0; last.glyph < paragraph.last; ++last.glyph) {
                    if (last.glyph > first && signs.mayBreak[last.glyph]) {
                        word = last;
                        const bool leavesOne = last.glyph + 1 == paragraph.last;
                        if (endsPhrase(last.glyph) && (!leavesOne || phrase.glyph == first)) phrase = last;
                    }
                    reached += glyphs[last.glyph].advance + (last.glyph > first ? gap : 0);
                    if (characterOf(last.glyph) == ' ') continue;
                    if (reached > room + 0.001f && last.glyph > first) break;
                    last.shown = reached;
                }
                if (last.glyph < paragraph.last) {
                    cutsPhrases |= phrase.glyph != word.glyph;
                    if (keepsPhrases && phrase.glyph > first) word = phrase;
                    if (word.glyph > first && !onlyOneLine)
                        last = word;
                    else
                        cutsWords = true;
                }
                const int32_t to = last.glyph < paragraph.last ? glyphs[last.glyph].start : paragraph.to;
                lines.push_back({first, last.glyph, from, to, last.shown});
                first = last.glyph, from = to;
                if (first >= paragraph.last || onlyOneLine) break;
            }
            if (onlyOneLine) break;
        }
    };
    breakLines(false);
    const bool whole = !cutsWords;
    if (!cutsPhrases || onlyOneLine) return whole;
    std::vector<Line> fewest = lines;
    breakLines(true);
    if (lines.size() > fewest.size()) lines = std::move(fewest);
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

// The largest letters with which everything fits. Words are only cut where keeping them whole would make the text much
// smaller.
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
    const int whole = findLargest(false), cut = whole < fontSize * 3 / 4 ? findLargest(true) : whole;
    shownSize = float(whole < cut * 3 / 4 ? cut : whole);
    Wrap(shownSize, room.x);
    if (maxLines > 0 && lines.size() > size_t(maxLines)) lines.resize(size_t(maxLines));
}

// Where lines stand in their label: 0 at its left edge, 1 at its right.
static float ColumnOf(const Label& label) {
    const LabelAlignment alignment = label.GetAlignment();
    return alignment == LabelAlignment::Automatic ? label.GetPivotOffset().x : float(int(alignment) - 1) * 0.5f;
}

void Label::LayOutNow() {
    laidOut = true;
    if (!parsed) Parse();
    const glm::vec2 room(GetSize());
    shownSize = float(fontSize);
    const float step = LineStep(shownSize);
    // Centred lines become about equally long, so that no last word stands alone. Japanese keeps the lines of its
    // phrases.
    const auto even = [this] {
        const size_t count = lines.size();
        if (count == signs.paragraphs.size() || lines.back().last < signs.glyphs.size() || ColumnOf(*this) != 0.5f)
            return;
        const auto endsAtSpace = [&](const Line& line) {
            const size_t to = size_t(line.to);
            return to == signs.plain.size() || signs.plain[to] == '\n' || (to > 0 && signs.plain[to - 1] == ' ');
        };
        if (!std::all_of(lines.begin(), lines.end(), endsAtSpace)) return;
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
    switch (overflow) {
        case LabelOverflow::ShrinkContent:
            Shrink(room);
            even();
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
            Wrap(shownSize, wraps ? room.x : maxWidth > 0 ? float(maxWidth) : Endless);
            if (maxLines > 0 && lines.size() > size_t(maxLines)) lines.resize(size_t(maxLines));
            even();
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

// The pen at the beginning of a line, on the line that letters stand on.
glm::vec2 Label::LineStart(size_t line) const {
    const Rect area = GetLocalRect();
    const float width = line < lines.size() ? lines[line].width * shownSize : 0;
    const float step = LineStep(shownSize), height = step * float(std::max<size_t>(lines.size(), 1)) - spacing.y;
    const float top = area.Top() - (area.height - height) * (1 - GetPivotOffset().y);
    const Ref<Font> shapes = GetFont();
    return {area.x + (area.width - width) * ColumnOf(*this),
            top - step * float(line) - (shapes ? shapes->GetAscent(shownSize) : 0)};
}

void Label::DrawSigns(WidgetShape& looks, bool asEffect) const {
    const Ref<Font> shapes = GetFont();
    if (!shapes) return;
    const UIRoot* root = UIRoot::FindAbove(GetNode());
    const float pixel = root ? root->GetPixelSize() : 1;
    const bool hasIdeographs = std::ranges::any_of(signs.glyphs, [this](const TextGlyph& glyph) {
        return IsIdeograph(CharacterAt(signs.plain, size_t(glyph.start)));
    });
    const float weight = effect == LabelEffect::Outline ? FindWeight(shownSize, pixel, hasIdeographs) : 0;
    const Color own(glm::vec3(GetColor()), 1);
    const glm::vec2 shift =
        asEffect && effect == LabelEffect::Shadow ? glm::vec2(effectDistance.x, -effectDistance.y) : glm::vec2(0);
    const size_t most = shownCharacters ? size_t(std::max(*shownCharacters, 0)) : signs.glyphs.size();
    Mesh& mesh = Scratch();
    mesh.Clear();
    size_t style = 0;
    for (size_t number = 0; number < lines.size(); ++number) {
        const Line& line = lines[number];
        const size_t last = std::min(line.last, most);
        glm::vec2 pen = LineStart(number) + shift;
        for (size_t first = line.first; first < last;) {
            while (style + 1 < signs.styles.size() && signs.styles[style + 1].from <= signs.glyphs[first].start)
                ++style;
            const Style& now = signs.styles[style];
            size_t end = first + 1;  // letters that stand apart are drawn one by one
            if (spacing.x == 0)
                while (end < last &&
                       (style + 1 == signs.styles.size() || signs.glyphs[end].start < signs.styles[style + 1].from))
                    ++end;
            Font::Look look{.resolution = 1 / pixel};
            const Color color = now.color ? Color(*now.color) : own;
            const bool graded = gradient && !now.exact;
            look.color = asEffect ? effectColor : graded ? color * topColor : color;
            if (!asEffect && graded) look.lower = color * bottomColor;
            look.outline = weight + (now.bold ? shownSize * 0.03f : 0) +
                           (asEffect && effect == LabelEffect::Outline ? effectDistance.x : 0);
            pen = shapes->Draw(mesh, std::span(signs.glyphs).subspan(first, end - first), pen, shownSize, look);
            pen.x += spacing.x;
            first = end;
        }
    }
    for (size_t i = 0; i < mesh.vertices.size(); ++i) looks.points.emplace_back(mesh.vertices[i]);
    looks.places.insert(looks.places.end(), mesh.uvs.begin(), mesh.uvs.end());
    looks.colors.insert(looks.colors.end(), mesh.colors.begin(), mesh.colors.end());
}

void Label::Fill(WidgetShape& looks) {
    LayOut();
    if (effect != LabelEffect::None) DrawSigns(looks, true);
    DrawSigns(looks, false);
}

Rect Label::PlaceInLine(size_t number, size_t from, size_t to) const {
    const Ref<Font> shapes = GetFont();
    const glm::vec2 start = LineStart(number);
    Rect place{start.x, start.y - (shapes ? shapes->GetDescent(shownSize) : 0), 0,
               shapes ? shapes->GetLineHeight(shownSize) : shownSize};
    if (number >= lines.size()) return place;
    for (size_t i = lines[number].first; i < lines[number].last && size_t(signs.glyphs[i].start) < to; ++i) {
        const float advance = signs.glyphs[i].advance * shownSize + spacing.x;
        (size_t(signs.glyphs[i].start) < from ? place.x : place.width) += advance;
    }
    return place;
}

Rect Label::GetCursorPlace(size_t at) const {
    LayOut();
    size_t number = 0;
    while (number + 1 < lines.size() && size_t(lines[number + 1].from) <= at) ++number;
    return PlaceInLine(number, at, at);
}

std::vector<Rect> Label::GetRangePlaces(size_t from, size_t to) const {
    LayOut();
    std::vector<Rect> places;
    for (size_t number = 0; number < lines.size() && from < to; ++number)
        if (size_t(lines[number].from) < to && size_t(lines[number].to) > from)
            places.push_back(PlaceInLine(number, from, to));
    return places;
}

size_t Label::FindCharacter(glm::vec2 point) const {
    LayOut();
    if (lines.empty()) return 0;
    const float step = LineStep(shownSize), top = GetCursorPlace(0).Top();
    const size_t number = size_t(std::clamp(int((top - point.y) / step), 0, int(lines.size()) - 1));
    const Line& line = lines[number];
    float x = LineStart(number).x;
    for (size_t i = line.first; i < line.last; ++i) {
        const float advance = signs.glyphs[i].advance * shownSize;
        if (point.x < x + advance * 0.5f) return size_t(signs.glyphs[i].start);
        x += advance + spacing.x;
    }
    return size_t(line.to);
}

void Typewriter::Restart() {
    shown = 0;
    writing = true;
    if (Label* label = Get<Label>()) label->SetShownCharacters(0);
}

void Typewriter::Finish() {
    if (Label* label = Get<Label>()) label->SetShownCharacters(std::nullopt);
    if (std::exchange(writing, false)) finished();
}

void Typewriter::OnDisabled() {
    writing = false;
    Finish();
}

void Typewriter::OnFrame() {
    Label* label = writing ? Get<Label>() : nullptr;
    if (!label) return;
    shown += double(Clock::UnscaledFrameTime()) * charactersPerSecond;
    if (shown >= label->GetCharacterCount())
        Finish();
    else
        label->SetShownCharacters(int(shown));
}
