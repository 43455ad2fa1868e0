#include "core/collections/VtUtilList.h"

#include "core/text/VtUtilText.h"
#include "engine/scene/Node.h"

int VtUtil::SortByName(const Node& a, const Node& b) {
    auto keyOf = [](const std::string& name) {
        std::string key = ToLower(name);
        // ASCII has some symbols after the digits; here every symbol comes before them.
        for (char& c : key)
            if (std::ispunct(uint8_t(c))) c = char(c & 0x1F);
        return key;
    };
    int order = keyOf(a.name).compare(keyOf(b.name));
    if (!order) order = b.name.compare(a.name);  // small letters before capitals
    return (order > 0) - (order < 0);
}
