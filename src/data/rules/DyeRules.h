// Which dye works on which piece of clothing. A piece has up to two colour areas, and a dyeing changes one of them.
#pragma once

#include "data/store/Row.h"

struct DBC_ItemData;

// Whether an item has at least one colour area (see the top of this file). False for null.
bool IsDyeableSkinItem(Row<DBC_ItemData> skinItemData);
// Whether an item is a lens, hair or clothes. Other items, such as accessories, can't be dyed. False for null.
bool IsDyedKind(Row<DBC_ItemData> skinItemData);
// Whether the dye can be used on this kind of item (eyes, hair or clothes). False if either row is null.
bool IsUsableDyeToSkinItem(Row<DBC_ItemData> skinItemData, Row<DBC_ItemData> dyeItemData);
