// Records as XML documents, the form of most files on the device: a root named after the record and one
// element for each field and each property that can be set. Lists hold one element for each entry, named
// after its type. Records with dictionaries are stored as JSON text instead.
//
// Reading accepts any element order, skips unknown elements and leaves missing members at their defaults. External
// entities are never fetched.
#pragma once

#include <stdexcept>

#include "engine/base/Type.h"

// A malformed document, one of another record type, or a record that cannot be stored as XML.
class XmlException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

std::string ToXml(const Type& type, const void* record);
template <class T>
std::string ToXml(const T& record) {
    return ToXml(TypeOf<T>(), &record);
}

// Reads into a default-constructed record.
void FromXml(const Type& type, void* record, std::string_view document);
template <class T>
T FromXml(std::string_view document) {
    T record;
    FromXml(TypeOf<T>(), &record, document);
    return record;
}
