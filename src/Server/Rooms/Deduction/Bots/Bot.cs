using System.Numerics;
using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots;

/// <summary>
/// A player whom the server plays. He knows what he has seen and heard, nothing else.
/// What he is about is a plan: a routine that goes on at each thought, four times a second.
/// </summary>
abstract class Bot(DeductionMatch match, Suspect me)
{
    /// <summary>A figure is so much higher than wide, and hides who stands so close behind it.</summary>
    const float kTall = 1.8f, kWide = 0.9f, kAside = 1.2f;

    IEnumerator<bool>? mPlan;

    /// <summary>For whom he has just stepped aside.</summary>
    Suspect? mMadeRoomFor;

    protected DeductionMatch Round { get; } = match;
    public Suspect Me { get; } = me;
    public Legs Legs { get; } = new(match.Map, me.Seat, match.Chance) { Tall = kTall };
    protected Random Chance => Round.Chance;

    /// <summary>How well he runs in a maze, as a share of what he could.</summary>
    public float RacePace { get; private set; } = 1;

    /// <summary>What he does when nothing urgent is on.</summary>
    protected abstract IEnumerable<bool> NextPlan();

    /// <summary>Looks whether something more urgent has come up.</summary>
    protected abstract void Notice();

    public void Think()
    {
        bool isRacing = Round.Maze?.Has(Me) == true;
        if (Me.IsPlaying && !isRacing) Notice();
        if (mPlan is null || !mPlan.MoveNext()) mPlan = (!Me.IsPlaying ? Haunt() : isRacing ? Run(Round.Maze!) : NextPlan()).GetEnumerator();
        if (Me.IsPlaying && !isRacing && !Legs.IsWalking) StepAside();
    }

    /// <summary>A player has come to stand right behind or before him, and one of them would hide the other.</summary>
    void StepAside()
    {
        if (mMadeRoomFor is not null) Legs.Face(mMadeRoomFor.Place);
        mMadeRoomFor = null;
        if (Me.Seat.Position is { HiddenAtId.Length: > 0 } or { VentId.Length: > 0 }) return;
        if (Round.Living.FirstOrDefault(IsHidden) is not { } player) return;
        float side = Me.Place.X < player.Place.X ? -kAside : kAside;
        foreach (float aside in (float[])[side, -side])
        {
            Vector2 free = new(player.Place.X + aside, Me.Place.Y);
            if (!Legs.Map.Obstacles.CanWalk(Me.Place, free, 0.3f)) continue;
            mMadeRoomFor = player;
            Legs.GoTo(free);
            return;
        }

        bool IsHidden(Suspect other) => !other.IsBot && other != Me && MathF.Abs(other.Place.X - Me.Place.X) < kWide
            && MathF.Abs(other.Place.Y - Me.Place.Y) < kTall;
    }

    /// <summary>Drops what he was about.</summary>
    public void Do(IEnumerable<bool> plan) => mPlan = plan.GetEnumerator();

    public void Restart()
    {
        mPlan = null;
        Legs.PutAt(Me.Place);
    }

    /// <summary>Dead: the rest of his tasks do themselves, and he looks on.</summary>
    public void BecomeGhost()
    {
        Legs.Floats = true;
        Legs.PutAt(Me.Place);
        Round.Errands.LetThemselves(Me, true);
        mPlan = null;
    }

    /// <summary>Asks his pet for its power, if he has one.</summary>
    protected void CallPet() => Round.Pets.Help(Me);

    protected IEnumerable<bool> Wait(double seconds)
    {
        for (DateTimeOffset until = Round.Now + TimeSpan.FromSeconds(seconds); Round.Now < until;) yield return true;
    }

    protected IEnumerable<bool> Walk(Vector2 to)
    {
        if (!Legs.GoTo(to)) yield break;
        while (Legs.IsWalking) yield return true;
    }

    /// <summary>To a place in some room, and a look round there.</summary>
    protected IEnumerable<bool> Stroll()
    {
        DisplayRoomNameScript room = Round.Map.Rooms[Chance.Next(Round.Map.Rooms.Length)];
        if (Round.Map.Walk.Nearest(room.Icons, 4, Me.Place) is { } there)
            foreach (bool step in Walk(there)) yield return step;
        foreach (bool step in Wait(Between([0.5, 3]))) yield return step;
    }

    /// <summary>One of his open tasks that is not far.</summary>
    protected Chore? NextChore()
    {
        return Me.Chores.Where(c => c.IsOpen && !c.IsDone && !Round.Pets.IsBusyWith(Me, c)).OrderBy(DistanceTo).FirstOrDefault();

        float DistanceTo(Chore c) =>
            Round.Errands.PlacesOf(c.Id).Select(p => Vector2.Distance(p.Box.Middle, Me.Place)).DefaultIfEmpty(1e9f).Min() * (0.7f + 0.6f * Chance.NextSingle());
    }

    protected IEnumerable<bool> Work(Chore chore, double[] seconds)
    {
        TaskRoomData[] places = [.. Round.Errands.PlacesOf(chore.Id)];
        if (places.Length == 0) yield break;
        foreach (bool step in Walk(Before(places[0]))) yield return step;
        Legs.Face(places[0].Box.Middle);
        foreach (bool step in Wait(0.3)) yield return step;
        if (!Round.Errands.Begin(Me, chore) || Round.Pets.TakeOver(Me, chore)) yield break;
        foreach (bool step in Wait(Between(seconds))) yield return step;
        Round.Errands.Complete(Me, chore);
        foreach (bool step in Wait(Between([0.2, 1.2]))) yield return step;
    }

    protected Vector2 Before(TaskRoomData thing) => Round.Map.Before(thing, Me.Place);

    protected double Between(double[] range) => Chance.Between(range);

    IEnumerable<bool> Haunt() => Stroll();

    /// <summary>Like somebody who has never been there: into a dead end now and then.</summary>
    IEnumerable<bool> Run(MazeRace race)
    {
        RacePace = (float)Between(race.Rules.BotPace);
        while (!race.HasStarted && race.Has(Me)) yield return true;
        for (int wrong = Chance.Next(race.Rules.WrongTurns[0], race.Rules.WrongTurns[1] + 1); wrong > 0; wrong--)
        {
            Vector2 somewhere = Me.Place + new Vector2(Chance.NextSingle() * 14 - 7, Chance.NextSingle() * 14 - 7);
            if (Legs.Map.Walk.Nearest(somewhere, 3, Me.Place) is not { } there) continue;
            foreach (bool step in Walk(there)) yield return step;
            foreach (bool step in Wait(Between([0.3, 1.2]))) yield return step;
        }
        if (race.Layout is not { } maze) yield break;
        foreach (bool step in Walk(maze.Finish.Middle)) yield return step;
        race.Finish(Me);
        Legs.PutAt(Me.Place);
        while (race.Has(Me)) yield return true;
    }
}
