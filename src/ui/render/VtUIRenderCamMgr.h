// Takes pictures of the UI with a disabled camera that renders on request.
#pragma once

#include "engine/gfx/Camera.h"

class VtUIRenderCamMgr final : public Component {
    CLASS_TYPE(VtUIRenderCamMgr)

public:
    static VtUIRenderCamMgr* Get() { return m_instance.Get(); }
    Ref<Camera> RenderCamera() const { return RenderCam; }

    // Renders a pixel rectangle of the screen into a texture that the caller must destroy. Null without a camera.
    Ref<Texture> GetRenderTexture(const Rect& Source);

protected:
    void OnCreated() override;

private:
    static inline Ref<VtUIRenderCamMgr> m_instance;
    Ref<Camera> RenderCam;
};
