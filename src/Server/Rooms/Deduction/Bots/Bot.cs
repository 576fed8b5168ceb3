using System.Numerics;
using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots;

/// <summary>
/// A player whom the server plays. He knows what he has seen and heard, nothing else.
/// What he is about is a plan: a routine that goes on at each thought, four times a second.
/// </summary>
abstract class Bot(Crew crew, Suspect me)
{
    IEnumerator<bool>? mPlan;

    public Suspect Me { get; } = me;
    public Memory Memory { get; } = new(crew.Match, me, crew.Rules.Suspicion);
    public Legs Legs { get; } = new(crew.Match.Map, me.Seat, crew.Match.Chance);
    protected Crew Crew { get; } = crew;
    protected MysteryMatch Match { get; } = crew.Match;
    protected BotRules Rules { get; } = crew.Rules;
    protected Random Chance => Match.Chance;

    /// <summary>What he does when nothing urgent is on.</summary>
    protected abstract IEnumerable<bool> NextPlan();

    /// <summary>Looks whether something more urgent has come up.</summary>
    protected abstract void Notice();

    /// <summary>What he has to say at the table, if anything.</summary>
    public abstract Claim? Speak(Gossip gossip);

    /// <summary>A player's id or "SKIP".</summary>
    public abstract string ChooseVote(Gossip gossip);

    public void Think()
    {
        if (Me.IsPlaying)
        {
            Memory.Look();
            Notice();
        }
        if (mPlan is null || !mPlan.MoveNext()) mPlan = (Me.IsPlaying ? NextPlan() : Haunt()).GetEnumerator();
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
        Match.Errands.LetThemselves(Me, true);
        mPlan = null;
    }

    protected IEnumerable<bool> Wait(double seconds)
    {
        for (DateTimeOffset until = Match.Now + TimeSpan.FromSeconds(seconds); Match.Now < until;) yield return true;
    }

    protected IEnumerable<bool> Walk(Vector2 to)
    {
        if (!Legs.GoTo(to)) yield break;
        while (Legs.IsWalking) yield return true;
    }

    /// <summary>To a place in some room, and a look round there.</summary>
    protected IEnumerable<bool> Stroll()
    {
        MapRoom room = Match.Map.Rooms[Chance.Next(Match.Map.Rooms.Length)];
        if (Match.Map.Walk.Nearest(room.Icons, 4, Me.Place) is { } there)
            foreach (bool step in Walk(there)) yield return step;
        foreach (bool step in Wait(Between([0.5, 3]))) yield return step;
    }

    /// <summary>In front of a thing on the map.</summary>
    protected Vector2 Before(MapUsable thing) =>
        Match.Map.Walk.Nearest(new Vector2(thing.Box.Middle.X, thing.Box.Y - 0.6f), 3, Me.Place) ?? thing.Box.Middle;

    protected double Between(double[] range) => range[0] + (range[1] - range[0]) * Chance.NextDouble();

    IEnumerable<bool> Haunt() => Stroll();
}
