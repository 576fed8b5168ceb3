namespace VelMora.Core;

/// <summary>How a mission is displayed.</summary>
/// <param name="icon">Name of a hero or an image, or a web address; if empty, a general icon is shown.</param>
public sealed record MissionData(string icon);
