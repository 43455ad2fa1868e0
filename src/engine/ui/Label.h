// A widget that shows text. Korean, Latin and Japanese mix freely, and all labels share one texture.
//
// "[2634BC]word[-]" shows the word in this colour, and "[b]word[/b]" shows it in bold. Between "[c]" and "[/c]",
// colours ignore the label's gradient. Other brackets are shown as they are.
#pragma once

#include "engine/gfx/Font.h"
#include "engine/ui/UIWidget.h"

enum class LabelOverflow : uint8_t {
    ShrinkContent,  // smaller letters until the text fits
    ClampContent,   // what doesn't fit isn't shown
    ResizeFreely,   // the label takes the size of the text
    ResizeHeight    // wraps at the label's width and adjusts the label's height
};
ENUM_TYPE(LabelOverflow)
enum class LabelEffect : uint8_t { None, Shadow, Outline };
ENUM_TYPE(LabelEffect)
enum class LabelAlignment : uint8_t { Automatic, Left, Center, Right };  // Automatic follows the pivot
ENUM_TYPE(LabelAlignment)

class Label : public UIWidget {
    CLASS_TYPE(Label)

public:
    const std::string& GetText() const { return text; }
    void SetText(std::string wanted);
    // The text without markup.
    std::string GetPlainText() const;
    static std::string StripMarks(std::string_view text);

    // The label's font. Null selects the default font.
    Ref<Font> GetFont() const;
    void SetFont(Ref<Font> wanted);
    int GetFontSize() const { return fontSize; }
    void SetFontSize(int wanted) { Set(fontSize, std::clamp(wanted, 1, 500)); }
    bool GetMarks() const { return marks; }
    void SetMarks(bool understood);

    LabelOverflow GetOverflow() const { return overflow; }
    void SetOverflow(LabelOverflow wanted) { Set(overflow, wanted); }
    LabelAlignment GetAlignment() const { return alignment; }
    void SetAlignment(LabelAlignment wanted) { Set(alignment, wanted); }
    // The highest number of lines; 0 for no limit.
    int GetMaxLines() const { return maxLines; }
    void SetMaxLines(int wanted) { Set(maxLines, std::max(wanted, 0)); }
    // The width at which a ResizeFreely label wraps; 0 for no wrapping.
    int GetMaxWidth() const { return maxWidth; }
    void SetMaxWidth(int wanted) { Set(maxWidth, std::max(wanted, 0)); }
    // Extra space between letters and between lines, in units.
    glm::vec2 GetSpacing() const { return spacing; }
    void SetSpacing(glm::vec2 wanted) { Set(spacing, wanted); }

    LabelEffect GetEffect() const { return effect; }
    void SetEffect(LabelEffect wanted) { Set(effect, wanted); }
    const Color& GetEffectColor() const { return effectColor; }
    void SetEffectColor(const Color& wanted);
    // The shadow's offset to the right and down. For an outline, x is the thickness.
    glm::vec2 GetEffectDistance() const { return effectDistance; }
    void SetEffectDistance(glm::vec2 wanted) { Set(effectDistance, wanted); }
    bool GetGradient() const { return gradient; }
    void SetGradient(bool wanted) { Set(gradient, wanted); }
    const Color& GetTopColor() const { return topColor; }
    void SetTopColor(const Color& wanted) { Set(topColor, wanted); }
    const Color& GetBottomColor() const { return bottomColor; }
    void SetBottomColor(const Color& wanted) { Set(bottomColor, wanted); }

    // The displayed size of the text, and its displayed font size.
    glm::vec2 GetTextSize() const;
    int GetShownFontSize() const;
    int GetLineCount() const;
    // The wrapped lines, without markup.
    std::vector<std::string> GetLines() const;
    // The cursor's rectangle, in the label's local space. `at` is the cursor's byte offset in the plain text.
    Rect GetCursorPlace(size_t at) const;
    // The rectangles that a range of text covers, one per line.
    std::vector<Rect> GetRangePlaces(size_t from, size_t to) const;
    size_t FindCharacter(glm::vec2 point) const;  // the byte offset nearest to the point

    // If set, only this many characters are shown, from the start of the text. They have the same places as in the
    // whole text.
    std::optional<int> GetShownCharacters() const { return shownCharacters; }
    void SetShownCharacters(std::optional<int> count);
    int GetCharacterCount() const;

    // Resizes the label to fit its text.
    void MakePixelPerfect() override;
    Material* GetMaterial() const override { return Font::GetMaterial().Get(); }
    void SetSize(glm::ivec2 wanted) override;

protected:
    bool IsSharp() const override { return true; }
    void Fill(WidgetShape& looks) override;
    void UpdateSize() override { LayOut(); }

private:
    struct Style {
        int32_t from;
        std::optional<Color32> color;
        bool exact = false, bold = false;
    };
    struct Line {
        size_t first, last;  // indices of glyphs
        int32_t from, to;    // byte offsets in Signs::plain
        float width;         // at font size 1
    };
    // The parsed and shaped text, which is independent of the font size.
    struct Signs {
        std::string plain;
        std::vector<Style> styles;  // sorted by start
        std::vector<TextGlyph> glyphs;
        std::vector<bool> mayBreak;  // for each glyph, whether a new line may begin with it
        std::vector<Line> paragraphs;
    };

    template <class T>
    void Set(T& member, const T& wanted) {
        if (member == wanted) return;
        member = wanted;
        laidOut = false;
        SizeMayChange();
    }
    void LayOut() const {
        if (!laidOut) const_cast<Label*>(this)->LayOutNow();
    }
    void LayOutNow();
    void Parse();
    // Breaks the text into lines no wider than `width`. False if a word had to be cut.
    bool Wrap(float size, float width, bool onlyOneLine = false);
    bool Fits(float size, glm::vec2 room) const;
    void Shrink(glm::vec2 room);
    float LineStep(float size) const;
    glm::vec2 LineStart(size_t line) const;
    Rect PlaceInLine(size_t line, size_t from, size_t to) const;
    void DrawSigns(WidgetShape& looks, bool asEffect) const;

    std::string text;
    Ref<Font> font;
    int fontSize = 24;
    bool marks = true;
    LabelOverflow overflow = LabelOverflow::ShrinkContent;
    LabelAlignment alignment = LabelAlignment::Automatic;
    int maxLines = 0;
    int maxWidth = 0;
    glm::vec2 spacing{0};
    LabelEffect effect = LabelEffect::None;
    Color effectColor{0, 0, 0, 1};
    glm::vec2 effectDistance{1, 1};
    bool gradient = false;
    Color topColor{1}, bottomColor{0.7f, 0.7f, 0.7f, 1};
    std::optional<int> shownCharacters;

    Signs signs;
    std::vector<Line> lines;
    float shownSize = 0;
    bool parsed = false;
    bool laidOut = false;
};

// Reveals a label's text letter by letter. The label is on the same object.
class Typewriter final : public Component {
    CLASS_TYPE(Typewriter)

public:
    float charactersPerSecond = 20;

    // Types the label's current text from the beginning.
    void Restart();
    // Shows the whole text at once.
    void Finish();
    Event<> finished;

protected:
    void OnEnabled() override { Restart(); }
    void OnDisabled() override;
    void OnFrame() override;

private:
    double shown = 0;
    bool writing = false;
};
