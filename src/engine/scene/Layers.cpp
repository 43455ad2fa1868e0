/*
 * Keeps the layer names in one table, created at its first use. SetName and GetName throw
 * std::out_of_range for a number outside the table.
 */
#include "engine/scene/Layers.h"

#include <array>

namespace {
std::array<std::string, Layers::Count>& Names() {
    static std::array<std::string, Layers::Count> names{"Default"};
    return names;
}
}  // namespace

void Layers::SetName(int layer, std::string_view name) { Names().at(size_t(layer)) = name; }
const std::string& Layers::GetName(int layer) { return Names().at(size_t(layer)); }

std::optional<int> Layers::Find(std::string_view name) {
    // An empty name would match the first unnamed layer.
    for (int layer = 0; layer < Count && !name.empty(); ++layer)
        if (Names()[size_t(layer)] == name) return layer;
    return std::nullopt;
}
