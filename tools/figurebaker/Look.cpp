/*
 * Paints many portraits of one figure into a single PNG. ReadOutfits expands each text into
 * outfits, and Look spreads these into cells, one for each view or for each moment of a motion.
 * WriteCells then paints all cells in the box that BoxAround measures for them together, so their
 * sizes can be compared. Cells point to skins and motions inside the figure, which must therefore
 * outlive them.
 */
#include "figurebaker/Look.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "artbaker/Sheet.h"
#include "figurebaker/Portrait.h"

namespace {

// The width divides evenly by 6, 8, 10 and 12, the numbers of columns that Look uses, so no pixels
// are left over at the right.
constexpr int SHEET_WIDTH = 1560, FRAMES = 12;

struct Outfit {
    Portrait portrait;
    std::map<std::string, Tones> tones;
    std::string title;
};

// The text before the "*" must begin the name, so a lone "*" matches every name.
bool Matches(const std::string& pattern, const std::string& name) {
    return pattern.ends_with('*') ? name.starts_with(pattern.substr(0, pattern.size() - 1)) : name == pattern;
}

// Starts with one bare outfit, and each word replaces the list with a longer or equally long one.
// With three matching hair skins, "body,hair_*" goes from one outfit to one and then to three, and
// a further pattern with two matches makes six.
std::vector<Outfit> ReadOutfits(const Figure& figure, const std::string& text) {
    const DrawingWords& palette = figure.drawings.Palette();
    std::vector<Outfit> outfits(1);
    // These colours apply until a word such as "hair=honey" replaces one of them.
    for (const auto& [dye, colour] : std::map<std::string, std::string>{
             {"body", "skin"}, {"eye", "wood"}, {"hair", "hairbrown"}, {"A", "sky"}, {"B", "coral"}})
        outfits[0].tones[dye] = TonesOf(palette, colour);
    std::istringstream stream(text);
    for (std::string word; std::getline(stream, word, ',');) {
        std::vector<Outfit> longer;
        for (Outfit outfit : outfits) {
            if (const size_t sign = word.find('='); sign != word.npos) {
                outfit.tones[word.substr(0, sign)] = TonesOf(palette, word.substr(sign + 1));
                longer.push_back(outfit);
            } else if (word == figure.rig.views.back().name) {
                outfit.portrait.view = int(figure.rig.views.size()) - 1;
                longer.push_back(outfit);
            }
            for (const Skin& skin : figure.skins) {
                if (!Matches(word, skin.name)) continue;
                longer.push_back(outfit);
                longer.back().portrait.skins.push_back(&skin);
                // The title comes from the first skin, but a pattern replaces it, because the
                // pattern's skin is what tells the resulting outfits apart.
                if (outfit.title.empty() || word.ends_with('*')) longer.back().title = skin.name;
            }
        }
        if (longer.empty()) throw std::runtime_error("no skin '" + word + "'");
        outfits = std::move(longer);
    }
    return outfits;
}

// The box that all portraits fit in, with the feet at the origin.
std::array<double, 4> BoxAround(const Figure& figure, const std::vector<Outfit>& cells) {
    const DrawingFrame wide{{-300, -400, 600, 600}, 100, 100};
    Piece all;
    // Puts the drawings of all cells into one piece, so a single painting gives the area that they
    // cover together.
    for (const Outfit& cell : cells) std::ranges::move(cell.portrait.Compose(figure), std::back_inserter(all));
    const Area area = VisibleArea(Paint(DrawingOf("all", wide, figure.drawings.Svg(all, wide, Dyed({})))));
    // One pixel stands for 6 units here. An area at (40, 30) of 20 by 40 pixels gives a box that
    // begins at (-60, -232) and measures 120 by 252, including two extra pixel rows at the top.
    const double step = wide.box[2] / wide.width;
    return {wide.box[0] + area.x * step, wide.box[1] + (area.y - 2) * step, area.width * step,
            (area.height + 2) * step};
}

void WriteCells(const Figure& figure, const std::vector<Outfit>& cells, int columns, const std::filesystem::path& out) {
    const std::array<double, 4> box = BoxAround(figure, cells);
    // The height follows the box's proportions, so the figure isn't distorted.
    const int width = SHEET_WIDTH / columns, height = int(width * box[3] / box[2]);
    const DrawingFrame frame{box, width, height};
    std::vector<SpriteDrawing> drawings;
    for (const Outfit& cell : cells) {
        std::string svg = figure.drawings.Svg(cell.portrait.Compose(figure), frame, Dyed(cell.tones));
        // Behind the figure: a plain background, the line on which the feet stand, and the title.
        svg.insert(svg.find('>') + 1,
                   "<rect x='-999' y='-999' width='1999' height='1999' fill='#cfe5b4'/>"
                   "<path d='M-999 0H999' stroke='#b0cc92'/><text x='" +
                       Rounded(box[0] + 2, 1) + "' y='" + Rounded(box[1] + box[2] / 11, 1) + "' font-size='" +
                       Rounded(box[2] / 11, 1) + "'>" + cell.title + "</text>");
        drawings.push_back(DrawingOf(cell.title, frame, svg));
    }
    // Rounds the number of rows up: 13 cells in 6 columns need (13 + 5) / 6 = 3 rows.
    Picture sheet(width * columns, height * ((int(cells.size()) + columns - 1) / columns));
    ForAll(cells.size(), [&](size_t i) {
        Place(sheet, Paint(drawings[i]), {0, 0, width, height}, int(i) % columns * width, int(i) / columns * height, 0);
    });
    WritePng(sheet, out);
}

}  // namespace

void Look(const Figure& figure, const std::vector<std::string>& outfits, const std::vector<std::string>& motions,
          const std::filesystem::path& out) {
    std::vector<Outfit> dressed, cells;
    for (const std::string& text : outfits) std::ranges::move(ReadOutfits(figure, text), std::back_inserter(dressed));
    if (motions.empty()) {
        // Goes through all views of each outfit, so the word "back" has no effect in this mode.
        for (Outfit cell : dressed)
            for (cell.portrait.view = 0; cell.portrait.view < int(figure.rig.views.size()); cell.portrait.view++)
                cells.push_back(cell);
        return WriteCells(figure, cells, cells.size() > 24 ? 10 : cells.size() > 12 ? 8 : 6, out);
    }
    for (const std::string& pattern : motions) {
        const size_t before = cells.size();
        // One index stands for the same motion in every view, so the views' lists must agree in
        // length and order.
        for (size_t index = 0; index < figure.motions[0].size(); index++) {
            // The number of finished rows picks the outfit. A motion that doesn't match adds no
            // cells, so it doesn't use up an outfit.
            Outfit cell = dressed[cells.size() / FRAMES % dressed.size()];
            const Motion& motion = figure.motions[cell.portrait.view][index];
            if (std::ranges::none_of(motion.names, [&](const std::string& name) { return Matches(pattern, name); }))
                continue;
            cell.portrait.motion = &motion;
            for (int i = 0; i < FRAMES; i++) {
                // A loop's end looks like its start, so its last picture stops one step earlier. A
                // loop of 1.2 seconds is shown from 0 to 1.1, while a single motion of 1.1 seconds
                // is shown up to its very end.
                cell.portrait.seconds = motion.timing.duration * i / (FRAMES - !motion.timing.isLoop);
                cell.title = i == 0 ? motion.names[0] : Rounded(cell.portrait.seconds, 2);
                cells.push_back(cell);
            }
        }
        if (cells.size() == before) throw std::runtime_error("no motion '" + pattern + "'");
    }
    WriteCells(figure, cells, FRAMES, out);
}
