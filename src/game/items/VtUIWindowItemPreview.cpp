/*
 * Renders one stored item row and, for a music box, manages a short listening session.
 * ShowPreviewWindow stores the row and shows the window, OnShowAfter resets the parts, and
 * SettingPreviewWindow picks a rendering by item type: clothes on a model of the player, an object
 * through m_ObjectHandler, or a skin on a sample wall or floor. The session holds two tunes, the
 * previewed one and the paused one. Hiding the window, the timer and a new start all end it
 * through StopPreviewBGM.
 */
#include "game/items/VtUIWindowItemPreview.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDPreviewChar.h"
#include "game/dress/TurnCharacter.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/field/sprites/kit2dSpriteCollectionData.h"
#include "game/field/sprites/VtKit2dFieldSprite.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/CDItemInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDUser.h"
#include "game/sound/CDMusicBox.h"
#include "game/sound/VtBGMPlay.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowItemPreview, VtUIWindow, FIELD(SubStatePreview), FIELD(m_ObjectHandler),
         FIELD(m_CharacterObjectHandler), FIELD(m_ItemIconSprite), FIELD(m_ItemNameLabel), FIELD(m_labelDescMusicbox),
         FIELD(m_FloorObject), FIELD(m_WallObject), FIELD(m_FloorSprite), FIELD(m_WallSprite),
         FIELD(m_fFreeListeningSec))
HANDLERS(VtUIWindowItemPreview, HANDLER(OnClickCharRotCW), HANDLER(OnClickCharRotCCW))

namespace {

// Tags the delayed stop. CallLater and CancelCalls must use the same tag, or the pending stop
// can't be cancelled.
constexpr std::string_view StopCall = "StopPreviewBGM";

}  // namespace

void VtUIWindowItemPreview::ShowPreviewWindow(Row<DBC_ItemData> item) {
    // A request while the window is shown is dropped, so the stored row always matches the parts
    // that were set up for it.
    if (!item || IsShowState()) return;
    dbcItemData = item;
    ShowWindow();
}

void VtUIWindowItemPreview::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // The renderings only switch on what they need. Without this reset, the wall of the last item
    // would stay visible beside the floor of the next.
    for (const Ref<Node>& part : {m_FloorObject, m_WallObject, m_labelDescMusicbox})
        VtUtil::SetActive(part.Get(), false);
    VtUtil::SetActive(m_ItemIconSprite.Get(), false);
    if (!dbcItemData) return;
    SettingPreviewWindow();
    // Must follow SettingPreviewWindow, because the tune is looked up through m_ObjectHandler,
    // which that call fills.
    if (CDItemInfo::Get()->IsShowListeningButton()) StartPreviewListening();
}

void VtUIWindowItemPreview::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    StopPreviewBGM();
}

void VtUIWindowItemPreview::SettingPreviewWindow() {
    const DBC_ItemData& item = *dbcItemData;
    const bool isClothing = item.ItemType == Ref_ItemType::CLOTHITEM;
    if (SubStatePreview)
        SubStatePreview->SetState(isClothing ? eVtUISubState::Inventory_Avatar_preview
                                             : eVtUISubState::Inventory_Object_preview);
    // Done for every item type. Clothes and skins don't use this handler, so the last object would
    // otherwise remain in it.
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
    VtUtil::SetLabelText(m_ItemNameLabel.Get(), item.GetName());
    // An item that fits none of the three branches still gets its name and the object layout, but
    // no picture.
    if (isClothing)
        ShowClothing(item);
    else if (VtUtil::IsShownAsObject(&item))
        SetSprite(item);
    else if (item.ItemType == Ref_ItemType::PLACEITEM && item.PlaceType == Type_ItemPlaceType::SKINTYPE)
        ShowSkin(item);
}

void VtUIWindowItemPreview::ShowClothing(const DBC_ItemData& item) {
    const CDUser* me = CDUser::Mine();
    const VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo().IfShown();
    // If the item information window is open on a piece that the player owns, the preview takes
    // the colours of that piece. Otherwise, it takes the default colours of the item row.
    const CDInventoryUniqItem* owned = info ? info->CurrentUniqItem().get() : nullptr;
    const auto look = std::make_shared<CDPreviewChar>();
    // The tests run from left to right, so `me` is known to be set before its Char is read for
    // SetPreveiwItem.
    if (!me || !m_CharacterObjectHandler ||
        !look->SetPreveiwItem(*me->Char, item.ItemId, owned ? owned->SkinColorIdA() : item.SkinColorAId,
                              owned ? owned->SkinColorIdB() : item.SkinColorBId))
        return;
    m_CharacterObjectHandler->InitCustomObject(look);
    m_CharacterObjectHandler->SettingStartAnimInfo("stand01");
}

void VtUIWindowItemPreview::ShowSkin(const DBC_ItemData& item) {
    const bool isWall = item.PlaceSkinType == Type_ItemPlaceSkinType::CEILINGSKIN;
    // CEILINGSKIN uses the wall parts and FLOORSKIN the floor parts. For another skin type, both
    // stay hidden, as OnShowAfter left them.
    if (!isWall && item.PlaceSkinType != Type_ItemPlaceSkinType::FLOORSKIN) return;
    VtUtil::SetActive((isWall ? m_WallObject : m_FloorObject).Get(), true);
    VtKit2dFieldSprite* sample = (isWall ? m_WallSprite : m_FloorSprite).Get();
    if (!sample) return;
    // The collection for this sprite name is set before the name is applied. Without a skin
    // manager, the sample keeps the collection that it has.
    if (const VtFieldSkinManager* skins = VtFieldSkinManager::instance.Get())
        sample->SetCollection(skins->GetSpriteCollectionDataBySpriteName(item.ResId));
    sample->SetSprite(item.ResId);
}

void VtUIWindowItemPreview::SetSprite(const DBC_ItemData& item) {
    if (!m_ObjectHandler || !m_ItemIconSprite) return;
    m_ItemIconSprite->UpdateAnchors();
    m_ObjectHandler->SetClippingRect(basePanel());
    // SetKit2dSprite gets both the handler and the icon, and its result decides whether the icon
    // becomes visible.
    VtUtil::SetActive(m_ItemIconSprite.Get(),
                      VtUtil::SetKit2dSprite(m_ObjectHandler.Get(), &item, m_ItemIconSprite.Get()));
}

// Both buttons act on the character handler alone, and only the sign of the direction differs.
void VtUIWindowItemPreview::OnClickCharRotCW() { TurnCharacter(m_CharacterObjectHandler.Get(), 1); }
void VtUIWindowItemPreview::OnClickCharRotCCW() { TurnCharacter(m_CharacterObjectHandler.Get(), -1); }

void VtUIWindowItemPreview::StartPreviewListening() {
    // Ends an earlier session first. Otherwise the assignments below would drop the references to
    // a tune that still plays and to music that is still paused.
    StopPreviewBGM();
    const VtFieldActionCtrl* action = CDMusicBox::GetMusicBoxFieldAction(m_ObjectHandler.Get());
    // These tests come before the pause, so an object without a tune leaves the background music
    // alone.
    if (!action || !action->PlayTargetBGM || !CDMusicBox::IsMusicSwitchedOn()) return;
    m_currentBGM = VtBGMPlay::GetCurrentPlayBGM();
    if (m_currentBGM) m_currentBGM->PauseBGM();
    // Plays a copy, so that clearing IsLoop doesn't change the tune that belongs to the object's
    // action.
    m_previewBGM = action->PlayTargetBGM->CopyAs(action->PlayTargetBGM->name).Get<VtBGMPlay>();
    // The background music is already paused here, so a failed copy has to go through
    // StopPreviewBGM to resume it.
    if (!m_previewBGM) return StopPreviewBGM();
    m_previewBGM->IsLoop = false;
    m_previewBGM->Play();
    VtUtil::SetActive(m_labelDescMusicbox.Get(), true);
    CallLater(m_fFreeListeningSec, [this] { StopPreviewBGM(); }, StopCall);
}

void VtUIWindowItemPreview::StopPreviewBGM() {
    // Without this, a restart at second 25 of 30 would be cut off by the old timer after 5
    // seconds.
    CancelCalls(StopCall);
    VtUtil::SetActive(m_labelDescMusicbox.Get(), false);
    // Each member is emptied before its tune is used, so a repeated call finds null and does
    // nothing. The preview stops before the music resumes, so that they don't overlap.
    if (const Ref<VtBGMPlay> tune = std::exchange(m_previewBGM, nullptr)) tune->StopBGM();
    if (const Ref<VtBGMPlay> music = std::exchange(m_currentBGM, nullptr)) music->Play();
}
