namespace VelMora.Voice;

/// <summary>Whether microphone or speaker is muted, and whether the player has done that since entering the room.</summary>
public readonly record struct MuteSetting(bool isMuted, bool didSetManually);
