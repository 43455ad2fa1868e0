// What a player's avatar says to visitors: three lines to those who take a heart, and three to those who eat.
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/Greetings.h"
#include "standin/game/player/PlayerState.h"

DESCRIBE(GreetingRecord, void, FIELD(greetings))

namespace {

constexpr size_t longestGreeting = 30;

bool IsKind(int32_t kind) {
    return kind == int32_t(UserGreeting::GreetingType::HEART) || kind == int32_t(UserGreeting::GreetingType::EAT);
}
// Checks a line. An empty one is allowed, since the game leaves it out.
void RequireLine(const Text& line) {
    if (!line.empty()) RequireText(line, longestGreeting);
}
void RequireMine(const Visit& visit, const Text& playerId) { Require(playerId == visit.player.playerId); }

GetGreetingsRes GetGreetings(Visit& visit, const GetGreetingsReq& req) {
    RequireMine(visit, req.playerId);
    GetGreetingsRes res;
    res.greetings = ListGreetings(visit.player);
    return res;
}

SetGreetingsRes SetGreetings(Visit& visit, const SetGreetingsReq& req) {
    RequireMine(visit, req.playerId);
    List<UserGreeting> greetings;
    for (const UserGreeting& greeting : req.greetings) {
        Require(IsKind(greeting.typeValue) &&
                std::ranges::count(greetings, greeting.typeValue, &UserGreeting::typeValue) == 0);
        for (const Text& line : {greeting.greeting1, greeting.greeting2, greeting.greeting3}) RequireLine(line);
        greetings.push_back(greeting);
    }
    Require(!greetings.empty());
    InfoOf(visit).profile.Make().greetingSetting = true;
    visit.player.Own<GreetingRecord>().greetings = greetings;
    Note(visit, Ref_StepType::CHANGE_GREETING);
    return {};
}

// Stores one line of a greeting. Lines are counted from 1.
SetGreetingRes SetGreeting(Visit& visit, const SetGreetingReq& req) {
    RequireMine(visit, req.playerId);
    Require(IsKind(req.greetingType) && req.index >= 1 && req.index <= 3);
    RequireLine(req.greeting);
    InfoOf(visit).profile.Make().greetingSetting = true;
    List<UserGreeting>& greetings = visit.player.Own<GreetingRecord>().greetings;
    auto found = std::ranges::find(greetings, req.greetingType, &UserGreeting::typeValue);
    if (found == greetings.end()) {
        greetings.emplace_back().typeValue = req.greetingType;
        found = greetings.end() - 1;
    }
    Text UserGreeting::* const lines[] = {&UserGreeting::greeting1, &UserGreeting::greeting2, &UserGreeting::greeting3};
    (*found).*lines[req.index - 1] = req.greeting;
    Note(visit, Ref_StepType::CHANGE_GREETING);
    return {};
}

const Rules rules{GetGreetings, SetGreetings, SetGreeting};

}  // namespace

List<UserGreeting> ListGreetings(const PlayerState& player) {
    const List<UserGreeting>& greetings = player.Own<GreetingRecord>().greetings;
    return greetings.IsNone() ? List<UserGreeting>::Empty() : greetings;
}
