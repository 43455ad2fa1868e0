/*
 * Holds the one set of services that the game uses, and gives result codes their default
 * descriptions. Get hands out the set and first runs the installDefaults hook if nothing is
 * installed; Use swaps in another set. A null `session` is the mark for "nothing installed", so a
 * set must have a session to count.
 */
#include "engine/device/Services.h"

#include <stdexcept>

namespace {

// Codes without a text of their own, such as InvalidParameter, get "Failure".
const char* TextOf(int32_t code) {
    switch (code) {
        case PzResultCode::Success:
            return "Success";
        case PzResultCode::AuthFailure:
            return "The login is not valid";
        case PzResultCode::AlreadyUsedIDPAccount:
            return "The account belongs to another player";
        case PzResultCode::NetworkFailure:
            return "The network can't be reached";
        case PzResultCode::ServerTimeout:
            return "The server did not answer in time";
        case PzResultCode::ServerConnectionFailed:
            return "The server can't be reached";
        case PzResultCode::ClientException:
            return "The answer can't be read";
        case PzResultCode::IdpAuthFailure:
            return "The account provider refused the login";
        case PzResultCode::NotSupported:
            return "Not supported";
        case PzResultCode::MonthlyUsageExceeded:
            return "Too often this month";
        case PzResultCode::DailyUsageExceeded:
            return "Too often today";
        case PzResultCode::MessageBlocked:
            return "The friend takes no messages from games";
        case PzResultCode::NotMessengerUser:
            return "Not a user of the messenger";
        case PzResultCode::UserCanceled:
            return "Cancelled";
        default:
            return "Failure";
    }
}

// The braces make all pointers null, which Get relies on.
Services current{};

}  // namespace

PzResult::PzResult(int32_t code) : PzResult(code, TextOf(code)) {}
PzResult::PzResult(int32_t code, std::string description)
    : isSuccess(code == PzResultCode::Success), code(code), description(std::move(description)) {}

Services& Services::Get() {
    if (!current.session && installDefaults) installDefaults();
    // Reached if there is no hook, or if the hook has installed no session.
    if (!current.session) throw std::logic_error("The program has no platform services");
    return current;
}

// Copies the pointers only. A caller can pass the returned set to Use again to restore it.
Services Services::Use(const Services& services) { return std::exchange(current, services); }
