/*
 * Runs the confirmation step before a dye is used. OpenDyeReadyUI keeps the ids of the dye and the
 * target in `dyeing`, then fills the slots and the shared CDDye. While the window shows,
 * OnUpdateUI advances `colors` and passes the next colour through ShowColor to CDDye, which is
 * also the window's context. OnClickDye sends `dyeing` as the request, so it depends on an earlier
 * successful OpenDyeReadyUI.
 */
#include "game/dress/dye/VtUIWindowDyeReady.h"

#include "core/tasks/VtTask.h"
#include "data/indexes/VtUtilColorList.h"
#include "engine/asset/Fields.h"
#include "game/dress/dye/CDDye.h"
#include "game/dress/dye/VtUICustomColorInfo.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "game/items/CDInventory.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "net/VtNetRandom.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowDyeReady, VtUIWindow, FIELD(TargetItem), FIELD(NewItem), FIELD(TargetCustomColor),
         FIELD(NewCustomColor), FIELD(ChangeTime))
HANDLERS(VtUIWindowDyeReady, HANDLER(OnClickDye))

void VtUIWindowDyeReady::OpenDyeReadyUI(const std::shared_ptr<CDInventoryStackItem>& DyeItem,
                                        const std::shared_ptr<CDInventoryUniqItem>& DyeTargetItem, bool isColorA) {
    const CDUser* me = CDUser::Mine();
    if (!me || !DyeItem || !DyeItem->ItemData() || !DyeTargetItem) return;
    // The item is looked up again by its key, so the rest of the function works with the
    // inventory's own record and stops if the item is gone.
    const CDInventory::Unique target = me->Inventory->GetUniqItemByUniqueKey(DyeTargetItem->Item_UniqueKey);
    if (!target) return;
    dyeing = {.dyeItemId = DyeItem->Item_ID, .uniqueKey = target->Item_UniqueKey, .isColorA = isColorA};
    presentColorId = isColorA ? target->SkinColorIdA() : target->SkinColorIdB();
    colors = DyeColorCycle(*DyeItem->ItemData());
    ShowWindow();

    for (const Ref<VtUIBaseItemSlotInfo>& slot : {TargetItem, NewItem})
        if (slot) slot->SetItemSlot(*target);
    VtUtil::SetCustomColor(TargetCustomColor.Get(), target->SkinColorIdA(), target->SkinColorIdB());
    if (NewCustomColor) NewCustomColor->SetCustomColor(colors.Palette());
    CDDye::Get()->SetReadyColorA(VtUtil::GetColorById(target->SkinColorIdA()));
    CDDye::Get()->SetReadyColorB(VtUtil::GetColorById(target->SkinColorIdB()));
    // Must follow the two calls above: ShowColor overwrites the half that is being dyed, and the
    // other half keeps the item's present colour.
    ShowColor(colors.FirstColorId());
}

void VtUIWindowDyeReady::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDDye::Get());
}

void VtUIWindowDyeReady::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (const std::optional<int32_t> colorId = IsShowState() ? colors.Step(ChangeTime) : std::nullopt)
        ShowColor(*colorId);
}

void VtUIWindowDyeReady::ShowColor(int32_t colorId) {
    CDDye& shown = *CDDye::Get();
    // Going through false makes the next line a change of value even when the flag is already
    // true.
    shown.SetIsResultColorChange(false);
    shown.SetIsResultColorChange(true);
    shown.SetDyeColor(VtUtil::GetColorById(colorId));
    dyeing.isColorA ? shown.SetReadyColorA(shown.DyeColor()) : shown.SetReadyColorB(shown.DyeColor());
}

// Picks the new colour, which only the developer mode uses. As on the game server, the colour differs from the present
// one if possible.
int32_t VtUIWindowDyeReady::DrawColor(const DBC_ItemData& dye) const {
    const List<int32_t>& colorIds = dye.DyeColorIdListArray;
    if (colors.Palette()) return colorIds[0];
    std::vector<int32_t> rates(dye.DyeColorRateArray.begin(), dye.DyeColorRateArray.end());
    // Takes the present colour out of the draw. With colours 11, 12, 13, rates 50, 30, 20 and
    // present colour 12, the rates become 50, 0, 20.
    for (size_t i = 0; i < std::min(rates.size(), colorIds.size()); ++i)
        if (colorIds[i] == presentColorId) rates[i] = 0;
    // Nothing is left to draw if the present colour was the only one with a rate, or if the dye
    // has no rates. The first colour is then used, even if it is the present one.
    if (std::ranges::all_of(rates, [](int32_t rate) { return rate <= 0; })) return colorIds[0];
    // The rate list can be longer than the colour list. With four rates and three colours, a drawn
    // index of 3 becomes 2.
    return colorIds[std::min(size_t(VtNetRandom::SelectChance(rates)), colorIds.size() - 1)];
}

void VtUIWindowDyeReady::OnClickDye() {
    const Row<DBC_ItemData> dye = DBC_ItemData::GetData(dyeing.dyeItemId, false);
    // DrawColor reads the first colour without a check, so a dye with an empty list has to stop
    // here.
    if (!IsShowState() || !dye || dye->DyeColorIdListArray.empty()) return;
    dyeing.colorId = DrawColor(*dye);
    VtTask::Request(VtRequest::_DyeItem(dyeing));
    ForceCloseWindow();  // the progress window would otherwise wait for this window's closing animation
}
