namespace Client;

/// <summary>The data of a Playground round has changed.</summary>
public sealed class BattleRoyaleDataEvent : CoreEvent;
