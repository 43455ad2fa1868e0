/*
 * Appends a field to a home, together with its starting zones: the places in DBC_ZoneList that
 * belong to the field and can be had at the DEFAULT price type.
 */
#include "standin/game/Fields.h"

#include <set>

#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_PriceType.h"
#include "standin/game/Records.h"

namespace {

template <class Record>
int32_t NextSeq(const List<Record>& records, int32_t Record::* seq) {
    // One above the highest number in use, so 1, 2 and 5 give 6, and gaps are not filled.
    return records.empty() ? 1 : (*std::ranges::max_element(records, {}, seq)).*seq + 1;
}

}  // namespace

const UserField& AddField(UserFieldData& home, const DBC_FieldList& row) {
    UserField field;
    field.fieldSeq = NextSeq(home.fields, &UserField::fieldSeq);
    field.fieldId = row.FieldId;
    field.fieldName = row.GetName();
    field.level = 1;
    home.fields.push_back(field);

    std::set<int32_t> groups;  // one zone for each place
    for (Row<DBC_ZoneList> place : DBC_ZoneList::GetAll()) {
        if (place->FieldId != row.FieldId || !place->BuyPriceTypeArray.Contains(Ref_PriceType::DEFAULT)) continue;
        // insert reports false for a group it already holds, so the first matching row of a group
        // supplies its zone.
        if (!groups.insert(place->ZoneGroupId).second) continue;
        UserZone zone;
        zone.zoneSeq = NextSeq(home.zones, &UserZone::zoneSeq);
        zone.fieldSeq = field.fieldSeq;
        zone.zoneId = place->ZoneId;
        zone.zoneGroupId = place->ZoneGroupId;
        home.zones.push_back(zone);
    }
    return home.fields.back();
}
