// The depth sort decides in which order the field's objects are drawn. SettingDepth requests a sort, which then runs
// late in the frame. Between the sorting orders of standing objects, the sort leaves gaps for walking characters.
#include "core/scene/VtSortingLayer.h"
#include "core/settings/Constants.h"
#include "core/state/VtGameReset.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Engine.h"
#include "game/field/balloons/VtUIFieldBalloonInfo.h"
#include "game/field/grid/VtFieldDepthChecker.h"

using Checker = VtFieldDepthChecker;
using enum Checker::eLayerKind;

class VtGlobalSettingDepthMgr {
public:
    static VtGlobalSettingDepthMgr& Get() {
        static auto* sort = new VtGlobalSettingDepthMgr;  // never destroyed, because objects unregister even at exit
        return *sort;
    }

    void RunPass();
    void Add(Checker& object);
    bool SortIn(Checker& object);
    void Remove(const Checker& object) {
        RegistryDic.Remove(object.GetId());
        // The lists of standing and walking objects on the floor must be rebuilt without this object.
        if (object.CurrentRoomLayerKind() == Furniture_Floor) isFloorDivided = false;
    }
    void OrderBalloons();

    // Visits the objects of one kind, in drawing order or in reverse, until `visit` returns true.
    template <class Visit>
    bool Walk(Checker::eLayerKind kind, bool backwards, Visit visit) {
        if (size_t(kind) >= SettingDepthDic.size()) return false;
        const Group& group = InOrder(kind);
        for (size_t i = 0; i < group.size(); ++i) {
            Checker* object = group[backwards ? group.size() - 1 - i : i].Get();
            if (object && object->IsRegistered && visit(*object)) return true;
        }
        return false;
    }

    Dict<int32_t, Ref<Checker>> RegistryDic;
    int32_t SettingDepthOption = 0;

private:
    using Group = std::vector<Ref<Checker>>;
    // A walking object in the floor layer, and the number of standing objects behind it.
    struct Mover {
        Ref<Checker> object;
        size_t place = 0;
    };

    void Regroup();
    void FullPass(int32_t option);
    void OrderGroups(Checker::eLayerKind first, Checker::eLayerKind last);
    void DynamicPass();
    void Prioritise(const Group& group);
    void CalculateBackObjectList(Checker& object);
    void CalculateDepthPriority(Checker& object);
    void CollectBackObject(Checker& object, const Checker& from, int32_t least);
    void CalculateDynamicDepthPriority(Checker& object);
    void LiftOverBackObjects(Checker& object);
    static bool TakeFreeOrders(const Group& group, size_t place);
    static void FinishKey(Checker& object);
    static void Sort(Group& group);
    void SeparateMovers();
    void PlaceMovers();
    Group& InOrder(Checker::eLayerKind kind);

    std::array<Group, size_t(EditMode_AttachObject) + 1> SettingDepthDic;
    // The objects in the floor layer, divided into those that stand and those that walk.
    Group standing;
    std::vector<Mover> movers;
    bool isFloorDivided = false, haveMoversMoved = false;
    bool isRunning = false;
    uint32_t visit = 0;
};

namespace {

constexpr Checker::eLayerKind sSquareShotRayCastKinds[] = {
    NoSettingChar,  EditMode_AttachObject, FlatTile,       Furniture_Puton, Furniture_Floor,
    Furniture_Flat, Furniture_Carpets,     Furniture_Wall, Image_YDepth,    TouchTrigger};
constexpr std::span sDefaultShotRayCastKinds = std::span(sSquareShotRayCastKinds).subspan(1);

constexpr int32_t LIFT = Constants::ROOM_DEPTH_PRIORITY_GAP / 2;  // lifts a standing object above what is behind it
constexpr int32_t SPARE_ORDERS = 100;  // unused sorting orders after each standing object, for objects placed later
// Lifts a walking object above what is behind it, but not above what stands in front of it.
constexpr int32_t SMALL_LIFT = Constants::ROOM_DEPTH_PRIORITY_GAP / 4;

// The sorting layer in which objects of this kind are drawn; null if the depth sort skips them.
const char* SortingLayerOf(Checker::eLayerKind kind) {
    if (kind >= NoSetting && kind <= TouchTrigger) return nullptr;
    if (kind <= Image_FloorOver) return VtSortingLayer::Background;
    if (kind <= Furniture_Carpets) return VtSortingLayer::Carpet;
    if (kind == Image_Light) return VtSortingLayer::Shadow;
    if (kind == Furniture_Flat) return VtSortingLayer::FieldFlat;
    return kind <= Furniture_Puton ? VtSortingLayer::Field : VtSortingLayer::FieldOver;
}

bool IsBefore(const Ref<Checker>& left, const Ref<Checker>& right) {
    return Checker::SortFunc(left.Get(), right.Get()) < 0;
}

// Whether `other` lies farther back on the floor than `front`.
bool IsBeyond(const Checker& front, const Checker& other) {
    const TileCoord first = front.GetFirstTileCoordinate(), last = front.GetLastTileCoordinate(),
                    otherFirst = other.GetFirstTileCoordinate(), otherLast = other.GetLastTileCoordinate();
    return (otherFirst.x > last.x && otherLast.y >= first.y) || (otherFirst.y > last.y && otherLast.x >= first.x);
}

bool IsBehindOnFloor(const Checker& front, const Checker& other) {
    return IsBeyond(front, other) || Checker::CheckIn_Range_Floor(front, other, 0) || other.IsOverTileCoord(front);
}

// Finds the objects under a point of the screen, from front to back. Calls `found(object, isShown)` for each object,
// until `found` returns true. `isShown` is false if the point hits only the object's collider, not its picture.
template <class Found>
void Shoot(glm::vec2 screenPos, eVtRayCastKind kind, std::span<const Checker::eLayerKind> shotKinds, Found found) {
    const Camera* camera = Camera::GetMain();
    if (!camera) return;
    const Ray ray = camera->ScreenRay(screenPos);
    VtGlobalSettingDepthMgr& sort = VtGlobalSettingDepthMgr::Get();
    std::vector<std::pair<Checker*, bool>> stacked;
    if (std::ranges::count(shotKinds, Furniture_Puton))
        sort.Walk(Furniture_Puton, true, [&](Checker& object) {
            if (Physics::Hit hit; object.RayCast(kind, ray, hit)) stacked.emplace_back(&object, object.ShowsAt(hit));
            return false;
        });
    for (const Checker::eLayerKind layerKind : shotKinds) {
        if (layerKind == Furniture_Puton) continue;
        const bool isDone = sort.Walk(layerKind, true, [&](Checker& object) {
            for (const auto& [top, isShown] : stacked)  // objects that stand on `object` are in front of it
                if (top->GetParentDepthChecker() == &object && found(*top, isShown)) return true;
            Physics::Hit hit;
            Checker* over = object.RayCastOver(kind, ray, hit);
            return (over && found(*over, true)) ||
                   (object.RayCast(kind, ray, hit) && found(object, object.ShowsAt(hit)));
        });
        if (isDone) return;
    }
}

const bool joined = (Engine::On(Engine::Stage::Depth, Checker::UpdateSettingDepth), true);
const VtGameReset reset(VtGameReset::Field, [] { VtFieldDepthChecker::ForceFieldOption = false; });

}  // namespace

void VtGlobalSettingDepthMgr::RunPass() {
    if (!SettingDepthOption || isRunning) return;
    struct Running {
        ~Running() { sort.isRunning = false, sort.SettingDepthOption = 0; }
        VtGlobalSettingDepthMgr& sort;
    } running{*this};
    isRunning = true;

    if (SettingDepthOption & Checker::DynamicObject && Checker::ForceFieldOption) SettingDepthOption |= Checker::Field;
    const int32_t option = SettingDepthOption;
    if (option & Checker::CalculateLayerKind) Regroup();
    if (option & Checker::CalculateLayerKind && !(option & Checker::Field)) {
        // Hit tests need the objects of each group in drawing order.
        for (Group& group : SettingDepthDic) Sort(group);
        // Picking up an object changes the drawing order only in the sorting layer FieldOver.
        OrderGroups(Area_Region, EditMode_AttachObject);
    }
    if (option & (Checker::Background | Checker::Field)) FullPass(option);
    if (option & Checker::DynamicObject && !(option & Checker::Field)) DynamicPass();
}

// Rebuilds the groups. Objects that stay in their group keep their order, which leaves little to sort.
void VtGlobalSettingDepthMgr::Regroup() {
    const uint32_t unplaced = ++visit;
    for (auto& [id, object] : RegistryDic) {
        if (!object) continue;
        object->LastApplyRoomLayerKind = NoSetting;
        if (!object->IsUseDepthChecker()) continue;
        object->LastApplyRoomLayerKind = object->m_CurrentRoomLayerKind = object->GetRoomLayerKind();
        object->lastVisit = unplaced;
    }
    // Returns true only at the first call for each object, so that no object gets two places in the groups.
    const auto takePlace = [unplaced](Checker& object) { return std::exchange(object.lastVisit, 0) == unplaced; };
    for (size_t kind = 0; kind < SettingDepthDic.size(); ++kind)
        std::erase_if(SettingDepthDic[kind], [&](const Ref<Checker>& object) {
            return !object || size_t(object->LastApplyRoomLayerKind) != kind || !takePlace(*object);
        });
    for (auto& [id, object] : RegistryDic)
        if (object && takePlace(*object)) SettingDepthDic[size_t(object->LastApplyRoomLayerKind)].push_back(object);
    isFloorDivided = haveMoversMoved = false;
}

void VtGlobalSettingDepthMgr::Add(Checker& object) {
    object.ResetRoomLayerKind();
    const Checker::eLayerKind kind = object.CurrentRoomLayerKind();
    if (isRunning || kind == object.LastApplyRoomLayerKind) return;
    InOrder(Furniture_Floor);
    isFloorDivided = false;
    for (Group& group : SettingDepthDic) std::erase(group, &object);
    Group& group = SettingDepthDic[size_t(kind)];
    group.insert(std::ranges::upper_bound(group, Ref(object), IsBefore), object);
    object.LastApplyRoomLayerKind = kind;
}

// Puts one object into the drawing order. Returns false if the whole field must be sorted instead.
bool VtGlobalSettingDepthMgr::SortIn(Checker& object) {
    constexpr size_t mostLifted = 8;
    if (SettingDepthOption & (Checker::Background | Checker::Field) || isRunning || !Constants::UseSortingOrder ||
        object.GetRoomLayerKind() != Furniture_Floor)
        return false;
    RunPass();
    Physics::Step();  // finds what the object overlaps at its new place
    std::erase(SettingDepthDic[size_t(object.LastApplyRoomLayerKind)], &object);
    object.LastApplyRoomLayerKind = object.m_CurrentRoomLayerKind = Furniture_Floor;
    Group& group = InOrder(Furniture_Floor);
    isFloorDivided = false;
    std::vector<Checker*> lifted{&object};
    for (size_t i = 0; i < lifted.size(); ++i) {
        Checker& each = *lifted[i];
        std::erase(group, &each);
        LiftOverBackObjects(each);
        const auto place = group.insert(std::ranges::upper_bound(group, Ref(each), IsBefore), each);
        if (!TakeFreeOrders(group, size_t(place - group.begin()))) return false;
        for (const Ref<Checker>& other : each.StayTriggerDic) {
            if (!other || !other->IsRegistered || other->LastApplyRoomLayerKind != Furniture_Floor ||
                other->IsDynamicObject() || !IsBehindOnFloor(*other, each) || !IsBefore(other, each))
                continue;
            if (lifted.size() == mostLifted || std::ranges::count(lifted, other.Get())) return false;
            lifted.push_back(other.Get());
        }
    }
    if (object.IsHaveBalloon()) OrderBalloons();
    SettingDepthOption |= Checker::DynamicObject;
    return true;
}

void VtGlobalSettingDepthMgr::LiftOverBackObjects(Checker& object) {
    CalculateBackObjectList(object);
    object.isPriorityKnown = true;
    object.FinalDepthPriorityArray.clear();
    for (const Checker* back : std::exchange(object.tempBackObjectList, {}))
        if (const int32_t lifted = back->StaticFinalDepthPriority + LIFT; lifted > object.DepthPriority())
            object.FinalDepthPriorityArray.push_back(lifted);
    FinishKey(object);
}

// Draws an object between its nearest immovable neighbours in the group. Returns false if there aren't enough free
// sorting orders between them.
bool VtGlobalSettingDepthMgr::TakeFreeOrders(const Group& group, size_t place) {
    constexpr int32_t gap = Constants::FIELD_OBJECT_SPRITE_DEPTH_GAP;
    const auto stands = [](const Ref<Checker>& object) {
        return object && object->IsRegistered && !object->IsDynamicObject();
    };
    Checker& object = *group[place];
    const auto front = std::find_if(group.begin() + ptrdiff_t(place) + 1, group.end(), stands);
    const auto back = std::find_if(std::make_reverse_iterator(group.begin() + ptrdiff_t(place)), group.rend(), stands);
    if (back == group.rend()) return false;
    const int32_t first = (*back)->MyLastSortingOrder + gap,
                  size = object.MyLastSortingOrder - object.MyStartSortingOrder + gap,
                  last = front == group.end() ? first + size + SPARE_ORDERS : (*front)->MyStartSortingOrder;
    int32_t order = first + std::max((last - first - size) / 2, 0);
    object.SetSpriteDepth(SortingLayerOf(Furniture_Floor), order);
    return order <= last;
}

void VtGlobalSettingDepthMgr::FullPass(int32_t option) {
    if (option & Checker::Field) {
        Physics::Step();  // finds the overlaps of objects that were placed in this frame
        // OrderGroups needs the sort keys of objects that stand on others, so calculate these keys first.
        Prioritise(InOrder(Furniture_Puton));
    }
    OrderGroups(option & Checker::Background ? None : EditArea,
                option & Checker::Field ? EditMode_AttachObject : Image_FloorOver);
    OrderBalloons();
}

void VtGlobalSettingDepthMgr::OrderGroups(Checker::eLayerKind first, Checker::eLayerKind last) {
    std::string layer;
    int32_t order = 0;
    for (auto number = size_t(first); number <= size_t(last); ++number) {
        const auto kind = Checker::eLayerKind(number);
        const char* name = SortingLayerOf(kind);
        if (!name) continue;
        Group& group = InOrder(kind);
        if (group.empty()) continue;
        if (layer != name) order = (layer = name) == VtSortingLayer::Shadow ? 1 : Constants::FIELD_DEPTH_START;

        if (kind == Furniture_Wall || kind == Furniture_Floor) Prioritise(group);
        Sort(group);
        if (kind == Furniture_Floor) isFloorDivided = false;
        glm::vec3 zPos(0);
        // Objects that stand on another object get their sorting orders from that object.
        if (kind != Furniture_Puton)
            Walk(kind, false, [&](Checker& object) {
                if (Constants::UseSortingOrder)
                    object.SetSpriteDepth(layer, order);
                else
                    object.SetSpriteZPos(layer, order, zPos);
                if (kind == Furniture_Floor) order += SPARE_ORDERS;
                return false;
            });
        ++order;
    }
}

void VtGlobalSettingDepthMgr::Prioritise(const Group& group) {
    for (const Ref<Checker>& object : group)
        if (object) CalculateBackObjectList(*object);
    for (const Ref<Checker>& object : group)
        if (object) CalculateDepthPriority(*object);
    for (const Ref<Checker>& object : group)
        if (object) object->tempBackObjectList.clear();
}

// Lists the objects that lie behind `object`, except walking ones.
void VtGlobalSettingDepthMgr::CalculateBackObjectList(Checker& object) {
    // Hidden objects aren't registered, and need no new sort key.
    object.isPriorityKnown = !object.IsRegistered;
    if (!object.IsRegistered) return;
    const Checker::eLayerKind kind = object.CurrentRoomLayerKind();
    const Checker* parent = object.GetParentDepthChecker();
    const auto isBehind = [&](const Checker& other) {
        if (kind == Furniture_Wall)
            return other.GetWallKind() == object.GetWallKind() && object.MyCoord().y > other.MyCoord().y &&
                   Checker::CheckIn_Range_Wall(object, other);
        if (!parent) return IsBehindOnFloor(object, other);
        return other.GetParentDepthChecker() == parent && object.DepthPriority() <= other.DepthPriority() &&
               Checker::CheckIn_Range_Floor(object, other, 0);
    };
    for (const Ref<Checker>& other : object.StayTriggerDic)
        if (other && other->IsRegistered && other->LastApplyRoomLayerKind == kind && !other->IsDynamicObject() &&
            isBehind(*other))
            object.tempBackObjectList.push_back(other.Get());
}

void VtGlobalSettingDepthMgr::CalculateDepthPriority(Checker& object) {
    if (std::exchange(object.isPriorityKnown, true)) return;
    // Objects can form a cycle in which each lies behind the next. Other objects in the cycle then read this
    // preliminary value.
    object.StaticFinalDepthPriority = object.DepthPriority();
    for (Checker* back : object.tempBackObjectList) CalculateDepthPriority(*back);
    object.FinalDepthPriorityArray.clear();
    ++visit;
    CollectBackObject(object, object, object.DepthPriority());
    FinishKey(object);
}

// Visits all objects behind `from`. Appends the priority of each, plus LIFT, to the sort key of `object`. Skips values
// up to `least`.
void VtGlobalSettingDepthMgr::CollectBackObject(Checker& object, const Checker& from, int32_t least) {
    for (Checker* back : from.tempBackObjectList) {
        if (std::exchange(back->lastVisit, visit) == visit || back->StaticFinalDepthPriority + LIFT < least) continue;
        if (const int32_t lifted = back->DepthPriority() + LIFT; lifted > least)
            object.FinalDepthPriorityArray.push_back(lifted);
        CollectBackObject(object, *back, least);
    }
}

void VtGlobalSettingDepthMgr::FinishKey(Checker& object) {
    object.FinalDepthPriorityArray.push_back(object.DepthPriority());
    std::ranges::sort(object.FinalDepthPriorityArray, std::greater());
    object.StaticFinalDepthPriority = object.FinalDepthPriorityArray.front();
}

void VtGlobalSettingDepthMgr::Sort(Group& group) {
    std::erase(group, nullptr);
    // Moves only the objects that are out of order, which are usually few. If there are many, sorts the whole group.
    constexpr int mostMoves = 64;
    int moves = 0;
    for (auto stray = std::ranges::is_sorted_until(group, IsBefore); stray != group.end();
         stray = std::is_sorted_until(stray, group.end(), IsBefore)) {
        if (++moves > mostMoves) return void(std::ranges::sort(group, IsBefore));
        std::rotate(std::upper_bound(group.begin(), stray, *stray, IsBefore), stray, stray + 1);
    }
}

// Gives each walking object a sorting order, so that it is drawn after the standing objects behind it and before those
// in front of it.
void VtGlobalSettingDepthMgr::DynamicPass() {
    static const std::string layer = VtSortingLayer::Field;
    constexpr int32_t gap = Constants::FIELD_OBJECT_SPRITE_DEPTH_GAP;
    PlaceMovers();
    bool hasBalloon = false;
    glm::vec3 zPos(0);
    int32_t next = std::numeric_limits<int32_t>::min();
    for (const auto& [object, place] : movers) {
        if (!object || !object->IsRegistered) continue;
        const Checker* before = place ? standing[place - 1].Get() : nullptr;
        const int32_t free = before ? before->MyLastSortingOrder : Constants::FIELD_DEPTH_START - gap;
        // Keeps a character in front of the object at which the character works. This isn't done if the object is an
        // animal, because the order of animals changes in this loop, too.
        const Checker* work = object->WorksAt();
        if (work && !work->IsDynamicObject() && free < work->MyStartSortingOrder) continue;
        int32_t depth = next = std::clamp(next, free, free + gap - 2);
        if (Constants::UseSortingOrder)
            object->SetSpriteDepth(layer, depth);
        else
            object->SetSpriteZPos(layer, Constants::FIELD_DEPTH_START, zPos);
        object->MyLastSortingLayerName = layer;
        object->MyStartSortingOrder = next++;
        object->MyLastSortingOrder = depth;
        hasBalloon |= object->IsHaveBalloon();
    }
    if (hasBalloon) OrderBalloons();
}

void VtGlobalSettingDepthMgr::SeparateMovers() {
    const Group& floor = InOrder(Furniture_Floor);
    standing.clear();
    movers.clear();
    for (const Ref<Checker>& object : floor) {
        if (!object || !object->IsRegistered) continue;
        if (object->IsDynamicObject())
            movers.push_back({object});
        else if (object->MyLastSortingLayerName == VtSortingLayer::Field)  // the name is empty before the first sort
            standing.push_back(object);
    }
    isFloorDivided = true;
}

void VtGlobalSettingDepthMgr::PlaceMovers() {
    if (!isFloorDivided) SeparateMovers();
    std::erase_if(movers, [](const Mover& mover) { return !mover.object; });
    // Go from back to front, since a mover's sort key depends on the keys of the movers behind it.
    std::ranges::sort(movers, {}, [](const Mover& mover) { return mover.object->DepthPriority(); });
    for (const Mover& mover : movers) CalculateDynamicDepthPriority(*mover.object);
    std::ranges::sort(movers, IsBefore, &Mover::object);
    for (Mover& mover : movers)
        mover.place = size_t(std::ranges::lower_bound(standing, mover.object, IsBefore) - standing.begin());
    haveMoversMoved = true;
}

void VtGlobalSettingDepthMgr::CalculateDynamicDepthPriority(Checker& object) {
    std::vector<int32_t>& lifts = object.FinalDepthPriorityArray;
    lifts.clear();
    if (object.CurrentRoomLayerKind() == Furniture_Floor && !object.GetParentDepthChecker()) {
        const int32_t own = object.DepthPriority();
        for (const Ref<Checker>& other : object.StayTriggerDic) {
            if (!other || other->CurrentRoomLayerKind() != Furniture_Floor) continue;
            if (own <= other->DepthPriority() && !IsBehindOnFloor(object, *other)) continue;
            if (!other->IsDynamicObject())
                lifts.push_back(SMALL_LIFT + other->StaticFinalDepthPriority);
            else if (own <= other->DepthPriority())
                lifts.push_back(SMALL_LIFT + other->DepthPriority() + LIFT);
            else
                lifts.insert(lifts.end(), other->FinalDepthPriorityArray.begin(), other->FinalDepthPriorityArray.end());
        }
        // Remove duplicates, since several overlapping objects can add the same priority.
        std::ranges::sort(lifts);
        lifts.erase(std::ranges::unique(lifts).begin(), lifts.end());
    }
    FinishKey(object);
}

VtGlobalSettingDepthMgr::Group& VtGlobalSettingDepthMgr::InOrder(Checker::eLayerKind kind) {
    Group& group = SettingDepthDic[size_t(kind)];
    if (kind != Furniture_Floor || !std::exchange(haveMoversMoved, false)) return group;
    std::erase_if(group, [](const Ref<Checker>& object) { return !object || object->IsDynamicObject(); });
    for (const Mover& mover : movers)
        if (mover.object) group.insert(std::ranges::upper_bound(group, mover.object, IsBefore), mover.object);
    return group;
}

void VtGlobalSettingDepthMgr::OrderBalloons() {
    int32_t order = 0;
    for (const Checker::eLayerKind kind : {Furniture_Flat, Furniture_Floor, Furniture_Puton}) {
        Walk(kind, false, [&](const Checker& object) {
            if (VtUIFieldBalloonInfo* balloon = object.UIBalloonInfo()) balloon->SetSpriteDepth(order);
            return false;
        });
        ++order;
    }
}

void VtFieldDepthChecker::Register() {
    if (std::exchange(IsRegistered, true)) return;
    LastApplyRoomLayerKind = NoSetting;
    VtGlobalSettingDepthMgr::Get().RegistryDic.Set(GetId(), this);
    // Sorting by depth leaves out disabled objects. This object has just been enabled, so request a new sort.
    if (IsUseDepthChecker()) SettingDepth(CalculateLayerKind);
}

void VtFieldDepthChecker::Unregister() {
    if (!std::exchange(IsRegistered, false)) return;
    LastApplyRoomLayerKind = NoSetting;
    VtGlobalSettingDepthMgr::Get().Remove(*this);
}

void VtFieldDepthChecker::SettingDepth(eSettingDepthOption option, std::string_view debugString, bool immediate) {
    VtGlobalSettingDepthMgr::Get().SettingDepthOption |= option;
    if (immediate) UpdateSettingDepth();
}

void VtFieldDepthChecker::UpdateSettingDepth() { VtGlobalSettingDepthMgr::Get().RunPass(); }

void VtFieldDepthChecker::SettingDepthOf(VtFieldDepthChecker& depthChecker) {
    if (!VtGlobalSettingDepthMgr::Get().SortIn(depthChecker)) SettingDepth(CalculateLayerKind | Field, {}, true);
}

bool VtFieldDepthChecker::AddToSettingDepthDic(VtFieldDepthChecker* depthChecker) {
    if (depthChecker) VtGlobalSettingDepthMgr::Get().Add(*depthChecker);
    return depthChecker;
}

void VtFieldDepthChecker::SettingBalloonDepth(std::string_view debugString) {
    VtGlobalSettingDepthMgr::Get().OrderBalloons();
}

int32_t VtFieldDepthChecker::SortFunc(const VtFieldDepthChecker* left, const VtFieldDepthChecker* right) {
    if (!left || !right) return !left - !right;
    const auto keyOf = [](const Checker& object, int32_t& own) -> std::span<const int32_t> {
        if (!object.FinalDepthPriorityArray.empty()) return object.FinalDepthPriorityArray;
        return {&(own = object.DepthPriority()), 1};
    };
    int32_t leftOwn, rightOwn;
    const std::span a = keyOf(*left, leftOwn), b = keyOf(*right, rightOwn);
    const auto [inLeft, inRight] = std::ranges::mismatch(a, b);
    if (inLeft != a.end() && inRight != b.end()) return *inLeft < *inRight ? -1 : 1;
    if (a.size() != b.size()) return a.size() > b.size() ? -1 : 1;

    const auto tieOf = [](const Checker& object) {
        const glm::vec3 at = object.GetNode().GetPosition();
        return std::tuple(object.DepthPriority(), -at.y, at.x, object.GetId());
    };
    const auto order = tieOf(*left) <=> tieOf(*right);
    return (order > 0) - (order < 0);
}

bool VtFieldDepthChecker::CheckIn_Range_Floor(const VtFieldDepthChecker& target, const VtFieldDepthChecker& range,
                                              int32_t expand) {
    const TileCoord first = target.GetFirstTileCoordinate(), left = target.GetLeftTileCoordinate(),
                    right = target.GetRightTileCoordinate();
    const TileCoord from = range.GetFirstTileCoordinate();
    // `from` and `to` are corners of `range`. Returns whether the line between them passes behind `target`.
    const auto passesBehind = [&](TileCoord to) {
        const auto sign = [](int32_t value) { return (value > 0) - (value < 0); };
        TileCoord min = from, max = to.Add({sign(to.x - from.x) * expand, sign(to.y - from.y) * expand});
        TileCoord::MinMax(min, max);
        if (min.x == max.x)
            return min.x > first.x && min.x >= left.x && min.x >= right.x && min.y <= first.y && max.y >= first.y;
        return min.y == max.y && min.y > first.y && min.y >= left.y && min.y >= right.y && min.x <= first.x &&
               max.x >= first.x;
    };
    return passesBehind(range.GetLeftTileCoordinate()) || passesBehind(range.GetRightTileCoordinate());
}

bool VtFieldDepthChecker::CheckIn_Range_Wall(const VtFieldDepthChecker& target, const VtFieldDepthChecker& range) {
    const auto spanOf = [](const Checker& object) {
        const TileCoord first = object.GetFirstTileCoordinate(), last = object.GetLastTileCoordinate();
        return std::minmax({first.y - first.x, last.y - last.x});
    };
    return spanOf(range).first < spanOf(target).second && spanOf(range).second > spanOf(target).first;
}

VtFieldDepthChecker* VtFieldDepthChecker::ShotRayCastToDepthCheker(glm::vec2 screenPos, eVtRayCastKind kind,
                                                                   std::span<const eLayerKind> shotKinds) {
    Checker *first = nullptr, *shown = nullptr;
    Shoot(screenPos, kind, shotKinds.empty() ? sDefaultShotRayCastKinds : shotKinds,
          [&](Checker& object, bool isShown) {
              if (!first) first = &object;
              if (isShown) shown = &object;
              return isShown;
          });
    return shown ? shown : first;
}

std::vector<VtFieldDepthChecker*> VtFieldDepthChecker::ShotRayCastToDepthChekerList(
    glm::vec2 screenPos, eVtRayCastKind kind, std::span<const eLayerKind> shotKinds) {
    std::vector<Checker*> shown, unseen;
    Shoot(screenPos, kind, shotKinds.empty() ? sSquareShotRayCastKinds : shotKinds, [&](Checker& object, bool isShown) {
        (isShown ? shown : unseen).push_back(&object);
        return false;
    });
    shown.insert(shown.end(), unseen.begin(), unseen.end());
    return shown;
}
