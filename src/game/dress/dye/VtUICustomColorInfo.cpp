/*
 * Shows the tones of a palette on groups of sprites. SetItemColors finds the palette for an item,
 * with a search of its own for lenses, and SetCustomColor displays it. SetCustomColor also
 * remembers the palette, which the tooltip button needs later. Without a palette, the whole
 * component is hidden.
 */
#include "game/dress/dye/VtUICustomColorInfo.h"

#include "data/indexes/VtUtilColorList.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Sprite.h"
#include "game/dress/dye/VtUIWindowPopupColorInfo.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUICustomColorInfo, Component, FIELD(Group2), FIELD(Group3), FIELD(Group4), FIELD(Group5),
         FIELD(ApplyColorAList), FIELD(ApplyColorBList), FIELD(ApplyColorCList), FIELD(ApplyColorDList),
         FIELD(ApplyColorEList))
HANDLERS(VtUICustomColorInfo, HANDLER(OnButton_ColorTooltip))

// Returns the palette for the lenses: colour B, or colour A if colour B isn't a palette. Returns null if neither is a
// palette, or if the palette has no tones for lenses.
static Row<DBC_ColorListData> FindLensColors(const DBC_ItemData& item, int32_t colorIdA, int32_t colorIdB) {
    // An id of 0 falls back to the item's own colour. With colorIdA 12, colorIdB 0 and an item
    // whose colour B is 30, the order is 30, then 12. The first palette ends the search, so a
    // palette B without lens tones gives null even if A has some.
    for (const int32_t id : {colorIdB ? colorIdB : item.SkinColorBId, colorIdA ? colorIdA : item.SkinColorAId})
        if (const Row<DBC_ColorListData> color = DBC_ColorListData::GetData(id, false);
            color && color->CustomColorsCnt > 0)
            return color->LensCustomColorsCnt > 0 ? color : nullptr;
    return nullptr;
}

void VtUICustomColorInfo::SetItemColors(Row<DBC_ItemData> item, int32_t colorIdA, int32_t colorIdB) {
    if (!item) return SetCustomColor(nullptr, false);
    const bool areLenses = item->SkinType == Type_ItemCharSkinType::EYE;
    // Lenses without a lens palette go on to the ordinary colours below, like any other item.
    if (const Row<DBC_ColorListData> lenses = areLenses ? FindLensColors(*item, colorIdA, colorIdB) : nullptr)
        return SetCustomColor(lenses, true);
    VtUtil::SetCustomColor(this, colorIdA, colorIdB);
}

void VtUICustomColorInfo::SetCustomColor(Row<DBC_ColorListData> dbcColorListData, bool isUseLensColor) {
    // A colour without tones counts as no palette, just like null.
    const Row<DBC_ColorListData> row =
        dbcColorListData && dbcColorListData->CustomColorsCnt > 0 ? dbcColorListData : nullptr;
    m_ColorListData = row;
    GetNode().SetActive(row);
    if (!row) return;

    const int32_t count = isUseLensColor ? row->LensCustomColorsCnt : row->CustomColorsCnt;
    // Starts at 2 for Group2 and grows by one with each group, so a count of 3 shows only Group3.
    // A count of 1, or of more than 5, shows no group.
    int32_t size = 2;
    for (const Ref<Node>& group : {Group2, Group3, Group4, Group5}) VtUtil::SetActive(group.Get(), count == size++);
    const std::array entries{&ApplyColorAList, &ApplyColorBList, &ApplyColorCList, &ApplyColorDList, &ApplyColorEList};
    // There are five lists of sprites. The limit keeps a palette with more tones, such as 7, from
    // reading past the end of `entries`.
    for (int32_t i = 0; i < std::min(count, int32_t(entries.size())); ++i) {
        const std::optional<Color> color =
            isUseLensColor ? VtUtil::SetLensCustomColorByIdx(row, i) : VtUtil::SetCustomColorByIdx(row, i);
        // A tone without a colour leaves its sprites as they are, and the later tones are still
        // applied.
        if (!color) continue;
        for (const Ref<Sprite>& sprite : *entries[size_t(i)]) VtUtil::SetWidgetColor(sprite.Get(), *color);
    }
}

void VtUICustomColorInfo::OnButton_ColorTooltip() {
    // The popup is fetched only if a palette is remembered, so a press without one does nothing.
    if (VtUIWindowPopupColorInfo* popup = m_ColorListData ? VtUIMode::WindowColorInfo().Get() : nullptr)
        popup->SetPopupColorInfo(GetNode().GetPosition(), m_ColorListData->ColorId, 0);
}
