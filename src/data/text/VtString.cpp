/*
 * Looks up texts by id and fills their placeholders. NameOf() turns a missing or unreadable row
 * into Text(), and GetWithFormat() passes such a text through untouched. A text whose placeholders
 * can't be filled becomes "", so callers get a Text in these cases and no exception.
 */
#include "data/text/VtString.h"

#include "core/Hooks.h"
#include "data/text/VtFreeBundleDataManager.h"
#include "data/text/VtStringFormat.h"
#include "engine/base/Log.h"
#include "generated/data/DBC_CmdResult.h"
#include "generated/data/DBC_FreeBundleString.h"
#include "generated/data/DBC_GameString.h"
#include "generated/data/DBC_MessageBox.h"
#include "generated/data/DBC_UIString.h"

namespace {

// Calls find() to look up a row, and returns the row's text. If the row is missing or can't be read, returns Text().
template <class Find>
Text NameOf(const Find& find) {
    // find() runs inside the block too, so a DataError from the table lookup is caught as well as
    // one from GetName().
    try {
        const auto row = find();
        return row ? row->GetName() : Text();
    } catch (const DataError& error) {
        LogError(std::string("A text can't be read: ") + error.what());
        return {};
    }
}

}  // namespace

MessageBoxes* MessageBoxes::Get() { return Hooks::messageBoxes(); }

Text VtString::Get(Ref_UIString id) {
    return NameOf([&] { return DBC_UIString::GetData(id, true); });
}
Text VtString::GetFilled(Ref_MessageBox id, Values values) {
    return GetWithFormat(NameOf([&] { return DBC_MessageBox::GetData(id, true); }), values);
}
Text VtString::GetFilled(Ref_GameString id, Values values) {
    return GetWithFormat(NameOf([&] { return DBC_GameString::GetData(id, true); }), values);
}
Text VtString::GetFilled(Ref_CmdResult id, Values values) {
    return GetWithFormat(NameOf([&] { return DBC_CmdResult::GetData(id, true); }), values);
}
Text VtString::GetFilled(Ref_FreeBundleString id, Values values) {
    return GetWithFormat(NameOf([&] { return VtFreeBundleDataManager::GetStringData(id); }), values);
}

Text VtString::GetWithFormat(const Text& text, Values values) {
    if (values.empty() || text.IsNone()) return text;
    try {
        const VtStringFormat* formatter = VtStringFormat::Get();
        // Until the tables can be read there is no formatter. Plain placeholders are filled even
        // then, which the start-up texts need.
        if (!formatter) return FormatValues(text, values);
        return FormatValues(text, values, [&](std::string_view format, const Value& value) {
            return formatter->Format(format, value);
        });
    } catch (const std::exception&) {
        return "";  // an empty text is better than unfilled placeholders
    }
}

Text VtString::GetWithFormat(const Text& text) {
    // Six empty strings stand in for the values 0 to 5, so "Hi {2}!" becomes "Hi !". The vector is
    // static because Values is a span that merely points to it.
    static const std::vector<Value> nothing(6, Value(""));
    return GetWithFormat(text, Values(nothing));
}

std::string VtString::GetAppendsString(std::span<const Text> texts) {
    std::string joined;
    for (const Text& text : texts) joined += text;
    return joined;
}
