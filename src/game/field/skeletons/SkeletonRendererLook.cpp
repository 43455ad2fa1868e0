// Dresses a skeleton: puts its skins on and dyes them.
#include "game/field/skeletons/SkeletonDataAsset.h"
#include "game/field/skeletons/SkeletonRenderer.h"

namespace {

using eParts = SkeletonRenderer::eParts;

// The ranges of eParts for characters and for pets: the first and the last part.
constexpr std::pair<eParts, eParts> Char_Parts{eParts::attached, eParts::accessory4};
// SettingPartsSkinInfo makes a part for each number from the first to the last, so an enum value
// added inside a range becomes a part of that skeleton type.
constexpr std::pair<eParts, eParts> Pet_Parts{eParts::PETSKINHEAD, eParts::PETSKINBODYADD02ACC01};

}  // namespace

void SkeletonRenderer::SetInitSkin(std::string_view skinName, bool reset) {
    initialSkinName = skinName;
    // The flag is only ever raised here, so a change made with `reset` false isn't forgotten.
    // Setting the old name again doesn't lower it.
    mIsSkinChanged |= GetMainSkinName() != LastInitialSkinName;
    RequestReset(reset);
}

void SkeletonRenderer::SetPartsSkin(eParts partsEnum, std::string_view skinName, bool reset) {
    if (SkeletonType == eSkeleton::None) return;
    // The list must be complete before the search, or a part that the template left out couldn't
    // be dressed.
    CompleteParts();
    const auto part = std::ranges::find(PartsSkinInfos, partsEnum, &VtPartsSkinInfo::PartsKind);
    if (part == PartsSkinInfos.end()) return;
    part->CurrentSkinName = skinName;
    mIsSkinChanged |= part->CurrentSkinName != part->LastSkinName;
    RequestReset(reset);
}

void SkeletonRenderer::RequestReset(bool reset) {
    // With `reset` false, the exchange isn't reached and the flag stays up. Several skins can thus
    // be set with false and the last one with true, which leads to a single Reset for them all.
    if (reset && std::exchange(mIsSkinChanged, false)) mIsResetBeforeUpdate = true;
}

std::string_view SkeletonRenderer::GetMainSkinName() const {
    // "default" and an empty name mean the same: no main skin is put on. The view points into
    // initialSkinName, so it must not be kept beyond the next change of that string.
    return initialSkinName == "default" ? std::string_view() : initialSkinName;
}

const VtPartsSkinInfo* SkeletonRenderer::GetPartsSkinInfo(eParts parts) const {
    const auto part = std::ranges::find(PartsSkinInfos, parts, &VtPartsSkinInfo::PartsKind);
    // The pointer leads into PartsSkinInfos and goes stale when SettingPartsSkinInfo replaces the
    // list.
    return part == PartsSkinInfos.end() ? nullptr : &*part;
}

Text SkeletonRenderer::GetPartsSkinName(eParts parts) const {
    const VtPartsSkinInfo* part = GetPartsSkinInfo(parts);
    return part ? part->CurrentSkinName : Text();
}

bool SkeletonRenderer::IsPartsSkinName(eParts parts, std::string_view itemName) const {
    const VtPartsSkinInfo* part = GetPartsSkinInfo(parts);
    return part && part->CurrentSkinName == itemName;
}

// Adds the parts that PartsSkinInfos lacks. A template can leave out parts that have no skin.
void SkeletonRenderer::CompleteParts() {
    if (SkeletonType != eSkeleton::None) SettingPartsSkinInfo(SkeletonType);
}

bool SkeletonRenderer::SettingPartsSkinInfo(eSkeleton skeletonType) {
    // Other skeleton types have no parts. The list is dropped, and the result is true unless it
    // was none already.
    if (skeletonType != eSkeleton::Character && skeletonType != eSkeleton::Pet)
        return !std::exchange(PartsSkinInfos, nullptr).IsNone();
    const auto [first, last] = skeletonType == eSkeleton::Character ? Char_Parts : Pet_Parts;
    // The predicate counts along with the list, so the parts must be in the order of the enum,
    // without gaps or duplicates. Together with the check of the size, this means that a list
    // which passes needs no rebuilding.
    const auto isPart = [kind = int(first)](const VtPartsSkinInfo& part) mutable {
        return int(part.PartsKind()) == kind++;
    };
    if (PartsSkinInfos.size() == size_t(int(last) - int(first) + 1) && std::ranges::all_of(PartsSkinInfos, isPart))
        return false;

    List<VtPartsSkinInfo> parts;
    for (int kind = int(first); kind <= int(last); ++kind) {
        // A part that is already listed keeps its skin names. Parts of another skeleton type
        // aren't carried over.
        const VtPartsSkinInfo* known = GetPartsSkinInfo(eParts(kind));
        parts.emplace_back(known ? *known : VtPartsSkinInfo()).SetPartsKind(eParts(kind));
    }
    PartsSkinInfos = std::move(parts);
    return true;
}

void SkeletonRenderer::ResetSkin(bool force) {
    if (!skeleton) return;
    const auto hasChanged = [](const VtPartsSkinInfo& part) { return part.CurrentSkinName != part.LastSkinName; };
    // LastInitialSkinName and each LastSkinName hold what the skeleton wears now, so comparing
    // them with the wanted names finds the changes.
    if (force || GetMainSkinName() != LastInitialSkinName || std::ranges::any_of(PartsSkinInfos, hasChanged)) {
        const auto putOn = [&](std::string_view skinName) {
            if (skinName.empty()) return;
            skeleton->AddSkin(skinName);
            if (skeletonDataAsset) skeletonDataAsset->GetSkinEffectInfo(skinName, SkinEffectInfos);
        };
        // The effects of the worn skins are gathered in one list, so it is emptied once, before
        // the first skin.
        SkinEffectInfos.clear();
        skeleton->ClearSkin();
        if (skeletonDataAsset) skeletonDataAsset->MakeSplitSkins(*skeleton->data, GetMainSkinName(), PartsSkinInfos);
        // The name is recorded in the same step that puts the skin on, so the next unforced call
        // finds no difference. The main skin goes on first, then the parts in the order of their
        // list.
        putOn(LastInitialSkinName = GetMainSkinName());
        for (VtPartsSkinInfo& part : PartsSkinInfos) putOn(part.LastSkinName = part.CurrentSkinName);
        builder.Invalidate();
        UsePages();
        ApplySkinEffects();
    }
    // Dyes are worked out again even if no skin has changed, so ResetSkin(false) also applies
    // changed dye records.
    SettingLayerColor();
    InitLateUpdateCheckCount();
}

void SkeletonRenderer::SettingDyeingPartsInfo(eDyeingPartKind dyeingType, Type_ColorKindType colorKind,
                                              const Color& compareColor, VtCharColorTable::eApplyKind applyKind,
                                              int32_t customIndex) {
    VtSkeletonDyeingInfo* dye = GetDyeingInfo(dyeingType);
    if (!dye) return;
    dye->ColorKind = colorKind;
    dye->CompareColor = compareColor;
    dye->ApplyKind = applyKind;
    dye->SelectCustomIndex = customIndex;
}

void SkeletonRenderer::SetColorKind(eDyeingPartKind dyeingType, Type_ColorKindType colorKind) {
    if (VtSkeletonDyeingInfo* dye = GetDyeingInfo(dyeingType)) dye->ColorKind = colorKind;
}

void SkeletonRenderer::SetCompareColor(eDyeingPartKind dyeingType, const Color& compareColor) {
    if (VtSkeletonDyeingInfo* dye = GetDyeingInfo(dyeingType)) dye->CompareColor = compareColor;
}

void SkeletonRenderer::SetCustomColorIndex(eDyeingPartKind dyeingType, int32_t customIndex) {
    VtSkeletonDyeingInfo* dye = GetDyeingInfo(dyeingType);
    if (!dye) return;
    dye->SelectCustomIndex = customIndex;
    // Index 3 selects palette 3. Index 0 or a negative one goes back to the colours worked out
    // from CompareColor.
    dye->ApplyKind = customIndex > 0 ? VtCharColorTable::eApplyKind::Custom : VtCharColorTable::eApplyKind::Default;
}

void SkeletonRenderer::SettingCompareColorByIndex(eDyeingPartKind dyeingType, int32_t index) {
    VtSkeletonDyeingInfo* dye = GetDyeingInfo(dyeingType);
    if (dye && ColorTable) ColorTable->GetCompareColor(dye->ColorKind, index, dye->CompareColor);
}

void SkeletonRenderer::SettingLayerColor() {
    if (!ColorTable) return;
    for (int kind = 0; kind < MaxDyeingPartType; ++kind) {
        // The pointer can't be null here: ListToDic makes a record for each kind below Max.
        VtSkeletonDyeingInfo& dye = *GetDyeingInfo(eDyeingPartKind(kind));
        dye.CheckCalculateLayerColors();
        // Both conditions are needed because SettingDyeingPartsInfo can store Custom together with
        // index 0. Such a part is dyed from its CompareColor.
        if (dye.ApplyKind == VtCharColorTable::eApplyKind::Custom && dye.SelectCustomIndex > 0)
            ColorTable->GetCustomLayerColors(dye.ColorKind, dye.SelectCustomIndex, dye.CalculateLayerColors);
        else
            ColorTable->GetCalculateLayerColors(dye.ColorKind, dye.CompareColor, dye.CalculateLayerColors);
    }
    // The old colours are in the builder's mesh and in the cached frames, so both are discarded.
    // Invalidating the builder also gets a still skeleton past the rebuild limit.
    builder.Invalidate();
    ClearMeshCashingInfo();
}

// Fills DyeingInfoArray. Adds a dye record for each part without one. If a part has two records, the last one counts.
void SkeletonRenderer::ListToDic() {
    for (int kind = 0; kind < MaxDyeingPartType; ++kind) MakeDyeingInfo(eDyeingPartKind(kind));
    DyeingInfoArray.resize(MaxDyeingPartType);
    // Positions are stored rather than pointers, because the list may move its records when it
    // grows.
    for (size_t i = 0; i < DyeingInfoList.size(); ++i) {
        const auto kind = size_t(DyeingInfoList[i].DyeingPartType);
        // A record with a kind outside the range, such as Max, is skipped. A negative kind becomes
        // a huge number in the cast and is skipped as well.
        if (kind < DyeingInfoArray.size()) DyeingInfoArray[kind] = i;
    }
}

VtSkeletonDyeingInfo* SkeletonRenderer::GetDyeingInfo(eDyeingPartKind dyeingType) {
    if (DyeingInfoArray.empty()) ListToDic();
    // The positions are worked out only once, so records must not be removed from DyeingInfoList
    // or reordered after the first call.
    return size_t(dyeingType) < DyeingInfoArray.size() ? &DyeingInfoList[DyeingInfoArray[size_t(dyeingType)]] : nullptr;
}

VtSkeletonDyeingInfo* SkeletonRenderer::GetDyeingInfo(eDyeingType dyeingType, std::string_view itemName) {
    // The cast relies on both enums having the same numbers up to CB.
    if (dyeingType <= eDyeingType::CB) return GetDyeingInfo(eDyeingPartKind(dyeingType));
    if (dyeingType == eDyeingType::Hacc) return GetDyeingInfo(eDyeingPartKind::Hair_Acc);
    if (dyeingType != eDyeingType::Zacca && dyeingType != eDyeingType::Zaccb) return nullptr;
    const eDyeingPartKind first =
        dyeingType == eDyeingType::Zacca ? eDyeingPartKind::Acc1_Zacca : eDyeingPartKind::Acc1_Zaccb;
    // The kinds for Zacca and Zaccb alternate, so each accessory is two steps further on. An item
    // worn as accessory2 gives `accessory` = 1 and thus `first` + 2. If the same item is worn
    // twice, the first accessory's dye counts.
    for (int accessory = 0; accessory < 4; ++accessory)
        if (IsPartsSkinName(eParts(int(eParts::accessory1) + accessory), itemName))
            return GetDyeingInfo(eDyeingPartKind(int(first) + 2 * accessory));
    return nullptr;
}

VtSkeletonDyeingInfo& SkeletonRenderer::MakeDyeingInfo(eDyeingPartKind dyeingPartType) {
    const auto known = std::ranges::find(DyeingInfoList, dyeingPartType, &VtSkeletonDyeingInfo::DyeingPartType);
    // A record from the template is returned as it is. The defaults below are only for new
    // records.
    if (known != DyeingInfoList.end()) return *known;
    VtSkeletonDyeingInfo& dye = DyeingInfoList.emplace_back();
    dye.DyeingPartType = dyeingPartType;
    dye.CalculateLayerColors.assign(VtCharColorTable::LayerCount, Color(1));
    // The order matters: this test also covers the eyes, hair and body, whose kinds the next lines
    // then correct.
    if (dyeingPartType <= eDyeingPartKind::Acc2_Zaccb) dye.ColorKind = Type_ColorKindType::CLOTH;
    if (dyeingPartType == eDyeingPartKind::Eye) dye.ColorKind = Type_ColorKindType::EYE;
    if (dyeingPartType == eDyeingPartKind::Hair) dye.ColorKind = Type_ColorKindType::HAIR;
    if (dyeingPartType == eDyeingPartKind::Body) dye.ColorKind = Type_ColorKindType::BODY;
    return dye;
}

SkeletonRenderer::eDyeingType SkeletonRenderer::GetDyeingType(eDyeingPartKind dyeingPartType) {
    using enum eDyeingType;
    // The index is the part's number: 5 and 7 both give Zacca, 9 to 12 give Max, and 13 gives
    // Hacc. Which accessory it was is lost, so the way back through GetDyeingInfo needs the item's
    // name.
    static constexpr eDyeingType types[] = {Eye,   Hair,  Body, CA,  CB,  Zacca, Zaccb,
                                            Zacca, Zaccb, Max,  Max, Max, Max,   Hacc};
    // Numbers beyond the table, such as 14, give Max as well.
    return size_t(dyeingPartType) < std::size(types) ? types[size_t(dyeingPartType)] : Max;
}
