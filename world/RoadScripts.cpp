// What scripts see of the roads.
#include "core/script/Bind.h"
#include "world/MyPathfinding.h"

namespace {

// Scripts tell "no way" by nil.
std::optional<MyPathfinding::Route> OrNone(MyPathfinding::Route route) {
    return route.empty() ? std::nullopt : std::optional(std::move(route));
}

} // namespace

SCRIPT_CLASS(MyPathfinding)
SCRIPT_MORE(MyPathfinding) {
    script.Method("GetRoute", [](MyPathfinding& roads, Value from, std::string to) {
        return OrNone(from.GetKind() == Value::Kind::Text ? roads.GetRoute(from.Text(), to)
                                                          : roads.GetRouteFrom(from.Vector(), to));
    });
    script.Method("GetBestRoute",
                  [](MyPathfinding& roads, Vec3 from, std::string to) { return OrNone(roads.GetBestRoute(from, to)); });
    // Each once, and as a plain table: a council asks for dozens.
    script.Method("VisibleNeighbours", [](MyPathfinding& roads, std::string city) {
        Values names;
        for (const std::string& name : roads.VisibleNeighbours(city))
            if (!std::ranges::count(names, Value(name))) names.push_back(name);
        return Value::NewTable(names);
    });
    script.Method("UnInitialize", [](MyPathfinding&) {});
}

SCRIPT_MORE(PathFinding) {
    script.Add("GetPath", [](Arguments) { return Value(); });
}
