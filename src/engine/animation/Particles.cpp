#include "engine/animation/Particles.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Node.h"

namespace {
constexpr std::size_t MostParticles = 10'000; // 16-bit indices name four corners of each

std::size_t MostAllowed(const ParticleSystem::Settings& settings)
{
    return std::min(static_cast<std::size_t>(std::max(settings.maxCount, 0)), MostParticles);
}

float Pick(const Spread& spread)
{
    return spread.from == spread.to ? spread.from : Random::Range(spread.from, spread.to);
}

Vec2 Towards(float degrees)
{
    return { std::cos(degrees * DegreesToRadians), std::sin(degrees * DegreesToRadians) };
}

float FactorAt(const Curve& curve, float share)
{
    return curve.keys.empty() ? 1 : curve.At(share);
}

Vec2 PickStart(const ParticleSystem::Settings& settings)
{
    const Vec2 inBox { Random::Range(-0.5f, 0.5f) * settings.box.x,
        Random::Range(-0.5f, 0.5f) * settings.box.y };
    if (settings.radius <= 0)
        return inBox;
    // By the root, so that the middle is not more crowded than the rim.
    return inBox
        + Towards(Random::Range(0.f, 360.f)) * (settings.radius * std::sqrt(Random::Range(0.f, 1.f)));
}
}

void ParticleSystem::OnEnable()
{
    if (playsOnEnable)
        Start();
}

void ParticleSystem::OnDisable()
{
    Clear();
}

void ParticleSystem::Play()
{
    for (ParticleSystem* system : GetNode().GetAllInChildren<ParticleSystem>())
        system->Start();
}

void ParticleSystem::Start()
{
    if (isEmitting)
        return;
    isEmitting = true;
    hasBurst = false;
    waiting = 0;
    roundTime = -settings.startDelay;
    particles.reserve(MostAllowed(settings));
}

void ParticleSystem::StopEmitting()
{
    isEmitting = false;
}

void ParticleSystem::Clear()
{
    isEmitting = false;
    particles.clear();
}

bool ParticleSystem::IsPlaying() const
{
    return isEmitting || !particles.empty();
}

void ParticleSystem::OnUpdate()
{
    if (!IsPlaying())
        return;
    const float seconds = Clock::DeltaTime();
    Move(seconds);
    if (isEmitting)
        Emit(seconds);
}

void ParticleSystem::Emit(float seconds)
{
    roundTime += seconds;
    if (roundTime < 0)
        return;
    if (!std::exchange(hasBurst, true))
        for (int i = 0; i < settings.burst; ++i)
            Add();
    for (waiting += settings.rate * seconds; waiting >= 1; --waiting)
        Add();
    if (roundTime < settings.duration)
        return;
    isEmitting = settings.loops;
    roundTime = 0;
    hasBurst = false;
}

void ParticleSystem::Add()
{
    if (particles.size() >= MostAllowed(settings))
        return;
    const float degrees = settings.angle + Random::Range(-0.5f, 0.5f) * settings.arc;
    Particle particle {
        .position = PickStart(settings),
        .velocity = Towards(degrees) * Pick(settings.speed),
        .age = 0,
        .lifetime = std::max(Pick(settings.lifetime), 0.001f),
        .size = Pick(settings.size),
        .rotation = Pick(settings.rotation),
        .spin = Pick(settings.spin),
    };
    if (!settings.colors.empty())
        particle.color = settings.colors[static_cast<std::size_t>(
            Random::Range(0, static_cast<int>(settings.colors.size())))];
    if (settings.inWorld) {
        const Affine& toWorld = GetNode().ToWorld();
        particle.velocity = toWorld(particle.velocity) - toWorld({});
        particle.position = toWorld(particle.position);
        particle.size *= Vec2 { toWorld.a, toWorld.b }.Length();
    }
    particles.push_back(particle);
}

void ParticleSystem::Move(float seconds)
{
    std::erase_if(
        particles, [seconds](Particle& particle) { return (particle.age += seconds) >= particle.lifetime; });
    const float kept = std::max(0.f, 1 - settings.drag * seconds);
    for (Particle& particle : particles) {
        particle.velocity = particle.velocity * kept;
        particle.velocity.y -= settings.gravity * seconds;
        particle.position += particle.velocity * seconds;
        particle.rotation += particle.spin * seconds;
    }
}

float ParticleSystem::SizeOf(const Particle& particle) const
{
    return particle.size * FactorAt(settings.sizeOverLife, particle.age / particle.lifetime);
}

Rect ParticleSystem::Bounds() const
{
    if (particles.empty())
        return {};
    Vec2 min = particles.front().position, max = min;
    float largest = 0;
    for (const Particle& particle : particles) {
        min = { std::min(min.x, particle.position.x), std::min(min.y, particle.position.y) };
        max = { std::max(max.x, particle.position.x), std::max(max.y, particle.position.y) };
        largest = std::max(largest, particle.size);
    }
    // Turned by any angle, and some room for curves that make them grow.
    const Vec2 margin { largest, largest };
    const Rect covered = Rect::Between(min - margin, max + margin);
    return settings.inWorld ? GetNode().ToWorld().Inverse().Around(covered) : covered;
}

void ParticleSystem::Draw(Painter& painter, const Look& shown)
{
    vertices.clear();
    indices.clear();
    // The picture around its middle, its longer side being 1.
    Rect picture { -0.5f, -0.5f, 1, 1 }, uv { 0, 0, 1, 1 };
    Texture* texture = &Texture::White();
    if (sprite) {
        const Sprite::Shape& shape = sprite->GetShape();
        const float side = std::max({ shape.size.x, shape.size.y, 1.f });
        picture = Rect::Between(
            (shape.trimmed.Min() - shape.size / 2) / side, (shape.trimmed.Max() - shape.size / 2) / side);
        uv = shape.uv;
        texture = sprite->GetTexture();
    }
    for (const Particle& particle : particles)
        AddQuad(particle, picture, uv);
    if (settings.inWorld)
        painter.SetSpace({});
    if (texture)
        painter.Mesh(*texture, vertices, indices, shown);
}

void ParticleSystem::AddQuad(const Particle& particle, const Rect& picture, const Rect& uv)
{
    const float size = SizeOf(particle);
    const Vec2 side = Towards(particle.rotation) * size;
    const Affine place { side.x, side.y, -side.y, side.x, particle.position.x, particle.position.y };
    Color color = particle.color;
    color.a *= FactorAt(settings.alphaOverLife, particle.age / particle.lifetime);

    const auto first = static_cast<std::uint16_t>(vertices.size());
    const Vec2 min = picture.Min(), max = picture.Max(), uvMin = uv.Min(), uvMax = uv.Max();
    vertices.push_back({ place(min), uvMin, color });
    vertices.push_back({ place({ max.x, min.y }), { uvMax.x, uvMin.y }, color });
    vertices.push_back({ place(max), uvMax, color });
    vertices.push_back({ place({ min.x, max.y }), { uvMin.x, uvMax.y }, color });
    for (int corner : { 0, 1, 2, 0, 2, 3 })
        indices.push_back(static_cast<std::uint16_t>(first + corner));
}

void ParticleSystem::Describe(Fields& field)
{
    Drawable::Describe(field);
    field("sprite", sprite);
    field("settings", settings);
    field("playsOnEnable", playsOnEnable);
}
