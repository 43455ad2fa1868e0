/*
 * Feeds valid, then damaged, texts to FeedMessage, and afterwards sends damaged frames to a
 * connected client. Full builds the valid texts from structs with all supported members filled,
 * and Spoiler derives the damaged ones from them. The last part needs an open connection, and ends
 * with a real request to show that the client still works.
 */
#include <random>

#include "engine/base/Log.h"
#include "generated/net/push.h"
#include "generated/net/session.h"
#include "MessageFuzz.h"
#include "StandInTest.h"

namespace {

// Damages valid texts at random, but in the same way in every run.
class Spoiler {
public:
    explicit Spoiler(std::vector<std::string> texts) : texts(std::move(texts)) {}

    std::string Next() {
        std::string text = texts[Below(texts.size())];
        // Applies one to three kinds of damage to a copy, so the source texts stay valid for later
        // calls.
        for (size_t times = 1 + Below(3); times > 0; --times) Spoil(text);
        return text;
    }

private:
    // The limit must be at least 1. With 0, limit - 1 would wrap around to the largest size_t.
    size_t Below(size_t limit) { return std::uniform_int_distribution<size_t>(0, limit - 1)(random); }

    void Spoil(std::string& text) {
        // An earlier cut at position 0 can leave nothing, and Below must not be called with 0.
        if (text.empty()) return;
        // Keeps the piece inside the text and at most 200 long. With 10 characters and from = 8,
        // Below(2) gives 0 or 1, so the length is 1 or 2.
        size_t from = Below(text.size()), length = Below(std::min<size_t>(text.size() - from, 200)) + 1;
        switch (Below(7)) {
            case 0:  // cut
                text.resize(from);
                break;
            case 1:  // a piece is missing
                text.erase(from, length);
                break;
            case 2:  // a piece is duplicated
                text.insert(Below(text.size()), text.substr(from, length));
                break;
            case 3:  // other characters
                for (size_t i = 0; i < 3; ++i) text[Below(text.size())] = char(Below(256));
                break;
            case 4: {  // one value in place of another
                constexpr std::string_view values[] = {"null", "-1",   "1e999", "99999999999999999999", "0.5",   "{}",
                                                       "[]",   "\"\"", "true",  "\"\\ud800\"",          "[[[]]]"};
                // The first colon after `from` may also stand inside a string. If there is none,
                // the text stays as it is.
                size_t colon = text.find(':', from);
                if (colon == std::string::npos) break;
                size_t end = text.find_first_of(",}]", colon);
                // In {"a":12,"b":3} the colon is at 4 and the end at 7, so 7 - 4 - 1 = 2
                // characters are replaced. If the old value is an object or a list, only its
                // beginning goes, and the brackets no longer match.
                text.replace(colon + 1, end == std::string::npos ? end : end - colon - 1,
                             values[Below(std::size(values))]);
                break;
            }
            case 5: {  // deeply nested
                const char bracket = Below(2) ? '[' : '{';
                std::string deep;
                // Opens up to 4999 levels and closes none, which tests the parser's limit on
                // recursion.
                for (size_t i = Below(5000); i > 0; --i) deep += bracket == '[' ? "[" : "{\"a\":";
                text.insert(from, deep);
                break;
            }
            case 6:  // too long
                text.insert(from, std::string(Below(100'000), '0' + char(Below(10))));
                break;
        }
    }

    std::vector<std::string> texts;
    std::mt19937 random{7};
};

template <class T>
std::string Full() {
    T record;
    FillEverything(TypeOf<T>(), &record);
    return JsonMapper::ToJson(record);
}

}  // namespace

TEST_F(StandInTest, NoTextFromOutsideBreaksTheGame) {
    LogReceiver quiet([](const LogLine&) {});
    std::vector<std::string> texts{Full<Login2Res>(), Full<Res_NimboSubInfo>(), Full<FriendInfosGsm>(),
                                   Full<GuestBookInfoGsm>(), Full<UserAchievementInfoGsm>()};
    // The undamaged texts go first, so that the handlers also see complete messages.
    for (const std::string& text : texts) FeedMessage(text);
    Spoiler spoiler(texts);
    for (int i = 0; i < 1000; ++i) FeedMessage(spoiler.Next());

    // Damaged frames that come through the socket do no harm. Requests still work afterwards.
    VtGameServer::ConnectGameServer(nullptr);
    ASSERT_TRUE(Until([] { return VtGameServer::IsOpen(); }));
    Spoiler frames(
        {R"(["push://v1/login/FriendInfosGsm",{},{"npcs":[{}]}])",
         R"(["velmora_game://v1/user/getEtcDatum",{"txNo":5},{"status":200,"desc":"","content":{"data":{}}}])"});
    for (int i = 0; i < 300; ++i) {
        server->SendText(frames.Next());
        // Runs a frame after each text, so the client can receive while more are being sent.
        Engine::Frame(0);
    }
    // If a frame isn't valid text, the connection ends. The first request may then be lost.
    bool isAnswered = false;
    for (int i = 0; i < 2 && !isAnswered; ++i) {
        VtNetwork::RequestNimbo(GetFoodInfosReq(), [&](Ref_CmdResult cmdResult, GetFoodInfosRes&) {
            isAnswered = cmdResult == Ref_CmdResult::SUCCESS;
            return eCommonResponse::PassThrough;
        });
        Settle(0.05f);
    }
    EXPECT_TRUE(isAnswered);
}
