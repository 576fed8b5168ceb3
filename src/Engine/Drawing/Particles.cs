using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Many small pictures that fly, turn and fade: sparks, confetti, dust.</summary>
public class Particles : Graphic, IAnimated
{
    const int kMost = 2000;

    /// <summary>Wider than any map.</summary>
    const float kAnywhere = 1e6f;

    struct Particle
    {
        internal Vector2 Place, Way;
        internal float Age, Life, Size, Angle, Spin;
        internal Color Color;
    }

    // most effects of a match hold a single one, or never play at all
    Particle[] mLiving = [];
    int mCount;
    float mPlayed, mOwed;
    bool mEmits;
    Vector2? mSpeed;
    SKRect mExtent;

    public Particles() => Touchable = false;

    public Sprite? Sprite { get; set; }

    /// <summary>How many come at once at the start.</summary>
    public int Burst { get; set; }

    /// <summary>How many come each second.</summary>
    public float Rate { get; set; }

    /// <summary>How long new ones come; 0: until stopped.</summary>
    public float Time { get; set; }

    /// <summary>Where they fly to: 0 to the right, 90 up.</summary>
    public float Direction { get; set; } = 90;

    /// <summary>How much that differs, in degrees.</summary>
    public float Spread { get; set; } = 360;

    // pairs are from and to
    public Vector2 Life { get; set; } = new(.5f, 1);

    /// <summary>In units of the world or the canvas a second.</summary>
    public Vector2 Speed { get => mSpeed ?? (InInterface ? new(200, 400) : new(2, 4)); set => mSpeed = value; }

    /// <summary>Of the sprite's own size.</summary>
    public Vector2 Size { get; set; } = Vector2.One;

    /// <summary>Degrees a second.</summary>
    public Vector2 Spin { get; set; }

    /// <summary>Pulls them to the right and up; less than 0 down.</summary>
    public Vector2 Gravity { get; set; }

    /// <summary>Width and height of the place where they come from.</summary>
    public Vector2 Area { get; set; }

    /// <summary>Their size over their life.</summary>
    public Curve? Sizes { get; set; }

    /// <summary>Their colour over their life.</summary>
    public Gradient? Colors { get; set; }

    /// <summary>They stay behind in the world when their node moves.</summary>
    public bool Trail { get; set; }

    /// <summary>Until the last one is gone.</summary>
    public bool IsPlaying => mCount > 0 || mEmits;

    /// <summary>New ones still come.</summary>
    internal bool IsEmitting => mEmits;

    /// <summary>Begins anew, with all below.</summary>
    public void Play() => Play(Node);

    /// <summary>No new ones come, with all below; the living fly on.</summary>
    public void Stop()
    {
        foreach (var particles in Node.GetAllBelow<Particles>(true)) particles.mEmits = false;
    }

    internal override bool DrawsInRect => false;
    internal override SKRect Extent => mExtent;

    internal override void SwitchedOn() => Start();
    internal override void SwitchedOff() => (mEmits, mCount) = (false, 0);

    void IAnimated.Advance(float gameSeconds)
    {
        if (!IsPlaying) return;
        Move(gameSeconds);
        if (!mEmits) return;
        float rest = Time > 0 ? Math.Min(gameSeconds, Time - mPlayed) : gameSeconds;
        mPlayed += gameSeconds;
        mOwed += Rate * Math.Max(0, rest);
        for (; mOwed >= 1; mOwed--) Add();
        if (Time > 0 ? mPlayed >= Time : Rate <= 0) mEmits = false;
    }

    internal override void Paint(Painter painter)
    {
        if (mCount == 0) return;
        var sprite = Sprite ?? Blank.Sprite;
        var origin = Origin;
        var back = Matrix3x2.Identity;
        if (Trail && !Matrix3x2.Invert(Placing, out back)) return;
        float unit = InInterface ? 1 : kUnit;
        var extent = SKRect.Empty;
        for (int i = 0; i < mCount; i++)
        {
            ref var one = ref mLiving[i];
            float age = one.Age / one.Life, size = one.Size * (Sizes?.At(age) ?? 1);
            var place = Trail ? Vector2.Transform(one.Place, back) : origin + new Vector2(one.Place.X, -one.Place.Y) * unit;
            var (sin, cos) = MathF.SinCos(-one.Angle * MathF.PI / 180);
            var axes = new Matrix3x2(cos * size, sin * size, -sin * size, cos * size, place.X, place.Y);
            painter.Quad(sprite.Texture, sprite.Area, sprite.Box, axes, Colors == null ? one.Color : one.Color * Colors.At(age));
            var reach = Math.Max(sprite.Full.Width, sprite.Full.Height) * size;
            var box = new SKRect(place.X - reach, place.Y - reach, place.X + reach, place.Y + reach);
            extent = extent.IsEmpty ? box : SKRect.Union(extent, box);
        }
        mExtent = extent;
    }

    /// <summary>The middle of the node, in the axes that it draws in.</summary>
    Vector2 Origin => Node.Rect is { } rect ? rect.Size / 2 : default;

    // each shot and each step plays some: no list for it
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
        (mPlayed, mOwed, mEmits, mExtent) = (0, 0, true, SKRect.Empty);
        for (int i = 0; i < Burst; i++) Add();
    }

    void Move(float seconds)
    {
        for (int i = mCount - 1; i >= 0; i--)
        {
            ref var one = ref mLiving[i];
            one.Age += seconds;
            if (one.Age >= one.Life)
            {
                one = mLiving[--mCount];
                continue;
            }
            one.Way += Gravity * seconds;
            one.Place += one.Way * seconds;
            one.Angle += one.Spin * seconds;
        }
        // far away at the next frame, it might be seen again; while a screen hides the world it would grow beyond all numbers
        if (mExtent.Width > kAnywhere) mExtent = SKRect.Empty;
        else mExtent.Inflate(mExtent.Width * .2f, mExtent.Height * .2f);
    }

    void Add()
    {
        if (mCount == kMost) return;
        if (mCount == mLiving.Length) Array.Resize(ref mLiving, Math.Max(mCount * 2, Math.Max(Burst, 1)));
        var (sin, cos) = MathF.SinCos((Direction + (Chance() - .5f) * Spread) * MathF.PI / 180);
        var place = new Vector2((Chance() - .5f) * Area.X, (Chance() - .5f) * Area.Y);
        var way = new Vector2(cos, sin) * In(Speed);
        if (Trail)
        {
            var graphic = Origin + new Vector2(place.X, -place.Y) * (InInterface ? 1 : kUnit);
            place = Vector2.Transform(graphic, Placing);
            way = Vector2.TransformNormal(way, Node.World);
        }
        mLiving[mCount++] = new()
        {
            Place = place,
            Way = way,
            Life = Math.Max(.01f, In(Life)),
            Size = In(Size),
            Spin = In(Spin),
            Color = Color,
            Angle = Spin == default ? 0 : Chance() * 360,
        };
    }

    // Looks only: the game's own chance must not depend on what is drawn.
    static float Chance() => Random.Shared.NextSingle();

    static float In(Vector2 range) => range.X + (range.Y - range.X) * Chance();
}
