/*
 * Checks how texts become glyphs and glyphs become meshes, without opening a window. Most tests
 * shape a text with the default font and then either measure the glyphs or draw them into a mesh
 * and look at its bounds, colours or texture coordinates. The last test goes further and reads the
 * pixels of the page that holds the drawn letters. Others feed in broken or foreign text, which
 * must neither crash the shaping nor reach the screen as unknown signs.
 */
#include <gtest/gtest.h>

#include "engine/gfx/ShownText.h"

namespace {

// The bounds of drawn letters, measured from the baseline.
Bounds Drawn(std::string_view text, const Font::Look& look = {}, float size = 30) {
    const Ref<Font> font = Font::Default();
    const Ref<Mesh> mesh = Mesh::Make();
    font->Draw(*mesh, font->Shape(text), {0, 0}, size, look);
    mesh->MarkChanged();
    const Bounds bounds = mesh->GetBounds();
    mesh->Destroy();
    return bounds;
}

TEST(Font, EveryLanguageOfTheGameHasItsLetters) {
    const Ref<Font> font = Font::Default();
    ASSERT_TRUE(font);
    // The default font combines several fonts. The first one leaves 힣 blank, so another must draw it.
    for (const char* sign : {"A", "é", "가", "뷁", "힣", "ひ", "ー", "営", "円", "♥", "\xF0\x9F\x98\x80"}) {
        // A blank glyph would have an advance but no drawn size, so the bounds are checked and not
        // the width of the text.
        EXPECT_GT(Drawn(sign).Size().x, 3) << sign;
        EXPECT_GT(Drawn(sign).Size().y, 2) << sign;
    }
    // The emoji passes the size check above although the font lacks it, so a visible drawing
    // doesn't prove that a character is there.
    EXPECT_FALSE(font->HasCharacter(U'😀'));
    EXPECT_TRUE(font->HasCharacter(U'힣'));
}

TEST(Font, KanaAndKanjiComeFromOneFont) {
    const std::vector<TextGlyph> glyphs = Font::Default()->Shape("営業ペットハウスの「ドア」、開く！");
    EXPECT_TRUE(std::ranges::all_of(glyphs, [&](const TextGlyph& glyph) { return glyph.face == glyphs[0].face; }));
}

TEST(Font, MeasuresWithoutADevice) {
    const Ref<Font> font = Font::Default();
    EXPECT_FLOAT_EQ(font->GetWidth("안녕", 40), 2 * font->GetWidth("안녕", 20));
    EXPECT_LT(font->GetWidth("AVAV", 100), 2 * font->GetWidth("A", 100) + 2 * font->GetWidth("V", 100));  // kerning
    EXPECT_FLOAT_EQ(font->GetWidth("\n\x01", 20), 0);
    EXPECT_GT(font->GetLineHeight(20), font->GetAscent(20));

    const std::vector<TextGlyph> glyphs = font->Shape("a 가営!");
    std::vector<int> starts;
    for (const TextGlyph& glyph : glyphs) starts.push_back(glyph.start);
    // A glyph's start is its byte in the UTF-8 text. The Korean and the Japanese sign take 3 bytes
    // each, so the glyphs after them start at 5 and 8.
    EXPECT_EQ(starts, (std::vector{0, 1, 2, 5, 8}));
    EXPECT_FLOAT_EQ(Font::GetWidth(std::span(glyphs).first(2), 10) + Font::GetWidth(std::span(glyphs).subspan(2), 10),
                    font->GetWidth("a 가営!", 10));
}

TEST(Font, BrokenTextDoesNoHarm) {
    const Ref<Font> font = Font::Default();
    // These are invalid bytes, signs that are cut off, an overlong zero and a lone surrogate. The
    // last text is valid, but piles three accents on one letter.
    for (const char* text :
         {"", "\xff\xfe", "\xea\xb0", "a\xf0\x9f", "\xc0\x80", "\xed\xa0\x80", "e\xcc\x81\xcc\x81\xcc\x81"}) {
        for (const TextGlyph& glyph : font->Shape(text)) EXPECT_LT(glyph.start, int(strlen(text)));
        Drawn(text);
    }
    EXPECT_FALSE(Font::Decode("no font"));
    EXPECT_FALSE(Font::Decode(""));
}

// Typed or pasted texts may contain emoji in invalid UTF-8, and characters that the game's font lacks.
TEST(Font, OfAForeignTextOnlyWhatCanBeShownIsKept) {
    // The first text has an emoji as two surrogates of 3 bytes each, followed by a stray byte. In
    // the last one, letters made of several code points come out as single characters.
    const std::pair<const char*, const char*> cases[] = {
        {"a\xED\xA0\xBD\xED\xB8\x80\xFF b", "a b"},
        {"\u2728star ★", "star ★"},
        {"\u200D\uFE0F", ""},
        {"ㅋㅋ\n\u1112\u1161\u11AB か\u3099 e\u0301", "ㅋㅋ\n한 が é"},
    };
    for (const auto& [text, kept] : cases) EXPECT_EQ(KeepShown(*Font::Default(), text), kept);
}

TEST(Font, OutlinesReachOutOnEverySideAndGradientsRunDown) {
    const Bounds plain = Drawn("가"), outlined = Drawn("가", {.outline = 3});
    // The tolerance leaves room for edges that are rounded to whole pixels.
    EXPECT_NEAR(plain.min.x - outlined.min.x, 3, 1.01f);
    EXPECT_NEAR(outlined.max.y - plain.max.y, 3, 1.01f);

    const Ref<Font> font = Font::Default();
    const Ref<Mesh> mesh = Mesh::Make();
    const glm::vec2 pen =
        font->Draw(*mesh, font->Shape("가"), {100, 0}, 30, {.color = {255, 0, 0}, .lower = Color32(0, 0, 255)});
    EXPECT_FLOAT_EQ(pen.x, 100 + font->GetWidth("가", 30));
    EXPECT_GT(mesh->colors[0].b, mesh->colors[1].b);  // lower left, upper left
    mesh->Destroy();
}

TEST(Font, DotsAndAccentsStayApartFromThickenedLetters) {
    const Ref<Font> font = Font::Default();
    const Ref<Mesh> mesh = Mesh::Make();
    for (const char* letter : {"i", "j", "ä", "é"})
        for (int size = 10; size <= 40; ++size) {
            // Without clearing, uvs[0] and uvs[2] would still belong to the first letter drawn.
            mesh->Clear();
            font->Draw(*mesh, font->Shape(letter), {0, 0}, float(size),
                       {.outline = std::max(0.4f, float(size) * 0.02f)});  // like FindWeight in Label.cpp
            const Texture& page = *Font::GetTexture();
            // The two corners of the letter's picture on the page, in pixels. The width serves for
            // y too, which takes the page to be square.
            const glm::ivec2 from = glm::round(mesh->uvs[0] * float(page.GetWidth())),
                             to = glm::round(mesh->uvs[2] * float(page.GetWidth()));
            int parts = 0;
            bool isInside = false;
            for (int y = from.y; y < to.y; ++y) {
                const uint8_t* row = page.GetBytes(0).data() + y * page.GetWidth();
                // A row counts as drawn if one of its pixels is brighter than 180, so faint
                // smoothing between dot and stem doesn't join them.
                const bool isDrawn = *std::max_element(row + from.x, row + to.x) > 180;
                // Counts the changes from an empty row to a drawn one. An "i" has its dot, a gap
                // and its stem, which gives 2, and if the outline closed the gap, it would be 1.
                // The two dots of "ä" lie in the same rows and count once.
                parts += isDrawn && !isInside;
                isInside = isDrawn;
            }
            EXPECT_EQ(parts, 2) << letter << " " << size;
        }
    mesh->Destroy();
}

}  // namespace
