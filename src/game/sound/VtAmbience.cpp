/*
 * Compares the option for sound effects with the source in every frame, so switching the option
 * takes effect without a notification.
 */
#include "game/sound/VtAmbience.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "engine/asset/Fields.h"
#include "engine/audio/Sound.h"

DESCRIBE_EMPTY(VtAmbience, Component)

void VtAmbience::OnFrame() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    SoundSource* sound = Get<SoundSource>();
    const bool isWanted = files && files->GameOption().Sound_FX_ON();
    if (!sound || isWanted == sound->IsPlaying()) return;
    isWanted ? sound->Play() : sound->Stop();
}
