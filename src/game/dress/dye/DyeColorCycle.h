// Steps through the colours that a dye can give, for the windows that show them in turn. A palette is a colour with
// several tones.
#pragma once

#include <optional>
#include <vector>

#include "data/store/Row.h"

struct DBC_ColorListData;
struct DBC_ItemData;

class DyeColorCycle {
public:
    DyeColorCycle() = default;
    // Skips colours that are missing from the table ColorListData.
    explicit DyeColorCycle(const DBC_ItemData& dye);

    // The palette to show, or null for a dye of plain colours.
    Row<DBC_ColorListData> Palette() const { return palette; }
    // The ids of the dye's colours. If one of the colours is a palette, only the palette's id.
    const std::vector<int32_t>& ColorIds() const { return colorIds; }
    // The first id in ColorIds, or 0 if the dye has no colours.
    int32_t FirstColorId() const;
    // Returns the next id in ColorIds every `seconds` seconds, and nullopt in between. Always returns nullopt for a dye
    // without colours or with a palette.
    std::optional<int32_t> Step(float seconds);

private:
    std::vector<int32_t> colorIds;
    Row<DBC_ColorListData> palette = nullptr;
    size_t steps = 0;
    double lastTime = 0;
};
