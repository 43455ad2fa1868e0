/*
 * Reads and writes the developers' settings in the device's preferences. A Number gives its
 * default while nothing is stored. A cached one keeps its value in memory until Set replaces it or
 * the application's reset drops it.
 */
#include "game/options/VtSettings.h"

#include "core/state/VtGameReset.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Engine.h"

template <class T>
T VtSettings::Number<T>::Get() {
    if (cache) return *cache;
    // The detour through uint32_t prevents a sign extension. A stored -1 becomes 4294967295 as
    // uint64_t instead of a number with all 64 bits set, and as int32_t it is -1 again.
    const T value = T(uint32_t(Preferences::GetInt(key, int32_t(otherwise))));
    if (isCached) cache = value;
    return value;
}

template <class T>
void VtSettings::Number<T>::Set(T value) {
    Preferences::SetInt(key, int32_t(value));
    if (isCached) cache = value;
}

// The bodies of Get and Set are visible only here, so a Number of another type needs its own line
// to link.
template class VtSettings::Number<int32_t>;
template class VtSettings::Number<uint64_t>;

VtSettings::Number<int32_t> VtSettings::editorLanguageDefine("VtMenuLanguage.editorLanguageDefine_Kor", 0);
VtSettings::Number<int32_t> VtSettings::editor_UI_LimitOption("VtSetting.editor_UI_LimitOption", 0, true);
VtSettings::Number<uint64_t> VtSettings::editorLog_BaseDrawMask("VtSettings.editorLog_BaseDrawMask", 0, true);
VtSettings::Number<uint64_t> VtSettings::editorLog_ForceDrawMask("VtSettings.editorLog_ForceDrawMask", 24, true);
VtSettings::Number<int32_t> VtSettings::EditAssetBundleLoadType("EditAssetBundleLoadType", 2);
VtSettings::Number<int32_t> VtSettings::EditDownLoadPathType("EditDownLoadPathType", 0);
VtSettings::Number<int32_t> VtSettings::EditorMemoryKind("EditorMemoryKind", 1);

namespace {

constexpr const char *PatchServerKey = "EditAssetBundleCDNAddr", *LocalPatchServer = "http://127.0.0.1:8201/";
constexpr const char* VersionFileKey = "EditVersionFileName";

// Lists the numbers that are created with isCached. A new cached number belongs here too, or it
// would keep its old value after a reset.
const VtGameReset reset(VtGameReset::Application, [] {
    VtSettings::editor_UI_LimitOption.ForgetCache();
    VtSettings::editorLog_BaseDrawMask.ForgetCache();
    VtSettings::editorLog_ForceDrawMask.ForgetCache();
});

}  // namespace

std::string VtSettings::EditAssetBundleCDNAddr() {
    return Engine::IsDevelopmentBuild() ? Preferences::GetText(PatchServerKey, LocalPatchServer) : LocalPatchServer;
}

void VtSettings::SetEditAssetBundleCDNAddr(std::string address) {
    if (!address.ends_with('/')) address += '/';
    Preferences::SetText(PatchServerKey, address);
}

std::string VtSettings::EditVersionFileName() { return Preferences::GetText(VersionFileKey, "android.1.27.0"); }

void VtSettings::SetEditVersionFileName(const std::string& name) { Preferences::SetText(VersionFileKey, name); }
