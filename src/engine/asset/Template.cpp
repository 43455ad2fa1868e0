/*
 * Turns template text into a recipe from which copies of a node tree are made. Make parses the
 * lines, Link expands and compiles them, and the copying methods run the finished recipe. The
 * compiler first merges included templates into a tree of drafts, then flattens the tree into
 * arrays, and reads the members' values last, when each object and component has its final index.
 * Invalid lines are reported and skipped, so one mistake doesn't lose the rest of the template.
 */
#include "engine/asset/Template.h"

#include <charconv>

#include "engine/asset/Assets.h"
#include "engine/asset/References.h"
#include "engine/asset/TemplateRecipe.h"
#include "engine/asset/TemplateText.h"
#include "engine/base/Log.h"
#include "engine/scene/Layers.h"

DESCRIBE_EMPTY(Template, Asset)

namespace {

// The initializer runs at program start and makes the ending ".template" known, with the functions
// that make and link such an asset.
const bool registered = [] {
    AssetKinds::Register(".template", {&Template::type, Template::Make, Template::Link});
    return true;
}();

// The lines that set a component's members.
struct DraftMembers {
    const TemplateText* source;  // the text that contains `lines`
    const std::vector<TextLine>* lines;
    int depth;  // paths such as "/Panel" start this many levels above the object
};

struct DraftComponent {
    const Type* type;
    bool enabled = true;
    std::vector<DraftMembers> members;
};

struct DraftObject {
    std::string name;
    bool active = true;
    std::optional<int> layer;
    std::string tag;
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
    glm::vec3 scale{1};
    std::vector<DraftComponent> components;
    std::vector<DraftObject> children;
};

std::string Quote(std::string_view text) { return "\"" + std::string(text) + "\""; }

}  // namespace

// LoadAsset casts the files of a template and of its includers to this type, so `find` must return
// nothing but files made as a Source.
struct Template::Source : TemplateFile {
    std::function<Ref<Asset>(std::string_view path, const Type& type)> load;
};

// Turns a template's expanded text into DraftObjects, and then the DraftObjects into a TemplateRecipe.
class TemplateReader {
public:
    // Can be called once per reader, since it gives the recipe away. `drafts` points into the
    // local `root`, so the tree must not change after Flatten.
    std::unique_ptr<const TemplateRecipe> Compile(const TemplateText& text) {
        DraftObject root;
        source = &text;
        ReadObject(root, text.GetLines(), 0);
        Flatten(root, 0);
        for (uint32_t i = 0; i < drafts.size(); ++i)
            for (size_t c = 0; c < drafts[i]->components.size(); ++c) {
                // Flatten added the components in the same order as they have in the draft, so the
                // same `c` fits both.
                TemplateRecipe::ComponentPart& part = recipe->components[recipe->objects[i].firstComponent + c];
                // The settings of a component lie in one unbroken run, so a start and a count
                // describe them.
                part.firstSetting = uint32_t(recipe->settings.size());
                // Lines of an included template come first and those of the including one after
                // them, so the outer template's settings stand later in the recipe.
                for (const DraftMembers& members : drafts[i]->components[c].members) {
                    source = members.source;
                    object = i;
                    depth = members.depth;
                    SetMembers(*part.type, 0, *members.lines);
                }
                part.settingCount = uint32_t(recipe->settings.size()) - part.firstSetting;
            }
        return std::move(recipe);
    }

private:
    void Report(const TextLine& line, const std::string& problem) const { source->Report(line.number, problem); }

    void ReadObject(DraftObject& to, const std::vector<TextLine>& lines, int atDepth) {
        size_t first = 0;
        if (!lines.empty() && lines[0].word == "from") {
            Include(to, lines[0], atDepth);
            first = 1;
        }
        // A line can name a component or a child object. If the included template already has this part, the line
        // changes the part. Otherwise, the line adds the part.
        const size_t includedComponents = to.components.size(), includedChildren = to.children.size();
        // These count how often a name or class has occurred in this text, so that the nth line
        // goes to the nth included part. If the included template has two children "Slot", three
        // lines "object Slot" change the first, change the second and add a third. Parts added by
        // this text are not matched, so repeated lines add separate parts.
        std::map<const Type*, size_t> usedComponents;
        std::map<std::string, size_t> usedChildren;
        for (size_t i = first; i < lines.size(); ++i) {
            const TextLine& line = lines[i];
            if (line.word == "object") {
                std::string name;
                if (!TextLines::Unquote(line.rest, name) || name.empty()) {
                    Report(line, "expected the object's name");
                    continue;
                }
                // A path only leads to existing objects, whereas a plain name may also add one.
                if (name.find('/') != std::string::npos) {
                    ReadNested(to, line, name, atDepth);
                    continue;
                }
                DraftObject* child = FindNth(to.children, includedChildren, usedChildren[name]++,
                                             [&](auto& c) { return c.name == name; });
                if (!child) {
                    // Adding a child can move its siblings in memory, so `child` must not be kept
                    // beyond this round of the loop.
                    child = &to.children.emplace_back();
                    child->name = name;
                }
                ReadObject(*child, line.below, atDepth + 1);
            } else if (!ReadAttribute(to, line)) {
                // A word that is neither "object" nor an attribute must be the name of a component
                // class that can be constructed.
                const Type* type = Type::ByName(line.word);
                if (!type || !type->Is(Component::type) || !type->construct) {
                    Report(line, Quote(line.word) + " is no component that can be made");
                    continue;
                }
                DraftComponent* component = FindNth(to.components, includedComponents, usedComponents[type]++,
                                                    [&](auto& c) { return c.type == type; });
                if (!component) {
                    component = &to.components.emplace_back();
                    component->type = type;
                }
                // Without a word here, the component keeps the state it has from the included
                // template, or is enabled if it is new.
                if (line.rest == "off" || line.rest == "on")
                    component->enabled = line.rest == "on";
                else if (!line.rest.empty())
                    Report(line, "expected on, off or nothing, found " + Quote(line.rest));
                component->members.push_back({source, &line.below, atDepth});
            }
        }
    }

    // Reads a line such as "object Body/List", which changes an object deeper in the tree. That object must exist
    // already.
    void ReadNested(DraftObject& from, const TextLine& line, std::string_view path, int atDepth) {
        DraftObject* at = &from;
        for (const std::string_view name : TextLines::Split(path, '/')) {
            // All present children are searched, including those that earlier lines of this text
            // have added. The first one with the name is taken.
            at = FindNth(at->children, at->children.size(), 0, [&](auto& c) { return c.name == name; });
            if (!at) return Report(line, "there is no object " + Quote(path));
            // The depth grows with each part of the path, so that "/Panel" still climbs to the
            // right object: "Body/List" read at depth 1 gives depth 3.
            ++atDepth;
        }
        ReadObject(*at, line.below, atDepth);
    }

    template <class T, class F>
    static T* FindNth(std::vector<T>& all, size_t count, size_t n, F&& fits) {
        // `n` is reduced only by elements that fit, and only the first `count` elements are
        // searched.
        for (size_t i = 0; i < count; ++i)
            if (fits(all[i]) && n-- == 0) return &all[i];
        return nullptr;
    }

    // Returns false only if the word is no attribute, which makes the caller try it as a
    // component. An attribute with an invalid value is reported and still returns true.
    bool ReadAttribute(DraftObject& to, const TextLine& line) {
        auto number = [&](auto& value) {
            // The form is chosen by the type of the member, so "angles" is read with the form for
            // glm::quat. Both types used here must have a form, because the result of Find isn't
            // checked.
            const FieldForms::Form& form = *FieldForms::Find(TypeOf<std::remove_reference_t<decltype(value)>>());
            if (!form.read(line.rest, &value))
                Report(line, std::string("expected ") + form.description + ", found " + Quote(line.rest));
        };
        if (line.word == "on" || line.word == "off")
            to.active = line.word == "on";
        else if (line.word == "position")
            number(to.position);
        else if (line.word == "angles")
            number(to.rotation);
        else if (line.word == "scale")
            number(to.scale);
        else if (line.word == "tag")
            TextLines::Unquote(line.rest, to.tag);
        else if (line.word == "from")
            Report(line, "\"from\" must be the first line of its object");
        else if (line.word == "layer") {
            std::string name;
            TextLines::Unquote(line.rest, name);
            if (std::optional<int> layer = Layers::Find(name))
                to.layer = layer;
            else
                Report(line, "expected a layer's name, found " + Quote(line.rest));
        } else
            return false;
        return true;
    }

    void Include(DraftObject& to, const TextLine& line, int atDepth) {
        // Drops all that the object had except its name. If an outer template writes "from" below
        // an included object, the object is replaced rather than merged.
        to = {.name = std::move(to.name)};
        // Reports and nested includes use `source`, so it has to be the included text while its
        // lines are read, and the outer text again afterwards. A template without parameters
        // starts again at depth 0, so its "/Panel" is searched below the object that includes it.
        const TemplateText* outer = std::exchange(source, source->GetIncluded(line));
        // In a template with parameters, a path such as "/Panel" starts at the outer template's root.
        ReadObject(to, source->GetLines(), source->GetFile().IsPart() ? atDepth : 0);
        source = outer;
    }

    // Writes each object before its children, so a parent's index is lower than those of its
    // descendants. The root gets index 0 and is its own parent, which is why loops that climb must
    // stop at 0.
    void Flatten(const DraftObject& from, uint32_t parent) {
        const auto index = uint32_t(recipe->objects.size());
        drafts.push_back(&from);
        // The component count so far is taken before this object's components are added. If the
        // root has 2 components and its first child 3, the root starts at 0 and the child at 2.
        recipe->objects.push_back({parent, from.name, from.active, from.layer, from.tag, from.position, from.rotation,
                                   from.scale, uint32_t(recipe->components.size()), uint32_t(from.components.size())});
        for (const DraftComponent& component : from.components)
            recipe->components.push_back({component.type, component.enabled});
        for (const DraftObject& child : from.children) Flatten(child, index);
    }

    // Finds a member, and the offset of the base class that declares it.
    const Member* FindMember(const Type& type, const TextLine& line, uint32_t& offset) const {
        // Type::Find moves `owner` to the base class that declares the member. Here it gets a
        // buffer as large as the object, and the distance moved is the offset: 16 if that base
        // starts 16 bytes into the class.
        std::vector<std::max_align_t> room(type.size / sizeof(std::max_align_t) + 1);  // only its address is used
        void* owner = room.data();
        const Member* member = type.Find(line.word, owner);
        if (!member) {
            // A member can be set only if it isn't read-only and its type can be both constructed
            // and assigned, since the value is built first and transferred later.
            Report(line, std::string(type.name) + " has no member " + Quote(line.word));
        } else if (member->kind == MemberKind::ReadOnlyProperty || !member->type->assign || !member->type->construct) {
            Report(line, std::string(type.name) + "." + member->name + " can't be set");
            return nullptr;
        }
        offset = uint32_t(static_cast<char*>(owner) - reinterpret_cast<char*>(room.data()));
        return member;
    }

    // `offset` is the place of `type` within the whole component. It grows as the method calls
    // itself for records inside records.
    void SetMembers(const Type& type, uint32_t offset, const std::vector<TextLine>& lines) {
        for (const TextLine& line : lines) {
            uint32_t within = 0;
            const Member* member = FindMember(type, line, within);
            if (!member) continue;
            const bool isField = member->kind == MemberKind::Field;
            // For a field this is the place of the value, for a property the place of the object
            // that owns it. With a base class at 16 and a field at 8 in it, the field's place is
            // 24; a property of that base has the place 16.
            const uint32_t place = offset + within + (isField ? member->offset : 0);
            // Sets only the members that are listed. The record's other members keep their values.
            if (isField && member->type->kind == Kind::Record && !FieldForms::Find(*member->type)) {
                if (!line.rest.empty()) Expected(line, "members in the lines below", line.rest);
                SetMembers(*member->type, place, line.below);
                continue;
            }
            // `found` belongs to one value at a time. Entries of the previous member would point
            // into a different value.
            found.clear();
            void* value = recipe->NewValue(*member->type);
            // An invalid value gets no setting, so this line leaves the member as it was.
            if (!ReadValue(*member->type, value, line, line.rest)) continue;
            TemplateRecipe::Setting setting{
                member->type, place, 0, member->write, value, uint32_t(recipe->links.size()), 0};
            // Only fields that hold numbers, truth values or enumerations get a size here; it
            // stays 0 for the rest. The comparison relies on the order of Kind, so a kind inserted
            // before Double would count as plain.
            if (isField && (member->type->kind <= Kind::Double || member->type->kind == Kind::Enum))
                setting.plainSize = member->type->size;
            if (!found.empty()) {
                uint32_t leaf = 0;
                // Addresses in this value mean nothing in a copy, so each reference is stored by
                // its position in the visiting order, which is the same for a copy. In a list of
                // three references whose second is "none", the links get the positions 0 and 2. An
                // event list is one position, but can have several links.
                References::ForEach(*member->type, value, [&](const Type&, void* at) {
                    for (const Found& link : found)
                        if (link.place == at) recipe->links.push_back({leaf, link.target, link.handler});
                    ++leaf;
                });
                setting.linkCount = uint32_t(recipe->links.size()) - setting.firstLink;
            }
            recipe->settings.push_back(setting);
        }
    }

    // Always returns false, so that a reader can report a problem and fail in one statement.
    bool Expected(const TextLine& line, std::string_view what, std::string_view text) const {
        Report(line, Quote(line.word) + ": expected " + std::string(what) + ", found " + Quote(text));
        return false;
    }

    // Reads a value from the rest of a line, or from the lines below it. Reports an invalid value and returns false.
    bool ReadValue(const Type& type, void* to, const TextLine& line, std::string_view text) {
        // A type's own form goes before its kind, so a record that has a form is read from the
        // line itself and not from the lines below.
        if (const FieldForms::Form* form = FieldForms::Find(type))
            return form->read(text, to) || Expected(line, form->description, text);
        if (const RefType* ref = RefType::From(type)) return ReadReference(*ref, to, line, text);
        if (&type == &TypeOf<EventList>()) return ReadEvents(to, line, text);
        switch (type.kind) {
            case Kind::Bool:
                if (text != "true" && text != "false") return Expected(line, "true or false", text);
                *static_cast<bool*>(to) = text == "true";
                return true;
            case Kind::Float:
                return ReadNumber<float>(to, line, text);
            case Kind::Double:
                return ReadNumber<double>(to, line, text);
            // Has its own case because the way through int64_t in ReadWhole can't hold the upper
            // half of the range.
            case Kind::UInt64:
                return ReadNumber<uint64_t>(to, line, text);
            case Kind::Int8:
            case Kind::UInt8:
            case Kind::Int16:
            case Kind::UInt16:
            case Kind::Int32:
            case Kind::UInt32:
            case Kind::Int64:
                return ReadWhole(type, to, line, text);
            case Kind::Enum:
                return ReadEnum(type, to, line, text);
            case Kind::Text:
            case Kind::String: {
                std::string plain;
                if (!TextLines::Unquote(text, plain))
                    return Expected(line, "a text with a closing quote at its end", text);
                // The comparison uses the text as written: none without quotes gives an empty
                // Text(), while "none" in quotes is an ordinary word.
                if (type.kind == Kind::String)
                    *static_cast<std::string*>(to) = std::move(plain);
                else
                    *static_cast<Text*>(to) = text == "none" ? Text() : Text(std::move(plain));
                return true;
            }
            case Kind::Record:
                return ReadRecord(type, to, line, text);
            case Kind::Box:
                if (text == "none") return type.box->reset(to), true;
                return ReadValue(*type.element, type.box->make(to), line, text);
            case Kind::List:
                return ReadList(type, to, line, text);
            case Kind::Dict:
                return ReadDict(type, to, line, text);
            case Kind::Other:
                break;
        }
        Report(line, Quote(line.word) + ": a " + type.name + " can't be written in a template");
        return false;
    }

    template <class T>
    bool ReadNumber(void* to, const TextLine& line, std::string_view text) const {
        // std::from_chars stops at the first character that doesn't fit and still succeeds, so the
        // end is checked as well. Otherwise "12px" would be read as 12.
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), *static_cast<T*>(to));
        return (error == std::errc() && end == text.data() + text.size() && !text.empty()) ||
               Expected(line, "a number", text);
    }

    bool ReadWhole(const Type& type, void* to, const TextLine& line, std::string_view text) const {
        int64_t number = 0;
        if (!ReadNumber<int64_t>(&number, line, text)) return false;
        // The range is checked by writing the number and reading it back. An 8-bit member can't
        // give back 300, so the comparison fails and the number is reported.
        WriteInteger(type, to, number);
        return ReadInteger(type, to) == number || Expected(line, std::string("a number that fits ") + type.name, text);
    }

    // Reads an enumeration's value by its name. Flags may be joined: "IOS|Live".
    bool ReadEnum(const Type& type, void* to, const TextLine& line, std::string_view text) const {
        int64_t value = 0;
        // Takes one name per round and joins the values with "or". For "IOS|Live" the first bar is
        // at 3, so "IOS" is looked up first and "Live" in the next round, where no bar is left.
        for (std::string_view left = text;;) {
            const size_t bar = std::min(left.find('|'), left.size());
            const std::optional<int64_t> part = type.ValueOf(left.substr(0, bar));
            if (!part) return Expected(line, std::string("a name of ") + type.name, text);
            value |= *part;
            if (bar == left.size()) break;
            left.remove_prefix(bar + 1);
        }
        WriteInteger(type, to, value);
        return true;
    }

    // Reads a record's members from the lines below. In a list, the first member may follow the dash: "- count 5".
    bool ReadRecord(const Type& type, void* to, const TextLine& above, std::string_view text) {
        if (!text.empty()) {
            if (above.word != "-") return Expected(above, "members in the lines below", text);
            // For "- count 5", the text "count 5" becomes a line of its own with the word "count"
            // and the rest "5". It has no lines below it; those under the dash are the record's
            // further members.
            TextLine first{.number = above.number};
            TextLines::TakeWord(text, first.word);
            first.rest = text;
            ReadMembers(type, to, {first});
        }
        ReadMembers(type, to, above.below);
        // Invalid members have been reported by now, and the record is kept with the members that
        // could be read.
        return true;
    }

    void ReadMembers(const Type& type, void* to, const std::vector<TextLine>& lines) {
        for (const TextLine& line : lines) {
            uint32_t within = 0;
            const Member* member = FindMember(type, line, within);
            if (!member) continue;
            char* owner = static_cast<char*>(to) + within;
            if (member->kind == MemberKind::Field) {
                // Reads straight into the record, so that `found` gets the address of a reference
                // inside the final value. The result isn't needed, because a failure is already
                // reported.
                ReadValue(*member->type, owner + member->offset, line, line.rest);
                continue;
            }
            void* value = recipe->NewValue(*member->type);
            // A property has no address to read into. Its value is read separately and handed to
            // the property's write function with the object that owns it.
            if (ReadValue(*member->type, value, line, line.rest)) member->write(owner, value);
        }
    }

    // Reads a list: "1, 2, 3", or one element in each line below, after a dash.
    bool ReadList(const Type& type, void* to, const TextLine& line, std::string_view text) {
        // "none" and "empty" both give a list without elements, but reset is told which of the two
        // was written.
        type.list->reset(to, text == "none");
        if (text == "none" || text == "empty") return true;
        if (!text.empty()) {
            const std::vector<std::string_view> parts = TextLines::Split(text);
            type.list->reserve(to, parts.size());  // elements must not move, since `found` holds their addresses
            for (std::string_view part : parts)
                if (!ReadValue(*type.element, type.list->append(to), line, part)) return false;
            return true;
        }
        // Reserves for the same reason as above. One line is one element, so the number of lines
        // is enough.
        type.list->reserve(to, line.below.size());
        for (const TextLine& item : line.below) {
            if (item.word != "-") {
                Report(item, "expected a dash before each element of the list");
                return false;
            }
            if (!ReadValue(*type.element, type.list->append(to), item, item.rest)) return false;
        }
        return true;
    }

    bool ReadDict(const Type& type, void* to, const TextLine& line, std::string_view text) {
        type.dict->reset(to, text == "none");
        if (!text.empty())
            return text == "none" || text == "empty" || Expected(line, "entries in the lines below", text);
        for (const TextLine& entry : line.below) {
            void* key = recipe->NewValue(*type.key);
            // The first word of an entry is its key and the rest its value, so a key has to be a
            // single word. A value that needs more room can use the lines below the entry.
            if (!ReadValue(*type.key, key, entry, entry.word)) return false;
            if (!ReadValue(*type.element, type.dict->value(to, key), entry, entry.rest)) return false;
        }
        return true;
    }

    // Reads the path of an object or component in the tree, or of an asset.
    bool ReadReference(const RefType& type, void* to, const TextLine& line, std::string_view text) {
        // The reference is left as it was constructed.
        if (text == "none") return true;
        std::string path;
        if (!TextLines::Unquote(text, path)) return Expected(line, "a closing quote", text);
        // Assets exist already, so the reference is set now. Objects and components are made only
        // when the template is copied, so for them just the target's index is noted in `found`.
        if (type.element && type.element->Is(Asset::type)) {
            Ref<Asset> asset = LoadAsset(path, *type.element);
            if (!asset) return Expected(line, std::string("the path of a ") + type.element->name, text);
            return type.set(to, asset.Get());
        }
        std::string_view className;
        const std::optional<uint32_t> target = FindObject(path, className);
        if (!target) return Expected(line, "the path of an object in this template", text);
        // A class written in the path decides which component is meant; otherwise the reference's
        // own type does. From "Button:2" only "Button" is looked up here.
        const Type* wanted = className.empty() ? type.element : Type::ByName(className.substr(0, className.find(':')));
        // A reference to a Node or a plain Object means the object itself and not one of its
        // components.
        if (className.empty() && (!wanted || wanted == &Node::type || wanted == &Object::type)) {
            found.push_back({to, *target, nullptr});
            return true;
        }
        // Stays 1 if no number follows, or if the text after the colon can't be read as one.
        int number = 1;
        if (const size_t colon = className.find(':'); colon != std::string_view::npos)
            std::from_chars(className.data() + colon + 1, className.data() + className.size(), number);
        const std::optional<uint32_t> component = wanted ? FindComponent(*target, *wanted, number) : std::nullopt;
        // The class in the path can differ from the reference's type, so the component found must
        // also fit that type.
        if (!component ||
            (type.element && !recipe->components[*component - recipe->objects.size()].type->Is(*type.element)))
            return Expected(
                line, "an object with a " + (type.element ? std::string(type.element->name) : std::string(className)),
                text);
        found.push_back({to, *component, nullptr});
        return true;
    }

    // Searches this template's bundle, then the bundles of the templates that include this template.
    Ref<Asset> LoadAsset(std::string_view path, const Type& type) const {
        for (const TemplateText* text = source; text; text = text->GetIncluder())
            if (Ref<Asset> asset = static_cast<const Template::Source&>(text->GetFile()).load(path, type)) return asset;
        return nullptr;
    }

    bool ReadEvents(void* to, const TextLine& line, std::string_view text) {
        if (text == "none" || text == "empty") return true;
        for (std::string_view written : TextLines::Split(text)) {
            std::string plain;
            if (!TextLines::Unquote(written, plain)) return Expected(line, "a closing quote", written);
            // A dot is taken as the sign that a class is written before the operation. One invalid
            // listener makes the whole list fail.
            const bool namesClass = plain.find('.') != std::string::npos;
            if (!(namesClass ? ReadEvent(to, line, plain) : ReadNearestEvent(to, line, plain))) return false;
        }
        return true;
    }

    // Finds the nearest component with the handler `operation`, on this object or a parent.
    bool ReadNearestEvent(void* to, const TextLine& line, std::string_view operation) {
        for (uint32_t at = object;; at = recipe->objects[at].parent) {
            const TemplateRecipe::ObjectPart& part = recipe->objects[at];
            // An object's components are tried in order, before those of its parent, and the first
            // with the handler wins. Inherited handlers count as well.
            for (uint32_t c = part.firstComponent; c < part.firstComponent + part.componentCount; ++c)
                if (const Handler* handler = Messages::Find(*recipe->components[c].type, operation)) {
                    found.push_back({to, uint32_t(recipe->objects.size()) + c, handler});
                    return true;
                }
            if (at == 0) return Expected(line, "an operation of a component on this object or above", operation);
        }
    }

    // Reads "Class.Operation" or "Path:Class.Operation". Without a path, searches this object, and then its parents,
    // for a component of this class.
    bool ReadEvent(void* to, const TextLine& line, std::string_view written) {
        // The last colon separates the path from the class. "../Panel:Menu.Open" gives the path
        // "../Panel", the class "Menu" and the operation "Open".
        const size_t colon = written.rfind(':');
        const std::string_view operation = colon == std::string_view::npos ? written : written.substr(colon + 1);
        // Without a dot this is the full length. The check before Find then keeps substr from
        // starting beyond the end.
        const size_t dot = std::min(operation.find('.'), operation.size());
        const std::string_view className = operation.substr(0, dot);
        const Type* type = Type::ByName(className);
        const Handler* handler =
            type && dot < operation.size() ? Messages::Find(*type, operation.substr(dot + 1)) : nullptr;
        if (!handler) return Expected(line, "Class.Operation with an operation that can be called by name", written);
        std::optional<uint32_t> target;
        if (colon != std::string_view::npos) {
            std::string_view unused;
            // With a path, only the object it names is searched, and not its parents.
            if (std::optional<uint32_t> at = FindObject(written.substr(0, colon), unused))
                target = FindComponent(*at, *type);
        } else {
            for (uint32_t at = object;; at = recipe->objects[at].parent) {
                target = FindComponent(at, *type);
                // The root is searched before the loop ends. Its parent is itself, so without the
                // second condition a missing class would keep the loop running.
                if (target || at == 0) break;
            }
        }
        if (!target) return Expected(line, "an object with a " + std::string(className), written);
        found.push_back({to, *target, handler});
        return true;
    }

    // Finds an object by its path: "Body/Head" below this object, "../Title" beside it, "/Panel" below the template's
    // top object. The path may end with ":Class", or with ":Class:2" for the second component of that class.
    std::optional<uint32_t> FindObject(std::string_view path, std::string_view& className) const {
        if (const size_t colon = path.find(':'); colon != std::string_view::npos) {
            className = path.substr(colon + 1);
            path = path.substr(0, colon);
        }
        uint32_t at = object;
        if (path.starts_with('/')) {
            // Climbs from the component's object to the top of the template that contains the
            // line. At depth 2 this takes two steps.
            for (int up = 0; up < depth; ++up) at = recipe->objects[at].parent;
            path.remove_prefix(1);
        }
        // An empty path ends at once and means the object itself, so ":Class" names a component
        // beside the current one. "../Title" goes to the parent first and then to its child
        // "Title".
        while (!path.empty()) {
            const size_t slash = std::min(path.find('/'), path.size());
            const std::string_view part = path.substr(0, slash);
            path.remove_prefix(std::min(slash + 1, path.size()));
            if (part == ".") continue;
            if (part == "..") {
                // The root is its own parent, so without this check a path could climb past the
                // top unnoticed.
                if (at == 0) return std::nullopt;
                at = recipe->objects[at].parent;
                continue;
            }
            // Children come after their parent in the array, so the search can start right behind
            // it. Comparing the parent's index skips deeper descendants and other branches. Of
            // several children with the same name, the first is found.
            uint32_t child = at + 1;
            while (child < drafts.size() && (recipe->objects[child].parent != at || drafts[child]->name != part))
                ++child;
            if (child == drafts.size()) return std::nullopt;
            at = child;
        }
        return at;
    }

    std::optional<uint32_t> FindComponent(uint32_t at, const Type& wanted, int number = 1) const {
        const TemplateRecipe::ObjectPart& part = recipe->objects[at];
        // Derived classes count as well. `number` goes down with each component that fits, so 2
        // gives the second one.
        for (uint32_t c = part.firstComponent; c < part.firstComponent + part.componentCount; ++c)
            if (recipe->components[c].type->Is(wanted) && --number == 0) return uint32_t(recipe->objects.size()) + c;
        return std::nullopt;
    }

    struct Found {
        const void* place;
        // Objects and components share one range of numbers: values below the object count are
        // objects, and components follow. With 4 objects, component 2 has the number 6.
        uint32_t target;
        // Null for a plain reference, set for a listener of an event list.
        const Handler* handler;
    };
    const TemplateText* source = nullptr;  // the text whose lines are being read
    std::unique_ptr<TemplateRecipe> recipe = std::make_unique<TemplateRecipe>();
    std::vector<const DraftObject*> drafts;  // in the order of the recipe's objects
    uint32_t object = 0;                     // the object whose component is being read
    int depth = 0;                           // paths such as "/Panel" start this many levels above `object`
    std::vector<Found> found;                // the references in the value that is being read
};

Template::Template() = default;
Template::~Template() = default;

// Only parses the text. The included templates are not loaded here but when Link expands the text,
// which is when `find` is used.
Ref<Asset> Template::Make(const AssetFile& file) {
    auto source = std::make_shared<Source>();
    source->path = file.path;
    source->load = file.load;
    source->lines = TextLines::Parse(file.content, [&](int line, const std::string& problem) {
        LogError(file.path + ":" + std::to_string(line) + ": " + problem);
    });
    // `load` is copied into the function, because the function lives as long as the source and may
    // outlast `file`. Assets::Load is the second choice if the template's own `load` finds
    // nothing.
    source->find = [load = file.load](std::string_view path) -> std::shared_ptr<const TemplateFile> {
        Ref<Asset> included = load(path, Template::type);
        if (!included) included = Assets::Load(path, Template::type);
        return included ? static_cast<Template&>(*included).source : nullptr;
    };
    Template* made = new Template;
    made->name = file.name;
    made->source = std::move(source);
    return made;
}

void Template::Link(Asset& made, const AssetFile&) {
    Template& self = static_cast<Template&>(made);
    // A template with parameters has no values for them on its own, so it gets no recipe. It is
    // compiled as part of each template that includes it.
    if (self.IsPart()) return;
    const auto text = TemplateText::Expand(self.source, [](const std::string& problem) { LogError(problem); });
    // The reader keeps pointers into `text`, which therefore has to stay alive during this call.
    self.recipe = TemplateReader().Compile(*text);
}

bool Template::IsPart() const { return source->IsPart(); }

// Makes a template from text in memory, with the same two steps in the same order as for a file.
// Its name also serves as its path in reports.
Ref<Template> Template::Read(std::string name, std::string_view text) {
    const AssetFile file{name, name, std::string(text),
                         [](std::string_view path, const Type& type) { return Assets::Load(path, type); }};
    Ref<Asset> made = Make(file);
    Link(*made, file);
    return static_cast<Template*>(made.Get());
}

Node& Template::Copy(Node* parent, const PrepareCopy& prepare) const {
    return CopyAs(name + "(Clone)", parent, prepare);
}

Node& Template::CopyAs(std::string copyName, Node* parent, const PrepareCopy& prepare) const {
    if (recipe) return recipe->Make(std::move(copyName), parent, prepare);
    LogError(source->path + ": a template with parameters can only be included");
    // The method returns a reference, so it can't answer with null. The caller gets an empty node
    // instead, and `prepare` isn't called.
    return Node::Create(std::move(copyName), parent);
}

bool Template::Has(const Type& componentType) const {
    if (!recipe) return false;
    // Looks at the top object only. It is flattened first, so its components are at the start of
    // the array.
    const auto components = std::span(recipe->components).first(recipe->objects[0].componentCount);
    return std::any_of(components.begin(), components.end(), [&](const auto& c) { return c.type->Is(componentType); });
}
