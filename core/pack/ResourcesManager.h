#pragma once
#include "core/OrderedMap.h"
#include "core/Singleton.h"
#include "engine/Describe.h"
#include "engine/Object.h"
#include "engine/Shared.h"

#include <optional>

class Picture;
using PicturePtr = Shared<const Picture>;

// The door to texts, pictures and views by name, without an ending: the open MOD's pack first, then what is built in.
// What is missing is none. Main thread only; workers use Resources.
class ResourcesManager : public Singleton<ResourcesManager> {
public:
    // Of the script archive, the local version file, and loose pictures.
    static std::string AssetBundleDir();
    static std::string AssetBundleExtension();
    // From the user data's root on: "MOD/name/"; empty without a MOD.
    static std::string ModDir();

    bool IsResourcesExist(const std::string& path) const;
    // A damaged entry is logged, and throws.
    std::optional<std::string> LoadText(const std::string& path) const;
    PicturePtr LoadPicture(const std::string& path) const;
    Ref<Object> LoadUIView(const std::string& name, Ref<Object> parent) const;

    // Loose files of the MOD, else imported ones below AssetBundleDir: ".SHP", ".png", or an archive that holds a
    // picture of that name. A damaged file is logged, and gives none.
    PicturePtr LoadFromBundle(const std::string& path);
    // `path` is a whole one, without ".SHP" or ".png". Only what Folders::MayShow.
    PicturePtr GetPicture(const std::string& path);

    // A frame later, when the old screen has gone: what is shown then lives on, and what the new one has prefetched.
    void UnloadUnusedAssets();

private:
    PicturePtr Remembered(const std::string& path, PicturePtr (*read)(const std::string&));

    OrderedMap<std::string, PicturePtr> m_dicSprite; // by file
};
DESCRIBE(ResourcesManager, IsResourcesExist, LoadText, LoadPicture, LoadUIView, LoadFromBundle, GetPicture,
         UnloadUnusedAssets)
