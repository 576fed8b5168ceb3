namespace Client;

/// <summary>The random seeds of a Playground round have been received.</summary>
public sealed class BattleRoyaleSeedDataEvent : CoreEvent;
