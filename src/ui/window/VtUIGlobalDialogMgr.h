// Owns the speech balloons of the characters on the field, each of which is a small window. Many may be there at once;
// one that is lower on the screen covers those above it. Comes with the layout "UI_Dialog", which has the pool and the
// templates.
#pragma once

#include "engine/asset/ObjectPool.h"
#include "ui/window/VtUIWindow.h"

enum class VtUIGlobalDialogMgr_ePrefabKind : int32_t { Dialog01, Dialog02 };

// A balloon as its manager sees it. When it has hidden, it gives itself back with Despawn_Dialog.
class VtUIBalloonWindow : public VtUIWindow {
    CLASS_TYPE(VtUIBalloonWindow)

public:
    // Fresh from the pool.
    virtual void Init(VtUIGlobalDialogMgr_ePrefabKind kind) = 0;
    virtual bool IsSpawned() const = 0;
    // Gives each of its panels the running depth, which rises by one with each.
    virtual void SetPanelDepth(int& depth) = 0;
};

class VtUIGlobalDialogMgr final : public Component {
    CLASS_TYPE(VtUIGlobalDialogMgr)

public:
    using ePrefabKind = VtUIGlobalDialogMgr_ePrefabKind;

    // Made when first asked for; null without its layout, and once the application quits.
    static VtUIGlobalDialogMgr* Get();
    static bool IsInstancing() { return bool(m_Instance); }

    // A balloon that is on its way in, or null.
    VtUIBalloonWindow* Spawn_Dialog(ePrefabKind kind);
    void Despawn_Dialog(VtUIBalloonWindow* dialog);

    Ref<ObjectPool> DialogPool;
    Ref<Template> Dialog_01, Dialog_02;
    int32_t DialogStartDepth = 100;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    static inline Ref<VtUIGlobalDialogMgr> m_Instance;
    std::vector<Ref<VtUIBalloonWindow>> UsedBalloonList;  // the highest on the screen first
};

// One line of what a character says.
struct VtUIDialogData {
    std::string DisplayText;
    float DisplaySeconds = 5;
    float WaitSeconds = 1;  // after the balloon has closed, before the next line
    RECORD_TYPE(VtUIDialogData)
};
