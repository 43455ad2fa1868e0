// The dress room's scenes in which the player chooses a body and a face: CHARACTER_EDIT and AVATAR_PRESET.
#include "core/tasks/VtTask.h"
#include "data/rules/Discount.h"
#include "engine/ui/Toggle.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDAvatarPreset.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/CDEquipItem.h"
#include "game/dress/room/VtUILayoutCharacterChangeSlot.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/dress/VtRequestAvatar.h"
#include "game/items/CDInventory.h"
#include "game/options/VtUIWindowNickNameChange.h"
#include "game/player/Wallets.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_AvatarInventoryExpandData.h"
#include "generated/data/DBC_CharChangeData.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/enums/Ref_CharChangeData.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_IconTagType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/items.h"
#include "generated/net/localitems.h"
#include "generated/net/player.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/ListRows.h"
#include "ui/window/VtUIMode.h"

namespace {

using enum DressRoomSceneType;
using enum Type_CharPartType;
using Parts = Dict<Type_CharPartType, int32_t>;

constexpr int32_t BaseBody = int32_t(Ref_CharData::GIRL01);  // the body that a new avatar starts with

// Types other than these three have no tag and are ignored.
void SetListTag(CDEditModeCharacterEquip& look, Type_CharPartType type, bool isNew) {
    if (type == BODYTYPE) look.SetIsTagEditBody(isNew);
    if (type == BODYCOLOR) look.SetIsTagEditSkin(isNew);
    if (type == FACESKIN) look.SetIsTagEditFace(isNew);
}

// Stores the full price, the amount taken off and what is left to pay. If BodyDiscount gives 200
// for a price of 1000, the player pays 800. AskCharacterEditBuy later reads the type and the
// amount to pay from here.
void SetPrice(CDEditModeCharacterEquip& look, Ref_PriceType type, int32_t price, bool isSale, int32_t percent) {
    look.SetIsSale(isSale);
    look.ChangeBuyPriceType = type;
    look.SetChangeBuyPriceValue(price);
    look.SetChangeSalePriceValue(BodyDiscount(price, percent));
    look.SetChangeSaleValue(percent);
    look.SetChangePayPriceValue(price - look.ChangeSalePriceValue());
    // If the price type has no icon name, the icon set earlier stays.
    if (const std::string icon = VtUtil::GetPriceIconName(type, true); !icon.empty()) look.SetChangePriceIcon(icon);
}

// The result holds the new id of each part that differs. If only the face was changed, it has one
// entry, FACESKIN with the new face. Equal looks give an empty result, which stops
// AskCharacterEditBuy.
Parts GetChangedParts(const CDChar& before, const CDChar& after) {
    Parts parts = Parts::Empty();
    for (int32_t i = 0; i < int32_t(Type_CharPartType::Max); ++i) {
        const auto type = Type_CharPartType(i);
        if (after.GetCharPartID(type) != before.GetCharPartID(type)) parts.Set(type, after.GetCharPartID(type));
    }
    return parts;
}

// Changes these parts of the player's character. With a new body, all clothes come off.
template <class Key>
void ApplyParts(CDUser& me, const Dict<Key, int32_t>& parts) {
    // Key can be a plain number or Type_CharPartType, so the casts let one function serve both
    // kinds of reply.
    for (const auto& [type, partId] : parts) {
        me.Char->SetCharPartID(Type_CharPartType(type), partId);
        me.Avatar->SetPartId(Type_CharPartType(type), partId);
    }
    if (parts.Contains(Key(BODYTYPE))) {
        // Has to run before the character's ClearEquip, because the loop reads the worn items from
        // there. The avatar id 0 means that no avatar wears the item.
        for (const auto& [slot, worn] : me.Char->EquipItems())
            me.Inventory->SetUniqItemAvatarId(worn->Item_UniqueKey, 0);
        // The edited look drops its clothes as well, or the preview would go on wearing items that
        // have just come off.
        VtUIWindowDressRoom::EditLook().ClearEquip();
        me.Char->ClearEquip();
    }
    if (const auto preset = CDAvatarPreset::Get()->GetAvatar(me.Avatar->AvatarId)) preset->CopyTo(*me.Avatar);
}

}  // namespace

// Returns a pointer to the window's own list, or null for a part type that can't be chosen here.
// Callers with an arbitrary type must check for null.
VtUIWindowDressRoom::PartList* VtUIWindowDressRoom::FindPartList(Type_CharPartType type) {
    if (type == BODYTYPE) return &CharPartBodyTypeList;
    if (type == BODYCOLOR) return &CharPartBodyColorList;
    return type == FACESKIN ? &CharPartFaceSkinList : nullptr;
}

void VtUIWindowDressRoom::UpdateCharEditItemList() {
    for (const Type_CharPartType type : {BODYTYPE, BODYCOLOR, FACESKIN}) {
        // The pointer can't be null here, since the loop uses only the three types that have a
        // list. Only partIds is emptied; isOpened and scrollPosition survive the rebuild.
        FindPartList(type)->partIds.clear();
        SetListTag(EditLook(), type, false);
    }
    DBC_CharPartData::Sort([](const auto& a, const auto& b) { return a.SortIndex < b.SortIndex; });
    for (const Row<DBC_CharPartData> part : DBC_CharPartData::GetAll()) {
        PartList* list = FindPartList(part->CharPartType);
        // Bodies are always listed, but colors and faces only if they belong to the body of the
        // edited look. The lists must therefore be rebuilt whenever that body changes.
        const bool fits = part->CharPartType == BODYTYPE || int32_t(part->ReqBodyType) == EditLook().Char_ID();
        if (!list || !part->IsDressroom || !fits) continue;
        list->partIds.push_back(part->CharPartId);
        // One tagged part is enough to mark the whole list. A list that the player has opened
        // before isn't marked again.
        if (part->IconTagType != Ref_IconTagType::NONE && !list->isOpened)
            SetListTag(EditLook(), part->CharPartType, true);
    }
    UpdateCharEditTagState();
}

void VtUIWindowDressRoom::UpdateCharEditTagState() {
    CDEditModeCharacterEquip& look = EditLook();
    look.SetIsTagCharEditBt(look.IsTagEditBody() || look.IsTagEditSkin() || look.IsTagEditFace());
}

void VtUIWindowDressRoom::SelectPartType(Type_CharPartType PartType, bool bReSet) {
    // Callers that have just rebuilt the lists or restored the look pass bReSet, because the same
    // tab then needs filling again.
    if (PartType == CurListCharPartType && !bReSet) return;
    // Saves the scroll position under the old type, so it must come before CurListCharPartType
    // changes. On a reset of the same tab, the position is saved and then restored below.
    if (PartList* left = FindPartList(CurListCharPartType); left && CharacterEditSlotLayout)
        left->scrollPosition = CharacterEditSlotLayout->GetShowPosition();
    CurListCharPartType = PartType;
    PartList* list = FindPartList(PartType);
    if (!list) return;
    list->isOpened = true;
    SetListTag(EditLook(), PartType, false);
    SetPartTypeToggles(PartType);
    if (!CharacterEditSlotLayout) return;

    // The selection comes from the edited look, so it is also right after a rollback or a change
    // of body.
    nSelectCharPartId = EditLook().GetCharPartID(PartType);
    CharacterEditSlotLayout->SetShowPosition(list->scrollPosition);
    FillList<VtUILayoutCharacterChangeSlot::ItemSlotData>(CharacterEditSlotLayout.Get(), true, list->partIds);
}

void VtUIWindowDressRoom::SetPartTypeToggles(Type_CharPartType type) {
    if (ToggleEditBodyType) ToggleEditBodyType->Set(type == BODYTYPE, false);
    if (ToggleEditSkinType) ToggleEditSkinType->Set(type == BODYCOLOR, false);
    if (ToggleEditFaceType) ToggleEditFaceType->Set(type == FACESKIN, false);
}

void VtUIWindowDressRoom::SelectPartItem(const DBC_CharPartData& part) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    nSelectCharPartId = part.CharPartId;
    // Colors and faces only replace one part of the look; the clothes stay on.
    if (part.CharPartType == BODYCOLOR || part.CharPartType == FACESKIN) {
        EditLook().SetCharPartID(part.CharPartType, part.CharPartId);
        UpdateCharacterEquip();
    } else if (part.CharPartType == BODYTYPE && part.CharPartId != EditLook().Char_ID()) {
        // A new body is handled in three ways. In DRESS_ROOM only the id changes. In
        // CHARACTER_EDIT, choosing the player's real body again brings back the real look with its
        // clothes. In the remaining cases the look starts over with the body's default parts and
        // no clothes. CharPartId is used as a character id here, so for bodies the two numbers
        // must agree.
        if (CurSceneType == DRESS_ROOM) {
            EditLook().SetChar_ID(part.CharPartId);
        } else if (CurSceneType == CHARACTER_EDIT && me->Char->Char_ID() == part.DefaultCharId) {
            RollBackCharacter();
            UpdateCharacterEquip();
        } else {
            SetDefaultChar(part.CharPartId);
        }
        // The new body has other colors and faces, so the lists for the old one no longer apply.
        UpdateCharEditItemList();
    }
    // Runs after each choice, even if the body was already the one shown, to bring the guide text
    // and the button in line with the look.
    CharacterEditChangeInfoCheck();
}

void VtUIWindowDressRoom::SetDefaultChar(int32_t CharId) {
    const Row<DBC_CharData> body = DBC_CharData::GetData(CharId, true);
    // An unknown id leaves the look as it was.
    if (!body) return;
    EditLook().SetChar_ID(CharId);
    EditLook().SetDefaultParts(*body);
    EditLook().ClearEquip();
    UpdateCharacterEquip();
}

void VtUIWindowDressRoom::DefaultAvatarPreset(Type_CharPartType charPartType) {
    SetDefaultChar(BaseBody);
    RefreshGuideText();
    // The lists must match the base body before SelectPartType fills the scroll view from them. It
    // gets true because charPartType may already be the current type.
    UpdateCharEditItemList();
    SelectPartType(charPartType, true);
}

// Refreshes the window after RollBack has restored the player's look.
void VtUIWindowDressRoom::CharacterEditRollBack() {
    RefreshGuideText();
    // The restored body can differ from the one that was being tried, so the lists are rebuilt
    // before the current tab is filled again.
    UpdateCharEditItemList();
    SelectPartType(CurListCharPartType, true);
}

void VtUIWindowDressRoom::ShowCharEditUI() {
    // The look is restored first, because SelectPartType takes the selected part from it.
    RollBack();
    SelectPartType(BODYTYPE, true);
}

// Decides whether there is something to buy by comparing body, color and face with a starting
// point. In most scenes that is the player's character. Choosing a different face turns the button
// on, and going back to the old face turns it off again.
void VtUIWindowDressRoom::CharacterEditChangeInfoCheck() {
    RefreshGuideText();
    const auto partsOf = [](const CDChar& look) {
        return std::tuple(look.Char_ID(), look.BodyColorDataID(), look.FaceSkinDataID());
    };
    auto unchanged = partsOf(*CDUser::Mine()->Char);
    // A new avatar starts from BaseBody with its default color and face, so the player's own
    // character is no measure here. If the body's row is missing, only the id is replaced.
    if (CurSceneType == AVATAR_PRESET) {
        std::get<0>(unchanged) = BaseBody;
        if (const Row<DBC_CharData> body = DBC_CharData::GetData(BaseBody, false))
            unchanged = {BaseBody, body->DefaultBodyColorPartId, body->DefaultFaceSkinPartId};
    }
    UpdateButtonState(partsOf(EditLook()) != unchanged);
}

void VtUIWindowDressRoom::RefreshGuideText() {
    const CDUser* me = CDUser::Mine();
    if (CurSceneType == DRESS_ROOM || !me) return;
    // The new-avatar scene has one fixed text. Otherwise the text depends on whether the edited
    // body is still the player's own.
    const Ref_GameString guide = CurSceneType == AVATAR_PRESET ? Ref_GameString::AddAvatar_Select_Desc
                                 : EditLook().Char_ID() == me->Char->Char_ID()
                                     ? Ref_GameString::Dressroom_ChangeChar_Desc
                                     : Ref_GameString::Dressroom_ChangeBody_Desc;
    EditLook().SetChangeGuide(VtString::Get(guide));
}

// DRESS_ROOM has no price of its own, so the last one stays in the look.
void VtUIWindowDressRoom::UpdatePrice() {
    if (CurSceneType == AVATAR_PRESET) AvatarPresetSetPrice();
    if (CurSceneType == CHARACTER_EDIT) CharacterEditSetPrice();
}

void VtUIWindowDressRoom::CharacterEditSetPrice() {
    if (const Row<DBC_CharChangeData> row = DBC_CharChangeData::GetData(Ref_CharChangeData::DRESSROOM, true))
        SetPrice(EditLook(), row->BuyPriceType, row->BuyPriceValue, row->IsSale, row->SaleValue);
}

void VtUIWindowDressRoom::AvatarPresetSetPrice() {
    // Without a next slot to buy, the price set earlier stays.
    if (const Row<DBC_AvatarInventoryExpandData> next = CDAvatarPreset::Get()->GetNextExpandData())
        SetPrice(EditLook(), next->BuyPriceType, next->BuyPriceValue, false, 0);
}

void VtUIWindowDressRoom::AskCharacterEditBuy() {
    CDUser* me = CDUser::Mine();
    // Without a user the list is empty too, so the next line covers both cases.
    const Parts parts = me ? GetChangedParts(*me->Char, EditLook()) : Parts();
    if (parts.empty()) return;
    const Ref_PriceType priceType = EditLook().ChangeBuyPriceType;
    const int32_t price = EditLook().ChangePayPriceValue();
    // Captures the parts and the price by value. The player thus buys what the question was about,
    // even if the look changes before the answer.
    const auto buy = [=] { VtTask::Request(_CharacterEditChangeBuy(parts, priceType, price)); };
    VtUtil::AskToPay(priceType, price, {this, buy});
}

// The parameters are taken by value because a coroutine outlives the call that started it, and
// references could dangle after the first wait. The live request sends only the parts; the other
// one also names the price.
Routine VtUIWindowDressRoom::_CharacterEditChangeBuy(Parts parts, Ref_PriceType priceType, int32_t price) {
    PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        CharChangePartReq req;
        for (const auto& [type, partId] : parts) req.charPartChangeInfos.Set(int32_t(type), partId);
        co_await VtNetwork::RequestNimbo(
            req, VtRequest::KeepIfUnsent(VtRequest::OnSuccess(Res_CharacterEditChangeBuy_Nimbo)));
    } else {
        Req_CharPartChange req;
        req.priceType = priceType;
        req.priceValue = price;
        req.charPartChangeInfos = parts;
        co_await VtNetwork::Request(req, VtRequest::OnSuccess(Res_CharacterEditChangeBuy_Client));
    }
}

void VtUIWindowDressRoom::Res_CharacterEditChangeBuy_Nimbo(CDUser& me, const CharChangePartRes& res) {
    TPCharPartsModifiedInfo changedParts;
    changedParts.SetByDB(res);
    // Applies the parts from the reply and not those of the edited look, which may have changed
    // during the wait.
    ApplyParts(me, res.charPartChangeInfos);
    const UserMoney adjustMoney = SetWallets(me, res.money);
    TallyPlayManager::Instance().TPStashZone_CharEdit(adjustMoney, changedParts);
    me.LateUpdateInfo();
    ShowChangedBody(me);
    VtString::MsgBox(Ref_MessageBox::Change_Nickname_Suggest,
                     OnOkYes([] { VtUIWindow::ShowWindow(VtUIMode::WindowNickNameChange().Get()); }));
}

void VtUIWindowDressRoom::Res_CharacterEditChangeBuy_Client(CDUser& me, const Res_CharPartChange& res) {
    ApplyParts(me, res.charPartChangeInfos);
    // This reply names the price and not the new balance, so the price is subtracted here. The
    // live reply brings the wallets themselves.
    PayFromWallets(me, res.priceType, res.priceValue);
    ShowChangedBody(me);
}

void VtUIWindowDressRoom::ShowChangedBody(CDUser& me) {
    VtObjectHandler::InitObjectAll(VtObjectHandler::eDisplay::MyChar);
    VtRequest::SendLookToChannel();
    me.LateUpdateEffectBuff();
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::Field, "VtUIWindowDressRoom.CharChange");
    // The window may have been closed while the request was under way, so it is looked up only
    // now. The check then compares the look with the changed character, and the button turns off
    // if they agree.
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom().IfShown()) room->CharacterEditChangeInfoCheck();
    VtString::MsgBox(Ref_MessageBox::Esthetic_Change_Success);
}
