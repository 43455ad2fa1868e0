// Plays the game with random steps, and checks that the game stays usable and that client and server agree. Each step
// is a line of a script, so the printed steps are a script that repeats the run.
//
// The wanderer prefers moves that it has seldom tried. It also prefers moves to screens where it can try something new.
#pragma once

#include <map>
#include <random>
#include <set>

#include "script/ScriptedGame.h"

class Wanderer {
public:
    using Play = std::function<void(const std::string& step)>;
    using Outing = std::vector<std::string>;  // the targets to tap at the start of a round (see SetOut)
    Wanderer(ScriptedGame& game, uint32_t seed, Outing outing, Play play)
        : game(game), random(seed), outing(std::move(outing)), play(std::move(play)) {}

    // Plays random steps in rounds. After each round, logs in again and checks that the player's belongings are still
    // the same. Throws a ScriptFailure if the game fails.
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
    std::mt19937 random;  // separate from the game's generator, which must give the same numbers in a replay
    const Outing outing;  // if empty, half of the rounds start with a random outing
    Play play;

    std::vector<std::string> widgets;    // what can be tapped now
    std::vector<glm::vec2> fieldPoints;  // where no widget covers the game world now
    std::string screen;                  // the names of the windows to which `widgets` belong
    std::string lastObject;              // the object in the game world that was touched last

    std::map<std::pair<Gesture, std::string>, Experience> experiences;
    std::map<std::string, double> promises;  // how attractive the best move on each screen was at the last visit
    std::map<std::string, int> movesByScreen;
    std::set<std::string> windowsSeen;

    bool isHasty = false;          // in this round the connection is slow, and the player impatient
    bool isRough = false;          // in this round, requests fail and the game may quit
    std::set<size_t> lostAnswers;  // the numbers of the requests whose answers are lost on purpose
    bool hasHurried = false;       // whether the last step went on without waiting for the game
    bool hasSpoiled = false;
    std::vector<std::string> reports;  // the crash reports of the last step
    LogReceiver log{[this](const LogLine& line) { OnLog(line); }};
};
