/*
 * Parses the text forms of vectors, colours, rotations and rectangles, and keeps the table of
 * parsers by type. The parsers here are entered during static initialisation, and Find looks them
 * up later. They share TakeNumber, which eats one number at a time from the front of the text, and
 * they leave the target value unchanged if the text is invalid.
 */
#include "engine/asset/Fields.h"

#include <charconv>

#include "engine/base/HexColor.h"

namespace {

// A static inside a function is created on first use, so other source files can register parsers
// during their own static initialisation, in whatever order that runs.
std::unordered_map<const Type*, FieldForms::Form>& Forms() {
    static std::unordered_map<const Type*, FieldForms::Form> forms;
    return forms;
}

// The text must be used up exactly: "1 2 3" fails for two numbers, as does "1". Numbers read
// before a failure stay in `numbers`, so callers pass a local buffer.
template <int Count>
bool ReadNumbers(std::string_view text, float* numbers) {
    for (int i = 0; i < Count; ++i)
        if (!FieldForms::TakeNumber(text, numbers[i])) return false;
    return text.empty();
}

template <class T>
bool ReadVector(std::string_view text, void* value) {
    T read;
    if (!ReadNumbers<T::length()>(text, &read[0])) return false;
    *static_cast<T*>(value) = read;
    return true;
}

// Reads a colour: "#ff8800", "#ff880080", or four numbers from 0 to 1.
bool ReadColor(std::string_view text, void* value) {
    if (!text.starts_with('#')) return ReadVector<glm::vec4>(text, value);
    const std::optional<Color32> color = ReadHexColor(text.substr(1));
    if (color) *static_cast<Color*>(value) = *color;
    return color.has_value();
}

bool ReadColor32(std::string_view text, void* value) {
    Color color;
    if (!ReadColor(text, &color)) return false;
    *static_cast<Color32*>(value) = color;
    return true;
}

// The angles come in the order x, y, z, but the turn about z applies first, then x, then y. For
// "90 90 0", the direction (0, 0, 1) first turns to (0, -1, 0), which the turn about y leaves as
// it is.
bool ReadTurn(std::string_view text, void* value) {
    glm::vec3 degrees;
    if (!ReadVector<glm::vec3>(text, &degrees)) return false;
    const glm::vec3 angle = glm::radians(degrees);
    *static_cast<glm::quat*>(value) = glm::angleAxis(angle.y, glm::vec3(0, 1, 0)) *
                                      glm::angleAxis(angle.x, glm::vec3(1, 0, 0)) *
                                      glm::angleAxis(angle.z, glm::vec3(0, 0, 1));
    return true;
}

bool ReadRect(std::string_view text, void* value) {
    float parts[4];
    if (!ReadNumbers<4>(text, parts)) return false;
    *static_cast<Rect*>(value) = {parts[0], parts[1], parts[2], parts[3]};
    return true;
}

const bool registered = [] {
    FieldForms::Register(TypeOf<glm::vec2>(), ReadVector<glm::vec2>, "two numbers");
    FieldForms::Register(TypeOf<glm::vec3>(), ReadVector<glm::vec3>, "three numbers");
    FieldForms::Register(TypeOf<glm::vec4>(), ReadColor, "a colour such as #ff8800, or four numbers");
    FieldForms::Register(TypeOf<Color32>(), ReadColor32, "a colour such as #ff8800, or four numbers");
    FieldForms::Register(TypeOf<glm::quat>(), ReadTurn, "three angles in degrees");
    FieldForms::Register(TypeOf<Rect>(), ReadRect, "left, bottom, width and height");
    return true;
}();

}  // namespace

// A second registration for the same type replaces the first.
void FieldForms::Register(const Type& type, Read read, const char* description) {
    Forms()[&type] = {read, description};
}

const FieldForms::Form* FieldForms::Find(const Type& type) {
    auto found = Forms().find(&type);
    return found == Forms().end() ? nullptr : &found->second;
}

bool FieldForms::TakeNumber(std::string_view& text, float& number) {
    // If only spaces are left, find_first_not_of returns npos, and min limits that to the text's
    // length.
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // from_chars also accepts "inf" and "nan", which isfinite turns down.
    if (error != std::errc() || !std::isfinite(number)) return false;
    text.remove_prefix(size_t(end - text.data()));
    // A number must end at a space or at the end: "10 20" gives 10 and leaves " 20", but "10px"
    // fails.
    return text.empty() || text.front() == ' ';
}
