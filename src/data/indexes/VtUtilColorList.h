// Colours by their id in the colour table. Some have several layers; eye colours also have layers for lenses.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Geometry.h"

struct DBC_ColorListData;

namespace VtUtil {

struct ColorListEntry {
    bool isFound = false;
    Color color{1};
    bool isCustom = false;  // whether a custom palette belongs to the colour
    int32_t customIndex = 0;
};

// The colour with this id or, if it has layers, its layer `customIndex`. White if there is none.
Color GetColorById(int32_t colorId, int32_t customIndex = 0);
ColorListEntry GetColorListData(int32_t colorId);
bool IsCustomColorId(int32_t colorId);
// One layer of a colour; none if the colour lacks it.
std::optional<Color> SetCustomColorByIdx(Row<DBC_ColorListData> row, int32_t index);
std::optional<Color> SetLensCustomColorByIdx(Row<DBC_ColorListData> row, int32_t index);

}  // namespace VtUtil
