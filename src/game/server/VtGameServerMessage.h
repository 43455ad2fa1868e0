// Handles the game server's pushes. The last part of a push's URI names the push's kind. Each kind has a handler, which
// applies the push to the contexts.
//
// After a login, the server sends several pushes while the game is still loading. The game keeps the latest push of
// each kind, and applies these pushes at the start of play:
//
//     HoldLoginPushes()     The login's handler calls this. From now on, login pushes are kept.
//     MissingLoginPushes()  The start of play waits until this returns an empty list, but only for a limited time.
//     ApplyLoginPushes()    Applies the kept pushes. From now on, login pushes are applied at once.
#pragma once

#include <map>
#include <memory>

#include "engine/scene/Callback.h"

enum class eGSMExecuteKind : int32_t { Immediate = 0, SaveValue = 1 };

// Handles one kind of push, such as FriendInfosGsm. Can keep a push until ExecuteLater is called.
class GSMDelegate {
public:
    using GSMHandler = std::function<void(void* record)>;
    GSMDelegate(const Type& type, GSMHandler handler) : type(type), m_Function(std::move(handler)) {}

    // Applies a push at once. With eGSMExecuteKind::SaveValue, keeps the latest push for ExecuteLater instead.
    void RecvMessage(const std::string& json);
    // Applies the push that RecvMessage has kept. Does nothing if there is no such push, or if the execute kind is no
    // longer SaveValue. With `clear`, also deletes the push. With `kindChange`, also changes the execute kind to
    // `nextKind`.
    void ExecuteLater(bool clear, bool kindChange, eGSMExecuteKind nextKind);
    bool IsHaveValue() const { return !m_JsonValue.IsNone(); }
    void SetExecuteKind(eGSMExecuteKind next) { m_ExecuteKind = next; }

private:
    void Execute(const std::string& json);

    const Type& type;
    GSMHandler m_Function;
    eGSMExecuteKind m_ExecuteKind = eGSMExecuteKind::Immediate;
    Text m_JsonValue;  // the push that ExecuteLater will apply, or null
};

class VtGameServerMessage {
public:
    // Returns the only instance. The first call creates it and registers the handlers.
    static VtGameServerMessage& Get();
    static bool IsInstancing() { return m_Instance != nullptr; }

    // The listener for pushes, registered with VtGameServer after each platform login. Ignores pushes of an unknown
    // kind, and pushes whose body doesn't fit the kind's record.
    static void RecvBody(const std::string& key, const std::string& body);

    static void HoldLoginPushes();
    static std::vector<std::string> MissingLoginPushes();
    static void ApplyLoginPushes();

    // These call the GSMDelegate for one kind of push, as in `IsHaveValue<FriendInfosGsm>()`. If the kind has no
    // GSMDelegate, they do nothing or return false.
    template <class GSM>
    static void SetExecuteKind(eGSMExecuteKind kind) {
        if (GSMDelegate* found = Get().Find(TypeOf<GSM>().name)) found->SetExecuteKind(kind);
    }
    template <class GSM>
    static bool IsHaveValue() {
        GSMDelegate* found = Get().Find(TypeOf<GSM>().name);
        return found && found->IsHaveValue();
    }
    template <class GSM>
    static bool ExecuteLater(bool clear, bool kindChange, eGSMExecuteKind nextKind) {
        GSMDelegate* found = Get().Find(TypeOf<GSM>().name);
        if (found) found->ExecuteLater(clear, kindChange, nextKind);
        return found != nullptr;
    }

    // Deletes the server messages that were kept for later, so that the next player doesn't get them.
    static void Reset() { m_Instance.reset(); }

private:
    void InitClassGSM();
    template <class GSM>
    void RegisterFunc(void (*handler)(GSM&));
    GSMDelegate* Find(std::string_view name);

    static std::unique_ptr<VtGameServerMessage> m_Instance;
    std::map<std::string, GSMDelegate, std::less<>> m_funcMap;
};
