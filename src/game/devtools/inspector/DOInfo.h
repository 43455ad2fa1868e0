// The data of the object inspector. DOInfo keeps the object counts of every snapshot. Its lists of textures and data
// assets describe only the latest snapshot.
#pragma once

#include "engine/gfx/Texture.h"

class DataAsset;

struct DOData {
    const Type* objType = nullptr;
    std::string objTypeName;
    std::vector<int32_t> countArray{0};  // the number of objects in each snapshot
    std::string OutputString;            // the line that the inspector shows
};

struct DOTex {
    std::string texName;
    int32_t width = 0, height = 0;
    const Type* texType = nullptr;
    std::string format;
    std::string OutputString;
};

struct DOTextAsset {
    std::string assetName;
    int32_t size = 0;  // bytes
    std::string OutputString;
};

struct DOInfo {
    int32_t InputIndex = 0;  // how often the loaded objects have been counted
    std::vector<DOData> ComponentList, ObjectList;
    std::vector<DOTex> TexList;
    std::vector<DOTextAsset> TextAssetList;

    void IncreaseComponent(const Type& compType) { Increase(ComponentList, compType); }
    void IncreaseObject(const Type& objType) { Increase(ObjectList, objType); }
    void AddTexture(const Texture* tex);
    void AddTextAsset(const DataAsset& asset);
    // Call it when everything has been counted. It sorts the entries, the largest first, and fills in each
    // OutputString.
    void Sorting();

    std::string ToXml() const;

private:
    void Increase(std::vector<DOData>& list, const Type& type) const;
    void Sort(std::vector<DOData>& list) const;
};
