// Makes a window outside the window table from a template, when it is first needed: message boxes, loading windows and
// others of the common overlay.
#pragma once

#include "engine/asset/Template.h"
#include "ui/window/VtUIWindow.h"

struct VtUIWindowPrefab {
    Ref<Template> PrefabObject;

    // The window, hidden; null without a template, or when it has another class.
    VtUIWindow* GetWindow(Camera* camera, const Type& windowClass = VtUIWindow::type);
    template <class T>
    T* GetWindow(Camera* camera) {
        return static_cast<T*>(GetWindow(camera, T::type));
    }
    bool IsHaveWindow() const { return bool(mWindow); }
    bool IsShowWindow() const { return mWindow && mWindow->IsShowWindow(); }

private:
    Ref<Node> mInstanceObject;
    Ref<VtUIWindow> mWindow;
    RECORD_TYPE(VtUIWindowPrefab)
};
