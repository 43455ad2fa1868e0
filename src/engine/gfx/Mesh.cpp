/*
 * Fills and empties the vertex lists and keeps the bounds and the version up to date. AddRect
 * passes its corners to AddQuad, which doesn't call MarkChanged, so many quads can be added before
 * the bounds are computed once.
 */
#include "engine/gfx/Mesh.h"

DESCRIBE_EMPTY(Mesh, Asset)

void Mesh::Clear() {
    vertices.clear();
    uvs.clear();
    colors.clear();
    normals.clear();
    tangents.clear();
    parts.resize(1);
    parts[0].clear();
    // Must come before MarkChanged, which would otherwise keep the old explicit bounds.
    boundsGiven = false;
    MarkChanged();
}

void Mesh::AddQuad(const glm::vec3 corners[4], const glm::vec2 places[4], Color32 color, int part) {
    const int first = int(vertices.size());
    vertices.insert(vertices.end(), corners, corners + 4);
    // Earlier vertices may lack UVs or colours. Filling up to `first` lines the new entries up
    // with their own vertices.
    uvs.resize(size_t(first));
    uvs.insert(uvs.end(), places, places + 4);
    colors.resize(size_t(first), Color32(255, 255, 255));
    colors.insert(colors.end(), 4, color);
    if (parts.size() <= size_t(part)) parts.resize(size_t(part) + 1);
    parts[size_t(part)].insert(parts[size_t(part)].end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void Mesh::AddRect(const Rect& shape, const Rect& place, Color32 color, float z, int part) {
    const glm::vec3 corners[4] = {
        {shape.x, shape.y, z}, {shape.x, shape.Top(), z}, {shape.Right(), shape.Top(), z}, {shape.Right(), shape.y, z}};
    const glm::vec2 places[4] = {
        {place.x, place.y}, {place.x, place.Top()}, {place.Right(), place.Top()}, {place.Right(), place.y}};
    AddQuad(corners, places, color, part);
}

// The version rises even if explicit bounds stay as they are.
void Mesh::MarkChanged() {
    ++version;
    if (boundsGiven) return;
    Bounds all;  // a local variable, which is faster than the member
    for (const glm::vec3& vertex : vertices) all.Add(vertex);
    bounds = all;
}

void Mesh::SetBounds(const Bounds& wanted) {
    bounds = wanted;
    boundsGiven = true;
    ++version;
}
