#pragma once

#include "core/tasks/VtTask.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/setting/VtTask_SettingField.h"

// Queues an update of the scene after a reply has changed the objects of one of the player's fields, such as the home.
// Does nothing while the player visits a friend, because the home is set up anew after the visit.
inline void QueueSettingField(const std::shared_ptr<CDField>& field, const VtPacketFieldModifiedInfo* localChanges,
                              const ModifiedInfo<int64_t, UserFieldObject>* changes) {
    if (!field || ObjectManager::GetCurFieldType() == FieldType::FriendHome) return;
    const auto setting =
        std::make_shared<VtTask_SettingField>(field, eVtSettingFieldOption::CharIsShow, localChanges, changes);
    setting->isUpdate = true;
    VtTask::AddTaskAtNext(setting);
}
