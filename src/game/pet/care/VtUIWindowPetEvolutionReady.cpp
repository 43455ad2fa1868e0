/*
 * Shows what the next evolution step changes and costs, and requests it. On showing, the pet is
 * taken from CDPetData and passed to CDPetEvolution, whose lists and price then fill the window;
 * Init must run before they are read. The button uses the same values, and hiding the window
 * clears them.
 */
#include "game/pet/care/VtUIWindowPetEvolutionReady.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "game/characters/VtObjectHandler.h"
#include "game/craft/VtUIItemMaterialSlot.h"
#include "game/pet/care/CDPetData.h"
#include "game/pet/care/CDPetEvolution.h"
#include "game/pet/care/VtUIWindowPetPopupInfo.h"
#include "game/pet/house/PetFigure.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/pet/slots/VtUILayoutPetBuffSlot.h"
#include "game/shop/VtUtilPrice.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPetEvolutionReady, VtUIWindow, FIELD(PrevPetObjectHandler), FIELD(NextPetObjectHandler),
         FIELD(BuffItemListLayout), FIELD(TalentAlign), FIELD(MaterialItemSlotList), FIELD(OddPosition),
         FIELD(EvenPosition), FIELD(m_PetEvolutionButton))
HANDLERS(VtUIWindowPetEvolutionReady, HANDLER(OnBtn_PetEvolution), HANDLER(OnBtn_PrevPetInfo),
         HANDLER(OnBtn_NextPetInfo))

void VtUIWindowPetEvolutionReady::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    CDPetEvolution& evolution = *CDPetEvolution::Get();
    mPet = CDPetData::Get()->Pet();
    evolution.Init(mPet.get());
    SetContext(CDPetEvolution::Get());
    if (mPet) {
        ShowPetFigure(PrevPetObjectHandler.Get(), mPet);
        // The second figure is drawn one step ahead, so the player sees the pet before and after
        // the evolution.
        ShowPetFigure(NextPetObjectHandler.Get(), mPet, 1);
    }
    FillList<VtUILayoutPetBuffSlot::SlotData>(BuffItemListLayout.Get(), false, evolution.PetBuffItemList);
    if (TalentAlign) TalentAlign->ReAlign();
    ShowMaterials();
    // Without a pet the material list is empty and would count as complete, so the pet is tested
    // as well.
    VtUtil::SetEnable(m_PetEvolutionButton.Get(), mPet && evolution.AblePetEvolution());
}

void VtUIWindowPetEvolutionReady::ShowMaterials() {
    // Two parallel lists: the same index gives an item and the count it needs.
    auto itemIds = List<int32_t>::Empty(), counts = List<int32_t>::Empty();
    for (const auto& material : CDPetEvolution::Get()->PetEvolutionMaterialItemList) {
        itemIds.push_back(material.ItemId);
        counts.push_back(material.RequireCount);
    }
    CDItemMaterialSlot::SetItemMaterialSlot(MaterialItemSlotList, itemIds, counts, materials);
    VtUIItemMaterialSlot::SetMaterialPosition(MaterialItemSlotList, itemIds.size(), OddPosition, EvenPosition);
}

void VtUIWindowPetEvolutionReady::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    ShowPetFigure(PrevPetObjectHandler.Get(), nullptr);
    ShowPetFigure(NextPetObjectHandler.Get(), nullptr);
    if (BuffItemListLayout) BuffItemListLayout->ClearLayout();
    mPet = nullptr;
    CDPetEvolution::Get()->Init(nullptr);
}

void VtUIWindowPetEvolutionReady::OnBtn_PetEvolution() {
    const CDPetEvolution& evolution = *CDPetEvolution::Get();
    // Tests again what the button's state already shows, so a call by another path can't send a
    // request without a pet or its materials.
    if (!mPet || !evolution.AblePetEvolution()) return;
    // Copies the uid and step, because OnHideAfter resets them in CDPetEvolution, perhaps before
    // the payment is confirmed. A pet at step 2 asks for step 3.
    const auto evolve = [petUid = evolution.mPetUid, next = evolution.mPetEvolutionStep + 1] {
        VtTask::Request(VtRequest::_EvolvePet(petUid, next));
    };
    // A price of 0 skips the payment question and evolves the pet at once.
    if (evolution.PetEvolutionPrice() > 0)
        VtUtil::ConfirmPayment(evolution.PetEvolutionPriceType, evolution.PetEvolutionPrice(), {this, evolve});
    else
        evolve();
}

void VtUIWindowPetEvolutionReady::ShowInfo(int32_t addEvolutionStep) {
    // Without a pet, the popup isn't even looked up.
    if (VtUIWindowPetPopupInfo* info = mPet ? VtUIMode::WindowPetPopupInfo().Get() : nullptr)
        info->SetInfoByEvolution(mPet, addEvolutionStep);
}
