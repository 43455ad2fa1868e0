// Plays the steps of a script on a ScriptedGame, with the touches and keys that a player has. docs/scripts.md explains
// the steps. `./run --script`, the tours and the tests' fixture all go through this class.
#pragma once

#include <iosfwd>

#include "engine/ui/TouchPlayer.h"
#include "script/ScriptedGame.h"

class ScriptPlayer {
public:
    // The steps print to `out`.
    ScriptPlayer(ScriptedGame& game, std::ostream& out) : game(game), out(out) {}

    // If the game isn't running, starts it and plays until it first waits for the player.
    void Begin();
    // Plays one line. Throws a ScriptFailure if the step fails or an unexpected error was logged.
    void Step(std::string_view line);
    // Calls Begin and plays a script. At the first failure, prints it with `name` and stops. True if no step failed.
    bool Play(std::string_view script, const std::string& name);
    // Plays a script as it is typed: answers each line with "ok" or "failed" before it reads the next, and goes on
    // after failures.
    bool Converse(std::istream& in);

    // The state of the game as the step `look` prints it.
    static std::string Look();

private:
    using Words = std::span<const std::string>;
    struct StepKind;
    static const StepKind Steps[];

    bool Attempt(const std::function<void()>& action, const std::string& name, int line);
    void Perform(Words words);
    void CheckErrors();
    void Settle();

    void Tap(Words words);
    void Hold(Words words);
    void Drag(Words words);
    void Press(Words words);
    void Release(Words words);
    void Pinch(Words words);
    void Scroll(Words words);
    void Type(Words words);
    void Back(Words words);
    void PressKey(Words words);
    void Hurry(Words words);
    void If(Words words);
    void Again(Words words);
    void Wait(Words words);
    void Until(Words words);
    void Expect(Words words);
    void Heard(Words words);
    void Shot(Words words);
    void PrintLook(Words words);
    void Open(Words words);
    void Skip(Words words);
    void Pause(Words words);
    void CloseWindow(Words words);
    void Restart(Words words);
    void SetLanguage(Words words);
    void SetScreen(Words words);
    void Compare(Words words);
    void Fail(Words words);
    void ChangeLine(Words words);
    void Neighbour(Words words);
    void Photo(Words words);
    void Follow(Words words);
    void Wander(Words words);

    ScriptedGame& game;
    std::ostream& out;
    TouchPlayer finger;
    double silenceBegan = 0;   // when a `heard` step last succeeded; the next one ignores older sounds
    bool isHurried = false;    // true during the step `hurry`, which doesn't wait for the game
    bool mayTapTwice = false;  // after `hurry`, CheckErrors allows repeated requests until the game is idle
    // The steps that `again` repeats: all since the last blank line or comment.
    std::vector<std::vector<std::string>> paragraph;
};
