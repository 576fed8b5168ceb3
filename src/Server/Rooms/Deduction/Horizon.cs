using System.Numerics;
using Maps;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>Keeps from each player's program where those are who are too far off for him to see: what it does not know it can't betray.</summary>
public sealed class Horizon(DeductionMatch match)
{
    /// <summary>Two who run towards each other hear so many seconds before they meet where the other is, over a slow line too.</summary>
    const float kAhead = 0.8f;

    readonly HashSet<(ClassicSeat Reader, ClassicSeat Who)> mBeyond = [];

    /// <summary>What tells about the whole house.</summary>
    TaskRoomData[] Lookouts => field ??= [.. match.Errands.Things.Where(thing => thing.Kind is "ADMIN" or "SECURITY_CAM")];

    public bool Hides(ClassicSeat reader, ClassicSeat who) => mBeyond.Contains((reader, who));

    /// <summary>What happens there he could not see soon either.</summary>
    public bool IsFar(Suspect reader, Vector2 place) => IsFar(reader, place, RangeOf(reader));

    bool IsFar(Suspect reader, Vector2 place, float range) => Vector2.DistanceSquared(match.LooksFrom(reader), place) > range * range;

    /// <summary>Whoever comes near or goes is news to him, also when he stands still.</summary>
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
                if (IsBeyond(reader, who, range) && !match.LeadsTo(reader, who) ? mBeyond.Add(pair) : mBeyond.Remove(pair)) who.Seat.Unaware.Add(reader.Seat);
            }
        }
    }

    /// <summary>Who slips into something or out of it does so before the eyes of those who know, wherever they are.</summary>
    bool IsBeyond(Suspect reader, Suspect who, float range)
    {
        Position at = match.PlaceAsKnown(reader.Seat, who.Seat);
        return at.VentId.Length == 0 && at.HiddenAtId.Length == 0 && IsFar(reader, Footing.PlaceOf(at), range);
    }

    float RangeOf(Suspect reader)
    {
        if (!reader.IsPlaying || match.HasEnded || match.IsBeingLed(reader)) return float.PositiveInfinity;
        float run = match.SpeedOf(reader) * kAhead;
        foreach (TaskRoomData thing in Lookouts)
            if (match.Errands.IsNear(reader, thing, match.Rules.Reach.Use + run)) return float.PositiveInfinity;
        return match.Eyes.RangeInLight(reader) + 2 * run;
    }
}
