/*
 * Checks how a bool binding finds its value through the contexts above its node and keeps
 * following it. The tests put context holders on a small tree, hang recording bindings below them,
 * then change values, contexts, activity or selection. What the binding last applied is read back
 * from `lit` at once, without running a frame.
 */
#include <gtest/gtest.h>

#include "engine/scene/Engine.h"
#include "engine/ui/Binding.h"
#include "tests/engine/scene/ManualEngine.h"

namespace {

struct Row : Context {
    CLASS_TYPE(Row)
public:
    // The bindings below reach this field by the path "Count", so the ending "Property" may be
    // left out of a path.
    Observable<int32_t> CountProperty;
};

struct Shop : Context {
    CLASS_TYPE(Shop)
public:
    Observable<bool> Open;
    Collection<Row> Rows;
};

class Lamp : public BoolBinding {
    CLASS_TYPE(Lamp)
public:
    bool lit = false;
    int changes = 0;

protected:
    void ApplyNewValue(bool value) override {
        lit = value;
        ++changes;
    }
};

}  // namespace

DESCRIBE(Row, Context, FIELD(CountProperty))
DESCRIBE(Shop, Context, FIELD(Open), FIELD(Rows))
DESCRIBE_EMPTY(Lamp, BoolBinding)

class BindingTest : public testing::Test {
protected:
    ManualEngine engine;
    // The node stays inactive until path and check are set, because the binding looks for its
    // value on activation.
    Lamp& Make(Node* parent, const char* path, BindingCheck check = BindingCheck::Boolean, double reference = 0,
               double most = 0) {
        Node& node = Node::CreateInactive(path, parent);
        Lamp& lamp = node.Add<Lamp>();
        lamp.Path = path;
        lamp.CheckType = check;
        lamp.Reference = reference;
        lamp.ReferenceMax = most;
        node.SetActive(true);
        return lamp;
    }
};

TEST_F(BindingTest, FollowsItsContextWhileItRuns) {
    Node& window = Node::Create("window");
    ContextHolder& holder = window.Add<ContextHolder>();
    Lamp& lamp = Make(&window, "Open");
    auto shop = std::make_shared<Shop>();
    shop->Open = true;
    holder.SetContext(shop);
    EXPECT_TRUE(lamp.lit);
    shop->Open = false;
    EXPECT_FALSE(lamp.lit);
    lamp.GetNode().SetActive(false);
    shop->Open = true;
    EXPECT_FALSE(lamp.lit);
    // Deactivation must take the binding's handler out of the observable. Activation then has to
    // read the current value, since the change to true in between went unheard.
    EXPECT_TRUE(shop->Open.changed.IsEmpty());
    lamp.GetNode().SetActive(true);
    EXPECT_TRUE(lamp.lit);
    holder.SetContext(std::make_shared<Shop>());
    shop.reset();
    EXPECT_FALSE(lamp.lit);
}

TEST_F(BindingTest, RowsKnowTheirSelectionAndTheNearestContextThatFits) {
    Node& window = Node::Create("window");
    auto shop = std::make_shared<Shop>();
    shop->Open = true;
    window.Add<ContextHolder>().SetContext(shop);
    Lamp* selected[2];
    Lamp* open = nullptr;
    Lamp* inRange = nullptr;
    for (int i = 0; i < 2; ++i) {
        auto row = std::make_shared<Row>();
        row->CountProperty = i + 4;
        shop->Rows.Add(row);
        Node& line = Node::Create("row", &window);
        ContextHolder& holder = line.Add<ContextHolder>();
        // Selection belongs to the collection, not to the row, so IsSelected needs the holder to
        // know both.
        holder.SetCollection(shop->FindCollection("Rows"));
        holder.SetContext(row);
        selected[i] = &Make(&line, "Count", BindingCheck::IsSelected);
        open = &Make(&line, "Open");
        inRange = &Make(&line, "Count", BindingCheck::InRange, 5, 6);
    }
    EXPECT_TRUE(open->lit);  // the row's context has no "Open", so the window's context is used
    // `inRange` is the second row's lamp: its count is 1 + 4 = 5, so the lower bound of 5 to 6 is
    // included.
    EXPECT_TRUE(inRange->lit);
    shop->Rows.Select(1);
    EXPECT_FALSE(selected[0]->lit);
    EXPECT_TRUE(selected[1]->lit);
    shop->Rows.Select(0);
    EXPECT_TRUE(selected[0]->lit);
    EXPECT_FALSE(selected[1]->lit);
}
