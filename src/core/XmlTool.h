// XML documents that aren't the form of a record.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace pugi {
class xml_document;
}

struct XmlTool {
    // The document; null when there is none or, with a line in the log, when it is broken.
    static std::shared_ptr<pugi::xml_document> loadXml(std::span<const uint8_t> data);
    static std::shared_ptr<pugi::xml_document> loadXml(const std::string& fullpath);
    // Replaces the file with the document, in UTF-8 with its mark. False when the device doesn't take it.
    static bool writeXml(const std::string& fullpath, const pugi::xml_document& doc);
};
