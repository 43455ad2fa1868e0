// Plays the interface's sounds by name: clicks, windows and results. The build makes the table of names from
// content/sounds/effects.txt; VtSoundMgr does the playing.
#pragma once

#include "game/sound/BundledSingleton.h"

enum class eVtUISound : int32_t;

struct VtUISoundData {
    std::string SoundName;
    Ref<Template> Prefab;
    bool IsEditorDelete = false;  // the sound is unused: GetSoundData was never called for it
    RECORD_TYPE(VtUISoundData)
};

class VtUISoundManager final : public BundledSingleton<VtUISoundManager, eBundleNameType::Singleton_UISound> {
    CLASS_TYPE(VtUISoundManager)

public:
    // The manager; null until start-up has passed the version check.
    static VtUISoundManager* Get();

    // Plays a sound by its name. Does nothing for "None" or an unknown name.
    void PlaySound(eVtUISound sound);
    void PlaySound(const std::string& soundTypeName);

    // Returns the sound with this name. For an unknown name, returns null, or adds a sound if `forceMake` is true.
    VtUISoundData* GetSoundData(const std::string& soundName, bool forceMake);
    // For editors: rebuilds UISoundDatas without the unused sounds. Returns false if nothing has changed.
    bool DicToArray(bool isEditorDirty);

    List<VtUISoundData> UISoundDatas;
    bool IsDirty = false;

private:
    void OnCreated() override { ArrayToDic(); }
    void ArrayToDic();

    Dict<std::string, VtUISoundData> UISoundDataDic;
};
