/*
 * Runs the benchmarks and ends with a list of those over their limits, or, when called with the
 * start word, plays a single start and leaves the benchmark library alone. Limits arrive as
 * counters named limit_ and the figure they apply to, which Reporter looks up in the same run. The
 * exit code tells of faults and of figures other than times.
 */
#include "bench/Start.h"

#include <benchmark/benchmark.h>
#include <fmt/core.h>
#include <string_view>

namespace {

// Empty if it ran through. Later releases of the library have another name for it.
std::string FaultOf(const auto& run) {
    if constexpr (requires { run.skip_message; })
        return run.skip_message;
    else
        return run.error_message;
}

// Ends with the list of what is over its limit.
class Reporter : public benchmark::ConsoleReporter {
public:
    Reporter() : ConsoleReporter(OO_None) {}

    void ReportRuns(const std::vector<Run>& runs) override {
        ConsoleReporter::ReportRuns(runs);
        for (const Run& run : runs) {
            if (const std::string fault = FaultOf(run); !fault.empty()) Blame(run, fault, true);
            for (const auto& [counter, most] : run.counters)
                if (counter.starts_with(Prefix)) Judge(run, counter.substr(Prefix.size()), most);
        }
    }

    void Finalize() override {
        GetOutputStream() << "\nOver its limit:" << (m_over.empty() ? " nothing" : m_over) << '\n';
    }

    // Apart from times, which a busy machine lengthens.
    bool HasFailed() const { return m_hasFailed; }

private:
    static constexpr std::string_view Prefix = "limit_";

    void Judge(const Run& run, const std::string& figure, double most) {
        // The two times are totals in seconds: 0.5 s over 40 iterations is 12.5 ms. Other figures
        // must be counters of the same run, as at() throws if there is none.
        const double value = figure == "ms"       ? run.real_accumulated_time * 1000 / run.iterations
                             : figure == "cpu_ms" ? run.cpu_accumulated_time * 1000 / run.iterations
                                                  : run.counters.at(figure).value;
        if (value <= most) return;
        // A name containing "ms" marks a time: first_pixels_ms is listed but fails nothing,
        // memory_MB does both.
        Blame(run, fmt::format("{} {:.4g}, limit {:g}", figure, value, most), figure.find("ms") == figure.npos);
    }

    void Blame(const Run& run, const std::string& why, bool isFailure) {
        m_over += fmt::format("\n  {}: {}", run.benchmark_name(), why);
        m_hasFailed |= isFailure;
    }

    std::string m_over;
    bool m_hasFailed = false;
};

} // namespace

int main(int argc, char** argv) {
    // Comes before the library reads the arguments. One more argument, whatever it says, asks for
    // the logo.
    if (argc > 1 && argv[1] == std::string_view(StartOnceWord)) return StartOnce(argc > 2);
    benchmark::SetDefaultTimeUnit(benchmark::kMillisecond);
    benchmark::Initialize(&argc, argv);
    Reporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    return reporter.HasFailed();
}
