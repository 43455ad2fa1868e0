/*
 * Tests how VtString finds texts by id, fills their placeholders and passes them to message boxes.
 * The fixture opens a small database first, and words in placeholders such as _UR take their
 * endings from its StringFormat rows. The player's name comes from Hooks::playerName, which the
 * placeholder test swaps between checks. Boxes turns each message box request into a short string
 * and answers it at once, so texts and answers can be compared without a window.
 */
#include "data/FakeMessageBoxes.h"
#include "data/text/VtString.h"
#include "GameTables.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"

using testing::ElementsAre;

namespace {

class Texts : public GameTables {
protected:
    void SetUp() override {
        // For particles, Param0_Kor follows a vowel and Param1_Kor a final consonant. For amounts,
        // Param0_Kor is for zero and above, Param1_Kor for negatives. The x of _NEW must not reach
        // a result.
        Open(R"(INSERT INTO StringFormat (Enum, String_ID, IsJongCheck, Param0_Kor, Param1_Kor) VALUES
                ('_UR', 1000, 1, '를', '을'), ('_EG', 1001, 1, '가', '이'), ('_PM', 1002, 0, '+{0}', '-{0}'),
                ('_ICDC', 1004, 0, '{0:#,0} 증가', '{0:#,0} 감소'), ('_NICK', 1006, 0, '', ''), ('plain', 1, 1, 'x', 'x'),
                ('_NEW', 1, 0, 'x', 'x');
            INSERT INTO GameString (String_ID, Name_Kor) VALUES (1010, '{0} 남음'), (1011, '{2}');
            INSERT INTO MessageBox (String_ID, Name_Kor) VALUES (7006, '기운');
            INSERT INTO UIString (String_ID, Name_Kor) VALUES (1, '{0}개'))");
    }
};

// Answers every message box immediately, and remembers what was shown.
struct Boxes final : FakeMessageBoxes {
    std::vector<std::string> shown;
    // Serves only as a non-null pointer that the tests compare. Nothing here reads through it.
    VtUIMessageBox* box = reinterpret_cast<VtUIMessageBox*>(this);

    VtUIMessageBox* Show(const ShownBox& wanted) override {
        const bool isCallers = wanted.source == Source::Caller;
        // A caller's own text is recorded without an id: id 7008 with two values gives "7008/2",
        // while the text "ok" gives "ok/0".
        shown.push_back((isCallers ? "" : std::to_string(wanted.id)) + wanted.text + "/" +
                        std::to_string(wanted.values.size()));
        // The answer arrives before Show returns, so the receiver has to take the box from its
        // argument.
        wanted.receive(box, Type_MessageBoxResult::Cancel);
        // For a caller's text, the id field holds the kind of box. Kind None returns null, which
        // is why Notice is expected to be false below.
        return isCallers && Type_MessageBoxKind(wanted.id) == Type_MessageBoxKind::None ? nullptr : box;
    }
    VtUIMessageBox* MsgBox(Type_MessageBoxKind kind, const std::string& text, bool ignoreBackButton,
                           const std::string& add, ReceiveFun receive, Values values) override {
        EXPECT_TRUE(ignoreBackButton && add.empty());
        return FakeMessageBoxes::MsgBox(kind, text, ignoreBackButton, add, receive, values);
    }
};

}  // namespace

TEST_F(Texts, PlaceholdersTakeParticlesAmountsAndNames) {
    // 사과 ends in a vowel and takes 를, 각 ends in a consonant and takes 을, and a final Latin letter
    // or digit takes no particle. _ICDC reads "-12,345" as a negative number, picks the 감소 form
    // and drops the sign. An index beyond the given values or an unclosed brace empties the whole
    // result, not just the placeholder.
    const struct {
        const char* text;
        Value value;
        const char* expected;
    } cases[] = {
        {"{0:_UR} 얻었다", "사과", "사과를 얻었다"},
        {"{0:_UR}", "각", "각을"},
        {"{0:_UR}", "말", "말을"},  // ㄹ counts like any other final consonant
        {"{0:_UR}", "Apple", "Apple"},
        {"{0:_UR}", "사과7", "사과7"},
        {"{0:_UR}", 7, "7"},
        {"{0:_UR} 얻었다", "", ""},  // empty, because a particle needs a text before it
        {"{0:_PM}", 5, "+5"},
        {"{0:_PM}", -5, "-5"},
        {"{0:_PM}", 0, "+0"},
        {"{0:_PM}", "-2.5", "-2.5"},
        {"{0:_PM}", "많이", "많이"},
        {"{0:_ICDC}", "-12,345", "12,345 감소"},
        {"{0:_NICK_EG} 왔다", 0, "초롱이 왔다"},
        {"{0:_NICK}님", nullptr, "님"},
        {"{0:_WRONG_UR}", "별", "별을"},  // unknown words are skipped
        {"{0:_NEW}", "별", "별"},
        {"{0:#,0.##} {{0}}", 1234.5, "1,234.5 {0}"},
        {"{0,4}|", 7, "   7|"},
        {"{0}", nullptr, ""},
        {"a {1}", "x", ""},
        {"a {0", "x", ""},
    };
    const HookOverride player(Hooks::playerName, [] { return "초롱"; });
    for (const auto& c : cases)
        EXPECT_EQ(VtString::GetWithFormat(c.text, c.value), c.expected) << c.text << " " << c.value.ToString();
    Hooks::playerName = [] { return "별"; };
    EXPECT_EQ(VtString::GetWithFormat("{0:_NICK_UR}", 1), "별을");
    Hooks::playerName = [] { return "Haru"; };
    // The name is filled in even though no value is passed.
    EXPECT_EQ(VtString::GetWithFormat("{0:_NICK_UR} 찾는다"), "Haru 찾는다");
}

TEST_F(Texts, EachKindOfIdHasATableOfItsOwn) {
    EXPECT_EQ(VtString::Get(Ref_GameString(1010), "3일"), "3일 남음");
    // Without values the text stays unformatted, so its placeholder survives.
    EXPECT_EQ(VtString::Get(Ref_GameString(1010)), "{0} 남음");
    EXPECT_EQ(VtString::Get(Ref_UIString(1)), "{0}개");
    EXPECT_EQ(VtString::Get(Ref_MessageBox::NotEnough_Energy), "기운");
    // Id 1010 exists in GameString but not for Ref_CmdResult, so the result is None. Row 1011
    // exists, but its {2} has no match among one value, so the result is empty without being None.
    const Text missing = VtString::Get(Ref_CmdResult(1010), 1), broken = VtString::Get(Ref_GameString(1011), 1);
    EXPECT_TRUE(missing.IsNone());
    EXPECT_TRUE(broken.empty() && !broken.IsNone());
    EXPECT_EQ(VtString::GetFilled(Ref_GameString(1010), std::array{Value(5)}), "5 남음");

    EXPECT_EQ(VtString::GetWithFormat("a{0}b{5}c"), "abc");
    EXPECT_EQ(VtString::GetWithFormat("{6}"), "");
    EXPECT_EQ(VtString::GetAppendsString(List<Text>{"a", "", "b"}), "ab");
    EXPECT_EQ(VtString::GetAppendsString(List<Text>()), "");
}

TEST_F(Texts, FormatterWaitsForItsRows) {
    // The fixture has already opened the tables, so they must go first. The same call then runs in
    // three states, and the early fallbacks must not be remembered, or the last check would fail.
    Reset();
    EXPECT_EQ(VtString::GetWithFormat("{0:_UR}", "사과"), "사과");  // no database yet
    VtGameDataMgr::m_IsDBCLoadComplete = true;
    EXPECT_EQ(VtString::GetWithFormat("{0:_UR}", "사과"), "사과");  // loading has begun, but no table has been read
    SetUp();
    EXPECT_EQ(VtString::GetWithFormat("{0:_UR}", "사과"), "사과를");
}

TEST_F(Texts, MessageBoxesShowTheirTextAndPassOnTheAnswer) {
    EXPECT_FALSE(VtString::MsgBox(Ref_MessageBox::NotEnough_Gold));
    Boxes boxes;
    std::vector<Type_MessageBoxResult> answers;
    const VtString::ReceiveFun receive = [&](VtUIMessageBox* box, Type_MessageBoxResult answer) {
        EXPECT_EQ(box, boxes.box);
        answers.push_back(answer);
    };
    EXPECT_EQ(VtString::MsgBox(Ref_MessageBox(7008), receive, 1, "x"), boxes.box);
    EXPECT_EQ(VtString::MsgBoxAddString(Ref_FreeBundleString(100), " (5)", receive), boxes.box);
    EXPECT_TRUE(VtString::MsgBoxOkCancel("{0}?", receive, 1));
    EXPECT_FALSE(VtString::Notice("ok"));
    EXPECT_EQ(VtString::MsgBox(Ref_FreeBundleString(101), receive), boxes.box);
    VtString::MsgBoxOk(VtString::Get(Ref_MessageBox::NotEnough_Energy, 3));
    EXPECT_THAT(boxes.shown, ElementsAre("7008/2", "100 (5)/0", "{0}?/1", "ok/0", "101/0", "기운/0"));
    // Four of the six calls pass the receiver. Notice and MsgBoxOk don't.
    EXPECT_EQ(answers, std::vector(4, Type_MessageBoxResult::Cancel));
}
