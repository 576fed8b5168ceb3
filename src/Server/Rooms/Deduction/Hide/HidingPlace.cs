using System.Numerics;
using Maps;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Deduction.Hide;

/// <summary>A piece of furniture with room for one.</summary>
public sealed class HidingPlace(MapHide map)
{
    public int Id => map.Id;
    public int Room => map.Room;
    public string Name { get; } = map.Id.ToString(System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>Where one stands before it, and comes out.</summary>
    public Vector2 Exit => map.Exit;
    public Position Inside => new(map.Eyes.X, map.Eyes.Y - 0.35f, null, Name, Direction.LEFT, (int)PlayerState.HideIn);

    public Suspect? Occupant { get; set; }

    /// <summary>Who looks into it, and since when.</summary>
    public Suspect? Searcher { get; set; }
    public DateTimeOffset SearchedAt { get; set; }

    /// <summary>The seekers who know that somebody is inside.</summary>
    public HashSet<Suspect> KnownTo { get; } = [];

    public float ReachFrom(Vector2 feet) => map.Box.ReachFrom(feet + Feet.ToMiddle);
}
