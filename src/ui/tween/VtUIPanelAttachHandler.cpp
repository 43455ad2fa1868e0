/*
 * Runs the life of one attached panel, from spawning through its show and hide animations to its
 * return. Showing and hiding just start the tweens and set the state; OnFrame polls for the end of
 * hiding and then despawns. The VtUIPrefabAttachRoot on the panel passes hide requests, and the
 * disabling of the panel itself, back to the handler.
 */
#include "ui/tween/VtUIPanelAttachHandler.h"

#include "core/Hooks.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "ui/tween/VtUITweenAnimPlayer.h"

DESCRIBE(VtUIPrefabAttachInfo, void, FIELD(PrefabObject), FIELD(AttachTrans), FIELD(AddPanelDepth), FIELD(Pos),
         FIELD(Angle), FIELD(Scale), FIELD(ApplyFirstWidgetPivot), FIELD(Pivot))
DESCRIBE(VtUIPanelAttachHandler, Component, FIELD(AttachInfo), FIELD(ShowWaitSeconds), FIELD(HideWaitSeconds),
         FIELD(AutoHideSeconds))
DESCRIBE_EMPTY(VtUIPrefabAttachRoot, Component)
HANDLERS(VtUIPanelAttachHandler, HANDLER(ShowAction), HANDLER(HideAction))
HANDLERS(VtUIPrefabAttachRoot, HANDLER(SelfDisable), HANDLER(OnDespawned))

void VtUIPrefabAttachInfo::Spawn() {
    // A panel that still exists is reused, even in the middle of its hide animation.
    if (mInstanceWeak || !PrefabObject) return;
    mInstanceWeak = Hooks::spawnTemplate(*this);
    if (!mInstanceWeak) return;
    const std::vector<VtUITweenAnimPlayer*> players = mInstanceWeak->GetNode().GetAllBelow<VtUITweenAnimPlayer>(true);
    tweenPlayers.assign(players.begin(), players.end());
    mInstanceWeak->GetNode().GetOrAdd<VtUIPrefabAttachRoot>().handler = handler;
    state = eState::Spawn;
}

void VtUIPrefabAttachInfo::SelfEnable() {
    Spawn();
    if (!mInstanceWeak) return;
    state = eState::Spawn;  // if the panel is still hiding, OnFrame must not despawn it
    // Loops over a copy, because Despawn clears tweenPlayers and could be reached from within a
    // call.
    for (const Ref<VtUITweenAnimPlayer>& player : std::vector(tweenPlayers))
        if (player) player->SetActiveWithTween(true, false, false);
}

void VtUIPrefabAttachInfo::Disable(bool instant) {
    if (!mInstanceWeak) return;
    state = eState::DisableTween;
    for (const Ref<VtUITweenAnimPlayer>& player : std::vector(tweenPlayers))
        if (player) player->SetActiveWithTween(false, instant, false);
}

// A shown panel counts as hidden once its node is inactive. A hiding one is finished when no
// player is running or waiting, which is true at once for a panel without players.
bool VtUIPrefabAttachInfo::IsSelfDisableTweenFinished() const {
    if (!mInstanceWeak) return false;
    if (state == eState::Spawn) return !mInstanceWeak->GetNode().IsActive();
    return state == eState::DisableTween &&
           std::none_of(tweenPlayers.begin(), tweenPlayers.end(), [](const Ref<VtUITweenAnimPlayer>& player) {
               return player && (player->IsSelfTweenEnabled() || player->IsSelfTweenWaiting());
           });
}

void VtUIPrefabAttachInfo::Despawn() {
    state = eState::Despawn;
    // The reference is cleared first, so that calls arriving during the despawn find no panel and
    // return.
    const Ref<Panel> instance = std::exchange(mInstanceWeak, nullptr);
    tweenPlayers.clear();
    if (!instance) return;
    // Unlinked before the despawn, so that disabling the panel no longer reaches this handler.
    if (VtUIPrefabAttachRoot* root = instance->GetNode().Get<VtUIPrefabAttachRoot>()) root->handler = nullptr;
    Hooks::despawnTemplate(instance->GetNode());
}

void VtUIPanelAttachHandler::OnCreated() {
    AttachInfo.handler = this;
    if (!AttachInfo.AttachTrans) AttachInfo.AttachTrans = GetNode();
}

void VtUIPanelAttachHandler::ShowAction() {
    // This also drops a waiting hide, including the automatic one of an earlier show.
    CancelCalls();
    const auto show = [this] {
        AttachInfo.SelfEnable();
        // The time counts from the moment of showing: with ShowWaitSeconds 0.5 and AutoHideSeconds
        // 3, the panel starts to hide 3.5 seconds after ShowAction. HideWaitSeconds isn't added.
        if (AutoHideSeconds > 0) CallLater(AutoHideSeconds, [this] { AttachInfo.SelfDisable(); });
    };
    if (ShowWaitSeconds > 0)
        CallLater(ShowWaitSeconds, show);
    else
        show();
}

void VtUIPanelAttachHandler::HideAction() {
    CancelCalls();
    if (HideWaitSeconds > 0)
        CallLater(HideWaitSeconds, [this] { AttachInfo.SelfDisable(); });
    else
        AttachInfo.SelfDisable();
}

void VtUIPanelAttachHandler::OnFrame() {
    if (AttachInfo.IsSelfDisableTweenFinished()) AttachInfo.Despawn();
}

// Hides the panel. Also cancels a delayed ShowAction, so that the panel stays hidden while the handler is disabled.
void VtUIPanelAttachHandler::OnDisabled() {
    CancelCalls();
    AttachInfo.SelfDisableInstant();
}

void VtUIPrefabAttachRoot::SelfDisable() {
    if (handler)
        handler->AttachInfo.SelfDisable();
    else
        GetNode().SetActive(false);
}

void VtUIPrefabAttachRoot::OnDisabled() {
    // Puts the handler in the hiding state, so that its OnFrame can despawn a panel that was
    // disabled from outside.
    if (handler) handler->AttachInfo.SelfDisableInstant();
}
