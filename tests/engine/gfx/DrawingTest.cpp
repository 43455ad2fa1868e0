// Tests the draw calls that a scene produces. This needs no graphics device.
#include <cstdlib>

#include "engine/asset/Template.h"
#include "Scene.h"

namespace {
// The operators below replace those of the whole test program, so allocations of other threads
// count too. Hence the atomic.
std::atomic<int> allocations;
}
void* operator new(size_t size) {
    ++allocations;
    // malloc(0) may return null, which would look like exhausted memory here. A size of 0
    // therefore asks for one byte.
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}
// This form isn't counted, but it must use malloc as well, because the deletes below hand its
// memory to free.
void* operator new(size_t size, const std::nothrow_t&) noexcept { return std::malloc(size ? size : 1); }
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

TEST_F(Scene, SortsByLayerOrderQueueAndDistance) {
    const Ref<Material> plain = Material::Make("Sprite"), late = Material::Make("Sprite");
    late->renderQueue = 3001;
    // The cases stand in the expected order of drawing. The layer outweighs even an order of
    // 2,000,000,000, then the order counts, then the queue: the late material at z 9 comes after
    // the plain ones at z 3. Last comes the distance, with z 9 before z 3. The two equal cases, 4
    // and 5, are created in that sequence and must keep it.
    struct Case {
        const char* layer;
        int order;
        float z;
        Ref<Material> material;
    } cases[] = {{"Default", 2'000'000'000, 0, plain},
                 {"FieldFlat", 5, 0, plain},
                 {"Field", -32700, 0, plain},
                 {"Field", 0, 9, plain},
                 {"Field", 0, 3, plain},
                 {"Field", 0, 3, plain},
                 {"Field", 0, 9, late},
                 {"Field", 1, 9, plain},
                 {"UI", -40, 9, plain}};
    // The rectangles are made in a shuffled order. The red value of each is its place in the order of drawing.
    for (size_t i : {6, 2, 4, 0, 5, 8, 1, 7, 3}) {
        Renderer& renderer = AddRect({0, 0, 10, 10}, cases[i].material, cases[i].order, Color32(uint8_t(i), 0, 0));
        EXPECT_TRUE(renderer.SetSortingLayerName(cases[i].layer));
        renderer.GetNode().SetPosition({0, 0, cases[i].z});
    }
    // Both materials have the same shader and no texture, so different queues don't split the
    // call. That puts all 9 rectangles into one geometry of 36 vertices, and vertex i * 4 is the
    // first one of the rectangle drawn at place i.
    ASSERT_EQ(Build().size(), 1u);
    const auto& vertices = list.GetCalls()[0].geometry->vertices;
    ASSERT_EQ(vertices.size(), std::size(cases) * 4);
    for (size_t i = 0; i < std::size(cases); ++i) EXPECT_EQ(vertices[i * 4].color.r, i);
    EXPECT_FALSE(Renderer::GetAll()[0]->SetSortingLayerName("Cellar"));
}

TEST_F(Scene, NeighboursThatLookAlikeShareACall) {
    const Ref<Texture> leaf = Texture::Make(4, 4), stone = Texture::Make(4, 4);
    const Ref<Material> leafy = Material::Make("Sprite", leaf), alsoLeafy = Material::Make("Sprite", leaf);
    const Ref<Material> stony = Material::Make("Sprite", stone);
    Renderer& first = AddRect({0, 0, 10, 10}, leafy, 0);
    Renderer& second = AddRect({10, 0, 10, 10}, alsoLeafy, 1);
    AddRect({20, 0, 10, 10}, stony, 2);
    Renderer& last = AddRect({30, 0, 10, 10}, leafy, 3);
    // The first two share a call although their materials are different objects. The last one
    // looks the same, but the stony one is drawn between them, so joining it would change the
    // order.
    EXPECT_EQ(Build().size(), 3u);

    // With order 1, the last one is drawn before the stony one and joins the other leafy ones.
    last.SetOrder(1);
    EXPECT_EQ(Build().size(), 2u);

    // A tint becomes part of the vertices. A clip rectangle needs a draw call of its own, which all renderers with
    // that rectangle share.
    PropertyBlock red;
    red.SetVector(Property::Tint, {1, 0, 0, 1});
    first.SetProperties(red);
    EXPECT_EQ(Build().size(), 2u);
    EXPECT_EQ(list.GetCalls()[0].geometry->vertices[0].color, Color32(255, 0, 0));
    const ClipRect window{{10, 5}, {8, 5}, {2, 2}};
    first.SetClips({&window, 1});
    // The clipped first one, the two unclipped leafy ones and the stony one make three calls. Once
    // all leafy ones have the rectangle, two are left.
    EXPECT_EQ(Build().size(), 3u);
    second.SetClips({&window, 1});
    last.SetClips({&window, 1});
    EXPECT_EQ(Build().size(), 2u);

    // A renderer isn't drawn if its texture was destroyed, or if it is out of view, on a hidden layer or disabled.
    stone->Destroy();
    EXPECT_EQ(Build().size(), 1u);
    // The rectangle is 10 wide, so it now covers x from -11 to -1, just outside the left edge of
    // the view.
    first.GetNode().SetPosition({-11, 0, 0});
    second.GetNode().SetLayer(5);
    // Bit n of the mask stands for layer n. Only the last rectangle is left now, with its 4
    // vertices.
    camera->layerMask = ~(1u << 5);
    EXPECT_EQ(Build()[0].geometry->vertices.size(), 4u);
    last.SetEnabled(false);
    EXPECT_TRUE(Build().empty());
}

TEST_F(Scene, AnUnchangedFrameComputesAndAllocatesNothing) {
    const Ref<Material> material = Material::Make("Sprite"), other = Material::Make("Sprite Gray");
    std::vector<Renderer*> all;
    for (int i = 0; i < 60; ++i)
        all.push_back(&AddRect({float(i), 0, 10, 10}, i < 40 ? material : other, i < 40 ? 0 : 1));
    // The first frames may compute and allocate, for example to let lists grow to their size. Only
    // the frame after them is measured.
    for (int i = 0; i < 3; ++i) Drawing::Frame();
    const int before = allocations;
    Drawing::Frame();
    EXPECT_EQ(allocations, before);
    EXPECT_EQ(Drawing::GetFigures().filledVertices, 0);
    // 40 rectangles share the first material, and the other 20 have another shader and a higher
    // order, which makes two calls.
    EXPECT_EQ(Drawing::GetFigures().drawCalls, 2);

    // Number 50 belongs to the second call, so the 160 vertices of the first call must stay
    // untouched.
    all[50]->GetNode().SetPosition({0, 20, 0});
    Drawing::Frame();
    EXPECT_EQ(Drawing::GetFigures().filledVertices, 20 * 4);  // the moved rectangle shares a draw call with 19 others
}

TEST_F(Scene, BoundsFollowAtOnce) {
    Renderer& rect = AddRect({10, 20, 30, 40}, Material::Make("Sprite"));
    EXPECT_EQ(rect.GetBounds(), (Bounds{{10, 20, 0}, {40, 60, 0}}));
    Node& above = Node::Create("Above");
    rect.GetNode().SetParent(&above);
    above.SetLocalScale({-2, 1, 1});
    above.SetPosition({5, 0, 0});
    // The parent maps x to 5 - 2x, so 10 becomes -15 and 40 becomes -75. The mirrored edges must
    // be swapped to give a valid minimum and maximum.
    EXPECT_EQ(rect.GetBounds(), (Bounds{{-75, 20, 0}, {-15, 60, 0}}));
    rect.GetMesh()->vertices[2] = {30, 100, 0};
    // Vertices are written directly, so the mesh has to be told. They are relative to the node,
    // which stands at y 20, hence the 120 below.
    rect.GetMesh()->MarkChanged();
    EXPECT_EQ(rect.GetBounds().max.y, 120);
}

TEST_F(Scene, AnOwnMaterialChangesNobodyElseAndGoesWithItsRenderer) {
    const Ref<Material> shared = Material::Make("Sprite");
    Renderer& one = AddRect({0, 0, 9, 9}, shared);
    Renderer& two = AddRect({0, 0, 9, 9}, shared);
    // The first call gives the renderer a copy of the shared material, and later calls return that
    // same copy.
    const Ref<Material> own = one.GetOwnMaterial();
    own->SetColor({0, 1, 0, 1});
    EXPECT_EQ(one.GetOwnMaterial(), own);
    EXPECT_EQ(two.GetSharedMaterial()->GetColor(), Color(1));
    Renderer* copy = CopyNode(one.GetNode()).Get<Renderer>();
    // This count includes the own material of the first renderer, which its copied node uses too.
    // It must therefore outlive the first renderer, while the one made for the second renderer
    // must be gone in the end.
    const size_t before = Asset::GetAll().size();
    one.GetNode().DestroyNow();
    Engine::Frame(0.01f);
    EXPECT_TRUE(copy->GetSharedMaterial() == own);  // the copy still uses the material
    two.GetOwnMaterial();
    EXPECT_EQ(Asset::GetAll().size(), before + 1);
    two.GetNode().DestroyNow();
    Engine::Frame(0.01f);
    EXPECT_EQ(Asset::GetAll().size(), before);
    EXPECT_TRUE(shared);
}

TEST_F(Scene, CamerasConvertBothWays) {
    camera->viewport = {0.25f, 0, 0.5f, 0.5f};
    camera->zoom = 2;
    // The expected values fit a camera at (50, 50, -10) that shows 50 x 50 units on 50 x 50
    // pixels. The point (75, 25, 5) is 25 units to the right and 25 below, which is the lower
    // right corner (1, 0) of the viewport, and its depth is 5 + 10 = 15.
    EXPECT_EQ(camera->GetExtents(), (Rect{-25, -25, 50, 50}));
    EXPECT_FLOAT_EQ(camera->GetPixelSize(), 1);
    EXPECT_EQ(camera->WorldToScreen({50, 50, 0}), glm::vec3(50, 25, 10));
    EXPECT_EQ(camera->WorldToViewport({75, 25, 5}), glm::vec3(1, 0, 15));
    camera->GetNode().SetLocalAngles({30, 20, 45});
    const glm::vec3 point(61, 43, 7), back = camera->ScreenToWorld(camera->WorldToScreen(point));
    EXPECT_LT(glm::length(back - point), 1e-3f);
    const Ray ray = camera->ScreenRay(glm::vec2(camera->WorldToScreen(point)));
    // The ray through the point's pixel is cut with the plane through the point that faces along
    // z. It must meet that plane at the point itself, even with a rotated camera.
    const auto distance = ray.Meet(point, {0, 0, 1});
    ASSERT_TRUE(distance);
    EXPECT_LT(glm::length(ray.At(*distance) - point), 1e-3f);

    Camera& behind = AddCamera();
    behind.depth = -1;
    // Cameras are listed by rising depth, so the one added later comes first.
    EXPECT_EQ(Camera::GetAll(), (std::vector{&behind, camera}));
    behind.GetNode().SetActive(false);
    EXPECT_EQ(Camera::GetAll(), std::vector{camera});
    EXPECT_FALSE(Camera::GetMain());
    camera->GetNode().tag = "MainCamera";
    EXPECT_EQ(Camera::GetMain(), camera);
}

TEST(Shader, HasVariantsThatClip) {
    EXPECT_FALSE(Shader::Find("Bark"));
    Shader::Define("Leaf", {.blend = BlendMode::Additive, .mask = true});
    // The number in the name is the number of clip rectangles, whose properties count from 0.
    // Variant 2 therefore has _ClipRange1, and variant 1 doesn't.
    const Shader* cut = Shader::Find("Hidden/Leaf 2");
    ASSERT_TRUE(cut);
    EXPECT_TRUE(cut->Has(PropertyId("_ClipRange1")) && cut->Has(PropertyId("_ClipArgs1")) &&
                cut->Has(PropertyId("_MaskTex")));
    EXPECT_FALSE(Shader::Find("Hidden/Leaf 1")->Has(PropertyId("_ClipRange1")));
    Shader::Define("Whole", {.clips = false});
    EXPECT_FALSE(Shader::Find("Hidden/Whole 1"));

    const Ref<Material> material = Material::Make("Leaf");
    // Find returns null for an unknown name, and the material then keeps the shader it has.
    material->SetShader(Shader::Find("Unknown"));
    EXPECT_EQ(material->GetShader().GetName(), "Leaf");
    material->SetKeyword("FAST", true);
    material->renderQueue = 3100;
    const Ref<Material> copy = material->Clone();
    EXPECT_TRUE(copy->HasKeyword("FAST"));
    EXPECT_EQ(copy->renderQueue, 3100);
    Asset::DestroyUnused();
    EXPECT_TRUE(copy);
}

}  // namespace
