/*
 * Connects bindings to the contexts above them and keeps them connected as nodes and contexts
 * change. Enabling, a new parent and a new context all lead to Rebind, which drops the old
 * subscriptions, lets Bind find and watch the new source, and calls OnChange to apply the present
 * value. Later changes call OnChange directly. Each Unbind must undo what its Bind subscribed to,
 * and bound ensures that the two alternate.
 */
#include "engine/ui/Binding.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Node.h"

DESCRIBE_EMPTY(ContextHolder, Component)
DESCRIBE_EMPTY(Binding, Component)
DESCRIBE(PathBinding, Binding, FIELD(Path), FIELD(EditorSelectContextType), FIELD(EditorSelectDataContext))
ENUM_VALUES(BindingCheck, {"Boolean", 0}, {"Equal", 1}, {"Greater", 2}, {"Less", 3}, {"Empty", 4}, {"IsSelected", 5},
            {"InRange", 6})
DESCRIBE(BoolBinding, PathBinding, FIELD(CheckType), FIELD(Reference), FIELD(ReferenceMax), FIELD(DefaultValue),
         FIELD(Invert))

void ContextHolder::SetContext(std::shared_ptr<Context> wanted) {
    if (context == wanted) return;
    // The bindings below this node still have to unbind from the old context, so keep it alive until then.
    std::shared_ptr<Context> held = std::exchange(context, std::move(wanted));
    RebindBelow(GetNode());
}

void ContextHolder::RebindBelow(Node& node) {
    for (Binding* binding : node.GetAllBelow<Binding>(true)) binding->OnContextChange();
}

// True if the binding is enabled and only its inactive node keeps it from running.
bool Binding::IsSwitchedOffByItself() const { return ListensWhileOff() && IsEnabled() && !GetNode().IsActive(); }

void Binding::Rebind() {
    const bool wasBound = std::exchange(bound, false);
    if (wasBound) Unbind();
    // A binding that hides its own node must go on following context changes, or nothing would
    // show the node again. This holds only if it was bound before; the first Bind needs a running
    // binding.
    if (!IsRunning() && !(wasBound && IsSwitchedOffByItself())) return;
    // Set before the calls below, because OnChange may switch the node off, and OnDisabled unbinds
    // only what is marked as bound.
    bound = true;
    Bind();
    OnChange();
}

void Binding::OnDisabled() {
    if (!IsSwitchedOffByItself()) Binding::OnDestroyed();
}

void Binding::OnDestroyed() {
    // Clearing the flag here makes a second call harmless, as when OnDisabled has already unbound.
    if (std::exchange(bound, false)) Unbind();
}

void Binding::OnParentChanged() {
    // Other ancestors can mean another context. An unbound binding will search when it is enabled.
    if (bound) OnContextChange();
}

ContextHolder* Binding::FindHolder(std::string_view path, std::string_view contextType,
                                   const Ref<ContextHolder>& chosen) const {
    // A chosen holder is returned even if it has no context, so FindProperty and FindCollection
    // check for one.
    if (chosen) return chosen.Get();
    // For the path "Player.Name" this is "Player"; a path without a dot is used whole.
    std::string_view first = path.substr(0, path.find('.'));
    for (const Node* node = &GetNode(); node; node = node->GetParent()) {
        ContextHolder* holder = node->Get<ContextHolder>();
        Context* context = holder ? holder->GetContext().get() : nullptr;
        // A holder without a context doesn't block the search, which goes on to the parent.
        if (!context) continue;
        bool fits = contextType.empty() ? context->Has(first) : context->GetType().name == contextType;
        if (fits) return holder;
    }
    return nullptr;
}

Watched<ObservableBase> Binding::FindProperty(std::string_view path, std::string_view contextType,
                                              const Ref<ContextHolder>& chosen) const {
    ContextHolder* holder = FindHolder(path, contextType, chosen);
    return holder && holder->GetContext() ? holder->GetContext()->FindProperty(path) : Watched<ObservableBase>();
}

Watched<CollectionBase> Binding::FindCollection(std::string_view path, std::string_view contextType,
                                                const Ref<ContextHolder>& chosen) const {
    ContextHolder* holder = FindHolder(path, contextType, chosen);
    return holder && holder->GetContext() ? holder->GetContext()->FindCollection(path) : Watched<CollectionBase>();
}

void Binding::Watch(const Watched<ObservableBase>& property) {
    // A path that leads nowhere is allowed: the binding counts as bound, and Rebind still calls
    // OnChange once.
    if (property) property->changed.Add({this, &Binding::OnChange});
}

void Binding::Unwatch(Watched<ObservableBase>& property) {
    if (property) property->changed.Remove({this, &Binding::OnChange});
    property = {};
}

void PathBinding::Bind() {
    Binding::Bind();
    property = FindProperty(Path, EditorSelectContextType, EditorSelectDataContext);
    Watch(property);
}

void PathBinding::Unbind() {
    Binding::Unbind();
    Unwatch(property);
}

void BoolBinding::Bind() {
    PathBinding::Bind();
    // Only IsSelected depends on the list as well as on the property, so only it needs this second
    // subscription.
    if (CheckType != BindingCheck::IsSelected) return;
    if (ContextHolder* holder = FindOwnHolder()) list = holder->GetCollection();
    if (list) list->selectionChanged.Add({this, &BoolBinding::OnChange});
}

void BoolBinding::Unbind() {
    PathBinding::Unbind();
    // Goes by list and not by CheckType, so the subscription ends even if CheckType has changed
    // since Bind.
    if (list) list->selectionChanged.Remove({this, &BoolBinding::OnChange});
    list = {};
}

void BoolBinding::OnChange() {
    PathBinding::OnChange();
    ApplyNewValue(Evaluate() != Invert);
}

bool BoolBinding::Evaluate() const {
    if (CheckType == BindingCheck::IsSelected) {
        const ContextHolder* holder = FindOwnHolder();
        // This row is selected if the list's selected context is the very object that its holder
        // carries. Without a list or holder the result is false, not DefaultValue.
        return list && holder && list->GetContext(list->GetSelected()) == holder->GetContext().get();
    }
    const Watched<ObservableBase>& value = GetProperty();
    if (!value) return DefaultValue;
    // Boolean and Empty come before the conversion to a number, so they also work for text that
    // isn't one.
    if (CheckType == BindingCheck::Boolean) return value->ToBool();
    if (CheckType == BindingCheck::Empty) return value->ToText().empty();
    std::optional<double> number = value->ToNumber();
    if (!number) return DefaultValue;
    switch (CheckType) {
        case BindingCheck::Equal:
            return *number == Reference;
        case BindingCheck::Greater:
            return *number > Reference;
        case BindingCheck::Less:
            return *number < Reference;
        // Only InRange gets here, and both ends count: with 1 and 5 as limits, 5 passes and 5.5
        // doesn't.
        default:
            return *number >= Reference && *number <= ReferenceMax;
    }
}
