// The window with the lines that VtDebug has logged. New lines appear at the end.
#pragma once

#include "core/diagnostics/VtDebug.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIWindow.h"

class VtUIWindowConsoleLog final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowConsoleLog)

public:
    void OnShowAfter() override;
    void OnHideAfter() override;

    void UpdateLayoutScrollLog(const std::map<int64_t, std::string>& DisplayItems);
    void AddLog(eVtDebug debugType, const std::string& strLog);
    const std::vector<std::shared_ptr<VtUILayoutItem::DrawData>>& GetItemDatas() const { return ItemDatas; }

    static constexpr size_t MaxLines = 5000;  // when the window has this many lines, it removes the oldest

    Ref<VtUILayoutScrollView> LogSlotLayout;  // set by the layout

private:
    VtUILayout::Item AddLine(const std::string& line);

    std::vector<std::shared_ptr<VtUILayoutItem::DrawData>> ItemDatas;  // one for each line
    VtUILayout::Group mainLayouGroup;
};

// The cell of one line.
class VtUILayoutLogSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutLogSlot)

public:
    struct ItemSlotData final : VtUILayoutItem::DrawData {
        explicit ItemSlotData(std::string line) : mLog(std::move(line)) {}
        std::string mLog;
    };
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;

    Ref<Label> laLog;
};
