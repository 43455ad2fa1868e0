// Scatters the hiding places of wild pets over the forests of a field, once, when the field is shown.
#pragma once

#include "engine/scene/Component.h"

class VtFieldTamingMgr final : public Component {
    CLASS_TYPE(VtFieldTamingMgr)

public:
    // The field's template sets these members.
    List<std::string> m_tamingObjects;  // templates of the bundle FarmingObjs
    int32_t m_maxCount = 0;

    // Marks the wild pets' hiding places, and moves the camera to the one nearest to `from`.
    void PointAtSpots(const glm::vec3& from) const;

private:
    void OnFirstFrame() override;
};
