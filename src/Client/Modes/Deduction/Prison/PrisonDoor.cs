using Maps;

namespace Client;

/// <summary>A door of the prison. It consists of two halves, each of which shrinks to its side as the door opens.</summary>
public class PrisonDoor : Component
{
    /// <summary>Number of steps in which the colliders of a moving door change. The walls that block sight change in every frame.</summary>
    const int kColliderSteps = 8;

    /// <summary>Distance from the eyes beyond which a door is ignored, in world units.</summary>
    const float kMaxDistance = 20;

    /// <summary>Width that each half of an open door keeps, in world units.</summary>
    const float kMinHalfWidth = 0.02f;

    static readonly List<PrisonDoor> sAll = [];

    /// <summary>
    /// The halves of the high and the low part of the door. ShutArea is the area that both halves of a part cover together while the door is shut.
    /// </summary>
    readonly List<(BoxCollider Collider, MapBox ShutArea, bool IsLeft, bool BlocksSight)> mHalves = [];
    MapShape[] mWalls = [];
    float mClosedShare = 1;

    /// <summary>How far the colliders are closed, from 0 to 1; -1 before they are first set.</summary>
    float mColliderShare = -1;

    protected Skeleton mFigure = null!;

    public MapGate Gate { get; private set; } = null!;

    protected override void OnDestroyed() => sAll.Remove(this);

    internal static T Make<T>(Node parent, MapGate gate) where T : PrisonDoor, new()
    {
        var node = new Node(gate.Kind, parent) { Position = gate.At };
        var door = node.Add<T>();
        door.Gate = gate;
        door.mFigure = node.Add<Skeleton>();
        door.mFigure.Data = Content.Get<SkeletonData>(gate.Skeleton);
        door.mFigure.SortLayer = "Characters";
        door.mFigure.Skin = gate.Skin;
        // The low part of a door blocks the way, but not the view.
        door.AddHalves(gate.High, "World", blocksSight: true);
        door.AddHalves(gate.Low, "Low", blocksSight: false);
        door.SetShut(1);
        sAll.Add(door);
        return door;
    }

    /// <summary>Returns where a line of sight ends: at the first door in its way, or else at <paramref name="to"/>.</summary>
    public static Vector2 Cut(Vector2 from, Vector2 to)
    {
        var end = to;
        foreach (var door in sAll)
        {
            if (door.mClosedShare <= 0 || door.Gate.High is not { } high) continue;
            if (Vector2.DistanceSquared(high.Middle, from) > kMaxDistance * kMaxDistance) continue;
            // Each wall in the way shortens the line, so the nearest one decides.
            foreach (var wall in door.mWalls)
                if (wall.Enters(from, end) is { } shareBeforeWall) end = from + (end - from) * shareBeforeWall;
        }
        return end;
    }

    void AddHalves(MapBox? part, string layer, bool blocksSight)
    {
        if (part is not { } shutArea) return;
        var node = new Node(layer, Node) { Layer = layer, Tag = "World" };
        foreach (bool isLeft in (bool[])[true, false])
        {
            var half = node.Add<BoxCollider>();
            // Figures don't look for a way around a door that opens by itself.
            half.GivesWay = this is AutomaticOpeningDoor;
            mHalves.Add((half, shutArea, isLeft, blocksSight));
        }
    }

    /// <summary>Sets how far the door is closed, from 0 for wide open to 1 for shut.</summary>
    protected void SetShut(float share)
    {
        mClosedShare = share;
        float colliderShare = MathF.Ceiling(share * kColliderSteps) / kColliderSteps;
        var walls = new List<MapShape>();
        foreach (var (collider, shutArea, isLeft, blocksSight) in mHalves)
        {
            if (colliderShare != mColliderShare)
            {
                var solid = Half(shutArea, isLeft, colliderShare);
                collider.Offset = solid.Middle - Gate.At;
                collider.Size = solid.Size;
                collider.Enabled = colliderShare > 0;
            }
            if (blocksSight) walls.Add(new MapShape(Half(shutArea, isLeft, share)));
        }
        mWalls = [.. walls];
        mColliderShare = colliderShare;
    }

    static MapBox Half(MapBox shutArea, bool isLeft, float share)
    {
        float width = MathF.Max(kMinHalfWidth, shutArea.Width / 2 * share);
        return new MapBox(isLeft ? shutArea.X : shutArea.Right - width, shutArea.Y, width, shutArea.Height);
    }

    /// <summary>Opens or closes the door gradually, both for walking and for sight.</summary>
    /// <param name="closedShare">0 to open it, 1 to close it.</param>
    protected void OpenCloseDoorVision(float closedShare, float time) => Tween.Value(this, mClosedShare, closedShare, time, SetShut).With(Ease.Linear);

    protected void Play(string clip, string idle, Action? done = null) => mFigure.Play(track: 0, clip, loop: false).Completed += () =>
    {
        mFigure.Play(track: 0, idle, loop: false);
        done?.Invoke();
    };
}
