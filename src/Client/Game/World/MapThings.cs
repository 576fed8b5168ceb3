using Maps;

namespace Client;

/// <summary>Puts everything on a map that can be used: tasks, repairs, the bell, the doll's house, the cameras.</summary>
public sealed class MapThings : Component
{
    const string kBell = "mEmergencyObject";

    [Field] Template mThing = null!;

    public static MapLayout? Layout { get; private set; }

    /// <summary>They lie on it.</summary>
    MapView mMap => Node.GetAbove<MapView>()!;

    /// <summary>The whole map, as its walls were made.</summary>
    public static DisplayRoomNameScript? RoomAt(Vector2 place) => Layout?.Rooms.FirstOrDefault(room => room.Area.Any(part => part.Contains(place)));

    /// <summary>As the map calls its room of that number: the island has the prison's rooms under names of its own.</summary>
    public static string NameOf(int roomId) =>
        Layout?.Rooms.FirstOrDefault(room => room.eRoomId == roomId) is { Name.Length: > 0 } room ? ScriptLocalization.Get(room.Name) : "";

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
        foreach (var usable in modeTaskMapList.GameTasks.GroupBy(thing => thing.Box).Select(place => OneOf([.. place])))
            if (traits.HasBell || usable.Kind != nameof(ButtonType.EMERGENCY_MEETING)) Place(usable, layout);
        if (!traits.HasTable) PutAwayTable(layout);
    }

    /// <summary>Of several things at one place sometimes this one stands there, sometimes that one.</summary>
    static TaskRoomData OneOf(TaskRoomData[] things) => things is [var only] ? only : things[App.Random.Next(things.Length)];

    /// <summary>The seekers count there.</summary>
    void PutAwayTable(MapLayout layout)
    {
        Layout = layout.ForHiding();
        foreach (var mCentreTable in layout.Objects)
        {
            foreach (var node in mMap.All(mCentreTable.Name)) node.Active = false;
            foreach (var box in mMap.Node.GetAllBelow<BoxCollider>())
            {
                var corner = box.Offset - box.Size / 2;
                if (mCentreTable.Solid?.IsAbout(new(corner.X, corner.Y, box.Size.X, box.Size.Y)) == true) box.Enabled = false;
            }
        }
    }

    protected override void OnDestroyed()
    {
        ActionableObjectManager.gameTaskList.Clear();
        Layout = null;
    }

    void Place(TaskRoomData usable, MapLayout layout)
    {
        var thing = mThing.Make(Node).Get<ActionableObject>()!;
        // the bell stands on the table that the map has drawn already
        var bell = usable.Kind == nameof(ButtonType.EMERGENCY_MEETING) ? layout.Objects.FirstOrDefault(known => known.Name == kBell) : null;
        thing.Take(usable, usable.Art ?? bell?.Art, usable.At ?? bell?.At ?? usable.Box.Middle);
        ActionableObjectManager.gameTaskList.Add(thing);
    }
}
