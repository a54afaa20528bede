/*
 * Finds pictures by name, remembers them, and derives new ones from their pixels. Find goes
 * through a table that is renewed when the Resources change; Load gathers measures, margins and
 * the functions that will read the files, but decodes nothing. The pixels live in a shared
 * PictureSheets, which copies of a picture and queued prefetches hold too. The tables have no
 * lock; only the decoding queue is shared with workers.
 */
#include "engine/draw/Picture.h"

#include "engine/Clock.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "engine/Workers.h"
#include "engine/draw/PictureSheets.h"
#include "engine/draw/Window.h"

#include <deque>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <unordered_set>
#include <utility>

namespace {

// Finds without making a string; case does not count.
struct AnyCase {
    using is_transparent = void;
    size_t operator()(std::string_view name) const {
        size_t hash = 0;
        // Names that compare equal must hash alike: 'A' (65) and 'a' (97) both count as 97. Other
        // characters that fall together merely collide, and the comparison tells them apart.
        for (char letter : name) hash = hash * 131 + (letter | 0x20);
        return hash;
    }
    bool operator()(std::string_view a, std::string_view b) const { return SameIgnoringCase(a, b); }
};
template<class T> using ByName = std::unordered_map<std::string, T, AnyCase, AnyCase>;

struct Known {
    int generation = -1;
    ByName<PicturePtr> pictures; // none for those that are missing
    std::unordered_set<std::string, AnyCase, AnyCase> reported;
    std::unordered_map<const Resources*, ByName<Margins>> margins;
};

Known& TheKnown() {
    static Known known;
    // Each access passes here, so nothing from an earlier generation is found again. Pictures held
    // elsewhere live on.
    if (known.generation != Resources::Generation()) known = {Resources::Generation()};
    return known;
}

// Lines of "name<TAB>top right bottom left".
ByName<Margins> ReadMargins(const Resources& resources) {
    ByName<Margins> margins;
    for (const std::string& line : SplitTrimmed(resources.ReadText("pictures").value_or(""), '\n')) {
        const size_t tab = line.find('\t');
        const auto numbers = SplitTrimmed(line.substr(tab + 1), ' ');
        // Without a tab, tab + 1 wraps to 0 and the whole line is split, but the line is then
        // skipped here. "panel<TAB>8 12 8 12" gives 8 at top and bottom, 12 at the sides; a
        // negative or unreadable number counts as 0.
        if (tab == line.npos || numbers.size() != 4) continue;
        const auto number = [&](int i) { return std::max(0.0f, ParseNumber<float>(numbers[i]).value_or(0)); };
        margins[line.substr(0, tab)] = {number(0), number(1), number(2), number(3)};
    }
    return margins;
}

// A MOD that replaces a picture and lists no margins for it keeps the built-in ones.
Margins MarginsOf(std::string_view name) {
    for (const auto& resources : {Resources::For(name), Resources::BuiltIn()}) {
        auto [list, isNew] = TheKnown().margins.try_emplace(resources.get());
        // The entry exists before the file is read, so a list that fails stays empty and isn't
        // read again for every picture.
        if (isNew) Guarded("图片边距表", [&known = list->second, &resources] { known = ReadMargins(*resources); });
        if (auto found = list->second.find(name); found != list->second.end()) return found->second;
    }
    return {};
}

// So that no damaged MOD can make the way out of it unreadable. None unless the picture is a MOD's, and built in too.
PictureSheets::ReadFile SpareFor(std::string_view name) {
    const auto builtIn = Resources::BuiltIn();
    if (Resources::For(name) == builtIn || !builtIn->Has(name)) return nullptr;
    // Runs later, perhaps in a worker, so it keeps its own hold on the resources and its own copy
    // of the name.
    return [builtIn, name = std::string(name)] { return builtIn->FindPicture(name).value().readFile(); };
}

// Pictures that are to be decoded. With a thread for each of them, the main one would hardly get a turn.
class Decoding : public std::enable_shared_from_this<Decoding> {
public:
    void Add(std::function<void()> work) {
        const std::lock_guard lock(m_guard);
        m_waiting.push_back(std::move(work));
        // Below the limit each new piece of work brings a worker; at the limit the running ones
        // will get to it.
        if (m_workers == Most) return;
        ++m_workers;
        Workers::Run([self = shared_from_this()] { self->Work(); });
    }

private:
    // 8 hardware threads give 7 workers; if their number is unknown and reported as 0, there are
    // still 2.
    static inline const int Most = std::max(2, int(std::thread::hardware_concurrency()) - 1);

    void Work() {
        while (const auto work = Next()) Guarded("图片", work);
    }

    std::function<void()> Next() {
        const std::lock_guard lock(m_guard);
        if (m_waiting.empty()) {
            // Counted down under the same lock that saw the queue empty. Otherwise Add could still
            // count this worker as running, start none, and leave its work lying.
            --m_workers;
            return nullptr;
        }
        auto next = std::move(m_waiting.front());
        m_waiting.pop_front();
        return next;
    }

    std::mutex m_guard;
    std::deque<std::function<void()>> m_waiting;
    int m_workers = 0;
};

float ShownWidth(const Picture& picture) {
    return picture.Size().x * Window::PixelsPerUnit();
}

} // namespace

PicturePtr Picture::Find(std::string_view name) {
    auto& pictures = TheKnown().pictures;
    auto found = pictures.find(name);
    if (found == pictures.end()) {
        PicturePtr picture;
        Guarded("图片 \"" + std::string(name) + '"', [&] { picture = Load(name); });
        // A missing or failed picture is stored as null, so the next call doesn't search for it
        // again.
        found = pictures.emplace(name, picture).first;
    }
    // DropUnused compares this step, so each successful search renews the picture's stay.
    if (found->second) found->second->m_foundInStep = Time::StepCount();
    return found->second;
}

PicturePtr Picture::Load(std::string_view name) {
    const auto resources = Resources::For(name);
    auto entry = resources->FindPicture(name);
    if (!entry) return nullptr;
    // From the same resources: a MOD's picture is not to be outdone by the built-in dense one.
    auto dense = resources->FindPicture(std::string(name) + "@2");
    Picture picture(entry->size, entry->anchor, MarginsOf(name));
    picture.m_name = name;
    picture.m_sheets = std::make_shared<PictureSheets>(picture.m_name, entry->size, std::move(entry->readFile),
                                                       dense ? std::move(dense->readFile) : nullptr, SpareFor(name),
                                                       resources == Resources::BuiltIn());
    // The constructor is private and out of reach for make_shared, so the finished picture is
    // moved in.
    return std::make_shared<Picture>(std::move(picture));
}

PicturePtr Picture::Get(std::string_view name) {
    if (PicturePtr found = Find(name)) return found;
    // Kept apart from the pictures, because DropUnused removes missing names there and the warning
    // would come again.
    if (auto& reported = TheKnown().reported; !reported.contains(name)) {
        reported.emplace(name);
        Log::Warning("缺少图片 \"" + std::string(name) + '"');
    }
    return StandIn();
}

PicturePtr Picture::StandIn() {
    static const PicturePtr standIn = [] {
        // FromBitmap gives a picture that can't be changed, so a copy takes the mark; it shares
        // the same sheets.
        Picture picture = *FromBitmap(PictureSheets::StandIn());
        picture.m_isStandIn = true;
        return std::make_shared<Picture>(std::move(picture));
    }();
    return standIn;
}

bool Picture::IsUnused(const PicturePtr& picture) {
    // One use is the table's own. A second hold on the sheets means a copy or a prefetch still
    // needs them, and dropping the picture would only cause a second decoding.
    return !picture || (picture.use_count() == 1 && picture->m_sheets.use_count() == 1);
}

void Picture::DropUnused(long sparedFromStep) {
    std::erase_if(TheKnown().pictures, [=](const auto& known) {
        // Missing names go whatever the step, so a picture that has turned up since can be found.
        return IsUnused(known.second) && (!known.second || known.second->m_foundInStep < sparedFromStep);
    });
}

void Picture::Drop(std::string_view name) {
    auto& pictures = TheKnown().pictures;
    if (const auto known = pictures.find(name); known != pictures.end() && IsUnused(known->second))
        pictures.erase(known);
}

void Picture::DropAll() {
    TheKnown() = {Resources::Generation()};
}

PicturePtr Picture::FromEntry(PictureEntry entry, Margins margins) {
    Picture picture(entry.size, entry.anchor, margins);
    picture.m_sheets = std::make_shared<PictureSheets>("", entry.size, std::move(entry.readFile), nullptr);
    return std::make_shared<Picture>(std::move(picture));
}

PicturePtr Picture::FromBitmap(const Bitmap& bitmap, Vec2 anchor) {
    const Vec2 size{float(bitmap.width), float(bitmap.height)};
    // The share becomes units: 64 by 32 pixels with anchor 0.5, 0.5 give 32, 16.
    Picture picture(size, {anchor.x * size.x, anchor.y * size.y}, {});
    picture.m_sheets = std::make_shared<PictureSheets>(bitmap.rgba.empty() ? Sheet(1, 1) : Sheet(bitmap));
    return std::make_shared<Picture>(std::move(picture));
}

PicturePtr Picture::FromFile(std::string_view pngOrJpg, Vec2 anchor) {
    return FromBitmap(Bitmap::Decode(pngOrJpg), anchor);
}

PicturePtr Picture::Dyed(Color cloth) const {
    Picture dyed(m_size, m_anchor, m_margins);
    dyed.m_sheets = std::make_shared<PictureSheets>(Sheet(ToBitmap()).Dyed(cloth));
    return std::make_shared<Picture>(std::move(dyed));
}

PicturePtr Picture::Rimmed(Color color, float width) const {
    const Sheet own(ToBitmap());
    const float pixelsPerUnit = float(own.Width()) / m_size.x;
    // A sheet 200 pixels wide for 100 units has 2 pixels a unit, so a width of 3 gives a rim of 6
    // and room for 7. Size grows by 3.5 units on each side and the anchor moves along, which keeps
    // the scale and the place of the old pixels.
    const int rim = int(std::lround(width * pixelsPerUnit)), room = rim + 1;
    const Vec2 more = Vec2{1, 1} * (float(room) / pixelsPerUnit);
    Picture rimmed(m_size + more * 2, m_anchor + more, m_margins);
    const Sheet wide = own.Cut({-room, -room, own.Width() + room, own.Height() + room});
    rimmed.m_sheets = std::make_shared<PictureSheets>(wide.Rimmed(color, rim));
    return std::make_shared<Picture>(std::move(rimmed));
}

void Picture::Redraw(const Bitmap& bitmap) {
    // Replaced rather than altered, since copies and running prefetches may still read the old
    // sheets.
    m_sheets = std::make_shared<PictureSheets>(Sheet(bitmap.Resized(int(m_size.x), int(m_size.y))));
    m_name.clear();
}

void Picture::Prefetch(std::vector<Vec2> shares) const {
    // Counts once for each picture; shares given in a later call are ignored.
    if (std::exchange(m_isPrefetched, true)) return;
    static const auto decoding = std::make_shared<Decoding>(); // outlives its workers
    // Holds the sheets, not the picture, so the picture may go meanwhile. The width is worked out
    // here, on the calling thread, not in the worker.
    decoding->Add([sheets = m_sheets, width = ShownWidth(*this), shares = std::move(shares)] {
        const Sheet& whole = sheets->Original(width);
        // For a sheet of 400 by 200 a share of 0.5, 0.5 prepares the copy that serves 200 by 100.
        for (Vec2 share : shares) sheets->Near({whole.Width() * share.x, whole.Height() * share.y});
    });
}

Color Picture::ColorAt(Vec2 point) const {
    if (!Rect{0, 0, m_size.x, m_size.y}.Contains(point)) return Palette::Clear;
    // Width 0 chooses the plain file, never the dense one. If it isn't decoded yet, the caller
    // waits for it.
    const Sheet& sheet = m_sheets->Original(0);
    return sheet.At(int(point.x * (sheet.Width() / m_size.x)), int(point.y * (sheet.Height() / m_size.y)));
}

Bitmap Picture::ToBitmap() const {
    return m_sheets->Original(0).ToBitmap();
}
