using System.Numerics;
using Maps;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>Hides from each client the positions of players who are too far away to be seen, so that a modified client can't reveal them.</summary>
public sealed class PositionFilter(DeductionMatch match)
{
    /// <summary>
    /// Lead time in seconds: clients get a player's position this long before the player can come into sight, even if both run. This covers slow
    /// connections.
    /// </summary>
    const float kLeadTime = 0.8f;

    /// <summary>Pairs of a reader and a player whose position is hidden from that reader.</summary>
    readonly HashSet<(ClassicSeat Reader, ClassicSeat Who)> mHidden = [];

    /// <summary>Objects that show distant players: the admin map and the security cameras.</summary>
    TaskRoomData[] Lookouts => field ??= [.. match.Tasks.Things.Where(thing => thing.Kind is "ADMIN" or "SECURITY_CAM")];

    public bool Hides(ClassicSeat reader, ClassicSeat who) => mHidden.Contains((reader, who));

    /// <summary>Whether a place is too far away for the reader to see it now or in the next moment.</summary>
    public bool IsFar(Suspect reader, Vector2 place) => IsFar(reader, place, RangeOf(reader));

    bool IsFar(Suspect reader, Vector2 place, float range) => Vector2.DistanceSquared(match.ViewpointOf(reader), place) > range * range;

    /// <summary>Updates which players are hidden from whom. The new position of those who appear or disappear is sent even if they stand still.</summary>
    public void Look()
    {
        for (int i = 0; i < match.Suspects.Count; i++)
        {
            Suspect reader = match.Suspects[i];
            if (reader.IsBot || reader.HasLeft) continue;
            float range = RangeOf(reader);
            for (int j = 0; j < match.Suspects.Count; j++)
            {
                Suspect who = match.Suspects[j];
                if (who == reader || who.HasLeft) continue;
                var pair = (reader.Seat, who.Seat);
                // An arrow may lead the reader to a player who is far away.
                bool isHidden = IsTooFar(reader, who, range) && !match.LeadsTo(reader, who);
                bool hasChanged = isHidden ? mHidden.Add(pair) : mHidden.Remove(pair);
                if (hasChanged) who.Seat.Unaware.Add(reader.Seat);
            }
        }
    }

    /// <summary>Whether a player is too far away to be shown. Never true for one whom the reader's client shows as being in a vent or hiding place.</summary>
    bool IsTooFar(Suspect reader, Suspect who, float range)
    {
        Position at = match.PlaceAsKnown(reader.Seat, who.Seat);
        return at.VentId.Length == 0 && at.HiddenAtId.Length == 0 && IsFar(reader, WalkCheck.PlaceOf(at), range);
    }

    float RangeOf(Suspect reader)
    {
        // Ghosts may see everybody, and after the match all players may. Players whom the game may soon move far away receive all positions in advance.
        if (!reader.IsPlaying || match.HasEnded || match.IsBeingLed(reader)) return float.PositiveInfinity;
        float run = match.SpeedOf(reader) * kLeadTime;
        foreach (TaskRoomData thing in Lookouts)
            if (match.Tasks.IsNear(reader, thing, match.Rules.Reach.Use + run)) return float.PositiveInfinity;
        // The reader and the other player may run towards each other.
        return match.Eyes.RangeInLight(reader) + 2 * run;
    }
}
