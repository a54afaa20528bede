/*
 * Reads a figure's text, one statement a line, into bones, slots, skins and clips. The first word
 * of a line picks the method that reads the rest, and names become list indices at once, so a
 * bone, slot or clip must come before the lines that refer to it. An include runs a Reader of its
 * own on the same Figure: what it adds can be changed by later lines, but its open skin and clip
 * stay its own. Mistakes are thrown as Fault and leave as a runtime_error with the file and line.
 */
#include "engine/figure/Figure.h"

#include "engine/Resources.h"
#include "engine/Strings.h"

#include <algorithm>
#include <fmt/core.h>
#include <stdexcept>

namespace {

// Counted over the whole figure, not by depth, so it also ends a circle of files that include each
// other.
constexpr int MostIncludes = 100;

// What is wrong in a line; its reader adds the place.
struct Fault {
    std::string text;
};

float Number(std::string_view text) {
    const auto number = ParseNumber<float>(text);
    // Infinity and NaN are refused too; with a NaN among the key times, the check that they rise
    // would mean nothing.
    if (!number || !std::isfinite(*number)) throw Fault{fmt::format("\"{}\" is no number", text)};
    return *number;
}

Color ReadColor(const std::string& text) {
    // Colours stand in the text without their '#', which is put back for the parser.
    const auto color = Color::Parse('#' + text);
    if (!color) throw Fault{fmt::format("\"{}\" is no colour", text)};
    return *color;
}

template<class Named> int Known(const std::vector<Named>& list, const std::string& name, const char* kind) {
    const int index = IndexOf(list, name);
    if (index == Figure::None) throw Fault{fmt::format("there is no {} \"{}\"", kind, name)};
    return index;
}

// Reads one file into the figure.
class Reader {
public:
    Reader(Figure& figure, float size, int& includes) : m_figure(figure), m_size(size), m_includes(includes) {}

    // False if there is no such file.
    bool Read(std::string_view name) {
        const std::string path = fmt::format("figures/{}", name);
        const auto text = Resources::For(path)->ReadText(path);
        if (!text) return false;
        int number = 0;
        try {
            for (const std::string& line : Split(*text, '\n')) {
                // Blank lines and comments count as well, so that the number in a message fits the
                // file.
                ++number;
                m_words = SplitTrimmed(ReplaceAll(line, "\t", " "), ' ');
                if (!m_words.empty() && !m_words[0].starts_with('#')) ReadStatement();
            }
        } catch (const Fault& fault) {
            // Only a Fault gets a place here. An error from an included file is already a
            // runtime_error and passes through, so the message names the innermost file.
            throw std::runtime_error(fmt::format("{}.fig:{}: {}", path, number, fault.text));
        }
        return true;
    }

private:
    const std::string& Word(size_t index) const {
        if (index >= m_words.size()) throw Fault{fmt::format("\"{}\" needs more words", m_words[0])};
        return m_words[index];
    }
    // Where the word stands, from `first` on; else 0.
    size_t Find(std::string_view word, size_t first) const {
        for (size_t i = first; i < m_words.size(); ++i)
            if (m_words[i] == word) return i;
        // Word 0 is the statement itself and no caller searches from there, so 0 is free to mean
        // that there is none.
        return 0;
    }
    Figure::Skin& OpenSkin() const {
        if (!m_skin) throw Fault{"no skin is open"};
        return *m_skin;
    }
    Figure::Clip& OpenClip() const {
        if (m_clip == Figure::None) throw Fault{"no clip is open"};
        return m_figure.clips[m_clip];
    }

    // A skin that is named again is reopened, so later "wear" lines add to it or replace the part
    // of a slot. The last scale that is read counts, and the size of an include does not change
    // it.
    void ReadStatement() {
        const std::string& word = m_words[0];
        if (word == "include") return ReadInclude();
        if (word == "bone") return ReadBone();
        if (word == "slot") return ReadSlot();
        if (word == "clip") return ReadClip();
        if (word == "mark") return ReadMark();
        if (word == "angle") return ReadTrack(Figure::Kind::Angle);
        if (word == "offset") return ReadTrack(Figure::Kind::Offset);
        if (word == "stretch") return ReadTrack(Figure::Kind::Stretch);
        if (word == "tint") return ReadTrack(Figure::Kind::Tint);
        if (word == "show") return ReadTrack(Figure::Kind::Show);
        if (word == "scale")
            m_figure.scale = Number(Word(1));
        else if (word == "skin")
            m_skin = &m_figure.skins[Word(1)];
        else if (word == "wear") // its slot may come later, or never: skins serve several figures
            OpenSkin().parts[Word(1)] = Word(2);
        else if (word == "side")
            OpenSkin().side = Word(1);
        else if (word != "dye") // dyes are baked into the atlas
            throw Fault{fmt::format("no statement is called \"{}\"", word)};
    }

    void ReadInclude() {
        if (++m_includes > MostIncludes) throw Fault{"too many includes, or the files include each other"};
        // A view into this reader's own words; the nested Reader splits its lines into others.
        std::string_view name = Word(1);
        if (name.ends_with(".fig")) name.remove_suffix(4);
        // Sizes multiply along the includes: a file taken at 0.5 that takes another at 0.5 gives
        // that one 0.25.
        const float size = m_size * (m_words.size() > 2 ? Number(Word(2)) : 1);
        if (!Reader(m_figure, size, m_includes).Read(name)) throw Fault{fmt::format("there is no {}", Word(1))};
    }

    void ReadBone() {
        auto& bones = m_figure.bones;
        // Place and length grow with the size of the include; the angle does not.
        const Figure::Bone bone{Word(1),
                                Word(2) == "-" ? Figure::None : Known(bones, Word(2), "bone"),
                                Vec2{Number(Word(3)), Number(Word(4))} * m_size,
                                Number(Word(5)),
                                Number(Word(6)) * m_size,
                                Find("free", 7) != 0};
        const int earlier = IndexOf(bones, bone.name);
        if (earlier == Figure::None) {
            if (bones.size() == Figure::MostBones) throw Fault{"too many bones"};
            return bones.push_back(bone);
        }
        // An earlier bone is replaced where it stands, so the indices held by children, slots and
        // tracks stay right. Its new parent must still have a smaller index: bone 2 may hang on 0
        // or 1, but not on itself or on 5.
        if (bone.parent >= earlier) throw Fault{"a parent must come before its bone"};
        bones[earlier] = bone;
    }

    void ReadSlot() {
        auto& slots = m_figure.slots;
        if (slots.size() == Figure::MostSlots) throw Fault{"too many slots"};
        Figure::Slot slot{Word(1), Word(3), Known(m_figure.bones, Word(2), "bone"), m_size};
        slot.isHidden = Find("hidden", 4);
        // Whatever is not one of the two flags is taken for a colour, so a misspelt flag is
        // reported as a bad colour.
        for (size_t i = 4; i < m_words.size(); ++i)
            if (m_words[i] != "hidden" && m_words[i] != "first") slot.color = ReadColor(m_words[i]);
        auto& order = m_figure.backToFront;
        // The slot's index is the present size of the list, so this comes before the push_back.
        // With slots 0 and 1 there, a third that is "first" makes the order 2, 0, 1.
        order.insert(Find("first", 4) ? order.begin() : order.end(), int(slots.size()));
        slots.push_back(std::move(slot));
    }

    void ReadClip() {
        auto& clips = m_figure.clips;
        // A known clip is reopened. With the name alone it keeps its length and its looping; with
        // more words both are set anew.
        if (IndexOf(clips, Word(1)) == Figure::None) clips.push_back({Word(1)});
        m_clip = IndexOf(clips, Word(1));
        Figure::Clip& clip = clips[m_clip];
        if (m_words.size() > 2) {
            clip.seconds = Number(Word(2));
            clip.loops = Find("loop", 3);
        }
        // A new clip starts with 0 seconds, so this also catches one that is named without a
        // length. Playing a loop divides by the seconds.
        if (clip.seconds < 0.01f) throw Fault{"a clip needs its seconds"};
        if (const size_t like = Find("like", 3)) {
            const Figure::Clip& other = clips[Known(clips, Word(like + 1), "clip")];
            // The copies replace all tracks and marks that this clip had. They are its own from
            // here on: later changes to the other clip do not reach it.
            clip.tracks = other.tracks;
            clip.marks = other.marks;
            for (Figure::Mark& mark : clip.marks) mark.isInherited = true;
        }
    }

    void ReadMark() {
        auto& marks = OpenClip().marks;
        // The first mark of its own under a name removes all inherited ones of that name. A second
        // such line adds to the first, so a clip can have two "hit" marks.
        std::erase_if(marks, [&](const Figure::Mark& mark) { return mark.isInherited && mark.name == Word(1); });
        marks.push_back({Word(1), Number(Word(2))});
    }

    void ReadTrack(Figure::Kind kind) {
        Figure::Track track{kind, Figure::None};
        if (kind != Figure::Kind::Tint && kind != Figure::Kind::Show)
            track.target = Known(m_figure.bones, Word(1), "bone");
        else if (kind == Figure::Kind::Show || Word(1) != "*")
            track.target = Known(m_figure.slots, Word(1), "slot");
        // The lower limit of 3 makes Word(2) be asked for even when it is missing, so a track
        // without keys is an error.
        for (size_t i = 2; i < std::max(m_words.size(), size_t(3)); ++i) track.keys.push_back(ReadKey(track, Word(i)));
        if (!std::ranges::is_sorted(track.keys, {}, &Figure::Key::time)) throw Fault{"the times must rise"};
        auto& tracks = OpenClip().tracks;
        // A clip has one track at most for each kind and target. A new one replaces the old with
        // all its keys, which is how a clip made with "like" changes a part of the other.
        std::erase_if(tracks, [&](const Figure::Track& old) { return old.kind == kind && old.target == track.target; });
        tracks.push_back(std::move(track));
    }

    Figure::Key ReadKey(const Figure::Track& track, const std::string& word) {
        const size_t colon = word.find(':');
        if (colon == word.npos) throw Fault{fmt::format("\"{}\" should be time:value", word)};
        std::string value = word.substr(colon + 1);
        Figure::Motion motion = Figure::Motion::Linear;
        // The last character may choose the motion: "0.2:30~" is the value 30 at 0.2 seconds,
        // eased.
        if (value.ends_with('~') || value.ends_with('|')) {
            motion = value.back() == '~' ? Figure::Motion::Eased : Figure::Motion::Held;
            value.pop_back();
        }
        // The values of Show are indices, between which nothing can be blended.
        if (track.kind == Figure::Kind::Show) motion = Figure::Motion::Held;
        return {Number(word.substr(0, colon)), ReadValue(track, value), motion};
    }

    std::array<float, 4> ReadValue(const Figure::Track& track, const std::string& text) {
        if (track.kind == Figure::Kind::Angle) return {Number(text)};
        if (track.kind == Figure::Kind::Tint) {
            const Color color = ReadColor(text);
            return {color.r, color.g, color.b, color.a};
        }
        if (track.kind == Figure::Kind::Show) {
            // The part's name goes into the figure's list and the key carries its index there as a
            // float; an empty list gives 0.
            m_figure.changes.push_back({track.target, text});
            return {float(m_figure.changes.size() - 1)};
        }
        const auto pair = Split(text, ',');
        if (pair.size() != 2) throw Fault{fmt::format("\"{}\" should be x,y", text)};
        // An offset is a distance and grows with the size; a stretch is a factor and does not.
        const float size = track.kind == Figure::Kind::Offset ? m_size : 1;
        return {Number(pair[0]) * size, Number(pair[1]) * size};
    }

    Figure& m_figure;
    float m_size;
    int& m_includes; // of the whole figure
    std::vector<std::string> m_words;
    // A map leaves its elements in place, so a pointer to the open skin stays good when others are
    // added. The clips lie in a vector that may move them, so the open one is kept as an index.
    Figure::Skin* m_skin = nullptr;
    int m_clip = Figure::None;
};

} // namespace

Figure Figure::Read(std::string_view name) {
    Figure figure;
    int includes = 0;
    if (!Reader(figure, 1, includes).Read(name))
        throw std::runtime_error(fmt::format("there is no figures/{}.fig", name));
    return figure;
}
