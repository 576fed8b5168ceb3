using System.Numerics;
using Maps;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>The holes through which devils travel. Whoever did not see one climb in goes on believing that he stands somewhere.</summary>
public sealed class Vents(MysteryMatch match)
{
    /// <summary>On entering, the figure walks up to the hole first.</summary>
    const float kWalkIn = 2;

    /// <summary>For each devil in a vent, where those who know nothing are told he is.</summary>
    readonly Dictionary<Suspect, Dictionary<ClassicSeat, Position>> mPretences = [];

    public MapVent? At(string id) => Array.Find(match.Map.Vents, v => v.Id.ToString(System.Globalization.CultureInfo.InvariantCulture) == id);

    /// <summary>Whether he may be in that vent, or come out there.</summary>
    public bool Lets(Suspect who, Position to)
    {
        MapVent? from = who.IsInVent ? At(who.Seat.Position!.VentId) : null;
        if (to.VentId.Length == 0) return from is null || Vector2.Distance(Footing.PlaceOf(to), from.At) < kWalkIn;
        if (At(to.VentId) is not { } vent || !who.IsDevil || !who.IsPlaying) return false;
        if (from is not null) return from == vent || from.To.Any(way => way[0] == vent.Id);
        return Vector2.Distance(who.Place, vent.At) < match.Rules.Reach.Vent + match.Ahead + kWalkIn;
    }

    /// <summary>He goes in, on or out: those who see it know him from now on.</summary>
    public void Moved(Suspect who, Position before)
    {
        bool wasIn = before.VentId.Length > 0;
        if (wasIn == who.IsInVent) return;
        if (who.IsInVent) who.Timers.Pause(TimerType.KILL_COOLDOWN, match.Now);
        else who.Timers.Resume(TimerType.KILL_COOLDOWN, match.Now);
        match.Room.TellTimers(who.Seat);
        Vector2 hole = Footing.PlaceOf(wasIn ? who.Seat.Position! : before);
        List<Suspect> witnesses = [.. match.Suspects.Where(s => s != who && !s.IsDevil && match.Eyes.Sees(s, hole))];
        match.SawVenting(who, witnesses);
        if (!who.IsInVent)
        {
            mPretences.Remove(who);
            return;
        }
        var last = new Position { X = before.X, Y = before.Y, DirectionState = before.DirectionState, AnimationState = (byte)PlayerState.Idle };
        mPretences[who] = match.Room.Seats.Where(
            reader => reader != who.Seat && match.Find(reader) is not { IsDevil: true } && !witnesses.Exists(w => w.Seat == reader))
            .ToDictionary(reader => reader, _ => last);
    }

    public Position PlaceFor(ClassicSeat reader, Suspect who) =>
        mPretences.TryGetValue(who, out var told) && told.TryGetValue(reader, out Position? pretended) ? pretended : who.Seat.Position!;

    /// <summary>Nobody may stand before an empty place where somebody should be: then that one is elsewhere, out of sight.</summary>
    public void Step()
    {
        foreach (var (who, told) in mPretences)
            foreach (var (reader, place) in told.ToList())
            {
                if (match.Find(reader) is not { } suspect || !match.Eyes.Sees(suspect, Footing.PlaceOf(place))) continue;
                MapVent? hidden = match.Map.Vents.Where(v => !match.Eyes.Sees(suspect, v.At)).MinBy(v => Vector2.DistanceSquared(v.At, Footing.PlaceOf(place)));
                if (hidden is null) continue;
                told[reader] = new Position(hidden.At.X, hidden.At.Y - 1, null, null, Direction.LEFT, (int)PlayerState.Idle);
                who.Seat.Unaware.Add(reader);
            }
    }

    public void Clear() => mPretences.Clear();
}
