#include "game/dress/room/VtUILayoutCharacterChangeSlot.h"

#include "core/settings/Constants.h"
#include "data/indexes/VtUtilColorList.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/edit/CDEditMode.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/enums/Type_CharPartType.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutCharacterChangeSlot, VtUILayoutDrawItem, FIELD(m_ItemIconSprite), FIELD(m_SkinLayer),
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

void VtUILayoutCharacterChangeSlot::SetCahrPartDataSlot(const DBC_CharPartData& Data) {
    if (Collider* collider = Get<Collider>()) collider->SetEnabled(!Constants::IsStartTutorial);
    VtUtil::SetAtlasSprite(m_ItemIconSprite.Get(), Type_AtlasType::ICONATLAS, Data.IconId);
    ShowOwnSkin(Data);
    if (m_Tag && m_ItemTagSprite) {
        VtUtil::SetActive(m_Tag.Get(), true);
        VtUtil::SetActive(m_ItemTagSprite.Get(), true);
        VtUtil::SetShopTagInfo(Data.IconTagType, m_ItemTagSprite.Get(), m_Tag.Get(), 0, nullptr, nullptr);
    }
    if (const VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom())
        VtUtil::SetToggle(m_Toggle.Get(), room->nSelectCharPartId == Data.CharPartId);
}

// A face is shown in the colour of the player's skin.
void VtUILayoutCharacterChangeSlot::ShowOwnSkin(const DBC_CharPartData& part) {
    const auto& look = CDEditMode::Get()->EditCharactrEquip;
    const Row<DBC_CharPartData> skin =
        look ? DBC_CharPartData::GetData(look->GetCharPartID(Type_CharPartType::BODYCOLOR), true) : nullptr;
    const bool isShown = skin && part.CharPartType == Type_CharPartType::FACESKIN && !part.IconId_ColorA.empty();
    VtUtil::SetActive(m_SkinLayer.Get(), isShown);
    if (!isShown) return;
    VtUtil::SetAtlasSprite(m_SkinLayer.Get(), Type_AtlasType::ICONATLAS, part.IconId_ColorA);
    VtUtil::SetWidgetColor(m_SkinLayer.Get(), VtUtil::GetColorById(skin->DefaultBodyColorId));
}

void VtUILayoutCharacterChangeSlot::OnDrawItemClick() {
    const auto* data = GetDrawData<ItemSlotData>();
    const Row<DBC_CharPartData> part = data ? data->CharPartData : nullptr;
    if (!part) return;
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom()) room->SelectPartItem(*part);
    if (VtUIWindowTooltipString* tooltip = VtUIMode::WindowTooltipString())
        tooltip->ShowTooltip(part->GetName(), GetNode(), Pivot::Top, true, false);
}
