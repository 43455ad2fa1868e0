// Holds the loading windows for visits from one group of fields to another, which come with the downloaded content. It
// goes with each login, so that the next one takes them from the content of that day.
#pragma once

#include "core/Singleton.h"
#include "ui/window/VtUIWindowPrefab.h"

class VtUICustomLoadingWindowMgr final : public VtManagerSingleton {
    CLASS_TYPE(VtUICustomLoadingWindowMgr)

public:
    // The manager, made when first asked for. Null before there are bundles, and once the application quits.
    static VtUICustomLoadingWindowMgr* Get();
    static bool IsInstancing() { return bool(s_instance); }

    List<VtUIWindowPrefab> CustomLoadingWindowList;  // each a VtUIWindowFieldLoading

private:
    static inline Ref<VtUICustomLoadingWindowMgr> s_instance;
};
