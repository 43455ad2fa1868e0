/*
 * Runs the crop window from the moment it receives a picture until the cut part goes to the
 * preview window for upload. A picture within CropRules::MaxPixelSize is shown at once; a larger
 * one is first shrunk by a routine that starts after the show animation. Touches and the mouse
 * wheel end in Move and Zoom, which apply the limits between picture and frame. These steps share
 * CurrentTex, which the window owns, and CropType decides throughout whether the frame or the
 * picture moves.
 */
#include "game/pictures/VtUIWindowPopupImageCrop.h"

#include "core/scene/VtUtilObject.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/Camera.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRoot.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"
#include "game/pictures/CropRules.h"
#include "game/pictures/VtUIWindowPopupPhotoPreview.h"
#include "game/platform/VtCloudUploadMgr.h"
#include "game/platform/VtResizeTextureThread.h"
#include "game/server/IsLive.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_MessageBox.h"
#include "net/PacketWait.h"
#include "ui/render/VtUIRenderCamMgr.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPopupImageCrop, VtUIWindow, FIELD(BGPanel), FIELD(InvisiblePanel), FIELD(image),
         FIELD(image_RenderCropType), FIELD(SelectArea), FIELD(CropType), FIELD(UseMipmap))
HANDLERS(VtUIWindowPopupImageCrop, HANDLER(OnButton_Confirm), HANDLER(OnButton_Rotation), HANDLER(OnButton_Cancel))

namespace {

constexpr double BusySeconds = 0.5;  // lets the wait indicator appear before the work blocks the frame
constexpr float ZoomPerWheelStep = 60;

// Move and GetCropPixels compare these local positions directly, so the frame and the pictures
// need parents with the same origin and scale.
glm::vec2 PlaceOf(const Component& widget) { return glm::vec2(widget.GetNode().GetLocalPosition()); }

void Place(const Component& widget, glm::vec2 place) {
    Node& node = widget.GetNode();
    node.SetLocalPosition({place, node.GetLocalPosition().z});
}

// Whether a touch moves the picture. A drag that began on a button doesn't move it.
bool CanMovePicture(const TouchPoint& touch) {
    return touch.dragged && !(touch.pressed && touch.pressed->Get<VtUIButton>());
}

}  // namespace

void VtUIWindowPopupImageCrop::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    if (BGPanel)
        BGPanel->GetOrAdd<TouchListener>().onScroll.Add(
            {this, [this](float steps) { Zoom(steps * ZoomPerWheelStep); }});
}

// The old texture is destroyed first, so the caller must not pass the one that the window already
// holds. With a null texture or a missing widget, the window isn't opened, but a texture that was
// passed still belongs to it.
void VtUIWindowPopupImageCrop::ShowImageCrop(const std::string& path, Ref<Texture> texture) {
    VtUtil::DestroyTexture(CurrentTex);
    CurrentTex = texture;
    if (!texture || !image || !image_RenderCropType || !SelectArea) return;
    imgPath = path;
    const glm::ivec2 size(texture->GetWidth(), texture->GetHeight());
    xRate = float(size.x) / float(size.y);
    turns = 0;
    image_RenderCropType->GetNode().SetLocalAngles({0, 0, 0});
    maxSize = MovesFrame() ? image->GetSize() : CropRules::GetMaxSize(size);
    SetOthersVisible(true);
    VtUtil::SetActive(image.Get(), MovesFrame());
    VtUtil::SetActive(image_RenderCropType.Get(), !MovesFrame());
    VtUtil::SetTexture(image.Get(), nullptr);
    VtUtil::SetTexture(image_RenderCropType.Get(), nullptr);
    // MaxPixelSize is 4096: a picture of 4096 x 3000 is shown now, but one of 4097 x 3000 leaves
    // the widgets empty until _Shrink has finished.
    const bool isTooLarge = std::max(size.x, size.y) > CropRules::MaxPixelSize;
    if (!isTooLarge) ShowPicture();
    ShowWindow();
}

// Needs CurrentTex and maxSize. A movable frame starts at the picture's position with half of
// maxSize, so a picture of 600 x 400 gets a frame of 300 x 200. A movable picture starts at the
// origin, and CropRules derives its size from the texture and the frame.
void VtUIWindowPopupImageCrop::ShowPicture() {
    Picture& shown = MovesFrame() ? *image : *image_RenderCropType;
    shown.SetTexture(CurrentTex);
    if (MovesFrame())
        SelectArea->SetSize(maxSize / 2);
    else
        shown.SetSize(
            CropRules::GetStartSize({CurrentTex->GetWidth(), CurrentTex->GetHeight()}, SelectArea->GetSize()));
    Place(MovesFrame() ? *SelectArea : shown, MovesFrame() ? PlaceOf(*image) : glm::vec2(0));
}

// Shrinks a large picture. _Shrink can't start earlier, because the show animation stops the window's routines.
void VtUIWindowPopupImageCrop::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    if (CurrentTex && std::max(CurrentTex->GetWidth(), CurrentTex->GetHeight()) > CropRules::MaxPixelSize)
        Start(_Shrink());
}

void VtUIWindowPopupImageCrop::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    VtUtil::DestroyTexture(CurrentTex);
    VtUtil::SetTexture(image.Get(), nullptr);
    VtUtil::SetTexture(image_RenderCropType.Get(), nullptr);
    VtKit2dMaterialMgr::ForceReLoadingAll();
}

void VtUIWindowPopupImageCrop::OnDestroyed() {
    VtUtil::DestroyTexture(CurrentTex);
    VtUIWindow::OnDestroyed();
}

// Returns a new texture, which the caller owns. Each pass of the loop halves the size and goes one
// mip level down, and the last pass is the one that starts at 8193 pixels or less. A side of 10000
// becomes 5000 at level 1, which is still above MaxPixelSize, and then 2500 at level 2.
Ref<Texture> VtUIWindowPopupImageCrop::HalveByMipmaps(const Texture& source) {
    constexpr int Longest = 8193;  // half of this, rounded down, is MaxPixelSize
    Ref<Texture> copy = source.GetMipCount() < 2 ? source.Copy(true) : nullptr;
    const Texture& levels = copy ? *copy : source;
    glm::ivec2 size(source.GetWidth(), source.GetHeight());
    int level = 0;
    for (bool isLong = true; isLong; ++level) {
        isLong = std::max(size.x, size.y) > Longest;
        size /= 2;
    }
    const Ref<Texture> half = Texture::Make(size.x, size.y, source.GetFormat(), true);
    half->Write(0, 0, size.x, size.y, levels.Read(std::min(level, levels.GetMipCount() - 1)));
    half->UpdateMipmaps();
    VtUtil::DestroyTexture(copy);
    return half;
}

Routine VtUIWindowPopupImageCrop::_Shrink() {
    const PacketWait wait(eVtLock::CheckOnce);
    co_await Seconds(BusySeconds);
    Ref<Texture> shrunk;
    if (UseMipmap) {
        shrunk = HalveByMipmaps(*CurrentTex);
    } else {
        int width = 0, height = 0;
        VtCloudUploadMgr::GetResizeValue(CurrentTex->GetWidth(), CurrentTex->GetHeight(), CropRules::MaxPixelSize,
                                         CropRules::ResizePixelSize, width, height);
        const auto resizer = VtResizeTextureThread::Make();
        resizer->Init(CurrentTex.Get(), std::max(width, 1), std::max(height, 1));
        co_await resizer->_ResizeTexture();
        shrunk = resizer->resizedTexture();
        resizer->ClearResizedTexture();
    }
    // After a failure the window closes, and OnHideAfter frees the original texture.
    if (!shrunk) {
        VtString::MsgBox(Ref_MessageBox::Profile_Upload_Failure);
        CloseWindow();
        co_return;
    }
    VtUtil::DestroyTexture(CurrentTex);
    CurrentTex = shrunk;
    ShowPicture();
}

void VtUIWindowPopupImageCrop::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (IsShowWindow()) FollowTouches();
}

// One finger moves the picture, and two fingers zoom it. A short tap does nothing, even if the finger slips a little.
void VtUIWindowPopupImageCrop::FollowTouches() {
    constexpr float LeastWay = 1e-10f;  // squared
    std::vector<const TouchPoint*> touches;
    for (const auto& touch : Touch::GetAll())
        if (touch->id >= InputEvent::LeftButton && touch->phase < TouchPoint::Phase::Ended)
            touches.push_back(touch.get());
    // WaitFrame grows while a finger is down, so a touch is ignored for its first 3 frames and
    // takes effect on the fourth. A second finger doesn't restart the count.
    if (touches.empty()) WaitFrame = 0;
    if (touches.empty() || WaitFrame++ < StartTouchFrameCount) return;
    const UIRoot* root = UIRoot::FindAbove(GetNode());
    const float unitsPerPixel = root ? root->GetPixelSize() : 1;
    if (touches.size() == 1) {
        const glm::vec2 way = touches[0]->delta * unitsPerPixel;
        if (CanMovePicture(*touches[0]) && glm::dot(way, way) >= LeastWay) Move(way);
    } else if (touches.size() == 2 && (touches[0]->dragged || touches[1]->dragged)) {
        const TouchPoint &a = *touches[0], &b = *touches[1];
        // Position minus delta is where a finger was before this frame's movement. If the fingers
        // were 280 pixels apart and are now 300, the amount is 20 times unitsPerPixel; fingers
        // that close in give a negative amount.
        const float before = glm::distance(a.position - a.delta, b.position - b.delta);
        Zoom((glm::distance(a.position, b.position) - before) * unitsPerPixel);
    }
}

// KeepWithin gets the moving widget first and the fixed one second, so picture and frame swap
// roles between the modes. A call with {0, 0} only applies the limits again, which Zoom and
// OnButton_Rotation need after they change the size or the angle.
void VtUIWindowPopupImageCrop::Move(glm::vec2 way) {
    if (!CurrentTex || !image || !image_RenderCropType || !SelectArea) return;
    const glm::ivec2 frame = SelectArea->GetSize();
    if (MovesFrame())
        return Place(*SelectArea,
                     CropRules::KeepWithin(PlaceOf(*SelectArea) + way, frame, PlaceOf(*image), image->GetSize()));
    glm::ivec2 size = image_RenderCropType->GetSize();
    // The widget's size ignores its rotation: after one or three quarter turns, 400 x 300 covers
    // an area of 300 x 400.
    if (turns % 2 != 0) std::swap(size.x, size.y);
    Place(*image_RenderCropType,
          CropRules::KeepWithin(PlaceOf(*image_RenderCropType) + way, size, PlaceOf(*SelectArea), frame));
}

void VtUIWindowPopupImageCrop::Zoom(float amount) {
    if (!CurrentTex || !image || !image_RenderCropType || !SelectArea) return;
    if (MovesFrame()) {
        // Adds the same whole number to both sides: 300 x 200 with an amount of 60 becomes 360 x
        // 260, if maxSize allows it. The inner glm::max keeps the upper bound from falling below
        // minSize, which glm::clamp requires.
        SelectArea->SetSize(glm::clamp(SelectArea->GetSize() + int(amount), minSize, glm::max(minSize, maxSize)));
        return Move({0, 0});
    }
    const std::optional<glm::ivec2> size =
        CropRules::Zoom(image_RenderCropType->GetSize(), xRate, amount, SelectArea->GetSize(), maxSize);
    if (!size) return;
    image_RenderCropType->SetSize(*size);
    Move({0, 0});
}

// Only a movable picture can be turned; GetCropPixels, which serves the other mode, takes no
// account of a rotation.
void VtUIWindowPopupImageCrop::OnButton_Rotation() {
    if (MovesFrame() || !image_RenderCropType) return;
    turns = (turns + 1) % 4;
    image_RenderCropType->GetNode().SetLocalAngles({0, 0, -90.0f * float(turns)});
    Move({0, 0});
}

void VtUIWindowPopupImageCrop::SetOthersVisible(bool isVisible) {
    VtUtil::SetActive(BGPanel.Get(), isVisible);
    VtUtil::SetActive(InvisiblePanel.Get(), isVisible);
}

void VtUIWindowPopupImageCrop::OnButton_Confirm() {
    if (CurrentTex) Start(_Crop());
}

// Both corners are cut to whole pixels before the subtraction, so 100.7 and 400.2 give a start of
// 100 and a width of 300. Without a camera or a frame, the result is empty.
Rect VtUIWindowPopupImageCrop::GetCropRect() const {
    const Camera* camera = BaseCamera();
    if (!camera || !SelectArea) return {};
    const std::array<glm::vec3, 4> corners = SelectArea->GetWorldCorners();
    const glm::ivec2 from(glm::vec2(camera->WorldToScreen(corners[0])));
    const glm::ivec2 to(glm::vec2(camera->WorldToScreen(corners[2])));
    return {float(from.x), float(from.y), float(to.x - from.x), float(to.y - from.y)};
}

// The part of the picture under the frame, in the texture's pixels. Only used if the player moves the frame.
Rect VtUIWindowPopupImageCrop::GetCropPixels() const {
    const glm::vec2 picture(image->GetSize()), frame(SelectArea->GetSize());
    const glm::vec2 scale = glm::vec2(CurrentTex->GetWidth(), CurrentTex->GetHeight()) / picture;
    // The distance from the picture's corner to the frame's, with both positions taken as centres.
    // For a picture of 600 x 400, a texture of 1200 x 800 and a centred frame of 300 x 200, it is
    // 150 and 100, and the returned rectangle is 300, 200, 600, 400.
    const glm::vec2 from = glm::abs(PlaceOf(*SelectArea) - frame / 2.0f - PlaceOf(*image) + picture / 2.0f);
    const glm::vec2 place = glm::trunc(from * scale), size = glm::trunc(frame * scale);
    return {place.x, place.y, size.x, size.y};
}

// Crops the picture to the frame. If the player can move the picture, a camera renders the cropped part.
Routine VtUIWindowPopupImageCrop::_Crop() {
    Ref<Texture> part;
    // This part is rendered before the wait indicator is requested, which could otherwise end up
    // in the picture.
    if (!MovesFrame()) {
        co_await EndOfFrame();  // after drawing, so that the player sees no flicker
        SetOthersVisible(false);
        if (VtUIRenderCamMgr* camera = VtUIRenderCamMgr::Get()) part = camera->GetRenderTexture(GetCropRect());
        SetOthersVisible(true);
        // Nothing was rendered, so the window stays open and the player can try again.
        if (!part) co_return;
    }
    const PacketWait wait(eVtLock::CheckOnce);
    co_await Seconds(BusySeconds);
    if (!part) {
        const Rect pixels = GetCropPixels();
        const int width = std::max(int(pixels.width), 1), height = std::max(int(pixels.height), 1);
        part = Texture::Make(width, height, CurrentTex->GetFormat());
        part->Write(0, 0, width, height, CurrentTex->Read(int(pixels.x), int(pixels.y), width, height));
    }
    // The preview takes ownership of the cut part; without a preview, it has to be destroyed here.
    VtUIWindowPopupPhotoPreview* preview = IsLive() ? VtUIMode::WindowPhotoPreview().Get() : nullptr;
    if (preview)
        preview->UploadImage(imgPath, part);
    else
        VtUtil::DestroyTexture(part);
    // Comes last, because hiding the window frees CurrentTex, which is read above if the frame
    // moves.
    CloseWindow();
}
