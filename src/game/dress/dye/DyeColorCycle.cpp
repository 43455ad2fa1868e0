/*
 * Collects the colour ids of a dye, and hands them out in turn by the game clock. The constructor
 * settles whether there is a palette, and Step then only keeps a count and the time of the last
 * change.
 */
#include "game/dress/dye/DyeColorCycle.h"

#include "engine/scene/Clock.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_ItemData.h"

DyeColorCycle::DyeColorCycle(const DBC_ItemData& dye) {
    for (const int32_t colorId : dye.DyeColorIdListArray) {
        const Row<DBC_ColorListData> color = DBC_ColorListData::GetData(colorId, true);
        // The first palette replaces the ids collected so far and ends the search: 11, 12, 30 with
        // 30 as a palette leaves only 30.
        if (color && color->CustomColorsCnt > 0) {
            palette = color;
            colorIds = {colorId};
            return;
        }
        if (color) colorIds.push_back(colorId);
    }
}

int32_t DyeColorCycle::FirstColorId() const { return colorIds.empty() ? 0 : colorIds.front(); }

std::optional<int32_t> DyeColorCycle::Step(float seconds) {
    // The first call returns a colour without waiting, since `steps` is still 0. With three ids,
    // the indexes run 0, 1, 2, 0. A late call doesn't catch up on missed steps, because the wait
    // restarts from the current time.
    if (palette || colorIds.empty() || (steps > 0 && Clock::GameTime() < lastTime + seconds)) return {};
    lastTime = Clock::GameTime();
    return colorIds[steps++ % colorIds.size()];
}
