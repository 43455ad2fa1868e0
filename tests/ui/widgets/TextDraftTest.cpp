/*
 * Tests a draft that sits between an input field and the code that sends its text. Open() binds
 * the draft to the field under a purpose and a limit, GetReady() hands out text worth sending, and
 * Finish() reports that it has arrived. The draft reads the field itself, so the tests type with
 * SetValue().
 */
#include <gmock/gmock.h>

#include "engine/ui/UIInput.h"
#include "engine/ui/UiScreen.h"
#include "ui/widgets/TextDraft.h"

namespace {

struct TextDraftTest : UiScreen {
    void SetUp() override {
        UiScreen::SetUp();
        input = Add("Field", {0, 0}, {300, 60}).GetNode().Add<UIInput>();
        input->label = Add<Label>("Text", {0, 0}, {280, 60}, &input->GetNode());
        input->label->SetMaxLines(0);
        input->SetPlaceholder("Say something");
    }
    Ref<UIInput> input;
    TextDraft draft;
};

TEST_F(TextDraftTest, CountsAsDevicesDoAndTakesNeitherHintNorBlanksForWords) {
    draft.Open(input.Get(), {.limit = 5});
    const struct {
        const char *typed, *text;
        int32_t left;
        bool isReady;
    } cases[] = {{"", "", 5, false},
                 {" \n\u3000", " \n\u3000", 2, false},
                 {"가나", "가나", 3, true},
                 {"a🌱🌱", "a🌱🌱", 0, true},
                 {"ab🌱🌱", "ab🌱", 1, true}};  // each plant needs 2 UTF-16 units, and only 1 is left
    for (const auto& c : cases) {
        input->SetValue(c.typed);
        EXPECT_EQ(draft.GetText(), c.text);
        EXPECT_EQ(draft.CountLeft(), c.left) << c.typed;
        EXPECT_EQ(draft.GetReady().has_value(), c.isReady) << c.typed;
    }
}

TEST_F(TextDraftTest, LineBreaksBecomeBlanksUnderTheCursor) {
    draft.Open(input.Get(), {.limit = 20, .oneParagraph = true});
    input->SetValue("one\ntwo");
    // One blank replaces one line break, so position 4, before "two", stays right.
    input->SetSelection(4, 4);
    draft.OnChange();
    EXPECT_EQ(draft.GetText(), "one two");
    EXPECT_EQ(input->GetSelection(), std::pair(size_t(4), size_t(4)));
}

TEST_F(TextDraftTest, KeepsTheWordsUntilTheyAreTaken) {
    const auto open = [&](const char* purpose) { draft.Open(input.Get(), {.purpose = purpose, .limit = 20}); };
    open("Yuri");
    input->SetValue("Hello");
    EXPECT_TRUE(draft.IsChanged());
    EXPECT_EQ(draft.GetReady(), "Hello");
    open("Yuri");  // opened again after the server has refused the words
    EXPECT_EQ(draft.GetText(), "Hello");

    // Remembers "Hello" as sent. Finish() empties the field only if it still holds the sent text,
    // so the longer text survives the first Finish() and goes with the second.
    EXPECT_EQ(draft.GetReady(), "Hello");
    input->SetValue("Hello again");  // typed while the first words are on their way
    draft.Finish();
    EXPECT_EQ(draft.GetText(), "Hello again");
    EXPECT_EQ(draft.GetReady(), "Hello again");
    draft.Finish();
    EXPECT_EQ(draft.GetText(), "");

    input->SetValue("For Yuri only");
    // Another purpose must not inherit the words meant for Yuri.
    open("Mira");
    EXPECT_EQ(draft.GetText(), "");
}

TEST_F(TextDraftTest, ATextThatIsOnlyLookedAtIsNotChanged) {
    // Cutting the initial text to 6 units doesn't count as a change.
    draft.Open(input.Get(), {.initial = "A long old name", .limit = 6});
    EXPECT_EQ(draft.GetText(), "A long");
    EXPECT_FALSE(draft.IsChanged());
    input->SetValue("New");
    EXPECT_TRUE(draft.IsChanged());
}

}  // namespace
