/*
 * Renders parts of the UI with the camera on its own node, after fitting the camera's viewport to
 * the safe area.
 */
#include "ui/render/VtUIRenderCamMgr.h"

#include "engine/gfx/Screen.h"
#include "engine/scene/Node.h"

DESCRIBE_EMPTY(VtUIRenderCamMgr, Component)

void VtUIRenderCamMgr::OnCreated() {
    m_instance = this;
    RenderCam = GetNode().Get<Camera>();
    if (RenderCam) RenderCam->SetEnabled(false);
}

Ref<Texture> VtUIRenderCamMgr::GetRenderTexture(const Rect& Source) {
    if (!RenderCam) return nullptr;
    const glm::ivec2 screen = Screen::Size();
    const Rect safe = Screen::SafeArea();
    // The viewport is a fraction of the screen: a safe area that starts at x 100 on a screen 2000
    // pixels wide gives 0.05.
    RenderCam->viewport = {safe.x / float(screen.x), safe.y / float(screen.y), safe.width / float(screen.x),
                           safe.height / float(screen.y)};
    return RenderCam->Render(screen, Rect{Source.x, Source.y, std::floor(Source.width), std::floor(Source.height)});
}
