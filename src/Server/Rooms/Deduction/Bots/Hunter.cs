using System.Numerics;
using Maps;

namespace Server.Rooms.Deduction.Bots;

/// <summary>Base class for bots that hunt: they patrol the rooms, and chase players whom they see.</summary>
abstract class Hunter(DeductionMatch match, Suspect me) : Bot(match, me)
{
    readonly Dictionary<DisplayRoomNameScript, DateTimeOffset> mVisited = [];

    /// <summary>The player whom the bot is chasing; null if there is none.</summary>
    public Suspect? Prey { get; private set; }

    /// <summary>True while the bot has to stand still.</summary>
    protected abstract bool Rests { get; }

    /// <summary>Seconds after which the bot gives up a chase.</summary>
    protected abstract double GivesUpAfter { get; }
    protected abstract bool CanBeCaught(Suspect prey);

    /// <summary>Catches the player, or returns false if that isn't possible yet. Called with each thought of a chase while the player is in sight.</summary>
    protected abstract bool Catch(Suspect prey);

    /// <summary>Whether the bot patrols this room at the moment.</summary>
    protected virtual bool Tends(DisplayRoomNameScript room) => true;

    /// <summary>Something to do in passing during a patrol; null if there is nothing.</summary>
    protected virtual IEnumerable<bool>? OnTheWay() => null;

    /// <summary>What to do at the point where the chased player was last seen; null if there is nothing.</summary>
    protected virtual IEnumerable<bool>? LookRound(Vector2 last) => null;

    protected override IEnumerable<bool> NextPlan()
    {
        Prey = null;
        return Patrol();
    }

    bool Sees(Suspect prey) => prey.IsPlaying && CanBeCaught(prey) && Round.Eyes.Sees(Me, prey);

    protected override void Notice()
    {
        if (Rests) return;
        Suspect? prey = Round.Pumbles.Where(Sees).MinBy(p => Vector2.DistanceSquared(p.Place, Me.Place));
        if (prey is null || prey == Prey) return;
        // The bot changes to another player only if that one is much nearer.
        if (Prey is not null && Vector2.Distance(prey.Place, Me.Place) > 0.6f * Vector2.Distance(Prey.Place, Me.Place)) return;
        Prey = prey;
        UsePetPower();
        Do(Chase(prey));
    }

    IEnumerable<bool> Patrol()
    {
        // As in all plans of bots, each yield waits for the bot's next thought. The value means nothing.
        while (Rests) yield return true;
        // Of the eight rooms that the bot hasn't visited for longest, one that isn't far away.
        DisplayRoomNameScript room = Round.Map.Rooms.Where(Tends)
            .OrderBy(r => mVisited.GetValueOrDefault(r))
            .Take(8)
            .MinBy(r => Vector2.Distance(r.Icons, Me.Place) * (0.5f + Chance.NextSingle()))!;
        mVisited[room] = Round.Now;
        if (Legs.Map.Walk.Nearest(room.Icons, within: 4, reachableFrom: Me.Place) is not { } there || !Legs.GoTo(there))
        {
            // If the bot stands in a corner from which no path leads, it is put onto the nearest path.
            if (Legs.Map.Walk.Nearest(Me.Place, within: 3, reachableFrom: room.Icons) is { } free) Legs.PutAt(free);
            yield return true;
            yield break;
        }
        while (Legs.IsWalking)
        {
            if (OnTheWay() is { } detour)
            {
                foreach (bool step in detour) yield return step;
                Legs.GoTo(there);
            }
            yield return true;
        }
        foreach (bool step in Wait(Between([0.2, 0.8]))) yield return step;
    }

    IEnumerable<bool> Chase(Suspect prey)
    {
        Vector2 last = prey.Place;
        DateTimeOffset until = Round.Now + TimeSpan.FromSeconds(GivesUpAfter);
        while (Round.Now < until)
        {
            if (Sees(prey))
            {
                last = prey.Place;
                if (Catch(prey)) yield break;
                Legs.GoTo(last);
            }
            // The bot has come to where it last saw the player.
            else if (!Legs.IsWalking) break;
            yield return true;
        }
        Prey = null;
        if (LookRound(last) is { } look)
            foreach (bool step in look) yield return step;
    }
}
