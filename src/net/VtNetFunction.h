// Helpers for records: JSON conversion, copies, weighted random choice, compression. For finer control over JSON use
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
// Reads a value from JSON; none for an empty text and for null. Throws a JsonException when the text doesn't fit.
template <class T>
std::optional<T> ToObject(std::string_view json) {
    return JsonMapper::ToObject<T>(json);
}
// Reads a record member by member, up to the first that doesn't fit.
template <class T>
T ToObject(const std::same_as<Value> auto& members) {
    T record;
    JsonMapper::FillFromMembers(TypeOf<T>(), &record, members);
    return record;
}
// Reads a record as the server writes it (see JsonMapper.h). Parts that don't fit are reported and read as none.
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

// Deep copies of containers with shared objects. The objects in `old` are overwritten and reused for the copy, so that
// their other owners see the new state. A dictionary reuses the objects with the same keys, and a list reuses its
// objects from the front.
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

// Picks an index with probability rate / maxRate; -1 if none is hit. With `normalize`, rates whose sum exceeds maxRate
// are scaled down to it.
int32_t SelectChance(std::span<const int32_t> rates, int32_t maxRate, bool normalize);

// Compresses a text for transport (LZF in Base64) and decompresses it. Empty if it is damaged or exceeds 1.6 MB.
inline constexpr int64_t MAX_PACKET_SIZE = 1'638'400;
std::string Compress(std::string_view text);
std::string Decompress(std::string_view text);

}  // namespace VtNetFunction
