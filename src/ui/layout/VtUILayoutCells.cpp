// The functions of VtUILayout that make cells, lend them to items and take them back.
#include "core/diagnostics/VtDebug.h"
#include "core/state/VtGameReset.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/layout/VtUILayout.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/widgets/VtUIPool.h"
#include "ui/widgets/VtUtilUI.h"

// Where cells wait while they are not in use. A new copy also starts here, until UseItem gives it
// its place.
static constexpr glm::vec3 UnUsedItemWorldPos = VtUIPool::UnUsedItemWorldPos;

namespace {

// A cell that returned to the pool while a finger touched it. `shown` is the cell's content at that time. If the cell
// has other content when the finger is lifted, the tap is ignored.
struct HeldCell {
    // Weak, so that an entry doesn't keep a finished touch alive.
    std::weak_ptr<TouchPoint> touch;
    Ref<Node> cell;
    std::string shown;
};
// Holds at most one entry for each touch, which NoteIfHeld makes sure of.
std::vector<HeldCell> heldCells;
const VtGameReset reset(VtGameReset::Application, [] { heldCells.clear(); });

// A cell's texts and sprite names. A button's own sprite is left out, since it changes while the button is pressed.
std::string Describe(const Node& cell) {
    // The line break after each part keeps the parts distinct: "ab" and "c" don't give the same
    // result as "a" and "bc".
    std::string text;
    for (const UIWidget* widget : cell.GetAllBelow<UIWidget>()) {
        if (widget->GetType().Is(Label::type))
            text += static_cast<const Label*>(widget)->GetText() + "\n";
        else if (widget->GetType().Is(Sprite::type) && !widget->Get<Button>())
            text += static_cast<const Sprite*>(widget)->GetSpriteName() + "\n";
    }
    return text;
}

void CancelClickOnOther(Node&, bool isPressed) {
    // Comes first, because the loop below uses `held.cell` without a check. This is also where
    // entries of finished touches are removed.
    std::erase_if(heldCells, [](const HeldCell& held) { return held.touch.expired() || !held.cell; });
    for (const HeldCell& held : heldCells)
        if (!isPressed && held.touch.lock().get() == &Touch::Current() && Describe(*held.cell) != held.shown)
            Touch::Current().click = TouchPoint::Click::None;
}

// Remembers the cell for each finger that is still down on it or on a node below it. The
// comparison of phases relies on their order in the enum.
void NoteIfHeld(Node& cell) {
    for (const std::shared_ptr<TouchPoint>& touch : Touch::GetAll()) {
        if (touch->phase >= TouchPoint::Phase::Ended || !touch->pressed || !touch->pressed->IsBelow(cell)) continue;
        Touch::OnAnyPress().AddOnce(&CancelClickOnOther);
        // The first entry for a touch stays. If the cell is lent out and taken back again under
        // the same finger, the content from the first time still counts.
        if (std::ranges::none_of(heldCells, [&](const HeldCell& held) { return held.touch.lock() == touch; }))
            heldCells.push_back({touch, cell, Describe(cell)});
    }
}

}  // namespace

// Without a target set earlier, the layout's own node becomes the target on first use.
Node& VtUILayout::ItemAttachTarget() {
    if (!m_ItemAttachTarget) SetItemAttachTarget(nullptr);
    return *m_ItemAttachTarget;
}

void VtUILayout::SetItemAttachTarget(Node* target) {
    if (!target) target = &GetNode();
    // The same target is set up again if one of its two child nodes is gone.
    if (m_ItemAttachTarget == target && m_ItemUseNode && m_ItemUnUnseNode) return;
    m_ItemAttachTarget = target;
    m_ItemUseNode = VtUtil::FindChildOrMake(*target, "UseNode", true);
    m_ItemUnUnseNode = VtUtil::FindChildOrMake(*target, "UnUseNode", true);
    m_ItemUnUnseNode->SetPosition(UnUsedItemWorldPos);
}

void VtUILayout::InitBasePrefab(bool force) {
    if (mInitBasePrefab && !force) return;
    mInitBasePrefab = true;
    // Must come before the templates are added, because AddBasePrefab puts premade cells below
    // m_ItemUnUnseNode, which is set here.
    SetItemAttachTarget(nullptr);
    mLayoutBasePrefabList.clear();
    // Reads each template's class and size from a copy. The copy is inactive, so its hooks don't run.
    Node& asleep = Node::CreateInactive("Samples", &GetNode());
    // The index becomes the template's ArrayNum, and empty entries are skipped without
    // renumbering: if entry 1 is empty, entry 2 still has number 2.
    for (size_t i = 0; i < m_LayoutBasePrefab.size(); ++i) {
        const VtUILayoutDrawItemPrefabInfo& info = m_LayoutBasePrefab[i];
        if (!info.Prefab) continue;
        const Node& sample = info.Prefab->Copy(&asleep);
        if (const UIWidget* widget = sample.GetBelow<UIWidget>(true))
            AddBasePrefab(sample, *info.Prefab, int(i), widget->GetSize(), {info.AdjustWidth, info.AdjustHeight},
                          info.PremakeCount);
        else
            VtDebug::LogError(eVtDebug::UILayout, this, "VtUILayoutScrollView layoutBasePrefab must have Widget!!!");
    }
    asleep.DestroyNow();
}

// Registers a node as a template, with the node itself as the source of later copies. If it has no
// VtUILayoutDrawItem, nothing is registered and the base type is returned.
const Type& VtUILayout::RegisterBasePrefab(Node& item, int arrayNum, float width, float height, float adjustWidth,
                                           float adjustHeight, int preMakeCount) {
    const Type* type = AddBasePrefab(item, item, arrayNum, {width, height}, {adjustWidth, adjustHeight}, preMakeCount);
    return type ? *type : VtUILayoutDrawItem::type;
}

// Takes the class from `sample`, but later cells are copied from `source`, so the sample may be
// destroyed afterwards. Returns null if the sample has no VtUILayoutDrawItem.
const Type* VtUILayout::AddBasePrefab(const Node& sample, Object& source, int arrayNum, glm::vec2 size,
                                      glm::vec2 adjust, int preMakeCount) {
    const VtUILayoutDrawItem* item = sample.Get<VtUILayoutDrawItem>();
    if (!item) return nullptr;
    const Type* type = &item->GetType();
    mLayoutBasePrefabList.push_back({.PrefabType = type,
                                     .mObject = source,
                                     .Width = size.x,
                                     .Height = size.y,
                                     .ArrayNum = arrayNum,
                                     .AdjustWidth = adjust.x,
                                     .AdjustHeight = adjust.y});
    std::vector<Ref<VtUILayoutDrawItem>>& spare = mRemainItemDic[type];
    for (int i = 0; i < preMakeCount; ++i) {
        VtUILayoutDrawItem* made = MakeItem(mLayoutBasePrefabList.back(), *m_ItemUnUnseNode);
        // The following copies would come from the same template, so the first failure ends the
        // loop.
        if (!made) break;
        made->GetNode().SetActive(false);
        spare.push_back(made);
    }
    return type;
}

// The result points into mLayoutBasePrefabList, which InitBasePrefab(true) clears, so don't keep
// it. If a number occurs twice, the first entry wins.
const VtUILayoutBasePrefab* VtUILayout::GetBasePrefab(int arrayNum) const {
    for (const VtUILayoutBasePrefab& kind : mLayoutBasePrefabList)
        if (kind.ArrayNum == arrayNum) return &kind;
    return nullptr;
}

const VtUILayoutBasePrefab* VtUILayout::GetBasePrefab(const Type& basePrefabType) const {
    for (const VtUILayoutBasePrefab& kind : mLayoutBasePrefabList)
        if (kind.PrefabType == &basePrefabType) return &kind;
    return nullptr;
}

// Copies a template and runs the cell's creation hook. The layout and index are set during the
// copy, so the hook can already use them. Returns null if the template is gone.
VtUILayoutDrawItem* VtUILayout::MakeItem(VtUILayoutBasePrefab& source, Node& parent) {
    Node* node = CopyObject(source.mObject.Get(), &parent, [&](Node& made) {
        VtUILayoutDrawItem* item = made.Get<VtUILayoutDrawItem>();
        item->mLayoutSystem = this;
        item->CreateIndex = source.CreateIndex;
        made.SetLocalRotation(glm::quat(1, 0, 0, 0));
        made.SetLocalScale(glm::vec3(1));
        made.SetPosition(UnUsedItemWorldPos);
    });
    if (!node) {
        VtDebug::LogError(eVtDebug::UILayout, this, "VtUILayout.MakeItem: the template of {0} is gone",
                          source.PrefabType->name);
        return nullptr;
    }
    // Counted only after a successful copy, so a failed one uses up no index.
    ++source.CreateIndex;
    node->SetActive(true);
    // Held by Ref, because the hook may destroy the cell. The result is null in that case.
    const Ref<VtUILayoutDrawItem> item = node->Get<VtUILayoutDrawItem>();
    item->OnCreateDrawItem();
    return item.Get();
}

// Lends a cell to `owner`: the spare cell that was parked last, or else a new copy. Returns null
// if there is neither a spare cell nor a usable template, or if the cell went back to the pool
// during its own hook.
VtUILayoutDrawItem* VtUILayout::UseItem(const Type& basePrefabType, glm::vec3 localPos, VtUILayoutItem& owner) {
    std::vector<Ref<VtUILayoutDrawItem>>&spare = mRemainItemDic[&basePrefabType], &used = mUsedItemDic[&basePrefabType];
    const auto kind = std::find_if(mLayoutBasePrefabList.begin(), mLayoutBasePrefabList.end(),
                                   [&](auto& at) { return at.PrefabType == &basePrefabType; });
    Ref<VtUILayoutDrawItem> item;
    // Spare cells that were destroyed in the meantime are dropped here.
    while (!item && !spare.empty()) {
        item = std::move(spare.back());
        spare.pop_back();
    }
    if (item) {
        item->GetNode().SetParent(m_ItemUseNode.Get(), false);
        item->GetNode().SetLocalPosition(localPos);
        // Activated last, when parent and position are already right.
        item->GetNode().SetActive(true);
    } else if (kind != mLayoutBasePrefabList.end()) {
        item = MakeItem(*kind, *m_ItemUseNode);
        if (item) item->GetNode().SetLocalPosition(localPos);
    }
    if (!item) return nullptr;
    // Listed before the hook runs, so that UnUseItem can find the cell if the hook gives it back.
    used.push_back(item);
    const eVtLayoutSpawnResult result = item->OnSpawnedDrawItem(owner);
    if (std::find(used.begin(), used.end(), item) == used.end()) return nullptr;  // already back in the pool
    if (result == eVtLayoutSpawnResult::UpdateRect) {
        glm::vec2 size(item->drawWidth(), item->drawHeight());
        // Looked up again instead of using `kind`, because the hook may have changed the template
        // list. A cell of 100 x 50 with an AdjustHeight of 10 makes the item 100 x 60.
        if (const VtUILayoutBasePrefab* now = GetBasePrefab(basePrefabType))
            size += glm::vec2(now->AdjustWidth, now->AdjustHeight);
        if (size != owner.mViewRect.Size()) {
            owner.mViewRect.width = size.x;
            owner.mViewRect.height = size.y;
            IsRelativeDirty = true;
        }
    }
    return item.Get();
}

// A cell that isn't in use under this type is ignored, so giving it back twice does no harm.
void VtUILayout::UnUseItem(const Type& basePrefabType, VtUILayoutDrawItem& item) {
    std::vector<Ref<VtUILayoutDrawItem>>& used = mUsedItemDic[&basePrefabType];
    const auto found = std::find(used.begin(), used.end(), &item);
    if (found == used.end()) return;
    used.erase(found);
    Park(mRemainItemDic[&basePrefabType], item);
}

// Returns a cell to the pool.
void VtUILayout::Park(std::vector<Ref<VtUILayoutDrawItem>>& spare, const Ref<VtUILayoutDrawItem>& item) {
    if (!item) return;
    // Comes before the despawn hook, while the cell still has the content that the finger touched.
    NoteIfHeld(item->GetNode());
    Engine::Guard("a cell that is taken back", [&item] { item->OnDespawnedDrawItem(); });
    // The hook may have destroyed the cell, and then it must not go back into the pool.
    if (!item) return;
    Node& node = item->GetNode();
    node.SetActive(false);  // comes before SetParent, because hiding a dragged cell returns it to its old parent
    if (m_ItemUnUnseNode) node.SetParent(m_ItemUnUnseNode.Get(), false);
    node.SetPosition(UnUsedItemWorldPos);
    spare.push_back(item);
}

void VtUILayout::UnUseItemAll() {
    for (auto& [type, used] : mUsedItemDic) {
        std::vector<Ref<VtUILayoutDrawItem>>& spare = mRemainItemDic[type];
        while (!used.empty()) {
            // Taken out of the list before Park, because the despawn hook may call UnUseItem and
            // change `used`. The loop looks at the list afresh each time.
            const Ref<VtUILayoutDrawItem> item = std::move(used.back());
            used.pop_back();
            Park(spare, item);
        }
    }
}

void VtUILayout::DestroyItems(Cells& cells) {
    for (auto& [type, items] : cells)
        for (const Ref<VtUILayoutDrawItem>& item : std::exchange(items, {})) {
            if (!item) continue;
            // The hook may destroy the cell itself, so the next line checks again.
            item->OnRemoveDrawItem();
            if (item) item->GetNode().Destroy();
        }
}

void VtUILayout::DestroyItemAll() {
    DestroyUsedItem();
    DestroyRemainItem();
}

// Does nothing unless IsDestroyAllDespawned is set. With `onlyInActive`, layouts that are active
// in the scene keep their spare cells.
void VtUILayout::DestroyAllDespawned(bool onlyInActive) {
    if (!IsDestroyAllDespawned) return;
    for (VtUILayout* layout : Engine::FindAll<VtUILayout>(true))
        if (!onlyInActive || !layout->GetNode().IsActiveInScene()) layout->DestroyRemainItem();
}
