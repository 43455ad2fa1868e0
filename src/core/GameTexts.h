// Texts of the game's tables, for helpers that stand below the tables. The data room installs both functions.
#pragma once

#include <functional>
#include <span>

#include "engine/base/Value.h"

enum class Ref_GameString : int32_t;
enum class Ref_MessageBox : int32_t;
enum class Ref_FreeBundleString : int32_t;
enum class Type_MessageBoxResult : int32_t;

struct GameTexts {
    // A text with values in its places; empty when there is none.
    static inline std::function<std::string(Ref_GameString id, std::span<const Value> values)> getGameString;
    // Shows such a text in a box that the player can only confirm.
    static inline std::function<void(Ref_MessageBox id, std::span<const Value> values)> showMessage;
    // Shows one and tells what the player answers. False when it can't be shown now; then nobody answers. The second
    // is for boxes whose texts come with the application.
    using Answer = std::function<void(Type_MessageBoxResult)>;
    static inline std::function<bool(Ref_MessageBox id, std::span<const Value> values, Answer answer)> askPlayer;
    static inline std::function<bool(Ref_FreeBundleString id, std::span<const Value> values, Answer answer)>
        askPlayerAtStart;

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
    static bool Ask(Ref_MessageBox id, Answer answer) { return askPlayer && askPlayer(id, {}, std::move(answer)); }
    static bool Ask(Ref_FreeBundleString id, Answer answer) {
        return askPlayerAtStart && askPlayerAtStart(id, {}, std::move(answer));
    }
};
