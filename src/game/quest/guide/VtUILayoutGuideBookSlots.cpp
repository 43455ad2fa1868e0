/*
 * Draws the cells for villagers and for collections in the book's lists, and decides what a tap on
 * them opens. Both kinds read a shared CDGuideBookData page from their draw data. A tap passes on
 * only an id, and the detail window looks the page up again in the main window's lists.
 */
#include "game/quest/guide/VtUILayoutGuideBookSlots.h"

#include "core/math/VtUtilColor.h"
#include "core/state/VtNetworkState.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/quest/guide/VtUIBookPeriod.h"
#include "game/quest/guide/VtUIWindowGuideBookDetail.h"
#include "game/quest/guide/VtUIWindowGuideBookLockInfo.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/data/DBC_BookData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/layout/VtUILayout.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutGuideBookNPCSlot, VtUILayoutDrawItem, FIELD(Portrait), FIELD(TagSprite), FIELD(NameLabel),
         FIELD(LevelLabel), FIELD(TagLabel), FIELD(LevelGroup), FIELD(LevelBar), FIELD(Period))
DESCRIBE(VtUILayoutGuideBookCollectionSlot, VtUILayoutDrawItem, FIELD(ItemIcon), FIELD(TagSprite), FIELD(NameLabel),
         FIELD(AmountLabel), FIELD(TagLabel), FIELD(Gauge), FIELD(CompleteMark), FIELD(Period))

using namespace VtUtil;

eVtLayoutSpawnResult VtUILayoutGuideBookNPCSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const CDGuideBookData& page = *GetDrawData<GuideBookPageData>()->page;
    const Row<DBC_NpcData> npc = DBC_NpcData::GetData(page.NpcId, true);
    if (!npc) return eVtLayoutSpawnResult::None;
    // The name of the picture depends on whether the villager has been met: an NpcObjName of "abc"
    // gives "abc_open" or "abc_lock". The real name is held back in the same way.
    SetSpriteName(Portrait.Get(), npc->NpcObjName + (page.hasNPC ? "_open" : "_lock"));
    SetLabelText(NameLabel.Get(), page.hasNPC ? npc->GetNpcName() : VtString::Get(Ref_UIString::Title_Book_NPC_Lock));
    SetActive(LevelGroup.Get(), page.hasNPC && npc->IsGFTable);
    SetLabelText(LevelLabel.Get(), std::to_string(page.GF_Level));
    LevelBar->SetValue(page.GetGFProgress());
    // The deadline matters only until the player has met the villager. After that, SetEnd gets no
    // date and hides the period.
    Period->SetEnd(page.hasNPC ? std::nullopt : page.endDate);
    SetShopTagInfo(page.BookData()->IconTag, TagSprite.Get(), TagLabel.Get(), 0, nullptr, nullptr);
    return eVtLayoutSpawnResult::None;
}

// The order of the tests matters. A villager already met opens their page even if the period is
// over. Otherwise a passed deadline gives a message, and only a villager who can still be met
// leads to the lock window. A deadline equal to the current time counts as passed, as it does in
// VtUIBookPeriod.
void VtUILayoutGuideBookNPCSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    const CDGuideBookData& page = *GetDrawData<GuideBookPageData>()->page;
    if (page.hasNPC) {
        if (VtUIWindowGuideBookDetail* window = VtUIMode::WindowGuideBookDetail()) window->SetData(page.BookId);
    } else if (page.endDate && *page.endDate <= VtNetworkState::CalculateServerUtcNow()) {
        VtString::MsgBox(Ref_MessageBox::Collection_NPC_DontGet);
    } else if (VtUIWindowGuideBookLockInfo* window = VtUIMode::WindowGuideBookLockInfo()) {
        window->SetData(page.NpcId);
    }
}

eVtLayoutSpawnResult VtUILayoutGuideBookCollectionSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const CDGuideBookData& page = *GetDrawData<GuideBookPageData>()->page;
    const Row<DBC_BookData> row = page.BookData();
    if (!row) return eVtLayoutSpawnResult::None;
    ItemIcon->SetItem(row->CollectionItemId, mLayoutSystem->GetAbove<Panel>());
    SetLabelText(NameLabel.Get(), row->GetCollectionName());
    SetLabelText(AmountLabel.Get(), Format("{0}/{1}", page.ProgressValue, page.TargetValue()));
    SetLabelColor(AmountLabel.Get(), page.isComplete() ? VtColor::IntToColor(0xFF, 0xF2, 0x92) : Color(1));
    // With 3 of 4 the gauge stands at 0.75, and the casts keep the fraction. A target of 0 gives a
    // full gauge and avoids dividing by zero.
    Gauge->SetValue(page.TargetValue() > 0 ? float(page.ProgressValue) / float(page.TargetValue()) : 1);
    SetActive(CompleteMark.Get(), page.isComplete());
    // Unlike a villager's cell, this one keeps showing the period even when the page is complete.
    Period->SetEnd(page.endDate);
    SetShopTagInfo(row->IconTag, TagSprite.Get(), TagLabel.Get(), 0, nullptr, nullptr);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutGuideBookCollectionSlot::OnDespawnedDrawItem() {
    // Releases the icon that SetItem put here, before the base class lets go of the cell.
    ItemIcon->DespawnObject();
    VtUILayoutDrawItem::OnDespawnedDrawItem();
}

void VtUILayoutGuideBookCollectionSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    if (VtUIWindowGuideBookDetail* window = VtUIMode::WindowGuideBookDetail())
        window->SetData(GetDrawData<GuideBookPageData>()->page->BookId);
}
