// A named path of points, and the smooth curve through such points.
#pragma once

#include <span>

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"
#include "game/field/grid/TileCoord.h"

class VtNPCPath final : public Component {
    CLASS_TYPE(VtNPCPath)

public:
    // The points of the path with this name. Upper and lower case don't matter.
    static std::optional<std::vector<glm::vec2>> GetPath(std::string_view name);

    // Adds a control point at each end, so that the curve reaches both ends of the path. A path that ends where it
    // began becomes a smooth loop. Returns an empty list if the path has fewer than two points.
    static std::vector<glm::vec2> PathControlPointGenerator(std::span<const glm::vec2> path);
    // The point at t, from 0 to 1, on the uniform Catmull-Rom spline through these control points.
    static glm::vec2 Interp(std::span<const glm::vec2> controls, float t);

    // Set in the template file that defines the path.
    std::string pathName;
    Color pathColor{0, 1, 1, 1};
    List<glm::vec2> nodes{{0, 0}, {1, 1}};
    List<TileCoord> nodeCoords;

private:
    void OnEnabled() override;

    static inline std::unordered_map<std::string, Ref<VtNPCPath>> paths;
};
