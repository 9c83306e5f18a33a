/*
 * Loads and saves pictures as PNG through libpng's simplified interface and shrinks them by half.
 * PNG rows run from the top down while a Picture keeps its lowest row first, so reading and
 * writing both pass a negative row step and nothing has to be flipped. When a file can't be read
 * or written, the log says so and the caller gets an empty picture or false.
 */
#include "engine/gfx/Picture.h"

#include <png.h>

#include <cstdio>
#include <memory>

#include "engine/base/Log.h"

namespace {
struct CloseFile {
    void operator()(FILE* file) const { fclose(file); }
};
using File = std::unique_ptr<FILE, CloseFile>;
}  // namespace

Picture Picture::Halved() const {
    // An odd width or height loses its last column or row: 5 by 4 becomes 2 by 2. Sums are taken
    // as int, up to 4 * 255, and only the quarter goes back into a byte.
    Picture half(width / 2, height / 2);
    for (int y = 0; y < half.height; y++)
        for (int x = 0; x < half.width; x++)
            for (int c = 0; c < 4; c++)
                half.At(x, y)[c] = uint8_t((At(2 * x, 2 * y)[c] + At(2 * x + 1, 2 * y)[c] +
                                            At(2 * x, 2 * y + 1)[c] + At(2 * x + 1, 2 * y + 1)[c]) /
                                           4);
    return half;
}

Picture Picture::LoadPng(const std::string& file) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&png, file.c_str())) {
        Log::Error("Picture " + file + " can't be read: " + png.message);
        return {};
    }
    png.format = PNG_FORMAT_RGBA;
    Picture image(int(png.width), int(png.height));
    // A negative step between rows fills the picture from its last row down.
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), -image.width * 4, nullptr)) {
        Log::Error("Picture " + file + " is damaged: " + png.message);
        return {};
    }
    return image;
}

bool Picture::SavePng(const std::string& file, bool withAlpha) const {
    if (Empty())
        return false;
    File out(fopen(file.c_str(), "wb"));
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(width);
    png.height = png_uint_32(height);
    png.format = withAlpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
    std::vector<uint8_t> opaque;
    const uint8_t* rows = pixels.data();
    if (!withAlpha) {
        opaque.reserve(size_t(width) * height * 3);
        for (size_t i = 0; i < pixels.size(); i += 4)
            opaque.insert(opaque.end(), &pixels[i], &pixels[i] + 3);
        rows = opaque.data();
    }
    int step = -width * (withAlpha ? 4 : 3);
    // fclose runs later in the deleter, where its result is lost, so fflush is what reveals bytes
    // that could not be written.
    if (!out || !png_image_write_to_stdio(&png, out.get(), 0, rows, step, nullptr) ||
        fflush(out.get()) != 0) {
        Log::Error("Picture " + file + " can't be written.");
        return false;
    }
    return true;
}
