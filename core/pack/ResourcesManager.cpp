/*
 * Hands out texts, pictures and views by name. Texts go to Resources, and LoadPicture and
 * LoadUIView ask Picture and Template. Loose files take another way: LoadFromBundle tries paths
 * through Remembered, which reads a file with one of the two functions above it and keeps the
 * picture in m_dicSprite until UnloadUnusedAssets.
 */
#include "core/pack/ResourcesManager.h"

#include "core/Folders.h"
#include "core/TimerManager.h"
#include "core/pack/AssetArchive.h"
#include "core/pack/ShpReader.h"
#include "engine/Job.h"
#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/draw/Picture.h"
#include "engine/view/Template.h"

namespace {

Job DropPicturesAFrameLater() {
    // Taken before the wait, so that it marks the moment of the call and not the frame after it.
    const long step = Time::StepCount();
    co_await NextFrame();
    Picture::DropUnused(step);
}

PicturePtr ReadLoosePicture(const std::string& path) {
    // An SHP hides a PNG of the same name.
    if (const auto file = Files::Read(Files::InAnyCase(path + ".SHP"))) {
        const ShpReader shp(*file);
        return Picture::FromBitmap(shp.Pixels, shp.GetPrivot());
    }
    const auto png = Files::Read(Files::InAnyCase(path + ".png"));
    return png ? Picture::FromFile(*png) : nullptr;
}

PicturePtr ReadArchivedPicture(const std::string& path) {
    const auto file = Files::Read(path);
    if (!file) return nullptr;
    const auto entry = AssetArchive::FromBytes(*file).PictureFor(path.substr(0, path.rfind('.')));
    return entry ? Picture::FromEntry(*entry) : nullptr;
}

} // namespace

std::string ResourcesManager::AssetBundleDir() {
    return Folders::Data();
}

std::string ResourcesManager::AssetBundleExtension() {
    return std::string(AssetArchive::Extension);
}

std::string ResourcesManager::ModDir() {
    // Relies on Mod() beginning with Data(): "/u/MOD/name/" less "/u/" is "MOD/name/".
    return Folders::Mod().substr(Folders::Data().size());
}

bool ResourcesManager::IsResourcesExist(const std::string& path) const {
    return Resources::For(path)->Has(path);
}

std::optional<std::string> ResourcesManager::LoadText(const std::string& path) const {
    try {
        return Resources::For(path)->ReadText(path);
    } catch (const std::exception& error) {
        Log::Error(std::string("LoadFromPak: ") + error.what() + ", path: " + path + ", type: text");
        throw;
    }
}

PicturePtr ResourcesManager::LoadPicture(const std::string& path) const {
    return Picture::Find(path);
}

Ref<Object> ResourcesManager::LoadUIView(const std::string& name, Ref<Object> parent) const {
    return Template::Exists(name) ? Template::Build(name, parent) : nullptr;
}

PicturePtr ResourcesManager::LoadFromBundle(const std::string& path) {
    const std::string places[] = {AssetBundleDir() + ModDir() + path, AssetBundleDir() + path};
    // Loose files in both places come before archives in either, so an imported loose picture wins
    // over an archive of the MOD.
    for (const std::string& place : places)
        if (PicturePtr picture = GetPicture(place)) return picture;
    for (const std::string& place : places)
        if (PicturePtr picture = Remembered(place + AssetBundleExtension(), ReadArchivedPicture)) return picture;
    return nullptr;
}

PicturePtr ResourcesManager::GetPicture(const std::string& path) {
    return Remembered(path, ReadLoosePicture);
}

PicturePtr ResourcesManager::Remembered(const std::string& path, PicturePtr (*read)(const std::string&)) {
    // Asked before the memory is, so a picture kept from earlier is not shown either once its path
    // may not be.
    if (!Folders::MayShow(path)) return nullptr;
    PicturePtr picture = m_dicSprite.ValueOr(path);
    if (!picture) Guarded(path, [&] { picture = read(path); });
    // A failure is not remembered, and the next call looks on the disk again.
    if (picture) m_dicSprite.Set(path, picture);
    return picture;
}

void ResourcesManager::UnloadUnusedAssets() {
    // The references held here must go before the job looks for pictures that nobody uses.
    m_dicSprite.Clear();
    StartJob(TimerManager::Instance(), DropPicturesAFrameLater());
}
