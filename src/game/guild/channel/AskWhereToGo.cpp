/*
 * Asks a player who leaves a shared field where to go, in one of two message boxes, and leaves the
 * channel according to the answer. An answer other than yes or no changes nothing.
 */
#include "game/guild/channel/AskWhereToGo.h"

#include "data/text/VtString.h"
#include "game/guild/channel/VtChannelMgr.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"

void AskWhereToGo(VtChannelMgr& channel, Ref_MessageBox homeOrOther, Callback<> goToOther) {
    using enum Type_MessageBoxResult;
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // The answer comes after this function may have returned, so the callback holds the manager by
    // Ref and tests it before use.
    const auto leaveFor = [channel = Ref<VtChannelMgr>(&channel)](Ref_FieldGroup group) {
        if (channel) channel->_ChannelLeave("", VtFieldActionCtrl::eActionType::GoHome, group);
    };
    if (me->Home->GetFieldObjectByFieldObjectUniqueKey(me->Profile->ParkingObjectUniqueKey()) &&
        me->Home->GetFieldByFieldGroupType(Ref_FieldGroup::Villa)) {
        VtString::MsgBox(Ref_MessageBox::Select_Move_Space4, [leaveFor](VtUIMessageBox*, Type_MessageBoxResult answer) {
            if (answer == OkYes) leaveFor(Ref_FieldGroup::Home);
            if (answer == No) leaveFor(Ref_FieldGroup::Villa);
        });
        return;
    }
    // Max keeps the present group at home, whereas the question above names its group.
    VtString::MsgBox(homeOrOther, [leaveFor, goToOther](VtUIMessageBox*, Type_MessageBoxResult answer) {
        if (answer == OkYes) leaveFor(Ref_FieldGroup::Max);
        if (answer == No) goToOther();
    });
}
