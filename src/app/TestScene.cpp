/*
 * Builds a small still scene entirely in code: a camera with a plain background, a checkered
 * ground and two lines of text. Each visible part is a node with its own mesh, which is filled
 * quad by quad or glyph by glyph and then marked as changed.
 */
#include "app/TestScene.h"

#include "engine/gfx/Camera.h"
#include "engine/gfx/Font.h"
#include "engine/scene/Node.h"

namespace {

// The returned reference is to the mesh that was handed to the renderer, so use it only while the
// node exists.
Mesh& AddPicture(const char* name, glm::vec3 position, Ref<Material> material) {
    Node& node = Node::Create(name);
    node.SetLocalPosition(position);
    Renderer& renderer = node.Add<Renderer>();
    Ref<Mesh> mesh = Mesh::Make();
    renderer.SetMesh(mesh);
    renderer.SetSharedMaterial(std::move(material));
    return *mesh;
}

void AddMeadow() {
    constexpr int Tiles = 5;
    Mesh& mesh = AddPicture("Meadow", {0, -1.5f, 0}, Material::Make());
    for (int x = 0; x < Tiles; ++x)
        for (int y = 0; y < Tiles; ++y) {
            // The grid is turned into diamonds centred on the node: tile (0, 0) lies at height -1,
            // (4, 4) at height 1, and (4, 0) at x = 2, height 0.
            const glm::vec3 at(float(x - y) * 0.5f, float(x + y + 1 - Tiles) * 0.25f, 0);
            const glm::vec3 corners[] = {at - glm::vec3(0, 0.25f, 0), at - glm::vec3(0.5f, 0, 0),
                                         at + glm::vec3(0, 0.25f, 0), at + glm::vec3(0.5f, 0, 0)};
            const glm::vec2 places[4]{};
            mesh.AddQuad(corners, places, (x + y) % 2 ? Color32(133, 196, 84) : Color32(150, 211, 98));
        }
    mesh.MarkChanged();
}

void AddTitle(const char* text, float height, float size) {
    // Without a default font, the title is left out before any node is made.
    Ref<Font> font = Font::Default();
    if (!font) return;
    Mesh& mesh = AddPicture("Title", {0, height, 0}, Font::GetMaterial());
    const std::vector<TextGlyph> line = font->Shape(text);
    const glm::vec2 pen(-Font::GetWidth(line, size) * 0.5f, 0);
    // Both copies start at the same pen position. The outlined one is added first so that the
    // plain letters lie over it.
    font->Draw(mesh, line, pen, size, {.color = {70, 110, 50}, .outline = size * 0.08f, .resolution = 128});
    font->Draw(mesh, line, pen, size, {.resolution = 128});
    mesh.MarkChanged();
}

}  // namespace

void FillTestScene() {
    Node& eye = Node::Create("Camera");
    eye.tag = "MainCamera";
    eye.SetLocalPosition({0, 0, -10});
    eye.Add<Camera>().background = Color32(158, 217, 242);
    AddMeadow();
    AddTitle("Velmora", 2, 1);
    AddTitle("안녕하세요", 1, 0.6f);
}
