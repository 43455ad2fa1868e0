/*
 * Checks how labels turn text into lines, sizes and letter quads, and how cursors and the
 * typewriter address those letters. Most tests make labels through AddLabel with a font size of 20
 * and one overflow mode, then read the layout straight from the getters. Where the mesh or the
 * font texture matters, a frame runs first, because the drawn geometry is made there. Each letter
 * has four corners in the mesh, which the index arithmetic of several tests relies on.
 */
#include "engine/ui/Label.h"
#include "engine/ui/UiScreen.h"

namespace {

class LabelTest : public UiScreen {
protected:
    Label& AddLabel(std::string text, glm::ivec2 size, LabelOverflow overflow) {
        Label& label = Add<Label>("Label", {0, 0}, size);
        label.SetFontSize(20);
        label.SetOverflow(overflow);
        label.SetText(std::move(text));
        return label;
    }
    void SetUp() override {
        UiScreen::SetUp();
        // A fatal failure here keeps the test's body from running, so the tests can use the
        // default font without checking for it.
        ASSERT_TRUE(Font::Default()) << "./setup installs the fonts";
    }
};

}  // namespace

TEST_F(LabelTest, MarkupChangesTheStyleAndTakesNoSpace) {
    struct Case {
        const char *text, *plain;
    };
    // Six or eight hex digits set a colour, and "[-]" ends it, even when none was begun. Brackets
    // around anything unknown are ordinary text, as is a bracket directly before a mark.
    for (const Case& expected :
         {Case{"[2634BC]12[-]개", "12개"}, Case{"[2634bc80][c]a[/c][-]", "a"}, Case{"[b]x[/b]", "x"},
          Case{"[hello] [12] [", "[hello] [12] ["}, Case{"[-]a", "a"}, Case{"[[FFFFFF]", "["}, Case{"", ""}}) {
        Label& label = AddLabel(expected.text, {100, 100}, LabelOverflow::ResizeFreely);
        EXPECT_EQ(label.GetPlainText(), expected.plain);
        Label& plain = AddLabel(expected.plain, {100, 100}, LabelOverflow::ResizeFreely);
        EXPECT_EQ(label.GetWidth(), plain.GetWidth()) << expected.text;
        // With marks off the same label shows its source text, so switching has to compute the
        // plain text anew.
        label.SetMarks(false);
        EXPECT_EQ(label.GetPlainText(), expected.text);
    }

    Label& label = AddLabel("a[2634BC]b[FF0000]c[-]d[-]e", {100, 100}, LabelOverflow::ResizeFreely);
    Step();
    const std::vector<Color32>& colors = label.GetDraw()->GetMesh()->colors;
    std::vector<int> reds;
    // Takes the red value of the first corner of each of the five letters, whose 5 * 4 corners
    // stand at the end of the mesh. Colours nest: after the inner "[-]", "d" returns to 0x26, and
    // after the outer one "e" is back at the label's 255.
    for (size_t i = colors.size() - 20; i < colors.size(); i += 4) reds.push_back(colors[i].r);
    EXPECT_EQ(reds, (std::vector{255, 0x26, 255, 0x26, 255}));
}

TEST_F(LabelTest, NoLetterIsMissingInTheFrameThatFillsTheTexture) {
    Label& label = AddLabel("가나다라마바사", {2000, 100}, LabelOverflow::ResizeFreely);
    const Ref<Texture> texture = Font::GetTexture();
    const int width = texture->GetWidth();
    for (int size = 200; size < 240; ++size) {  // the texture has room for about fifteen of these sizes
        label.SetFontSize(size);
        Step();
        ASSERT_TRUE(label.GetDraw()) << size;
        const std::vector<glm::vec2>& corners = label.GetDraw()->GetMesh()->uvs;
        ASSERT_EQ(corners.size(), 7u * 4) << size;
        for (size_t i = 0; i < corners.size(); i += 4) {
            // Both coordinates are scaled by the width and rows are `width` bytes apart, so this
            // expects a square texture with one byte per pixel. Adding 0.5 rounds to the nearest
            // pixel.
            const glm::ivec2 from(glm::min(corners[i], corners[i + 2]) * float(width) + 0.5f);
            const glm::ivec2 to(glm::max(corners[i], corners[i + 2]) * float(width) + 0.5f);
            const uint8_t* middle = texture->GetBytes(0).data() + (from.y + to.y) / 2 * width;
            // One covered pixel in the middle row proves that the letter is in the texture at the
            // place its quad refers to. A quad left over from before the texture was refilled
            // could point to an empty place.
            EXPECT_GT(*std::max_element(middle + from.x, middle + to.x), 0) << size;
        }
    }
}

TEST_F(LabelTest, TheDotsAfterALongWordStayTogether) {
    Label& label = AddLabel("Donaudampfschifffahrt...", {100, 100}, LabelOverflow::ResizeFreely);
    for (int width = 60; width < 260; ++width) {
        label.SetMaxWidth(width);
        // A line that begins with a dot would mean that the dots were torn from the word or from
        // each other. Trying every width from 60 to 259 moves the break across all these places.
        for (const std::string& line : label.GetLines()) EXPECT_NE(line[0], '.') << width;
        EXPECT_LE(label.GetWidth(), width);
    }
}

TEST_F(LabelTest, TheOverflowDecidesAboutSizeAndLines) {
    const char* text = "오늘의 농장 소식 당근이 자랐어요";
    Label& shrinks = AddLabel(text, {120, 24}, LabelOverflow::ShrinkContent);
    EXPECT_LT(shrinks.GetShownFontSize(), 20);
    EXPECT_LE(shrinks.GetTextSize().x, 120.5f);
    // Shrinking changes the letters and leaves the widget's size alone.
    EXPECT_EQ(shrinks.GetSize(), glm::ivec2(120, 24));

    Label& poem = AddLabel("a\nb\nc\nd", {120, 60}, LabelOverflow::ShrinkContent);
    poem.SetMaxLines(2);
    // Past the line limit, line breaks become spaces, so no text is lost. The joined line is short
    // enough to need no smaller letters.
    EXPECT_EQ(poem.GetLines(), (std::vector<std::string>{"a", "b c d"}));
    EXPECT_EQ(poem.GetShownFontSize(), 20);
    poem.SetMaxLines(3);
    EXPECT_EQ(poem.GetLineCount(), 3);

    Label& clamps = AddLabel(text, {120, 24}, LabelOverflow::ClampContent);
    EXPECT_EQ(clamps.GetShownFontSize(), 20);
    // Clamping keeps the font size, and a height of 24 has room for a single line.
    EXPECT_EQ(clamps.GetLineCount(), 1);

    Label& free = AddLabel(text, {10, 10}, LabelOverflow::ResizeFreely);
    EXPECT_EQ(free.GetLineCount(), 1);
    EXPECT_GT(free.GetWidth(), 200);
    free.SetText(std::string(text) + "\n\nB");
    // An empty line between two breaks is kept as a line of its own.
    EXPECT_EQ(free.GetLines(), (std::vector<std::string>{text, "", "B"}));

    Label& grows = AddLabel(text, {120, 10}, LabelOverflow::ResizeHeight);
    EXPECT_EQ(grows.GetWidth(), 120);
    const int height = grows.GetHeight(), count = grows.GetLineCount();
    EXPECT_GT(count, 1);
    // The tolerance of 1 allows for rounding the height to a whole number.
    EXPECT_NEAR(float(height), Font::Default()->GetLineHeight(20) * float(count), 1);
    for (const std::string& line : grows.GetLines())
        EXPECT_NE(std::string(text).find(line), std::string::npos);  // each line is an unchanged part of the text
    grows.SetMaxLines(1);
    EXPECT_EQ(grows.GetLineCount(), 1);
    // 0 lifts the limit again, so the single line that follows is due to the width of 1000 alone.
    grows.SetMaxLines(0);
    grows.SetWidth(1000);
    EXPECT_EQ(grows.GetLineCount(), 1);
}

TEST_F(LabelTest, AnEndlessNameTakesLittleMemory) {
    // About a million letters go in, and the label itself cuts its stored text, so neither the
    // layout nor the mesh has to cope with them.
    const Label& label = AddLabel(std::string(1 << 20, 'a'), {100, 100}, LabelOverflow::ShrinkContent);
    Step();
    EXPECT_LE(label.GetText().size(), 10'000u);
}

TEST_F(LabelTest, LinesBreakWhereReadersExpectIt) {
    struct Case {
        const char* text;
        int width;
        std::vector<std::string> lines;
    };
    for (const Case& expected :
         {Case{"散歩に行きましょう。",
               62,
               {"散歩に", "行きま", "しょ", "う。"}},  // a line never begins with a small kana or a full stop
          Case{"ラベンダーのワンピース", 180, {"ラベンダーの", "ワンピース"}},
          Case{"さえぎるためでなく、もたれるためにある。", 350, {"さえぎるためでなく、", "もたれるためにある。"}},
          Case{"これは運にはさしていない", 180, {"これは運には", "さしていない"}},      // two particles stay together
          Case{"読まない。はがき来た。", 115, {"読まない。", "はがき来た。"}},          // this は isn't a particle
          Case{"星空のじゃがいもの種", 170, {"星空の", "じゃがいもの種"}},              // the last letter isn't alone
          Case{"目録の一ページ目です。", 190, {"目録の", "一ページ目です。"}},          // "desu" isn't split
          Case{"手紙を受け取ってください。", 190, {"手紙を", "受け取ってください。"}},  // no verb phrase is split
          Case{"aaaaaaaaaaaaaaaa", 60, {}}, Case{"the end", 60, {"the", "end"}},
          Case{"a carrot looked at me", 190, {"a carrot", "looked at me"}},  // no word is alone on the last line
          Case{"It fell. Is it gone?", 150, {"It fell.", "Is it gone?"}},    // breaks between sentences
          Case{"It is gone. Try again? (1)", 205, {"It is gone.", "Try again? (1)"}},
          Case{"落ちました。もう一度試しますか？", 230, {"落ちました。", "もう一度試しますか？"}},
          Case{"Oh! A carrot looks at me",
               220,
               {"Oh! A carrot", "looks at me"}}}) {  // no break after "Oh!", because it is so short
        Label& label = AddLabel(expected.text, {expected.width, 10}, LabelOverflow::ResizeHeight);
        // An empty list stands for a word whose exact breaks don't matter; the number of lines and
        // the width are still checked.
        if (!expected.lines.empty()) EXPECT_EQ(label.GetLines(), expected.lines);
        EXPECT_GT(label.GetLineCount(), 1);  // a word that is too long is split
        EXPECT_LE(label.GetTextSize().x, float(expected.width) + 0.5f);
    }

    // With a pivot at the top, the last line of left-aligned text may be a single word. With a pivot at half the
    // label's height, the lines get similar lengths to avoid this.
    const auto linesAtLeft = [this](Pivot pivot) {
        Label& label = AddLabel("a carrot looked at me", {190, 60}, LabelOverflow::ShrinkContent);
        label.SetPivot(pivot);
        label.SetAlignment(LabelAlignment::Left);
        return label.GetLines();
    };
    EXPECT_EQ(linesAtLeft(Pivot::Center), (std::vector<std::string>{"a carrot", "looked at me"}));
    EXPECT_EQ(linesAtLeft(Pivot::Top), (std::vector<std::string>{"a carrot looked at", "me"}));

    // A long Korean word is split if its letters would otherwise be too small to read. Latin words may get smaller.
    EXPECT_EQ(AddLabel("민들레꽃밭이야기", {115, 60}, LabelOverflow::ShrinkContent).GetLineCount(), 2);
    EXPECT_EQ(AddLabel("wisteriawisteria", {120, 60}, LabelOverflow::ShrinkContent).GetLineCount(), 1);

    // Phrases aren't split if one more line fits.
    const char* story = "帽子はクローゼットに入れました。かぶってみて！手紙が、遠くからでも持ち主を見つけます。";
    // Rounded up, so that a height of three or four steps really holds that many lines at full
    // size.
    const int step = int(std::ceil(Font::Default()->GetLineHeight(20)));
    EXPECT_EQ(AddLabel(story, {289, 3 * step}, LabelOverflow::ShrinkContent).GetLineCount(), 3);
    EXPECT_EQ(AddLabel(story, {289, 4 * step}, LabelOverflow::ShrinkContent).GetLines(),
              (std::vector<std::string>{"帽子はクローゼットに", "入れました。かぶってみて！",
                                        "手紙が、遠くからでも持ち主を", "見つけます。"}));
}

TEST_F(LabelTest, ALabelThatWasHiddenWhileTheScreenGrewIsSharp) {
    const Label& label = AddLabel("가", {40, 40}, LabelOverflow::ShrinkContent);
    // The width of the letter in texture coordinates serves as a measure of its resolution.
    // Corners 0 and 2 lie opposite each other.
    const auto widthInTexture = [&label] {
        const std::vector<glm::vec2>& corners = label.GetDraw()->GetMesh()->uvs;
        return std::abs(corners.at(2).x - corners.at(0).x);
    };
    Step();
    const float before = widthInTexture();
    label.GetNode().SetActive(false);
    // The label is inactive when the size changes, so it can't react then and has to compare the
    // scale when it is shown again.
    Screen::SetSize({1440, 2560});
    Step();
    label.GetNode().SetActive(true);
    Step();
    // A factor of 1.5 instead of 2 leaves room for rounding and margins around the letter.
    EXPECT_GT(widthInTexture(), before * 1.5f);
}

TEST_F(LabelTest, CursorsStandBetweenLetters) {
    Label& label = AddLabel("ab\n가나", {200, 100}, LabelOverflow::ResizeFreely);
    // Positions are UTF-8 bytes: "a", "b" and the break take one each, the Korean letters three
    // each, and 9 is the end. Every value is thus a letter boundary.
    for (const size_t at : {0u, 1u, 2u, 3u, 6u, 9u}) {
        const Rect place = label.GetCursorPlace(at);
        // Looks slightly right of the cursor and above its lower edge, so the point lies inside
        // the line and nearest to the same boundary.
        EXPECT_EQ(label.FindCharacter({place.x + 0.1f, place.y + 5}), at);
    }
    EXPECT_GT(label.GetCursorPlace(1).y, label.GetCursorPlace(3).y);
    // The range covers "b", the break and the first Korean letter. It gives one rectangle per line
    // it touches, hence two.
    EXPECT_EQ(label.GetRangePlaces(1, 6).size(), 2u);
}

TEST_F(LabelTest, TheTypewriterWritesLetterByLetter) {
    Label& label = AddLabel("안녕하세요", {200, 40}, LabelOverflow::ShrinkContent);
    Typewriter& writer = label.GetNode().Add<Typewriter>();
    writer.charactersPerSecond = 10;
    int finished = 0;
    writer.finished.Add([&] { ++finished; });
    Engine::Frame(0.25f);
    // 0.25 seconds at 10 letters per second are 2.5, and only whole letters appear. The hidden
    // ones are left out of the mesh, so it has 2 * 4 corners.
    EXPECT_EQ(label.GetShownCharacters(), 2);
    EXPECT_EQ(label.GetDraw()->GetMesh()->vertices.size(), 8u);
    Engine::Frame(0.5f);
    EXPECT_EQ(finished, 1);
    // After 0.75 seconds all five letters are due. The limit is then removed rather than set to 5,
    // so a longer text set later wouldn't be cut.
    EXPECT_EQ(label.GetShownCharacters(), std::nullopt);
    writer.Restart();
    Engine::Frame(0.15f);
    EXPECT_EQ(label.GetShownCharacters(), 1);
    writer.Finish();
    // Finishing early counts as finishing: the handlers run just as they do when the time is up.
    EXPECT_EQ(finished, 2);
}
