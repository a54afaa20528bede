/*
 * Fills the ending screen once, at creation, in one of two ways: a ruler who is still among the
 * Kings gets his realm's figures, his roll and his court, any other gets what he once took and a
 * book of his years. Both read the annals and write the years out through the same helper. Only
 * the map goes on afterwards, as a job that replays the annals year by year. The roll's page is
 * measured last, when either way has set the text.
 */
#include "campaign/year/ReignShow.h"

#include "battle/men/Looks.h"
#include "config/Labels.h"
#include "core/Numbers.h"
#include "engine/view/Box.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/chronicle/Annals.h"

COMPONENT(ReignShow)

namespace {

using Years = std::vector<Annals::Year>;

constexpr size_t MostHeirs = 5;
constexpr float MapSeconds = 7, MostSecondsAYear = 1; // while his land grows

void ShowFigure(Ref<Text> label, std::int64_t figure) {
    label->SetText(Utility::Grouped(figure));
}

// Each ends with `gap`.
std::string Written(const Years& years, const std::string& color, const std::string& gap) {
    std::string text;
    for (const auto& [name, deeds] : years) text += "<color=" + color + ">" + name + "</color>　" + deeds + gap;
    return text;
}

// Of many years, those with the least to tell give way, but never the first or the last. Answers the text's size.
Vec2 Write(Ref<Text> page, Years years, const std::function<std::string(const Years&)>& compose) {
    const Vec2 room = page->Area().Size();
    while (true) {
        const std::string text = compose(years);
        // The text wraps at the page's height if it is vertical, otherwise at its width, and grows
        // in the other direction.
        const Vec2 size = TextLayout::Measure(text, page->Style, page->Style.vertical ? room.y : room.x);
        // With two years or fewer nothing is left to drop, so the text is set even if it is too
        // large. With three, the range below holds just the middle one.
        if (years.size() < 3 || (size.x <= room.x && size.y <= room.y)) {
            page->SetText(text);
            return size;
        }
        const auto length = [](const Annals::Year& year) { return year.deeds.size(); };
        // Length is counted in bytes. Among equals the earliest year goes first.
        years.erase(std::ranges::min_element(years.begin() + 1, years.end() - 1, {}, length));
    }
}

// Who holds the land now: "此后秦有31城，赵有20城，天下未定。"
std::string TellHeirsOfTheLand() {
    std::vector<std::pair<int, std::string>> realms;
    for (const std::string& king : DataManager::Instance().GetKingList()) {
        const ForceSummary realm = ForceSummary::Of(King(king));
        const std::string word = RealmColors::Of(king).word;
        realms.emplace_back(realm.cities + realm.passes, word.empty() ? king : word);
    }
    // Realms with equally many places keep the order of the king list.
    std::ranges::stable_sort(realms, std::greater(), &std::pair<int, std::string>::first);
    std::string text = "此后";
    // Cut before the closing words are chosen, which is harmless to them: seven realms become
    // five, still more than one.
    if (realms.size() > MostHeirs) realms.resize(MostHeirs);
    for (const auto& [places, word] : realms) text += word + "有" + std::to_string(places) + "城，";
    return text + (realms.size() > 1 ? "天下未定。" : "天下归一。");
}

// The most able first.
void ShowMost(int GeneralInfo::*ability, Names& people, const std::vector<Ref<Image>>& heads,
              const std::vector<Ref<Text>>& banners) {
    std::ranges::stable_sort(people, std::greater(), [=](const std::string& name) { return General(name).*ability; });
    const size_t shown = std::min(heads.size(), people.size());
    for (size_t i = 0; i < shown; ++i) {
        const GeneralInfo& general = General(people[i]);
        Utility::SetGeneralHead(heads[i], general.Name);
        // Whoever has a head but no banner is still shown, and still counts as placed.
        if (i >= banners.size()) continue;
        banners[i]->SetText(BannerName(general));
        banners[i]->Tint = RealmColors::Of(general.King()).ink;
    }
    // Whoever has been shown leaves the list, so the next call can't show him a second time.
    people.erase(people.begin(), people.begin() + shown);
}

} // namespace

void ReignShow::Created() {
    const std::string& ruler = World::Current().CurrentKing;
    Utility::SetGeneralFace(m_face, ruler);
    Utility::SetLanguageText(m_textName, ruler);
    // The year in progress counts too: after 0 years played it shows 1.
    ShowFigure(m_textYears, EraInPlay::YearsPlayed() + 1);
    const bool hasWon = DataManager::Instance().Kings.Contains(ruler);
    // Only the other outcome's parts are switched off. Those of this one stay as they were laid
    // out.
    for (Ref<Object> part : hasWon ? m_lost : m_won) part->SetActive(false);
    hasWon ? ShowVictor() : ShowFallen();
    if (m_rollPage) m_rollPage->SetHeight(m_textRoll->PreferredHeight());
}

void ReignShow::ShowVictor() {
    // The ruler is surely among the Kings here, as Created has looked.
    const KingInfo& force = King(World::Current().CurrentKing);
    for (Ref<Image> flags : m_flags) flags->Tint = RealmColors::Of(force.Name).cloth;
    const ForceSummary realm = ForceSummary::Of(force);
    ShowFigure(m_textCities, realm.cities + realm.passes);
    ShowFigure(m_textGenerals, realm.generals);
    ShowFigure(m_textMen, realm.soldiers);
    ShowFigure(m_textPeople, realm.population);
    m_textRoll->SetText(Trim(Written(Annals::Instance().Years(), "#EBCF97", "。\n")));
    if (m_head) Utility::SetGeneralHead(m_head, force.Name);
    ShowCourt(force);
    if (m_mapRoot) StartJob(this, GrowLand());
}

void ReignShow::ShowCourt(const KingInfo& force) {
    // A copy, because sorting and removing must not disturb the force's own list.
    Names people = force.Generals;
    std::erase(people, force.Name);
    // Strength chooses first. Who is strong enough for a place among the generals is missing from
    // the ministers, even if his intellect is the highest.
    ShowMost(&GeneralInfo::Strength, people, m_generalsHeads, m_generalsNames);
    ShowMost(&GeneralInfo::Intellect, people, m_ministersHeads, m_ministersNames);
}

// By what he took in each year. The rest was his before.
Job ReignShow::GrowLand() {
    // A copy, so that the iterator into it stays valid through the waits, whatever happens to the
    // annals meanwhile.
    const Annals annals = Annals::Instance();
    const Color land = RealmColors::OfLands().ValueOr(World::Current().CurrentKing, Palette::Clear);
    std::vector<SmallMap::Place> places = SmallMap::Places();
    const auto handOver = [&](const Annal& annal, Color owner) {
        for (SmallMap::Place& place : places)
            if (place.name == annal.City) place.owner = owner;
    };
    for (SmallMap::Place& place : places)
        if (place.owner != land) place.owner = Palette::Clear; // nobody's
    // Whatever the annals name starts blank, even if he holds it now. What keeps its colour is the
    // land he began with.
    for (const Annal& annal : annals.Written) handOver(annal, Palette::Clear);
    m_mapRoot->SetPlaces(places, World::Current().CurrentTimes);
    m_mapRoot->HandOver(places);
    if (m_textYear) Utility::SetLanguageText(m_textYear, World::Current().CurrentKing);

    const Years years = annals.Years();
    // 20 years get 7 / 21 = 0.33 s each, while 3 years would get 1.75 s and are held to 1. The
    // added one also keeps an empty chronicle from dividing by zero.
    const float pause = std::min(MapSeconds / float(years.size() + 1), MostSecondsAYear);
    auto annal = annals.Written.begin();
    for (const auto& [name, deeds] : years) {
        co_await Seconds(pause, Clock::Real);
        // This needs Years() to give one entry for each run of annals with the same year, in the
        // same order. With an entry too many, the iterator would already stand at the end.
        const int year = annal->Year;
        // All that he took in one year changes hands together: annals of the years 2, 2 and 3 take
        // two steps.
        for (; annal != annals.Written.end() && annal->Year == year; ++annal) handOver(*annal, land);
        m_mapRoot->HandOver(places);
        if (m_textYear) m_textYear->SetText(name + "　" + deeds);
    }
}

void ReignShow::ShowFallen() {
    const Annals& annals = Annals::Instance();
    // He is no longer among the Kings, so the colour comes from the flag kept in the annals.
    for (Ref<Image> flags : m_flags) flags->Tint = RealmColors::OfFlag(annals.Flag).cloth;
    // An annal may lack a city or a realm. One that has both counts in both figures.
    ShowFigure(m_textTaken,
               std::ranges::count_if(annals.Written, [](const Annal& annal) { return !annal.City.empty(); }));
    ShowFigure(m_textEnded,
               std::ranges::count_if(annals.Written, [](const Annal& annal) { return !annal.Realm.empty(); }));
    m_textRoll->SetText(TellHeirsOfTheLand());
    const std::string title = World::Current().CurrentKing + "本纪\n";
    // Title and closing words are part of each attempt, so that they are measured along with the
    // years.
    const auto compose = [&](const Years& years) { return title + Written(years, "#7E241B", "\n") + "史官绝笔"; };
    // The columns begin at the right edge, each on a slip.
    m_textBook->Area().SetWidth(Write(m_textBook, annals.Years(), compose).x);
}
