using System.Numerics;
using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots;

/// <summary>Base class for bots that hunt: they patrol the rooms, and chase players whom they see.</summary>
abstract class Hunter(DeductionMatch match, Suspect me) : Bot(match, me)
{
    /// <summary>Share of the distance to the prey. The bot chases another player instead only if that player is no further away than this.</summary>
    const float kMuchNearer = 0.6f;

    /// <summary>Number of rooms from which the bot chooses the next one of its patrol. They are the rooms that it hasn't visited for longest.</summary>
    const int kRoomChoices = 8;

    /// <summary>When the bot last set out to each room.</summary>
    readonly Dictionary<DisplayRoomNameScript, DateTimeOffset> mVisited = [];

    /// <summary>The player whom the bot is chasing; null if there is none.</summary>
    public Suspect? Prey { get; private set; }

    /// <summary>True while the bot has to stand still.</summary>
    protected abstract bool Rests { get; }

    /// <summary>Seconds after which the bot gives up a chase.</summary>
    protected abstract double GivesUpAfter { get; }
    protected abstract bool CanBeCaught(Suspect prey);

    /// <summary>Catches the player, or returns false if that isn't possible yet. Called each time the bot thinks during a chase and sees the player.</summary>
    protected abstract bool Catch(Suspect prey);

    /// <summary>Whether the bot patrols this room at the moment.</summary>
    protected virtual bool Tends(DisplayRoomNameScript room) => true;

    /// <summary>Something to do in passing during a patrol; null if there is nothing.</summary>
    protected virtual IEnumerable<WaitFor>? OnTheWay() => null;

    /// <summary>What to do at the point where the chased player was last seen; null if there is nothing.</summary>
    protected virtual IEnumerable<WaitFor>? LookRound(Vector2 last) => null;

    protected override IEnumerable<WaitFor> NextPlan()
    {
        Prey = null;
        return Patrol();
    }

    bool Sees(Suspect prey) => prey.IsPlaying && CanBeCaught(prey) && Round.Eyes.Sees(Me, prey);

    protected override void Notice()
    {
        if (Rests) return;
        Suspect? nearest = Round.Pumbles.Where(Sees).MinBy(p => Vector2.DistanceSquared(p.Place, Me.Place));
        if (nearest is null || nearest == Prey) return;
        if (Prey is not null)
        {
            float distanceToPrey = Vector2.Distance(Prey.Place, Me.Place);
            bool isMuchNearer = Vector2.Distance(nearest.Place, Me.Place) <= kMuchNearer * distanceToPrey;
            if (!isMuchNearer) return;
        }
        Prey = nearest;
        UsePetPower();
        Do(Chase(nearest));
    }

    IEnumerable<WaitFor> Patrol()
    {
        while (Rests) yield return WaitFor.NextThought;
        DisplayRoomNameScript room = ChooseRoom();
        mVisited[room] = Round.Now;
        // Near the middle of the room, where map screens show its icons.
        Vector2? goal = Legs.Map.Walk.Nearest(room.Icons, within: 4, reachableFrom: Me.Place);
        bool hasSetOut = goal is not null && Legs.GoTo(goal.Value);
        if (!hasSetOut)
        {
            // If the bot stands in a corner from which no path leads, it is put onto the nearest path.
            if (Legs.Map.Walk.Nearest(Me.Place, within: 3, reachableFrom: room.Icons) is { } free) Legs.PutAt(free);
            yield return WaitFor.NextThought;
            yield break;
        }
        while (Legs.IsWalking)
        {
            if (OnTheWay() is { } detour)
            {
                foreach (WaitFor pause in detour) yield return pause;
                Legs.GoTo(goal!.Value);
            }
            yield return WaitFor.NextThought;
        }
        foreach (WaitFor pause in Wait(Between([0.2, 0.8]))) yield return pause;
    }

    /// <summary>Chooses one of the rooms that the bot hasn't visited for longest, preferably a near one.</summary>
    DisplayRoomNameScript ChooseRoom()
    {
        return Round.Map.Rooms.Where(Tends).OrderBy(room => mVisited.GetValueOrDefault(room)).Take(kRoomChoices).MinBy(DistanceTo)!;

        // The distance is changed by up to 50 %, so that the bot doesn't always take the nearest room.
        float DistanceTo(DisplayRoomNameScript room) => Vector2.Distance(room.Icons, Me.Place) * (0.5f + Chance.NextSingle());
    }

    IEnumerable<WaitFor> Chase(Suspect prey)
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
            yield return WaitFor.NextThought;
        }
        Prey = null;
        if (LookRound(last) is { } look)
            foreach (WaitFor pause in look) yield return pause;
    }
}
