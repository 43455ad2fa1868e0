/*
 * Splits a link into a type and a text value, then opens the shop, window, visit or field that the
 * type stands for. Both public ways of following a link go through ParseDeepLinkUrl and OpenShop.
 * VelmoraDeppLinkUrl handles the other types as well and returns at once, while _PromotionDeepLink
 * accepts only shops and waits until the shop is closed.
 */
#include "game/platform/VtDeepLinkUrl.h"

#include "core/tasks/VtTask.h"
#include "core/text/ReadNumber.h"
#include "game/channel/VtSquareMgr.h"
#include "game/field/change/VtRequestField.h"
#include "game/hud/VtUtilShortcut.h"
#include "game/shop/VtUIWindowShop.h"
#include "game/shop/VtUIWindowShopCash.h"
#include "game/social/visit/VtRequestVisit.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/enums/Type_ShopTapType.h"
#include "generated/enums/Type_VelmoralinkType.h"
#include "ui/window/VtUIMode.h"

bool VtDeepLinkUrl::ParseDeepLinkUrl(std::string_view linkurl, Type_VelmoralinkType& type, std::string& value) {
    type = Type_VelmoralinkType::Max;
    value.clear();
    std::string text(linkurl);
    bool isLink = false;
    for (const std::string_view scheme : {"nimbolink://", "velmoralink://"}) {
        for (size_t at; (at = text.find(scheme)) != std::string::npos; isLink = true) text.erase(at, scheme.size());
        if (isLink) break;
    }
    // Only the first dot separates, so a value may contain dots itself.
    const size_t dot = text.find('.');
    if (!isLink || dot == std::string::npos) return false;

    const std::string name = text.substr(0, dot);
    const auto& kinds = TypeOf<Type_VelmoralinkType>().values;
    const auto named = std::ranges::find_if(kinds, [&](const EnumValue& kind) { return kind.name == name; });
    // A name in the enum wins; otherwise the text must be a number. That number isn't compared
    // with the enum, so callers must expect types that they don't know.
    const std::optional<int32_t> number =
        named != kinds.end() ? std::optional(int32_t(named->value)) : ReadNumber<int32_t>(name);
    if (!number) return false;
    type = Type_VelmoralinkType(*number);
    value = text.substr(dot + 1);
    return true;
}

bool VtDeepLinkUrl::OpenShop(Type_VelmoralinkType type, int32_t tab) {
    if (type == Type_VelmoralinkType::SHOPOPEN) {
        // The tab is set before the mode begins, so that the window already has it when it opens.
        // Without a window the shop still opens, but the tab isn't set.
        if (VtUIWindowShop* window = VtUIMode::WindowShop()) window->OpenTabType = Type_ShopTapType(tab);
        VtUIMode::Begin(eVtUIMode::Shop_Main, VtUIMode::useWindowTask);
        return true;
    }
    if (type == Type_VelmoralinkType::CASHSHOPOPEN) {
        if (VtUIWindowShopCash* window = VtUIMode::WindowShopCash()) window->SetCashShopTab(Type_ShopTapType(tab));
        VtUIMode::Begin(eVtUIMode::Shop_Cash, VtUIMode::useWindowTask);
        return true;
    }
    return false;
}

bool VtDeepLinkUrl::VelmoraDeppLinkUrl(std::string_view linkurl) {
    Type_VelmoralinkType type;
    std::string value;
    if (!ParseDeepLinkUrl(linkurl, type, value)) return false;
    // Comes before the number is read, because a user's id needn't be numeric.
    if (type == Type_VelmoralinkType::VISITFRIEND) {
        VtRequest::UserVisit(value);
        return true;
    }
    const std::optional<int32_t> number = ReadNumber<int32_t>(value);
    // The remaining types need a numeric value. Even a link of an unknown type fails here without
    // one.
    if (!number) return false;
    if (OpenShop(type, *number)) return true;
    if (type == Type_VelmoralinkType::UIOPEN) return VtUtil::ShortCutUILink(Ref_UiLinkType(*number));
    if (type != Type_VelmoralinkType::MOVEFIELD) return true;

    const Row<DBC_FieldList> field = DBC_FieldList::GetData(*number, true);
    if (!field) return false;
    // The number serves only to look up the kind of field. The requests below don't receive it, so
    // two rows of the same kind lead to the same place.
    if (field->FieldType == Type_FieldType::Field) {
        VtTask::Request(VtRequest::_GoToVelmora());
        return true;
    }
    if (field->FieldType == Type_FieldType::Square) {
        if (VtSquareMgr* square = VtSquareMgr::Get()) square->_ChannelJoin(0, true);
        return true;
    }
    return false;
}

Routine VtDeepLinkUrl::_PromotionDeepLink(std::string deepLinkUrl) {
    Type_VelmoralinkType type;
    std::string value;
    if (!ParseDeepLinkUrl(deepLinkUrl, type, value)) co_return;
    const std::optional<int32_t> tab = ReadNumber<int32_t>(value);
    if (!tab || !OpenShop(type, *tab)) co_return;
    const eVtUIMode mode = type == Type_VelmoralinkType::SHOPOPEN ? eVtUIMode::Shop_Main : eVtUIMode::Shop_Cash;
    // Searches all the current modes, so a window opened on top of the shop doesn't end the wait
    // as long as the shop stays in the list. The mode must already be in the list at the first
    // check, or the routine ends at once.
    const auto isOpen = [mode] {
        const std::vector<eVtUIMode> modes = VtUIMode::Array();
        return std::ranges::find(modes, mode) != modes.end();
    };
    while (isOpen()) co_await NextFrame();
}
