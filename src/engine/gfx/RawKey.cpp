/*
 * Translates X11 key presses in two ways: ReadRawKey turns one into an InputEvent, while
 * NoteControlKey only corrects SDL's modifier state from it. Both ignore other window systems and
 * other events. They work on a copy of the X event, because Xlib's lookup functions take a
 * non-const pointer.
 */
#include "engine/gfx/RawKey.h"

#include "engine/gfx/XHeaders.h"

static Key KeyOf(KeySym symbol) {
    switch (symbol) {
        case XK_BackSpace:
            return Key::Backspace;
        case XK_Return:
        case XK_KP_Enter:
            return Key::Return;
        case XK_Escape:
            return Key::Back;
        case XK_Delete:
            return Key::Delete;
        case XK_Left:
            return Key::Left;
        case XK_Right:
            return Key::Right;
        case XK_Up:
            return Key::Up;
        case XK_Down:
            return Key::Down;
        case XK_Home:
            return Key::Home;
        case XK_End:
            return Key::End;
        default:
            break;
    }
    // Keysyms of ASCII characters equal their codes. Capitals become small letters, so XK_A, 0x41,
    // gives 0x61 with or without Shift, which is reported separately.
    if (symbol >= XK_A && symbol <= XK_Z) return Key(symbol - XK_A + XK_a);
    return symbol < 0x7F ? Key(symbol) : Key::None;
}

std::optional<InputEvent> ReadRawKey(const SDL_SysWMmsg& message) {
    if (message.subsystem != SDL_SYSWM_X11 || message.msg.x11.event.type != KeyPress) return std::nullopt;
    XKeyEvent event = message.msg.x11.event.xkey;
    InputEvent key{.kind = InputEvent::Kind::KeyDown};
    char letter = 0;
    KeySym symbol = 0;
    const int count = XLookupString(&event, &letter, 1, &symbol, nullptr);
    key.key = KeyOf(symbol);
    key.shift = event.state & ShiftMask;
    key.control = event.state & (ControlMask | Mod4Mask);
    key.alt = event.state & Mod1Mask;
    // With Control held the lookup can yield a control character, and with Alt a plain letter.
    // Such keys are shortcuts, so they carry no text.
    if (count == 1 && letter >= ' ' && letter < 0x7F && !key.control && !key.alt) key.text = letter;
    return key;
}

int NoteControlKey(void*, SDL_Event* event) {
    if (event->type != SDL_SYSWMEVENT) return 0;
    const SDL_SysWMmsg& message = *event->syswm.msg;
    if (message.subsystem != SDL_SYSWM_X11 || message.msg.x11.event.type != KeyPress) return 0;
    XKeyEvent key = message.msg.x11.event.xkey;
    if (IsModifierKey(XLookupKeysym(&key, 0))) return 0;  // the key itself isn't in key.state yet
    const bool isHeld = key.state & ControlMask;
    const int known = SDL_GetModState();
    // Clearing removes both the left and the right control flag, but setting marks only the left,
    // since the X state doesn't tell them apart.
    if (isHeld != bool(known & KMOD_CTRL))
        SDL_SetModState(SDL_Keymod(isHeld ? known | KMOD_LCTRL : known & ~KMOD_CTRL));
    return 0;
}
