#include "game/devtools/log/VtUIWindowConsoleLog.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/devtools/log/Redact.h"

DESCRIBE(VtUIWindowConsoleLog, VtUIWindow, FIELD(LogSlotLayout))
DESCRIBE(VtUILayoutLogSlot, VtUILayoutDrawItem, FIELD(laLog))

void VtUIWindowConsoleLog::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    UpdateLayoutScrollLog(VtDebug::LogDict());
    VtDebug::OnAddConsoleLog.AddOnce({this, &VtUIWindowConsoleLog::AddLog});
}

void VtUIWindowConsoleLog::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    VtDebug::OnAddConsoleLog.Remove({this, &VtUIWindowConsoleLog::AddLog});
    ItemDatas.clear();
    mainLayouGroup = nullptr;
    if (LogSlotLayout) LogSlotLayout->ClearLayout();
}

void VtUIWindowConsoleLog::UpdateLayoutScrollLog(const std::map<int64_t, std::string>& DisplayItems) {
    if (!LogSlotLayout) return;
    ItemDatas.clear();
    mainLayouGroup = LogSlotLayout->BeginLayoutScroll(eVtLayoutDir::Vertical, true);
    VtUILayout::Item last;
    for (const auto& [number, line] : DisplayItems) last = AddLine(line);
    LogSlotLayout->EndLayoutScroll();
    LogSlotLayout->RefreshScrollView(true);
    if (last) LogSlotLayout->FocusLayoutRect(last.get(), eVtLayoutAlign::Bottom, 0);
}

VtUILayout::Item VtUIWindowConsoleLog::AddLine(const std::string& line) {
    ItemDatas.push_back(std::make_shared<VtUILayoutLogSlot::ItemSlotData>(Redact(line)));
    return LogSlotLayout->AttachItem(mainLayouGroup.get(), VtUILayoutLogSlot::type, ItemDatas.back());
}

// Adds a new line at the end, without scrolling.
void VtUIWindowConsoleLog::AddLog(eVtDebug, const std::string& strLog) {
    if (!IsShowWindow() || !LogSlotLayout || !mainLayouGroup) return;
    if (ItemDatas.size() >= MaxLines) return UpdateLayoutScrollLog(VtDebug::LogDict());
    AddLine(strLog);
    LogSlotLayout->RefreshScrollView(true);
}

eVtLayoutSpawnResult VtUILayoutLogSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const ItemSlotData* data = GetDrawData<ItemSlotData>(); data && laLog) laLog->SetText(data->mLog);
    return eVtLayoutSpawnResult::None;
}
