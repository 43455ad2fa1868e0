/*
 * Widens a square with a hole, draws the result with FreeType and compares the covered area with
 * the one from geometry. This is done for both directions of the contours.
 */
#include <gtest/gtest.h>

#include <numbers>
#include <numeric>

#include "engine/gfx/WideOutline.h"

namespace {

TEST(WideOutline, GrowsOnEverySideWithRoundCornersAndClosesNarrowHoles) {
    FT_Library library;
    ASSERT_EQ(FT_Init_FreeType(&library), 0);
    // FreeType's outlines count in 1/64 of a pixel.
    constexpr int pixel = 64;
    // A square of 10 x 10 pixels with a hole of 3 x 3. Fonts store contours in either direction, so both are tested.
    const std::vector<FT_Vector> corners{{5, 5}, {5, 15}, {15, 15}, {15, 5}, {8, 8}, {11, 8}, {11, 11}, {8, 11}};
    for (const bool isReversed : {false, true}) {
        FT_Outline shape;
        ASSERT_EQ(FT_Outline_New(library, 8, 2, &shape), 0);
        for (size_t i = 0; i < corners.size(); ++i) {
            // Reading the list backwards reverses both contours and also puts the hole first.
            const FT_Vector& corner = corners[isReversed ? corners.size() - 1 - i : i];
            shape.points[i] = {corner.x * pixel, corner.y * pixel};
            shape.tags[i] = FT_CURVE_TAG_ON;
        }
        // FreeType wants the index of each contour's last point.
        shape.contours[0] = 3, shape.contours[1] = 7;
        Widen(library, shape, 2 * pixel);

        std::vector<uint8_t> shades(20 * 20);
        FT_Bitmap picture{};
        picture.rows = picture.width = 20;
        picture.pitch = 20;
        picture.buffer = shades.data();
        picture.num_grays = 256;
        picture.pixel_mode = FT_PIXEL_MODE_GRAY;
        ASSERT_EQ(FT_Outline_Get_Bitmap(library, &shape, &picture), 0);
        // The sum is the area in pixels: 100 for the square, 80 for four sides of 10 x 2, and
        // about 12.6 for four quarter circles with a radius of 2. The hole is 3 wide and shrinks
        // by 2 from each side, so it must vanish and nothing is subtracted.
        EXPECT_NEAR(std::accumulate(shades.begin(), shades.end(), 0.0) / 255,
                    10 * 10 + 4 * 10 * 2 + std::numbers::pi * 2 * 2, 0.5);
        FT_Outline_Done(library, &shape);
    }
    FT_Done_FreeType(library);
}

}  // namespace
