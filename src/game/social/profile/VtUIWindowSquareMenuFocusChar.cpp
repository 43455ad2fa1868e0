/*
 * Runs the menu beside a tapped character from opening to closing. Open stores the character and
 * the options, OnShowBefore places the menu and works out what the buttons may do, and OnUpdateUI
 * then follows the character until it is gone or leaves the screen. A touch on the ground or a
 * zoom closes the menu, too. What the buttons show is kept in one CDSquareMenuFocusChar, shared by
 * both windows of this class, so each opening and closing has to reset it. The tapped tile and
 * object stay in VtInputManager and are read when a button is pressed.
 */
#include "game/social/profile/VtUIWindowSquareMenuFocusChar.h"

#include "core/scene/VtCamera.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtUICharOuterPosBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/field/scenery/VtFieldTouchTrigger.h"
#include "game/social/profile/VtRequestProfile.h"
#include "generated/data/DBC_SquareObjectIcon.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIGlobalDialogMgr.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDSquareMenuFocusChar, Context, OBSERVED(IsCharMove), OBSERVED(IsMenuShow), OBSERVED(ObjectIconName),
         OBSERVED(ObjectIconType))
ENUM_VALUES(VtUIWindowSquareMenuFocusChar_eType, {"Menu_Focus_Char", 0}, {"Menu_Focus_Char_4B", 1})
DESCRIBE(VtUIWindowSquareMenuFocusChar, VtUIWindow, FIELD(Menu), FIELD(Widget_Emoji), FIELD(SquareMenuType))
HANDLERS(VtUIWindowSquareMenuFocusChar, HANDLER(OnClickProfile), HANDLER(OnClickMove), HANDLER(OnClickObject),
         HANDLER(OnClickEmotion))

namespace {

CDSquareMenuFocusChar& Shown() { return *CDSquareMenuFocusChar::Get(); }

VtFieldDepthChecker* TappedObject() {
    return VtInputManager::instance ? VtInputManager::instance->SquareObjectDepthChecker.Get() : nullptr;
}

// Accepts null, because dynamic_cast of a null pointer gives null; callers can pass TappedObject()
// unchecked. Of a placed object's actions, the first one counts.
const VtFieldActionCtrl* ActionOf(const VtFieldDepthChecker* object) {
    if (const auto* placed = dynamic_cast<const VtFieldObject*>(object)) {
        const std::vector<VtFieldActionCtrl*> actions = placed->ActionCtrls();
        return actions.empty() ? nullptr : actions[0];
    }
    const auto* trigger = dynamic_cast<const VtFieldTouchTrigger*>(object);
    return trigger ? trigger->mActionCtrl.Get() : nullptr;
}

// Walks up to the character who stands on the tile `other`, and stops beside them.
void StepUpTo(VtObjectHandler& me, TileCoord other) {
    constexpr int32_t Room = 2, MostRings = 6;
    const VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles || !me.mCharObject) return;
    // If the search finds no free tile nearby, the goal is the character's own tile.
    me.Move(tiles
                ->GetNearWalkableTileCoord(me.mCharObject->MyWalkableKind(), other, me.mCharObject->MyCoord(), Room,
                                           MostRings)
                .value_or(other));
}

}  // namespace

void VtUIWindowSquareMenuFocusChar::Open(VtObjectHandler& obj, bool MoveTargetChar, bool isFriend) {
    // These three have to be set before the window is shown, because OnShowBefore reads them.
    PlayerHandler = &obj;
    bMoveTargetChar = MoveTargetChar;
    isUniqueFriendChar = isFriend;
    if (IsShowState()) OnShowBefore();  // ShowWindow calls OnShowBefore only for a hidden window
    ShowWindow();
    // Has to come last, because OnShowBefore switches the full menu on and the emotions off.
    if (isFriend) ShowEmotionsOnly();
}

bool VtUIWindowSquareMenuFocusChar::IsObjectOffered() { return ActionOf(TappedObject()) != nullptr; }

void VtUIWindowSquareMenuFocusChar::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    Shown().SetIsMenuShow(true);
}

void VtUIWindowSquareMenuFocusChar::OnEnabled() {
    VtUIWindow::OnEnabled();
    VtInputManager::OnInputEvent.Add({this, &VtUIWindowSquareMenuFocusChar::OnInputEvent});
    CameraCtrl::OnZoomEvent.Add({this, &VtUIWindowSquareMenuFocusChar::OnZoom});
}

void VtUIWindowSquareMenuFocusChar::OnDisabled() {
    // Removes the same object and method pairs that OnEnabled added. Otherwise, the events would
    // still reach a disabled window.
    VtInputManager::OnInputEvent.Remove({this, &VtUIWindowSquareMenuFocusChar::OnInputEvent});
    CameraCtrl::OnZoomEvent.Remove({this, &VtUIWindowSquareMenuFocusChar::OnZoom});
    VtUIWindow::OnDisabled();
}

void VtUIWindowSquareMenuFocusChar::OnInputEvent(eVtInputEvent event, VtFieldDepthChecker*) {
    if (event == eVtInputEvent::OnDown_Ground) CloseWindow();
}

void VtUIWindowSquareMenuFocusChar::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDSquareMenuFocusChar::Get());
    Shown().SetIsMenuShow(true);
    VtUtil::SetActive(Widget_Emoji.Get(), false);
    if (const std::optional<glm::vec3> anchor = GetAnchor()) {
        // Keeps the starting position, too. OnUpdateUI and OnClickMove compare with it to tell
        // whether the character has walked away.
        PlaceAt(FirstBalloonPosition = *anchor);
        // Has to follow PlaceAt, because it measures how far the menu was pushed from its intended
        // place.
        MakeRoom();
    }
    const VtChannelMgr* channel = VtChannelMgr::Current();
    // Looked up once per opening. Without a channel or a character the id is empty, and
    // OnClickProfile then just closes the menu.
    playerID = channel && PlayerHandler ? channel->GetPlayerID(*PlayerHandler) : Text("");
    // Walking to the character needs no tapped tile. Otherwise, the button depends on the input
    // manager's flag for the last tapped tile.
    Shown().SetIsCharMove(bMoveTargetChar ||
                          (VtInputManager::instance && VtInputManager::instance->IsMovelastselectTileCoord));
    if (SquareMenuType == eType::Menu_Focus_Char_4B) ShowObjectIcon();
    if (VtUIGlobalDialogMgr* speech = VtUIGlobalDialogMgr::Get()) speech->Menu = Menu;
}

void VtUIWindowSquareMenuFocusChar::ShowObjectIcon() {
    const VtFieldActionCtrl* action = ActionOf(TappedObject());
    const Row<DBC_SquareObjectIcon> row =
        action ? DBC_SquareObjectIcon::GetData(action->SquareObjectIcon, false) : nullptr;
    if (!row) return;
    Shown().SetObjectIconType(row->AtlasType);
    Shown().SetObjectIconName(row->IconSpriteName);
}

void VtUIWindowSquareMenuFocusChar::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (isUniqueFriendChar) ShowEmotionsOnly();
}

void VtUIWindowSquareMenuFocusChar::ShowEmotionsOnly() {
    Shown().SetIsMenuShow(false);
    VtUtil::SetActive(Widget_Emoji.Get(), true);
}

void VtUIWindowSquareMenuFocusChar::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // Code that still needs the character after CloseWindow has to copy it first, as OnUpdateUI
    // and OnClickMove do.
    PlayerHandler = nullptr;
    // The other window reads the same flag, so an emotions-only view must not leave it off.
    Shown().SetIsMenuShow(true);
}

std::optional<glm::vec3> VtUIWindowSquareMenuFocusChar::GetAnchor() const {
    VtFieldDepthTrigger* character = PlayerHandler ? PlayerHandler->DepthChecker() : nullptr;
    return character ? std::optional(character->BalloonPosition()) : std::nullopt;
}

void VtUIWindowSquareMenuFocusChar::PlaceAt(const glm::vec3& anchor) {
    if (!Menu) return;
    // Stores the intended place before the next line may push the menu back onto the screen. The
    // gap between the two is what MakeRoom works with.
    Menu->SetPosition(place = VtCamera::FieldPos_To_UIPos(anchor, true));
    SetRestrictInCamera(*Menu, false);
}

// Near the edge of the screen, the menu would cover the character. In this case, moves the camera so that the menu has
// room beside the character.
void VtUIWindowSquareMenuFocusChar::MakeRoom() const {
    constexpr float Rounding = 1e-5f;
    CameraCtrl* camera = CameraCtrl::instance.Get();
    // A menu that wasn't pushed is already in its place, so the camera stays where it is.
    if (!camera || !Menu || glm::distance(Menu->GetPosition(), place) < Rounding) return;
    // Moves the camera by the same way that the menu was pushed back. If the place is at x = 10
    // and the menu was held at 8, the camera moves right by the field distance for 2. The
    // character then appears that much further left, and the menu fits beside them.
    const glm::vec3 move =
        VtCamera::UIPos_To_FieldPos(place, true) - VtCamera::UIPos_To_FieldPos(Menu->GetPosition(), true);
    camera->MoveTweenToPlace(camera->GetNode().GetPosition() + move, 0.3f);
}

// Keeps the menu beside the character when the character or the camera moves.
void VtUIWindowSquareMenuFocusChar::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (!IsShowWindow()) return;
    const std::optional<glm::vec3> anchor = GetAnchor();
    if (!anchor) return CloseWindow();  // the character is gone
    const bool hasLeft = *anchor != FirstBalloonPosition;
    if (hasLeft && SquareMenuType == eType::Menu_Focus_Char_4B) {
        // Takes the character before CloseWindow, because hiding the window clears PlayerHandler.
        // The menu opened next leads to the character, no longer to the tapped tile.
        VtObjectHandler& character = *PlayerHandler;
        CloseWindow();
        if (VtUIWindowSquareMenuFocusChar* menu = VtUIMode::WindowSquareMenuFocusChar())
            menu->Open(character, true, false);
        return;
    }
    if (hasLeft) Shown().SetIsCharMove(true);  // enables the walk button, which now leads to the character
    // Compares with the intended place, not with the menu's position, which differs at the edge of
    // the screen. As the conversion depends on the camera, this also notices camera moves.
    if (VtCamera::FieldPos_To_UIPos(*anchor, true) == place) return;
    // When the character leaves the screen, the menu closes. Otherwise, it would stay at the edge of the screen.
    if (Shown().IsMenuShow() && PlayerHandler->CheckOutOfCamera() != OuterSide::None) return CloseWindow();
    // With just the emotions shown, the menu isn't closed at the edge but is placed again and held
    // on the screen.
    PlaceAt(*anchor);
}

void VtUIWindowSquareMenuFocusChar::OnClickProfile() {
    if (!playerID.empty()) VtTask::Request(VtRequest::_GetUserProfile(playerID, ""));
    CloseWindow();
}

void VtUIWindowSquareMenuFocusChar::OnClickMove() {
    if (!Shown().IsCharMove()) return;
    const std::optional<glm::vec3> anchor = GetAnchor();
    // A character who is gone gives no anchor, and an empty optional doesn't equal any position,
    // so this is false then.
    const bool hasStayed = !bMoveTargetChar && anchor == FirstBalloonPosition;
    const Ref<VtObjectHandler> character = PlayerHandler;
    CloseWindow();
    VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get();
    if (!me) return;
    // If the character hasn't moved, the player walks to the tapped tile. If the character has
    // gone from tile (3, 5) to (6, 5), say, the player walks up to (6, 5), the tile at the time of
    // the click.
    if (hasStayed && VtInputManager::instance)
        me->Move(VtInputManager::instance->lastselectTileCoord);
    else if (character && character->DepthChecker())
        StepUpTo(*me, character->DepthChecker()->MyCoord());
}

void VtUIWindowSquareMenuFocusChar::OnClickObject() {
    if (VtFieldDepthChecker* object = TappedObject()) object->OnReleaseObject(false);
    CloseWindow();
}

void VtUIWindowSquareMenuFocusChar::OnClickEmotion() { ShowEmotionsOnly(); }
