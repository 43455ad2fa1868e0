// Loads and saves free-form XML documents.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace pugi {
class xml_document;
}

struct XmlTool {
    // Loads a document. Returns null if the document is missing or malformed. Malformed documents are logged.
    static std::shared_ptr<pugi::xml_document> loadXml(std::span<const uint8_t> data);
    static std::shared_ptr<pugi::xml_document> loadXml(const std::string& fullpath);
    // Replaces the file with the document, in UTF-8 with a BOM. False if writing fails.
    static bool writeXml(const std::string& fullpath, const pugi::xml_document& doc);
};
