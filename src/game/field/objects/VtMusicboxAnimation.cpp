#include "game/field/objects/VtMusicboxAnimation.h"

DESCRIBE(VtMusicboxAnimation, Component, FIELD(m_BGMOff_AnimList), FIELD(m_BGMOn_AnimList))
