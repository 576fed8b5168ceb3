using System.Numerics;
using Maps;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>
/// The vents through which devils travel. While a devil is in one, pumbles who didn't see it climb in get a false position, as if it still stood
/// outside.
/// </summary>
public sealed class Vents(MysteryMatch match)
{
    /// <summary>Distance that a figure may walk to or from a vent while it climbs in or out, in world units.</summary>
    const float kEntryDistance = 2;

    /// <summary>For each devil in a vent, the false positions that are sent to players who don't know that the devil is there.</summary>
    readonly Dictionary<Suspect, Dictionary<ClassicSeat, Position>> mFalsePositions = [];

    public MapVent? At(string id) => Array.Find(match.Map.Vents, v => v.Id.ToString(System.Globalization.CultureInfo.InvariantCulture) == id);

    /// <summary>Moves a player into a vent, on to the next one, or out again. Returns false if the game doesn't let them.</summary>
    public bool TryMove(Suspect who, Position to)
    {
        if (!Lets(who, to)) return false;
        Position before = who.Seat.Position ?? to;
        who.Seat.MoveTo(to);
        Moved(who, before);
        return true;
    }

    /// <summary>Whether the player may move to this position: into a vent, on to the next one, or out again. Always true for moves outside the vents.</summary>
    bool Lets(Suspect who, Position to)
    {
        MapVent? from = who.IsInVent ? At(who.Seat.Position!.VentId) : null;
        if (to.VentId.Length == 0) return from is null || Vector2.Distance(WalkCheck.PlaceOf(to), from.At) < kEntryDistance;
        if (At(to.VentId) is not { } vent || !who.IsDevil || !who.IsPlaying) return false;
        if (from is not null) return from == vent || LeadsTo(from, vent);
        return Vector2.Distance(who.Place, vent.At) < match.Rules.Reach.Vent + match.ReachTolerance + kEntryDistance;

        // Each way is a pair: the id of the next vent, and the direction of an arrow.
        static bool LeadsTo(MapVent from, MapVent to) => from.To.Any(way => way[0] == to.Id);
    }

    /// <summary>Called after a devil has moved by vent. The kill countdown stops inside, and bots who see the devil climb in or out remember it.</summary>
    public void Moved(Suspect who, Position before)
    {
        bool wasIn = before.VentId.Length > 0;
        bool isIn = who.IsInVent;
        // The devil is still in the vents, perhaps in another one.
        if (wasIn == isIn) return;
        if (isIn) who.Timers.Pause(TimerType.KILL_COOLDOWN, match.Now);
        else who.Timers.Resume(TimerType.KILL_COOLDOWN, match.Now);
        match.Room.TellTimers(who.Seat);
        Vector2 placeOutside = WalkCheck.PlaceOf(isIn ? before : who.Seat.Position!);
        List<Suspect> witnesses = [.. match.Suspects.Where(s => s != who && !s.IsDevil && match.Eyes.Sees(s, placeOutside))];
        match.SawVenting(who, witnesses);
        if (isIn) mFalsePositions[who] = FalsePositions(who, before, witnesses);
        else mFalsePositions.Remove(who);
    }

    /// <summary>For each player who doesn't know that the devil has climbed into a vent, the devil's last position outside.</summary>
    Dictionary<ClassicSeat, Position> FalsePositions(Suspect who, Position before, List<Suspect> witnesses)
    {
        var last = new Position { X = before.X, Y = before.Y, DirectionState = before.DirectionState, AnimationState = (byte)PlayerState.Idle };
        return match.Room.Seats.Where(reader => !Knows(reader)).ToDictionary(reader => reader, _ => last);

        bool Knows(ClassicSeat reader) =>
            reader == who.Seat || match.Find(reader) is { IsDevil: true } || witnesses.Exists(witness => witness.Seat == reader);
    }

    /// <summary>
    /// Position of a player as it is sent to the reader. For a devil in a vent it is a false one, unless the reader knows that the devil is there.
    /// </summary>
    public Position PlaceFor(ClassicSeat reader, Suspect who)
    {
        Position real = who.Seat.Position!;
        return mFalsePositions.TryGetValue(who, out var positions) ? positions.GetValueOrDefault(reader, real) : real;
    }

    /// <summary>
    /// If a player comes within sight of a false position that they were sent, moves it to the nearest vent that they can't see. Otherwise, they would see a
    /// figure that isn't there.
    /// </summary>
    public void Step()
    {
        foreach (var (devil, positions) in mFalsePositions)
            foreach (var (reader, place) in positions.ToList())
            {
                Vector2 falsePlace = WalkCheck.PlaceOf(place);
                if (match.Find(reader) is not { } viewer || !match.Eyes.Sees(viewer, falsePlace)) continue;
                IEnumerable<MapVent> unseenVents = match.Map.Vents.Where(v => !match.Eyes.Sees(viewer, v.At));
                MapVent? hidden = unseenVents.MinBy(v => Vector2.DistanceSquared(v.At, falsePlace));
                if (hidden is null) continue;
                // The false position is just below that vent.
                positions[reader] = new Position(hidden.At.X, hidden.At.Y - 1, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle);
                // The room then sends this position to the reader, even if the devil stands still.
                devil.Seat.Unaware.Add(reader);
            }
    }

    public void Clear() => mFalsePositions.Clear();
}
