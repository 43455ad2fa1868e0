/*
 * Converts observable values for widgets, resolves dotted paths to members of contexts, and keeps
 * a collection's selection in step with its items. FindProperty and FindCollection let FindContext
 * walk all but the last name of a path, then look that name up with FindMember in the context
 * reached. Code that notifies listeners updates its own state first, because a listener may read
 * or change the same object.
 */
#include "engine/bind/Context.h"

#include <charconv>

DESCRIBE_EMPTY(Context, Object)

std::optional<double> ObservableBase::ToNumber() const {
    const Type& type = GetValueType();
    switch (type.kind) {
        case Kind::Float:
            return *static_cast<const float*>(GetValue());
        case Kind::Double:
            return *static_cast<const double*>(GetValue());
        case Kind::Bool:
            return *static_cast<const bool*>(GetValue()) ? 1 : 0;
        case Kind::Text:
        case Kind::String:
        case Kind::Record:
        case Kind::List:
        case Kind::Dict:
        case Kind::Box:
        case Kind::Other:
            return std::nullopt;
        default:
            return double(ReadInteger(type, GetValue()));
    }
}

std::string ObservableBase::ToText() const {
    const Type& type = GetValueType();
    if (type.kind == Kind::Enum)
        if (const char* name = type.NameOf(ReadInteger(type, GetValue()))) return name;
    return Value::From(type, GetValue()).ToString();
}

// Types without a number count as true if their text isn't empty, so the text "0" is true while
// the integer 0 is false.
bool ObservableBase::ToBool() const {
    if (std::optional<double> number = ToNumber()) return *number != 0;
    return !ToText().empty();
}

// Exists while an observable calls its listeners. If a listener destroys the observable, `observable` becomes null.
struct ObservableBase::Telling {
    ObservableBase* observable;
    explicit Telling(ObservableBase& observable) : observable(&observable) { observable.telling = this; }
    // Also runs if a listener throws. Otherwise the observable would stay marked as telling, and
    // Set would ignore every later value.
    ~Telling() {
        if (observable) observable->telling = nullptr;
    }
};

ObservableBase::~ObservableBase() {
    if (telling) telling->observable = nullptr;
}

void ObservableBase::Tell() {
    // A nested call would replace the outer mark and clear it on return, while the outer call is
    // still notifying.
    if (IsTelling()) return;
    const Telling mark(*this);
    changed();
}

namespace {

// Takes the first name off a dotted path, and returns it.
std::string_view Next(std::string_view& path) {
    // "Items.3.Name" returns "Items" and leaves "3.Name". Without a dot, the whole path is
    // returned and an empty one is left, which ends the loop in FindContext.
    size_t dot = path.find('.');
    std::string_view part = path.substr(0, dot);
    path = dot == std::string_view::npos ? std::string_view() : path.substr(dot + 1);
    return part;
}

// The size check makes "Gold" match "GoldProperty" (4 + 8 = 12 characters) but not
// "GoldBarProperty".
bool IsMember(std::string_view member, std::string_view wanted) {
    constexpr std::string_view ending = "Property";
    return member == wanted ||
           (member.size() == wanted.size() + ending.size() && member.starts_with(wanted) && member.ends_with(ending));
}

// Observables are also of Kind::Other and have an element type, so they must be excluded
// explicitly. A null type, from a failed lookup, gives false.
bool IsCollection(const Type* type) {
    return type && type->kind == Kind::Other && type->element && !type->observable && type->element->Is(Context::type);
}

}  // namespace

Context::Place Context::FindMember(std::string_view name) {
    void* owner = this;
    // Searches from the object's own class up to its bases, so a derived member hides a base
    // member of the same name. The address moves along through toBase, since a member's address is
    // computed from the class that declares it.
    for (const Type* type = &GetType(); type; type = type->base) {
        for (const Member& member : type->members)
            if (member.kind == MemberKind::Field && IsMember(member.name, name)) return {member.type, member.In(owner)};
        if (type->base) owner = type->toBase(owner);
    }
    return {};
}

Context* Context::Follow(const Place& place) {
    // A failed lookup has a null type as well, so this must come before the type is read.
    if (!place.value) return nullptr;
    const Type* type = place.type;
    void* object = place.value;
    if (type->kind == Kind::Box) {
        object = type->box->get(object);
        type = type->element;
    }
    return object && type->Is(Context::type) ? static_cast<Context*>(object) : nullptr;
}

Context* Context::FindContext(std::string_view path) {
    Context* at = this;
    while (at && !path.empty()) {
        Place place = at->FindMember(Next(path));
        if (!IsCollection(place.type)) {
            at = Follow(place);
            continue;
        }
        auto* collection = static_cast<CollectionBase*>(place.value);
        std::string_view which = Next(path);
        // Stays -1 if the path ends at the collection or the next name is no number. GetContext
        // then returns null, which ends the walk.
        int index = -1;
        if (which == "Selected")
            index = collection->GetSelected();
        else
            std::from_chars(which.data(), which.data() + which.size(), index);
        at = collection->GetContext(index);
    }
    return at;
}

Watched<ObservableBase> Context::FindProperty(std::string_view path) {
    size_t dot = path.rfind('.');
    Context* owner = dot == std::string_view::npos ? this : FindContext(path.substr(0, dot));
    if (!owner) return {};
    // Without a dot, npos + 1 wraps around to 0, so the whole path is the name.
    Place place = owner->FindMember(path.substr(dot + 1));
    if (!place.type || !place.type->observable) return {};
    return {static_cast<ObservableBase*>(place.value), owner};
}

Watched<CollectionBase> Context::FindCollection(std::string_view path) {
    size_t dot = path.rfind('.');
    Context* owner = dot == std::string_view::npos ? this : FindContext(path.substr(0, dot));
    if (!owner) return {};
    Place place = owner->FindMember(path.substr(dot + 1));
    if (!IsCollection(place.type)) return {};
    return {static_cast<CollectionBase*>(place.value), owner};
}

CollectionBase::~CollectionBase() = default;

void CollectionBase::Select(int index) {
    if (index < 0 || index >= GetCount()) index = -1;
    // The new index is stored before listeners run, and selecting the same index again is silent.
    if (std::exchange(selected, index) != index) selectionChanged();
}

void CollectionBase::InsertContext(int index, std::shared_ptr<Context> item) {
    if (!item) return;
    index = std::clamp(index, 0, GetCount());
    // Keeps the item alive for the later listeners if one of them removes it from the collection.
    std::shared_ptr<Context> held = item;
    items.insert(items.begin() + index, std::move(item));
    // The selection follows its item: with 2 selected, inserting at 1 makes it 3, and inserting at
    // 3 leaves it. No selection, -1, is below any clamped index.
    bool moved = selected >= index;
    selected += moved;
    inserted(index, *held);
    if (moved) selectionChanged();
}

void CollectionBase::RemoveAt(int index) {
    if (index < 0 || index >= GetCount()) return;
    std::shared_ptr<Context> held = std::move(items[size_t(index)]);  // lives until the listeners have run
    items.erase(items.begin() + index);
    // With 2 selected, removing 2 clears the selection, removing 0 makes it 1, and removing 3
    // leaves it.
    bool changed = selected >= index;
    if (selected == index)
        selected = -1;
    else
        selected -= changed;
    removed(index);
    if (changed) selectionChanged();
}

void CollectionBase::Clear() {
    // Listeners find the collection already empty, while the old items live until this function
    // returns.
    std::vector<std::shared_ptr<Context>> held = std::exchange(items, {});
    bool changed = std::exchange(selected, -1) != -1;
    if (!held.empty()) cleared();
    if (changed) selectionChanged();
}
