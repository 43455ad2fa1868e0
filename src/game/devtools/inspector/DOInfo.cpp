/*
 * Collects counts of objects by type over several rounds, along with lists of textures and text
 * assets, and turns them into readable lines and XML. In a round, Increase, AddTexture and
 * AddTextAsset gather the data, and Sorting then orders the lists, writes the OutputString of
 * every entry and moves InputIndex on to the next round. ToXml outputs those strings as they are,
 * so it belongs after Sorting.
 */
#include "game/devtools/inspector/DOInfo.h"

#include <pugixml.hpp>
#include <sstream>

#include "engine/asset/Assets.h"
#include "engine/base/Format.h"

void DOInfo::Increase(std::vector<DOData>& list, const Type& type) const {
    auto entry = std::ranges::find(list, std::string_view(type.name), &DOData::objTypeName);
    if (entry == list.end()) entry = list.insert(list.end(), {&type, type.name});
    // Fills the rounds in which the type did not occur with zeros: a type first met when
    // InputIndex is 2 gets the counts 0, 0, 1.
    if (entry->countArray.size() <= size_t(InputIndex)) entry->countArray.resize(size_t(InputIndex) + 1);
    ++entry->countArray[size_t(InputIndex)];
}

void DOInfo::AddTexture(const Texture* tex) {
    // A missing texture still gets an entry, which has no type; Sorting and Put both allow for
    // that.
    if (!tex) return TexList.push_back({"null"});
    const char* const format = tex->GetFormat() == PixelFormat::Alpha ? "Alpha"
                               : tex->GetFormat() == PixelFormat::Rgb ? "Rgb"
                                                                      : "Rgba";
    TexList.push_back({tex->name, tex->GetWidth(), tex->GetHeight(), &tex->GetType(), format});
}

void DOInfo::AddTextAsset(const DataAsset& asset) {
    TextAssetList.push_back({asset.name, int32_t(asset.content.size())});
}

void DOInfo::Sort(std::vector<DOData>& list) const {
    const auto count = [this](const DOData& data) {
        // The array is too short if the type did not occur in the current round, which counts as 0
        // here.
        return size_t(InputIndex) < data.countArray.size() ? data.countArray[size_t(InputIndex)] : 0;
    };
    // Puts the highest count of the current round first. Types with equal counts keep their order
    // from before.
    std::ranges::stable_sort(list, std::greater(), count);
    for (size_t i = 0; i < list.size(); ++i) {
        std::string counts;
        // Joins the counts from the oldest round to the newest, so 3 and then 5 become "3->5".
        for (const int32_t each : list[i].countArray) counts += (counts.empty() ? "" : "->") + std::to_string(each);
        list[i].OutputString = Format("{0} : {1} [ {2} ]", i, list[i].objTypeName, counts);
    }
}

void DOInfo::Sorting() {
    Sort(ComponentList);
    Sort(ObjectList);
    std::ranges::stable_sort(TexList, {}, [](const DOTex& tex) {
        // The negative area sorts large textures first while equal areas still go by name from A
        // to Z: 64 x 64 gives -4096 and comes before 32 x 32 with -1024. The multiplication uses
        // 64 bits so that huge sizes can't overflow.
        return std::pair(-int64_t(tex.width) * tex.height, std::string_view(tex.texName));
    });
    for (size_t i = 0; i < TexList.size(); ++i) {
        DOTex& tex = TexList[i];
        tex.OutputString = Format("{0} {1} [ {2} x {3}, {4}, {5} ]", i, tex.texName, tex.width, tex.height,
                                  tex.texType ? tex.texType->name : "", tex.format);
    }
    std::ranges::stable_sort(TextAssetList, {}, [](const DOTextAsset& asset) {
        return std::pair(-int64_t(asset.size), std::string_view(asset.assetName));
    });
    for (size_t i = 0; i < TextAssetList.size(); ++i) {
        DOTextAsset& asset = TextAssetList[i];
        asset.OutputString = Format("{0} {1} [ {2} bytes ]", i, asset.assetName, asset.size);
    }
    // This comes last, because Sort reads the counts of the round that is just ending.
    ++InputIndex;
}

namespace {

template <class T>
void Put(pugi::xml_node parent, const char* name, const T& value) {
    // Types are written by name, as a pointer would mean nothing in the XML, and a null type
    // becomes an empty text.
    if constexpr (std::is_same_v<T, const Type*>)
        parent.append_child(name).text().set(value ? value->name : "");
    else if constexpr (std::is_same_v<T, std::string>)
        parent.append_child(name).text().set(value.c_str());
    else
        parent.append_child(name).text().set(value);
}

// For a list of DOData, this overload is chosen over the template, which handles single values.
void Put(pugi::xml_node root, const char* name, const std::vector<DOData>& list) {
    for (const DOData& data : list) {
        pugi::xml_node entry = root.append_child(name);
        Put(entry, "objType", data.objType);
        Put(entry, "objTypeName", data.objTypeName);
        // Writes one element per round, so their order in the XML tells the rounds apart.
        for (const int32_t count : data.countArray) Put(entry, "countArray", count);
        Put(entry, "OutputString", data.OutputString);
    }
}

}  // namespace

// In the XML, the entries of all lists are direct children of the root.
std::string DOInfo::ToXml() const {
    pugi::xml_document document;
    pugi::xml_node root = document.append_child("DOInfo");
    Put(root, "InputIndex", InputIndex);
    Put(root, "ComponentList", ComponentList);
    Put(root, "ObjectList", ObjectList);
    for (const DOTex& tex : TexList) {
        pugi::xml_node entry = root.append_child("TexList");
        Put(entry, "texName", tex.texName);
        Put(entry, "width", tex.width);
        Put(entry, "height", tex.height);
        Put(entry, "texType", tex.texType);
        Put(entry, "format", tex.format);
        Put(entry, "OutputString", tex.OutputString);
    }
    for (const DOTextAsset& asset : TextAssetList) {
        pugi::xml_node entry = root.append_child("TextAssetList");
        Put(entry, "assetName", asset.assetName);
        Put(entry, "size", asset.size);
        Put(entry, "OutputString", asset.OutputString);
    }
    std::ostringstream text;
    document.save(text, "  ");
    // Moving the stream lets str() hand over its buffer instead of copying the whole text.
    return std::move(text).str();
}
