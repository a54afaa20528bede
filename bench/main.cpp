#include "bench/Start.h"

#include <benchmark/benchmark.h>
#include <fmt/core.h>
#include <string_view>

namespace {

// Ends with the list of what is over its limit.
class Reporter : public benchmark::ConsoleReporter {
public:
    Reporter() : ConsoleReporter(OO_None) {}

    void ReportRuns(const std::vector<Run>& runs) override {
        ConsoleReporter::ReportRuns(runs);
        for (const Run& run : runs)
            for (const auto& [counter, most] : run.counters)
                if (counter.starts_with(Prefix)) Judge(run, counter.substr(Prefix.size()), most);
    }

    void Finalize() override {
        GetOutputStream() << "\nOver its limit:" << (m_over.empty() ? " nothing" : m_over) << '\n';
    }

    bool IsSizeOver() const { return m_isSizeOver; }

private:
    static constexpr std::string_view Prefix = "limit_";

    void Judge(const Run& run, const std::string& figure, double most) {
        const double value = figure == "ms"       ? run.real_accumulated_time * 1000 / run.iterations
                             : figure == "cpu_ms" ? run.cpu_accumulated_time * 1000 / run.iterations
                                                  : run.counters.at(figure).value;
        if (value <= most) return;
        m_over += fmt::format("\n  {}: {} {:.4g}, limit {:g}", run.benchmark_name(), figure, value, most);
        m_isSizeOver |= figure.find("ms") == figure.npos;
    }

    std::string m_over;
    bool m_isSizeOver = false;
};

} // namespace

int main(int argc, char** argv) {
    if (argc > 1 && argv[1] == std::string_view(StartOnceWord)) return StartOnce(argc > 2);
    benchmark::SetDefaultTimeUnit(benchmark::kMillisecond);
    benchmark::Initialize(&argc, argv);
    Reporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    return reporter.IsSizeOver();
}
