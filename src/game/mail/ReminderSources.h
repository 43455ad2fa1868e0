// What ends by itself while the player is away. Each feature says what it has on its way; seconds count from now. What
// nobody installed has nothing to remind of.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/base/Date.h"

struct ReminderSources {
    // A plot on any of the player's fields whose crop still grows. Trees that bear by themselves are none.
    struct Crop {
        int32_t Farm_ID;
        float remainSeconds;
    };
    // An object whose upgrade goes on.
    struct Upgrade {
        int32_t Item_ID;
        Date endTime;  // UTC
    };
    // A box that is free now and then, with its own counts.
    struct FreeLuckyBox {
        int32_t remainCount;  // free draws that are left
        int32_t maxCount;
        Date rechargeTime;  // UTC, on the server's clock
    };

    static inline std::function<std::vector<Crop>()> getCrops;
    static inline std::function<std::vector<Upgrade>()> getUpgrades;
    static inline std::function<std::vector<float>()> getNpcShopWaits;  // for each of its goods that is out of stock
    static inline std::function<std::vector<FreeLuckyBox>()> getFreeLuckyBoxes;
    static inline std::function<std::optional<float>()> getAirBalloonWait;  // none while it isn't on a voyage
};
