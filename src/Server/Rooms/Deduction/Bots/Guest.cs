using Server.Rooms.Deduction.Bots.Speaking;

namespace Server.Rooms.Deduction.Bots;

/// <summary>Base class for bots in the murder mystery: they remember what they see, and take a stance at meetings.</summary>
abstract class Guest(MysteryBots crew, Suspect me) : Bot(crew.Match, me)
{
    public Memory Memory { get; } = new(crew.Match, me, crew.Rules.Suspicion, crew.Rules.Hearsay);
    protected MysteryBots Bots { get; } = crew;
    protected MysteryMatch Match { get; } = crew.Match;
    protected BotRules Rules { get; } = crew.Rules;

    /// <summary>What the bot thinks and says at the current meeting.</summary>
    public Stance Stance { get; private set; } = null!;

    /// <summary>Called when a meeting begins. Forgets the stance of the last one.</summary>
    public void ResetStance(Gossip gossip) => Stance = TakeStance(gossip);

    protected abstract Stance TakeStance(Gossip gossip);

    protected override void Notice() => Memory.Look();
}
