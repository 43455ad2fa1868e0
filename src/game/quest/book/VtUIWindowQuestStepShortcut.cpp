/*
 * Turns a quest step or daily mission into a list of item ids and a set of places that offer them.
 * The three OpenStepShortCut methods pack their source into a Wanted, and Open decides: no place
 * does nothing, one place starts the move at once, and several show the window. The shown texts,
 * numbers and button flags travel through the shared CDQuestStepShortcut, which OnShowAfter sets
 * as the window's context.
 */
#include "game/quest/book/VtUIWindowQuestStepShortcut.h"

#include <bit>

#include "engine/asset/Fields.h"
#include "engine/ui/UIWidget.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/quest/book/CDQuestMain.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "game/quest/book/CDQuestStepShortcut.h"
#include "game/quest/book/VtUIWindowQuestMain.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/data/DBC_StepType.h"
#include "generated/enums/Ref_IconDataType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Type_ShortcutType.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowQuestStepShortcut, VtUIWindow, FIELD(StepIcon), FIELD(Body))

namespace {

// A step type without a row in DBC_StepType gets NONE, so callers needn't check for a missing row.
Type_ShortcutType ShortCutTypeOf(Ref_StepType kind) {
    const Row<DBC_StepType> type = DBC_StepType::GetData(kind, true);
    return type ? type->ShortcutType : Type_ShortcutType::NONE;
}

}  // namespace

void VtUIWindowQuestStepShortcut::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDQuestStepShortcut::Get());
}

void VtUIWindowQuestStepShortcut::OpenStepShortCut(const CDQuestStepInfo& StepInfo, const CDQuestStep& Step) {
    if (const Row<DBC_QuestStepTable> row = StepInfo.StepData())
        Open({row->StepType, StepInfo.KeyItemId(), ShortCutTypeOf(row->StepType), CDQuestMain::Get()->QuestTitle(),
              Step.Desc(), Step.ProgressValue(), Step.ComplateValue()},
             true);
}

// The step's own text fills both title and description here, whereas OpenStepShortCut takes its
// title from CDQuestMain. Passing false also keeps Open from touching the quest book window.
void VtUIWindowQuestStepShortcut::OpenStepShortCut_Retention(const CDQuestStepInfo& StepInfo, const CDQuestStep& Step) {
    if (const Row<DBC_QuestStepTable> row = StepInfo.StepData())
        Open({row->StepType, StepInfo.KeyItemId(), ShortCutTypeOf(row->StepType), Step.Desc(), Step.Desc(),
              Step.ProgressValue(), Step.ComplateValue()},
             false);
}

void VtUIWindowQuestStepShortcut::OpenStepShortCut_Mission(const DBC_DailyMissionInfoTable& mission,
                                                           Type_ShortcutType missionShortCutType, int32_t ProgressValue,
                                                           int32_t CompleteValue) {
    // A mission without a description of its own shows the step's text twice, as title and as
    // description. Its shortcut type comes from the caller and not from DBC_StepType.
    const Text& description = mission.GetMissionDesc();
    Open({mission.StepType, mission.Value1, missionShortCutType, mission.GetStepDesc(),
          description.empty() ? mission.GetStepDesc() : description, ProgressValue, CompleteValue},
         false);
}

void VtUIWindowQuestStepShortcut::Open(const Wanted& wanted, bool isOnQuestPage) {
    // These three fields are set before any return, because they outlive this call: the button
    // handler reads them after the window has opened. A call that finds no place still replaces
    // the earlier values.
    shortCutType = wanted.shortCutType;
    itemIdlist = VtGetItemMgr::GetQuickItemIds(wanted.kind, wanted.value);
    quickMoves = VtGetItemMgr::GetQuestItemQuickMove(itemIdlist, wanted.kind);
    const auto places = uint32_t(quickMoves.places);
    if (places == 0) return;
    // Each place is one bit, so a single set bit means that there is nothing to choose. The window
    // then stays unopened and its context keeps its old values.
    if (std::has_single_bit(places)) {
        VtUIWindowQuestMain* book = isOnQuestPage ? VtUIMode::WindowQuestMain().IfShown() : nullptr;
        if (book) book->OutQuestNpc();
        // An upgrade can start from any lower grade of the wanted item, so itemIdlist can hold several ids.
        const bool takesAll = shortCutType == Type_ShortcutType::UPGRADESHORTCUT;
        // Shortcuts other than an upgrade pass on just the first id, so itemIdlist must not be
        // empty once a place was found.
        VtGetItemMgr::OnClickQuickMove(quickMoves.places, takesAll ? itemIdlist : List<int32_t>{itemIdlist[0]},
                                       quickMoves.InvenFocusItemId);
        return;
    }
    ShowWindow();
    CDQuestStepShortcut& shown = *CDQuestStepShortcut::Get();
    shown.SetQuestTitle(wanted.title);
    shown.SetStepDesc(wanted.description);
    shown.SetProgressValue(wanted.progress);
    shown.SetComplateValue(wanted.target);
    ShowPlaces(wanted.kind);
    // For a sowing step the wanted value is drawn as a farm icon instead of an item icon.
    // ShowPlaces makes the same distinction for its farm buttons.
    const bool isSowing = wanted.kind == Ref_StepType::START_FARMING;
    if (StepIcon) StepIcon->SetItem(wanted.value, isSowing ? Ref_IconDataType::FARM : Ref_IconDataType::ITEM, nullptr);
    EventExecuteUpdateInfo();
}

void VtUIWindowQuestStepShortcut::ShowPlaces(Ref_StepType kind) {
    CDQuestStepShortcut& shown = *CDQuestStepShortcut::Get();
    const bool isSowing = kind == Ref_StepType::START_FARMING;
    shown.SetIsToShop(quickMoves.Has(eQuickMove::Shop));
    // The two farm buttons exclude each other: a sowing step can offer only FarmStart, and other
    // steps only Farm.
    shown.SetIsToFarming(!isSowing && quickMoves.Has(eQuickMove::Farm));
    shown.SetIsFarmStart(isSowing && quickMoves.Has(eQuickMove::FarmStart));
    shown.SetIsToMarket(quickMoves.Has(eQuickMove::Market));
    shown.SetIsToRequestBoard(quickMoves.Has(eQuickMove::Request));
    shown.SetIsToCrafting(quickMoves.Has(eQuickMove::Crafting));
    shown.SetIsToNpcShop(quickMoves.Has(eQuickMove::ShopNpc));
    shown.SetIsToInven(quickMoves.Has(eQuickMove::Inven));
    shown.SetToInvenParent(quickMoves.Has(eQuickMove::InvenParent));
    shown.SetIsToField(quickMoves.Has(eQuickMove::FieldObject));
    shown.SetIsToDressroom(quickMoves.Has(eQuickMove::Dressroom));
    shown.SetIsToLuckyBox(quickMoves.Has(eQuickMove::LuckyBox));

    constexpr int HeightWithoutPlaces = 306, RowHeight = 90, PlacesInRow = 2;
    // Counts the set bits and rounds up to full rows of two buttons. With 3 places, (3 + 2 - 1) /
    // 2 gives 2 rows, so the height is 306 + 2 * 90 = 486.
    const int places = std::popcount(uint32_t(quickMoves.places));
    if (Body) Body->SetHeight(HeightWithoutPlaces + (places + PlacesInRow - 1) / PlacesInRow * RowHeight);
}
