// VtObjectHandler's functions for a character's name, speech balloon and marker at the screen's edge.
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/scene/VtCamera.h"
#include "core/scene/VtGameLayer.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/settings/Constants.h"
#include "data/indexes/VtNetGameData.h"
#include "engine/base/Random.h"
#include "engine/ui/Label.h"
#include "engine/ui/Touch.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtUICharOuterPosBalloon.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/profile/CDProfileGreeting.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FriendScript.h"
#include "generated/data/DBC_IdeaScript.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/OtherUserType.h"
#include "generated/enums/OuterSide.h"
#include "generated/enums/Type_FriendScriptType.h"
#include "ui/window/VtUIWindowBalloonDialog.h"

namespace {

using eDisplay = VtObjectHandler::eDisplay;
using eDialogKind = VtObjectHandler::eDialogKind;

const Color SquareMyCharNameColor{0.7176471f, 0.8901961f, 0.23529412f, 1};
constexpr float VisitMessageSeconds = 5;
// Added to the height in field coordinates when the skeleton offers no anchor for the balloon.
constexpr float BalloonHeightWithoutAnchor = 4;

// Returns the profile of the player or of the visited friend, or null for all other characters.
const CDProfile* ProfileOf(eDisplay kind) {
    // Asks IsInstancing first, so that Get() is called only when a manager exists.
    const VtGlobalUserMgr* users = VtGlobalUserMgr::IsInstancing() ? VtGlobalUserMgr::Get() : nullptr;
    if (users && kind == eDisplay::MyChar && users->MyData()) return users->MyData()->Profile.get();
    if (users && kind == eDisplay::Friend && users->FriendData()) return users->FriendData()->Profile.get();
    return nullptr;
}

// Thoughts share the normal sub-state; what sets them apart is the prefab chosen in
// PrepareBalloonDialog.
eVtUISubState SubStateOf(eDialogKind kind) {
    if (kind == eDialogKind::Visitor) return eVtUISubState::Dialog_Visitor;
    return kind == eDialogKind::Emotion ? eVtUISubState::Dialog_Emotion : eVtUISubState::Dialog_Normal;
}

bool IsOfCropOrWorkbench(Ref_BalloonIconType icon) {
    return icon == Ref_BalloonIconType::FARMINGRESULT || icon == Ref_BalloonIconType::CRAFTING;
}

// Lets the player tap a ripe crop or a workbench through a speech balloon. Returns false if neither is behind the
// balloon.
bool TapBehind(VtUIWindowBalloonDialog& speech) {
    if (ObjectManager::IsEditing()) return false;
    const glm::vec2 place = Touch::LastPosition();
    // The balloon lies under the finger itself, so its collider is off during the hit test. It
    // must be on again before any return, or the balloon would stop taking taps.
    speech.SettingCollider(false);
    const Ref<Node> behind = Touch::HitTest(place);
    speech.SettingCollider(true);
    if (behind) {
        VtUIFieldBalloon* icon = behind->GetAbove<VtUIFieldBalloon>();
        // Other interface elements cover the field, so the search ends here instead of going on to
        // the objects behind them.
        if (!icon || !IsOfCropOrWorkbench(icon->CurrentKind())) return false;
        icon->OnClick();
        return true;
    }
    // A dynamic_cast of null gives null, so the one test below covers both "nothing hit" and "hit
    // something else".
    auto* thing =
        dynamic_cast<VtPlacementObject*>(VtFieldDepthChecker::ShotRayCastToDepthCheker(place, eVtRayCastKind::Normal));
    if (!thing) return false;
    const VtUIFieldBalloonInfo* icon = thing->UIBalloonInfo();
    // Either sign is enough: a crop or workbench icon on the object, or the object's own answer
    // that it can be harvested.
    if (!(icon && IsOfCropOrWorkbench(icon->Kind)) && !thing->CheckRayCastKind(eVtRayCastKind::FarmingHarvest))
        return false;
    thing->OnReleaseObject(false);
    return true;
}

}  // namespace

// The player's and the friend's avatars count only as the room's own character, so copies of them
// in windows get no name. Visitors have no such condition.
bool VtObjectHandler::IsDrawTitle() const {
    const bool isHost = DisplayType == eDisplay::MyChar || DisplayType == eDisplay::Friend;
    return (isHost && IsUniqueRoomChar) || DisplayType == eDisplay::VisitChar;
}

void VtObjectHandler::ShowTitle() {
    if (!ObjectManager::instance || !mCharObject) return;
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    // The name goes away while the room is edited, the player has switched names off, the
    // character is inactive or the interface covers it.
    if (ObjectManager::IsEditing() || !files || !files->GameOption().Title_Show() || !mIsObjectActive ||
        mIsOcclusionByUI)
        return HideTitle(true);
    // Visitors have a name but no title, and take SetTitle's default colour.
    if (DisplayType == eDisplay::VisitChar) return SetTitle(CustomChar_NickName, {});
    if (DisplayIsChannelPlayer()) return SetTitle(CustomChar_NickName, CustomChar_Title, GetNickNameColor());
    if (DisplayType == eDisplay::MyChar && !IsUniqueRoomChar) return;
    if (const CDProfile* profile = ProfileOf(DisplayType))
        SetTitle(profile->NickName(), profile->Title(), GetNickNameColor());
}

// Empties the name instead of closing the balloon, because the same balloon may still be showing
// speech. The saved name is cleared too, or PrepareBalloonDialog would bring it back with the next
// balloon.
void VtObjectHandler::HideTitle(bool) {
    if (!BalloonDialog) return;
    BalloonDialog->SetName({}, {}, Color(1));
    LastSettingName = LastSettingTitle = {};
}

void VtObjectHandler::SetActiveTitleAll(bool activeTitle) {
    for (const Ref<VtObjectHandler>& handler : GetAllHandlers())
        if (handler && handler->IsDrawTitle()) handler->SetActiveTitle(activeTitle);
}

void VtObjectHandler::SetTitle(const Text& charName, const Text& title, const Color& NameColor) {
    // The name is drawn by the speech balloon, so a balloon is made even if the character has
    // nothing to say. An existing one is used whatever its prefab.
    if (!BalloonDialog && !PrepareBalloonDialog(eDialogKind::Normal)) return;
    BalloonDialog->IsPlayer = IsMyRoomChar();
    BalloonDialog->SetName(charName, title, NameColor);
    // Saved so that PrepareBalloonDialog can put the name on a replacement balloon.
    LastSettingName = charName;
    LastSettingTitle = title;
}

Color VtObjectHandler::GetNickNameColor() const {
    if (DisplayType == eDisplay::MyChar && IsUniqueRoomChar && IsInSharedField()) return SquareMyCharNameColor;
    return DisplayIsChannelPlayer() ? CustomChar_NameColor : Color(1);
}

// Makes sure that BalloonDialog has the right prefab, and returns false if none could be had.
// Going from Normal to Emotion keeps the balloon, as both use Dialog01; going on to Idea replaces
// it with Dialog02 and carries the name over.
bool VtObjectHandler::PrepareBalloonDialog(eDialogKind kind) {
    using enum VtUIGlobalDialogMgr::ePrefabKind;
    const auto prefab = kind == eDialogKind::Idea ? Dialog02 : Dialog01;
    if (BalloonDialog && BalloonDialog->PrefabKind() == prefab) return true;
    VtUIGlobalDialogMgr* dialogs = VtUIGlobalDialogMgr::Get();
    if (!dialogs) return false;
    // Must be read before SetHideBallonDialog, which empties BalloonDialog.
    const bool isReplaced = bool(BalloonDialog);
    const Color nameColor = GetNickNameColor();
    SetHideBallonDialog(true);
    BalloonDialog = dialogs->Spawn_Dialog(prefab);
    if (!BalloonDialog) return false;
    if (isReplaced) {
        SetTitle(LastSettingName, LastSettingTitle, nameColor);
        BalloonDialog->ForceShowWindow();  // without the animation, because this speech balloon replaces another one
    }
    // Places the new balloon at once, so that it doesn't appear in the wrong spot until the next
    // update.
    UpdateBalloonDialog();
    return true;
}

void VtObjectHandler::SetDialogText(eDialogKind kind, const std::string& dialogText, float dialogDuration,
                                    Callback<> onClick) {
    if (kind == eDialogKind::Idea && HasOption(eOption::IgnoreDialogIdea)) return;
    if (!PrepareBalloonDialog(kind)) return;
    Callback<> onTap;
    // Without onClick, the balloon gets an empty callback, and TapBehind isn't tried either.
    if (onClick)
        onTap = {this, [this, onClick] {
                     // A crop or workbench behind the balloon gets the tap first, and onClick runs
                     // if there was none. The balloon may be gone by the time of the tap, hence
                     // the test.
                     if (!BalloonDialog || !TapBehind(*BalloonDialog)) onClick();
                 }};
    BalloonDialog->SetDialogText(SubStateOf(kind), dialogText, dialogDuration, std::move(onTap));
}

void VtObjectHandler::SetDialogEmotion(eDialogKind kind, const std::string& IconName) {
    if (kind == eDialogKind::Idea && HasOption(eOption::IgnoreDialogIdea)) return;
    // The kind passed in decides only whether the call is ignored; the balloon is always prepared
    // for an emotion.
    if (!PrepareBalloonDialog(eDialogKind::Emotion)) return;
    BalloonDialog->SetDialogEmotion(eVtUISubState::Dialog_Emotion, IconName);
    if (VtSkelAnimControl* control = SkelAnimControl())
        control->OnAniStateChanged.AddOnce({this, &VtObjectHandler::OnDialogEmotionHide});
}

void VtObjectHandler::OnDialogEmotionHide(const std::string&, const std::string&) {
    SetHideDialogEmotion();
    // Removes itself, so that later state changes don't close an emotion that was shown for
    // another reason.
    if (VtSkelAnimControl* control = SkelAnimControl())
        control->OnAniStateChanged.Remove({this, &VtObjectHandler::OnDialogEmotionHide});
}

void VtObjectHandler::SetHideDialogEmotion() {
    if (BalloonDialog) BalloonDialog->CloseEmotion();
}

void VtObjectHandler::SetHideBallonDialog(bool instant) {
    // The member is emptied before closing, so a new balloon can be prepared while the old one is
    // still on its way out.
    if (const Ref<VtUIWindowBalloonDialog> balloon = std::exchange(BalloonDialog, nullptr))
        balloon->CloseBalloon(instant);
}

void VtObjectHandler::ShowFriendScript(Type_FriendScriptType scriptType) {
    // These two reactions use a message from the player's own greeting data, shown for 5 seconds;
    // an empty message shows nothing. Other types take a random table row, which brings its own
    // duration.
    if (scriptType == Type_FriendScriptType::FSGETHEART || scriptType == Type_FriendScriptType::FSEATFOOD) {
        const CDUser* me = CDUser::Mine();
        const std::string line = me ? me->Greeting->GetVisitMessage(scriptType) : std::string();
        if (!line.empty()) SetDialogText(eDialogKind::Normal, line, VisitMessageSeconds);
    } else if (const Row<DBC_FriendScript> row = VtNetGameData::Get().GetRandomFriendScript(scriptType)) {
        SetDialogText(eDialogKind::Normal, row->GetFsDesc(), float(row->FsRemoveTime));
    }
}

// Shows a thought now and then while the player's avatar stands idle.
void VtObjectHandler::OnSkelAnimEvent(eSkelAnimEvent animEvent, const std::string& prevStateName, const std::string&) {
    if (animEvent != eSkelAnimEvent::WithRandom || Constants::IsStartTutorial || !IsMyRoomChar()) return;
    if (!mIsObjectActive || mIsOcclusionByUI) return;
    const Rows<DBC_IdeaScript> ideas = DBC_IdeaScript::GetAll();
    // The test for an empty table must come before the random pick below, which needs at least one
    // row.
    if (ideas.empty() || (prevStateName != "stand01" && prevStateName != "stand02")) return;
    const Row<DBC_IdeaScript> idea = ideas[Random::Index(ideas.size())];
    SetDialogText(eDialogKind::Idea, idea->GetDesc(), float(idea->RemoveTime));
}

// Puts the balloon at the skeleton's anchor. Without one, it goes above TitleTransform or, failing
// that, the handler's node: a node at height 2 gives 6.
void VtObjectHandler::UpdateBalloonDialog() {
    if (!BalloonDialog) return;
    constexpr int32_t atBone =
        int32_t(VtSkel::Event::eAttachType::Bone) | int32_t(VtSkel::Event::eAttachType::FollowPos);
    const VtSkelAnimControl* control = mCharObject ? SkelAnimControl() : nullptr;
    glm::vec3 position;
    glm::quat rotation;
    if (!control || !control->GetEffectTransform("UI_Cinfo", atBone, position, rotation)) {
        position = (TitleTransform ? *TitleTransform : GetNode()).GetPosition();
        position.y += BalloonHeightWithoutAnchor;
    }
    // The height was added in field coordinates, so the conversion to interface coordinates has to
    // come after it.
    position = VtCamera::FieldPos_To_UIPos(position, true);
    Node& balloon = BalloonDialog->GetNode();
    // Writes only a changed position, which spares the balloon needless transform updates.
    if (balloon.GetPosition() != position) balloon.SetPosition(position);
}

bool VtObjectHandler::IsDrawOuterBalloon() const {
    // Characters on other layers, such as those in windows, get no marker.
    if (GetNode().GetLayer() != VtGameLayer::Character) return false;
    return IsDrawTitle() || DisplayType == eDisplay::Npc || DisplayIsChannelPlayer();
}

void VtObjectHandler::SpawnOuterBallon(const Text& ProfileUrl, OtherUserType otherUserType) {
    // The old marker goes first, even if no new one follows, so a handler doesn't collect several
    // or keep one that no longer fits.
    DestroyOuterBallon();
    if (!IsDrawOuterBalloon()) return;
    Component* overlay = VtUIPanelFieldBalloon::instance.Get();
    // The dialog manager serves as the parent when the field's balloon panel doesn't exist.
    if (!overlay) overlay = VtUIGlobalDialogMgr::Get();
    const Ref<Template> source = VtUtil::ResourcesLoad<Template>("Indicator_Chr_OuterPos", eBundleNameType::UI);
    if (!overlay || !source) return;
    OuterBallon = source->Copy(&overlay->GetNode()).Get<VtUICharOuterPosBalloon>();
    if (!OuterBallon) return;
    OuterBallon->targetHandler = this;
    // NPCs get their icon by ID, and the player and the friend from their profiles. For the rest,
    // the address and user type passed in are used.
    if (DisplayType == eDisplay::Npc)
        OuterBallon->SetProfileIcon_NPC(DisplayNpcID);
    else if (const CDProfile* profile = ProfileOf(DisplayType))
        OuterBallon->SetProfileIcon(profile->MainProfileUrl(), DisplayType);
    else
        OuterBallon->SetProfileIcon(ProfileUrl, DisplayType, otherUserType);
    // The marker starts hidden, and CheckOuterBallon shows it once the character is off the
    // screen.
    HideOuterBallon();
}

void VtObjectHandler::HideOuterBallon() {
    if (OuterBallon) OuterBallon->SetActive(false);
}

void VtObjectHandler::DestroyOuterBallon() {
    // The member is emptied before the node is destroyed, so nothing can reach a dying marker
    // through it.
    if (const Ref<VtUICharOuterPosBalloon> pointer = std::exchange(OuterBallon, nullptr))
        pointer->GetNode().DestroyNow();
}

void VtObjectHandler::CheckOuterBallon() {
    if (!OuterBallon || !IsDrawOuterBalloon()) return;
    const bool isShown = mIsObjectActive && !mIsOcclusionByUI && !ObjectManager::IsEditing();
    // A hidden character counts as being on the screen, so its marker is switched off by the same
    // path.
    const OuterSide side = isShown ? CheckOutOfCamera() : OuterSide::None;
    OuterBallon->SetActive(side != OuterSide::None);
    if (side != OuterSide::None) OuterBallon->SetRotation(GetNode().GetPosition(), side);
}

// Judges by viewport coordinates, which run from 0 to 1 across the screen. The sides and the
// bottom allow a margin of 0.1 outside it, while the top already counts as left above 0.93. The
// sides are tested first: x 1.2 with y 0.95 gives RIGHT, and x 1.05 with y 0.95 gives TOP.
OuterSide VtObjectHandler::CheckOutOfCamera() const {
    if (Constants::IsStartTutorial || !mCharObject || !VtCamera::FieldCamera) return OuterSide::None;
    const glm::vec3 place = VtCamera::FieldCamera->WorldToViewport(GetNode().GetPosition());
    if (place.x < -0.1f) return OuterSide::LEFT;
    if (place.x > 1.1f) return OuterSide::RIGHT;
    if (place.x == -0.1f || place.x == 1.1f) return OuterSide::None;
    if (place.y > 0.93f) return OuterSide::TOP;
    return place.y < -0.1f ? OuterSide::BOTTOM : OuterSide::None;
}
