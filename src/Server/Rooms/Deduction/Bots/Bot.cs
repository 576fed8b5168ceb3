using System.Numerics;
using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots;

/// <summary>Base class for bots in the hidden-role modes. A bot follows a plan: an iterator that advances with each thought, four times a second.</summary>
abstract class Bot(DeductionMatch match, Suspect me)
{
    /// <summary>Vertical and horizontal distance within which one figure hides another, in world units.</summary>
    const float kHiddenHeight = 1.8f, kHiddenWidth = 0.9f;

    /// <summary>Horizontal distance from a player to which a bot steps aside, in world units.</summary>
    const float kSideStep = 1.2f;

    /// <summary>Distance to walls that a bot needs to step aside, in world units.</summary>
    const float kWallDistance = 0.3f;

    /// <summary>Factor by which a standing bot keeps more distance above and below others than beside them.</summary>
    const float kTall = 1.8f;

    IEnumerator<WaitFor>? mPlan;

    /// <summary>The player for whom the bot is stepping aside, and to whom it will turn when it stands again; null if there is none.</summary>
    Suspect? mMadeRoomFor;

    protected DeductionMatch Round { get; } = match;
    public Suspect Me { get; } = me;
    public BotMovement Legs { get; } = new(match.Map, me.Seat, match.Chance) { Tall = kTall };
    protected Random Chance => Round.Chance;

    /// <summary>Speed in the current maze race, as a share of the full speed.</summary>
    public float RacePace { get; private set; } = 1;

    /// <summary>The plan that follows when the last one has ended.</summary>
    protected abstract IEnumerable<WaitFor> NextPlan();

    /// <summary>Lets the bot look round, and replace its plan if something more urgent has come up.</summary>
    protected abstract void Notice();

    public void Think()
    {
        bool isRacing = Round.Maze?.Has(Me) == true;
        if (Me.IsPlaying && !isRacing) Notice();
        if (mPlan is null || !mPlan.MoveNext()) Do(ChoosePlan(isRacing));
        bool hasStopped = Me.IsPlaying && !isRacing && !Legs.IsWalking;
        if (!hasStopped) return;
        TurnAfterStepAside();
        StepAside();
    }

    IEnumerable<WaitFor> ChoosePlan(bool isRacing)
    {
        // Ghosts just wander about.
        if (!Me.IsPlaying) return Stroll();
        return isRacing ? Run(Round.Maze!) : NextPlan();
    }

    /// <summary>If the bot has just stepped aside for a player, turns it to them.</summary>
    void TurnAfterStepAside()
    {
        if (mMadeRoomFor is null) return;
        Legs.Face(mMadeRoomFor.Place);
        mMadeRoomFor = null;
    }

    /// <summary>Steps aside if a player stands right behind or in front of the bot, since one figure would hide the other.</summary>
    void StepAside()
    {
        if (Me.Seat.Position is { HiddenAtId.Length: > 0 } or { VentId.Length: > 0 }) return;
        if (Round.Living.FirstOrDefault(Overlaps) is not { } player) return;
        float side = Me.Place.X < player.Place.X ? -kSideStep : kSideStep;
        foreach (float aside in (float[])[side, -side])
        {
            Vector2 free = new(player.Place.X + aside, Me.Place.Y);
            if (!Legs.Map.Obstacles.CanWalk(Me.Place, free, kWallDistance)) continue;
            mMadeRoomFor = player;
            Legs.GoTo(free);
            return;
        }

        // In tests, a bot may also play for a real player, whose IsBot is false. Such a bot must not step aside for itself.
        bool Overlaps(Suspect other) => !other.IsBot && other != Me && MathF.Abs(other.Place.X - Me.Place.X) < kHiddenWidth
            && MathF.Abs(other.Place.Y - Me.Place.Y) < kHiddenHeight;
    }

    /// <summary>Replaces the current plan.</summary>
    public void Do(IEnumerable<WaitFor> plan) => mPlan = plan.GetEnumerator();

    /// <summary>Drops the current plan. The next one starts from the bot's present position.</summary>
    public void Restart()
    {
        mPlan = null;
        Legs.PutAt(Me.Place);
    }

    /// <summary>Makes the bot a ghost, which wanders about while its remaining tasks are done automatically.</summary>
    public void BecomeGhost()
    {
        Legs.Floats = true;
        Legs.PutAt(Me.Place);
        Round.Tasks.SetAutomatic(Me, isOn: true);
        mPlan = null;
    }

    /// <summary>Uses the power of the bot's pet, if it has one.</summary>
    protected void UsePetPower() => Round.Pets.Help(Me);

    protected IEnumerable<WaitFor> Wait(double seconds)
    {
        DateTimeOffset until = Round.Now + TimeSpan.FromSeconds(seconds);
        while (Round.Now < until) yield return WaitFor.NextThought;
    }

    protected IEnumerable<WaitFor> Walk(Vector2 to)
    {
        if (!Legs.GoTo(to)) yield break;
        while (Legs.IsWalking) yield return WaitFor.NextThought;
    }

    /// <summary>Walks to a random room, and stays there for a moment.</summary>
    protected IEnumerable<WaitFor> Stroll()
    {
        DisplayRoomNameScript room = Round.Map.Rooms[Chance.Next(Round.Map.Rooms.Length)];
        if (Round.Map.Walk.Nearest(room.Icons, within: 4, reachableFrom: Me.Place) is { } there)
            foreach (WaitFor pause in Walk(there)) yield return pause;
        foreach (WaitFor pause in Wait(Between([0.5, 3]))) yield return pause;
    }

    /// <summary>One of the nearest open tasks; null if there are none.</summary>
    protected Chore? NextChore()
    {
        return Me.Chores.Where(c => c.IsOpen && !c.IsDone && !Round.Pets.IsBusyWith(Me, c)).OrderBy(DistanceTo).FirstOrDefault();

        float DistanceTo(Chore c)
        {
            // A task without a place on the map comes last.
            float distance = Round.Tasks.PlacesOf(c.Id).Select(p => Vector2.Distance(p.Box.Middle, Me.Place)).DefaultIfEmpty(1e9f).Min();
            // The distance is changed by up to 30 %, so that the bot doesn't always take the nearest task.
            return distance * (0.7f + 0.6f * Chance.NextSingle());
        }
    }

    protected IEnumerable<WaitFor> Work(Chore chore, double[] seconds)
    {
        TaskRoomData[] places = [.. Round.Tasks.PlacesOf(chore.Id)];
        if (places.Length == 0) yield break;
        foreach (WaitFor pause in Walk(InFrontOf(places[0]))) yield return pause;
        Legs.Face(places[0].Box.Middle);
        foreach (WaitFor pause in Wait(0.3)) yield return pause;
        if (!Round.Tasks.Begin(Me, chore)) yield break;
        bool isPetAtWork = Round.Pets.TakeOver(Me, chore);
        if (isPetAtWork) yield break;
        foreach (WaitFor pause in Wait(Between(seconds))) yield return pause;
        Round.Tasks.Complete(Me, chore);
        foreach (WaitFor pause in Wait(Between([0.2, 1.2]))) yield return pause;
    }

    protected Vector2 InFrontOf(TaskRoomData thing) => Round.Map.PlaceInFrontOf(thing, Me.Place);

    protected double Between(double[] range) => Chance.Between(range);

    /// <summary>Runs through a maze like somebody who doesn't know it, with some wrong turns.</summary>
    IEnumerable<WaitFor> Run(MazeRace race)
    {
        RacePace = (float)Between(race.Rules.BotPace);
        while (!race.HasStarted && race.Has(Me)) yield return WaitFor.NextThought;
        int wrongTurns = Chance.Next(race.Rules.WrongTurns[0], race.Rules.WrongTurns[1] + 1);
        for (int turn = 0; turn < wrongTurns; turn++)
        {
            // A random point, up to 7 units away in each direction.
            Vector2 somewhere = Me.Place + new Vector2(Chance.NextSingle() * 14 - 7, Chance.NextSingle() * 14 - 7);
            if (Legs.Map.Walk.Nearest(somewhere, within: 3, reachableFrom: Me.Place) is not { } there) continue;
            foreach (WaitFor pause in Walk(there)) yield return pause;
            foreach (WaitFor pause in Wait(Between([0.3, 1.2]))) yield return pause;
        }
        if (race.Layout is not { } maze) yield break;
        foreach (WaitFor pause in Walk(maze.Finish.Middle)) yield return pause;
        race.Finish(Me);
        // The race may have moved the bot.
        Legs.PutAt(Me.Place);
        while (race.Has(Me)) yield return WaitFor.NextThought;
    }
}
