// Bakes the objects in the game's world, such as furniture. content/art/field/README.md describes their drawings.
#include <iostream>

#include "artbaker/Sheet.h"
#include "objectbaker/Pictures.h"
#include "objectbaker/Templates.h"

namespace {

const char* const USAGE =
    "objectbaker sprites CONTENT OUT                    the sprites of all objects\n"
    "objectbaker templates SCHEMA CONTENT OUT           their templates, and the icons that the tables ask for\n"
    "objectbaker look SCHEMA CONTENT OUT.png [WORD...]  those with a word in their name or file, over their tiles\n";

void BakeTemplates(const Orders& orders, const std::filesystem::path& out) {
    std::vector<ObjectTemplate> templates(orders.objects.size());
    // The vector already has its full size and each call fills only its own element, so the calls
    // can run in any order.
    ForAll(templates.size(), [&](size_t i) { templates[i] = TemplateOf(orders.objects[i]); });
    for (const ObjectTemplate& made : templates) WriteText(out / made.path, made.text);
    BakeSheet(DrawObjectIcons(orders), out);
}

// Paints the objects whose name or file contains one of the words. Without words, paints all objects. Then reports
// which of the painted objects don't fit their tiles.
void Look(std::vector<ObjectOrder> objects, const std::vector<std::string>& words, const std::string& out) {
    // `objects` is a copy, so erasing here leaves the caller's orders whole.
    std::erase_if(objects, [&](const ObjectOrder& order) {
        // The space keeps a word from matching across the end of the name and the start of the
        // place. Case counts, and one matching word is enough.
        const std::string text = order.drawing->name + " " + order.drawing->place;
        return !words.empty() &&
               std::ranges::none_of(words, [&](const std::string& word) { return text.find(word) != text.npos; });
    });
    WritePng(PaintObjectSheet(objects), out);
    for (const ObjectOrder& order : objects) {
        // The try is inside the loop so that one object that doesn't fit doesn't hide the next.
        // These messages don't change the exit code, and the picture is already written by then.
        try {
            order.footprint.Check(*order.drawing);
        } catch (const SourceError& error) {
            std::cerr << error.what() << "\n";
        }
    }
}

}  // namespace

int main(int argc, char** argv) {
    const std::vector<std::string> words(argv + 1, argv + argc);
    try {
        // Wrong arguments end with 2 and the usage text, an exception with 1 and its message.
        if (words.size() == 3 && words[0] == "sprites") {
            const ObjectDrawings drawings(words[1]);
            BakeSheet(DrawObjectSprites(drawings), words[2]);
            WriteDependencies(words[2], drawings.Sources());
        } else if (words.size() >= 4 && (words[0] == "templates" || words[0] == "look")) {
            const std::filesystem::path content = words[2];
            const Schema schema = Schema::Read(words[1]);
            const auto rows = ReadRows(schema, content / "tables");
            const ObjectDrawings drawings(content);
            const Orders orders(drawings, {schema, rows});
            if (words[0] == "look") {
                // words[3] is the picture's path and the filter starts after it: "look S C out.png
                // chair" passes only "chair". With four words the list is empty, so Look keeps all
                // objects.
                Look(orders.objects, {words.begin() + 4, words.end()}, words[3]);
            } else {
                BakeTemplates(orders, words[3]);
                WriteDependencies(words[3], drawings.Sources());
            }
        } else {
            std::cerr << USAGE;
            return 2;
        }
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
