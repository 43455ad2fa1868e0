// A wild pet's hiding place. A tap sends the player's character there. No template uses this class, because
// VtFieldTamingMgr makes the hiding places from VtPlacementObjects.
#pragma once

#include "game/field/objects/VtFieldObject.h"

class VtFieldTamingObject final : public VtFieldObject {
    CLASS_TYPE(VtFieldTamingObject)

public:
    void SetPositionByCoord(int32_t x, int32_t y);
    bool OnReleaseObject(bool isCancel) override;

    int32_t m_baseTileCoord_X = 0, m_baseTileCoord_Y = 0;

private:
    void OnCreated() override;

    Ref<VtFieldActionCtrl> m_actionCtrl;
};
