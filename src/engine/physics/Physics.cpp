/*
 * Keeps a Box2D world and the scene in step, both ways. A PhysicsBody is added when enabled and
 * removed when disabled. In between, each part of a frame carries what the scene changed into
 * Box2D, lets it work, writes the places of drifting bodies back to their transforms and then
 * tells of new touches. Both sides meet in seen_: a transform that differs from it was moved by
 * somebody else. The scene counts in pixels, Box2D in metres.
 */
#include "engine/physics/Physics.h"

#include <box2d/box2d.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/content/ComponentType.h"
#include "engine/frame/Engine.h"
#include "engine/physics/PhysicsBody.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(PhysicsBody);

namespace {

// Box2D is at home with things of about a metre.
constexpr float PixelsPerMetre = 100;

b2Vec2 ToMetres(Vector2 pixels) {
    return {pixels.x / PixelsPerMetre, pixels.y / PixelsPerMetre};
}
Vector2 ToPixels(const b2Vec2& metres) {
    return {metres.x * PixelsPerMetre, metres.y * PixelsPerMetre};
}

}  // namespace

// Box2D tells of touches in the middle of its work, when nothing may be changed: they are kept until it is done.
class Physics::Touches final : public b2ContactListener {
public:
    struct Pair {
        Ref<PhysicsBody> a, b;
    };
    std::vector<Pair> begun;

    void BeginContact(b2Contact* contact) override {
        // The pointer is the one that Add stored in the user data, so a PhysicsBody must stay at
        // its address while it has a b2Body.
        const auto body = [](b2Fixture* fixture) {
            return reinterpret_cast<PhysicsBody*>(fixture->GetBody()->GetUserData().pointer);
        };
        begun.push_back({body(contact->GetFixtureA()), body(contact->GetFixtureB())});
    }
};

// The world keeps a bare pointer to the listener, so touches_ is declared before world_ and
// destroyed after it.
Physics::Physics() : touches_(std::make_unique<Touches>()), world_(std::make_unique<b2World>(b2Vec2(0, 0))) {
    world_->SetContactListener(touches_.get());
    world_->SetAllowSleeping(false);  // what sleeps doesn't notice what is put beside it
    Engine::Get().At(Phase::Physics, [this] { Run(); });
}
Physics::~Physics() = default;

Physics& Physics::Get() {
    return Engine::Part<Physics>();
}

void Physics::Run() {
    const double step = std::min(Clock::Get().Step(), 0.1);
    if (step <= 0 || bodies_.empty()) return;
    // A step of 0.05 gives 2.5, so 3 parts. The small subtraction keeps a quotient a hair above 5
    // from making 6 parts.
    const int parts = static_cast<int>(std::ceil(step / 0.02 - 1e-6));
    for (int part = 0; part < parts; ++part) {
        // What was moved by hand goes there in as many parts, so that it doesn't jump over anything in a long frame.
        for (PhysicsBody* body : bodies_) Follow(*body, 1.0f / static_cast<float>(parts - part));
        world_->Step(static_cast<float>(step / parts), 8, 3);
        for (PhysicsBody* body : bodies_) Show(*body);
        // Told when the loops over bodies_ have ended, so a listener may enable or disable bodies,
        // which changes that list.
        TellTouches();
    }
}

// Moves the body by `share` of the way left to its object. With 30 pixels to go in 3 parts the
// shares are 1/3, 1/2 and 1: seen_ advances to 10, 20 and 30, while ahead_ falls to 20, 10 and 0.
void Physics::Follow(PhysicsBody& body, float share) {
    const Vector2 place = body.GetTransform().Position().Flat();
    const PhysicsBody::Extent extent = body.ExtentNow();
    const bool isSameShape = extent.half == body.extent_.half && extent.middle == body.extent_.middle;
    if (!isSameShape) Shape(body);
    // A new shape goes on to SetTransform even without a move, as that makes Box2D renew the
    // bounds by which it finds touches.
    if (isSameShape && place == body.seen_ && extent.angle == body.extent_.angle) return;
    body.extent_ = extent;
    body.seen_ = Lerp(body.seen_, place, share);
    body.ahead_ = place - body.seen_;
    body.body_->SetTransform(ToMetres(body.seen_), extent.angle);
}

void Physics::Show(PhysicsBody& body) {
    if (!body.IsDrifting()) return;
    const Vector2 place = ToPixels(body.body_->GetPosition());
    if (place == body.seen_) return;
    Transform& transform = body.GetTransform();
    transform.SetPosition({place + body.ahead_, transform.Position().z});
    // Read back from the transform, not taken from `place`, so that the next Follow compares with
    // what the transform really returns and doesn't take rounding for a move by hand.
    body.seen_ = transform.Position().Flat() - body.ahead_;
}

void Physics::TellTouches() {
    const std::vector<Touches::Pair> begun = std::exchange(touches_->begun, {});
    const auto tell = [](const Ref<PhysicsBody>& self, const Ref<PhysicsBody>& other) {
        if (!self || !other) return;
        std::vector<Ref<ITouchListener>> listeners;  // they may change the object
        for (const auto& component : self->Object().Components())
            if (const auto listener = Ref<Component>(component.get()).As<ITouchListener>())
                listeners.push_back(listener);
        for (const Ref<ITouchListener>& listener : listeners)
            if (self && other && listener)
                Guard([&] { listener->OnTouchBegun(*self, *other); }, [&] { return self->Path(); });
    };
    for (const Touches::Pair& pair : begun) {
        tell(pair.a, pair.b);
        tell(pair.b, pair.a);
    }
}

void Physics::Add(PhysicsBody& body) {
    b2BodyDef definition;
    // Box2D makes no contact between two kinematic bodies, so at least one of a touching pair has
    // to drift.
    definition.type = body.IsDrifting() ? b2_dynamicBody : b2_kinematicBody;
    definition.fixedRotation = true;
    definition.linearDamping = std::max(body.damping_, 0.f);
    definition.userData.pointer = reinterpret_cast<std::uintptr_t>(&body);
    body.extent_ = body.ExtentNow();
    body.seen_ = body.GetTransform().Position().Flat();
    definition.position = ToMetres(body.seen_);
    definition.angle = body.extent_.angle;
    body.body_ = world_->CreateBody(&definition);
    Shape(body);
    bodies_.push_back(&body);
}

void Physics::Remove(PhysicsBody& body) {
    std::erase(bodies_, &body);
    world_->DestroyBody(std::exchange(body.body_, nullptr));
}

void Physics::Shape(PhysicsBody& body) {
    const PhysicsBody::Extent extent = body.ExtentNow();
    const b2Vec2 middle = ToMetres(extent.middle), half = ToMetres(extent.half);
    b2CircleShape circle;
    circle.m_p = middle;
    circle.m_radius = std::max(std::min(half.x, half.y), b2_linearSlop);
    b2PolygonShape box;
    box.SetAsBox(std::max(half.x, b2_linearSlop), std::max(half.y, b2_linearSlop), middle, 0);

    if (b2Fixture* fixture = body.body_->GetFixtureList()) {
        // Changed in place, a body that pulses goes on to touch what it touches.
        if (body.shape_ == BodyShape::Circle)
            *static_cast<b2CircleShape*>(fixture->GetShape()) = circle;
        else
            *static_cast<b2PolygonShape*>(fixture->GetShape()) = box;
    } else {
        b2FixtureDef definition;
        definition.shape = body.shape_ == BodyShape::Circle ? static_cast<b2Shape*>(&circle) : &box;
        definition.friction = 0;
        definition.restitution = body.bounce_;
        definition.isSensor = !body.isSolid_;
        body.body_->CreateFixture(&definition);
    }
    if (body.mass_ > 0) {
        // The fixture has no density, so the mass is given here, centred on the shape. Box2D
        // ignores it while the body is kinematic.
        const b2MassData mass{body.mass_, middle, 0};
        body.body_->SetMassData(&mass);
    }
}

void PhysicsBody::OnEnabled() {
    Physics::Get().Add(*this);
}
void PhysicsBody::OnDisabled() {
    Physics::Get().Remove(*this);
}

PhysicsBody::Extent PhysicsBody::ExtentNow() const {
    const Transform& transform = GetTransform();
    const RectTransform* rect = transform.AsRect();
    const Vector3 scale = transform.WorldScale();
    const Box box = rect ? rect->LocalBox() : Box();
    const Vector2 size = bodySize_.x > 0 || bodySize_.y > 0 ? bodySize_ : box.size;
    // A negative scale moves the middle to the other side, but the size must stay positive: 40 by
    // 20 at scale (-2, 1) gives halves of 40 and 10.
    return {box.Center() * scale.Flat(), Vector2{std::abs(size.x * scale.x), std::abs(size.y * scale.y)} * 0.5f,
            transform.Rotation() * std::numbers::pi_v<float> / 180};
}

void PhysicsBody::SetShape(BodyShape shape, Vector2 size) {
    shape_ = shape;
    bodySize_ = size;
    if (!body_) return;
    // Shape overwrites a fixture only with one of the same kind, so the old one has to go first.
    // What the body still touches is then told again.
    if (b2Fixture* old = body_->GetFixtureList()) body_->DestroyFixture(old);
    Physics::Get().Shape(*this);
}

Vector2 PhysicsBody::Velocity() const {
    return body_ ? ToPixels(body_->GetLinearVelocity()) : Vector2{};
}

void PhysicsBody::SetVelocity(Vector2 velocity) {
    if (body_ && IsDrifting()) body_->SetLinearVelocity(ToMetres(velocity));
}

void PhysicsBody::Push(Vector2 impulse) {
    if (IsDrifting()) SetVelocity(Velocity() + impulse / mass_);
}

void PhysicsBody::SetFrozen(bool isFrozen) {
    if (isFrozen_ == isFrozen) return;
    isFrozen_ = isFrozen;
    if (!body_) return;
    // The type is set before Shape is called, because Box2D takes a mass only for a dynamic body.
    body_->SetType(IsDrifting() ? b2_dynamicBody : b2_kinematicBody);
    body_->SetLinearVelocity({0, 0});
    Physics::Get().Shape(*this);  // Box2D forgets the mass
}

// Works from the transform alone, so also while disabled. A turned box gets the upright box around
// it: halves of 40 and 10 at 90 degrees become 10 and 40.
Box PhysicsBody::Bounds() const {
    const Extent extent = ExtentNow();
    const float cosine = std::abs(std::cos(extent.angle)), sine = std::abs(std::sin(extent.angle));
    const bool isCircle = shape_ == BodyShape::Circle;
    const float radius = std::min(extent.half.x, extent.half.y);
    const Vector2 half = isCircle ? Vector2{radius, radius}
                                  : Vector2{extent.half.x * cosine + extent.half.y * sine,
                                            extent.half.x * sine + extent.half.y * cosine};
    const float turn = extent.angle;
    const Vector2 middle{extent.middle.x * std::cos(turn) - extent.middle.y * std::sin(turn),
                         extent.middle.x * std::sin(turn) + extent.middle.y * std::cos(turn)};
    return {GetTransform().Position().Flat() + middle - half, half * 2};
}

}  // namespace hearth
