/*
 * Shows buffs as lines of text in tooltips, lists and layout cells. BuffWords turns a buff's row,
 * a description and an amount into a name, a value and an icon, and the lines copy these into
 * their labels. The list line also describes how the buff would change, places that text beside
 * the words and colours it with the dress room's colours. The layout cell doesn't look up a buff;
 * it shows words that were stored in its draw data earlier.
 */
#include "game/items/slots/VtUIBuffInfo.h"

#include "data/rules/VtUtilBuff.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_ValueFormatType.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_ValueFormatType.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIBuffInfo, Component, FIELD(m_BuffIcon), FIELD(m_BuffName), FIELD(m_BuffValue))
DESCRIBE(VtUIListViewItemBuff, VtUIListViewItem, FIELD(BuffName), FIELD(BuffValue), FIELD(ChangeValue), FIELD(ChangeBg))
DESCRIBE(VtUILayoutBuffSlot, VtUILayoutDrawItem, FIELD(m_BuffIcon), FIELD(m_BuffTitle), FIELD(m_BuffValue))
DESCRIBE_EMPTY(VtUIItemBuffSlot, VtUIListViewItem)

namespace {

std::string FormatValue(const DBC_BuffDesc& buff, int32_t value) {
    return VtUtil::GetBuffValueFormat(DBC_ValueFormatType::GetData(buff.ValueFormat, true), value);
}

void ShowWords(Label* name, Label* value, const BuffWords& words) {
    VtUtil::SetLabelText(name, words.name);
    VtUtil::SetLabelText(value, words.value);
}

std::string DescribeChange(const DBC_BuffDesc& row, const BuffValueInfo& buff) {
    // Widened to 64 bits before std::abs, because the lowest int32_t has no positive counterpart.
    // -2,147,483,648 becomes 2,147,483,648 and is then limited to 2,147,483,647.
    const int32_t change = SaturateToInt32(std::abs(int64_t(buff.ChangeValue)));
    // Item names have no amount, so an increase of such a buff shows the arrow alone.
    const std::string amount = row.ValueFormat == Ref_ValueFormatType::TIME
                                   ? VtUIListViewItemBuff::BuffChangeTime(change)
                               : row.ValueFormat == Ref_ValueFormatType::ITEMNAME ? ""
                                                                                  : FormatValue(row, change);
    // Added and Removed are a word without an amount. A buff that doesn't change gets an empty
    // text.
    switch (buff.CurBuffValueStatus) {
        using enum BuffValueInfo::eBuffValueStatus;
        case Added:
            return VtString::Get(Ref_GameString::Buff_Add);
        case Increased:
            return Format("▲ {0}", amount);
        case Decreased:
            return Format("▼ {0}", amount);
        case Removed:
            return VtString::Get(Ref_GameString::Buff_Remove);
        default:
            return {};
    }
}

}  // namespace

// The description may hold the placeholder {0}. With an amount of 0, a sign directly before the
// first placeholder is erased, so "Luck +{0}" becomes "Luck {0}". The test for place > 0 keeps
// name[place - 1] inside the string.
BuffWords::BuffWords(const DBC_BuffDesc& buff, const Text& description, int32_t amount)
    : name(description),
      value(FormatValue(buff, amount)),
      icon(buff.BuffIconSpriteName),
      iconAtlas(buff.BuffIconAtlasType) {
    // A value of zero has no sign.
    if (const size_t place = name.find("{0}"); amount == 0 && place != std::string::npos && place > 0)
        if (const char sign = name[place - 1]; sign == '+' || sign == '-') name.erase(place - 1, 1);
    // Moves the value into the name and leaves `value` empty, which PutChangeBesideWords relies on
    // to see that there is no separate value. This has to come after the sign is erased, because
    // formatting replaces the placeholder.
    if (buff.ValueInDesc) name = VtString::GetWithFormat(name, std::exchange(value, {}));
}

void VtUIBuffInfo::SettingBuffInfo(const BuffValueInfo& buff) {
    const Row<DBC_BuffDesc> row = DBC_BuffDesc::GetData(buff.BuffDesc, true);
    if (!row) return;
    GetNode().SetActive(true);
    ShowWords(m_BuffName.Get(), m_BuffValue.Get(), {*row, row->GetToolTipDesc(), buff.GetValue()});
    VtUtil::SetAtlasSprite(m_BuffIcon.Get(), row->BuffIconAtlasType, row->BuffIconSpriteName);
}

// Only hides the line. The old texts and icon stay until SettingBuffInfo overwrites them and shows
// the line again.
void VtUIBuffInfo::Empty() { GetNode().SetActive(false); }

void VtUIListViewItemBuff::SetBuffInfo(const BuffValueInfo& buff) {
    const Row<DBC_BuffDesc> row = DBC_BuffDesc::GetData(buff.BuffDesc, true);
    if (!row) return;
    GetNode().SetActive(true);
    ShowWords(BuffName.Get(), BuffValue.Get(), {*row, row->GetDesc(), buff.GetValue()});
    VtUtil::SetLabelText(ChangeValue.Get(), DescribeChange(*row, buff));
    // Measures the labels, so it must run after the texts are set.
    PutChangeBesideWords();

    const VtUIWindowDressRoom* colors = VtUIMode::WindowDressRoom();
    // The colours are taken from the dress room window. Without that window the line keeps the
    // colours it has.
    if (!colors) return;
    using enum BuffValueInfo::eBuffValueStatus;
    const auto status = buff.CurBuffValueStatus;
    VtUtil::SetLabelColor(BuffValue.Get(), buff.DefaultValue != 0 ? colors->BuffPlusColor : colors->BuffZeroColor);
    // Decreased and Removed are what remains for the last colour.
    VtUtil::SetWidgetColor(ChangeBg.Get(), status == None                           ? colors->BuffBgZeroColor
                                           : status == Added || status == Increased ? colors->BuffBgPlusColor
                                                                                    : colors->BuffBgMinusColor);
}

// Puts the label for the buff's change directly beside the value. Further away, the label would seem to belong to the
// next column.
void VtUIListViewItemBuff::PutChangeBesideWords() {
    constexpr float Gap = 8;
    if (!BuffName || !BuffValue || !ChangeBg) return;
    // An empty value means that the name already contains it, so the change goes after the name.
    const bool isValueApart = !BuffValue->GetText().empty();
    const Label& last = isValueApart ? *BuffValue : *BuffName;
    const Rect area = last.GetLocalRect();
    // A separate value ends at the right edge of its rectangle. The name ends where its printed
    // text ends, because its rectangle can be wider than the text.
    const float end =
        last.GetNode().GetLocalPosition().x + (isValueApart ? area.Right() : area.x + last.GetTextSize().x);
    Node& change = ChangeBg->GetNode();
    // Half the width is added so that the gap lies before the background's left edge when its
    // position is its centre. With an end of 100 and a width of 40, x is 100 + 8 + 20 = 128.
    change.SetLocalPosition({end + Gap + float(ChangeBg->GetWidth()) / 2, change.GetLocalPosition().y, 0});
}

void VtUIListViewItemBuff::Empty() {
    GetNode().SetActive(false);
    for (const Ref<Label>& label : {BuffName, BuffValue, ChangeValue}) VtUtil::SetLabelText(label.Get(), "");
    if (const VtUIWindowDressRoom* colors = VtUIMode::WindowDressRoom())
        VtUtil::SetWidgetColor(ChangeBg.Get(), colors->BuffBgZeroColor);
}

// Integer division drops the remainder: 7,199 seconds are 1 hour, and 86,400 are the first value
// shown in days.
std::string VtUIListViewItemBuff::BuffChangeTime(int32_t seconds) {
    const auto in = [&](int32_t unit, Ref_GameString name) {
        return Format("{0} {1}", seconds / unit, VtString::Get(name));
    };
    if (seconds < 60) return in(1, Ref_GameString::Time_Second);
    if (seconds < 3600) return in(60, Ref_GameString::Time_Minute);
    if (seconds < 86400) return in(3600, Ref_GameString::Time_Hour);
    return in(86400, Ref_GameString::Time_Day);
}

eVtLayoutSpawnResult VtUILayoutBuffSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    // A cell without draw data keeps its present texts and icon.
    if (const ItemSlotData* data = MyItemSlotData()) {
        VtUtil::SetLabelText(m_BuffTitle.Get(), data->BuffTitle);
        VtUtil::SetLabelText(m_BuffValue.Get(), data->BuffValue);
        VtUtil::SetAtlasSprite(m_BuffIcon.Get(), data->iconAtlas, data->icon);
    }
    return eVtLayoutSpawnResult::None;
}
