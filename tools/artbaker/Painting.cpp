/*
 * Renders SVG sprites through librsvg and cairo, alone or together on a contact sheet, and runs
 * numbered jobs on several threads. Both painting functions take the same path: a surface from
 * MakeSurface, Draw for the SVG, then ToPicture, which turns cairo's pixels into the layout of
 * Picture. Each call has its own surface and context, so Paint can run as a job of ForAll, as
 * PaintAll in Sheet.cpp does.
 */
#include "Painting.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <atomic>
#include <cstring>
#include <memory>
#include <stdexcept>
#include <thread>

namespace {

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
    // On failure, the message is copied into a string before g_clear_error frees it, and the
    // sprite's name is put in front so that the bad drawing can be found.
    if (!handle || !rsvg_handle_render_document(handle.get(), context, &place, &error)) {
        std::string problem = error ? error->message : "cannot be drawn";
        g_clear_error(&error);
        throw std::runtime_error(sprite.name + ": " + problem);
    }
}

// Cairo stores each pixel as one 32-bit number in the machine's byte order, alpha in the top byte,
// with colours multiplied by alpha. Shifting the number rather than reading single bytes keeps
// this independent of byte order.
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
            // Divides the colour by alpha, rounding to nearest: a stored 64 at alpha 128 gives (64
            // * 255 + 64) / 128 = 128. At alpha 0 the loop is skipped, which avoids a division by
            // zero and leaves the colour black.
            for (int c = 0; c < 3 && alpha; c++)
                pixel[c] = uint8_t(std::min<uint32_t>(255, ((source >> (16 - 8 * c) & 255) * 255 + alpha / 2) / alpha));
            pixel[3] = uint8_t(alpha);
        }
    }
    return picture;
}

}  // namespace

Picture Paint(const SpriteDrawing& sprite) {
    // A sprite that already carries a picture is returned as it is, without touching its SVG.
    if (sprite.picture.width) return sprite.picture;
    Surface surface = MakeSurface(sprite.width, sprite.height);
    Context context(cairo_create(surface.get()), cairo_destroy);
    Draw(context.get(), sprite, 0, 0);
    return ToPicture(surface.get());
}

Picture PaintContactSheet(const std::vector<SpriteDrawing>& sprites, int ground) {
    const int width = 1500, gap = 14, label = 14;
    int x = gap, y = gap, line = 0;
    std::vector<std::pair<int, int>> places;
    for (auto& sprite : sprites) {
        int column = std::max(sprite.width, int(sprite.name.size()) * 6);
        // Starts a new row when the column would cross the right edge. The test x > gap keeps a
        // sprite wider than the sheet from leaving an empty row; it is cut off instead. Columns of
        // 200 pixels start at 14, 228 and so on up to 1298, where 1498 still fits, so the eighth
        // wraps.
        if (x + column > width && x > gap) x = gap, y += line + gap + label, line = 0;
        places.emplace_back(x, y);
        x += column + gap;
        line = std::max(line, sprite.height);
    }
    Surface surface = MakeSurface(width, y + line + gap + label);
    Context context(cairo_create(surface.get()), cairo_destroy);
    cairo_set_source_rgb(context.get(), (ground >> 16) / 255.0, (ground >> 8 & 255) / 255.0, (ground & 255) / 255.0);
    cairo_paint(context.get());
    cairo_set_font_size(context.get(), 10);
    for (size_t i = 0; i < sprites.size(); i++) {
        Draw(context.get(), sprites[i], places[i].first, places[i].second);
        cairo_set_source_rgb(context.get(), 0.5, 0.5, 0.5);
        cairo_move_to(context.get(), places[i].first, places[i].second + sprites[i].height + 11);
        cairo_show_text(context.get(), sprites[i].name.c_str());
    }
    return ToPicture(surface.get());
}

void ForAll(size_t count, const std::function<void(size_t)>& job) {
    std::atomic<size_t> next{0};
    std::atomic_flag hasFailed;
    std::exception_ptr problem;
    std::vector<std::thread> workers;
    // hardware_concurrency may return 0 when the number is unknown, hence the minimum of one
    // thread. With a count of 0 no thread starts.
    for (size_t i = 0; i < std::min<size_t>(count, std::max(1u, std::thread::hardware_concurrency())); i++) {
        workers.emplace_back([&] {
            // Each worker takes the next free index until none is left. The atomic increment hands
            // an index to one worker, and a failed job doesn't stop the others.
            for (size_t index; (index = next++) < count;) {
                try {
                    job(index);
                } catch (...) {
                    // The flag lets one thread write `problem`; it is read after the joins, so it
                    // needs no lock.
                    if (!hasFailed.test_and_set()) problem = std::current_exception();
                }
            }
        });
    }
    for (auto& worker : workers) worker.join();
    if (problem) std::rethrow_exception(problem);
}
