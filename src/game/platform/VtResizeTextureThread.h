// Downscales a photo on a worker thread. The caller creates a resizer, may reuse it, and must release it:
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

    // Takes the source's pixels and drops any earlier result.
    void Init(Texture* source, int width, int height);
    void SetSourceTexture(Texture* source);
    void SetSize(int width, int height);
    Routine _ResizeTexture();

    bool isSuccess() const { return m_isSuccess; }
    // The result, 24 bits per pixel. This object owns it until ClearResizedTexture is called.
    Texture* resizedTexture() const { return m_resizedTexture.Get(); }

    void ReleaseResizedTexture();
    void ClearResizedTexture() { m_resizedTexture = nullptr; }  // the caller must now destroy the texture
    void Release();
    // Saves the result as a JPEG file. False if there is no result.
    bool SaveResizedTexture_ToJPG(const std::string& path) const;

private:
    struct Picture {
        std::vector<Color32> pixels;
        int width = 0, height = 0;
    };
    VtResizeTextureThread() = default;
    // Downscales with a box filter.
    static Picture Shrink(const Picture& source, int width, int height);

    std::shared_ptr<const Picture> m_source;  // shared with the worker thread
    int m_xWidth = 0, m_xHeight = 0;
    bool m_isSuccess = false;
    Ref<Texture> m_resizedTexture;
};
