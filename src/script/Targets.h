// Finds the buttons, tiles and other targets of script steps. docs/scripts.md lists the forms of a target's name.
#pragma once

#include "engine/base/Geometry.h"

class Node;
class VtUIWindow;

// Something that the player can see now.
struct Target {
    std::string name;      // set by ListTappable: a name that only this target has
    glm::vec2 point{0};    // where a finger would touch it, in pixels from the screen's lower left corner
    std::string text;      // the target's text, or FieldTargets::Player::description for another player
    std::string obstacle;  // why it can't be tapped; empty when it can
};

namespace Targets {

// Returns all targets on the screen that have this name, in reading order. A name such as "player:ben" also finds a
// player who is off the screen. Throws a ScriptFailure if the name is malformed.
std::vector<Target> Find(std::string_view name);
// The first target of this name that can be tapped. Scrolls the view to a tile or an object that is out of reach.
// If no target can be tapped, throws a ScriptFailure with the reason.
Target Reach(std::string_view name);
// Scrolls the view to the first tile, pet, player or item of this name. Returns false if there is none.
bool ScrollTo(std::string_view name);

// Every widget that would answer a tap now.
std::vector<Target> ListTappable();
// Points of the screen at which no widget covers the game world.
std::vector<glm::vec2> ListOpenPoints();

// The names that scripts use for a point of the screen and for a window.
std::string NameOf(glm::vec2 point);
std::string NameOf(const VtUIWindow& window);
// An object's path, such as "Window/Parent/Object". It contains at most `parents` parents.
std::string PathOf(const Node& node, int parents = 0);
// The texts of all labels in an object.
std::string TextOf(const Node& node);

}  // namespace Targets
