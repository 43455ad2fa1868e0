/*
 * Stores one entry for each pair of kind and key, and keeps the widgets of these entries in the
 * right place. AddBalloon finds or makes the entry, SpawnBalloon takes a widget from the pool, and
 * FollowCamera and UpdateBalloonTransform convert the entry's field position to a place in the
 * panel. Work that would be wasteful after every single change, such as sorting by depth and
 * folding garden beds, is only flagged here and done once in OnLateFrame. A removal destroys the
 * entry, so pointers and references to it end there, while the widget goes back to the pool.
 */
#include "game/field/balloons/VtUIPanelFieldBalloon.h"

#include "core/scene/VtCamera.h"
#include "core/scene/VtUtilTemplate.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Touch.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldDepthChecker.h"
#include "game/field/objects/ObjectManager.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIPanelFieldBalloon, Component, FIELD(MyPanel))

namespace {

constexpr float BalloonReach = 150;        // how far a balloon's parts may lie from its tip
// The margin must be larger than BalloonReach, or FollowCamera would place every balloon again in
// each call. In a view of 1280 by 720, the margins are 448 and 252, so the view can move 298
// sideways or 102 up or down before the balloons are checked again.
constexpr float SurroundingsPart = 0.35f;  // a margin around the view, as a fraction of the view's size

Rect Widened(const Rect& area, glm::vec2 by) {
    return {area.x - by.x, area.y - by.y, area.width + 2 * by.x, area.height + 2 * by.y};
}

// The scale of the balloons above objects. In the photo mode, balloons shrink when the camera zooms out, so that they
// don't hide the field.
float GetBalloonScale() {
    const CameraCtrl* camera = CameraCtrl::instance.Get();
    if (!camera || VtUIMode::Current() != eVtUIMode::Screenshot) return 1;
    // Zooming in doesn't enlarge the balloons. With a usual zoom of 1, a factor of 0.5 gives the
    // scale 0.5, and a factor of 2 still gives 1.
    return std::min(camera->GetZoomFactor() / camera->GetUsualZoom(), 1.0f);
}

bool Contains(const Rect& area, const Rect& part) {
    return part.x >= area.x && part.y >= area.y && part.Right() <= area.Right() && part.Top() <= area.Top();
}

}  // namespace

static Ref<Template> LoadTemplate(Ref_BalloonIconType kind) {
    using enum Ref_BalloonIconType;
    // Kinds that aren't listed here share the default template, and get their icon after the
    // spawn. Each kind may be listed once; of two entries for a kind, the later one would win.
    static constexpr std::pair<Ref_BalloonIconType, const char*> special[] = {{FRIENDHEART, "FriendVisitHeartBalloon"},
                                                                              {FRIENDCASHFOOD, "Button_Cash_Food"},
                                                                              {INVENFREE, "Indicator_Inven_Free"},
                                                                              {SUMMONNPC, "Button_SummonNPC_Spawn"},
                                                                              {UNSUMMONNPC, "Button_SummonNPC_Despawn"},
                                                                              {AMPOULE, "AmpouleBalloon"},
                                                                              {NOTARGETUSEITEM, "ObjectXBalloon"},
                                                                              {EDITMODE_ZONE, "Button_EditZone"},
                                                                              {HOTTIMEEVENT, "HottimeEventBalloon"},
                                                                              {AIRBALLOONREADY, "ExploreBalloon"},
                                                                              {VOYAGEREADY, "ExploreBalloon"},
                                                                              {ADVENTURECOMPLETE, "ExploreBalloon"},
                                                                              {MUSICBOX, "MusicBoxBalloon"},
                                                                              {DIALOG, "Dialog"},
                                                                              {UPGRADEPROGRESS, "UI_UpgradeProgress"},
                                                                              {ZONEOPEN, "Button_OpenZone"},
                                                                              {SHORTCUT, "ShortCutBalloon"},
                                                                              {UI_LINK, "UILink_Balloon"},
                                                                              {CRAFTING, "UILink_Balloon"}};
    std::string name = "Button_DefaultBalloonIcon";
    for (const auto& [listed, own] : special)
        if (listed == kind) name = own;
    return VtUtil::ResourcesLoad<Template>("Balloons/" + name, eBundleNameType::UI, true, true);
}

void VtUIPanelFieldBalloon::ShowOverlay(bool isShown) {
    if (!instance) return;
    const ObjectManager* objects = ObjectManager::instance.Get();
    // Without an ObjectManager, there is no view mode that could forbid the balloons, so only the
    // other two conditions count.
    const bool isAllowed = (!objects || objects->CurrentViewMode == ViewModeType::NORMAL) &&
                           !VtUIMode::WindowShopEditCircle().IsShown() && VtUIMode::Current() != eVtUIMode::Pet_Care;
    instance->GetNode().SetActive(isShown && isAllowed);
}

void VtUIPanelFieldBalloon::OnCreated() {
    instance = this;
    BalloonPool.SetNodes(MyPanel ? MyPanel->GetNode() : GetNode(), "UseNode", "UnUseNode");
    // Zooming with the mouse wheel can move an object's balloon under the mouse pointer. The wheel must still zoom
    // then.
    Touch::OnAnyScroll().Add({this, [this](Node& under, float amount) {
                                  if (CameraCtrl::instance && under.IsBelow(GetNode()))
                                      CameraCtrl::instance->OnScroll(amount);
                              }});
    // A drag that begins on an object's balloon moves the view. It must not end as a tap on the balloon.
    Touch::OnAnyDragStart().Add({this, [this](Node& pressed) {
                                     if (pressed.IsBelow(GetNode())) Touch::Current().click = TouchPoint::Click::None;
                                 }});
}

void VtUIPanelFieldBalloon::OnLateFrame() {
    // The flags are cleared before the work starts. If the work sets a flag again, the next frame
    // handles it.
    if (std::exchange(isOrderStale, false)) VtFieldDepthChecker::SettingBalloonDepth();
    if (std::exchange(areBedsStale, false)) {
        FoldBeds(Kind::FARMINGRESULT);
        FoldBeds(Kind::SHORTCUT);
    }
    if (VtGlobalGameStatusMgr::CurrentStatusIsPlaying()) FollowCamera();
}

void VtUIPanelFieldBalloon::FollowCamera() {
    if (!MyPanel) return;
    const auto toOverlay = [this](const glm::vec3& point) {
        return glm::vec2(GetNode().ToLocal(VtCamera::FieldPos_To_UIPos(point, true)));
    };
    // The panel lies where the field's origin appears. A balloon's place in the panel therefore
    // depends on the zoom and its own field position, but not on the pan.
    const glm::vec3 origin{toOverlay(glm::vec3(0)), 0};
    const bool isPanned = origin != MyPanel->GetNode().GetLocalPosition();
    if (isPanned) MyPanel->GetNode().SetLocalPosition(origin);

    // Measure the zoom with points far from the origin. Otherwise the rounding errors of a pan would look like a zoom.
    constexpr float way = 100, tolerance = 0.001f;
    glm::mat3x2 now;
    bool isZoomed = false;
    for (int axis = 0; axis < 3; ++axis) {
        // Each column tells how far a point moves in the panel per unit along one axis of the
        // field. If a step of 100 moves the point by (50, 25), the column is (0.5, 0.25).
        now[axis] = (toOverlay(glm::mat3(way)[axis]) - glm::vec2(origin)) / way;
        // The comparison is with the values that were last applied, not with those of the last
        // frame. So a very slow zoom is noticed too, once its small steps add up. The matrix
        // starts as zero, which makes the first call count as a zoom.
        isZoomed |= glm::distance(now[axis], fieldToPanel[axis]) > tolerance;
    }
    const float scale = GetBalloonScale();
    isZoomed |= std::abs(scale - balloonScale) > tolerance;
    if (isPanned || isZoomed) restsSince = Clock::GameTime();
    const Rect view = MyPanel->GetLocalRect();
    // After a mere pan, the balloons keep their places in the panel. They need a new check only
    // when the view, with room for a balloon's parts, leaves the area for which their visibility
    // was decided.
    if (!isZoomed && Contains(surroundings, Widened(view, glm::vec2(BalloonReach)))) return;
    if (isZoomed) fieldToPanel = now, balloonScale = scale;
    surroundings = Widened(view, view.Size() * SurroundingsPart);
    for (const auto& [kind, entries] : KindDic)
        for (const auto& [key, entry] : entries) UpdateBalloonTransform(*entry);
}

void VtUIPanelFieldBalloon::UpdateBalloonTransform(VtUIFieldBalloonInfo& entry) {
    if (!entry.Balloon) return;
    // The columns are weighted with x, y and z. With the columns (0.5, 0.25), (-0.5, 0.25) and (0,
    // 1), the field point (4, 2, 0) lands at (1, 1.5).
    const glm::vec2 place = fieldToPanel * entry.srcWorldPos;
    entry.Balloon->GetNode().SetLocalPosition({place, 0});
    entry.Balloon->GetNode().SetLocalScale(glm::vec3(balloonScale));
    entry.Balloon->SetNearView(surroundings.Contains(place));
}

VtUIFieldBalloonInfo& VtUIPanelFieldBalloon::AddBalloon(Kind kind, int64_t key, const glm::vec3& worldPos,
                                                        eTweenSelfState tweenSelfState,
                                                        const VtBalloonCallbacks& callbacks) {
    // The entry lives behind a unique_ptr, so its address stays the same when the dictionary
    // grows. Placed objects keep a pointer to it.
    std::unique_ptr<VtUIFieldBalloonInfo>& owned = KindDic[kind][key];
    if (!owned) owned = std::make_unique<VtUIFieldBalloonInfo>(kind, key);
    VtUIFieldBalloonInfo& entry = *owned;
    entry.Callbacks = callbacks;
    entry.srcWorldPos = worldPos;
    entry.IsRemoveFlag = false;
    areBedsStale |= kind == Kind::FARMINGRESULT || kind == Kind::SHORTCUT;
    if (!entry.Balloon) SpawnBalloon(entry);
    // The zoom may have changed since the last late frame, so the mapping is brought up to date
    // before the new balloon is placed with it.
    FollowCamera();
    UpdateBalloonTransform(entry);
    if (entry.Balloon && tweenSelfState != eTweenSelfState::None && tweenSelfState != eTweenSelfState::Max)
        entry.Balloon->SetTweenSelfAnimation(tweenSelfState);
    return entry;
}

void VtUIPanelFieldBalloon::SpawnBalloon(VtUIFieldBalloonInfo& entry) {
    Ref<Object> source = BalloonPool.GetPrefabGO<VtUIFieldBalloon>(int(entry.Kind));
    if (!source) source = LoadTemplate(entry.Kind);
    entry.Balloon = BalloonPool.UseItem<VtUIFieldBalloon>(source.Get(), glm::vec3(0), int(entry.Kind));
    // The entry remains without a widget. The next AddBalloon with the same kind and key tries to
    // spawn one again.
    if (!entry.Balloon) return;
    entry.Balloon->Prepare(entry.Kind, entry.UniqueKey);
    entry.Balloon->Init(entry.Kind, entry.UniqueKey, entry.Callbacks);
}

VtUIFieldBalloonInfo* VtUIPanelFieldBalloon::GetBalloonInfo(Kind kind, int64_t key) const {
    // Uses find, because the operator [] would add an empty group for a kind that was only asked
    // about.
    const auto entries = KindDic.find(kind);
    const auto* entry = entries != KindDic.end() ? entries->second.Find(key) : nullptr;
    return entry ? entry->get() : nullptr;
}

VtUIFieldBalloon* VtUIPanelFieldBalloon::GetBallon(Kind kind, int64_t key) const {
    const VtUIFieldBalloonInfo* entry = GetBalloonInfo(kind, key);
    return entry ? entry->Balloon.Get() : nullptr;
}

// Returns a copy, so that callers can remove entries while they loop over the keys.
std::vector<int64_t> VtUIPanelFieldBalloon::GetKeys(Kind kind) const {
    std::vector<int64_t> keys;
    if (const auto entries = KindDic.find(kind); entries != KindDic.end())
        for (const auto& [key, entry] : entries->second) keys.push_back(key);
    return keys;
}

void VtUIPanelFieldBalloon::SetActiveBalloonAll(Kind kind, bool active) {
    for (const int64_t key : GetKeys(kind))
        if (VtUIFieldBalloon* balloon = GetBallon(kind, key)) balloon->GetNode().SetActive(active);
}

bool VtUIPanelFieldBalloon::CloseBalloon(Kind kind, int64_t key) {
    VtUIFieldBalloonInfo* entry = GetBalloonInfo(kind, key);
    return entry && CloseBalloon(*entry);
}

bool VtUIPanelFieldBalloon::CloseBalloon(VtUIFieldBalloonInfo& entry) {
    if (!entry.Balloon) return false;
    // This removal destroys `entry`, so the caller must not use the reference afterwards. With the
    // callback, the entry stays until the callback removes it, and the balloon can still be found
    // while it disappears.
    if (!entry.Callbacks.OnTweenDisabled) return RemoveBalloon(entry.Kind, entry.UniqueKey);
    entry.Balloon->SetTweenSelfAnimation(eTweenSelfState::Disable);
    return true;
}

void VtUIPanelFieldBalloon::CloseBalloonAll(Kind kind) {
    for (const int64_t key : GetKeys(kind))
        if (VtUIFieldBalloonInfo* entry = GetBalloonInfo(kind, key))
            entry->Callbacks.OnTweenDisabled ? CloseBalloon(*entry) : RemoveBalloon(kind, key);
}

bool VtUIPanelFieldBalloon::RemoveBalloon(Kind kind, int64_t key) {
    if (!GetBalloonInfo(kind, key)) return false;
    // Fetched before the entry is removed, because the entry holds the reference to the widget.
    VtUIFieldBalloon* balloon = GetBallon(kind, key);
    // The removed balloon may have stood for a whole patch of beds. The patch must be folded anew,
    // so that another bed's balloon appears.
    areBedsStale |= kind == Kind::FARMINGRESULT || kind == Kind::SHORTCUT;
    KindDic[kind].Remove(key);
    if (balloon) BalloonPool.UnUseItem(*balloon, int(kind));
    return true;
}

bool VtUIPanelFieldBalloon::RemoveBalloon(Kind kind) {
    // Drops all entries of the kind in one step. The flag for the beds isn't needed here, since no
    // balloon of the kind is left to unfold.
    if (KindDic.erase(kind) == 0) return false;
    BalloonPool.UnUseItemAll<VtUIFieldBalloon>(int(kind));
    return true;
}

void VtUIPanelFieldBalloon::SetRemoveFlagAll(Kind kind) {
    for (const int64_t key : GetKeys(kind)) GetBalloonInfo(kind, key)->IsRemoveFlag = true;
}

void VtUIPanelFieldBalloon::DoRemoveByFlag(Kind kind) {
    for (const int64_t key : GetKeys(kind))
        if (const VtUIFieldBalloonInfo* entry = GetBalloonInfo(kind, key); entry && entry->IsRemoveFlag)
            RemoveBalloon(kind, key);
}

void VtUIPanelFieldBalloon::DestroyAllDespawned() {
    if (IsDestroyAllDespawned) BalloonPool.DestroyAllDespawned();
}
