using Server.Rooms.Deduction.Bots.Speaking;

namespace Server.Rooms.Deduction.Bots;

/// <summary>A bot in the devil hunt: remembers what he saw, and takes a stance at the table.</summary>
abstract class Guest(Crew crew, Suspect me) : Bot(crew.Match, me)
{
    public Memory Memory { get; } = new(crew.Match, me, crew.Rules.Suspicion, crew.Rules.Hearsay);
    protected Crew Crew { get; } = crew;
    protected MysteryMatch Match { get; } = crew.Match;
    protected BotRules Rules { get; } = crew.Rules;

    /// <summary>What he is about at this meeting.</summary>
    public Stance Stance { get; private set; } = null!;

    /// <summary>A meeting begins, and what he made of the last one is forgotten.</summary>
    public void SitDown(Gossip gossip) => Stance = TakeStance(gossip);

    protected abstract Stance TakeStance(Gossip gossip);

    protected override void Notice() => Memory.Look();
}
