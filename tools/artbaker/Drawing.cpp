/*
 * Turns drawings in XML into SVG text, one for each sprite. A Writer loads the palette and the
 * shared parts, then the drawings, and keeps named parts so that one drawing can use another's.
 * Writing walks the XML, fills variables into attributes, replaces parts by their contents, and
 * turns colour words into palette colours or gradients. ReadSheet does this for a whole folder,
 * while DrawingReader lets its caller list elements and combine them in passes. Both end in
 * WriteSvg, which keeps the state of the current output in the Writer, so one Writer can write
 * only one SVG at a time.
 */
#include "Drawing.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <pugixml.hpp>
#include <set>
#include <sstream>
#include <stdexcept>

namespace {

using Words = DrawingWords;

// Drops empty parts, so several separators in a row count as one, and an empty text gives an empty
// list. Callers use the empty list to notice a missing attribute.
std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);)
        if (!part.empty()) parts.push_back(part);
    return parts;
}

// Rounds to three decimals. The stream then prints at most six significant digits and no trailing
// zeros, so 2.0 becomes "2" and 1234.5678 becomes "1234.57".
std::string Number(double value) {
    std::ostringstream text;
    text << std::round(value * 1000) / 1000;
    return text.str();
}

// Replaces "{name}" by the value of that variable. Works out "{w-8}" and "{i*60+5}" from left to right.
std::string FillIn(const std::string& text, const Words& words) {
    std::string result;
    for (size_t at = 0; at < text.size(); at++) {
        // A brace that is never closed is copied as ordinary text.
        size_t end = text[at] == '{' ? text.find('}', at) : std::string::npos;
        if (end == std::string::npos) {
            result += text[at];
            continue;
        }
        std::string inner = text.substr(at + 1, end - at - 1);
        // Continues after the closing brace. The inserted value is not scanned again, so braces in
        // it would stay as they are.
        at = end;
        // The first operator ends the variable's name, so a name can't contain any of these four
        // characters. "{a-b}" is a subtraction.
        size_t operation = inner.find_first_of("+-*/");
        std::string first = inner.substr(0, operation);
        auto word = words.find(first);
        if (word == words.end()) throw std::runtime_error("unknown word {" + first + "}");
        // Without an operation, the value is copied as text and needn't be a number. With one, the
        // value must begin with a number, or std::stod throws.
        if (operation == std::string::npos) {
            result += word->second;
            continue;
        }
        double value = std::stod(word->second);
        while (operation != std::string::npos) {
            // The search skips the first character of the operand, so that it can be a minus sign:
            // in "{w*-1}", the operand is "-1". Multiplication has no precedence: with a = 1 and b
            // = 3, "{a+b*2}" gives 8.
            size_t next = inner.find_first_of("+-*/", operation + 2);
            std::string operand = inner.substr(operation + 1, next - operation - 1);
            auto other = words.find(operand);
            // An operand is looked up as a variable first, and is read as a number only if there
            // is none of that name.
            double number = std::stod(other == words.end() ? operand : other->second);
            switch (inner[operation]) {
                case '+':
                    value += number;
                    break;
                case '-':
                    value -= number;
                    break;
                case '*':
                    value *= number;
                    break;
                default:
                    value /= number;
            }
            operation = next;
        }
        result += Number(value);
    }
    return result;
}

// Reads a list for an "each" element. "1..3" gives 1, 2 and 3, as both ends belong to the range;
// std::stoi stops at the dots. Without dots, the values are words separated by spaces.
std::vector<std::string> ValuesOf(const std::string& text) {
    size_t dots = text.find("..");
    if (dots == std::string::npos) return Split(text, ' ');
    std::vector<std::string> values;
    for (int i = std::stoi(text); i <= std::stoi(text.substr(dots + 2)); i++) values.push_back(std::to_string(i));
    return values;
}

// Tells shapes from groups and definitions. MakeSilhouette paints just the shapes and merely walks
// through the rest.
bool IsShape(const std::string& name) {
    static const std::set<std::string> shapes{"path", "rect",     "circle",  "ellipse",
                                              "line", "polyline", "polygon", "text"};
    return shapes.count(name) > 0;
}

// Whether an element is plain SVG, which the output takes as it is.
bool IsSvg(const std::string& name) {
    // Names that begin with "fe" are accepted below as filter primitives, such as feGaussianBlur.
    // Gradients aren't listed, because a drawing describes them in its colour attributes, and
    // Paint creates their elements.
    static const std::set<std::string> others{"g", "defs", "filter", "tspan", "clipPath", "mask"};
    return IsShape(name) || others.count(name) || name.rfind("fe", 0) == 0;
}

// Removes the old attribute first, because pugixml would otherwise append a second one with the
// same name.
void Set(pugi::xml_node node, const char* name, const std::string& value) {
    node.remove_attribute(name);
    node.append_attribute(name) = value.c_str();
}

// The scale factor in an element's transform.
double ScaleOf(pugi::xml_node node) {
    const std::string transform = node.attribute("transform").value();
    const size_t scale = transform.find("scale(");
    // Uses the first number of the first scale. The sign is dropped, so a mirrored element,
    // "scale(-1 1)", has the factor 1. The lower limit keeps callers from dividing by zero.
    return scale == std::string::npos ? 1 : std::max(0.01, std::abs(std::stod(transform.substr(scale + 6))));
}

// The fill and stroke that an element inherits from the elements around it.
struct Paintwork {
    // Empty while no element has named a fill. MakeSilhouette treats this as filled, as SVG fills
    // a shape by default.
    std::string fill;
    bool hasStroke = false;
    // The stroke width that SVG uses if none is given.
    double strokeWidth = 1;
};

// Turns a copy of a drawing into a silhouette that is larger by `margin`. This silhouette is the drawing's contour.
void MakeSilhouette(pugi::xml_node node, const std::string& colour, double margin, Paintwork paint) {
    if (std::string(node.name()) == "defs") return;
    bool isBlurred = std::string(node.attribute("filter").value()).find("blur") != std::string::npos;
    if (node.attribute("noink") || isBlurred) {  // leaves out shadows, spots of light, and the contours of parts
        node.parent().remove_child(node);
        return;
    }
    // The paint must be read before the attributes are removed below. It is passed on by value, so
    // it reaches the children but not the siblings.
    if (auto own = node.attribute("fill")) paint.fill = own.value();
    if (auto own = node.attribute("stroke")) paint.hasStroke = std::string(own.value()) != "none";
    paint.strokeWidth = node.attribute("stroke-width").as_double(paint.strokeWidth);
    // The margin is meant in the units outside this element. Inside "scale(2)", a margin of 2 must
    // become 1 to look the same.
    margin /= ScaleOf(node);
    for (const char* name : {"fill", "stroke", "stroke-width", "filter", "opacity", "fill-opacity", "stroke-opacity"})
        node.remove_attribute(name);
    if (IsShape(node.name())) {
        // A shape without a fill stays open, so that a bent line gets a contour along the line and
        // not a filled area.
        Set(node, "fill", paint.fill == "none" ? "none" : colour);
        Set(node, "stroke", colour);
        // Half of a stroke lies inside the shape's edge, so the margin counts twice. With a stroke
        // of 4 and a margin of 3, the width is 10; without a stroke, it is 6.
        Set(node, "stroke-width", Number((paint.hasStroke ? paint.strokeWidth : 0) + margin * 2));
        Set(node, "contour", Number(margin * 2));  // objectbaker reads this to give the contour another width in icons
        Set(node, "stroke-linejoin", "round");
        node.remove_attribute("stroke-dasharray");
    }
    for (auto child = node.first_child(); child;) {
        // The call may remove the child from the tree, so its successor must be known beforehand.
        auto next = child.next_sibling();
        MakeSilhouette(child, colour, margin, paint);
        child = next;
    }
}

// Returns the place of a byte in a file, in the form "file:line".
std::string PlaceIn(const std::filesystem::path& path, ptrdiff_t offset) {
    std::ifstream file(path);
    std::string before(size_t(std::max<ptrdiff_t>(offset, 0)), ' ');
    file.read(before.data(), std::ssize(before));
    return path.string() + ":" + std::to_string(std::ranges::count(before, '\n') + 1);
}

// Holds all that was read and the state of the SVG being written. Names of parts are resolved only
// while writing or listing, so a drawing can use a part from a file that is read later, as long as
// that happens before the writing.
class Writer {
public:
    explicit Writer(const std::filesystem::path& folder) {
        ReadPalette(folder / "palette.txt");
        sources.push_back(folder / "palette.txt");
        ReadParts(folder / "parts.xml");
    }

    // Reads an XML file, and returns its root element. Also stores the file's parts and definitions, so that drawings
    // can use them.
    pugi::xml_node ReadParts(const std::filesystem::path& path) {
        auto document = std::make_unique<pugi::xml_document>();
        auto read = document->load_file(path.c_str());
        if (!read) throw std::runtime_error(PlaceIn(path, read.offset) + ": " + read.description());
        // The key is the document's root node, which Place gets back from any node in the document
        // by calling root().
        paths[*document] = path;
        documents.push_back(std::move(document));
        sources.push_back(path);
        KeepParts(documents.back()->document_element());
        return documents.back()->document_element();
    }

    // Flattens the contents of an element into a list. Loops, sets and uses of parts are replaced
    // by what they contain, and each entry keeps the variables that hold at its place. An "each"
    // with i="1..3" around one sprite gives three entries with the same node, but with i as 1, 2
    // and 3.
    void ListChildren(pugi::xml_node from, const Words& words, std::vector<DrawingElement>& children) {
        for (auto node : from) {
            std::string name = node.name();
            if (node.type() != pugi::node_element || name == "part" || name == "defs") continue;
            if (name == "each")
                ForEach(node, words, [&](const Words& inner) { ListChildren(node, inner, children); });
            else if (name == "set")
                ListChildren(node, words, children);
            else if (parts.count(name))
                ListChildren(parts[name], WordsOf(parts[name], node, words), children);
            else
                children.push_back({node, words});
        }
    }

    // Writes the sprites that ListChildren finds. Elements of other kinds are passed over, so a
    // drawing can keep them next to its sprites.
    void WriteSprites(pugi::xml_node from, const Words& words, std::vector<SpriteDrawing>& sprites) {
        std::vector<DrawingElement> children;
        ListChildren(from, words, children);
        for (const DrawingElement& child : children)
            if (child.Name() == "sprite") sprites.push_back(WriteSprite(child.node, child.words));
    }

    std::string WriteSvg(const std::vector<DrawingPass>& passes, const DrawingFrame& frame,
                         const Recolouring& recolouring, const std::string& ink, bool litFromRight = false) {
        const auto& box = frame.box;
        pugi::xml_document document;
        auto svg = document.append_child("svg");
        Set(svg, "xmlns", "http://www.w3.org/2000/svg");
        Set(svg, "xmlns:xlink", "http://www.w3.org/1999/xlink");
        Set(svg, "width", Number(frame.width));
        Set(svg, "height", Number(frame.height));
        Set(svg, "viewBox", Number(box[0]) + " " + Number(box[1]) + " " + Number(box[2]) + " " + Number(box[3]));
        // The definitions come first in the SVG, but are also filled later: Paint and WriteElement
        // add gradients and clip paths here while the shapes are written.
        gradients = svg.append_child("defs");
        // Starts the state afresh, so that ids count from the beginning in each SVG and no
        // gradient is taken from the SVG before.
        paints.clear();
        clips = 0;
        recolour = recolouring;
        isLitFromRight = litFromRight;
        faces.clear();
        // Shared definitions can contain variables too. They are written once for the whole SVG,
        // with the variables of the first pass.
        for (auto shared : definitions)
            for (auto child : shared) WriteNode(child, gradients, passes.empty() ? Words() : passes[0].element.words);
        // One group around all passes lets the contour below run around the whole picture instead
        // of around each pass.
        auto group = svg.append_child("g");
        for (const DrawingPass& pass : passes) WritePass(pass, group);
        if (!ink.empty() && ink != "none") AddContour(group, ink);
        std::ostringstream text;
        // Raw output adds no line breaks or indentation, which could show up as spaces in text
        // elements.
        document.save(text, "", pugi::format_raw | pugi::format_no_declaration);
        return text.str();
    }

    // Works for nodes from this writer's documents; for others, the lookup of the path throws.
    std::string Place(pugi::xml_node node) const { return PlaceIn(paths.at(node.root()), node.offset_debug()); }
    const Words& Palette() const { return colours; }

    // Finds an attribute of an element. If the element lacks the attribute, looks in the elements around it, from the
    // inside out. Skips <each> elements, because their attributes are variables.
    static pugi::xml_attribute Given(pugi::xml_node node, const char* name) {
        for (; node; node = node.parent())
            if (auto attribute = node.attribute(name); attribute && std::string(node.name()) != "each")
                return attribute;
        return {};
    }

    std::vector<std::string> sources;

private:
    void KeepParts(pugi::xml_node from) {
        for (auto node : from) {
            // A later part with the same name replaces the earlier one, so the order of reading
            // decides. The name is stored as written, without filling in variables.
            std::string name = node.name();
            // A drawing can include a part, a sprite or an object by its name.
            if (name == "part" || name == "sprite" || name == "object") parts[node.attribute("name").value()] = node;
            if (name == "defs") definitions.push_back(node);
            // A set only groups elements, so its parts count like those at the top of the file.
            if (name == "set") KeepParts(node);
        }
    }

    // The attributes of a part are variables with default values. The caller's attributes replace these values.
    Words WordsOf(pugi::xml_node part, pugi::xml_node caller, const Words& words) {
        // The part also sees the variables that hold where it is used, unless it declares the same
        // name itself.
        Words inner = words;
        for (auto attribute : part.attributes()) {
            auto given = caller.attribute(attribute.name());
            // The caller's value is filled in with the caller's variables, but a default with
            // those of the part so far. With w="40" h="{w/2}", a caller that gives w="60" gets h =
            // 30. This needs w to stand before h.
            inner[attribute.name()] = given ? FillIn(given.value(), words) : FillIn(attribute.value(), inner);
        }
        return inner;
    }

    // Reads the palette. Each line of the file has a colour's name and then four tones: light, plain, deep, and the
    // tone for outlines.
    void ReadPalette(const std::filesystem::path& path) {
        std::ifstream file(path);
        if (!file) throw std::runtime_error("cannot read " + path.string());
        for (std::string line; std::getline(file, line);) {
            // A "#" starts a comment, so the tones are written without it and get it when they are
            // stored. A line with fewer than four tones defines just the first ones.
            std::istringstream stream(line.substr(0, line.find('#')));
            std::string name, tone;
            if (!(stream >> name)) continue;
            for (const char* ending : {"-light", "", "-deep", "-line"})
                if (stream >> tone) colours[name + ending] = "#" + tone;
        }
    }

    // Calls the function once for each step of an "each" element. All its attributes advance
    // together, and a shorter list starts again: x="1..4" side="left right" gives the sides left,
    // right, left, right. The lists are filled in with the outer variables, so one can't refer to
    // another of the same element. Combining two lists in every way needs nested elements.
    template <class Function>
    void ForEach(pugi::xml_node node, const Words& words, Function function) {
        std::vector<std::pair<std::string, std::vector<std::string>>> lists;
        size_t count = 0;
        for (auto attribute : node.attributes()) {
            lists.emplace_back(attribute.name(), ValuesOf(FillIn(attribute.value(), words)));
            count = std::max(count, lists.back().second.size());
        }
        for (size_t i = 0; i < count; i++) {
            Words inner = words;
            for (auto& [name, values] : lists) inner[name] = values[i % values.size()];
            function(inner);
        }
    }

    SpriteDrawing WriteSprite(pugi::xml_node node, const Words& words) {
        SpriteDrawing sprite;
        sprite.name = FillIn(node.attribute("name").value(), words);
        // Problems in the sprite get its name in front of their message, so that the faulty
        // drawing can be found.
        try {
            // Reads numbers from the sprite or from an element around it, so a set can give
            // several sprites one size. An attribute that is nowhere gives an empty list.
            auto numbers = [&](const char* name) {
                std::vector<double> result;
                for (auto& part : Split(FillIn(Given(node, name).value(), words), ' '))
                    result.push_back(std::stod(part));
                return result;
            };
            auto size = numbers("size"), border = numbers("border"), pivot = numbers("pivot"), box = numbers("box");
            if (size.empty()) throw std::runtime_error("no size");
            double scale = numbers("scale").empty() ? 1 : numbers("scale")[0];
            // Without four numbers in "box", the drawing's own units are those of the size. A size
            // of one number means a square, because size.back() is then also the first number.
            if (box.size() != 4) box = {0, 0, size[0], size.back()};
            // Rounds up, so that no part of the drawing is cut off: 33 units at a scale of 1.5
            // give 50 pixels.
            sprite.width = int(std::ceil(size[0] * scale));
            sprite.height = int(std::ceil(size.back() * scale));
            // The numbers repeat until four sides are filled: "8" gives 8 on each side, and "8 12"
            // gives 8, 12, 8, 12. Without a border, the sprite's defaults stay.
            for (size_t i = 0; i < 4 && !border.empty(); i++) sprite.border[i] = int(border[i % border.size()] * scale);
            // If the drawing has a `box`, the default pivot is the point (0, 0). Otherwise, it is the drawing's middle.
            if (pivot.empty()) {
                // For the box "-20 -30 40 60" and the size "80 120", the point (0, 0) lies at 20 *
                // 80 / 40 = 40 and 30 * 120 / 60 = 60.
                bool hasOrigin = bool(Given(node, "box"));
                pivot = {hasOrigin ? -box[0] * size[0] / box[2] : size[0] / 2,
                         hasOrigin ? -box[1] * size.back() / box[3] : size.back() / 2};
            }
            sprite.pivotX = pivot[0] * scale;
            sprite.pivotY = pivot[1] * scale;
            // A border is measured from the edges, so a sprite with one keeps them. The attribute
            // "whole" does the same by being there, whatever its value.
            sprite.isTrimmed = border.empty() && !Given(node, "whole");
            sprite.mayBeEmpty = Given(node, "empty").as_bool();
            sprite.page = FillIn(Given(node, "page").value(), words);
            // The box stays in the drawing's units while the width and height are scaled, so the
            // scale changes the number of pixels and not what is visible.
            sprite.svg =
                WriteSvg({{.element = {node, words}}}, {{box[0], box[1], box[2], box[3]}, sprite.width, sprite.height},
                         nullptr, FillIn(Given(node, "ink").value(), words));
        } catch (const std::exception& problem) {
            throw std::runtime_error(sprite.name + ": " + problem.what());
        }
        return sprite;
    }

    void WritePass(const DrawingPass& pass, pugi::xml_node to) {
        auto group = to.append_child("g");
        if (!pass.transform.empty()) Set(group, "transform", pass.transform);
        if (pass.opacity < 1) Set(group, "opacity", Number(pass.opacity));
        // These replacements hold for this pass alone, so the same part can appear in other
        // colours in the next pass.
        renamed = pass.colours;
        try {
            WriteChildren(pass.element.node, group, pass.element.words);
        } catch (const std::exception& problem) {
            throw std::runtime_error(Place(pass.element.node) + ": " + problem.what());
        }
        renamed.clear();
    }

    void WriteChildren(pugi::xml_node from, pugi::xml_node to, const Words& words) {
        for (auto child : from) WriteNode(child, to, words);
    }

    // Writes one node of a drawing. Control elements such as "each" and "inside" add no element of
    // their own name; the rest ends up in WriteElement, either as plain SVG or as a part.
    void WriteNode(pugi::xml_node from, pugi::xml_node to, const Words& words) {
        std::string name = from.name();
        // Text is kept, with its variables filled in. Comments and other nodes are dropped.
        if (from.type() != pugi::node_element) {
            if (from.type() == pugi::node_pcdata)
                to.append_child(pugi::node_pcdata).set_value(FillIn(from.value(), words).c_str());
            return;
        }
        if (name == "each") {
            ForEach(from, words, [&](const Words& inner) { WriteChildren(from, to, inner); });
            return;
        }
        if (name == "mirror") {  // the drawing, and a copy mirrored at a vertical line
            WriteChildren(from, to.append_child("g"), words);
            auto other = to.append_child("g");
            // Scaling by -1 and then moving by twice the line maps x to 2 * line - x. With the
            // line at 50, 20 lands at 80.
            double line = std::stod(FillIn(from.attribute("x").value(), words));
            Set(other, "transform", "translate(" + Number(line * 2) + " 0) scale(-1 1)");
            WriteChildren(from, other, words);
            return;
        }
        if (name == "inside") {  // <moonlit><tree/></moonlit> draws the tree where the part "moonlit" has <inside/>
            if (callers.empty()) throw std::runtime_error("<inside> outside a part");
            auto [caller, callerWords] = callers.back();
            // While the caller's contents are drawn, the caller is taken off the stack. An
            // "inside" among them then means the next part further out, and not this one again,
            // which would never end. The contents use the caller's variables, not those of the
            // part.
            callers.pop_back();
            WriteChildren(caller, to, callerWords);
            callers.emplace_back(caller, callerWords);
            return;
        }
        if (name == "draw") name = FillIn(from.attribute("part").value(), words);  // the name can contain variables
        // Parts are looked up before SVG names, so a part that is called like an SVG element
        // replaces that element.
        auto part = parts.find(name);
        if (part == parts.end() && !IsSvg(name)) throw std::runtime_error("no part <" + name + ">");
        // Drawings nest far less deeply than this, so a deeper stack is taken as a part that
        // contains itself, and the recursion stops with a message.
        if (callers.size() > 50) throw std::runtime_error("the part <" + name + "> is drawn with itself");
        WriteElement(from, to, words, part == parts.end() ? pugi::xml_node() : part->second);
    }

    // Writes the SVG element `from`. If `part` is set, writes a group with the part's contents instead.
    void WriteElement(pugi::xml_node from, pugi::xml_node to, const Words& words, pugi::xml_node part) {
        auto node = to.append_child(part ? "g" : from.name());
        const std::string facesAround = faces;
        // Must be set before the attributes are read, because the colours of this element already
        // depend on it. The old value comes back at the end, so it holds for this element and its
        // contents.
        if (auto own = from.attribute("faces")) faces = own.value();
        std::string ink;
        // Attributes that the part declares are its variables and are not written. Others, such as
        // a transform, go to the group around the part. For plain SVG, the part is an empty node
        // that declares nothing, so they are written.
        for (auto attribute : from.attributes()) {
            std::string key = attribute.name(), value = FillIn(attribute.value(), words);
            if (key == "ink") {
                ink = value;
            } else if (key == "within") {
                // Cuts the element along a path. Each use gets its own clip path with its own
                // number, even if the outline is the same.
                auto clip = gradients.append_child("clipPath");
                Set(clip, "id", "clip" + std::to_string(++clips));
                Set(clip.append_child("path"), "d", value);
                Set(node, "clip-path", "url(#clip" + std::to_string(clips) + ")");
            } else if (key != "part" && key != "faces" && !part.attribute(key.c_str())) {
                bool isPaint = key == "fill" || key == "stroke" || key == "stop-color" || key == "flood-color";
                Set(node, key.c_str(), isPaint ? Paint(value) : value);
            }
        }
        if (part) {
            // Remembers who uses the part and with which variables, so that "inside" can draw the
            // caller's contents.
            callers.emplace_back(from, words);
            WriteChildren(part, node, WordsOf(part, from, words));
            callers.pop_back();
        } else {
            WriteChildren(from, node, words);
        }
        faces = facesAround;
        // The contour is made from a copy of the finished element, so this must wait until its
        // contents are written.
        if (!ink.empty()) AddContour(node, ink);
    }

    // Puts a contour behind a drawing. `ink` is the colour and width of the contour, such as "cocoa-line 2".
    void AddContour(pugi::xml_node node, const std::string& ink) {
        auto words = Split(ink, ' ');
        // SVG paints in document order, so what stands before the drawing lies behind it.
        auto group = node.parent().insert_child_before("g", node);
        auto copy = group.append_copy(node);
        // The mark tells MakeSilhouette to leave this contour out when an element further out gets
        // its own contour.
        Set(group, "noink", "1");
        // Enlarging a drawing must not thicken its contour.
        double enlarged = 1;
        // Multiplies the scales of the elements around this one; MakeSilhouette deals with the
        // scale of the element itself. In "scale(2)", a width of 3 becomes 1.5 and appears as 3.
        // In a shrunken drawing, the width isn't raised, so the contour shrinks with it.
        for (pugi::xml_node around = node.parent(); around; around = around.parent()) enlarged *= ScaleOf(around);
        const double width = words.size() > 1 ? std::stod(words[1]) : 3;
        MakeSilhouette(copy, Colour(words[0]).first, width / std::max(1.0, enlarged), {});
    }

    // Finds a palette colour, and its opacity if there is one. For example, "sky:40" has an opacity of 40 percent.
    std::pair<std::string, std::string> Colour(const std::string& word) {
        size_t colon = word.find(':');
        std::string name = word.substr(0, colon);
        // The family is the name without its tone. If "skin" is renamed to "sky", "skin-deep"
        // becomes "sky-deep", so shading survives the change.
        const std::string family = name.substr(0, name.find('-'));
        if (auto other = renamed.find(family); other != renamed.end()) name.replace(0, family.size(), other->second);
        if (isLitFromRight && colours.count(name)) name = ToneFromRight(name);
        // Recolouring comes last and so sees the name after the renaming and the change of light.
        // Its answer can be a palette name or a value with "#".
        if (recolour && name != "none" && name.rfind("url", 0) != 0) name = recolour(name);
        auto known = colours.find(name);
        // A misspelled name must stop the writing here, because a viewer might silently ignore an
        // unknown colour.
        if (known == colours.end() && name != "none" && name[0] != '#' && name.rfind("url", 0) != 0)
            throw std::runtime_error("no colour " + name + " in the palette");
        return {known == colours.end() ? name : known->second,
                colon == std::string::npos ? "" : Number(std::stod(word.substr(colon + 1)) / 100)};
    }

    // With light from the right, planes that face left get a darker tone, and planes that face right a lighter tone.
    std::string ToneFromRight(const std::string& name) const {
        static constexpr std::array<std::string_view, 3> TONES{"-light", "", "-deep"};
        // A plain name has no hyphen, so the end is limited to its length and the tone is the
        // empty ending.
        const size_t end = std::min(name.find('-'), name.size());
        const auto tone = std::find(TONES.begin(), TONES.end(), std::string_view(name).substr(end));
        // The tone "-line" isn't in the list, so outlines stay as they are under either light.
        if (tone == TONES.end() || (faces != "left" && faces != "right")) return name;
        // Moves one step along the list and stops at its ends. Facing left, "sky" becomes
        // "sky-deep", and "sky-deep" stays. Facing right, "sky" becomes "sky-light".
        const auto other = std::clamp<ptrdiff_t>(tone - TONES.begin() + (faces == "left" ? 1 : -1), 0, 2);
        return name.substr(0, end) + std::string(TONES[size_t(other)]);
    }

    // A colour, or a gradient: "a/b" from the top to the bottom, "a>b" from the lit side to the other side, "a*b" from
    // the lit upper corner outwards, "a~b" from the middle outwards.
    std::string Paint(const std::string& value) {
        size_t kind = value.find_first_of("/>*~");
        if (value.rfind("url", 0) == 0) return value;
        if (kind == std::string::npos) {
            auto [colour, opacity] = Colour(value);
            // A plain colour with an opacity needs a value of the form #rrggbb. "#112233:40" gives
            // rgba(17,34,51,0.4).
            if (opacity.empty()) return colour;
            std::ostringstream text;
            text << "rgba(" << std::stoi(colour.substr(1, 2), nullptr, 16) << ","
                 << std::stoi(colour.substr(3, 2), nullptr, 16) << "," << std::stoi(colour.substr(5, 2), nullptr, 16)
                 << "," << opacity << ")";
            return text.str();
        }
        // Equal paints share one gradient. The direction and the renamed colours belong to the key
        // because they change what the same words mean. The light and the recolouring needn't be
        // in it, as they stay the same for the whole SVG.
        std::string key = value + " " + faces;
        for (const auto& [from, to] : renamed) key += " " + from + "=" + to;
        auto [paint, isNew] = paints.emplace(key, "paint" + std::to_string(paints.size()));
        if (isNew) {
            char separator = value[kind];
            bool isRound = separator == '*' || separator == '~';
            auto gradient = gradients.append_child(isRound ? "radialGradient" : "linearGradient");
            Set(gradient, "id", paint->second);
            if (separator == '*') {
                // The centre moves to the mirrored place, 1 - 0.36 = 0.64. The kind "~" sets
                // nothing and gets the centre that SVG uses by default.
                Set(gradient, "cx", isLitFromRight ? ".64" : ".36");
                Set(gradient, "cy", ".3");
                Set(gradient, "r", ".75");
            } else if (!isRound) {
                // With light from the right, a flat part's rim is shaded from top to bottom, not across.
                const bool runsAcross = separator == '>' && !(isLitFromRight && faces == "around");
                // Light from the right starts the gradient at the right edge, from 1 to 0, so the
                // first colour stays on the lit side.
                if (runsAcross && isLitFromRight) Set(gradient, "x1", "1");
                Set(gradient, "x2", runsAcross && !isLitFromRight ? "1" : "0");
                Set(gradient, "y2", runsAcross ? "0" : "1");
            }
            auto stops = Split(value, separator);
            for (size_t i = 0; i < stops.size(); i++) {
                auto stop = gradient.append_child("stop");
                auto [colour, opacity] = Colour(stops[i]);
                // Spreads the stops evenly: "a/b/c" puts them at 0, 0.5 and 1.
                Set(stop, "offset", Number(double(i) / double(stops.size() - 1)));
                Set(stop, "stop-color", colour);
                if (!opacity.empty()) Set(stop, "stop-opacity", opacity);
            }
        }
        return "url(#" + paint->second + ")";
    }

    // The nodes in the members below point into these documents, so a document must stay as long
    // as the writer. Each has its own allocation, so it stays in place when the list grows.
    std::vector<std::unique_ptr<pugi::xml_document>> documents;
    std::map<std::string, pugi::xml_node> parts;
    std::vector<pugi::xml_node> definitions;
    // The uses of parts that are being written, with the innermost last.
    std::vector<std::pair<pugi::xml_node, Words>> callers;
    // The colours map a name with its tone to a value with "#". The paints map a key from Paint to
    // a gradient's id.
    Words colours, paints;
    std::map<pugi::xml_node, std::filesystem::path> paths;  // each document's file
    // The state of the SVG that is being written.
    pugi::xml_node gradients;
    int clips = 0;
    // Maps colour families to the families that replace them in the current pass.
    Words renamed;
    Recolouring recolour;
    bool isLitFromRight = false;
    std::string faces;  // the direction that the current plane faces: left, right, around, or empty
};

std::vector<std::filesystem::path> ListDrawings(const std::string& folder) {
    std::vector<std::filesystem::path> files;
    for (auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".xml") files.push_back(entry.path());
    // The order of a directory listing isn't defined. Sorting keeps the order of the sprites, and
    // which of two parts with the same name wins, the same on each run.
    std::sort(files.begin(), files.end());
    return files;
}

// Takes over the attributes that are present, so the files of a folder can share the settings
// between them, and a later file overrides an earlier one. A unit of 2 with a scale of 1.5 gives
// 3; a scale without a unit changes nothing here.
void ReadSettings(pugi::xml_node root, SheetDrawing& sheet) {
    if (root.attribute("picture").as_bool()) sheet.isPicture = true;
    if (auto unit = root.attribute("unit")) sheet.unit = unit.as_double() * root.attribute("scale").as_double(1);
    if (auto atlas = root.attribute("atlas")) sheet.atlas = atlas.value();
    if (auto collection = root.attribute("collection")) sheet.collection = collection.value();
    if (auto pages = root.attribute("pages")) sheet.pages = pages.value();
}

}  // namespace

SheetDrawing ReadSheet(const std::string& folder, const std::string& artFolder) {
    const std::filesystem::path art =
        artFolder.empty() ? std::filesystem::path(folder).parent_path() : std::filesystem::path(artFolder);
    const std::vector<std::filesystem::path> files = ListDrawings(folder);
    Writer writer(art);
    std::vector<pugi::xml_node> roots;
    // All files are read before the first sprite is written, so the order of the files doesn't
    // limit which parts a drawing can use.
    for (auto& file : files) roots.push_back(writer.ReadParts(file));
    // Files named in "uses" supply parts and definitions, but their own sprites aren't written to
    // this sheet. Their "uses" attributes aren't followed.
    for (auto root : roots)
        for (const std::string& other : Split(root.attribute("uses").value(), ' ')) writer.ReadParts(art / other);
    SheetDrawing sheet;
    sheet.name = std::filesystem::path(folder).filename();
    for (size_t i = 0; i < files.size(); i++) {
        try {
            ReadSettings(roots[i], sheet);
            writer.WriteSprites(roots[i], {}, sheet.sprites);
        } catch (const std::exception& problem) {
            throw std::runtime_error(files[i].string() + ": " + problem.what());
        }
    }
    // Copied at the end, when the list holds the palette and each XML file that was read.
    sheet.sources = writer.sources;
    return sheet;
}

// Reads just the settings, without the palette and the parts, so names and colours in the drawings
// aren't checked. One file that names a destination is enough for the whole folder.
bool HasDestination(const std::string& folder) {
    SheetDrawing sheet;
    for (const std::filesystem::path& file : ListDrawings(folder)) {
        pugi::xml_document document;
        if (const auto read = document.load_file(file.c_str()); !read)
            throw std::runtime_error(file.string() + ": " + read.description());
        ReadSettings(document.document_element(), sheet);
    }
    return sheet.isPicture || !sheet.atlas.empty() || !sheet.collection.empty();
}

// Also finds attributes of the elements around this one, and fills in this element's variables.
// The result is empty if the attribute is missing.
std::string DrawingElement::operator[](const char* attribute) const {
    return FillIn(Writer::Given(node, attribute).value(), words);
}

// Wraps a finished SVG as a sprite with its pivot in the middle. A frame of 80 by 120 gives the
// pivot (40, 60).
SpriteDrawing DrawingOf(std::string name, const DrawingFrame& frame, std::string svg) {
    return {.name = std::move(name),
            .width = frame.width,
            .height = frame.height,
            .pivotX = frame.width / 2.0,
            .pivotY = frame.height / 2.0,
            .svg = std::move(svg)};
}

// The writer is built from the folder, so the folder must be declared first.
struct DrawingReader::State {
    std::filesystem::path art;
    Writer writer{art};
};

DrawingReader::DrawingReader(const std::filesystem::path& artFolder) : state(new State{artFolder}) {}
// The move constructor and the destructor are defaulted here because State is a complete type only
// from its definition above.
DrawingReader::DrawingReader(DrawingReader&&) = default;
DrawingReader::~DrawingReader() = default;

// Returns the root without variables. The element refers to a document that this reader owns, so
// it must not be used after the reader is gone. Reading a file also makes its parts available to
// all drawings of this reader.
DrawingElement DrawingReader::Read(const std::filesystem::path& file) {
    const pugi::xml_node root = state->writer.ReadParts(file);
    for (const std::string& other : Split(root.attribute("uses").value(), ' '))
        state->writer.ReadParts(state->art / other);
    return {root, {}};
}

std::vector<DrawingElement> DrawingReader::Children(const DrawingElement& parent) const {
    std::vector<DrawingElement> children;
    try {
        state->writer.ListChildren(parent.node, parent.words, children);
    } catch (const std::exception& problem) {
        // Adds the place of the parent, because errors from filling in variables don't say where
        // they happened.
        throw std::runtime_error(Place(parent) + ": " + problem.what());
    }
    return children;
}

std::string DrawingReader::Place(const DrawingElement& element) const { return state->writer.Place(element.node); }
const std::vector<std::string>& DrawingReader::Sources() const { return state->writer.sources; }
const DrawingWords& DrawingReader::Palette() const { return state->writer.Palette(); }

std::string DrawingReader::Svg(const std::vector<DrawingPass>& passes, const DrawingFrame& frame,
                               const Recolouring& recolouring, const std::string& ink, bool isLitFromRight) {
    return state->writer.WriteSvg(passes, frame, recolouring, ink, isLitFromRight);
}
