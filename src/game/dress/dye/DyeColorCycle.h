// Steps through the colours that a dye can give, for the windows that show them in turn. If one of the colours is a
// palette, which has several tones, the windows show only that palette.
#pragma once

#include <optional>
#include <vector>

#include "data/store/Row.h"

struct DBC_ColorListData;
struct DBC_ItemData;

class DyeColorCycle {
public:
    DyeColorCycle() = default;
    // Skips colours without a row. The first call of Step gives a colour at once.
    explicit DyeColorCycle(const DBC_ItemData& dye);

    // The palette to show, or null for a dye of plain colours.
    Row<DBC_ColorListData> Palette() const { return palette; }
    // Only the palette if the dye has one, otherwise all its plain colours.
    const std::vector<int32_t>& ColorIds() const { return colorIds; }
    // The palette or the first colour; 0 for a dye without colours.
    int32_t FirstColorId() const;
    // The next colour once `seconds` have passed since the last one, otherwise null. Always null for a palette.
    std::optional<int32_t> Step(float seconds);

private:
    std::vector<int32_t> colorIds;
    Row<DBC_ColorListData> palette = nullptr;
    size_t steps = 0;
    double lastTime = 0;
};
