/*
 * Puts animated signs over widgets to draw the player's eye to them. Both SpawnIndicator methods
 * end in Spawn, which adapts the manager's own panel to the target's panel, takes a sign from the
 * pool and records it in CurrentIndicatorDic under the target's widget id. From then on the late
 * frame does the work: a sign places itself over its target, while the manager follows TargetPanel
 * and takes back signs whose targets are gone. Signs are taken back through GiveBack, which
 * detaches them from their targets before the pool gets them.
 */
#include "ui/layout/VtUIPanelIndicatorMgr.h"

#include "core/collections/VtUtilList.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/scene/Angles.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Touch.h"
#include "ui/tween/VtUITweenAnimPlayer.h"

DESCRIBE(VtUIIndicator, Component, FIELD(MyWidget), FIELD(IsBehindMarks))
HANDLERS(VtUIIndicator, HANDLER(OnSpawned), HANDLER(OnDespawned))
DESCRIBE(VtUIPanelIndicatorMgr, Component, FIELD(IndicatorDefault), FIELD(IndicatorDefault_Shop),
         FIELD(Indicator_Touch), FIELD(Indicator_Hold), FIELD(Indicator_Arrow))

// The pool stores each kind of highlight separately. For a tutorial's highlight, the kind is the TArrowType.
static constexpr int DefaultKind = 0, ShopKind = 100;

// Whether a widget is in a shop. Highlights look different there, because the goods have golden frames.
static bool IsInShop(const UIWidget& widget) {
    // The search starts at the widget's own node and climbs to the root. Only the start of a name
    // has to match, so a node called Shop_Main_Left would count, too.
    for (const Node* at = &widget.GetNode(); at; at = at->GetParent())
        if (at->name.starts_with("Shop_Main") || at->name.starts_with("Shop_Npc")) return true;
    return false;
}

TIndicatorOption::TIndicatorOption() : AniState(eTweenSelfState::Loop) {}

void VtUIIndicator::OnCreated() {
    // The players are remembered because Init may move MyWidget to another panel, where a later
    // search below this node would not find the players under it.
    for (VtUITweenAnimPlayer* player : GetNode().GetAllBelow<VtUITweenAnimPlayer>(true))
        TweenAnimPlayers.push_back(player);
}

void VtUIIndicator::Init(UIWidget& target, float) {
    TargetWidget = target;
    if (!MyWidget) return;
    // The sign stays hidden until OnLateFrame has given it the target's size and place. Otherwise
    // it could show up for a moment where it was last used.
    MyWidget->GetNode().SetActive(false);
    if (Panel* panel = IsBehindMarks ? target.GetPanel() : nullptr)
        MyWidget->GetNode().SetParent(&panel->GetNode(), false);
}

void VtUIIndicator::Clear() {
    TargetWidget = nullptr;
    // Undoes the move made by Init, so that the sign goes back to the pool in one piece and does
    // not depend on the target's panel any more.
    if (MyWidget && IsBehindMarks) MyWidget->GetNode().SetParent(&GetNode(), false);
}

void VtUIIndicator::Play(eTweenSelfState state, bool instant) {
    for (const Ref<VtUITweenAnimPlayer>& player : TweenAnimPlayers)
        if (player) player->SetSelfTweenAnimation(state, instant, false);
}

void VtUIIndicator::SetTweenSelfAnimation(eTweenSelfState state) {
    float longest = 0;
    for (const Ref<VtUITweenAnimPlayer>& player : TweenAnimPlayers)
        if (player) longest = std::max(longest, player->GetTweenSelfDuration(state));
    // If no player has a Loop animation, the signs jump straight to their Enable state instead.
    // With Loop durations of 0 and 0.8, the longest is 0.8, and all players get Loop as usual.
    const bool isMissing = longest <= 0 && state == eTweenSelfState::Loop;
    Play(isMissing ? eTweenSelfState::Enable : state, isMissing);
}

void VtUIIndicator::SetRotation(const glm::quat& rotation) {
    if (MyWidget) MyWidget->GetNode().SetRotation(rotation);
}

void VtUIIndicator::OnLateFrame() {
    if (!TargetWidget || !MyWidget) return;
    Node& sign = MyWidget->GetNode();
    const Node& target = TargetWidget->GetNode();
    // The size must be set before the sign's centre is read below, because the centre depends on
    // it.
    MyWidget->SetSize(TargetWidget->GetSize());
    const glm::vec3 middle = target.ToWorld({TargetWidget->GetLocalRect().Center(), 0});
    const glm::vec2 own = MyWidget->GetLocalRect().Center();
    // Aligns the two centres even if the sign's pivot is elsewhere. For an unscaled sign of 100 x
    // 40 with its pivot at the lower left, the centre is (50, 20) from its position, so a target
    // centred at (300, 200) puts the sign at (250, 180).
    sign.SetPosition(middle - (sign.ToWorld({own, 0}) - sign.GetPosition()));
    sign.SetActive(IsTargetActive());
}

void VtUIPanelIndicatorMgr::OnCreated() {
    m_instance = this;
    MyPanel = GetNode().Get<Panel>();
    IndicatorPool.SetNodes(GetNode(), "Indicator_Use", "Indicator_UnUse");
}

void VtUIPanelIndicatorMgr::OnDestroyed() {
    // A newer manager may have taken over m_instance by now, and its entry must survive the end of
    // this one.
    if (m_instance == this) m_instance = nullptr;
}

void VtUIPanelIndicatorMgr::OnEnabled() {
    Touch::OnAnyPress().AddOnce({this, &VtUIPanelIndicatorMgr::OnPressAnywhere});
}
void VtUIPanelIndicatorMgr::OnDisabled() {
    Touch::OnAnyPress().Remove({this, &VtUIPanelIndicatorMgr::OnPressAnywhere});
}

void VtUIPanelIndicatorMgr::OnPressAnywhere(Node&, bool pressed) {
    // Releases are ignored, so a highlight that is made while a finger is down outlives the
    // lifting of that finger.
    if (pressed) DespawnByOption(eVtIndicatorOption::DespawnByTouch);
}

VtUIIndicator* VtUIPanelIndicatorMgr::SpawnIndicator(UIWidget* targetWidget, eVtIndicatorOption option) {
    if (!targetWidget || !IndicatorDefault) return nullptr;
    // This comes before the check for None, which is how None removes a highlight. It also means
    // that a widget has at most one entry in the dictionary.
    DeSpawnIndicator(targetWidget);
    if (option == eVtIndicatorOption::None) return nullptr;
    VtUIIndicator* indicator = IsInShop(*targetWidget) ? Spawn(*targetWidget, option, IndicatorDefault_Shop, ShopKind)
                                                       : Spawn(*targetWidget, option, IndicatorDefault, DefaultKind);
    if (indicator) indicator->SetTweenSelfAnimation(eTweenSelfState::Loop);
    return indicator;
}

VtUIIndicator* VtUIPanelIndicatorMgr::SpawnIndicator(UIWidget* targetWidget, eVtIndicatorOption option,
                                                     const TIndicatorOption* tutoOption) {
    if (!tutoOption || !targetWidget) return nullptr;
    const Ref<Template>* source = nullptr;
    switch (tutoOption->ArrowType) {
        case TArrowType::TAP:
            source = &Indicator_Touch;
            break;
        case TArrowType::HOLD:
            source = &Indicator_Hold;
            break;
        case TArrowType::ARROW:
            source = &Indicator_Arrow;
            break;
        case TArrowType::UI_DEFAULT:
            source = &IndicatorDefault;
            break;
    }
    // Checked before DespawnAll, so a missing template or an unhandled ArrowType leaves the
    // current highlights as they are.
    if (!source || !*source) return nullptr;
    DespawnAll();
    if (option == eVtIndicatorOption::None) return nullptr;
    VtUIIndicator* indicator = Spawn(*targetWidget, option, *source, int(tutoOption->ArrowType));
    if (!indicator) return nullptr;
    // The tutorial's hand reaches beyond its target. Lists have their own panels above the window's panel, and the hand
    // must be drawn above these panels, too.
    if (MyPanel && TargetPanel) MyPanel->SetDepth(TargetPanel->GetDepth() + 5);
    // For TArrowDirection::RIGHT, the same picture is mirrored.
    const glm::vec3 scale = indicator->GetNode().GetLocalScale();
    // The x scale is set to 1 or -1 rather than multiplied by it, because a pooled sign may still
    // be mirrored from its last use.
    indicator->GetNode().SetLocalScale(
        {tutoOption->Arrowdirection == TArrowDirection::RIGHT ? -1 : 1, scale.y, scale.z});
    indicator->SetRotation(Angles::ToTurn({0, 0, tutoOption->ArrowAngle}));
    indicator->SetTweenSelfAnimation(tutoOption->AniState);
    return indicator;
}

VtUIIndicator* VtUIPanelIndicatorMgr::Spawn(UIWidget& target, eVtIndicatorOption option, const Ref<Template>& source,
                                            int kind) {
    // Must run before the new entry is stored: a change of panel calls DespawnAll, which would
    // remove the new highlight as well.
    SetTargetPanel(target.GetPanel(), option);
    VtUIIndicator* indicator = IndicatorPool.UseItem<VtUIIndicator>(source.Get(), glm::vec3(0), kind);
    if (!indicator) return nullptr;
    // GiveBack needs the kind to return the sign to the same part of the pool.
    indicator->indicatorKind = kind;
    CurrentIndicatorDic.Set(target.GetId(), {indicator, option});
    indicator->Init(target);
    return indicator;
}

void VtUIPanelIndicatorMgr::GiveBack(const Entry& entry) {
    if (!entry.mIndicator) return;
    entry.mIndicator->Clear();
    IndicatorPool.UnUseItem(*entry.mIndicator, entry.mIndicator->indicatorKind);
    if (!entry.mIndicator->MyWidget) entry.mIndicator->GetNode().DestroyNow();  // MyWidget was destroyed with its panel
}

bool VtUIPanelIndicatorMgr::DeSpawnIndicator(const UIWidget* targetWidget) {
    return targetWidget && IndicatorDefault && DeSpawnIndicator(targetWidget->GetId());
}

bool VtUIPanelIndicatorMgr::DeSpawnIndicator(int32_t id) {
    const Entry* found = CurrentIndicatorDic.Find(id);
    if (!found) return false;
    // A copy, because `found` points into the dictionary and the entry is removed before it is
    // given back.
    const Entry entry = *found;
    CurrentIndicatorDic.Remove(id);
    GiveBack(entry);
    if (CurrentIndicatorDic.empty()) TargetPanel = nullptr;
    return true;
}

void VtUIPanelIndicatorMgr::DespawnAll() {
    // The dictionary is emptied first, so the loop runs over a separate copy that nothing called
    // from GiveBack can change.
    for (const auto& [id, entry] : std::exchange(CurrentIndicatorDic, {})) GiveBack(entry);
    TargetPanel = nullptr;
}

template <class F>
void VtUIPanelIndicatorMgr::DespawnIf(F&& goes) {
    // The ids are collected first, since DeSpawnIndicator removes entries and must not do so while
    // the dictionary is being iterated. Entries whose sign was destroyed go as well, and `goes`
    // can rely on a sign that exists.
    std::vector<int32_t> removeList;
    for (const auto& [id, entry] : CurrentIndicatorDic)
        if (!entry.mIndicator || goes(entry)) removeList.push_back(id);
    for (int32_t id : removeList) DeSpawnIndicator(id);
}

void VtUIPanelIndicatorMgr::DespawnByOption(eVtIndicatorOption option) {
    DespawnIf([option](const Entry& entry) { return VtUtil::HasBitFlag(entry.mOption, option); });
}

Routine VtUIPanelIndicatorMgr::Init_Indicator(Ref<VtUIIndicator> indicator, Ref<UIWidget> target) {
    co_await Seconds(0.5);
    // Either of the two may have been destroyed during the half second of waiting.
    if (indicator && target) indicator->Init(*target);
}

void VtUIPanelIndicatorMgr::SetTargetPanel(Panel* target, eVtIndicatorOption option) {
    if (TargetPanel && TargetPanel != target) DespawnAll();
    // Further highlights in the same panel stop here, so the clipping chosen for the first one
    // stays until TargetPanel is cleared or changes.
    if (!MyPanel || !target || TargetPanel == target) return;
    TargetPanel = target;
    MyPanel->SetClipping(VtUtil::HasBitFlag(option, eVtIndicatorOption::IgnorePanelClipping)
                             ? PanelClipping::ConstrainButDontClip
                             : target->GetClipping());
    MyPanel->SetDepth(target->GetDepth() + 1);
    if (target->GetClipping() == PanelClipping::None) return;
    MyPanel->anchorOffset = target->anchorOffset;
    MyPanel->softBorderPadding = target->softBorderPadding;
    MyPanel->SetClipSoftness(target->GetClipSoftness());
    MyPanel->clipTexture = target->clipTexture;
    CopyRegion();
    MyPanel->anchorUpdate = AnchorUpdate::OnUpdate;
    MyPanel->SetAnchor(&target->GetNode());
    MyPanel->UpdateAnchors();
}

void VtUIPanelIndicatorMgr::CopyRegion() {
    // Both panels must exist. The callers check this.
    MyPanel->SetBaseClipRegion(TargetPanel->GetBaseClipRegion());
    MyPanel->SetClipOffset(TargetPanel->GetClipOffset());
}

void VtUIPanelIndicatorMgr::OnLateFrame() {
    if (CurrentIndicatorDic.empty()) return;
    if (TargetPanel && MyPanel) {
        const bool clips = TargetPanel->GetClipping() != PanelClipping::None;
        // A clipped panel with anchors needs nothing here, because SetTargetPanel has anchored
        // MyPanel to it. In the other cases the position is copied each frame, without z, and for
        // clipped panels also the region, which moves when the panel scrolls.
        if (!clips || !TargetPanel->IsAnchored()) {
            const glm::vec3 place = TargetPanel->GetNode().GetPosition();
            GetNode().SetPosition({place.x, place.y, GetNode().GetPosition().z});
            if (clips) CopyRegion();
        }
    }
    DespawnIf([](const Entry& entry) {
        // A destroyed target ends its highlight whatever the options are. An inactive one does so
        // only with DespawnByTargetInActive; otherwise the sign is just hidden until the target is
        // active again.
        return entry.mIndicator->IsTargetNull() ||
               (!entry.mIndicator->IsTargetActive() &&
                VtUtil::HasBitFlag(entry.mOption, eVtIndicatorOption::DespawnByTargetInActive));
    });
}
