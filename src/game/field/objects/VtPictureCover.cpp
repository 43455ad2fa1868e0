/*
 * Looks up a point's bit in a mask of hexadecimal digits; an unknown cover shows everywhere.
 */
#include "game/field/objects/VtPictureCover.h"

#include "engine/asset/Fields.h"

DESCRIBE(VtPictureCover, void, FIELD(Corner), FIELD(Square), FIELD(Columns), FIELD(Rows))

bool VtPictureCover::Shows(glm::vec2 point) const {
    if (Columns <= 0 || Square <= 0) return true;
    const glm::vec2 place = glm::floor((point - Corner) * glm::vec2(1, -1) / Square);
    if (place.x < 0 || place.y < 0 || place.x >= float(Columns)) return false;
    // With 10 columns a row takes 3 digits. Column 5 of row 2 is then in digit 2 * 3 + 1 = 7, at
    // bit 3 - 1 = 2.
    const size_t digitsInRow = size_t(Columns + 3) / 4, digit = size_t(place.y) * digitsInRow + size_t(place.x) / 4;
    if (digit >= Rows.size()) return false;
    const int four = Rows[digit] <= '9' ? Rows[digit] - '0' : Rows[digit] - 'a' + 10;
    return (four >> (3 - int(place.x) % 4) & 1) != 0;
}
