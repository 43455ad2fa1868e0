// The tasks that bring the scene in line with a field's data, after the field was loaded or a reply has changed it.
#pragma once

#include "core/VtTask_Base.h"

class CDField;
enum class eVtSettingFieldOption : int32_t;
struct UserFieldObject;
struct VtPacketFieldModifiedInfo;
template <class K, class V>
struct ModifiedInfo;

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
