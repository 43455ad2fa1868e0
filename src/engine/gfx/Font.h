// Measures and shapes text, and draws it into meshes. Fallback fonts supply missing characters, so Korean, Latin and
// Japanese mix freely.
//
//     std::vector<TextGlyph> line = font->Shape("안녕 Bora");
//     font->Draw(mesh, line, {0, 0}, 24, {.color = black, .outline = 2});   // the outline, under the text
//     font->Draw(mesh, line, {0, 0}, 24, {.color = white});
//
// All texts of all fonts and sizes share one texture, and so one draw call.
#pragma once

#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"

// A glyph of shaped text. Lengths are fractions of the font size.
struct TextGlyph {
    float advance = 0;    // to the next glyph, kerning included
    glm::vec2 offset{0};  // from the pen's position
    uint32_t glyph = 0;   // the glyph's index in its font
    int32_t start = 0;    // byte offset of the glyph's characters in the text; several glyphs can share an offset
    uint8_t face = 0;     // which font has the glyph: 0 for this font, otherwise the number of a fallback font
};

class Font final : public Asset {
    CLASS_TYPE(Font)

public:
    // Load a font from a file, or from a file's bytes. Null if the file is missing or not a font.
    static Ref<Font> Load(const std::string& path);
    static Ref<Font> Decode(std::string file);
    // The game's default font: round, with Hangul, Latin, kana and kanji. Null if no font is installed.
    static Ref<Font> Default();
    // Adds a font for characters that all earlier fonts lack. Japanese characters prefer a Japanese font.
    void AddSubstitute(Ref<Font> font);
    bool HasCharacter(char32_t character) const;

    // Shapes one line. Skips control characters and line breaks. Characters that are in no font are shown as boxes.
    std::vector<TextGlyph> Shape(std::string_view text) const;
    static float GetWidth(std::span<const TextGlyph> glyphs, float size);
    float GetWidth(std::string_view text, float size) const { return GetWidth(Shape(text), size); }
    // The line height, and the extent above and below the baseline.
    float GetLineHeight(float size) const { return (ascent + descent) * size; }
    float GetAscent(float size) const { return ascent * size; }
    float GetDescent(float size) const { return descent * size; }

    struct Look {
        Color32 color{255, 255, 255};  // at the upper edge of the line
        std::optional<Color32> lower;  // the colour at the lower edge of the line; if empty, the same as `color`
        float outline = 0;             // the width of a rounded outline
        float resolution = 1;          // how many screen pixels a unit of the mesh has
    };
    // Adds glyphs to a mesh. The first glyph begins at `pen`, a point on the baseline. Returns the new pen position. If
    // the text has a shadow or an outline, draw that first.
    glm::vec2 Draw(Mesh& mesh, std::span<const TextGlyph> glyphs, glm::vec2 pen, float size, const Look& look,
                   int part = 0) const;

    // The glyph texture and material shared by all text.
    static Ref<Texture> GetTexture();
    static Ref<Material> GetMaterial();
    // If the texture had no room for a glyph, clears the texture and returns true. All text must then be drawn again.
    static bool ResetFullTexture();

private:
    struct Face;
    Font();
    ~Font() override;
    const Font* FontOf(char32_t character, uint8_t& face) const;

    std::unique_ptr<Face> own;
    std::vector<Ref<Font>> substitutes;
    float ascent = 0.8f, descent = 0.2f;
};
