/*
 * Checks which lines a host says to a visitor and how the player's own lines are stored.
 * SetVisitMessage takes the lines from the reply to a visit, and GetVisitMessage picks one of them
 * at random. SetGreetingMessage fills the player's own lines, either from a whole reply or one
 * place at a time.
 */
#include "game/GameTest.h"
#include "game/player/CDUser.h"
#include "game/social/profile/CDProfileGreeting.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "generated/net/social.h"

namespace {

using enum Type_FriendScriptType;

UserGreeting Lines(int32_t type, const char* first, const char* second, const char* third) {
    UserGreeting lines;
    lines.typeValue = type;
    lines.greeting1 = first;
    lines.greeting2 = second;
    lines.greeting3 = third;
    return lines;
}

VisitToOtherHomeRes HostWithLines(List<UserGreeting> greetings) {
    VisitToOtherHomeRes reply;
    reply.info.Make().profile.Make().greetingSetting = true;
    reply.greetings = std::move(greetings);
    return reply;
}

// Collects the different lines that the host says in 60 tries.
std::set<std::string> Said(const CDProfileGreeting& greeting, Type_FriendScriptType kind) {
    std::set<std::string> lines;
    // With three equally likely lines, the chance to miss a given one in 60 tries is (2/3)^60,
    // which is practically zero.
    for (int i = 0; i < 60; ++i) lines.insert(greeting.GetVisitMessage(kind));
    return lines;
}

}  // namespace

TEST_F(GameTest, AHostSaysTheirOwnLinesOrTheGames) {
    Start();
    CDProfileGreeting& greeting = *CDUser::Mine()->Greeting;
    greeting.SetVisitMessage(HostWithLines({Lines(1, "Hello!", "", "Hi!")}));
    EXPECT_EQ(Said(greeting, FSGETHEART), (std::set<std::string>{"Hello!", "Hi!"}));
    // The host has lines of their own, but none for this occasion, so they say nothing. The game's
    // lines don't fill the gap.
    EXPECT_EQ(Said(greeting, FSEATFOOD), std::set<std::string>{""});

    // The first reply has no host data at all, and the second allows greetings but has no list. In
    // both cases the game's three lines are used.
    for (const VisitToOtherHomeRes& silent : {VisitToOtherHomeRes(), HostWithLines(nullptr)}) {
        greeting.SetVisitMessage(silent);
        EXPECT_EQ(Said(greeting, FSGETHEART).size(), 3u);
        EXPECT_FALSE(Said(greeting, FSGETHEART).contains("Hello!"));
    }
}

TEST_F(GameTest, ThePlayersOwnLinesAreKeptByOccasionAndPlace) {
    Start();
    CDProfileGreeting& greeting = *CDUser::Mine()->Greeting;
    greeting.SetRandomMessage();
    EXPECT_NE(greeting.HeartMessage03(), "");
    EXPECT_NE(greeting.FoodMessage01(), greeting.FoodMessage02());

    GetGreetingsRes stored;
    // Type 9 matches none of the occasions checked here, and its lines must not turn up among the
    // others.
    stored.greetings = {Lines(2, "Eat!", "Eat more!", ""), Lines(9, "?", "?", "?")};
    ASSERT_TRUE(greeting.isNeedReqGreeting());
    greeting.SetGreetingMessage(stored);
    EXPECT_FALSE(greeting.isNeedReqGreeting());
    greeting.SetGreetingMessage(FSEATFOOD, "Enough!", 2);
    // Places run from 0 to 2. A write outside them is ignored, and a read outside them gives an
    // empty text.
    for (const int32_t outside : {-1, 3}) greeting.SetGreetingMessage(FSEATFOOD, "!", outside);
    EXPECT_EQ(greeting.FoodMessage01() + greeting.FoodMessage02() + greeting.FoodMessage03(), "Eat!Eat more!Enough!");
    EXPECT_EQ(greeting.GetGreetingMessage(FSSITCHAIR, 0) + greeting.GetGreetingMessage(FSGETHEART, 3), "");
}
