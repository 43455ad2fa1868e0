// Clears global state between logins. If your code keeps global data about the player or the loaded content,
// register a reset function:
//
//     static const VtGameReset reset(VtGameReset::Player, [] { CDMarket::Forget(); });
//
// A reset must also work after a login that failed halfway.
#pragma once

#include <functional>
#include <memory>

class VtGameReset {
public:
    // Before each login, the game clears Field (the place that is shown), then Player, and then Content (the loaded
    // game data). Application is for data that outlasts a login; only scripts and tests clear it.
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
