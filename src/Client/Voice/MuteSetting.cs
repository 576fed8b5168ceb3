namespace VelMora.Voice;

/// <summary>Whether the microphone or speaker is muted, and whether the player has muted it since entering the room.</summary>
public readonly record struct MuteSetting(bool isMuted, bool didSetManually);
