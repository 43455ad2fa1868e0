// Finds where tiles, objects, pets and players appear on the screen. The points may lie beyond the screen's edges.
#pragma once

#include <optional>
#include <set>
#include <string>

#include "engine/base/Geometry.h"

namespace FieldTargets {

// The middle of a tile; empty if there is no such tile.
std::vector<glm::vec2> FindTile(glm::ivec2 tile);
// The item ids of the objects that are shown.
std::set<int32_t> ListItems();
// A point for each placed object with this item id.
std::vector<glm::vec2> FindItems(int32_t itemId);
// A point on the player's own pet; empty if the pet isn't there.
std::vector<glm::vec2> FindPet();
// The nicknames of the other players on a shared field.
std::vector<std::string> ListPlayers();
// Another player on the shared field. The description has tile, animation, clothes and pet: "25,21 walk01 7009 pet2".
struct Player {
    glm::vec2 point;
    std::string description;
};
std::optional<Player> FindPlayer(std::string_view nickname);
// Moves the view so that a point is in its middle, as far as the camera's bounds allow.
void ScrollTo(glm::vec2 point);

}  // namespace FieldTargets
