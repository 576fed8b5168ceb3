using Maps;

namespace Client;

/// <summary>Places the objects for tasks and repairs on the map, and others that players can use, such as the bell.</summary>
public sealed class MapThings : Component
{
    const string kBell = "mEmergencyObject";

    [Field] Template mThing = null!;

    public static MapLayout? Layout { get; private set; }

    MapView mMap => Node.GetAbove<MapView>()!;

    /// <summary>The room at a position; null outside of all rooms.</summary>
    public static DisplayRoomNameScript? RoomAt(Vector2 place) => Layout?.Rooms.FirstOrDefault(room => room.Area.Any(part => part.Contains(place)));

    /// <summary>Localised name of a room, as the current map calls it. The island has the prison's rooms, but other names for them.</summary>
    public static string NameOf(int roomId)
    {
        string? term = Layout?.Rooms.FirstOrDefault(room => room.eRoomId == roomId)?.Name;
        return string.IsNullOrEmpty(term) ? "" : ScriptLocalization.Get(term);
    }

    protected override void OnFirstFrame()
    {
        if (mMap.Layout is not { } layout) return;
        Layout = layout;
        LoadMapTasks(layout, GameManager.GetInstance().Mode.ToString());
    }

    void LoadMapTasks(MapLayout layout, string mode)
    {
        var modeTaskMapList = new MapTaskInfo(layout, mode);
        var traits = MatchTraits.Current;
        foreach (var place in modeTaskMapList.GameTasks.GroupBy(thing => thing.Box))
        {
            var usable = OneOf([.. place]);
            bool isBell = usable.Kind == nameof(ButtonType.EMERGENCY_MEETING);
            if (traits.HasBell || !isBell) Place(usable, layout);
        }
        if (!traits.HasTable)
        {
            // The seekers wait in the middle of the map at the beginning, where the table would stand.
            Layout = layout.ForHiding();
            HideObjects(layout);
        }
    }

    /// <summary>Chooses at random among the objects that share a place.</summary>
    static TaskRoomData OneOf(TaskRoomData[] things) => things is [var only] ? only : things[App.Random.Next(things.Length)];

    /// <summary>Hides the map's objects: the table, the bell and, in the prison, the signs that forbid cops to pass.</summary>
    void HideObjects(MapLayout layout)
    {
        foreach (var mapObject in layout.Objects)
        {
            foreach (var node in mMap.All(mapObject.Name)) node.Active = false;
            if (mapObject.Solid is { } solid) DisableMapCollider(solid);
        }
    }

    /// <summary>Disables the map's own collider for an object. It would stay when the object is hidden, since it is one of the map's solid shapes.</summary>
    void DisableMapCollider(MapBox solid)
    {
        foreach (var box in mMap.Node.GetAllBelow<BoxCollider>())
            if (solid.IsNearlyEqualTo(AreaOf(box))) box.Enabled = false;
    }

    static MapBox AreaOf(BoxCollider box)
    {
        var corner = box.Offset - box.Size / 2;
        return new(corner.X, corner.Y, box.Size.X, box.Size.Y);
    }

    protected override void OnDestroyed()
    {
        ActionableObjectManager.gameTaskList.Clear();
        Layout = null;
    }

    void Place(TaskRoomData usable, MapLayout layout)
    {
        var thing = mThing.Make(Node).Get<ActionableObject>()!;
        // The image and the position of the bell are stored with the map's other objects.
        var bell = usable.Kind == nameof(ButtonType.EMERGENCY_MEETING) ? layout.Objects.FirstOrDefault(known => known.Name == kBell) : null;
        thing.SetUp(usable, usable.Art ?? bell?.Art, usable.At ?? bell?.At ?? usable.Box.Middle);
        ActionableObjectManager.gameTaskList.Add(thing);
    }
}
