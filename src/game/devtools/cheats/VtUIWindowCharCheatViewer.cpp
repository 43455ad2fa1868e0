/*
 * Runs a viewer that dresses two figures, seen from the front and the back, in one item after
 * another. Each slot has a list of items and a position in it; a timer or the buttons move the
 * position, and the chosen item goes into an edit look that both figures share. UpdateSlot changes
 * the look, and UpdateCharacterEquip then applies it to the figures, so it must follow any change
 * of slots. A new category, body or order rebuilds the lists and resets the positions.
 */
#include "game/devtools/cheats/VtUIWindowCharCheatViewer.h"

#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/devtools/cheats/CDEnumCharAccCheat.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/CDEquipItem.h"
#include "game/edit/CDEditMode.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "ui/widgets/VtUIPopupList.h"
#include "ui/widgets/VtUISwipeToggle.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowCharCheatViewer, VtUIWindow, FIELD(m_charFrontObj), FIELD(m_charBackObj), FIELD(m_baseItemSlots),
         FIELD(m_pageValueLabels), FIELD(m_previousButtons), FIELD(m_rewindButtons), FIELD(m_playToggle),
         FIELD(m_accPart01PopupList), FIELD(m_accPart02PopupList), FIELD(m_accPart03PopupList),
         FIELD(m_accPart04PopupList), FIELD(m_shopCategoryToggle), FIELD(m_speedLabel), FIELD(m_playStateLabel),
         FIELD(m_playAllToggle), FIELD(m_genderSwipeToggle))
HANDLERS(VtUIWindowCharCheatViewer, HANDLER(OnButton_PreviousAll), HANDLER(OnButton_RewindAll),
         HANDLER(OnButton_PlayAll), HANDLER(OnButton_Random), HANDLER(OnButton_SpeedUp), HANDLER(OnButton_SpeedDown),
         HANDLER(OnButton_CharFilip), HANDLER(SetGender))

namespace {

using eEquip = VtDBChar_eEquip;

// Indexed by the slot number, so the order must match Play_SkinType: eyes, hair, clothes, then the
// four accessories.
constexpr eEquip EquipOf[] = {eEquip::Eye,        eEquip::Hair,       eEquip::Clothes,   eEquip::Accessory1,
                              eEquip::Accessory2, eEquip::Accessory3, eEquip::Accessory4};

// Returns null for a place outside the list or an entry that isn't set, so layouts may leave out
// controls. A negative place becomes a very large number in the cast and fails the same check.
template <class T>
T* At(const List<Ref<T>>& list, int32_t place) {
    return size_t(place) < list.size() ? list[size_t(place)].Get() : nullptr;
}

}  // namespace

// The look belongs to CDEditMode, not to this window. It must exist whenever this is called,
// because the pointer isn't checked.
CDEditModeCharacterEquip& VtUIWindowCharCheatViewer::EditLook() { return *CDEditMode::Get()->EditCharactrEquip; }

void VtUIWindowCharCheatViewer::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // The context must be made before UpdateAccList below, which fills its four lists.
    m_charAccCheat = std::make_shared<CDEnumCharAccCheat>();
    SetContext(m_charAccCheat);
    const auto listen = [this](const Ref<VtUIPopupList>& popup, void (VtUIWindowCharCheatViewer::*chosen)(Context*)) {
        if (popup) popup->OnPopupItemSelectChangedAtClose.Add({this, chosen});
    };
    listen(m_accPart01PopupList, &VtUIWindowCharCheatViewer::OnPart01PopupItemSelectChangedAtClose);
    listen(m_accPart02PopupList, &VtUIWindowCharCheatViewer::OnPart02PopupItemSelectChangedAtClose);
    listen(m_accPart03PopupList, &VtUIWindowCharCheatViewer::OnPart03PopupItemSelectChangedAtClose);
    listen(m_accPart04PopupList, &VtUIWindowCharCheatViewer::OnPart04PopupItemSelectChangedAtClose);
    UpdateAccList();
    for (int32_t i = 0; i < Max; ++i) {
        // The handlers capture this constant by value, so each button keeps its own slot after the
        // loop has moved on.
        const Play_SkinType slot = Play_SkinType(i);
        if (Button* previous = At(m_previousButtons, i))
            previous->onClick.Add({this, [this, slot] { OnButton_Previous(slot); }});
        if (Button* rewind = At(m_rewindButtons, i))
            rewind->onClick.Add({this, [this, slot] { OnButton_Rewind(slot); }});
    }
    for (int32_t i = 0; i < int32_t(Shop_Category::Max); ++i)
        if (Toggle* toggle = At(m_shopCategoryToggle, i))
            toggle->onChange.Add({this, [this, i] { OnToggle_ShopCategory(Shop_Category(i)); }});
}

void VtUIWindowCharCheatViewer::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtUIMode::Begin(eVtUIMode::Cheat_Chr_Viewer, VtUIMode::useWindowTask);
    // Sequence mode must be set before the lists are built below, or they could still be shuffled
    // from the last time.
    m_isRandomPlaying = false;
    UpdatePlayState();
    for (int32_t i = 0; i < int32_t(Shop_Category::Max); ++i)
        if (Toggle* toggle = At(m_shopCategoryToggle, i)) toggle->SetValue(Shop_Category(i) == Shop_Category::All);
    SetItemListByShopCategory(Shop_Category::All);
    CDEditMode::Get()->SetCurrentEditKind(CDEditMode::eKind::CharCheatView);
    if (m_charFrontObj) m_charFrontObj->SettingStartAnimInfo(Ref_AnimationLists::idle01, {}, ePlayType::Normal, true);
    if (m_charBackObj) m_charBackObj->SettingStartAnimInfo(Ref_AnimationLists::idle01, {}, ePlayType::Normal);
    const CDUser* me = CDUser::Mine();
    // Without a player, the viewer starts with the girl's body. This call also builds the lists
    // again, since those made above may be for another body.
    SetDefaultChar(me ? me->Char->Char_ID() : GirlBody);
    if (m_playAllToggle) m_playAllToggle->SetValue(false);
    // The speed isn't reset when the window opens, so the label shows the value left from the last
    // use.
    VtUtil::SetLabelText(m_speedLabel.Get(), Format("Speed : {0}", m_speedValue));
}

// The speed value is the time between two steps, so a larger value means a longer wait. At 3, the
// next items appear once the summed frame times reach 3. The sum restarts from 0, so even a very
// long frame causes only one step.
void VtUIWindowCharCheatViewer::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    m_deltaTime += Clock::FrameTime();
    if (m_deltaTime < float(m_speedValue)) return;
    m_deltaTime = 0;
    UpdateNextItem();
}

void VtUIWindowCharCheatViewer::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // Clearing the edit kind lets the cheat console open again, since the developer menu blocks it
    // while an edit kind is set.
    CDEditMode::Get()->SetCurrentEditKind(CDEditMode::eKind::None);
    PlayAll(false);
    VtUIMode::End(eVtUIMode::Cheat_Chr_Viewer, VtUIMode::useWindowTask);
}

// Copies the state of the main toggle to the slots' toggles. A layout without the main toggle
// counts as off.
void VtUIWindowCharCheatViewer::OnButton_PlayAll() { PlayAll(m_playAllToggle && m_playAllToggle->GetValue()); }

void VtUIWindowCharCheatViewer::PlayAll(bool isPlaying) {
    for (const Ref<Toggle>& toggle : m_playToggle)
        if (toggle) toggle->SetValue(isPlaying);
}

void VtUIWindowCharCheatViewer::OnButton_Random() {
    m_isRandomPlaying = !m_isRandomPlaying;
    // Shuffling changes the lists in place, so the original order can only come back by rebuilding
    // them. This also returns the positions to the start.
    GetCharSkinByGender();
    UpdatePlayState();
}

// A tap switches between random order and sequence. The label shows the order that the next tap will choose.
void VtUIWindowCharCheatViewer::UpdatePlayState() {
    VtUtil::SetLabelText(m_playStateLabel.Get(), m_isRandomPlaying ? "Sequence" : "Random");
}

void VtUIWindowCharCheatViewer::OnButton_SpeedUp() {
    VtUtil::SetLabelText(m_speedLabel.Get(), Format("Speed : {0}", ++m_speedValue));
}

void VtUIWindowCharCheatViewer::OnButton_SpeedDown() {
    // The value stops at 1. At 0 the wait would vanish, and the items would change on every frame.
    if (m_speedValue > 1) VtUtil::SetLabelText(m_speedLabel.Get(), Format("Speed : {0}", --m_speedValue));
}

// Turns both figures the other way, each from its own current direction. Figures without an
// animation control are skipped.
void VtUIWindowCharCheatViewer::OnButton_CharFilip() {
    for (const Ref<VtObjectHandler>& figure : {m_charFrontObj, m_charBackObj})
        if (VtSkelAnimControl* control = figure ? figure->SkelAnimControl() : nullptr)
            control->SetIsDirLeft(!control->IsDirLeft());
}

void VtUIWindowCharCheatViewer::OnToggle_ShopCategory(Shop_Category category) {
    const Toggle* toggle = At(m_shopCategoryToggle, int32_t(category));
    // A change is also reported when a toggle goes off. Only the one that is now on loads its
    // category, so the toggle being left has no effect.
    if (toggle && toggle->GetValue()) SetItemListByShopCategory(category);
}

void VtUIWindowCharCheatViewer::SetGender() { SetDefaultChar(EditLook().Char_ID() == BoyBody ? GirlBody : BoyBody); }

// The body must be set first, because the figures and AddFitting both read it from the look.
void VtUIWindowCharCheatViewer::SetDefaultChar(int32_t bodyType) {
    EditLook().SetBodyType(bodyType);
    for (int32_t slot = 0; slot < Max; ++slot)
        if (VtUIBaseItemSlotInfo* shown = At(m_baseItemSlots, slot);
            shown && !EditLook().GetSkinEquipItem(EquipOf[slot]))
            shown->EmptySlot();
    UpdateCharacterEquip();
    GetCharSkinByGender();
    if (m_genderSwipeToggle) m_genderSwipeToggle->Set(bodyType == BoyBody, true);
}

// Shows the next item in each slot that is playing. A slot stops at the end of its list.
void VtUIWindowCharCheatViewer::UpdateNextItem() {
    for (int32_t slot = 0; slot < Max; ++slot) {
        const Toggle* toggle = At(m_playToggle, slot);
        int32_t& index = m_currIndex[size_t(slot)];
        // With three items the index goes from -1 through 0 and 1 to 2, and then 2 + 1 >= 3 stops
        // it. An empty list stops at once, since -1 + 1 >= 0.
        const bool isAtEnd = index + 1 >= int32_t(m_playSkinTypeDic[size_t(slot)].size());
        if (!toggle || !toggle->GetValue() || isAtEnd) continue;
        ++index;
        ShowCurrent(slot);
    }
    // Called once after the loop, so the figures are updated together even if several slots have
    // moved.
    UpdateCharacterEquip();
}

// Max stands for all slots, and larger values are rejected. Positions don't go below 0: an index
// of 2 becomes 1 and shows that item, while an index of 0 stays and shows nothing new.
void VtUIWindowCharCheatViewer::PreviousSlot(Play_SkinType slot) {
    if (slot > Max) return;
    for (int32_t i = 0; i < Max; ++i) {
        if (slot != Max && slot != i) continue;
        int32_t& index = m_currIndex[size_t(i)];
        const bool isAtStart = index < 1;
        index = isAtStart ? 0 : index - 1;
        if (!isAtStart) ShowCurrent(i);
    }
    UpdateCharacterEquip();
}

// Returns one slot, or all of them for Max, to the first item and shows it. The playing toggles
// aren't touched, so a slot that is playing goes on from there.
void VtUIWindowCharCheatViewer::RewindSlot(Play_SkinType slot) {
    if (slot > Max) return;
    for (int32_t i = 0; i < Max; ++i) {
        if (slot != Max && slot != i) continue;
        m_currIndex[size_t(i)] = 0;
        ShowCurrent(i);
    }
    UpdateCharacterEquip();
}

void VtUIWindowCharCheatViewer::ShowCurrent(int32_t slot) {
    const Items& items = m_playSkinTypeDic[size_t(slot)];
    const int32_t index = m_currIndex[size_t(slot)];
    // The index can be -1 before the first step, or 0 with an empty list after a rewind. In both
    // cases the look stays as it is.
    if (index >= 0 && size_t(index) < items.size()) UpdateSlot(slot, *items[size_t(index)]);
}

// Updates the item slot, the look and the count, but not the figures. Callers handle all their
// slots first and then call UpdateCharacterEquip.
void VtUIWindowCharCheatViewer::UpdateSlot(int32_t slot, const DBC_ItemData& item) {
    if (VtUIBaseItemSlotInfo* shown = At(m_baseItemSlots, slot)) shown->SetItemSlot(&item, 1);
    auto equip = std::make_shared<CDEquipItem>();
    equip->SetByDB(item.ItemId, item.SkinColorAId, item.SkinColorBId);
    EditLook().AddEquip(EquipOf[slot], std::move(equip));
    UpdateCountLabel(slot);
}

// People count from 1, so one is added to the index. In a list of 12, the first item gives "1 /
// 12", and -1 gives "0 / 12" before anything is shown.
void VtUIWindowCharCheatViewer::UpdateCountLabel(int32_t slot) {
    VtUtil::SetLabelText(At(m_pageValueLabels, slot),
                         Format("{0} / {1}", m_currIndex[size_t(slot)] + 1, m_playSkinTypeDic[size_t(slot)].size()));
}

void VtUIWindowCharCheatViewer::UpdateCharacterEquip() {
    const std::shared_ptr<CDEditModeCharacterEquip> look = CDEditMode::Get()->EditCharactrEquip;
    for (const Ref<VtObjectHandler>& figure : {m_charFrontObj, m_charBackObj})
        if (figure) figure->InitCustomObject(look);
    const auto wears = [&](eEquip slot) { return look->GetSkinEquipItem(slot) != nullptr; };
    // These flags are worked out again from the look each time, so they follow items that were
    // added as well as places that are now empty.
    look->SetIsEquipEye(wears(eEquip::Eye));
    look->SetIsEquipHair(wears(eEquip::Hair));
    look->SetIsEquipDress(wears(eEquip::Clothes));
    look->SetIsEquipAcc1(wears(eEquip::Accessory1));
    look->SetIsEquipAcc2(wears(eEquip::Accessory2));
    look->SetIsEquipAcc3(wears(eEquip::Accessory3));
    look->SetIsEquipAcc4(wears(eEquip::Accessory4));
    // The back view is set again after each InitCustomObject call, so the second figure keeps
    // facing away.
    if (VtSkelAnimControl* control = m_charBackObj ? m_charBackObj->SkelAnimControl() : nullptr)
        control->SetIsDirFront(false);
    // With nothing equipped, the figures keep their current animations.
    if (look->EquipItems().empty()) return;
    const auto play = [](const Ref<VtObjectHandler>& figure, Ref_AnimationLists animation) {
        if (!figure) return;
        figure->SettingStartAnimInfo(animation, {}, ePlayType::AutoSetting, true);
        figure->initCharAnimation();
    };
    // Only the front figure plays the clothes-changing animation; the back one stays idle.
    play(m_charFrontObj, Ref_AnimationLists::change_cloth01);
    play(m_charBackObj, Ref_AnimationLists::idle01);
}
