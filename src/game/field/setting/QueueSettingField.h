#pragma once

#include "core/tasks/VtTask.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/setting/VtTask_SettingField.h"

// Call this after a reply has changed a field. It queues a task that updates the scene, to run right after the current
// one. `localChanges` come from the developer mode, `changes` from the server. During a visit to a friend, nothing is
// queued, since going home sets up the field.
inline void QueueSettingField(const std::shared_ptr<CDField>& field, const VtPacketFieldModifiedInfo* localChanges,
                              const ModifiedInfo<int64_t, UserFieldObject>* changes) {
    if (!field || ObjectManager::GetCurFieldType() == FieldType::FriendHome) return;
    const auto setting =
        std::make_shared<VtTask_SettingField>(field, eVtSettingFieldOption::CharIsShow, localChanges, changes);
    setting->isUpdate = true;
    VtTask::AddTaskAtNext(setting);
}
