using System.Text.Json;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>Knows what each event plays, and which event stands for a mode and map.</summary>
public sealed class EventBook
{
    readonly List<RoomPlan> mPlans = [];

    /// <summary>The maps that a mode offers beside those of its events.</summary>
    readonly HashSet<(GameMode, GameMap)> mMaps = [];

    public EventBook(GameContent content)
    {
        foreach (JsonElement e in content.Rules.Find("events").GetProperty("events").EnumerateArray())
        {
            JsonElement data = e.GetProperty("data");
            mPlans.Add(new RoomPlan(
                e.GetProperty("id").GetString()!,
                (GameMode)data.GetProperty("mode").GetInt32(),
                (GameMap)data.GetProperty("map").GetInt32(),
                e.GetProperty("rules").GetString()!,
                e.TryGetProperty("solo", out JsonElement solo) && solo.GetBoolean()));
        }
        foreach (JsonElement feature in content.Config("jsons/zor_feat").GetProperty("zor_feat").EnumerateArray())
            if (feature.TryGetProperty("maps", out JsonElement maps))
                mMaps.UnionWith(maps.EnumerateArray().Select(map => ((GameMode)feature.GetProperty("val").GetInt32(), (GameMap)map.GetInt32())));
        mPlans.RemoveAll(p => !GameModes.All.TryGetValue(p.Mode, out ModeEntry? mode) || !mode.HasRooms);
    }

    public RoomPlan? ById(string eventId) => mPlans.Find(p => p.EventId == eventId);

    /// <summary>The plan for a mode that was chosen without an event; a map of its own may be wished for.</summary>
    public RoomPlan? ByMode(GameMode mode, GameMap map)
    {
        if (mode is GameMode.PUMBLE_WAR or GameMode.NONE) mode = GameMode.QUORREL;
        RoomPlan? plan = mPlans.Find(p => p.Mode == mode && p.Map == map) ?? mPlans.Find(p => p.Mode == mode);
        if (plan is null) return null;
        // Classic modes are chosen by mode and map; the event that plays them is a special occasion.
        string eventId = plan.IsClassic ? "" : plan.EventId;
        return plan with { EventId = eventId, Map = map == GameMap.NONE || !Fits(plan, map) ? plan.Map : map };
    }

    bool Fits(RoomPlan plan, GameMap map) => mPlans.Exists(p => p.Mode == plan.Mode && p.Map == map) || mMaps.Contains((plan.Mode, map));
}
