// Hands events to the analytics service, which keeps them until the next upload:
//
//     stash.Stash(TPOperation::DismissToken, playerId, characterId, slug, 2.0f);
//
// Arguments are texts, numbers, flags, the service's enumerations, lists, and optionals of these.
#pragma once

#include <optional>

#include "engine/base/Type.h"
#include "engine/base/Value.h"

enum class TPOperation : int32_t;

class TPStashEvent {
public:
    template <class... Arguments>
    void Stash(TPOperation operation, const Arguments&... arguments) const {
        Send(operation, {ToValue(arguments)...});
    }

private:
    static void Send(TPOperation operation, const Value::Items& arguments);

    template <class T>
    static Value ToValue(const T& argument) {
        if constexpr (std::is_enum_v<T>)
            return int32_t(argument);
        else
            return argument;
    }
    template <class T>
    static Value ToValue(const std::optional<T>& argument) {
        return argument ? ToValue(*argument) : Value();
    }
};

// Takes the same calls as TPStashEvent, but only logs them, so that a developer can see what would be sent.
class TPStashEvent_Debug {
public:
    // Returns 0, or -1 for an unknown operation.
    template <class... Arguments>
    int32_t Stash(TPOperation operation, const Arguments&... arguments) const {
        return Func_Debug(operation, {ToValue(arguments)...});
    }

private:
    static int32_t Func_Debug(TPOperation operation, const Value::Items& arguments);

    template <class T>
    static Value ToValue(const T& argument) {
        if constexpr (std::is_enum_v<T>)
            return TypeOf<T>().NameOf(int32_t(argument));
        else
            return argument;
    }
    template <class T>
    static Value ToValue(const std::optional<T>& argument) {
        return argument ? ToValue(*argument) : Value();
    }
};
