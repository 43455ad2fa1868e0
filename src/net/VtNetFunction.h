// Helpers for records: JSON conversion, copies, weighted random choice, compression. For finer control over JSON, use
// engine/base/JsonMapper.h directly.
#pragma once

#include <concepts>
#include <span>

#include "engine/base/JsonMapper.h"
#include "engine/base/Members.h"

namespace VtNetFunction {

// Makes JsonMapper send its errors to the crash reporter. VtNetwork calls this once at start-up.
void InitJsonMap();

template <class T>
std::string ToJson(const T& value) {
    return JsonMapper::ToJson(value);
}
// Reads a value from JSON; none for an empty text and for null. Throws a JsonException if the text doesn't fit T.
template <class T>
std::optional<T> ToObject(std::string_view json) {
    return JsonMapper::ToObject<T>(json);
}
// Reads a record member by member. Stops at the first member that has the wrong type.
template <class T>
T ToObject(const std::same_as<Value> auto& members) {
    T record;
    JsonMapper::FillFromMembers(TypeOf<T>(), &record, members);
    return record;
}
// Reads a record in the server's dialect (see JsonMapper.h).
template <class T>
std::optional<T> ToObjectByDic(const Value& members) {
    return JsonMapper::ToObjectByDic<T>(members);
}

// Copies the members whose name and type are the same in both objects.
template <class To, class From>
void CopyTo(To& destination, const From& source) {
    ::CopyTo(destination, source);
}

// A copy that shares nothing with the original. None if the value has no JSON form.
template <class T>
std::optional<T> DeepCopyByJson(const T& value) {
    try {
        return ToObject<T>(ToJson(value));
    } catch (const JsonException&) {
        return std::nullopt;
    }
}

// Return a deep copy of `source`. Objects in `old` are reused: they move to the copy, and their other owners see the
// new values.
template <class K, class T>
Dict<K, std::shared_ptr<T>> DeepCopyDictionary(const Dict<K, std::shared_ptr<T>>& source,
                                               Dict<K, std::shared_ptr<T>>* old = nullptr) {
    Dict<K, std::shared_ptr<T>> copy;
    if (!source.IsNone()) copy = Dict<K, std::shared_ptr<T>>::Empty();
    for (const auto& [key, value] : source) {
        std::shared_ptr<T>* reused = old && value ? old->Find(key) : nullptr;
        if (reused && *reused) {
            ::CopyTo(**reused, *value);
            copy.Set(key, *reused);
            old->Remove(key);
        } else {
            copy.Set(key, value ? value->Clone() : nullptr);
        }
    }
    return copy;
}
template <class T>
List<std::shared_ptr<T>> DeepCopyList(const List<std::shared_ptr<T>>& source, List<std::shared_ptr<T>>* old = nullptr) {
    List<std::shared_ptr<T>> copy;
    if (source.IsNone() || source.Contains(nullptr)) return copy;
    copy = List<std::shared_ptr<T>>::Empty();
    for (const std::shared_ptr<T>& item : source) {
        if constexpr (requires(T& target) { item->CopyTo(target); }) {
            if (old && !old->empty() && old->front()) {
                item->CopyTo(*old->front());
                copy.push_back(std::move(old->front()));
                old->erase(old->begin());
                continue;
            }
        }
        copy.push_back(item->Clone());
    }
    return copy;
}

// Picks a random index. The probability of index i is rates[i] / maxRate. For the remaining probability, returns -1. If
// the sum of the rates exceeds maxRate, `normalize` scales the rates down.
int32_t SelectChance(std::span<const int32_t> rates, int32_t maxRate, bool normalize);

// Compress and decompress a text (LZF in Base64). Return an empty text if the data is damaged or exceeds 1.6 MB.
inline constexpr int64_t MAX_PACKET_SIZE = 1'638'400;
std::string Compress(std::string_view text);
std::string Decompress(std::string_view text);

}  // namespace VtNetFunction
