/*
 * Replaces the current field behind a loading window, as a chain of queued tasks. Begin hands out
 * the one running move, and Load starts _Enter, which leaves the old field, switches the home, the
 * field type and the UI mode, and queues the setup of the new field. _Arrive comes last and checks
 * whether the field was loaded; if not, it sends the player through _Enter once more, to a field
 * of their own home. The shared_ptr passed along this chain keeps the move, and with it the input
 * lock, alive.
 */
#include "game/field/change/VtFieldChange.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "engine/base/Log.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"
#include "game/items/CDInventory.h"
#include "game/pet/field/VtPetManager.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FieldSpawnTileCoord.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxKind.h"
#include "net/VtNetRandom.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/window/VtUIMode.h"

namespace {

// The callers count on the upper bound being left out: for three areas, GetFieldSpawn asks for 0
// to 3 and uses the result as an index, so 3 would be past the end. A length of 1 or less gives
// start.
int32_t RandomAlong(int32_t start, int32_t length) {
    return length > 1 ? VtNetRandom::CreateRandomNumber(start, start + length) : start;
}

// Closes message boxes with questions about the old field, so that no answer reaches the next field.
void CloseQuestions() {
    using enum Type_MessageBoxKind;
    if (!VtUIGlobalCommon::IsInstancing()) return;
    for (const auto& [depth, box] : VtUIGlobalCommon::Boxes(VtUIGlobalCommon::Get()->GetMsgBox())) {
        // A box with its own free string stays open, and so does the network retry question. Of
        // the rest, only those of the types OkCancel and YesNoCancel are closed.
        if (!box || box->CurrentFreeBundleString() != Ref_FreeBundleString::Max ||
            box->CurrentMessageBoxID() == Ref_MessageBox::Network_Unstable_Retry)
            continue;
        if (box->CurrentMessageBoxType() == OkCancel || box->CurrentMessageBoxType() == YesNoCancel) box->CloseMsgBox();
    }
}

void LeaveField(ObjectManager& objects, FieldType next) {
    CloseQuestions();
    // Editing has to be completed while the field's objects still exist, so this comes before
    // ResetField.
    if (objects.isEditMode) objects.AllEditComplete();
    if (VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get()) {
        me->StopMove();
        me->SetHideBallonDialog(true);  // hides what the player said before leaving
    }
    if (VtChannelMgr* channel = VtChannelMgr::Current()) channel->OnFieldLeft(next);
    // Balloons that point at objects of this field would stay on the screen in the next field.
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->RemoveBalloon(Ref_BalloonIconType::SHORTCUT);
    objects.ResetField();
    objects.SetViewMode_Normal();
    VtKit2dMaterialMgr::UnLoadProcess(false);
}

// Lets visitors come. This must wait until the field is set up, since visitors look for free tiles on it.
Routine _LetVisitorsIn() {
    if (VtFriendAvatarManager* visitors = VtFriendAvatarManager::Get()) visitors->CheckLastAvatars();
    co_return;
}

void BeginMode(eVtUIMode mode) {
    // Both must match. If the wanted mode is the default but another mode is current, it is begun
    // again.
    if (mode == eVtUIMode::None || (VtUIMode::Current() == mode && VtUIMode::Default() == mode)) return;
    VtUIMode::Init(mode);
    VtUIMode::Begin(mode, VtUIMode::useWindowTask);
}

}  // namespace

eVtSettingFieldOption VtFieldChange::DefaultOption() {
    using enum eVtSettingFieldOption;
    return CharIsShow | CharIsFirstSet | DynamicIsFirstSet | CallGC | DestroyAllCommonMesh | DestoryAllDespawned;
}

VtFieldChange::Destination VtFieldChange::ToOwnField(std::shared_ptr<CDField> field) {
    Destination destination;
    // Without a user, home stays null and _Enter returns before it touches the old field.
    if (const CDUser* me = CDUser::Mine()) destination.home = me->Home;
    destination.field = std::move(field);
    destination.onLeave = [] {
        if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get()) users->DespawnEveryNPCs();
        if (VtNPCManager* npcs = VtNPCManager::Get()) npcs->DespawnSummonNPC_Friend_All();
    };
    destination.tasks.push_back(AsTask(_LetVisitorsIn()));
    if (VtPetManager* pets = VtPetManager::Get()) destination.tasks.push_back(AsTask(pets->initVelmora()));
    destination.onArrive = VtRequest::Room_CameraInit;
    return destination;
}

std::optional<TileCoord> VtFieldChange::GetFieldSpawn(const CDField* from, const CDField& to) {
    std::vector<Row<DBC_FieldSpawnTileCoord>> areas;
    // A null `from` matches no row, so the caller gets no tile.
    for (const Row<DBC_FieldSpawnTileCoord> area : DBC_FieldSpawnTileCoord::GetAll())
        if (from && area->FromFieldId == from->Field_ID && area->ToFieldId == to.Field_ID) areas.push_back(area);
    if (areas.empty()) return {};
    // Shared fields spread the arrivals over all matching areas, while other fields use the first
    // one. The tile is then drawn at random within the chosen area.
    const auto& area = *areas[to.IsShared() ? size_t(RandomAlong(0, int32_t(areas.size()))) : 0];
    return TileCoord{RandomAlong(area.StartPosTileX, area.StartPosWidth),
                     RandomAlong(area.StartPosTileY, area.StartPosHeight)};
}

std::shared_ptr<VtFieldChange> VtFieldChange::Begin(const std::string& source, eKind kind) {
    if (const std::shared_ptr<VtFieldChange> other = current.lock()) {
        // The order must follow eKind, whose value is the index: Room is 1 and gives
        // "bRoomFieldLoading".
        constexpr const char* running[] = {"bVelmoraFieldLoading", "bRoomFieldLoading", "bSquareFieldLoading"};
        VtUtil::Crash_Exception(source, std::string(running[int(other->kind)]) + " = true", 2);
        return nullptr;
    }
    auto change = std::make_shared<VtFieldChange>(kind);
    // This is a weak_ptr, so Begin works again as soon as the last owner lets go, with no call to
    // end the move.
    current = change;
    return change;
}

VtFieldChange::VtFieldChange(eKind kind)
    : kind(kind), inputLock(std::make_shared<VtUIInputLock>(eVtLock::_Field_Change)) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // The first field of type Field is taken, and the home's current field replaces it if it has
    // that type too. With main fields A and B and B current, the result is B; if a room is
    // current, it stays A.
    for (const auto& [key, field] : me->Home->FieldDic())
        if (field->FieldType() == Type_FieldType::Field && (!wayBack || field == me->Home->CurrentField()))
            wayBack = field;
}

void VtFieldChange::Load(eVtLoadingOption loadingOption, Destination destination) {
    isLoading = true;
    if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get())
        common->Loading(eVtSceneType::None, loadingOption, {},
                        {AsTask(_Enter(shared_from_this(), std::move(destination)), VtTask::SMALL_TASK_AMOUNT,
                                VtTask::LARGE_TASK_AMOUNT)});
}

// Both parameters are taken by value so that they live in the coroutine itself. References could
// dangle once Load has returned.
Routine VtFieldChange::_Enter(std::shared_ptr<VtFieldChange> change, Destination destination) {
    ObjectManager* objects = ObjectManager::instance.Get();
    // This check comes before onLeave and LeaveField, so a refused destination leaves the old
    // field untouched.
    if (!objects || !destination.home || !destination.field) co_return;
    if (destination.onLeave) destination.onLeave();
    LeaveField(*objects, destination.type);
    destination.home->SetCurrentField(destination.field);
    objects->SetCurFieldType(destination.type);
    if (VtChannelMgr* channel = VtChannelMgr::Current()) channel->OnFieldEntered();
    if (const CDUser* me = CDUser::Mine()) {
        me->Inventory->UpdateSlotCountInfo();  // the guild field uses the guild's items, not the player's
        // In a room, the HUD shows the room's decoration points. Everywhere else, it shows those of the whole home.
        if (destination.type != FieldType::Room) me->Profile->SetDecoPoint(me->Profile->ServerDecoInfo);
    }
    BeginMode(destination.mode);

    const auto setting = std::make_shared<VtTask_SettingField>(destination.field, destination.option);
    if (destination.arrival) setting->PrevCharCoord = *destination.arrival;
    // The order of queueing matters: the surroundings, the field, the destination's own tasks,
    // which may need the finished field, and finally _Arrive, which checks the result.
    VtTask::AddTaskAtNext(
        std::make_shared<VtTask_SettingFieldEnviroment>(destination.field, false, destination.option));
    VtTask::AddTaskAtNext(setting);
    // The exchange empties the list, so the destination that moves on to _Arrive doesn't hold
    // these tasks any longer.
    for (const VtTaskPtr& task : std::exchange(destination.tasks, {})) VtTask::AddTaskAtNext(task);
    VtTask::AddTaskAtNext(AsTask(_Arrive(std::move(change), std::move(destination))));
}

Routine VtFieldChange::_Arrive(std::shared_ptr<VtFieldChange> change, Destination destination) {
    if (VtTask_SettingField::IsLoaded(*destination.field)) {
        if (destination.onArrive) destination.onArrive();
        co_return;
    }
    LogError(Format("The field {0} can't be shown.", destination.field->Field_ID));
    // Taking wayBack out of the move allows just one return. If the player's own field can't be
    // shown either, the pointer is null the second time and the chain ends instead of looping.
    if (std::shared_ptr<CDField> back = std::exchange(change->wayBack, nullptr))
        co_await _Enter(change, ToOwnField(std::move(back)));
}
