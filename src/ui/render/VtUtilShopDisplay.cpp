/*
 * Fills the widgets of shop and reward displays with icons, texts and colours. What to show comes
 * from a reward's table row, or from GetShopTagInfo and GetShopPriceInfo; the functions here only
 * pass the result on to the widgets.
 */
#include "ui/render/VtUtilShopDisplay.h"

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "generated/data/DBC_RewardType.h"
#include "ui/render/VtUIAtlasManager.h"

namespace VtUtil {

static void Show(UIWidget* widget, bool isShown) {
    if (widget) widget->GetNode().SetActive(isShown);
}

void SetRewardIcon(Sprite* sprite, Ref_RewardType rewardType, bool isSmall) {
    const Row<DBC_RewardType> row = DBC_RewardType::GetData(rewardType, true);
    // Without a row for the reward, the sprite keeps its old picture.
    const VtUIAtlasManager* atlases = row ? VtUIAtlasManager::Get() : nullptr;
    if (atlases) atlases->SetSpriteInfo(sprite, row->AtlasType, isSmall ? row->SmallIcon : row->LargeIcon);
}

void SetShopTagInfo(Ref_IconTagType tag, Sprite* tagSprite, Label* tagLabel, int32_t saleRate, Sprite* saleSprite,
                    Label* saleLabel) {
    const ShopTagInfo info = GetShopTagInfo(tag, saleRate, saleSprite != nullptr);
    if (saleLabel) saleLabel->SetText(info.saleText);
    Show(saleSprite, info.isSale);
    Show(tagSprite, info.isTag);
    Show(tagLabel, info.isTag);
    if (tagLabel && info.tagText) tagLabel->SetText(*info.tagText);
    // Without a colour, the tag sprite keeps the one it had, which may come from an earlier tag.
    if (!tagSprite || !info.tagColor) return;
    tagSprite->SetColor(*info.tagColor);
    tagSprite->UpdateAnchors();
}

bool ShowShopPrice(Ref_PriceType priceType, int32_t saleRate, Label* priceLabel, Sprite* priceSprite,
                   Label* salePriceLabel, Sprite* saleLineSprite, double price) {
    const ShopPriceInfo info = GetShopPriceInfo(priceType, saleRate, price);
    Show(saleLineSprite, info.isSale);
    Show(salePriceLabel, info.isSale);
    if (priceLabel) priceLabel->SetText(info.price);
    if (salePriceLabel && info.isSale) salePriceLabel->SetText(info.priceBefore);
    // By now the texts are set. Without an icon, the price sprite keeps its old picture and
    // visibility, and the caller learns of this from the false result.
    if (!info.icon) return false;
    Show(priceSprite, true);
    if (const VtUIAtlasManager* atlases = VtUIAtlasManager::Get())
        atlases->SetSpriteInfo(priceSprite, info.icon->atlas, info.icon->name);
    if (saleLineSprite) saleLineSprite->UpdateAnchors();
    return true;
}

}  // namespace VtUtil
