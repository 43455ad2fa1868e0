#include "ui/layout/ListScreen.h"
#include "ui/layout/PagedList.h"

namespace {

using testing::ElementsAre;

// The rows are 100 high, and the view is 600 high. The server keeps a list of numbers, and sends ten at a time.
struct PagedListTest : ListScreen {
    void SetUp() override {
        ListScreen::SetUp();
        view = AddList(Template::Read("Row", RowText()), [](VtUILayoutScrollView& list) {
            list.m_LayoutBasePrefab.push_back(
                {.Prefab = Template::Read("End", "VtUILayoutPagingSlot\nUIWidget\n  Width 8\n  Height 8\n")});
        });
        list.Connect(view.Get(), [this](ListPage page) { asked.push_back(page); });
        for (int i = 0; i < 35; ++i) server.push_back(i);
        list.Restart();
        list.Show(false);
        Step();
    }
    static PagedList::Row MakeRow(int number) {
        return {&RowSlot::type, std::make_shared<RowData>(number, number + 1), std::to_string(number)};
    }
    // Answers the oldest request for a page.
    bool Answer() {
        const ListPage page = asked.front();
        asked.erase(asked.begin());
        std::vector<PagedList::Row> rows;
        for (size_t i = size_t(page.Offset()); i < std::min(server.size(), size_t(page.Offset()) + 10); ++i)
            rows.push_back(MakeRow(server[i]));
        const size_t received = rows.size();
        const bool isTaken = list.AddPage(page, std::move(rows), received);
        Step();
        return isTaken;
    }
    void ScrollTo(float y) {
        view->SetShowPosition({0, y}, {}, true, true);
        Step();
    }
    void ScrollToEnd() { ScrollTo(view->mMaxPosition().y); }
    std::vector<int> Listed() const {
        std::vector<int> numbers;
        for (const PagedList::Row& row : list.GetRows()) numbers.push_back(row.data->RealIndex());
        return numbers;
    }
    float PlaceInView(int number) const { return Row(number).mViewRect.y - view->GetShowPosition().y; }

    std::vector<int> server;
    std::vector<ListPage> asked;
    PagedList list;
};

TEST_F(PagedListTest, AsksForOnePageAtATimeUntilTheServerHasNoMore) {
    EXPECT_FALSE(list.IsEmpty());  // a list that is still loading doesn't count as empty
    for (const size_t listed : {10u, 20u, 30u, 35u, 35u}) {
        ASSERT_EQ(asked.size(), 1u);
        Answer();
        EXPECT_EQ(list.GetRows().size(), listed);
        EXPECT_EQ(asked.size(), 0u);
        ScrollTo(0);
        ScrollToEnd();
        ScrollToEnd();
    }
    EXPECT_EQ(Listed(), Range(0, 34));
    EXPECT_EQ(asked.size(), 0u);
    EXPECT_EQ(view->mMaxPosition().y, 35 * 100 - 600);
}

TEST_F(PagedListTest, DropsALatePageOfOtherContentAndAsksAgainForALostOne) {
    const ListPage late = asked[0];
    asked.clear();
    list.Restart();
    list.Show(false);
    Step();
    EXPECT_FALSE(list.AddPage(late, {MakeRow(99)}, 1));
    EXPECT_TRUE(Answer());
    EXPECT_EQ(Listed(), Range(0, 9));

    ScrollToEnd();
    asked.clear();  // as if the request for the next page had failed
    ScrollTo(0);
    ScrollToEnd();
    ASSERT_EQ(asked.size(), 1u);
    Answer();
    EXPECT_EQ(Listed(), Range(0, 19));
}

TEST_F(PagedListTest, ATouchAfterARefusalAsksAgain) {
    Answer();
    ScrollToEnd();
    asked.clear();  // as if the request had failed
    TouchPlayer player;
    player.Press(view->GetNode()).MoveBy({0, 60}, 3).Release();
    ASSERT_EQ(asked.size(), 1u);
    player.Press(view->GetNode()).MoveBy({0, 60}, 3).Release();
    EXPECT_EQ(asked.size(), 1u) << "one page at a time";

    server.resize(3);
    view->disableDragIfFits = true;
    list.Restart();
    list.Show(false);
    Step(60);
    asked.erase(asked.begin());
    Answer();
    asked.clear();
    player.Tap(view->GetNode());
    EXPECT_EQ(asked.size(), 1u) << "also where there is nothing to pull";
}

TEST_F(PagedListTest, SkipsAndRepeatsNothingWhenTheServersListChanges) {
    Answer();
    ScrollToEnd();
    // A row is removed before the server sends the next page.
    std::erase(server, 3);
    EXPECT_TRUE(list.Remove("3"));
    server.insert(server.begin(), {100, 101});
    list.AddFirst(MakeRow(101));
    Answer();
    ScrollToEnd();
    Answer();
    std::vector<int> expected = Range(0, 27);
    std::erase(expected, 3);
    expected.insert(expected.begin(), 101);
    EXPECT_EQ(Listed(), expected);
}

// If the window leaves out all entries of a page, the list asks for the next page at once. If a page only repeats known
// rows, the list waits for the player.
TEST_F(PagedListTest, APageWithoutRowsIsNotTheEnd) {
    list.AddPage(std::exchange(asked, {})[0], {}, 10);
    ASSERT_EQ(asked.size(), 1u);
    Answer();
    EXPECT_EQ(Listed(), Range(10, 19));
    ScrollToEnd();
    list.AddPage(std::exchange(asked, {})[0], {MakeRow(10)}, 10);
    Step();
    EXPECT_EQ(asked.size(), 0u);
}

TEST_F(PagedListTest, WhatIsInViewStaysThereWhileOtherRowsChange) {
    Answer();
    ScrollTo(250);
    ASSERT_EQ(PlaceInView(5), 250);
    const Node* cell = &Cell(5);
    list.AddFirst(MakeRow(100));
    EXPECT_EQ(PlaceInView(5), 250);
    list.Remove("0");
    list.RemoveIf<RowData>([](const RowData& row) { return row.index < 3 || row.index == 7; });
    EXPECT_EQ(PlaceInView(5), 250);
    list.Change("4", std::make_shared<RowData>(44, 45));
    EXPECT_EQ(PlaceInView(5), 250);
    EXPECT_EQ(&Cell(5), cell);
    EXPECT_THAT(Listed(), ElementsAre(100, 3, 44, 5, 6, 8, 9));

    ScrollTo(0);
    list.AddFirst(MakeRow(200));  // the view is at the top, so it also shows the new first row
    EXPECT_EQ(PlaceInView(200), 0);
}

TEST_F(PagedListTest, EarlierPagesOfAConversationGoOnTop) {
    PagedList talk;
    std::vector<ListPage> pages;
    talk.Connect(view.Get(), [&](ListPage page) { pages.push_back(page); }, {.fullPage = 2, .growsUp = true});
    talk.SetHead({MakeRow(50)});
    talk.Show(false);
    Step();
    EXPECT_EQ(pages.size(), 0u);
    talk.AskNext();
    talk.AddPage(pages[0], {MakeRow(9), MakeRow(8)}, 2);
    talk.AskNext();
    talk.AddPage(pages[1], {MakeRow(7)}, 1);
    talk.Add(MakeRow(10), talk.GetRows().size());
    talk.AskNext();
    EXPECT_EQ(pages.size(), 2u);
    Step();
    const auto expectOrder = [&](const std::vector<int>& order) {
        for (size_t i = 0; i < order.size(); ++i) EXPECT_EQ(Row(order[i]).mViewRect.y, float(i) * 100);
    };
    expectOrder({50, 7, 8, 9, 10});

    // While the first page is loaded again, the list keeps the old rows.
    const Node* cell = &Cell(50);
    talk.Reload();
    Step();
    expectOrder({50, 7, 8, 9, 10});
    talk.AddPage(pages[2], {MakeRow(12), MakeRow(11)}, 2);
    PagedList::Row above = MakeRow(50);
    above.data = Row(50).mDrawData();
    talk.SetHead({above, MakeRow(51)});
    Step();
    expectOrder({50, 51, 11, 12});
    EXPECT_EQ(&Cell(50), cell);
    EXPECT_TRUE(talk.HasMore());
}

}  // namespace
