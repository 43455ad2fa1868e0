// Takes pictures of the interface: a camera that is switched off and draws once when it is asked to.
#pragma once

#include "engine/gfx/Camera.h"

class VtUIRenderCamMgr final : public Component {
    CLASS_TYPE(VtUIRenderCamMgr)

public:
    static VtUIRenderCamMgr* Get() { return m_instance.Get(); }
    Ref<Camera> RenderCamera() const { return RenderCam; }

    // A part of the screen, in pixels, as this camera sees it. The caller destroys the picture. None without a camera.
    Ref<Texture> GetRenderTexture(const Rect& Source);

protected:
    void OnCreated() override;

private:
    static inline Ref<VtUIRenderCamMgr> m_instance;
    Ref<Camera> RenderCam;
};
