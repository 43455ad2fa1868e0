/*
 * Gathers coloured line segments for the walkable flags and the last search's paths, then gives
 * them all to one LineRenderer on a child node. Each segment adds two points and one colour, so
 * both lists must grow together. With every switch off the lists stay empty, and handing them over
 * clears the earlier drawing.
 */
#include "engine/gfx/LineRenderer.h"
#include "engine/scene/Node.h"
#include "game/field/grid/GridOverlays.h"
#include "game/field/grid/VtPathfinder2D.h"

void VtPathfinder2D::DrawGizmos() {
    const Color32 white(255, 255, 255), red(255, 0, 0), green(0, 255, 0), blue(0, 0, 255), cyan(0, 255, 255);
    std::vector<glm::vec2> points;
    std::vector<Color32> colors;
    // The id is used directly as an index, so the debug lists may hold only ids of the current
    // grid.
    const auto place = [&](int32_t id) { return glm::vec2(Map[size_t(id)].position); };
    const auto line = [&](glm::vec2 from, glm::vec2 to, Color32 color) {
        points.insert(points.end(), {from, to});
        colors.push_back(color);
    };
    const auto square = [&](int32_t id, Color32 color) {
        glm::vec2 corner(0.05f);
        for (int side = 0; side < 4; ++side) {
            // A quarter turn: (0.05, 0.05) becomes (-0.05, 0.05), and four turns close the square.
            const glm::vec2 next(-corner.y, corner.x);
            line(place(id) + std::exchange(corner, next), place(id) + next, color);
        }
    };

    if (DrawWalkableGizmo) {
        const Color32 byFlags[] = {red, green, blue, white};
        // The two lowest flag bits pick the colour, so 0 is red and 3 is white.
        for (const VtNode& node : Map) square(node.ID, byFlags[walkable[size_t(node.ID)] & 3]);
    }
    if (DrawFindPathGizmo) {
        const Color32 bySegment[] = {red, blue, green};
        for (size_t i = 1; i < DebugFirstPathIDs.size(); ++i)
            line(place(DebugFirstPathIDs[i - 1]), place(DebugFirstPathIDs[i]), cyan);
        for (size_t i = 1; i < DebugFinalPathIDs.size(); ++i)
            line(place(DebugFinalPathIDs[i - 1]), place(DebugFinalPathIDs[i]), bySegment[(i - 1) % 3]);
        if (DrawCrossPathGizmo)
            for (const int32_t id : DebugCrossPathIDs) square(id, cyan);
    }

    const Node* drawing = GetNode().Find("PathGizmos");
    LineRenderer& lines =
        drawing ? *drawing->Get<LineRenderer>() : MakeOverlayLines("PathGizmos", GetNode(), 0.03f, white);
    lines.GetNode().SetPosition(glm::vec3(0));
    lines.SetPoints(std::move(points));
    lines.SetColors(std::move(colors));
}
