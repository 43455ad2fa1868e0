// The greetings of a player's avatar: three lines for visitors who take a heart, and three for visitors who eat.
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/Greetings.h"
#include "standin/game/player/PlayerState.h"

// Lets players read and change their own greetings, which are kept in a GreetingRecord with at
// most one entry per kind. SetGreetings replaces the whole list, while SetGreeting changes a
// single line; both check their input before storing it and then set greetingSetting in the
// profile. ListGreetings reads the same record, for GetGreetings and for callers elsewhere.
DESCRIBE(GreetingRecord, void, FIELD(greetings))

namespace {

constexpr size_t longestGreeting = 30;

bool IsKind(int32_t kind) {
    return kind == int32_t(UserGreeting::GreetingType::HEART) || kind == int32_t(UserGreeting::GreetingType::EAT);
}
// Refuses a line with a banned word or too many letters. An empty line is allowed.
void RequireLine(const Text& line) {
    if (!line.empty()) RequireText(line, longestGreeting);
}
// Requests name a player, but only the sender's own id is accepted.
void RequireMine(const RequestContext& context, const Text& playerId) { Require(playerId == context.player.playerId); }

GetGreetingsRes GetGreetings(RequestContext& context, const GetGreetingsReq& req) {
    RequireMine(context, req.playerId);
    GetGreetingsRes res;
    res.greetings = ListGreetings(context.player);
    return res;
}

SetGreetingsRes SetGreetings(RequestContext& context, const SetGreetingsReq& req) {
    RequireMine(context, req.playerId);
    // Collected separately first, so an invalid second greeting doesn't leave the first one
    // stored.
    List<UserGreeting> greetings;
    for (const UserGreeting& greeting : req.greetings) {
        // Each kind may occur once. SetGreeting depends on this, since it changes the first entry
        // it finds.
        Require(IsKind(greeting.typeValue) &&
                std::ranges::count(greetings, greeting.typeValue, &UserGreeting::typeValue) == 0);
        for (const Text& line : {greeting.greeting1, greeting.greeting2, greeting.greeting3}) RequireLine(line);
        greetings.push_back(greeting);
    }
    Require(!greetings.empty());
    InfoOf(context).profile.Make().greetingSetting = true;
    // Replaces everything: a request with only a HEART greeting removes a stored EAT greeting.
    context.player.Own<GreetingRecord>().greetings = greetings;
    Note(context, Ref_StepType::CHANGE_GREETING);
    return {};
}

// Stores one line of a greeting. Lines are counted from 1.
SetGreetingRes SetGreeting(RequestContext& context, const SetGreetingReq& req) {
    RequireMine(context, req.playerId);
    Require(IsKind(req.greetingType) && req.index >= 1 && req.index <= 3);
    RequireLine(req.greeting);
    InfoOf(context).profile.Make().greetingSetting = true;
    List<UserGreeting>& greetings = context.player.Own<GreetingRecord>().greetings;
    auto found = std::ranges::find(greetings, req.greetingType, &UserGreeting::typeValue);
    // The first line of a kind creates its entry, and the other two lines start out empty.
    if (found == greetings.end()) {
        greetings.emplace_back().typeValue = req.greetingType;
        // Adding an entry can move the list in memory, so the old iterator must not be used any
        // more.
        found = greetings.end() - 1;
    }
    // Turns the index into a member: index 1 picks lines[0], which is greeting1. The range check
    // above keeps the index within the three entries.
    Text UserGreeting::* const lines[] = {&UserGreeting::greeting1, &UserGreeting::greeting2, &UserGreeting::greeting3};
    (*found).*lines[req.index - 1] = req.greeting;
    Note(context, Ref_StepType::CHANGE_GREETING);
    return {};
}

const Rules rules{GetGreetings, SetGreetings, SetGreeting};

}  // namespace

List<UserGreeting> ListGreetings(const PlayerState& player) {
    const List<UserGreeting>& greetings = player.Own<GreetingRecord>().greetings;
    // A player who never set a greeting has no list at all; callers get an empty one instead.
    return greetings.IsNone() ? List<UserGreeting>::Empty() : greetings;
}
