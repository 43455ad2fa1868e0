/*
 * Keeps a map of the living assets by id, filled by the constructor and emptied by the destructor,
 * and destroys assets in bulk.
 */
#include "engine/scene/Asset.h"

DESCRIBE_EMPTY(Asset, Object)

namespace {
std::map<int32_t, Asset*>& Living() {
    static auto& all = *new std::map<int32_t, Asset*>;
    return all;
}
std::vector<Ref<Asset>> leaving;
}  // namespace

Asset::Asset() { Living()[GetId()] = this; }
Asset::~Asset() { Living().erase(GetId()); }

void Asset::DestroyLater() { leaving.push_back(this); }

void Asset::DestroyLeft() {
    // Each entry is taken off the list before its asset is destroyed, so a destructor may call
    // DestroyLater.
    while (!leaving.empty()) {
        Ref<Asset> last = std::move(leaving.back());
        leaving.pop_back();
        if (last) last->Destroy();
    }
}

std::vector<Asset*> Asset::GetAll() {
    std::vector<Asset*> all;
    for (auto& [id, asset] : Living()) all.push_back(asset);
    return all;
}

Asset* Asset::Find(int32_t id) {
    auto found = Living().find(id);
    return found == Living().end() ? nullptr : found->second;
}

int Asset::DestroyUnused() {
    for (int count = 0;;) {
        const int before = count;
        for (auto next = Living().begin(); next != Living().end();) {
            const int32_t id = next->first;
            Asset* asset = next->second;
            if (!asset->kept && !asset->IsReferred()) {
                asset->Destroy();  // may destroy other assets, too
                ++count;
            }
            // Looks up the next id afresh, because Destroy may have erased any iterator's entry.
            next = Living().upper_bound(id);
        }
        // Another pass is needed after any success: a destroyed asset may have held the last
        // reference to one with a lower id.
        if (count == before) return count;
    }
}
