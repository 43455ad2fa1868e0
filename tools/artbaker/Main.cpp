// Bakes the game's pictures: a folder of drawings becomes an atlas with an index.
//
//   artbaker SHEET FOLDER                  writes FOLDER/SHEET.png and SHEET.atlas
//   artbaker look OUT.png COLOUR SHEET [WORD]   one picture of all sprites whose names hold WORD, to look at

#include <librsvg/rsvg.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "Drawing.h"
#include "Packing.h"
#include "Picture.h"

namespace {

constexpr int BLEED = 2;

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
using Context = std::unique_ptr<cairo_t, decltype(&cairo_destroy)>;

Surface MakeSurface(int width, int height) {
    return {cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy};
}

void Draw(cairo_t* context, const SpriteDrawing& sprite, double x, double y) {
    GError* error = nullptr;
    std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(sprite.svg.data()), sprite.svg.size(), &error),
        g_object_unref);
    RsvgRectangle place{x, y, double(sprite.width), double(sprite.height)};
    if (!handle || !rsvg_handle_render_document(handle.get(), context, &place, &error)) {
        std::string problem = error ? error->message : "cannot be drawn";
        g_clear_error(&error);
        throw std::runtime_error(sprite.name + ": " + problem);
    }
}

Picture ToPicture(cairo_surface_t* surface) {
    cairo_surface_flush(surface);
    Picture picture(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
    const uint8_t* data = cairo_image_surface_get_data(surface);
    int stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < picture.height; y++) {
        for (int x = 0; x < picture.width; x++) {
            uint32_t source;
            std::memcpy(&source, data + size_t(y) * stride + size_t(x) * 4, 4);
            uint8_t* pixel = picture.At(x, y);
            uint32_t alpha = source >> 24;
            for (int c = 0; c < 3 && alpha; c++)
                pixel[c] = uint8_t(std::min<uint32_t>(255, ((source >> (16 - 8 * c) & 255) * 255 + alpha / 2) / alpha));
            pixel[3] = uint8_t(alpha);
        }
    }
    return picture;
}

Picture Paint(const SpriteDrawing& sprite) {
    Surface surface = MakeSurface(sprite.width, sprite.height);
    Context context(cairo_create(surface.get()), cairo_destroy);
    Draw(context.get(), sprite, 0, 0);
    return ToPicture(surface.get());
}

// Runs a job for every index on all cores; the first problem is thrown when all have ended.
void ForAll(size_t count, const std::function<void(size_t)>& job) {
    std::atomic<size_t> next{0};
    std::atomic_flag hasFailed;
    std::exception_ptr problem;
    std::vector<std::thread> workers;
    for (size_t i = 0; i < std::min<size_t>(count, std::max(1u, std::thread::hardware_concurrency())); i++) {
        workers.emplace_back([&] {
            for (size_t index; (index = next++) < count;) {
                try {
                    job(index);
                } catch (...) {
                    if (!hasFailed.test_and_set()) problem = std::current_exception();
                }
            }
        });
    }
    for (auto& worker : workers) worker.join();
    if (problem) std::rethrow_exception(problem);
}

// One clear pixel stays around a trimmed sprite, so that its edge is smooth when it is turned or scaled.
Area WithMargin(const Area& area, const Picture& picture) {
    int left = std::max(0, area.x - 1), top = std::max(0, area.y - 1);
    int right = std::min(picture.width, area.x + area.width + 1),
        bottom = std::min(picture.height, area.y + area.height + 1);
    return {left, top, right - left, bottom - top};
}

void Bake(const std::string& source, const std::filesystem::path& folder) {
    SheetDrawing sheet = ReadSheet(source);
    std::string name = std::filesystem::path(source).filename();
    std::filesystem::create_directories(folder);
    std::vector<Picture> pictures(sheet.sprites.size());
    std::vector<Area> visible(pictures.size());
    ForAll(pictures.size(), [&](size_t i) {
        pictures[i] = Paint(sheet.sprites[i]);
        visible[i] = VisibleArea(pictures[i]);
        if (!visible[i].width) throw std::runtime_error(sheet.sprites[i].name + ": nothing is drawn");
        visible[i] = sheet.sprites[i].isTrimmed ? WithMargin(visible[i], pictures[i])
                                                : Area{0, 0, pictures[i].width, pictures[i].height};
    });

    Picture atlas;
    std::vector<Area> places;
    if (sheet.isPicture) {
        if (pictures.size() != 1) throw std::runtime_error(source + ": a picture sheet holds one sprite");
        atlas = pictures[0];
        places = {visible[0] = {0, 0, atlas.width, atlas.height}};
    } else {
        // Sprites with one drawing and several names share their place.
        std::map<std::string, size_t> indexes;
        std::vector<Area> sizes;
        for (size_t i = 0; i < pictures.size(); i++)
            if (indexes.emplace(sheet.sprites[i].svg, sizes.size()).second)
                sizes.push_back({0, 0, visible[i].width + BLEED * 2, visible[i].height + BLEED * 2});
        PackedSheet packed = Pack(sizes);
        atlas = Picture(packed.width, packed.height);
        for (size_t i = 0; i < pictures.size(); i++) {
            const Area& place = packed.places[indexes[sheet.sprites[i].svg]];
            places.push_back({place.x + BLEED, place.y + BLEED, visible[i].width, visible[i].height});
            Place(atlas, pictures[i], visible[i], places[i].x, places[i].y, BLEED);
        }
        SpreadColours(atlas, BLEED);
    }

    WritePng(atlas, folder / (name + ".png"));
    std::ostringstream index;
    index << "atlas " << name << " " << atlas.width << " " << atlas.height << " " << sheet.unit << "\n";
    for (size_t i = 0; i < places.size(); i++) {
        const SpriteDrawing& sprite = sheet.sprites[i];
        const Area &place = places[i], &area = visible[i];
        index << sprite.name << " " << place.x << " " << place.y << " " << place.width << " " << place.height << " ";
        for (int border : sprite.border) index << " " << border;
        index << "  " << area.x << " " << sprite.width - area.x - area.width << " " << area.y << " "
              << sprite.height - area.y - area.height << "  " << sprite.pivotX << " " << sprite.pivotY << "\n";
    }
    std::ofstream file(folder / (name + ".atlas"), std::ios::trunc);
    file << index.str();
    if (!file.flush()) throw std::runtime_error("cannot write the index of " + name);
}

void Look(const std::string& out, const std::string& ground, const std::string& source, const std::string& word) {
    SheetDrawing sheet = ReadSheet(source);
    std::vector<SpriteDrawing> shown;
    for (auto& sprite : sheet.sprites)
        if (sprite.name.find(word) != std::string::npos) shown.push_back(sprite);
    const int width = 1500, gap = 14, label = 14;
    int x = gap, y = gap, line = 0;
    std::vector<std::pair<int, int>> places;
    for (auto& sprite : shown) {
        int column = std::max(sprite.width, int(sprite.name.size()) * 6);
        if (x + column > width && x > gap) x = gap, y += line + gap + label, line = 0;
        places.emplace_back(x, y);
        x += column + gap;
        line = std::max(line, sprite.height);
    }
    Surface surface = MakeSurface(width, y + line + gap + label);
    Context context(cairo_create(surface.get()), cairo_destroy);
    int colour = std::stoi(ground, nullptr, 16);
    cairo_set_source_rgb(context.get(), (colour >> 16) / 255.0, (colour >> 8 & 255) / 255.0, (colour & 255) / 255.0);
    cairo_paint(context.get());
    cairo_set_font_size(context.get(), 10);
    for (size_t i = 0; i < shown.size(); i++) {
        Draw(context.get(), shown[i], places[i].first, places[i].second);
        cairo_set_source_rgb(context.get(), 0.5, 0.5, 0.5);
        cairo_move_to(context.get(), places[i].first, places[i].second + shown[i].height + 11);
        cairo_show_text(context.get(), shown[i].name.c_str());
    }
    WritePng(ToPicture(surface.get()), out);
}

}  // namespace

int main(int count, char** words) {
    try {
        if (count >= 5 && std::string(words[1]) == "look") {
            Look(words[2], words[3], words[4], count > 5 ? words[5] : "");
        } else if (count == 3) {
            Bake(words[1], words[2]);
        } else {
            std::fprintf(stderr, "artbaker SHEET FOLDER | artbaker look OUT.png COLOUR SHEET [WORD]\n");
            return 2;
        }
        return 0;
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "artbaker: %s\n", problem.what());
        return 1;
    }
}
