/*
 * Creates a window on the first request and returns the same one later. An instance without a
 * fitting window is kept too, so later calls search it instead of creating another.
 */
#include "ui/window/VtUIWindowPrefab.h"

#include "core/scene/VtUtilTemplate.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/Camera.h"

DESCRIBE(VtUIWindowPrefab, void, FIELD(PrefabObject))

VtUIWindow* VtUIWindowPrefab::GetWindow(Camera* camera, const Type& windowClass) {
    if (!mWindow) {
        if (!mInstanceObject) {
            mInstanceObject = VtUtil::InstantiateTemplate(PrefabObject, "VtUIWindowPrefab");
            if (mInstanceObject && camera) mInstanceObject->SetLayer(camera->GetNode().GetLayer(), true);
        }
        VtUIWindow* window = mInstanceObject ? mInstanceObject->Get<VtUIWindow>() : nullptr;
        if (window && window->GetType().Is(windowClass)) {
            mWindow = window;
            window->AttachToCamera(camera);
            window->HideForAccess();
        }
    }
    // Checked again, because the kept window may come from a request for another class.
    return mWindow && mWindow->GetType().Is(windowClass) ? mWindow.Get() : nullptr;
}
