// The desktops' input methods report keys and texts in different orders. The game must get them as the player typed
// them.
#include <gtest/gtest.h>

#include "engine/gfx/InputMethod.h"

namespace {

using Kind = InputEvent::Kind;

class InputMethodTest : public testing::Test {
protected:
    // Runs report() as one frame's input. Returns the game's events: 'text', [unfinished text] and the numbers of keys.
    std::string Frame(const std::function<void()>& report) {
        events.clear();
        method.Begin(events);
        report();
        method.Finish();
        std::string told;
        for (const InputEvent& event : events) {
            if (event.kind == Kind::Text) told += "'" + event.text + "'";
            if (event.kind == Kind::Compose) told += "[" + event.text + "]";
            if (event.kind == Kind::KeyDown) told += std::to_string(int(event.key)) + " ";
        }
        return told;
    }
    void Offer(Key key, std::string text = "", bool shift = false) {
        method.OfferKey({.kind = Kind::KeyDown, .key = key, .shift = shift, .text = std::move(text)});
    }
    void PassOn(Key key) {
        Offer(key);
        method.ReleaseKey();
        events.push_back({.kind = Kind::KeyDown, .key = key});
    }

    std::vector<InputEvent> events;
    InputMethod method;
};

TEST_F(InputMethodTest, AKeyThatEndsASyllableComesBehindIt) {
    const auto write = [&] { EXPECT_EQ(Frame([&] { Offer(Key('r'), "r"), method.Compose("글", 1); }), "[글]"); };
    write();
    EXPECT_EQ(Frame([&] {
                  PassOn(Key::Space);
                  method.Commit(" ");
                  method.Commit("글");
                  method.Compose("", 0);
              }),
              "'글'32 ' '");
    // Some input methods remove the syllable from the screen before they commit it.
    write();
    EXPECT_EQ(Frame([&] {
                  PassOn(Key::Space);
                  method.Commit(" ");
                  method.Compose("", 0);
                  method.Commit("글");
                  method.Compose("", 0);
              }),
              "'글'32 ' '");
    // In a slow frame, all keys are reported before the input method's answers.
    write();
    EXPECT_EQ(Frame([&] {
                  PassOn(Key::Space), method.Commit(" ");
                  Offer(Key('r'), "r"), Offer(Key('k'), "k");
                  PassOn(Key::Space), method.Commit(" ");
                  Offer(Key('r'), "r");
                  method.Compose("", 0), method.Commit("글"), method.Compose("", 0);
                  method.Compose("ㄱ", 1), method.Compose("가", 1);
                  method.Compose("", 0), method.Commit("가"), method.Compose("", 0);
                  method.Compose("ㄱ", 1);
              }),
              "'글'32 ' '[ㄱ][가]'가'32 ' '[ㄱ]");
    method.Commit("ㄱ");
    // Even if the input method swallows the space key, the game gets a space after the syllable.
    write();
    EXPECT_EQ(Frame([&] {
                  Offer(Key::Space, " ");
                  method.Compose("", 0);
                  method.Commit("글");
                  method.Compose("", 0);
              }),
              "'글'32 ' '");
    EXPECT_EQ(Frame([&] { Offer(Key::Backspace); }), "8 ");
    // The game gets all keys in order, even if the input method swallows several in one slow frame.
    EXPECT_EQ(Frame([&] {
                  Offer(Key('1'), "1"), Offer(Key('r'), "r"), Offer(Key::Left), Offer(Key('r'), "r");
                  method.Compose("ㄱ", 1), method.Compose("", 0), method.Commit("ㄱ"), method.Compose("ㄱ", 1);
              }),
              "49 '1'[ㄱ]'ㄱ'65536 [ㄱ]");
    method.Commit("ㄱ");
    EXPECT_EQ(Frame([&] { Offer(Key::Space, " ", true); }), "");  // the key switches from Korean to English
}

TEST_F(InputMethodTest, KeysOfTheInputMethodAreNotForTheGame) {
    EXPECT_EQ(Frame([&] { Offer(Key::Backspace); }), "");  // Backspace only changes the input method's unfinished word
    Frame([&] { Offer(Key('r'), "r"), method.Compose("ㄱ", 1); });
    EXPECT_EQ(Frame([&] { Offer(Key::Backspace), method.Compose("", 0); }), "[]");
    EXPECT_EQ(Frame([&] { PassOn(Key::Space), method.Commit(" "), method.Leave(); }),
              "32 ' '");  // the deleted ㄱ doesn't return
    Frame([&] { Offer(Key('r'), "r"), method.Compose("글", 1); });
    EXPECT_EQ(Frame([&] { Offer(Key('k'), "k"), method.Commit("그"), method.Compose("라", 1); }), "'그'[라]");
    Frame([&] { method.Commit("라"); });
    EXPECT_EQ(Frame([&] { Offer(Key('1'), "1"), method.Compose("ㅎ", 1); }),
              "[ㅎ]");  // on some Korean keyboards, the 1 key types ㅎ
    Frame([&] { method.Commit("ㅎ"); });
    Frame([&] { method.Compose("がっこう", 4); });
    EXPECT_EQ(Frame([&] { Offer(Key::Space, " "), method.Compose("学校", 0); }), "[学校]");
    EXPECT_EQ(Frame([&] { Offer(Key::Return), method.Commit("学校"), method.Compose("", 0); }), "'学校'");
    EXPECT_EQ(Frame([&] { Offer(Key::Space, " "), method.Commit("　"); }), "'　'");
    EXPECT_EQ(Frame([&] { Offer(Key('1'), "1"); }), "");  // the input method answers in the next frame
    EXPECT_EQ(Frame([&] { method.Compose("１", 1); }), "[１]");
    EXPECT_EQ(Frame([&] { Offer(Key::Return); }), "");
}

TEST_F(InputMethodTest, AForgottenWordIsNotFinishedElsewhere) {
    Frame([&] { method.Compose("글", 1); });
    method.Forget();
    EXPECT_EQ(Frame([&] { method.Compose("", 0), method.Commit("글"), method.Compose("", 0); }), "");
    Frame([&] { method.Compose("글", 1); });
    method.Forget();
    EXPECT_EQ(Frame([&] { method.Compose("글", 1), method.Commit("글"); }), "[글]'글'");
    Frame([&] { method.Compose("がっこう", 4); });
    EXPECT_EQ(Frame([&] { method.Leave(), method.Compose("", 0); }), "'がっこう'");
}

}  // namespace
