/*
 * Decides how an item looks in a window: as a spawned object or as an atlas icon with up to two
 * tinted layers. SetItemInfo fills a slot and then lets SetKit2dSprite settle its icon. Both
 * SetIconSkinColorBGLayer functions replace ids of 0 with the item's own colours and pass them to
 * GetLayers, which works out visibility and tint.
 */
#include "ui/widgets/VtUtilItemDisplay.h"

#include "data/indexes/VtUtilColorList.h"
#include "engine/ui/Sprite.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/widgets/VtUtilUI.h"

namespace VtUtil {

static void ShowIcon(Sprite* sprite, const DBC_ItemData& item, const std::string& name) {
    SetActive(sprite, true);
    const VtUIAtlasManager* atlases = sprite ? VtUIAtlasManager::Get() : nullptr;
    if (atlases) atlases->SetSpriteInfo(sprite, item.AtlasType, name);
}

bool IsShownAsObject(Row<DBC_ItemData> item) {
    return item && item->ItemType == Ref_ItemType::PLACEITEM &&
           (item->PlaceType == Type_ItemPlaceType::FUNITURETYPE || item->PlaceType == Type_ItemPlaceType::PRODUCETYPE);
}

void SetItemInfo(VtFieldPreview* preview, VtItemSlot* slot, Row<DBC_ItemData> item) {
    // An ItemId of 0 counts as no item. The slot and the preview then keep what they showed.
    if (!item || !slot || item->ItemId == 0) return;
    // Comes before SetKit2dSprite, which may hide the icon again in favour of the preview's
    // object.
    slot->SetItemSlot(item, 1);
    if (preview && slot->GetItemIconSprite()) SetKit2dSprite(preview, item, slot->GetItemIconSprite());
}

bool SetKit2dSprite(VtFieldPreview* preview, Row<DBC_ItemData> item, Sprite* icon) {
    if (preview && IsShownAsObject(item)) {
        preview->SpawnFieldObjectInUI(item->ItemId);
        SetActive(icon, false);
        return false;
    }
    // Removes the previous item's object, which would otherwise stay beside the icon. This happens
    // for a null item too, but the icon is then left alone.
    if (preview) preview->DespawnObject();
    if (preview && item) ShowIcon(icon, *item, item->IconId);
    return true;
}

static SkinColorLayers GetLayers(const DBC_ItemData& item, int32_t colorIdA, int32_t colorIdB) {
    const bool isCustom = IsCustomColorId(colorIdA);
    // A custom colour A shows both layers, even if colorIdB is 0.
    SkinColorLayers layers{.showA = colorIdA != 0, .showB = isCustom || colorIdB != 0};
    const bool isPotion = isCustom && item.UseAloneType == Type_ItemUseAloneType::COLORPOTION;
    layers.colorA = GetColorById(colorIdA);
    // For a colour potion, both tints come from colour A's id, and colorIdB is ignored.
    layers.colorB = isPotion ? GetColorById(colorIdA, 1) : GetColorById(colorIdB);
    return layers;
}

SkinColorLayers SetIconSkinColorBGLayer(Row<DBC_ItemData> item, int32_t colorIdA, int32_t colorIdB) {
    if (!item) return {};
    const bool takesColors = item->ItemType == Ref_ItemType::CLOTHITEM;
    return GetLayers(*item, takesColors && colorIdA != 0 ? colorIdA : item->SkinColorAId,
                     takesColors && colorIdB != 0 ? colorIdB : item->SkinColorBId);
}

void SetIconSkinColorBGLayer(Row<DBC_ItemData> item, Sprite* layerA, Sprite* layerB, int32_t colorIdA,
                             int32_t colorIdB) {
    if (!item) return;
    // Unlike the overload that returns the layers, this one uses the given ids for every item
    // type. If the item's own colours are 5 and 0, ids of 0 and 7 give 5 and 7.
    const SkinColorLayers layers =
        GetLayers(*item, colorIdA != 0 ? colorIdA : item->SkinColorAId, colorIdB != 0 ? colorIdB : item->SkinColorBId);
    const auto show = [&](Sprite* layer, bool isShown, const std::string& icon, const Color& color) {
        // A layer without an icon name is hidden, even if it has a colour.
        if (!isShown || icon.empty()) return SetActive(layer, false);
        ShowIcon(layer, *item, icon);
        SetWidgetColor(layer, color);
    };
    show(layerA, layers.showA, item->IconId_ColorA, layers.colorA);
    show(layerB, layers.showB, item->IconId_ColorB, layers.colorB);
}

void SetCustomColor(VtCustomColorDisplay* display, int32_t colorIdA, int32_t colorIdB) {
    if (!display) return;
    // Colour A wins if both are custom. With a plain A and a custom B, B is shown.
    const int32_t shown = IsCustomColorId(colorIdA) ? colorIdA : IsCustomColorId(colorIdB) ? colorIdB : 0;
    display->SetCustomColor(shown != 0 ? DBC_ColorListData::GetData(shown, true) : nullptr);
}

}  // namespace VtUtil
