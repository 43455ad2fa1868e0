// Every text that players read, by its id. Each kind of id has its own table. The caller's values fill the
// placeholders:
//
//     label->SetText(VtString::Get(Ref_GameString::Time_Minute_Ago, 5));
//     VtString::MsgBox(Ref_MessageBox::NotEnough_Gold, VtUtil::_MoveStore);
#pragma once

#include "engine/base/Value.h"
#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"
#include "generated/enums/Type_MessageBoxKind.h"

class VtUIMessageBox;
enum class Ref_CmdResult : int32_t;
enum class Ref_FreeBundleString : int32_t;
enum class Ref_GameString : int32_t;
enum class Ref_MessageBox : int32_t;
enum class Ref_UIString : int32_t;
enum class Type_MessageBoxResult : int32_t;

// Opens message boxes. A box shows a text from a table or from the caller, with an optional suffix. Each call returns
// the new box. The result is null for a toast, for a box that is already open, and if no box can be shown now.
class MessageBoxes {
public:
    static MessageBoxes* Get();  // null in a program without windows
    using Values = std::span<const Value>;
    using ReceiveFun = Callback<VtUIMessageBox*, Type_MessageBoxResult>;
    virtual VtUIMessageBox* MsgBox(Ref_MessageBox id, const std::string& add, ReceiveFun receive, Values values) = 0;
    virtual VtUIMessageBox* MsgBox(Ref_GameString id, const std::string& add, ReceiveFun receive, Values values) = 0;
    virtual VtUIMessageBox* MsgBox(Ref_CmdResult id, const std::string& add, ReceiveFun receive, Values values) = 0;
    virtual VtUIMessageBox* MsgBox(Ref_FreeBundleString id, const std::string& add, ReceiveFun receive,
                                   Values values) = 0;
    virtual VtUIMessageBox* MsgBox(Type_MessageBoxKind kind, const std::string& text, bool ignoreBackButton,
                                   const std::string& add, ReceiveFun receive, Values values) = 0;
    // Routines that show a message box. Each routine ends when its box has closed.
    virtual Routine _MsgBox(Ref_GameString id, ReceiveFun receive, std::vector<Value> values) = 0;
    virtual Routine _MsgBox(Ref_CmdResult id, ReceiveFun receive, std::vector<Value> values) = 0;
    virtual Routine _MsgBox(Ref_FreeBundleString id, ReceiveFun receive, std::vector<Value> values) = 0;
};

class VtString {
public:
    using Values = MessageBoxes::Values;
    using ReceiveFun = MessageBoxes::ReceiveFun;

    // A text with its placeholders filled. IsNone() if the id has no row, "" if the values don't fit the placeholders.
    template <class Id, class... Inserted>
        requires std::is_enum_v<Id>
    static Text Get(Id stringID, const Inserted&... values) {
        return GetFilled(stringID, Pack(values...));
    }
    // UI strings are returned unformatted.
    static Text Get(Ref_UIString stringID);
    static Text GetFilled(Ref_MessageBox stringID, Values values);
    static Text GetFilled(Ref_GameString stringID, Values values);
    static Text GetFilled(Ref_CmdResult stringID, Values values);
    static Text GetFilled(Ref_FreeBundleString stringID, Values values);

    // Fills a text's placeholders. Without values, returns the text unchanged.
    static Text GetWithFormat(const Text& text, Values values);
    template <class First, class... Inserted>
        requires(!std::is_convertible_v<const First&, Values>)
    static Text GetWithFormat(const Text& text, const First& first, const Inserted&... values) {
        return GetWithFormat(text, Pack(first, values...));
    }
    // Removes the placeholders 0 to 5, but replaces {0:_NICK} with the player's nickname.
    static Text GetWithFormat(const Text& text);
    static std::string GetAppendsString(std::span<const Text> texts);

    // Shortcuts for message boxes. They return null or false if no box is opened.

    template <class Id, class... Inserted>
        requires std::is_enum_v<Id>
    static VtUIMessageBox* MsgBox(Id stringID, const ReceiveFun& receive = {}, const Inserted&... values) {
        MessageBoxes* boxes = MessageBoxes::Get();
        return boxes ? boxes->MsgBox(stringID, {}, receive, Pack(values...)) : nullptr;
    }
    template <class Id, class... Inserted>
        requires std::is_same_v<Id, Ref_MessageBox> || std::is_same_v<Id, Ref_FreeBundleString>
    static VtUIMessageBox* MsgBoxAddString(Id stringID, const std::string& addString, const ReceiveFun& receive = {},
                                           const Inserted&... values) {
        MessageBoxes* boxes = MessageBoxes::Get();
        return boxes ? boxes->MsgBox(stringID, addString, receive, Pack(values...)) : nullptr;
    }
    template <class Id, class... Inserted>
        requires std::is_enum_v<Id>
    static Routine _MsgBox(Id stringID, const ReceiveFun& receive = {}, const Inserted&... values) {
        const auto packed = Pack(values...);
        MessageBoxes* boxes = MessageBoxes::Get();
        return boxes ? boxes->_MsgBox(stringID, receive, {packed.begin(), packed.end()}) : Routine();
    }
    template <class... Inserted>
    static bool MsgBoxOk(const std::string& text, const ReceiveFun& receive = {}, const Inserted&... values) {
        return ShowText(Type_MessageBoxKind::Ok, text, receive, Pack(values...));
    }
    template <class... Inserted>
    static bool MsgBoxOkCancel(const std::string& text, const ReceiveFun& receive = {}, const Inserted&... values) {
        return ShowText(Type_MessageBoxKind::OkCancel, text, receive, Pack(values...));
    }
    // Shows a toast. Returns false, since no message box is opened.
    template <class... Inserted>
    static bool Notice(const std::string& text, const Inserted&... values) {
        return ShowText(Type_MessageBoxKind::None, text, {}, Pack(values...));
    }

private:
    template <class... Inserted>
    static std::array<Value, sizeof...(Inserted)> Pack(const Inserted&... values) {
        return {MakeValue(values)...};
    }
    template <class T>
    static Value MakeValue(const T& value) {
        if constexpr (std::is_convertible_v<const T&, Value> && !std::is_enum_v<T>)
            return Value(value);
        else
            return Value::Of(value);
    }
    static bool ShowText(Type_MessageBoxKind kind, const std::string& text, const ReceiveFun& receive, Values values) {
        MessageBoxes* boxes = MessageBoxes::Get();
        return boxes && boxes->MsgBox(kind, text, true, {}, receive, values);
    }
};
