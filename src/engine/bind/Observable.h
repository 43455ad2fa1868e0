// A value that tells when it changes: what widgets show and data contexts are made of.
#pragma once

#include "engine/base/Value.h"
#include "engine/scene/Callback.h"

// What all of them have in common, whatever they hold.
class ObservableBase {
public:
    virtual ~ObservableBase() = default;

    // Told after every change, with the new value in place.
    Event<> changed;

    virtual const Type& GetValueType() const = 0;
    virtual const void* GetValue() const = 0;
    // Numbers of every kind as one, true as 1; nothing for texts and the rest.
    std::optional<double> ToNumber() const;
    // The value as players or tables would write it; an enumeration by its name.
    std::string ToText() const;
    bool ToBool() const;

protected:
    // Raises the event, unless that is going on already.
    void Tell();
    bool telling = false;
};

template <class T>
class Observable : public ObservableBase {
public:
    Observable() = default;
    explicit Observable(T first) : value(std::move(first)) {}
    // A copy has the value and none of the listeners; assigning is setting.
    Observable(const Observable& other) : value(other.value) {}
    Observable& operator=(const Observable& other) {
        Set(other.value);
        return *this;
    }
    Observable& operator=(const T& wanted) {
        Set(wanted);
        return *this;
    }

    const T& Get() const { return value; }
    operator const T&() const { return value; }
    // Stores the value and tells of it if it differs. While the listeners are being told, a further value is ignored.
    void Set(const T& wanted) {
        if (telling || !IsValueDifferent(wanted)) return;
        value = wanted;
        Tell();
    }
    virtual bool IsValueDifferent(const T& other) const { return !(value == other); }

    const Type& GetValueType() const override { return TypeOf<T>(); }
    const void* GetValue() const override { return &value; }

private:
    T value{};
};

// None and the empty text are different values.
template <>
inline bool Observable<Text>::IsValueDifferent(const Text& other) const {
    return value != other || value.IsNone() != other.IsNone();
}

template <class T>
struct describe::Holder<Observable<T>> {
    static constexpr Type Make() {
        Type type = Plain<Observable<T>>("Observable", Kind::Other);
        type.element = Of<T>();
        type.observable = true;
        return type;
    }
    static constexpr Type type = Make();
};

// Inside a context: a member that the code reads and sets by its plain name, and under which files, JSON and copies
// know it. OBSERVABLE(bool, Title_Show, true) makes Title_Show(), SetTitle_Show(value) and, for widgets,
// Title_ShowProperty. It is described with OBSERVED(Title_Show).
#define OBSERVABLE(TYPE, NAME, VALUE) OBSERVABLE_AS(TYPE, NAME, NAME##Property, VALUE)
#define OBSERVABLE_AS(TYPE, NAME, PROPERTY, VALUE)      \
    Observable<TYPE> PROPERTY{VALUE};                   \
    const TYPE& NAME() const { return PROPERTY.Get(); } \
    void Set##NAME(const TYPE& value) { PROPERTY.Set(value); }
#define OBSERVED(NAME) OBSERVED_AS(NAME, NAME##Property)
#define OBSERVED_AS(NAME, PROPERTY) describe::Property<Self, &Self::NAME, &Self::Set##NAME>(#NAME), FIELD(PROPERTY)
