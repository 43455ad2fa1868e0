// Runs the game for tests. While `boxes` has a value, message boxes are recorded and answered at once, but not shown.
#pragma once

#include "data/FakeMessageBoxes.h"
#include "game/GameTest.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "ui/window/VtUIMode.h"

class NotedBoxes final : public FakeMessageBoxes {
public:
    // The names and values of the message boxes so far, such as "Friend_Follow_Success(Nell)".
    std::vector<std::string> told;
    Type_MessageBoxResult answer = Type_MessageBoxResult::OkYes;

private:
    VtUIMessageBox* Show(const ShownBox& box) override {
        std::string values;
        for (const Value& value : box.values) values += (values.empty() ? "(" : ", ") + value.ToString();
        if (!values.empty()) values += ")";
        if (box.source == Source::MessageBox)
            told.push_back(TypeOf<Ref_MessageBox>().NameOf(box.id) + values);
        else
            told.push_back(box.source == Source::Caller ? box.text : "text " + std::to_string(box.id));
        box.receive(nullptr, answer);
        return nullptr;
    }
};

class FriendsGame : public GameTest {
protected:
    // Starts the game, and records the message boxes from then on.
    void StartAndListen() {
        Start();
        boxes.emplace();
    }
    // The message boxes recorded since the last call.
    std::vector<std::string> Told() { return std::exchange(boxes->told, {}); }

    // Two neighbours. Bori follows everybody, and Nell follows only other neighbours.
    const Text bori = GetNeighbours()[0], nell = GetNeighbours()[4];
    std::optional<NotedBoxes> boxes;
};
