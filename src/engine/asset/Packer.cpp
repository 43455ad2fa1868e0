#include "engine/asset/Packer.h"

#include <filesystem>
#include <map>
#include <set>

#include "engine/asset/PackFile.h"
#include "engine/asset/TextLines.h"
#include "engine/device/Files.h"

namespace {

struct Folder {
    std::string location;
    std::map<std::string, std::string> files;  // contents by path
    std::set<std::string> keys;                // the paths as the game looks them up
    std::set<std::string> needs;               // bundles that its files name
};

class Packing {
public:
    std::vector<std::string> problems;

    void Read(const std::string& source) {
        for (const std::string& name : Files::List(source)) {
            if (name.starts_with('.') || !Files::IsFolder(source + "/" + name)) continue;
            Folder& folder = folders[PackFile::Lower(name)];
            if (!folder.location.empty())
                problems.push_back(source + "/" + name + ": there is another bundle of this name");
            folder.location = source + "/" + name;
            ReadFolder(folder, "");
        }
        for (auto& [name, folder] : folders)
            for (auto& [path, content] : folder.files) ReadNeeds(name, folder, path, content);
    }

    // Everything that a bundle needs, directly or through others.
    std::set<std::string> AllNeeds(const std::string& bundle) const {
        std::set<std::string> all;
        auto add = [&](auto& self, const std::string& name) -> void {
            for (const std::string& need : folders.at(name).needs)
                if (need != bundle && all.insert(need).second) self(self, need);
        };
        add(add, bundle);
        return all;
    }

    std::map<std::string, Folder> folders;

private:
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
            folder.keys.emplace(PackFile::WithoutEnding(key));
        }
    }

    void ReadNeeds(const std::string& bundle, Folder& folder, const std::string& path, const std::string& content) {
        if (path.ends_with(".template")) {
            auto report = [&](int line, const std::string& problem) {
                problems.push_back(folder.location + "/" + path + ":" + std::to_string(line) + ": " + problem);
            };
            auto walk = [&](auto& self, const std::vector<TextLine>& lines) -> void {
                for (const TextLine& line : lines) {
                    FindNeeds(bundle, folder, line.rest,
                              [&](const std::string& problem) { report(line.number, problem); });
                    self(self, line.below);
                }
            };
            walk(walk, TextLines::Parse(content, report));
        } else if (content.find('\0') == std::string::npos) {
            FindNeeds(bundle, folder, content, [](const std::string&) {});  // may well be something else
        }
    }

    // Looks for words such as "@ui/Common".
    template <class F>
    void FindNeeds(const std::string& bundle, Folder& folder, std::string_view text, F&& report) {
        for (size_t at = text.find('@'); at != std::string_view::npos; at = text.find('@', at + 1)) {
            if (at > 0 && text[at - 1] != ' ' && text[at - 1] != '"') continue;
            const std::string_view word =
                text.substr(at + 1, std::min(text.find_first_of(" ,\"\r\n\t", at), text.size()) - at - 1);
            const size_t slash = word.find('/');
            if (slash == std::string_view::npos) continue;
            const std::string name = PackFile::Lower(word.substr(0, slash));
            // A bundle in several qualities is named without them; any will do, since the game opens the chosen one.
            auto found = folders.find(name);
            if (found == folders.end()) found = folders.lower_bound(name + ".");
            if (found == folders.end() || (found->first != name && !found->first.starts_with(name + "."))) {
                report("there is no bundle \"" + name + "\"");
            } else {
                const std::string wanted = PackFile::Lower(word.substr(slash + 1));
                if (!Has(found->second, wanted))
                    report("there is no \"" + wanted + "\" in the bundle \"" + name + "\"");
                if (found->first != bundle && found->first != "builtin") folder.needs.insert(found->first);
            }
        }
    }

    // Assets are named by their path or by its last part.
    static bool Has(const Folder& folder, const std::string& wanted) {
        return std::any_of(folder.keys.begin(), folder.keys.end(),
                           [&](const std::string& key) { return key == wanted || key.ends_with("/" + wanted); });
    }
};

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
    if (packing.folders.contains(PackFile::Lower(manifest)))
        packing.problems.push_back(source + "/" + manifest + ": this is the name of the list");
    if (!packing.problems.empty()) return packing.problems;

    std::string list;
    for (auto& [name, folder] : packing.folders) {
        if (name == "builtin") continue;
        list += name;
        for (const std::string& need : packing.AllNeeds(name)) list += " " + need;
        list += "\n";
    }
    auto write = [&](const std::string& name, const std::map<std::string, std::string>& files) {
        if (Files::Write(target + "/" + name, ToPack(files)) != FileResult::Done)
            packing.problems.push_back(target + "/" + name + ": can't be written");
    };
    for (auto& [name, folder] : packing.folders) write(name, folder.files);
    write(PackFile::Lower(manifest), {{"AssetBundleManifest.manifest", list}});
    return packing.problems;
}
