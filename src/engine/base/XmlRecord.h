// Records as XML documents, the form of most files on the device: a root named after the record and one
// element for each field and each property that can be set. Lists hold one element for each entry, named
// after its type. Records with dictionaries are stored as JSON text instead.
//
// Reading takes the elements in any order, passes over those it doesn't know, and leaves members that the
// document lacks as the constructor made them. Nothing outside the document is ever fetched.
#pragma once

#include <stdexcept>

#include "engine/base/Type.h"

// A document that is broken or is of another record, or a record that has no such form.
class XmlException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

std::string ToXml(const Type& type, const void* record);
template <class T>
std::string ToXml(const T& record) {
    return ToXml(TypeOf<T>(), &record);
}

// Reads into a newly made record.
void FromXml(const Type& type, void* record, std::string_view document);
template <class T>
T FromXml(std::string_view document) {
    T record;
    FromXml(TypeOf<T>(), &record, document);
    return record;
}
