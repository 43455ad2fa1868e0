/*
 * Turns the drawings of all skins into the sprites of one sheet, and notes for each drawing which
 * sprites to name and where their middle lies. Each different drawing becomes a job. A job is
 * painted small to find its bounds, gets a tight frame at full size, and is painted again in its
 * own colours and as weights for its dyes. Painting runs through ForAll, while jobs are set up and
 * collected one after another. The order matters: the final passes use the frame that measuring
 * has found.
 */
#include "figurebaker/Sprites.h"

#include <algorithm>
#include <cmath>

#include "artbaker/Sheet.h"
#include "figurebaker/Dye.h"

namespace {

constexpr int MARGIN = 2;  // transparent pixels around a drawing

// A drawing that is being turned into sprites.
struct Job {
    const Skin* skin = nullptr;
    const Piece* piece = nullptr;
    std::string place;
    std::vector<std::string> dyes;
    DrawingFrame frame;
    std::vector<SpriteDrawing> passes;  // first the undyed drawing, then a recoloured copy for each of the `dyes`
    PaintedPiece painted;
    std::vector<SpriteDrawing> sprites;
};

// At scale 1 a box of 200 by 200 units gets 200 by 200 pixels. Measure relies on this, and reads
// pixels as units.
DrawingFrame FrameOf(const std::array<double, 4>& box, double scale) {
    return {box, int(std::lround(box[2] * scale)), int(std::lround(box[3] * scale))};
}

// Uses the job's current frame, so a pass made before Measure doesn't fit the frame set by it.
SpriteDrawing PassOf(const Figure& figure, const Job& job, const Recolouring& recolouring) {
    return DrawingOf(job.place, job.frame, figure.drawings.Svg(*job.piece, job.frame, recolouring));
}

// Paints the rig's whole box at a small size, to find out where in the box the drawing lies.
void Measure(Job& job, const Rig& rig) {
    const Picture sketch = Paint(job.passes[0]);
    const Area area = VisibleArea(sketch);
    if (area.width == 0) throw SourceError(job.place, "nothing is drawn");
    // A drawing that touches the edge is rejected, because it can't be told from one that the edge
    // cuts off.
    if (area.x == 0 || area.y == 0 || area.x + area.width == sketch.width || area.y + area.height == sketch.height)
        throw SourceError(job.place, "the drawing doesn't fit into the rig's box");
    // For an area 40 wide at x = 80 in a box from -100, with scale 2, the width is 84 pixels. The
    // left edge lies at -100 + 80 - 1 = -21 units, so the middle is at -42 + 42 = 0.
    const int width = int(std::ceil(area.width * rig.scale)) + 2 * MARGIN;
    const int height = int(std::ceil(area.height * rig.scale)) + 2 * MARGIN;
    const double left = rig.box[0] + area.x - MARGIN / rig.scale, top = rig.box[1] + area.y - MARGIN / rig.scale;
    job.frame = {{left, top, width / rig.scale, height / rig.scale}, width, height};
    job.painted = {{}, left * rig.scale + width / 2.0, top * rig.scale + height / 2.0, width, height};
}

void MakeSprites(Job& job, size_t number) {
    const auto add = [&](const std::string& name, Picture picture) {
        SpriteDrawing& sprite = job.sprites.emplace_back(DrawingOf(name, job.frame, ""));
        // The pivot is the drawing's origin, measured from the corner of the sprite. In the
        // example above it is 42 - 0 = 42.
        sprite.pivotX = sprite.width / 2.0 - job.painted.middleX;
        sprite.pivotY = sprite.height / 2.0 - job.painted.middleY;
        sprite.page = job.skin->element["page"];
        sprite.picture = std::move(picture);
    };
    Picture undyed = Paint(job.passes[0]);
    if (job.dyes.empty()) {
        job.painted.sprites.push_back(job.skin->name + "-" + std::to_string(number));
        return add(job.painted.sprites.back(), std::move(undyed));
    }
    std::vector<Picture> weights;
    for (size_t i = 1; i < job.passes.size(); i++) weights.push_back(Paint(job.passes[i]));
    // The layers come back in groups of DYE_LAYER_COUNT for each dye, followed by one layer for
    // what no dye colours.
    std::vector<Picture> layers = SeparateLayers(weights, undyed);
    std::string name;
    for (size_t i = 0; i < job.dyes.size(); i++) {
        name = DyedSpriteName(*job.skin, job.dyes[i], number);
        job.painted.sprites.push_back(name + "_base");
        for (int layer = 0; layer < DYE_LAYER_COUNT; layer++)
            add(name + (layer == PlainLayer ? "_base" : "_layer" + std::to_string(layer)),
                std::move(layers[i * DYE_LAYER_COUNT + layer]));
    }
    // This layer exists once for the whole drawing, and carries the name of the last dye. That's
    // why `name` is declared outside the loop.
    add(name + "_layer" + std::to_string(UNDYED_LAYER), std::move(layers.back()));
}

}  // namespace

PaintedFigure PaintFigure(const Figure& figure) {
    // Pieces with equal SVG texts share their sprites. So each dye needs its own colours here.
    std::map<std::string, Tones> telling;
    for (size_t i = 0; i < DYES.size(); i++) {
        // The red value tells the dyes apart, starting at 1/255. Green and blue tell the three
        // tones of a dye apart.
        const double red = double(i + 1) / 255;
        telling[DYES[i]] = {Rgb{red, 0, 0}, Rgb{red, 1, 0}, Rgb{red, 0, 1}};
    }
    std::vector<Job> jobs;
    std::map<std::string, size_t> jobsByLook;
    std::map<const Piece*, size_t> jobsByPiece;
    for (const Skin& skin : figure.skins) {
        for (const auto& [key, piece] : skin.pieces) {
            // An empty drawing hides other skins but has nothing to paint. It gets a PaintedPiece
            // without sprites at the end.
            if (piece.empty()) continue;
            Job job{.skin = &skin, .piece = &piece, .place = figure.drawings.Place(piece.back().element)};
            job.dyes = DyesOf(figure, piece);
            job.frame = FrameOf(figure.rig.box, 1);
            job.passes = {PassOf(figure, job, Dyed(telling))};
            std::string look = job.passes[0].svg;
            // The names of the dyed sprites belong to the look, so drawings are shared only if
            // these agree too.
            for (const std::string& dye : job.dyes) look += DyedSpriteName(skin, dye, 0);
            // The index is that of the job about to be added. If the look is known, emplace
            // changes nothing and returns the earlier job.
            const auto [found, isNew] = jobsByLook.emplace(look, jobs.size());
            if (isNew) jobs.push_back(std::move(job));
            jobsByPiece[&piece] = found->second;
        }
    }

    // Each call changes only its own job.
    ForAll(jobs.size(), [&](size_t i) { Measure(jobs[i], figure.rig); });
    for (Job& job : jobs) {
        job.passes = {PassOf(figure, job, Dyed({}))};
        for (const std::string& dye : job.dyes) job.passes.push_back(PassOf(figure, job, Weights(dye)));
    }
    ForAll(jobs.size(), [&](size_t i) { MakeSprites(jobs[i], i); });

    PaintedFigure painted;
    painted.sheet.name = figure.name;
    painted.sheet.collection = figure.rig.collection;
    painted.sheet.unit = UNITS_IN_WORLD_UNIT * figure.rig.scale;
    for (Job& job : jobs) std::ranges::move(job.sprites, std::back_inserter(painted.sheet.sprites));
    for (const Skin& skin : figure.skins) {
        auto& pieces = painted.skins.emplace_back();
        for (const auto& [key, piece] : skin.pieces)
            pieces[key] = piece.empty() ? PaintedPiece() : jobs[jobsByPiece[&piece]].painted;
    }
    return painted;
}
