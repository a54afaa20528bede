/*
 * Reads the player's templates and adds or drops one of them. The file is read only when the
 * caller's table is empty, and exceptions become a refusal that gives the reason and the file's
 * path, which is logged as well. A change is made on a copy and saved before the caller's table is
 * replaced.
 */
#include "editors/record/rules/GeneralTemplates.h"

#include "core/FileTools.h"
#include "world/GeneralInfo.h"

namespace {

Outcome Failed(const std::string& what, const std::exception& error) {
    const std::string text = what + Utility::Reason(error) + "\n" + RecordController::TemplatePath();
    Log::Warning(text);
    return Outcome::Refused(text);
}

Outcome Read(RecordController::Templates& templates) try {
    // A file without templates leaves the table empty, so the next call reads it again.
    if (templates.empty()) templates = RecordController::LoadGeneralDataTemplate();
    return {};
} catch (const std::exception& error) {
    return Failed("武将模板无法读取，删除这个文件即可重新开始：", error);
}

} // namespace

Outcome GeneralTemplates::Load(RecordController::Templates& templates) {
    if (Outcome read = Read(templates); !read) return read;
    return templates.empty() ? Outcome::Refused("没有模板数据!") : Outcome{};
}

Outcome GeneralTemplates::Toggle(RecordController::Templates& templates, const GeneralPtr& general) try {
    if (Outcome read = Read(templates); !read) return read;
    RecordController::Templates changed = templates;
    // Add reports false for a name that is already there, and the same call then removes it.
    const bool isNew = changed.Add(general->Name, general);
    if (!isNew) changed.Remove(general->Name);
    RecordController::SaveGeneralDataTemplate(changed);
    templates = RecordController::LoadGeneralDataTemplate(); // a copy of him, without his place
    const std::string& name = general->Name;
    return {true, isNew ? "保存成功\n「" + name + "」成了武将模板，新建势力或武将时可以「按模板创建」。"
                        : "删除成功\n「" + name + "」不再是武将模板。"};
} catch (const std::exception& error) {
    return Failed("武将模板无法写入：", error);
}
