// The camera that draws the backdrop behind the player's rooms.
#pragma once

#include "engine/scene/Component.h"

class VtRoomBgCameraCtrl final : public Component {
    CLASS_TYPE(VtRoomBgCameraCtrl)

public:
    // The camera, made on first use and kept across scenes. Null if its .template file is missing.
    static VtRoomBgCameraCtrl* Get();
    static bool IsInstancing() { return bool(m_instance); }

    // Hide and show the backdrop.
    void SetVelmoraField() { ShowBackdrop(false); }
    void SetRoomField() { ShowBackdrop(true); }

private:
    void OnCreated() override;
    void OnFirstFrame() override;
    void ShowBackdrop(bool show);

    static inline Ref<VtRoomBgCameraCtrl> m_instance;
};
