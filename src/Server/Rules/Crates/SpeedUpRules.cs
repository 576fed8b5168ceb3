namespace Server;

/// <summary>The items that make a crate open sooner. `GemItem` costs gems and ends the wait, `AdItem` costs a video ad and shortens the wait.</summary>
public sealed record SpeedUpRules(string GemItem, string AdItem);
