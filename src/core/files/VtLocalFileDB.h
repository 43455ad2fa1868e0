// Stores records, such as the developer mode's players, by key. GetData copies a record. SetData stores a changed copy.
#pragma once

#include "engine/base/Type.h"

template <class T>
struct VtLocalFileDB {
    Dict<Text, T> Datas = Dict<Text, T>::Empty();
    RECORD_TYPE(VtLocalFileDB)

    // RegisterData returns false if the key exists. GetData, SetData and DelData return false if it doesn't exist.
    bool RegisterData(const Text& uniqueKey, T data) { return Datas.Add(uniqueKey, std::move(data)); }
    bool GetData(const Text& uniqueKey, T& data) const {
        const T* found = Datas.Find(uniqueKey);
        if (found) data = *found;
        return found;
    }
    bool SetData(const Text& uniqueKey, T data) {
        T* found = Datas.Find(uniqueKey);
        if (found) *found = std::move(data);
        return found;
    }
    bool DelData(const Text& uniqueKey) { return Datas.Remove(uniqueKey); }
    Dict<Text, T>& GetDataAll() { return Datas; }
};

template <class T>
struct VtLocalFileDB<T>::Description {
    using Self = VtLocalFileDB;
    static constexpr Member MEMBERS[] = {FIELD(Datas)};
};
template <class T>
constinit const Type VtLocalFileDB<T>::type =
    describe::Class<VtLocalFileDB, void>("VtLocalFileDB", Description::MEMBERS);
