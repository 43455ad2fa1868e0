/*
 * Converts the integer colour channels of table rows into engine colours. A plain colour comes
 * from four single columns, a layered one from four parallel lists that are read at the same
 * index. GetColorById chooses between the two by the row's layer count.
 */
#include "data/indexes/VtUtilColorList.h"

#include "generated/data/DBC_ColorListData.h"

namespace VtUtil {

namespace {

// A channel of 255 becomes 1, and 51 becomes 0.2.
Color ColorOf(const DBC_ColorListData& row) { return Color(row.ColorR, row.ColorG, row.ColorB, row.ColorA) / 255.0f; }

std::optional<Color> LayerOf(const List<int32_t>& r, const List<int32_t>& g, const List<int32_t>& b,
                             const List<int32_t>& a, int32_t index) {
    // A layer needs all four channels. If one list has no value at the index, the whole layer
    // counts as missing.
    const int32_t *red = r.At(index), *green = g.At(index), *blue = b.At(index), *alpha = a.At(index);
    if (!red || !green || !blue || !alpha) return std::nullopt;
    return Color(*red, *green, *blue, *alpha) / 255.0f;
}

}  // namespace

Color GetColorById(int32_t colorId, int32_t customIndex) {
    // Id 0 means white without a lookup. Negative ids are still looked up here, while
    // GetColorListData rejects them.
    Row<DBC_ColorListData> row = colorId ? DBC_ColorListData::GetData(colorId, true) : nullptr;
    if (!row) return Color(1);
    return row->CustomColorsCnt < 1 ? ColorOf(*row) : SetCustomColorByIdx(row, customIndex).value_or(Color(1));
}

ColorListEntry GetColorListData(int32_t colorId) {
    Row<DBC_ColorListData> row = colorId > 0 ? DBC_ColorListData::GetData(colorId, true) : nullptr;
    if (!row) return {};
    // `color` is the row's plain colour even if the row has layers. isCustom depends on
    // CustomColorId, not on the layer count that IsCustomColorId tests.
    return {true, ColorOf(*row), row->CustomColorId > 0, row->CustomColorId};
}

bool IsCustomColorId(int32_t colorId) {
    Row<DBC_ColorListData> row = DBC_ColorListData::GetData(colorId, false);
    return row && row->CustomColorsCnt > 0;
}

std::optional<Color> SetCustomColorByIdx(Row<DBC_ColorListData> row, int32_t index) {
    // The count only switches the layers on or off. The index is checked against the lists
    // themselves.
    if (!row || row->CustomColorsCnt <= 0) return std::nullopt;
    return LayerOf(row->CustomColorsRListArray, row->CustomColorsGListArray, row->CustomColorsBListArray,
                   row->CustomColorsAListArray, index);
}

std::optional<Color> SetLensCustomColorByIdx(Row<DBC_ColorListData> row, int32_t index) {
    // Lens layers have their own count and lists, independent of the ordinary layers.
    if (!row || row->LensCustomColorsCnt <= 0) return std::nullopt;
    return LayerOf(row->LensCustomColorsRListArray, row->LensCustomColorsGListArray, row->LensCustomColorsBListArray,
                   row->LensCustomColorsAListArray, index);
}

}  // namespace VtUtil
