/*
 * Dresses a temporary character to show an item. SetPreveiwItem settles the body first: it keeps
 * the other character's look if the item fits that body, and otherwise takes the first body that
 * the item allows. PreivewItemEquip then picks the slot and makes a new item object. It can also
 * be called on its own to add further items to the same preview.
 */
#include "game/dress/CDPreviewChar.h"

#include "core/collections/VtKeyGenerator.h"
#include "game/dress/CDEquipItem.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_CharData.h"

DESCRIBE_EMPTY(CDPreviewChar, CDChar)

bool CDPreviewChar::SetPreveiwItem(const CDChar& other, int32_t itemID, int32_t SkinColorIdA, int32_t SkinColorIdB) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemID, true);
    if (!DBC_CharData::GetData(other.Char_ID(), true) || !item || item->ReqBodyTypeArray.empty()) return false;

    if (item->ReqBodyTypeArray.Contains(Ref_CharData(other.Char_ID()))) {
        const Equips outfit = other.EquipItems();  // copied, because `other` can be *this, and Clear would empty it
        Clear();
        CopyPartIds(other);
        for (const auto& [slot, worn] : outfit) ItemEquip(worn.get(), slot);
    } else {
        const Row<DBC_CharData> body = DBC_CharData::GetData(item->ReqBodyTypeArray.front(), true);
        // Checked before Clear, so a missing row leaves the preview as it was.
        if (!body) return false;
        Clear();
        SetChar_ID(body->CharId);
        SetDefaultParts(*body);
    }
    // Comes after the outfit, because the slot of an accessory depends on what is already worn.
    PreivewItemEquip(itemID, SkinColorIdA, SkinColorIdB);
    return true;
}

std::shared_ptr<CDEquipItem> CDPreviewChar::PreivewItemEquip(int32_t itemID, int32_t SkinColorIdA,
                                                             int32_t SkinColorIdB) {
    const Row<DBC_ItemData> item = itemID > 0 ? DBC_ItemData::GetData(itemID, true) : nullptr;
    if (!item) return nullptr;
    eEquip slot = GetItemEquipType(item);
    // Accessory1 is just a starting point here, as an accessory can go into any of four slots.
    if (slot == eEquip::Accessory1) slot = ChooseAccessorySlot(*item);

    auto worn = std::make_shared<CDEquipItem>();
    // This object is made on the spot and not read from a record, so it needs keys of its own.
    worn->Item_UniqueKey = VtKeyGenerator::Instance().NewKey();
    worn->Item_ClientKey = VtKeyGenerator::Instance().NewKey();
    // For example, an item that takes just colour A, called with 5 and 7, gets 5 and 0.
    worn->SetByDB(itemID, item->IsSkinColorA ? SkinColorIdA : 0, item->IsSkinColorB ? SkinColorIdB : 0);
    AddEquip(slot, worn);
    return worn;
}

// Prefers the slot with an accessory of the same kind, then a free slot. If all slots are taken, returns Accessory1.
CDChar::eEquip CDPreviewChar::ChooseAccessorySlot(const DBC_ItemData& accessory) const {
    constexpr eEquip slots[] = {eEquip::Accessory1, eEquip::Accessory2, eEquip::Accessory3, eEquip::Accessory4};
    // Two separate loops, so that the same kind in a later slot wins over an earlier free one. If
    // Accessory1 is free and Accessory3 holds the same kind, the result is Accessory3, and the
    // character doesn't wear two of that kind.
    for (eEquip slot : slots) {
        const auto worn = GetSkinEquipItem(slot);
        const Row<DBC_ItemData> item = worn ? worn->ItemData() : nullptr;
        if (item && item->AccPartType == accessory.AccPartType) return slot;
    }
    for (eEquip slot : slots)
        if (!m_EquipItems.Contains(slot)) return slot;
    return eEquip::Accessory1;
}
