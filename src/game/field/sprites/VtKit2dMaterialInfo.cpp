/*
 * Keeps the users of one material by object id, and measures how long it has had none. Users whose
 * object has been destroyed may stay in the map, so the counts look at the object reference and
 * not at the map's size. Once the material is loaded, the listeners among the users are told, and
 * then dead entries are dropped.
 */
#include "game/field/sprites/VtKit2dMaterialInfo.h"

#include "core/scene/VtUtilObject.h"
#include "engine/scene/Clock.h"
#include "game/field/sprites/IKit2dMaterialUser.h"

// The cast gives null for an object that isn't a listener. Such a user still counts, but gets no
// notice.
VtKit2dMaterialInfo::User::User(Object& object)
    : id(object.GetId()), object(object), listener(dynamic_cast<IKit2dMaterialUser*>(&object)) {}

VtKit2dMaterialInfo::User::User(IKit2dMaterialUser& listener)
    : id(listener.GetInstanceID()), object(dynamic_cast<Object*>(&listener)), listener(&listener) {}

VtKit2dMaterialInfo::VtKit2dMaterialInfo(std::string materialName)
    : MaterialName(std::move(materialName)), UserZeroTime(Clock::UtcTicks()) {}

bool VtKit2dMaterialInfo::Register(const User& user) {
    // Replace an entry whose `object` has become null. This happens when the object returns to its pool.
    const auto known = UserDic.find(user.id);
    // A user without an object is refused too, since it would never count as live.
    if (!user.object || (known != UserDic.end() && known->second.object)) return false;
    UserDic.insert_or_assign(user.id, user);
    return true;
}

void VtKit2dMaterialInfo::UnRegister(int32_t userId) {
    UserDic.erase(userId);
    if (IsUserZero()) UserZeroTime = Clock::UtcTicks();
}

void VtKit2dMaterialInfo::UnRegisterAll(float adjustSeconds) {
    UserDic.clear();
    // Sets the start back by whole seconds, rounded up: with 2.5, the elapsed time starts at 3
    // seconds.
    UserZeroTime = Clock::UtcTicks() - int64_t(std::ceil(adjustSeconds)) * Clock::TicksPerSecond;
}

int VtKit2dMaterialInfo::UserCount() const {
    return int(std::ranges::count_if(UserDic, [](const auto& entry) { return bool(entry.second.object); }));
}

bool VtKit2dMaterialInfo::IsUserZero() const {
    return std::ranges::none_of(UserDic, [](const auto& entry) { return bool(entry.second.object); });
}

// Removes the material's destroyed users, up to the first live one. One live user is enough to keep the material
// loaded.
void VtKit2dMaterialInfo::ForgetDeadUsers() {
    // The map is sorted by id, so dead users behind the first live one stay for now. If the map
    // runs empty, the time without users starts now, not when the last user was destroyed.
    while (!UserDic.empty() && !UserDic.begin()->second.object) {
        UserDic.erase(UserDic.begin());
        if (UserDic.empty()) UserZeroTime = Clock::UtcTicks();
    }
}

double VtKit2dMaterialInfo::UserZeroElapsedSeconds() const {
    return double(Clock::UtcTicks() - UserZeroTime) / Clock::TicksPerSecond;
}

void VtKit2dMaterialInfo::OnMaterialLoaded(kit2dSpriteCollectionData& collection) {
    // Goes through a copy, because a listener may register or unregister users while it is being
    // told, which could invalidate the iterator.
    for (const auto& [id, user] : std::map(UserDic))
        if (user.object && user.listener) user.listener->OnMaterialLoaded(collection, *this);
    ForgetDeadUsers();
}

void VtKit2dMaterialInfo::DestoryInfo(bool onlyTexture, bool allowDestroyingAssetMaterial) {
    // The hold on the bundle is given up even when no material has been loaded.
    bundleUse = nullptr;
    if (!LoadedMaterial) return;
    if (LoadType == eLoadType::WidgetAtlas) return VtUtil::DestroyMaterial(LoadedMaterial, false, true);
    // The textures are reached through the material, so they must go before it does.
    for (const int property : {VtUtil::PropertyID_MainTex, VtUtil::PropertyID_MaskTex}) {
        Ref<Texture> texture = LoadedMaterial->GetTexture(property);
        VtUtil::DestroyTexture(texture, true);
    }
    if (!onlyTexture) VtUtil::DestroyMaterial(LoadedMaterial, allowDestroyingAssetMaterial, true);
}
