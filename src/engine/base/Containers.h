// Text, List, Dict and Box can be none, like a null pointer. The server, saved files and callers distinguish none from
// empty. Code that only reads a text, list or dictionary needs no check, because none then behaves like empty.
#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

// A UTF-8 text, or none. Text() is none. Text("") is empty, but not none.
class Text : public std::string {
public:
    Text() noexcept {}
    Text(const Text& other);
    Text(Text&& other) noexcept;
    Text& operator=(const Text& other);
    Text& operator=(Text&& other) noexcept;
    ~Text();
    Text(std::nullptr_t) {}
    Text(const char* text) : std::string(text ? text : ""), given(text != nullptr) {}
    Text(std::string text) : std::string(std::move(text)), given(true) {}
    Text(std::string_view text) : std::string(text), given(true) {}

    bool IsNone() const { return !given && empty(); }

private:
    bool given = false;
};

template <>
struct std::hash<Text> : std::hash<std::string> {};

// A vector that can also be none, like a null pointer. A list made by List() is none while it has no elements.
// Empty() makes a list that is empty, but not none.
template <class T>
class List : public std::vector<T> {
public:
    using Base = std::vector<T>;
    List() = default;
    List(std::nullptr_t) {}
    explicit List(size_t count) : Base(count), given(true) {}
    List(std::initializer_list<T> items) : Base(items), given(true) {}
    List(Base items) : Base(std::move(items)), given(true) {}
    template <class Iterator>
    List(Iterator first, Iterator last) : Base(first, last), given(true) {}
    static List Empty() { return List(size_t(0)); }

    bool IsNone() const { return !given && this->empty(); }
    bool Contains(const T& item) const { return std::find(this->begin(), this->end(), item) != this->end(); }
    // The element at a position, or null outside the list.
    const T* At(int64_t index) const {
        return index >= 0 && index < int64_t(this->size()) ? &(*this)[size_t(index)] : nullptr;
    }

private:
    bool given = false;
};

// The part of Dict that doesn't depend on its values: the keys, and the order of the entries.
struct DictLink {
    DictLink* before = nullptr;
    DictLink* after = nullptr;
};
template <class K>
class DictOrder {
protected:
    DictLink* FindLink(const K& key) const {
        auto it = links.find(key);
        return it == links.end() ? nullptr : it->second;
    }
    void AppendLink(const K& key, DictLink* link) {
        links.emplace(key, link);
        link->before = last;
        (last ? last->after : first) = link;
        last = link;
        given = true;
    }
    // Unlinks an entry and returns it; null if the key is missing.
    DictLink* TakeLink(const K& key) {
        auto it = links.find(key);
        if (it == links.end()) return nullptr;
        DictLink* link = it->second;
        links.erase(it);
        (link->before ? link->before->after : first) = link->after;
        (link->after ? link->after->before : last) = link->before;
        given = true;
        return link;
    }
    // Removes all entries, but leaves them linked to each other. Returns the first, or null.
    DictLink* TakeLinks() {
        if (first) given = true;
        links.clear();
        last = nullptr;
        return std::exchange(first, nullptr);
    }
    void Swap(DictOrder& other) noexcept {
        std::swap(first, other.first);
        std::swap(last, other.last);
        std::swap(given, other.given);
        links.swap(other.links);
    }

    std::unordered_map<K, DictLink*> links;
    DictLink* first = nullptr;
    DictLink* last = nullptr;
    bool given = false;
};
extern template class DictOrder<int32_t>;
extern template class DictOrder<int64_t>;
extern template class DictOrder<Text>;
extern template class DictOrder<std::string>;

// A map that iterates in insertion order. Like a List, it can be none, which is not the same as empty.
// A reference to a value stays valid until its entry is removed.
template <class K, class V>
class Dict : DictOrder<K> {
public:
    using Entry = std::pair<const K, V>;
    using Key = K;
    using Value = V;

private:
    struct Slot : DictLink {
        Slot(const K& key, V value) : entry(key, std::move(value)) {}
        Entry entry;
    };
    template <class E>
    class Walk {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = Entry;
        using difference_type = std::ptrdiff_t;
        using pointer = E*;
        using reference = E&;
        Walk() = default;
        explicit Walk(DictLink* link) : link(link) {}
        operator Walk<const Entry>() const { return Walk<const Entry>(link); }
        E& operator*() const { return static_cast<Slot*>(link)->entry; }
        E* operator->() const { return &static_cast<Slot*>(link)->entry; }
        Walk& operator++() {
            link = link->after;
            return *this;
        }
        Walk operator++(int) {
            Walk old = *this;
            link = link->after;
            return old;
        }
        bool operator==(const Walk& other) const { return link == other.link; }

    private:
        DictLink* link = nullptr;
    };

public:
    using iterator = Walk<Entry>;
    using const_iterator = Walk<const Entry>;

    Dict() = default;
    Dict(std::nullptr_t) {}
    Dict(std::initializer_list<std::pair<K, V>> entries) {
        this->given = true;
        for (auto& [k, v] : entries) Set(k, v);
    }
    Dict(const Dict& other) { *this = other; }
    Dict(Dict&& other) noexcept { this->Swap(other); }
    Dict& operator=(const Dict& other) {
        if (this == &other) return *this;
        clear();
        for (auto& [k, v] : other) Append(k, v);
        this->given = other.given;
        return *this;
    }
    Dict& operator=(Dict&& other) noexcept {
        Dict old(std::move(*this));
        this->Swap(other);
        return *this;
    }
    ~Dict() { clear(); }
    static Dict Empty() {
        Dict dict;
        dict.given = true;
        return dict;
    }

    bool IsNone() const { return !this->given && !this->first; }
    bool empty() const { return !this->first; }
    size_t size() const { return this->links.size(); }
    iterator begin() { return iterator(this->first); }
    iterator end() { return iterator(); }
    const_iterator begin() const { return const_iterator(this->first); }
    const_iterator end() const { return const_iterator(); }

    iterator find(const K& key) { return iterator(this->FindLink(key)); }
    const_iterator find(const K& key) const { return const_iterator(this->FindLink(key)); }
    bool Contains(const K& key) const { return this->FindLink(key) != nullptr; }
    // The value of a key, or null.
    V* Find(const K& key) {
        DictLink* link = this->FindLink(key);
        return link ? &static_cast<Slot*>(link)->entry.second : nullptr;
    }
    const V* Find(const K& key) const { return const_cast<Dict*>(this)->Find(key); }
    // The value of a key. A missing key is added with a default value.
    V& operator[](const K& key) {
        V* value = Find(key);
        return value ? *value : Append(key, V());
    }
    // Puts a value under a key. A key that exists keeps its place.
    V& Set(const K& key, V value) {
        V* old = Find(key);
        if (!old) return Append(key, std::move(value));
        return *old = std::move(value);
    }
    // Adds an entry. If the key exists already, changes nothing and returns false.
    bool Add(const K& key, V value) {
        if (Contains(key)) return false;
        Append(key, std::move(value));
        return true;
    }
    bool Remove(const K& key) {
        DictLink* link = this->TakeLink(key);
        delete static_cast<Slot*>(link);
        return link != nullptr;
    }
    void clear() {
        for (DictLink* link = this->TakeLinks(); link;) delete static_cast<Slot*>(std::exchange(link, link->after));
    }
    bool operator==(const Dict& other) const {
        return size() == other.size() && std::equal(begin(), end(), other.begin());
    }

private:
    V& Append(const K& key, V value) {
        Slot* slot = new Slot(key, std::move(value));
        this->AppendLink(key, slot);
        return slot->entry.second;
    }
};

// An optional record on the heap, with value semantics: copying the box copies the record. T may be incomplete where
// the box is declared.
template <class T>
class Box {
public:
    Box() = default;
    Box(std::nullptr_t) {}
    Box(T value) : record(new T(std::move(value))) {}
    Box(const Box& other) : record(other.record ? new T(*other.record) : nullptr) {}
    Box(Box&& other) noexcept : record(std::exchange(other.record, nullptr)) {}
    Box& operator=(Box other) noexcept {
        std::swap(record, other.record);
        return *this;
    }
    ~Box() { delete record; }

    bool IsNone() const { return !record; }
    explicit operator bool() const { return record != nullptr; }
    T* Get() const { return record; }
    T* operator->() const { return record; }
    T& operator*() const { return *record; }
    // Returns the record, default-constructing it if needed.
    T& Make() {
        if (!record) record = new T();
        return *record;
    }

private:
    T* record = nullptr;
};
