// The buffs that players get from their pets and from the items that they wear.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"

struct DBC_ItemData;
struct DBC_PetBuffPresetData;
struct DBC_ValueFormatType;
enum class Ref_BuffDesc : int32_t;

// A buff in the form that windows show and compare.
struct BuffValueInfo {
    enum class eBuffValueStatus : int32_t { None = 0, Added = 1, Increased = 2, Decreased = 3, Removed = 4 };

    Ref_BuffDesc BuffDesc{};
    int32_t DefaultValue = 0;
    int32_t ChangeValue = 0;  // in a comparison, the new value minus the old one
    int32_t ItemId = 0;       // used instead of DefaultValue if the buff's value is an item
    eBuffValueStatus CurBuffValueStatus{};

    bool UsedItemIdType() const;
    int32_t GetValue() const { return UsedItemIdType() ? ItemId : DefaultValue; }
    // Sets CurBuffValueStatus. If `status` is None, the sign of ChangeValue decides.
    void UpdateStatus(eBuffValueStatus status);
};

namespace VtUtil {

// Lists the values of each buff that the item has. The keys are Ref_BuffDesc.
Dict<int32_t, List<int32_t>> GetItemBuffValues(Row<DBC_ItemData> item);
// Lists the values that an item gives for one buff. An item can give the same buff several times. The effect is then
// the sum of the numeric values. The list is empty if the item lacks the buff.
List<int32_t> GetItemBuffValues(Row<DBC_ItemData> item, Ref_BuffDesc buff);
// Add the buffs of an item or a pet to a list. Numbers for the same buff are summed.
void AddBuffValueInfo(std::vector<BuffValueInfo>& buffs, Row<DBC_ItemData> item);
void AddBuffValueInfo(std::vector<BuffValueInfo>& buffs, Row<DBC_PetBuffPresetData> petBuff);
// A buff's value in words: "5%", "3일 2시간", an item's name.
std::string GetBuffValueFormat(Row<DBC_ValueFormatType> format, int32_t value);

}  // namespace VtUtil
