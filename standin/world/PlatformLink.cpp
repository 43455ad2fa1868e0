#include "standin/world/PlatformLink.h"

#include "engine/base/JsonMapper.h"
#include "engine/scene/MainThread.h"
#include "standin/game/PlatformNote.h"

PlatformLink::PlatformLink(StandInServices& services, uint16_t port) : services(services), port(port) {
    services.getMessages = [this]() -> std::vector<PzMessage>& { return mails; };
    services.onMessagesChanged = [this] { Report(); };
}

PlatformLink::~PlatformLink() = default;

void PlatformLink::Follow(const std::string& playerId) {
    mails.clear();
    known.clear();
    coupons.clear();
    socket.reset();
    if (playerId.empty()) return;
    WebSocketEvents events;
    events.text = [this, weak = std::weak_ptr(alive)](const std::string& text) {
        MainThread::Post([this, weak, text] {
            if (weak.lock()) OnText(text);
        });
    };
    socket = std::make_unique<WebSocket>("ws://127.0.0.1:" + std::to_string(port) + "/platform?" + playerId, events);
}

void PlatformLink::RedeemCoupon(const std::string& code, PzAnswer answer) {
    PlatformNote note;
    note.coupon = code;
    if (!socket) return answer(PzResultCode::NetworkFailure);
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
    known.clear();
    for (const PzMessage& mail : mails) known.push_back(mail.messageId);
}

void PlatformLink::Report() {
    PlatformNote note;
    note.mails = List<PzMessage>(mails.begin(), mails.end());
    note.known = List<Text>(known.begin(), known.end());
    if (socket) socket->Send(JsonMapper::ToJson(note));
}
