/*
 * Gives the object's audio source its clip once, on creation. A later change of language doesn't
 * switch the clip, and the one that wasn't selected has been released by then.
 */
#include "game/sound/VtLanguageSoundControl.h"

#include "data/text/VtLanguage.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Node.h"

DESCRIBE(VtLanguageSoundControl, Component, FIELD(sound_Kor), FIELD(sound_Eng))

Ref<Sound> VtLanguageSoundControl::GetAudioClip() const {
    return VtLanguage::CurrentLanguage == VtLanguage::_Kor ? sound_Kor : sound_Eng;
}

void VtLanguageSoundControl::RemoveUnUsedAudioClip(Ref<Sound> selected) {
    if (sound_Kor != selected) sound_Kor = nullptr;
    if (sound_Eng != selected) sound_Eng = nullptr;
}

void VtLanguageSoundControl::OnCreated() {
    SoundSource* source = Get<SoundSource>();
    if (!source) return;
    source->sound = GetAudioClip();
    RemoveUnUsedAudioClip(source->sound);
}
