/*
 * Turns text into textured rectangles. FreeType supplies a font's glyph shapes and HarfBuzz its
 * layout, both from the same bytes in memory. Shape splits a text into runs by font and script and
 * returns glyphs measured for a font size of 1. Draw then looks up each glyph's picture, which is
 * hinted, thickened and rasterized on first use, and adds a rectangle to the mesh. All fonts share
 * one texture. When a picture doesn't fit, its glyph is left out; ResetFullTexture then empties
 * the texture, and meshes drawn before that must be drawn again.
 */
#include "engine/gfx/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include <hb.h>

#include "engine/base/Log.h"
#include "engine/base/Utf16.h"
#include "engine/device/Files.h"
#include "engine/gfx/WideOutline.h"

DESCRIBE_EMPTY(Font, Asset)

namespace {

constexpr int PageSize = 2048;

FT_Library Library() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

// A glyph's pixels in the shared texture.
struct Picture {
    // A width of 0 marks a glyph with nothing to draw, such as a space.
    int x = 0, y = 0, width = 0, height = 0;
    int left = 0, bottom = 0;  // relative to the pen's position
};

// The texture that holds the pictures of all glyphs, in rows of similar height.
struct Page {
    Ref<Texture> texture;
    Ref<Material> material;
    // Insertions don't move the map's elements, so pointers returned by Find stay valid until
    // ResetFullTexture clears the map.
    std::unordered_map<uint64_t, Picture> pictures;  // by face, glyph, size and outline
    struct Row {
        int y, height, used;
    };
    std::vector<Row> rows;
    int usedHeight = 0;
    bool full = false;

    // Takes the lowest row that is high enough but not wastefully high, or else opens a new one. A
    // picture 19 pixels high needs 20 with the gap and accepts rows from 20 to 27 (20 + 20 / 4 +
    // 2). A row never changes its height. On failure, x and y are left alone.
    bool Place(int width, int height, int& x, int& y) {
        width += 1, height += 1;  // leaves a gap, so that filtering doesn't mix in pixels of the neighbours
        Row* best = nullptr;
        for (Row& row : rows)
            if (row.height >= height && row.height <= height + height / 4 + 2 && row.used + width <= PageSize &&
                (!best || row.height < best->height))
                best = &row;
        if (!best) {
            if (usedHeight + height > PageSize || width > PageSize) return false;
            best = &rows.emplace_back(Row{usedHeight, height, 0});
            usedHeight += height;
        }
        x = best->used, y = best->y;
        best->used += width;
        return true;
    }
};

// The page is never deleted, so it is still there for anything that runs at program exit. The
// texture has to be made before the material, which refers to it.
Page& ThePage() {
    static auto& page = *new Page;
    if (!page.texture) {
        page.texture = Texture::Make(PageSize, PageSize, PixelFormat::Alpha);
        page.texture->name = "Letters";
        page.texture->kept = true;
    }
    if (!page.material) {
        page.material = Material::Make(&Shader::Default(), page.texture);
        page.material->name = "Letters";
        page.material->kept = true;
    }
    return page;
}

// Widens the gap between a Latin letter and its dot or accent. Otherwise, a small i would look like an l. Only the
// lower edge of the dot is raised, since hinting has aligned the upper edge to the pixels.
void SeparateMarks(FT_Outline& shape, int pixels) {
    // One closed contour. `points` is a view into the glyph itself, so writing to it changes the
    // shape, while `bottom`, `top` and `area` keep the values from construction. A contour needs
    // at least one point.
    struct Part {
        std::span<FT_Vector> points;
        FT_Pos bottom, top;
        FT_Pos area = 0;  // negative if the points run clockwise

        explicit Part(std::span<FT_Vector> points)
            : points(points),
              bottom(std::ranges::min(points, {}, &FT_Vector::y).y),
              top(std::ranges::max(points, {}, &FT_Vector::y).y) {
            // Starting from the last point closes the contour. The sum is twice the signed area of
            // the polygon through all points, control points included; only its sign is used.
            for (FT_Vector before = points.back(); const FT_Vector& point : points) {
                area += before.x * point.y - point.x * before.y;
                before = point;
            }
        }
    };
    std::vector<Part> marks;  // starts with all parts of the glyph; erase_if then leaves only dots and accents
    for (int i = 0, first = 0; i < shape.n_contours; first = shape.contours[i++] + 1)
        marks.emplace_back(std::span(shape.points + first, shape.points + shape.contours[i] + 1));
    if (marks.size() < 2) return;
    // The tallest contour is taken as the letter's body. It is copied, because erase_if moves the
    // elements of `marks`.
    const Part letter = std::ranges::max(marks, {}, [](const Part& part) { return part.top - part.bottom; });
    // Drops the body itself, holes inside it and marks below its top, such as a cedilla.
    std::erase_if(marks, [&](const Part& part) { return part.bottom < letter.top; });
    if (marks.empty()) return;

    const FT_Pos bottom = std::ranges::min(marks, {}, &Part::bottom).bottom;
    const FT_Pos top = std::ranges::max(marks, {}, &Part::top).top;
    // Coordinates are in 1/64 pixel. At 20 pixels, the gap is 20 * 9 / 2 = 90 units, or 1.4
    // pixels. Up to 14 pixels, the minimum of 64 applies.
    const FT_Pos wanted = letter.top + std::max(64, pixels * 9 / 2);  // a gap of 7% of the font size, at least 1 pixel
    // Squeezes all marks together towards their common top. With bottom 690, top 850 and wanted
    // 730, a point at 690 moves to 850 - 160 * 120 / 160 = 730, and one at 850 stays. The
    // condition leaves wide gaps alone, prevents turning a mark upside down, and rules out a
    // division by zero.
    if (bottom < wanted && wanted < top)
        for (const Part& mark : marks)
            for (FT_Vector& point : mark.points) point.y = top - (top - point.y) * (top - wanted) / (top - bottom);

    // The points of some accents, as in é, run the wrong way. Thickening would make such an accent thinner.
    if (marks.size() == 1 && (marks[0].area < 0) != (letter.area < 0)) {
        // Only a lone contour is turned. Among several, one may be a hole, like the inside of a
        // ring, which has to run the opposite way.
        const std::span<FT_Vector> points = marks[0].points;
        std::ranges::reverse(points);
        // Each tag says whether the point with the same index lies on the curve, so the tags must
        // be reversed along with the points.
        std::ranges::reverse(std::span(shape.tags + (points.data() - shape.points), points.size()));
    }
}

// Whether a character has very many strokes: 置 has, 売 doesn't. Such characters are thickened less than others, so
// that their strokes don't run together.
bool IsDense(const FT_Outline& shape, int pixels) {
    float length = 0;  // the total length of all outlines
    for (int i = 0, first = 0; i < shape.n_contours; first = shape.contours[i++] + 1) {
        // Begins at the contour's last point, so that the closing edge is counted too.
        FT_Vector before = shape.points[shape.contours[i]];
        for (const FT_Vector& point : std::span(shape.points + first, shape.points + shape.contours[i] + 1)) {
            length += std::hypot(float(point.x - before.x), float(point.y - before.y));
            before = point;
        }
    }
    // Both sides grow with the font size, so the answer depends mainly on the shape. At 20 pixels,
    // the limit is 20 * 64 * 11.5 = 14720 units, which is 230 pixels of outline.
    return length > float(pixels * 64) * 11.5f;
}

}  // namespace

struct Font::Face {
    // FreeType and HarfBuzz read these bytes in place, so the string must not change while
    // `shapes` or `layout` exists. The destructor's body frees both before the members are
    // destroyed.
    std::string file;
    FT_Face shapes = nullptr;
    hb_font_t* layout = nullptr;
    // Part of the key in the shared page, where it keeps the glyphs of different fonts apart.
    int32_t id = 0;
    // How much the letters are scaled and thickened to match other fonts. `bolder` is a fraction of the font size.
    float scale = 1, bolder = 0;
    bool isForJapanese = false;

    // Also cleans up after a failed Decode, when some pointers are still null. Pictures already in
    // the shared page stay there.
    ~Face() {
        for (const Hinted& letter : hinted) FT_Done_Glyph(letter.shape);
        if (layout) hb_font_destroy(layout);
        if (shapes) FT_Done_Face(shapes);
    }
    std::unordered_map<char32_t, bool> known;
    std::unordered_set<uint32_t> latin;  // the glyphs of Latin letters, digits and punctuation
    // The latest hinted glyphs. A letter with an outline needs its glyph twice, and hinting is slow.
    struct Hinted {
        uint32_t glyph;
        int pixels;
        FT_Glyph shape;
    };
    // Owns its glyphs, with the oldest at the front.
    std::deque<Hinted> hinted;

    bool Has(char32_t character);
    bool IsLatin(uint32_t glyph);
    const Picture* Find(uint32_t glyph, int pixels, int outline);
    FT_Glyph Hint(uint32_t glyph, int pixels);
    FT_Glyph Outline(uint32_t glyph, int pixels, int outline);
};

// Whether the font really has a character. Some fonts list all Korean syllables, but leave most of them blank.
bool Font::Face::Has(char32_t character) {
    // Each character is examined once. A new entry starts as false and is filled in below.
    auto [place, fresh] = known.try_emplace(character);
    if (!fresh) return place->second;
    const FT_UInt glyph = FT_Get_Char_Index(shapes, character);
    const hb_unicode_general_category_t kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), character);
    const bool visible =
        kind != HB_UNICODE_GENERAL_CATEGORY_SPACE_SEPARATOR && kind != HB_UNICODE_GENERAL_CATEGORY_FORMAT;
    // Glyph 0 means that the character is missing. Spaces and invisible format characters count
    // without an outline; others need at least one point. FT_LOAD_NO_SCALE makes the check
    // independent of the pixel size that Hint has set.
    place->second =
        glyph != 0 &&
        (!visible || (FT_Load_Glyph(shapes, glyph, FT_LOAD_NO_SCALE) == 0 && shapes->glyph->outline.n_points > 0));
    return place->second;
}

Font::Font() = default;
Font::~Font() = default;

Ref<Font> Font::Load(const std::string& path) {
    std::string file;
    if (Files::Read(path, file) != FileResult::Done) {
        LogWarning("There is no font " + path);
        return nullptr;
    }
    Ref<Font> font = Decode(std::move(file));
    // Without a slash, rfind returns npos, and npos + 1 wraps around to 0, which keeps the whole
    // path.
    if (font) font->name = path.substr(path.rfind('/') + 1);
    return font;
}

Ref<Font> Font::Decode(std::string file) {
    auto face = std::make_unique<Face>();
    // The bytes must reach their final place before their address is handed out below. Moving the
    // unique_ptr later doesn't move the Face.
    face->file = std::move(file);
    if (FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(face->file.data()), FT_Long(face->file.size()),
                           0, &face->shapes) != 0)
        return nullptr;
    // Fonts that have only bitmaps are refused, since the glyphs are processed as curves. The
    // second check protects the divisions by units_per_EM.
    if (!FT_IS_SCALABLE(face->shapes) || face->shapes->units_per_EM == 0) return nullptr;
    hb_blob_t* blob =
        hb_blob_create(face->file.data(), unsigned(face->file.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* tables = hb_face_create(blob, 0);
    // A new HarfBuzz font measures in the font's own units, which is why Shape divides by
    // units_per_EM. It holds a reference to `tables`, which holds one to `blob`, so both can be
    // released here.
    face->layout = hb_font_create(tables);
    hb_face_destroy(tables);
    hb_blob_destroy(blob);
    Ref<Font> font = new Font;
    face->id = font->GetId();
    const float unit = float(face->shapes->units_per_EM);
    font->ascent = float(face->shapes->ascender) / unit;
    // FreeType's descender is negative below the baseline, while `descent` is positive there: -200
    // of 1000 units becomes 0.2.
    font->descent = float(-face->shapes->descender) / unit;
    font->own = std::move(face);
    return font;
}

// The first font that loads becomes the default, and later ones become its substitutes, in list
// order. If none loads, the result is null and the next call tries again.
Ref<Font> Font::Default() {
    static Ref<Font> font;
    if (font) return font;
    const std::string folder = "/usr/share/fonts/truetype/";
    const char* japanese = "motoya-l-maruberi/MTLmr3m.ttf";
    for (const char* path : {"nanum/NanumSquareRoundB.ttf", japanese, "nanum/NanumGothicBold.ttf"}) {
        Ref<Font> next = Load(folder + path);
        if (!next) continue;
        next->kept = true;
        // This compares pointers, not text, which works because the list contains the pointer
        // `japanese` itself.
        if (path == japanese) next->own->scale = 0.91f, next->own->bolder = 0.005f, next->own->isForJapanese = true;
        if (font)
            font->AddSubstitute(next);
        else
            font = next;
    }
    return font;
}

void Font::AddSubstitute(Ref<Font> font) {
    // A glyph stores its font in one byte: 0 for this font, and 1 to 255 for the substitutes.
    if (font && font != this && substitutes.size() < 255) substitutes.push_back(std::move(font));
}

// Finds the first font that has the character, this one before its substitutes. For Japanese
// characters, fonts made for Japanese are asked first, so they win even over this font.
// Substitutes of substitutes aren't searched. If the result is null, `face` is left unchanged.
const Font* Font::FontOf(char32_t character, uint8_t& face) const {
    const auto find = [&](bool isJapaneseOnly) -> const Font* {
        for (size_t i = 0; i <= substitutes.size(); ++i) {
            const Font* font = i == 0 ? this : substitutes[i - 1].Get();
            if (!font || (isJapaneseOnly && !font->own->isForJapanese) || !font->own->Has(character)) continue;
            face = uint8_t(i);
            return font;
        }
        return nullptr;
    };
    const Font* japanese = IsJapanese(character) ? find(true) : nullptr;
    return japanese ? japanese : find(false);
}

bool Font::HasCharacter(char32_t character) const {
    uint8_t face;
    return FontOf(character, face) != nullptr;
}

std::vector<TextGlyph> Font::Shape(std::string_view text) const {
    std::vector<TextGlyph> glyphs;
    glyphs.reserve(text.size());
    std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(), hb_buffer_destroy);
    hb_unicode_funcs_t* unicode = hb_unicode_funcs_get_default();

    // `font`, `face` and `script` describe the run that is waiting in the buffer.
    const Font* font = this;
    uint8_t face = 0;
    hb_script_t script = HB_SCRIPT_COMMON;
    auto shapeRun = [&] {
        if (hb_buffer_get_length(buffer.get()) == 0) return;
        // Clearing the buffer also resets these properties, so they are set again for each run.
        hb_buffer_set_content_type(buffer.get(), HB_BUFFER_CONTENT_TYPE_UNICODE);
        hb_buffer_set_direction(buffer.get(), HB_DIRECTION_LTR);
        hb_buffer_set_script(buffer.get(), script == HB_SCRIPT_COMMON ? HB_SCRIPT_LATIN : script);
        hb_shape(font->own->layout, buffer.get(), nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* signs = hb_buffer_get_glyph_infos(buffer.get(), &count);
        const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer.get(), &count);
        // Includes the font's scale, so that advances match the scaled pictures that Draw asks
        // for.
        const float unit = font->own->scale / float(font->own->shapes->units_per_EM);
        // After shaping, `codepoint` holds a glyph index instead of a character, and `cluster`
        // holds the byte offset passed to hb_buffer_add.
        for (unsigned i = 0; i < count; ++i)
            glyphs.push_back({float(places[i].x_advance) * unit,
                              glm::vec2(places[i].x_offset, places[i].y_offset) * unit, signs[i].codepoint,
                              int32_t(signs[i].cluster), face});
        hb_buffer_clear_contents(buffer.get());
    };

    for (std::string_view rest = text; !rest.empty();) {
        const size_t start = text.size() - rest.size();
        const char32_t character = TakeCharacter(rest);
        // Control characters, including tabs and line breaks, give no glyph and don't end the run.
        if (character < 0x20 || character == 0x7F) continue;
        const hb_script_t own = hb_unicode_script(unicode, character);
        if (own != HB_SCRIPT_INHERITED) {  // accents and other marks belong to the letter before them
            uint8_t otherFace = 0;
            const Font* other = FontOf(character, otherFace);
            // If no font has the character, this font shows its sign for missing glyphs.
            // `otherFace` is still 0, which matches.
            if (!other) other = this;
            // Spaces, digits and punctuation fit any script, and a run takes the first real script
            // it meets. If one font has everything, "ab 1가" becomes the runs "ab 1" and "가", but
            // "1가" stays whole.
            const bool otherScript = own != HB_SCRIPT_COMMON && own != script && script != HB_SCRIPT_COMMON;
            if (other != font || otherScript) {
                // Must come before the assignments, which replace the old run's font and script.
                shapeRun();
                font = other;
                face = otherFace;
                script = HB_SCRIPT_COMMON;
            }
            if (own != HB_SCRIPT_COMMON) script = own;
        }
        hb_buffer_add(buffer.get(), character, unsigned(start));
    }
    shapeRun();
    return glyphs;
}

float Font::GetWidth(std::span<const TextGlyph> glyphs, float size) {
    float width = 0;
    for (const TextGlyph& glyph : glyphs) width += glyph.advance;
    return width * size;
}

bool Font::Face::IsLatin(uint32_t glyph) {
    // The first call fills the set. Characters that the font lacks add glyph 0, so the set can't
    // stay empty, and the sign for missing glyphs may count as Latin.
    if (latin.empty())
        for (FT_ULong character = '!'; character < 0x180; ++character)
            latin.insert(FT_Get_Char_Index(shapes, character));
    return latin.contains(glyph);
}

// The hinted glyph as curves, or null.
FT_Glyph Font::Face::Hint(uint32_t glyph, int pixels) {
    constexpr size_t most = 128;
    // The cache keeps ownership of the returned glyph and may free it on a later call, so a caller
    // that changes or keeps it needs a copy.
    for (const Hinted& letter : hinted)
        if (letter.glyph == glyph && letter.pixels == pixels) return letter.shape;
    FT_Set_Pixel_Sizes(shapes, 0, FT_UInt(pixels));
    FT_Glyph shape = nullptr;
    if (FT_Load_Glyph(shapes, glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0 ||
        FT_Get_Glyph(shapes->glyph, &shape) != 0)
        return nullptr;
    // Done before the glyph is cached, so the plain and the outlined letter get the same gap.
    if (shape->format == FT_GLYPH_FORMAT_OUTLINE && IsLatin(glyph))
        SeparateMarks(reinterpret_cast<FT_OutlineGlyph>(shape)->outline, pixels);
    if (hinted.size() == most) {
        FT_Done_Glyph(hinted.front().shape);
        hinted.pop_front();
    }
    hinted.push_back({glyph, pixels, shape});
    return shape;
}

// A copy of the glyph with an outline around it, or null. The caller must free the copy.
FT_Glyph Font::Face::Outline(uint32_t glyph, int pixels, int outline) {
    const FT_Glyph source = Hint(glyph, pixels);
    FT_Glyph shape = nullptr;
    if (!source || FT_Glyph_Copy(source, &shape) != 0) return nullptr;
    if (shape->format != FT_GLYPH_FORMAT_OUTLINE) return shape;
    FT_Outline& curves = reinterpret_cast<FT_OutlineGlyph>(shape)->outline;
    // Takes off an eighth of a pixel.
    if (isForJapanese && outline > 0 && IsDense(curves, pixels)) --outline;
    // Converts to 1/64 pixel. An `outline` of 8 gives 64, or one pixel; a `bolder` of 0.005 at 20
    // pixels adds 6.4.
    const float wider = float(outline) * 8 + bolder * float(pixels) * 64;
    if (wider <= 0) return shape;
    // In small Latin letters, horizontal strokes are thickened less, so that narrow gaps stay open.
    const float inHeight = pixels < 20 && IsLatin(glyph) ? std::max(wider - 13, 1.0f) : wider;
    // Widen takes a single amount for both directions. To thicken less in height, the shape is
    // made taller first and shrunk back afterwards. With `wider` 32 and `inHeight` 19, it is
    // stretched by 32 / 19, and the shrinking by 19 / 32 turns 32 units of added height into 19.
    // The minimum of 1 above keeps the division valid.
    const auto stretch = [&](float factor) {
        const FT_Matrix taller{0x10000, 0, 0, FT_Fixed(factor * 0x10000)};
        if (inHeight != wider) FT_Outline_Transform(&curves, &taller);
    };
    stretch(wider / inHeight);
    Widen(Library(), curves, wider);
    stretch(inHeight / wider);
    return shape;
}

// Finds a glyph in the shared texture, and draws it there on first use. Null if the texture is full. `outline` is a
// width in eighths of a pixel.
const Picture* Font::Face::Find(uint32_t glyph, int pixels, int outline) {
    Page& page = ThePage();
    // From the lowest bit: 10 bits for the outline, 14 for the pixels, 18 for the glyph, and the
    // rest for the font. Draw limits the outline to 1023 so that it can't spill into the pixels.
    const uint64_t key =
        uint64_t(uint32_t(id)) << 42 | uint64_t(glyph) << 24 | uint64_t(pixels) << 10 | uint64_t(outline);
    if (auto known = page.pictures.find(key); known != page.pictures.end()) return &known->second;
    Picture picture;
    if (FT_Glyph shape = Outline(glyph, pixels, outline)) {
        // On success, FreeType frees the curves and puts the bitmap into `shape`; on failure,
        // `shape` is unchanged. Either way, one FT_Done_Glyph below frees it.
        if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
            const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
            const FT_Bitmap& bitmap = drawn->bitmap;
            picture.width = int(bitmap.width), picture.height = int(bitmap.rows);
            // `top` is the height of the upper edge above the baseline. With top 12 and height 15,
            // the picture's bottom is at -3.
            picture.left = drawn->left, picture.bottom = drawn->top - picture.height;
            if (picture.width > 0 && picture.height > 0) {
                if (!page.Place(picture.width, picture.height, picture.x, picture.y)) {
                    // Nothing is stored for this glyph, so it is tried again at its next use.
                    page.full = true;
                    FT_Done_Glyph(shape);
                    return nullptr;
                }
                // FreeType's first row is the top one, but the page counts upwards, so the rows
                // are written in reverse.
                for (int row = 0; row < picture.height; ++row)
                    page.texture->WriteBytes(picture.x, picture.y + picture.height - 1 - row, picture.width, 1,
                                             bitmap.buffer + row * bitmap.pitch);
            }
        }
        FT_Done_Glyph(shape);
    }
    // Blank glyphs and failed ones are stored as empty pictures, so they aren't tried again.
    return &page.pictures.emplace(key, picture).first->second;
}

// `pen` is on the baseline, and the result is its position after the last glyph. The glyphs must
// come from Shape of this font, because `face` refers to its list of substitutes.
glm::vec2 Font::Draw(Mesh& mesh, std::span<const TextGlyph> glyphs, glm::vec2 pen, float size, const Look& look,
                     int part) const {
    // With size 10 and resolution 2, letters are drawn at 20 pixels and `unit` is 0.5. An outline
    // of 0.5 becomes 0.5 * 2 * 8 = 8 eighths, or one pixel.
    const int pixels = std::clamp(int(std::lround(size * look.resolution)), 1, 512);
    const int outline = std::clamp(int(std::lround(look.outline * look.resolution * 8)), 0, 1023);
    const float unit = size / float(pixels);  // the size of a glyph picture's pixel, in units of the mesh
    const float top = pen.y + GetAscent(size), height = GetLineHeight(size);
    // The gradient spans the whole line, not each letter, so equal heights get equal colors in all
    // letters.
    auto colorAt = [&](float y) {
        return look.lower ? Color32(glm::mix(Color(look.color), Color(*look.lower),
                                             std::clamp((top - y) / height, 0.0f, 1.0f)))
                          : look.color;
    };
    for (const TextGlyph& glyph : glyphs) {
        const Font* font = glyph.face == 0                            ? this
                           : size_t(glyph.face) <= substitutes.size() ? substitutes[glyph.face - 1u].Get()
                                                                      : nullptr;
        const Picture* picture =
            font
                ? font->own->Find(glyph.glyph, std::max(1, int(std::lround(float(pixels) * font->own->scale))), outline)
                : nullptr;
        if (picture && picture->width > 0) {
            // Each letter starts at a whole pixel, counted from the mesh's origin. Otherwise, it would blur.
            const glm::vec2 at = pen + glyph.offset * size;
            // With `unit` 0.5, an x of 3.3 is 6.6 pixels, which rounds to 7 and gives 3.5.
            const Rect shape{std::round(at.x / unit) * unit + float(picture->left) * unit,
                             std::round(at.y / unit) * unit + float(picture->bottom) * unit,
                             float(picture->width) * unit, float(picture->height) * unit};
            constexpr float texel = 1.0f / PageSize;
            const Rect place{float(picture->x) * texel, float(picture->y) * texel, float(picture->width) * texel,
                             float(picture->height) * texel};
            const size_t first = mesh.vertices.size();
            mesh.AddRect(shape, place, look.color, 0, part);
            if (look.lower) {
                // Vertices 0 and 3 get the color of the lower edge, 1 and 2 that of the upper
                // edge.
                mesh.colors[first] = mesh.colors[first + 3] = colorAt(shape.y);
                mesh.colors[first + 1] = mesh.colors[first + 2] = colorAt(shape.Top());
            }
        }
        // Advances even if the picture is blank or missing, so the following letters keep their
        // places.
        pen.x += glyph.advance * size;
    }
    return pen;
}

Ref<Texture> Font::GetTexture() { return ThePage().texture; }
Ref<Material> Font::GetMaterial() { return ThePage().material; }

// When this returns true, pointers from Find and texture coordinates in existing meshes no longer
// match the page, so all text must be drawn again.
bool Font::ResetFullTexture() {
    Page& page = ThePage();
    if (!page.full) return false;
    // Place leaves gaps that are never written, so old pixels there would show at the edges of new
    // letters.
    page.texture->WriteBytes(0, 0, PageSize, PageSize, std::vector<uint8_t>(size_t(PageSize) * PageSize).data());
    page.pictures.clear();
    page.rows.clear();
    page.usedHeight = 0;
    page.full = false;
    return true;
}
