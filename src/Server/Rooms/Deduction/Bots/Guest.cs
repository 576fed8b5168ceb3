namespace Server.Rooms.Deduction.Bots;

/// <summary>A bot in the devil hunt: remembers what he saw, talks at the table and votes.</summary>
abstract class Guest(Crew crew, Suspect me) : Bot(crew.Match, me)
{
    public Memory Memory { get; } = new(crew.Match, me, crew.Rules.Suspicion);
    protected Crew Crew { get; } = crew;
    protected MysteryMatch Match { get; } = crew.Match;
    protected BotRules Rules { get; } = crew.Rules;

    /// <summary>What he has to say at the table, if anything.</summary>
    public abstract Claim? Speak(Gossip gossip);

    /// <summary>A player's id or "SKIP".</summary>
    public abstract string ChooseVote(Gossip gossip);

    protected override void Notice() => Memory.Look();
}
