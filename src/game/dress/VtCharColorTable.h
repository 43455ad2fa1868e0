// A dyed part of a character is drawn in six layers. This table computes the layers' colours from the dye's colour and
// the most similar reference colour. Some dyes have a custom palette instead.
// The reference colours and the palettes come from a template file.
#pragma once

#include <span>

#include "engine/base/GeometryTypes.h"
#include "engine/scene/Component.h"
#include "generated/enums/Attachment_eLayerKind.h"
#include "generated/enums/Type_ColorKindType.h"
#include "generated/enums/VtCharColorTable_eApplyKind.h"

// A hand-made reference colour, from which similar colours are computed.
struct VtCharColor {
    Text colorName = "";
    List<Color> layerColors;  // six, indexed by Attachment_eLayerKind
    RECORD_TYPE(VtCharColor)
};

// The reference colours of one material.
struct VtCharColorSet {
    Type_ColorKindType ColorKind = Type_ColorKindType::Max;
    Attachment_eLayerKind CalculateLayerKind =
        Attachment_eLayerKind::Base;  // the layer whose reference colours are compared with a dye's colour
    List<VtCharColor> ColorList = List<VtCharColor>::Empty();
    RECORD_TYPE(VtCharColorSet)
};

// A custom palette's layer colours for one material, such as hair or leather.
struct VtCustomColor {
    Type_ColorKindType kind = Type_ColorKindType::Max;
    List<Color> layerColors;
    RECORD_TYPE(VtCustomColor)
};

// A custom palette. In the table ColorListData, CustomColorId refers to the palette's CustomIndex.
struct VtCustomIndexColor {
    static inline int32_t LastKeyIndex = 0;

    int32_t KeyIndex = LastKeyIndex++;
    int32_t EditorIndex = 0;
    int32_t CustomIndex = 0;
    Text ColorName = "";
    List<VtCustomColor> ColorList = List<VtCustomColor>::Empty();
    RECORD_TYPE(VtCustomIndexColor)

    // The first VtCustomColor for a material, or null.
    VtCustomColor* GetCustomColor(Type_ColorKindType kind);
    // Adds a VtCustomColor without layers. Returns false if the material already has a VtCustomColor.
    bool MakeCustomColor(Type_ColorKindType kind);
};

class VtCharColorTable final : public Component {
    CLASS_TYPE(VtCharColorTable)

public:
    using eApplyKind = VtCharColorTable_eApplyKind;
    static constexpr size_t LayerCount = size_t(Attachment_eLayerKind::Max);
    static constexpr Color DefaultInvisibleColor{0, 0, 0, 0};

    // These two functions write six layer colours to resultLayerColors. If the span has another size, or if the table
    // has no colours for the material, they change nothing.
    void GetCalculateLayerColors(Type_ColorKindType colorKind, const Color& selectColor,
                                 std::span<Color> resultLayerColors);
    bool GetCustomLayerColors(Type_ColorKindType colorKind, int32_t customIndex, std::span<Color> resultLayerColors);
    // Writes a material's reference colour to compareColor. Returns false if there is no colour with this index.
    bool GetCompareColor(Type_ColorKindType colorKind, int32_t colorIndex, Color& compareColor);

    // Rebuilds the maps from the lists.
    void ListToDic();
    // Rebuilds the lists from the maps if isDirty is set. Otherwise returns false.
    bool DicToList();
    // Returns the reference colours of a material, such as hair or leather. If the material has none, returns null.
    // With bMake, adds and returns an empty set instead.
    VtCharColorSet* GetColorSet(Type_ColorKindType colorKind, bool bMake);
    VtCharColorSet* FindColorSetAtList(Type_ColorKindType colorKind);
    VtCustomIndexColor* GetCustomIndexColor(int32_t customIndex) { return CustomIndexColorDic.Find(customIndex); }
    // Adds a palette to the map, with all colours transparent. False if the index is taken.
    bool MakeCustomIndexColor(int32_t customIndex);

    List<VtCharColorSet> ColorSetList;
    List<VtCustomIndexColor> CustomIndexColorList;
    bool isDirty = false;            // whether DicToList must copy changes from the maps to the lists
    bool isSortCustomIndex = false;  // whether DicToList sorts the palettes when it next rebuilds the lists

private:
    // Searches ColorSetDic if isDirty is set. Otherwise searches ColorSetList.
    const VtCharColorSet* FindColorSet(Type_ColorKindType colorKind);
    void RefreshMaps();

    Dict<int32_t, VtCustomIndexColor> CustomIndexColorDic;
    Dict<Type_ColorKindType, VtCharColorSet> ColorSetDic;
    // If the length of ColorSetList or CustomIndexColorList differs from these values, RefreshMaps rebuilds the maps.
    size_t mappedSets = 0;
    size_t mappedPalettes = 0;
};
