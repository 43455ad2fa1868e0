/*
 * Keeps the console's lines, shows them through a small set of reused row widgets, and sends cheat
 * commands over the network. Typed commands and those of VtUICheatHandler buttons meet in
 * RequestCheatCommand, which records the text and, in developer mode, starts a _CheatCommand task.
 * The answer goes to OnRes_CheatCommand, which updates the player and reports through ShowResult.
 * AddConsole stores a line without showing it, so UpdateScrollView has to follow.
 */
#include "game/devtools/cheats/VtUIWindowCheatConsole.h"

#include "core/files/VtUtilPath.h"
#include "core/settings/Constants.h"
#include "core/settings/VtBuildVersion.h"
#include "core/tasks/VtTask.h"
#include "core/text/VtNGWordMgr.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/device/Files.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIInput.h"
#include "game/characters/VtObjectHandler.h"
#include "game/devtools/log/VtUIConsoleSlot.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "generated/net/localaccount.h"
#include "net/VtNetwork.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowCheatConsole, VtUIWindow, FIELD(m_ConsoleUIListView), FIELD(m_Input), FIELD(m_ResultLabel),
         FIELD(m_BuildLabel), FIELD(m_RevisionLabel), FIELD(m_TestCharCountLabel), FIELD(IsIgnoreInvenCount))
HANDLERS(VtUIWindowCheatConsole, HANDLER(Input_Cheat), HANDLER(OnButton_CheckNGWord),
         HANDLER(OnToggle_IgnoreInvenCount))
DESCRIBE(VtUICheatHandler, Component, FIELD(cheatMessage))
HANDLERS(VtUICheatHandler, HANDLER(OnClick))

namespace {

eCommonResponse OnRes_CheatCommand(Ref_CmdResult result, RES_CHEAT_COMMAND& data) {
    // The window is looked up when the answer arrives, because it may have gone since the request
    // was sent.
    VtUIWindowCheatConsole* console = VtUIMode::WindowCheatConsole();
    const bool isDone = result == Ref_CmdResult::SUCCESS;
    if (CDUser* me = CDUser::Mine(); me && isDone) {
        me->UpdateByCheat(data);
        if (data.cheatCommand == RES_CHEAT_COMMAND::Command::ZoneOpen)
            VtTask::AddTaskAtNext(std::make_shared<VtTask_SettingZoneState>(me->Home->CurrentField(), data));
    }
    // The player's data is already updated at this point, so a successful cheat takes effect even
    // without a console to report it.
    if (!console) return eCommonResponse::PassThrough;
    // The refusal has to be tested before the command: None means that the request succeeded but
    // matched no command, and it says nothing about a refused request.
    if (!isDone)
        console->ShowResult(Format("Refused with {0}", int32_t(result)));
    else if (data.cheatCommand == RES_CHEAT_COMMAND::Command::None)
        console->ShowResult("Nobody understands that.");
    else
        console->ShowResult("Done: " +
                            std::string(TypeOf<RES_CHEAT_COMMAND::Command>().NameOf(int64_t(data.cheatCommand))));
    return eCommonResponse::PassThrough;
}

// The message is taken by value, so that the coroutine owns a copy while it waits. A reference
// could dangle, since Input_Cheat clears the input box right after sending.
Routine _CheatCommand(std::string message, bool ignoresLimits) {
    REQ_CHEAT_COMMAND req;
    req.cheatMessage = message;
    req.IgnoreInventoryMaxCheck = ignoresLimits;
    co_await VtNetwork::Request(req, OnRes_CheatCommand);
}

}  // namespace

void VtUIWindowCheatConsole::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    if (m_ConsoleUIListView) {
        // Children without a VtUIConsoleSlot are skipped and take up no index. The order matters,
        // as OnItemConsolelotIndexChanged uses an item's m_listIndex as the index in this list.
        for (Node* child : m_ConsoleUIListView->GetNode().GetChildren())
            if (VtUIConsoleSlot* slot = child->Get<VtUIConsoleSlot>()) m_ConslotSlots.push_back(slot);
        m_ConsoleUIListView->onListViewItemChanged.Add({this, &VtUIWindowCheatConsole::OnItemConsolelotIndexChanged});
    }
    VtUtil::SetActive(m_BuildLabel.Get(), true);
    VtUtil::SetActive(m_RevisionLabel.Get(), true);
    VtUtil::SetLabelText(m_BuildLabel.Get(), Format("Build Version : {0}", VtBuildVersion::BuildVersion));
    VtUtil::SetLabelText(m_RevisionLabel.Get(), Format("Last Revision : {0}", VtBuildVersion::RevisionNumber));
}

void VtUIWindowCheatConsole::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    VtObjectHandler::InitObjectAll(VtObjectHandler::eDisplay::MyChar);
}

void VtUIWindowCheatConsole::UpdateScrollView() {
    if (!m_ConsoleUIListView) return;
    // The count is set before the scroll position, so that the position applies to the list with
    // its new lines.
    m_ConsoleUIListView->SetRealItemCount(int(m_ConsoleList.size()));
    m_ConsoleUIListView->SetDragAmount(0, 1, false);
}

void VtUIWindowCheatConsole::OnItemConsolelotIndexChanged(VtUIListViewItem* item) {
    const int line = item->realIndex(), place = item->m_listIndex;
    if (place < 0 || place >= int(m_ConslotSlots.size()) || !m_ConslotSlots[size_t(place)]) return;
    VtUIConsoleSlot& slot = *m_ConslotSlots[size_t(place)];
    if (line >= 0 && line < int(m_ConsoleList.size()))
        slot.SetConsoleSlot(m_ConsoleList[size_t(line)]);
    else
        slot.EmptySlot();
}

void VtUIWindowCheatConsole::CheckNGWord() {
    const VtNGWordMgr* words = VtNGWordMgr::Get();
    // This counts the words in memory, while the next step looks for the file on disk, so the two
    // parts of the message can disagree.
    const size_t count = words ? words->GetNGWordList().size() : 0;
    const bool isThere = Files::Exists(VtUtil::pathForDocumentsFile(Constants::FILE_NGWORD));
    AddConsole((isThere ? "NGWord file is Exist. Count : " : "NGWord file is null. Count : ") + std::to_string(count));
}

void VtUIWindowCheatConsole::OnButton_CheckNGWord() {
    CheckNGWord();
    UpdateScrollView();
}

void VtUIWindowCheatConsole::Input_Cheat() {
    if (!m_Input || m_Input->GetValue().empty()) return;
    RequestCheatCommand(m_Input->GetValue());
    m_Input->SetValue("");
}

void VtUIWindowCheatConsole::RequestCheatCommand(const std::string& message) {
    // The command is recorded before anything else, so that it stands above its answer, and also
    // when the command is turned down.
    AddConsole(message);
    if (IsDeveloperMode())
        VtTask::Request(_CheatCommand(message, IsIgnoreInvenCount), VtTask::ALLOW_SAME_NAME);
    else
        ShowResult("Only the developer mode takes cheats.");
    UpdateScrollView();
}

void VtUIWindowCheatConsole::OnToggle_IgnoreInvenCount() {
    // Toggle::current is null when no toggle is reporting a change, and the setting then stays as
    // it is.
    if (Toggle::current) IsIgnoreInvenCount = Toggle::current->GetValue();
}

void VtUIWindowCheatConsole::ShowResult(const std::string& result) {
    VtUtil::SetLabelText(m_ResultLabel.Get(), result);
    AddConsole(result);
    UpdateScrollView();
}

void VtUICheatHandler::OnClick() {
    if (VtUIWindowCheatConsole* console = VtUIMode::WindowCheatConsole()) console->RequestCheatCommand(cheatMessage);
}
