// Shows an item as it looks in use: clothes on the player, furniture as it stands in the field, a skin on some floor or
// wall. In the shop, a music box also plays its tune for a while. Opened from the item information window.
#pragma once

#include "data/store/Row.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Sprite;
class VtBGMPlay;
class VtKit2dFieldSprite;
class VtObjectHandler;
struct DBC_ItemData;

class VtUIWindowItemPreview final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowItemPreview)

public:
    // Opens the preview of an item. Null does nothing.
    void ShowPreviewWindow(Row<DBC_ItemData> item);
    // Pauses the background music, and plays the tune of the object that is shown.
    void StartPreviewListening();
    // Stops the tune. Plays the background music again if StartPreviewListening has paused it.
    void StopPreviewBGM();

    void OnShowAfter() override;
    void OnHideBefore() override;

    void OnClickCharRotCW();
    void OnClickCharRotCCW();

    // Set by the layout.
    Ref<VtUISubState> SubStatePreview;
    Ref<VtObjectHandler> m_ObjectHandler, m_CharacterObjectHandler;
    Ref<Sprite> m_ItemIconSprite;  // hidden while m_ObjectHandler shows the item
    Ref<Label> m_ItemNameLabel;
    Ref<Node> m_labelDescMusicbox;
    Ref<Node> m_FloorObject, m_WallObject;
    Ref<VtKit2dFieldSprite> m_FloorSprite, m_WallSprite;
    float m_fFreeListeningSec = 30;

private:
    void SettingPreviewWindow();
    void ShowClothing(const DBC_ItemData& item);
    void ShowSkin(const DBC_ItemData& item);
    void SetSprite(const DBC_ItemData& item);

    Row<DBC_ItemData> dbcItemData = nullptr;
    Ref<VtBGMPlay> m_previewBGM;
    Ref<VtBGMPlay> m_currentBGM;  // the background music, paused while a tune plays
};
