// Lets a test write the replies that the client gets in the developer mode. To begin this mode, set VtNetwork::Kind to
// eVtNetworkKind::Client. StopAnsweringLocally ends it.
#pragma once

#include "core/Hooks.h"
#include "engine/base/JsonMapper.h"
#include "game/InstallHooks.h"
#include "net/VtNetwork.h"

inline Routine ReplyLocally(std::shared_ptr<VtCommandFunction> func, std::string json,
                            Ref_CmdResult result = Ref_CmdResult::SUCCESS) {
    co_await NextFrame();
    func->Execute(result, json);
}

// Makes all requests succeed from now on. They must all be of type REQ. The reply copies the members that it shares
// with the request, and `fill` sets the others.
template <class REQ>
void AnswerLocally(std::function<void(typename REQ::Reply&)> fill = [](auto&) {}) {
    Hooks::developerRequest = [fill](std::shared_ptr<Req_Base> req, std::shared_ptr<VtCommandFunction> func, double) {
        auto res = *JsonMapper::ToObject<typename REQ::Reply>(JsonMapper::ToJson(static_cast<REQ&>(*req)));
        fill(res);
        return ReplyLocally(func, JsonMapper::ToJson(res));
    };
}

// From now on, all requests fail with this result.
inline void RefuseLocally(Ref_CmdResult refusal) {
    Hooks::developerRequest = [refusal](std::shared_ptr<Req_Base>, std::shared_ptr<VtCommandFunction> func, double) {
        return ReplyLocally(func, "{}", refusal);
    };
}

inline void StopAnsweringLocally() {
    VtNetwork::Kind = eVtNetworkKind::Nimbo;
    InstallHooks();
}
