// The drawings of the objects in the game's world. Most are in content/art/field, where README.md describes their
// format. Plants, animals and moving furniture are in content/figures.
#pragma once

#include <glm/vec2.hpp>
#include <list>

#include "figurebaker/Figure.h"

// A point, in the units of the drawings. The y axis points down.
using Point = glm::dvec2;

// The layers of a drawing. Each becomes a sprite, so that the game can show, hide and sort it separately.
enum class Layer { Shadow, Light, Body, Empty, Over };

struct ObjectDrawing {
    bool Has(Layer layer) const { return layers.contains(layer); }
    // Whether this layer needs a picture that corrects the light when the object is mirrored.
    bool NeedsLightOn(Layer layer) const;
    // Draws the layers in `shown`. The second function draws them from another SVG, such as `lit[0]`.
    SpriteDrawing Draw(const std::set<Layer>& shown, const DrawingFrame& frame) const {
        return Draw(shown, frame, svg);
    }
    SpriteDrawing Draw(const std::set<Layer>& shown, const DrawingFrame& frame, const std::string& svg) const;
    // The name of a layer's sprite, such as "lamp" for the layer Body and "lamp_light" for the layer Light.
    std::string SpriteName(Layer layer) const;
    [[noreturn]] void Fail(const std::string& problem) const { throw SourceError(place, name + ": " + problem); }

    std::string name, place;
    DrawingElement marks;            // the element whose attributes describe the object, such as its "tiles"
    const Figure* figure = nullptr;  // if set, Layer::Body isn't a sprite, but a skeleton made from this figure
    std::set<Layer> layers;
    std::string svg;  // of all layers
    // The SVG lit from the left, and the SVG lit from the right. Both leave out a figure's moving parts.
    std::array<std::string, 2> lit;
};

class ObjectDrawings {
public:
    // Throws a SourceError for the first mistake.
    explicit ObjectDrawings(const std::filesystem::path& content);

    // Returns null if no drawing has this name.
    const ObjectDrawing* Find(const std::string& name) const;
    // The files that were read.
    std::vector<std::string> Sources() const;

    std::vector<ObjectDrawing> all;
    SheetDrawing ground;  // the tiles of floors and walls

private:
    void ReadObject(const DrawingElement& object);
    void ReadVariant(const DrawingElement& variant);
    void ReadSkin(const Figure& figure, const Skin& skin);
    void AddDrawn(ObjectDrawing drawing, const Recolouring& recolouring);
    void Add(ObjectDrawing drawing);

    DrawingReader reader;
    std::list<Figure> figures;
};

// No drawing reaches beyond this box.
constexpr std::array<double, 4> LARGEST_BOX{-400, -640, 800, 880};
