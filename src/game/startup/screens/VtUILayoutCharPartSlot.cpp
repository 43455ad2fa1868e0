/*
 * Draws one cell from its SlotData each time the cell is spawned or its window asks for a redraw.
 * UpdateSlotInfo picks the icons and tints, lets ShowPartOnHead replace them with a head, and then
 * sets the selection marks. The cell stores no selection of its own but asks the owner, so the
 * owner must redraw the cells after its selection changes.
 */
#include "game/startup/screens/VtUILayoutCharPartSlot.h"

#include "data/indexes/VtUtilColorList.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/PartOnHead.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/enums/Type_CharPartType.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutCharPartSlot, VtUILayoutDrawItem, FIELD(ItemIconSprite), FIELD(ItemIconSpriteA),
         FIELD(ItemIconSpriteB), FIELD(Head), FIELD(SelectedObject), FIELD(SelectedBG), FIELD(Toggle))

VtUILayoutCharPartSlot::SlotData::SlotData(int32_t partId, int32_t index, const ICharPartSlotOwner& owner)
    : m_CharPartData(DBC_CharPartData::GetData(partId, true)), index(index), m_Owner(owner) {}

bool VtUILayoutCharPartSlot::SlotData::IsSelected() const {
    // A slot whose part id has no row never counts as selected.
    return m_CharPartData && m_Owner.IsSelectedSlot(m_CharPartData->CharPartId);
}

eVtLayoutSpawnResult VtUILayoutCharPartSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    UpdateSlotInfo(true);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutCharPartSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (Head) Head->DespawnObject();
}

static void ShowLayer(Sprite* layer, const std::string& icon, const VtUIAtlasManager* atlases) {
    VtUtil::SetActive(layer, !icon.empty());
    if (atlases && !icon.empty()) atlases->SetSpriteInfo(layer, Type_AtlasType::ICONATLAS, icon);
}

void VtUILayoutCharPartSlot::UpdateSlotInfo(bool isSpawn) {
    const SlotData* data = GetDrawData<SlotData>();
    // Without data or a row, the cell keeps what it showed before.
    if (!data || !data->m_CharPartData) return;
    const DBC_CharPartData& part = *data->m_CharPartData;
    Row<DBC_CharPartData> drawn = &part;
    // The tints start from the same value at each redraw, so a cell that is used again does not
    // keep the colours of its former part.
    Color colorA{1}, colorB{1};
    if (part.CharPartType == Type_CharPartType::CLOTHESSKIN) {
        colorA = VtUtil::GetColorById(part.DefaultClothSkinColorAId);
        colorB = VtUtil::GetColorById(part.DefaultClothSkinColorBId);
    } else if (part.CharPartType == Type_CharPartType::HAIRCOLOR) {
        // A hair colour is shown on the character's current hair.
        if (const Row<DBC_CharPartData> hair = data->m_Owner.GetCurrentPartData(Type_CharPartType::HAIRSKIN))
            drawn = hair;
        // Both layers take the one hair colour. If the owner has no current hair, the part's own
        // icons stay in use.
        colorA = colorB = VtUtil::GetColorById(part.DefaultHairColorId);
    }
    VtUtil::SetWidgetColor(ItemIconSpriteA.Get(), colorA);
    VtUtil::SetWidgetColor(ItemIconSpriteB.Get(), colorB);
    const VtUIAtlasManager* atlases = VtUIAtlasManager::Get();
    if (atlases) atlases->SetSpriteInfo(ItemIconSprite.Get(), Type_AtlasType::ICONATLAS, drawn->IconId);
    ShowLayer(ItemIconSpriteA.Get(), drawn->IconId_ColorA, atlases);
    ShowLayer(ItemIconSpriteB.Get(), drawn->IconId_ColorB, atlases);
    // Comes after the icons are set, because its result decides whether they stay visible.
    const bool isOnHead = ShowPartOnHead(Head.Get(), data->m_Owner.GetLook(), part, GetListRect(*this));
    VtUtil::SetActive(ItemIconSprite.Get(), !isOnHead);
    // The layers are only hidden here. When there is no head, ShowLayer has already shown or
    // hidden each one by whether it has an icon.
    if (isOnHead)
        for (const Ref<Sprite>& layer : {ItemIconSpriteA, ItemIconSpriteB}) VtUtil::SetActive(layer.Get(), false);

    const bool isSelected = data->IsSelected();
    VtUtil::SetActiveWithTweenPlayer(SelectedObject.Get(), isSelected, isSpawn);
    VtUtil::SetActive(SelectedBG.Get(), isSelected);
    VtUtil::SetToggle(Toggle.Get(), isSelected);
}
