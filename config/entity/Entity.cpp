/*
 * Gives a moving, animated thing its life cycle: set up, updated each frame, hidden or destroyed.
 * Each frame the state manager decides first and the movement component walks afterwards.
 * Initialize must come before Update, ChangeState and SetPosition, which use what it makes without
 * asking.
 */
#include "config/entity/Entity.h"

#include "engine/Strings.h"

std::string StateBase::Name() const {
    // The dynamic type is asked, so each derived state gets its own name; for a qualified one, the
    // part behind the last colon. Do not ask in a constructor: the type there is not yet the final
    // one, and the answer is kept.
    if (m_name.empty()) m_name = Split(ClassName(typeid(*this)), ':').back();
    return m_name;
}

void Entity::Initialize() {
    // The object comes first because AddRoleComponents adds the components to it.
    CreateEntityObject();
    InitStatesManager();
    AddRoleComponents();
}

void Entity::InitStatesManager() {
    StateManager = std::make_shared<FSMBase>(this);
}

void Entity::AddRoleComponents() {
    AnimationComponent = EntityObject->AddComponent<::AnimationComponent>();
    MovmentComponent = EntityObject->AddComponent<::MovmentComponent>();
    Sprite = EntityObject->GetOrAdd<SpriteRenderer>();
}

void Entity::UnInitialize() {
    AnimationComponent = {};
    MovmentComponent = {};
    Sprite = {};
}

void Entity::Destroy() {
    if (EntityObject) UnInitialize();
    // Tested again because UnInitialize is virtual and an override may already have let go of the
    // object.
    if (EntityObject) EntityObject->Destroy();
    EntityObject = {};
}

void Entity::Show(bool isVisible) {
    m_isShow = isVisible;
    if (EntityObject) EntityObject->SetActive(isVisible);
}

void Entity::Update() {
    if (!m_isShow) return;
    const Ref<Entity> self = this; // its state may end it, and its owner then free it
    StateManager->Update();
    // `self` is tested first: if the state has ended this entity, its members must not be touched.
    if (self && MovmentComponent) MovmentComponent->Move();
}

void Entity::ChangeState(const std::string& stateName) {
    if (const auto states = StateManager; states->ContainsState(stateName)) // kept: a hook may free this entity
        states->ChangeState(stateName);
    else
        Log::Error("ChangeState: stateName:" + stateName);
}

void Entity::SetPosition(Vec3 position) {
    MovmentComponent->SetPosition(position);
}
