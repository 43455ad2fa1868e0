// A key-value store for small device settings: integers, floats and texts. It is kept in memory, and saved by Flush.
// Main thread only. Reading a missing key, or one of another type, returns the caller's default.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Preferences {

int32_t GetInt(const std::string& name, int32_t otherwise = 0);
float GetFloat(const std::string& name, float otherwise = 0);
std::string GetText(const std::string& name, std::string_view otherwise = {});
void SetInt(const std::string& name, int32_t value);
void SetFloat(const std::string& name, float value);
void SetText(const std::string& name, std::string_view value);
bool Has(const std::string& name);
void Delete(const std::string& name);
void DeleteAll();

// Saves the settings in the background if any of them has changed. If saving fails, the values stay in memory, and the
// next Flush tries again.
void Flush();

}  // namespace Preferences
