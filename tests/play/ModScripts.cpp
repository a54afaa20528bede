#include "core/Folders.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/PackWriter.h"
#include "core/script/Bind.h"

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

} // namespace

// play.install_mod("Name", {["Config/Extend/God"] = "白起"}) and play.cut_mod("Name")
SCRIPT_MORE(play) {
    script.Add("install_mod", InstallMod);
    script.Add("cut_mod", CutModInHalf);
}
