// Converts records to XML documents and back. Most files on the device have this form. The root element is named after
// the record's type and contains an element for each field and each property that can be set. A list contains an
// element for each entry, named after the entry's type. Records with dictionaries are stored as JSON text instead.
//
// Reading accepts any element order, skips unknown elements and leaves missing members at their defaults. External
// entities are never fetched.
#pragma once

#include <stdexcept>

#include "engine/base/Type.h"

// Thrown if a document is malformed or contains another record type, or if a record can't be stored as XML.
class XmlException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

std::string ToXml(const Type& type, const void* record);
template <class T>
std::string ToXml(const T& record) {
    return ToXml(TypeOf<T>(), &record);
}

// Reads a document into `record`. Members without an element stay unchanged, so pass a new record.
void FromXml(const Type& type, void* record, std::string_view document);
template <class T>
T FromXml(std::string_view document) {
    T record;
    FromXml(TypeOf<T>(), &record, document);
    return record;
}
