/*
 * Particles are moved on once a frame and drawn as one quad each. An enabled ParticleSystem enters
 * itself into the list of ParticleSystems, whose Run counts what flies and then calls Simulate on
 * each system. Simulate ages the old particles, lets new ones be born while it plays, and last
 * notes where the object stands, for the next step. All systems share the count, the budget, the
 * density and the random numbers kept in ParticleSystems.
 */
#include "engine/draw/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/content/ComponentType.h"
#include "engine/frame/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ParticleSystem);

namespace {

constexpr float Radians = std::numbers::pi_v<float> / 180;

Vector2 Direction(float degrees) {
    return {std::cos(degrees * Radians), std::sin(degrees * Radians)};
}

// How much larger things come out of it; both sides are mostly the same.
float ScaleOf(const Matrix& matrix) {
    // The root of how much an area grows: scales of 2 and 8 give a determinant of 16, and so 4. A
    // mirrored matrix has a negative one, hence the abs.
    return std::sqrt(std::abs(matrix.a * matrix.d - matrix.b * matrix.c));
}

template <class Call>
void ForAll(SceneObject& object, bool withThoseBelow, ParticleSystem& first, Call&& call) {
    call(first);
    if (!withThoseBelow) return;
    for (const Ref<ParticleSystem>& system : object.GetAllBelow<ParticleSystem>(true))
        if (system.Get() != &first) call(*system);
}

}  // namespace

void ParticleSystem::Play(bool withThoseBelow) {
    ForAll(Object(), withThoseBelow, *this, [](ParticleSystem& system) {
        if (system.isPlaying_) return;
        system.isPlaying_ = true;
        system.time_ = system.unborn_ = 0;
        // Without this the first births would be strewn between here and wherever place_ was left.
        system.place_ = system.GetTransform().WorldMatrix();
    });
}

void ParticleSystem::Stop(bool withThoseBelow) {
    ForAll(Object(), withThoseBelow, *this, [](ParticleSystem& system) { system.isPlaying_ = false; });
}

void ParticleSystem::Clear(bool withThoseBelow) {
    ForAll(Object(), withThoseBelow, *this, [](ParticleSystem& system) { system.particles_.clear(); });
}

void ParticleSystem::OnEnabled() {
    ParticleSystems::Get().playing_.push_back(this);
    if (playsAtOnce_) Play(false);
}

void ParticleSystem::OnDisabled() {
    // The list holds bare pointers, so a system that is switched off has to leave it.
    std::erase(ParticleSystems::Get().playing_, this);
    Stop(false);
    Clear(false);
}

void ParticleSystem::Simulate(float seconds) {
    const double from = time_;
    time_ += seconds;
    // Before Emit, because newborn particles already get their age and their way within this step;
    // moved afterwards they would go through it twice.
    Move(seconds);
    if (isPlaying_) Emit(from - delay_, seconds);
    place_ = GetTransform().WorldMatrix();
}

void ParticleSystem::Move(float seconds) {
    const Vector2 pull = gravity_ * (staysInWorld_ ? ScaleOf(place_) : 1) * seconds;
    // Divides instead of subtracting, so that a long step slows a particle but never turns it
    // round: a drag of 2 over 1 second keeps a third, where 1 - 2 would give -1.
    const float kept = 1 / (1 + drag_ * seconds);
    std::erase_if(particles_, [&](Particle& particle) {
        particle.age += seconds;
        particle.velocity = (particle.velocity + pull) * kept;
        particle.position += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
        return particle.age >= particle.lifetime;
    });
}

// What is born in the `seconds` after `from`, counted from the end of the delay.
void ParticleSystem::Emit(double from, float seconds) {
    const double to = from + seconds;
    if (to < 0) return;
    // Never 0, because the rounds below are found by dividing by this length and advance by it.
    const double length = std::max(duration_, 0.01f);
    const float density = ParticleSystems::Get().density_;
    const int burst = static_cast<int>(std::ceil(static_cast<float>(burst_) * density));
    const double end = loops_ ? to : std::min(to, length);
    // A burst at the beginning of each round that falls into this time.
    for (double round = std::ceil(std::max(from, 0.0) / length) * length; round < to && (loops_ || round == 0);
         round += length) {
        const auto ago = static_cast<float>(to - round);
        // With rounds of 2 seconds and a step from 3.9 to 4.1, round 4 began 0.1 seconds ago, a
        // share of 0.5. The check drops a round that inexact numbers put just before `from`.
        if (round >= from) Emit(burst, ago, ago / seconds);
    }
    if (const float born = static_cast<float>(end - std::max(from, 0.0)) * rate_ * density; born > 0) {
        unborn_ += born;
        const int count = static_cast<int>(unborn_);
        unborn_ -= static_cast<float>(count);
        for (int i = count - 1; i >= 0; --i) {
            // unborn_ carries the fraction of a particle over to the next step. With 0.4 left over
            // and 2 born there are 2.4: two come out, at shares 0.7 and 0.2, evenly spaced also
            // across steps, and 0.4 stays.
            const float share = (static_cast<float>(i) + unborn_) / born;
            Emit(1, share * seconds, share);
        }
    }
    if (!loops_ && to >= length) isPlaying_ = false;
}

// `share` of the way from where the object stands now back to where it stood.
void ParticleSystem::Emit(int count, float secondsAgo, float share) {
    ParticleSystems& all = ParticleSystems::Get();
    const auto chance = [&all](Range range) { return range.At(std::uniform_real_distribution<float>()(all.chance_)); };
    Matrix place;
    if (staysInWorld_) {
        place = GetTransform().WorldMatrix();
        // Only the place is blended; turn and size are those of now.
        place.x += (place_.x - place.x) * share;
        place.y += (place_.y - place.y) * share;
    }
    const float scale = staysInWorld_ ? ScaleOf(place) : 1;
    for (int i = 0; i < count && all.count_ < all.budget_; ++i) {
        ++all.count_;
        // Those of one burst share the directions between them, so that none of them clot on one side.
        const float turn = (static_cast<float>(i) + chance({0, 1})) / static_cast<float>(count);
        Vector2 from;
        if (shape_ == ParticleShape::Rectangle) from = {chance({-0.5f, 0.5f}), chance({-0.5f, 0.5f})};
        // The root spreads them evenly over the area: without it half of them would crowd into the
        // inner quarter. Shapes are 1 wide here and get their size from area_ below.
        if (shape_ == ParticleShape::Ellipse) from = Direction(chance({0, 360})) * (std::sqrt(chance({0, 1})) * 0.5f);
        float direction = direction_ + (turn - 0.5f) * spread_;
        if (shape_ == ParticleShape::Rim) {  // outwards from there, or inwards with a negative speed
            direction = turn * 360;
            from = Direction(direction) * 0.5f;
        }

        Particle particle;
        particle.lifetime = std::max(chance(lifetime_), 0.01f);
        particle.width = chance(width_) * scale;
        particle.angle = chance(angle_);
        particle.spin = chance(spin_);
        if (!colors_.empty())
            particle.color = colors_[std::uniform_int_distribution<std::size_t>(0, colors_.size() - 1)(all.chance_)];
        const Vector2 flight = Direction(direction) * chance(speed_);
        particle.velocity = {place.a * flight.x + place.c * flight.y, place.b * flight.x + place.d * flight.y};
        // Kept below the lifetime, so that a particle that lives shorter than the step is still
        // there to be drawn; the next Move removes it.
        particle.age = std::min(secondsAgo, particle.lifetime * 0.99f);
        particle.position = place.Apply(from * area_) + particle.velocity * particle.age;
        particles_.push_back(particle);
    }
}

void ParticleSystem::Draw(Painter& painter, const DrawPlace& place) {
    if (particles_.empty()) return;
    const Matrix toPixels = staysInWorld_ ? place.sceneToPixels : place.toPixels;
    Vector2 picture{1, 1};
    TextureRegion region;
    if (sprite_) {
        // Width 1 and the height in proportion: a sprite of 40 by 20 gives 1 by 0.5. One texture,
        // fine enough for the widest particle at birth, serves them all.
        picture = sprite_->Size() / sprite_->Size().x;
        region = sprite_->Texture(place.fineness * std::max(width_.from, width_.to) / sprite_->Size().x);
    }
    const auto over = [](const Curve& curve, float life) { return curve.points.empty() ? 1 : curve.At(life); };
    for (const Particle& particle : particles_) {
        const float life = particle.age / particle.lifetime;
        Color color = particle.color * Lerp(White, colorAtEnd_, life) * place.tint;
        color.a *= over(alphaOverLife_, life);
        const float width = particle.width * over(widthOverLife_, life);
        if (color.a <= 0 || width <= 0) continue;
        float angle = particle.angle;
        if (facesFlight_) angle += std::atan2(particle.velocity.y, particle.velocity.x) / Radians;
        const Vector2 right = Direction(angle) * width;
        // The columns are the turned width and the same a quarter turn further, so the picture is
        // turned and scaled in one go around its middle.
        const Matrix own{right.x, right.y, -right.y, right.x, particle.position.x, particle.position.y};
        painter.Quad(region, toPixels * own, {picture * -0.5f, picture}, color,
                     isAdditive_ ? Blend::Additive : Blend::Normal);
    }
}

ParticleSystems::ParticleSystems() : chance_(static_cast<unsigned>(Random::Get().NextSeed())) {
    Engine::Get().At(Phase::Animation, [this] { Run(); });
}

ParticleSystems& ParticleSystems::Get() {
    return Engine::Part<ParticleSystems>();
}

void ParticleSystems::Run() {
    // Counted anew each frame and from then on only raised by Emit: particles that die in this
    // step make room in the budget in the next frame.
    count_ = 0;
    for (const ParticleSystem* system : playing_) count_ += static_cast<int>(system->Particles().size());
    const float step = static_cast<float>(Clock::Get().Step());
    if (step <= 0) return;
    for (ParticleSystem* system : playing_) system->Simulate(step);
}

}  // namespace hearth
