/*
 * Compares the pack's reading of its tables with liblzma alone, and times opening the pack,
 * looking up a picture's size and copying the pack file. For the comparison, TablesOf rebuilds
 * each CONFIG table as a plain .lzma stream, which DecodeBare then decodes into a buffer made
 * beforehand. Both sides are measured in processor time and alternate within each iteration, so a
 * change in the machine's speed touches both.
 */
#include "bench/Limit.h"
#include "core/FileTools.h"
#include "core/pack/Encryption.h"
#include "core/pack/Pack.h"

#include <ctime>
#include <filesystem>
#include <lzma.h>

namespace {

constexpr size_t ContainerHeadBytes = 81;

struct Table {
    std::string key;
    Bytes stream; // as liblzma's own format has it: properties, size, data
    size_t size;
};

std::vector<Table> TablesOf(const Pack& pack) {
    std::vector<Table> tables;
    for (const std::string& key : pack.Keys()) {
        if (!key.starts_with("CONFIG/") || pack.ReadText(key)->empty()) continue;
        const Bytes body = *pack.ReadBytes(key);
        // The 13 bytes kept are a .lzma header: 1 of properties, 4 of dictionary size and 8 of
        // unpacked size. The compressed data from ContainerHeadBytes on is appended unchanged.
        const Bytes header = Encryption::IOSEncryption(body.substr(4, 64)).substr(0, 13);
        tables.push_back({key, header + body.substr(ContainerHeadBytes), pack.ReadText(key)->size()});
    }
    return tables;
}

// From memory into memory that is there, with nothing checked.
void DecodeBare(const Table& table, Bytes& output) {
    lzma_stream stream = LZMA_STREAM_INIT;
    // UINT64_MAX lifts the decoder's memory limit.
    if (lzma_alone_decoder(&stream, UINT64_MAX) != LZMA_OK) std::abort();
    stream.next_in = reinterpret_cast<const std::uint8_t*>(table.stream.data());
    stream.avail_in = table.stream.size();
    stream.next_out = reinterpret_cast<std::uint8_t*>(output.data());
    stream.avail_out = output.size();
    // All input and output space is handed over at once, so a single call has to reach the end of
    // the stream. A table larger than the output buffer would not, and would abort the run.
    if (lzma_code(&stream, LZMA_FINISH) != LZMA_STREAM_END) std::abort();
    lzma_end(&stream);
}

template<class F> double ProcessorSeconds(F work) {
    const std::clock_t start = std::clock();
    work();
    return static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
}

// Every table out of the built-in pack's file, in turn with the same streams through liblzma alone.
void PackBodiesBesideLiblzma(benchmark::State& state) {
    const Pack pack = Pack::Open(Pack::BuiltInPath());
    const auto tables = TablesOf(pack);
    // 16 MiB, filled once out here so that neither allocation nor first use of the memory is
    // charged to liblzma. It must hold the largest table.
    Bytes output(16 << 20, '\0');
    double ours = 0, bare = 0, megabytes = 0;
    for (auto _ : state) {
        ours += ProcessorSeconds([&] {
            for (const Table& table : tables) megabytes += pack.ReadText(table.key)->size() / 1e6;
        });
        bare += ProcessorSeconds([&] {
            for (const Table& table : tables) DecodeBare(table, output);
        });
    }
    state.counters["MB/s"] = megabytes / ours;
    state.counters["liblzma_MB/s"] = megabytes / bare;
    // Above 1 the pack is faster than liblzma alone. With 0.9 s bare and 1.0 s for the pack the
    // ratio is 0.9, the least wanted.
    state.counters["ratio"] = bare / ours;
    state.counters["least_ratio"] = 0.9;
}
BENCHMARK(PackBodiesBesideLiblzma);

void PackOpen(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Pack::Open(Pack::BuiltInPath()));
    LimitMs(state, 5);
    Limit(state, "size_MB", std::filesystem::file_size(Pack::BuiltInPath()) / 1e6, 180);
    Limit(state, "film_MB", std::filesystem::file_size(Files::ProgramFolder() + "/Movie/Start.mp4") / 1e6, 6);
}
SIZED_BENCHMARK(PackOpen);

void PackPictureSize(benchmark::State& state) {
    const Pack pack = Pack::Open(Pack::BuiltInPath());
    for (auto _ : state) benchmark::DoNotOptimize(pack.FindPicture("Shape/Map/CHINAMAP").value().size);
    LimitMs(state, 0.01);
}
BENCHMARK(PackPictureSize);

// What the run that unpacks may take beyond any other.
void PackUnpack(benchmark::State& state) {
    std::string folder = std::filesystem::temp_directory_path() / "dunmere-bench-XXXXXX";
    // mkdtemp overwrites the six X in the string itself, so afterwards the variable holds the real
    // folder name, which the deletion below needs.
    const std::string copy = Files::Join(mkdtemp(folder.data()), Pack::FileName);
    for (auto _ : state) Utility::CopyFile(Pack::BuiltInPath(), copy);
    Utility::DeleteFolder(folder);
    LimitMs(state, 400);
}
// Real time, because waiting for the disk would not show in processor time.
BENCHMARK(PackUnpack)->UseRealTime()->Iterations(5);

} // namespace
