// Shows a large photo of a player, or the guild's picture. Players can replace the guild's picture and their own photos
// here.
#pragma once

#include "ui/window/VtUIWindow.h"

class Picture;
class Texture;
class VtUIUrlImageLoader;

class VtUIWindowPopupPhotoPreview final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupPhotoPreview)

public:
    static constexpr double MaxLockSeconds = 5;  // how long the screen may be locked while another player's photo loads

    // Set by the layout.
    Ref<VtUIUrlImageLoader> m_UrlLoader;  // for a picture with an address
    Ref<Picture> image;                   // for a picture that is not uploaded yet

    // Shows the player's photo from this slot. For CDPopupProfile::GuildMarkSlot, shows the guild's picture.
    void ShowSlot(int32_t idx);
    // Shows a picture from the device, and takes ownership of the texture.
    void ShowPhotoPreview(const std::string& imgPath, Ref<Texture> texture, bool IsShowWindow);
    // Shows another player's photo. The arrows then call VtUIWindowPopupFriendProfile::MoveProfileFriendButton.
    void ShowFriendPhotoPreview(const Text& Url);
    void SetPreviewUrl(const Text& Url);

    // Shows a cropped picture, and uploads it for the slot that is chosen now.
    void UploadImage(const std::string& imgPath, Ref<Texture> texture);
    // For tests on a desktop: loads a picture from a URL and opens the crop popup with it.
    void UploadImage(const std::string& UploadUrl);

    void OnHideAfter() override;

    void OnButton_SetMainProfile();
    void OnButton_DeletePicture();
    void OnButton_ChangePicture();
    void OnButton_MoveLeft() { Step(-1); }
    void OnButton_MoveRight() { Step(1); }

    // Shows a new picture that the server has stored for a slot.
    void UpdateByChangeUrl(int32_t Idx, const Text& Url, bool IsMain);
    // Show the new main photo after the server has accepted the change. ByClient is for the developer mode.
    void UpdateBySetMainProfileUrlByNimbo(const Text& MainProfileUrl);
    void UpdateBySetMainProfileUrlByClient(int32_t Idx);
    // Remove a photo that the server has deleted. CurrentMainProfileUrlIdx is the slot of the new main photo, or 0 if
    // there is none.
    void UpdateByDeleteUrlByNimbo(int32_t Idx, int32_t CurrentMainProfileUrlIdx);
    void UpdateByDeleteUrlByClient(int32_t Idx);

protected:
    void OnDestroyed() override;

private:
    using Self = Ref<VtUIWindowPopupPhotoPreview>;
    static Routine _WaitForPicture(Self self);
    static Routine _Upload(Self self, Ref<Texture> texture, int32_t idx, bool isMain);
    static Routine _CropUrl(Self self);

    void ShowOwn(bool isOwn);
    void Step(int32_t step);

    std::string imgPath;
    Ref<Texture> CurrentTex;             // owned
    Ref<Texture> CropTexture2DByEditor;  // owned
    Text CurrentUrl = "";
    bool IsFriendPopUp = false;
    bool IsFinish = false;  // the picture at the address has loaded or failed
    Ref<Texture> ResultTexture;
};
