// The base of everything that a Ref can point to. The scene owns its objects and may destroy them at any time. Other
// code keeps Refs to the objects. A Ref becomes null when its object is destroyed.
#pragma once

#include "engine/base/Type.h"

class Object {
public:
    using DescribedAs = Object;
    struct Description;
    static const Type type;
    virtual const Type& GetType() const { return type; }

    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    // Unique within a run and never reused.
    int32_t GetId() const { return id; }

    // Nulls every Ref to this object. Called on destruction.
    void Retire();
    // A pool calls Lend when it gives out the object, and TakeBack when the object returns. TakeBack nulls all Refs
    // that were made since Lend.
    void Lend();
    void TakeBack();

    // Whether any Ref points here.
    bool IsReferred() const { return anchor && anchor->holders > 1; }

    // The number of live objects, for leak checks in tests.
    static size_t CountAlive();

private:
    template <class T>
    friend class Ref;
    // The control block that all Refs to an object share. It is deleted when the object and these Refs are gone.
    struct Anchor {
        bool alive = true;
        uint32_t holders = 1;
        Anchor* before = nullptr;  // the anchor that Lend has replaced; TakeBack puts it back
    };
    static void Release(Anchor* anchor) {
        if (anchor && --anchor->holders == 0) delete anchor;
    }
    Anchor* GetAnchor() const { return anchor ? anchor : anchor = new Anchor; }

    mutable Anchor* anchor = nullptr;
    int32_t id;
    bool lent = false;
};

// A weak reference. T may be an interface that an Object implements.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) {
        if (object) Hold(object, static_cast<const Object*>(object)->GetAnchor());
    }
    Ref(T& object) : Ref(&object) {}
    // Makes a reference to an interface, given the object that implements it.
    Ref(T* part, const Object& whole) {
        if (part) Hold(part, whole.GetAnchor());
    }
    Ref(const Ref& other) { Hold(other.object, other.anchor); }
    Ref(Ref&& other) noexcept
        : anchor(std::exchange(other.anchor, nullptr)), object(std::exchange(other.object, nullptr)) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) {
        Hold(other.object, other.anchor);
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(anchor, other.anchor);
        std::swap(object, other.object);
        return *this;
    }
    ~Ref() { Object::Release(anchor); }

    // The object, or null if it has been destroyed.
    T* Get() const { return anchor && anchor->alive ? object : nullptr; }
    explicit operator bool() const { return anchor && anchor->alive; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

private:
    template <class U>
    friend class Ref;
    void Hold(T* target, Object::Anchor* by) {
        if (!by) return;
        ++by->holders;
        anchor = by;
        object = target;
    }

    Object::Anchor* anchor = nullptr;
    T* object = nullptr;
};
