/*
 * Keeps a label's settings, draws its laid-out text and converts between byte offsets and places
 * on the label. Setters don't lay out anything themselves: they clear `parsed`, `laidOut` or
 * neither, depending on what the change affects, and report the change. Code that reads the glyphs
 * or lines calls LayOut first, which does the work only if `laidOut` is false. Fill then draws the
 * effect and the letters through one scratch mesh. Typewriter reveals the text by raising the
 * number of shown characters each frame.
 */
#include "engine/ui/Label.h"

#include "engine/asset/Fields.h"
#include "engine/base/Utf16.h"
#include "engine/scene/Clock.h"
#include "engine/ui/LineBreaks.h"
#include "engine/ui/UIRoot.h"

ENUM_VALUES(LabelOverflow, {"ShrinkContent", 0}, {"ClampContent", 1}, {"ResizeFreely", 2}, {"ResizeHeight", 3})
ENUM_VALUES(LabelEffect, {"None", 0}, {"Shadow", 1}, {"Outline", 2})
ENUM_VALUES(LabelAlignment, {"Automatic", 0}, {"Left", 1}, {"Center", 2}, {"Right", 3})
DESCRIBE(Label, UIWidget, PROPERTY(Font), PROPERTY(FontSize), PROPERTY(Marks), PROPERTY(Overflow), PROPERTY(Alignment),
         PROPERTY(MaxLines), PROPERTY(MaxWidth), PROPERTY(Spacing), PROPERTY(Effect), PROPERTY(EffectColor),
         PROPERTY(EffectDistance), PROPERTY(Gradient), PROPERTY(TopColor), PROPERTY(BottomColor), PROPERTY(Text))
DESCRIBE(Typewriter, Component, FIELD(charactersPerSecond))

namespace {

// Returns how much to thicken outlined letters, so that thin strokes don't fade. Letters with many strokes are
// thickened less, so that the strokes don't run together.
float FindWeight(float size, float pixel, bool isJapanese, bool isChinese, bool isKorean) {
    // At size 24 and pixel size 1, `wanted` is 0.48 and `blur` 0.4. Latin or Korean text then gets
    // 0.48, kana alone 0.2, and text with Chinese characters about 0.13.
    const float wanted = size * 0.02f, blur = pixel * 0.4f;
    const bool isSmall = wanted < blur;
    // Tested before Japanese, since a single ideograph sets isChinese, even in a Japanese text.
    if (isChinese) return isSmall ? blur / 2 : std::max((wanted - blur) / 2, blur / 3);
    if (isJapanese && !isSmall) return std::max(wanted - blur, blur) / 2;
    return isSmall && !isKorean ? blur : wanted;
}

// The font draws into this mesh, and the label copies the result.
Mesh& Scratch() {
    // Shared by all labels, so its content is valid only until the next DrawSigns clears it.
    static Ref<Mesh> mesh;
    if (!mesh) {
        mesh = Mesh::Make();
        mesh->kept = true;
    }
    return *mesh;
}

}  // namespace

std::string Label::GetPlainText() const { return marks ? StripMarks(text) : text; }

void Label::SetText(std::string wanted) {
    constexpr size_t mostUnits = 10'000;  // enough to fill several screens; only a broken or hostile text is longer
    // The limit counts UTF-16 units, while size() counts bytes. Bytes are never fewer than units,
    // so the cheap test above misses nothing: 4,000 Korean syllables take 12,000 bytes but stay
    // whole.
    if (wanted.size() > mostUnits) wanted.resize(Utf16Prefix(wanted, mostUnits).size());
    if (text == wanted) return;
    text = std::move(wanted);
    parsed = laidOut = false;
    SizeMayChange();
}

void Label::SetMarks(bool understood) {
    // The comparison must come before Set, which overwrites `marks`.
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
    // A colour doesn't move any letters, so the layout stays valid and only the drawing is
    // renewed.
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
    // The text decides the size here, so a size from outside is ignored. With ResizeHeight only
    // the width is taken, for the same reason.
    if (overflow == LabelOverflow::ResizeFreely) return;
    if (overflow == LabelOverflow::ResizeHeight) wanted.y = before.y;
    if (wanted == before) return;
    ApplySize(wanted);
    laidOut = false;
    SizeMayChange();
}

// Cuts each line into runs of glyphs with one style and draws each run with one call. The result
// is appended to `looks`, so that Fill can stack two passes.
void Label::DrawSigns(WidgetShape& looks, bool asEffect) const {
    const Ref<Font> shapes = GetFont();
    if (!shapes) return;
    const UIRoot* root = UIRoot::FindAbove(GetNode());
    const float pixel = root ? root->GetPixelSize() : 1;
    bool isJapanese = false, isChinese = false, isKorean = false;
    // Looks at the whole text, not just the shown characters, so that the thickness doesn't change
    // while a Typewriter is writing.
    for (const TextGlyph& glyph : signs.glyphs) {
        const char32_t character = CharacterAt(signs.plain, size_t(glyph.start));
        isJapanese = isJapanese || IsJapanese(character);
        isChinese = isChinese || (character >= 0x3400 && character <= 0x9FFF);
        isKorean = isKorean || (character >= 0xAC00 && character <= 0xD7A3);
    }
    const float weight = effect == LabelEffect::Outline && effectColor.a > 0
                             ? FindWeight(shownSize, pixel, isJapanese, isChinese, isKorean)
                             : 0;
    const Color own(glm::vec3(GetColor()), 1);
    // The distance counts downwards but y points up, so (1, 1) becomes (1, -1).
    const glm::vec2 shift =
        asEffect && effect == LabelEffect::Shadow ? glm::vec2(effectDistance.x, -effectDistance.y) : glm::vec2(0);
    const size_t most = shownCharacters ? size_t(std::max(*shownCharacters, 0)) : signs.glyphs.size();
    Mesh& mesh = Scratch();
    mesh.Clear();
    // Kept across lines: glyphs and styles both follow the text order, so the index only moves
    // forward.
    size_t style = 0;
    for (size_t number = 0; number < lines.size(); ++number) {
        const Line& line = lines[number];
        const size_t last = std::min(line.last, most);
        glm::vec2 pen = LineStart(number) + shift;
        for (size_t first = line.first; first < last;) {
            // Several styles may begin before the same glyph; the last of them applies.
            while (style + 1 < signs.styles.size() && signs.styles[style + 1].from <= signs.glyphs[first].start)
                ++style;
            const Style& current = signs.styles[style];
            size_t end = first + 1;  // with extra spacing, letters are drawn one by one
            if (spacing.x == 0)
                while (end < last &&
                       (style + 1 == signs.styles.size() || signs.glyphs[end].start < signs.styles[style + 1].from))
                    ++end;
            Font::Look look{.resolution = 1 / pixel};
            const Color color = current.color ? Color(*current.color) : own;
            const bool graded = gradient && !current.exact;
            look.color = asEffect ? effectColor : graded ? color * topColor : color;
            if (!asEffect && graded) look.lower = color * bottomColor;
            // For bold Latin text at size 24 and pixel size 1 with an outline of 1, the letters
            // get 0.48 + 0.72 = 1.2 and the effect pass below them 2.2.
            look.outline = weight + (current.bold ? shownSize * 0.03f : 0) +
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
    // The effect comes first, so that the letters lie on top of it.
    if (effect != LabelEffect::None && effectColor.a > 0) DrawSigns(looks, true);
    DrawSigns(looks, false);
}

// Glyphs before `from` push the left edge along, and those from `from` up to `to` add to the
// width. With letters 10 wide and no spacing, the range 1 to 3 starts at 10 and is 20 wide. Equal
// offsets give a cursor of width 0.
Rect Label::PlaceInLine(size_t number, size_t from, size_t to) const {
    const Ref<Font> shapes = GetFont();
    const glm::vec2 start = LineStart(number);
    Rect place{start.x, start.y - (shapes ? shapes->GetDescent(shownSize) : 0), 0,
               shapes ? shapes->GetLineHeight(shownSize) : shownSize};
    // A label without lines still has a place for the cursor, at the start of the first line.
    if (number >= lines.size()) return place;
    for (size_t i = lines[number].first; i < lines[number].last && size_t(signs.glyphs[i].start) < to; ++i) {
        const float advance = signs.glyphs[i].advance * shownSize + spacing.x;
        (size_t(signs.glyphs[i].start) < from ? place.x : place.width) += advance;
    }
    return place;
}

Rect Label::GetCursorPlace(size_t at) const {
    LayOut();
    // Picks the last line that starts at or before `at`, so an offset exactly at a wrap belongs to
    // the later line.
    size_t number = 0;
    while (number + 1 < lines.size() && size_t(lines[number + 1].from) <= at) ++number;
    return PlaceInLine(number, at, at);
}

std::vector<Rect> Label::GetRangePlaces(size_t from, size_t to) const {
    LayOut();
    // Lines that only touch the range at its end are left out, and an empty range gives no
    // rectangles.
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
        // The left half of a letter stands for the offset before it, the right half for the next
        // one.
        if (point.x < x + advance * 0.5f) return size_t(signs.glyphs[i].start);
        x += advance + spacing.x;
    }
    // In a wrapped line, the position after the last character already belongs to the next line.
    const bool isWrapped = number + 1 < lines.size() && lines[number + 1].from == line.to && line.last > line.first;
    // GetCursorPlace would show line.to at the start of the next line, so the cursor goes before
    // the last letter to stay in the line that was hit.
    return size_t(isWrapped ? signs.glyphs[line.last - 1].start : line.to);
}

void Typewriter::Restart() {
    shown = 0;
    writing = true;
    if (Label* label = Get<Label>()) label->SetShownCharacters(0);
}

void Typewriter::Finish() {
    if (Label* label = Get<Label>()) label->SetShownCharacters(std::nullopt);
    // The flag is cleared before the event, so a listener may call Restart, and a second Finish
    // raises nothing.
    if (std::exchange(writing, false)) finished();
}

void Typewriter::OnDisabled() {
    // Cleared first, so that Finish shows the whole text without raising `finished`.
    writing = false;
    Finish();
}

void Typewriter::OnFrame() {
    Label* label = writing ? Get<Label>() : nullptr;
    if (!label) return;
    // Fractions carry over between frames: at 20 characters per second and 60 frames per second, a
    // letter appears about every third frame.
    shown += double(Clock::UnscaledFrameTime()) * charactersPerSecond;
    // The count is read anew each frame, so the text may change during writing. An empty text
    // finishes at the first frame.
    if (shown >= label->GetCharacterCount())
        Finish();
    else
        label->SetShownCharacters(int(shown));
}
