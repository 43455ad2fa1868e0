/*
 * Collects the buffs of items and pets into lists for display and comparison, and puts buff values
 * into words. Both overloads of AddBuffValueInfo pass their values to Merge, which asks
 * DBC_BuffDesc whether to sum a buff or to keep its values apart. GetItemBuffValues works without
 * Merge and leaves the values unsummed. It reads the columns BuffIDArray and BuffValueArray, while
 * AddBuffValueInfo reads BuffDescArray and BuffDescValueArray.
 */
#include "data/rules/VtUtilBuff.h"

#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetBuffPresetData.h"
#include "generated/data/DBC_ValueFormatType.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_ValueFormatType.h"
#include "generated/enums/Type_PetBuffType.h"

bool BuffValueInfo::UsedItemIdType() const {
    const Row<DBC_BuffDesc> row = DBC_BuffDesc::GetData(BuffDesc, true);
    return row && row->ValueFormat == Ref_ValueFormatType::ITEMNAME;
}

// With None, a ChangeValue of -3 gives Decreased, and 0 gives None. For a buff whose value is an
// item, Increased becomes Added and Decreased becomes Removed, because an item id can't grow. If
// the caller passes Added or Removed for such a buff, the old status stays.
void BuffValueInfo::UpdateStatus(eBuffValueStatus status) {
    using enum eBuffValueStatus;
    if (status == None)
        CurBuffValueStatus = ChangeValue == 0 ? None : ChangeValue < 0 ? Decreased : Increased;
    else if (!UsedItemIdType())
        CurBuffValueStatus = status;
    else if (status == Increased || status == Decreased)
        CurBuffValueStatus = status == Increased ? Added : Removed;
}

namespace VtUtil {

Dict<int32_t, List<int32_t>> GetItemBuffValues(Row<DBC_ItemData> item) {
    auto values = Dict<int32_t, List<int32_t>>::Empty();
    if (!item) return values;
    // IDs 7, 7 with the values 2, 3 give one key 7 with the list 2, 3. An ID without a value is
    // ignored.
    for (size_t i = 0; i < std::min(item->BuffIDArray.size(), item->BuffValueArray.size()); ++i)
        values[item->BuffIDArray[i]].push_back(item->BuffValueArray[i]);
    return values;
}

List<int32_t> GetItemBuffValues(Row<DBC_ItemData> item, Ref_BuffDesc buff) {
    const Dict<int32_t, List<int32_t>> values = GetItemBuffValues(item);
    const List<int32_t>* found = values.Find(int32_t(buff));
    return found ? *found : List<int32_t>::Empty();
}

// For an add-remove type, `value` is an item id: another item gets its own entry, and a repeated
// one changes nothing. Other buffs have one entry each, so that 5 and then 3 make 8. A buff
// without a row in DBC_BuffDesc is dropped.
static void Merge(std::vector<BuffValueInfo>& buffs, Ref_BuffDesc id, int32_t value) {
    const Row<DBC_BuffDesc> row = DBC_BuffDesc::GetData(id, true);
    if (!row) return;
    const auto same = std::find_if(buffs.begin(), buffs.end(), [&](const BuffValueInfo& buff) {
        return buff.BuffDesc == id && (!row->IsAddRemoveType || buff.GetValue() == value);
    });
    if (row->IsAddRemoveType) {
        if (same == buffs.end()) buffs.push_back({.BuffDesc = id, .ItemId = value});
    } else if (same == buffs.end()) {
        buffs.push_back({.BuffDesc = id, .DefaultValue = value});
    } else {
        same->DefaultValue += value;
    }
}

void AddBuffValueInfo(std::vector<BuffValueInfo>& buffs, Row<DBC_ItemData> item) {
    if (!item) return;
    for (size_t i = 0; i < item->BuffDescArray.size(); ++i) {
        // The value array can be shorter than the buff array. A buff without a value is merged
        // with 0.
        const int32_t* value = item->BuffDescValueArray.At(int64_t(i));
        Merge(buffs, item->BuffDescArray[i], value ? *value : 0);
    }
}

void AddBuffValueInfo(std::vector<BuffValueInfo>& buffs, Row<DBC_PetBuffPresetData> petBuff) {
    if (!petBuff) return;
    switch (Type_PetBuffType(petBuff->PBPBuffType)) {
        case Type_PetBuffType::CRAFTCOUNTMAX:
        case Type_PetBuffType::GETITEMANDCRAFT:
            Merge(buffs, Ref_BuffDesc::BN_CRAFTCOUNTMAX, petBuff->AddCraftCount);
            break;
        case Type_PetBuffType::PET_FARMTIME_PERCENTAGE:
            Merge(buffs, Ref_BuffDesc::BN_FARMTIME_PERCENTAGE, petBuff->PBPBuffTypeValue);
            break;
        default:
            break;
    }
}

std::string GetBuffValueFormat(Row<DBC_ValueFormatType> format, int32_t value) {
    // A null format is treated as NONE, so the cases that use `format` can rely on it.
    switch (format ? Ref_ValueFormatType(format->Value) : Ref_ValueFormatType::NONE) {
        case Ref_ValueFormatType::TIME:
            return GetLabelTime(value);
        case Ref_ValueFormatType::TIME100:
            // The value is in hundredths: 250 becomes 2.5.
            return GetLabelTimeToFloat(float(value) / 100);
        case Ref_ValueFormatType::PERCENT:
        case Ref_ValueFormatType::COUNT:
            return VtString::GetWithFormat(format->GetValueFormat(), std::to_string(value));
        case Ref_ValueFormatType::ITEMNAME: {
            const Row<DBC_ItemData> item = DBC_ItemData::GetData(value, true);
            return item ? VtString::GetWithFormat(format->GetValueFormat(), item->GetName()) : "";
        }
        default:
            return std::to_string(value);
    }
}

}  // namespace VtUtil
