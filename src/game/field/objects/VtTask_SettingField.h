// The tasks that bring the scene in line with a field's data, after the field was loaded or a reply has changed it.
#pragma once

#include "core/VtTask_Base.h"
#include "generated/enums/eVtSettingFieldOption.h"

class CDField;
struct UserFieldObject;
struct VtPacketFieldModifiedInfo;
template <class K, class V>
struct ModifiedInfo;

constexpr eVtSettingFieldOption operator|(eVtSettingFieldOption a, eVtSettingFieldOption b) {
    return eVtSettingFieldOption(int32_t(a) | int32_t(b));
}

// Loads the field's template and sets up its surroundings. It comes before VtTask_SettingField.
class VtTask_SettingFieldEnviroment final : public VtTask_Base {
    CLASS_TYPE(VtTask_SettingFieldEnviroment)

public:
    VtTask_SettingFieldEnviroment(std::shared_ptr<CDField> field, bool isEditMode, eVtSettingFieldOption option) {}
    Routine _DoTask(VtProgress print) override;
};

// Places, rebinds and removes the field's objects.
class VtTask_SettingField final : public VtTask_Base {
    CLASS_TYPE(VtTask_SettingField)

public:
    // With a change record, of the developer mode or of the live service, only its objects are touched. The records
    // are read inside the call.
    VtTask_SettingField(std::shared_ptr<CDField> field, eVtSettingFieldOption option,
                        const VtPacketFieldModifiedInfo* localChanges = nullptr,
                        const ModifiedInfo<int64_t, UserFieldObject>* changes = nullptr, bool isEditField = false);
    Routine _DoTask(VtProgress print) override;
};

// Shows the zones' new states and unlocks the objects with these unique keys.
class VtTask_SettingZoneState final : public VtTask_Base {
    CLASS_TYPE(VtTask_SettingZoneState)

public:
    VtTask_SettingZoneState(std::shared_ptr<CDField> field, const List<int64_t>& unlockedKeys);
    Routine _DoTask(VtProgress print) override;
};
