// What the game refers to without owning it. The scene owns its objects and may destroy any of them at any
// time; everyone else holds a Ref, which reads as none from then on.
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

    // A number that no other object of this run has or will have.
    int32_t GetId() const { return id; }

    // Makes every Ref that is held now read as none. Called on destruction.
    void Retire();
    // For a pool that lends the object out: Refs taken from here on read as none after TakeBack, so that old holders
    // cannot touch the next user. Those from before, by which the object's own parts know each other, stay.
    void Lend();
    void TakeBack();

    // Whether any Ref leads here.
    bool IsReferred() const { return anchor && anchor->holders > 1; }

    // How many objects exist: a test ends where it began.
    static size_t CountAlive();

private:
    template <class T>
    friend class Ref;
    // Outlives its object for as long as someone refers to it.
    struct Anchor {
        bool alive = true;
        uint32_t holders = 1;
        Anchor* before = nullptr;  // the one that was in use when the object was lent
    };
    static void Release(Anchor* anchor) {
        if (anchor && --anchor->holders == 0) delete anchor;
    }
    Anchor* GetAnchor() const { return anchor ? anchor : anchor = new Anchor; }

    mutable Anchor* anchor = nullptr;
    int32_t id;
    bool lent = false;
};

// A reference that never owns. T may be an interface that an Object implements.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) {
        if (object) Hold(object, static_cast<const Object*>(object)->GetAnchor());
    }
    Ref(T& object) : Ref(&object) {}
    // For an interface: the object that implements it.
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

    // The object, or null once it is gone.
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
