// Reads a figure from its folder: rig.txt, motions.txt, and XML files with the skins that the figure can wear.
// content/figures/README.md describes these files.
#pragma once

#include <optional>
#include <set>

#include "artbaker/Drawing.h"
#include "figurebaker/Motion.h"

// The side and slot of a drawing. `key` distinguishes drawings for one slot, such as open and closed eyes.
struct PieceKey {
    int view = 0, slot = 0;
    std::string key;
    auto operator<=>(const PieceKey&) const = default;
};

// A skin's drawings for one PieceKey, from the bottom up. An empty piece makes the slot invisible.
using Piece = std::vector<DrawingPass>;

struct Skin {
    std::string name, place;
    std::string kind;  // such as "clothes" or "hair"; decides whether the skin has the dyes A and B
    std::string icon;  // the name of an IconFrame, or empty
    std::map<PieceKey, Piece> pieces;
    DrawingElement element;  // the skin's <wear>
};

// The part of the figure that a skin's icon shows.
struct IconFrame {
    int view = 0;
    std::vector<std::string> with;  // other skins that the figure wears under the icon's skin
    std::set<int> without;          // slots that the icon leaves out
};

class Figure {
public:
    // Throws a SourceError for the first mistake.
    Figure(const std::filesystem::path& folder, const std::filesystem::path& artFolder);

    // Returns null if no skin has this name.
    const Skin* FindSkin(const std::string& skinName) const;

    // The name of a view's skeleton in the rig's bundle: "people_front".
    std::string SkeletonName(const RigView& view) const { return name + "_" + view.name; }

    std::string name;
    std::vector<std::filesystem::path> sources;  // the files of its drawings and motions
    Rig rig;
    std::vector<std::vector<Motion>> motions;  // of each view
    std::vector<Skin> skins;
    std::map<std::string, IconFrame> iconFrames;
    mutable DrawingReader drawings;

private:
    void ReadSkin(const DrawingElement& wear);
    void AddDrawing(Skin& skin, const DrawingElement& on) const;
    void AddOtherSkin(Skin& skin, const DrawingElement& like) const;
    void ReadIconFrame(const DrawingElement& icon);
    void CheckKeys(const Motion& motion) const;
    // Finds the slots that are listed in an attribute. The list may contain names of slots and names of pieces.
    std::set<int> SlotsOf(const DrawingElement& element, const char* attribute) const;
    std::vector<int> ViewsOf(const DrawingElement& element) const;
};

// Returns all figures in content/figures, sorted by name.
std::vector<Figure> ReadFigures(const std::filesystem::path& content);
