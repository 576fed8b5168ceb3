namespace VelMora.Voice;

/// <summary>State of microphone and speaker when a player joins a voice channel.</summary>
/// <param name="allowUnmute">True to turn both on, even if the player has muted them in earlier rooms.</param>
public readonly record struct VoiceCallSetting(bool enableMic, bool enableSpeaker, bool allowUnmute = false);
