using System.Numerics;
using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid.Island;

/// <summary>A bot on the island. Its behaviour is a routine that continues with each call of <see cref="Think"/>, four times a second.</summary>
sealed class Islander
{
    readonly Islanders mIslanders;
    readonly Roaming mRoaming;
    readonly IslandSquad mSquad;
    readonly IEnumerator<WaitFor> mPlan;

    public Islander(Islanders all, Roaming roaming, IslandSquad squad, Contestant me)
    {
        mIslanders = all;
        mRoaming = roaming;
        mSquad = squad;
        Me = me;
        Legs = new BotMovement(roaming.Map, me.Seat, all.Chance);
        Legs.PutAt(me.Place);
        mPlan = Live().GetEnumerator();
    }

    public Contestant Me { get; }
    public BotMovement Legs { get; }

    /// <summary>The mini-game that the bot is playing or walking to.</summary>
    public IslandTask? Work { get; private set; }

    /// <summary>The item that the bot is fetching or has just fetched.</summary>
    public Roaming.Thing? Target { get; private set; }

    public void Think() => mPlan.MoveNext();

    IEnumerable<WaitFor> Live()
    {
        foreach (WaitFor pause in Wait(Between(mIslanders.Rules.Begins))) yield return pause;
        while (!mSquad.IsReady)
        {
            Work = mIslanders.FreeGame(mSquad, this);
            Target = Work is null ? mIslanders.FreeThing(mSquad, this) : null;
            foreach (WaitFor pause in DoNext()) yield return pause;
            Work = null;
            Target = null;
            // Somebody else may have been faster. The bot decides again, but not in the same step.
            yield return WaitFor.NextThought;
        }
        foreach (WaitFor pause in Walk(InFrontOf(mRoaming.Map.Bell))) yield return pause;
        foreach (WaitFor pause in Wait(Between(mIslanders.Rules.Buzzer))) yield return pause;
        while (!mIslanders.MayPress(mSquad)) yield return WaitFor.NextThought;
        mRoaming.Press(Me);
    }

    IEnumerable<WaitFor> DoNext()
    {
        if (Work is not null) return Play(Work);
        return Target is not null ? Fetch(Target) : Stroll();
    }

    IEnumerable<WaitFor> Play(IslandTask task)
    {
        TaskRoomData place = mRoaming.Place(task.Id);
        foreach (WaitFor pause in Walk(InFrontOf(place)))
        {
            if (IsTaken()) yield break;
            yield return pause;
        }
        Legs.Face(place.Box.Middle);
        mRoaming.Start(Me, task);
        foreach (WaitFor pause in Wait(Between(mIslanders.Rules.Task)))
        {
            if (IsTaken()) yield break;
            yield return pause;
        }
        mRoaming.Complete(Me, task);

        bool IsTaken() => task.IsDone || mIslanders.IsWantedByPlayer(mSquad, task);
    }

    IEnumerable<WaitFor> Fetch(Roaming.Thing thing)
    {
        foreach (WaitFor pause in Walk(thing.At))
        {
            if (thing.IsTaken) yield break;
            yield return pause;
        }
        mRoaming.Collect(Me, thing.Id);
        foreach (WaitFor pause in Wait(Between(mIslanders.Rules.Item))) yield return pause;
    }

    /// <summary>Walks to a random room and waits there for a moment.</summary>
    IEnumerable<WaitFor> Stroll()
    {
        DisplayRoomNameScript room = mRoaming.Map.Rooms[mIslanders.Chance.Next(mRoaming.Map.Rooms.Length)];
        // The map shows a room's icons near the middle of the room.
        if (mRoaming.Map.Walk.Nearest(room.Icons, within: 4, reachableFrom: Me.Place) is { } there)
        {
            foreach (WaitFor pause in Walk(there))
            {
                if (mSquad.IsReady) yield break;
                yield return pause;
            }
        }
        foreach (WaitFor pause in Wait(Between([0.5, 3]))) yield return pause;
    }

    /// <summary>Walks to a place, or as near to it as a path leads. Ends at once if there is no path at all.</summary>
    IEnumerable<WaitFor> Walk(Vector2 to)
    {
        if (!Legs.GoTo(to)) yield break;
        while (Legs.IsWalking) yield return WaitFor.NextThought;
    }

    IEnumerable<WaitFor> Wait(double seconds)
    {
        DateTimeOffset until = mIslanders.Now + TimeSpan.FromSeconds(seconds);
        while (mIslanders.Now < until) yield return WaitFor.NextThought;
    }

    Vector2 InFrontOf(TaskRoomData thing) => mRoaming.Map.PlaceInFrontOf(thing, Me.Place);

    double Between(double[] range) => mIslanders.Chance.Between(range);
}
