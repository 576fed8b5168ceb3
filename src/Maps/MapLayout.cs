using System.Collections.Concurrent;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Maps;

/// <summary>A map as client and server read it from its file: solid shapes, spawn points, areas and images.</summary>
public class MapLayout
{
    static readonly JsonSerializerOptions sJsonOptions = new()
    {
        PropertyNameCaseInsensitive = true,
        AllowOutOfOrderMetadataProperties = true,
        Converters = { new MapPointReader() },
    };
    static readonly ConcurrentDictionary<string, Lazy<MapLayout>> sLoaded = new();

    /// <summary>Offsets of the seekers from the position of the table with the bell, for one, two and three seekers.</summary>
    static readonly Vector2[][] sSeekerOffsets = [[new(0, -1)], [new(-1.5f, -1), new(1.5f, -1)], [new(-1.5f, -1.9f), new(0, 0.5f), new(1.5f, -1.9f)]];

    Lazy<Obstacles> mObstacles;
    Lazy<WalkGraph> mWalk;

    public MapLayout()
    {
        mObstacles = new(() => new Obstacles(this));
        mWalk = new(() => new WalkGraph(this));
    }

    public string Name { get; init; } = "";
    public string Mode { get; init; } = "";
    /// <summary>Box that living players can't leave.</summary>
    public MapBox Bounds { get; init; }
    /// <summary>Box that ghosts can't leave.</summary>
    public MapBox? Fence { get; init; }
    /// <summary>Platform at the end of the glass bridge. Players who have crossed the bridge stay on the platform.</summary>
    public MapBox? EndPlatForm_Collision { get; init; }
    public MapFrame? Overview { get; init; }
    public string? Sky { get; init; }
    [JsonInclude] public MapGround? Ground { get; private set; }
    public MapPicture[] Flat { get; init; } = [];
    [JsonInclude] public MapPicture[] Props { get; private set; } = [];
    [JsonInclude] public MapSolids Solids { get; private set; } = new();
    public MapBush[] Bushes { get; init; } = [];
    /// <summary>Spawn points and other positions, by name.</summary>
    public Dictionary<string, Vector2[]> Spawns { get; init; } = [];
    public MapPowerup[] Powerups { get; init; } = [];
    public MapLootbox[] Lootboxes { get; init; } = [];
    public MapZombie[] Zombies { get; init; } = [];
    /// <summary>Patrol routes by name. If a name has several routes, each bot takes one at random.</summary>
    public Dictionary<string, Vector2[][]> Paths { get; init; } = [];
    public MapArea[] Areas { get; init; } = [];
    public MapObject[] Objects { get; init; } = [];
    public MapStorm? Storm { get; init; }
    public MapNight? Dark { get; init; }
    public MapLight[] Lights { get; init; } = [];
    public DisplayRoomNameScript[] Rooms { get; init; } = [];
    public MapDoor[] Doors { get; init; } = [];
    public TaskRoomData[] Usables { get; init; } = [];
    public MapVent[] Vents { get; init; } = [];
    public MapHide[] Hides { get; init; } = [];
    public MapMaze[] Mazes { get; init; } = [];
    public MapGate[] Gates { get; init; } = [];
    public MapStop[] Stops { get; init; } = [];
    public MapMazeDoor? MazeDoor { get; init; }
    /// <summary>Name of the background sound, which is heard everywhere on the map.</summary>
    public string? Air { get; init; }
    public MapSound[] Sounds { get; init; } = [];
    public MapFrame[] Cameras { get; init; } = [];
    public MapPlan? Plan { get; init; }
    public MapItemScript[] Items { get; init; } = [];
    public MapStage[] Stages { get; init; } = [];
    public MapFloor[] Floors { get; init; } = [];
    public MapCell[] Cells { get; init; } = [];
    public MapMarble? Marble { get; init; }

    /// <summary>
    /// Finds a place in front of a thing where a figure can stand to use it, and which can be reached from a given point. If there is none, returns the
    /// middle of the thing.
    /// </summary>
    public Vector2 PlaceInFrontOf(TaskRoomData thing, Vector2 from)
    {
        // A little farther away than figures must stay from solids.
        var inFront = new Vector2(thing.Box.Middle.X, thing.Box.Y - 0.6f);
        return Walk.Nearest(inFront, within: 3, reachableFrom: from) ?? thing.Box.Middle;
    }

    /// <summary>The thing that calls everybody together, such as a bell.</summary>
    [JsonIgnore] public TaskRoomData Bell => Usables.First(usable => usable.TaskId == TaskRoomData.kBell);
    [JsonIgnore] public Obstacles Obstacles => mObstacles.Value;
    [JsonIgnore] public WalkGraph Walk => mWalk.Value;

    /// <summary>Returns the map with this name or address, such as "map_pumble_war". It is read once and never changes, so all rooms share it.</summary>
    public static MapLayout Load(string mapsFolder, string name)
    {
        if (name.StartsWith("map_", StringComparison.OrdinalIgnoreCase)) name = name["map_".Length..];
        var file = Directory.EnumerateFiles(mapsFolder, "*.json").FirstOrDefault(IsWanted)
            ?? throw new FileNotFoundException($"no map '{name}' in {mapsFolder}");
        return sLoaded.GetOrAdd(Path.GetFullPath(file), ParseLater).Value;

        bool IsWanted(string path) => Path.GetFileNameWithoutExtension(path).Equals(name, StringComparison.OrdinalIgnoreCase);
    }

    static Lazy<MapLayout> ParseLater(string file) => new(() => Parse(File.ReadAllText(file)));

    /// <summary>Returns a copy of the map with other solids, since some passages are only open to some players or in some modes.</summary>
    public MapLayout With(MapSolids solids)
    {
        var other = (MapLayout)MemberwiseClone();
        other.Solids = solids;
        other.mObstacles = new(() => new Obstacles(other));
        other.mWalk = new(() => new WalkGraph(other));
        return other;
    }

    /// <summary>Returns a copy of the map with other images for the ground and the things that stand on it.</summary>
    /// <param name="paint">Returns the name of the image that replaces the given one, or the given name to keep it.</param>
    public MapLayout Repainted(Func<string, string> paint)
    {
        var other = (MapLayout)MemberwiseClone();
        if (Ground is { } ground)
            other.Ground = new() { At = ground.At, Layers = ground.Layers, Art = ground.Art.ToDictionary(art => art.Key, art => paint(art.Value)) };
        other.Props = Array.ConvertAll(Props, Repaint);
        return other;

        MapPicture Repaint(MapPicture prop)
        {
            if (prop.Art is not { } art) return prop;
            var shown = paint(art);
            return shown == art ? prop : new MapPicture { Art = shown, At = prop.At, Turn = prop.Turn, Flip = prop.Flip, Flat = prop.Flat };
        }
    }

    /// <summary>Place where a seeker counts at the start of hide-and-seek. In other modes, the table with the bell stands there.</summary>
    /// <param name="index">Index of the seeker among all seekers, from 0.</param>
    /// <param name="seekers">Number of seekers.</param>
    public Vector2 SeekerSpot(int index, int seekers)
    {
        Vector2[] offsets = sSeekerOffsets[Math.Min(seekers, sSeekerOffsets.Length) - 1];
        // The table with the bell is the only solid object on these maps.
        MapObject table = Objects.First(thing => thing.Solid is not null);
        return table.At + offsets[Math.Min(index, offsets.Length - 1)];
    }

    public static MapLayout Parse(string json) => JsonSerializer.Deserialize<MapLayout>(json, sJsonOptions) ?? throw new JsonException("an empty map");
}
