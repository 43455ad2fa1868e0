/*
 * Translates a clothing item's data into a set of flags and tests that set against the player's
 * filter. GetAllIncludeFilterOptions builds the set from the item's part, body types and buffs,
 * and IsMatchFilterInGameData then tests it group by group, stopping at the first group that
 * fails. Buff effects aren't in that set: IsItemHaveDetailBuff works them out for the chosen
 * category alone. The MoreDetailBuff flags aren't tested here. Nothing is stored between calls, so
 * the result depends on the item's data and on FlagFilterValue.
 */
#include "game/dress/room/VtDressroomFlagFilterInfo.h"

#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_AccPartType.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Type_BuffType.h"
#include "generated/enums/Type_ItemCharSkinType.h"

// The names and numbers repeat the enum in the header, so both lists must change together. Each
// group's Default is the sum of its single flags: Buff_Default is 2048 + 4096 + 8192 + 16384 +
// 32768 + 65536 = 129024. A new flag must also join its group's Default and the option lists
// below, or choosing it has no effect on the match.
ENUM_VALUES(eDressroomFilterFlag, {"None", 0}, {"Gender_Female", 1}, {"Gender_Male", 2}, {"Gender_Default", 3},
            {"Parts_Hair", 4}, {"Parts_Clothes", 8}, {"Parts_Lens", 16}, {"Parts_HeadAcc", 32}, {"Parts_EyeAcc", 64},
            {"Parts_FaceAcc", 128}, {"Parts_EarAcc", 256}, {"Parts_BackAcc", 512}, {"Parts_TailAcc", 1024},
            {"Parts_Zacc", 2016}, {"Parts_Default", 2044}, {"Buff_Farming", 2048}, {"Buff_Quest", 4096},
            {"Buff_Request", 8192}, {"Buff_RareItem", 16384}, {"Buff_Crafting", 32768}, {"Buff_None", 65536},
            {"Buff_Default", 129024}, {"DetailBuff_Exp", 131072}, {"DetailBuff_Time", 262144},
            {"DetailBuff_Amount", 524288}, {"DetailBuff_Gold", 1048576}, {"DetailBuff_Rate", 2097152},
            {"DetailBuff_Price", 4194304}, {"DetailBuff_Default", 8257536}, {"MoreDetailBuff_BuffUp", 8388608},
            {"MoreDetailBuff_BuffDown", 16777216}, {"MoreDetailBuff_Date", 33554432},
            {"MoreDetailBuff_Default", 58720256}, {"Default", 67108863})

namespace {

using enum eDressroomFilterFlag;

eDressroomFilterFlag GetPartFlag(const DBC_ItemData& item) {
    if (item.SkinType == Type_ItemCharSkinType::HAIR) return Parts_Hair;
    if (item.SkinType == Type_ItemCharSkinType::CLOTHES) return Parts_Clothes;
    if (item.SkinType == Type_ItemCharSkinType::EYE) return Parts_Lens;
    if (item.SkinType != Type_ItemCharSkinType::ZACC) return None;
    // The index is a Ref_AccPartType. The list ends before WING, which has no filter.
    constexpr eDressroomFilterFlag accessories[] = {Parts_EyeAcc,  Parts_EarAcc,  Parts_FaceAcc, Parts_FaceAcc,
                                                    Parts_HeadAcc, Parts_BackAcc, None,          Parts_TailAcc};
    // The cast turns a negative part type into a huge number, so one comparison covers both ends
    // of the range. Index 4 gives Parts_HeadAcc (32); index 8 is past the eight entries and gives
    // None.
    return size_t(item.AccPartType) < std::size(accessories) ? accessories[size_t(item.AccPartType)] : None;
}

}  // namespace

eDressroomFilterFlag VtDressroomFlagFilterInfo::GetAllIncludeFilterOptions(const DBC_Base& dbcGameData) const {
    const auto& item = static_cast<const DBC_ItemData&>(dbcGameData);
    Flag flags = GetPartFlag(item);
    if (item.ReqBodyTypeArray.Contains(Ref_CharData::GIRL01)) flags = flags | Gender_Female;
    if (item.ReqBodyTypeArray.Contains(Ref_CharData::BOY01)) flags = flags | Gender_Male;
    // Buff_None means that the buff list is empty. An item whose buffs have no row or no known
    // category gets neither Buff_None nor a category flag, so it matches only while the whole Buff
    // group is set.
    if (item.BuffDescArray.empty()) flags = flags | Buff_None;
    for (const Ref_BuffDesc buff : item.BuffDescArray)
        if (DBC_BuffDesc::GetData(buff, false)) flags = flags | ConvertBuffDescToFilterFlag(buff);
    return flags;
}

bool VtDressroomFlagFilterInfo::IsMatchFilterInGameData(const DBC_Base& dbcGameData) const {
    const Flag flags = GetAllIncludeFilterOptions(dbcGameData);
    // Passes accepts a full group without looking at the item, so an item without flags must be
    // rejected first.
    if (flags == None || !Passes(flags, Gender_Default, {Gender_Female, Gender_Male})) return false;
    if (!Passes(flags, Parts_Default,
                {Parts_Hair, Parts_Clothes, Parts_Lens, Parts_HeadAcc, Parts_EyeAcc, Parts_FaceAcc, Parts_EarAcc,
                 Parts_BackAcc, Parts_TailAcc}))
        return false;
    // With the whole Buff group set, the DetailBuff flags are ignored.
    if (IsHaveFilter(Buff_Default)) return true;
    const Flag category = FindChoice({Buff_Farming, Buff_Crafting, Buff_Quest, Buff_Request, Buff_RareItem, Buff_None});
    if (category == None || !IsSourceHaveFilter(flags, category)) return false;
    // An item without buffs has no effects to compare, so the test ends here for Buff_None.
    return category == Buff_None || IsItemHaveDetailBuff(static_cast<const DBC_ItemData&>(dbcGameData), category);
}

bool VtDressroomFlagFilterInfo::IsItemHaveDetailBuff(const DBC_ItemData& itemData, Flag buffFilter) const {
    // Only buffs of the chosen category count. Take an item with a BN_FARM buff of type FARMTIME
    // and a BN_CRAFT buff of type CRAFTEXP, and a filter for Buff_Farming and DetailBuff_Exp:
    // details is 262144, which lacks 131072, so the item fails although its other buff gives
    // DetailBuff_Exp.
    Flag details = None;
    for (const Ref_BuffDesc buff : itemData.BuffDescArray)
        if (const Row<DBC_BuffDesc> row = DBC_BuffDesc::GetData(buff, false);
            row && ConvertBuffDescToFilterFlag(buff) == buffFilter)
            details = details | ConvertBuffTypeToFilterFlag(row->BuffType);
    return Passes(
        details, DetailBuff_Default,
        {DetailBuff_Exp, DetailBuff_Time, DetailBuff_Amount, DetailBuff_Gold, DetailBuff_Rate, DetailBuff_Price});
}

// If several options are set, their order decides. None must not be an option, because
// IsHaveFilter(None) is true for every filter.
eDressroomFilterFlag VtDressroomFlagFilterInfo::FindChoice(std::initializer_list<Flag> options) const {
    const auto choice = std::ranges::find_if(options, [&](Flag option) { return IsHaveFilter(option); });
    return choice == options.end() ? None : *choice;
}

// With a filter of Gender_Female (1), an item for both bodies has 3, and 3 | 1 = 3, so it passes.
// An item with 2 fails, because 2 | 1 = 3 differs from 2. If no flag of the group is set in the
// filter, the item is rejected; without the test for None, it would pass.
bool VtDressroomFlagFilterInfo::Passes(Flag itemFlags, Flag group, std::initializer_list<Flag> options) const {
    if (IsHaveFilter(group)) return true;
    const Flag choice = FindChoice(options);
    return choice != None && IsSourceHaveFilter(itemFlags, choice);
}

// Finds the category of a buff by the beginning of the buff's name.
eDressroomFilterFlag VtDressroomFlagFilterInfo::ConvertBuffDescToFilterFlag(Ref_BuffDesc buffDesc) {
    static constexpr std::pair<std::string_view, Flag> categories[] = {{"BN_FARM", Buff_Farming},
                                                                       {"BN_CRAFT", Buff_Crafting},
                                                                       {"BN_QUEST", Buff_Quest},
                                                                       {"BN_NPCREQUEST", Buff_Request},
                                                                       {"BN_RARE", Buff_RareItem}};
    // The loop tests this pointer before use, because a string_view can't be built from null.
    const char* name = TypeOf<Ref_BuffDesc>().NameOf(int32_t(buffDesc));
    for (const auto& [prefix, category] : categories)
        if (name && std::string_view(name).starts_with(prefix)) return category;
    return None;
}

// Percentage types share the flag of their plain types. CRAFTGOLD counts as DetailBuff_Price, not
// as DetailBuff_Gold. A type in none of the lists gives None, which adds nothing to the details
// that IsItemHaveDetailBuff collects.
eDressroomFilterFlag VtDressroomFlagFilterInfo::ConvertBuffTypeToFilterFlag(Type_BuffType buffType) {
    using Buff = Type_BuffType;
    const auto isOneOf = [&](std::initializer_list<Buff> types) { return std::ranges::count(types, buffType) > 0; };
    if (isOneOf({Buff::FARMEXP, Buff::CRAFTEXP, Buff::QUESTEXP, Buff::QUESTEXP_PERCENTAGE, Buff::NPCREQUESTEXP,
                 Buff::NPCREQUESTEXP_PERCENTAGE, Buff::FARMEXPLIMIT, Buff::GUILDEXP_UP}))
        return DetailBuff_Exp;
    if (isOneOf({Buff::FARMTIME, Buff::CRAFTTIME, Buff::FARMTIME_PERCENTAGE, Buff::CRAFTTOUCHBONUS,
                 Buff::CRAFTTOUCHBONUS_PERCENTAGE, Buff::CRAFTTOUCHMAX, Buff::CRAFTTOUCHMAX_PERCENTAGE}))
        return DetailBuff_Time;
    if (isOneOf({Buff::FARMOUTPUT, Buff::CRAFTOUTPUT, Buff::RAREOUTPUT, Buff::CRAFTCOUNTMAX})) return DetailBuff_Amount;
    if (isOneOf({Buff::QUESTGOLD, Buff::QUESTGOLD_PERCENTAGE, Buff::NPCREQUESTGOLD, Buff::NPCREQUESTGOLD_PERCENTAGE}))
        return DetailBuff_Gold;
    if (isOneOf({Buff::CRAFTGOLD, Buff::CRAFTGOLD_PERCENTAGE})) return DetailBuff_Price;
    return buffType == Buff::RARERATE ? DetailBuff_Rate : None;
}
