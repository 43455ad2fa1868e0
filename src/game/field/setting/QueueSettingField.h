#pragma once

#include "core/tasks/VtTask.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/setting/VtTask_SettingField.h"

// Queues an update of the scene after a reply has changed a field of the player. Does nothing during a visit to a
// friend, because the whole field is set up after the visit.
inline void QueueSettingField(const std::shared_ptr<CDField>& field, const VtPacketFieldModifiedInfo* localChanges,
                              const ModifiedInfo<int64_t, UserFieldObject>* changes) {
    if (!field || ObjectManager::GetCurFieldType() == FieldType::FriendHome) return;
    const auto setting =
        std::make_shared<VtTask_SettingField>(field, eVtSettingFieldOption::CharIsShow, localChanges, changes);
    setting->isUpdate = true;
    VtTask::AddTaskAtNext(setting);
}
