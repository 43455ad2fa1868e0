// A new post's photo of a home or guild hall: the picture and its square thumbnail. Both are also saved as files for
// the upload. Clear() deletes these files.
#pragma once

#include "engine/gfx/Texture.h"
#include "engine/scene/Routine.h"

class PostPhoto {
public:
    static constexpr int FullSizeY = 1024, ThumbnailSize = 512;

    PostPhoto() = default;
    PostPhoto(const PostPhoto&) = delete;
    ~PostPhoto() { Clear(); }

    // Makes the picture and the thumbnail from a file. Both stay null if the file can't be read.
    Routine Make(std::string filePath);
    // Uploads the picture and the thumbnail. IsUploaded then says whether that has succeeded.
    Routine Upload();
    bool IsUploaded() const { return isUploaded; }
    void Clear();

    const Ref<Texture>& FieldCaptureTexture2d() const { return picture; }
    const Ref<Texture>& FieldCropTexture2d() const { return thumbnail; }
    const std::string& SaveFileName() const { return fileName; }
    const std::string& SaveThumbnailFileName() const { return thumbnailFileName; }

private:
    Ref<Texture> picture, thumbnail;
    std::string fileName, thumbnailFileName;
    bool isUploaded = false;
};
