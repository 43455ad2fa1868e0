// The names of the layers that objects lie on (Node::SetLayer), for template files and the game's code. Layer 0 is
// "Default"; the game names the others when it starts.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Layers {

constexpr int Count = 32;

void SetName(int layer, std::string_view name);
// The name of a layer; empty if it has none.
const std::string& GetName(int layer);
std::optional<int> Find(std::string_view name);

}  // namespace Layers
