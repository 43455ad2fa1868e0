// Data contexts contain the game's state for the windows. The members of a context are Observables, other contexts and
// collections of contexts. Widgets find a member by a dotted path:
//
//     Profile.Gold            the member GoldProperty of the context Profile
//     Items.3.Name            the name of the fourth item
//     Items.Selected.Name     the name of the selected item
//
// A path consists of the member names in the classes' DESCRIBE macros. "Property" at a name's end may be left out.
#pragma once

#include "engine/bind/Observable.h"
#include "engine/scene/Object.h"

class CollectionBase;
class Context;

// A weak reference to a context's property or collection. Get returns null after the context is destroyed.
template <class T>
class Watched {
public:
    Watched() = default;
    Watched(T* member, Context* owner) : member(member), owner(owner) {}
    T* Get() const { return owner ? member : nullptr; }
    explicit operator bool() const { return member && owner; }
    T* operator->() const { return Get(); }

private:
    T* member = nullptr;
    Ref<Context> owner;
};

// Derived classes must name Context as their first base class, since Follow() casts from void*.
class Context : public Object {
    CLASS_TYPE(Context)

public:
    Context() = default;
    Context(const Context&) : Object() {}
    Context& operator=(const Context&) { return *this; }

    // Whether the context has a member of this name.
    bool Has(std::string_view name) { return FindMember(name).type != nullptr; }
    // Look up a path; null if nothing is there.
    Watched<ObservableBase> FindProperty(std::string_view path);
    Context* FindContext(std::string_view path);  // the empty path is the context itself
    Watched<CollectionBase> FindCollection(std::string_view path);

private:
    struct Place {
        const Type* type = nullptr;
        void* value = nullptr;
    };
    Place FindMember(std::string_view name);
    static Context* Follow(const Place& place);
};

template <class C>
    requires std::is_base_of_v<Context, C>
struct describe::Holder<std::shared_ptr<C>> {
    using P = std::shared_ptr<C>;
    static constexpr BoxFunctions functions{[](const void* p) -> void* { return static_cast<const P*>(p)->get(); },
                                            [](void* p) -> void* {
                                                P& pointer = *static_cast<P*>(p);
                                                if constexpr (std::is_default_constructible_v<C>)
                                                    if (!pointer) pointer = std::make_shared<C>();
                                                return pointer.get();
                                            },
                                            [](void* p) { static_cast<P*>(p)->reset(); }};
    static constexpr Type Make() {
        Type type = Plain<P>("shared_ptr", Kind::Box);
        type.element = Of<C>();
        type.box = &functions;
        return type;
    }
    static constexpr Type type = Make();
};

// An observable list of contexts, with at most one item selected.
class CollectionBase {
public:
    virtual ~CollectionBase();

    Event<int, Context&> inserted;  // the index and the inserted item
    Event<int> removed;
    Event<> cleared;
    Event<> selectionChanged;
    // A list widget adds empty slots until it shows this many.
    int minimumShown = 0;

    int GetCount() const { return int(items.size()); }
    Context* GetContext(int index) const {
        return index >= 0 && index < GetCount() ? items[size_t(index)].get() : nullptr;
    }
    std::shared_ptr<Context> GetItem(int index) const { return GetContext(index) ? items[size_t(index)] : nullptr; }
    int GetSelected() const { return selected; }
    void Select(int index);  // -1 or any invalid index clears the selection
    void RemoveAt(int index);
    void Clear();

protected:
    void InsertContext(int index, std::shared_ptr<Context> item);
    std::vector<std::shared_ptr<Context>> items;

private:
    int selected = -1;
};

template <class C>
class Collection : public CollectionBase {
public:
    void Add(std::shared_ptr<C> item) { InsertContext(GetCount(), std::move(item)); }
    void Insert(int index, std::shared_ptr<C> item) { InsertContext(index, std::move(item)); }
    std::shared_ptr<C> Get(int index) const {
        return index >= 0 && index < GetCount() ? std::static_pointer_cast<C>(items[size_t(index)]) : nullptr;
    }
    int IndexOf(const C* item) const {
        for (int i = 0; i < GetCount(); ++i)
            if (items[size_t(i)].get() == item) return i;
        return -1;
    }
    void Remove(const C* item) { RemoveAt(IndexOf(item)); }
};

template <class C>
struct describe::Holder<Collection<C>> {
    static constexpr Type Make() {
        Type type = Plain<Collection<C>>("Collection", Kind::Other);
        type.element = Of<C>();
        return type;
    }
    static constexpr Type type = Make();
};
