/*
 * Gives a flag a newly painted picture when its word no longer fits the one it shows. PaintSigns
 * compares the rows with what they were formerly, paints the word on a plain flag dyed like the
 * old one, stages that picture and points the row to it. It changes the rows it is given, so it
 * has to run before they are stored.
 */
#include "editors/mod/tables/FlagSigns.h"

#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/ModPicture.h"
#include "core/pack/Pack.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/mod/tables/EditKinds.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/SoftwarePainter.h"
#include "engine/draw/TextLayout.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"

namespace {

constexpr const char *Folder = "/Map/Flags/", *OwnName = "sign-"; // and the flag's number

std::string PictureOf(const TableRecord& flag) {
    return GetAnimPath(flag.ValueOr("Wait"), flag.ValueOr("Directory"));
}

// By picture, of those that the game has painted, or that were painted here.
TextMap PaintedWords(const TableMap& formerly) {
    // Add keeps the word that a picture already has, so the game's rows, which come first, win
    // over the MOD's.
    TextMap words;
    for (const auto& [number, flag] : ModEditorHelper::BuiltInConfig("Config/dm02/Things_Flags", "Sequence"))
        if (Pack::IsGamesOwn(PictureOf(flag))) words.Add(PictureOf(flag), flag.ValueOr("FLAGS"));
    for (const auto& [number, flag] : formerly)
        if (flag.ValueOr("Wait").find("," + std::string(OwnName)) != std::string::npos)
            words.Add(PictureOf(flag), flag.ValueOr("FLAGS"));
    return words;
}

Bytes Paint(Color cloth, const std::string& word) {
    constexpr Vec2 Corner{21, 12}, Room{54, 42}; // in pixels
    constexpr float LargestLetter = 40;
    Sheet flag(Picture::Get("map/flag-plain@2")->Dyed(cloth)->ToBitmap());
    SoftwarePainter painter(flag);
    painter.KeepTo(flag.Box());
    Canvas canvas(painter, {0, 0, Canvas::LeastWidth, Canvas::Height}); // a pixel a unit
    canvas.Clip(flag.Box().ToRect());

    TextStyle style{.bold = true, .tags = false, .printed = false, .wrap = false, .across = Align::Middle};
    TextLayout text;
    // Laid out twice: the first time only to count the letters. One letter gets the full 40, two
    // get 54 / 2 = 27 each, three get 18. The word must not be empty, which PaintSigns sees to.
    text.Set(word, style, Room);
    style.size = std::min(LargestLetter, Room.x / text.CharacterCount());
    text.Set(word, style, Room);
    canvas.Draw(text, Corner, RealmColors::InkOn(cloth));
    return ModPicture::Encode(flag.ToBitmap().EncodePng(), FlagSize, FootOfPole);
}

// Copied, or given another word without another picture.
bool NeedsSign(const TableRecord* before, const TableRecord& flag) {
    return !before ||
           (before->ValueOr("FLAGS") != flag.ValueOr("FLAGS") && before->ValueOr("Wait") == flag.ValueOr("Wait"));
}

} // namespace

void PaintSigns(const TableMap& formerly, TableMap& flags) {
    const TextMap painted = PaintedWords(formerly);
    for (auto& [number, flag] : flags) {
        const std::string former = PictureOf(flag), word = flag.ValueOr("FLAGS"), name = OwnName + number;
        // A picture that is not among the painted ones yields the flag's own word here, so it is
        // left as it is, like one that already bears the right word.
        if (!NeedsSign(formerly.Find(number), flag) || word.empty() || painted.ValueOr(former, word) == word) continue;
        const Color cloth = Utility::GetClothColor(Picture::Find(former));
        Dm02ToModHandler::AddOrChangeFile("Shape" + std::string(Folder) + name, Paint(cloth, word));
        flag.Set("Directory", Folder);
        // Flag 7 gets "#10,sign-7". PaintedWords knows such pictures again by the ",sign-", so
        // both must keep to this form.
        flag.Set("Wait", "#10," + name);
    }
}
