/*
 * Collects the objects of the field sheets and of some figures as SVG text, and cuts sprites out
 * of that text. The constructor reads objects, then their recoloured variants, then the skins of
 * figures. All three end in Add, which checks the name and the layers before it stores the drawing
 * in `all`. Find searches that same list, both for a variant's original and for names already
 * taken, so the reading order matters. Draw later keeps only the wanted layers of an SVG and sets
 * its frame.
 */
#include "objectbaker/ObjectDrawing.h"

#include <algorithm>
#include <sstream>

#include "figurebaker/Portrait.h"

namespace {

// Must stay in the order of the enum Layer, because LayerOf turns an index into a Layer and
// SpriteName turns a Layer into an index.
constexpr std::array<std::string_view, 5> LAYER_NAMES{"shadow", "light", "body", "empty", "over"};
// Stands in until the real frame is known: Draw overwrites the box, width and height.
constexpr DrawingFrame ANY_FRAME{LARGEST_BOX, 1, 1};

// Reads an element's attribute "layer". An element without this attribute is on its parent's layer, `around`.
Layer LayerOf(pugi::xml_node node, Layer around) {
    const std::string name = node.attribute("layer").value();
    if (name.empty()) return around;
    const auto found = std::ranges::find(LAYER_NAMES, name);
    if (found == LAYER_NAMES.end()) throw std::runtime_error("there is no layer '" + name + "'");
    return Layer(found - LAYER_NAMES.begin());
}

// Removes all shapes on layers for which `keeps` returns false.
void Filter(pugi::xml_node group, Layer around, const std::function<bool(Layer)>& keeps) {
    for (pugi::xml_node node = group.first_child(), next; node; node = next) {
        // Fetched first, because remove_child destroys the node and its link to the next one.
        next = node.next_sibling();
        const std::string_view name = node.name();
        // A group is searched but never removed itself, since a shape inside may name another
        // layer than its group. "defs" stays whole because shapes on any layer may refer to it.
        if (name == "g")
            Filter(node, LayerOf(node, around), keeps);
        else if (name != "defs" && !keeps(LayerOf(node, around)))
            group.remove_child(node);
    }
}

// "wood=white sky=rose" replaces each tone of wood by the same tone of white, and each tone of sky by the same tone of
// rose.
Recolouring RecolouringOf(const std::string& pairs) {
    DrawingWords others;
    for (const std::string& pair : WordsOf(pairs))
        others[pair.substr(0, pair.find('='))] = pair.substr(pair.find('=') + 1);
    // Holds its own copy of the map, which would otherwise be gone when the function returns.
    return [others](std::string colour) {
        // The part before the first "-" is looked up and the rest is kept: with wood=white,
        // "wood-line" becomes "white-line".
        const auto other = others.find(colour.substr(0, colour.find('-')));
        return other == others.end() ? colour : colour.replace(0, other->first.size(), other->second);
    };
}

}  // namespace

// Only mirrored objects need their light corrected. Scenery (with the attribute "tiles") is never mirrored. On dishes
// (with Layer::Empty), nobody notices the wrong light.
bool ObjectDrawing::NeedsLightOn(Layer layer) const {
    // Skins that ReadSkin gives no `lit` pictures have two equal ones here, so they never need the
    // correction.
    return (layer == Layer::Body || layer == Layer::Over) && Has(layer) && lit[0] != lit[1] && marks["tiles"].empty() &&
           !Has(Layer::Empty);
}

SpriteDrawing ObjectDrawing::Draw(const std::set<Layer>& shown, const DrawingFrame& frame,
                                  const std::string& svg) const {
    pugi::xml_document document;
    document.load_string(svg.c_str());
    const pugi::xml_node root = document.document_element();
    // Shapes that name no layer, and have no group that does, count as body.
    Filter(root, Layer::Body, [&](Layer layer) { return shown.contains(layer); });
    std::string box;
    for (const double number : frame.box) box += Rounded(number, 3) + " ";
    // In pugixml, assigning to a missing attribute does nothing, so the SVG must already carry
    // these three on its root.
    root.attribute("viewBox") = box.c_str();
    root.attribute("width") = frame.width;
    root.attribute("height") = frame.height;
    std::ostringstream text;
    document.save(text, "", pugi::format_raw | pugi::format_no_declaration);

    SpriteDrawing sprite = DrawingOf(name, frame, text.str());
    // The pivot is the drawing's origin in pixels from the frame's left and top edges. A box that
    // starts at -40 and is 80 wide, in a frame of 160 pixels, gives 40 * 160 / 80 = 80.
    sprite.pivotX = -frame.box[0] * frame.width / frame.box[2];
    sprite.pivotY = -frame.box[1] * frame.height / frame.box[3];
    return sprite;
}

std::string ObjectDrawing::SpriteName(Layer layer) const {
    return layer == Layer::Body ? name : name + "_" + std::string(LAYER_NAMES[size_t(layer)]);
}

ObjectDrawings::ObjectDrawings(const std::filesystem::path& content)
    : ground(ReadSheet(content / "art/ground")), reader(content / "art") {
    std::vector<DrawingElement> sheets;
    for (const std::filesystem::path& file : SortedEntries(content / "art/field"))
        if (file.extension() == ".xml") sheets.push_back(reader.Read(file));
    // Variants wait until all objects are stored, so an original may come from a later file. A
    // variant of a variant works only if the other one was read before it.
    std::vector<DrawingElement> variants;
    for (const DrawingElement& sheet : sheets) {
        for (const DrawingElement& element : reader.Children(sheet)) {
            if (element.Name() == "object")
                ReadObject(element);
            else if (element.Name() == "variant")
                variants.push_back(element);
            else
                throw SourceError(reader.Place(element), "<" + element.Name() + "> is no part, <object> or <variant>");
        }
    }
    for (const DrawingElement& variant : variants) ReadVariant(variant);

    for (const std::filesystem::path& folder : SortedEntries(content / "figures")) {
        const std::string bundle = is_directory(folder) ? Rig::Read(folder / "rig.txt").bundle : "";
        if (bundle != "FarmingObjs" && bundle != "furnitures") continue;
        // The drawings of this figure's skins keep a pointer to it, so `figures` must not move its
        // elements as it grows.
        const Figure& figure = figures.emplace_back(folder, content / "art");
        for (const Skin& skin : figure.skins) ReadSkin(figure, skin);
    }
}

const ObjectDrawing* ObjectDrawings::Find(const std::string& name) const {
    const auto found = std::ranges::find(all, name, &ObjectDrawing::name);
    return found == all.end() ? nullptr : &*found;
}

std::vector<std::string> ObjectDrawings::Sources() const {
    std::vector<std::string> sources = reader.Sources();
    for (const Figure& figure : figures) {
        sources.insert(sources.end(), figure.sources.begin(), figure.sources.end());
        sources.insert(sources.end(), figure.drawings.Sources().begin(), figure.drawings.Sources().end());
    }
    return sources;
}

void ObjectDrawings::ReadObject(const DrawingElement& object) {
    AddDrawn({.name = object["name"], .place = reader.Place(object), .marks = object}, nullptr);
}

void ObjectDrawings::ReadVariant(const DrawingElement& variant) {
    const ObjectDrawing* original = Find(variant["of"]);
    if (!original) throw SourceError(reader.Place(variant), "no <object name=\"" + variant["of"] + "\">");
    // The marks come from the original, so its shapes, ink and tiles apply to the variant too.
    // Only the name, place and colours are the variant's own.
    AddDrawn({.name = variant["name"], .place = reader.Place(variant), .marks = original->marks},
             RecolouringOf(variant["colours"]));
}

void ObjectDrawings::AddDrawn(ObjectDrawing drawing, const Recolouring& recolouring) {
    const std::vector<DrawingPass> passes{{.element = drawing.marks}};
    const std::string ink = drawing.marks["ink"];
    drawing.svg = reader.Svg(passes, ANY_FRAME, recolouring, ink);
    drawing.lit = {drawing.svg, reader.Svg(passes, ANY_FRAME, recolouring, ink, true)};
    Add(std::move(drawing));
}

// Draws the skin in the first pose of the motion "stand01". Adds a round shadow if the skin has a shadow radius.
void ObjectDrawings::ReadSkin(const Figure& figure, const Skin& skin) {
    Portrait portrait{.skins = {&skin}};
    // If several motions have this name, the last one wins.
    for (const Motion& motion : figure.motions[0])
        if (std::ranges::count(motion.names, "stand01")) portrait.motion = &motion;
    std::string svg = figure.drawings.Svg(portrait.Compose(figure), ANY_FRAME, nullptr);
    // atof gives 0 for a missing or unreadable radius, which means no shadow. The ellipse goes
    // before the first group after the defs, so it lies under the figure; a radius of 20 makes it
    // 20 by 10.
    if (const double radius = std::atof(skin.element["shadow"].c_str()); radius > 0)
        svg.insert(svg.find("<g", svg.find("</defs>")),
                   "<ellipse layer='shadow' rx='" + Rounded(radius, 1) + "' ry='" + Rounded(radius / 2, 1) +
                       "' opacity='.26' filter='url(#blur5)' fill='" + reader.Palette().at("cocoa-line") + "'/>");
    ObjectDrawing drawing{
        .name = skin.name, .place = skin.place, .marks = skin.element, .figure = &figure, .svg = std::move(svg)};
    if (figure.rig.bundle == "furnitures") {  // furniture can be mirrored, so draw it once with light from each side
        // Only slots on bone 0 stay in the two lit pictures. `svg` was composed before this and
        // still shows the others.
        for (size_t slot = 0; slot < figure.rig.slots.size(); slot++)
            if (figure.rig.slots[slot].bone != 0) portrait.without.insert(int(slot));
        const Piece still = portrait.Compose(figure);
        drawing.lit = {figure.drawings.Svg(still, ANY_FRAME, nullptr),
                       figure.drawings.Svg(still, ANY_FRAME, nullptr, {}, true)};
    }
    Add(std::move(drawing));
}

void ObjectDrawings::Add(ObjectDrawing drawing) {
    if (drawing.name.empty() || Find(drawing.name)) drawing.Fail("an object needs a name of its own");
    // SpriteName appends "_shadow" or "_light" for those layers, so the words are refused anywhere
    // in a name, even in "skylight".
    for (const char* word : {"shadow", "light"})
        if (drawing.name.find(word) != std::string::npos)
            drawing.Fail("the game would take it for a " + std::string(word) + " by this name");
    pugi::xml_document document;
    document.load_string(drawing.svg.c_str());
    try {
        // Removes nothing, as the answer is always true. The walk only collects the layers in use,
        // and makes an unknown layer name fail here instead of in Draw.
        Filter(document.document_element(), Layer::Body, [&](Layer layer) {
            drawing.layers.insert(layer);
            return true;
        });
    } catch (const std::runtime_error& problem) {
        drawing.Fail(problem.what());
    }
    // A drawing with nothing but a shadow, for example, is refused.
    if (!drawing.Has(Layer::Body)) drawing.Fail("nothing is drawn");
    all.push_back(std::move(drawing));
}
