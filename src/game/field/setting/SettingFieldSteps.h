// Functions that several tasks in VtTask_SettingField.h use.
#pragma once

#include "core/tasks/VtTask_Base.h"

class CDField;
enum class eVtSettingFieldOption : int32_t;

namespace SettingFieldSteps {

// `print` updates a loading bar. If `print` is null, these three functions do nothing.
VtProgress Part(const VtProgress& print, float start, float end, float parts);
void Report(const VtProgress& print, float progress);
Routine Pause(VtProgress print, float progress);

Routine LoadTemplate(int32_t fieldId, eVtSettingFieldOption option, VtProgress print);
// Whether the scene has a grid and an object manager. Check this after every co_await, because both may be gone then.
bool IsSceneReady();
void SettingZoneStates(const CDField& field);

}  // namespace SettingFieldSteps
