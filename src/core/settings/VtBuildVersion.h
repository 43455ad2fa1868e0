// Which build of the game this is.
#pragma once

#include <cstdint>

struct VtBuildVersion {
    static constexpr const char* BuildVersion = "2.5.0";
    static constexpr int32_t RevisionNumber = 15522;
    static constexpr int32_t AOSBuildNumber = 397;
    static constexpr int32_t IOSBuildNumber = 311;
    static constexpr const char* BuildScriptingBackend = "I";
};
