// Reads the sources of the game's art: the palette, and sheets of sprites. The sheets are drawn in SVG with a few
// elements of our own (see content/art/README.md). Writes each sprite out as plain SVG.
#pragma once

#include <array>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "Picture.h"

struct SpriteDrawing {
    std::string name;
    int width = 0, height = 0;
    std::array<int, 4> border{};  // left, right, top, bottom of a sliced sprite
    double pivotX = 0, pivotY = 0;
    bool isTrimmed = true;
    bool mayBeEmpty = false;
    std::string page;  // sprites that name the same page are packed together; only used in collections
    std::string svg;
    Picture picture;  // replaces `svg` if a baker has already painted the sprite
};

struct SheetDrawing {
    std::string name;
    double unit = 1;  // pixels for one unit of the game's world
    std::vector<SpriteDrawing> sprites;
    std::vector<std::string> sources;  // the files that were read

    // The members below say what the sheet becomes.
    bool isPicture = false;  // one large texture
    std::string atlas;       // the bundle and path of an interface atlas
    std::string collection;  // the bundle of a sprite collection
    std::string pages;       // the bundle for all pages of the collection; if empty, each page has its own
};

// Reads a sheet, which consists of all XML files in `folder`. The palette and the shared parts come from `artFolder`,
// by default the parent of `folder`. Throws a std::runtime_error that names the file and says what is wrong in it.
SheetDrawing ReadSheet(const std::string& folder, const std::string& artFolder = {});

// Whether a sheet declares an output. If it doesn't, the sheet only supplies drawings to other sheets.
bool HasDestination(const std::string& folder);

using DrawingWords = std::map<std::string, std::string>;

// An element of a drawing file, with the variables in scope at that place.
struct DrawingElement {
    pugi::xml_node node;
    DrawingWords words;

    std::string Name() const { return node.name(); }
    // An attribute's value, with variables substituted. If the element lacks the attribute, the value comes from the
    // nearest enclosing element that has it. Empty if there is none.
    std::string operator[](const char* attribute) const;
};

// One layer of a drawing: the children of `element`, drawn with these settings.
struct DrawingPass {
    DrawingElement element;
    DrawingWords colours;  // {"A", "sky"} paints "sky" instead of "A", and "sky-line" instead of "A-line"
    std::string transform;
    double opacity = 1;
};

// The part of a drawing that a picture shows (left, top, width, height), and the picture's size.
struct DrawingFrame {
    std::array<double, 4> box{};
    int width = 0, height = 0;
};

SpriteDrawing DrawingOf(std::string name, const DrawingFrame& frame, std::string svg);

// Maps a colour's name to another name, or to "#rrggbb".
using Recolouring = std::function<std::string(const std::string&)>;

// Lets other bakers, such as figurebaker, read drawings and write them as SVG. Not thread-safe.
class DrawingReader {
public:
    explicit DrawingReader(const std::filesystem::path& artFolder);
    DrawingReader(DrawingReader&&);
    ~DrawingReader();

    // Registers the parts of a file and of the files that it uses. Returns the file's root.
    DrawingElement Read(const std::filesystem::path& file);
    // Lists the elements inside `parent`. Any <each>, <set> or reference to a part is replaced by the elements that it
    // produces.
    std::vector<DrawingElement> Children(const DrawingElement& parent) const;
    // "file:line"
    std::string Place(const DrawingElement& element) const;
    // Maps the name of each tone to "#RRGGBB".
    const DrawingWords& Palette() const;
    // The files that were read.
    const std::vector<std::string>& Sources() const;

    // Draws the passes on top of each other. `ink` adds a contour, such as "cocoa-line 2". `isLitFromRight` is for
    // pictures that the game mirrors. Throws std::runtime_error with file and line.
    std::string Svg(const std::vector<DrawingPass>& passes, const DrawingFrame& frame, const Recolouring& recolouring,
                    const std::string& ink = {}, bool isLitFromRight = false);

private:
    struct State;
    std::unique_ptr<State> state;
};
