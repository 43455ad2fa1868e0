/*
 * Shows one zone's wall and floor skins as icons over the field, and turns clicks and drags on
 * them into skin changes. SetArea stores the areas and positions and must run before init, which
 * shows the matching parts and icons; FollowCamera then keeps them over the field. The two
 * Show_Indicator flags say which part accepts the held skin. Clicks and drops that pass this test
 * end in PutOnHeldSkin, which builds the new skin and hands it to VtFieldSkinManager.
 */
#include "game/edit/skins/VtUIRoomSkinSlot.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/edit/CDSkinItem.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/edit/VtUIRoomEditHandler.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/VtGetItemMgr.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIRoomSkinSlot, Component, FIELD(WidgetGroupWall), FIELD(WidgetGroupFloor), FIELD(ItemSlot_Wall),
         FIELD(ItemSlot_Floor), FIELD(Icon_Wall), FIELD(Icon_Floor), FIELD(Indicator_Wall), FIELD(Indicator_Floor))
HANDLERS(VtUIRoomSkinSlot, HANDLER(OnClickWall_Empty), HANDLER(OnClickFloor_Empty), HANDLER(OnClickWall_Enquip),
         HANDLER(OnClickFloor_Enquip))

namespace {

constexpr eVtFieldAreaKind Wall = eVtFieldAreaKind::Wall, Floor = eVtFieldAreaKind::Floor;

// Any kind but Floor counts as a wall, and wall skins have the type CEILINGSKIN.
Type_ItemPlaceSkinType SkinTypeOf(eVtFieldAreaKind kind) {
    return kind == Floor ? Type_ItemPlaceSkinType::FLOORSKIN : Type_ItemPlaceSkinType::CEILINGSKIN;
}

// The point halfway between the two tiles in the world: x values of 2 and 6 give 4.
glm::vec3 GetSlotPos(TileCoord coord1, TileCoord coord2) {
    VtFieldTileMgr& tiles = *VtFieldTileMgr::Get();
    return (tiles.GetWorldPosByTileCoord(coord1, eVtFieldZValue::Zero) +
            tiles.GetWorldPosByTileCoord(coord2, eVtFieldZValue::Zero)) /
           2.0f;
}

void MoveOver(Node& widget, const glm::vec3& place) {
    const glm::vec3 position = VtUtil::CalcWorldToWidget(place);
    // Skips tiny moves, so the node isn't written to while the camera stands still.
    if (glm::distance(position, widget.GetPosition()) > 1e-5f) widget.SetPosition(position);
}

}  // namespace

void VtUIRoomSkinSlot::SetArea(int32_t zoneId, VtFieldArea& area) {
    MyZoneId = zoneId;
    MyZoneUniqueKey = CDEditMode::Get()->EditField->GetZoneUniqueKeyByID(zoneId);
    const VtFieldAreaInfo& info = area.Info;
    if (info.AreaKind == Wall) {
        mArea_Wall = &area;
        // The wall decides where the slot stands, whatever the order of the calls: it overwrites a
        // position set by the floor, and the floor sets one only if there is no wall yet.
        m_slotPos = GetSlotPos(info.StartCoord, info.Mid1);
        // Mirrors the whole slot, so the same widgets suit a wall on the other side.
        if (area.GetWallKind() == TileCoord::eWallKind::Right) GetNode().SetLocalScale({-1, 1, 1});
    } else if (info.AreaKind == Floor) {
        mArea_Floor = &area;
        // Kept apart from m_slotPos, so the floor part can lie in the middle of the floor while
        // the slot itself follows the wall.
        floorMiddle = GetSlotPos(info.StartCoord, info.EndCoord);
        if (!mArea_Wall) m_slotPos = GetSlotPos(info.Mid1, info.EndCoord);
    }
}

VtFieldArea* VtUIRoomSkinSlot::GetArea(eVtFieldAreaKind kind) const {
    return kind == Wall ? mArea_Wall.Get() : kind == Floor ? mArea_Floor.Get() : nullptr;
}

void VtUIRoomSkinSlot::init() {
    VtUtil::SetActive(WidgetGroupWall.Get(), bool(mArea_Wall));
    VtUtil::SetActive(WidgetGroupFloor.Get(), bool(mArea_Floor));
    SetDeActive_Indicators();
    SetSlotIconByZone();
    FollowCamera();
}

void VtUIRoomSkinSlot::FollowCamera() {
    // The slot goes first. Moving it afterwards would also shift a floor group that hangs below
    // it.
    MoveOver(GetNode(), m_slotPos);
    if (mArea_Floor && WidgetGroupFloor) MoveOver(*WidgetGroupFloor, floorMiddle);
}

std::shared_ptr<CDSkinItem> VtUIRoomSkinSlot::GetSkinItem(eVtFieldAreaKind kind) const {
    CDField::Skin skin;
    CDEditMode::Get()->EditField->GetSkinItem(MyZoneUniqueKey, SkinTypeOf(kind), skin);
    // Returns a copy, so that callers can still read the old skin after the field has changed.
    // OnEdit_ChangeSkinItem depends on this.
    return std::make_shared<CDSkinItem>(*skin);
}

void VtUIRoomSkinSlot::SetSlotIconByZone() {
    for (const eVtFieldAreaKind kind : {Wall, Floor}) {
        const std::shared_ptr<CDSkinItem> skin = GetSkinItem(kind);
        // A bare wall or floor, or a skin without item data, gets an empty name, which makes
        // SetSlotIcon hide the item slot.
        if (const Row<DBC_ItemData> item = skin->Item_ID > 0 ? skin->ItemData() : nullptr)
            SetSlotIcon(kind, item->AtlasType, item->IconId);
        else
            SetSlotIcon(kind, {}, "");
    }
}

void VtUIRoomSkinSlot::SetSlotIcon(eVtFieldAreaKind kind, Type_AtlasType atlasType, const std::string& name) {
    if (kind != Wall && kind != Floor) return;
    VtUtil::SetActive((kind == Wall ? ItemSlot_Wall : ItemSlot_Floor).Get(), !name.empty());
    if (!name.empty()) VtUtil::SetAtlasSprite((kind == Wall ? Icon_Wall : Icon_Floor).Get(), atlasType, name);
}

void VtUIRoomSkinSlot::ShowIndicator(Type_ItemPlaceSkinType type) {
    // The flags are kept besides the widgets because IsLit reads them, even if an indicator widget
    // is missing.
    Show_Indicator_Wall = type == SkinTypeOf(Wall);
    Show_Indicator_Floor = type == SkinTypeOf(Floor);
    VtUtil::SetActive(Indicator_Wall.Get(), Show_Indicator_Wall);
    VtUtil::SetActive(Indicator_Floor.Get(), Show_Indicator_Floor);
}

// Max is neither the wall's nor the floor's type, so both indicators go out.
void VtUIRoomSkinSlot::SetDeActive_Indicators() { ShowIndicator(Type_ItemPlaceSkinType::Max); }

bool VtUIRoomSkinSlot::IsLit(eVtFieldAreaKind kind) const {
    return kind == Wall ? Show_Indicator_Wall : Show_Indicator_Floor;
}

void VtUIRoomSkinSlot::OnClickWall_Empty() { OnClickEmpty(Wall); }

void VtUIRoomSkinSlot::OnClickFloor_Empty() { OnClickEmpty(Floor); }

void VtUIRoomSkinSlot::OnClickWall_Enquip() { OnClickSkin(Wall); }

void VtUIRoomSkinSlot::OnClickFloor_Enquip() { OnClickSkin(Floor); }

void VtUIRoomSkinSlot::OnClickEmpty(eVtFieldAreaKind kind) {
    // Without a fitting skin in the hand, the click opens the inventory at the skins of this kind
    // instead.
    if (IsLit(kind)) return PutOnHeldSkin(kind);
    VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit();
    if (!window) return;
    // The shop is offered if the player has no such skin. The inventory still opens below, since
    // OfferShop doesn't wait for the answer.
    if (CDEditMode::Get()->EditInventory->GetDisplaySkinStackItems(SkinTypeOf(kind), false).empty())
        OfferShop(SkinTypeOf(kind));
    window->UpdateInventoryUIOnlySkinItem(true, Type_ItemPlaceSkinType::Max, true);
    window->SetScrollBySkinKind(SkinTypeOf(kind));
    window->ShowBottomInven();
}

// Offers to go to the shop. If the player agrees, the unsaved changes are lost. When the player returns, an edit of the
// walls and floors begins.
void VtUIRoomSkinSlot::OfferShop(Type_ItemPlaceSkinType type) {
    // Many goods can't be bought in a room, so the shop isn't offered there. It isn't offered in the guild hall either,
    // because the guild has its own shop.
    if (ObjectManager::GetCurFieldType() != FieldType::Velmora) return;
    const auto isSkin = [type](const DBC_ItemData& item) {
        return item.PlaceType == Type_ItemPlaceType::SKINTYPE && item.PlaceSkinType == type;
    };
    // Runs only when the player agrees, after OfferShop has returned, so it holds its own copy of
    // the filter.
    const auto goThere = [isSkin] {
        VtUIBatch batch("ShopForSkins", {}, true);
        // The edit is cancelled before the shop opens, which is why the question below has another
        // text if there are changes to lose.
        VtUIRoomEditHandler::EditModeCancel();
        if (VtUIWindowRoomBottomEdit* window = VtUIMode::WindowRoomBottomEdit()) window->BeginLaterWithSkins();
        VtGetItemMgr::ShowInShop(isSkin);
        VtUIMode::End(eVtUIMode::RoomEdit, VtUIMode::useWindowTask);  // only needed if the shop hasn't opened
        batch.args = {VtUIMode::Current()};
    };
    const bool hasChanges = CDEditMode::Get()->IsCanRevert();
    VtString::MsgBoxOkCancel(
        VtString::Get(hasChanges ? Ref_UIString::Dsc_RoomEdit_Leave_For_Skins : Ref_UIString::Dsc_RoomEdit_Buy_Skins),
        OnOkYes(VtUIMode::WindowRoomBottomEdit().Get(), goThere));
}

void VtUIRoomSkinSlot::OnClickSkin(eVtFieldAreaKind kind) {
    VtFieldSkinManager* skins = VtFieldSkinManager::instance.Get();
    // With an empty hand, the click shows the skin's window. With a skin in the hand, it replaces
    // the old one, but only where the indicator is lit: a held floor skin does nothing on a wall.
    if (skins && !skins->GetTempInvenItem())
        skins->ShowSkinsInfo(*this, kind);
    else if (IsLit(kind))
        PutOnHeldSkin(kind);
}

void VtUIRoomSkinSlot::SetSkinByDrag(const VtUILayoutInventorySlot::ItemSlotData& slotData) {
    // The dragged item only decides between wall and floor. What is put on is the manager's held
    // skin, so the drag must have gone through OnEdit_InvenToSkinSlot first. A drop before the
    // indicators light up has no effect.
    for (const eVtFieldAreaKind kind : {Wall, Floor})
        if (slotData.ItemData() && slotData.ItemData()->PlaceSkinType == SkinTypeOf(kind) && IsLit(kind))
            PutOnHeldSkin(kind);
}

void VtUIRoomSkinSlot::PutOnHeldSkin(eVtFieldAreaKind kind) {
    VtFieldSkinManager* skins = VtFieldSkinManager::instance.Get();
    // Holds its own reference, because the manager empties the hand during the change.
    const std::shared_ptr<CDInventoryItem> held = skins ? skins->GetTempInvenItem() : nullptr;
    if (!held) return;
    const std::shared_ptr<CDSkinItem> oldItem = GetSkinItem(kind);
    // Replacing a skin with the same one would change nothing, so the player is only told. The
    // skin stays in the hand.
    if (oldItem->Item_ID == held->Item_ID) {
        VtString::MsgBoxOk(VtString::Get(Ref_MessageBox::Room_Edit_SameSkin));
        return;
    }
    if (!GetArea(kind)) {
        VtString::MsgBox(Ref_MessageBox::Room_Edit_Failed);
        return;
    }
    const auto newItem = std::make_shared<CDSkinItem>(SkinTypeOf(kind));
    newItem->SetByDB(MyZoneUniqueKey, held->Item_ID);
    // OnEdit_InvenToSkinSlotSetup refuses a client key below 1, so the held item's key must be
    // copied too.
    newItem->Item_ClientKey = held->Item_ClientKey;
    // An Item_ID below 1 means bare, so nothing has to go back to the inventory. Otherwise the
    // manager must also find a place for the old skin.
    if (oldItem->Item_ID < 1)
        skins->OnEdit_InvenToSkinSlotSetup(newItem, true);
    else
        skins->OnEdit_ChangeSkinItem(oldItem, newItem);
}
