using System.Numerics;
using Engine;
using Maps;

namespace Arena;

/// <summary>Shows a map and creates its colliders. Its spawn points and objects are nodes below this one.</summary>
public class MapView : Component, IMakesNodes
{
    /// <summary>
    /// Side of a square, in units. Standing images are only active in squares around the view, so that a large map costs no more than a small one.
    /// </summary>
    const float kSquareSize = 12;
    /// <summary>Distance in units below and beside the view within which standing images are active, since they may reach into it.</summary>
    const float kReachUpAndAside = 6;
    /// <summary>Distance in units by which standing images may reach down from their places.</summary>
    const float kReachDown = 1;

    readonly List<MapSquare> mActive = [];
    Dictionary<(int X, int Y), MapSquare> mSquares = [];
    MapBush[] mBushes = [];
    Node[] mMade = [];
    Node? mStanding;
    /// <summary>Columns and rows of the squares in and around the view; null until the current map is shown.</summary>
    (int Left, int Bottom, int Right, int Top)? mSeen;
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
    /// <summary>The figure that must stay visible: images that hide it become see-through.</summary>
    public Node? Me { get; set; }
    /// <summary>Opacity of the night, from 0 to 1.</summary>
    public float Darkness { get; set; }

    /// <summary>Shows a map that has no file of its own, such as a maze. Null removes the current map.</summary>
    public void Show(MapLayout? layout)
    {
        Map = ""; // Otherwise, setting the same name again later would not bring that map back.
        Build(layout);
    }

    /// <summary>Returns all nodes of the map with this name. Objects come in the order of their index.</summary>
    public Node[] All(string name) => [.. mMade.Where(n => n.IsAlive()).SelectMany(n => n.Below.Prepend(n)).Where(n => n.Name == name)];

    /// <summary>Whether the leaves of an opaque bush cover a point of a figure that stands at <paramref name="feet"/>.</summary>
    public bool HasLeavesBefore(Vector2 point, Vector2 feet)
    {
        var at = Node.ToLocal(point);
        var stands = Node.ToLocal(feet);
        foreach (var square in mActive)
            if (square.HasLeavesBefore(at, stands)) return true;
        return false;
    }

    /// <summary>Turns an object that lies on the ground. The angle is clockwise from its rotation in the map.</summary>
    public static void Turn(Node thing, float degrees)
    {
        foreach (var picture in thing.GetAllBelow<StandingPicture>(includeInactive: true)) picture.Turn(degrees);
    }

    /// <summary>Loads the textures of a map's ground in advance, because the player will soon be there.</summary>
    public static void Prepare(MapLayout layout) => GroundPicture.Prepare(layout);

    void IMakesNodes.MakeNodes()
    {
        mIsMade = true;
        Build();
    }

    // MakeNodes is only called for components from a template. Others have no map yet, and build it as soon as it is set.
    protected override void OnCreated() => mIsMade = true;

    protected override void OnLateFrame()
    {
        if (Layout is null || Camera.Main is not { } camera) return;
        ShowSquares(camera.View);
        Vector2? feet = Me.IsAlive() ? Node.ToLocal(Me.WorldPosition) : null;
        var hiding = feet is { } at ? BushAt(at) : null;
        foreach (var square in mActive) square.Reveal(feet, hiding);
    }

    /// <summary>The bush at a place, if any. Where several overlap, the last one of the map counts.</summary>
    MapBush? BushAt(Vector2 place)
    {
        for (int i = mBushes.Length - 1; i >= 0; i--)
            if (mBushes[i].Area.Contains(place)) return mBushes[i];
        return null;
    }

    void Build() => Build(Map == "" ? null : Load());

    /// <summary>Loads the map named <see cref="Map"/>. Derived classes may change how it looks for the player.</summary>
    protected virtual MapLayout? Load() => MapFiles.Load(Map);

    void Build(MapLayout? shown)
    {
        mSquares = [];
        mActive.Clear();
        mSeen = null;
        foreach (var node in mMade) node.Destroy();
        mMade = [];
        Layout = shown;
        if (Layout is not { } layout) return;

        Darkness = layout.Dark?.Strength ?? 0;
        mBushes = layout.Bushes;
        Node[] before = Node.Children;
        MapSolidNodes.Make(Node, layout);
        MapSpots.Make(Node, layout);
        var ground = new Node("Ground", Node).Add<GroundPicture>();
        ground.Of = layout;
        if (layout.Dark is { } dark)
        {
            var night = new Node("Night", Node).Add<NightPicture>();
            night.Of = this;
            night.Tint = Color.Parse(dark.Color) ?? Color.White;
            night.Node.Add<MayCover>().Why = "What is out of sight is not to be read";
        }
        mStanding = new Node("Standing", Node);
        foreach (var prop in layout.Props) SquareAt(prop.At).Add(prop, bush: null);
        foreach (var bush in layout.Bushes)
            foreach (var prop in bush.Props) SquareAt(prop.At).Add(prop, bush);
        mMade = [.. Node.Children.Except(before)];
    }

    MapSquare SquareAt(Vector2 place)
    {
        var key = (IndexOf(place.X), IndexOf(place.Y));
        if (!mSquares.TryGetValue(key, out var square))
        {
            square = new MapSquare(mStanding!, glows: Layout!.Dark is not null);
            mSquares[key] = square;
        }
        return square;
    }

    /// <summary>Index of the column or row of squares that contains a coordinate.</summary>
    static int IndexOf(float place) => (int)MathF.Floor(place / kSquareSize);

    void ShowSquares(Box view)
    {
        var corner = Node.ToLocal(new(view.X, view.Y));
        // An image whose place is below the view may still reach up into it.
        var seen = (
            Left: IndexOf(corner.X - kReachUpAndAside),
            Bottom: IndexOf(corner.Y - kReachUpAndAside),
            Right: IndexOf(corner.X + view.Width + kReachUpAndAside),
            Top: IndexOf(corner.Y + view.Height + kReachDown));
        if (seen == mSeen) return;
        mSeen = seen;
        foreach (var square in mActive) square.IsWanted = false;
        for (int y = seen.Bottom; y <= seen.Top; y++)
            for (int x = seen.Left; x <= seen.Right; x++)
                if (mSquares.TryGetValue((x, y), out var square))
                {
                    square.IsWanted = true;
                    if (!mActive.Contains(square)) mActive.Add(square);
                }
        foreach (var square in mActive) square.ShowOrHide();
        mActive.RemoveAll(s => !s.IsWanted);
    }
}
