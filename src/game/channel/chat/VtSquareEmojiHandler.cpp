/*
 * Turns a click on an emotion button into a gesture. If the avatar is free, OnClick_Emoji calls
 * Emotion, which sends the gesture to the channel and then plays it on the local avatar without
 * waiting for an answer. With EmotionTarget set, the open player menus supply the recipients.
 */
#include "game/channel/chat/VtSquareEmojiHandler.h"

#include "engine/asset/Fields.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/social/profile/VtUIWindowSquareMenuFocusChar.h"
#include "generated/data/DBC_UserEmotion.h"
#include "generated/enums/Ref_UserEmotion.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtSquareEmojiHandler, Component, FIELD(Animation), FIELD(EmotionTarget))
HANDLERS(VtSquareEmojiHandler, HANDLER(OnClick_Emoji))
DESCRIBE_EMPTY(VtGuildEmojiHandler, VtSquareEmojiHandler)

namespace {

std::vector<VtUIWindowSquareMenuFocusChar*> ListOpenMenus() {
    std::vector<VtUIWindowSquareMenuFocusChar*> menus{VtUIMode::WindowSquareMenuFocusChar().IfShown(),
                                                      VtUIMode::WindowSquareMenuFocusCharObject().IfShown()};
    // Drops the windows that aren't shown, so callers can use the pointers unchecked.
    std::erase(menus, nullptr);
    return menus;
}

// Whether the avatar can gesture now: it must neither walk nor be busy. An idle animation such as a yawn doesn't count
// as busy.
bool IsFree(VtObjectHandler& avatar) {
    const VtSkelAnimControl* control = avatar.SkelAnimControl();
    return control &&
           (control->IsMatchingOrRandomAnimation("stand01") || control->IsMatchingOrRandomAnimation("sitchairstand01"));
}

}  // namespace

void VtSquareEmojiHandler::OnClick_Emoji() {
    VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get();
    if (me && IsFree(*me)) Emotion();
    // Closing comes last, because Emotion reads the players' ids from the menus that are still
    // open. The menus close even if the avatar was too busy to gesture.
    if (EmotionTarget)
        for (VtUIWindowSquareMenuFocusChar* menu : ListOpenMenus()) menu->CloseWindow();
}

void VtSquareEmojiHandler::Emotion() const {
    if (VtChannelMgr* channel = VtChannelMgr::Current()) {
        if (!EmotionTarget) channel->_SendActionEmotion(Animation, "");
        // An emotion without a target has already been sent once with an empty id, so the loop
        // then gets an empty list.
        for (const VtUIWindowSquareMenuFocusChar* menu : EmotionTarget ? ListOpenMenus() : decltype(ListOpenMenus())())
            channel->_SendActionEmotion(Animation, menu->PlayerID());
    }
    VtObjectHandler* me = VtObjectHandler::UniqueRoomCharHandler.Get();
    const Row<DBC_UserEmotion> row = DBC_UserEmotion::GetData(Animation, true);
    if (!row || !me) return;
    me->StopMove();
    me->SettingStartAnimInfo(row->AnimName, {}, ePlayType::AutoSetting, true);
}
