// Measures RC4 and decompression, through which the server's messages pass after the key exchange,
// and compares them with OpenSSL and zlib.
#include <benchmark/benchmark.h>
#include <zlib.h>

#include <random>

#include "net/Marshal.h"
#include "net/Security.h"
#ifdef HAVE_OPENSSL
#include <openssl/rc4.h>
#endif

namespace {

using ZERU::Octets;

const Octets KEY("0123456789abcdef", 16);

// The key is set before the timing. The cipher then carries its state from one iteration to the
// next and changes the same buffer in place, which does no harm, since RC4 does the same work
// whatever the bytes are.
void rc4(benchmark::State& state) {
    Octets bytes(Octets().resize(size_t(state.range(0))));
    ZERU::ARCFourSecurity cipher;
    cipher.SetParameter(KEY);
    for (auto _ : state) {
        cipher.Update(bytes);
        benchmark::DoNotOptimize(bytes.begin());
    }
    state.SetBytesProcessed(int64_t(state.iterations()) * state.range(0));
}
// With 64 bytes the cost of the call itself weighs more than with 8,192.
BENCHMARK(rc4)->Arg(64)->Arg(8192);

#ifdef HAVE_OPENSSL
// Input and output are the same buffer, so that this works in place like the benchmark above.
void rc4_openssl(benchmark::State& state) {
    Octets bytes(Octets().resize(size_t(state.range(0))));
    RC4_KEY key;
    RC4_set_key(&key, int(KEY.size()), KEY.begin());
    for (auto _ : state) {
        RC4(&key, bytes.size(), bytes.begin(), bytes.begin());
        benchmark::DoNotOptimize(bytes.begin());
    }
    state.SetBytesProcessed(int64_t(state.iterations()) * state.range(0));
}
BENCHMARK(rc4_openssl)->Arg(64)->Arg(8192);
#endif

// Returns data like the server's: records of small numbers, ids that repeat, and short texts.
Octets messages() {
    // The fixed seed gives the same bytes in each run, so both decompression benchmarks read the
    // same data and their ratios can be compared.
    std::mt19937 random(1);
    ZERU::Marshal::OctetsStream out;
    // The count of 20,000 fits into int16_t, which ends at 32,767.
    for (int hero = 0; hero < 20000; ++hero) {
        out << int16_t(hero) << int16_t(1000 + random() % 300) << int32_t(random() % 100000)
            << int32_t(random() % 6) << int8_t(random() % 4) << int8_t(0);
        for (int n = 0; n < 5; ++n) out << int16_t(random() % 500);
        // There are 50 different texts, hero0 to hero49, so the compressor finds many repeats.
        out << std::wstring(L"hero") + std::to_wstring(random() % 50);
    }
    return out;
}

constexpr size_t Batch = 4096;

// One compressor packs the batches in order, before the timing. Each iteration needs a new
// decompressor, as it starts again at the first batch.
void decompress(benchmark::State& state) {
    const Octets plain = messages();
    std::vector<Octets> batches;
    ZERU::Compress compress;
    size_t compressed = 0;
    // The last batch may be shorter: 10,000 bytes would give batches of 4,096, 4,096 and 1,808.
    for (size_t at = 0; at < plain.size(); at += Batch) {
        batches.emplace_back(plain.begin() + at, std::min(Batch, plain.size() - at));
        compress.Final(batches.back());
        compressed += batches.back().size();
    }
    for (auto _ : state) {
        ZERU::Decompress decompress;
        // The batch is taken by value because Update works on its argument, and `batches` must
        // stay compressed for the next iteration.
        for (Octets batch : batches) {
            decompress.Update(batch);
            benchmark::DoNotOptimize(batch);
        }
    }
    // The speed counts decompressed bytes, so it can be compared with zlib's even if the two
    // compress differently.
    state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(plain.size()));
    state.counters["ratio"] = double(compressed) / double(plain.size());
}
BENCHMARK(decompress);

void inflate_zlib(benchmark::State& state) {
    const Octets plain = messages();
    std::vector<Octets> batches;
    z_stream deflater{};
    deflateInit(&deflater, Z_DEFAULT_COMPRESSION);
    size_t compressed = 0;
    for (size_t at = 0; at < plain.size(); at += Batch) {
        Octets batch;
        // Twice the batch leaves room for data that does not shrink and for the flush marker, so
        // one call of deflate is enough.
        batch.resize(2 * Batch);
        deflater.next_in = const_cast<uint8_t*>(plain.begin() + at);
        deflater.avail_in = uInt(std::min(Batch, plain.size() - at));
        deflater.next_out = batch.begin();
        deflater.avail_out = uInt(batch.size());
        // A sync flush writes out all pending data up to a whole byte, so this batch can be
        // decoded before the next arrives. The history is kept, so batches must be inflated in
        // this order.
        deflate(&deflater, Z_SYNC_FLUSH);
        // avail_out is the space left over: if 3,000 of the 8,192 bytes are free, 5,192 are kept.
        batches.push_back(batch.resize(batch.size() - deflater.avail_out));
        compressed += batches.back().size();
    }
    deflateEnd(&deflater);
    for (auto _ : state) {
        z_stream inflater{};
        inflateInit(&inflater);
        for (const Octets& batch : batches) {
            Octets decoded;
            decoded.resize(Batch);
            inflater.next_in = const_cast<uint8_t*>(batch.begin());
            inflater.avail_in = uInt(batch.size());
            inflater.next_out = decoded.begin();
            inflater.avail_out = Batch;
            // The stream was flushed but never finished, so a good batch gives Z_OK and not
            // Z_STREAM_END.
            if (inflate(&inflater, Z_SYNC_FLUSH) != Z_OK) state.SkipWithError("inflate");
            benchmark::DoNotOptimize(decoded);
        }
        inflateEnd(&inflater);
    }
    state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(plain.size()));
    state.counters["ratio"] = double(compressed) / double(plain.size());
}
BENCHMARK(inflate_zlib);

}  // namespace
