// Makes a picture smaller beside the game: photos are large. One is made for each use, may be used several times, and
// is released by its user:
//
//     auto resizer = VtResizeTextureThread::Make();
//     resizer->Init(photo, 512, 384);
//     co_await resizer->_ResizeTexture();
//     if (resizer->isSuccess()) std::string file = resizer->resizedTexture()->EncodeJpeg(75);
//     resizer->Release();
#pragma once

#include "engine/base/Geometry.h"
#include "engine/gfx/Texture.h"
#include "engine/scene/Routine.h"

class VtResizeTextureThread : public std::enable_shared_from_this<VtResizeTextureThread> {
public:
    static std::shared_ptr<VtResizeTextureThread> Make();
    ~VtResizeTextureThread() { Release(); }

    // Takes over the pixels of a picture, and drops an earlier result.
    void Init(Texture* source, int width, int height);
    void SetSourceTexture(Texture* source);
    void SetSize(int width, int height);
    Routine _ResizeTexture();

    bool isSuccess() const { return m_isSuccess; }
    // 24 bits a pixel. Belongs to this object until it is cleared.
    Texture* resizedTexture() const { return m_resizedTexture.Get(); }

    void ReleaseResizedTexture();
    void ClearResizedTexture() { m_resizedTexture = nullptr; }  // whoever took it keeps it
    void Release();
    // As a JPEG file. False without a result, or when the device refuses.
    bool SaveResizedTexture_ToJPG(const std::string& path) const;

private:
    struct Picture {
        std::vector<Color32> pixels;
        int width = 0, height = 0;
    };
    VtResizeTextureThread() = default;
    // Each pixel is the plain mean of those under it.
    static Picture Shrink(const Picture& source, int width, int height);

    std::shared_ptr<const Picture> m_source;  // the thread holds it, too
    int m_xWidth = 0, m_xHeight = 0;
    bool m_isSuccess = false;
    Ref<Texture> m_resizedTexture;
};
