using VelMora;

namespace Client;

/// <summary>The guided tours from a settings file, without faulty ones.</summary>
public sealed record TutorialSettingsInfo(string id, Tutorial[] tutorials);
