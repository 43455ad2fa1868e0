// Texts with numbered places, as the text tables hold them: "{0:#,0} / {1}". A place is {n}, {n,width} or
// {n:format}; doubled braces stand for single ones. A width pads with blanks, on the right when negative.
//
// Numbers take the patterns of the tables (#,0.## and 00), and D2, F2, N0 for leading zeros, decimals and
// groups. Dates take Date's patterns. Texts and flags pass any format unchanged.
#pragma once

#include <functional>
#include <span>
#include <stdexcept>

#include "engine/base/Value.h"

// A place without a value, a brace without its other half, or a format that does not suit its value.
class FormatException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Words one place instead of FormatValue, for formats of the game's own.
using FormatPlace = std::function<std::string(std::string_view format, const Value& value)>;

std::string FormatValues(std::string_view text, std::span<const Value> values, const FormatPlace& place = {});

// One value by a format; by its plain text when that is empty. None is the empty text.
std::string FormatValue(const Value& value, std::string_view format = {});

template <class... Values>
std::string Format(std::string_view text, const Values&... values) {
    auto make = []<class T>(const T& value) {
        if constexpr (std::is_convertible_v<const T&, Value> && !std::is_enum_v<T>)
            return Value(value);
        else
            return Value::Of(value);
    };
    const std::array<Value, sizeof...(Values)> list{make(values)...};
    return FormatValues(text, list);
}
