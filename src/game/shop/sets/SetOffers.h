// Item sets for sale: those of past seasons, and those in the guild's shop.
#pragma once

#include "generated/data/DBC_GuildShopSetInfo.h"
#include "generated/data/DBC_SeasonShopSetInfo.h"
#include "generated/enums/Type_SetItemType.h"

// One set in a shop. FromServer reads the server's reply. FromRow is for developer mode, which has no server.
template <class SetRow>
struct SetOffer {
    static SetOffer FromRow(Row<SetRow> row) {
        return {row, row->SeasonSetId, row->SetItemType, row->IconTag, row->SaleRate, row->SortIndex, row->IsShow};
    }
    template <class Record>
    static SetOffer FromServer(const Record& set) {
        return {SetRow::GetData(set.seasonSetId, true),
                set.seasonSetId,
                Type_SetItemType(set.setItemType),
                Ref_IconTagType(set.iconTag),
                set.saleRate,
                set.sortIndex,
                true};
    }

    Text Name() const { return row ? row->GetName() : Text(""); }
    Text Desc() const { return row ? row->GetDesc() : Text(""); }
    Text BannerResName() const { return row ? row->BannerResName : Text(""); }

    Row<SetRow> row;  // may be null
    int32_t SetId;
    Type_SetItemType SetItemType;
    Ref_IconTagType IconTag;
    int32_t SaleRate, SortIndex;
    bool IsShow;
};
using SeasonOffShopInfo = SetOffer<DBC_SeasonShopSetInfo>;
using GuildSetInfo = SetOffer<DBC_GuildShopSetInfo>;

// The sets of one shop, in the order of their SortIndex.
template <class SetRow>
class SetOffers {
public:
    using Offers = std::vector<SetOffer<SetRow>>;

    template <class Sources, class Make>
    void Replace(const Sources& sources, Make make) {
        offers.clear();
        for (const auto& source : sources) offers.push_back(make(source));
        std::ranges::stable_sort(offers, {}, &SetOffer<SetRow>::SortIndex);
    }
    bool IsEmpty() const { return offers.empty(); }
    bool HasSeveralKinds() const { return !IsEmpty() && OfKind(offers[0].SetItemType, false).size() < offers.size(); }
    // The sets of a kind; NONE gives all sets.
    Offers Get(Type_SetItemType kind) const { return OfKind(kind, kind == Type_SetItemType::NONE); }

private:
    Offers OfKind(Type_SetItemType kind, bool takesAll) const {
        Offers found;
        for (const SetOffer<SetRow>& offer : offers)
            if (takesAll || offer.SetItemType == kind) found.push_back(offer);
        return found;
    }

    Offers offers;
};
