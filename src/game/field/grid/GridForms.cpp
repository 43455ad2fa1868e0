// Reads tiles, rectangles, areas and conditions from a field's .template file. Each of them is written on one line.
#include <charconv>

#include "engine/asset/Fields.h"
#include "game/field/grid/VtFieldTileMgr.h"

namespace {

// Cuts the first word off the text, with the separators after it: "Floor 0 0 7 5" gives "Floor"
// and leaves "0 0 7 5". If no separator is left, the whole text is the word and the text becomes
// empty.
std::string_view Take(std::string_view& text, char separator = ' ') {
    const std::string_view word = text.substr(0, text.find(separator));
    text.remove_prefix(std::min(text.find_first_not_of(separator, word.size()), text.size()));
    return word;
}

bool TakeNumber(std::string_view& text, int32_t& number) {
    const std::string_view word = Take(text);
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // The number must fill the whole word, so "7x" fails, as do an empty word and a number too
    // large for 32 bits.
    return error == std::errc() && end == word.data() + word.size();
}

bool TakeTile(std::string_view& text, TileCoord& tile) { return TakeNumber(text, tile.x) && TakeNumber(text, tile.y); }

// Reads the name of an enum value from the text, or several names joined by '|'.
template <class Enum>
bool TakeEnum(std::string_view& text, Enum& value) {
    std::string_view names = Take(text);
    int64_t bits = 0;
    // The loop runs at least once, so an empty word is looked up too instead of passing as zero.
    // `value` is set only after all names are known.
    do {
        const std::optional<int64_t> bit = TypeOf<Enum>().ValueOf(Take(names, '|'));
        if (!bit) return false;
        bits |= *bit;
    } while (!names.empty());
    value = Enum(bits);
    return true;
}

bool ReadTile(std::string_view text, void* value) {
    // Text left over after the last number makes the form invalid. ReadRect has the same rule.
    return TakeTile(text, *static_cast<TileCoord*>(value)) && text.empty();
}

bool ReadRect(std::string_view text, void* value) {
    VtTileRect& rect = *static_cast<VtTileRect*>(value);
    return TakeTile(text, rect.Start) && TakeTile(text, rect.End) && text.empty();
}

bool ReadArea(std::string_view text, void* value) {
    eVtFieldAreaKind kind{};
    VtTileRect rect;
    // ReadRect takes what remains after the kind and checks that nothing follows. The area itself
    // isn't touched unless both parts were read.
    if (!TakeEnum(text, kind) || !ReadRect(text, &rect)) return false;
    static_cast<VtFieldAreaInfo*>(value)->Init(kind, rect.Start, rect.End);
    return true;
}

bool ReadCondition(std::string_view text, void* value) {
    List<VtFieldConditionZoneState>& states = static_cast<VtFieldConditionData*>(value)->ZoneStateList;
    states.clear();
    // Reads pairs until the text ends, so "2 Closed 3 Build" gives two states. Empty text fails at
    // the first number. After a failure, the list still holds the pairs read so far and the
    // unfinished one.
    do {
        VtFieldConditionZoneState& state = states.emplace_back();
        if (!TakeNumber(text, state.ZoneID) || !TakeEnum(text, state.ZoneState)) return false;
    } while (!text.empty());
    return true;
}

// The constant exists so that its initializer runs the registrations at program start.
const bool registered = [] {
    FieldForms::Register(TypeOf<TileCoord>(), ReadTile, "a tile: two whole numbers");
    FieldForms::Register(TypeOf<VtTileRect>(), ReadRect, "two tiles: four whole numbers");
    FieldForms::Register(TypeOf<VtFieldAreaInfo>(), ReadArea, "a kind of area and two tiles, such as Floor 0 0 7 5");
    FieldForms::Register(TypeOf<VtFieldConditionData>(), ReadCondition,
                         "a zone and its states, such as 2 Closed|Build");
    return true;
}();

}  // namespace
