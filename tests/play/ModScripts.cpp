#include "core/Folders.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/PackWriter.h"
#include "core/script/Bind.h"
#include "tests/rules/core/pack/Samples.h"

namespace {

// What a MOD does not bring, the built-in one supplies.
void InstallMod(const std::string& name, const std::map<std::string, std::string>& texts) {
    PackWriter writer;
    for (const auto& [path, text] : texts) writer.AddText(path, text);
    writer.Save(Dm02ToModHandler::PakPath(Folders::Mod(name)), 1);
}

void CutModInHalf(const std::string& name) {
    const std::string path = Dm02ToModHandler::PakPath(Folders::Mod(name));
    const Bytes whole = Files::Read(path).value();
    Files::Replace(path, whole.substr(0, whole.size() / 2));
}

// Of a built-in entry, into the open MOD.
void StageCopy(const std::string& builtIn, const std::string& key) {
    Dm02ToModHandler::AddOrChangeFile(key, Resources::BuiltIn()->ReadBytes(builtIn).value());
}

void FillDisk(bool isFull) {
    static std::optional<FullDisk> disk;
    disk.reset();
    if (isFull) disk.emplace(100);
}

// From now on the game is killed, in the middle of a write, as soon as a file grows beyond that.
void DieWriting(int bytes) {
    const rlimit limit{rlim_t(bytes), rlim_t(bytes)};
    setrlimit(RLIMIT_FSIZE, &limit);
    std::signal(SIGXFSZ, [](int) { std::raise(SIGKILL); });
}

} // namespace

// play.install_mod("Name", {["Config/Extend/God"] = "白起"}), play.cut_mod("Name"),
// play.stage_copy("Shape/Face/li-mu", "Shape/CG/li-mu"), play.fill_disk(true) and play.die_writing(bytes)
SCRIPT_MORE(play) {
    script.Add("install_mod", InstallMod);
    script.Add("cut_mod", CutModInHalf);
    script.Add("stage_copy", StageCopy);
    script.Add("fill_disk", FillDisk);
    script.Add("die_writing", DieWriting);
}
