// Turns a figure and dresses it.
#include "core/settings/Constants.h"
#include "core/text/VtEnum.h"
#include "engine/scene/Node.h"
#include "game/dress/ICharLook.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "generated/data/DBC_PetData.h"
#include "generated/data/DBC_PetSkinInfo.h"

namespace {

int32_t GetPetSkinId(const DBC_PetData& pet, int32_t evolutionLevel) {
    const int32_t evolved[] = {pet.PetE2SkinId, pet.PetE3SkinId, pet.PetE4SkinId, pet.PetE5SkinId};
    // Levels 2 to 5 map to indexes 0 to 3, so level 3 takes evolved[1], which is PetE3SkinId. Any
    // other level, such as 1 or 6, gets PetE1SkinId.
    return evolutionLevel >= 2 && evolutionLevel <= 5 ? evolved[evolutionLevel - 2] : pet.PetE1SkinId;
}

void SetDyes(SkeletonAnimation& skeleton, const VtDyeingPartsInfos& dyes) {
    // The position in the list picks the part: entry 0 colours part kind 0, entry 2 part kind 2.
    for (int part = 0; const VtDyeingPartsInfo& dye : dyes)
        skeleton.SettingDyeingPartsInfo(SkeletonRenderer::eDyeingPartKind(part++), dye.colorKind, dye.compareColor,
                                        dye.applyKind, dye.customIndex);
}

}  // namespace

void VtSkelAnimControl::SetIsDirLeft(bool isLeft) {
    // The flag has to change first, because SetLocalScaleByLossyScale takes the sign of the x
    // scale from it.
    m_IsDirLeft = isLeft;
    if (SkelAnimOwner) SetLocalScaleByLossyScale(SkelAnimOwner->GetLocalScale());
    if (IsUseDirSkinName) ChangeSkinByDir(isLeft);
}

void VtSkelAnimControl::SetLocalScaleByLossyScale(glm::vec3 lossyScale) {
    // The sign comes from the direction alone, so repeated calls can't flip the figure back: an x
    // of -1.5 becomes 1.5 facing left, and 1.5 becomes -1.5 facing right.
    lossyScale.x = m_IsDirLeft ? std::abs(lossyScale.x) : -std::abs(lossyScale.x);
    if (SkelAnimOwner) SkelAnimOwner->SetLocalScale(lossyScale, m_IsDirLeft);
}

glm::vec3 VtSkelAnimControl::GetAnimOwnerLossyScale() const {
    return SkelAnimOwner ? SkelAnimOwner->GetLossyScale() : glm::vec3(1);
}

void VtSkelAnimControl::SetIsDirFront(bool isFront) {
    // Without a back skeleton the front one stays shown, so that a figure turning away doesn't
    // vanish.
    m_IsDirFront = isFront || !SkelBack;
    ShowSkeleton(SkelFront.Get(), m_IsDirFront);
    ShowSkeleton(SkelBack.Get(), !m_IsDirFront);
}

void VtSkelAnimControl::ShowSkeleton(SkeletonAnimation* skeleton, bool isShown) {
    if (!skeleton || skeleton->GetNode().IsActive() == isShown || !IsOwnerActive()) return;
    skeleton->GetNode().SetActive(isShown);
    if (!isShown || !skeleton->ResetIfDue()) skeleton->ApplySkinEffects();
}

// The axes are judged separately, and one within DIR_CHANGE_MIN_DISTANCE keeps its side. A purely
// vertical direction thus turns the figure to its front or back without mirroring it.
void VtSkelAnimControl::SetDir(glm::vec2 dir) {
    if (std::abs(dir.x) > DIR_CHANGE_MIN_DISTANCE) SetIsDirLeft(dir.x < 0);
    if (std::abs(dir.y) > DIR_CHANGE_MIN_DISTANCE) SetIsDirFront(dir.y < 0);
}

void VtSkelAnimControl::ChangeSkinByDir(bool isDirLeft) {
    ForEachSkeleton([&](SkeletonAnimation& skeleton) { ApplySkeletonDirSkin(skeleton, isDirLeft); });
}

void VtSkelAnimControl::ApplySkeletonDirSkin(SkeletonAnimation& skeleton, bool isDirLeft) {
    if (const std::string name = GetDirSkinName(skeleton.initialSkinName, isDirLeft); name != skeleton.initialSkinName)
        skeleton.SetInitSkin(name, true);
    for (size_t i = 0; i < skeleton.PartsSkinInfos.size(); ++i) {
        const VtPartsSkinInfo& part = skeleton.PartsSkinInfos[i];
        if (const std::string name = GetDirSkinName(part.CurrentSkinName, isDirLeft); name != part.CurrentSkinName)
            skeleton.SetPartsSkin(part.PartsKind(), name, true);
    }
}

std::string VtSkelAnimControl::GetDirSkinName(std::string_view skinName, bool isDirLeft) {
    std::string_view from = Constants::SKELETON_SKIN_DIR_LEFT, to = Constants::SKELETON_SKIN_DIR_RIGHT;
    if (isDirLeft) std::swap(from, to);
    std::string name(skinName);
    if (!name.ends_with(from)) return name;
    // The search restarts at the front after each replacement, so the loop ends only if the new
    // ending doesn't contain the old one. With the endings "_l" and "_r", say, a turn to the right
    // makes "hat_l/hat_l" into "hat_r/hat_r".
    for (size_t at; (at = name.find(from)) != std::string::npos;) name.replace(at, from.size(), to);
    return name;
}

void VtSkelAnimControl::SetLook(const ICharLook& look) {
    if (look.GetCharKind() == eVtCharKind::Pet) {
        SetPetLook(look);
    } else {
        SetLookColor(look);
        for (int part = int(eParts::hair); look.UsePartsSkin() && part <= int(eParts::accessory4); ++part)
            SetPartsSkin(eParts(part), look.GetSkinName(eParts(part)), true);
    }
    // SetPartsSkin has already turned the parts set above; this also turns the initial skin and
    // the parts this look didn't set.
    if (IsUseDirSkinName) ChangeSkinByDir(m_IsDirLeft);
}

void VtSkelAnimControl::SetPetLook(const ICharLook& look) {
    const Row<DBC_PetData> pet = DBC_PetData::GetData(look.GetCharID(), true);
    const Row<DBC_PetSkinInfo> row =
        DBC_PetSkinInfo::GetData(pet ? GetPetSkinId(*pet, look.GetCharEolutionLv()) : 0, bool(pet));
    if (!row) return;
    // The skins, in the order of the parts.
    const Text* skinNames[] = {&row->PetSkinHeadSkinName,   &row->PetSkinHeadAcc01, &row->PetSkinHeadAdd01,
                               &row->PetSkinHeadAdd01Acc01, &row->PetSkinHeadAdd02, &row->PetSkinHeadAdd02Acc01,
                               &row->PetSkinBody,           &row->PetSkinBodyAcc01, &row->PetSkinBodyAdd01,
                               &row->PetSkinBodyAdd01Acc01, &row->PetSkinBodyAdd02, &row->PetSkinBodyAdd02Acc01};
    // The part number counts up with the array, so both orders must match: PetSkinBody, at index
    // 6, goes to PETSKINHEAD + 6. A name inserted in the middle would shift all later ones to
    // wrong parts.
    for (int part = int(eParts::PETSKINHEAD); const Text* skinName : skinNames)
        SetPartsSkin(eParts(part++), *skinName, true);
}

// Works on the given skeleton alone and takes the names as the look gives them, without the turn
// to a side that SetPartsSkin makes. Pets are skipped.
void VtSkelAnimControl::Dress(SkeletonAnimation& skeleton, const ICharLook& look) {
    if (look.GetCharKind() == eVtCharKind::Pet) return;
    if (look.UseDyeingColor()) SetDyes(skeleton, look.GetDyeingPartsInfos());
    for (int part = int(eParts::hair); look.UsePartsSkin() && part <= int(eParts::accessory4); ++part)
        skeleton.SetPartsSkin(eParts(part), look.GetSkinName(eParts(part)), true);
}

void VtSkelAnimControl::SetLookColor(const ICharLook& look) {
    if (!look.UseDyeingColor()) return;
    const VtDyeingPartsInfos& dyes = look.GetDyeingPartsInfos();
    ForEachSkeleton([&](SkeletonAnimation& skeleton) {
        SetDyes(skeleton, dyes);
        skeleton.SettingLayerColor();
    });
}

void VtSkelAnimControl::SetPartsSkin(eParts partsEnum, std::string_view skinName, bool reset) {
    const std::string name = IsUseDirSkinName ? GetDirSkinName(skinName, m_IsDirLeft) : std::string(skinName);
    ForEachSkeleton([&](SkeletonAnimation& skeleton) { skeleton.SetPartsSkin(partsEnum, name, reset); });
}

void VtSkelAnimControl::SetAnimationPartsSkin(eParts partsEnum, std::string_view skinName) {
    // An animation may replace the attached skin that ApplyAttachedSkin has set, but can't add one
    // where the state has none.
    if (partsEnum != eParts::attached || !CurrentAttachedSkin.empty()) SetPartsSkin(partsEnum, skinName, true);
}

// Changes only the table; the skin is set by the next ApplyAttachedSkin for that state. An empty
// skin name removes the entry.
void VtSkelAnimControl::SetAttachedSkinAtAniState(const std::string& stateName, std::string attachedSkinName) {
    if (stateName.empty()) return;
    if (attachedSkinName.empty())
        AniStateToAttachedSkin.erase(stateName);
    else
        AniStateToAttachedSkin[stateName] = std::move(attachedSkinName);
}

void VtSkelAnimControl::SetAttachedSkinAtAniState(Ref_AnimationLists state, std::string attachedSkinName) {
    SetAttachedSkinAtAniState(VtEnum::Ref_AnimationLists_GetName(state), std::move(attachedSkinName));
}

void VtSkelAnimControl::ApplyAttachedSkin(const std::string& aniStateName) {
    const auto found = AniStateToAttachedSkin.find(aniStateName);
    // A state without an entry counts as having an empty skin name, so entering it replaces the
    // skin left by the state before.
    const std::string_view skinName = found == AniStateToAttachedSkin.end() ? std::string_view() : found->second;
    if (skinName == CurrentAttachedSkin) return;
    SetPartsSkin(eParts::attached, skinName, true);
    CurrentAttachedSkin = skinName;
}
