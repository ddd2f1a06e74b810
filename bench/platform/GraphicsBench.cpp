// Measures the decoding of pictures, compared with copying their pixels, and the time that is saved
// by remembering the GL state.
#include <benchmark/benchmark.h>

#include <cstring>
#include <random>

#include "platform/BlockDecoders.h"
#include "platform/GlState.h"
#include "platform/GlWindow.h"
#include "platform/Matrix.h"
#include "platform/Shaders.h"
#include "platform/Texture.h"

namespace {

using namespace platform;
using Bytes = std::vector<uint8_t>;

// A picture has 512 * 512 * 4 = 1,048,576 bytes once it is decoded. PVRTC needs sides that are
// powers of two.
constexpr int Side = 512;

// The fixed seed gives a decoder the same input in each run, so that times can be compared.
Bytes noise(size_t size) {
    std::mt19937 random(1);
    Bytes bytes(size);
    for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(random());
    return bytes;
}

// The yardstick for the decoders: it writes as many bytes as they do, without any decoding.
void copy(benchmark::State& state) {
    const Bytes from = noise(Side * Side * 4);
    Bytes to(from.size());
    for (auto _ : state) {
        std::memcpy(to.data(), from.data(), from.size());
        benchmark::ClobberMemory();
    }
    state.SetBytesProcessed(int64_t(state.iterations() * to.size()));
}
BENCHMARK(copy);

// The input is as large as the format needs, but the speed counts the decoded pixels. Formats of
// two and of four bits per pixel can thus be compared with each other and with `copy`.
void decode(benchmark::State& state, PixelFormat format) {
    const Bytes blocks = noise(pictureSize(format, Side, Side));
    Bytes to(Side * Side * 4);
    for (auto _ : state) {
        decodeBlocks(format, Side, Side, blocks.data(), to.data());
        benchmark::ClobberMemory();
    }
    state.SetBytesProcessed(int64_t(state.iterations() * to.size()));
}
BENCHMARK_CAPTURE(decode, pvrtc2, PixelFormat::Pvrtc2);
BENCHMARK_CAPTURE(decode, pvrtc4, PixelFormat::Pvrtc4);
BENCHMARK_CAPTURE(decode, etc1, PixelFormat::Etc1);
BENCHMARK_CAPTURE(decode, atc, PixelFormat::Atc);
BENCHMARK_CAPTURE(decode, dxt5, PixelFormat::Dxt5);

void decode_tga(benchmark::State& state) {
    // Room for the header of 18 bytes and the pixels. The header then replaces the first 18 bytes
    // of noise.
    Bytes file = noise(18 + Side * Side * 4);
    // Type 2 is an uncompressed true-colour picture. Width and height have their low byte first,
    // so 512 becomes 0, 2. Then come 32 bits per pixel, 8 of them alpha.
    const Bytes header{0, 0, 2, 0,          0,         0,          0,         0,  0,
                       0, 0, 0, Side & 255, Side >> 8, Side & 255, Side >> 8, 32, 8};
    std::copy(header.begin(), header.end(), file.begin());
    for (auto _ : state) benchmark::DoNotOptimize(decodeTga(file.data(), file.size()));
    state.SetBytesProcessed(int64_t(state.iterations()) * Side * Side * 4);
}
BENCHMARK(decode_tga);

// Sets the GL state for a picture that has the same texture as the one before.
void state_remembered(benchmark::State& state) {
    // The window comes first because its GL context is needed to create the texture. It is also
    // destroyed last, after the texture.
    const auto window = GlWindow::create("bench", 64, 64, GlWindow::Hidden);
    const auto texture = Texture::create({PixelFormat::Rgba8888, 4, 4, {}, {}});
    for (auto _ : state) {
        gl::blendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
        pushShader("ShaderPositionTextureColor");
        gl::enableAttributes(gl::PositionColorTexCoord);
        gl::bindTexture(0, texture->name());
        // Takes back the shader pushed above, so that the stack does not grow with the iterations.
        popShader();
    }
}
BENCHMARK(state_remembered);

// Sets the same kind of state with direct calls, which reach the driver even when nothing changes.
void state_plain_gl(benchmark::State& state) {
    const auto window = GlWindow::create("bench", 64, 64, GlWindow::Hidden);
    const auto texture = Texture::create({PixelFormat::Rgba8888, 4, 4, {}, {}});
    // Makes the program current, so that its number can be asked for below. The number and the
    // place of the matrix are looked up once, outside the timing.
    shader("ShaderPositionTextureColor").use();
    GLint program = 0;
    glGetIntegerv(GL_CURRENT_PROGRAM, &program);
    const GLint matrix = glGetUniformLocation(program, "u_matrix");
    for (auto _ : state) {
        glEnable(GL_BLEND);
        glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
        glUseProgram(program);
        // This sets the matrix of the program in use, so it has to follow glUseProgram.
        glUniformMatrix4fv(matrix, 1, GL_FALSE, currentTransform().matrix.m.data());
        for (GLuint i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, texture->name());
    }
}
BENCHMARK(state_plain_gl);

}  // namespace
