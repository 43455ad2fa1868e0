// Clears global state between logins. Code that keeps player state, or data derived from the loaded content, registers
// a reset, and every login runs them all:
//
//     static const VtGameReset reset(VtGameReset::Player, [] { CDMarket::Forget(); });
//
// A reset must work whatever state the last session reached.
#pragma once

#include <functional>
#include <memory>

class VtGameReset {
public:
    // Stages run in this order: Field (the home, or the place shown instead), Player (the player's state and the
    // features' managers), Content (data derived from the loaded content, which is unloaded right after). Application
    // is for state that outlasts logins: only scripts and tests clear it, to restart the game in the same process.
    enum Stage { Field, Player, Content, Application, StageCount };

    VtGameReset(Stage stage, std::function<void()> clear);
    static void Clear(Stage stage);
    // Destroys and reconstructs a static object in place.
    template <class T>
    static void Renew(T& object) {
        std::destroy_at(&object);
        std::construct_at(&object);
    }
};
