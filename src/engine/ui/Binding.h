// The link between data contexts and what a window shows. A binding is a component of a layout that names a path;
// it is bound while it is running and finds its context, and brings every change to its object. The widgets' own
// bindings (texts, sprites, colours...) derive from these.
#pragma once

#include "engine/bind/Context.h"
#include "engine/scene/Component.h"

// Carries a context for all bindings on its object and below.
class ContextHolder : public Component {
    CLASS_TYPE(ContextHolder)

public:
    const std::shared_ptr<Context>& GetContext() const { return context; }
    // Another context, or none; what is bound below changes over within the call.
    virtual void SetContext(std::shared_ptr<Context> wanted);
    // The collection whose item the context is, for rows of a list.
    void SetCollection(Watched<CollectionBase> wanted) { collection = std::move(wanted); }
    const Watched<CollectionBase>& GetCollection() const { return collection; }

    // Binds everything on an object and below it anew: after a context within a context was replaced.
    static void RebindBelow(Node& node);

private:
    std::shared_ptr<Context> context;
    Watched<CollectionBase> collection;
};

class Binding : public Component {
    CLASS_TYPE(Binding)

public:
    bool IsBound() const { return bound; }
    // Unbinds, and binds again if the context is known.
    void Rebind();

    virtual void OnContextChange() { Rebind(); }
    // The paths that the binding reads, and the holders that the layout chose for them (none: the nearest that fits).
    virtual std::vector<std::string> ReferencedPaths() const { return {}; }
    virtual std::vector<Ref<ContextHolder>> ReferencedContexts() const { return {}; }

protected:
    // Overrides call the base's operation first. OnChange runs after each change of what is bound, and once after Bind.
    virtual void Bind() {}
    virtual void Unbind() {}
    virtual void OnChange() {}
    // For bindings that switch their own object on and off: they stay bound while its own switch is off.
    virtual bool ListensWhileOff() const { return false; }

    void OnEnabled() override { Rebind(); }
    void OnDisabled() override;
    void OnDestroyed() override;
    void OnParentChanged() override;

    // The holder for a path: the chosen one, else the nearest above whose context is of the named class, or, without a
    // name, holds the path's first part.
    ContextHolder* FindHolder(std::string_view path, std::string_view contextType,
                              const Ref<ContextHolder>& chosen) const;
    Watched<ObservableBase> FindProperty(std::string_view path, std::string_view contextType = {},
                                         const Ref<ContextHolder>& chosen = {}) const;
    Watched<CollectionBase> FindCollection(std::string_view path, std::string_view contextType = {},
                                           const Ref<ContextHolder>& chosen = {}) const;
    // Starts and ends the watch over a property.
    void Watch(const Watched<ObservableBase>& property);
    void Unwatch(Watched<ObservableBase>& property);

private:
    bool IsSwitchedOffByItself() const;

    bool bound = false;
};

// Reads one path.
class PathBinding : public Binding {
    CLASS_TYPE(PathBinding)

public:
    std::string Path;
    std::string EditorSelectContextType;         // the context's class, when the nearest isn't meant
    Ref<ContextHolder> EditorSelectDataContext;  // or the holder itself

    std::vector<std::string> ReferencedPaths() const override { return {Path}; }
    std::vector<Ref<ContextHolder>> ReferencedContexts() const override { return {EditorSelectDataContext}; }

protected:
    void Bind() override;
    void Unbind() override;
    const Watched<ObservableBase>& GetProperty() const { return property; }
    Watched<CollectionBase> FindOwnCollection() const {
        return FindCollection(Path, EditorSelectContextType, EditorSelectDataContext);
    }
    ContextHolder* FindOwnHolder() const { return FindHolder(Path, EditorSelectContextType, EditorSelectDataContext); }

private:
    Watched<ObservableBase> property;
};

// How a value becomes yes or no.
enum class BindingCheck : int32_t { Boolean, Equal, Greater, Less, Empty, IsSelected, InRange };
ENUM_TYPE(BindingCheck)

class BoolBinding : public PathBinding {
    CLASS_TYPE(BoolBinding)

public:
    BindingCheck CheckType = BindingCheck::Boolean;
    double Reference = 0;
    double ReferenceMax = 0;
    bool DefaultValue = false;  // while nothing is found at the path
    bool Invert = false;

protected:
    void Bind() override;
    void Unbind() override;
    void OnChange() override;
    virtual void ApplyNewValue(bool value) {}

private:
    bool Evaluate() const;
    Watched<CollectionBase> list;
};
