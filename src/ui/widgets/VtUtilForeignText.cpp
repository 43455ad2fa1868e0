/*
 * Drops characters that the default font lacks, or copies the text unchanged without one.
 */
#include "ui/widgets/VtUtilForeignText.h"

#include "engine/gfx/ShownText.h"

std::string VtUtil::Readable(std::string_view words) {
    const Ref<Font> font = Font::Default();
    return font ? KeepShown(*font, words) : std::string(words);
}
