/*
 * Turns each order into a square icon and, where the order asks for them, gray overlays for its
 * dyes. Compose dresses a portrait in the skins, FrameAround paints it once to find the square
 * that encloses it, and the same piece is then painted in that square with different recolourings.
 * Because an icon and its overlays share one frame, they line up pixel for pixel. DrawIcons keeps
 * a set of names, so a name that comes up again isn't drawn twice.
 */
#include "figurebaker/Icons.h"

#include <algorithm>

#include "artbaker/Painting.h"

namespace {

constexpr int SIZE = 96;
constexpr double FILLED = 0.84;         // the share of the icon's side that the drawing fills
constexpr double CONTOUR = 1.6 / SIZE;  // the outline's width, as a share of the icon's side

Piece Compose(const IconOrder& order) {
    const Figure& figure = *order.figure;
    // The order needs at least one skin, because back() of an empty vector is undefined.
    const Skin& skin = *order.skins.back();
    const auto frame = figure.iconFrames.find(skin.icon);
    if (frame == figure.iconFrames.end()) throw SourceError(skin.place, "no <icon> '" + skin.icon + "' for this skin");
    Portrait portrait{.view = frame->second.view, .without = frame->second.without};
    for (const std::string& name : frame->second.with) {
        portrait.skins.push_back(figure.FindSkin(name));
        if (!portrait.skins.back()) throw SourceError(skin.place, "its icon needs the skin '" + name + "'");
    }
    portrait.skins.insert(portrait.skins.end(), order.skins.begin(), order.skins.end());
    return portrait.Compose(figure);
}

// A square around all that is drawn.
DrawingFrame FrameAround(const IconOrder& order, const Piece& piece) {
    // This frame has one pixel per unit, so FrameAround can add the area's pixels to the box
    // without scaling them.
    const DrawingFrame wide{{-150, -250, 300, 300}, 300, 300};
    const Area area =
        VisibleArea(Paint(DrawingOf(order.name, wide, order.figure->drawings.Svg(piece, wide, Dyed({})))));
    if (area.width == 0) throw SourceError(order.skins.back()->place, "its icon shows nothing");
    // An area of 42 by 21 gives a side of 42 / 0.84 = 50, with margins of 4 units at the left and
    // right and 14.5 above and below.
    const double side = std::max(area.width, area.height) / FILLED;
    return {
        {wide.box[0] + area.x + (area.width - side) / 2, wide.box[1] + area.y + (area.height - side) / 2, side, side},
        SIZE,
        SIZE};
}

// The first three bytes of a pixel hold the shares of the dye's tones. Shares of 100, 0 and 100
// give 255 * 146 / 200, which is cut to gray 186, and scale the alpha by 200 / 255.
Picture GrayOf(Picture weights) {
    constexpr std::array<double, DYE_LAYER_COUNT> BRIGHTNESS{0.94, 1, 0.52};
    for (size_t at = 0; at < weights.pixels.size(); at += 4) {
        uint8_t* pixel = &weights.pixels[at];
        double share = 0, gray = 0;
        for (size_t tone = 0; tone < BRIGHTNESS.size(); tone++)
            share += pixel[tone], gray += pixel[tone] * BRIGHTNESS[tone];
        // Rounded shares can add up to more than 255, and without the limit the alpha could grow
        // past its old value.
        pixel[3] = uint8_t(pixel[3] * std::min(share, 255.0) / 255);
        std::fill_n(pixel, 3, uint8_t(share > 0 ? 255 * gray / share : 0));
    }
    return weights;
}

// The game draws the dyes over the icon. So pixels that mix a dye with other colours keep only the other colours.
void TakeOutDye(Picture& icon, const Picture& undyed, const std::vector<Picture>& weights) {
    constexpr double LEAST = 0.05;  // a colour that makes up a smaller share of a pixel is a rounding error
    for (size_t at = 0; at < icon.pixels.size(); at += 4) {
        double others = 1;
        for (const Picture& weight : weights)
            for (size_t tone = 0; tone < DYE_LAYER_COUNT; tone++) others -= weight.pixels[at + tone] / 255.0;
        // Pixels with almost nothing but dye, or almost no dye, stay as they are. This also keeps
        // the divisor below away from zero.
        if (others < LEAST || others > 1 - LEAST) continue;
        // Brings the remaining colour back to full strength: a channel of 60 in a pixel that is
        // half dye becomes 120.
        for (size_t c = 0; c < 3; c++) icon.pixels[at + c] = uint8_t(std::min(undyed.pixels[at + c] / others, 255.0));
    }
}

}  // namespace

std::vector<SpriteDrawing> DrawIcons(const std::vector<IconOrder>& orders) {
    std::vector<SpriteDrawing> icons;
    std::set<std::string> names;
    for (const IconOrder& order : orders) {
        const Piece piece = Compose(order);
        const DrawingFrame frame = FrameAround(order, piece);
        const auto draw = [&](const std::string& name, const Recolouring& recolouring) {
            // The width is in units of the frame, so the line is 1.6 pixels wide on every icon. A
            // side of 50 gives 0.83.
            const std::string ink = "cocoa-line " + Rounded(frame.box[2] * CONTOUR, 2);
            return DrawingOf(name, frame, order.figure->drawings.Svg(piece, frame, recolouring, ink));
        };
        if (names.insert(order.name).second) {
            std::map<std::string, Tones> lasting = order.tones;  // after the loop, only the dyes without an overlay
            std::vector<Picture> weights;
            for (const auto& [dye, name] : order.overlays) {
                lasting.erase(dye);
                weights.push_back(Paint(draw(name, Weights(dye))));
            }
            // The reference is valid only until the next emplace_back, so the icon is finished
            // before any overlay is added.
            SpriteDrawing& icon = icons.emplace_back(draw(order.name, Dyed(order.tones)));
            icon.picture = Paint(icon);
            TakeOutDye(icon.picture, Paint(draw(order.name, Dyed(lasting))), weights);
        }
        // This loop stands outside the block above, so an order whose icon exists already can
        // still add overlays with new names.
        for (const auto& [dye, name] : order.overlays) {
            if (!names.insert(name).second) continue;
            SpriteDrawing& overlay = icons.emplace_back(draw(name, Weights(dye)));
            overlay.picture = GrayOf(Paint(overlay));
        }
    }
    return icons;
}
