/*
 * Enabling the object marks its sound as due, the next OnLateFrame starts it once through
 * VtSoundMgr at the object's position, and disabling cancels a start that is still due or stops a
 * running loop.
 */
#include "game/sound/VtSoundPlay.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "game/sound/VtSoundMgr.h"

DESCRIBE(VtSoundPlay, Component, FIELD(soundPrefab))
HANDLERS(VtSoundPlay, HANDLER(Play))

void VtSoundPlay::Play() {
    if (!soundPrefab || soundInst()) return;
    VtSoundMgr* sounds = VtSoundMgr::Get();
    SoundSource* source =
        sounds ? sounds->Play(soundPrefab, GetNode().GetPosition(), GetNode().GetRotation()) : nullptr;
    // Only a loop is remembered; other sounds play to their end even if the object is disabled.
    if (source && source->loop) SetSoundInst(source);
}

void VtSoundPlay::OnLateFrame() {
    if (std::exchange(isDue, false)) Play();
}

void VtSoundPlay::OnDisabled() {
    isDue = false;
    if (soundInst() && VtSoundMgr::IsInstancing()) VtSoundMgr::Get()->Stop(soundInst()->GetNode());
    SetSoundInst(nullptr);
}
