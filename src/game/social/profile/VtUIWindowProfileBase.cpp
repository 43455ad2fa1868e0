/*
 * Does the drawing that both profile windows share: star tree, pet, photos and the paged list of
 * visitors. The derived window supplies the data, and visitor pages come in through
 * SetVisitFriendLayoutView. Hiding the window releases the photos and empties the list, so both
 * have to be filled again for the next opening.
 */
#include "game/social/profile/VtUIWindowProfileBase.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/social/profile/VtUILayoutProfileVisitSlot.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIHandlers.h"

DESCRIBE(VtUIWindowProfileBase, VtUIWindow, FIELD(m_CharacterObjectHandler), FIELD(m_TreeObjectHandler),
         FIELD(m_PetObjectHandler), FIELD(m_TreeSprite), FIELD(m_MainUrlLoader), FIELD(m_MainUrlLoader2),
         FIELD(m_MainUrlLoader3), FIELD(m_MainUrlLoader4), FIELD(m_MainUrlLoader5), FIELD(m_UrlLoader),
         FIELD(m_UrlLoader2), FIELD(m_UrlLoader3), FIELD(m_UrlLoader4), FIELD(m_UrlLoader5), FIELD(VisitFriendLayout),
         FIELD(m_VisitSubStateHandler), FIELD(m_OpenVisitorsHandler))

void VtUIWindowProfileBase::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    for (const auto& loader : {m_MainUrlLoader, m_MainUrlLoader2, m_MainUrlLoader3, m_MainUrlLoader4, m_MainUrlLoader5,
                               m_UrlLoader, m_UrlLoader2, m_UrlLoader3, m_UrlLoader4, m_UrlLoader5})
        if (loader) loader->ReleaseLoadedTexture();
}

void VtUIWindowProfileBase::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    visitors.Restart();
}

void VtUIWindowProfileBase::SetVisitFriendLayoutView(const ListPage& page, List<UserVisitHistoryEx> historys) {
    std::vector<PagedList::Row> rows = VtUILayoutProfileVisitSlot::MakeRows(historys);
    // Later pages just extend the list. If they also opened the strip, it would be switched again
    // while the player scrolls. A page that AddPage turns down doesn't open it either.
    const bool isFirstPage = page.Offset() == 0;
    if (visitors.AddPage(page, std::move(rows), historys.size()) && isFirstPage) OpenVisitors();
}

void VtUIWindowProfileBase::OpenVisitors() {
    if (m_OpenVisitorsHandler) m_OpenVisitorsHandler->OnSettingSubState();
    visitors.Show(false);
}

void VtUIWindowProfileBase::ShowCompanions(int32_t starTree, int32_t petId, int32_t petEvolutionStep) {
    const Row<DBC_ItemData> tree = DBC_ItemData::GetData(starTree, false);
    // An id without a row in the item table, such as 0 for no star tree, gives a null tree and
    // hides the icon.
    VtUtil::SetActive(m_TreeSprite.Get(), tree != nullptr);
    VtUtil::SetKit2dSprite(m_TreeObjectHandler.Get(), tree, m_TreeSprite.Get());
    if (!m_PetObjectHandler) return;
    // The old pet goes first, since the window can be filled twice per opening: with the last
    // known pet and then with the loaded one.
    m_PetObjectHandler->DespawnObject();
    m_PetObjectHandler->SpawnPetObjectInUI(petId, petEvolutionStep, eWidgetRectKind::Large);
}

void VtUIWindowProfileBase::ShowPhotos(const std::array<Text, 5>& photos) {
    // Both arrays are in photo order, so one index finds the two views of a photo: photos[1] goes
    // to m_MainUrlLoader2 and m_UrlLoader2.
    const std::array large = {m_MainUrlLoader, m_MainUrlLoader2, m_MainUrlLoader3, m_MainUrlLoader4, m_MainUrlLoader5};
    const std::array small = {m_UrlLoader, m_UrlLoader2, m_UrlLoader3, m_UrlLoader4, m_UrlLoader5};
    for (size_t i = 0; i < photos.size(); ++i) {
        VtUtil::SetProfileImage(photos[i], large[i].Get(), nullptr, false, true, {}, true);
        VtUtil::SetProfileImage(photos[i], small[i].Get(), nullptr, true, true, {}, true);
    }
}
