// Checks the player's changes to a layout, and sends the request that saves them.
#include "core/diagnostics/VtUtilCrash.h"
#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDRoomInfo.h"
#include "game/edit/LayoutRequests.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/edit/VtRequestEdit.h"
#include "game/edit/VtUIRoomEditHandler.h"
#include "game/edit/VtUIWindowRoomBottomEdit.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUIWindowPopupItemSell.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/net/field.h"
#include "generated/net/localhome.h"
#include "ui/window/VtUIMode.h"

namespace {

// An object in a wrong place counts as misplaced only if the player can move it.
bool CanBeMisplaced(const CDFieldObject* record) {
    // A missing record, or one without an item row, is never misplaced, so callers can pass a null
    // pointer.
    const Row<DBC_ItemData> item = record ? record->ItemData() : nullptr;
    if (!item) return false;
    if (item->PlaceType == Type_ItemPlaceType::FUNITURETYPE) return item->IsMove;
    // Produce counts unless it is of the collect type. Objects with other place types are never
    // reported.
    return item->PlaceType == Type_ItemPlaceType::PRODUCETYPE && item->FarmType != Type_FarmType::COLLECTTYPE;
}

struct HomePoints {
    int32_t now, saved;  // the points before and after saving the edit
};

// Inside a room, only points up to the room's MaxDeco count. Example: with edited points 120,
// MaxDeco 100, m_LimitedDeco 80 and currentDecoPoint 50, the change is 100 - 80 = 20, so now is 50
// and saved is 70. Without a room or the server's deco info, the display points of the two
// profiles are compared instead.
HomePoints GetHomePoints(const CDUser& me) {
    const CDProfile& edited = *CDEditMode::Get()->EditProfile;
    const CDHome::RoomInfo room = me.Home->isInRoom() ? me.Home->CurrentRoominfo() : nullptr;
    const DecoInfo* home = me.Profile->ServerDecoInfo.Get();
    if (!room || !home) return {me.Profile->DisplayDecoPoint(), edited.DisplayDecoPoint()};
    const int32_t change = std::min(edited.DecoPoint(), room->MaxDeco()) - room->m_LimitedDeco;
    return {home->currentDecoPoint, home->currentDecoPoint + change};
}

// Whether the home has enough decoration points to save the edit. If not, a message tells the player.
bool CheckInvalidDeco(const FieldChanges::Objects& objDic) {
    // An entry without an item row counts as free.
    const auto costsPoints = [](const auto& entry) {
        const Row<DBC_ItemData> item = entry.second->ItemData();
        return item && item->DecoPoint < 0;
    };
    // Where the penalty isn't used, or without a user, me is null and the save passes unchecked.
    const CDUser* me = VtUIWindowRoomBottomEdit::IsUseDecoPanelty() ? CDUser::Mine() : nullptr;
    if (!me) return true;
    // Examples: from -10 to -10 passes if no new object costs points, and from -10 to -12 fails.
    // From -10 to -5 still fails if one of the new objects has negative points.
    const HomePoints points = GetHomePoints(*me);
    // If the home's points are below 0 after an edit, the edit must not have lowered them or added an object that costs
    // points.
    if (points.saved >= 0 || (points.saved >= points.now && std::ranges::none_of(objDic, costsPoints))) return true;
    VtString::MsgBoxOk(VtString::Get(Ref_MessageBox::Room_Edit_Finish_Failed));
    return false;
}

}  // namespace

bool VtUIWindowRoomBottomEdit::CheckBag() {
    const CDEditModeInventory& inventory = *CDEditMode::Get()->EditInventory;
    // A bag that was too full before the edit may stay as full as it was.
    const int32_t before = CDUser::Mine() ? CDUser::Mine()->Inventory->CurrentInventorySlotCount() : 0;
    // Checked only if UseCollectAll is set and the penalty is in use. Example with 100 slots: if
    // 105 were taken before the edit, 105 passes and 106 fails; if 60 were taken, the limit is
    // 100.
    if (!UseCollectAll || !IsUseDecoPanelty() ||
        inventory.CurrentInventorySlotCount() <= std::max(inventory.InventorySlotCount(), before))
        return true;
    VtString::MsgBox(Ref_MessageBox::EditeMode_SelecetAll_Fail);
    showEditUI(true);
    return false;
}

// Does nothing while an object is attached. Without misplaced objects it saves at once; otherwise
// the player decides, and the save waits for the answer.
void VtUIWindowRoomBottomEdit::OnEdit_Complete() {
    const ObjectManager* objects = ObjectManager::instance.Get();
    if (!objects || objects->attachObject()) return;
    int32_t misplaced = 0;
    // Each misplaced object replaces the one before, so a refusal leads the player to the last one
    // found, while the message gives the full count.
    Ref<VtPlacementObject> last;
    for (VtPlacementObject* object : objects->furnitures()) {
        if (!CanBeMisplaced(object->contextData.get()) ||
            objects->CheckPositionCorrect(object, VtObjectType::FURNITURE))
            continue;
        ++misplaced;
        last = object;
    }
    if (misplaced == 0) return SaveByFieldKind();

    VtUtil::Crash_KeyValue("CheckPositionCorrect", std::to_string(misplaced));
    ObjectManager::Crash_Exception_CheckPositionCorrect("FIELD_EDIT");
    const auto onAnswer = [this, last](VtUIMessageBox*, Type_MessageBoxResult answer) {
        // The answer comes later, when the window may no longer be shown. In that case nothing is
        // saved.
        if (!IsShowWindow()) return;
        // Yes saves the layout with its misplaced objects. Any other answer goes back to the edit
        // panels and puts the camera on the last of them.
        if (answer == Type_MessageBoxResult::OkYes) return SaveByFieldKind();
        InitEditPanels();
        if (!last) return;
        last->EditModeOn();
        if (CameraCtrl::instance) CameraCtrl::instance->FocusTarget(last->GetNode(), 0);
    };
    VtString::MsgBox(Ref_MessageBox::Room_Edit_Pos_Failed_Deco, {this, onAnswer}, misplaced);
}

// Skips the position check and its question, but not the bag check. The result tells whether a
// save is running at the end, so it is false if there was nothing to save, the bag was too full or
// the save was refused.
bool VtUIWindowRoomBottomEdit::SaveWithoutQuestions() {
    VtUIWindowRoomBottomEdit* window = HasUnsaved() ? VtUIMode::WindowRoomBottomEdit().Get() : nullptr;
    if (!window) return false;
    // If the player holds an object, OnCancelByType puts it back. So popups that may be about this object close first.
    CloseWindow(VtUIMode::WindowItemSell().IfShown());
    CloseWindow(VtUIMode::WindowItemInfo().IfShown());
    window->IsSettingSameFieldObject = false;
    // An open skin edit is kept, any other pending action is cancelled. This has to be settled
    // before CheckBag counts the slots and Save compares the layout.
    VtFieldSkinManager::IsEditing() ? VtUIRoomEditHandler::Confirm() : VtUIRoomEditHandler::OnCancelByType();
    if (window->CheckBag()) window->SaveByFieldKind();
    return LayoutSave::IsDoing_OnEditComplete();
}

bool VtUIWindowRoomBottomEdit::HasUnsaved() {
    if (!ObjectManager::IsEditing()) return false;  // after a logout, the tables that CDEditMode needs are gone
    const CDEditMode& edit = *CDEditMode::Get();
    const bool isFurnishing = edit.IsEditMode() && edit.CurrentEditKind() == CDEditMode::eKind::FieldEdit;
    // Save clears the revert flag when it finds no difference, so an edit without real changes
    // stops counting as unsaved.
    return isFurnishing && edit.IsCanRevert() && !Constants::IsStartTutorial;
}

// Outside live mode, only a developer's home edit can be saved; a guild edit then does nothing.
void VtUIWindowRoomBottomEdit::SaveByFieldKind() {
    if (IsLive())
        IsUseDecoPanelty() ? OnEdit_Complete_Nimbo() : OnEdit_Guild_Complete_Nimbo();
    else if (IsDeveloperMode() && IsUseDecoPanelty())
        OnEdit_Complete_Client();
}

// This method and the next two differ only in the lock and in the function that builds the
// request. Save calls that function after it has gathered and checked the changes.
bool VtUIWindowRoomBottomEdit::OnEdit_Complete_Nimbo() {
    return Save(eVtLock::_Room_Edit, [](LayoutChanges changes, std::unique_ptr<LayoutSave> save) {
        return VtRequest::_Room_Edit_Nimbo(MakeFieldEditReq(std::move(changes)), std::move(save));
    });
}

bool VtUIWindowRoomBottomEdit::OnEdit_Guild_Complete_Nimbo() {
    return Save(eVtLock::_GuildFIeldEdit, [](LayoutChanges changes, std::unique_ptr<LayoutSave> save) {
        // The guild's edit time is read when the request is built, not when the edit began.
        return VtRequest::_Guild_Edit_Nimbo(MakeGuildFieldEditReq(changes, CDGuildOffince::Get()->EditTime()),
                                            std::move(save));
    });
}

bool VtUIWindowRoomBottomEdit::OnEdit_Complete_Client() {
    return Save(eVtLock::_Room_Edit, [](LayoutChanges changes, std::unique_ptr<LayoutSave> save) {
        return VtRequest::_Room_Edit_Client(MakeDeveloperFieldEditReq(changes), std::move(save));
    });
}

// Returns true if a save is already running, without starting a second one. Otherwise the result
// is that of the new request, or false if nothing was sent.
bool VtUIWindowRoomBottomEdit::Save(eVtLock lock, MakeRequest makeRequest) {
    if (LayoutSave::IsDoing_OnEditComplete()) return true;
    const CDEditMode& edit = *CDEditMode::Get();
    std::optional<FieldChanges> objects = edit.EditField->GetEditMode_ModifiedInfo();
    if (!objects) return GiveUpSaving();

    // Names the current phase for the report in the catch block, so it has to be updated before
    // each new phase.
    const char* step = "comparing the inventory";
    try {
        InventoryChanges items = edit.EditInventory->GetEditMode_ModifiedInfo();
        // Objects, bag and skins must all be unchanged to leave without a request. A change in
        // just one of them is enough to save.
        if (!objects->Any() && !items.Any() && !edit.EditField->GetEditMode_SkinItem_ModifiedInfo()) {
            CDEditMode::Get()->SetIsCanRevert(false);  // nothing has changed
            LeaveEdit(false);
            return false;
        }
        // Has to run before the request is built, because objects is moved from there. After a
        // refusal the edit stays open, so the player can correct it.
        if (!CheckInvalidDeco(objects->newFieldObjectDic)) {
            showEditUI(false);
            return false;
        }
        step = "building the request";
        auto save = std::make_unique<LayoutSave>(lock);
        // An empty set for when there is no skin manager. It is declared outside the call because
        // skins is a reference and may point to it.
        SkinChangeRecords noSkins;
        SkinChangeRecords& skins = VtFieldSkinManager::instance ? *VtFieldSkinManager::instance : noSkins;
        // Confirms a skin edit that is still open before the records go into the request.
        skins.ConfirmSkinEdit();
        FocusedItemClientKey = 0;
        // Hands over objects, items and save, so none of them may be used after this line. An
        // exception thrown while the request is being built ends in the catch block below.
        return VtTask::Request(
            makeRequest({*edit.EditField, std::move(*objects), std::move(items), skins}, std::move(save)));
    } catch (const std::exception& failure) {
        // The label is the same for home, guild and developer saves; only the step tells how far
        // the save got.
        VtUtil::Crash_Exception(Format("VtUIWindowRoomBottomEdit.OnEdit_Complete_Nimbo [ step = {0} ]", step),
                                failure.what(), 2);
        return GiveUpSaving();
    }
}

// Called when the save request can't be built. Drops the edit, because the next attempt would fail, too.
bool VtUIWindowRoomBottomEdit::GiveUpSaving() {
    LeaveEdit(false);
    VtString::MsgBoxOk(VtString::Get(Ref_MessageBox::Room_Edit_Finish_Failed_Revert));
    return false;
}
