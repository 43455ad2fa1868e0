#include "game/farm/HarvestShow.h"

#include "core/collections/VtKeyGenerator.h"
#include "core/state/VtGameReset.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/scene/Clock.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/farm/FarmDisplay.h"
#include "game/field/effects/VtEffect.h"
#include "game/field/effects/VtEffectPool.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/hud/VtUIWindowLevelUpResult.h"
#include "game/shop/placing/VtUIWindowShopEditCircle.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/net/shop.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

using Status = CDFarm::eStatus;
using Record = VtPlacementObject::Record;

enum class eHarvestAfterStatus {
    InitReady,       // the plot is empty
    InitProduce,     // the next crop starts to grow
    ResourceChange,  // like InitReady, but the object's template changes, too
    Remove,          // the object is used up
    Invisible        // a gathering spot, which is hidden until it appears in another place
};

const Color HarvestInVisibleColor(1, 1, 1, 0);

// The used-up trees that the player is buying again. Their harvest animations end at once, to make room for new trees.
std::set<int64_t> Harvest_hsReplaceTreeUniqueKey;
struct TreeOffer {
    Row<DBC_ShopGoods> goods;
    List<int64_t> removed;  // the keys of the used-up trees
    FieldType field;
};
std::deque<TreeOffer> treeOffers;  // the offers that are still to come, one for each kind of tree
bool isOfferingTrees = false;      // whether a routine is making the offers in treeOffers
const VtGameReset reset(VtGameReset::Player, [] {
    Harvest_hsReplaceTreeUniqueKey.clear();
    treeOffers.clear();
    isOfferingTrees = false;
});

VtObjectChar* Avatar() {
    const VtObjectHandler* handler = VtObjectHandler::UniqueRoomCharHandler.Get();
    return handler ? handler->mCharObject.Get() : nullptr;
}

void SortField() { VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::Field, "HarvestDirection"); }

// The animation of one object's harvest. If the object disappears or looks different after the harvest, the animation
// uses a copy of the object's record. So the object keeps its old look even if the original record changes or is
// removed.
class HarvestShow {
public:
    HarvestShow(VtPlacementObject& object, std::shared_ptr<HarvestShows> shows)
        : shows(std::move(shows)),
          object(&object),
          record(object.contextData),
          farm(record->CurrentFarm()),
          yield(farm->Clone()),
          centre(object.GridCenterPosition()),
          balloonPosition(object.BalloonPosition()),
          layerName(object.MyLastSortingLayerName),
          order(object.MyStartSortingOrder) {
        ++this->shows->HarvestDirectionCount;
    }
    ~HarvestShow() {
        --shows->HarvestDirectionCount;
        shows->LetGoWhenOver();
    }

    // Returns the seconds that the animation takes.
    float Begin() {
        const Type_FarmType type = farm->FarmData()->FarmType;
        const bool isUsedUp = FarmDisplay::IsUsedUp(*object);
        needSetMyCoord =
            type == Type_FarmType::CONSUMETYPE || type == Type_FarmType::COLLECTTYPE || object->IsDynamicObject();
        farm->SetCurrentStatus(Status::HarvestByClientStart);
        if (isUsedUp) {
            after = eHarvestAfterStatus::Remove;
            ShowCopy();
        } else if (type == Type_FarmType::COLLECTTYPE) {
            PutAwayWildSpot();
        } else if (type == Type_FarmType::ONETOMULTITYPE || type == Type_FarmType::USEITEMTYPE) {
            EmptyPlot();
        }
        return FarmDisplay::PlayHarvest(*object, isUsedUp);  // comes last, because ShowCopy resets the skeleton
    }

    void End() {
        using enum eHarvestAfterStatus;
        if (after == ResourceChange) RevealEmptyPlot();
        farm->SetCurrentStatus(Status::HarvestByClientEnd);
        if (after != Remove)
            farm->SetCurrentStatus(after == InitReady || after == ResourceChange ? Status::Ready : Status::Produce1);
        // If the server has already started the next crop, UpdateStatus finds out how far that crop has grown.
        if (after != Remove && farm->CompleteTime != yield->CompleteTime) farm->UpdateStatus();
        if (VtPlacementObject* spot = after == Invisible ? FindReal() : nullptr) spot->UpdateByFarmingInfo();
        if (copy && ObjectManager::instance) {
            ObjectManager::instance->RemoveFurniture(copy->FieldObject_ClientKey, after != ResourceChange);
            SortField();
        }
        if (VtObjectChar* avatar = needSetMyCoord ? Avatar() : nullptr) avatar->SetTileCoordByPosition();
    }

    void FlyYield(const HarvestTotals& totals) const {
        FarmDisplay::FlyYield(*yield, totals, centre, centre);
        const Row<DBC_FarmData> crop = yield->FarmData();
        const VtUIPanelResultObjMgr* icons = VtUIPanelResultObjMgr::Get();
        const bool isRare = !yield->RareItemDic.empty() && crop && crop->GetRareItemEffect;
        if ((isRare || (icons && icons->TestEffect_HarvestBonus)) && VtEffectPool::Get())
            VtEffectPool::Get()->Spawn_Effect(eVtCommonEffect::HarvestRareGet, balloonPosition, glm::quat(1, 0, 0, 0),
                                              glm::vec3(1), false);
    }

private:
    VtPlacementObject* FindReal() const {
        const ObjectManager* objects = ObjectManager::instance.Get();
        return objects ? objects->GetFurnitureByClientKey(record->FieldObject_ClientKey) : nullptr;
    }

    void ShowCopy() {
        copy = record->Clone();
        copy->FieldObject_ClientKey = VtKeyGenerator::Instance().NewKey("Local Client", "HarvestDirection");
        copy->SetFieldObject_UniqueKey(0);
        copy->SetStatus(CDFieldObject::eStatus::HarvestFarming_Direction, true);
        ObjectManager::instance->ApplyContextDataByClientKey(record->FieldObject_ClientKey, copy);
    }

    void PutAwayWildSpot() {
        after = eHarvestAfterStatus::Invisible;
        ShowCopy();
        record->SetStatus(CDFieldObject::eStatus::CollectFarm_Need_PosSetting, true);
        if (const VtFieldTileMgr* tiles = VtFieldTileMgr::Get())
            record->SetBaseTileCoord(tiles->RealEndCoord.Sub({1, 1}));
        ObjectManager::instance->AddFurniture(record, false, false);
        if (VtPlacementObject* spot = FindReal()) spot->SetSpriteActive(false);
        SortField();
    }

    void EmptyPlot() {
        const int32_t farmId = farm->Farm_ID();
        farm->SetFarm_ID(0);
        after = eHarvestAfterStatus::InitReady;
        if (object->IsSameResourceName(*record)) return;

        after = eHarvestAfterStatus::ResourceChange;
        ShowCopy();
        copy->CurrentFarm()->SetFarm_ID(farmId);
        ObjectManager::instance->AddFurniture(record, false, false);
        if (VtPlacementObject* plot = FindReal()) {
            FarmDisplay::TakeSortingOrder(*plot, layerName, order);
            plot->SetSpriteActive(false);
            plot->SetSpriteVisibleColor(eVisibleColor::InGame, HarvestInVisibleColor);
            plot->IsIgnoreSetSpriteDepth = true;
        }
        SortField();
    }

    void RevealEmptyPlot() const {
        VtPlacementObject* plot = FindReal();
        if (!plot) return;
        // The function End will remove `object`. If the avatar is working at `object`, move the avatar's work to
        // `plot`.
        if (VtObjectChar* avatar = Avatar();
            avatar && object && avatar->FarmingTargetPlacementObject() == object.Get()) {
            object->RemoveFarmingActionChar(*avatar);
            avatar->SetFarmingTargetPlacementObject(plot);
            plot->AddFarmingActionChar(*avatar);
        }
        plot->IsIgnoreSetSpriteDepth = false;
        FarmDisplay::TakeSortingOrder(*plot, layerName, object ? object->MyStartSortingOrder : order);
        plot->SetSpriteVisibleColor(eVisibleColor::InGame, Color(1));
        plot->SetSpriteActive(true);
    }

    const std::shared_ptr<HarvestShows> shows;
    const Ref<VtPlacementObject> object;
    const Record record;
    const std::shared_ptr<CDFarm> farm, yield;  // `yield` is a copy, which the server's replies don't change
    const glm::vec3 centre, balloonPosition;
    const std::string layerName;
    const int32_t order;
    Record copy;
    eHarvestAfterStatus after = eHarvestAfterStatus::InitProduce;
    bool needSetMyCoord = false;
};

// Whether an offer to replace a used-up tree has to wait. If the player accepted it while editing clothes or furniture,
// unsaved changes would be lost.
bool IsPlayerBusy() {
    return VtTask::CanAddTask() || VtUIMode::WindowLevelUpResult().IsShown() ||
           VtUtil::IsExistModeNow({eVtUIMode::Shop_Edit, eVtUIMode::RoomEdit, eVtUIMode::Room_Dress});
}

bool IsShopping() { return VtUIMode::Current() == eVtUIMode::Shop_Edit || VtUIMode::Current() == eVtUIMode::Shop_Main; }

Routine OfferTree(TreeOffer offer) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(offer.goods->ItemId, true);
    if (!item || ObjectManager::GetCurFieldType() != offer.field) co_return;
    const auto answer = std::make_shared<std::optional<Type_MessageBoxResult>>();
    const auto note = [answer](VtUIMessageBox*, Type_MessageBoxResult result) { *answer = result; };
    if (!VtString::MsgBoxOkCancel(VtString::Get(Ref_UIString::Dsc_Farming_BuyTreeAgain), note, item->GetName()))
        co_return;
    while (!*answer) {
        if (ObjectManager::GetCurFieldType() != offer.field) co_return;  // the question closes when the field changes
        co_await NextFrame();
    }
    const bool isAccepted = *answer == Type_MessageBoxResult::OkYes;
    if (isAccepted) Harvest_hsReplaceTreeUniqueKey = {offer.removed.begin(), offer.removed.end()};
    co_await NextFrame();
    if (VtUIWindowShopEditCircle* circle = isAccepted ? VtUIMode::WindowShopEditCircle().Get() : nullptr) {
        circle->ShowCircleUI(offer.goods, Goods_BuyPlaceType::NormalShop_Edit);
        co_await NextFrame();
    }
    while (IsShopping()) co_await NextFrame();
}

}  // namespace

Routine VtRequest::_Harvest_Direction(Ref<VtPlacementObject> placementObject, HarvestTotals totals,
                                      std::shared_ptr<HarvestShows> shows) {
    const int64_t key = placementObject->FieldObject_UniqueKey();
    HarvestShow show(*placementObject, shows);
    for (float rest = show.Begin(); rest > 0 && !shows->isRefused && !Harvest_hsReplaceTreeUniqueKey.contains(key);
         rest -= Clock::FrameTime())
        co_await NextFrame();
    show.End();
    if (!shows->isRefused) show.FlyYield(totals);
}

Routine VtRequest::ReplaceTreeObjectByShopEdit(std::vector<Row<DBC_ShopGoods>> goodsList,
                                               Dict<int32_t, List<int64_t>> removed) {
    for (const Row<DBC_ShopGoods>& goods : goodsList) {
        const List<int64_t>* keys = removed.Find(goods->ItemId);
        const auto isSameKind = [&](const TreeOffer& offer) { return offer.goods->ItemId == goods->ItemId; };
        if (keys && std::ranges::none_of(treeOffers, isSameKind))
            treeOffers.push_back({goods, *keys, ObjectManager::GetCurFieldType()});
    }
    if (isOfferingTrees) co_return;
    const struct Offering {
        Offering() { isOfferingTrees = true; }
        ~Offering() {
            isOfferingTrees = false;
            treeOffers.clear();
        }
    } offering;
    while (!treeOffers.empty()) {
        if (IsPlayerBusy()) {
            co_await NextFrame();
            continue;
        }
        const TreeOffer offer = treeOffers.front();
        treeOffers.pop_front();
        co_await OfferTree(offer);
        while (VtUIGlobalCommon::Get() && VtUIGlobalCommon::Get()->IsPacketWaitWindow(eVtLock::_Item_Buying_Edit))
            co_await NextFrame();
    }
    Harvest_hsReplaceTreeUniqueKey.clear();
}
