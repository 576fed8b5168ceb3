namespace VelMora.Voice;

/// <summary>The player's choices for microphone and speaker.</summary>
public readonly record struct PlayerMuteSetting(MuteSetting micSetting, MuteSetting speakerSetting);
