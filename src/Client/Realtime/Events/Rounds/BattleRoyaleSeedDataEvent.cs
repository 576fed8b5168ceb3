namespace Client;

/// <summary>The random seeds of a Playground round have been received. Not in use: the server doesn't send any.</summary>
public sealed class BattleRoyaleSeedDataEvent : CoreEvent;
