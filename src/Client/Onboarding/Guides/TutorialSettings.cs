using VelMora;

namespace Client;

/// <summary>The guided tours as they lie in the content.</summary>
public sealed class TutorialSettings : TutorialSettingsInfo;
