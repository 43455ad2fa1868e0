// An Observable notifies listeners when its value changes. Widgets listen to the Observables in data contexts.
#pragma once

#include "engine/base/Value.h"
#include "engine/scene/Callback.h"

// The type-independent base of Observable.
class ObservableBase {
public:
    virtual ~ObservableBase();

    // Fires after every change.
    Event<> changed;

    virtual const Type& GetValueType() const = 0;
    virtual const void* GetValue() const = 0;
    // Converts numbers, enumeration values and bools (true is 1) to a double. Returns none for other types.
    std::optional<double> ToNumber() const;
    // The value as text: digits, "True" or "False", or an enumerator's name. A Text without a value becomes a
    // placeholder, not an empty text.
    std::string ToText() const;
    bool ToBool() const;

protected:
    // Fires `changed`, unless it is already firing. A listener may destroy the observable.
    void Tell();
    bool IsTelling() const { return telling != nullptr; }

private:
    struct Telling;
    Telling* telling = nullptr;
};

template <class T>
class Observable : public ObservableBase {
public:
    Observable() = default;
    explicit Observable(T first) : value(std::move(first)) {}
    // A copy has the value but no listeners. Assignment calls Set.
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
    // If `wanted` differs from the current value, stores it and notifies the listeners. While they are being notified,
    // further calls of Set are ignored.
    void Set(const T& wanted) {
        if (IsTelling() || !IsValueDifferent(wanted)) return;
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

// Declares an observable member of a context. For example, OBSERVABLE(bool, Title_Show, true) declares the getter
// Title_Show(), the setter SetTitle_Show(value) and the Observable Title_ShowProperty for widgets. Write
// OBSERVED(Title_Show) in the class's DESCRIBE, so that widgets, files and JSON know the value as Title_Show.
#define OBSERVABLE(TYPE, NAME, VALUE) OBSERVABLE_AS(TYPE, NAME, NAME##Property, VALUE)
#define OBSERVABLE_AS(TYPE, NAME, PROPERTY, VALUE)      \
    Observable<TYPE> PROPERTY{VALUE};                   \
    const TYPE& NAME() const { return PROPERTY.Get(); } \
    void Set##NAME(const TYPE& value) { PROPERTY.Set(value); }
#define OBSERVED(NAME) OBSERVED_AS(NAME, NAME##Property)
#define OBSERVED_AS(NAME, PROPERTY) describe::Property<Self, &Self::NAME, &Self::Set##NAME>(#NAME), FIELD(PROPERTY)
