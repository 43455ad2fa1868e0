// Fills characters from records, writes them into records, and makes random characters.
#include "core/collections/VtKeyGenerator.h"
#include "core/diagnostics/VtUtilCrash.h"
#include "data/indexes/VtUtilTestData.h"
#include "engine/base/Format.h"
#include "game/characters/VtUtilCharacter.h"
#include "game/dress/CDAvatar.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDEquipItem.h"
#include "game/dress/room/EquipSlots.h"
#include "game/items/VtUtilItem.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_CharPartType.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "net/VtNetRandom.h"

namespace {

using eEquip = CDChar::eEquip;

// Returns the item's slot, or Max if there is none. An accessory goes into the slot that the server has saved.
eEquip SavedSlotOf(const CDEquipItem& worn) {
    // Items that are unknown or aren't clothing get Max. AddEquip then drops them, and a lookup in
    // that slot finds nothing, so they never count as a clash.
    const Row<DBC_ItemData> item = worn.ItemData();
    if (!item || item->ItemType != Ref_ItemType::CLOTHITEM) return eEquip::Max;
    return VtUtil::ConvertEquipPart(item->SkinType, int32_t(worn.AccessorySlot));
}

// Both items must have a row, because their names are read without a check. That holds for the
// caller, which only finds a clash in a slot that SavedSlotOf gave to both. In the message, "old"
// is the item that stays on and "new" is the one left out.
void ReportSlotClash(eEquip slot, const CDEquipItem& kept, const CDEquipItem& dropped) {
    VtUtil::Crash_Log(Format("[ oldItemID = {0}, oldItemName = {1}, newItemID = {2}, newItemName = {3} ]", kept.Item_ID,
                             kept.ItemData()->GetName(), dropped.Item_ID, dropped.ItemData()->GetName()));
    VtUtil::Crash_Exception(Format("CDChar.EquipItem ContainsKey = {0}", slot));
}

// Picks one of the rows at random; null if there are none.
template <class RowRange>
auto DrawRow(const RowRange& rows) -> std::remove_cvref_t<decltype(rows[0])> {
    // The check for an empty range must come first, since there would be no valid index to draw.
    return rows.empty() ? nullptr : rows[size_t(VtNetRandom::CreateRandomNumber(0, int32_t(rows.size())))];
}

// Picks at random one of the parts that players with this body can choose. For BODYTYPE, charId doesn't matter.
Row<DBC_CharPartData> DrawPart(Type_CharPartType type, int32_t charId) {
    std::vector<Row<DBC_CharPartData>> parts;
    for (Row<DBC_CharPartData> part : DBC_CharPartData::GetAll()) {
        // The body test is skipped for BODYTYPE because MakeRandomChar draws the body before it
        // has a charId.
        const bool fits = type == Type_CharPartType::BODYTYPE || part->ReqBodyType == Ref_CharData(charId);
        if (fits && part->CharPartType == type && (part->IsCreate || part->IsDressroom)) parts.push_back(part);
    }
    return DrawRow(parts);
}

Row<DBC_ItemData> DrawClothing(Type_ItemCharSkinType type, int32_t charId) {
    std::vector<Row<DBC_ItemData>> items;
    for (Row<DBC_ItemData> item : DBC_ItemData::GetAll()) {
        if (item->ItemType != Ref_ItemType::CLOTHITEM || item->SkinType != type) continue;
        if (!VtUtil::IsDBCShow(item->IsShow, item->IsTestData)) continue;
        // Adds the item once for each time its list names this body, so an item that doesn't name
        // it is left out. If one item names the body once and another names it twice, the second
        // fills two of the three entries.
        items.insert(items.end(), size_t(std::ranges::count(item->ReqBodyTypeArray, Ref_CharData(charId))), item);
    }
    return DrawRow(items);
}

}  // namespace

// Callers fill PartIds by position. All its fields are int32_t, so the compiler won't notice two
// swapped ids; keep the order of the struct. The ids go through the setters to mark the colours,
// and clothes from the earlier look are taken off before the caller adds new ones.
void CDChar::BecomeUndressedPlayer(const PartIds& ids) {
    Char_Kind = eVtCharKind::Player;
    SetChar_ID(ids.body);
    SetEyeColorDataID(ids.eyeColor);
    SetHairSkinDataID(ids.hairSkin);
    SetHairColorDataID(ids.hairColor);
    SetClothSkinDataID(ids.clothSkin);
    SetBodyColorDataID(ids.bodyColor);
    SetFaceSkinDataID(ids.faceSkin);
    ClearEquip();
}

void CDChar::SetByDB(const VtDBChar& dbChar) {
    BecomeUndressedPlayer({dbChar.Char_ID, dbChar.EyeColorDataID, dbChar.HairSkinDataID, dbChar.HairColorDataID,
                           dbChar.ClothSkinDataID, dbChar.BodyColorDataID, dbChar.FaceSkinDataID});
    for (const auto& [slot, record] : dbChar.EquipItemDic) {
        auto worn = std::make_shared<CDEquipItem>();
        worn->SetByDB(record);
        // Set after SetByDB, so that the number derived from the dictionary's slot is the one that
        // stays.
        worn->AccessorySlot = Type_AccessorySlot(EquipSlots::GetAccessoryNumber(slot));
        AddEquip(slot, std::move(worn));
    }
    CheckCharData();
}

void CDChar::SetByDB(const UserProfile* userProfile, const List<UserDressroomItem>& equipItems) {
    if (const UserProfile* profile = userProfile) {
        BecomeUndressedPlayer({profile->characterId, profile->eyeColorId, profile->hairSkinId, profile->hairColorId,
                               profile->clothSkinId, profile->bodyColorId, profile->faceSkinId});
        for (const UserDressroomItem& record : equipItems) {
            auto worn = std::make_shared<CDEquipItem>();
            worn->SetByDB(record);
            const eEquip slot = SavedSlotOf(*worn);
            // BecomeUndressedPlayer has emptied the slots, so a clash can only be between two
            // items of this list, and the list's order decides which one is worn.
            if (const auto first = GetSkinEquipItem(slot))
                ReportSlotClash(slot, *first, *worn);
            else
                AddEquip(slot, std::move(worn));
        }
    }
    CheckCharData();
}

void CDChar::SetByDB(const UserProfile* userProfile, const Dict<int64_t, UserDressroomItem>& equipItemDic) {
    List<UserDressroomItem> items;
    // The keys aren't needed. If two items clash, the dictionary's iteration order decides which
    // one is kept.
    for (const auto& [key, item] : equipItemDic) items.push_back(item);
    SetByDB(userProfile, items);
}

void CDChar::SetByDB(const UserProfile* userProfile, const Dict<int64_t, UserDressroomItem>& equipItemDic,
                     const UserAvatar* userAvatar) {
    // Saved before the inner SetByDB, which takes the clothes off. This copies the pointers, so
    // the same item objects are put back below. A dictionary that is present but empty is a
    // different case: nothing is saved, and the character ends up undressed.
    const Equips outfit = equipItemDic.IsNone() ? m_EquipItems : Equips();
    List<UserDressroomItem> items;
    for (const auto& [key, item] : equipItemDic)
        if (userAvatar && item.avatarId == userAvatar->avatarId) items.push_back(item);
    SetByDB(userProfile, items);
    for (const auto& [slot, worn] : outfit) AddEquip(slot, worn);
}

void CDChar::SetByDB(const CDAvatar* avatar, const std::vector<std::shared_ptr<CDInventoryUniqItem>>& equipItems) {
    if (avatar) {
        BecomeUndressedPlayer({avatar->CharacterId, avatar->EyeColorId, avatar->HairSkinId, avatar->HairColorId,
                               avatar->ClothSkinId, avatar->BodyColorId, avatar->FaceSkinId});
        for (const auto& item : equipItems) {
            auto worn = std::make_shared<CDEquipItem>();
            // The character wears a copy, so the inventory's own item isn't shared with it. The
            // pointers in equipItems must not be null.
            item->CopyTo(*worn);
            // Don't move worn here: the order in which arguments are evaluated isn't fixed, so the
            // move could empty the pointer before SavedSlotOf reads it.
            AddEquip(SavedSlotOf(*worn), worn);
        }
    }
    CheckCharData();
}

void CDChar::SetByDB(const GameFeed_Avatar* AvatarInfo) {
    if (!AvatarInfo) return;
    const GameFeed_Avatar& look = *AvatarInfo;
    const Rows<DBC_CharData> bodies = DBC_CharData::GetAll();
    const Row<DBC_CharData> body = DBC_CharData::GetData(look.CI, false);
    // Parts and clothes fit only the body for which they are made, so they are ignored if the body is unknown.
    BecomeUndressedPlayer({body || bodies.empty() ? look.CI : bodies[0]->CharId, 0, 0, 0, 0, 0, 0});
    // The defaults go in first, and the loop below replaces only those whose id in the record has
    // a row. An unknown eye colour, for example, leaves DefaultEyeColorPartId in place. If the
    // table of bodies is empty, the part ids stay 0.
    if (body || !bodies.empty()) SetDefaultParts(body ? *body : *bodies[0]);
    if (!body) return;

    using enum Type_CharPartType;
    for (const auto& [type, partId] : {std::pair(EYECOLOR, look.EC),
                                       {HAIRSKIN, look.HS},
                                       {HAIRCOLOR, look.HC},
                                       {CLOTHESSKIN, look.CS},
                                       {BODYCOLOR, look.BC},
                                       {FACESKIN, look.FS}})
        if (DBC_CharPartData::GetData(partId, false)) SetCharPartID(type, partId);
    for (const auto& [slot, equip] : look.Equips) {
        if (!DBC_ItemData::GetData(equip.ID, false)) continue;
        auto worn = std::make_shared<CDEquipItem>();
        worn->SetByDB(equip.ID, equip.CA, equip.CB);
        // The slot is a plain number in the record. AddEquip ignores it if it is outside the range
        // of eEquip.
        AddEquip(eEquip(slot), std::move(worn));
    }
}

void CDChar::SetByNpcPlayerID(std::string_view npcPlayerID) {
    const Rows<DBC_NpcData> npcs = DBC_NpcData::GetAll();
    Char_Kind = eVtCharKind::Npc;
    // The argument of value_or is evaluated even when the id could be read, so the check for an
    // empty table is needed in both cases.
    SetChar_ID(VtUtil::ReadNpcId(npcPlayerID).value_or(npcs.empty() ? 0 : npcs[0]->NpcId));
}

// The counterpart of the SetByDB that takes a GameFeed_Avatar, which casts the slot numbers back
// to eEquip. Colour ids are written as they are: a 0 stays 0 and isn't replaced by the colour from
// the item's row.
GameFeed_Avatar CDChar::GetGameFeedAvatar() const {
    GameFeed_Avatar look;
    look.CI = Char_ID();
    look.EC = EyeColorDataID();
    look.HS = HairSkinDataID();
    look.HC = HairColorDataID();
    look.CS = ClothSkinDataID();
    look.BC = BodyColorDataID();
    look.FS = FaceSkinDataID();
    for (const auto& [slot, worn] : m_EquipItems) {
        GameFeed_Equip& equip = look.Equips[int32_t(slot)];
        equip.ID = worn->Item_ID;
        equip.CA = worn->SkinColorIdA();
        equip.CB = worn->SkinColorIdB();
    }
    return look;
}

std::shared_ptr<CDChar> CDChar::MakeRandomChar() {
    using enum Type_CharPartType;
    // The body has to come first, because the draws below filter parts and clothes by Char_ID. If
    // a draw finds no candidate, that part keeps the id 0 or that slot stays empty. Accessories
    // aren't drawn.
    const Row<DBC_CharPartData> body = DrawPart(BODYTYPE, 0);
    if (!body) return nullptr;

    auto look = std::make_shared<CDChar>();
    // Char_ID takes DefaultCharId, not CharPartId, because it refers to a row of DBC_CharData.
    look->SetChar_ID(body->DefaultCharId);
    for (Type_CharPartType type : {EYECOLOR, HAIRSKIN, HAIRCOLOR, CLOTHESSKIN, BODYCOLOR, FACESKIN})
        if (const Row<DBC_CharPartData> part = DrawPart(type, look->Char_ID()))
            look->SetCharPartID(type, part->CharPartId);
    for (auto type : {Type_ItemCharSkinType::EYE, Type_ItemCharSkinType::HAIR, Type_ItemCharSkinType::CLOTHES})
        if (const Row<DBC_ItemData> item = DrawClothing(type, look->Char_ID()))
            look->AddEquip(GetItemEquipType(item), MakeRandomEquip(*item));
    return look;
}

std::shared_ptr<CDEquipItem> CDChar::MakeRandomEquip(const DBC_ItemData& dbcItemData) {
    auto worn = std::make_shared<CDEquipItem>();
    worn->Item_ClientKey = VtKeyGenerator::Instance().NewKey();
    worn->ItemName = dbcItemData.GetName();
    // The two areas get independent colours, so they usually differ.
    worn->SetByDB(dbcItemData.ItemId, GetRandomColorID(), GetRandomColorID());
    return worn;
}

int32_t CDChar::GetRandomColorID() {
    const Row<DBC_ColorListData> color = DrawRow(DBC_ColorListData::GetAll());
    // The 0 for an empty table fits WornColor, which reads 0 as the item's own colour.
    return color ? color->ColorId : 0;
}
