/*
 * Draws one row of part data in a list cell and passes taps on to the dress room window. The row
 * is looked up once, when the cell's ItemSlotData is made, and is drawn whenever the cell is
 * spawned, either on a head or as an icon. The window keeps the selection; the cell only reads it
 * while drawing. Despawning the cell also despawns the object on the head.
 */
#include "game/dress/room/VtUILayoutCharacterChangeSlot.h"

#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/PartOnHead.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/edit/CDEditMode.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutCharacterChangeSlot, VtUILayoutDrawItem, FIELD(m_ItemIconSprite), FIELD(Head),
         FIELD(m_ItemTagSprite), FIELD(m_Tag), FIELD(m_Toggle))
HANDLERS(VtUILayoutCharacterChangeSlot, HANDLER(OnDrawItemClick))

VtUILayoutCharacterChangeSlot::ItemSlotData::ItemSlotData(int32_t partId)
    : CharPartData(DBC_CharPartData::GetData(partId, true)) {}

eVtLayoutSpawnResult VtUILayoutCharacterChangeSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const auto* data = GetDrawData<ItemSlotData>(); data && data->CharPartData)
        SetCahrPartDataSlot(*data->CharPartData);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutCharacterChangeSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (Head) Head->DespawnObject();
}

void VtUILayoutCharacterChangeSlot::SetCahrPartDataSlot(const DBC_CharPartData& Data) {
    // The collider is off during the start tutorial, so the cell takes no taps then.
    if (Collider* collider = Get<Collider>()) collider->SetEnabled(!Constants::IsStartTutorial);
    VtUtil::SetAtlasSprite(m_ItemIconSprite.Get(), Type_AtlasType::ICONATLAS, Data.IconId);
    // The icon is set beforehand and hidden only if the head really shows the part, so a part that
    // can't be shown on a head still has a picture.
    const bool isOnHead = ShowPartOnHead(Head.Get(), *CDEditMode::Get()->EditCharactrEquip, Data, GetListRect(*this));
    VtUtil::SetActive(m_ItemIconSprite.Get(), !isOnHead);
    if (m_Tag && m_ItemTagSprite) {
        VtUtil::SetActive(m_Tag.Get(), true);
        VtUtil::SetActive(m_ItemTagSprite.Get(), true);
        VtUtil::SetShopTagInfo(Data.IconTagType, m_ItemTagSprite.Get(), m_Tag.Get(), 0, nullptr, nullptr);
    }
    // Without the window, the toggle keeps its previous state.
    if (const VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom())
        VtUtil::SetToggle(m_Toggle.Get(), room->nSelectCharPartId == Data.CharPartId);
}

void VtUILayoutCharacterChangeSlot::OnDrawItemClick() {
    const auto* data = GetDrawData<ItemSlotData>();
    // Copies the row out of the draw data, so ShowPartName can still use it even if SelectPartItem
    // changes the list and its cells.
    const Row<DBC_CharPartData> part = data ? data->CharPartData : nullptr;
    if (!part) return;
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom()) room->SelectPartItem(*part);
    // Places the name at the slot's frame. The slot itself can be larger, because a head can stick out of the frame.
    ShowPartName(*part, *this, m_Toggle && m_Toggle->activeSprite ? m_Toggle->activeSprite->GetNode() : GetNode());
}
