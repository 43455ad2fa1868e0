/*
 * Turns short text descriptions into sprite meshes: one renderer reads a character map of ground
 * tiles, the other a list of placed pieces. Each Rebuild clears its own mesh, appends quads
 * through AddSprite and marks the mesh as changed. A mesh draws from one atlas page, that of the
 * sprite passed to Rebuild, so pieces on other pages are left out.
 */
#include "game/field/ground/VtFieldBackdrop.h"

#include <sstream>

#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"

DESCRIBE(VtGroundLayer, SpriteRenderer, FIELD(Prefix), FIELD(Rows))
DESCRIBE(VtSpriteGroup, SpriteRenderer, FIELD(Pieces))

namespace {

// Adds a sprite with four corners to the mesh. Does nothing if the sprite is missing or is on another atlas page.
void AddSprite(Mesh& mesh, const SpriteDefinition* sprite, int page, const std::array<glm::vec3, 4>& corners,
               Color32 color) {
    if (!sprite || sprite->materialId != page || sprite->uvs.size() != corners.size()) return;
    // A sprite's indices count from 0, so they are shifted past the vertices already present: in
    // the second quad, index 2 becomes 6.
    const auto first = int32_t(mesh.vertices.size());
    mesh.vertices.insert(mesh.vertices.end(), corners.begin(), corners.end());
    mesh.uvs.insert(mesh.uvs.end(), sprite->uvs.begin(), sprite->uvs.end());
    // Only the newly added vertices take this colour; earlier ones keep theirs.
    mesh.colors.resize(mesh.vertices.size(), color);
    for (const int32_t index : sprite->indices) mesh.Triangles().push_back(first + index);
}

// With h as halfWidth, a step in x moves by (h, h/2) and a step in y by (-h, h/2). A tile is thus
// a diamond 2h wide and h high.
glm::vec3 CornerAt(size_t x, size_t y) {
    const float halfWidth = Constants::TILE_SIZE_X * std::sqrt(0.5f);
    return {(float(x) - float(y)) * halfWidth, float(x + y) * halfWidth / 2, 0};
}

}  // namespace

void VtGroundLayer::Rebuild(const SpriteDefinition& sprite) {
    Mesh& mesh = GetOwnMesh();
    mesh.Clear();
    // The final dot is a placeholder that each cell's character overwrites, so prefix "ab" and
    // cell 'c' look up "abc".
    std::string name = Prefix + ".";
    for (size_t y = 0; y < Rows.size(); ++y) {
        const std::string& row = Rows[y];
        for (size_t x = 0; x < row.size(); ++x) {
            if (row[x] == '.') continue;
            name.back() = row[x];
            AddSprite(mesh, GetCollection()->Find(name), sprite.materialId,
                      {CornerAt(x, y), CornerAt(x + 1, y), CornerAt(x, y + 1), CornerAt(x + 1, y + 1)},
                      GetVertexColor());
        }
    }
    mesh.MarkChanged();
}

void VtSpriteGroup::Rebuild(const SpriteDefinition& sprite) {
    Mesh& mesh = GetOwnMesh();
    mesh.Clear();
    for (const std::string& line : Pieces) {
        std::string name;
        glm::vec3 at{0}, scale{1};
        std::istringstream words(line);
        // Words missing at the end leave the defaults, so "name 1 2" keeps a scale of 1.
        words >> name >> at.x >> at.y >> scale.x >> scale.y;
        int count = 1;
        // A failed read can store 0, which would draw nothing, hence the reset to 1.
        if (!(words >> count)) count = 1;
        const SpriteDefinition* piece = GetCollection()->Find(name);
        if (!piece || piece->positions.size() != 4) continue;
        std::array<glm::vec3, 4> first;
        for (size_t i = 0; i < first.size(); ++i) first[i] = at + piece->positions[i] * scale;
        const float width = first[1].x - first[0].x;
        for (int n = 0; n < count; ++n) {
            // Neighbouring copies need exactly the same edge. Otherwise, a gap could show.
            const float left = first[0].x + width * float(n), right = first[0].x + width * float(n + 1);
            std::array<glm::vec3, 4> corners = first;
            // Each copy rises by half its width, the same slope as the ground tiles. The width may
            // be negative: at -2, copy 1 sits 2 to the left but still 1 higher.
            for (glm::vec3& corner : corners) corner.y += std::abs(width) * float(n) / 2;
            corners[0].x = corners[2].x = left;
            corners[1].x = corners[3].x = right;
            AddSprite(mesh, piece, sprite.materialId, corners, GetVertexColor());
        }
    }
    mesh.MarkChanged();
}
