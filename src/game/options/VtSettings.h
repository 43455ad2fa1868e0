// The developers' settings, kept in the device's preferences.
//
//     if (VtSettings::EditorMemoryKind.Get() == 1) ...
#pragma once

#include <cstdint>
#include <optional>
#include <string>

class VtSettings {
public:
    // A number that is stored as 32 bits. If isCached is true, the number is read from the preferences only once in a
    // run.
    template <class T>
    class Number {
    public:
        constexpr Number(const char* key, T otherwise, bool isCached = false)
            : key(key), otherwise(otherwise), isCached(isCached) {}
        T Get();
        void Set(T value);
        void ForgetCache() { cache.reset(); }

    private:
        const char* key;
        T otherwise;
        bool isCached;
        std::optional<T> cache;
    };

    static Number<int32_t> editorLanguageDefine, editor_UI_LimitOption;
    static Number<uint64_t> editorLog_BaseDrawMask, editorLog_ForceDrawMask;
    static Number<int32_t> EditAssetBundleLoadType, EditDownLoadPathType, EditorMemoryKind;

    // The patch server's address, which ends with a slash. Only development builds read it from the preferences.
    static std::string EditAssetBundleCDNAddr();
    static void SetEditAssetBundleCDNAddr(std::string address);
    static std::string EditVersionFileName();
    static void SetEditVersionFileName(const std::string& name);
};
