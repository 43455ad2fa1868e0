// Vertices with colours and UVs, and the triangles between them. The triangles are in one or more parts, and each part
// is drawn with its own material. Call MarkChanged after changing the data.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Asset.h"

class Mesh final : public Asset {
    CLASS_TYPE(Mesh)

public:
    static Ref<Mesh> Make() { return new Mesh; }

    std::vector<glm::vec3> vertices;
    std::vector<glm::vec2> uvs;      // missing ones are 0, 0
    std::vector<Color32> colors;     // not premultiplied; missing ones are white
    std::vector<glm::vec3> normals;  // not used for drawing, because the game has no lighting
    std::vector<glm::vec4> tangents;
    std::vector<std::vector<int32_t>> parts{1};

    std::vector<int32_t>& Triangles() { return parts[0]; }
    // Removes all data and leaves one empty part; the memory is kept.
    void Clear();
    // Adds four corners (lower left, upper left, upper right, lower right) and two triangles.
    void AddQuad(const glm::vec3 corners[4], const glm::vec2 places[4], Color32 color, int part = 0);
    void AddRect(const Rect& shape, const Rect& place, Color32 color, float z = 0, int part = 0);

    // Call after any change of the data. Recomputes the bounds unless they were set explicitly.
    void MarkChanged();
    const Bounds& GetBounds() const { return bounds; }
    void SetBounds(const Bounds& wanted);
    uint32_t GetVersion() const { return version; }

private:
    Mesh() = default;

    Bounds bounds;
    bool boundsGiven = false;
    uint32_t version = 0;
};
