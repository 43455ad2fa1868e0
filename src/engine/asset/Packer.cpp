/*
 * Reads every bundle folder into memory, checks the templates and the references between bundles,
 * and writes one pack per folder plus a list of what each bundle needs. Reading goes in three
 * passes: all files, then all templates, then all references, because a reference can lead to any
 * other bundle. Problems are collected along the way, and any found before writing stops the
 * packing. Sorted maps and sets keep the output independent of the order in which files are
 * listed.
 */
#include "engine/asset/Packer.h"

#include <filesystem>
#include <map>
#include <set>

#include "engine/asset/PackFile.h"
#include "engine/asset/TemplateText.h"
#include "engine/device/SharedFiles.h"

namespace {

struct Folder {
    std::string name;  // in lower case
    std::string location;
    std::map<std::string, std::string> files;                              // contents by path
    std::set<std::string> keys;                                            // lower-case paths: both "a.png" and "a"
    std::map<std::string, std::shared_ptr<TemplateFile>> templates;        // by path
    std::map<std::string, std::shared_ptr<TemplateFile>> templatesByName;  // each twice: as "wood/chair" and as "chair"
    std::set<std::string> needs;                                           // other bundles that the files refer to
};

class Packing {
public:
    std::vector<std::string> problems;

    void Read(const std::string& source) {
        for (const std::string& name : Files::List(source)) {
            if (name.starts_with('.') || !Files::IsFolder(source + "/" + name)) continue;
            // Folders that differ only in case, such as "UI" and "ui", share one entry. A location
            // that is already set shows that the name is taken.
            Folder& folder = folders[PackFile::Lower(name)];
            if (!folder.location.empty())
                problems.push_back(source + "/" + name + ": there is another bundle of this name");
            folder.name = PackFile::Lower(name);
            folder.location = source + "/" + name;
            ReadFolder(folder, "");
        }
        for (auto& [name, folder] : folders)
            for (auto& [path, content] : folder.files)
                if (path.ends_with(".template")) ParseTemplate(folder, path, content);
        // Expanding a template looks up the templates it includes, in other bundles too, so all of
        // them must have been parsed by now.
        for (auto& [name, folder] : folders)
            for (auto& [path, content] : folder.files) ReadNeeds(folder, path, content);
    }

    // All bundles that a bundle needs, directly or through others.
    std::set<std::string> AllNeeds(const std::string& bundle) const {
        // Searches depth first. A need is followed only when it is new in `all`, so circular needs
        // come to an end: if a needs b and b needs a, the result for a is just b.
        std::set<std::string> all;
        auto add = [&](auto& self, const std::string& name) -> void {
            // at() finds every need, since FindNeeds adds only names of bundles that it has found
            // in `folders`.
            for (const std::string& need : folders.at(name).needs)
                if (need != bundle && all.insert(need).second) self(self, need);
        };
        add(add, bundle);
        return all;
    }

    std::map<std::string, Folder> folders;

private:
    // `below` is empty or ends with a slash, so that it can be put straight before a name.
    void ReadFolder(Folder& folder, const std::string& below) {
        for (const std::string& name : Files::List(folder.location + "/" + below)) {
            if (name.starts_with('.')) continue;
            const std::string path = below + name;
            if (Files::IsFolder(folder.location + "/" + path)) {
                ReadFolder(folder, path + "/");
                continue;
            }
            if (Files::Read(folder.location + "/" + path, folder.files[path]) != FileResult::Done)
                problems.push_back(folder.location + "/" + path + ": can't be read");
            const std::string key = PackFile::Lower(path);
            if (!folder.keys.insert(key).second)
                problems.push_back(folder.location + "/" + path + ": there is another file of this name");
            // A second insertion has no effect here, so "a.png" and "a.txt" can stand side by side
            // and share the key "a".
            folder.keys.emplace(PackFile::WithoutEnding(key));
        }
    }

    void ParseTemplate(Folder& folder, const std::string& path, const std::string& content) {
        auto file = std::make_shared<TemplateFile>();
        file->path = folder.location + "/" + path;
        file->lines = TextLines::Parse(content, [&](int line, const std::string& problem) {
            problems.push_back(file->path + ":" + std::to_string(line) + ": " + problem);
        });
        // The function keeps a reference to the folder. That works because entries of a std::map
        // don't move when others are added.
        file->find = [this, &folder](std::string_view wanted) {
            const size_t slash = wanted.find('/');
            // "@ui/Common" is looked up as "common" in the bundle "ui" only. A name without a
            // bundle is searched in the template's own bundle and then in "builtin".
            if (wanted.starts_with('@') && slash != std::string_view::npos)
                return FindTemplate(FindBundle(wanted.substr(1, slash - 1)), wanted.substr(slash + 1));
            const std::shared_ptr<const TemplateFile> own = FindTemplate(&folder, wanted);
            return own ? own : FindTemplate(FindBundle("builtin"), wanted);
        };
        folder.templates[path] = file;
        const std::string key = PackFile::Lower(PackFile::WithoutEnding(path));
        folder.templatesByName.emplace(key, file);
        // emplace keeps an existing entry, so if two templates end in the same name, the first in
        // path order gets the short name.
        folder.templatesByName.emplace(PackFile::LastPart(key), file);
    }

    // Finds a bundle by name. If the name leaves out the quality (".high"), a bundle of any quality will do.
    const Folder* FindBundle(std::string_view wanted) const {
        const std::string name = PackFile::Lower(wanted);
        auto found = folders.find(name);
        // Finds the first name that isn't sorted before "ui.", which may be "ui.high" but also
        // "ui2" if no quality exists. The next line therefore checks the beginning again.
        if (found == folders.end()) found = folders.lower_bound(name + ".");
        const bool fits = found != folders.end() && (found->first == name || found->first.starts_with(name + "."));
        return fits ? &found->second : nullptr;
    }

    static std::shared_ptr<const TemplateFile> FindTemplate(const Folder* folder, std::string_view wanted) {
        if (!folder) return nullptr;
        const auto found = folder->templatesByName.find(PackFile::Lower(wanted));
        return found == folder->templatesByName.end() ? nullptr : found->second;
    }

    void ReadNeeds(Folder& folder, const std::string& path, const std::string& content) {
        if (const auto file = folder.templates.find(path); file != folder.templates.end()) {
            if (file->second->IsPart()) return;  // checked wherever it is included
            const auto text =
                TemplateText::Expand(file->second, [&](const std::string& problem) { problems.push_back(problem); });
            // A file that contains a zero byte is taken as binary and isn't searched.
            ReadNeeds(folder, *text, text->GetLines());
        } else if (content.find('\0') == std::string::npos) {
            // In text files other than templates, "@" may be plain text, so it is no error if no known name follows.
            FindNeeds(folder, content, [](const std::string&) {});
        }
    }

    // Collects the bundles that a template refers to. The templates that it includes are searched, too.
    void ReadNeeds(Folder& folder, const TemplateText& text, const std::vector<TextLine>& lines) {
        for (const TextLine& line : lines) {
            FindNeeds(folder, line.rest, [&](const std::string& problem) { text.Report(line.number, problem); });
            // The included lines are read together with their own text, because line numbers in
            // reports must belong to the text that they came from.
            if (const TemplateText* included = text.GetIncluded(line))
                ReadNeeds(folder, *included, included->GetLines());
            ReadNeeds(folder, text, line.below);
        }
    }

    // Finds references such as "@ui/Common", and adds their bundles to the folder's needs.
    template <class F>
    void FindNeeds(Folder& folder, std::string_view text, F&& report) {
        for (size_t at = text.find('@'); at != std::string_view::npos; at = text.find('@', at + 1)) {
            // Skips an "@" in the middle of a word, as in "a@b/c".
            if (at > 0 && text[at - 1] != ' ' && text[at - 1] != '"') continue;
            // The word ends at the next separator or at the end of the text. For "@ui/Common, 2"
            // the comma is at 10, so 9 characters are taken: "ui/Common".
            const std::string_view word =
                text.substr(at + 1, std::min(text.find_first_of(" ,\"\r\n\t", at), text.size()) - at - 1);
            const size_t slash = word.find('/');
            if (slash == std::string_view::npos) continue;
            const std::string name = PackFile::Lower(word.substr(0, slash));
            const Folder* found = FindBundle(name);
            if (!found) {
                report("there is no bundle \"" + name + "\"");
            } else {
                const std::string wanted = PackFile::Lower(word.substr(slash + 1));
                if (!Has(*found, wanted)) report("there is no \"" + wanted + "\" in the bundle \"" + name + "\"");
                // References within the bundle and to "builtin" are checked above like the others,
                // but they are not recorded as needs.
                if (found != &folder && found->name != "builtin") folder.needs.insert(found->name);
            }
        }
    }

    // An asset can be named by its path or by the last part of the path.
    static bool Has(const Folder& folder, const std::string& wanted) {
        // The slash keeps "chair" from matching "wood/armchair"; it matches "wood/chair".
        return std::any_of(folder.keys.begin(), folder.keys.end(),
                           [&](const std::string& key) { return key == wanted || key.ends_with("/" + wanted); });
    }
};

// No offsets are stored, so the contents must follow in the same order as the index entries: a
// file starts where the lengths before it add up to. One file "a" of 3 bytes gives an index of 8 +
// 8 + 1 = 17 bytes and a pack of 8 + 8 + 17 + 3 = 36.
std::string ToPack(const std::map<std::string, std::string>& files) {
    std::string index, content;
    for (auto& [path, bytes] : files) {
        PackFile::PutNumber(index, path.size());
        PackFile::PutNumber(index, bytes.size());
        index += path;
        content += bytes;
    }
    std::string pack(PackFile::Head, sizeof(PackFile::Head));
    PackFile::PutNumber(pack, index.size());
    return pack + index + content;
}

}  // namespace

std::vector<std::string> Packer::Pack(const std::string& source, const std::string& target,
                                      const std::string& manifest) {
    Packing packing;
    packing.Read(source);
    // The list is written to the same folder as the packs, so a bundle of this name would be
    // overwritten by it.
    if (packing.folders.contains(PackFile::Lower(manifest)))
        packing.problems.push_back(source + "/" + manifest + ": this is the name of the list");
    if (!packing.problems.empty()) return packing.problems;

    std::string list;
    for (auto& [name, folder] : packing.folders) {
        // The built-in resources are packed below, but the list doesn't mention them.
        if (name == "builtin") continue;
        list += name;
        // A line holds the bundle and then its direct and indirect needs, separated by spaces.
        for (const std::string& need : packing.AllNeeds(name)) list += " " + need;
        list += "\n";
    }
    auto write = [&](const std::string& name, const std::map<std::string, std::string>& files) {
        if (Files::WriteShared(target + "/" + name, ToPack(files)) != FileResult::Done)
            packing.problems.push_back(target + "/" + name + ": can't be written");
    };
    // A pack that can't be written is added to the problems, and the others are still written.
    for (auto& [name, folder] : packing.folders) write(name, folder.files);
    write(PackFile::Lower(manifest), {{"AssetBundleManifest.manifest", list}});
    return packing.problems;
}
