// Helpers for records: to JSON and back, copies, choices by chance, packed texts. Rooms of the game that need the
// mapper's finer controls use engine/base/JsonMapper.h directly.
#pragma once

#include <concepts>
#include <span>

#include "engine/base/JsonMapper.h"
#include "engine/base/Members.h"

namespace VtNetFunction {

// Has the mapper report to the crash reporter what goes wrong in it. Once, at the game's start; VtNetwork sees to it.
void InitJsonMap();

template <class T>
std::string ToJson(const T& value) {
    return JsonMapper::ToJson(value);
}
// None for an empty text and for null. Throws a JsonException when the text doesn't fit.
template <class T>
std::optional<T> ToObject(std::string_view json) {
    return JsonMapper::ToObject<T>(json);
}
// Reads side information and mails member by member, up to the first that doesn't fit.
template <class T>
T ToObject(const std::same_as<Value> auto& members) {
    T record;
    JsonMapper::FillFromMembers(TypeOf<T>(), &record, members);
    return record;
}
// Reads a record as the server sends it: none, and a report, when something in it doesn't fit.
template <class T>
std::optional<T> ToObjectByDic(const Value& members) {
    return JsonMapper::ToObjectByDic<T>(members);
}

// Copies the members that both objects have by the same name and type.
template <class To, class From>
void CopyTo(To& destination, const From& source) {
    ::CopyTo(destination, source);
}

// A copy in which shared objects are cloned (`std::shared_ptr<T> Clone() const`); a dictionary or list that is none
// stays none. With an old collection its objects are used again, so that whoever holds one sees the new state: a
// dictionary takes them by key, and the old one keeps those whose keys are gone; a list takes them from the front.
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

// An index, as likely as its rate out of the maximum; -1 when none is hit. Rates that exceed the maximum together are
// scaled down to it on demand.
int32_t SelectChance(std::span<const int32_t> rates, int32_t maxRate, bool normalize);

// Packs a text for the way (LZF in Base64) and unpacks it. Empty when it is damaged, or too long: 1.6 MB.
inline constexpr int64_t MAX_PACKET_SIZE = 1'638'400;
std::string Compress(std::string_view text);
std::string Decompress(std::string_view text);

}  // namespace VtNetFunction
