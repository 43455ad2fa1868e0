/*
 * Plays fingers, keys and composed text on controls laid out on a test screen, and checks the
 * values, positions and handler calls that follow. A test adds its widgets, runs a first frame
 * with Step so that they start, then drives them through `player` and advances time by further
 * frames. Handlers append to `log`, so one comparison covers both their order and their number;
 * std::exchange reads the log and empties it for the next part. Static hooks and pointers of the
 * controls outlive a test, so a test that sets them also resets them.
 */
#include "engine/asset/Template.h"
#include "engine/ui/Arrange.h"
#include "engine/ui/Button.h"
#include "engine/ui/DragItem.h"
#include "engine/ui/ListSlider.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Spring.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UiScreen.h"

namespace {
class ControlsTest : public UiScreen {
protected:
    TouchPlayer player;
    std::string log;
};
}  // namespace

TEST_F(ControlsTest, AButtonShowsItsStateAndRunsItsListOnce) {
    Button& button = AddTouchable<Button>("Buy", {0, 0}, {200, 80});
    UIWidget& face = *button.Get<UIWidget>();
    // The colour is set before the first frame because the button returns to the widget's own
    // colour when it is usable and untouched, as the last check shows.
    face.SetColor({1, 0.9f, 0.8f, 1});
    button.duration = 0.1f;
    button.onClick.Add([&] {
        log += Button::current == &button ? "click " : "wrong ";
        // Without that guard this call would run the list again from inside itself, and the log
        // would hold more than one "click ".
        button.OnClick();  // ignored while the button's handlers are running
        button.SetUsable(false);
    });
    Step();
    player.Press(button.GetNode());
    EXPECT_EQ(button.GetState(), Button::State::Pressed);
    player.Wait(0.05f);
    // After 0.05 of the 0.1 seconds the colour is still on its way, so green is merely below its
    // starting 0.9. The longer wait that follows lets it arrive exactly.
    EXPECT_LT(face.GetColor().g, 0.9f);
    player.Wait(0.2f);
    EXPECT_EQ(face.GetColor(), button.pressed);
    // A finger that slides off the button cancels the press: the state goes back at once and
    // lifting the finger there runs no handler.
    player.MoveTo(glm::vec2(10, 10));
    EXPECT_EQ(button.GetState(), Button::State::Normal);
    player.Release();
    EXPECT_EQ(log, "");
    player.Tap(button.GetNode());
    EXPECT_EQ(log, "click ");
    // `current` is set just while the handlers run and is null again afterwards.
    EXPECT_FALSE(Button::current);
    EXPECT_EQ(button.GetState(), Button::State::Disabled);
    player.Tap(button.GetNode());
    EXPECT_EQ(log, "click ");
    button.SetUsable(true);
    player.Wait(0.2f);
    EXPECT_EQ(face.GetColor(), (Color{1, 0.9f, 0.8f, 1}));
}

TEST_F(ControlsTest, OneOfAGroupOfTogglesIsOn) {
    std::vector<Toggle*> toggles;
    for (int i = 0; i < 3; ++i) {
        // The centres lie at -100, 0 and 100 with a width of 80, so a tap hits exactly one toggle.
        Toggle& toggle = AddTouchable<Toggle>(std::to_string(i).c_str(), {i * 100 - 100, 0}, {80, 80});
        toggle.group = 4;
        toggle.startsActive = i == 1;
        toggle.onChange.Add([&, i] { log += std::to_string(i) + (Toggle::current->GetValue() ? "+ " : "- "); });
        toggles.push_back(&toggle);
    }
    // The starting value can be read before the first frame, but the handlers hear of it during
    // that frame, one call per toggle, including those that are off.
    EXPECT_TRUE(toggles[1]->GetValue());
    Step();
    EXPECT_EQ(std::exchange(log, ""), "0- 1+ 2- ");
    player.Tap(toggles[2]->GetNode());
    // The toggle that loses its place reports before the new one does.
    EXPECT_EQ(std::exchange(log, ""), "1- 2+ ");
    // Neither a tap on the active toggle nor setting it to true again changes anything, so no
    // handler runs and the group keeps one toggle on.
    player.Tap(toggles[2]->GetNode());
    toggles[2]->SetValue(true);
    EXPECT_EQ(std::exchange(log, ""), "");
    // The false argument silences the whole exchange: toggle 2 goes off without a call too.
    toggles[0]->Set(true, false);
    EXPECT_EQ(log, "");
    EXPECT_EQ(Toggle::GetActive(4), toggles[0]);
    EXPECT_FALSE(toggles[2]->GetValue());
}

TEST_F(ControlsTest, ASliderWithStepsSnapsAndTellsOnlyChanges) {
    Slider& slider = AddTouchable<Slider>("Count", {0, 0}, {200, 30});
    UIWidget& bar = Add("Bar", {0, 0}, {200, 20}, &slider.GetNode());
    slider.foreground = bar;
    // Puts the slider at 0 without a call, before the handler is added, so that the log starts
    // with the first touch.
    slider.Set(0, false);
    slider.numberOfSteps = 5;
    slider.onChange.Add([&] {
        log += std::to_string(int(ProgressBar::current->GetValue() * 100)) + " ";
        slider.SetValue(slider.GetValue());  // many handlers set the old value again, which must not fire onChange
    });
    Step();
    const glm::vec2 middle = TouchPlayer::PointOf(slider.GetNode());
    // The finger is 45 units from the left end of 200, which is 0.225. Five steps allow 0, 0.25,
    // 0.5, 0.75 and 1, so the value snaps to 0.25. The bar then is 50 wide, and its centre lies at
    // -100 + 25 = -75 to keep the left edge in place.
    player.Press(middle + glm::vec2(-55, 0));
    EXPECT_EQ(slider.GetValue(), 0.25f);
    EXPECT_EQ(bar.GetWidth(), 50);
    EXPECT_EQ(bar.GetNode().GetLocalPosition().x, -75);
    // The slow move ends at 160 / 200 = 0.8, which snaps to 0.75 after passing 0.5. The second
    // move goes far past the end and is clamped to 1. The many positions between two steps add
    // nothing to the log.
    player.MoveTo(middle + glm::vec2(60, 0), 10).MoveTo(middle + glm::vec2(500, 0)).Release();
    EXPECT_EQ(log, "25 50 75 100 ");
    slider.SetValue(0.4f);
    EXPECT_EQ(slider.GetValue(), 0.5f);
    // A single step means no snapping, so 0.4 is kept, while with five steps it became 0.5.
    slider.numberOfSteps = 1;
    slider.SetValue(0.4f);
    EXPECT_EQ(slider.GetValue(), 0.4f);
    // NaN would survive an ordinary clamp and spread into the bar's size, so it has to end up as
    // 0.
    slider.SetValue(NAN);
    EXPECT_EQ(slider.GetValue(), 0);
}

TEST_F(ControlsTest, InAListOnlyATapOrASidewaysDragMovesASlider) {
    TouchListener& row = AddTouchable<TouchListener>("Row", {0, 0}, {400, 200});
    ListSlider& slider = AddTouchable<ListSlider>("Count", {0, 0}, {200, 30}, &row.GetNode());
    slider.foreground = Add("Bar", {0, 0}, {200, 20}, &slider.GetNode());
    slider.Set(0.5f, false);
    float scrolled = 0;
    row.onDrag.Add([&](glm::vec2 way) { scrolled += way.y; });
    row.onClick.Add([&] { log += "row "; });
    Step();
    const glm::vec2 middle = TouchPlayer::PointOf(slider.GetNode());
    // This drag is mostly vertical, so it belongs to the list: the row receives the movement, and
    // the slider keeps 0.5 although the finger went down at 0.75.
    player.Press(middle + glm::vec2(50, 0)).MoveBy({8, 80}, 4).Release();
    EXPECT_EQ(slider.GetValue(), 0.5f);
    EXPECT_GT(scrolled, 40);
    // So short a movement still counts as a tap, and the place of release decides: (100 + 50 - 4)
    // / 200 = 0.73. The row gets no click from it.
    player.Press(middle + glm::vec2(50, 0)).MoveBy({-4, 6}).Release();
    EXPECT_NEAR(slider.GetValue(), 0.73f, 0.001f);
    // Mostly sideways, so the slider follows the finger from the middle to 50 / 200 = 0.25.
    player.Press(middle).MoveBy({-50, 20}, 4).Release();
    EXPECT_EQ(slider.GetValue(), 0.25f);
    EXPECT_EQ(log, "");
}

TEST_F(ControlsTest, TextIsTypedFilteredAndCounted) {
    Label& label = Add<Label>("Text", {0, 0}, {300, 40});
    label.SetText("이름을 입력하세요");
    label.SetMaxLines(1);
    label.SetOverflow(LabelOverflow::ClampContent);
    UIInput& input = AddTouchable<UIInput>("Input", {0, 0}, {300, 60});
    input.label = label;
    input.characterLimit = 5;
    input.onChange.Add([&] { log += "[" + UIInput::current->GetValue() + "]"; });
    input.onSubmit.Add([&] { log += "submit"; });
    UIInput::onCustomValidate = [](std::string text) { return std::erase(text, '#'), text; };
    // Going off and on before the first frame must not turn the label's text into the value; it
    // stays the placeholder for an empty input.
    input.SetEnabled(false);
    input.SetEnabled(true);
    Step();
    EXPECT_EQ(input.GetValue(), "");
    EXPECT_EQ(label.GetText(), "이름을 입력하세요");

    player.Tap(input.GetNode());
    EXPECT_TRUE(input.IsSelected());
    EXPECT_EQ(label.GetText(), "이름을 입력하세요");  // until something is typed
    // Feeds the whole text under composition, not an addition to it, so each call replaces what
    // the previous one showed. `cursor` is the position inside that text.
    const auto compose = [&](std::string text, int cursor) {
        Touch::Feed({.kind = InputEvent::Kind::Compose, .text = std::move(text), .cursor = cursor});
        Step();
    };
    compose("하", 1);  // the value includes a syllable that is still being composed
    // An empty composition takes the syllable back, which counts as a change of the value and is
    // logged as "[]".
    compose("", 0);
    compose("하", 1);
    EXPECT_EQ(label.GetText(), "하");
    EXPECT_EQ(std::exchange(log, ""), "[하][][하]");
    player.Strike(Key::Return);                    // goes to the input method, not to `input`
    // The first Type replaces the composed syllable with the final one. From the second, the
    // custom check removes "#", and the line break is dropped because the label has one line.
    player.Type("한").Type("#b\nc").Type("글😀");  // the emoji takes 2 UTF-16 units, but only 1 is left
    EXPECT_EQ(input.GetValue(), "한bc글");
    EXPECT_EQ(std::exchange(log, ""), "[한][한bc][한bc글]");
    // The first key puts the cursor before the last letter, and the second, with Shift, selects
    // the "c".
    player.Strike(Key::Left).Strike(Key::Left, true);
    compose("がっこう", 4);  // replaces the selection; only the first two letters fit
    EXPECT_EQ(input.GetValue(), "한bがっ글");
    compose("学校", 0);
    // Selections count UTF-8 bytes, unlike the character limit: the first letter takes 3 and "b"
    // takes 1, so a cursor at the start of the composition stands at 4.
    EXPECT_EQ(input.GetSelection(), std::pair(size_t(4), size_t(4)));
    player.Type("学校").Strike(Key::Backspace).Strike(Key::Backspace).Type("c");
    EXPECT_EQ(input.GetValue(), "한bc글");
    player.Strike(Key::End);
    log.clear();
    // Backspace removes the selected "c" as a whole and not the letter before it, so two changes
    // are logged here: the deletion and the new letter.
    player.Strike(Key::Left).Strike(Key::Left, true).Strike(Key::Backspace).Type("가");
    EXPECT_EQ(input.GetValue(), "한b가글");
    // The third argument stands for the command modifier: the key selects everything, and "x"
    // replaces it in one change.
    player.Strike(Key('a'), false, true).Type("x");
    EXPECT_EQ(std::exchange(log, ""), "[한b글][한b가글][x]");
    player.Strike(Key::Return);
    EXPECT_EQ(std::exchange(log, ""), "submit");
    EXPECT_FALSE(input.IsSelected());

    input.filter = TextFilter::Decimal;
    // The filter drops the letter and the second point and turns the full-width digit into an
    // ASCII one. The result has five characters, just what the limit allows.
    input.SetValue("-1a.5.２");
    EXPECT_EQ(input.GetValue(), "-1.52");
    input.SetValue("");
    EXPECT_EQ(label.GetText(), "이름을 입력하세요");

    player.Tap(input.GetNode());
    // A selected input keeps two nodes of its own below the label. Their number shows later
    // whether they were removed and made again.
    EXPECT_EQ(label.GetNode().GetChildren().size(), 2u);
    compose("７", 1);
    compose("７７", 2);
    compose("７", 1);
    // Ending the input this way keeps the composed digit. It becomes a plain "7" because the
    // filter applies to it as well.
    Touch::Feed({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
    Step();
    EXPECT_FALSE(Touch::WentDown(Key::Back));  // the Back key has ended the text input, and does nothing else
    EXPECT_FALSE(input.IsSelected());
    EXPECT_EQ(input.GetValue(), "7");
    player.Tap(input.GetNode());
    // Hiding a selected input has to clean up below the label, which is a separate node and stays
    // active.
    input.GetNode().SetActive(false);
    Step();
    EXPECT_TRUE(label.GetNode().GetChildren().empty());
    // Selecting an inactive input isn't lost: it takes effect on activation.
    input.Select(true);
    input.GetNode().SetActive(true);
    EXPECT_EQ(label.GetNode().GetChildren().size(), 2u);
    // The hook is static, so it would go on changing the text of inputs in later tests.
    UIInput::onCustomValidate = nullptr;
}

TEST_F(ControlsTest, PastedLinesFitIntoOne) {
    Label& label = Add<Label>("Text", {0, 0}, {300, 40});
    label.SetMaxLines(1);
    UIInput& input = AddTouchable<UIInput>("Input", {0, 0}, {300, 60});
    input.label = label;
    input.characterLimit = 12;
    Step();
    player.Tap(input.GetNode());
    const std::unique_ptr<Window> window = Window::Open({.title = "Test", .offscreen = true});
    ASSERT_TRUE(window);
    UIInput::window = window.get();
    UIInput::onCustomValidate = [](std::string text) { return std::erase(text, '#'), text; };
    // The limit of 12 applies after the seven "#" are removed; counted before, they would use up
    // most of it. The tab and the "\r\n" become one space each, which gives "one two three" with
    // 13 characters, and the last is cut off.
    window->SetClipboard("#######one\ttwo\r\nthree\r\n");
    player.Strike(Key('v'), false, true);
    EXPECT_EQ(input.GetValue(), "one two thre");
    // The input is deselected while the window still exists, and the static pointer is cleared
    // before `window` is destroyed at the end of the test.
    input.Select(false);
    UIInput::onCustomValidate = nullptr;
    UIInput::window = nullptr;
}

TEST_F(ControlsTest, TheCursorKeysKnowTheLinesOfATextField) {
    Label& label = Add<Label>("Text", {0, 0}, {100, 200});
    label.SetMaxLines(0);
    UIInput& input = AddTouchable<UIInput>("Input", {0, 0}, {300, 200});
    input.label = label;
    Step();
    player.Tap(input.GetNode());
    // Setting the value leaves the cursor at the end, in the last line, which is where the first
    // Home key starts.
    input.SetValue("여기는 여러 줄이 되는 글\n끝");
    const size_t second = size_t(label.GetPlainText().find('\n')) + 1;
    ASSERT_GT(label.GetLineCount(), 2);
    // `second` is the end of the selection that moves with the cursor, so its height tells which
    // line the cursor is in.
    const auto lineOf = [&] { return label.GetCursorPlace(input.GetSelection().second).y; };

    player.Strike(Key::Home);
    EXPECT_EQ(input.GetSelection().second, second);
    // With the command modifier, Home and End go to the ends of the whole text instead of the
    // line.
    player.Strike(Key::Home, false, true);
    EXPECT_EQ(input.GetSelection().second, 0u);
    const float first = lineOf();
    player.Strike(Key::End);  // moves the cursor to the end of the wrapped line, not of the paragraph
    EXPECT_GT(input.GetSelection().second, 0u);
    EXPECT_EQ(lineOf(), first);
    player.Strike(Key::End, true, true);
    EXPECT_EQ(input.GetSelection().second, input.GetValue().size());
}

TEST_F(ControlsTest, GridsAndTablesArrangeWhatIsShown) {
    Node& node = Add("Grid", {0, 0}, {10, 10}).GetNode();
    std::vector<Node*> children;
    // The names run from "e" down to "a" and the widths from 20 up to 60, so alphabetic order is
    // the reverse of the order of creation.
    for (int i = 0; i < 5; ++i)
        children.push_back(&Add(std::string(1, char('e' - i)).c_str(), {0, 0}, {20 + 10 * i, 20}, &node).GetNode());
    WidgetGrid& grid = node.Add<WidgetGrid>();
    grid.cellWidth = 100, grid.cellHeight = 50, grid.maxPerLine = 2;
    children[1]->SetActive(false);
    int told = 0;
    grid.onReposition.Add([&] { ++told; });
    // Requests only mark the grid; nothing is moved and no handler runs until a frame comes.
    grid.RepositionLater();
    grid.RepositionLater();
    EXPECT_EQ(told, 0);
    Step(2);
    const auto place = [&](int i) { return glm::vec2(children[size_t(i)]->GetLocalPosition()); };
    // The hidden child 1 takes no cell, so children 0, 2, 3 and 4 fill two lines of two, and child
    // 4 ends at (100, -50).
    EXPECT_EQ(place(2), glm::vec2(100, 0));
    EXPECT_EQ(place(4), glm::vec2(100, -50));
    grid.sorting = ChildOrder::Alphabetic;
    grid.pivot = Pivot::Center;
    grid.Reposition();
    // Child 4 is called "a" and now comes first. Centring two by two cells of 100 x 50 moves the
    // first from (0, 0) to (-50, 25).
    EXPECT_EQ(place(4), glm::vec2(-50, 25));

    // Removed at once, so that two arrangers don't compete for the same children.
    Node::DestroyNow(grid);
    children[1]->SetActive(true);
    WidgetTable& table = node.Add<WidgetTable>();
    table.columns = 2;
    table.padding = {5, 0};
    table.Reposition();
    EXPECT_EQ(place(0), glm::vec2(35, -10));  // each column is as wide as its widest child, here 60
    // The first column takes 60 + 2 * 5 = 70. The second is 50 wide inside its padding, so its
    // centre is 70 + 5 + 25 = 100.
    EXPECT_EQ(place(1), glm::vec2(100, -10));
    EXPECT_EQ(place(4), glm::vec2(35, -50));
}

TEST_F(ControlsTest, AScrollAreaFollowsTheFingerAndComesBack) {
    const Ref<Panel> list = AddPanel("List", 1);
    list->SetClipping(PanelClipping::Soft);
    list->SetBaseClipRegion({0, 0, 200, 200});
    // Ten rows of 50 make 500, and the first row's top edge meets the top of the visible area at
    // 100. With 200 visible, 300 are left to scroll.
    for (int i = 0; i < 10; ++i) AddTouchable<ScrollHandle>("Row", {0, 75 - 50 * i}, {200, 50}, &list->GetNode());
    ScrollArea& area = list->GetNode().Add<ScrollArea>();
    Step();
    EXPECT_EQ(area.GetPosition().y, 0);
    const glm::vec2 middle = TouchPlayer::PointOf(list->GetNode());
    player.Press(middle).MoveBy({0, 50}).MoveBy({0, 50}).Wait(0.5f).Release();
    EXPECT_NEAR(area.GetPosition().y, 100 / 300.0f, 0.02f);
    // Scrolling moves the panel's node and shifts the clip region by the opposite amount.
    EXPECT_EQ(list->GetFinalClipRegion().y + list->GetNode().GetLocalPosition().y, 0);  // the visible area stays put
    // From 100 down by 300 would lead to -200, well before the start. The list may be pulled there
    // while the finger holds it, and springs back to 0 after the release.
    player.Press(middle).MoveBy({0, -300}, 3).Wait(0.1f);
    EXPECT_GT(list->GetFinalClipRegion().y, 0);  // scrolled beyond the first row
    player.Release().Wait(2);
    EXPECT_NEAR(list->GetNode().GetLocalPosition().y, 0, 0.01f);
    area.SetPosition({0, 1});
    EXPECT_NEAR(list->GetNode().GetLocalPosition().y, 300, 0.01f);
}

TEST_F(ControlsTest, ABarFollowsTheContentOfItsScrollArea) {
    ScrollBar& bar = AddTouchable<ScrollBar>("Bar", {120, 0}, {10, 200});
    const Ref<Panel> list = AddPanel("List", 1);
    list->SetClipping(PanelClipping::Soft);
    list->SetBaseClipRegion({0, 0, 200, 200});
    // The list is inactive while the area is added, so the area already knows its bar when it
    // starts.
    list->GetNode().SetActive(false);
    list->GetNode().Add<ScrollArea>().verticalBar = bar;
    list->GetNode().SetActive(true);
    WidgetGrid& grid = Node::Create("Rows", &list->GetNode()).Add<WidgetGrid>();
    grid.maxPerLine = 1;
    grid.cellHeight = 50;
    Add("Row", {0, 0}, {200, 50}, &grid.GetNode());
    Step();
    EXPECT_EQ(bar.GetBarSize(), 1);
    for (int i = 0; i < 7; ++i) Add("Row", {0, 0}, {200, 50}, &grid.GetNode());
    grid.Reposition();
    // Eight rows of 50 make 400, of which 200 are visible. The grid's new arrangement reaches the
    // bar without another frame; with one row, everything fitted and the bar was full.
    EXPECT_EQ(bar.GetBarSize(), 0.5f);
    bar.SetValue(1);
    EXPECT_NEAR(list->GetNode().Get<ScrollArea>()->GetPosition().y, 1, 0.01f);
}

namespace {
struct Carried : DragItem {
    // Static, because the original and its copy are different objects that write to the same log,
    // and the copy is gone when the log is read.
    static inline std::string log;
    void OnClone(Node& source) override { log += "clone of " + source.name + " "; }
    void OnDragDropStart() override { DragItem::OnDragDropStart(), log += "start "; }
    void OnDragDropRelease(Node* surface) override {
        DragItem::OnDragDropRelease(surface), log += "release " + (surface ? surface->name : "nowhere") + " ";
    }
    // Tells whether the item is still listed as dragged at this point; "late end" would mean that
    // it was removed from the list too early.
    void OnDragDropEnd() override { log += GetDragged().size() == 1 ? "end " : "late end "; }
    Node* MakeDraggingClone(Node* parent, Node& source) override {
        Node& clone = Node::Create("Copy", parent);
        clone.Add<Carried>();
        return &clone;
    }
};
}  // namespace

TEST_F(ControlsTest, ThingsAreCarriedThemselvesOrAsACopy) {
    Carried& item = AddTouchable<Carried>("Seed", {-100, 0}, {80, 80});
    Node& pot = AddTouchable<TouchListener>("Pot", {150, 0}, {80, 80}).GetNode();
    Step();
    player.Press(item.GetNode()).MoveTo(pot, 5);
    EXPECT_NEAR(item.GetNode().GetLocalPosition().x, 150, 20);
    player.Release();
    EXPECT_EQ(std::exchange(Carried::log, ""), "start release Pot end ");
    EXPECT_TRUE(DragItem::GetDragged().empty());

    item.GetNode().SetLocalPosition({-100, 0, 0});
    item.cloneOnDrag = true;
    player.Press(item.GetNode()).MoveTo(pot, 5);
    EXPECT_EQ(item.GetNode().GetLocalPosition().x, -100);
    ASSERT_EQ(DragItem::GetDragged().size(), 1u);
    // Dropping it this way finds the surface below just as a lifted finger does. The real release
    // afterwards must add nothing, which the next check of an empty log confirms.
    DragItem::GetDragged()[0]->StopDragging();  // by the program, not by the finger
    EXPECT_EQ(std::exchange(Carried::log, ""), "clone of Seed start release Pot end ");
    player.Release();
    EXPECT_EQ(panel->GetNode().Find("Copy"), nullptr);

    item.startsBy = DragStart::Hold;
    item.holdSeconds = 0.3f;
    // The finger leaves before the 0.3 seconds are over, so no drag begins.
    player.Press(item.GetNode()).MoveTo(pot, 5).Release();
    EXPECT_EQ(Carried::log, "");
    player.Press(item.GetNode()).Wait(0.4f);
    EXPECT_EQ(std::exchange(Carried::log, ""), "clone of Seed start ");
    // The copy outlives its source here: the drag must end in order although the item it came from
    // is destroyed. Clearing the touches gives no surface, hence "nowhere".
    item.GetNode().Destroy();
    Touch::ClearTouches();
    EXPECT_EQ(std::exchange(Carried::log, ""), "release nowhere end ");
}

TEST_F(ControlsTest, ACopyThatFollowsTheFingertipIsThereWhereverItWasTaken) {
    DragItem& item = AddTouchable<DragItem>("Seed", {-100, 0}, {80, 120});
    item.GetNode().Add(*Type::ByName("FollowsFingertip"));
    item.cloneOnDrag = true;
    Add("Icon", {0, 0}, {40, 40}, &item.GetNode());
    Step();
    const glm::vec2 edge(30, 55);
    player.Press(TouchPlayer::PointOf(item.GetNode()) + edge).MoveBy({200, 100}, 5);
    const Node& copy = DragItem::GetDragged().at(0)->GetNode();
    // The finger starts at (-100, 0) + (30, 55) and moves by (200, 100), so it ends at (130, 155).
    // The copy's centre is there, without the offset at which the item was taken.
    EXPECT_LT(glm::distance(glm::vec2(copy.GetLocalPosition()), edge + glm::vec2(100, 100)), 0.1f);
    EXPECT_GT(copy.Find("Icon")->GetLocalPosition().y, 0) << "the finger hides it";
    player.Release();
}

TEST_F(ControlsTest, SpringsGoTheSameWayAtAnyFrameRate) {
    float once = Spring::Lerp(0.0f, 100, 10, 0.1f), often = 0;
    for (int i = 0; i < 10; ++i) often = Spring::Lerp(often, 100, 10, 0.01f);
    EXPECT_NEAR(once, often, 0.01f);
    // The spring works in steps of a millisecond: each covers 10 * 0.001 of the remaining way, so
    // 0.99 to the power of 100 is left after 0.1 seconds. This is what makes one long frame equal
    // ten short ones.
    EXPECT_NEAR(Spring::Factor(10, 0.1f), 1 - std::pow(0.99f, 100), 1e-4f);
    glm::vec3 velocity(10, 0, 0);
    // The velocity shrinks by the factor 0.991 per millisecond, and the way is its integral over
    // 16 of them, about 8.94. Dampen also changes `velocity` itself, to about 8.65.
    EXPECT_NEAR(Spring::Dampen(velocity, 9, 0.016f).x, 10 * (std::pow(0.991, 16) - 1) / std::log(0.991) * 0.06, 1e-3);
    EXPECT_NEAR(velocity.x, 10 * std::pow(0.991, 16), 1e-3);

    UIWidget& window = Add("Window", {0, 0}, {10, 10});
    int arrived = 0;
    SpringPosition::Begin(window.GetNode(), {100, 0, 0}, 10).onFinished.Add([&] { ++arrived; });
    Step(120);
    // The spring ends exactly on its target instead of creeping towards it, and reports that once.
    EXPECT_EQ(window.GetNode().GetLocalPosition().x, 100);
    EXPECT_EQ(arrived, 1);
}

TEST_F(ControlsTest, LayoutsAreWrittenByHand) {
    // "Buy" names "Hint" before it is defined, so paths can be resolved only once all objects
    // exist. The collider is given no size and takes that of the label.
    const Ref<Template> window = Template::Read("Shop", R"(
Panel
  Clipping Soft
  BaseClipRegion 0 0 400 300
object Buy
  position 10 20 0
  Label
    Width 200
    Height 60
    Pivot Left
    Color #ff8800
    Text "사기"
  FlatBoxCollider
  Button
    hover #ffffff
  ToggledObjects
    activate ../Hint
object Hint
  off
  UIWidget
    AnchorTo ../Buy
    AnchorOffsets 5 -5 0 0
  Slider
    numberOfSteps 4
    foreground .
)");
    ASSERT_TRUE(window);
    Node& shop = window->Copy(root.Get());
    Step();
    Label& label = *shop.Find("Buy")->Get<Label>();
    EXPECT_EQ(label.GetPivot(), Pivot::Left);
    EXPECT_EQ(label.GetText(), "사기");
    EXPECT_EQ(shop.Find("Buy")->Get<FlatBoxCollider>()->GetSize(), glm::vec2(200, 60));
    shop.Find("Hint")->SetActive(true);
    Node& copy = CopyNode(shop, root.Get());
    Step();
    // The anchors lie 5 inside both edges of the 200 wide label, which leaves 190. Their target
    // must be the copy's own "Buy", not the one in the shop it was copied from.
    EXPECT_EQ(copy.Find("Hint")->Get<UIWidget>()->GetWidth(), 190);
    EXPECT_EQ(copy.Find("Hint")->Get<UIWidget>()->left.target, copy.Find("Buy"));
}
