// Can read the JSON of skeleton assets on a worker thread. The game never loads assets through this class, because each
// SkeletonDataAsset reads its own JSON.
#pragma once

#include "engine/scene/Routine.h"

class SkeletonDataAsset;
namespace VtSkel {
class SkeletonData;
}

class VtSkeletonDataMgr {
public:
    enum class eState : uint8_t { None, Loading, Complete, Failed };

    class LoadInfo {
    public:
        explicit LoadInfo(SkeletonDataAsset& asset);

        eState GetStatus() const;
        // The result; null until the load is complete. The data still has to be initialised.
        std::shared_ptr<VtSkel::SkeletonData> GetSkeletonData() const;
        // Why the load has failed; empty if it hasn't.
        std::string GetErrorText() const;
        // Cancels a running load, which then counts as failed.
        void Clear();

        const std::string MyName;

    private:
        friend class VtSkeletonDataMgr;
        struct Job;
        static Routine _LoadData(std::shared_ptr<LoadInfo> info);

        std::shared_ptr<Job> job;  // null if the asset has no skeletonJSON or no spriteCollection
        bool cancelled = false;
    };

    // Starts to load a skeleton asset. Returns false if it has no spriteCollection or its load was started before.
    static bool LoadByThread(Object* asset);
    // Loads the asset at once. Returns null if an earlier load is still running or has failed.
    static std::shared_ptr<LoadInfo> MakeLoadInfo(SkeletonDataAsset& asset);
    // The load that was started for this asset, or null.
    static std::shared_ptr<LoadInfo> GetLoadInfo(const std::string& skeletonDataAssetName);
    static bool IsLoadFinished();
    // Cancels and forgets every load.
    static void ClearAll();

private:
    static inline std::map<std::string, std::shared_ptr<LoadInfo>> LoadInfoDic;
};
