#include "Bitmap.h"

#include <cairo.h>
#include <cstring>
#include <librsvg/rsvg.h>
#include <memory>
#include <stdexcept>

namespace {
// Cairo has blue first; this turns either order into the other.
void SwapRedAndBlue(std::uint8_t* pixel)
{
    std::swap(pixel[0], pixel[2]);
}

struct Free {
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* cairo) const { cairo_destroy(cairo); }
    void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
};
}

Bitmap Bitmap::FromSvg(const std::string& svg, int width, int height)
{
    GError* error = nullptr;
    const std::unique_ptr<RsvgHandle, Free> handle { rsvg_handle_new_from_data(
        reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error) };
    Bitmap bitmap { width, height };
    if (handle) {
        const std::unique_ptr<cairo_surface_t, Free> surface { cairo_image_surface_create_for_data(
            bitmap.pixels.data(), CAIRO_FORMAT_ARGB32, width, height, width * 4) };
        const std::unique_ptr<cairo_t, Free> cairo { cairo_create(surface.get()) };
        const RsvgRectangle area { 0, 0, double(width), double(height) };
        rsvg_handle_render_document(handle.get(), cairo.get(), &area, &error);
        cairo_surface_flush(surface.get());
    }
    if (error) {
        const std::string text = error->message;
        g_error_free(error);
        throw std::runtime_error("this is no picture that can be drawn: " + text);
    }
    for (std::size_t i = 0; i < bitmap.pixels.size(); i += 4)
        SwapRedAndBlue(&bitmap.pixels[i]);
    return bitmap;
}

void Bitmap::SavePng(const std::string& file) const
{
    Bitmap copy = *this;
    for (std::size_t i = 0; i < copy.pixels.size(); i += 4)
        SwapRedAndBlue(&copy.pixels[i]);
    const std::unique_ptr<cairo_surface_t, Free> surface { cairo_image_surface_create_for_data(
        copy.pixels.data(), CAIRO_FORMAT_ARGB32, width, height, width * 4) };
    if (cairo_surface_write_to_png(surface.get(), file.c_str()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(file + " cannot be written");
}

Bitmap Bitmap::HalfSize() const
{
    Bitmap half { width / 2, height / 2 };
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x)
            for (int channel = 0; channel < 4; ++channel)
                half.At(x, y)[channel] = static_cast<std::uint8_t>(
                    (At(2 * x, 2 * y)[channel] + At(2 * x + 1, 2 * y)[channel] + At(2 * x, 2 * y + 1)[channel]
                        + At(2 * x + 1, 2 * y + 1)[channel] + 2)
                    / 4);
    return half;
}

Bitmap Bitmap::Without(int margin) const
{
    Bitmap inner { width - 2 * margin, height - 2 * margin };
    for (int y = 0; y < inner.height; ++y)
        std::memcpy(inner.At(0, y), At(margin, margin + y), std::size_t(inner.width) * 4);
    return inner;
}

void Bitmap::Draw(const Bitmap& picture, int left, int top)
{
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            const std::uint8_t* from = picture.At(x, y);
            std::uint8_t* to = At(left + x, top + y);
            for (int channel = 0; channel < 4; ++channel)
                to[channel] = static_cast<std::uint8_t>(from[channel] + to[channel] * (255 - from[3]) / 255);
        }
}
