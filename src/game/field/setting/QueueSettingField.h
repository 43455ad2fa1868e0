#pragma once

#include "core/tasks/VtTask.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/setting/VtTask_SettingField.h"

// Call this when a reply has changed a field. It queues a task that updates the scene. `changes` come from the server,
// and `localChanges` from the developer mode. While the player visits a friend, the function does nothing, because the
// whole field is set up when the player goes home.
inline void QueueSettingField(const std::shared_ptr<CDField>& field, const VtPacketFieldModifiedInfo* localChanges,
                              const ModifiedInfo<int64_t, UserFieldObject>* changes) {
    if (!field || ObjectManager::GetCurFieldType() == FieldType::FriendHome) return;
    const auto setting =
        std::make_shared<VtTask_SettingField>(field, eVtSettingFieldOption::CharIsShow, localChanges, changes);
    setting->isUpdate = true;
    VtTask::AddTaskAtNext(setting);
}
