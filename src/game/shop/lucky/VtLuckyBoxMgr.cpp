// The part of VtLuckyBoxMgr for the catalogue, the goods and the "new" tags.
#include "game/shop/lucky/VtLuckyBoxMgr.h"

#include "core/scene/VtUtilTemplate.h"
#include "core/state/VtGameReset.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "core/tasks/VtTask_Base.h"
#include "core/text/ReadNumber.h"
#include "data/indexes/VtUtilTestData.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Template.h"
#include "engine/gfx/Material.h"
#include "engine/scene/Clock.h"
#include "game/server/IsLive.h"
#include "game/shop/lucky/VtUIWindowLuckyBox.h"
#include "game/shop/lucky/VtUIWindowLuckyBoxInfo.h"
#include "game/sound/VtBGMPlay.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LBGoods.h"
#include "generated/data/DBC_LuckyBoxGroup.h"
#include "generated/data/DBC_LuckyBoxInfo.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eEtcDataType.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/net/shop.h"
#include "net/EtcDataFormat.h"
#include "net/PacketWait.h"
#include "net/VtNetworkEtcData.h"
#include "ui/render/VtUIAtlasMaterialMgr.h"
#include "ui/window/VtUIMode.h"

// Holds the materials of the template "LuckyBoxTexture".
class VtLuckyBoxTexture final : public Component {
    CLASS_TYPE(VtLuckyBoxTexture)

public:
    List<Ref<Material>> m_LBTextures;
};

DESCRIBE(VtLuckyBoxTexture, Component, FIELD(m_LBTextures))
DESCRIBE_EMPTY(VtLuckyBoxMgr, Component)

namespace {

// Keys in this store are box ids written as decimal numbers. RemoveNewTag writes "False" under a
// key, and SetNewTagInfo reads the values back.
constexpr eEtcDataType TagStore = eEtcDataType::LuckyBoxTagInfo;

// The two statics belong to the class and outlive the manager, so destroying it isn't enough.
// Without these assignments, the next player would start with the old group and the old result
// flag.
const VtGameReset reset(VtGameReset::Player, [] {
    if (VtLuckyBoxMgr::IsInstancing()) VtLuckyBoxMgr::Get()->GetNode().DestroyNow();
    VtLuckyBoxMgr::ShowLuckyBoxGroup = 0;
    VtLuckyBoxMgr::IsShowLBResult = false;
});

}  // namespace

// Indexes the tables once per manager. If IsLive() is true, m_lbList stays empty here until
// SetByNimbo brings the catalogue.
void VtLuckyBoxMgr::OnCreated() {
    for (const Row<DBC_LBGoods> goods : DBC_LBGoods::GetAll())
        if (VtUtil::IsDBCShow(true, goods->IsTestData)) m_goods[goods->LBId].push_back(goods);
    for (auto& [lbid, goods] : m_goods) std::ranges::stable_sort(goods, {}, &DBC_LBGoods::SortIndex);
    for (const Row<DBC_LuckyBoxGroup> row : DBC_LuckyBoxGroup::GetAll()) m_groups.emplace(row->LBGroupId, row->LBId);
    VtUIGlobalWindowMgr::OnEvent_ShowHideBatchProcessingAfter.Add({this, &VtLuckyBoxMgr::OnModeShown});
    if (!IsLive()) InitDummyList();
}

// The event holds a pointer to this manager, so the handler must be removed here. The atlas
// manager may be destroyed first, and then there is nothing to unregister from.
void VtLuckyBoxMgr::OnDestroyed() {
    VtUIGlobalWindowMgr::OnEvent_ShowHideBatchProcessingAfter.Remove({this, &VtLuckyBoxMgr::OnModeShown});
    if (VtUIAtlasMaterialMgr::IsInstancing()) UnRegisterUsingIconAtlas();
}

// In the developer mode, offers all lucky boxes for sale.
void VtLuckyBoxMgr::InitDummyList() {
    const Date firstFreeDraw = VtTimeSystem::UtcNow() + std::chrono::seconds(10);
    for (const Row<DBC_LuckyBoxInfo> row : DBC_LuckyBoxInfo::GetAll()) {
        const LuckyBoxPtr& box = m_lbList.emplace_back(std::make_shared<VtLuckyBoxData>(row->LBId));
        if (box->IsFree()) box->SetFreeData(0, firstFreeDraw.ToUnixMilliseconds(), 0);
    }
    std::ranges::stable_sort(m_lbList, {}, &VtLuckyBoxData::LBId);
}

// Pauses the music while a lucky box opens and while its result is shown.
void VtLuckyBoxMgr::OnModeShown(const std::string&, const VtUIModeArgs&) {
    const bool isResult = VtUIMode::Current() == eVtUIMode::LuckyBox_Result;
    VtBGMPlay* music = VtBGMPlay::Get();
    // The exchange is evaluated first, so the flag follows the mode even if there is no music
    // player. Only a change gets past this line, so moving between two other modes doesn't restart
    // the music.
    if (std::exchange(isMusicResting, isResult) == isResult || !music) return;
    if (isResult)
        music->PauseBGM();
    else
        music->Play();
}

// Builds the new catalogue in a local vector, because FindBox must still search the old m_lbList
// for objects to reuse. Boxes that aren't listed any more drop out at the end.
void VtLuckyBoxMgr::SetByNimbo(const List<LuckyBox>& luckyBoxes,
                               const Dict<int32_t, UserLuckyBoxInfo>& userLuckyBoxInfos) {
    std::vector<LuckyBoxPtr> boxes;
    for (const LuckyBox& terms : luckyBoxes) {
        LuckyBoxPtr box = FindBox(terms.id);
        if (!box) box = std::make_shared<VtLuckyBoxData>(terms.id);
        box->SetByNimbo(terms);
        // A box without an entry gets default free data, which also overwrites values left from an
        // earlier catalogue.
        const UserLuckyBoxInfo* info = userLuckyBoxInfos.Find(box->LBId());
        box->SetFreeData(info ? *info : UserLuckyBoxInfo());
        boxes.push_back(std::move(box));
    }
    std::ranges::stable_sort(boxes, {}, &VtLuckyBoxData::sortNum);
    m_lbList = std::move(boxes);
    // This must come after the sort. A multimap keeps equal keys in the order of insertion, so if
    // boxes 5 and 9 both give item 70 and box 5 is displayed first, GetLuckyBoxId tries box 5
    // first.
    m_itemids.clear();
    for (const LuckyBoxPtr& box : m_lbList)
        for (const Row<DBC_LBGoods> goods : GetLBGoodsList(box->LBId())) m_itemids.emplace(goods->ItemId, box);
    // An empty catalogue replaces the list too, but doesn't count as a refresh.
    if (!luckyBoxes.IsNone()) m_LastRefreshTime = Clock::RealTime();
}

void VtLuckyBoxMgr::StartDay() {
    m_dictDailyReward.clear();
    for (const LuckyBoxPtr& box : m_lbList) box->StartDay();
    if (VtUIWindowLuckyBox* list = VtUIMode::WindowLuckyBoxMain().IfShown()) list->UpdateLayoutScroll();
    if (VtUIWindowLuckyBoxInfo* info = VtUIWindowLuckyBoxInfo::Window().IfShown()) {
        info->UpdateTerms();
        info->UpdateLayoutScroll();
    }
    if (auto* odds = VtUIWindowOf<VtUIWindowLuckyBoxRate>(eVtWindowType::LuckyBox_Popup_Rate).IfShown())
        odds->UpdateLayoutScroll();
}

LuckyBoxPtr VtLuckyBoxMgr::FindBox(int32_t lbid) const {
    const auto found = std::ranges::find(m_lbList, lbid, &VtLuckyBoxData::LBId);
    return found == m_lbList.end() ? nullptr : *found;
}

std::vector<LuckyBoxPtr> VtLuckyBoxMgr::GetLayoutScrollList() const {
    std::vector<LuckyBoxPtr> shown;
    for (const LuckyBoxPtr& box : m_lbList)
        if (IsInGroup(ShowLuckyBoxGroup, box->LBId()) && box->isShow()) shown.push_back(box);
    return shown;
}

int32_t VtLuckyBoxMgr::GetLuckyBoxId(int32_t itemid) const {
    for (auto [at, end] = m_itemids.equal_range(itemid); at != end; ++at)
        if (IsInGroup(LuckyBoxGroup_Velmora, at->second->LBId()) && at->second->isShow()) return at->second->LBId();
    return 0;
}

bool VtLuckyBoxMgr::IsAvailableFreeLuckyBox() const {
    return std::ranges::any_of(
        m_lbList, [](const LuckyBoxPtr& box) { return box->IsFree() && box->isShow() && box->IsAvailableFree(); });
}

std::vector<VtLuckyBoxMgr::FreeBox> VtLuckyBoxMgr::GetFreeLBoxList() const {
    std::vector<FreeBox> boxes;
    for (const LuckyBoxPtr& box : m_lbList)
        if (box->IsFree()) boxes.push_back({box->freeCount(), box->freeMaxCount(), box->freeRemainDate()});
    return boxes;
}

const VtLuckyBoxMgr::Goods& VtLuckyBoxMgr::GetLBGoodsList(int32_t lbid) const {
    static const Goods none;
    const auto found = m_goods.find(lbid);
    return found == m_goods.end() ? none : found->second;
}

// Weights of 10, 30 and 60 give 100. A box without goods gives 0, so a caller that divides by the
// sum must check it.
int32_t VtLuckyBoxMgr::GetLuckyBoxTotalRate(int32_t lbid) const {
    int32_t total = 0;
    for (const Row<DBC_LBGoods> goods : GetLBGoodsList(lbid)) total += goods->LBItemRate;
    return total;
}

bool VtLuckyBoxMgr::HasMustItem(int32_t lbid) const {
    return std::ranges::any_of(GetLBGoodsList(lbid), &DBC_LBGoods::LBMustItem);
}

void VtLuckyBoxMgr::SetLuckyBoxDailyReward(const Dict<int32_t, GmDailyLuckyBoxRewardCount>& counts) {
    m_dictDailyReward.clear();
    // The dictionary's own key is ignored, because IsSlodOut looks up the counts by the id inside
    // the value.
    for (const auto& [key, given] : counts) m_dictDailyReward.emplace(given.id, given.count);
}

// A limit of 0 means no limit. With a limit of 3, the goods are still available after two were
// given out, and sold out after the third. Without a loaded count the answer is false.
bool VtLuckyBoxMgr::IsSlodOut(int32_t lbgoodsid) const {
    const Row<DBC_LBGoods> goods = DBC_LBGoods::GetData(lbgoodsid, false);
    const auto given = m_dictDailyReward.find(lbgoodsid);
    return goods && goods->LBItemLimit != 0 && given != m_dictDailyReward.end() && given->second >= goods->LBItemLimit;
}

// Goods can share icons. The set lets each name be registered once, which matches the single
// UnRegister per name later.
void VtLuckyBoxMgr::RegisterUsingIconAtlas(const VtLuckyBoxData& box) {
    for (const Row<DBC_LBGoods> goods : GetLBGoodsList(box.LBId()))
        if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(goods->ItemId, false))
            for (const std::string& name : {item->IconId, item->IconId_ColorA, item->IconId_ColorB})
                if (!name.empty() && m_RegisteredSpriteNames.insert(name).second) VtUIAtlasMaterialMgr::Register(name);
}

void VtLuckyBoxMgr::UnRegisterUsingIconAtlas() {
    for (const std::string& name : std::exchange(m_RegisteredSpriteNames, {})) VtUIAtlasMaterialMgr::UnRegister(name);
}

Ref<Material> VtLuckyBoxMgr::GetLBMaterial(const std::string& name) {
    if (name.empty()) return nullptr;
    // The template is copied on first use, and m_lbTexture keeps the copy. If loading fails,
    // nothing is kept, so the next call tries again.
    if (!m_lbTexture) {
        const Ref<Template> holder = VtUtil::ResourcesLoad<Template>("LuckyBoxTexture", eBundleNameType::Etc);
        if (!holder) return nullptr;
        m_lbTexture = holder->Copy(&GetNode()).GetOrAdd<VtLuckyBoxTexture>();
    }
    for (const Ref<Material>& material : m_lbTexture->m_LBTextures)
        if (material && material->name == name) return material;
    return nullptr;
}

Routine VtLuckyBoxMgr::_Request_EtcData() {
    // The manager can be destroyed while the request is pending, for example by the player reset
    // above. `self` is therefore tested after the wait, before any member is touched.
    const Ref<VtLuckyBoxMgr> self = this;
    co_await VtNetworkEtcData::RequestGetEtcData(TagStore, {this, &VtLuckyBoxMgr::SetNewTagInfo});
    if (!self) co_return;
    // The keys are moved to a local because the loop waits between removals, and a new
    // SetNewTagInfo could change m_etcRemoves meanwhile.
    const std::vector<std::string> stale = std::exchange(m_etcRemoves, {});
    for (const std::string& key : stale)
        if (VtNetworkEtcData::HasLoadedValue(TagStore, key))
            co_await VtNetworkEtcData::RequestRemoveEtcData(TagStore, key);
}

// A null group is treated as one without data: the old tags are dropped, and the last loop still
// gives each box of the catalogue a tag.
void VtLuckyBoxMgr::SetNewTagInfo(const VtEtcDataResultGroup* group) {
    m_tags.clear();
    m_etcRemoves.clear();
    for (size_t i = 0; group && i < group->m_datas.size(); ++i) {
        const VtEtcDataResultData& stored = group->m_datas[i];
        const std::optional<int32_t> lbid = ReadNumber<int32_t>(stored.m_key);
        if (!lbid) continue;
        // If the catalogue is empty, it may have failed to load. In that case, keep all tags.
        if (m_lbList.empty() || FindBox(*lbid))
            m_tags.emplace(*lbid, EtcDataFormat::IsNewLuckyBox(stored.m_val));
        else
            m_etcRemoves.push_back(stored.m_key);
    }
    // A box without a stored tag becomes new here if it is on sale. The right side is evaluated
    // before operator[] inserts its default false. Otherwise HasNewLuckyBox would find that entry,
    // and no unseen box would be new.
    for (const LuckyBoxPtr& box : m_lbList) m_tags[box->LBId()] = HasNewLuckyBox(box->LBId()) && box->isShow();
}

bool VtLuckyBoxMgr::HasNewLuckyBox(int32_t lbid) const {
    const auto tag = m_tags.find(lbid);
    return tag == m_tags.end() || tag->second;
}

bool VtLuckyBoxMgr::HasNew() const {
    return std::ranges::any_of(m_lbList, [&](const LuckyBoxPtr& box) {
        const auto tag = m_tags.find(box->LBId());
        return tag != m_tags.end() && tag->second && IsInGroup(LuckyBoxGroup_Velmora, box->LBId()) && box->isShow();
    });
}

// The local tag is cleared before the request is sent, so HasNew changes at once and a second call
// returns an empty handle.
RoutineHandle VtLuckyBoxMgr::RemoveNewTag(int32_t lbid) {
    if (!HasNewLuckyBox(lbid)) return {};
    m_tags[lbid] = false;
    return VtNetworkEtcData::RequestSetEtcData(TagStore, std::to_string(lbid), "False");
}

void VtLuckyBoxMgr::ShowLuckyBoxInfo(LuckyBoxPtr box) {
    if (!box) return;
    VtTask::AddTaskAtNext(AsTask(_Show_LuckyBoxInfo(std::move(box))));
}

// Takes the pointer by value, so the box survives the wait even if SetByNimbo drops it from the
// catalogue meanwhile.
Routine VtLuckyBoxMgr::_Show_LuckyBoxInfo(LuckyBoxPtr box) {
    if (Get() && Get()->HasNewLuckyBox(box->LBId())) {
        PacketWait wait(eVtLock::_Show_LuckyBoxInfo);
        co_await Get()->RemoveNewTag(box->LBId());
    }
    if (VtUIWindowLuckyBoxInfo* window = VtUIWindowLuckyBoxInfo::Window()) window->ShowLuckyBoxIfno(box);
}
