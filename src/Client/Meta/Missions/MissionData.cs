namespace VelMora.Core;

/// <summary>What a mission brings along for its looks.</summary>
/// <param name="icon">The hero whom it is about, or a picture; empty for most.</param>
public sealed record MissionData(string icon);
