// Tells a test that the game has reached an operation whose body is still NotBuilt(). Once that operation is built it
// is no longer reported, and the test should look at its real effect instead.
#pragma once

#include <map>

#include "engine/scene/Callback.h"
#include "game/NotBuilt.h"

class NotBuiltWatch {
public:
    NotBuiltWatch() { OnNotBuilt().Add(listener); }
    NotBuiltWatch(const NotBuiltWatch&) = delete;
    ~NotBuiltWatch() { OnNotBuilt().Remove(listener); }

    // Runs the action whenever an operation such as "CDQuest::SetQuestInfo" is reached.
    void On(const std::string& name, std::function<void()> action) { actions[name] = std::move(action); }
    // Adds the tag and a space to a text each time.
    void Note(const std::string& name, const std::string& tag, std::string& text) {
        On(name, [tag, &text] { text += tag + " "; });
    }
    // How often it was reached since this was last asked.
    int Take(const std::string& name) { return std::exchange(counts[name], 0); }

private:
    std::map<std::string, std::function<void()>> actions;
    std::map<std::string, int> counts;
    const Callback<std::string_view> listener = [this](std::string_view reached) {
        const std::string name(reached);
        ++counts[name];
        if (const auto found = actions.find(name); found != actions.end()) found->second();
    };
};
