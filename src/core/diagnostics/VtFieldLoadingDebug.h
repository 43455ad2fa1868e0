// Logs how long each step takes when the game loads a place (a field), such as the home. Log category: FieldLoading.
#pragma once

#include "core/diagnostics/VtDebug.h"
#include "engine/scene/Clock.h"

class VtFieldLoadingDebug {
public:
    static void Start() { begins.clear(); }
    static void Log(const std::string& key, const std::string& msg) {
        VtDebug::Log(eVtDebug::FieldLoading, "{0}: {1}", key, msg);
    }
    // Call these before and after a loading step, with the step's name as the key.
    static void FunctionBegin(const std::string& key) { begins[key] = Clock::RealTime(); }
    static void FunctionEnd(const std::string& key) {
        const auto begin = begins.find(key);
        if (begin == begins.end()) return;
        VtDebug::Log(eVtDebug::FieldLoading, "{0}: {1:0.000} s", key, Clock::RealTime() - begin->second);
        begins.erase(begin);
    }
    static void End() { begins.clear(); }

private:
    static inline std::map<std::string, double> begins;
};
