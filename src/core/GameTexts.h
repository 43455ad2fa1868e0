// Texts of the game's tables, for helpers that stand below the tables. The data room installs both functions.
#pragma once

#include <functional>
#include <span>

#include "engine/base/Value.h"

enum class Ref_GameString : int32_t;
enum class Ref_MessageBox : int32_t;

struct GameTexts {
    // A text with values in its places; empty when there is none.
    static inline std::function<std::string(Ref_GameString id, std::span<const Value> values)> getGameString;
    // Shows such a text in a box that the player can only confirm.
    static inline std::function<void(Ref_MessageBox id, std::span<const Value> values)> showMessage;

    template <class... Values>
    static std::string Get(Ref_GameString id, const Values&... values) {
        const std::array<Value, sizeof...(Values)> list{Value(values)...};
        return getGameString ? getGameString(id, list) : std::string();
    }
    template <class... Values>
    static void ShowMessage(Ref_MessageBox id, const Values&... values) {
        const std::array<Value, sizeof...(Values)> list{Value(values)...};
        if (showMessage) showMessage(id, list);
    }
};
