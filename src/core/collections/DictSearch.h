// Lookups in maps of shared pointers. The parameter `test` is a function that tells whether an object is wanted.
// Results follow the order of the map.
#pragma once

#include "engine/base/Containers.h"

template <class K, class T>
std::shared_ptr<T> ValueOrNull(const Dict<K, std::shared_ptr<T>>& dict, const K& key) {
    const std::shared_ptr<T>* value = dict.Find(key);
    return value ? *value : nullptr;
}

template <class K, class T, class Test>
std::shared_ptr<T> FirstWhere(const Dict<K, std::shared_ptr<T>>& dict, Test test) {
    for (const auto& [key, value] : dict)
        if (test(*value)) return value;
    return nullptr;
}

template <class K, class T, class Test>
std::vector<std::shared_ptr<T>> ValuesWhere(const Dict<K, std::shared_ptr<T>>& dict, Test test) {
    std::vector<std::shared_ptr<T>> values;
    for (const auto& [key, value] : dict)
        if (test(*value)) values.push_back(value);
    return values;
}

template <class K, class T>
std::vector<std::shared_ptr<T>> ValuesOf(const Dict<K, std::shared_ptr<T>>& dict) {
    return ValuesWhere(dict, [](const T&) { return true; });
}
