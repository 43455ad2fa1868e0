#include "Sheet.h"

#include <algorithm>
#include <fstream>
#include <regex>
#include <set>
#include <span>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "Packing.h"

namespace {

// The space around each sprite on a page.
struct Spacing {
    int margin;  // transparent pixels kept around a trimmed sprite, for a smooth edge when it is turned or scaled
    int bleed;   // pixels around the sprite that repeat its edge
    int grid;    // each sprite's area begins and ends at multiples of this
};
// With a grid of 2, the sprites also begin and end at whole pixels in the half-size texture that is used for low
// quality.
constexpr Spacing ATLAS_SPACING{1, 2, 2};
// Pages have mipmaps down to an eighth of their size. A grid of 8 pixels keeps the sprites apart in all mipmaps of a
// full-size page.
constexpr Spacing PAGE_SPACING{3, 4, 8};

struct Painted {
    const SpriteDrawing* drawing;
    Picture picture;
    Area kept;   // the part of the picture that remains after trimming
    Area place;  // where the trimmed picture lies on the page
};
// A sprite and its dye layers, if any. They are trimmed to the same box, and lie on the same page.
using Family = std::vector<Painted*>;

struct Page {
    std::string name;
    Picture picture;
    std::vector<const Painted*> sprites;
};

int RoundUp(int value, int step) { return (value + step - 1) / step * step; }

std::string BaseName(const std::string& name) {
    static const std::regex layer("_layer[1-6]$");
    return std::regex_replace(name, layer, "_base");
}

std::vector<Painted> PaintAll(const SheetDrawing& sheet) {
    std::vector<Painted> all(sheet.sprites.size());
    ForAll(all.size(), [&](size_t i) {
        all[i].drawing = &sheet.sprites[i];
        all[i].picture = Paint(sheet.sprites[i]);
        all[i].kept = VisibleArea(all[i].picture);
    });
    return all;
}

// Groups sprites with their dye layers. Layers in which nothing is drawn are left out.
std::vector<Family> FindFamilies(std::vector<Painted>& all) {
    std::set<std::string> names;
    for (const Painted& sprite : all)
        if (!names.insert(sprite.drawing->name).second)
            throw std::runtime_error(sprite.drawing->name + ": there is another sprite of this name");
    std::vector<Family> families;
    std::map<std::string, size_t> byBase;
    for (Painted& sprite : all) {
        const std::string& name = sprite.drawing->name;
        const std::string base = names.contains(BaseName(name)) ? BaseName(name) : name;
        if (base != name && !sprite.kept.width) continue;
        const auto [known, isNew] = byBase.emplace(base, families.size());
        if (isNew) families.emplace_back();
        families[known->second].push_back(&sprite);
    }
    return families;
}

Area Union(const Area& a, const Area& b) {
    if (!a.width || !b.width) return a.width ? a : b;
    const int left = std::min(a.x, b.x), top = std::min(a.y, b.y);
    return {left, top, std::max(a.x + a.width, b.x + b.width) - left, std::max(a.y + a.height, b.y + b.height) - top};
}

// Trims all sprites of a family to the same box, which holds everything that any of them shows.
void Trim(const Family& family, int margin) {
    const SpriteDrawing& first = *family.front()->drawing;
    Area box;
    for (const Painted* sprite : family) {
        const SpriteDrawing& drawing = *sprite->drawing;
        if (drawing.width != first.width || drawing.height != first.height || drawing.pivotX != first.pivotX ||
            drawing.pivotY != first.pivotY)
            throw std::runtime_error(drawing.name + ": its size or pivot is not that of " + first.name);
        box = Union(box, sprite->kept);
    }
    if (!box.width && !first.mayBeEmpty) throw std::runtime_error(first.name + ": nothing is drawn");
    if (!first.isTrimmed) box = {0, 0, first.width, first.height};
    const int left = std::max(0, box.x - margin), top = std::max(0, box.y - margin);
    const int right = std::min(first.width, box.x + box.width + margin);
    const int bottom = std::min(first.height, box.y + box.height + margin);
    for (Painted* sprite : family) sprite->kept = {left, top, right - left, bottom - top};
}

// Sprites with the same Look share one place on the page.
using Look = std::tuple<int, int, int, int, int, const std::vector<uint8_t>&>;
Look LookOf(const Painted& sprite) {
    const Area& kept = sprite.kept;
    return {kept.x, kept.y, kept.width, kept.height, sprite.picture.width, sprite.picture.pixels};
}

std::optional<Page> PackPage(std::span<const Family> families, const Spacing& spacing) {
    std::map<Look, size_t> cells;
    std::vector<Area> sizes;
    for (const Family& family : families)
        for (const Painted* sprite : family)
            if (cells.emplace(LookOf(*sprite), sizes.size()).second)
                sizes.push_back({0, 0, RoundUp(sprite->kept.width + spacing.bleed * 2, spacing.grid),
                                 RoundUp(sprite->kept.height + spacing.bleed * 2, spacing.grid)});
    const std::optional<PackedSheet> packed = Pack(sizes);
    if (!packed) return std::nullopt;
    Page page{.picture = Picture(packed->width, packed->height)};
    for (const Family& family : families)
        for (Painted* sprite : family) {
            const Area& cell = packed->places[cells[LookOf(*sprite)]];
            sprite->place = {cell.x + spacing.bleed, cell.y + spacing.bleed, sprite->kept.width, sprite->kept.height};
            Place(page.picture, sprite->picture, sprite->kept, sprite->place.x, sprite->place.y, spacing.bleed);
            page.sprites.push_back(sprite);
        }
    return page;
}

// Fills the pages in the order of the sheet, because the game often shows successive sprites together.
void PackPages(const std::string& name, std::span<const Family> families, std::vector<Page>& pages) {
    for (int number = 1; !families.empty(); ++number) {
        size_t count = families.size();
        std::optional<Page> page;
        while (!(page = PackPage(families.first(count), PAGE_SPACING))) {
            count = count * 7 / 8;
            if (count == 0) throw std::runtime_error(families[0][0]->drawing->name + ": too large for a page");
        }
        page->name = number == 1 ? name : name + "_" + std::to_string(number);
        pages.push_back(std::move(*page));
        families = families.subspan(count);
    }
}

std::string IndexOf(const Page& page, double unit) {
    std::ostringstream index;
    index << "atlas " << page.name << " " << page.picture.width << " " << page.picture.height << " " << unit << "\n";
    for (const Painted* sprite : page.sprites) {
        const SpriteDrawing& drawing = *sprite->drawing;
        const Area &place = sprite->place, &kept = sprite->kept;
        index << drawing.name << " " << place.x << " " << place.y << " " << place.width << " " << place.height << " ";
        for (int border : drawing.border) index << " " << border;
        index << "  " << kept.x << " " << drawing.width - kept.x - kept.width << " " << kept.y << " "
              << drawing.height - kept.y - kept.height << "  " << drawing.pivotX << " " << drawing.pivotY << "\n";
    }
    return index.str();
}

void BakePicture(const SheetDrawing& sheet, const std::vector<Painted>& all, const std::filesystem::path& out) {
    if (all.size() != 1) throw std::runtime_error(sheet.name + ": a picture sheet holds one sprite");
    WritePng(all[0].picture, out / "builtin/Pictures" / (sheet.name + ".png"));
}

// Writes a texture and its material in two qualities, each into its own bundle. The game loads one of the two bundles
// when it shows the atlas (see UIAtlasLoading.cpp).
void WriteQualities(const Picture& picture, const std::string& name, const std::filesystem::path& out) {
    Picture half = Halved(picture);
    SpreadColours(half, 1);
    for (const auto& [quality, texture] : {std::pair(".high", &picture), std::pair(".low", &std::as_const(half))}) {
        const std::filesystem::path bundle = out / ("raw_ui_" + name + quality);
        WritePng(*texture, bundle / (name + ".png"));
        WriteText(bundle / (name + ".material"), "shader Sprite\n_MainTex " + name + "\n");
    }
}

void BakeAtlas(const SheetDrawing& sheet, std::vector<Painted> all, const std::filesystem::path& out) {
    const std::vector<Family> families = FindFamilies(all);
    for (const Family& family : families) Trim(family, ATLAS_SPACING.margin);
    std::optional<Page> page = PackPage(families, ATLAS_SPACING);
    if (!page) throw std::runtime_error(sheet.name + ": the sprites do not fit on the one page of an atlas");
    page->name = sheet.name;
    SpreadColours(page->picture, ATLAS_SPACING.bleed);
    if (sheet.atlas.starts_with("builtin/"))
        WritePng(page->picture, out / (sheet.atlas + ".png"));
    else
        WriteQualities(page->picture, std::filesystem::path(sheet.atlas).filename(), out);
    WriteText(out / (sheet.atlas + ".pictures"), IndexOf(*page, sheet.unit));
}

void BakeCollection(const SheetDrawing& sheet, std::vector<Painted> all, const std::filesystem::path& out) {
    std::map<std::string, std::vector<Family>> groups;
    for (const Family& family : FindFamilies(all)) {
        Trim(family, PAGE_SPACING.margin);
        groups[family.front()->drawing->page].push_back(family);
    }
    std::vector<Page> pages;
    for (const auto& [group, families] : groups)
        PackPages(group.empty() ? sheet.name : sheet.name + "_" + group, families, pages);

    ForAll(pages.size() * 2, [&](size_t i) {
        const Page& page = pages[i / 2];
        const std::string bundle = sheet.pages.empty() ? "raw_" + page.name : sheet.pages, file = page.name + ".page";
        if (i % 2 == 0)
            WritePng(page.picture, out / (bundle + ".high") / sheet.name / "High" / file);
        else
            WritePng(Halved(page.picture), out / (bundle + ".low") / sheet.name / "Low" / file);
    });
    std::string index =
        sheet.pages.empty() ? "link PathName_EachFile\n" : "link PathName_Group\nbundle " + sheet.pages + "\n";
    index += "folder " + sheet.name + "\nhalved\n";
    for (const Page& page : pages) index += IndexOf(page, sheet.unit);
    WriteText(out / sheet.collection / (sheet.name + ".sprites"), index);
}

}  // namespace

void BakeSheet(const SheetDrawing& sheet, const std::filesystem::path& out) {
    std::vector<Painted> all = PaintAll(sheet);
    if (sheet.isPicture) BakePicture(sheet, all, out);
    if (!sheet.atlas.empty()) BakeAtlas(sheet, all, out);
    if (!sheet.collection.empty()) BakeCollection(sheet, std::move(all), out);
}

void WriteText(const std::filesystem::path& path, const std::string& text) {
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::trunc);
    if (!(file << text).flush()) throw std::runtime_error("cannot write " + path.string());
}

void WriteDependencies(const std::string& folder, const std::vector<std::string>& sources) {
    const auto escaped = [](const std::string& path) { return std::regex_replace(path, std::regex("[ #]"), "\\$&"); };
    std::string list = escaped(folder) + ".done:";
    for (const std::string& source : sources) list += " " + escaped(source);
    WriteText(folder + ".d", list + "\n");
}
