// Animates a music box by whether its own music is playing.
#pragma once

#include "engine/scene/Component.h"
#include "generated/enums/Ref_AnimationLists.h"

class VtMusicboxAnimation final : public Component {
    CLASS_TYPE(VtMusicboxAnimation)

public:
    List<Ref_AnimationLists> m_BGMOff_AnimList, m_BGMOn_AnimList;
};
