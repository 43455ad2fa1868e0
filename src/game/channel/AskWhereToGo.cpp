/*
 * Shows a message box with two destinations and leaves the channel according to the answer. The
 * answer arrives later, so the callbacks hold a Ref to the channel, and LeaveFor tests it before
 * it uses the channel.
 */
#include "game/channel/AskWhereToGo.h"

#include "data/text/VtString.h"
#include "game/channel/VtChannelMgr.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"

using enum Type_MessageBoxResult;

static void LeaveFor(const Ref<VtChannelMgr>& channel, Ref_FieldGroup group) {
    if (channel) channel->_ChannelLeave("", VtFieldActionCtrl::eActionType::GoHome, group);
}

bool AskHomeOrVilla(VtChannelMgr& channel) {
    const CDUser* me = CDUser::Mine();
    // The question makes sense only if both places can be reached: the parked car must be an
    // object in the player's home, and the home must have a villa field.
    if (!me || !me->Home->GetFieldObjectByFieldObjectUniqueKey(me->Profile->ParkingObjectUniqueKey()) ||
        !me->Home->GetFieldByFieldGroupType(Ref_FieldGroup::Villa))
        return false;
    VtString::MsgBox(Ref_MessageBox::Select_Move_Space4,
                     [channel = Ref<VtChannelMgr>(&channel)](VtUIMessageBox*, Type_MessageBoxResult answer) {
                         // An answer other than OkYes or No leaves the player in the channel.
                         if (answer == OkYes) LeaveFor(channel, Ref_FieldGroup::Home);
                         if (answer == No) LeaveFor(channel, Ref_FieldGroup::Villa);
                     });
    // True means that the question was asked, not that it was answered.
    return true;
}

void AskHomeOrOther(VtChannelMgr& channel, Ref_MessageBox question, Callback<> goToOther) {
    VtString::MsgBox(question,
                     [channel = Ref<VtChannelMgr>(&channel), goToOther](VtUIMessageBox*, Type_MessageBoxResult answer) {
                         if (answer == OkYes) LeaveFor(channel, Ref_FieldGroup::Max);
                         if (answer == No) goToOther();
                     });
}
