#pragma once

#include "core/tasks/VtTask.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/setting/VtTask_SettingField.h"

// Brings the scene in line with a field that a reply has changed, right after the running task. The changes are the
// developer mode's or the server's. Ignores a null field, and the player's own during a visit: going home sets it up.
inline void QueueSettingField(const std::shared_ptr<CDField>& field, const VtPacketFieldModifiedInfo* localChanges,
                              const ModifiedInfo<int64_t, UserFieldObject>* changes) {
    if (!field || ObjectManager::GetCurFieldType() == FieldType::FriendHome) return;
    const auto setting =
        std::make_shared<VtTask_SettingField>(field, eVtSettingFieldOption::CharIsShow, localChanges, changes);
    setting->isUpdate = true;
    VtTask::AddTaskAtNext(setting);
}
