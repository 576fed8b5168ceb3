using VelMora;

namespace Client;

/// <summary>What of a set of guided tours can be played.</summary>
public sealed record TutorialSettingsInfo(string id, Tutorial[] tutorials);
