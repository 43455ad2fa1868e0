// Continues the game after a failed request, as a player would. Each function throws a ScriptFailure if the game is
// stuck.
#pragma once

#include "script/ScriptPlayer.h"

class Node;

class Recovery {
public:
    Recovery(ScriptedGame& game, ScriptPlayer& player) : game(game), player(player) {}

    // Waits for the game, and confirms its notices and its offers to try again.
    void ReadNotices();
    // Presses the back key until the game asks whether to quit. Returns false in the prologue, when there is no home
    // yet.
    bool GoHome();
    // Sends a request through the game's queue, and expects an answer.
    void SendRequest();

private:
    void WaitForInput();
    void Tap(const Node& button);

    ScriptedGame& game;
    ScriptPlayer& player;
};
