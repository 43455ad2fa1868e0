/*
 * Shrinks a copy of a texture's pixels on a worker thread and makes a new texture from the result.
 * Init takes the pixels and the size, and _ResizeTexture hands both to the worker and polls a
 * shared job each frame. The texture calls stay in the routine, outside the worker. The worker
 * touches only its job and the constant source picture, so later calls on this object don't
 * disturb it.
 */
#include "game/platform/VtResizeTextureThread.h"

#include <atomic>

#include "core/state/VtGameStatus.h"
#include "engine/device/FileWriting.h"
#include "engine/scene/MainThread.h"

std::shared_ptr<VtResizeTextureThread> VtResizeTextureThread::Make() {
    return std::shared_ptr<VtResizeTextureThread>(new VtResizeTextureThread);
}

void VtResizeTextureThread::Init(Texture* source, int width, int height) {
    ReleaseResizedTexture();
    SetSourceTexture(source);
    SetSize(width, height);
}

void VtResizeTextureThread::SetSourceTexture(Texture* source) {
    // A null source keeps the picture from the earlier call.
    if (source) m_source = std::make_shared<Picture>(source->Read(), source->GetWidth(), source->GetHeight());
}

void VtResizeTextureThread::SetSize(int width, int height) {
    m_xWidth = width;
    m_xHeight = height;
}

Routine VtResizeTextureThread::_ResizeTexture() {
    // Keeps the object alive while the routine waits, even if the caller drops its pointer.
    const std::shared_ptr<VtResizeTextureThread> self = shared_from_this();
    m_isSuccess = false;
    // Missing pixels or a size of zero or less end here with isSuccess false, because Shrink
    // divides by the size.
    if (!m_source || m_xWidth <= 0 || m_xHeight <= 0) co_return;

    struct Job {
        Picture result;
        std::atomic<bool> isDone = false;
    };
    const auto job = std::make_shared<Job>();
    Workers::Run([job, source = m_source, width = m_xWidth, height = m_xHeight] {
        job->result = Shrink(*source, width, height);
        // The release pairs with the acquire in the loop below, so the finished pixels are visible
        // once isDone reads true.
        job->isDone.store(true, std::memory_order_release);
    });
    while (!job->isDone.load(std::memory_order_acquire)) co_await NextFrame();
    co_await EndOfFrame();

    ReleaseResizedTexture();
    m_resizedTexture = Texture::Make(job->result.width, job->result.height, PixelFormat::Rgb);
    m_resizedTexture->Write(0, 0, job->result.width, job->result.height, job->result.pixels);
    m_isSuccess = true;
}

VtResizeTextureThread::Picture VtResizeTextureThread::Shrink(const Picture& source, int width, int height) {
    // The source pixels that one pixel of the result is made of.
    struct Span {
        int from, to;
    };
    const auto spans = [](int count, int sourceCount) {
        std::vector<Span> all;
        const float half = float(sourceCount) / float(count) * 0.5f;
        for (int i = 0; i < count; ++i) {
            const float centre = float(i) / float(count) * float(sourceCount);
            // For a source that isn't empty, rounding outwards and clamping leave at least one
            // pixel in a span, so the count that divides the sums isn't zero.
            all.push_back(
                {std::max(int(std::floor(centre - half)), 0), std::min(int(std::ceil(centre + half)), sourceCount)});
        }
        return all;
    };
    const std::vector<Span> columns = spans(width, source.width), rows = spans(height, source.height);

    Picture result{{}, width, height};
    result.pixels.reserve(size_t(width) * size_t(height));
    for (const Span& row : rows) {
        for (const Span& column : columns) {
            uint64_t r = 0, g = 0, b = 0, a = 0;
            for (int y = row.from; y < row.to; ++y) {
                const Color32* line = source.pixels.data() + size_t(source.width) * size_t(y);
                for (int x = column.from; x < column.to; ++x) {
                    r += line[x].r;
                    g += line[x].g;
                    b += line[x].b;
                    a += line[x].a;
                }
            }
            const uint64_t count = uint64_t(row.to - row.from) * uint64_t(column.to - column.from);
            // Adding half the count rounds to the nearest value: a sum of 10 over 4 pixels gives
            // 12 / 4 = 3, not 2.
            const auto mean = [count](uint64_t sum) { return uint8_t((sum + count / 2) / count); };
            result.pixels.push_back({mean(r), mean(g), mean(b), mean(a)});
        }
    }
    return result;
}

void VtResizeTextureThread::ReleaseResizedTexture() {
    if (!m_resizedTexture) return;
    m_resizedTexture->DestroyLater();
    m_resizedTexture = nullptr;
    VtGameStatus::IsGC_TextureDestroy = true;
}

void VtResizeTextureThread::Release() {
    ReleaseResizedTexture();
    // Raises the flag only if a source was held. A running worker has its own share of the
    // picture.
    if (std::exchange(m_source, nullptr)) VtGameStatus::IsGC_TextureDestroy = true;
    m_isSuccess = false;
}

bool VtResizeTextureThread::SaveResizedTexture_ToJPG(const std::string& path) const {
    constexpr int Quality = 80;
    if (m_resizedTexture) Files::WriteLater(path, m_resizedTexture->EncodeJpeg(Quality));
    return bool(m_resizedTexture);
}
