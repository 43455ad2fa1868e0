// A window that has no row in the window table, such as a message box or a loading window. It is made from its template
// when it is first needed.
#pragma once

#include "engine/asset/Template.h"
#include "ui/window/VtUIWindow.h"

struct VtUIWindowPrefab {
    Ref<Template> PrefabObject;

    // The first call creates the window, still hidden. Returns null if the template has no window of windowClass.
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
