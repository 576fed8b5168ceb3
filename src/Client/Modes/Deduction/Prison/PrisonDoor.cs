using Maps;

namespace Client;

/// <summary>A door that moves: while it is shut its two halves stop steps and sight; as it opens each shrinks to its own side.</summary>
public class PrisonDoor : Component
{
    /// <summary>So many times a moving door's halves are built anew: sight follows each frame, steps need not.</summary>
    const int kStages = 8;

    static readonly List<PrisonDoor> sAll = [];

    readonly List<(BoxCollider Box, MapBox Shut, bool IsLeft)> mHalves = [];
    MapShape[] mWalls = [];
    float mShut = 1, mBuilt = -1;

    protected Skeleton mFigure = null!;

    public MapGate Gate { get; private set; } = null!;

    protected override void OnDestroyed() => sAll.Remove(this);

    internal static T Make<T>(Node parent, MapGate gate) where T : PrisonDoor, new()
    {
        var node = new Node(gate.Kind, parent) { Position = gate.At };
        var door = node.Add<T>();
        door.Gate = gate;
        door.mFigure = node.Add<Skeleton>();
        (door.mFigure.Data, door.mFigure.Skin, door.mFigure.SortLayer) = (Content.Get<SkeletonData>(gate.Skeleton), gate.Skin, "Characters");
        door.AddHalves(gate.High, "World");
        door.AddHalves(gate.Low, "Low");
        door.SetShut(1);
        sAll.Add(door);
        return door;
    }

    /// <summary>How far somebody sees who would see up to there if all doors were open.</summary>
    public static Vector2 Cut(Vector2 from, Vector2 to)
    {
        foreach (var door in sAll)
        {
            if (door.mShut <= 0 || door.Gate.High is not { } high || Vector2.DistanceSquared(high.Middle, from) > 400) continue;
            foreach (var wall in door.mWalls)
                if (wall.Enters(from, to) is { } at) to = from + (to - from) * at;
        }
        return to;
    }

    void AddHalves(MapBox? box, string layer)
    {
        if (box is not { } shut) return;
        var node = new Node(layer, Node) { Layer = layer, Tag = "World" };
        foreach (bool isLeft in (bool[])[true, false])
        {
            var half = node.Add<BoxCollider>();
            half.GivesWay = this is AutomaticOpeningDoor;
            mHalves.Add((half, shut, isLeft));
        }
    }

    /// <summary>1 is shut, 0 wide open.</summary>
    protected void SetShut(float share)
    {
        mShut = share;
        float built = MathF.Ceiling(share * kStages) / kStages;
        var walls = new List<MapShape>();
        foreach (var (box, shut, isLeft) in mHalves)
        {
            if (built != mBuilt)
            {
                var solid = Half(shut, isLeft, built);
                (box.Offset, box.Size, box.Enabled) = (solid.Middle - Gate.At, solid.Size, share > 0);
            }
            if (shut == Gate.High) walls.Add(new MapShape(Half(shut, isLeft, share)));
        }
        (mWalls, mBuilt) = ([.. walls], built);
    }

    static MapBox Half(MapBox shut, bool isLeft, float share)
    {
        float width = MathF.Max(0.02f, shut.Width / 2 * share);
        return new MapBox(isLeft ? shut.X : shut.Right - width, shut.Y, width, shut.Height);
    }

    protected void OpenCloseDoorVision(float to, float time) => Tween.Value(this, mShut, to, time, SetShut).With(Ease.Linear);

    protected void Play(string clip, string idle, Action? done = null) => mFigure.Play(0, clip, false).Completed += () =>
    {
        mFigure.Play(0, idle, false);
        done?.Invoke();
    };
}
