// Counts the bytes of vertex buffers and textures that a program uploads to the graphics processor.
#pragma once

#include <dlfcn.h>
#include <GLES2/gl2.h>

#include <cstddef>

// Bytes uploaded so far. A program may set these back to 0.
inline size_t uploadedVertexBytes = 0;
inline size_t uploadedPixelBytes = 0;

// The driver's function with this name. The first argument only tells its type.
template <class Function> Function* ofDriver(Function*, const char* name) {
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

inline size_t bytesOfPixels(GLsizei width, GLsizei height, GLenum channels, GLenum type) {
    const size_t channelCount = channels == GL_RGBA ? 4 : channels == GL_RGB ? 3 : 1;
    return size_t(width) * height * (type == GL_UNSIGNED_BYTE ? channelCount : 2);
}

// These functions are weak, since several files of a program may include this header.
extern "C" [[gnu::weak]] void glBufferData(GLenum target, GLsizeiptr size, const void* data,
                                           GLenum usage) {
    static auto* const driver = ofDriver(&glBufferData, __func__);
    uploadedVertexBytes += size;
    driver(target, size, data, usage);
}

extern "C" [[gnu::weak]] void glTexImage2D(GLenum target, GLint level, GLint form, GLsizei width,
                                           GLsizei height, GLint border, GLenum channels,
                                           GLenum type, const void* pixels) {
    static auto* const driver = ofDriver(&glTexImage2D, __func__);
    uploadedPixelBytes += bytesOfPixels(width, height, channels, type);
    driver(target, level, form, width, height, border, channels, type, pixels);
}

extern "C" [[gnu::weak]] void glTexSubImage2D(GLenum target, GLint level, GLint x, GLint y,
                                              GLsizei width, GLsizei height, GLenum channels,
                                              GLenum type, const void* pixels) {
    static auto* const driver = ofDriver(&glTexSubImage2D, __func__);
    uploadedPixelBytes += bytesOfPixels(width, height, channels, type);
    driver(target, level, x, y, width, height, channels, type, pixels);
}

extern "C" [[gnu::weak]] void glCompressedTexImage2D(GLenum target, GLint level, GLenum form,
                                                     GLsizei width, GLsizei height, GLint border,
                                                     GLsizei size, const void* blocks) {
    static auto* const driver = ofDriver(&glCompressedTexImage2D, __func__);
    uploadedPixelBytes += size;
    driver(target, level, form, width, height, border, size, blocks);
}
