/*
 * Finds interface sounds by name in a dictionary and hands their templates to VtSoundMgr.
 * ArrayToDic fills the dictionary from the stored list and marks each entry as unused, and
 * GetSoundData removes the mark from a sound that is asked for. DicToArray then writes back only
 * unmarked entries, so it drops sounds that nobody has asked for since ArrayToDic ran.
 */
#include "game/sound/VtUISoundManager.h"

#include "core/text/VtEnum.h"
#include "engine/asset/Fields.h"
#include "game/sound/VtSoundMgr.h"

DESCRIBE(VtUISoundData, void, FIELD(SoundName), FIELD(Prefab), FIELD(IsEditorDelete))
DESCRIBE(VtUISoundManager, Component, FIELD(UISoundDatas), FIELD(IsDirty))

VtUISoundManager* VtUISoundManager::Get() {
    return IsInstancing() || VtUtil::CanUseBundles() ? BundledSingleton::Get() : nullptr;
}

void VtUISoundManager::PlaySound(eVtUISound sound) { PlaySound(std::string(VtEnum::eVtUISound_GetName(sound))); }

void VtUISoundManager::PlaySound(const std::string& soundTypeName) {
    if (soundTypeName.empty() || soundTypeName == "None") return;
    const VtUISoundData* data = GetSoundData(soundTypeName, false);
    if (!data) return;
    if (VtSoundMgr* sounds = VtSoundMgr::Get()) sounds->Play(data->Prefab);
}

VtUISoundData* VtUISoundManager::GetSoundData(const std::string& soundName, bool forceMake) {
    // The new entry has a name but no Prefab yet; the caller has to fill it in.
    if (forceMake && !UISoundDataDic.Find(soundName)) UISoundDataDic[soundName].SoundName = soundName;
    VtUISoundData* data = UISoundDataDic.Find(soundName);
    if (data) data->IsEditorDelete = false;
    return data;
}

bool VtUISoundManager::DicToArray(bool isEditorDirty) {
    for (const VtUISoundData& stored : UISoundDatas) {
        const VtUISoundData* data = UISoundDataDic.Find(stored.SoundName);
        // A stored sound that is missing from the dictionary or still marked as unused makes the
        // list outdated.
        if (!data || data->IsEditorDelete) IsDirty = true;
    }
    if (!IsDirty && !isEditorDirty) return false;
    UISoundDatas.clear();
    for (const auto& [name, data] : UISoundDataDic)
        if (!data.IsEditorDelete) UISoundDatas.push_back(data);
    IsDirty = false;
    return true;
}

void VtUISoundManager::ArrayToDic() {
    UISoundDataDic.clear();
    for (VtUISoundData& data : UISoundDatas) {
        data.IsEditorDelete = true;
        // If two stored sounds share a name, the first one wins. The copy is made after the mark
        // is set, so it starts out as unused.
        if (!UISoundDataDic.Find(data.SoundName)) UISoundDataDic[data.SoundName] = data;
    }
}
