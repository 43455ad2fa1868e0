// The base class of fakes for message boxes. While a fake exists, it gets all boxes that the game wants to show.
#pragma once

#include "core/HookOverride.h"
#include "data/text/VtString.h"

class FakeMessageBoxes : public MessageBoxes {
protected:
    enum class Source { MessageBox, GameString, CmdResult, FreeBundleString, Caller };
    struct ShownBox {
        Source source;     // where the box's text comes from: a table, or the caller
        int32_t id;        // the text's id in its table; for Source::Caller, a Type_MessageBoxKind
        std::string text;  // the caller's text, which is added to the table's text if there is one
        ReceiveFun receive;
        Values values;
    };
    virtual VtUIMessageBox* Show(const ShownBox& box) = 0;

    VtUIMessageBox* MsgBox(Ref_MessageBox id, const std::string& add, ReceiveFun receive, Values values) override {
        return Show({Source::MessageBox, int32_t(id), add, receive, values});
    }
    VtUIMessageBox* MsgBox(Ref_GameString id, const std::string& add, ReceiveFun receive, Values values) override {
        return Show({Source::GameString, int32_t(id), add, receive, values});
    }
    VtUIMessageBox* MsgBox(Ref_CmdResult id, const std::string& add, ReceiveFun receive, Values values) override {
        return Show({Source::CmdResult, int32_t(id), add, receive, values});
    }
    VtUIMessageBox* MsgBox(Ref_FreeBundleString id, const std::string& add, ReceiveFun receive,
                           Values values) override {
        return Show({Source::FreeBundleString, int32_t(id), add, receive, values});
    }
    VtUIMessageBox* MsgBox(Type_MessageBoxKind kind, const std::string& text, bool, const std::string&,
                           ReceiveFun receive, Values values) override {
        return Show({Source::Caller, int32_t(kind), text, receive, values});
    }
    Routine _MsgBox(Ref_GameString id, ReceiveFun receive, std::vector<Value> values) override {
        return MsgBox(id, "", receive, values), Routine();
    }
    Routine _MsgBox(Ref_CmdResult id, ReceiveFun receive, std::vector<Value> values) override {
        return MsgBox(id, "", receive, values), Routine();
    }
    Routine _MsgBox(Ref_FreeBundleString id, ReceiveFun receive, std::vector<Value> values) override {
        return MsgBox(id, "", receive, values), Routine();
    }

private:
    HookOverride hook{Hooks::messageBoxes, [this] { return this; }};
};
