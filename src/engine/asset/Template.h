// Stored trees of objects with their components, of which copies are made: windows, furniture, effects, managers.
// They are written by hand as short text (see content/README.md) and understood once, so that copies are cheap.
//
//     Ref<Template> chair = bundle->Load<Template>("Chair");
//     Node& copy = chair->Copy(&room, [](Node& made) { made.Get<VtFieldObject>()->data = data; });
//
// A copy has all its values and references before the first of its hooks runs.
#pragma once

#include "engine/scene/Asset.h"
#include "engine/scene/Node.h"

struct AssetFile;

// May set fields of a copy before its hooks run.
using PrepareCopy = std::function<void(Node& copy)>;

class Template final : public Asset {
    CLASS_TYPE(Template)

public:
    // Understands a text that doesn't come from a bundle. Mistakes are reported with their line and passed over.
    static Ref<Template> Read(std::string name, std::string_view text);
    ~Template() override;

    // A new object "<name>(Clone)" in the scene or below a parent, at the pose that the template names.
    Node& Copy(Node* parent = nullptr, const PrepareCopy& prepare = {}) const;
    // The same under another name: the objects of a scene are no clones.
    Node& CopyAs(std::string copyName, Node* parent = nullptr, const PrepareCopy& prepare = {}) const;
    // Whether it has parameters. Then other templates include it, and it has no copies of its own.
    bool IsPart() const;
    // Whether the copies' topmost object carries a component of a class.
    bool Has(const Type& componentType) const;
    template <class T>
    bool Has() const {
        return Has(T::type);
    }

    // For the loading of assets: a template reads its text at once, and what it refers to when it can be referred to.
    static Ref<Asset> Make(const AssetFile& file);
    static void Link(Asset& made, const AssetFile& file);

private:
    friend class TemplateReader;
    struct Source;
    Template();

    std::shared_ptr<const Source> source;  // as written, for templates that include this one
    std::unique_ptr<const class TemplateRecipe> recipe;
};

// Copies an object of the scene with everything below it: poses, components and their described members. References
// between parts of the object lead to the copy's own parts, those to anything else stay.
Node& CopyNode(const Node& source, Node* parent = nullptr, const PrepareCopy& prepare = {});
// A copy of either a template or an object of the scene; null for anything else, or none.
Node* CopyObject(Object* source, Node* parent = nullptr, const PrepareCopy& prepare = {});
