/*
 * Shows frames through SDL's renderer on the graphics card. Begin turns drawing to a frame
 * texture, the painter's calls fill it, and Present copies it to the window. Fills, upright copies
 * and turned ones all end in Queue as two triangles with a tint. TextureOf keeps each sheet's
 * texture with the sheet and uploads again only what has changed.
 */
#include "engine/draw/Display.h"

#include <SDL.h>
#include <algorithm>
#include <array>
#include <utility>

// Belongs to the sheet that it shows, and may outlive the display, hence the weak pointer.
struct CardTexture {
    std::weak_ptr<SDL_Renderer> renderer; // takes its textures along when it goes
    SDL_Texture* texture;
    bool isShrunk; // the sheet is larger than the card allows

    ~CardTexture() {
        // Destroying the renderer has already freed its textures; freeing one again would touch
        // dead memory.
        if (texture && !renderer.expired()) SDL_DestroyTexture(texture);
    }
};

namespace {

using Corners = std::array<Vec2, 4>;

// Clockwise from the upper left; the triangles in Queue count on this order.
Corners CornersOf(Rect box) {
    const float right = box.x + box.width, bottom = box.y + box.height;
    return {{{box.x, box.y}, {right, box.y}, {right, bottom}, {box.x, bottom}}};
}

Vec2 OnSheet(const Sheet& sheet, Vec2 point) {
    return {std::clamp(point.x, 0.0f, float(sheet.Width())), std::clamp(point.y, 0.0f, float(sheet.Height()))};
}

// Needs a current OpenGL context, so it is asked after the renderer was made. Without an answer,
// the card counts as emulated.
bool IsEmulated() {
    constexpr unsigned RendererName = 0x1F01; // GL_RENDERER
    const auto getString = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    const char* name = getString ? getString(RendererName) : nullptr;
    if (!name) return true;
    return std::ranges::any_of(std::array{"llvmpipe", "softpipe", "SWR", "Software Rasterizer"},
                               [&](const char* emulator) { return SDL_strstr(name, emulator); });
}

// SDL joins the quads that follow each other on one texture into one call to the card.
class CardDisplay : public Display, Painter {
public:
    explicit CardDisplay(std::shared_ptr<SDL_Renderer> renderer) : m_renderer(std::move(renderer)) {
        SDL_RendererInfo info;
        SDL_GetRendererInfo(m_renderer.get(), &info);
        // The smaller limit serves for both sides.
        m_longestSide = std::min(info.max_texture_width, info.max_texture_height);
    }

    // In real pixels, of which a dense screen has more than the window's size says.
    PixelBox Box() const override {
        PixelBox box;
        SDL_GL_GetDrawableSize(SDL_RenderGetWindow(m_renderer.get()), &box.right, &box.bottom);
        return box;
    }

    // Frames are drawn on a texture, because what was presented cannot be read back.
    Painter& Begin() override {
        // The frame box starts out empty, so the first call makes the texture too. Nothing is
        // cleared: at the same size, new drawing goes over what the texture holds.
        if (const PixelBox box = Box(); box != m_frameBox) {
            if (m_frame) SDL_DestroyTexture(m_frame);
            m_frame = SDL_CreateTexture(m_renderer.get(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET,
                                        box.Width(), box.Height());
            m_frameBox = box;
        }
        SDL_SetRenderTarget(m_renderer.get(), m_frame);
        // Painter is a private base, so others get at it through this call.
        return *this;
    }

    void Present() override {
        // No target means the window itself.
        SDL_SetRenderTarget(m_renderer.get(), nullptr);
        SDL_RenderCopy(m_renderer.get(), m_frame, nullptr, nullptr);
        SDL_RenderPresent(m_renderer.get());
    }

    // Needs a Begin before it for the frame to exist. Afterwards the target is the window, so
    // painting on needs another Begin.
    Bitmap ReadFrame() override {
        Bitmap bitmap(m_frameBox.Width(), m_frameBox.Height());
        SDL_SetRenderTarget(m_renderer.get(), m_frame);
        SDL_RenderReadPixels(m_renderer.get(), nullptr, SDL_PIXELFORMAT_RGBA32, bitmap.rgba.data(), bitmap.width * 4);
        SDL_SetRenderTarget(m_renderer.get(), nullptr);
        return bitmap;
    }

private:
    // One white pixel in the tint's colour; as all fills share its texture, they can be joined as
    // well.
    void Fill(PixelBox target, Pixel color) override { Copy(m_white, {0, 0, 1, 1}, target, color); }

    void Copy(const Sheet& sheet, Rect source, PixelBox target, Pixel tint) override {
        // The source may reach half a pixel of the frame beyond the sheet, which SDL refuses.
        const Vec2 zoom{target.Width() / source.width, target.Height() / source.height};
        Corners read = CornersOf(source), corners = CornersOf(target.ToRect());
        // Each corner moves by as much as its source point was clamped: if the source starts at
        // -0.5 and is enlarged twice, the target's left edge moves 1 pixel to the right, and the
        // picture is not squeezed.
        for (int i = 0; i < 4; ++i) corners[i] = corners[i] + Affine::Scale(zoom)(OnSheet(sheet, read[i]) - read[i]);
        Queue(sheet, source, corners, tint);
    }

    void CopyTurned(const Sheet& sheet, Rect source, const Affine& place, PixelBox clip, Pixel tint) override {
        Corners corners = CornersOf(source);
        for (Vec2& corner : corners) corner = place(corner);
        // A clip equal to the bounds cuts nothing off, and a clip rectangle set between quads
        // would keep SDL from joining them.
        if (clip == PixelBox::Inside(place.Bounds(source))) return Queue(sheet, source, corners, tint);
        const SDL_Rect scissors{clip.left, clip.top, clip.Width(), clip.Height()};
        SDL_RenderSetClipRect(m_renderer.get(), &scissors);
        Queue(sheet, source, corners, tint);
        // The rectangle would otherwise stay and cut what is drawn next.
        SDL_RenderSetClipRect(m_renderer.get(), nullptr);
    }

    void Queue(const Sheet& sheet, Rect source, const Corners& corners, Pixel tint) {
        SDL_Texture* texture = TextureOf(sheet);
        if (!texture) return;
        // Alpha is in the highest byte: 0x80402010 becomes red 0x40, green 0x20, blue 0x10, alpha
        // 0x80.
        const SDL_Color color{Uint8(tint >> 16), Uint8(tint >> 8), Uint8(tint), Uint8(tint >> 24)};
        const Corners read = CornersOf(source);
        SDL_Vertex vertices[4];
        for (int i = 0; i < 4; ++i) {
            const Vec2 at = OnSheet(sheet, read[i]);
            // Texture points are shares of the sheet from 0 to 1, so they hold for a shrunken
            // texture too.
            vertices[i] = {{corners[i].x, corners[i].y}, color, {at.x / sheet.Width(), at.y / sheet.Height()}};
        }
        constexpr int Triangles[] = {0, 1, 2, 0, 2, 3};
        SDL_RenderGeometry(m_renderer.get(), texture, vertices, 4, Triangles, 6);
    }

    SDL_Texture* TextureOf(const Sheet& sheet) {
        // Reading the changed box also empties it, so the change has to reach the texture in this
        // call or it is lost.
        const PixelBox changed = std::exchange(sheet.Changed, {});
        // A shrunken texture cannot be patched, since the changed box counts in the sheet's
        // pixels; it is made anew.
        if (!sheet.Texture || sheet.Texture->renderer.expired() || (sheet.Texture->isShrunk && !changed.IsEmpty())) {
            // Each side is limited by itself: with a limit of 8192, 10000 x 4000 becomes 8192 x
            // 4000.
            const int width = std::min(sheet.Width(), m_longestSide), height = std::min(sheet.Height(), m_longestSide);
            const bool shrinks = width < sheet.Width() || height < sheet.Height();
            SDL_Texture* texture = shrinks ? Upload(sheet.Resized(width, height)) : Upload(sheet);
            sheet.Texture.reset(new CardTexture{m_renderer, texture, shrinks});
        } else if (!changed.IsEmpty()) {
            Update(sheet.Texture->texture, sheet, changed);
        }
        return sheet.Texture->texture;
    }

    SDL_Texture* Upload(const Sheet& sheet) {
        SDL_Texture* texture = SDL_CreateTexture(m_renderer.get(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                                 sheet.Width(), sheet.Height());
        constexpr SDL_BlendFactor Whole = SDL_BLENDFACTOR_ONE, Rest = SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA;
        // Source plus what lies beneath times (1 - alpha), so colours must come already multiplied
        // by their alpha. With alpha 0 a colour is purely added: 0.3 over 0.5 gives 0.8.
        SDL_SetTextureBlendMode(texture, SDL_ComposeCustomBlendMode(Whole, Rest, SDL_BLENDOPERATION_ADD, Whole, Rest,
                                                                    SDL_BLENDOPERATION_ADD));
        SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
        Update(texture, sheet, sheet.Box());
        return texture;
    }

    static void Update(SDL_Texture* texture, const Sheet& sheet, PixelBox box) {
        const SDL_Rect part{box.left, box.top, box.Width(), box.Height()};
        // The start is the box's first pixel, but the step from row to row is that of the whole
        // sheet.
        SDL_UpdateTexture(texture, &part, sheet.Row(box.top) + box.left, sheet.Width() * sizeof(Pixel));
    }

    std::shared_ptr<SDL_Renderer> m_renderer;
    int m_longestSide;
    // Has no cleanup of its own: it goes with the renderer.
    SDL_Texture* m_frame = nullptr;
    PixelBox m_frameBox;
    Sheet m_white{Bitmap(1, 1, Palette::White)};
};

} // namespace

std::unique_ptr<Display> Display::WithOpenGL(SDL_Window* window, bool evenIfEmulated) {
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    // Must be said before the renderer is made: SDL 2 leaves batching off when a driver is asked
    // for by name.
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    const Uint32 pace = evenIfEmulated ? 0 : SDL_RENDERER_PRESENTVSYNC; // an emulator has no display to wait for
    SDL_Renderer* made = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE | pace);
    if (!made) return nullptr;
    // From here on the pointer destroys the renderer, also on the early return below.
    std::shared_ptr<SDL_Renderer> renderer(made, SDL_DestroyRenderer);
    SDL_RendererInfo info;
    SDL_GetRendererInfo(made, &info);
    // evenIfEmulated skips the check of the card's name, but not that for an accelerated renderer.
    if (!(info.flags & SDL_RENDERER_ACCELERATED) || (!evenIfEmulated && IsEmulated())) return nullptr;
    return std::make_unique<CardDisplay>(std::move(renderer));
}
