// Runs the editing of wall and floor skins, with a VtUIRoomSkinSlot over each open zone. Works on CDEditMode's
// copies of the field and the inventory, and records every change for the save.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"
#include "game/edit/skins/SkinChangeRecords.h"

class CDInventoryItem;
class CDSkinItem;
class kit2dSpriteCollectionData;
class Template;
class VtFieldArea;
class VtUIRoomSkinSlot;
enum class eVtFieldAreaKind : int32_t;

class VtFieldSkinManager final : public Component, public SkinChangeRecords {
    CLASS_TYPE(VtFieldSkinManager)

public:
    using Skin = std::shared_ptr<CDSkinItem>;

    static inline Ref<VtFieldSkinManager> instance;         // null outside the scene MainRoom
    static constexpr float MATERIAL_LOAD_WAIT_SECONDS = 3;  // the longest wait for the pictures of a field's skins

    // Returns the collection that has the sprite, or the first one if none has it. Null if there are no collections.
    kit2dSpriteCollectionData* GetSpriteCollectionDataBySpriteName(std::string_view spriteName) const;

    // Begins skin editing, with a new slot for each open zone.
    bool CheckZoneCountAndShowSlots();
    bool ShowAllSlots();
    void HideAllSlots();
    void RemoveAllSlots();
    void RollBack() { RemoveAllSlots(); }
    // Returns the slot over a zone, or null if the zone has no area of this kind.
    VtUIRoomSkinSlot* GetSkinSlot(eVtFieldAreaKind areaKind, int32_t zoneId) const;
    VtUIRoomSkinSlot* GetSkinSlot(const VtFieldArea& area) const;

    // Puts a skin into the player's hand and, if necessary, begins skin editing. Highlights the slots that fit.
    bool OnEdit_InvenToSkinSlot(int64_t itemClientKey);
    const std::shared_ptr<CDInventoryItem>& GetTempInvenItem() const { return tempInvenItem; }
    void ClearTempInvenItem();

    // Functions that change a zone's skins (VtFieldSkinManagerEdits.cpp). The skin's Zone_UniqueKey names the zone.

    // Puts a skin from the inventory on a bare wall or floor.
    bool OnEdit_InvenToSkinSlotSetup(const Skin& newItem, bool showMsg);
    // Replaces a skin. If the old one doesn't fit into the inventory, the player can only sell it or cancel.
    void OnEdit_ChangeSkinItem(const Skin& oldItem, const Skin& newItem);
    // Put a zone's skin away, or sell it. The guild's skins can't be sold.
    bool OnEdit_SkinSlotToInven(const Skin& skinItem, bool showMsg, bool ChekcSlot);
    bool OnEdit_SkinSlotToSell(const Skin& SkinItem);
    // Opens VtUIWindowItemInfo for a slot's skin. There, the player can put the skin away or sell it.
    void ShowSkinsInfo(const VtUIRoomSkinSlot& skinSlot, eVtFieldAreaKind kind);

    // Undoes all changes to skins since the edit began, including sales.
    void CancelSkinEdit();
    // Forgets the recorded changes and the held skin. CDEditMode calls this whenever an edit begins, restarts or ends.
    void ClearSkinEdit();

    bool isShowSkinEdit = false;  // whether the skin slots over the zones are shown
    static bool IsEditing() { return instance && instance->isShowSkinEdit; }

    // Set by FieldSkinManager.template.
    Ref<Template> slotTemplate;
    List<Ref<kit2dSpriteCollectionData>> _roomSkinSpriteCollectionList;

private:
    void OnCreated() override { instance = this; }

    void CreateSlots(const std::vector<int32_t>& zones);
    Routine ShowSlotIndicatorHandler(Type_ItemPlaceSkinType type);
    void CloseAllIndicator();

    void CallPopup_Sell_byInvenFull(const Skin& oldItem, const Skin& newItem);
    void ResetChangeSkin(const Skin& oldItem, const Skin& newItem);
    void Call_Popup_Sell_Skin(const Skin& skin);
    void NoteChange();
    void TakeBackProceeds() const;

    Dict<int32_t, Ref<VtUIRoomSkinSlot>> m_dicZoneIDtoSlot;
    std::shared_ptr<CDInventoryItem> tempInvenItem;  // the skin in the player's hand, or null
};
