#include "game/pictures/VtUIWindowPopupPhotoSelect.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/device/Device.h"
#include "engine/scene/MainThread.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"
#include "game/pictures/PictureFiles.h"
#include "game/pictures/VtUIWindowPopupImageCrop.h"
#include "game/platform/PauseWithoutReconnect.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "net/PacketWait.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPopupPhotoSelect, VtUIWindow, FIELD(CameraButton))
HANDLERS(VtUIWindowPopupPhotoSelect, HANDLER(OnButton_Camera), HANDLER(OnButton_SignUpPhoto), HANDLER(OnButton_Close))

namespace {

struct Picking : Operation {
    std::string path;
    std::optional<Bitmap> picture;
};

// Opens the camera or the gallery. The operation ends when the player has chosen and the picture is decoded.
std::shared_ptr<Picking> StartPicking(bool isFromCamera) {
    const auto picking = std::make_shared<Picking>();
    const auto take = [picking](const PickedImage& image) {
        picking->path = image.path;
        const auto decode = [picking, file = image.content] { picking->picture = PictureFiles::DecodePhoto(file); };
        Workers::Run(decode, [picking] { picking->Finish(); });
    };
    if (isFromCamera)
        Device::Get().TakePhoto(take);
    else
        Device::Get().PickImage(VtString::Get(Ref_UIString::Title_Profile_Image), take);
    return picking;
}

// Reloads the sprites. On devices with little memory, they are unloaded while the gallery is open.
class ArtReload {
public:
    ~ArtReload() {
        if (isDue) VtKit2dMaterialMgr::ForceReLoadingAll();  // does nothing unless the art was unloaded
    }
    void LeaveToCropPopup() { isDue = false; }

private:
    bool isDue = true;
};

}  // namespace

void VtUIWindowPopupPhotoSelect::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtUtil::SetActive(CameraButton.Get(), Device::Get().HasCamera());
}

void VtUIWindowPopupPhotoSelect::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    IsButtonSignupPhoto = false;
}

void VtUIWindowPopupPhotoSelect::OnButton_Camera() {
    CloseWindow();
    VtTask::StartRoutine(_GetPicture(true));
}

void VtUIWindowPopupPhotoSelect::OnButton_SignUpPhoto() {
    constexpr int32_t LastWithStorage = 32;  // the last SDK version that uses READ_EXTERNAL_STORAGE
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!platform || std::exchange(IsButtonSignupPhoto, true)) return;
    CloseWindow();
    const char* permission = platform->GetAndroidSDKVersion() > LastWithStorage
                                 ? "android.permission.READ_MEDIA_IMAGES"
                                 : "android.permission.READ_EXTERNAL_STORAGE";
    platform->CheckPermission(permission, {[] { VtTask::StartRoutine(_GetPicture(false)); }},
                              Ref_MessageBox::Device_Picture_Auth_Failed);
}

// Opens the crop popup with the picture that the player takes or chooses. On a desktop, the game keeps running
// behind the file chooser, but ignores input until the chooser is closed.
Routine VtUIWindowPopupPhotoSelect::_GetPicture(bool isFromCamera) {
    const PacketWait wait(eVtLock::CheckOnce);
    ArtReload art;
    const VtGlobalGameStatusMgr* status = VtGlobalGameStatusMgr::Get();
    if (!isFromCamera && status && status->MemoryKind == eVtMemory::Low) co_await VtKit2dMaterialMgr::_ForceUnLoadAll();

    std::shared_ptr<Picking> picking;
    {
        const PauseWithoutReconnect pause;
        picking = StartPicking(isFromCamera);
        co_await picking;
    }
    if (picking->path == PickedImage::Cancelled) co_return;
    if (!picking->picture) {
        VtString::MsgBoxOk(VtString::Get(picking->path.empty() ? Ref_UIString::Dsc_Photo_NoChooser
                                                               : Ref_UIString::Dsc_Photo_Unreadable));
        co_return;
    }
    VtUIWindowPopupImageCrop* crop = VtUIMode::WindowImageCrop();
    if (!crop) co_return;
    art.LeaveToCropPopup();
    crop->ShowImageCrop(picking->path, Texture::Make(std::move(*picking->picture)));
}

void VtUIWindowPopupPhotoSelect::ProcessByAfterUpload(bool IsSuccess) {
    if (!IsSuccess) VtString::MsgBox(Ref_MessageBox::Profile_Upload_Failure);
}
