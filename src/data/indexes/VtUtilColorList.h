// Finds colours by their id. Some colours consist of several layers.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Geometry.h"

struct DBC_ColorListData;

namespace VtUtil {

struct ColorListEntry {
    bool isFound = false;
    Color color{1};
    bool isCustom = false;  // parts get the palette `customIndex` instead of `color`
    int32_t customIndex = 0;
};

// Returns the colour with this id. If the colour has layers, returns its layer `customIndex`. Returns white if the
// colour or the layer doesn't exist.
Color GetColorById(int32_t colorId, int32_t customIndex = 0);
ColorListEntry GetColorListData(int32_t colorId);
bool IsCustomColorId(int32_t colorId);
// In spite of their names, these functions only read one layer of a colour. They return nullopt if the layer is
// missing.
std::optional<Color> SetCustomColorByIdx(Row<DBC_ColorListData> row, int32_t index);
std::optional<Color> SetLensCustomColorByIdx(Row<DBC_ColorListData> row, int32_t index);  // for eye lenses

}  // namespace VtUtil
