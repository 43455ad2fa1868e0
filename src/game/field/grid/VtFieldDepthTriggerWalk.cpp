/*
 * Runs the walks of a field object along a map of waypoints, whose order is the order of the path.
 * MoveByPath ends the old walk and starts the coroutine _MoveByPath, which moves the object frame
 * by frame, updates its tile and sorting, and at the end may stand and do an action. StopRoutines
 * ends a walk by raising stopCount. The coroutine compares this number with its own copy after
 * waits and callbacks, so code added after a new wait must call isOver first.
 */
#include "core/scene/VtUtilObject.h"
#include "engine/scene/Clock.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/grid/VtFieldDepthTrigger.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtIndicatorCharMove.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr float PAUSE_BEFORE_ACTION = 0.2f;
// The walking animation fits the speed StrollSpeed. For faster characters, it plays faster, so that their feet don't
// slide.
constexpr float StrollSpeed = 1.5f;

bool AreMovesStopped() { return uint32_t(VtUtil::PerformanceOption) & uint32_t(eVtPerformanceOption::ObjectMoveStop); }

// The last waypoint. The path must not be empty, because there would be no entry to step to.
int32_t GoalOf(const VtWaypointMap& paths) { return std::next(paths.begin(), std::ssize(paths) - 1)->first; }

// Takes x and y from the path node and z from the caller, so that walking doesn't change the
// object's z. The id must belong to a node of this field, as the result of GetNode is used
// unchecked.
glm::vec3 PlaceOf(VtFieldTileMgr& field, int32_t id, float z) {
    return {glm::vec2(field.PathFinder().GetNode(id)->position), z};
}

void HideMarker() {
    if (VtIndicatorCharMoveMgr::IsInstancing())
        if (VtIndicatorCharMoveMgr* markers = VtIndicatorCharMoveMgr::Get()) markers->Hide();
}

// Whether the action of `spot` would disturb a screen that the player has opened during the walk. Such an action is
// cancelled.
bool HasTurnedAway(const VtFieldActionCtrl& spot, eVtUIMode modeAtStart) {
    using enum VtFieldActionCtrl::eActionType;
    const VtFieldActionCtrl::eActionType action = spot.ActionType;
    // Depends on the order of the enumerators: a new action placed before RoomOut_Npc counts as
    // staying on the field.
    const bool staysOnField = action <= RoomOut_Npc || action == PlayBGM;
    // A walk begun in the default mode loses its action if another mode is open on arrival, but
    // keeps it if the player has returned to the default mode by then.
    return !staysOnField && VtUIMode::Current() != modeAtStart && VtUIMode::Current() != VtUIMode::Default();
}

}  // namespace

void VtFieldDepthTrigger::OnEnabled() {
    VtFieldDepthChecker::OnEnabled();
    if (IsMoveRoutine) StopAndStand();  // disabling the object ended the walk's routine, but left this flag set
}

void VtFieldDepthTrigger::MoveByPath(VtWaypointMap resultPaths, VtFieldActionCtrl* actionCtrl, float waitSeconds) {
    // Must come before the new routine starts: it raises stopCount, and the new walk then takes
    // the raised number as its own.
    StopByPath();
    Start(_MoveByPath(MyTileMgr(), std::move(resultPaths), actionCtrl, true, false, 0, true, waitSeconds));
}

void VtFieldDepthTrigger::MoveByPath(VtWaypointMap resultPaths, float PassSecond) {
    VtFieldTileMgr* field = MyTileMgr();
    if (!field || resultPaths.size() < 2) return;
    // An invalid path has no usable lengths. The normal walk deals with it by putting the object
    // back on its tile.
    if (!field->PathFinder().IsValidPath(resultPaths)) return MoveByPath(std::move(resultPaths), nullptr, 0);

    const float z = GetPosition().z;
    // At speed 5, one second gives 5 units. With parts of 3 and 4 units, the first part is
    // removed, 2 units remain, and the object starts halfway along the second part.
    float distance = PassSecond > 0 ? PassSecond * CurrentSpeed() : 0;
    while (resultPaths.size() >= 2) {
        const int32_t id = resultPaths.begin()->first;
        const glm::vec3 from = PlaceOf(*field, id, z),
                        way = PlaceOf(*field, std::next(resultPaths.begin())->first, z) - from;
        const float length = glm::length(way);
        if (distance <= length) {
            SetPosition(from + way * (distance / length));
            return MoveByPath(std::move(resultPaths), nullptr, 0);
        }
        distance -= length;
        resultPaths.Remove(id);
    }
    // The time covers the whole path. The object is put at the goal without a routine, so the
    // handler gets neither OnMoveStart nor OnMoveComplete.
    SetPosition(PlaceOf(*field, GoalOf(resultPaths), z));
    SetCoordinateByTileInfo(field->GetTileInfo(GoalOf(resultPaths)));
    AskForSort();
}

// The parameters are passed by value because the coroutine goes on after its caller has returned,
// when references to the caller's variables would dangle.
Routine VtFieldDepthTrigger::_MoveByPath(Ref<VtFieldTileMgr> fieldTileMgr, VtWaypointMap resultPaths,
                                         Ref<VtFieldActionCtrl> actionCtrl, bool completeIsStand, bool useCustomSpeed,
                                         float customSpeed, bool needSkipNode, float waitSeconds) {
    IsMoveRoutine = true;
    const uint32_t stopsBefore = stopCount;
    const eVtUIMode modeAtStart = VtUIMode::Current();
    // Whether the walk was stopped, or the field was destroyed, during a wait or a callback.
    const auto isOver = [&] {
        // After a stop, IsMoveRoutine may already belong to a newer walk, so it must not be
        // touched here.
        if (stopCount != stopsBefore) return true;
        // The code after each check uses the field and the animation control without null checks,
        // so a walk without either of them ends here.
        IsMoveRoutine = fieldTileMgr && SkelAnimControl();
        return !IsMoveRoutine;
    };
    if (waitSeconds > 0) co_await Seconds(waitSeconds);
    if (isOver()) co_return;
    // Checked after the wait, so that the path is judged against the field as it is when the walk
    // begins.
    if (!resultPaths.empty() && !fieldTileMgr->PathFinder().IsValidPath(resultPaths)) {
        IsMoveRoutine = false;
        SetPositionByTileCoord(MyCoord(), false);
        Stand();
        co_return;
    }

    const float speed = useCustomSpeed ? customSpeed : CurrentSpeed();
    SetCurrentStatus(eStatus::Move);
    if (OwnerHandler) OwnerHandler->OnMoveStart(*OwnerHandler);
    if (isOver()) co_return;
    if (needSkipNode && !VtChannelMgr::Current()) SkipToScreen(*fieldTileMgr, resultPaths);
    // A character who was already walking doesn't wait here. Otherwise the character would stop for a moment.
    if (!resultPaths.empty() && lastStep != Clock::FrameNumber() - 1) co_await PhysicsStep();
    if (isOver()) co_return;
    ShowGoal(*fieldTileMgr, resultPaths, actionCtrl.Get());

    // The distance that the character can still walk in this frame.
    float reach = speed * Clock::FrameTime();
    // The first waypoint is not a target: the object goes straight from its present position to
    // the second one. A path with fewer than two waypoints skips the loop and counts as completed.
    for (auto from = resultPaths.begin(); from != resultPaths.end() && std::next(from) != resultPaths.end(); ++from) {
        while (AreMovesStopped()) co_await NextFrame();
        if (isOver()) co_return;
        const int32_t goalID = std::next(from)->first;
        const glm::vec3 goalPos = PlaceOf(*fieldTileMgr, goalID, GetPosition().z), way = goalPos - GetPosition();
        SkelAnimControl()->SetDir(way);
        SkelAnimControl()->SetAniState(WalkAnimation(), ePlayType::Normal, true, false);
        // Speed 3 plays the animation at 3 / 1.5 = 2. Speeds below StrollSpeed keep the normal
        // rate of 1.
        SkelAnimControl()->SetSpeed(std::max(speed / StrollSpeed, 1.0f));

        const float totalDistance = glm::length(way);
        for (float remainDistance = totalDistance;;) {
            while (AreMovesStopped()) co_await NextFrame();
            if (isOver()) co_return;
            // A speed of 0 or less ends the part at once and puts the object on the waypoint,
            // where it would otherwise wait forever. A part of length 0 also ends here, before the
            // division by totalDistance.
            if (!(remainDistance > reach && speed > 0)) {
                // The rest of the frame's distance goes into the next part: with reach 0.5 and 0.2
                // left to the waypoint, 0.3 remains. Without this, corners would slow the object
                // down.
                reach = std::max(reach - remainDistance, 0.0f);
                break;
            }
            SetPosition(GetPosition() + way / totalDistance * reach);
            remainDistance -= reach;
            lastStep = Clock::FrameNumber();
            SetCoordinateByCrossIDs(from->first, goalID, from->second);
            co_await NextFrame();
            reach = speed * Clock::FrameTime();
        }
        // Sets the exact waypoint, so that rounding errors don't add up along the path.
        SetPosition(goalPos);
        SetCoordinateByTileInfo(fieldTileMgr->GetTileInfo(goalID));
        AskForSort();
    }

    if (OwnerHandler) OwnerHandler->OnMoveComplete(*OwnerHandler);
    co_await PhysicsStep();
    if (isOver()) co_return;
    if (IsMyChar()) HideMarker();
    // If false, the walk's status and animation are left as they are, and the action follows
    // without the pause.
    if (completeIsStand) {
        Stand();
        co_await Seconds(PAUSE_BEFORE_ACTION);
        if (isOver()) co_return;
    }
    if (actionCtrl && OwnerHandler && !(IsMyChar() && HasTurnedAway(*actionCtrl, modeAtStart)))
        actionCtrl->DoAction(OwnerHandler.Get());
    // The action may have stopped this walk or started another. Clearing the flag then would mark
    // the new walk as ended.
    if (stopCount == stopsBefore) IsMoveRoutine = false;
}

// Jumps to the last waypoint before the path enters the view, and finds the way from there.
void VtFieldDepthTrigger::SkipToScreen(VtFieldTileMgr& field, VtWaypointMap& resultPaths) {
    const float z = GetPosition().z;
    std::optional<int32_t> jumpID;
    // If the third of four waypoints is the first in view, the object jumps to the second. If none
    // is in view, it jumps to the goal. If the first is in view or there is no camera, it stays
    // where it is.
    for (const auto& [id, crossIDs] : resultPaths) {
        if (!CameraCtrl::instance || CameraCtrl::instance->IsContainCameraBound(PlaceOf(field, id, z))) break;
        jumpID = id;
    }
    if (!jumpID) return;
    SetPosition(PlaceOf(field, *jumpID, z));
    SetCoordinateByTileInfo(field.GetTileInfo(*jumpID));
    field.PathFinder().FindPath(MyWalkableKind(), *jumpID, GoalOf(resultPaths), resultPaths);
    AskForSort();
}

void VtFieldDepthTrigger::ShowGoal(VtFieldTileMgr& field, const VtWaypointMap& resultPaths,
                                   VtFieldActionCtrl* actionCtrl) const {
    if (!IsMyChar() || (VtInputManager::instance && VtInputManager::instance->StopTouch_ByTutorial)) return;
    VtIndicatorCharMoveMgr* markers = VtIndicatorCharMoveMgr::Get();
    // The marker goes to the action's object if there is one, otherwise to the last waypoint.
    // GoalOf needs a path that is not empty.
    if (markers && actionCtrl)
        markers->Show(actionCtrl, true);
    else if (markers && !resultPaths.empty())
        markers->Show(PlaceOf(field, GoalOf(resultPaths), GetPosition().z), true);
}

// Sets the object's present tile to the nearest tile on this part of the path. Vertical distances count double, because
// tiles are twice as wide as high.
void VtFieldDepthTrigger::SetCoordinateByCrossIDs(int32_t startID, int32_t goalID, std::span<const int32_t> crossIDs) {
    VtFieldTileMgr* field = MyTileMgr();
    if (!field) return;
    const glm::vec2 feet = GetPosition();
    int32_t nearest = startID;
    float least = std::numeric_limits<float>::infinity();
    const auto compare = [&](int32_t id) {
        const glm::vec2 way = glm::abs(glm::vec2(PlaceOf(*field, id, 0)) - feet);
        // A tile 1 to the side scores 1, and a tile 0.6 above scores 1.2, so the first one wins.
        // On a tie, the earlier tile on the path stays.
        if (const float distance = way.x + 2 * way.y; distance < least) least = distance, nearest = id;
    };
    compare(startID);
    std::ranges::for_each(crossIDs, compare);
    compare(goalID);
    SetCoordinateByTileInfo(field->GetTileInfo(nearest));
    AskForSort();
}

void VtFieldDepthTrigger::StopByPath() {
    // Unlike StopMoveRoutine, this sets the status even if no walk is in progress, and it leaves
    // the marker shown.
    SetCurrentStatus(eStatus::Stand);
    StopRoutines();
}

void VtFieldDepthTrigger::StopMoveRoutine() {
    if (!IsMoveRoutine) return;
    if (IsMyChar()) HideMarker();
    StopRoutines();
}

void VtFieldDepthTrigger::StopAndStand() {
    // Both tests are needed: during the wait before a walk, IsMoveRoutine is already true but the
    // status isn't Move yet.
    if (mCurrentStatus != eStatus::Move && !IsMoveRoutine) return;
    StopMoveRoutine();
    if (SkelAnimControl()) Stand();
}

void VtFieldDepthTrigger::StopRoutines() {
    IsMoveRoutine = false;
    // A walk that is stopped from one of its own callbacks is still running. The changed number
    // makes it end at its next isOver.
    ++stopCount;
    if (VtSkelAnimControl* control = SkelAnimControl()) control->StopAnimationRoutine();
    StopAll();
}

// Needs an animation control. The walk calls this after isOver has checked for one, and
// StopAndStand checks it itself.
void VtFieldDepthTrigger::Stand() {
    SetCurrentStatus(eStatus::Stand);
    SkelAnimControl()->SetAniState(StandAnimation(), ePlayType::AutoSetting, true, true);
    SettingDepth(Field);
}

void VtFieldDepthTrigger::AskForSort() const { SettingDepth(IsDynamicObject() ? DynamicObject : Field); }

bool VtFieldDepthTrigger::IsMyChar() const {
    // The null check matters: if both handlers were null, they would compare equal, and an object
    // without a handler would count as the player's character.
    return OwnerHandler && OwnerHandler == VtObjectHandler::UniqueRoomCharHandler;
}
