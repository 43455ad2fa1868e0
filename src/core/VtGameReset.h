// What must be gone before another player may come. Whoever keeps something of a player, or of the content that was
// loaded for him, joins the list, and every login clears it:
//
//     static const VtGameReset reset(VtGameReset::Player, [] { CDMarket::Forget(); });
//
// Clearing must work however far the last player has come.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <vector>

class VtGameReset {
public:
    // In the order in which they are cleared: what is seen in the field; the player's state and the managers of
    // features; what was worked out from the loaded content, which itself goes right after. Application is for
    // what outlasts logins: only scripts and tests clear it, when they start the game anew in the same process.
    enum Stage { Field, Player, Content, Application, StageCount };

    VtGameReset(Stage stage, std::function<void()> clear) { lists[stage].push_back(std::move(clear)); }
    static void Clear(Stage stage) {
        for (const std::function<void()>& clear : lists[stage]) clear();
    }
    // Makes a static object anew where it stands.
    template <class T>
    static void Renew(T& object) {
        std::destroy_at(&object);
        std::construct_at(&object);
    }

private:
    static inline std::array<std::vector<std::function<void()>>, StageCount> lists;
};
