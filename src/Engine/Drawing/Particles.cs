using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A particle effect: many small sprites that fly, turn and fade, such as sparks, confetti or dust. It starts when it is enabled.</summary>
public class Particles : Graphic, IAnimated
{
    const int kMaxParticles = 2000;

    /// <summary>Width in drawing units above which the extent counts as unknown. No map is that wide.</summary>
    const float kMaxExtent = 1e6f;

    /// <summary>Share of its size by which the extent grows on each side, in each frame until it is measured again.</summary>
    const float kExtentGrowth = .2f;

    struct Particle
    {
        internal Vector2 Position, Velocity; // relative to the node, or with Trail in coordinates of the world or the canvas
        internal float Age, Life, Size, Angle, Spin;
        internal Color Color;
    }

    // Grows when needed: most effects of a match have a single particle, or never play at all.
    Particle[] mParticles = [];
    int mCount;
    float mElapsed, mParticlesDue;
    bool mEmits;
    Vector2? mSpeed;
    SKRect mExtent;

    public Particles() => Touchable = false;

    public Sprite? Sprite { get; set; }

    /// <summary>Number of particles that appear at once at the start.</summary>
    public int Burst { get; set; }

    /// <summary>Number of particles that appear per second.</summary>
    public float Rate { get; set; }

    /// <summary>Seconds during which new particles appear; 0 if they appear until the effect is stopped.</summary>
    public float Time { get; set; }

    /// <summary>Direction in which particles fly, in degrees: 0 is right, 90 up.</summary>
    public float Direction { get; set; } = 90;

    /// <summary>Width of the range of directions around <see cref="Direction"/>, in degrees.</summary>
    public float Spread { get; set; } = 360;

    /// <summary>Shortest and longest life of a particle, in seconds.</summary>
    public Vector2 Life { get; set; } = new(.5f, 1);

    /// <summary>Lowest and highest speed, in units of the world or the canvas per second.</summary>
    public Vector2 Speed { get => mSpeed ?? (InInterface ? new(200, 400) : new(2, 4)); set => mSpeed = value; }

    /// <summary>Smallest and largest size, as factors of the sprite's own size.</summary>
    public Vector2 Size { get; set; } = Vector2.One;

    /// <summary>Lowest and highest speed of rotation, in degrees per second.</summary>
    public Vector2 Spin { get; set; }

    /// <summary>Acceleration to the right and up, in units per second squared. With a negative y the particles fall.</summary>
    public Vector2 Gravity { get; set; }

    /// <summary>Width and height of the area in which particles appear.</summary>
    public Vector2 Area { get; set; }

    /// <summary>Factor for the size over a particle's life.</summary>
    public Curve? Sizes { get; set; }

    /// <summary>Factor for the colour over a particle's life.</summary>
    public Gradient? Colors { get; set; }

    /// <summary>True if particles keep their place in the world when their node moves.</summary>
    public bool Trail { get; set; }

    /// <summary>True while there are particles, or more will appear.</summary>
    public bool IsPlaying => mCount > 0 || mEmits;

    /// <summary>True while new particles appear.</summary>
    internal bool IsEmitting => mEmits;

    /// <summary>Starts the effect, and all effects below its node.</summary>
    public void Play() => Play(Node);

    /// <summary>Stops creating particles, in this effect and in all effects below its node. Existing particles fly on.</summary>
    public void Stop()
    {
        foreach (var particles in Node.GetAllBelow<Particles>(includeInactive: true)) particles.mEmits = false;
    }

    internal override bool DrawsInRect => false;
    internal override SKRect Extent => mExtent;

    internal override void SwitchedOn() => Start();
    internal override void SwitchedOff()
    {
        mEmits = false;
        mCount = 0;
    }

    void IAnimated.Advance(float gameSeconds)
    {
        if (!IsPlaying) return;
        Move(gameSeconds);
        if (!mEmits) return;
        float emittingSeconds = Time > 0 ? Math.Min(gameSeconds, Time - mElapsed) : gameSeconds;
        mElapsed += gameSeconds;
        mParticlesDue += Rate * Math.Max(0, emittingSeconds);
        while (mParticlesDue >= 1)
        {
            Add();
            mParticlesDue--;
        }
        // Without a duration, only an effect without a rate ends by itself: it is just its burst.
        bool isOver = Time > 0 ? mElapsed >= Time : Rate <= 0;
        if (isOver) mEmits = false;
    }

    internal override void Paint(Painter painter)
    {
        if (mCount == 0) return;
        var sprite = Sprite ?? Blank.Sprite;
        var worldToDrawing = Matrix3x2.Identity;
        if (Trail)
        {
            bool hasSize = Matrix3x2.Invert(Placing, out worldToDrawing);
            if (!hasSize) return; // the node is scaled to nothing
        }
        var extent = SKRect.Empty;
        for (int i = 0; i < mCount; i++)
        {
            ref var one = ref mParticles[i];
            float lifeShare = one.Age / one.Life;
            float size = one.Size * (Sizes?.At(lifeShare) ?? 1);
            var position = Trail ? Vector2.Transform(one.Position, worldToDrawing) : ToDrawing(one.Position);
            // In drawing coordinates y points down, so angles change their signs.
            var (sin, cos) = MathF.SinCos(-one.Angle * MathF.PI / 180);
            var axes = new Matrix3x2(cos * size, sin * size, -sin * size, cos * size, position.X, position.Y);
            painter.Quad(sprite.Texture, sprite.Area, sprite.Box, axes, Colors == null ? one.Color : one.Color * Colors.At(lifeShare));
            var reach = Math.Max(sprite.Full.Width, sprite.Full.Height) * size;
            var box = new SKRect(position.X - reach, position.Y - reach, position.X + reach, position.Y + reach);
            extent = extent.IsEmpty ? box : SKRect.Union(extent, box);
        }
        mExtent = extent;
    }

    /// <summary>Centre of the node in drawing coordinates.</summary>
    Vector2 Origin => Node.Rect is { } rect ? rect.Size / 2 : default;

    /// <summary>Converts a position relative to the node's centre, where y points up, to drawing coordinates, where y points down.</summary>
    Vector2 ToDrawing(Vector2 fromCentre)
    {
        float unit = InInterface ? 1 : kUnit;
        return Origin + new Vector2(fromCentre.X, -fromCentre.Y) * unit;
    }

    // Walks the tree without making a list, since effects are played often, for example at every shot.
    static void Play(Node node)
    {
        if (!node.IsActive) return;
        foreach (var component in node.ComponentList)
            if (component is Particles particles) particles.Start();
        foreach (var child in node.ChildList) Play(child);
    }

    void Start()
    {
        Sprite?.Texture.PrepareLater();
        mElapsed = 0;
        mParticlesDue = 0;
        mEmits = true;
        mExtent = SKRect.Empty;
        for (int i = 0; i < Burst; i++) Add();
    }

    void Move(float seconds)
    {
        for (int i = mCount - 1; i >= 0; i--)
        {
            ref var one = ref mParticles[i];
            one.Age += seconds;
            if (one.Age >= one.Life)
            {
                // The last particle replaces the one whose life is over.
                mCount--;
                one = mParticles[mCount];
                continue;
            }
            one.Velocity += Gravity * seconds;
            one.Position += one.Velocity * seconds;
            one.Angle += one.Spin * seconds;
        }
        GrowExtent();
    }

    /// <summary>
    /// Widens the extent, since the particles have flown on since <see cref="Paint"/> measured it. While a screen hides the effect, that would go on without
    /// limit. So a huge extent is reset to empty, which means unknown: the effect is then drawn wherever it is, and measured again.
    /// </summary>
    void GrowExtent()
    {
        if (mExtent.Width > kMaxExtent) mExtent = SKRect.Empty;
        else mExtent.Inflate(mExtent.Width * kExtentGrowth, mExtent.Height * kExtentGrowth);
    }

    void Add()
    {
        if (mCount == kMaxParticles) return;
        if (mCount == mParticles.Length) Array.Resize(ref mParticles, Math.Max(mCount * 2, Math.Max(Burst, 1)));
        float degrees = Direction + (RandomShare() - .5f) * Spread;
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        var position = new Vector2((RandomShare() - .5f) * Area.X, (RandomShare() - .5f) * Area.Y);
        var velocity = new Vector2(cos, sin) * RandomIn(Speed);
        if (Trail)
        {
            // Position and velocity are converted to coordinates of the world or the canvas. Placing expects drawing coordinates, where y points down.
            // Node.World expects those of the node, where y points up.
            position = Vector2.Transform(ToDrawing(position), Placing);
            velocity = Vector2.TransformNormal(velocity, Node.World);
        }
        mParticles[mCount] = new()
        {
            Position = position,
            Velocity = velocity,
            Life = Math.Max(.01f, RandomIn(Life)),
            Size = RandomIn(Size),
            Spin = RandomIn(Spin),
            Color = Color,
            Angle = Spin == default ? 0 : RandomShare() * 360,
        };
        mCount++;
    }

    // Not the game's random numbers, which must not depend on what is drawn.
    static float RandomShare() => Random.Shared.NextSingle();

    static float RandomIn(Vector2 range) => range.X + (range.Y - range.X) * RandomShare();
}
