// Sprites laid over the field's floors and walls, and over the footprints of objects.
#include <gmock/gmock.h>

#include "engine/physics/Physics.h"
#include "engine/ui/Panel.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/ground/VtFieldBackdrop.h"
#include "game/field/sprites/FieldSpriteGeometry.h"
#include "game/field/sprites/kit2dSpriteCollectionData.h"
#include "game/field/sprites/VtKit2dFieldSprite.h"
#include "game/field/sprites/VtKit2dMeshColliderGenerator.h"
#include "game/field/sprites/VtKit2dSubGeometrySprite.h"
#include "generated/enums/eBundleNameType.h"
#include "RenderFixture.h"

namespace {

using Quad = VtKit2dFieldSprite::Quad;
using Kind = VtKit2dFieldSprite::eKind;
using Option = VtKit2dFieldSprite::eTileDrawOption;

// Keeps the points in the order given and puts them at z 0. The order counts, because the tests
// compare whole quads with ==.
Quad Flat(glm::vec2 a, glm::vec2 b, glm::vec2 c, glm::vec2 d) { return {{{a, 0}, {b, 0}, {c, 0}, {d, 0}}}; }
const Quad Diamond = Flat({0, 1}, {1, 0}, {2, 1}, {1, 2});

MATCHER_P(IsNear, wanted, "") { return glm::distance(glm::vec2(arg), wanted) < 1e-5f; }

class FieldSprite : public RenderTest {
protected:
    // The tile is one unit large, and lies in the right half of the texture.
    FieldSprite() { sprites->Add({.name = "tile", .pixels = {10, 0, 10, 10}}, {20, 10}, 10); }

    // Gives the sprite its kind and picture but no corners. A test that needs a shape passes them
    // in afterwards.
    VtKit2dFieldSprite& Make(Kind kind) {
        VtKit2dFieldSprite& sprite = Node::Create("Sprite").Add<VtKit2dFieldSprite>();
        sprite.DrawKind = kind;
        sprite.SetSprite(sprites, "tile");
        return sprite;
    }
    const Ref<kit2dSpriteCollectionData> sprites = kit2dSpriteCollectionData::Make();
};

TEST_F(FieldSprite, NoGapOpensBetweenThePiecesOfAStrip) {
    VtSpriteGroup& roof = Node::Create("Roof").Add<VtSpriteGroup>();
    roof.Pieces = {"tile -12.3885 14.4533 -0.5162 1 10"};
    roof.SetSprite(sprites, "tile");
    roof.GetBounds();  // builds the mesh
    const Mesh& mesh = *roof.GetMesh();
    ASSERT_EQ(mesh.vertices.size(), 40u);
    // A piece has four vertices, and next is the first of a piece: vertex 4 must meet vertex 1,
    // and vertex 6 must meet vertex 3. The comparison is exact, since a tolerance would accept a
    // hairline gap.
    for (size_t next = 4; next < mesh.vertices.size(); next += 4) {
        EXPECT_EQ(mesh.vertices[next].x, mesh.vertices[next - 3].x);
        EXPECT_EQ(mesh.vertices[next + 2].x, mesh.vertices[next - 1].x);
    }
    // From the first of the ten pieces to the last there are nine steps of 0.5162 / 2, so the
    // strip rises by about 2.32.
    EXPECT_NEAR(mesh.vertices[36].y - mesh.vertices[0].y, 9 * 0.5162 / 2, 1e-4);
}

TEST_F(FieldSprite, RepeatsItsPictureAndCutsTheLastTile) {
    VtKit2dFieldSprite& wall = Make(Kind::UVTiled);
    // The corners come unsorted. An area of 2.5 by 2 with tiles of 1 by 1 needs three columns and
    // two rows, so 6 quads and 24 vertices.
    wall.SetFlatTileInfo(true, Flat({2.5f, 2}, {0, 0}, {2.5f, 0}, {0, 2}), {1, 1}, 0, 0);
    const Mesh& mesh = *wall.GetMesh();
    EXPECT_EQ(wall.TileCountX, 2.5f);
    ASSERT_EQ(mesh.vertices.size(), 24u);
    EXPECT_THAT(mesh.vertices[8], IsNear(glm::vec2(2, 0)));
    EXPECT_THAT(mesh.vertices[11], IsNear(glm::vec2(2.5f, 1)));
    EXPECT_THAT(mesh.uvs[7], IsNear(glm::vec2(1, 1)));
    // The picture covers u from 0.5 to 1. The third column is half a tile wide, so it stops
    // halfway, at 0.75.
    EXPECT_THAT(mesh.uvs[11], IsNear(glm::vec2(0.75f, 1)));
    EXPECT_THAT(std::span(mesh.parts[0]).subspan(6, 6), testing::ElementsAre(4, 7, 5, 6, 7, 4));

    wall.SetColor({1, 0, 0, 1});
    EXPECT_EQ(mesh.colors.back(), Color32(255, 0, 0));
    wall.SetHFlip(-0.5f);
    wall.SetUVScale({0, -2});
    EXPECT_EQ(wall.GetUVScale(), glm::vec2(0.01f));
    wall.DrawKind = Kind::Default;
    // The reference mesh was taken before this call, so Build has to refill the same mesh. The
    // negative flip puts the picture's right edge, u = 1, at the first corner.
    wall.Build();
    ASSERT_EQ(mesh.vertices.size(), 4u);
    EXPECT_THAT(mesh.uvs[0], IsNear(glm::vec2(1, 0)));
}

TEST_F(FieldSprite, PutsItsCornersInGridOrder) {
    VtKit2dFieldSprite& sprite = Make(Kind::Default);
    // The option picks the corner that comes first: bottom, right, top or left. Its two neighbours
    // follow, and the opposite corner comes last.
    const std::pair<Option, Quad> cases[] = {{Option::LeftBottom, Flat({1, 0}, {2, 1}, {0, 1}, {1, 2})},
                                             {Option::RightBottom, Flat({2, 1}, {1, 0}, {1, 2}, {0, 1})},
                                             {Option::RightTop, Flat({1, 2}, {0, 1}, {2, 1}, {1, 0})},
                                             {Option::LeftTop, Flat({0, 1}, {1, 2}, {1, 0}, {2, 1})}};
    for (const auto& [option, wanted] : cases) {
        sprite.TileDrawOption = option;
        sprite.SetFlatTileInfo(false, Diamond, {1, 1}, 1, 1);
        EXPECT_EQ(sprite.RectPoints, wanted) << int(option);
    }

    // SetSpriteInfo moves the sprite to the middle of the corners. It sorts the corners only for a floor or a wall.
    sprite.TileDrawOption = Option::LeftBottom;
    sprite.SetSpriteInfo(Diamond, {1, 1}, true, true);
    EXPECT_EQ(sprite.GetNode().GetPosition(), glm::vec3(1, 1, 0));
    // Without an area the order stays as given, and what is stored is the middle minus the corner:
    // (1, 1) - (0, 1) = (1, 0).
    EXPECT_EQ(sprite.RectPoints, Flat({1, 0}, {0, 1}, {-1, 0}, {0, -1}));
    sprite.GetNode().Add<VtFieldArea>().Info.AreaKind = eVtFieldAreaKind::Floor;
    sprite.SetSpriteInfoByAreaWorldCorners(Diamond);
    EXPECT_EQ(sprite.GetRectWorldCorners(), cases[0].second);
}

TEST_F(FieldSprite, AFrameKeepsItsBorders) {
    VtKit2dFieldSprite& frame = Make(Kind::CommonSliced);
    // For positions the four numbers mean bottom, top, left and right. Vertex 5 is thus at (0.3,
    // 0.1), and vertex 10 at (4 - 0.4, 2 - 0.2).
    frame.Boarder = {0.1f, 0.2f, 0.3f, 0.4f};
    frame.SetFlatTileInfo(true, Flat({0, 0}, {4, 0}, {0, 2}, {4, 2}), {1, 1}, 4, 2);
    // Holds the first mesh through the second Build, so that the comparison of the two can't meet
    // a new mesh at a reused address.
    const Ref<Mesh> mesh = frame.GetMesh();
    EXPECT_THAT(mesh->vertices[5], IsNear(glm::vec2(0.3f, 0.1f)));
    EXPECT_THAT(mesh->vertices[10], IsNear(glm::vec2(3.6f, 1.8f)));
    EXPECT_THAT(mesh->uvs[9], IsNear(glm::vec2(0.55f, 0.6f)));
    EXPECT_EQ(mesh->parts[0].size(), 54u);
    frame.BoarderOnly = true;
    frame.Build();
    EXPECT_EQ(frame.GetMesh()->parts[0].size(), 48u);
    EXPECT_NE(frame.GetMesh(), mesh);

    // The borders need 0.7 + 0.4, more than the length of 1, so both cuts fall in the middle.
    const Quad tooShort = FieldSpriteGeometry::SplitPosWidthBoarder({0, 0, 0}, {1, 0, 0}, 0.7f, 0.4f);
    EXPECT_EQ(tooShort, Flat({0, 0}, {0.5f, 0}, {0.5f, 0}, {1, 0}));
    // The second and fourth arguments are directions. Parallel lines and lines that pass at
    // different z don't meet. The lines are endless: the crossing at (3, 0, 0) is three lengths
    // along the first direction.
    EXPECT_FALSE(FieldSpriteGeometry::LineLineIntersection({0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {2, 0, 0}));
    EXPECT_FALSE(FieldSpriteGeometry::LineLineIntersection({0, 0, 0}, {1, 0, 0}, {3, 1, 1}, {0, 1, 0}));
    EXPECT_EQ(FieldSpriteGeometry::LineLineIntersection({0, 0, 0}, {1, 0, 0}, {3, 1, 0}, {0, 1, 0}),
              glm::vec3(3, 0, 0));
}

TEST_F(FieldSprite, EqualFootprintsShareAMeshButNotATint) {
    VtKit2dFieldSprite &first = Make(Kind::CommonRect), &second = Make(Kind::CommonRect);
    first.SetFlatTileInfo(false, Diamond, {1, 1}, 2, 1);
    second.SetFlatTileInfo(false, Diamond, {1, 1}, 2, 0);
    EXPECT_FALSE(second.GetMesh());
    // The footprint of 2 by 1 chooses the mesh, not the corners: this diamond is five times as
    // large and still gets the first sprite's mesh.
    second.SetFlatTileInfo(false, Flat({0, 5}, {5, 0}, {10, 5}, {5, 10}), {1, 1}, 2, 1);
    EXPECT_EQ(second.GetMesh(), first.GetMesh());
    // The tint must go into the sprite's own properties, because colours in the shared mesh would
    // change the first sprite too.
    second.SetColor({0, 1, 0, 1});
    EXPECT_EQ(second.GetProperties().GetVector(Property::Tint), Color(0, 1, 0, 1));
    EXPECT_TRUE(first.GetProperties().IsEmpty());

    VtKit2dFieldSprite::DestroyAllCommonRectMeshInfo();
    Frames(1);
    EXPECT_EQ(second.GetBounds().Size().x, 10);
}

TEST_F(FieldSprite, TheFlatTileIsDrawnAsSoonAsItsPageIsLoaded) {
    VtKit2dMaterialMgr::LoadType = VtKit2dMaterialMgr::eLoadType::Async;
    Node::Create("Camera").Add<Camera>().GetNode().SetPosition({0, 0, -10});
    Node* tile = VtUtil::InstantiateTemplate("Etc/FlatTile", eBundleNameType::Etc);
    ASSERT_TRUE(tile);
    tile->Get<VtKit2dFieldSprite>()->SetFlatTileInfo(false, Diamond, {1, 1}, 1, 1);
    // After one frame the page is still loading, so nothing may be drawn. Two frames later the
    // tile takes one draw call.
    Frames(1);
    EXPECT_EQ(Drawing::GetFigures().drawCalls, 0);
    Frames(2);
    EXPECT_EQ(Drawing::GetFigures().drawCalls, 1);
    for (const char* name : {"Etc/Outline", "Etc/Indicator_Chr_move"})
        EXPECT_TRUE(VtUtil::InstantiateTemplate(name, eBundleNameType::Etc)) << name;
}

TEST_F(FieldSprite, SubGeometryHasItsOwnShapeAndMaterial) {
    SpriteDefinition roof = *sprites->Find("tile");
    roof.name = "roof";
    roof.subPositions = {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}};
    roof.subUvs = {{0, 0}, {1, 0}, {0, 1}};
    roof.subIndices = {0, 1, 2};
    roof.subMaterial = Material::Make();
    sprites->Add(roof);
    auto& sprite = Node::Create("Roof").Add<VtKit2dSubGeometrySprite>();
    sprite.SetSprite(sprites, "tile");
    // A picture without sub-geometry leaves this kind of sprite empty; it doesn't fall back to a
    // plain quad.
    EXPECT_TRUE(sprite.GetBounds().IsEmpty());
    sprite.SetSprite("roof");
    sprite.SetSpriteScale({3, 1, 1});
    EXPECT_FALSE(sprite.GetBounds().IsEmpty());
    EXPECT_EQ(sprite.GetMesh()->vertices[1], glm::vec3(3, 0, 0));
    EXPECT_EQ(sprite.GetSharedMaterial(), roof.subMaterial);
}

TEST_F(FieldSprite, AHullLeavesTheCornersOfItsBoxFree) {
    // The base is a diamond inside the box from 0 to 2. The point (1.4, 1.4) is 0.4 + 0.4 from the
    // middle and lies inside; (1.8, 1.8) is 0.8 + 0.8 away, outside the diamond but still within
    // the box.
    Template::Read("Bush", "VtKit2dMeshColliderGenerator\n  colliderVertices 0 1 0, 1 0 0, 2 1 0, 1 2 0, 1 1 1\n")
        ->Copy();
    EXPECT_TRUE(Physics::Cast({{1.4f, 1.4f, -5}, {0, 0, 1}}, 10));
    EXPECT_FALSE(Physics::Cast({{1.8f, 1.8f, -5}, {0, 0, 1}}, 10));
}

TEST_F(FieldSprite, IsClippedInEveryLoanFromAPool) {
    Panel& list = Node::Create("List").Add<Panel>();
    list.SetClipping(PanelClipping::Soft);
    VtKit2dFieldSprite& sprite = Make(Kind::CommonRect);
    for (const float x : {1.0f, 2.0f}) {
        sprite.Lend();
        // The second loan finds the component that the first one added, so switching it on again
        // must be enough. The panel stands at another x each time, which exposes a clip range left
        // from the first loan.
        auto& clipping = sprite.GetNode().GetOrAdd<VtRendererClippingByWidget>();
        clipping.FirstRect = &list;
        clipping.SetEnabled(true);
        list.GetNode().SetPosition({x, 0, 0});
        Frames(1);
        EXPECT_EQ(sprite.GetProperties().GetVector(Property::ClipRange[0]).x, x);
        clipping.SetEnabled(false);
        sprite.TakeBack();
    }
}

}  // namespace
