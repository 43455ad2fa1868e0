// A restless player: takes seeded random steps, and checks that the game stays usable and in agreement with its server.
// It acts through script steps alone, so the list of its steps is a script that repeats the run.
//
// It is curious. It prefers the moves that it has made least, and those that led to screens with such moves.
#pragma once

#include <map>
#include <random>
#include <set>

#include "script/ScriptedGame.h"

class Wanderer {
public:
    using Play = std::function<void(const std::string& step)>;
    using Outing = std::vector<std::string>;  // the targets to tap, starting at home
    Wanderer(ScriptedGame& game, uint32_t seed, Outing outing, Play play)
        : game(game), random(seed), outing(std::move(outing)), play(std::move(play)) {}

    // Wanders in rounds, each of which ends at home with a new login. A round that begins at home first taps the
    // targets of `outing`. Throws a ScriptFailure when a step fails, when a request fails in a round without deliberate
    // failures, when the screen takes no input for a minute, when no way leads home, and when the new login shows other
    // belongings than the client did.
    void Wander(int steps);

private:
    enum class Gesture { Tap, Drag, Hold };
    struct Move {
        Gesture gesture;
        std::string target;
        double weight;  // how attractive the move is before it has been tried
    };
    struct Experience {
        int tries = 0;
        bool sendsRequest = false;
        std::string leadsTo;  // a screen
    };

    void SetOut();
    bool FollowGuides();
    void TakeStep();
    void SpoilNextRequest();
    void MakeMove();
    void Make(const Move& move);
    std::string ChooseWay();
    void Act(const std::string& step);
    void LookAround();
    std::vector<Move> ListMoves();
    double Appeal(const Move& move);

    bool IsAtHome() const;
    void ReturnHome();
    void EndRound();
    void OnLog(const LogLine& line);
    void PrintSummary();

    size_t Below(size_t count) { return random() % count; }
    template <class Range>
    auto AnyOf(const Range& all) {
        return all[Below(std::size(all))];
    }

    ScriptedGame& game;
    std::mt19937 random;  // not the game's own, which must draw the same numbers in a replay
    const Outing outing;  // if it is empty, a random outing is made now and then
    Play play;

    std::vector<std::string> widgets;    // what can be tapped now
    std::vector<glm::vec2> fieldPoints;  // where no widget covers the game world now
    std::string screen;                  // the names of the windows to which `widgets` belong
    std::string lastObject;              // the object in the game world that was touched last

    std::map<std::pair<Gesture, std::string>, Experience> experiences;
    std::map<std::string, double> promises;  // by screen: how appealing its best move was at the last visit
    std::map<std::string, int> movesByScreen;
    std::set<std::string> windowsSeen;

    bool isHasty = false;          // in this round the connection is slow, and the player impatient
    bool isRough = false;          // this round spoils requests, and may quit the game
    std::set<size_t> lostAnswers;  // the numbers of the requests whose answers are lost on purpose
    bool hasHurried = false;       // whether the last step went on without waiting for the game
    bool hasSpoiled = false;
    std::vector<std::string> reports;  // the crash reports of the last step
    LogReceiver log{[this](const LogLine& line) { OnLog(line); }};
};
