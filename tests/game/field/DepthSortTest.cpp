// The depth sort, with plain blocks in place of furniture and characters.
#include <gmock/gmock.h>

#include <random>

#include "core/settings/Constants.h"
#include "engine/scene/Engine.h"
#include "engine/ui/UIWidget.h"
#include "game/field/grid/VtFieldDepthChecker.h"
#include "generated/enums/eWidgetRectKind.h"

namespace {

using Checker = VtFieldDepthChecker;
using enum Checker::eLayerKind;

// A block stands in for a placed object. It reports its tiles, kind and work to the depth sort
// from plain fields, and records the layer and orders it gets, so tests can set up a case and read
// the outcome directly. Smaller tile coordinates are lower on the screen and therefore in front.
class Block final : public Checker {
public:
    // Puts the block on a tile, and fits the collider to the block's size.
    void Put(TileCoord at) {
        SetMyCoord(at);
        // One step in x goes half a unit right and a quarter up, and one step in y half a unit
        // left and a quarter up. The tile {9, 13} therefore lies at {-2, 5.5}.
        GetNode().SetPosition({0.5f * float(at.x - at.y), 0.25f * float(at.x + at.y), 0});
        BoxCollider& box = *Get<BoxCollider>();
        // For a size of {1, 5} the box is 2.9 wide and 2.5 high, with its centre one unit to the
        // left. The 0.1 taken off the width leaves a gap between single blocks side by side on the
        // screen, which are 1 unit apart.
        box.SetSize({0.5f * float(size.x + size.y) - 0.1f, 0.25f * float(size.x + size.y) + 1, 1});
        box.SetCenter({0.25f * float(size.x - size.y), box.GetSize().y / 2, 0});
    }
    TileCoord GetLeftTileCoordinate() const override { return MyCoord().Add({0, size.y - 1}); }
    TileCoord GetRightTileCoordinate() const override { return MyCoord().Add({size.x - 1, 0}); }
    TileCoord GetLastTileCoordinate() const override { return MyCoord().Add(size).Sub({1, 1}); }
    eLayerKind GetRoomLayerKind() override { return kind; }
    bool IsDynamicObject() const override { return walks; }
    const VtFieldDepthChecker* WorksAt() const override { return work; }
    // `depth` is a running counter shared by the pass. The block takes the incoming value as its
    // start and the next one as its last, then leaves a gap in which walkers can be placed later.
    // The hook runs at the end, when the block's own records are complete but the pass is still
    // under way.
    void SetSpriteDepth(const std::string& layer, int32_t& depth) override {
        ++timesOrdered;
        MyLastSortingLayerName = layer;
        MyStartSortingOrder = depth;
        MyLastSortingOrder = ++depth;
        depth += Constants::FIELD_OBJECT_SPRITE_DEPTH_GAP;
        if (whenOrdered) whenOrdered();
    }

    TileCoord size{1, 1};
    eLayerKind kind = Furniture_Floor;
    bool walks = false;
    const Block* work = nullptr;
    int timesOrdered = 0;
    std::function<void()> whenOrdered;
};

class DepthSort : public testing::Test {
protected:
    DepthSort() { Engine::Reset(); }
    ~DepthSort() override { Engine::Reset(); }

    // The node stays inactive until its collider, size, kind and tile are set, so it never becomes
    // active half prepared. The collider has to be added before Put, which resizes it.
    static Block& Add(TileCoord at, TileCoord size = {1, 1}, Checker::eLayerKind kind = Furniture_Floor,
                      bool walks = false) {
        Node& node = Node::CreateInactive("Block");
        node.Add<BoxCollider>();
        Block& block = node.Add<Block>();
        block.size = size, block.kind = kind, block.walks = walks;
        block.Put(at);
        node.SetActive(true);
        return block;
    }
    static Block& AddWalker(TileCoord at) { return Add(at, {1, 1}, Furniture_Floor, true); }
    static void SortAll() { Checker::SettingDepth(Checker::Background | Checker::Field, {}, true); }
    static void Move(Block& walker, TileCoord to) {
        walker.Put(to);
        // The physics step renews the overlaps for the new place before the pass for dynamic
        // objects runs.
        Physics::Step();
        Checker::SettingDepth(Checker::DynamicObject, {}, true);
    }
    static bool IsDrawnBefore(const Block& a, const Block& b) { return a.MyStartSortingOrder < b.MyStartSortingOrder; }
};

}  // namespace

TEST_F(DepthSort, AWalkerIsOnTheRightSideOfALongObjectAtEveryTileAroundIt) {
    for (const TileCoord size : {TileCoord{1, 5}, TileCoord{5, 1}, TileCoord{3, 3}}) {
        Engine::Reset();
        Block &sofa = Add({10, 10}, size), &walker = AddWalker({0, 0});
        SortAll();
        const auto expectSide = [&](TileCoord at, bool isInFront) {
            Move(walker, at);
            EXPECT_EQ(IsDrawnBefore(sofa, walker), isInFront) << at.ToString() << " beside " << size.ToString();
        };
        for (int x = 10; x < 10 + size.x; ++x) expectSide({x, 9}, true), expectSide({x, 10 + size.y}, false);
        for (int y = 10; y < 10 + size.y; ++y) expectSide({9, y}, true), expectSide({10 + size.x, y}, false);
        // The one ordering comes from SortAll. The walker's moves must fit it around the sofa
        // without ordering the sofa again.
        EXPECT_EQ(sofa.timesOrdered, 1);
    }
}

// Some of the blocks are there from the start, and the others are put down one by one.
TEST_F(DepthSort, InACrowdedHomeNothingIsDrawnOverWhatStandsInFrontOfIt) {
    std::mt19937 random(7);
    std::vector<Block*> blocks;
    // Tells whether the tiles of `a` meet the rectangle from `least` to `greatest`, both ends
    // included.
    const auto touches = [](const Block& a, TileCoord least, TileCoord greatest) {
        const TileCoord last = a.GetLastTileCoordinate();
        return a.MyCoord().x <= greatest.x && least.x <= last.x && a.MyCoord().y <= greatest.y && least.y <= last.y;
    };
    int pairs = 0, putDown = 0, timesOrdered = 0;
    const auto expectOrder = [&] {
        pairs = 0;
        for (const Block* front : blocks)
            for (const Block* back : blocks) {
                const TileCoord first = front->MyCoord(), last = front->GetLastTileCoordinate();
                // A block counts as behind `front` if it has a tile in the column just past its
                // greatest x or the row just past its greatest y. Diagonal neighbours and distant
                // blocks are not compared.
                if (!touches(*back, {last.x + 1, first.y}, {last.x + 1, last.y}) &&
                    !touches(*back, {first.x, last.y + 1}, {last.x, last.y + 1}))
                    continue;
                ++pairs;
                ASSERT_TRUE(IsDrawnBefore(*back, *front))
                    << back->MyCoord().ToString() << " behind " << first.ToString();
            }
    };
    for (int i = 0; i < 600; ++i) {
        const TileCoord at{int(random() % 24), int(random() % 24)}, size{1 + int(random() % 4), 1 + int(random() % 4)};
        if (std::ranges::any_of(blocks, [&](Block* other) { return touches(*other, at, at.Add(size).Sub({1, 1})); }))
            continue;
        blocks.push_back(&Add(at, size));
        // `i` counts attempts, not blocks, since a place that is taken is skipped. The first block
        // put down later triggers the full sort, and from then on SettingDepthOf has to place each
        // new block in the existing order.
        if (i < 30) continue;
        if (putDown++ == 0) SortAll();
        for (Block* block : blocks) block->timesOrdered = 0;
        Checker::SettingDepthOf(*blocks.back());
        for (const Block* block : blocks) timesOrdered += block->timesOrdered;
        expectOrder();
    }
    // `pairs` holds the count from the last check, so this makes sure that the order was really
    // tested on a crowded field. The next line limits the cost to fewer than ten orderings per
    // block put down, on average.
    EXPECT_GT(pairs, 100);
    EXPECT_LT(timesOrdered, 10 * putDown);
}

// The sofa raises the sort key of `lifted`, but not of `front`. Still, `front` must be drawn over `lifted`.
TEST_F(DepthSort, ABlockThatASofaLiftsStaysBehindTheOneInFrontOfIt) {
    for (const bool walks : {false, true}) {
        Engine::Reset();
        const auto add = [walks](TileCoord at) -> Block& { return Add(at, {1, 1}, Furniture_Floor, walks); };
        Block &sofa = Add({10, 10}, {1, 4}), &lifted = add({9, 13}), &front = add({9, 12});
        // The colliders are set so that `lifted` overlaps both others, while these two stay apart.
        // The sofa's box spans y from 5.95 to 6.45, that of `front` from 5.25 to 5.75, and that of
        // `lifted` from 5.5 to 7.
        sofa.Get<BoxCollider>()->SetSize({0.5f, 0.5f, 1});
        sofa.Get<BoxCollider>()->SetCenter({-1.7f, 1.2f, 0});
        front.Get<BoxCollider>()->SetSize({0.9f, 0.5f, 1});
        front.Get<BoxCollider>()->SetCenter({0, 0.25f, 0});
        SortAll();
        Checker::SettingDepth(Checker::DynamicObject, {}, true);
        ASSERT_TRUE(lifted.IsStayTrigger(&sofa) && lifted.IsStayTrigger(&front) && !front.IsStayTrigger(&sofa));
        EXPECT_TRUE(IsDrawnBefore(sofa, lifted) && IsDrawnBefore(lifted, front)) << walks;
    }
}

TEST_F(DepthSort, WalkersShareTheGapAfterAnObjectAndFitBeforeTheFirst) {
    Block& tree = Add({10, 10});
    std::vector<Block*> crowd;
    for (int i = 0; i < 31; ++i) crowd.push_back(&AddWalker({8, 8}));
    Block& bush = Add({2, 2});
    SortAll();
    Move(*crowd[0], {8, 8});
    // There are too few sorting orders between the tree and the bush, so the last walkers share one.
    for (int i = 0; i < 31; ++i)
        EXPECT_EQ(crowd[size_t(i)]->MyStartSortingOrder, tree.MyLastSortingOrder + std::min(i, 28));
    EXPECT_TRUE(IsDrawnBefore(*crowd.back(), bush));

    Move(*crowd[0], {11, 11});
    EXPECT_LT(crowd[0]->MyStartSortingOrder + 4, tree.MyStartSortingOrder);  // a character takes four sorting orders
}

TEST_F(DepthSort, AWorkerStaysInFrontOfTheWorkWhileOthersWalk) {
    Block &pond = Add({10, 10}, {2, 2}), &hedge = Add({9, 10});
    Block &worker = AddWalker({12, 10}), &passer = AddWalker({5, 5});
    SortAll();
    worker.work = &pond;
    int32_t order = pond.MyLastSortingOrder;
    // By its tile the worker is behind the pond, so only `work` can justify its place in front.
    // `order` is a copy, because the call advances its argument and the pond's own record must
    // stay as it is.
    worker.SetSpriteDepth(pond.MyLastSortingLayerName, order);  // as placed objects do for their workers
    Move(passer, {5, 6});
    EXPECT_TRUE(IsDrawnBefore(pond, worker) && IsDrawnBefore(worker, passer));

    // The worker now stands in front of the hedge, so its tile must decide again, even though
    // `work` is still set.
    Move(worker, {8, 10});
    EXPECT_TRUE(IsDrawnBefore(hedge, worker));
}

TEST_F(DepthSort, EachKindGoesToItsSortingLayer) {
    // A block advances the counter by one plus the gap, 32 in all, so the second block in a layer
    // starts at `next`.
    constexpr int start = Constants::FIELD_DEPTH_START, next = start + 32;
    const std::tuple<Checker::eLayerKind, std::string, int> cases[] = {{TouchTrigger, "", 0},
                                                                       {Image_Background, "Background", start},
                                                                       {Area_Floor, "Background", next},
                                                                       {Furniture_Wall, "Carpet", start},
                                                                       {Furniture_Carpets, "Carpet", next},
                                                                       {Image_Light, "Shadow", 1},
                                                                       {Furniture_Flat, "FieldFlat", start},
                                                                       {Furniture_Floor, "Field", start},
                                                                       {Furniture_Puton, "", 0},
                                                                       {EditMode_AttachObject, "FieldOver", start}};
    std::vector<Block*> blocks;
    for (const auto& [kind, layer, order] : cases) blocks.push_back(&Add({0, 0}, {1, 1}, kind));

    Checker::SettingDepth(Checker::Background, {}, true);
    EXPECT_EQ(std::ranges::count(blocks, 1, &Block::timesOrdered), 3)
        << "two of the background, and the held object, which needs no full pass";
    SortAll();
    for (size_t i = 0; i < blocks.size(); ++i)
        EXPECT_EQ(std::tuple(blocks[i]->kind, blocks[i]->MyLastSortingLayerName, blocks[i]->MyStartSortingOrder),
                  cases[i]);
}

TEST_F(DepthSort, APassSurvivesObjectsThatGoAndHooksThatAskForAnother) {
    Block &first = Add({9, 9}), &gone = Add({5, 5}), &hidden = Add({4, 4}), &last = Add({1, 1}),
          &walker = AddWalker({3, 3});
    SortAll();
    hidden.SetObjectActive(false);
    // `first` is the farthest back, so its hook runs while `gone` is still waiting for its turn.
    // The Ref turns false once the node is destroyed, which keeps later calls from destroying it
    // twice.
    first.whenOrdered = [&, victim = Ref(gone)] {
        if (victim) victim->GetNode().DestroyNow();
        SortAll();
    };
    SortAll();
    Engine::Frame(0.02f);
    Move(walker, {3, 3});
    // `first` was ordered once by each of the two outer passes. The sort its hook asks for adds
    // none, or it would call itself without end.
    EXPECT_EQ(std::tuple(first.timesOrdered, hidden.timesOrdered), std::tuple(2, 1));
    EXPECT_TRUE(IsDrawnBefore(first, walker) && IsDrawnBefore(walker, last));

    // The depth sort regroups all objects while one is hidden.
    Checker::SettingDepth(Checker::CalculateLayerKind, {}, true);
    hidden.SetObjectActive(true);
    SortAll();
    EXPECT_TRUE(IsDrawnBefore(first, hidden) && IsDrawnBefore(hidden, walker));
}

TEST_F(DepthSort, AWalkerThatWasMovedWhileHiddenForgetsWhatItOverlapped) {
    Block &sofa = Add({10, 10}), &walker = AddWalker({9, 10});
    SortAll();
    ASSERT_TRUE(walker.IsStayTrigger(&sofa));
    walker.SetObjectActive(false);
    walker.Put({30, 2});
    walker.SetObjectActive(true);
    SortAll();
    // The walker left while hidden, so the overlap has to be gone from both sides, not just from
    // its own.
    EXPECT_FALSE(walker.IsStayTrigger(&sofa) || sofa.IsStayTrigger(&walker));
}

TEST_F(DepthSort, AnObjectThatWasHiddenDuringAPassStaysInFrontOfTheLongOneBehindIt) {
    Block &sofa = Add({10, 10}, {1, 5}), &stool = Add({9, 13}), &walker = AddWalker({8, 13});
    SortAll();
    // The key is copied before the stool is hidden. The stool doesn't move, so the pass it misses
    // must leave its key the same, and the walker's pass alone must find it in the right order.
    const std::vector<int32_t> key = stool.FinalDepthPriorityArray;
    stool.SetObjectActive(false);
    SortAll();
    stool.SetObjectActive(true);
    Move(walker, {8, 13});
    EXPECT_EQ(stool.FinalDepthPriorityArray, key);
    EXPECT_LT(Checker::SortFunc(&sofa, &stool), 0);
    EXPECT_TRUE(IsDrawnBefore(stool, walker));
}

TEST_F(DepthSort, AnObjectIsCentredOnAWidgetEvenIfItsSizeFitsAlready) {
    UIWidget& widget = Node::Create("Slot").Add<UIWidget>();
    widget.GetNode().SetPosition({50, 20, 0});
    widget.SetSize({200, 100});
    Block& block = Add({3, 3});
    block.WidgetDrawRectInfoList.push_back({.KindName = "Small"});
    // At width 2 the block grows a hundredfold to fill the 200 units of the widget. At width 200
    // the scale is already right, but the block must still be moved to the centre. The minus sign
    // shows that a mirrored block stays mirrored.
    for (const float width : {2.0f, 200.0f}) {
        block.Put({3, 3});
        block.GetNode().SetLocalScale({-1, 1, 1});
        block.SetWidgetDrawRectByLocalMinMax(eWidgetRectKind::Small, {width, 1, 0}, {0, 0, 0});
        block.SetTransformByWidgetRect(eWidgetRectKind::Small, widget, true);
        EXPECT_FLOAT_EQ(block.GetNode().GetLocalScale().x, -200 / width);
        EXPECT_LT(glm::distance(block.GetWidgetDrawRectWorldCorners(eWidgetRectKind::Small)[4], {50, 20, 0}), 1e-3f);
    }
}
