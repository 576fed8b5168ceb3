namespace Server;

/// <summary>What shortens the wait for a crate.</summary>
public sealed record SpeedUpRules(string GemItem, string AdItem);
