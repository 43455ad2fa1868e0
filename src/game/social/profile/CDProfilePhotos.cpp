/*
 * Turns the state of one photo into its pair of flags.
 */
#include "game/social/profile/CDProfilePhotos.h"

DESCRIBE(CDProfilePhotos, Context, OBSERVED(IsProfileUrl), OBSERVED(IsProfile2Url), OBSERVED(IsProfile3Url),
         OBSERVED(IsProfile4Url), OBSERVED(IsProfile5Url), OBSERVED(IsMainProfileUrl), OBSERVED(IsMainProfile2Url),
         OBSERVED(IsMainProfile3Url), OBSERVED(IsMainProfile4Url), OBSERVED(IsMainProfile5Url))

void CDProfilePhotos::SetPhoto(size_t index, bool isThere, bool isMain) {
    // Both arrays are in slot order, so index 0 is photo 1. The index isn't checked and must be
    // below PhotoCount.
    const std::array furtherPhotos = {&IsProfileUrlProperty, &IsProfile2UrlProperty, &IsProfile3UrlProperty,
                                      &IsProfile4UrlProperty, &IsProfile5UrlProperty};
    const std::array mainPhotos = {&IsMainProfileUrlProperty, &IsMainProfile2UrlProperty, &IsMainProfile3UrlProperty,
                                   &IsMainProfile4UrlProperty, &IsMainProfile5UrlProperty};
    // If photo 2 exists and is the main one, IsMainProfile2Url becomes true and IsProfile2Url
    // false.
    mainPhotos[index]->Set(isMain);
    furtherPhotos[index]->Set(isThere && !isMain);
}
