// What a script can point at, and whether a finger would reach it. docs/scripts.md lists the forms of a target's name.
#pragma once

#include "engine/base/Geometry.h"

class Node;
class VtUIWindow;

// Something that the player can see now.
struct Target {
    std::string name;      // set by ListTappable: a name that only this target has
    glm::vec2 point{0};    // where a finger would touch it, in pixels from the screen's lower left corner
    std::string text;      // what it shows
    std::string obstacle;  // why it can't be tapped; empty when it can
};

namespace Targets {

// All targets of a name, in reading order; empty if none is on the screen. Throws a ScriptFailure if the name is
// malformed.
std::vector<Target> Find(std::string_view name);
// The first target of this name that can be tapped. Scrolls the view to a tile or an object that is out of reach.
// Throws a ScriptFailure that tells why there is none.
Target Reach(std::string_view name);
// Scrolls a tile, a pet, a player or the first object of an item id to the middle of the screen. False for other names.
bool ScrollTo(std::string_view name);

// Every widget that would answer a tap now.
std::vector<Target> ListTappable();
// Points of the screen at which no widget covers the game world.
std::vector<glm::vec2> ListOpenPoints();

// The names that scripts use for a point of the screen and for a window.
std::string NameOf(glm::vec2 point);
std::string NameOf(const VtUIWindow& window);
// An object's path: the names of its window, of this many parents, and of the object itself.
std::string PathOf(const Node& node, int parents = 0);
// The texts of all labels in an object.
std::string TextOf(const Node& node);

}  // namespace Targets
