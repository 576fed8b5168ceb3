namespace VelMora.Voice;

/// <summary>What the player has chosen for his own microphone and loudspeaker.</summary>
public readonly record struct PlayerMuteSetting(MuteSetting micSetting, MuteSetting speakerSetting);
