/*
 * Finds a dye's six layer colours, either by scaling the nearest reference colour or by copying a
 * palette. The data exists twice: as lists, which hold the described fields, and as maps for
 * lookup by key. RefreshMaps fills the maps when a list's length has changed. New sets and
 * palettes go into the maps only and set isDirty, until DicToList writes them back.
 */
#include "game/dress/VtCharColorTable.h"

#include <limits>

DESCRIBE(VtCharColor, void, FIELD(colorName), FIELD(layerColors))
DESCRIBE(VtCharColorSet, void, FIELD(ColorKind), FIELD(CalculateLayerKind), FIELD(ColorList))
DESCRIBE(VtCustomColor, void, FIELD(kind), FIELD(layerColors))
DESCRIBE(VtCustomIndexColor, void, FIELD(KeyIndex), FIELD(EditorIndex), FIELD(CustomIndex), FIELD(ColorName),
         FIELD(ColorList))
DESCRIBE(VtCharColorTable, Component, FIELD(ColorSetList), FIELD(CustomIndexColorList), FIELD(isDirty),
         FIELD(isSortCustomIndex))

VtCustomColor* VtCustomIndexColor::GetCustomColor(Type_ColorKindType kind) {
    // The pointer leads into ColorList itself, so a write through it changes the palette.
    const auto found = std::ranges::find(ColorList, kind, &VtCustomColor::kind);
    return found == ColorList.end() ? nullptr : &*found;
}

bool VtCustomIndexColor::MakeCustomColor(Type_ColorKindType kind) {
    if (GetCustomColor(kind)) return false;
    ColorList.push_back({.kind = kind, .layerColors = {}});
    return true;
}

// The reference colour that is nearest to a colour, or null. Reference colours that lack layers are skipped.
static const VtCharColor* FindNearest(const VtCharColorSet& set, const Color& wanted) {
    // Compares red, green and blue only; alpha plays no part. If two references are equally near,
    // the earlier one wins, because a later one must be strictly nearer.
    const VtCharColor* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const VtCharColor& color : set.ColorList) {
        const Color* reference = color.layerColors.At(int32_t(set.CalculateLayerKind));
        // GetCalculateLayerColors reads all six layers of the result without further checks, so a
        // shorter list must not get through.
        if (!reference || color.layerColors.size() < VtCharColorTable::LayerCount) continue;
        const float distance = glm::distance(glm::vec3(*reference), glm::vec3(wanted));
        if (distance < least) {
            least = distance;
            nearest = &color;
        }
    }
    return nearest;
}

void VtCharColorTable::GetCalculateLayerColors(Type_ColorKindType colorKind, const Color& selectColor,
                                               std::span<Color> resultLayerColors) {
    if (resultLayerColors.size() != LayerCount) return;
    const VtCharColorSet* set = FindColorSet(colorKind);
    const VtCharColor* nearest = set ? FindNearest(*set, selectColor) : nullptr;
    if (!nearest) return;

    const Color& reference = nearest->layerColors[size_t(set->CalculateLayerKind)];
    // Each channel is scaled by the ratio of wanted to reference colour. With 0.4 wanted and 0.5
    // as reference, the factor is 0.8, and a layer's 0.25 becomes 0.2. A reference channel of 0
    // keeps the factor 0, which avoids a division by zero but makes this channel 0 in all layers,
    // alpha included.
    Color factor{0};
    for (int channel = 0; channel < 4; ++channel)
        if (reference[channel] > 0) factor[channel] = selectColor[channel] / reference[channel];
    // The clamp matters for dark references: 0.8 wanted over 0.2 gives the factor 4, and a layer's
    // 0.5 would become 2.
    for (size_t layer = 0; layer < LayerCount; ++layer)
        resultLayerColors[layer] = glm::clamp(factor * nearest->layerColors[layer], 0.0f, 1.0f);
}

bool VtCharColorTable::GetCustomLayerColors(Type_ColorKindType colorKind, int32_t customIndex,
                                            std::span<Color> resultLayerColors) {
    if (resultLayerColors.size() != LayerCount) return false;
    // GetCustomIndexColor searches the map without refreshing it, so this must come first.
    RefreshMaps();
    VtCustomIndexColor* palette = GetCustomIndexColor(customIndex);
    const VtCustomColor* entry = palette ? palette->GetCustomColor(colorKind) : nullptr;
    if (!entry) return false;
    // An entry with fewer than six layers overwrites only the first elements. The others keep what
    // the caller had put there.
    std::copy_n(entry->layerColors.begin(), std::min(LayerCount, entry->layerColors.size()), resultLayerColors.begin());
    return true;
}

bool VtCharColorTable::GetCompareColor(Type_ColorKindType colorKind, int32_t colorIndex, Color& compareColor) {
    const VtCharColorSet* set = FindColorSet(colorKind);
    const VtCharColor* color = set ? set->ColorList.At(colorIndex) : nullptr;
    // A colour can only have been found in an existing set, so `set` isn't null where it is used
    // here. On failure, compareColor stays as it was.
    const Color* reference = color ? color->layerColors.At(int32_t(set->CalculateLayerKind)) : nullptr;
    if (reference) compareColor = *reference;
    return reference != nullptr;
}

void VtCharColorTable::RefreshMaps() {
    // Only lengths are compared. After an edit that leaves both lengths the same, call ListToDic
    // directly. If a length changes while isDirty is set, the rebuild drops the changes in the
    // maps, so call DicToList first.
    if (mappedSets != ColorSetList.size() || mappedPalettes != CustomIndexColorList.size()) ListToDic();
}

void VtCharColorTable::ListToDic() {
    ColorSetDic.clear();
    for (const VtCharColorSet& set : ColorSetList) ColorSetDic.Add(set.ColorKind, set);
    CustomIndexColorDic.clear();
    for (const VtCustomIndexColor& palette : CustomIndexColorList)
        CustomIndexColorDic.Set(palette.CustomIndex, palette);
    mappedSets = ColorSetList.size();
    mappedPalettes = CustomIndexColorList.size();
}

bool VtCharColorTable::DicToList() {
    // Without changes, this returns before isSortCustomIndex is read, so a requested sort waits
    // for the next real rebuild.
    if (!std::exchange(isDirty, false)) return false;
    ColorSetList.clear();
    for (const auto& [kind, set] : ColorSetDic) ColorSetList.push_back(set);
    CustomIndexColorList.clear();
    for (const auto& [index, palette] : CustomIndexColorDic) CustomIndexColorList.push_back(palette);
    if (std::exchange(isSortCustomIndex, false))
        std::ranges::stable_sort(CustomIndexColorList, {}, &VtCustomIndexColor::CustomIndex);
    // The maps already match the new lists. Noting the lengths here spares a rebuild at the next
    // RefreshMaps.
    mappedSets = ColorSetList.size();
    mappedPalettes = CustomIndexColorList.size();
    return true;
}

VtCharColorSet* VtCharColorTable::GetColorSet(Type_ColorKindType colorKind, bool bMake) {
    RefreshMaps();
    VtCharColorSet* set = ColorSetDic.Find(colorKind);
    if (set || !bMake) return set;
    // The new set is only in the map. The flag makes FindColorSet look there and DicToList copy
    // it.
    isDirty = true;
    return &ColorSetDic.Set(colorKind, {.ColorKind = colorKind});
}

const VtCharColorSet* VtCharColorTable::FindColorSet(Type_ColorKindType colorKind) {
    return isDirty ? GetColorSet(colorKind, false) : FindColorSetAtList(colorKind);
}

VtCharColorSet* VtCharColorTable::FindColorSetAtList(Type_ColorKindType colorKind) {
    const auto found = std::ranges::find(ColorSetList, colorKind, &VtCharColorSet::ColorKind);
    return found == ColorSetList.end() ? nullptr : &*found;
}

bool VtCharColorTable::MakeCustomIndexColor(int32_t customIndex) {
    RefreshMaps();
    if (GetCustomIndexColor(customIndex)) return false;
    VtCustomIndexColor palette{.EditorIndex = customIndex, .CustomIndex = customIndex};
    // KeyIndex isn't given above, so its default initialiser draws the next number from
    // LastKeyIndex. Each colour kind gets an entry with all six layers, so GetCustomLayerColors
    // fills its whole result.
    for (const EnumValue& kind : TypeOf<Type_ColorKindType>().values)
        palette.ColorList.push_back({Type_ColorKindType(kind.value), std::vector(LayerCount, DefaultInvisibleColor)});
    CustomIndexColorDic.Set(customIndex, std::move(palette));
    isDirty = true;
    return true;
}
