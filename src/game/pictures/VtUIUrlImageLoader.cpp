/*
 * Shows a web picture on a widget and keeps the widget registered with VtUrlImageLoadManager for
 * as long as it needs that picture. A setter registers an address, and the picture comes back
 * through SetProfileTexture, either during registration or later. `m_ProfileImageURL` is the
 * current registration, while `m_ReserveUnRigstList` holds older ones whose picture is still on
 * screen.
 */
#include "game/pictures/VtUIUrlImageLoader.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/Renderer.h"
#include "engine/ui/Picture.h"
#include "game/pictures/VtUrlImageLoadManager.h"
#include "game/pictures/VtUtilPicture.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIUrlImageLoader, Component, FIELD(m_UITexture), FIELD(m_DefaultDrawGroup), FIELD(m_TestProfileURL),
         FIELD(m_UseCaching), FIELD(m_IsProfileImage))
DESCRIBE(VtUIUrlImageLoaderField, VtUIUrlImageLoader, FIELD(m_Widget))
DESCRIBE_EMPTY(VtWidgetUrlImageBinding, TextBinding)

namespace {

// Returns the manager, or null if it doesn't exist yet. Never creates the manager, unlike Get.
VtUrlImageLoadManager* FindLoader() {
    return VtUrlImageLoadManager::IsInstancing() ? VtUrlImageLoadManager::Get() : nullptr;
}

}  // namespace

void VtUIUrlImageLoader::OnCreated() {
    if (!m_UITexture) m_UITexture = Get<Picture>();
    if (!m_TestProfileURL.empty()) TestProfileURL();
}

void VtUIUrlImageLoader::OnDestroyed() {
    ReleaseReserved();
    UnRegister(m_ProfileImageURL, false);
}

bool VtUIUrlImageLoader::isDownloadProfileImageOn() const {
    // The player's option affects profile images only, and counts as on while its manager doesn't
    // exist.
    return !m_IsProfileImage || !VtGlobalLocalDBMgr::IsInstancing() ||
           VtGlobalLocalDBMgr::Get()->GameOption().DownloadProfileImg_ON();
}

void VtUIUrlImageLoader::SetProfileImage(std::string ImageURL, bool waitIsNull, _OnLoadFinish onFinish) {
    imageType = eUrlImageType::Profile;
    if (!isDownloadProfileImageOn() || ImageURL.empty()) {
        ReleaseLoadedTexture();
        return onFinish(nullptr);
    }
    const VtUrlImageLoadManager* loader = FindLoader();
    const Ref<Texture> shown = loader ? loader->GetLoadedImage(m_ProfileImageURL) : nullptr;
    if (ImageURL == m_ProfileImageURL) {
        OnLoadFinish = std::move(onFinish);
        // Without a callback nobody needs an answer, so the existing registration is left alone.
        if (!OnLoadFinish) return;
        if (shown) return SetProfileTexture(shown, true);
        // The picture is still loading, or loading has failed. After a failure, registering again starts a new
        // download.
        UnRegister(ImageURL, true);
        return Register(std::move(ImageURL), m_UseCaching);
    }
    // With waitIsNull the old picture vanishes at once. Otherwise it stays visible until the new
    // one arrives, and its address is reserved so that this widget still counts as a holder of the
    // texture.
    if (waitIsNull)
        ReleaseLoadedTexture();
    else if (shown)
        m_ReserveUnRigstList.push_back(m_ProfileImageURL);
    else
        UnRegister(m_ProfileImageURL, false);  // this widget no longer waits for the old picture
    // Must be set before registering, because AddLoader passes a finished picture on immediately.
    OnLoadFinish = std::move(onFinish);
    Register(std::move(ImageURL), m_UseCaching);
}

void VtUIUrlImageLoader::SetTimelineFieldImage(std::string ImageURL, bool) {
    imageType = eUrlImageType::TimelineField;
    if (!isDownloadProfileImageOn()) return ReleaseLoadedTexture();
    if (ImageURL == m_ProfileImageURL) return;
    // A callback still waiting from SetProfileImage gets null here, which also unregisters and
    // clears its address.
    SetProfileTexture(nullptr, true);
    UnRegister(m_ProfileImageURL, false);
    Register(std::move(ImageURL), true);
}

void VtUIUrlImageLoader::SetProfileTexture(Ref<Texture> texture, bool IsEventExecute) {
    ReleaseReserved();
    ShowTexture(texture);
    if (imageType == eUrlImageType::TimelineField) {
        FitHeight(texture);
        OnReAlign();
    }
    // Without a callback, a failed load stays registered, so the widget can still receive the
    // picture from a later attempt.
    if (!IsEventExecute || !OnLoadFinish) return;
    // A failed load is unregistered first, so that the callback can ask for the same address again.
    if (!texture) UnRegister(std::exchange(m_ProfileImageURL, ""), true);
    // Cleared before the call, so that the callback can start a new request with its own callback.
    std::exchange(OnLoadFinish, nullptr)(texture);
}

void VtUIUrlImageLoader::ReleaseLoadedTexture() {
    // Dropped without being called: whoever waited for the old picture gets no answer.
    OnLoadFinish = nullptr;
    SetProfileTexture(nullptr, false);
    UnRegister(std::exchange(m_ProfileImageURL, ""), false);
}

void VtUIUrlImageLoader::Register(std::string url, bool useCaching) {
    // Set before registering, since a failure reported during the registration clears it again.
    m_ProfileImageURL = url;
    if (VtUrlImageLoadManager* loader = VtUrlImageLoadManager::Get()) loader->RegisterUILoader(url, this, useCaching);
}

void VtUIUrlImageLoader::UnRegister(const std::string& url, bool IsDeleteKey) {
    if (VtUrlImageLoadManager* loader = FindLoader()) loader->UnRegisterUILoader(url, this, IsDeleteKey);
}

void VtUIUrlImageLoader::ReleaseReserved() {
    for (const std::string& url : std::exchange(m_ReserveUnRigstList, {})) UnRegister(url, false);
}

void VtUIUrlImageLoader::ShowTexture(const Ref<Texture>& texture) {
    if (!m_UITexture) m_UITexture = Get<Picture>();  // OnCreated hasn't run if the widget was never active
    VtUtil::SetActive(m_DefaultDrawGroup.Get(), !texture);
    VtUtil::SetActive(m_UITexture.Get(), bool(texture));
    if (m_UITexture) return m_UITexture->SetTexture(texture);
    // Reached only without a Picture; the texture then goes on the renderer's own material.
    Renderer* renderer = Get<Renderer>();
    if (const Ref<Material> material = renderer ? renderer->GetOwnMaterial() : nullptr)
        material->SetMainTexture(texture);
}

void VtUIUrlImageLoader::FitHeight(const Ref<Texture>& texture) {
    UIWidget* widget = Get<UIWidget>();
    if (!widget || !texture) return;
    // Keeps the picture's proportions at the widget's width: a 600 by 400 texture on a widget 300
    // wide gives a height of 200.
    widget->SetHeight(int(float(widget->GetWidth()) / float(texture->GetWidth()) * float(texture->GetHeight())));
}

void VtWidgetUrlImageBinding::OnCreated() {
    TextBinding::OnCreated();
    ImageLoader = Get<VtUIUrlImageLoader>();
}

void VtWidgetUrlImageBinding::ApplyNewValue(const std::string& newValue) {
    // Does nothing if OnCreated found no VtUIUrlImageLoader.
    if (ImageLoader) VtUtil::SetProfileImage(newValue, ImageLoader.Get(), nullptr, true, true, {}, true);
}
