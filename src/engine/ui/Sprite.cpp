/*
 * Builds the rectangles that draw a picture from an atlas, and keeps the sprite registered with
 * the atlas that holds this picture. Fill finds the picture's place in the texture and in the
 * widget, lets one helper per shape add the pieces, and then mirrors and colors all the points.
 * Setters, OnEnabled and Invalidate call MoveToHolder, which switches to the atlas that has the
 * named picture. UseAtlas pairs AddUser with RemoveUser through `used`, so the old atlas must be
 * released before a new one is registered.
 */
#include "engine/ui/Sprite.h"

#include "engine/asset/Fields.h"
#include "engine/base/Log.h"
#include "engine/ui/Panel.h"

ENUM_VALUES(SpriteShape, {"Simple", 0}, {"Sliced", 1}, {"Tiled", 2}, {"Filled", 3})
ENUM_VALUES(FillDirection, {"Horizontal", 0}, {"Vertical", 1}, {"Radial90", 2}, {"Radial180", 3}, {"Radial360", 4})
ENUM_VALUES(SpriteMirror, {"None", 0}, {"Horizontally", 1}, {"Vertically", 2}, {"Both", 3})
DESCRIBE(Sprite, UIWidget, PROPERTY(Atlas), PROPERTY(SpriteName), PROPERTY(Shape), PROPERTY(Mirror), PROPERTY(Hollow),
         PROPERTY(FillDirection), PROPERTY(Inverted), PROPERTY(FillAmount), PROPERTY(Gradient), PROPERTY(TopColor),
         PROPERTY(BottomColor))

namespace {

constexpr int MostTiles = 4000;  // a broken layout must not fill the memory

// Skips empty and negative rectangles, such as the sides of a sliced picture without a border.
// CropAt relies on this when it divides by a piece's width.
void AddPiece(WidgetShape& looks, const Rect& shape, const Rect& texture) {
    if (shape.width > 0 && shape.height > 0) looks.Add(shape, texture, Color32(255, 255, 255));
}

Rect Part(const Rect& of, const Rect& part) {
    return {of.x + of.width * part.x, of.y + of.height * part.y, of.width * part.width, of.height * part.height};
}

// Shrinks a border (left, right, top, bottom) until it fits into an area. If the border is too high, all four sides
// shrink by the same factor, so that the ends of a bar stay round.
glm::vec4 FitBorder(glm::vec4 border, const Rect& area) {
    // Height comes first, because it scales all four sides. A border of 10 on each side in an area
    // 10 high becomes 5 on each side, and the width is then checked with these smaller values.
    if (const float high = border.z + border.w; high > area.height) border *= area.height / high;
    if (const float wide = border.x + border.y; wide > area.width)
        border.x *= area.width / wide, border.y *= area.width / wide;
    return border;
}

void AddSliced(WidgetShape& looks, const Rect& area, const Rect& texture, glm::vec4 border, glm::vec4 textureBorder,
               bool hollow) {
    border = FitBorder(border, area);
    // Four cut lines in each direction make three columns and three rows. Rows run from bottom to
    // top, so the bottom border (w) comes before the top one (z). The texture's borders aren't
    // shrunk with the widget's: a small widget shows whole corners, only smaller.
    const float x[4] = {area.x, area.x + border.x, area.Right() - border.y, area.Right()};
    const float y[4] = {area.y, area.y + border.w, area.Top() - border.z, area.Top()};
    const float u[4] = {texture.x, texture.x + textureBorder.x, texture.Right() - textureBorder.y, texture.Right()};
    const float v[4] = {texture.y, texture.y + textureBorder.w, texture.Top() - textureBorder.z, texture.Top()};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            if (hollow && row == 1 && column == 1) continue;
            AddPiece(looks, {x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]},
                     {u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]});
        }
}

// Cuts off everything to the right of `end`. ProgressBar uses this if the bar is shorter than its round ends.
void CropAt(float end, WidgetShape& looks) {
    // Each piece has four points. This code needs the first one on the left side and the fourth on
    // the right.
    for (size_t first = 0; first < looks.points.size(); first += 4) {
        const float left = looks.points[first].x, right = looks.points[first + 3].x;
        if (right <= end) continue;
        // Moves the texture coordinate along with the edge, so the picture is cut and not
        // squeezed. A piece from 0 to 20 with texture 0.1 to 0.3, cut at 5, ends at texture 0.15.
        // A piece entirely beyond `end` collapses to zero width.
        const float cut =
            glm::mix(looks.places[first].x, looks.places[first + 3].x, std::max(end - left, 0.0f) / (right - left));
        for (size_t i = first; i < first + 4; ++i)
            if (looks.points[i].x > end) looks.points[i].x = end, looks.places[i].x = cut;
    }
}

void AddTiles(WidgetShape& looks, const Rect& area, const Rect& texture, glm::vec2 tile) {
    // Falls back to one stretched piece. Tiles of 2 by 2 in an area of 200 by 200 would be 10000
    // pieces, for example.
    if (tile.x < 1 || tile.y < 1 || area.width / tile.x * (area.height / tile.y) > MostTiles)
        return AddPiece(looks, area, texture);
    for (float y = 0; y < area.height; y += tile.y)
        for (float x = 0; x < area.width; x += tile.x) {
            // The last column and row show only a part of the tile: a width of 25 with tiles of 10
            // ends with half a tile.
            const glm::vec2 part = glm::min(glm::vec2(area.width - x, area.height - y) / tile, glm::vec2(1));
            AddPiece(looks, {area.x + x, area.y + y, tile.x * part.x, tile.y * part.y},
                     Part(texture, {0, 0, part.x, part.y}));
        }
}

// Adds the part of a picture that a clock hand sweeps over. The hand starts at `from` and moves clockwise by `turns`.
// 0 is the top, and 1 is a full turn.
void AddSwept(WidgetShape& looks, const Rect& area, const Rect& texture, glm::vec2 center, float from, float turns) {
    // Finds where the hand leaves the unit square: the nearest side in the hand's direction
    // counts. From the middle, 0.125 turns lead to the corner (1, 1).
    auto edgeAt = [&](float turn) {
        const float angle = turn * 2 * glm::pi<float>();
        const glm::vec2 hand(std::sin(angle), std::cos(angle));
        // Larger than any distance within the unit square, so a side that the hand can hit always
        // replaces it.
        float reach = 10;
        for (int i = 0; i < 2; ++i)
            if (std::abs(hand[i]) > 1e-6f) reach = std::min(reach, ((hand[i] > 0 ? 1 : 0) - center[i]) / hand[i]);
        return center + hand * std::max(reach, 0.0f);
    };
    // The rim holds both ends of the sweep and the corners between them. Without the corners, a
    // slice would cut straight across the rectangle's corner.
    std::vector<std::pair<float, glm::vec2>> rim{{from, edgeAt(from)}, {from + turns, edgeAt(from + turns)}};
    for (const glm::vec2 corner : {glm::vec2(0, 0), {0, 1}, {1, 1}, {1, 0}}) {
        const glm::vec2 hand = corner - center;
        // The center of Radial90 is itself a corner and has no direction.
        if (hand == glm::vec2(0)) continue;
        // Arguments in the order x, y measure the angle clockwise from the top. Full turns are
        // added until the corner comes after `from`. With the center in the middle, the lower left
        // corner goes from -0.375 to 0.625.
        float turn = std::atan2(hand.x, hand.y) / (2 * glm::pi<float>());
        while (turn <= from) turn += 1;
        if (turn < from + turns) rim.push_back({turn, corner});
    }
    std::sort(rim.begin(), rim.end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (size_t i = 0; i + 1 < rim.size(); ++i) {
        // A slice is a triangle, but a piece needs four points, so the center is used twice.
        const glm::vec2 part[4] = {center, rim[i].second, rim[i + 1].second, center};
        glm::vec2 corners[4], places[4];
        for (int corner = 0; corner < 4; ++corner) {
            corners[corner] = area.Corner() + area.Size() * part[corner];
            places[corner] = texture.Corner() + texture.Size() * part[corner];
        }
        looks.Add(corners, places, Color32(255, 255, 255), Color32(255, 255, 255));
    }
}

void AddFilled(WidgetShape& looks, const Rect& area, const Rect& texture, FillDirection direction, float amount,
               bool inverted) {
    if (amount <= 0) return;
    if (direction == FillDirection::Horizontal || direction == FillDirection::Vertical) {
        Rect part{0, 0, 1, 1};
        const bool across = direction == FillDirection::Horizontal;
        (across ? part.width : part.height) = amount;
        // Keeps the other end: an amount of 0.3 fills 0.7 to 1. The same part is taken from area
        // and texture, so the picture isn't squeezed.
        if (inverted) (across ? part.x : part.y) = 1 - amount;
        return AddPiece(looks, Part(area, part), Part(texture, part));
    }
    if (amount >= 1) return AddPiece(looks, area, texture);
    // The hand turns around the lower left corner for Radial90, the middle of the bottom edge for
    // Radial180 (starting at the left) and the center for Radial360.
    const float whole = direction == FillDirection::Radial90 ? 0.25f : direction == FillDirection::Radial180 ? 0.5f : 1;
    const float from = direction == FillDirection::Radial180 ? -0.25f : 0;
    const glm::vec2 center(direction == FillDirection::Radial90 ? 0 : 0.5f,
                           direction == FillDirection::Radial360 ? 0.5f : 0);
    // Inverted, the sweep ends where the full one would: Radial360 with 0.25 runs from 0.75 to 1.
    AddSwept(looks, area, texture, center, inverted ? from + whole * (1 - amount) : from, whole * amount);
}

}  // namespace

void Sprite::SetAtlas(Ref<SpriteSource> wanted) {
    // MoveToHolder stores the holder in `atlas`, so the holder must also be what the next line
    // compares.
    if (wanted && !spriteName.empty() && !wanted->HasOwnPictures()) wanted = wanted->FindHolder(spriteName);
    if (atlas == wanted) return;
    UseAtlas(false);
    atlas = std::move(wanted);
    if (IsRunning()) UseAtlas(true);
    MarkChanged();
    MoveToHolder();
}

void Sprite::SetSpriteName(std::string name) {
    if (spriteName == name) return;
    spriteName = std::move(name);
    MarkChanged();
    MoveToHolder();
}

const SpriteData* Sprite::GetSprite() const {
    return atlas && !spriteName.empty() ? atlas->GetSprite(spriteName) : nullptr;
}

void Sprite::MoveToHolder() {
    if (!atlas || spriteName.empty()) return;
    const Ref<SpriteSource> holder = atlas->FindHolder(spriteName);
    if (!holder || holder == atlas) return;
    // A locked panel's sprite keeps its old atlas, and the move is only logged.
    if (const Panel* panel = IsRunning() ? GetPanel() : nullptr; panel && panel->widgetsLocked) {
        LogError("The sprite \"" + GetNode().name + "\" can't move from atlas \"" + atlas->name + "\" to \"" +
                     holder->name + "\" for \"" + spriteName + "\": its panel is locked",
                 this);
        return;
    }
    UseAtlas(false);
    atlas = holder;
    if (IsRunning()) UseAtlas(true);
    MarkChanged();
}

// `used` is the atlas that AddUser was called on, even if `atlas` has changed since. Repeated
// calls with the same argument do nothing.
void Sprite::UseAtlas(bool use) {
    if (use) {
        if (used || !atlas) return;
        used = atlas;
        used->AddUser(*this);
    } else if (const Ref<SpriteSource> left = std::exchange(used, nullptr)) {
        left->RemoveUser(*this);
    }
}

void Sprite::OnEnabled() {
    // The atlas is settled and registered before the base class enables the widget; OnDisabled
    // goes in the opposite order.
    MoveToHolder();
    UseAtlas(true);
    UIWidget::OnEnabled();
}

void Sprite::OnDisabled() {
    UIWidget::OnDisabled();
    UseAtlas(false);
}

void Sprite::Invalidate(bool allBelow) {
    MoveToHolder();
    UIWidget::Invalidate(allBelow);
}

// The picture's size before its texture was scaled and its transparent margin trimmed.
static glm::vec2 PaintedSize(const SpriteData& data, float textureScale) {
    // Only the stored size is divided by the scale, because the margins are already in painted
    // pixels: 50 stored pixels at scale 0.5 with margins of 3 and 3 give 106.
    return glm::vec2(data.width, data.height) / textureScale +
           glm::vec2(data.paddingLeft + data.paddingRight, data.paddingTop + data.paddingBottom);
}

glm::vec4 Sprite::GetBorder() const {
    const SpriteData* data = GetSprite();
    if (!data) return glm::vec4(0);
    return glm::vec4(data->borderLeft, data->borderRight, data->borderTop, data->borderBottom) * atlas->GetPixelSize();
}

void Sprite::MakePixelPerfect() {
    const SpriteData* data = GetSprite();
    if (!data) return;
    SetSize(glm::ivec2(glm::round(PaintedSize(*data, atlas->GetTextureScale()) * atlas->GetPixelSize())));
}

void Sprite::Fill(WidgetShape& looks) {
    const SpriteData* data = GetSprite();
    const Material* material = GetMaterial();
    const Ref<Texture> texture = material ? material->GetMainTexture() : nullptr;
    if (!data || !texture || data->FullWidth() <= 0 || data->FullHeight() <= 0) return;

    const glm::vec2 sheet(texture->GetWidth(), texture->GetHeight());
    // The atlas counts y from the top, texture coordinates from the bottom: a picture 64 high at y
    // = 0 in a sheet 256 high starts at 0.75.
    const Rect place{float(data->x) / sheet.x, 1 - float(data->y + data->height) / sheet.y,
                     float(data->width) / sheet.x, float(data->height) / sheet.y};
    const Rect whole = GetLocalRect();
    const float unit = atlas->GetPixelSize(), textureScale = atlas->GetTextureScale();
    const glm::vec4 border(data->borderLeft, data->borderRight, data->borderTop, data->borderBottom);
    // Leaves the picture's trimmed margin empty. The margin of a sliced picture doesn't grow with the widget.
    const glm::vec2 scale = shape == SpriteShape::Sliced || shape == SpriteShape::Tiled
                                ? glm::vec2(unit)
                                : whole.Size() / PaintedSize(*data, textureScale);
    // A simple picture painted 106 wide in a widget 212 wide has scale 2, so a left margin of 3
    // leaves 6 units empty.
    const Rect area{whole.x + float(data->paddingLeft) * scale.x, whole.y + float(data->paddingBottom) * scale.y,
                    whole.width - float(data->paddingLeft + data->paddingRight) * scale.x,
                    whole.height - float(data->paddingTop + data->paddingBottom) * scale.y};
    switch (shape) {
        case SpriteShape::Simple:
            AddPiece(looks, area, place);
            break;
        case SpriteShape::Sliced:
            // The border is needed twice: in widget units, and as fractions of the sheet. The
            // divisor follows the border's order of left, right, top, bottom.
            AddSliced(looks, area, place, border * unit,
                      border * textureScale / glm::vec4(sheet.x, sheet.x, sheet.y, sheet.y), hollow);
            // ProgressBar::ForceUpdate sets the fill amount for very short bars. The share refers
            // to the whole widget, margin included.
            if (fillAmount < 1) CropAt(whole.x + whole.width * fillAmount, looks);
            break;
        case SpriteShape::Tiled:
            // Tiles cover the whole widget and ignore the trimmed margin. 32 stored pixels at
            // texture scale 0.5 and pixel size 1 make a tile of 64.
            AddTiles(looks, whole, place, glm::vec2(data->width, data->height) * (unit / textureScale));
            break;
        case SpriteShape::Filled:
            AddFilled(looks, area, place, fillDirection, fillAmount, inverted);
            break;
    }

    const bool across = mirror == SpriteMirror::Horizontally || mirror == SpriteMirror::Both;
    const bool over = mirror == SpriteMirror::Vertically || mirror == SpriteMirror::Both;
    const Color own(glm::vec3(GetColor()), 1);
    const Color32 plain(own);
    for (size_t i = 0; i < looks.points.size(); ++i) {
        glm::vec2& point = looks.points[i];
        // Reflects the point within the widget: between -50 and 50, 20 becomes -20. The texture
        // coordinates stay with their points, so the picture flips, along with any filled part.
        if (across) point.x = whole.x + whole.Right() - point.x;
        if (over) point.y = whole.y + whole.Top() - point.y;
        // Uses the height after mirroring, so topColor stays at the top of a flipped sprite.
        looks.colors[i] =
            gradient
                ? Color32(own * glm::mix(bottomColor, topColor, (point.y - whole.y) / std::max(whole.height, 1.0f)))
                : plain;
    }
}
