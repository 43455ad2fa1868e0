/*
 * Plays the opening of a lucky box: an intro, then a capsule and its prize for each result, and
 * finally the result window. OnShowBefore resets the state, and the layout then calls
 * OnShowLuckyBoxOpen, which starts _PlaySequence and the sounds. The sequence drives the capsule
 * and prize windows in turn and pauses in _WaitStep, while the buttons only set flags that it
 * polls. Skipping leaves the loop and goes to the result, whereas hiding the window stops the
 * sequence and the sounds.
 */
#include "game/shop/lucky/VtUIWindowLuckyBoxLoading.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/field/effects/VtUIEffectHandler.h"
#include "game/items/rewards/VtUILayoutLBResult.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LBCapsuleType.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_GameString.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowLuckyBoxLoading, VtUIWindow, FIELD(WaitStarting), FIELD(OpenForceWait), FIELD(OpenAutoNext),
         FIELD(ShowForceWait), FIELD(ShowAutoNext), FIELD(m_Eff_Good_feelings), FIELD(m_IntroRootObj),
         FIELD(m_CountRootObj), FIELD(m_CountLabel), FIELD(m_LuckyBoxBGMSounds))
HANDLERS(VtUIWindowLuckyBoxLoading, HANDLER(OnShowLuckyBoxOpen), HANDLER(OnShowGoodFeelingEffect),
         HANDLER(OnButton_Skip), HANDLER(OnButton_Next))
DESCRIBE(VtUIWindowLuckyBoxOpen, VtUIWindow, FIELD(m_CapsuleSprite))
DESCRIBE(VtUIWindowLuckyBoxShow, VtUIWindow, FIELD(m_LBResult), FIELD(m_ItemNameLabel))

namespace {

auto OpenWindow() { return VtUIWindowOf<VtUIWindowLuckyBoxOpen>(eVtWindowType::LuckyBox_Progress_Open); }
auto PrizeWindow() { return VtUIWindowOf<VtUIWindowLuckyBoxShow>(eVtWindowType::LuckyBox_Show); }

}  // namespace

void VtUIWindowLuckyBoxLoading::OnShowBefore() {
    VtUtil::SetActive(m_IntroRootObj.Get(), true);
    ShowCount(VtLuckyBoxMgr::Get()->GetResultList().size());
    // The flag may still be set from an earlier opening. IsPlaying would then be false from the
    // start, and the sequence would jump straight to the result.
    m_bSkip = false;
}

void VtUIWindowLuckyBoxLoading::OnShowAfter() {
    // Clears effects left from an earlier opening. OnShowGoodFeelingEffect spawns them again if
    // this draw has earned them.
    for (const Ref<VtUIEffectHandler>& effect : m_Eff_Good_feelings)
        if (effect) effect->Effect_Despawn();
}

void VtUIWindowLuckyBoxLoading::OnHideBefore() {
    sequence.Stop();
    StopSoundAll();
    // Usually, the result window opens next, and resets IsShowLBResult when it closes. If the mode LuckyBox_Result has
    // ended, that window doesn't open, so reset the flag here.
    if (!VtUtil::IsExistModeNow({eVtUIMode::LuckyBox_Result})) VtLuckyBoxMgr::IsShowLBResult = false;
}

void VtUIWindowLuckyBoxLoading::OnShowGoodFeelingEffect() {
    if (!VtLuckyBoxMgr::Get()->HasSuperRareResult()) return;
    for (const Ref<VtUIEffectHandler>& effect : m_Eff_Good_feelings)
        if (effect) effect->Effect_Spawn();
}

void VtUIWindowLuckyBoxLoading::OnShowLuckyBoxOpen() {
    // This can run again while a sequence is active. Two sequences would open and close the same
    // capsule and prize windows against each other.
    sequence.Stop();
    // After a return from another UI mode, the capsule window or the prize window may still be open.
    CloseWindow(OpenWindow().IfShown());
    CloseWindow(PrizeWindow().IfShown());
    sequence = Start(_PlaySequence(this));
    StopSoundAll();
    // Every sound waits in a routine of its own, so the delays all count from now and don't add
    // up.
    for (size_t index = 0; index < m_LuckyBoxBGMSounds.size(); ++index) Start(_PlaySound(index));
}

// Holds the window by Ref, so that IsPlaying can test after a wait whether the window still
// exists.
Routine VtUIWindowLuckyBoxLoading::_PlaySequence(Self self) {
    const VtLuckyBoxMgr::Goods prizes = VtLuckyBoxMgr::Get()->GetResultList();
    const Ref<VtUIWindowLuckyBoxOpen> capsule = OpenWindow().Get();
    const Ref<VtUIWindowLuckyBoxShow> prize = PrizeWindow().Get();
    const auto goesOn = [&] { return IsPlaying(self) && capsule && prize; };

    // Both times are equal, so no tap can shorten the intro: a tap counts only from WaitStarting
    // on, and by then the wait is over. Only a skip or closing the window ends it early.
    if (goesOn()) co_await _WaitStep(self, self->WaitStarting, self->WaitStarting);
    for (size_t opened = 0; opened < prizes.size() && goesOn(); ++opened) {
        VtUtil::SetActiveWithTweenPlayer(self->m_IntroRootObj.Get(), false);
        capsule->SetCapsule(prizes[opened]);
        co_await _WaitStep(self, self->OpenForceWait, self->OpenAutoNext);
        CloseWindow(capsule.Get());
        co_await NextFrame();
        // The player may have skipped or closed the window during the waits, so check again before
        // opening the prize window.
        if (!goesOn()) break;

        prize->ShowWindowLuckyboxShow(prizes[opened]);
        // Counts the prizes still to come after this one. With ten prizes, the first shows 9 and
        // the last shows 0.
        self->ShowCount(prizes.size() - opened - 1);
        co_await _WaitStep(self, self->ShowForceWait, self->ShowAutoNext);
        CloseWindow(prize.Get());
        co_await NextFrame();
    }
    if (goesOn()) co_await Seconds(0.1);
    // Also reached after a skip, which still has to lead to the result. If the window has been
    // closed, the result isn't opened.
    if (self->IsShowWindow()) self->ShowLuckyBoxResult();
}

// Waits for a tap, for `autoNext` seconds at most. Taps in the first `forceWait` seconds are ignored.
Routine VtUIWindowLuckyBoxLoading::_WaitStep(Self self, float forceWait, float autoNext) {
    // Drops a tap left over from the previous step.
    self->m_bNext = false;
    // Uses unscaled time, so slowing down or pausing the game's time doesn't lengthen the wait.
    for (float elapsed = 0; elapsed < autoNext && IsPlaying(self); elapsed += Clock::UnscaledFrameTime()) {
        // The exchange has to come first, so that a tap that is too early is used up and not kept
        // for later. With the default times for a prize, a tap at 0.5 seconds is lost, a tap at 1
        // second ends the step, and without a tap it ends at 2.5 seconds.
        if (std::exchange(self->m_bNext, false) && elapsed >= forceWait) co_return;
        co_await NextFrame();
    }
}

void VtUIWindowLuckyBoxLoading::ShowCount(size_t left) {
    VtUtil::SetLabelText(m_CountLabel.Get(), std::to_string(left));
    // Switched off first, so that each new number appears with its tween again. After a single
    // draw the counter stays hidden.
    VtUtil::SetActive(m_CountRootObj.Get(), false);
    if (VtLuckyBoxMgr::Get()->UseTenLuckyBox())
        VtUtil::SetActiveWithTweenPlayer(m_CountRootObj.Get(), true, !GetNode().IsActive());
}

void VtUIWindowLuckyBoxLoading::ShowLuckyBoxResult() {
    ShowWindow(VtUIWindowOf<VtUIWindow>(eVtWindowType::LuckyBox_Result).GetWindow());
    CloseWindow(OpenWindow().IfShown());
    CloseWindow(PrizeWindow().IfShown());
    // Closing this window makes OnHideBefore stop the sequence that calls this function, so this
    // has to remain the last step of both.
    CloseWindow();
}

Routine VtUIWindowLuckyBoxLoading::_PlaySound(size_t index) {
    co_await RealSeconds(m_LuckyBoxBGMSounds[index].SoundDelay);
    m_LuckyBoxBGMSounds[index].Play();
}

void VtUIWindowLuckyBoxLoading::StopSoundAll() {
    for (LuckyBoxSound& sound : m_LuckyBoxBGMSounds) sound.Stop();
}

void VtUIWindowLuckyBoxOpen::SetCapsule(Row<DBC_LBGoods> goods) {
    // Without goods, or without a capsule entry for their grade, the sprite keeps its previous
    // picture, and the window opens all the same so that the sequence can go on.
    if (const auto capsule = goods ? DBC_LBCapsuleType::GetData(int32_t(goods->LBItemGrade), true) : nullptr)
        VtUtil::SetSpriteName(m_CapsuleSprite.Get(), capsule->SmallIcon);
    ShowWindow();
}

void VtUIWindowLuckyBoxOpen::OnShowAfter() { VtUtil::SetActive(m_CapsuleSprite.Get(), true); }

void VtUIWindowLuckyBoxShow::ShowWindowLuckyboxShow(Row<DBC_LBGoods> goods) {
    // Must be stored before the window is shown, because OnShowAfter draws the prize from it.
    m_dbc = goods;
    const Row<DBC_ItemData> item = goods ? DBC_ItemData::GetData(goods->ItemId, true) : nullptr;
    // If the goods or their item data are missing, the name is replaced by an error text.
    VtUtil::SetLabelText(m_ItemNameLabel.Get(),
                         item ? item->GetName() : VtString::Get(Ref_GameString::Luckybox_DataError));
    ShowWindow();
}

void VtUIWindowLuckyBoxShow::OnShowAfter() {
    // One window serves all prizes in turn, so the previous icon is removed before the next is
    // set.
    m_LBResult->DespawnObject();
    m_LBResult->SetLBResult(m_dbc, nullptr);
}

void VtUIWindowLuckyBoxShow::OnHideAfter() { m_LBResult->DespawnObject(); }
