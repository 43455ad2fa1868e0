#include "objectbaker/Pictures.h"

#include <cmath>
#include <glm/common.hpp>
#include <sstream>

#include "artbaker/Painting.h"
#include "objectbaker/Templates.h"

namespace {

constexpr double PIXELS_IN_UNIT = 1.5;
constexpr int ICON_SIZE = 96;
constexpr double ICON_FILLED = 0.88;
constexpr char ICON_CONTOUR[] = "#46281F";  // the palette's colour cocoa-line, as in all icons
constexpr double ICON_INK = 1;              // the width of an object's own contour in an icon, in pixels
constexpr double OBJECT_INK = 2.2;          // the width of an object's contour in its drawing, in units of the drawing

// Adds the margin to the rectangle from `least` to `greatest`, and enlarges the result to whole pixels.
DrawingFrame FrameAround(Point least, Point greatest, double margin, double scale) {
    least = glm::floor((least - margin) * scale);
    const Point size = glm::ceil((greatest + margin) * scale) - least;
    return {{least.x / scale, least.y / scale, size.x / scale, size.y / scale}, int(size.x), int(size.y)};
}

DrawingFrame FrameOf(const ObjectDrawing& drawing, Layer layer, int magnification) {
    const Outline outline(drawing, {layer});
    return FrameAround(outline.Least(), outline.Greatest(), 8 * magnification, PIXELS_IN_UNIT / magnification);
}

// The atlas page for a layer's sprite. The shadows and lights of all placeable objects share one page, so that a single
// draw call is enough for them.
std::string PageOf(const ObjectDrawing& drawing, Layer layer) {
    const bool isScenery = !drawing.marks["tiles"].empty(), isBelow = layer == Layer::Shadow || layer == Layer::Light;
    return drawing.figure || (isBelow && !isScenery) ? "things" : drawing.marks["page"];
}

SpriteDrawing DrawLayer(const ObjectDrawing& drawing, Layer layer) {
    SpriteDrawing sprite = drawing.Draw({layer}, FrameOf(drawing, layer, MagnificationOf(layer)));
    sprite.name = drawing.SpriteName(layer);
    sprite.page = PageOf(drawing, layer);
    return sprite;
}

// Makes an overlay for the picture `from`. With the overlay on top, `from` looks almost like `to`. The overlay is empty
// where either picture is translucent.
Picture Difference(const Picture& from, const Picture& to) {
    constexpr double MOST = 0.4;  // the highest opacity, so that fine lines underneath stay visible
    Picture cover(from.width, from.height);
    for (size_t at = 0; at < from.pixels.size(); at += 4) {
        const uint8_t *before = &from.pixels[at], *after = &to.pixels[at];
        if (before[3] < 255 || after[3] < 255) continue;
        double share = 0;
        for (int c = 0; c < 3; c++) {
            const double change = after[c] - before[c];
            if (change != 0) share = std::max(share, change > 0 ? change / (255 - before[c]) : -change / before[c]);
        }
        share = std::min(share, MOST);
        if (share < 0.02) continue;
        for (int c = 0; c < 3; c++)
            cover.pixels[at + c] =
                uint8_t(std::lround(std::clamp((after[c] - before[c] * (1 - share)) / share, 0.0, 255.0)));
        cover.pixels[at + 3] = uint8_t(std::lround(share * 255));
    }
    return cover;
}

SpriteDrawing DrawLight(const ObjectDrawing& drawing, Layer layer) {
    const DrawingFrame frame = FrameOf(drawing, layer, LIGHT_MAGNIFICATION);
    SpriteDrawing sprite = drawing.Draw({layer}, frame, drawing.lit[1]);
    sprite.picture = Difference(Paint(drawing.Draw({layer}, frame, drawing.lit[0])), Paint(sprite));
    sprite.name = LightName(drawing, layer);
    sprite.page = PageOf(drawing, layer);
    sprite.mayBeEmpty = true;
    return sprite;
}

// Changes the width of the contours in a drawing.
void ScaleContours(pugi::xml_node node, double factor) {
    if (const double contour = node.attribute("contour").as_double(); contour > 0) {
        pugi::xml_attribute width = node.attribute("stroke-width");
        width = width.as_double() + contour * (factor - 1);
    }
    for (const pugi::xml_node child : node) ScaleContours(child, factor);
}

// Draws an object's icon, with a dark outline around it. The contours have the same width in the icons of small and
// large objects.
SpriteDrawing DrawIcon(const ObjectDrawing& drawing) {
    const std::set<Layer> layers{Layer::Body, Layer::Over};
    const std::array<double, 4> box = Outline(drawing, layers).Square(ICON_FILLED);
    const double pixel = box[2] / ICON_SIZE;
    SpriteDrawing icon = drawing.Draw(layers, {box, ICON_SIZE, ICON_SIZE});
    pugi::xml_document document;
    document.load_string(icon.svg.c_str());
    ScaleContours(document.document_element(), ICON_INK * pixel / OBJECT_INK);
    std::ostringstream text;
    document.save(text, "", pugi::format_raw | pugi::format_no_declaration);
    icon.svg = text.str();
    icon.svg.insert(icon.svg.rfind("</svg>"), "</g>");
    icon.svg.insert(
        icon.svg.find("<g", icon.svg.find("</defs>")),
        "<filter id='contour' x='-20%' y='-20%' width='140%' height='140%'><feMorphology operator='dilate' radius='" +
            Rounded(pixel, 2) + "' result='grown'/><feFlood flood-color='" + ICON_CONTOUR +
            "'/><feComposite in2='grown' operator='in'/><feComposite in='SourceGraphic'/></filter><g "
            "filter='url(#contour)'>");
    return icon;
}

// Draws a tile's icon. A floor tile lies flat, and a wall tile stands upright.
SpriteDrawing DrawIcon(const SpriteDrawing& tile, bool isWall) {
    const std::string plane = isWall ? "matrix(.6 -.26 0 .6 .2 .33)" : "matrix(.45 .3 -.45 .3 .5 .2)";
    return DrawingOf("", {{}, ICON_SIZE, ICON_SIZE},
                     "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 1 1'><g transform='" + plane +
                         "'><rect x='-.04' y='-.04' width='1.08' height='1.08' rx='.05' fill='" + ICON_CONTOUR +
                         "'/>"
                         "<g transform='scale(" +
                         Rounded(1.0 / tile.width, 6) + ")'>" + tile.svg + "</g></g></svg>");
}

std::string PolygonOf(const std::array<Point, 4>& corners, double z, const std::string& style) {
    std::string points;
    for (const Point corner : corners) points += Rounded(corner.x, 1) + "," + Rounded(corner.y - z, 1) + " ";
    return "<polygon points='" + points + "' " + style + "/>";
}

SpriteDrawing DrawOnTiles(const ObjectOrder& order) {
    const ObjectDrawing& drawing = *order.drawing;
    const std::set<Layer> layers{Layer::Shadow, Layer::Light, Layer::Body, Layer::Over};
    const Outline outline(drawing, layers);
    const std::array<Point, 4> corners = order.footprint.Corners();
    Point least = outline.Least(), greatest = outline.Greatest();
    for (const Point corner : corners) least = glm::min(least, corner), greatest = glm::max(greatest, corner);

    SpriteDrawing sprite = drawing.Draw(layers, FrameAround(least, greatest, 4, 1));
    sprite.svg.insert(sprite.svg.find("<defs"), PolygonOf(corners, 0, "fill='#fff6' stroke='#fff'"));
    std::string marks;
    for (const Pose& pose : PosesOf(drawing))
        marks += "<circle r='3' fill='#00f' cx='" + Rounded(pose.at.x, 1) + "' cy='" + Rounded(pose.at.y, 1) + "'/>";
    if (const auto top = TopOf(drawing)) marks += PolygonOf(corners, *top, "fill='none' stroke='#00f4'");
    sprite.svg.insert(sprite.svg.rfind("</svg>"), marks);
    return sprite;
}

}  // namespace

SheetDrawing DrawObjectSprites(const ObjectDrawings& drawings) {
    std::vector<std::function<SpriteDrawing()>> sprites;
    for (const ObjectDrawing& drawing : drawings.all) {
        for (const Layer layer : drawing.layers) {
            if (!drawing.figure || layer != Layer::Body)
                sprites.emplace_back([&drawing, layer] { return DrawLayer(drawing, layer); });
            if (drawing.NeedsLightOn(layer))
                sprites.emplace_back([&drawing, layer] { return DrawLight(drawing, layer); });
        }
    }
    SheetDrawing sheet{.name = "objects", .unit = UNITS_IN_WORLD_UNIT * PIXELS_IN_UNIT, .collection = "sp_objs"};
    sheet.sprites.resize(sprites.size());
    ForAll(sprites.size(), [&](size_t i) { sheet.sprites[i] = sprites[i](); });
    return sheet;
}

SheetDrawing DrawObjectIcons(const Orders& orders) {
    const std::vector<std::pair<std::string, IconWish>> wishes(orders.icons.begin(), orders.icons.end());
    SheetDrawing sheet{.name = "objects", .atlas = "raw_Atlas/objects"};
    sheet.sprites.resize(wishes.size());
    ForAll(wishes.size(), [&](size_t i) {
        const auto& [name, wish] = wishes[i];
        SpriteDrawing drawn = wish.drawing ? DrawIcon(*wish.drawing) : DrawIcon(*wish.tile, wish.isWall);
        sheet.sprites[i] = DrawingOf(name, {{}, ICON_SIZE, ICON_SIZE}, std::move(drawn.svg));
    });
    return sheet;
}

Picture PaintObjectSheet(const std::vector<ObjectOrder>& objects) {
    std::vector<SpriteDrawing> sprites(objects.size());
    ForAll(objects.size(), [&](size_t i) { sprites[i] = DrawOnTiles(objects[i]); });
    std::ranges::stable_sort(sprites, {}, &SpriteDrawing::height);
    return PaintContactSheet(sprites, 0xCFE0B4);
}
