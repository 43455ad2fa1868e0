/*
 * Copies the results of GetShopTagInfo and GetShopPriceInfo onto widgets, and looks up reward
 * icons in DBC_RewardType. No price or tag is worked out here, and nothing is kept between calls.
 * SetRewardIcon and SetShopPriceInfo both put their icon on the sprite through SetIcon.
 */
#include "game/shop/VtUtilShopDisplay.h"

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "generated/data/DBC_RewardType.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"

namespace VtUtil {

static void SetIcon(Sprite* sprite, Type_AtlasType atlas, const std::string& name) {
    if (const VtUIAtlasManager* atlases = VtUIAtlasManager::Get()) atlases->SetSpriteInfo(sprite, atlas, name);
}

void SetRewardIcon(Sprite* sprite, Ref_RewardType rewardType, bool isSmall) {
    // A reward type without a row leaves the sprite as it was.
    if (const Row<DBC_RewardType> row = DBC_RewardType::GetData(rewardType, true))
        SetIcon(sprite, row->AtlasType, isSmall ? row->SmallIcon : row->LargeIcon);
}

void SetShopTagInfo(Ref_IconTagType tag, Sprite* tagSprite, Label* tagLabel, int32_t saleRate, Sprite* saleSprite,
                    Label* saleLabel) {
    // GetShopTagInfo also has to know whether this slot has a sprite for the badge.
    const ShopTagInfo info = GetShopTagInfo(tag, saleRate, saleSprite != nullptr);
    SetLabelText(saleLabel, info.saleText);
    SetActive(saleSprite, info.isSale);
    SetActive(tagSprite, info.isTag);
    SetActive(tagLabel, info.isTag);
    if (info.tagText) SetLabelText(tagLabel, *info.tagText);
    // The calls below go straight to the sprite, so a slot without one must leave here.
    if (!tagSprite || !info.tagColor) return;
    SetWidgetColor(tagSprite, *info.tagColor);
    tagSprite->UpdateAnchors();
}

void SetShopPriceInfo(Ref_PriceType priceType, int32_t saleRate, Label* priceLabel, Sprite* priceSprite,
                      VtUIChildWidgetAlign* priceAlign, Label* salePriceLabel, Sprite* saleLineSprite, double price) {
    const ShopPriceInfo info = GetShopPriceInfo(priceType, saleRate, price);
    SetActive(saleLineSprite, info.isSale);
    SetActive(salePriceLabel, info.isSale);
    SetLabelText(priceLabel, info.price);
    if (info.isSale) SetLabelText(salePriceLabel, info.priceBefore);
    if (!info.icon) return;
    SetActive(priceSprite, true);
    SetIcon(priceSprite, info.icon->atlas, info.icon->name);
    // Anchors and alignment come last, so that they work with the new texts and icon, not the
    // previous ones.
    if (saleLineSprite) saleLineSprite->UpdateAnchors();
    if (priceAlign) priceAlign->ReAlign();
}

}  // namespace VtUtil
