namespace VelMora.Voice;

/// <summary>With what a player joins a voice channel.</summary>
/// <param name="allowUnmute">Both are opened for him, whatever he chose for earlier rooms.</param>
public readonly record struct VoiceCallSetting(bool enableMic, bool enableSpeaker, bool allowUnmute = false);
