/*
 * Keeps a table of enabled paths by lower-case name, and evaluates a smooth curve. A path from
 * GetPath goes through PathControlPointGenerator first, and Interp then takes the padded list.
 */
#include "game/characters/VtNPCPath.h"

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"

DESCRIBE(VtNPCPath, Component, FIELD(pathName), FIELD(pathColor), FIELD(nodes), FIELD(nodeCoords))

void VtNPCPath::OnEnabled() { paths[VtUtil::ToLower(pathName)] = this; }

std::optional<std::vector<glm::vec2>> VtNPCPath::GetPath(std::string_view name) {
    const auto found = paths.find(VtUtil::ToLower(name));
    // OnEnabled replaces an entry of the same name but nothing here erases one, so the Ref may be
    // null.
    if (found == paths.end() || !found->second) return std::nullopt;
    return found->second->nodes;
}

std::vector<glm::vec2> VtNPCPath::PathControlPointGenerator(std::span<const glm::vec2> path) {
    if (path.size() < 2) return {};
    const glm::vec2 first = path.front(), second = path[1], beforeLast = path[path.size() - 2], last = path.back();
    const bool isLoop = glm::dot(last - first, last - first) < 1e-10f;
    // Mirrors the neighbour through the end point: (0,0) followed by (1,1) gives (-1,-1).
    std::vector<glm::vec2> controls{isLoop ? beforeLast : 2.f * first - second};
    controls.insert(controls.end(), path.begin(), path.end());
    controls.push_back(isLoop ? second : 2.f * last - beforeLast);
    return controls;
}

glm::vec2 VtNPCPath::Interp(std::span<const glm::vec2> controls, float t) {
    if (controls.size() < 4) return glm::vec2(0);
    const float along = std::clamp(t, 0.f, 1.f) * float(controls.size() - 3);
    // Keeps t = 1 in the last segment: with 5 controls, along is 2, i is 1 and u is 1.
    const size_t i = std::min(size_t(along), controls.size() - 4);
    const float u = along - float(i);
    const glm::vec2 a = controls[i], b = controls[i + 1], c = controls[i + 2], d = controls[i + 3];
    return 0.5f * ((-a + 3.f * b - 3.f * c + d) * (u * u * u) + (2.f * a - 5.f * b + 4.f * c - d) * (u * u) +
                   (-a + c) * u + 2.f * b);
}
