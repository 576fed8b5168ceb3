using VelMora;

namespace Client;

/// <summary>The guided tours of a file that can be played.</summary>
public sealed record TutorialSettingsInfo(string id, Tutorial[] tutorials);
