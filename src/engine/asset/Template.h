// A template is a stored tree of nodes with components, such as a window, a piece of furniture or an effect. The game
// makes copies of it. The template's text (see content/README.md) is parsed only once, so copies are cheap.
//
//     Ref<Template> chair = bundle->Load<Template>("Chair");
//     Node& copy = chair->Copy(&room, [](Node& made) { made.Get<VtFieldObject>()->data = data; });
//
// A copy has all its values and references before OnCreated runs in any of its components.
#pragma once

#include "engine/scene/Asset.h"
#include "engine/scene/Node.h"

struct AssetFile;

// A function that may set a copy's fields before OnCreated runs.
using PrepareCopy = std::function<void(Node& copy)>;

class Template final : public Asset {
    CLASS_TYPE(Template)

public:
    // Parses a text that doesn't come from a bundle. Logs each error with its line number, and skips the faulty part.
    static Ref<Template> Read(std::string name, std::string_view text);
    ~Template() override;

    // Makes a node named "<name>(Clone)" at the scene's root or under a parent, with the template's pose.
    Node& Copy(Node* parent = nullptr, const PrepareCopy& prepare = {}) const;
    // Like Copy, with a given name.
    Node& CopyAs(std::string copyName, Node* parent = nullptr, const PrepareCopy& prepare = {}) const;
    // Whether the template has parameters. Such a template can only be included by others, not copied.
    bool IsPart() const;
    // Whether the root node has a component of this class.
    bool Has(const Type& componentType) const;
    template <class T>
    bool Has() const {
        return Has(T::type);
    }

    // The two steps of asset loading: Make parses the text, Link resolves its references.
    static Ref<Asset> Make(const AssetFile& file);
    static void Link(Asset& made, const AssetFile& file);

private:
    friend class TemplateReader;
    struct Source;
    Template();

    std::shared_ptr<const Source> source;  // the parsed file, which other templates may include
    std::unique_ptr<const class TemplateRecipe> recipe;
};

// Copies a node and its descendants, with their components and all members listed in DESCRIBE. Where the originals
// refer to each other, so do their copies.
Node& CopyNode(const Node& source, Node* parent = nullptr, const PrepareCopy& prepare = {});
// Copies a template or a scene node. Returns null for any other source.
Node* CopyObject(Object* source, Node* parent = nullptr, const PrepareCopy& prepare = {});
