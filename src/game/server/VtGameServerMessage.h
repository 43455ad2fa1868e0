// Handles the game server's pushes. Each is identified by the last part of its URI, parsed into its record and applied
// to the contexts that it concerns.
//
// The pushes that follow a login come before there is a home to show them in. They are held, the latest of each kind,
// until the start of play applies them:
//
//     HoldLoginPushes()     the login's handler
//     MissingLoginPushes()  the start of play waits a while until nothing is missing
//     ApplyLoginPushes()    ... and then applies them; from then on, pushes are applied when they come
#pragma once

#include <map>
#include <memory>

#include "engine/scene/Callback.h"

enum class eGSMExecuteKind : int32_t { Immediate = 0, SaveValue = 1 };

// One kind of push: its handler, and the held message, if any.
class GSMDelegate {
public:
    using GSMHandler = std::function<void(void* record)>;
    GSMDelegate(const Type& type, GSMHandler handler) : type(type), m_Function(std::move(handler)) {}

    // Applies a push at once. With eGSMExecuteKind::SaveValue, keeps the latest push for ExecuteLater instead.
    void RecvMessage(const std::string& json);
    // Applies the held push, if any. Optionally clears it and changes the execute kind.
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
    // Made with all its handlers on first use.
    static VtGameServerMessage& Get();
    static bool IsInstancing() { return m_Instance != nullptr; }

    // The push listener, registered with VtGameServer after each platform login. Unknown names and bodies that don't
    // fit their record are ignored.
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

    // Drops the held pushes, and lets new ones apply at once again. For the next player and for tests.
    static void Reset() { m_Instance.reset(); }

private:
    void InitClassGSM();
    template <class GSM>
    void RegisterFunc(void (*handler)(GSM&));
    GSMDelegate* Find(std::string_view name);

    static std::unique_ptr<VtGameServerMessage> m_Instance;
    std::map<std::string, GSMDelegate, std::less<>> m_funcMap;
};
