using System.Text.Json;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Holds the room plan of each event, and finds the plan for a chosen mode and map.</summary>
public sealed class EventBook
{
    readonly List<RoomPlan> mPlans = [];
    readonly Dictionary<string, RoomPlan> mById = [];

    /// <summary>Maps that players can choose for a mode, even if no event takes place there.</summary>
    readonly HashSet<(GameMode, GameMap)> mMaps = [];

    public EventBook(GameContent content)
    {
        foreach (JsonElement entry in content.Rules.Find("events").GetProperty("events").EnumerateArray()) AddPlan(entry);
        foreach (JsonElement feature in content.Config("jsons/zor_feat").GetProperty("zor_feat").EnumerateArray()) AddMaps(feature);
    }

    /// <summary>Adds the plan of an event, unless its mode has no rooms.</summary>
    void AddPlan(JsonElement entry)
    {
        JsonElement data = entry.GetProperty("data");
        string id = entry.GetProperty("id").GetString()!;
        var plan = new RoomPlan(
            // A plain event is only an advertisement for its mode. Its plan has no event id, so that its players meet those who have chosen the mode.
            EventId: IsTrue(entry, "plain") ? "" : id,
            (GameMode)data.GetProperty("mode").GetInt32(),
            (GameMap)data.GetProperty("map").GetInt32(),
            entry.GetProperty("rules").GetString()!,
            IsTrue(entry, "solo"));
        bool hasRooms = GameModes.All.TryGetValue(plan.Mode, out ModeEntry? mode) && mode.HasRooms;
        if (!hasRooms) return;
        mPlans.Add(plan);
        mById[id] = plan;
    }

    /// <summary>Adds the maps that a mode offers.</summary>
    void AddMaps(JsonElement feature)
    {
        if (!feature.TryGetProperty("maps", out JsonElement maps)) return;
        var mode = (GameMode)feature.GetProperty("val").GetInt32();
        foreach (JsonElement map in maps.EnumerateArray()) mMaps.Add((mode, (GameMap)map.GetInt32()));
    }

    /// <summary>The plan of an event; null if the event is unknown or needs no room.</summary>
    public RoomPlan? ById(string eventId) => mById.GetValueOrDefault(eventId);

    /// <summary>The plan for a mode that was chosen without an event, with the given map if the mode offers it. Null if the mode has no rooms.</summary>
    public RoomPlan? ByMode(GameMode mode, GameMap map)
    {
        // PUMBLE_WAR is a second number for the mode QUORREL. Requests without a mode are for QUORREL, too.
        if (mode is GameMode.PUMBLE_WAR or GameMode.NONE) mode = GameMode.QUORREL;
        RoomPlan? plan = mPlans.Find(p => p.Mode == mode && p.Map == map) ?? mPlans.Find(p => p.Mode == mode);
        if (plan is null) return null;
        // Classic modes can be played without an event, all others only as an event.
        string eventId = plan.IsClassic ? "" : plan.EventId;
        // Players can also choose maps on which no event takes place.
        bool isOffered = map != GameMap.NONE && mMaps.Contains((mode, map));
        return plan with { EventId = eventId, Map = isOffered ? map : plan.Map };
    }

    static bool IsTrue(JsonElement entry, string name) => entry.TryGetProperty(name, out JsonElement value) && value.GetBoolean();
}
