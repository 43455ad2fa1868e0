// Format strings with numbered placeholders, as in the text tables: "{0:#,0} / {1}". A placeholder is {n}, {n,width} or
// {n:format}; doubled braces are literal. A width pads with spaces, on the right if it is negative.
//
// The format of a number is a pattern such as #,0.## or 00, or a short form: D2 gives 05, F2 gives 5.00 and N0 gives
// 1,234. The format of a date is a pattern for Date::Format. Texts and bools ignore the format.
#pragma once

#include <functional>
#include <span>
#include <stdexcept>

#include "engine/base/Value.h"

// Thrown for an unmatched brace, a format that does not suit its value, or a placeholder without a value.
class FormatException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A custom formatter. It is called for each placeholder, instead of FormatValue.
using FormatPlace = std::function<std::string(std::string_view format, const Value& value)>;

std::string FormatValues(std::string_view text, std::span<const Value> values, const FormatPlace& place = {});

// Formats one value, by default as plain text. A Value of kind None gives "".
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
