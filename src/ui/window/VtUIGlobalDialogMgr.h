// Owns the characters' speech balloons, each a small window. Balloons farther down on the screen are drawn in front.
// This manager is created from the layout "UI_Dialog", which holds the pool and the templates.
#pragma once

#include "engine/asset/ObjectPool.h"

class VtUIWindowBalloonDialog;

class VtUIGlobalDialogMgr final : public Component {
    CLASS_TYPE(VtUIGlobalDialogMgr)

public:
    enum class ePrefabKind : int32_t { Dialog01, Dialog02 };  // Dialog01 is for speech, Dialog02 for thoughts

    // Creates the manager on the first call. Returns null if the layout is missing, or while the application quits.
    static VtUIGlobalDialogMgr* Get();
    static bool IsInstancing() { return bool(m_Instance); }

    // Spawns a speech balloon and starts showing it; null on failure.
    VtUIWindowBalloonDialog* Spawn_Dialog(ePrefabKind kind);
    void Despawn_Dialog(VtUIWindowBalloonDialog* dialog);

    Ref<Node> Menu;                          // the menu beside a character; speech balloons avoid it
    std::optional<glm::vec3> ButtonsCorner;  // the lower right corner of the HUD's left column, in world coordinates

    Ref<ObjectPool> DialogPool;
    Ref<Template> Dialog_01, Dialog_02;
    int32_t DialogStartDepth = 100;

protected:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    static inline Ref<VtUIGlobalDialogMgr> m_Instance;
    std::vector<Ref<VtUIWindowBalloonDialog>> UsedBalloonList;  // the highest on the screen first
};

// One line of what a character says.
struct VtUIDialogData {
    std::string DisplayText;
    float DisplaySeconds = 5;
    float WaitSeconds = 1;  // the pause between this line and the next one
    RECORD_TYPE(VtUIDialogData)
};
