/*
 * Turns an object into an XML document and back, guided at run time by its Type. ToXml hands the
 * document node to Write, and FromXml checks the root element before it calls Read. Both recurse
 * with the Type of each member, list entry or box content, and they switch over the same kinds, so
 * a change to one usually needs its counterpart in the other. Types without an XML form end in an
 * XmlException.
 */
#include "engine/base/XmlRecord.h"

#include <charconv>
#include <pugixml.hpp>

#include "engine/base/Date.h"
#include "engine/base/Members.h"

namespace {

// The name of the XML element for a list entry of this type.
const char* ElementName(const Type& type) {
    switch (type.kind) {
        case Kind::Text:
        case Kind::String:
            return "string";
        case Kind::Bool:
            return "boolean";
        case Kind::Int32:
            return "int";
        case Kind::Int64:
            return "long";
        case Kind::Box:
            // A box adds no element of its own, so an entry is named after what the box holds.
            return ElementName(*type.element);
        case Kind::List:
            return "List";
        default:
            return &type == &TypeOf<Date>() ? "dateTime" : type.name;
    }
}

// Without a precision, to_chars writes the shortest digits that from_chars turns back into the
// same number. An int64_t needs at most 20 characters and a double 24, so 40 suffice.
template <class Number>
std::string Digits(Number number) {
    char text[40];
    return {text, std::to_chars(text, text + sizeof text, number).ptr};
}

// The number must use up the whole text. "12.5" for an integer stops at the point and throws, as
// do an empty text, surrounding spaces and a number out of range.
template <class Number>
Number Parse(const std::string& text, const Type& type) {
    Number number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size())
        throw XmlException("'" + text + "' is no " + type.name);
    return number;
}

// Visits the fields, then the properties that can be set. An Observable's value is visited only as a property.
template <class Visit>
void ForEachStored(const Type& type, void* record, Visit visit) {
    // Through this order, Read calls the setters after it has loaded the fields, so a setter can
    // use them.
    for (MemberKind kind : {MemberKind::Field, MemberKind::Property})
        ForEachMember(type, record, [&](const Member& member, void* owner) {
            if (member.kind == kind && !member.type->observable) visit(member, owner);
        });
}

// Appends nothing for a none Text, an empty box or a none list, so Read later finds no element and
// leaves the member alone. An empty list still gets its element.
void Write(pugi::xml_node parent, const char* name, const Type& type, const void* value) {
    auto add = [&](const std::string& text) { parent.append_child(name).text().set(text.c_str()); };
    switch (type.kind) {
        case Kind::Text:
            if (!static_cast<const Text*>(value)->IsNone()) add(*static_cast<const Text*>(value));
            return;
        case Kind::String:
            return add(*static_cast<const std::string*>(value));
        case Kind::Bool:
            return add(*static_cast<const bool*>(value) ? "true" : "false");
        case Kind::Float:
            return add(Digits(*static_cast<const float*>(value)));
        case Kind::Double:
            return add(Digits(*static_cast<const double*>(value)));
        case Kind::Enum: {
            const int64_t number = ReadInteger(type, value);
            const char* word = type.NameOf(number);
            return add(word ? word : Digits(number));
        }
        case Kind::Box:
            if (const void* inner = type.box->get(value)) Write(parent, name, *type.element, inner);
            return;
        case Kind::List: {
            if (type.list->isNone(value)) return;
            pugi::xml_node list = parent.append_child(name);
            for (size_t i = 0; i < type.list->size(value); ++i)
                Write(list, ElementName(*type.element), *type.element, type.list->at(const_cast<void*>(value), i));
            return;
        }
        case Kind::Record: {
            pugi::xml_node record = parent.append_child(name);
            ForEachStored(type, const_cast<void*>(value), [&](const Member& member, void* owner) {
                if (member.kind == MemberKind::Field) return Write(record, member.name, *member.type, member.In(owner));
                // A property has no address to read from, so its getter fills a temporary.
                Temporary read(*member.type);
                member.read(owner, read.Get());
                Write(record, member.name, *member.type, read.Get());
            });
            return;
        }
        case Kind::Dict:
        case Kind::Other:
            if (&type != &TypeOf<Date>()) throw XmlException(std::string(type.name) + " has no XML form");
            return add(static_cast<const Date*>(value)->Format("yyyy-MM-ddTHH:mm:ss.fffffffZ"));
        default:
            add(Digits(ReadInteger(type, value)));
    }
}

void Read(pugi::xml_node node, const Type& type, void* value) {
    // Joins the node's own text parts, since a comment or a CDATA section can split a text into
    // several nodes.
    std::string text;
    for (pugi::xml_node part : node.children())
        if (part.type() == pugi::node_pcdata || part.type() == pugi::node_cdata) text += part.value();
    switch (type.kind) {
        case Kind::Text:
            *static_cast<Text*>(value) = text;
            return;
        case Kind::String:
            *static_cast<std::string*>(value) = text;
            return;
        case Kind::Bool:
            if (text != "true" && text != "false" && text != "1" && text != "0")
                throw XmlException("'" + text + "' is no flag");
            *static_cast<bool*>(value) = text == "true" || text == "1";
            return;
        case Kind::Float:
            *static_cast<float*>(value) = Parse<float>(text, type);
            return;
        case Kind::Double:
            *static_cast<double*>(value) = Parse<double>(text, type);
            return;
        case Kind::Enum: {
            // Tries the names first and then a number, because Write stores a value without a name
            // as digits.
            auto number = type.ValueOf(text);
            return WriteInteger(type, value, number ? *number : Parse<int64_t>(text, type));
        }
        case Kind::Box:
            // The make function for shared_ptr in Context.h keeps an existing object. Without the
            // reset, the content would be read into an object that other pointers may share.
            type.box->reset(value);
            return Read(node, *type.element, type.box->make(value));
        case Kind::List:
            type.list->reset(value, false);
            for (pugi::xml_node entry : node.children())
                if (entry.type() == pugi::node_element) Read(entry, *type.element, type.list->append(value));
            return;
        case Kind::Record:
            ForEachStored(type, value, [&](const Member& member, void* owner) {
                // The lookup is by name, so the document's order is irrelevant. If a name occurs
                // twice, the first element counts.
                pugi::xml_node found = node.child(member.name);
                if (!found) return;
                if (member.kind == MemberKind::Field) return Read(found, *member.type, member.In(owner));
                // Parsing into a temporary means that the setter isn't called if the parsing
                // throws.
                Temporary read(*member.type);
                Read(found, *member.type, read.Get());
                member.write(owner, read.Get());
            });
            return;
        case Kind::Dict:
        case Kind::Other: {
            if (&type != &TypeOf<Date>()) throw XmlException(std::string(type.name) + " has no XML form");
            auto date = Date::Parse(text);
            if (!date) throw XmlException("'" + text + "' is no date");
            *static_cast<Date*>(value) = *date;
            return;
        }
        default: {
            const int64_t number = Parse<int64_t>(text, type);
            WriteInteger(type, value, number);
            // Reading the number back shows whether the type could hold it: 300 can't come back
            // from an 8-bit integer. The member has already been written when this throws.
            if (ReadInteger(type, value) != number) throw XmlException("'" + text + "' is too large for " + type.name);
        }
    }
}

struct TextWriter final : pugi::xml_writer {
    std::string text;
    void write(const void* data, size_t size) override { text.append(static_cast<const char*>(data), size); }
};

}  // namespace

std::string ToXml(const Type& type, const void* record) {
    pugi::xml_document document;
    // Added explicitly, because the declaration that pugixml writes by itself doesn't name this
    // encoding.
    pugi::xml_node declaration = document.append_child(pugi::node_declaration);
    declaration.append_attribute("version") = "1.0";
    declaration.append_attribute("encoding") = "utf-8";
    Write(document, type.name, type, record);
    TextWriter writer;
    // Writes all empty elements as <a></a>. Otherwise, the text would depend on the version of pugixml.
    document.save(writer, "  ", pugi::format_default | pugi::format_no_empty_element_tags, pugi::encoding_utf8);
    return std::move(writer.text);
}

// Syntax and root name are checked before the record is touched. If Read throws later, the members
// read so far keep their new values, so the caller should discard the record.
void FromXml(const Type& type, void* record, std::string_view text) {
    pugi::xml_document document;
    // By default, pugixml drops text that is only white space. The extra flag keeps it where it is
    // an element's sole content, so a text of one space survives while indentation is still
    // dropped.
    const auto result =
        document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_ws_pcdata_single);
    if (!result) throw XmlException(std::string(result.description()) + " at byte " + std::to_string(result.offset));
    const pugi::xml_node root = document.document_element();
    if (root.name() != std::string_view(type.name))
        throw XmlException(std::string("the document holds <") + root.name() + ">, not " + type.name);
    Read(root, type, record);
}
