/*
 * Holds the meshes in one map of owners, each with its animations and their frames. Storing
 * creates the missing levels, whereas a lookup goes down level by level and adds nothing. None of
 * the methods looks at IsCashingMode, so that is up to the callers.
 */
#include "game/field/skeletons/VtSkeletonMeshCashingMgr.h"

#include "core/state/VtGameReset.h"

namespace {

struct CachedAnimation {
    int32_t frameCount;
    std::map<int32_t, VtSkeletonMeshInfo> frames;
};

// The meshes by owner (kind and instance ID), then by animation ID.
std::map<std::pair<int32_t, int32_t>, std::map<int32_t, CachedAnimation>> CashingInfoDic;

const VtGameReset reset(VtGameReset::Content, [] { CashingInfoDic.clear(); });

}  // namespace

bool VtSkeletonMeshCashingMgr::AddMeshCashingInfo(int32_t kind, int32_t instID, int32_t animID, int32_t frame,
                                                  int32_t maxFrame, VtSkeletonMeshInfo newinfo) {
    if (frame < 0 || frame >= maxFrame) return false;
    CachedAnimation& animation = CashingInfoDic[{kind, instID}].try_emplace(animID, maxFrame).first->second;
    // The animation keeps the frameCount of its first call. After a first maxFrame of 30, frame 45
    // of 60 passes the check above but is refused here.
    if (frame >= animation.frameCount) return false;
    animation.frames[frame] = std::move(newinfo);
    return true;
}

const VtSkeletonMeshInfo* VtSkeletonMeshCashingMgr::GetMeshCashingInfo(int32_t kind, int32_t instID, int32_t animID,
                                                                       int32_t frame) {
    const auto owner = CashingInfoDic.find({kind, instID});
    if (owner == CashingInfoDic.end()) return nullptr;
    const auto animation = owner->second.find(animID);
    if (animation == owner->second.end()) return nullptr;
    const auto found = animation->second.frames.find(frame);
    // The pointer leads into the cache, so it is valid only until the owner is cleared or the
    // content is reset.
    return found == animation->second.frames.end() ? nullptr : &found->second;
}

bool VtSkeletonMeshCashingMgr::ClearMeshCashingInfo(int32_t kind, int32_t instID) {
    return CashingInfoDic.erase({kind, instID}) > 0;
}
