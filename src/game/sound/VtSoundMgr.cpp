#include "game/sound/VtSoundMgr.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtSoundMgr, Component)

SoundSource* VtSoundMgr::Play(const std::string& templateName) { return NotBuilt(nullptr); }
