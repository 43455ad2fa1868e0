// Lettering: measures texts and lays them out, in memory alone, and draws them into meshes. Fonts stand in for each
// other where one lacks a character, so Korean, Latin and Japanese mix freely.
//
//     std::vector<TextGlyph> line = font->Shape("안녕 Bora");
//     font->Draw(mesh, line, {0, 0}, 24, {.color = black, .outline = 2});   // below
//     font->Draw(mesh, line, {0, 0}, 24, {.color = white});
//
// All texts of all fonts and sizes share one texture, and so one draw call.
#pragma once

#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"

// A sign of a text that was laid out. Lengths are parts of the font's size: multiply them by it.
struct TextGlyph {
    float advance = 0;    // to the next sign, kerning included
    glm::vec2 offset{0};  // from the pen
    uint32_t glyph = 0;   // its number in the face
    int32_t start = 0;    // where its characters begin in the text, in bytes; several signs may share one start
    uint8_t face = 0;     // which of the fonts that stand in for each other has it
};

class Font final : public Asset {
    CLASS_TYPE(Font)

public:
    // None when the file is missing or no font.
    static Ref<Font> Load(const std::string& path);
    static Ref<Font> Decode(std::string file);
    // The game's own lettering: round, with Hangul, Latin, kana and kanji. None where no font is installed.
    static Ref<Font> Default();
    // Another font that gives the characters this one lacks. Those added first are asked first.
    void AddSubstitute(Ref<Font> font);
    bool HasCharacter(char32_t character) const;

    // Lays out one line. Line breaks and other control characters take no room; what no font has shows as a box.
    std::vector<TextGlyph> Shape(std::string_view text) const;
    static float GetWidth(std::span<const TextGlyph> glyphs, float size);
    float GetWidth(std::string_view text, float size) const { return GetWidth(Shape(text), size); }
    // From one line to the next; above and below the line that letters stand on.
    float GetLineHeight(float size) const { return (ascent + descent) * size; }
    float GetAscent(float size) const { return ascent * size; }
    float GetDescent(float size) const { return descent * size; }

    struct Look {
        Color32 color{255, 255, 255};  // at the upper edge of the line
        std::optional<Color32> lower;  // at its lower edge, when that differs
        float outline = 0;             // thickens the letters by so much on every side, round
        float resolution = 1;          // pixels of the screen in a unit of the size: text is sharp at this
    };
    // Adds signs to a mesh, with the pen on the line that they stand on. Answers where the pen is then. A text in
    // several colours is several calls; an outline or a shadow is a call of its own before them.
    glm::vec2 Draw(Mesh& mesh, std::span<const TextGlyph> glyphs, glm::vec2 pen, float size, const Look& look,
                   int part = 0) const;

    // What all texts are drawn with.
    static Ref<Texture> GetTexture();
    static Ref<Material> GetMaterial();
    // Changes when the texture was full and begun anew, which happens between frames: then draw every text again.
    static int GetGeneration();
    static void BeginFrame();  // called by drawing

private:
    struct Face;
    Font();
    ~Font() override;
    const Font* FontOf(char32_t character, uint8_t& face) const;

    std::unique_ptr<Face> own;
    std::vector<Ref<Font>> substitutes;
    float ascent = 0.8f, descent = 0.2f;
};
