/*
 * Photographs the field and offers the result for posting. Both photo buttons start one coroutine,
 * _Capture, which hides the controls through the scoped Pose and BareScreen objects, takes the
 * picture, plays a flash and then exports the file. `lastSavePath` carries the photo from there to
 * the timeline post, and `ballonShowtime` times the balloon that offers it. Sharing in the
 * messenger takes a separate path, which reads the middle of the screen and has it resized.
 * OnShowAfter changes the field camera's zoom range and hides panels, and OnHideBefore must undo
 * both.
 */
#include "game/pictures/VtCaptureManager.h"

#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Drawing.h"
#include "engine/gfx/Screen.h"
#include "engine/gfx/ScreenCapture.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Toggle.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtIndicatorCharMove.h"
#include "game/field/model/CDField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/platform/social/VtUIWindowOrrinShare.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/platform/VtResizeTextureThread.h"
#include "game/player/Me.h"
#include "game/social/profile/CDPopupProfile.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/data/DBC_FieldGroup.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eOrrinShareType.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_MessageBox.h"
#include "net/PacketWait.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIGlobalDialogMgr.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtCaptureManager, VtUIWindow, FIELD(SceenshotGroup), FIELD(WaterMark), FIELD(Button_Share),
         FIELD(Ballon_Share), FIELD(OrrinShareObject), FIELD(OrrinShareReward), FIELD(OrrinShareRewardIcon),
         FIELD(OrrinShareRewardLabel), FIELD(btnCaptureFullShot), FIELD(ToggleBallons), FIELD(Hide_UIBallons),
         FIELD(ZoomFactor_Min), FIELD(ZoomFactor_Max), FIELD(duration_FadeIn), FIELD(OrrinFeedTextureWidth),
         FIELD(OrrinFeedTextureHeight), FIELD(FieldGroupCaptureProperties))
HANDLERS(VtCaptureManager, HANDLER(OnScreenShot), HANDLER(SetFullShot), HANDLER(OnTogglePanelResultOBject),
         HANDLER(OnTimeLineShare), HANDLER(OnShareOrrinFeed))
DESCRIBE_EMPTY(VtCaptureReceiver, Component)
HANDLERS(VtCaptureReceiver, HANDLER(OnSaveComplete), HANDLER(OnSaveFail), HANDLER(OnSaveFailPermission))

namespace {

constexpr double LongestCapture = 5;  // seconds until a capture counts as failed
// How long the sharing balloon stays up, in game time counted from ShowShare.
constexpr double BalloonSeconds = 7;
// The wait between zooming out and photographing the whole field. Objects that come into view need this time to appear.
constexpr float SettleSeconds = 0.3f;

// Whether the device saves photos in an album. If so, the game later deletes its own copy of the photo.
bool HasAlbum() { return Device::Get().platform == DevicePlatform::IPhone; }

void ShowSpeech(bool isShown) {
    if (VtUIGlobalDialogMgr::IsInstancing()) VtUtil::SetActive(VtUIGlobalDialogMgr::Get(), isShown);
}

// The kind of timeline post for a photo of the current field; Max where photos can't be posted.
Ref_GameFeed GetPostKind() {
    const FieldType field = ObjectManager::GetCurFieldType();
    return field == FieldType::Velmora       ? Ref_GameFeed::FIELD_
           : field == FieldType::Association ? Ref_GameFeed::GUILD
                                             : Ref_GameFeed::Max;
}

bool IsMessengerPlayer() {
    // A missing platform manager counts as "no", which hides the messenger button and its reward.
    const VtPlatformMgr* platform = VtPlatformMgr::Get();
    return platform && platform->IsIdpOrrin2();
}

// Finds the camera's position and zoom for a photo of the whole current field. If the layout has no values for this
// field, returns null, and the camera uses Position_Capture.
const VtFieldGroupCaptureProperty* FindFrame(const List<VtFieldGroupCaptureProperty>& frames) {
    const std::shared_ptr<CDField> field = MyField();
    const Row<DBC_FieldGroup> group = field ? VtNetGameData::Get().GetFieldGroupByFieldID(field->Field_ID) : nullptr;
    if (!group) return nullptr;
    // If two entries name the same field group, the first one counts.
    const auto frame =
        std::ranges::find(frames, Ref_FieldGroup(group->Value), &VtFieldGroupCaptureProperty::FieldGroupType);
    // Points into the caller's list, so the list must outlive the result and stay unchanged while
    // it is in use.
    return frame == frames.end() ? nullptr : &*frame;
}

// Hides all that VtUIGlobalCommon shows, such as toasts and the notice bar, as long as this object exists. Also removes
// the marker that shows where the avatar is walking.
class BareScreen {
public:
    BareScreen() {
        Show(false);
        // The destructor doesn't bring this marker back.
        if (VtIndicatorCharMoveMgr::IsInstancing()) VtIndicatorCharMoveMgr::Get()->Hide();
    }
    // A copy's destructor would switch the camera on again while the first object still needs it
    // off.
    BareScreen(const BareScreen&) = delete;
    ~BareScreen() { Show(true); }

private:
    static void Show(bool isShown) {
        VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
        // Disables just the camera, so VtUIGlobalCommon itself isn't deactivated while it can't be
        // seen.
        if (Camera* camera = common ? common->MyCamera() : nullptr) camera->SetEnabled(isShown);
    }
};

}  // namespace

// Hides the window's controls and shows the watermark as long as this object exists. For a photo of the whole field,
// also hides dialogues and zooms out.
class VtCaptureManager::Pose {
public:
    // `talk` has its value before this body runs, because member initialisers come first. So the
    // dialogue is looked up before Apply hides anything, and the destructor restores that same
    // dialogue even if another one has opened meanwhile.
    Pose(VtCaptureManager& owner, bool isFullShot) : window(&owner), isFullShot(isFullShot) {
        Apply(true);
        if (isFullShot && CameraCtrl::instance)
            CameraCtrl::instance->SetCameraZoomMax(ZoomMaxType::CAPTURE, FindFrame(owner.FieldGroupCaptureProperties));
    }
    Pose(const Pose&) = delete;
    ~Pose() {
        Apply(false);
        if (isFullShot && CameraCtrl::instance) CameraCtrl::instance->RollBackCaputure();
    }

private:
    void Apply(bool isPosing) const {
        // Hidden only while posing for a full shot. An ordinary photo (isPosing true, isFullShot
        // false) gives true, so speech stays in the picture.
        ShowSpeech(!isPosing || !isFullShot);
        if (talk) talk->SetAlpha(isPosing && isFullShot ? 0.0f : 1.0f);
        // The window can be gone when the destructor runs, since the capture waits over many
        // frames. Speech and dialogue don't belong to the window, so they are restored before this
        // check.
        if (!window) return;
        // This flag makes OnScreenShot and SetFullShot ignore further requests while a Pose
        // exists.
        window->isTaking = isPosing;
        VtUtil::SetActive(window->SceenshotGroup.Get(), !isPosing);
        VtUtil::SetActive(window->WaterMark.Get(), isPosing);
    }

    static Panel* FindTalk() {
        const auto talk = VtUIMode::WindowPopupNPCTalk();
        return talk.IsShown() ? talk.GetWindow()->Get<Panel>() : nullptr;
    }

    Ref<VtCaptureManager> window;
    bool isFullShot;
    Ref<Panel> talk = FindTalk();  // a villager's dialogue, which goes on while it is hidden
};

void VtCaptureManager::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    instance = this;
    // Uses a ScreenCapture from the layout if there is one and adds one otherwise, because
    // _Capture uses `facility` without a null check.
    facility = GetNode().GetBelow<ScreenCapture>(true);
    if (!facility) facility = &GetNode().Add<ScreenCapture>();
}

void VtCaptureManager::ShowReward() {
    const CDPopupProfile& profile = *CDPopupProfile::Get();
    const Row<DBC_ItemData> reward = DBC_ItemData::GetData(profile.RoomShareRewardItemId, false);
    if (reward) VtUtil::SetAtlasSprite(OrrinShareRewardIcon.Get(), reward->AtlasType, reward->IconId);
    VtUtil::SetLabelText(OrrinShareRewardLabel.Get(), Format("+{0}", profile.RoomShareRewardItemAmount));
    // If the item isn't in the table, the reward is treated as already received, so that no empty
    // icon is offered.
    SetIsGetDailyRoomShareReward(profile.IsGetDailyRoomShareReward || !reward);
}

void VtCaptureManager::SetIsGetDailyRoomShareReward(bool value) {
    m_IsGetDailyRoomShareReward = value;
    VtUtil::SetActive(OrrinShareReward.Get(), !value && IsMessengerPlayer());
}

void VtCaptureManager::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    instance = this;
    VtUtil::SetActive(SceenshotGroup.Get(), true);
    VtUtil::SetActive(WaterMark.Get(), false);
    VtUtil::SetActive(OrrinShareObject.Get(), IsMessengerPlayer());
    VtUtil::SetToggle(ToggleBallons.Get(), false);
    ShowReward();
    ShowShare(false);
    ShowPanels(false);
    // Keeps the previous range for OnHideBefore. Showing and hiding must alternate: a second call
    // without a hide between would store the window's own range as the original.
    if (CameraCtrl* camera = CameraCtrl::instance.Get())
        originZoomFactor = std::exchange(camera->m_ConvertZoomFactor_Capture, {ZoomFactor_Min, ZoomFactor_Max});
    if (!iOSReceiver) {
        iOSReceiver = &Node::Create("VtCaptureReceiver");
        iOSReceiver->Add<VtCaptureReceiver>();
    }
    const ObjectManager* objects = ObjectManager::instance.Get();
    // The same condition as in SetFullShot, so the button is enabled just where a full shot would
    // start.
    VtUtil::SetEnable(btnCaptureFullShot.Get(), objects && !objects->InRoom());
    EventExecuteUpdateInfo();
}

void VtCaptureManager::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    ShowPanels(true);
    if (iOSReceiver) iOSReceiver->Destroy();
    if (HasAlbum()) Files::Delete(lastSavePath);
    CameraCtrl* camera = CameraCtrl::instance.Get();
    // Everything that doesn't need the field camera is undone above this line, so it also happens
    // when there is no camera.
    if (!camera) return;
    camera->m_ConvertZoomFactor_Capture = originZoomFactor;
    // The photo range can allow zooms that the normal range doesn't. If the normal range were 0.3
    // to 0.8, a zoom left at 0.125 would become 0.3 here.
    camera->MainCamera->zoom =
        std::clamp(camera->MainCamera->zoom, camera->m_ConvertZoomFactor.x, camera->m_ConvertZoomFactor.y);
    camera->Reset();
    camera->ConstrainToBounds();
}

void VtCaptureManager::ShowPanels(bool isShown) const {
    VtUIPanelFieldBalloon::ShowOverlay(isShown);
    VtUtil::SetActive(VtUIPanelResultObjMgr::Get(), isShown);
    VtUtil::SetActive(VtUIPanelIndicatorMgr::Get(), isShown);
}

void VtCaptureManager::OnTogglePanelResultOBject() {
    // A missing toggle counts as switched off.
    const bool isShown = ToggleBallons && ToggleBallons->GetValue();
    VtUtil::SetActive(VtUIPanelResultObjMgr::Get(), isShown);
    // If Hide_UIBallons is true, the balloons stay as ShowPanels left them, which is hidden while
    // the window is open.
    if (!Hide_UIBallons) VtUIPanelFieldBalloon::ShowOverlay(isShown);
}

void VtCaptureManager::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    // Zero means that no balloon is being timed. A balloon shown at game time 100 disappears in
    // the first update after 107.
    if (ballonShowtime <= 0 || Clock::GameTime() - ballonShowtime <= BalloonSeconds) return;
    ballonShowtime = 0;
    VtUtil::SetActive(Ballon_Share.Get(), false);
    if (HasAlbum()) Files::Delete(lastSavePath);
}

void VtCaptureManager::OnScreenShot() {
    if (!isTaking) Start(_Capture(false));
}

void VtCaptureManager::SetFullShot() {
    const ObjectManager* objects = ObjectManager::instance.Get();
    if (!isTaking && objects && !objects->InRoom()) Start(_Capture(true));
}

// The nested scopes set the order: BareScreen ends once the picture exists or time runs out, Pose
// ends after the flash, and the input lock lasts until the result is known.
Routine VtCaptureManager::_Capture(bool isFullShot) {
    const VtUIInputLock lock(eVtLock::_VtCaptureManager);
    {
        const Pose pose(*this, isFullShot);
        // Runs after Pose has zoomed out; an ordinary photo leaves the camera alone and needs no
        // wait.
        if (isFullShot) co_await Seconds(SettleSeconds);
        // Drops earlier pictures. Otherwise the loop below would find one of them and end before
        // the new picture is there.
        facility->Clear();
        {
            const BareScreen bare;
            facility->Capture();
            // The picture arrives in a later frame, or never. After the limit the routine goes on
            // without one instead of keeping the controls hidden.
            const double end = Clock::RealTime() + LongestCapture;
            while (facility->GetPictures().empty() && Clock::RealTime() < end) co_await NextFrame();
        }
        // The flash belongs to VtUIGlobalCommon, whose camera BareScreen switches off, so it has
        // to wait until that scope has closed. Pose still holds, so the controls return after the
        // flash.
        if (VtUIGlobalCommon* common = VtUIGlobalCommon::Get())
            co_await common->Start(common->ScreenShotFadeInOut(duration_FadeIn));
    }
    co_await facility->Start(facility->Export());
    lastSavePath = facility->GetPath();
    facility->Clear();
    // With an album, an empty path gives no message here; VtCaptureReceiver has its own handlers
    // for failures there.
    if (!lastSavePath.empty())
        OnSaveComplete();
    else if (!HasAlbum())
        OnSaveFail();
}

// If there is a photo, offers to post it on the timeline. Photos of rooms and of others' homes can't be posted.
void VtCaptureManager::ShowShare(bool hasPhoto) {
    const bool isShown = hasPhoto && GetPostKind() != Ref_GameFeed::Max;
    VtUtil::SetActive(Button_Share.Get(), isShown);
    VtUtil::SetActive(Ballon_Share.Get(), isShown);
    // Starts the countdown that OnUpdateUI checks, or stops it with zero.
    ballonShowtime = isShown ? Clock::GameTime() : 0;
}

void VtCaptureManager::OnSaveComplete() {
    VtString::MsgBox(Ref_MessageBox::Capture_Success);
    ShowShare(true);
}

void VtCaptureManager::OnSaveFail() {
    VtString::MsgBox(Ref_MessageBox::Capture_Failure);
    ShowShare(false);
}

void VtCaptureManager::OnSaveFailPermission() {
    VtString::MsgBox(Ref_MessageBox::Capture_ios_auth_failed);
    ShowShare(false);
}

void VtCaptureManager::OnTimeLineShare() {
    if (lastSavePath.empty()) return;
    VtUtil::SetActive(Ballon_Share.Get(), false);
    ballonShowtime = 0;
    // Determined anew instead of being remembered from the capture. The conditional below then
    // leaves the window unopened where posting isn't possible.
    const Ref_GameFeed kind = GetPostKind();
    VtUIWindowTimelineWrite* post = kind != Ref_GameFeed::Max ? VtUIMode::WindowTimelineWrite().Get() : nullptr;
    if (post) post->SetGameFeedWrite_Field(kind, lastSavePath);
}

void VtCaptureManager::OnShareOrrinFeed() { Start(OnShareOrrinFeedProcess()); }

Routine VtCaptureManager::OnShareOrrinFeedProcess() {
    // Declared outside the block, so that it survives the end of the wait and can be handed to the
    // share window.
    std::shared_ptr<VtResizeTextureThread> resizer;
    {
        const PacketWait wait(eVtLock::OnShareOrrinFeedProcess);
        VtUtil::SetActive(SceenshotGroup.Get(), false);  // on a wide screen, the buttons would be in the picture
        // Optional, so that reset() can bring the interface back right after the screen is read,
        // while PacketWait lasts until the resizing is done.
        std::optional<BareScreen> bare(std::in_place);
        // The screen must be read after a frame has been drawn without the controls; before that,
        // it could still show them.
        co_await EndOfFrame();
        const glm::ivec2 screen = Screen::Size();
        // Cuts the largest possible picture with the right proportions out of the middle of the screen.
        const int width = std::min(screen.x, screen.y * OrrinFeedTextureWidth / OrrinFeedTextureHeight);
        // Multiplies before dividing to keep precision in whole numbers. With 690 by 380, a 1920
        // by 1080 screen gives min(1920, 1961) = 1920 and a height of 1057, starting at x 0 and y
        // 12. A 2400 by 1080 screen gives 1961 by 1079, starting at x 220 and y 1.
        const int height = width * OrrinFeedTextureHeight / OrrinFeedTextureWidth;
        const Ref<Texture> middle = Drawing::ReadScreen(
            {float(screen.x / 2 - width / 2), float(screen.y / 2 - height / 2), float(width), float(height)});
        bare.reset();
        VtUtil::SetActive(SceenshotGroup.Get(), true);
        resizer = VtResizeTextureThread::Make();
        resizer->Init(middle.Get(), OrrinFeedTextureWidth, OrrinFeedTextureHeight);
        // Destroyed before the resizing runs, so Init must already have taken what it needs from
        // this texture.
        middle->Destroy();
        co_await resizer->_ResizeTexture();
    }
    VtUIWindowOrrinShare* share = VtUIMode::WindowOrrinShare();
    // A failed resize ends without a message, and the share window gets no picture.
    if (!share || !resizer->isSuccess()) co_return;
    share->ShowRoomSharePostFeed(resizer);
    share->SetOrrinShare(eOrrinShareType::Room_Feed);
}

void VtCaptureReceiver::Tell(void (VtCaptureManager::*outcome)()) {
    // If no camera window exists any more, the outcome is dropped.
    if (VtCaptureManager* window = VtCaptureManager::GET()) (window->*outcome)();
}
