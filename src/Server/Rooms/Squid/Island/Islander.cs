using System.Numerics;
using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Squid.Island;

/// <summary>A bot on the island. What he is about is a plan: a routine that goes on at each thought, four times a second.</summary>
sealed class Islander
{
    readonly Islanders mAll;
    readonly Roaming mRoaming;
    readonly IslandSquad mSquad;
    readonly IEnumerator<bool> mPlan;

    public Islander(Islanders all, Roaming roaming, IslandSquad squad, Contestant me)
    {
        (mAll, mRoaming, mSquad, Me) = (all, roaming, squad, me);
        Legs = new Legs(roaming.Map, me.Seat, all.Chance);
        Legs.PutAt(me.Place);
        mPlan = Live().GetEnumerator();
    }

    public Contestant Me { get; }
    public Legs Legs { get; }

    /// <summary>The little game that he is at, or on his way to.</summary>
    public IslandTask? Work { get; private set; }

    /// <summary>What he is about to pick up.</summary>
    public Roaming.Thing? Target { get; private set; }

    public void Think() => mPlan.MoveNext();

    IEnumerable<bool> Live()
    {
        foreach (bool step in Wait(Between(mAll.Rules.Begins))) yield return step;
        while (!mSquad.IsReady)
        {
            Work = mAll.FreeGame(mSquad, this);
            Target = Work is null ? mAll.FreeThing(mSquad, this) : null;
            foreach (bool step in Work is not null ? Play(Work) : Target is not null ? Fetch(Target) : Stroll()) yield return step;
            Work = null;
            Target = null;
            // Somebody else may have been quicker: he thinks again, but not in the same moment.
            yield return true;
        }
        foreach (bool step in Walk(Before(mRoaming.Map.Bell))) yield return step;
        foreach (bool step in Wait(Between(mAll.Rules.Buzzer))) yield return step;
        while (!mAll.MayPress(mSquad)) yield return true;
        mRoaming.Press(Me);
    }

    IEnumerable<bool> Play(IslandTask task)
    {
        TaskRoomData place = mRoaming.Place(task.Id);
        foreach (bool step in Walk(Before(place)))
        {
            if (IsTaken()) yield break;
            yield return step;
        }
        Legs.Face(place.Box.Middle);
        mRoaming.Start(Me, task);
        foreach (bool step in Wait(Between(mAll.Rules.Task)))
        {
            if (IsTaken()) yield break;
            yield return step;
        }
        mRoaming.Complete(Me, task);

        bool IsTaken() => task.IsDone || mAll.IsWished(mSquad, task);
    }

    IEnumerable<bool> Fetch(Roaming.Thing thing)
    {
        foreach (bool step in Walk(thing.At))
        {
            if (thing.IsTaken) yield break;
            yield return step;
        }
        mRoaming.Collect(Me, thing.Id);
        foreach (bool step in Wait(Between(mAll.Rules.Item))) yield return step;
    }

    /// <summary>Has a look at some other room.</summary>
    IEnumerable<bool> Stroll()
    {
        DisplayRoomNameScript room = mRoaming.Map.Rooms[mAll.Chance.Next(mRoaming.Map.Rooms.Length)];
        if (mRoaming.Map.Walk.Nearest(room.Icons, 4, Me.Place) is { } there)
            foreach (bool step in Walk(there))
            {
                if (mSquad.IsReady) yield break;
                yield return step;
            }
        foreach (bool step in Wait(Between([0.5, 3]))) yield return step;
    }

    IEnumerable<bool> Walk(Vector2 to)
    {
        if (!Legs.GoTo(to)) yield break;
        while (Legs.IsWalking) yield return true;
    }

    IEnumerable<bool> Wait(double seconds)
    {
        for (DateTimeOffset until = mAll.Now + TimeSpan.FromSeconds(seconds); mAll.Now < until;) yield return true;
    }

    Vector2 Before(TaskRoomData thing) => mRoaming.Map.Before(thing, Me.Place);

    double Between(double[] range) => mAll.Chance.Between(range);
}
