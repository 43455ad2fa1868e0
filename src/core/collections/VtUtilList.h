// Small helpers for lists, flags and sorting.
#pragma once

#include "engine/scene/Component.h"

// Integer comparers for maps and sorts.
struct Int_Comparer {
    static int Compare(int32_t x, int32_t y) { return (x > y) - (x < y); }
    bool operator()(int32_t x, int32_t y) const { return x < y; }
};
struct Int_Reverse_Comparer {
    static int Compare(int32_t x, int32_t y) { return Int_Comparer::Compare(y, x); }
    bool operator()(int32_t x, int32_t y) const { return x > y; }
};

namespace VtUtil {

// Whether a mask has every bit of a flag.
template <class Flags>
bool HasBitFlag(Flags mask, Flags flag) {
    return (uint64_t(mask) & uint64_t(flag)) == uint64_t(flag);
}

// Comparers return -1, 0 or 1. Null sorts first.
inline int CompareNullObject(const void* a, const void* b) { return (a != nullptr) - (b != nullptr); }
inline int SortByIndex(int32_t a, int32_t b) { return Int_Comparer::Compare(a, b); }
// Compares names without regard to case. Symbols come first, then digits, then letters.
int SortByName(const Node& a, const Node& b);
inline int SortByName(const Component& a, const Component& b) { return SortByName(a.GetNode(), b.GetNode()); }
template <class T>
void SortByName(std::vector<T*>& components) {
    std::stable_sort(components.begin(), components.end(),
                     [](const T* a, const T* b) { return SortByName(*a, *b) < 0; });
}

// Puts visits in order, the latest first.
template <class Visit>
List<Visit>& SortUserVisitHistory(List<Visit>& visits) {
    std::stable_sort(visits.begin(), visits.end(),
                     [](const Visit& a, const Visit& b) { return a.visitTime > b.visitTime; });
    return visits;
}

// Whether a list is empty. Lists that count as null (see List::IsNone) are empty, too.
template <class Collection>
bool IsCollectionNullOrEmpty(const Collection& collection) {
    return collection.empty();
}
// Returns a copy with the item appended.
template <class T>
List<T> AddItemToArray(List<T> array, T item) {
    array.push_back(std::move(item));
    return array;
}
// Adds the item unless it is present; returns whether it was added.
template <class Collection, class T>
bool AddItemToCollectionNoDuplicate(Collection& collection, T item) {
    if (std::find(collection.begin(), collection.end(), item) != collection.end()) return false;
    collection.push_back(std::move(item));
    return true;
}
// Replaces the elements of `list` with the non-null elements of `array`.
template <class Array, class Elements>
void ArrayToList(const Array& array, Elements& list) {
    list.clear();
    for (const auto& item : array)
        if (item) list.push_back(item);
}
// Copies a list. The copy of an empty list counts as null (see List::IsNone).
template <class T>
List<T> ListToArray(const List<T>& list) {
    return list.empty() ? List<T>() : list;
}

}  // namespace VtUtil
