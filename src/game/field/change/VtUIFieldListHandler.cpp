/*
 * Switches the player's home to another of its main fields and loads it. DoChange picks the field
 * and starts a routine that asks the server. The reply handler sets the home's current field, and
 * the routine then loads whichever field is current.
 */
#include "game/field/change/VtUIFieldListHandler.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Messages.h"
#include "game/edit/CDEditMode.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/model/CDField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/net/dbhome.h"
#include "generated/net/localhome.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIGlobalCommon.h"

DESCRIBE_EMPTY(VtUIFieldListHandler, Component)
HANDLERS(VtUIFieldListHandler, HANDLER(ChangeField))

namespace {

eCommonResponse OnRes_FieldChange(Ref_CmdResult cmdResult, RES_FIELD_CHANGE& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    // The ID comes from the reply, not from the request. Without a field in the reply, the home
    // stays as it is.
    if (const CDUser* me = CDUser::Mine(); me && data.Field) me->Home->SetCurrentFieldID(data.Field->Field_ID);
    return eCommonResponse::PassThrough;
}

}  // namespace

void VtUIFieldListHandler::DoChange() {
    if (const std::shared_ptr<CDField> other = GetOtherField()) VtTask::Request(_Field_Change(other->Field_ID));
}

std::shared_ptr<CDField> VtUIFieldListHandler::GetOtherField() {
    const CDUser* me = CDUser::Mine();
    if (!me) return nullptr;
    // Rooms are skipped by their type. The first match in the dictionary's order wins.
    for (const auto& [key, field] : me->Home->FieldDic())
        if (field->FieldType() == Type_FieldType::Field && field->Field_ID != me->Home->CurrentFieldID()) return field;
    return nullptr;
}

Routine VtUIFieldListHandler::_Field_Change(int32_t Field_ID) {
    if (ObjectManager::GetCurFieldType() != FieldType::Velmora || CDEditMode::Get()->IsEditMode()) co_return;
    const auto change = VtFieldChange::Begin("VtUIFieldListHandler._Field_Change");
    if (!change) co_return;
    {
        // The inner block ends this wait before Load starts.
        const PacketWait wait(eVtLock::CheckOnce);
        REQ_FIELD_CHANGE req;
        req.Field_Key = Field_ID;
        co_await VtNetwork::Request(req, OnRes_FieldChange);
    }
    // The user may be gone after the wait.
    if (const CDUser* me = CDUser::Mine())
        change->Load(eVtLoadingOption::MainLoadingWindow | eVtLoadingOption::Tip_Random,
                     VtFieldChange::ToOwnField(me->Home->CurrentField()));
}
