using System.Numerics;
using Engine;
using Maps;

namespace Arena;

/// <summary>Shows a map and makes it solid; its named spots and objects are nodes below it.</summary>
public class MapView : Component, IMakesNodes
{
    // What stands is switched on in squares round the picture, so that a large map costs no more than a small one.
    const float kSquare = 12, kTallest = 6;

    readonly List<MapSquare> mOn = [];
    Dictionary<(int X, int Y), MapSquare> mSquares = [];
    MapBush[] mBushes = [];
    Node[] mMade = [];
    Node? mStanding;
    Box mSeen;
    bool mIsMade;

    /// <summary>Name of the file in <c>content/maps</c>.</summary>
    public string Map
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (mIsMade) Build();
        }
    } = "";

    public MapLayout? Layout { get; private set; }
    /// <summary>What hides this one turns see-through.</summary>
    public Node? Me { get; set; }
    /// <summary>0 day, 1 black.</summary>
    public float Darkness { get; set; }

    /// <summary>A map that lies in no file of its own; null takes it away again.</summary>
    public void Show(MapLayout? layout)
    {
        Map = "";
        Build(layout);
    }

    /// <summary>All objects of one name, by their place in the list.</summary>
    public Node[] All(string name) => [.. mMade.Where(n => n.IsAlive()).SelectMany(n => n.Below.Prepend(n)).Where(n => n.Name == name)];

    /// <summary>Do the leaves of a bush cover this point of somebody who stands there?</summary>
    public bool HasLeavesBefore(Vector2 point, Vector2 feet)
    {
        var (at, stands) = (Node.ToLocal(point), Node.ToLocal(feet));
        foreach (var square in mOn)
            if (square.HasLeavesBefore(at, stands)) return true;
        return false;
    }

    /// <summary>Turns what lies on the ground, clockwise from how the map has it.</summary>
    public static void Turn(Node thing, float degrees)
    {
        foreach (var picture in thing.GetAllBelow<StandingPicture>(true)) picture.Turn(degrees);
    }

    /// <summary>Somebody will soon stand there: the pictures of its ground are read before he does.</summary>
    public static void Prepare(MapLayout layout) => GroundPicture.Prepare(layout);

    void IMakesNodes.MakeNodes()
    {
        mIsMade = true;
        Build();
    }

    protected override void OnCreated() => mIsMade = true;

    protected override void OnLateFrame()
    {
        if (Layout is null || Camera.Main is not { } camera) return;
        ShowSquares(camera.View);
        var feet = Me.IsAlive() ? Node.ToLocal(Me.WorldPosition) : (Vector2?)null;
        MapBush? hiding = null;
        foreach (var bush in mBushes)
            if (feet is { } at && bush.Area.Contains(at)) hiding = bush;
        foreach (var square in mOn) square.Reveal(feet, hiding);
    }

    void Build() => Build(Map == "" ? null : Load());

    /// <summary>The map of that name as this player sees it.</summary>
    protected virtual MapLayout? Load() => MapFiles.Load(Map);

    void Build(MapLayout? shown)
    {
        mSquares = [];
        mOn.Clear();
        mSeen = default;
        foreach (var node in mMade) node.Destroy();
        mMade = [];
        Layout = shown;
        if (Layout is not { } layout) return;

        Darkness = layout.Dark?.Strength ?? 0;
        mBushes = layout.Bushes;
        var before = Node.Children;
        MapSolidNodes.Make(Node, layout);
        MapSpots.Make(Node, layout);
        var ground = new Node("Ground", Node).Add<GroundPicture>();
        ground.Of = layout;
        if (layout.Dark is { } dark)
        {
            var night = new Node("Night", Node).Add<NightPicture>();
            (night.Of, night.Tint) = (this, Color.Parse(dark.Color) ?? Color.White);
            night.Node.Add<MayCover>().Why = "What is out of sight is not to be read";
        }
        mStanding = new Node("Standing", Node);
        foreach (var prop in layout.Props) SquareAt(prop.At).Add(prop, null);
        foreach (var bush in layout.Bushes)
            foreach (var prop in bush.Props) SquareAt(prop.At).Add(prop, bush);
        mMade = [.. Node.Children.Except(before)];
    }

    MapSquare SquareAt(Vector2 place)
    {
        var key = ((int)MathF.Floor(place.X / kSquare), (int)MathF.Floor(place.Y / kSquare));
        if (!mSquares.TryGetValue(key, out var square)) mSquares[key] = square = new MapSquare(mStanding!, Layout!.Dark is not null);
        return square;
    }

    void ShowSquares(Box view)
    {
        var corner = Node.ToLocal(new(view.X, view.Y));
        var seen = new Box(MathF.Floor((corner.X - kTallest) / kSquare), MathF.Floor((corner.Y - kTallest) / kSquare),
            MathF.Floor((corner.X + view.Width + kTallest) / kSquare), MathF.Floor((corner.Y + view.Height + 1) / kSquare));
        if (seen == mSeen) return;
        mSeen = seen;
        foreach (var square in mOn) square.IsWanted = false;
        for (int y = (int)seen.Y; y <= (int)seen.Height; y++)
            for (int x = (int)seen.X; x <= (int)seen.Width; x++)
                if (mSquares.TryGetValue((x, y), out var square))
                {
                    square.IsWanted = true;
                    if (!mOn.Contains(square)) mOn.Add(square);
                }
        foreach (var square in mOn) square.Show();
        mOn.RemoveAll(s => !s.IsWanted);
    }
}
