/*
 * Tracks who wants one web picture and hands it over when the load ends. Requests are counted
 * until released; those made before the end are also queued for OnSettingTexture.
 */
#include "game/pictures/VtImageUrlLoadInfo.h"

#include "engine/gfx/Texture.h"
#include "game/pictures/VtUIUrlImageLoader.h"

void VtImageUrlLoadInfo::AddFunc(_OnLoadFinish callback) {
    ++callerCount;
    if (IsFinished())
        callback(ImageTex ? this : nullptr);
    else
        OnEvent_LoadFinish.Add(std::move(callback));
}

void VtImageUrlLoadInfo::AddLoader(VtUIUrlImageLoader& widget) {
    holdingWidgets.push_back(widget.GetId());
    if (m_CurrentState != eState::Complete) UILoaderDic.Add(widget.GetId(), widget);
    // After a failure this passes null at once, yet the widget stays in UILoaderDic for another
    // attempt.
    if (IsFinished()) widget.SetProfileTexture(ImageTex, true);
}

bool VtImageUrlLoadInfo::RemoveFunc() {
    if (callerCount == 0) return false;
    --callerCount;
    return true;
}

bool VtImageUrlLoadInfo::RemoveLoader(const VtUIUrlImageLoader& widget) {
    const auto reference = std::ranges::find(holdingWidgets, widget.GetId());
    if (reference == holdingWidgets.end()) return false;
    holdingWidgets.erase(reference);
    UILoaderDic.Remove(widget.GetId());
    return true;
}

void VtImageUrlLoadInfo::OnSettingTexture(Ref<Texture> texture) {
    ImageTex = texture;
    m_CurrentState = texture ? eState::Complete : eState::Failed;
    // Emptied before anything is called, so that each callback runs once even if another attempt
    // follows.
    const auto callbacks = std::exchange(OnEvent_LoadFinish, {});
    // Loops over a copy, because a widget's callback can add or remove entries.
    for (const auto& [id, widget] : Dict(UILoaderDic)) {
        // An earlier widget's callback may have made this widget load another picture.
        const bool isWaiting = texture ? UILoaderDic.Remove(id) : UILoaderDic.Contains(id);
        if (isWaiting && widget) widget->SetProfileTexture(texture, true);
    }
    callbacks(ImageTex ? this : nullptr);
}
