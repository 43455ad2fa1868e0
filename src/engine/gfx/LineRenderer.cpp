/*
 * Builds one mesh for all segments, and only when something has changed. The setters just store
 * values and set `changed`; UpdateMesh compares that flag and the current width of the soft edge
 * with the last build. Each segment becomes a closed ring of point pairs, opaque inside and
 * transparent outside.
 */
#include "engine/gfx/LineRenderer.h"

#include "engine/scene/Node.h"

DESCRIBE(LineRenderer, Renderer, PROPERTY(Width))

void LineRenderer::SetPoints(std::vector<glm::vec2> wanted) {
    points = std::move(wanted);
    changed = true;
}

void LineRenderer::SetColors(std::vector<Color32> wanted) {
    colors = std::move(wanted);
    changed = true;
}

void LineRenderer::SetWidth(float wanted) {
    changed = changed || width != wanted;
    width = wanted;
}

void LineRenderer::SetCamera(Ref<Camera> wanted) {
    camera = std::move(wanted);
    changed = true;
}

void LineRenderer::UpdateMesh() {
    const float scale = std::max(std::abs(GetNode().GetScale().x), 1e-6f);
    const float unit = camera ? camera->GetPixelSize() / scale : width / 8;  // the width of the soft edge
    // Zooming changes `unit` without setting `changed`, so both must be checked.
    if (!changed && unit == builtUnit) return;
    changed = false;
    builtUnit = unit;
    Mesh& shape = GetOwnMesh();
    shape.Clear();
    const float half = (camera ? width * unit : width) / 2;
    // The fade lies half inside and half outside the nominal border. Without a camera, width 1
    // gives unit 0.125, core 0.4375 and edge 0.5625.
    const float core = std::max(half - unit / 2, 0.0f), edge = half + unit / 2;
    // A line can't be drawn thinner than a pixel. It becomes fainter instead.
    const float strength = std::min(half * 2 / unit, 1.0f);
    for (size_t i = 0; i + 1 < points.size(); i += 2) {
        const glm::vec2 from = points[i], to = points[i + 1];
        const float length = glm::length(to - from);
        if (length < 1e-6f) continue;
        const glm::vec2 along = (to - from) / length, across(-along.y, along.x);
        // Counted from the points, so a skipped short segment still uses up its colour.
        const size_t segment = i / 2;
        Color32 color = colors.empty() ? Color32(255, 255, 255) : colors[std::min(segment, colors.size() - 1)];
        color.a = uint8_t(float(color.a) * strength);
        Color32 clear = color;
        clear.a = 0;
        // Adds an inner outline of opaque points and an outer outline of transparent points. The colour fades between
        // them. Thick lines get round ends.
        const int steps = half > unit * 1.5f ? 8 : 1, count = (steps + 1) * 2, first = int(shape.vertices.size());
        for (int corner = 0; corner < count; ++corner) {
            const bool atEnd = corner > steps;
            const float around =
                3.14159265f * (float(corner % (steps + 1)) / float(steps) + (atEnd ? 0.5f : -0.5f) + 1);
            const glm::vec2 out = along * std::cos(around) + across * std::sin(around), end = atEnd ? to : from;
            shape.vertices.emplace_back(end + out * core, 0);
            shape.vertices.emplace_back(end + out * edge, 0);
            shape.colors.push_back(color);
            shape.colors.push_back(clear);
            const int here = first + corner * 2, next = first + (corner + 1) % count * 2;
            // Even offsets are inner points and odd ones outer points. The first triangle is part
            // of a fan that fills the core; the other two form the soft edge. `next` wraps round
            // to close the ring.
            shape.Triangles().insert(shape.Triangles().end(),
                                     {first, here, next, here, here + 1, next + 1, here, next + 1, next});
        }
    }
    shape.MarkChanged();
}
