// Gives a data context one shared instance, which is made on first use and dropped when the player changes:
//
//     class CDMarket final : public Context, public SharedContext<CDMarket> { ... };
//     CDMarket::Get()->SetByDB(record);
#pragma once

#include <memory>

#include "core/state/VtGameReset.h"

template <class Self>
class SharedContext {
public:
    // The shared instance; never null.
    static const std::shared_ptr<Self>& Get() {
        (void)reset;  // a template's static member exists only if it is used
        if (!instance) instance = std::make_shared<Self>();
        return instance;
    }

private:
    static inline std::shared_ptr<Self> instance;
    static inline const VtGameReset reset{VtGameReset::Player, [] { instance.reset(); }};
};
