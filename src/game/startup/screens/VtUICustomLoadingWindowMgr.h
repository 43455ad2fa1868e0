// Holds the loading windows for trips from one field group to another. The windows are downloaded content, so each
// login destroys this object to load them again.
#pragma once

#include "core/state/Singleton.h"
#include "ui/window/VtUIWindowPrefab.h"

class VtUICustomLoadingWindowMgr final : public VtManagerSingleton {
    CLASS_TYPE(VtUICustomLoadingWindowMgr)

public:
    // The manager. It is created on first use. Null before bundles are available and while the application quits.
    static VtUICustomLoadingWindowMgr* Get();
    static bool IsInstancing() { return bool(s_instance); }

    List<VtUIWindowPrefab> CustomLoadingWindowList;  // each a VtUIWindowFieldLoading

private:
    static inline Ref<VtUICustomLoadingWindowMgr> s_instance;
};
