/*
 * Relays JSON notes between the platform service and a server on this machine over one WebSocket.
 * Follow clears what belongs to the previous player and connects. Socket events are posted to the
 * main thread, where OnText passes on pushes, coupon results and mails, while OnLost fails the
 * waiting coupons and schedules another attempt. The platform service gets a reference to this
 * object's own list of mails, so its changes need no copying back, and Report sends them to the
 * server.
 */
#include "standin/world/PlatformLink.h"

#include "engine/base/JsonMapper.h"
#include "engine/scene/MainThread.h"
#include "standin/game/PlatformNote.h"

namespace {
constexpr double secondsToConnect = 1;
}

PlatformLink::PlatformLink(StandInServices& services, uint16_t port) : services(services), port(port) {
    services.getMessages = [this]() -> std::vector<PzMessage>& { return mails; };
    services.onMessagesChanged = [this] { Report(); };
}

PlatformLink::~PlatformLink() = default;

void PlatformLink::Follow(const std::string& followed) {
    mails.clear();
    known.clear();
    coupons.clear();
    playerId = followed;
    Connect();
}

void PlatformLink::Connect() {
    // Cancels a reconnect that is still waiting, so that it can't later replace the connection
    // opened here.
    routines.StopAll();
    socket.reset();
    alive = std::make_shared<bool>(true);
    if (playerId.empty()) return;
    // The token is checked when the action runs, not when it is posted, so an event that was still
    // queued during a reconnect is dropped, too.
    const auto onMain = [weak = std::weak_ptr(alive)](auto action) {
        MainThread::Post([weak, action = std::move(action)] {
            if (weak.lock()) action();
        });
    };
    WebSocketEvents events;
    events.text = [this, onMain](const std::string& text) { onMain([this, text] { OnText(text); }); };
    events.close = [this, onMain] { onMain([this] { OnLost(); }); };
    socket = std::make_unique<WebSocket>("ws://127.0.0.1:" + std::to_string(port) + "/platform?" + playerId, events);
}

void PlatformLink::OnLost() {
    socket.reset();
    // The queue is emptied before the callbacks run, so a result from the next connection can't be
    // matched with one of these coupons.
    for (const PzAnswer& answer : std::exchange(coupons, {})) answer(PzResultCode::ServerTimeout);
    routines.Start(ConnectLater());
}

Routine PlatformLink::ConnectLater() {
    co_await RealSeconds(secondsToConnect);
    Connect();
}

void PlatformLink::RedeemCoupon(const std::string& code, PzAnswer answer) {
    PlatformNote note;
    note.coupon = code;
    if (!socket) return answer(PzResultCode::NetworkFailure);
    // A result doesn't say which code it belongs to. OnText gives it to the oldest callback, so
    // callbacks must be queued in the order of sending.
    coupons.push_back(std::move(answer));
    socket->Send(JsonMapper::ToJson(note));
}

void PlatformLink::OnText(const std::string& text) {
    const PlatformNote note = JsonMapper::ToObject<PlatformNote>(text).value_or(PlatformNote());
    if (!note.push.IsNone()) services.SendOnlinePush(note.push);
    if (note.couponResult != 0 && !coupons.empty()) {
        const PzAnswer answer = std::move(coupons.front());
        coupons.pop_front();
        answer(note.couponResult);
    }
    if (note.mails.IsNone()) return;
    mails = note.mails;
    // The ids stay here when the game deletes a mail from the list. In a report, an id without its
    // mail therefore stands for a deleted mail.
    known.clear();
    for (const PzMessage& mail : mails) known.push_back(mail.messageId);
}

void PlatformLink::Report() {
    PlatformNote note;
    note.mails = List<PzMessage>(mails.begin(), mails.end());
    note.known = List<Text>(known.begin(), known.end());
    if (socket) socket->Send(JsonMapper::ToJson(note));
}
