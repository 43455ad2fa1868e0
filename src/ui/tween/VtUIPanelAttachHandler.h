// Attaches a small animated panel to a widget, such as a balloon on a button or a hint beside a slot. The panel returns
// to the pool when its hide animation ends.
#pragma once

#include "engine/asset/Template.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIWidget.h"

class VtUIPanelAttachHandler;
class VtUITweenAnimPlayer;

struct VtUIPrefabAttachInfo {
    enum class eState : int32_t { None = 0, Spawn = 1, DisableTween = 2, Despawn = 3 };

    Ref<Template> PrefabObject;
    Ref<Node> AttachTrans;
    int32_t AddPanelDepth = 1;  // relative to the enclosing panel
    glm::vec3 Pos{0}, Angle{0}, Scale{1};
    bool ApplyFirstWidgetPivot = false;  // sets Pivot on the panel's first widget
    ::Pivot Pivot = ::Pivot::Center;
    RECORD_TYPE(VtUIPrefabAttachInfo)

    eState CurrentState() const { return state; }
    Ref<Panel> InstancePanel() const { return mInstanceWeak; }

    void Spawn();
    // Shows the panel, and creates it first if need be.
    void SelfEnable();
    void SelfDisable() { Disable(false); }
    void SelfDisableInstant() { Disable(true); }
    // Whether the panel is hidden, by its animation or otherwise.
    bool IsSelfDisableTweenFinished() const;
    void Despawn();

private:
    friend class VtUIPanelAttachHandler;
    void Disable(bool instant);

    Ref<VtUIPanelAttachHandler> handler;
    eState state = eState::None;
    Ref<Panel> mInstanceWeak;
    std::vector<Ref<VtUITweenAnimPlayer>> tweenPlayers;
};

class VtUIPanelAttachHandler final : public Component {
    CLASS_TYPE(VtUIPanelAttachHandler)

public:
    VtUIPrefabAttachInfo AttachInfo;
    float ShowWaitSeconds = 0, HideWaitSeconds = 0;
    float AutoHideSeconds = 0;  // 0 to keep it shown

    // Show or hide the panel, after ShowWaitSeconds or HideWaitSeconds. A new call cancels one that is still waiting.
    void ShowAction();
    void HideAction();

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override;
};

// Added to the spawned panel. Tells the handler when the panel should hide.
class VtUIPrefabAttachRoot final : public Component {
    CLASS_TYPE(VtUIPrefabAttachRoot)

public:
    Ref<VtUIPanelAttachHandler> handler;

    void SelfDisable();
    void OnDespawned() { handler = nullptr; }

protected:
    void OnDisabled() override;
};
