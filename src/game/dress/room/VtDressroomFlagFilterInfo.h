// The dress room's filter for clothes. Its flags form five groups. In each group, the player can choose one flag.
// Without a choice, all flags of the group are set. The last group, MoreDetailBuff, determines the order of the list.
#pragma once

#include "core/state/VtFlagFilterInfo.h"
#include "engine/base/Type.h"

struct DBC_ItemData;
enum class Ref_BuffDesc : int32_t;
enum class Type_BuffType : int32_t;

enum class eDressroomFilterFlag : int32_t {
    None = 0,
    Gender_Female = 1,
    Gender_Male = 2,
    Gender_Default = 3,
    Parts_Hair = 4,
    Parts_Clothes = 8,
    Parts_Lens = 16,
    Parts_HeadAcc = 32,
    Parts_EyeAcc = 64,
    Parts_FaceAcc = 128,
    Parts_EarAcc = 256,
    Parts_BackAcc = 512,
    Parts_TailAcc = 1024,
    Parts_Zacc = 2016,
    Parts_Default = 2044,
    Buff_Farming = 2048,
    Buff_Quest = 4096,
    Buff_Request = 8192,
    Buff_RareItem = 16384,
    Buff_Crafting = 32768,
    Buff_None = 65536,  // items without buffs
    Buff_Default = 129024,
    DetailBuff_Exp = 131072,
    DetailBuff_Time = 262144,
    DetailBuff_Amount = 524288,
    DetailBuff_Gold = 1048576,
    DetailBuff_Rate = 2097152,
    DetailBuff_Price = 4194304,
    DetailBuff_Default = 8257536,
    MoreDetailBuff_BuffUp = 8388608,
    MoreDetailBuff_BuffDown = 16777216,
    MoreDetailBuff_Date = 33554432,
    MoreDetailBuff_Default = 58720256,
    Default = 67108863
};
ENUM_TYPE(eDressroomFilterFlag)
constexpr eDressroomFilterFlag operator|(eDressroomFilterFlag a, eDressroomFilterFlag b) {
    return eDressroomFilterFlag(int32_t(a) | int32_t(b));
}

class VtDressroomFlagFilterInfo final : public VtFlagFilterInfo<eDressroomFilterFlag> {
public:
    using Flag = eDressroomFilterFlag;
    using VtFlagFilterInfo::VtFlagFilterInfo;

    // Whether all the given flags are set.
    bool IsHaveFilter(Flag flagFilter) const override { return IsSourceHaveFilter(FlagFilterValue, flagFilter); }
    bool IsSourceHaveFilter(Flag source, Flag check) const override { return (source | check) == source; }
    // In the next two functions, dbcGameData must be a DBC_ItemData.
    Flag GetAllIncludeFilterOptions(const DBC_Base& dbcGameData) const override;
    bool IsMatchFilterInGameData(const DBC_Base& dbcGameData) const override;
    // Whether one of the item's buffs in the category `buffFilter` matches the DetailBuff flags of this filter.
    bool IsItemHaveDetailBuff(const DBC_ItemData& itemData, Flag buffFilter) const;

    // Returns the category of a buff, such as Buff_Farming, or None.
    static Flag ConvertBuffDescToFilterFlag(Ref_BuffDesc buffDesc);
    // Returns a buff's effect, such as DetailBuff_Time, or None.
    static Flag ConvertBuffTypeToFilterFlag(Type_BuffType buffType);

private:
    // Returns the first of `options` that is set in this filter, or None.
    Flag FindChoice(std::initializer_list<Flag> options) const;
    bool Passes(Flag itemFlags, Flag group, std::initializer_list<Flag> options) const;
};
