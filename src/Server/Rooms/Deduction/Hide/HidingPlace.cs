using System.Numerics;
using Maps;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Deduction.Hide;

/// <summary>A piece of furniture in which one player can hide.</summary>
public sealed class HidingPlace(MapHide map)
{
    /// <summary>Height of a hidden player's eyes above the player's position, as on the clients.</summary>
    const float kEyeHeight = 0.35f;

    public int Id => map.Id;
    public string Name { get; } = map.Id.ToString(System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>Point in front of the hiding place, where players go in and come out.</summary>
    public Vector2 Exit => map.Exit;
    public Position Inside => new(map.Eyes.X, map.Eyes.Y - kEyeHeight, ventId: null, hiddenAtId: Name, Direction.LEFT, (int)PlayerState.HideIn);

    public Suspect? Occupant { get; set; }

    /// <summary>The last seeker who has searched the place; null if nobody has.</summary>
    public Suspect? Searcher { get; set; }

    /// <summary>When the last search began.</summary>
    public DateTimeOffset SearchedAt { get; set; }

    /// <summary>The seekers who know that somebody is inside.</summary>
    public HashSet<Suspect> KnownTo { get; } = [];

    /// <summary>
    /// Distance from a player who stands at this point to the middle of the hiding place, less half its width, in world units. Players can use the place if
    /// this is within their reach.
    /// </summary>
    public float ReachFrom(Vector2 feet) => map.Box.ReachFrom(feet + Feet.ToMiddle);
}
