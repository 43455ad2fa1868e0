/*
 * Checks how an aligner arranges the child widgets of a frame, which children it takes and how the
 * frame's size follows them. The fixture holds one frame with one aligner, and its settings stay
 * in force until a test changes them, so later steps in a test build on earlier ones. Place makes
 * new children, aligns them and returns their positions within the block, while Block measures
 * where that block lies in the frame. Together they keep the arrangement apart from its placement
 * by the pivot.
 */
#include <gmock/gmock.h>

#include "engine/ui/UiScreen.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"

namespace {

using Align = VtUIChildWidgetAlign;

struct AlignTest : UiScreen {
    void SetUp() override {
        UiScreen::SetUp();
        frame = Add("frame", {0, 0}, {100, 100});
        align = frame->GetNode().Add<Align>();
    }
    // Makes the aligner arrange child widgets of these sizes. Returns their places within the block that they form.
    std::vector<glm::vec2> Place(const std::vector<glm::ivec2>& sizes) {
        // The loop runs over a copy of the list, because destroying a child changes the list of
        // the frame.
        for (Node* child : std::vector(frame->GetNode().GetChildren())) child->DestroyNow();
        for (glm::ivec2 size : sizes) Add("child", {0, 0}, size, &frame->GetNode());
        align->ReAlign();
        std::vector<glm::vec2> places;
        for (const Node* child : frame->GetNode().GetChildren())
            places.push_back(glm::vec2(child->GetLocalPosition() - align->GetLocalAddPos()));
        return places;
    }
    Rect Block() const {  // the box around all children, in the frame's space
        const Bounds block = align->CalculateRelativeWidgetBoundsStart2(&frame->GetNode(), true, false, {}, 0);
        return {block.min.x, block.min.y, block.Size().x, block.Size().y};
    }

    Ref<UIWidget> frame;
    Ref<Align> align;
};

using Places = std::vector<glm::vec2>;

}  // namespace

TEST_F(AlignTest, ChildrenStandInGridsTablesAndRowsThatWrap) {
    align->RepositionType = Align::eRepositionType::Grid;
    align->maxPerLine = 3;
    const std::vector<glm::ivec2> seven(7, {10, 10});
    // Cells are 200 apart by default, whatever the size of the children. Child 4 is in column 4 %
    // 3 = 1 and row 4 / 3 = 1, so it stands at (200, -200). Vertical arrangement fills columns
    // first, with rows 50 apart.
    EXPECT_EQ(Place(seven), (Places{{0, 0}, {200, 0}, {400, 0}, {0, -200}, {200, -200}, {400, -200}, {0, -400}}));
    align->arrangement = Align::Arrangement::Vertical;
    align->cellHeight = 50;
    EXPECT_EQ(Place(seven), (Places{{0, 0}, {0, -50}, {0, -100}, {200, 0}, {200, -50}, {200, -100}, {400, 0}}));

    // Each column is as wide as its widest child, and each row as high as its highest child. Children are centred.
    align->RepositionType = Align::eRepositionType::Table;
    // In one row, the widths add up to left edges of 0, 20, 60, 120 and 140, and half of each
    // child's width leads to its centre. The highest child, 30, puts all centres at -15.
    const std::vector<glm::ivec2> five{{20, 20}, {40, 10}, {60, 10}, {20, 30}, {20, 20}};
    EXPECT_EQ(Place(five), (Places{{10, -15}, {40, -15}, {90, -15}, {130, -15}, {150, -15}})) << "all in one row";
    align->columns = 2;
    align->padding = {5, 1};
    // Two columns are 60 and 40 wide, and padding counts on both sides of a cell. The first centre
    // is at 5 + 30 = 35, the second at 70 + 5 + 20 = 95. The rows are 20, 30 and 20 high, so the
    // second one starts at -22 and has its centre at -22 - 1 - 15 = -38.
    EXPECT_EQ(Place(five), (Places{{35, -11}, {95, -11}, {35, -38}, {95, -38}, {35, -65}}));
    align->direction = Align::Direction::Up;
    EXPECT_EQ(Place(five)[2], glm::vec2(35, 38));

    align->RepositionType = Align::eRepositionType::TableLimitWidth;
    align->direction = Align::Direction::Down;
    align->padding = {0, 0};
    align->LimitWidth = 100;
    // 60 + 30 fits into 100, but another 50 doesn't, so the third child wraps. It is aligned
    // within the widest row, 90, and not within the limit: 90 - 50 = 40 units are free, which
    // gives a left edge of 0, 20 or 40.
    const std::vector<glm::ivec2> three{{60, 10}, {30, 10}, {50, 10}};
    for (const auto& [rowAlign, left] : {std::pair{Align::eRowAlign::Left, 0.0f},
                                         {Align::eRowAlign::Center, 20.0f},
                                         {Align::eRowAlign::Right, 40.0f}}) {
        align->RowAlign = rowAlign;
        EXPECT_EQ(Place(three), (Places{{30, -5}, {75, -5}, {left + 25, -15}}));
    }
    // A child wider than the limit is still placed.
    align->LimitWidth = 10;  // each child gets a row of its own
    EXPECT_EQ(Place(three)[2].y, -25);
}

TEST_F(AlignTest, TheFrameFitsItsChildren) {
    align->RepositionType = Align::eRepositionType::Table;
    // The frame keeps its size unless m_ChildBoundToWidgetSize is set. The block of 40 + 60 by 20
    // is centred in it.
    Place({{40, 20}, {60, 20}});
    EXPECT_EQ(Block(), (Rect{-50, -10, 100, 20}));
    EXPECT_EQ(frame->GetSize(), glm::ivec2(100, 100));

    struct Case {
        Pivot pivot;
        glm::vec2 corner;  // the lower left corner of the area that the children cover
    };
    align->m_ChildBoundToWidgetSize = true;
    // These margins are added to the size of the block: 100 + 20 + 10 = 130 wide and 20 + 4 = 24
    // high. With each pivot tried here, the children keep 20 units free on the left, 10 on the
    // right and 4 at the top.
    align->m_AdjustWidgetWidth = 20;
    align->m_AdjustWidgetLeft = 10;
    align->m_AdjustWidgetTop = 4;
    for (const Case& c :
         {Case{Pivot::Center, {-45, -12}}, {Pivot::TopLeft, {20, -24}}, {Pivot::BottomRight, {-110, 0}}}) {
        align->SetAlign(c.pivot);
        Place({{40, 20}, {60, 20}});
        EXPECT_EQ(Block().Corner(), c.corner) << int(c.pivot);
        EXPECT_EQ(frame->GetSize(), glm::ivec2(130, 24));
    }
    // The options are flags, joined through int because the enumeration is scoped. A limit counts
    // only if its flag is set.
    align->m_CalculateOption = Align::eOption(int(Align::eOption::CalculateDepth) | int(Align::eOption::MinHeight) |
                                              int(Align::eOption::MaxWidth));
    align->m_MinHeight = 50;
    align->m_MaxWidth = 70;
    Place({{40, 20}, {60, 20}});
    EXPECT_EQ(frame->GetSize(), glm::ivec2(70, 50));
    // Without children only the margins remain, 20 + 10 = 30, which is below the maximum width.
    // The minimum height still holds.
    Place({});
    EXPECT_EQ(frame->GetSize(), glm::ivec2(30, 50));
}

TEST_F(AlignTest, VisibleChildrenTakePlacesInTheOrderOfTheSorting) {
    align->RepositionType = Align::eRepositionType::Table;
    const auto names = [&] {
        std::string all;
        for (const Node* child : align->GetChildList()) all += child->name;
        return all;
    };
    const auto add = [&](const char* name, glm::vec2 at) -> UIWidget& {
        return Add(name, at, {10, 10}, &frame->GetNode());
    };
    add("b", {3, 0});
    add("a", {1, 7});
    add("c", {2, 9}).GetNode().SetActive(false);
    add("d", {0, 1}).SetEnabled(false);
    add("e", {9, 9}).SetAnchor(&frame->GetNode());
    // By default, inactive nodes and disabled widgets are left out, and the others keep the order
    // in which they were added.
    EXPECT_EQ(names(), "bae");
    align->m_IgnoreAnchoredChild = true;
    // This lets the inactive `c` in, but the disabled `d` stays out.
    align->m_HideInActive = false;
    align->sorting = Align::Sorting::Alphabetic;
    EXPECT_EQ(names(), "abc");
    align->sorting = Align::Sorting::Horizontal;
    EXPECT_EQ(names(), "acb");
    align->sorting = Align::Sorting::Vertical;
    // Vertical sorting goes from top to bottom, so the highest y comes first: 9, 7, 0.
    EXPECT_EQ(names(), "cab");

    align->m_HideInActive = true;
    align->m_ChildAutoSize = Align::eChildAutoSize::MaxWidth;
    frame->GetNode().Find("b")->Get<UIWidget>()->SetWidth(30);
    VtUtil::ReAlign(align.Get(), 2);
    EXPECT_LT(frame->GetNode().Find("a")->GetLocalPosition().x, frame->GetNode().Find("b")->GetLocalPosition().x);
    EXPECT_EQ(frame->GetNode().Find("c")->Get<UIWidget>()->GetWidth(), 30);  // hidden children are resized, too
    // The block is 2 * 30 wide, so the hidden `c` was resized but takes no place.
    EXPECT_EQ(Block(), (Rect{-30, -5, 60, 10}));
}

TEST_F(AlignTest, InnerAlignersComeFirstAndHiddenOnesOnceTheyAreShown) {
    align->RepositionType = Align::eRepositionType::Table;
    align->m_ChildBoundToWidgetSize = true;
    // The size of 1 is a trap: had the outer aligner measured before the inner one fitted its
    // three leaves, the frame wouldn't become 3 * 20 = 60 wide.
    UIWidget& inner = Add("inner", {0, 0}, {1, 1}, &frame->GetNode());
    Align& innerAlign = inner.GetNode().Add<Align>();
    innerAlign.RepositionType = Align::eRepositionType::Table;
    innerAlign.m_ChildBoundToWidgetSize = true;
    for (int i = 0; i < 3; ++i) Add("leaf", {0, 0}, {20, 10}, &inner.GetNode());
    int told = 0;
    align->onReAlign = [&] { ++told; };
    align->eventOnReAlign.Add([&] {
        EXPECT_EQ(Align::mCurrent, align);
        ++told;
    });
    align->ReAlign();
    EXPECT_EQ(frame->GetSize(), glm::ivec2(60, 10));
    // mCurrent names the aligner only while its listeners are being told.
    EXPECT_FALSE(Align::mCurrent);
    EXPECT_EQ(told, 2);

    frame->GetNode().SetActive(false);
    Add("leaf", {0, 0}, {20, 10}, &inner.GetNode());
    // On a hidden object the request is kept, not carried out. It is made up for once the object
    // is shown, which tells both listeners again and counts the fourth leaf.
    align->ReAlign();
    EXPECT_EQ(told, 2);
    frame->GetNode().SetActive(true);
    Step();
    EXPECT_EQ(told, 4);
    EXPECT_EQ(frame->GetSize(), glm::ivec2(80, 10));
}

TEST_F(AlignTest, AGridOnTheObjectArrangesTheChildren) {
    align->RepositionType = Align::eRepositionType::Table;
    WidgetGrid& grid = frame->GetNode().Add<WidgetGrid>();
    grid.cellWidth = 100;
    // The grid on the same object wins over the aligner's own Table setting, which would have put
    // the children at (5, -5) and (15, -5).
    EXPECT_EQ(Place({{10, 10}, {10, 10}}), (Places{{0, 0}, {100, 0}}));
    // The centres are 100 apart and each child reaches 5 beyond its centre, so the block is 110
    // wide and still centred.
    EXPECT_EQ(Block(), (Rect{-55, -5, 110, 10}));
    Step(2);  // the grid arranges the children again in its first frame
    EXPECT_EQ(Block(), (Rect{-55, -5, 110, 10}));
}
