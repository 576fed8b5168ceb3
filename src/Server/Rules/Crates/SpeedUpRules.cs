namespace Server;

/// <summary>The items that shorten the wait for a crate, for gems or for a video ad.</summary>
public sealed record SpeedUpRules(string GemItem, string AdItem);
