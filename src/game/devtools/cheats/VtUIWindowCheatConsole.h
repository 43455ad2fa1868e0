// The developers' console: lines of text, and an input box for cheat commands, which the developer mode carries out.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;
class UIInput;
class VtUIConsoleSlot;
class VtUIListView;
class VtUIListViewItem;

class VtUIWindowCheatConsole final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCheatConsole)

public:
    void OnAwakeUI() override;
    void OnHideBefore() override;

    // Appends a line. UpdateScrollView shows it.
    void AddConsole(const std::string& text) { m_ConsoleList.push_back(text); }
    void UpdateScrollView();
    // Says whether the device has the list of banned words, and how many are known.
    void CheckNGWord();
    void OnButton_CheckNGWord();

    // Send the typed command, or a given one. Only the developer mode takes commands.
    void Input_Cheat();
    void RequestCheatCommand(const std::string& message);
    void ShowResult(const std::string& result);
    void OnToggle_IgnoreInvenCount();

    static constexpr const char* cheatCommandArray[] = {".item", ".level", ".value", ".all", ".log"};
    bool IsIgnoreInvenCount = true;  // added items may exceed the bag's limits

    // Set by the layout; each may be missing.
    Ref<VtUIListView> m_ConsoleUIListView;
    Ref<UIInput> m_Input;
    Ref<Label> m_ResultLabel, m_BuildLabel, m_RevisionLabel, m_TestCharCountLabel;

private:
    void OnItemConsolelotIndexChanged(VtUIListViewItem* item);

    std::vector<Ref<VtUIConsoleSlot>> m_ConslotSlots;
    std::vector<std::string> m_ConsoleList;
};

// Sends a fixed command when its button is clicked.
class VtUICheatHandler final : public Component {
    CLASS_TYPE(VtUICheatHandler)

public:
    void OnClick();

    std::string cheatMessage;
};
