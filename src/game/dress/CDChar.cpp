/*
 * Keeps track of what a character wears in each slot and works out the skin names, buffs and dye
 * colours that follow from it. A worn item takes precedence over the character's own part, whose
 * row in DBC_CharPartData is the fallback. AddEquip, RemoveEquip and ClearEquip change the slots
 * and mark dye entries as dirty, and the setters of the coloured parts mark them too.
 * GetDyeingPartsInfos then sends each dye part through ColorOf, which picks WornColor or
 * BareColor, and clears the marks.
 */
#include "game/dress/CDChar.h"

#include <numeric>

#include "core/collections/DictSearch.h"
#include "data/indexes/VtUtilColorList.h"
#include "data/rules/VtUtilBuff.h"
#include "engine/base/Members.h"
#include "game/dress/CDEquipItem.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Type_CharPartType.h"
#include "generated/enums/Type_ItemCharSkinType.h"

DESCRIBE(CDChar, Context, OBSERVED(Char_ID), OBSERVED(EyeColorDataID), OBSERVED(HairSkinDataID),
         OBSERVED_AS(HairColorDataID, HairColorDataIdProperty), OBSERVED(HairAccColorDataID), OBSERVED(ClothSkinDataID),
         OBSERVED(BodyColorDataID), OBSERVED(FaceSkinDataID), OBSERVED(ZAccessory1), OBSERVED(ZAccessory2))

namespace {

using eEquip = CDChar::eEquip;
using eParts = SkeletonRenderer_eParts;
using Dye = SkeletonRenderer_eDyeingPartKind;

// Where a part of the character gets its colour from: area A or B of the item in `slot`. If `slot` is Max, no item
// colours this part.
struct DyeSource {
    eEquip slot;
    bool isAreaB;
};
// Indexed by Dye, so the rows must stay in the order of that enum. Body has the slot Max, where
// AddEquip stores nothing, so ColorOf finds no item for it and uses BareColor.
constexpr DyeSource DyeSources[size_t(Dye::Max)] = {
    {eEquip::Eye, false},         // Dye::Eye
    {eEquip::Hair, false},        // Dye::Hair
    {eEquip::Max, false},         // Dye::Body
    {eEquip::Clothes, false},     // Dye::CA
    {eEquip::Clothes, true},      // Dye::CB
    {eEquip::Accessory1, false},  // Dye::Acc1_Zacca
    {eEquip::Accessory1, true},   // Dye::Acc1_Zaccb
    {eEquip::Accessory2, false},  // Dye::Acc2_Zacca
    {eEquip::Accessory2, true},   // Dye::Acc2_Zaccb
    {eEquip::Accessory3, false},  // Dye::Acc3_Zacca
    {eEquip::Accessory3, true},   // Dye::Acc3_Zaccb
    {eEquip::Accessory4, false},  // Dye::Acc4_Zacca
    {eEquip::Accessory4, true},   // Dye::Acc4_Zaccb
    {eEquip::Hair, true},         // Dye::Hair_Acc
};

struct PartColor {
    int32_t colorId;
    Type_ColorKindType kind;
};
constexpr int32_t NoColor = -1;

// The value of a column in a part's row, or the fallback if there is no such row.
template <class T>
T PartValue(int32_t partId, T DBC_CharPartData::* column, T fallback) {
    // Passing false makes a missing row an ordinary case that yields the fallback. CheckCharData
    // passes true to have it logged.
    const Row<DBC_CharPartData> part = DBC_CharPartData::GetData(partId, false);
    return part ? part->*column : fallback;
}

// A colour id of 0 on the worn item means that the item's row supplies the colour. If SkinColorIdB
// is 0 and the row's SkinColorBId is 7, area B gets 7; if SkinColorIdB is 3, it gets 3. The
// material comes from the row in both cases.
PartColor WornColor(const CDEquipItem& worn, const DBC_ItemData& item, bool isAreaB) {
    if (isAreaB) return {worn.SkinColorIdB() ? worn.SkinColorIdB() : item.SkinColorBId, item.SkinColorBMeterialType};
    return {worn.SkinColorIdA() ? worn.SkinColorIdA() : item.SkinColorAId, item.SkinColorAMeterialType};
}

// The colour of a part that no item covers.
PartColor BareColor(const CDChar& look, Dye dye) {
    using Part = DBC_CharPartData;
    using enum Type_ColorKindType;
    const int32_t cloth = look.ClothSkinDataID();
    switch (dye) {
        case Dye::Eye:
            return {PartValue(look.EyeColorDataID(), &Part::DefaultEyeColorId, NoColor), EYE};
        // Two parts work together here: the hair colour part gives the colour, and the hair skin
        // part gives the material. A change of either one therefore has to mark Dye::Hair.
        case Dye::Hair:
            return {PartValue(look.HairColorDataID(), &Part::DefaultHairColorId, NoColor),
                    PartValue(look.HairSkinDataID(), &Part::DefaultClothSkinColorAMeterialType, HAIR)};
        // Without a hair item this part has no colour, but it shares the material of the hair. The
        // inner call ends at once, because the Hair case doesn't call BareColor again.
        case Dye::Hair_Acc:
            return {NoColor, BareColor(look, Dye::Hair).kind};
        case Dye::Body:
            return {PartValue(look.BodyColorDataID(), &Part::DefaultBodyColorId, NoColor), BODY};
        case Dye::CA:
            return {PartValue(cloth, &Part::DefaultClothSkinColorAId, NoColor),
                    PartValue(cloth, &Part::DefaultClothSkinColorAMeterialType, CLOTH)};
        case Dye::CB:
            return {PartValue(cloth, &Part::DefaultClothSkinColorBId, NoColor),
                    PartValue(cloth, &Part::DefaultClothSkinColorBMeterialType, CLOTH)};
        // The accessory parts end up here when their slot is empty or the worn item has no row.
        default:
            return {NoColor, CLOTH};
    }
}

PartColor ColorOf(const CDChar& look, Dye dye) {
    // An NPC gets no dye colour, whatever part ids and items it still holds from an earlier look.
    if (look.GetCharKind() != eVtCharKind::Player) return {NoColor, Type_ColorKindType::LEATHER};
    const DyeSource source = DyeSources[size_t(dye)];
    const std::shared_ptr<CDEquipItem> worn = look.GetSkinEquipItem(source.slot);
    // The row is null both for an empty slot and for a worn item whose id is unknown. Either way
    // the colour of the bare part is used.
    const Row<DBC_ItemData> item = worn ? worn->ItemData() : nullptr;
    return item ? WornColor(*worn, *item, source.isAreaB) : BareColor(look, dye);
}

// The slot that a part of the skeleton belongs to. Returns Max if it belongs to none.
eEquip SlotOf(eParts parts) {
    if (parts == eParts::hair) return eEquip::Hair;
    if (parts == eParts::clothes) return eEquip::Clothes;
    if (parts < eParts::accessory1 || parts > eParts::accessory4) return eEquip::Max;
    // Relies on both enums numbering the four accessories consecutively. For example, accessory3
    // lies two above accessory1, so the result is Accessory1 + 2, which is Accessory3.
    return eEquip(int32_t(eEquip::Accessory1) + int32_t(parts) - int32_t(eParts::accessory1));
}

}  // namespace

void CDChar::AddEquip(eEquip equip, std::shared_ptr<CDEquipItem> item) {
    // Callers may pass on the Max of a failed slot lookup, or a slot number cast from a record.
    // Such an item is dropped without a report.
    if (!item || equip < eEquip::Hair || equip >= eEquip::Max) return;
    item->SetByDB();
    m_EquipItems.Set(equip, std::move(item));
    MarkDirty(equip);
}

std::shared_ptr<CDEquipItem> CDChar::ItemEquip(const CDInventoryUniqItem* UniqueItem, eEquip ItemEquipType) {
    if (!UniqueItem) return nullptr;
    // Max means "find the slot" as an argument and "no slot" as a result. An accessory passed
    // without a slot goes to Accessory1, so a caller who wants another accessory slot must name
    // it.
    const eEquip slot = ItemEquipType == eEquip::Max ? GetItemEquipType(UniqueItem->ItemData()) : ItemEquipType;
    if (slot == eEquip::Max) return nullptr;
    // Copies the item first, because RemoveEquip may delete it.
    auto worn = std::make_shared<CDEquipItem>();
    UniqueItem->CopyTo(*worn);
    RemoveEquip(slot);
    AddEquip(slot, worn);
    return worn;
}

void CDChar::RemoveEquip(eEquip equip) {
    if (m_EquipItems.Remove(equip)) MarkDirty(equip);
}

void CDChar::RemoveEquipByUniqueKey(int64_t uniqueKey) {
    // The loop must end with the first match, because RemoveEquip erases the entry that the loop
    // stands on.
    for (const auto& [slot, worn] : m_EquipItems)
        if (worn->Item_UniqueKey == uniqueKey) return RemoveEquip(slot);
}

void CDChar::ClearEquip() {
    m_EquipItems.clear();
    // Marks the slots whether or not they held an item, because the map is already empty and can't
    // tell any more.
    for (int32_t slot = 0; slot < int32_t(eEquip::Max); ++slot) MarkDirty(eEquip(slot));
}

eEquip CDChar::GetItemEquipType(Row<DBC_ItemData> dbcItemData) {
    if (!dbcItemData) return eEquip::Max;
    switch (dbcItemData->SkinType) {
        case Type_ItemCharSkinType::EYE:
            return eEquip::Eye;
        case Type_ItemCharSkinType::HAIR:
            return eEquip::Hair;
        case Type_ItemCharSkinType::ZACC:
            return eEquip::Accessory1;
        // A skin type without a case of its own counts as clothes, so a new type that needs
        // another slot must be added above.
        default:
            return eEquip::Clothes;
    }
}

std::shared_ptr<CDEquipItem> CDChar::GetSkinEquipItem(eEquip equip) const { return ValueOrNull(m_EquipItems, equip); }

std::shared_ptr<CDEquipItem> CDChar::GetEquipItemType(const CDInventoryUniqItem& UniqueItem) const {
    // For an accessory this looks only in Accessory1, since the slot is derived from the skin type
    // alone. GetEquipItem searches the slots by unique key instead.
    return GetSkinEquipItem(GetItemEquipType(UniqueItem.ItemData()));
}

std::shared_ptr<CDEquipItem> CDChar::GetEquipItem(const CDInventoryUniqItem& UniqueItem) const {
    return FirstWhere(m_EquipItems,
                      [&](const CDEquipItem& worn) { return worn.Item_UniqueKey == UniqueItem.Item_UniqueKey; });
}

bool CDChar::IsEquipItemId(int32_t ItemId) const {
    // Compares Item_ID, so a second copy of a worn item counts as worn too. GetEquipItem tells
    // copies apart by Item_UniqueKey.
    return std::ranges::any_of(m_EquipItems, [&](const auto& entry) { return entry.second->Item_ID == ItemId; });
}

bool CDChar::IsReqBodyType(const CDInventoryUniqItem& item) const {
    const Row<DBC_ItemData> row = item.ItemData();
    // An item without a row, or with an empty list of body types, fits no body.
    return row && row->ReqBodyTypeArray.Contains(Ref_CharData(Char_ID()));
}

bool CDChar::IsGenderGirl() {
    // Reads the player's own character through CDUser, not the object it may be called on. The
    // answer is false while there is no user.
    const CDUser* me = CDUser::Mine();
    return me && me->Char->Char_ID() == int32_t(Ref_CharData::GIRL01);
}

std::vector<int32_t> CDChar::GetBuffValues(Ref_BuffDesc buffDesc) const {
    std::vector<int32_t> values;
    for (const auto& [slot, worn] : m_EquipItems)
        std::ranges::copy(VtUtil::GetItemBuffValues(worn->ItemData(), buffDesc), std::back_inserter(values));
    return values;
}

int32_t CDChar::GetBuffValue(Ref_BuffDesc buffDesc) const {
    const std::vector<int32_t> values = GetBuffValues(buffDesc);
    // If one worn item gives 5 and 3 and another gives 2, the result is 10. With nothing worn it
    // is 0.
    return std::accumulate(values.begin(), values.end(), 0);
}

void CDChar::GetEffectBuffItemIDList(std::vector<int32_t>& effectBuffIDList) const {
    for (const auto& [slot, worn] : m_EquipItems)
        if (VtUtil::IsEffectBuffItem(worn->ItemData())) effectBuffIDList.push_back(worn->Item_ID);
}

namespace {

struct PartAccess {
    Type_CharPartType type;
    const int32_t& (CDChar::*get)() const;
    void (CDChar::*set)(const int32_t&);
};
// The one mapping from part types to ids, shared by GetCharPartID, SetCharPartID and
// CheckCharData. It holds setters instead of fields, so that a change made through SetCharPartID
// also marks the affected colours.
constexpr PartAccess PartAccesses[] = {
    {Type_CharPartType::EYECOLOR, &CDChar::EyeColorDataID, &CDChar::SetEyeColorDataID},
    {Type_CharPartType::HAIRSKIN, &CDChar::HairSkinDataID, &CDChar::SetHairSkinDataID},
    {Type_CharPartType::HAIRCOLOR, &CDChar::HairColorDataID, &CDChar::SetHairColorDataID},
    {Type_CharPartType::CLOTHESSKIN, &CDChar::ClothSkinDataID, &CDChar::SetClothSkinDataID},
    {Type_CharPartType::BODYCOLOR, &CDChar::BodyColorDataID, &CDChar::SetBodyColorDataID},
    {Type_CharPartType::FACESKIN, &CDChar::FaceSkinDataID, &CDChar::SetFaceSkinDataID},
    {Type_CharPartType::BODYTYPE, &CDChar::Char_ID, &CDChar::SetChar_ID}};

}  // namespace

int32_t CDChar::GetCharPartID(Type_CharPartType partType) const {
    for (const PartAccess& part : PartAccesses)
        if (part.type == partType) return (this->*part.get)();
    return 0;
}

void CDChar::SetCharPartID(Type_CharPartType partType, int32_t partID) {
    for (const PartAccess& part : PartAccesses)
        if (part.type == partType) (this->*part.set)(partID);
}

std::shared_ptr<CDChar> CDChar::WithPart(const DBC_CharPartData& part) const {
    auto other = std::make_shared<CDChar>();
    other->CopyPartIds(*this);
    // ItemEquip copies each item, so changes to the new character's items don't reach this one. An
    // empty slot passes null, which ItemEquip ignores.
    for (const eEquip slot : {eEquip::Hair, eEquip::Eye}) other->ItemEquip(GetSkinEquipItem(slot).get(), slot);
    // Must come after CopyPartIds, which would otherwise overwrite the new part with the old one.
    other->SetCharPartID(part.CharPartType, part.CharPartId);
    return other;
}

void CDChar::SetDefaultParts(const DBC_CharData& body) {
    SetEyeColorDataID(body.DefaultEyeColorPartId);
    SetHairSkinDataID(body.DefaultHairSkinPartId);
    SetHairColorDataID(body.DefaultHairColorPartId);
    SetClothSkinDataID(body.DefaultClothSkinPartId);
    SetBodyColorDataID(body.DefaultBodyColorPartId);
    SetFaceSkinDataID(body.DefaultFaceSkinPartId);
}

void CDChar::CopyPartIds(const CDChar& other) { ::CopyTo<CDChar, CDChar>(*this, other); }

void CDChar::CheckCharData() const {
    DBC_CharData::GetData(Char_ID(), true);
    // BODYTYPE is left out because Char_ID is a row of DBC_CharData, which is looked up above. The
    // returned rows are ignored: the calls are made for the error they log.
    for (const PartAccess& part : PartAccesses)
        if (part.type != Type_CharPartType::BODYTYPE) DBC_CharPartData::GetData((this->*part.get)(), true);
}

Text CDChar::GetSkinName(eParts parts) const {
    if (Char_Kind != eVtCharKind::Player) return "";
    const eEquip slot = SlotOf(parts);
    // For the face, SlotOf gives Max, so no item is found and the switch below reads the face
    // part.
    if (const auto worn = GetSkinEquipItem(slot)) return worn->SkinName;
    switch (parts) {
        case eParts::hair:
            return PartValue(HairSkinDataID(), &DBC_CharPartData::DefaultHairSkin, Text(""));
        case eParts::face:
            return PartValue(FaceSkinDataID(), &DBC_CharPartData::DefaultFaceSkin, Text(""));
        case eParts::clothes:
            return PartValue(ClothSkinDataID(), &DBC_CharPartData::DefaultClothSkin, Text(""));
        default:
            return slot == eEquip::Max ? Text() : Text("");
    }
}

int32_t CDChar::GetSkinItemID(eParts parts) const {
    const auto worn = GetSkinEquipItem(SlotOf(parts));
    return worn ? worn->Item_ID : 0;
}

const VtDyeingPartsInfos& CDChar::GetDyeingPartsInfos() const {
    using eApplyKind = VtCharColorTable::eApplyKind;
    // Fills the mutable member in place, so a reference from an earlier call shows the new values
    // too. Between calls, the setters only raise isDirty; the stored colours stay old until this
    // loop runs.
    for (size_t part = 0; part < m_DyeingPartsInfos.size(); ++part) {
        const PartColor wanted = ColorOf(*this, Dye(part));
        const VtUtil::ColorListEntry color = VtUtil::GetColorListData(wanted.colorId);
        m_DyeingPartsInfos[part] = {.isDirty = false,
                                    .colorKind = wanted.kind,
                                    .compareColor = color.color,
                                    .applyKind = color.isCustom ? eApplyKind::Custom : eApplyKind::Default,
                                    .customIndex = color.customIndex};
    }
    return m_DyeingPartsInfos;
}

void CDChar::MarkDirty(std::initializer_list<Dye> parts) {
    for (Dye part : parts) m_DyeingPartsInfos[size_t(part)].isDirty = true;
}

void CDChar::MarkDirty(eEquip equip) {
    // Compares the slot with the table's rows, so a change of Clothes marks both CA and CB.
    for (size_t part = 0; part < size_t(Dye::Hair_Acc); ++part)
        if (DyeSources[part].slot == equip) m_DyeingPartsInfos[part].isDirty = true;
}

void CDChar::SetChar_ID(const int32_t& id) {
    // Like the setters below, this doesn't compare the old id with the new one, so setting the
    // same id again still marks the colours.
    Char_IDProperty = id;
    for (VtDyeingPartsInfo& info : m_DyeingPartsInfos) info.isDirty = true;
}

void CDChar::SetEyeColorDataID(const int32_t& id) {
    EyeColorDataIDProperty = id;
    MarkDirty({Dye::Eye});
}

void CDChar::SetHairSkinDataID(const int32_t& id) {
    HairSkinDataIDProperty = id;
    // The hair skin supplies the material of the hair's colour entry.
    MarkDirty({Dye::Hair});
}

void CDChar::SetHairColorDataID(const int32_t& id) {
    HairColorDataIdProperty = id;
    MarkDirty({Dye::Hair});
}

void CDChar::SetHairAccColorDataID(const int32_t& id) {
    HairAccColorDataIDProperty = id;
    MarkDirty({Dye::Hair_Acc});
}

void CDChar::SetClothSkinDataID(const int32_t& id) {
    ClothSkinDataIDProperty = id;
    // The row of a cloth skin has a separate colour and material for areas A and B, so both
    // entries depend on this id.
    MarkDirty({Dye::CA, Dye::CB});
}

void CDChar::SetBodyColorDataID(const int32_t& id) {
    BodyColorDataIDProperty = id;
    MarkDirty({Dye::Body});
}

void CDChar::SetZAccessory1(const int32_t& id) {
    ZAccessory1Property = id;
    MarkDirty({Dye::Acc1_Zacca, Dye::Acc1_Zaccb});
}

void CDChar::SetZAccessory2(const int32_t& id) {
    ZAccessory2Property = id;
    MarkDirty({Dye::Acc2_Zacca, Dye::Acc2_Zaccb});
}
