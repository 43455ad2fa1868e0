/*
 * Runs one pooled balloon widget through repeated uses. Creation collects the parts and the
 * animation players once; each spawn then resets what the last use left behind, Init stores the
 * kind, key and callbacks, and despawning clears the callbacks and cancels pending calls. Taps and
 * finished animations go out through those callbacks, so removing the balloon is up to whoever set
 * them.
 */
#include "game/field/balloons/VtUIFieldBalloon.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Touch.h"
#include "engine/ui/Tween.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIFieldBalloon, ContextHolder, FIELD(Face), FIELD(IconWidgetSprite), FIELD(FoodLockIconSprite))
HANDLERS(VtUIFieldBalloon, HANDLER(OnSpawned), HANDLER(OnDespawned), HANDLER(OnClick))
DESCRIBE_EMPTY(VtUIFieldBalloonTarget, Component)

void VtUIFieldBalloon::OnCreated() {
    for (UIWidget* widget : GetNode().GetAllBelow<UIWidget>(true))
        DepthOrderList.push_back({widget, widget->GetDepth()});
    // The stable sort keeps parts of equal depth in the order in which they were found.
    // SetSpriteDepth relies on this order: template depths 5, 2, 5 numbered from 10 become 11, 10,
    // 12, and the next balloon starts at 13.
    std::ranges::stable_sort(DepthOrderList, {}, &Part::templateDepth);
    for (VtUITweenAnimPlayer* player : GetNode().GetAllBelow<VtUITweenAnimPlayer>(true))
        if (player->IsHaveSelfTween()) TweenAnimPlayers.emplace_back(player);
}

// Runs before Init, so no callbacks are set yet. The Enable state is therefore applied instantly,
// which reports nothing.
void VtUIFieldBalloon::OnSpawned() {
    isNearView = true;
    isFolded = false;
    ShowFace();
    ResetSpriteDepth();
    for (UITweener* tween : GetNode().GetAllBelow<UITweener>())
        if (tween->style != TweenStyle::Once) tween->ResetToBeginning();
    SetTweenSelfAnimationInstant(eTweenSelfState::Enable);  // undoes the hide animation of a reused balloon
}

void VtUIFieldBalloon::Init(Ref_BalloonIconType kind, int64_t key, const VtBalloonCallbacks& callbacks) {
    Kind = kind;
    UniqueKey = key;
    Callbacks = callbacks;
}

// Calls the balloon's OnClick callback. In the photo mode, VtInputManager handles the tap instead, and sends the avatar
// to the ground behind the balloon.
void VtUIFieldBalloon::OnClick() {
    if (VtUIMode::Current() == eVtUIMode::Screenshot) return;
    Touch::ClearTouches();
    Callbacks.OnClick(Kind, UniqueKey);
}

void VtUIFieldBalloon::OnDespawned() {
    CancelCalls();  // otherwise the end of a hide animation could remove the widget's next balloon
    Callbacks = {};
    // UniqueKey keeps its last value, so only the kind tells whether the widget is in use.
    Kind = Ref_BalloonIconType::Max;
}

void VtUIFieldBalloon::SetIconImage(const std::string& name) {
    const VtUIAtlasManager* atlases = VtUIAtlasManager::Get();
    if (!atlases || !IconWidgetSprite) return;
    // Getting the same name back means that the items' atlases have the icon. Any other answer
    // selects the interface's atlas.
    const bool isItem = atlases->GetSpriteName(Type_AtlasType::ICONATLAS, name, "") == name;
    atlases->SetSpriteInfo(IconWidgetSprite.Get(), isItem ? Type_AtlasType::ICONATLAS : Type_AtlasType::UIATLAS, name);
}

void VtUIFieldBalloon::SetFoodLockIconImage(const std::string& path) {
    VtUtil::SetSpriteName(FoodLockIconSprite.Get(), path);
}

void VtUIFieldBalloon::HaveFoodPassword(bool flag) { VtUtil::SetActive(FoodLockIconSprite.Get(), flag); }

void VtUIFieldBalloon::SetNearView(bool wanted) {
    isNearView = wanted;
    ShowFace();
}

void VtUIFieldBalloon::SetFolded(bool wanted) {
    isFolded = wanted;
    ShowFace();
}

// The two flags are kept apart so that clearing one reason to hide does not reveal a balloon that
// the other still hides. A folded balloon that comes into near view stays hidden until
// SetFolded(false).
void VtUIFieldBalloon::ShowFace() { VtUtil::SetActive(Face.Get(), isNearView && !isFolded); }

void VtUIFieldBalloon::SetSpriteDepth(int32_t& depth) {
    for (const Part& part : DepthOrderList)
        if (part.widget) part.widget->SetDepth(depth++);
}

void VtUIFieldBalloon::ResetSpriteDepth() {
    for (const Part& part : DepthOrderList)
        if (part.widget) part.widget->SetDepth(part.templateDepth);
}

void VtUIFieldBalloon::SetTweenSelfAnimation(eTweenSelfState state) {
    // Drops the pending end of an earlier animation. Otherwise a balloon that is shown again
    // during its hide animation would still get OnTweenDisabled, and be removed.
    CancelCalls("OnTweenComplete");
    const float seconds = GetTweenSelfDuration(state);
    // A loop starts from the finished Enable state and makes no callback. If no player has a
    // looping animation, the balloon counts as shown at once, and OnTweenEnabled is called
    // instead.
    if (state == eTweenSelfState::Loop) {
        PlayAll(eTweenSelfState::Enable, true);
        return seconds > 0 ? PlayAll(state, false) : OnTweenComplete(eTweenSelfState::Enable);
    }
    PlayAll(state, false);
    // Without an animation, the callback runs inside this call. After Disable, the balloon may
    // thus already be removed when the call returns.
    if (seconds <= 0) return OnTweenComplete(state);
    CallLater(seconds, [this, state] { OnTweenComplete(state); }, "OnTweenComplete");
}

void VtUIFieldBalloon::OnTweenComplete(eTweenSelfState state) {
    if (state == eTweenSelfState::Enable) Callbacks.OnTweenEnabled(Kind, UniqueKey);
    if (state == eTweenSelfState::Disable) Callbacks.OnTweenDisabled(Kind, UniqueKey);
}

void VtUIFieldBalloon::SetTweenSelfAnimationInstant(eTweenSelfState state) { PlayAll(state, true); }

void VtUIFieldBalloon::PlayAll(eTweenSelfState state, bool instant) {
    for (const Ref<VtUITweenAnimPlayer>& player : TweenAnimPlayers)
        if (player) player->SetSelfTweenAnimation(state, instant, false);
}

// The slowest player decides when an animation ends: with players of 0.2 and 0.5 seconds, the
// result is 0.5. Without players it is 0, which SetTweenSelfAnimation takes as nothing to wait
// for.
float VtUIFieldBalloon::GetTweenSelfDuration(eTweenSelfState state) const {
    float longest = 0;
    for (const Ref<VtUITweenAnimPlayer>& player : TweenAnimPlayers)
        if (player) longest = std::max(longest, player->GetTweenSelfDuration(state));
    return longest;
}

// Treats the key of the balloon above this button as an object's client key, and returns that
// object's item id. The result is 0 if the balloon, the object or its data is missing.
int VtUIFieldBalloonTarget::GetTutorialTargetId() const {
    const VtUIFieldBalloon* balloon = GetAbove<VtUIFieldBalloon>();
    const VtPlacementObject* object =
        balloon && ObjectManager::instance
            ? ObjectManager::instance->GetFurnitureByClientKey(balloon->CurrentUniqueKey())
            : nullptr;
    return object && object->contextData ? object->contextData->Item_ID() : 0;
}
