/*
 * Plays a sound through the sound manager and remembers it only if it loops, so Stop ends loops
 * and lets other sounds run out.
 */
#include "game/shop/lucky/LuckyBoxSound.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/settings/CDGameOption.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Template.h"
#include "engine/audio/Sound.h"
#include "game/sound/VtSoundMgr.h"

DESCRIBE(LuckyBoxSound, void, FIELD(SoundAsset), FIELD(SoundDelay), FIELD(isBGM))

void LuckyBoxSound::Play() {
    VtSoundMgr* sounds = VtSoundMgr::Get();
    if (!sounds || (isBGM && !VtGlobalLocalDBMgr::Get()->GameOption().Sound_BGM_ON())) return;
    SoundSource* source = isBGM ? sounds->PlayImmediate(SoundAsset) : sounds->Play(SoundAsset);
    if (source && source->loop) m_instance = source;
}

void LuckyBoxSound::Stop() {
    // Checks that the manager exists before using it. The reference is dropped either way, so a
    // second Stop does nothing.
    if (m_instance && VtSoundMgr::IsInstancing()) VtSoundMgr::Get()->Stop(m_instance->GetNode());
    m_instance = nullptr;
}
