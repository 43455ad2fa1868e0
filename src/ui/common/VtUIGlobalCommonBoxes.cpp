// Opens, finds and closes the message boxes of the common overlay.
#include "core/diagnostics/VtDebug.h"
#include "core/diagnostics/VtUtilCrash.h"
#include "core/scene/VtUtilTemplate.h"
#include "data/text/VtFreeBundleDataManager.h"
#include "engine/asset/ObjectPool.h"
#include "engine/base/Log.h"
#include "generated/data/DBC_CmdResult.h"
#include "generated/data/DBC_FreeBundleString.h"
#include "generated/data/DBC_GameString.h"
#include "generated/data/DBC_MessageBox.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/common/VtUIWindowCommonNotify.h"

namespace {

// Opens the boxes for VtString::MsgBox.
class CommonMessageBoxes final : public MessageBoxes {
public:
    // Without an overlay, for instance while the application quits, no box opens. The caller gets
    // null, and `receive` is never called.
    VtUIMessageBox* MsgBox(Ref_MessageBox id, const std::string& add, ReceiveFun receive, Values values) override {
        VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
        return common ? common->MsgBoxAddString(id, add, receive, values) : nullptr;
    }
    // The added string is dropped here and in the overload for Ref_CmdResult, because the
    // overlay's functions for these ids take none.
    VtUIMessageBox* MsgBox(Ref_GameString id, const std::string&, ReceiveFun receive, Values values) override {
        return Open(id, receive, values);
    }
    VtUIMessageBox* MsgBox(Ref_CmdResult id, const std::string&, ReceiveFun receive, Values values) override {
        return Open(id, receive, values);
    }
    VtUIMessageBox* MsgBox(Ref_FreeBundleString id, const std::string& add, ReceiveFun receive,
                           Values values) override {
        VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
        // The two paths differ. Without an added string, the box is built from the whole row, with
        // its button texts, and a repeat is recognized by the id. With one, MsgBoxAddString passes
        // on the row's kind, text and back button setting, and a repeat is recognized by kind and
        // text.
        if (!common || add.empty()) return Open(id, receive, values);
        return common->MsgBoxAddString(id, add, receive, values);
    }
    VtUIMessageBox* MsgBox(Type_MessageBoxKind kind, const std::string& text, bool ignoreBackButton,
                           const std::string& add, ReceiveFun receive, Values values) override {
        VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
        return common ? common->MsgBox(kind, text, ignoreBackButton, add, receive, values) : nullptr;
    }
    Routine _MsgBox(Ref_GameString id, ReceiveFun receive, std::vector<Value> values) override {
        return Wait(id, std::move(receive), std::move(values));
    }
    Routine _MsgBox(Ref_CmdResult id, ReceiveFun receive, std::vector<Value> values) override {
        return Wait(id, std::move(receive), std::move(values));
    }
    Routine _MsgBox(Ref_FreeBundleString id, ReceiveFun receive, std::vector<Value> values) override {
        return Wait(id, std::move(receive), std::move(values));
    }

private:
    template <class Id>
    static VtUIMessageBox* Open(Id id, const ReceiveFun& receive, Values values) {
        VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
        return common ? common->MsgBox(id, receive, values) : nullptr;
    }
    // Takes `receive` and `values` by value and moves them on, so that the routine owns them and
    // doesn't depend on the caller's variables while it waits. Without an overlay, the result is
    // an empty Routine.
    template <class Id>
    static Routine Wait(Id id, ReceiveFun receive, std::vector<Value> values) {
        VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
        return common ? common->_MsgBox(id, std::move(receive), std::move(values)) : Routine();
    }
} messageBoxes;

// An id without an enumerator name gives its number as text, so a report can still identify it.
template <class Id>
std::string NameOf(Id id) {
    const char* name = TypeOf<Id>().NameOf(int32_t(id));
    return name ? name : std::to_string(int32_t(id));
}

// Whether the text tables can be read. They come with the asset bundles. Texts that are needed earlier have their own
// table.
template <class Id>
bool CanReadTable(const char* idType, Id id) {
    if (VtUtil::CanUseBundles()) return true;
    // The type's name and the id go into the report because the callers then just return null,
    // which looks the same as a box that is open already.
    VtDebug::Crash_Critical_Exception("VtUIGlobalCommon.MsgBox({0}={1}) call before AssetBundleComplete !!!", idType,
                                      NameOf(id));
    return false;
}

// A text's row; null if there is none or the table can't be read.
template <class Table, class Id>
Row<Table> FindRow(Id id) {
    // Turns a DataError into null, so that callers need one check for both a missing row and an
    // unreadable table. Other exceptions pass through.
    try {
        return Table::GetData(id, true);
    } catch (const DataError& error) {
        LogError(std::string("A message box can't be read: ") + error.what());
        return nullptr;
    }
}

// The kind is a separate parameter because its column has a different name in each table:
// MessageBoxKind or MessageBoxType. The values are inserted here, so callers must not give them to
// Open again: a value that itself contains "{0}" would then be formatted a second time.
template <class Row>
VtMessageBoxText TextOf(const Row& row, Type_MessageBoxKind kind, VtString::Values values) {
    return {.kind = kind,
            .text = VtString::GetWithFormat(row.GetName(), values),
            .okYes = row.GetTextOkYes(),
            .no = row.GetTextNo(),
            .cancel = row.GetTextCancel(),
            .ignoreBackButton = row.IgnoreBackButton};
}

}  // namespace

// The object adds no state of its own and looks up the overlay on each call, so the pointer can be
// handed out before the overlay exists.
MessageBoxes* VtUIGlobalCommon::GetMessageBoxes() { return &messageBoxes; }

// `answered` runs whichever button was pressed. On false, no box was opened by this call and
// `answered` will not run, so the caller has to go on by itself.
bool VtUIGlobalCommon::ShowQuitMessage(int number, std::function<void()> answered) {
    const auto receive = [answered](VtUIMessageBox*, Type_MessageBoxResult) { answered(); };
    return VtString::MsgBox(Ref_FreeBundleString::GameClientException, receive, number) != nullptr;
}

// The common end of the MsgBox functions. Null doesn't always mean failure: the kind None shows
// its text in the notify window and has no box to return.
VtUIMessageBox* VtUIGlobalCommon::Open(const VtMessageBoxText& shown, const ReceiveFun& receive, Values values) {
    if (shown.kind == Type_MessageBoxKind::None) {
        auto* notify = m_Global_Notify_Window_Prefab.GetWindow<VtUIWindowCommonNotify>(MyCamera());
        // The added string is appended after formatting, so braces in it stay as they are.
        if (notify) notify->ShowNotify(VtString::GetWithFormat(shown.text, values) + shown.addString);
        return nullptr;
    }
    if (!VtUIMessageBox::HasButtons(shown.kind)) {
        VtDebug::Crash_Critical_Exception("VtUIMessageBox.Type is {0}. Disabled Type.", NameOf(shown.kind));
        return nullptr;
    }
    VtUIMessageBox* box = Spawn_MsgBox();
    if (!box) return nullptr;
    box->Show(shown, receive, values);
    // Until this call the box is not in m_MessageBoxDic, so neither the searches nor the back key
    // reach it while Show runs.
    AddMsgBox(box);
    return box;
}

VtUIMessageBox* VtUIGlobalCommon::MsgBox(Type_MessageBoxKind kind, const std::string& text, bool ignoreBackButton,
                                         const std::string& addString, const ReceiveFun& receive, Values values) {
    // Neither the added string nor the values are passed to this check, so they can't make a call
    // count as a different box.
    if (IsHaveMsgBox(kind, text)) return nullptr;
    return Open({.kind = kind, .text = text, .addString = addString, .ignoreBackButton = ignoreBackButton}, receive,
                values);
}

VtUIMessageBox* VtUIGlobalCommon::MsgBoxAddString(Ref_MessageBox id, const std::string& addString,
                                                  const ReceiveFun& receive, Values values) {
    // The check for an open box comes first, so a repeated call returns before it reads the table
    // or reports anything.
    if (IsHaveMsgBox(id) || !CanReadTable("Ref_MessageBox", id)) return nullptr;
    const Row<DBC_MessageBox> row = FindRow<DBC_MessageBox>(id);
    if (!row) return nullptr;
    VtMessageBoxText shown = TextOf(*row, Type_MessageBoxKind(row->MessageBoxKind), values);
    shown.id = id;
    shown.addString = addString;
    VtUIMessageBox* box = Open(shown, receive);
    // Open also returns null for the kind None, which is normal, and for other kinds without
    // buttons, which it reports itself. What remains for this report is a box that couldn't be
    // spawned.
    if (!box && VtUIMessageBox::HasButtons(shown.kind))
        VtDebug::Crash_Critical_Exception("VtUIGlobalCommon.MsgBox(Ref_MessageBox={0}) MessageBox Spawn Failed !!!",
                                          NameOf(id));
    return box;
}

// The box always has the kind Ok and ignores the back button; the row supplies just the text. A
// repeat is recognized by kind and text, not by the id.
VtUIMessageBox* VtUIGlobalCommon::MsgBox(Ref_GameString id, const ReceiveFun& receive, Values values) {
    if (!CanReadTable("Ref_GameString", id)) return nullptr;
    const Row<DBC_GameString> row = FindRow<DBC_GameString>(id);
    return row ? MsgBox(Type_MessageBoxKind::Ok, row->GetName(), true, {}, receive, values) : nullptr;
}

VtUIMessageBox* VtUIGlobalCommon::MsgBox(Ref_CmdResult id, const ReceiveFun& receive, Values values) {
    if (!CanReadTable("Ref_CmdResult", id)) return nullptr;
    const Row<DBC_CmdResult> row = FindRow<DBC_CmdResult>(id);
    return row ? MsgBox(Type_MessageBoxKind::Ok, row->GetName(), true, {}, receive, values) : nullptr;
}

// There is no CanReadTable check, since these texts must also be available before the asset
// bundles. Null covers a missing row and an unreadable table, so both are reported here.
Row<DBC_FreeBundleString> VtUIGlobalCommon::GetFreeBundleRow(Ref_FreeBundleString id) {
    VtFreeBundleDataManager::Get();  // registers the table
    const Row<DBC_FreeBundleString> row = FindRow<DBC_FreeBundleString>(id);
    if (!row)
        VtDebug::Crash_Critical_Exception(
            "VtUIGlobalCommon.MsgBox(Ref_FreeBundleString={0}) DBC_Ref_FreeBundleString find failed !!!", NameOf(id));
    return row;
}

VtUIMessageBox* VtUIGlobalCommon::MsgBox(Ref_FreeBundleString id, const ReceiveFun& receive, Values values) {
    if (IsHaveMsgBox(id)) return nullptr;
    const Row<DBC_FreeBundleString> row = GetFreeBundleRow(id);
    if (!row) return nullptr;
    VtMessageBoxText shown = TextOf(*row, Type_MessageBoxKind(row->MessageBoxType), values);
    shown.freeBundleId = id;
    VtUIMessageBox* box = Open(shown, receive);
    if (!box && VtUIMessageBox::HasButtons(shown.kind))
        VtDebug::Crash_Critical_Exception(
            "VtUIGlobalCommon.MsgBox(Ref_FreeBundleString={0}) MessageBox Spawn Failed !!!", NameOf(id));
    return box;
}

VtUIMessageBox* VtUIGlobalCommon::MsgBoxAddString(Ref_FreeBundleString id, const std::string& addString,
                                                  const ReceiveFun& receive, Values values) {
    const Row<DBC_FreeBundleString> row = GetFreeBundleRow(id);
    if (!row) return nullptr;
    VtUIMessageBox* box = MsgBox(Type_MessageBoxKind(row->MessageBoxType), row->GetName(), row->IgnoreBackButton,
                                 addString, receive, values);
    // The box was opened from plain text, so it gets its id afterwards. This lets GetMsgBox(id)
    // find it, and MsgBox(id) opens no second one meanwhile.
    if (box) box->SetCurrentFreeBundleString(id);
    return box;
}

// Asks once per frame whether the box is still active. The Ref turns null if the box is destroyed,
// which ends the wait too. `open` is taken by value so that it lives as long as the routine.
Routine VtUIGlobalCommon::WaitForBox(std::function<VtUIMessageBox*()> open) {
    const Ref<VtUIMessageBox> box = open();
    while (box && box->GetNode().IsActive()) co_await NextFrame();
}

// Any result other than OkYes counts as no. The command result is shown as a number. On false, for
// instance because this question is open already, `answer` is never called.
bool VtUIGlobalCommon::AskRetry(Ref_CmdResult cmdResult, std::function<void(bool isYes)> answer) {
    return VtString::MsgBox(
               Ref_MessageBox::Network_Unstable_Retry,
               [answer](VtUIMessageBox*, Type_MessageBoxResult result) {
                   answer(result == Type_MessageBoxResult::OkYes);
               },
               int32_t(cmdResult)) != nullptr;
}

VtUIMessageBox* VtUIGlobalCommon::Spawn_MsgBox() {
    Node* made = m_MessageBoxSpawnPool ? m_MessageBoxSpawnPool->Spawn(m_MessageBox.Get()) : nullptr;
    if (!made) return nullptr;
    if (VtUIMessageBox* box = made->Get<VtUIMessageBox>()) return box;
    VtDebug::Crash_Critical_Exception("VtUIGlobalCommon.Spawn_MsgBox() VtUIMessageBox Component is Null !!!");
    // The copy is of no use without the component, so it goes back to the pool instead of staying
    // spawned.
    m_MessageBoxSpawnPool->Despawn(*made);
    return nullptr;
}

// Read the map through this function before using its boxes: entries of destroyed boxes are
// removed here, so the rest can be dereferenced.
const VtUIGlobalCommon::Boxes& VtUIGlobalCommon::GetMsgBox() {
    std::erase_if(m_MessageBoxDic, [](const auto& entry) { return !entry.second; });  // drops destroyed boxes
    return m_MessageBoxDic;
}

// Searches from back to front and returns the lowest match. `fits` must not open or close boxes,
// because the map is being iterated.
VtUIMessageBox* VtUIGlobalCommon::FindMsgBox(const std::function<bool(const VtUIMessageBox&)>& fits) {
    for (const auto& [depth, box] : GetMsgBox())
        if (fits(*box)) return box.Get();
    return nullptr;
}

VtUIMessageBox* VtUIGlobalCommon::GetMsgBox(Ref_MessageBox id) {
    // Max finds nothing, even if a box holds it as its id.
    if (id == Ref_MessageBox::Max) return nullptr;
    return FindMsgBox([id](const VtUIMessageBox& box) { return box.CurrentMessageBoxID() == id; });
}
VtUIMessageBox* VtUIGlobalCommon::GetMsgBox(Ref_FreeBundleString id) {
    if (id == Ref_FreeBundleString::Max) return nullptr;
    return FindMsgBox([id](const VtUIMessageBox& box) { return box.CurrentFreeBundleString() == id; });
}
bool VtUIGlobalCommon::IsHaveMsgBox(Type_MessageBoxKind kind, const std::string& text) {
    return FindMsgBox([&](const VtUIMessageBox& box) {
        return box.CurrentMessageBoxType() == kind && box.CurrentOutputString() == text;
    });
}
// Compares addresses and never reads through `wanted`, so the pointer may belong to a box that no
// longer exists.
bool VtUIGlobalCommon::IsHaveMsgBox(const VtUIMessageBox* wanted) {
    return wanted && FindMsgBox([wanted](const VtUIMessageBox& box) { return &box == wanted; });
}

void VtUIGlobalCommon::AddMsgBox(VtUIMessageBox* box) {
    if (!box) return;
    const Boxes& boxes = GetMsgBox();
    // With a first depth of 100, the first box asks for 100. If the highest open box is at 102,
    // the next asks for 103, even if 101 has become free.
    const int32_t above = boxes.empty() ? m_MessageBoxPanelDepth : boxes.rbegin()->first + 1;
    // SetParent returns the depth that serves as the key. It must match the box's KeyDepth(), by
    // which RemoveMsgBox finds the entry.
    const int32_t key = box->SetParent(this, std::max(above, m_MessageBoxPanelDepth));
    m_MessageBoxDic[key] = box;
}

bool VtUIGlobalCommon::RemoveMsgBox(VtUIMessageBox* box) {
    const auto found = box ? m_MessageBoxDic.find(box->KeyDepth()) : m_MessageBoxDic.end();
    // Another box may be stored at this depth by now, so the entry must hold this very box.
    // Otherwise removing a box twice could close a different one.
    if (found == m_MessageBoxDic.end() || !(found->second == box)) return false;
    // The entry goes before the box returns to the pool, so a pooled box is never listed as open,
    // and a second call returns false.
    m_MessageBoxDic.erase(found);
    if (m_MessageBoxSpawnPool) m_MessageBoxSpawnPool->Despawn(box->GetNode());
    return true;
}

bool VtUIGlobalCommon::ExecuteBackButton() {
    // Works on a copy, because a box that handles the key may close and so change m_MessageBoxDic
    // during the loop. With boxes at 100, 101 and 102, the one at 102 is asked first, and the
    // first to return true ends the search. Without boxes the result is false.
    const Boxes boxes = GetMsgBox();
    // A box that is already closing returns false, so that the box below it gets the back key.
    return std::any_of(boxes.rbegin(), boxes.rend(),
                       [](const auto& entry) { return entry.second->ExecuteBackButton(); });
}
