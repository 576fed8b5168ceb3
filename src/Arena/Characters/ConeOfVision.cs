using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Finds the targets that a character can see, up to a distance and within an angle.</summary>
public class ConeOfVision : Component
{
    static readonly Collider[] sFound = new Collider[256];

    readonly List<Node> mAll = [], mVisible = [];
    double mNextScan;
    ConePicture? mPicture;

    /// <summary>Distance up to which the character sees targets. A negative value counts like a positive one.</summary>
    public float Radius { get; set; } = 10;
    /// <summary>Distance up to which targets within the angle are found even behind walls.</summary>
    public float AllRadius { get; set; } = 20;
    /// <summary>Width of the cone in degrees.</summary>
    public float Angle { get; set; } = 360;
    public float ScanInterval { get; set; } = 0.1f;
    public Vector2 Direction { get; set; } = Vector2.UnitX;
    public Layers Targets { get; set; } = Layers.Of("Player", "Enemies");
    public Layers Obstacles { get; set; } = Layers.Of("World");
    public bool Shown { get; set; }
    /// <summary>Targets within <see cref="AllRadius"/> and the angle, even behind walls.</summary>
    public Node[] AllTargets { get; private set; } = [];
    /// <summary>Targets within <see cref="Radius"/> and the angle that no wall hides.</summary>
    public Node[] VisibleTargets { get; private set; } = [];

    protected override void OnFrame()
    {
        if (Clock.Now < mNextScan) return;
        mNextScan = Clock.Now + ScanInterval;
        Scan();
        if (Shown && !mPicture.IsAlive())
        {
            mPicture = Node.Add<ConePicture>();
            mPicture.Of = this;
        }
        if (mPicture.IsAlive()) mPicture.Enabled = Shown;
    }

    protected override void OnDisabled()
    {
        if (mPicture.IsAlive()) mPicture.Enabled = false;
    }

    /// <summary>How far the character can see in a direction, in units.</summary>
    internal float Reach(Vector2 way) => Physics.Ray(Node.WorldPosition, way * MathF.Abs(Radius), Obstacles)?.Distance ?? MathF.Abs(Radius);

    void Scan()
    {
        mAll.Clear();
        mVisible.Clear();
        var at = Node.WorldPosition;
        var radius = MathF.Abs(Radius);
        var halfAngle = Math.Clamp(Angle, 0, 360) / 2;
        var minCosine = MathF.Cos(halfAngle * MathF.PI / 180);
        var forward = Direction == Vector2.Zero ? Vector2.UnitX : Vector2.Normalize(Direction);
        foreach (var found in Physics.Find(at, MathF.Max(AllRadius, radius), sFound, Targets))
        {
            var node = found.Node;
            var way = node.WorldPosition - at;
            var distance = way.Length();
            bool isOutsideCone = Angle < 360 && distance > 0 && Vector2.Dot(way / distance, forward) < minCosine;
            if (isOutsideCone) continue;
            if (distance <= AllRadius) mAll.Add(node);
            if (distance <= radius && (distance == 0 || Physics.Ray(at, way, Obstacles) is null)) mVisible.Add(node);
        }
        // If nothing has changed, no new array is needed.
        if (!mAll.SequenceEqual(AllTargets)) AllTargets = [.. mAll];
        if (!mVisible.SequenceEqual(VisibleTargets)) VisibleTargets = [.. mVisible];
    }
}
