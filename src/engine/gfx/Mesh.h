// A shape that renderers show: points with colours and places in a texture, and the triangles between them in one or
// more parts, each drawn with a material of its own. Who changes the data tells it with MarkChanged.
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
    std::vector<glm::vec3> normals;  // kept for those who compute with them; nothing here is lit
    std::vector<glm::vec4> tangents;
    std::vector<std::vector<int32_t>> parts{1};

    std::vector<int32_t>& Triangles() { return parts[0]; }
    // Without data and with one empty part; the memory is kept.
    void Clear();
    // Four corners (lower left, upper left, upper right, lower right) and two triangles more.
    void AddQuad(const glm::vec3 corners[4], const glm::vec2 places[4], Color32 color, int part = 0);
    void AddRect(const Rect& shape, const Rect& place, Color32 color, float z = 0, int part = 0);

    // After any change of the data. The bounds are found anew, unless they were set by hand.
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
