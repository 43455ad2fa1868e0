// The perfumes that the player is using, each a buff for a limited time.
#pragma once

#include "engine/bind/Context.h"

enum class Ref_BuffDesc : int32_t;
struct UserItemConsumingBuff;
struct VtDBPerfume;

class CDPerfume final : public Context {
    CLASS_TYPE(CDPerfume)

public:
    void SetByDB(const Dict<int32_t, UserItemConsumingBuff>& itemConsumingBuffInfo);
    void SetByDB(const VtDBPerfume& dbPerfume);
    // The sum over all perfumes.
    int32_t GetBuffValue(Ref_BuffDesc buffDesc) const;
    // Appends the items that show an effect on the avatar.
    void GetEffectBuffItemIDList(List<int32_t>& effectBuffIDList) const;

    // Starts to watch for perfumes that run out.
    void Init();

    // The top bar shows the slots while one is in use or a notice is under way.
    void UpdateShowPerfume(bool isUpdateNotice);
    OBSERVABLE(bool, IsShowPerfume, false)
};
