namespace VelMora.Voice;

/// <summary>Whether the player wants something muted, and whether he has said so since he came into this room.</summary>
public readonly record struct MuteSetting(bool isMuted, bool didSetManually);
