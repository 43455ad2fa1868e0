/*
 * Describes the three field tasks and gives each a _DoTask coroutine. The one for the field's
 * objects ends by asking CDMusicBox for the current user's music.
 */
#include "game/field/objects/VtTask_SettingField.h"

#include "game/NotBuilt.h"
#include "game/sound/CDMusicBox.h"

DESCRIBE_EMPTY(VtTask_SettingField, VtTask_Base)
DESCRIBE_EMPTY(VtTask_SettingFieldEnviroment, VtTask_Base)
DESCRIBE_EMPTY(VtTask_SettingZoneState, VtTask_Base)

Routine VtTask_SettingFieldEnviroment::_DoTask(VtProgress print) {
    // The co_return below makes this body a coroutine although it awaits nothing. Without it, the
    // function would have to return a Routine itself.
    NotBuilt();
    co_return;
}

VtTask_SettingField::VtTask_SettingField(std::shared_ptr<CDField> field, eVtSettingFieldOption option,
                                         const VtPacketFieldModifiedInfo* localChanges,
                                         const ModifiedInfo<int64_t, UserFieldObject>* changes, bool isEditField) {}

Routine VtTask_SettingField::_DoTask(VtProgress print) {
    NotBuilt();
    CDMusicBox::Get()->PlayCurrentUserBGM();
    co_return;
}

VtTask_SettingZoneState::VtTask_SettingZoneState(std::shared_ptr<CDField> field, const List<int64_t>& unlockedKeys) {}

Routine VtTask_SettingZoneState::_DoTask(VtProgress print) {
    NotBuilt();
    co_return;
}
