// Small settings of the device under a name: whole numbers, decimal numbers and texts. Kept in memory, and on
// the device after Flush. For the main thread. Reading a name that is missing or holds another kind of value
// gives the caller's own value.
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

// Writes what has changed. False when the device refuses; the values stay in memory and the next call tries again.
bool Flush();

}  // namespace Preferences
