// The compiled form of a template.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/asset/Template.h"

// A template's node tree, flattened, with every value parsed and ready to assign.
class TemplateRecipe {
public:
    struct ObjectPart {
        uint32_t parent;
        std::string name;
        bool active;
        std::optional<int> layer;
        std::string tag;
        glm::vec3 position;
        glm::quat rotation;
        glm::vec3 scale;
        uint32_t firstComponent, componentCount;
    };
    struct Setting {
        const Type* type;
        // The offset of the field in the component, in bytes. For a property, this is the offset of the `owner` that
        // `write` gets.
        uint32_t offset;
        uint32_t plainSize;                             // if above 0, the value is copied as this many bytes
        void (*write)(void* owner, const void* value);  // for properties; null for fields
        const void* value;
        uint32_t firstLink, linkCount;
    };
    // A reference from one part of the template to another.
    struct Link {
        uint32_t leaf;           // which reference in the setting's value this is; 0 is the first
        uint32_t target;         // an object's index, or objects.size() + a component's index
        const Handler* handler;  // in an event list, the target's function to call; otherwise null
    };
    struct ComponentPart {
        const Type* type;
        bool enabled;
        uint32_t firstSetting = 0, settingCount = 0;
    };

    TemplateRecipe() = default;
    TemplateRecipe(const TemplateRecipe&) = delete;
    ~TemplateRecipe();

    Node& Make(std::string name, Node* parent, const PrepareCopy& prepare) const;
    // A default value that lives as long as the recipe.
    void* NewValue(const Type& type);

    std::vector<ObjectPart> objects;        // parents before children
    std::vector<ComponentPart> components;  // grouped by object, in the order of `objects`
    std::vector<Setting> settings;
    std::vector<Link> links;

private:
    void Apply(const Setting& setting, char* memory, const std::vector<Object*>& made) const;
    void Connect(const Setting& setting, void* value, const std::vector<Object*>& made) const;

    std::vector<std::pair<const Type*, void*>> values;
};
