// The running game with a record of what the player is told. Each question is answered at once.
#pragma once

#include "data/FakeMessageBoxes.h"
#include "game/GameTest.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "standin/game/Friends.h"
#include "standin/game/Neighbours.h"
#include "ui/window/VtUIMode.h"

class NotedBoxes final : public FakeMessageBoxes {
public:
    // The names of the texts with their values, such as "Friend_Follow_Success(Nell)".
    std::vector<std::string> told;
    Type_MessageBoxResult answer = Type_MessageBoxResult::OkYes;

private:
    VtUIMessageBox* Note(std::string text, const ReceiveFun& receive = {}) {
        told.push_back(std::move(text));
        receive(nullptr, answer);
        return nullptr;
    }
    VtUIMessageBox* MsgBox(Ref_MessageBox id, const std::string&, ReceiveFun receive, Values values) override {
        std::string text;
        for (const Value& value : values) text += (text.empty() ? "(" : ", ") + value.ToString();
        return Note(std::string(TypeOf<Ref_MessageBox>().NameOf(int(id))) + text + (text.empty() ? "" : ")"), receive);
    }
    VtUIMessageBox* MsgBox(Ref_GameString, const std::string&, ReceiveFun, Values) override { return Note("text"); }
    VtUIMessageBox* MsgBox(Ref_CmdResult code, const std::string&, ReceiveFun, Values) override {
        return Note("result " + std::to_string(int(code)));
    }
    VtUIMessageBox* MsgBox(Ref_FreeBundleString, const std::string&, ReceiveFun, Values) override {
        return Note("early text");
    }
    VtUIMessageBox* MsgBox(Type_MessageBoxKind, const std::string& text, bool, const std::string&, ReceiveFun,
                           Values) override {
        return Note(text);
    }
    Routine _MsgBox(Ref_GameString, ReceiveFun, std::vector<Value>) override { return {}; }
    Routine _MsgBox(Ref_CmdResult, ReceiveFun, std::vector<Value>) override { return {}; }
    Routine _MsgBox(Ref_FreeBundleString, ReceiveFun, std::vector<Value>) override { return {}; }
};

class FriendsGame : public GameTest {
protected:
    // The game has started, and from now on boxes are only noted.
    void StartAndListen() {
        Start();
        boxes.emplace();
    }
    std::vector<std::string> Told() { return std::exchange(boxes->told, {}); }

    // Two neighbours: the first follows everybody, the other nobody but neighbours.
    const Text bori = GetNeighbours()[0], nell = GetNeighbours()[4];
    std::optional<NotedBoxes> boxes;
};
