#include "ui/toolkit/FocusRing.h"

#include "engine/Clock.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/view/Field.h"
#include "engine/view/Scroll.h"
#include "ui/toolkit/InputManager.h"
#include "ui/toolkit/KeyController.h"

#include <algorithm>
#include <cmath>
#include <utility>

using Views::Target;

namespace {

// In canvas units.
constexpr float NotchLength = 120;

constexpr double OpeningSeconds = 0.5;
constexpr double ReadingSeconds = 1.5;
constexpr double PauseSeconds = 0.6; // without a tap: then the next one is meant for what is marked

// How much farther what lies aside seems than what lies ahead.
constexpr float AsideWeight = 1.5f, SkewWeight = 0.1f;
constexpr float OutOfLine = 10000;
// Signboards stand askew below each other: that near a column is almost in it.
constexpr float AskewUnits = 40, Askew = 120;
constexpr float LeastAhead = 0.3f; // of the way aside: flatter than that is another direction

Rect PlaceOf(Ref<Object> element) {
    return element->GetOrAdd<Box>().OnCanvas();
}

Rect Moved(Rect place, Vec2 way) {
    return {place.x + way.x, place.y + way.y, place.width, place.height};
}

float Gap(float begin, float length, float otherBegin, float otherLength) {
    return std::max({0.0f, otherBegin - begin - length, begin - otherBegin - otherLength});
}

// In one row, or one column: at least a quarter of the shorter one lies beside the other.
bool IsBeside(float begin, float length, float otherBegin, float otherLength) {
    const float shared = std::min(begin + length, otherBegin + otherLength) - std::max(begin, otherBegin);
    return shared * 4 > std::min(length, otherLength);
}

bool IsInRow(Rect one, Rect other) {
    return IsBeside(one.y, one.height, other.y, other.height);
}

bool IsInColumn(Rect one, Rect other) {
    return IsBeside(one.x, one.width, other.x, other.width);
}

// Equals, one above the other.
bool IsStacked(Rect one, Rect other) {
    return std::abs(one.x - other.x) < 1 && std::abs(one.width - other.width) < 1 &&
           std::abs(one.height - other.height) < 1;
}

// Infinite for what does not lie that way. What is in line comes first, however far it is.
float Distance(Rect from, Rect to, Vec2 way) {
    const Vec2 between = to.Middle() - from.Middle();
    if (between.x * way.x + between.y * way.y < 1) return INFINITY;
    const Vec2 gap{Gap(from.x, from.width, to.x, to.width), Gap(from.y, from.height, to.y, to.height)};
    const bool isAcross = way.x != 0, isInRow = IsInRow(from, to), isInColumn = IsInColumn(from, to);
    const bool isInLine = isAcross ? isInRow : isInColumn, isBeside = isAcross ? isInColumn : isInRow;
    const float ahead = std::abs(isAcross ? between.x : between.y);
    const float gapAhead = isAcross ? gap.x : gap.y, aside = isAcross ? gap.y : gap.x;
    if (ahead < LeastAhead * aside || (isBeside && !isInLine)) return INFINITY;
    const bool isAskew = !isAcross && aside <= std::min(AskewUnits, gapAhead);
    return gapAhead + AsideWeight * aside + SkewWeight * std::abs(isAcross ? between.y : between.x) +
           (isInLine  ? 0
            : isAskew ? Askew
                      : OutOfLine);
}

template<class F> Ref<Object> Least(const std::vector<Target>& targets, F distance) {
    Ref<Object> best;
    float least = INFINITY;
    for (const Target& target : targets) {
        const float now = distance(target);
        if (now >= least) continue;
        least = now;
        best = target.element;
    }
    return best;
}

Ref<Object> Nearest(const std::vector<Target>& targets, Rect place) {
    return Least(targets,
                 [&](const Target& target) { return (PlaceOf(target.element).Middle() - place.Middle()).Length(); });
}

bool Has(const std::vector<Target>& targets, Ref<Object> element) {
    return std::ranges::count(targets, element, &Target::element) > 0;
}

bool IsIn(const Scroll* list, Ref<Object> element) {
    return list && element && element->GetAbove<Scroll>() == list;
}

std::vector<Target> OnlyIn(const Scroll* list, std::vector<Target> targets) {
    std::erase_if(targets, [list](const Target& target) { return !IsIn(list, target.element); });
    return targets;
}

// By the kit's names; there is one a screen.
bool IsCinnabar(const Target& target) {
    const Image* image = target.element->Get<Image>();
    return image && image->GetPicture() && image->GetPicture()->Name().find("-primary") != std::string::npos;
}

// Who comes to a row of buttons from elsewhere comes to its cinnabar one: the others may leave, pay or throw away.
Ref<Object> MainBeside(const std::vector<Target>& targets, Ref<Object> next, Rect from, Vec2 way) {
    if (!next || next->GetAbove<Scroll>() || IsInRow(from, PlaceOf(next)) || IsStacked(from, PlaceOf(next)))
        return next;
    const long view = std::ranges::find(targets, next, &Target::element)->view;
    const auto main = std::ranges::find_if(targets, [&](const Target& target) {
        return target.view == view && IsCinnabar(target) && !target.element->GetAbove<Scroll>() &&
               IsInRow(PlaceOf(next), PlaceOf(target.element)) &&
               Distance(from, PlaceOf(target.element), way) < INFINITY;
    });
    return main == targets.end() ? next : main->element;
}

// What is turned by a tap anywhere.
bool IsPage(Ref<Object> element) {
    const Rect place = PlaceOf(element);
    return place.width >= Window::CanvasSize().x - 1 && place.height >= Window::CanvasSize().y - 1;
}

// With buttons over the screen that lies beneath.
bool IsQuestion(Ref<Object> element, const std::vector<Target>& targets) {
    const auto target = std::ranges::find(targets, element, &Target::element);
    return target != targets.end() && !target->fillsScreen && element->GetOrAdd<Box>().DrawnAt() > Order::Screen &&
           std::ranges::count(targets, target->view, &Target::view) > 1;
}

// Where the keys begin on a screen that they have not seen.
Ref<Object> Beginning(const std::vector<Target>& targets) {
    if (targets.empty()) return {};
    const auto isInList = +[](const Target& target) { return target.element->GetAbove<Scroll>() != nullptr; };
    for (const auto& isMeant : {+[](const Target& target) { return target.isFirst; },
                                +[](const Target& target) { return target.fillsScreen; }, &IsCinnabar, isInList})
        if (const auto found = std::ranges::find_if(targets, isMeant); found != targets.end()) return found->element;
    return std::ranges::find(targets, targets.back().view, &Target::view)->element;
}

} // namespace

// Without the ground behind a panel, which only closes it.
FocusRing::Targets FocusRing::Reachable() {
    Targets targets = Views::Targets();
    std::erase_if(targets, [](const Target& target) {
        return !target.element->Get<Control>() && !InputManager::Instance().HearsClicksOn(target.element);
    });
    const auto isGround = [&](const Target& target) {
        return target.fillsScreen && std::ranges::count(targets, target.view, &Target::view) > 1;
    };
    if (const auto ground = std::ranges::find_if(targets, isGround); ground != targets.end()) targets.erase(ground);
    return targets;
}

void FocusRing::Follow() {
    if (!m_isInUse) return;
    const bool isPointing = (Input::Pointer() - m_pointer).Length() > PointerSlack || Input::Wheel() != Vec2{} ||
                            Input::Of(MouseButton::Left).wentDown;
    if (isPointing) return Hide();
    if (IsOpening() || !m_at || Views::PointedAt() != m_at || !Views::IsTarget(*m_at) || IsOnGround()) return Settle();
    m_place = PlaceOf(m_at);
}

void FocusRing::Rest() {
    if (!m_isInUse) return;
    (Input::Pointer() - m_pointer).Length() > PointerSlack ? Hide() : Views::PointAt({});
}

void FocusRing::RestAt(Vec2 pointer) {
    m_isInUse = true;
    m_pointer = pointer;
}

void FocusRing::TakeUp() {
    if (!std::exchange(m_isInUse, true)) m_pointer = Input::Pointer();
}

void FocusRing::Hide() {
    m_isInUse = false;
    Views::PointAt({});
}

void FocusRing::Settle() {
    const Targets targets = Reachable();
    const Ref<Object> kept = Kept(targets);
    const Ref<Object> next = kept ? kept : Beginning(targets);
    if (Time::Now(Clock::Real) < m_readsUntil && IsQuestion(next, targets)) return Views::PointAt({});
    const double opened = IsOpening() ? m_opened : Time::Now(Clock::Real);
    PutOn(next, targets);
    if (!kept) m_opened = opened;
}

// A page that has become the ground behind an answer.
bool FocusRing::IsOnGround() const {
    return IsPage(m_at) && !Has(Reachable(), m_at);
}

// A panel that still slides in does not show all that it has, so the ring looks again.
bool FocusRing::IsOpening() const {
    return Time::Now(Clock::Real) < m_opened + OpeningSeconds && m_at && Views::IsWithinReach(*m_at);
}

// Where the ring has a reason to be; none on a screen that it has not seen.
Ref<Object> FocusRing::Kept(const Targets& targets) const {
    if (const Field* field = Field::Focused(); field && Has(targets, field->Owner())) return field->Owner();
    if (IsOpening()) return {};
    if (Has(targets, m_at)) return m_at;
    const auto uncovered =
        std::find_if(m_covered.rbegin(), m_covered.rend(), [&](Ref<Object> place) { return Has(targets, place); });
    if (uncovered != m_covered.rend()) return *uncovered;
    if (m_at && (IsPage(m_at) || !Views::IsWithinReach(*m_at))) return {};
    Targets beside = targets; // a row that was filled anew, or a button that no longer answers
    std::erase_if(beside, [this](const Target& target) { return target.view != m_view; });
    return Nearest(beside, m_place);
}

void FocusRing::PutOn(Ref<Object> element) {
    const Targets targets = Reachable();
    if (Has(targets, element)) PutOn(element, targets);
}

void FocusRing::PutOn(Ref<Object> element, const Targets& targets) {
    TakeUp();
    m_opened = -INFINITY;
    Views::PointAt(element);
    Input::HidePointer();
    if (!element) return; // for the moment: a curtain, or a panel on its way
    std::erase_if(m_covered, [&](Ref<Object> place) { return !place || Has(targets, place); });
    if (m_at && !Has(targets, m_at) && !Views::IsWithinReach(*m_at)) m_covered.push_back(m_at);
    m_at = element;
    m_view = std::ranges::find(targets, element, &Target::element)->view;
    if (Field* field = Field::Focused(); field && &field->Owner() != element.Get()) field->Blur();
    for (Scroll* list = element->GetAbove<Scroll>(); list;) {
        list->Reveal(PlaceOf(element));
        const Object* above = list->Owner().Parent();
        list = above ? above->GetAbove<Scroll>() : nullptr;
    }
    m_place = PlaceOf(element);
}

void FocusRing::Move(Vec2 way) {
    m_answersFrom = 0; // the hand knows where it is
    if (!m_isInUse || !Views::PointedAt()) {
        const bool isReading = m_isInUse && Time::Now(Clock::Real) < m_readsUntil;
        Show();
        if (!isReading || !Views::PointedAt()) return;
    }
    const auto nearest = [&](const Targets& targets) {
        return Least(targets, [&](const Target& target) { return Distance(m_place, PlaceOf(target.element), way); });
    };
    Targets targets = Reachable();
    Ref<Object> next = nearest(targets);
    Scroll* list = m_at->GetAbove<Scroll>();
    const Vec2 row{way.x * m_place.width, way.y * m_place.height};
    if (list && !IsIn(list, next) && ScrollBy(*list, row)) {
        const Ref<Object> inList = nearest(OnlyIn(list, Reachable()));
        if (inList || ScrollBy(*list, row)) next = inList; // else it is at its end
        targets = Reachable();
    }
    if (next) return PutOn(MainBeside(targets, next, m_place, way), targets);
    if (const std::vector<Scroll*> pages = Views::Scrolls(); !pages.empty()) ScrollBy(*pages[0], way * NotchLength);
}

// False if it was at its end. The place that the ring has in the list goes along.
bool FocusRing::ScrollBy(Scroll& list, Vec2 way) {
    const float unit = list.Area().InnerUnit(), before = list.Offset();
    list.MoveBy((list.Across ? way.x : way.y) / unit);
    const float moved = (list.Offset() - before) * unit;
    if (IsIn(&list, m_at)) m_place = Moved(m_place, list.Across ? Vec2{-moved, 0} : Vec2{0, -moved});
    return moved != 0;
}

void FocusRing::Tap() {
    const double now = Time::Now(Clock::Real);
    const bool isMarked = m_isInUse && m_at && Views::PointedAt() == m_at;
    if (!isMarked && now < m_readsUntil) {
        m_answersFrom = now + PauseSeconds;
        return Show();
    }
    if (now < m_answersFrom && !(isMarked && IsPage(m_at))) return void(m_answersFrom = now + PauseSeconds);
    if (Views::IsResting()) return;
    if (!isMarked) {
        const Targets targets = Reachable();
        const Ref<Object> kept = Kept(targets), meant = kept ? kept : Beginning(targets);
        if (!meant) return;
        PutOn(meant, targets);
        const bool isQuestion = meant->GetOrAdd<Box>().DrawnAt() > Order::Screen;
        const Target& target = *std::ranges::find(targets, meant, &Target::element);
        if (!target.fillsScreen && !(isQuestion && IsCinnabar(target))) return;
    }
    m_readsUntil = IsPage(m_at) ? now + ReadingSeconds : 0;
    Field* field = m_at->Get<Field>();
    if (!field) return Views::Tap(m_at);
    field->HasFocus() ? Tab(1) : field->Focus();
}

void FocusRing::LetRead() {
    m_readsUntil = Time::Now(Clock::Real) + ReadingSeconds;
}

void FocusRing::Show() {
    m_readsUntil = 0;
    Settle();
}

void FocusRing::Refuse(Ref<Object> answer) {
    const double now = Time::Now(Clock::Real);
    if (Views::PointedAt() != answer) {
        PutOn(answer);
        m_answersFrom = now + PauseSeconds;
    } else if (now >= m_answersFrom) {
        Views::Tap(answer);
    }
}

void FocusRing::GoOn() {
    if (!m_isInUse || !m_at) return;
    const Targets targets = Reachable();
    const auto main = std::ranges::find_if(
        targets, [this](const Target& target) { return target.view == m_view && IsCinnabar(target); });
    if (main != targets.end()) PutOn(main->element, targets);
}

void FocusRing::GoToMain() {
    if (!m_isInUse || !Views::PointedAt()) Show();
    GoOn();
}

void FocusRing::TurnPage(int way) {
    const std::vector<Scroll*> scrolls = Views::Scrolls();
    const auto pageOf = [way](const Scroll& scroll) {
        const float length = way * scroll.WindowLength() * scroll.Area().InnerUnit();
        return scroll.Across ? Vec2{length, 0} : Vec2{0, length};
    };
    // The arrows go through a list, but never into a text, so that comes first.
    const Targets all = Reachable();
    for (Scroll* text : scrolls)
        if (OnlyIn(text, all).empty() && ScrollBy(*text, pageOf(*text))) return;
    Scroll* list = m_isInUse && m_at ? m_at->GetAbove<Scroll>() : nullptr;
    if (!list && !scrolls.empty()) list = scrolls[0];
    if (!list) return;
    const Vec2 page = pageOf(*list);
    ScrollBy(*list, page);
    if (!m_isInUse || !IsIn(list, m_at)) return;
    // m_place has gone back by what was scrolled, so the rest of the page is left for the ring.
    const Targets targets = OnlyIn(list, Reachable());
    if (const Ref<Object> next = Nearest(targets, Moved(m_place, page))) PutOn(next, targets);
}

void FocusRing::Tab(int way) {
    const Targets all = Reachable();
    Targets stops = all;
    std::erase_if(stops, [](const Target& target) { return !target.element->Get<Field>(); });
    if (stops.empty()) stops = all;
    if (stops.empty()) return;
    const Field* typedIn = Field::Focused();
    const Ref<Object> from = typedIn ? Ref(typedIn->Owner()) : m_at;
    const auto found = std::ranges::find(stops, from, &Target::element);
    const int count = int(stops.size()), before = found != stops.end() ? int(found - stops.begin()) : way > 0 ? -1 : 0;
    PutOn(stops[(before + way + count) % count].element, all);
    if (Field* field = m_at->Get<Field>()) field->Focus();
}
