using VelMora;

namespace Client;

/// <summary>The id of a settings file, and those of its guided tours that can be played.</summary>
public sealed record TutorialSettingsInfo(string id, Tutorial[] tutorials);
