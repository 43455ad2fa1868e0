/*
 * Converts between XML text and pugixml documents. Both loaders pass their bytes to Parse, which
 * returns a shared document or logs the error and returns null. Saving collects the whole text in
 * memory first, so that Files::Write gets it in one call.
 */
#include "core/files/XmlTool.h"

#include <pugixml.hpp>

#include "engine/base/Log.h"
#include "engine/device/Files.h"

namespace {

std::shared_ptr<pugi::xml_document> Parse(const void* data, size_t size, const std::string& place) {
    auto document = std::make_shared<pugi::xml_document>();
    // load_buffer copies the data, so the caller's buffer may be freed while the document lives
    // on.
    pugi::xml_parse_result result = document->load_buffer(data, size);
    if (result) return document;
    LogError("Error Loading " + place + result.description() + " at byte " + std::to_string(result.offset));
    return nullptr;
}

struct TextWriter final : pugi::xml_writer {
    std::string text;
    void write(const void* data, size_t size) override { text.append(static_cast<const char*>(data), size); }
};

}  // namespace

std::shared_ptr<pugi::xml_document> XmlTool::loadXml(std::span<const uint8_t> data) {
    // Empty data gives null without a log entry.
    return data.empty() ? nullptr : Parse(data.data(), data.size(), "");
}

std::shared_ptr<pugi::xml_document> XmlTool::loadXml(const std::string& fullpath) {
    std::string content;
    if (Files::Read(fullpath, content) != FileResult::Done) return nullptr;
    auto document = Parse(content.data(), content.size(), fullpath + ":\n");
    if (document) LogInfo(fullpath + "loaded!");
    return document;
}

bool XmlTool::writeXml(const std::string& fullpath, const pugi::xml_document& doc) {
    TextWriter writer;
    // pugixml calls write once per chunk, so TextWriter has to append.
    doc.save(writer, "  ", pugi::format_default | pugi::format_write_bom, pugi::encoding_utf8);
    return Files::Write(fullpath, writer.text) == FileResult::Done;
}
