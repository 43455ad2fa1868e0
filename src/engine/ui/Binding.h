// Data binding between contexts and widgets. A binding is a component that names a path. While it is running and has a
// context, it applies every change at that path to its node. The widgets' bindings (texts, sprites, colours...) derive
// from these classes.
#pragma once

#include "engine/bind/Context.h"
#include "engine/scene/Component.h"

// Carries a context for all bindings on its node and the node's descendants.
class ContextHolder : public Component {
    CLASS_TYPE(ContextHolder)

public:
    const std::shared_ptr<Context>& GetContext() const { return context; }
    // Sets or clears the context. Rebinds the bindings of this node and its descendants at once.
    virtual void SetContext(std::shared_ptr<Context> wanted);
    // If this node is a row of a list, the collection holds the contexts of all rows.
    void SetCollection(Watched<CollectionBase> wanted) { collection = std::move(wanted); }
    const Watched<CollectionBase>& GetCollection() const { return collection; }

    // Rebinds a node and its descendants. Call it after replacing a nested context.
    static void RebindBelow(Node& node);

private:
    std::shared_ptr<Context> context;
    Watched<CollectionBase> collection;
};

class Binding : public Component {
    CLASS_TYPE(Binding)

public:
    bool IsBound() const { return bound; }
    // Unbinds, and then binds to the present context. A binding that is off stays unbound (but see ListensWhileOff).
    void Rebind();

    virtual void OnContextChange() { Rebind(); }
    // The paths that the binding reads, and a ContextHolder for each path. Null stands for the nearest context.
    virtual std::vector<std::string> ReferencedPaths() const { return {}; }
    virtual std::vector<Ref<ContextHolder>> ReferencedContexts() const { return {}; }

protected:
    // An override must call the base class first. OnChange runs once after Bind and after each change of the bound
    // value.
    virtual void Bind() {}
    virtual void Unbind() {}
    virtual void OnChange() {}
    // True for bindings that switch their own node on and off. These stay bound while the node itself is off.
    virtual bool ListensWhileOff() const { return false; }

    void OnEnabled() override { Rebind(); }
    void OnDisabled() override;
    void OnDestroyed() override;
    void OnParentChanged() override;

    // Returns `chosen` if it isn't null. Otherwise, finds the nearest context of the class `contextType`. If
    // `contextType` is empty, finds the nearest context that has the path's first member.
    ContextHolder* FindHolder(std::string_view path, std::string_view contextType,
                              const Ref<ContextHolder>& chosen) const;
    Watched<ObservableBase> FindProperty(std::string_view path, std::string_view contextType = {},
                                         const Ref<ContextHolder>& chosen = {}) const;
    Watched<CollectionBase> FindCollection(std::string_view path, std::string_view contextType = {},
                                           const Ref<ContextHolder>& chosen = {}) const;
    // Subscribe to and unsubscribe from a property.
    void Watch(const Watched<ObservableBase>& property);
    void Unwatch(Watched<ObservableBase>& property);

private:
    bool IsSwitchedOffByItself() const;

    bool bound = false;
};

// A binding to the property at one path.
class PathBinding : public Binding {
    CLASS_TYPE(PathBinding)

public:
    std::string Path;
    std::string EditorSelectContextType;         // the context's class; if empty, any class with a property at Path
    Ref<ContextHolder> EditorSelectDataContext;  // the context's holder; if set, EditorSelectContextType is ignored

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

// How a value is converted to a bool.
enum class BindingCheck : int32_t { Boolean, Equal, Greater, Less, Empty, IsSelected, InRange };
ENUM_TYPE(BindingCheck)

class BoolBinding : public PathBinding {
    CLASS_TYPE(BoolBinding)

public:
    BindingCheck CheckType = BindingCheck::Boolean;
    double Reference = 0;
    double ReferenceMax = 0;
    bool DefaultValue = false;  // used if the path leads to no usable value; Invert applies to this default, too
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
