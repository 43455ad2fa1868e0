/*
 * Leads each button of the greetings window to the message editor, VtUIWindowPopupEditMessage. One
 * button edits the message of the day, the others a greeting chosen by its type and line. No text
 * is kept here.
 */
#include "game/social/profile/VtUIWindowProfileGreeting.h"

#include "engine/asset/Fields.h"
#include "game/social/profile/VtUIWindowPopupEditMessage.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowProfileGreeting, VtUIWindow)
HANDLERS(VtUIWindowProfileGreeting, HANDLER(OnButton_Today), HANDLER(OnButton_Heart01), HANDLER(OnButton_Heart02),
         HANDLER(OnButton_Heart03), HANDLER(OnButton_Food01), HANDLER(OnButton_Food02), HANDLER(OnButton_Food03))

using enum Type_FriendScriptType;

static void Edit(Type_FriendScriptType type, int32_t line) {
    if (VtUIWindowPopupEditMessage* popup = VtUIMode::WindowProfileEditMessage())
        popup->ShowPopupEditGreetingMessage(type, line);
}

void VtUIWindowProfileGreeting::OnButton_Today() {
    if (VtUIWindowPopupEditMessage* popup = VtUIMode::WindowProfileEditMessage()) popup->ShowPopupEditTodayMessage();
}
void VtUIWindowProfileGreeting::OnButton_Heart01() { Edit(FSGETHEART, 0); }
void VtUIWindowProfileGreeting::OnButton_Heart02() { Edit(FSGETHEART, 1); }
void VtUIWindowProfileGreeting::OnButton_Heart03() { Edit(FSGETHEART, 2); }
void VtUIWindowProfileGreeting::OnButton_Food01() { Edit(FSEATFOOD, 0); }
void VtUIWindowProfileGreeting::OnButton_Food02() { Edit(FSEATFOOD, 1); }
void VtUIWindowProfileGreeting::OnButton_Food03() { Edit(FSEATFOOD, 2); }
