/*
 * Checks finding, naming, moving and removing nodes in a small scene tree, and finding components
 * above and below a node. The fixture builds the tree anew for each test and drops it with
 * Engine::Reset, so a test may change it freely. Mark is the component that the searches look for,
 * and it also records how a move was announced. Component results are compared as names in order,
 * because the order is part of the result.
 */
#include <gmock/gmock.h>

#include "core/scene/VtUtilTree.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"

using testing::ElementsAre;

namespace {

struct Mark : Component {
    CLASS_TYPE(Mark)
public:
    bool wasMoved = false;
    // The mode is on only while the move runs, so it has to be noted inside the callback.
    void OnParentChanged() override { wasMoved = VtUtil::IsParentChangeMode; }
};

// The objects below the root: "a/EffNode Lamp/Lamp", "b/Slot0" and "c".
struct VtUtilTreeTest : testing::Test {
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        root = Node::Create("root");
        for (const char* name : {"a", "b", "c"}) Node::Create(name, root.Get());
        // This name contains the one of its child, so a search by part of a name meets the parent
        // first.
        effect = Node::Create("EffNode Lamp", root->Find("a"));
        lamp = Node::Create("Lamp", effect.Get());
        slot = Node::Create("Slot0", root->Find("b"));
    }
    void TearDown() override { Engine::Reset(); }
    template <class T>
    static std::string Names(const std::vector<T*>& found) {
        std::string names;
        for (const T* component : found) names += component->GetNode().name + " ";
        return names;
    }
    Ref<Node> root, effect, lamp, slot;
};

}  // namespace

DESCRIBE_EMPTY(Mark, Component)

TEST_F(VtUtilTreeTest, FindsObjectsByName) {
    Node::Create("Lamp", root.Get());  // a second one, which comes after the first
    EXPECT_EQ(VtUtil::FindChild(root.Get(), "Lamp", false, true), lamp.Get());
    EXPECT_EQ(VtUtil::FindChild(root.Get(), "amp", true, true), effect.Get());
    // For the same text FindSimilarChild passes over the EffNode object and returns the lamp below
    // it.
    EXPECT_EQ(VtUtil::FindSimilarChild(root.Get(), "amp"), lamp.Get());
    EXPECT_FALSE(VtUtil::FindChild(root.Get(), "amp", false, true));
    std::vector<Node*> lamps;
    VtUtil::FindChilds(root.Get(), "Lamp", lamps);
    // Only exact names count, or EffNode Lamp would make it three.
    EXPECT_EQ(lamps.size(), 2u);
    // The first free number is used: 1 where Slot0 exists, 0 under a node without slots.
    EXPECT_EQ(VtUtil::FindUnUsedChildNumberName(root->Find("b"), "Slot"), "Slot1");
    EXPECT_EQ(VtUtil::FindUnUsedChildNumberName(root->Find("c"), "Slot"), "Slot0");
    EXPECT_EQ(VtUtil::GetFullName(slot.Get()), "root/b/Slot0");
    // An existing child is returned instead of a new one, and the false is applied to it as well:
    // b is inactive afterwards.
    EXPECT_EQ(&VtUtil::FindChildOrMake(*root, "b", false), slot->GetParent());
    EXPECT_FALSE(root->Find("b")->IsActive());
    EXPECT_TRUE(VtUtil::RemoveChild(root.Get(), "c"));
    EXPECT_FALSE(VtUtil::RemoveChild(root.Get(), "d"));
    Mark& moved = slot->Add<Mark>();
    VtUtil::SetParentTransform(slot.Get(), root->Find("a"));
    EXPECT_TRUE(moved.wasMoved);
    EXPECT_FALSE(VtUtil::IsParentChangeMode);
}

TEST_F(VtUtilTreeTest, FindsComponentsBelowAndAbove) {
    // The node a gets no Mark, so searches have to look past it.
    for (Node* node : {root.Get(), root->Find("c"), root->Find("b"), effect.Get(), lamp.Get(), slot.Get()})
        node->Add<Mark>();
    const auto below = [&](int limit, int only, bool sort = false) {
        std::vector<Mark*> found;
        VtUtil::FindChildsInDepth(root.Get(), found, limit, sort, only);
        return Names(found);
    };
    // No limit is set by -1. Each node comes before its children, and the root's own Mark is left
    // out.
    EXPECT_EQ(below(-1, -1), "EffNode Lamp Lamp b Slot0 c ");
    // Depth 0 means the direct children. In the next check, only picks a single depth, so b and c
    // above it and Lamp below it are missing.
    EXPECT_EQ(below(0, -1), "b c ");
    EXPECT_EQ(below(-1, 1), "EffNode Lamp Slot0 ");
    root->Find("c")->SetIndex(0);
    EXPECT_EQ(below(0, -1), "c b ");
    // Sorting goes by name and hides the new sibling order, which the line before shows.
    EXPECT_EQ(below(0, -1, true), "b c ");
    // The search ends at the first Mark of each branch, so Lamp and Slot0 aren't reached.
    EXPECT_EQ(Names(VtUtil::FindFirstChilds<Mark>(root.Get())), "c EffNode Lamp b ");
    EXPECT_EQ(Names<Mark>(VtUtil::FindInParentsAll<Mark>(root->Find("a"))), "root ");
    // The start node itself counts, and the search stops there: neither b nor root is added,
    // although both have a Mark.
    EXPECT_EQ(Names<Mark>(VtUtil::FindInParentsAll<Mark>(slot.Get())), "Slot0 ");
    EXPECT_TRUE(VtUtil::FindInParentsAll<Mark>(nullptr).IsNone());
    EXPECT_EQ(VtUtil::FindChild<Mark>(root.Get(), "Lamp"), lamp->Get<Mark>());
    EXPECT_EQ(VtUtil::FindInRoot<Mark>(slot.Get()), root->Get<Mark>());
}
