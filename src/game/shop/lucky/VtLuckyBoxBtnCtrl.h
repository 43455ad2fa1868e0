// The HUD's button for the lucky boxes. It has a marker for new boxes and one for a free draw. If both apply, only the
// marker for new boxes is shown.
#pragma once

#include "engine/scene/Node.h"

class VtUIEffectHandler;

class VtLuckyBoxBtnCtrl final : public Component {
    CLASS_TYPE(VtLuckyBoxBtnCtrl)

public:
    void OnShowLuckyBox();

    Ref<Node> m_NewRootObj, m_FreeRootObj;
    Ref<VtUIEffectHandler> m_effect;  // plays when a free draw becomes available

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    // Looks for new boxes and free draws. Returns whether a marker has to change.
    bool Look();
    void ShowMarkers();

    bool m_isNew = false, m_isActivated = false;
};
