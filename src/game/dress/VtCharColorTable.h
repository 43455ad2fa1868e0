// Turns the one colour of a dyed part into the six colours of its layers: a base and five of shading and highlights.
// It scales the layers of the nearest hand-made reference colour, or hands out a fixed custom palette.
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
        Attachment_eLayerKind::Base;  // the layer whose colour decides which reference colour is nearest
    List<VtCharColor> ColorList = List<VtCharColor>::Empty();
    RECORD_TYPE(VtCharColorSet)
};

// A custom palette's layer colours for one material, such as hair or leather.
struct VtCustomColor {
    Type_ColorKindType kind = Type_ColorKindType::Max;
    List<Color> layerColors;
    RECORD_TYPE(VtCustomColor)
};

// A custom palette. Rows of ColorListData name it in CustomColorId.
struct VtCustomIndexColor {
    static inline int32_t LastKeyIndex = 0;

    int32_t KeyIndex = LastKeyIndex++;
    int32_t EditorIndex = 0;
    int32_t CustomIndex = 0;
    Text ColorName = "";
    List<VtCustomColor> ColorList = List<VtCustomColor>::Empty();
    RECORD_TYPE(VtCustomIndexColor)

    // The first entry of a material, or null.
    VtCustomColor* GetCustomColor(Type_ColorKindType kind);
    // Adds an entry without layers; false if the material has one already.
    bool MakeCustomColor(Type_ColorKindType kind);
};

class VtCharColorTable final : public Component {
    CLASS_TYPE(VtCharColorTable)

public:
    using eApplyKind = VtCharColorTable_eApplyKind;
    static constexpr size_t LayerCount = size_t(Attachment_eLayerKind::Max);
    static constexpr Color DefaultInvisibleColor{0, 0, 0, 0};

    // These two fill the caller's six colours. If the table has no answer, or if the caller passes another number of
    // colours, they change nothing.
    void GetCalculateLayerColors(Type_ColorKindType colorKind, const Color& selectColor,
                                 std::span<Color> resultLayerColors);
    bool GetCustomLayerColors(Type_ColorKindType colorKind, int32_t customIndex, std::span<Color> resultLayerColors);
    // Gets the main layer of a material's reference colour. False if the material has no colour with this index.
    bool GetCompareColor(Type_ColorKindType colorKind, int32_t colorIndex, Color& compareColor);

    // Rebuilds the maps. If a material has two sets, the first counts; if an index has two palettes, the last.
    void ListToDic();
    // Writes what was added to the maps back to the lists; false when nothing was.
    bool DicToList();
    // A material's set of reference colours, or null. With bMake, a missing set is created.
    VtCharColorSet* GetColorSet(Type_ColorKindType colorKind, bool bMake);
    VtCharColorSet* FindColorSetAtList(Type_ColorKindType colorKind);
    VtCustomIndexColor* GetCustomIndexColor(int32_t customIndex) { return CustomIndexColorDic.Find(customIndex); }
    // Adds a palette to the map, with all colours transparent. False if the index is taken.
    bool MakeCustomIndexColor(int32_t customIndex);

    List<VtCharColorSet> ColorSetList;
    List<VtCustomIndexColor> CustomIndexColorList;
    bool isDirty = false;            // the maps hold something that the lists lack
    bool isSortCustomIndex = false;  // DicToList sorts the palettes

private:
    // Searches ColorSetList, or ColorSetDic while isDirty says that the list lacks something.
    const VtCharColorSet* FindColorSet(Type_ColorKindType colorKind);
    void RefreshMaps();

    Dict<int32_t, VtCustomIndexColor> CustomIndexColorDic;
    Dict<Type_ColorKindType, VtCharColorSet> ColorSetDic;
    // The lengths of ColorSetList and CustomIndexColorList when the maps last agreed with them.
    size_t mappedSets = 0;
    size_t mappedPalettes = 0;
};
