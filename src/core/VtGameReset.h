// What must be gone before another player may come. Whoever keeps something of a player, or of the content that was
// loaded for him, joins the list, and every login clears it:
//
//     static const VtGameReset reset(VtGameReset::Player, [] { CDMarket::Forget(); });
//
// Clearing must work however far the last player has come.
#pragma once

#include <array>
#include <functional>
#include <vector>

class VtGameReset {
public:
    // In the order in which they are cleared: what is seen in the field; the player's state and the managers of
    // features; what was worked out from the loaded content, which itself goes right after.
    enum Stage { Field, Player, Content, StageCount };

    VtGameReset(Stage stage, std::function<void()> clear) { lists[stage].push_back(std::move(clear)); }
    static void Clear(Stage stage) {
        for (const std::function<void()>& clear : lists[stage]) clear();
    }

private:
    static inline std::array<std::vector<std::function<void()>>, StageCount> lists;
};
