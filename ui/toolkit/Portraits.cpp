/*
 * Finds the pictures by which a general or a realm is known, and puts a general's on the objects
 * it is given. Names are looked up in DataManager first; face and head then both start from the
 * path that PresentFace gives for the record. Objects may be used again for another general, so
 * what the former one left is switched or removed each time. The flag functions only read
 * pictures, and RealmColors builds on them.
 */
#include "ui/toolkit/Portraits.h"

#include "config/AnimationComponent.h"
#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "config/Pictures.h"
#include "core/Children.h"
#include "engine/Strings.h"
#include "engine/view/Image.h"
#include "world/GamePublic.h"
#include "world/OwnFaces.h"

#include <algorithm>

namespace {

constexpr const char* BadgeName = "Badge";

// The badge is found again by its child name, so an object gets one at first need and later calls
// only switch it.
void ShowBadge(Object& face, bool hasOne) {
    Object* badge = face.Child(BadgeName);
    if (badge) return badge->SetActive(hasOne);
    if (!hasOne) return;
    badge = &Utility::AddChild(face, "Prefabs/UI/ButtonExample/ImageExample");
    badge->Name = BadgeName;
    Utility::SetImage(badge, "AwardIcon");
    const Box& frame = face.GetOrAdd<Box>();
    const Vec2 size = frame.Size();
    Box& box = badge->GetOrAdd<Box>();
    box.SetUnits(frame.Unit(), frame.Unit());
    // On a frame of 200 by 250 the badge is 50 square and sits at (80, 100).
    box.SetSize({size.x / 4, size.x / 4});
    badge->SetPosition({size.x / 2.5f, size.y / 2.5f});
}

// Only portraits of the game's own have one.
PicturePtr HeadOf(const std::string& face) {
    // "Face/general-001" gives "Head/general-001", whatever the case of the folder. A path such as
    // "~/FACE/x" does not begin with it and gives null, for which SetGeneralHead has a substitute.
    const std::string folder = "Face/";
    if (!SameIgnoringCase(face.substr(0, folder.size()), folder)) return nullptr;
    return Utility::GetSprite("Head/" + face.substr(folder.size()));
}

// Without a general, or without a row for his type, it is the man's head.
PicturePtr StrangersHead(const GeneralPtr& general) {
    const auto body = general ? LuaDataManager::GeneralType.Get(general->Type) : nullptr;
    return HeadOf(body && body->Woman == 1 ? "Face/lady-general-001" : "Face/general-001");
}

void ShowItem(Ref<Object> go, const std::string& item) {
    const auto row = item.empty() ? nullptr : LuaDataManager::Item.GetInfoByName(item);
    // Hidden before the look-up, so that an unknown item leaves no old icon standing.
    if (go) go->SetActive(false);
    if (row) Utility::SetImage(go, row->Sprite);
}

} // namespace

void Utility::SetGeneralFace(Ref<Object> go, const std::string& name) {
    SetFaceOf(go, name.empty() ? nullptr : DataManager::Instance().GetGeneralInfo(name));
}

void Utility::SetFaceOf(Ref<Object> go, const GeneralPtr& general) {
    go->SetActive(general != nullptr);
    if (!general) return;
    auto* image = go->Get<Image>();
    if (!image) return Log::Error("Function:SetFace; sr == null");

    const GamePublic& game = GamePublic::Instance();
    ShowBadge(*go, std::ranges::count(game.FuBenCompleteGenerals, general->Name) > 0);
    // A face of the player's own goes before the animation, which would otherwise cover it.
    const bool isOwn = Holds(OwnFaces::Instance().Generals, general->Name);
    if (const auto row = general->RowIn(LuaDataManager::GeneralFaceAnim); !isOwn && row && !row->Wait.empty()) {
        go->GetOrAdd<AnimationComponent>().Play(row->Directory, row->Wait, true, false);
        return;
    }
    // An animation left from the general shown before would go on over the still face.
    if (auto* animation = go->Get<AnimationComponent>()) animation->Remove();
    const PicturePtr face = GetSprite(PresentFace(*general));
    if (face) face->Prefetch(); // a list shows many at once
    image->SetPicture(face ? face : Picture::Find("no-face"));
}

void Utility::SetGeneralHead(Ref<Image> image, const std::string& name) {
    const GeneralPtr general = name.empty() ? nullptr : DataManager::Instance().GetGeneralInfo(name);
    const PicturePtr head = general ? HeadOf(PresentFace(*general)) : nullptr;
    // Takes the null general too, so an unknown name still gets a head.
    image->SetPicture(head ? head : StrangersHead(general));
}

void Utility::SetGeneralItemsIcon(const std::string& name, Ref<Object> weapon, Ref<Object> horse, Ref<Object> thing) {
    const GeneralPtr general = DataManager::Instance().GetGeneralInfo(name);
    ShowItem(weapon, general ? general->Weapon : "");
    ShowItem(horse, general ? general->Horse : "");
    ShowItem(thing, general ? general->Thing : "");
}

PicturePtr Utility::GetFlagPicture(int number) {
    const auto row = LuaDataManager::ThingsFlags.Get(std::to_string(number));
    const auto frames = row ? AnimationComponent::PicturesOf(row->Directory, row->Wait) : std::vector<PicturePtr>();
    return frames.empty() ? nullptr : frames.front();
}

Color Utility::GetClothColor(const PicturePtr& flag) {
    // One point stands for the whole cloth: on a flag of 100 by 60 it is (20, 18). Alpha is made
    // 1, so RealmColors::OfLands can tell a missing picture by an alpha of 0.
    return flag ? flag->ColorAt({flag->Size().x * 0.2f, flag->Size().y * 0.3f}).WithAlpha(1) : Palette::Clear;
}
